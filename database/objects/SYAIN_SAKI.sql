-- What a staff member's name feeds, as in SISETU_T_SAKI
create or alter trigger SYAIN_SAKI for SYAIN after update as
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
end
