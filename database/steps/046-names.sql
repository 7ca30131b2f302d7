-- Users, makers, sales items and services are found under their new names too: in what is lent, open or planned, and in
-- records that are not booked. A maker's and a service's code is typed, and may be corrected.
set term ^ ;

alter trigger SYOHIN_T_NAMAE as
begin
  select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = new.SIIRESAKICODE into new.SIIRE;
  select SERVICE_NAME from SERVICE_T where SERVICE_CODE = new.SERVICE_CODE into new.SERVICE_NAME;
  select KOUMOKU from KOUMOKU_T where KOUMOKU_CODE = new.KOUMOKU_CODE into new.KOUMOKU;
  select MAKER_NAME from MAKER_T where MAKER_CODE = new.MEKERCODE into new.MEKER;
end^

create trigger KOUMOKU_T_SAKI for KOUMOKU_T after update as
begin
  if (new.KOUMOKU is not distinct from old.KOUMOKU) then exit;
  update SYOHIN_T set KOUMOKU = new.KOUMOKU where KOUMOKU_CODE = new.KOUMOKU_CODE;
  update DEN_SUB set KOUMOKU = new.KOUMOKU
    where KOUMOKU_CODE = new.KOUMOKU_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
end^
create trigger MAKER_T_SAKI for MAKER_T after update as
begin
  if (new.MAKER_CODE = old.MAKER_CODE and new.MAKER_NAME is not distinct from old.MAKER_NAME) then exit;
  update SYOHIN_T set MEKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME where MEKERCODE = old.MAKER_CODE;
  update DEN_SUB set MAKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME
    where MAKERCODE = old.MAKER_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HAXTUTIXYU_T set MEKER_CODE = new.MAKER_CODE, MEKER = new.MAKER_NAME where MEKER_CODE = old.MAKER_CODE and H_F = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.MAKERCODE = old.MAKER_CODE
    when matched then update set MAKERCODE = new.MAKER_CODE, MEKER = new.MAKER_NAME;
end^
alter trigger SERVICE_T_SAKI as
begin
  if (new.SERVICE_CODE = old.SERVICE_CODE and new.SERVICE_NAME is not distinct from old.SERVICE_NAME) then exit;
  update SYOHIN_T set SERVICE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME where SERVICE_CODE = old.SERVICE_CODE;
  update DEN_SUB set SERVISE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME
    where SERVISE_CODE = old.SERVICE_CODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SERVISE_CODE = old.SERVICE_CODE
    when matched then update set SERVISE_CODE = new.SERVICE_CODE, SERVICE_NAME = new.SERVICE_NAME;
end^

-- As before, and in action plans. Only the card of a care manager who has left says 退社: what she did keeps her name.
alter trigger SISETU_T_SAKI as
begin
  if (new.SYSSETU_NME is not distinct from old.SYSSETU_NME and new.JIGYOSHANO is not distinct from old.JIGYOSHANO) then exit;
  update HON_MASTER set SISETU_NAME = new.SYSSETU_NME where SYISETU_CODE = new.SYSETU_CODE;
  update HON_GETUMATU set SISETU_NAME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO where SYISETU_CODE = new.SYSETU_CODE;
  update KEAMANETABLE set SYSETUNAME = new.SYSSETU_NME where SYSETU_CODE = new.SYSETU_CODE;
  update DEN_MAIN set SYSSETU_NME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO
    where SYSETU_CODE = new.SYSETU_CODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update RENTARU_TENKEN set SISETU_NAME = new.SYSSETU_NME
    where SISETU_CODE = new.SYSETU_CODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.SYSSETU_NME where CODE = new.SYSETU_CODE and TAISXYOU_CODE = 2;
  update NIXTUPOU_MIKOMI set NAME = new.SYSSETU_NME where CODE = new.SYSETU_CODE and TAISYOU_CODE = 2;
  update JIXTUSIKEIKAKU_SUB set NAME = new.SYSSETU_NME
    where CODE = new.SYSETU_CODE and TAISYOU_CODE = 2 and coalesce(KEXTUKA_CODE, 0) = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SYISETU_CODE = new.SYSETU_CODE
    when matched then update set SISETU_NAME = new.SYSSETU_NME, JIGYOSHANO = new.JIGYOSHANO;
end^
alter trigger KEAMANETABLE_SAKI as
begin
  if (new.TAISYA_F = 2 or new.KEAMANENAME is not distinct from old.KEAMANENAME) then exit;
  update HON_MASTER set KEA_NAME = new.KEAMANENAME where KEA_KODE = new.KEAMANECODE;
  update HON_GETUMATU set KEA_NAME = new.KEAMANENAME where KEA_KODE = new.KEAMANECODE;
  update DEN_MAIN set KEAMANENAME = new.KEAMANENAME
    where KEAMANECODE = new.KEAMANECODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update RENTARU_TENKEN set KEA_NAME = new.KEAMANENAME
    where KEA_CODE = new.KEAMANECODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.KEAMANENAME where CODE = new.KEAMANECODE and TAISXYOU_CODE = 3;
  update NIXTUPOU_MIKOMI set NAME = new.KEAMANENAME where CODE = new.KEAMANECODE and TAISYOU_CODE = 3;
  update JIXTUSIKEIKAKU_SUB set NAME = new.KEAMANENAME
    where CODE = new.KEAMANECODE and TAISYOU_CODE = 3 and coalesce(KEXTUKA_CODE, 0) = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.KEA_KODE = new.KEAMANECODE
    when matched then update set KEA_NAME = new.KEAMANENAME;
end^
alter trigger SYAIN_SAKI as
begin
  if (new.SYAIN is not distinct from old.SYAIN) then exit;
  update HON_MASTER set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update HON_GETUMATU set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update SISETU_T set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update KEAMANETABLE set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE;
  update DEN_MAIN set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update DEN_SUB set SYAIN = new.SYAIN where SYAINCODE = new.SYAINCODE and (KENMEI_F = 1 or KANRIXYOU_F is distinct from 2);
  update HIKIAGE_DATA set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and HIKI_F = 1;
  update HAISOU_YOTEI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and C_F < 3;
  update RENTARU_TENKEN set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  update NIXTUPOU_MIKOMI set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  update JIXTUSIKEIKAKU_MAIN set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  update JIXTUSIKEIKAKU_SUB set SYAIN = new.SYAIN where SYAIN_CODE = new.SYAINCODE;
  merge into SERVICE_MASTER R using SERVICE_MIKEIJOU M on R.NO_ID = M.NO_ID and M.SYAIN_CODE = new.SYAINCODE
    when matched then update set SYAIN = new.SYAIN;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and T.SYAINCODE = new.SYAINCODE
    when matched then update set SYAIN = new.SYAIN;
end^

-- A voucher's name that was typed for somebody else stays.
create trigger HON_MASTER_SAKI for HON_MASTER after update as
begin
  if (new.NAME is not distinct from old.NAME and new.HIHOKENNNO is not distinct from old.HIHOKENNNO) then exit;
  update DEN_MAIN set NAME = new.NAME
    where HON_CODE = new.HON_CODE and NAME = old.NAME and (KENMEI_F = 1 or KANRIXYOU_F = 1);
  update HIKIAGE_DATA set NAME = new.NAME where HON_CODE = new.HON_CODE and HIKI_F = 1;
  update RENTARU_TENKEN set NAME = new.NAME, HIHOKENNNO = new.HIHOKENNNO
    where HON_CODE = new.HON_CODE and MUKOU_F = 0 and KANRIXYOU_F = 0;
  update NIXTUPOU_YOTEI set NAME = new.NAME, HIHOKENNNO = new.HIHOKENNNO where CODE = new.HON_CODE and TAISXYOU_CODE = 1;
  update NIXTUPOU_MIKOMI set NAME = new.NAME, HIHOKENNO = new.HIHOKENNNO where CODE = new.HON_CODE and TAISYOU_CODE = 1;
  update JIXTUSIKEIKAKU_SUB set NAME = new.NAME
    where CODE = new.HON_CODE and TAISYOU_CODE = 1 and coalesce(KEXTUKA_CODE, 0) = 0;
  merge into SERVICE_TEIKYOU T using SERVICE_MIKEIJOU M on T.D_N = M.NO_ID and M.HON_CODE = new.HON_CODE
    when matched then update set NAME = new.NAME;
end^

set term ; ^

-- An older database: names that were left behind are put right, here too.
update SYOHIN_T set SIIRE = SIIRE;
update DEN_MAIN X set
    NAME = iif(KENMEI_F = 1, coalesce((select NAME from HON_MASTER where HON_CODE = X.HON_CODE), NAME), NAME),
    SYSSETU_NME = coalesce((select SYSSETU_NME from SISETU_T where SYSETU_CODE = X.SYSETU_CODE), SYSSETU_NME),
    JIGYOSHANO = coalesce((select JIGYOSHANO from SISETU_T where SYSETU_CODE = X.SYSETU_CODE), JIGYOSHANO),
    KEAMANENAME = coalesce((select KEAMANENAME from KEAMANETABLE where KEAMANECODE = X.KEAMANECODE and TAISYA_F = 1),
      KEAMANENAME),
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAINCODE), SYAIN)
  where KENMEI_F = 1 or KANRIXYOU_F = 1;
update DEN_SUB X set
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAINCODE), SYAIN),
    SIIRESAKI_NAME = coalesce((select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = X.SIIRESAKI_CODE), SIIRESAKI_NAME),
    MEKER = coalesce((select MAKER_NAME from MAKER_T where MAKER_CODE = X.MAKERCODE), MEKER),
    KOUMOKU = coalesce((select KOUMOKU from KOUMOKU_T where KOUMOKU_CODE = X.KOUMOKU_CODE), KOUMOKU),
    SERVICE_NAME = coalesce((select SERVICE_NAME from SERVICE_T where SERVICE_CODE = X.SERVISE_CODE), SERVICE_NAME)
  where KENMEI_F = 1 or KANRIXYOU_F is distinct from 2;
update HAXTUTIXYU_T X set
    SIIRESAKI_NAME = coalesce((select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = X.SIIRE_CODE), SIIRESAKI_NAME)
  where H_F = 0;
update HIKIAGE_DATA X set
    NAME = coalesce((select NAME from HON_MASTER where HON_CODE = X.HON_CODE), NAME),
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAIN_CODE), SYAIN),
    SIIRESAKI_NAME = coalesce((select SIIRESAKI_NAME from SIIRE_T where SIIRESAKICODE = X.SIIRESAKI_CODE), SIIRESAKI_NAME)
  where HIKI_F = 1;
update HAISOU_YOTEI X set
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAIN_CODE), SYAIN)
  where C_F < 3;
update RENTARU_TENKEN X set
    NAME = coalesce((select NAME from HON_MASTER where HON_CODE = X.HON_CODE), NAME),
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAIN_CODE), SYAIN),
    SISETU_NAME = coalesce((select SYSSETU_NME from SISETU_T where SYSETU_CODE = X.SISETU_CODE), SISETU_NAME),
    KEA_NAME = coalesce((select KEAMANENAME from KEAMANETABLE where KEAMANECODE = X.KEA_CODE and TAISYA_F = 1), KEA_NAME)
  where MUKOU_F = 0 and KANRIXYOU_F = 0;
update NIXTUPOU_YOTEI X set
    NAME = coalesce(decode(TAISXYOU_CODE,
      1, (select NAME from HON_MASTER where HON_CODE = X.CODE),
      2, (select SYSSETU_NME from SISETU_T where SYSETU_CODE = X.CODE),
      3, (select KEAMANENAME from KEAMANETABLE where KEAMANECODE = X.CODE and TAISYA_F = 1)), NAME),
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAIN_CODE), SYAIN);
update NIXTUPOU_MIKOMI X set
    NAME = coalesce(decode(TAISYOU_CODE,
      1, (select NAME from HON_MASTER where HON_CODE = X.CODE),
      2, (select SYSSETU_NME from SISETU_T where SYSETU_CODE = X.CODE),
      3, (select KEAMANENAME from KEAMANETABLE where KEAMANECODE = X.CODE and TAISYA_F = 1)), NAME),
    SYAIN = coalesce((select SYAIN from SYAIN where SYAINCODE = X.SYAIN_CODE), SYAIN);
