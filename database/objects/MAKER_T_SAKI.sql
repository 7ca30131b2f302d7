-- What a maker's name and code feed, as in SISETU_T_SAKI. The code is typed, and may be corrected.
create or alter trigger MAKER_T_SAKI for MAKER_T after update as
begin
  if (new.MAKER_CODE = old.MAKER_CODE and new.MAKER_NAME is not distinct from old.MAKER_NAME) then exit;
  update SYOHIN_T set MEKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME where MEKERCODE = old.MAKER_CODE;
  update DEN_SUB set MAKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME
    where MAKERCODE = old.MAKER_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HAXTUTIXYU_T set MEKER_CODE = new.MAKER_CODE, MEKER = new.MAKER_NAME where MEKER_CODE = old.MAKER_CODE and H_F = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.MAKERCODE = old.MAKER_CODE
    when matched then update set MAKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME;
end
