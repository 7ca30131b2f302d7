-- A care manager takes the names that belong to her codes from the masters.
create or alter trigger KEAMANETABLE_NAMAE for KEAMANETABLE before insert or update as
begin
  select SYSSETU_NME from SISETU_T where SYSETU_CODE = new.SYSETU_CODE into new.SYSETUNAME;
  select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN;
end
