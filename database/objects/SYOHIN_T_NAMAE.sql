-- A product takes the names that belong to its codes from the masters.
create or alter trigger SYOHIN_T_NAMAE for SYOHIN_T before insert or update as
begin
  select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = new.SIIRESAKICODE into new.SIIRE;
  select SERVICE_NAME from SERVICE_T where SERVICE_CODE = new.SERVICE_CODE into new.SERVICE_NAME;
  select KOUMOKU from KOUMOKU_T where KOUMOKU_CODE = new.KOUMOKU_CODE into new.KOUMOKU;
  select MAKER_NAME from MAKER_T where MAKER_CODE = new.MEKERCODE into new.MEKER;
end
