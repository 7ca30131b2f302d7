// The small tables that every area chooses from.
#include "app/carried.h"
#include "app/codes.h"
#include "doors.h"
#include "platform/forms/families.h"

SCREEN(Tsyainfrm) {
  const QList<Carried> member{{"SYAIN", &dmdata.dmSYAIN}, {"SYAINCODE", &dmdata.dmSYAINCODE}};
  const Picker staff{
      .title = "社員選択",
      .rows = R"(select S.SYAIN, S.SYAINCODE, B.BUMON_NAME
                 from SYAIN_ZAISYOKU S left join BUMON_T B on B.BUMON_CODE = S.BUMOM_CODE
                 order by S.SYAINCODE2 nulls last, S.SYAINCODE)",
      .columns = {{"社員", "SYAIN", 24}, {"部門", "BUMON_NAME", 20}},
      .chosen = handing(member),
  };
  return pick(owner, staff);
}

SCREEN(Tkenmeifrm) {
  const QList<Carried> subject{{"KENMEI", &dmdata.dmKENMEI}, {"KENMEI_F", &dmdata.dmKENMEI_F}};
  const Picker subjects{
      .title = "件名選択",
      .rows = "select * from KENMEI order by KENMEI_F",
      .columns = {{"件名", "KENMEI", 24}},
      .chosen = handing(subject),
  };
  return pick(owner, subjects);
}

SCREEN(TMAKER_TFRM) {
  const Picker makers{
      .title = "メーカー選択",
      .rows = "select * from MAKER_T order by MAKER_NAME",
      .columns = {{"メーカー名", "MAKER_NAME", 40}},
      .chosen = handing({{"MAKER_NAME", &dmdata.dmMEKER}, {"MAKER_CODE", &dmdata.dmMAKERCODE}}),
  };
  return pick(owner, makers);
}

SCREEN(TSIIRE_TFRM) {
  const QList<Carried> supplier{
      {"SIIRESAKICODE", &dmdata.dmSIIRESAKI_CODE},
      {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
  };
  const Picker suppliers{
      .title = "仕入先選択",
      .rows = "select * from SIIRE_T order by SIIRESAKICODE",
      .columns = {{"仕入先名", "SIIRESAKI_NAME", 40}},
      .chosen = handing(supplier),
  };
  return pick(owner, suppliers);
}

SCREEN(Tzeifrm) {
  const QList<Carried> tax{
      {"ZEIBUNRUI", &dmdata.dmZEIKUBUN},
      {"ZEIRITU", &dmdata.dmZEIRITU},
      {"ZEI_T", &dmdata.dmZEI_F},
  };
  const Picker classes{
      .title = "税区分選択",
      .rows = "select * from ZEI_T order by ZEI_T",
      .columns = {{"税区分", "ZEIBUNRUI", 24}},
      .chosen =
          [&](const Row &r) {
            if (dmdata.dmKENMEI_F == Business::Rental && r.integer("ZEI_T") == TaxClass::Added)
              throw Refused("レンタルの場合外税は、選択できません");
            hand(r, tax);
          },
  };
  return pick(owner, classes);
}

SCREEN(TserviceT2frm) {
  const QList<Carried> service{
      {"SERVICE_CODE", &dmdata.dmSERVISE_CODE},
      {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
      {"YOBOU_F", &dmdata.dmYOBOU_F},
  };
  const Picker services{
      .title = "サービス選択",
      .rows = "select * from SERVICE_T order by SERVICE_CODE",
      .columns = {{"サービス名", "SERVICE_NAME", 40}},
      .chosen = handing(service),
  };
  return pick(owner, services);
}

SCREEN(Tservise_tfrm) { return show<TserviceT2frm>(owner) && show<TsixyohinTfrm>(owner); }

SCREEN(Tfrikomitfrm) {
  const QList<Carried> account{
      {"CODE", &dmdata.dmFURIKOMI_CODE},
      {"GIKOU_CODE", &dmdata.dmBANK_CODE},
      {"GINKOU_NAME", &dmdata.dmGINKOU_NAME},
      {"SITENCODE", &dmdata.dmBANK_SITEN_CODE},
      {"SITEN_NAME", &dmdata.dmGINKOU_SYITEN},
      {"KOUZABANGOU", &dmdata.dmHOKENSYA},  // the account's number and its type travel in these two
      {"KOUZA_SYURUI", &dmdata.dmSYUKIN},
      {"KOUZA_NAME", &dmdata.dmKOUZA_NAME},
  };
  clear(account);
  dmdata.dmFURIKOMI_SAKI.clear();
  const Picker accounts{
      .title = "振込口座選択",
      .rows = "select * from FURIKOMI_KINYU_T order by CODE",
      .columns = {{"銀行名", "GINKOU_NAME", 20}, {"支店名", "SITEN_NAME", 20}, {"種類", "KOUZA_SYURUI", 10},
          {"口座名", "KOUZA_NAME", 30}},
      .chosen =
          [&](const Row &r) {
            hand(r, account);
            dmdata.dmFURIKOMI_SAKI = r.text("GINKOU_NAME") + r.text("SITEN_NAME") + "(" +
                                     r.text("KOUZA_SYURUI") + ")" + r.text("KOUZA_NAME");
          },
  };
  return pick(owner, accounts);
}
