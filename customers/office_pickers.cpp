// Choosing a care-support office, for users, vouchers, care managers and lists.
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/reading.h"
#include "doors.h"
#include "platform/forms/families.h"

static const Carried code{"SYSETU_CODE", &dmdata.dmSYSETU_CODE}, name{"SYSSETU_NME", &dmdata.dmSYSSETU_NME};

// Lists look back, so deleted offices are here too.
SCREEN(Tsysetutfrm) {
  const Picker offices{
      .title = "事業者選択",
      .rows = "select * from SISETU_T order by FRIGANA, SYSETU_CODE",
      .columns = {{"事業者名", "SYSSETU_NME", 34}, {"事業者番号", "JIGYOSHANO", 13}, {"電話", "TEL", 15},
          {"住所", "JUUSHO", 40}, {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name, {"TEL", &dmdata.dmSHISETUTEL}});
          },
  };
  return pick(owner, offices);
}

static Picker activeOffices(const QString &title) {
  return {
      .title = title,
      .rows = "select * from SISETU_YUKOU order by FRIGANA, SYSETU_CODE",
      .columns = {{"事業者名", "SYSSETU_NME", 34}, {"振り仮名", "FRIGANA", 28},
          {"事業者番号", "JIGYOSHANO", 13}, {"電話", "TEL", 15}, {"住所", "JUUSHO", 40},
          {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name, {"JIGYOSHANO", &dmdata.dmJIGYOSHANO}, {"TEL", &dmdata.dmSISETU_TEL},
                        {"FAX", &dmdata.dmFAX}});
          },
  };
}

static Picker officesByReading(const QString &title) {
  Picker offices = activeOffices(title);
  offices.only = readAsHanded("FRIGANA");
  return offices;
}

SCREEN(Tsysetuitifrm) { return pick(owner, activeOffices("事業者一覧")); }
SCREEN(TsysetuitiFURI_KENFRM) { return pick(owner, officesByReading("事業者一覧(振り仮名検索）")); }
SCREEN(TsysetuitiFURI_FRM) {
  return pick(owner, officesByReading("事業者一覧(振り仮名）")) && show<Tsysetuhenfrm>(owner);
}

SCREEN(TJIGIXYOUKENFRM) {
  const auto hand = [](const QString &typed) {
    handReading(typed, "SISETU_YUKOU", "FRIGANA", "該当する事業者は存在しません");
  };
  return searchByReading(
      owner, {"事業者検索", hand, ::show<TsysetuitiFURI_KENFRM>, "事業者一覧", ::show<Tsysetuitifrm>});
}
