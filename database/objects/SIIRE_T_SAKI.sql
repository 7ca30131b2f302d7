-- What a supplier's name feeds, as in SISETU_T_SAKI, and where purchases are inspected and a month is closed
create or alter trigger SIIRE_T_SAKI for SIIRE_T after update as
begin
  if (new.SIIRESAKI_NAME is not distinct from old.SIIRESAKI_NAME) then exit;
  update SYOHIN_T set SIIRE = new.SIIRESAKI_NAME where SIIRESAKICODE = new.SIIRESAKICODE;
  update DEN_SUB set SIIRESAKI_NAME = new.SIIRESAKI_NAME
    where SIIRESAKI_CODE = new.SIIRESAKICODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HAXTUTIXYU_T set SIIRESAKI_NAME = new.SIIRESAKI_NAME where SIIRE_CODE = new.SIIRESAKICODE and H_F = 0;
  update KAIGAKE_URIAGE_MASTER set SIIRESAKI_NAME = new.SIIRESAKI_NAME, SIIRESAKI_NAME2 = new.SIIRESAKI_NAME
    where SIIRESAKI_CODE2 = new.SIIRESAKICODE and SIIRESAKI_CODE = new.SIIRESAKICODE and KAKUNIN_F = 1;
  update KAIGAKE_SIIRE_MASTER set SIIRE_MAME = new.SIIRESAKI_NAME where SIIRE_CODE = new.SIIRESAKICODE and SIME_F = 1;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SIIRESAKI_CODE = new.SIIRESAKICODE
    when matched then update set SIIRESAKI_NAME = new.SIIRESAKI_NAME;
end
