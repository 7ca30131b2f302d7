-- A card takes the names that belong to its codes from the masters, whatever a screen still shows. Who gets a care
-- manager gets her office: she may have moved while his card was open.
create or alter trigger HON_MASTER_NAMAE for HON_MASTER before insert or update as
begin
  if (inserting or new.KEA_KODE is distinct from old.KEA_KODE) then
    select coalesce(SYSETU_CODE, new.SYISETU_CODE) from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.SYISETU_CODE;
  select SYSSETU_NME, JIGYOSHANO from SISETU_T where SYSETU_CODE = new.SYISETU_CODE into new.SISETU_NAME, new.JIGYOSHANO;
  select KEAMANENAME from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.KEA_NAME;
  select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN;
  if (updating and old.SNAME = old.NAME and new.SNAME = old.SNAME) then new.SNAME = new.NAME;
end
