-- A user's name and number, and what they feed: whatever is open or planned, and records that are not booked. A
-- voucher's name that was typed for somebody else stays.
create or alter trigger HON_MASTER_SAKI for HON_MASTER after update as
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
end
