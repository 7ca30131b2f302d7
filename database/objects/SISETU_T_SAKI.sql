-- What an office's name and number feed: cards, rentals, whatever is open or planned, and records that are not booked.
-- What is booked and what was sent keep the name that they were made with.
create or alter trigger SISETU_T_SAKI for SISETU_T after update as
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
end
