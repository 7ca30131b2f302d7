-- TANI_KEISAN for all users
create or alter procedure TANI_KEISAN_ZEN (V_DATEFROM date, V_DATETO date) as
begin
  execute procedure TANI_KEISAN(V_DATEFROM, V_DATETO, null);
end
