-- What a care manager's name feeds, as in SISETU_T_SAKI. Only her card says 退社 when she has left: what she did keeps
-- her name.
create or alter trigger KEAMANETABLE_SAKI for KEAMANETABLE after update as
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
end
