-- Units in use against the user's limit.
create or alter procedure TANI_KEISAN (V_DATEFROM date, V_DATETO date, V_SYAIN bigint) as
begin
  delete from TANI_WORK;
  insert into TANI_WORK (HON_CODE, TANI, KEIKAKU_TANI)
    select HON_CODE, TANI, GENDO_TANI from RENTARU_FUBI(:V_DATEFROM, :V_DATETO, :V_SYAIN);
end
