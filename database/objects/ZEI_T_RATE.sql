-- Products follow the tax rate of their class.
create or alter trigger ZEI_T_RATE for ZEI_T after update as begin
  if (new.ZEIRITU is distinct from old.ZEIRITU) then
    update SYOHIN_T set ZEIRITU = new.ZEIRITU where DEI_F = new.ZEI_T;
end
