-- Who pays himself has one name, on his card, on open vouchers and where goods are brought to or fetched from him. A name
-- that was typed for somebody else stays.
set term ^ ;

alter trigger HON_MASTER_NAMAE as
begin
  if (inserting or new.KEA_KODE is distinct from old.KEA_KODE) then
    select coalesce(SYSETU_CODE, new.SYISETU_CODE) from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.SYISETU_CODE;
  select SYSSETU_NME, JIGYOSHANO from SISETU_T where SYSETU_CODE = new.SYISETU_CODE into new.SISETU_NAME, new.JIGYOSHANO;
  select KEAMANENAME from KEAMANETABLE where KEAMANECODE = new.KEA_KODE into new.KEA_NAME;
  select SYAIN from SYAIN where SYAINCODE = new.SYAINCODE into new.SYAIN;
  if (updating and old.SNAME = old.NAME and new.SNAME = old.SNAME) then new.SNAME = new.NAME;
end^

alter trigger HON_MASTER_SAKI as
begin
  if (new.NAME is not distinct from old.NAME and new.HIHOKENNNO is not distinct from old.HIHOKENNNO) then exit;
  update DEN_MAIN set NAME = iif(NAME = old.NAME, new.NAME, NAME), SNAME = iif(SNAME = old.NAME, new.NAME, SNAME),
      HAISOU_NAME = iif(HAISOU_NAME = old.NAME, new.NAME, HAISOU_NAME)
    where HON_CODE = new.HON_CODE and old.NAME in (NAME, SNAME, HAISOU_NAME) and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update DEN_SUB set H_NAME = iif(H_NAME = old.NAME, new.NAME, H_NAME), HIKI_NAME = iif(HIKI_NAME = old.NAME, new.NAME, HIKI_NAME)
    where HON_CODE = new.HON_CODE and old.NAME in (H_NAME, HIKI_NAME) and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  merge into HAXTUTIXYU_T O using (select DEN_NO from DEN_MAIN where HON_CODE = new.HON_CODE) V
    on O.DEN_NO = V.DEN_NO and O.H_NAME = old.NAME and O.H_F = 0
    when matched then update set H_NAME = new.NAME;
  update KAIGAKE_URIAGE_MASTER set NAME = new.NAME where HON_CODE = new.HON_CODE and NAME = old.NAME and KAKUNIN_F = 1;
  update HIKIAGE_DATA set NAME = new.NAME where HON_CODE = new.HON_CODE and HIKI_F = 1;
  update RENTARU_TENKEN set NAME = new.NAME, HIHOKENNNO = new.HIHOKENNNO
    where HON_CODE = new.HON_CODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.NAME, HIHOKENNNO = new.HIHOKENNNO where CODE = new.HON_CODE and TAISXYOU_CODE = 1;
  update NIXTUPOU_MIKOMI set NAME = new.NAME, HIHOKENNO = new.HIHOKENNNO where CODE = new.HON_CODE and TAISYOU_CODE = 1;
  update JIXTUSIKEIKAKU_SUB set NAME = new.NAME
    where CODE = new.HON_CODE and TAISYOU_CODE = 1 and coalesce(KEXTUKA_CODE, 0) = 0;
  merge into SERVICE_MASTER R using SERVICE_MIKEIJOU M on R.NO_ID = M.NO_ID and M.HON_CODE = new.HON_CODE and R.SNAME = old.NAME
    when matched then update set SNAME = new.NAME;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and M.HON_CODE = new.HON_CODE
    when matched then update set NAME = new.NAME;
end^

-- As before, and where purchases are inspected and a month is closed.
alter trigger SIIRE_T_SAKI as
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
end^

set term ; ^
