-- Numbers and ids. A number that was drawn is never given again, also after a rollback: gaps are normal.

set term ^ ;

-- Whoever changes the row reads a number of his own from it, in the same transaction:
--   update DENWORK set "DAY" = :TODAY where ID = 1 returning NO_ID

create sequence DENWORK_NO^
create trigger DENWORK_NO for DENWORK before update as begin new.NO_ID = next value for DENWORK_NO; end^

create sequence JNOWORK_NO^
create trigger JNOWORK_NO for JNOWORK before update as begin new.J_NO = next value for JNOWORK_NO; end^

-- Care managers take their codes from either row, so both draw from one sequence. Code 1 is the federation's (国保連).
create sequence CODEWORK_NO start with 2^
create trigger CODEWORK_NO for CODEWORK before update as begin new.CODE_NO = next value for CODEWORK_NO; end^
create trigger CODE_T_NO for CODE_T before update as begin new.CODE = next value for CODEWORK_NO; end^

-- New rows get their id here, whatever the caller sends.

create sequence DEN_SUB_ID^
create sequence HIKIAGE_DATA_ID^
create sequence HAXTUTIXYU_T_ID^
create sequence HAISOU_MASTER_ID^
create sequence NIXTUPOU_YOTEI_ID^
create sequence NIXTUPOU_MIKOMI_ID^
create sequence RENTARU_URIAGE_ID^
create sequence RENTARU_SAGAKU_ID^
create sequence RENTARU_TENKEN_ID^
create sequence KAIGAKE_URIAGE_MASTER_ID^
create sequence KAIGAKE_SIIRE_MASTER_ID^
create sequence KAIGAKE_SIME_MASTER_ID^
create sequence SONKIN_MASTER_ID^
create sequence URIKAKE_MASTER_ID^
create sequence KOKU_SYUKINYOTEI_ID^
create sequence SERVICE_MASTER_ID^
create sequence SERVICE_TEIKYOU_ID^
create sequence SEIKYU_DATA_ID^
create sequence SINSA_ZOUGEN_MASTER_ID^
create sequence SINSA_ZOUGEN_NAIYOU_ID^
create sequence SEIKYU_NYUKIN_HOKAN_ID^
create sequence KOKUHO_ZOUGENTANI_ID^
create sequence KOKUHO_SAITIXYOUSA_ID^
create sequence KOKUHONYUKIN_UTIWAKE_ID^
create sequence JIXTUSIKEIKAKU_SUB_HOZON_ID^
create sequence HAISOU_YOTEI_ID^
create sequence FURIKOMI_KINYU_T_ID^
create sequence TENKEN_KOMENTO_ID^
create sequence NIXTUPOU_MASTER_ID^
create sequence MONITARING_SUB_ID^
create sequence JIXTUSIKEIKAKU_MAIN_ID^
create sequence MAIL_MASTER_ID^

create trigger DEN_SUB_ID                  for DEN_SUB                  before insert as begin new.NO_ID = next value for DEN_SUB_ID; end^
create trigger HIKIAGE_DATA_ID             for HIKIAGE_DATA             before insert as begin new.NO_ID = next value for HIKIAGE_DATA_ID; end^
create trigger HAXTUTIXYU_T_ID             for HAXTUTIXYU_T             before insert as begin new.NO_ID = next value for HAXTUTIXYU_T_ID; end^
create trigger HAISOU_MASTER_ID            for HAISOU_MASTER            before insert as begin new.NO_ID = next value for HAISOU_MASTER_ID; end^
create trigger NIXTUPOU_YOTEI_ID           for NIXTUPOU_YOTEI           before insert as begin new.NO_ID = next value for NIXTUPOU_YOTEI_ID; end^
create trigger NIXTUPOU_MIKOMI_ID          for NIXTUPOU_MIKOMI          before insert as begin new.NO_ID = next value for NIXTUPOU_MIKOMI_ID; end^
create trigger RENTARU_URIAGE_ID           for RENTARU_URIAGE           before insert as begin new.NO_ID = next value for RENTARU_URIAGE_ID; end^
create trigger RENTARU_SAGAKU_ID           for RENTARU_SAGAKU           before insert as begin new.NO_ID = next value for RENTARU_SAGAKU_ID; end^
create trigger RENTARU_TENKEN_ID           for RENTARU_TENKEN           before insert as begin new.NO_ID = next value for RENTARU_TENKEN_ID; end^
create trigger KAIGAKE_URIAGE_MASTER_ID    for KAIGAKE_URIAGE_MASTER    before insert as begin new.NO_ID = next value for KAIGAKE_URIAGE_MASTER_ID; end^
create trigger KAIGAKE_SIIRE_MASTER_ID     for KAIGAKE_SIIRE_MASTER     before insert as begin new.NO_ID = next value for KAIGAKE_SIIRE_MASTER_ID; end^
create trigger KAIGAKE_SIME_MASTER_ID      for KAIGAKE_SIME_MASTER      before insert as begin new.NO_ID = next value for KAIGAKE_SIME_MASTER_ID; end^
create trigger SONKIN_MASTER_ID            for SONKIN_MASTER            before insert as begin new.NO_ID = next value for SONKIN_MASTER_ID; end^
create trigger URIKAKE_MASTER_ID           for URIKAKE_MASTER           before insert as begin new.NO_ID = next value for URIKAKE_MASTER_ID; end^
create trigger KOKU_SYUKINYOTEI_ID         for KOKU_SYUKINYOTEI         before insert as begin new.NO_ID = next value for KOKU_SYUKINYOTEI_ID; end^
create trigger SERVICE_MASTER_ID           for SERVICE_MASTER           before insert as begin new.NO_ID = next value for SERVICE_MASTER_ID; end^
create trigger SERVICE_TEIKYOU_ID          for SERVICE_TEIKYOU          before insert as begin new.NO_ID = next value for SERVICE_TEIKYOU_ID; end^
create trigger SEIKYU_DATA_ID              for SEIKYU_DATA              before insert as begin new.NO_ID = next value for SEIKYU_DATA_ID; end^
create trigger SINSA_ZOUGEN_MASTER_ID      for SINSA_ZOUGEN_MASTER      before insert as begin new.NO_ID = next value for SINSA_ZOUGEN_MASTER_ID; end^
create trigger SINSA_ZOUGEN_NAIYOU_ID      for SINSA_ZOUGEN_NAIYOU      before insert as begin new.NO_ID = next value for SINSA_ZOUGEN_NAIYOU_ID; end^
create trigger SEIKYU_NYUKIN_HOKAN_ID      for SEIKYU_NYUKIN_HOKAN      before insert as begin new.NO_ID = next value for SEIKYU_NYUKIN_HOKAN_ID; end^
create trigger KOKUHO_ZOUGENTANI_ID        for KOKUHO_ZOUGENTANI        before insert as begin new.NO_ID = next value for KOKUHO_ZOUGENTANI_ID; end^
create trigger KOKUHO_SAITIXYOUSA_ID       for KOKUHO_SAITIXYOUSA       before insert as begin new.NO_ID = next value for KOKUHO_SAITIXYOUSA_ID; end^
create trigger KOKUHONYUKIN_UTIWAKE_ID     for KOKUHONYUKIN_UTIWAKE     before insert as begin new.NO_ID = next value for KOKUHONYUKIN_UTIWAKE_ID; end^
create trigger JIXTUSIKEIKAKU_SUB_HOZON_ID for JIXTUSIKEIKAKU_SUB_HOZON before insert as begin new.NO_ID = next value for JIXTUSIKEIKAKU_SUB_HOZON_ID; end^
create trigger HAISOU_YOTEI_ID             for HAISOU_YOTEI             before insert as begin new.CODE = next value for HAISOU_YOTEI_ID; end^
create trigger FURIKOMI_KINYU_T_ID         for FURIKOMI_KINYU_T         before insert as begin new.CODE = next value for FURIKOMI_KINYU_T_ID; end^
create trigger TENKEN_KOMENTO_ID           for TENKEN_KOMENTO           before insert as begin new.CODE = next value for TENKEN_KOMENTO_ID; end^
create trigger NIXTUPOU_MASTER_ID          for NIXTUPOU_MASTER          before insert as begin new.SUB_NO = next value for NIXTUPOU_MASTER_ID; end^
create trigger MONITARING_SUB_ID           for MONITARING_SUB           before insert as begin new.SUB_NO = next value for MONITARING_SUB_ID; end^
create trigger JIXTUSIKEIKAKU_MAIN_ID      for JIXTUSIKEIKAKU_MAIN      before insert as begin new.J_MNO = next value for JIXTUSIKEIKAKU_MAIN_ID; end^
create trigger MAIL_MASTER_ID              for MAIL_MASTER              before insert as begin new.M_NO = next value for MAIL_MASTER_ID; end^

-- Products follow the tax rate of their class.
create trigger ZEI_T_RATE for ZEI_T after update as begin
  if (new.ZEIRITU is distinct from old.ZEIRITU) then
    update SYOHIN_T set ZEIRITU = new.ZEIRITU where DEI_F = new.ZEI_T;
end^

set term ; ^
