-- FUBI_TANTOU for all users
create or alter procedure FUBI_TANTOU_ZEN (V_DATETO date, V_DATEFROM date) as
begin
  execute procedure FUBI_TANTOU(V_DATETO, V_DATEFROM, null);
end
