// Choosing a care-support office, for users, vouchers, care managers and lists.
#include "app/carried.h"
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

static bool pickActive(QWidget *owner, const QString &title, const QString &reading) {
  const Picker offices{
      .title = title,
      .rows =
          "select * from SISETU_T where SAKUJIXYO_F = 1 and coalesce(FRIGANA, '') like :READING"
          " order by FRIGANA, SYSETU_CODE",
      .with = {{"READING", reading}},
      .columns = {{"事業者名", "SYSSETU_NME", 34}, {"振り仮名", "FRIGANA", 28}, {"事業者番号", "JIGYOSHANO", 13},
          {"電話", "TEL", 15}, {"住所", "JUUSHO", 40}, {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name, {"JIGYOSHANO", &dmdata.dmJIGYOSHANO}, {"TEL", &dmdata.dmSISETU_TEL},
                        {"FAX", &dmdata.dmFAX}});
            dmdata.dmINSATU_KUBUN = dmdata.dmSENTAKU_F = 1;
          },
  };
  return pick(owner, offices);
}

SCREEN(Tsysetuitifrm) { return pickActive(owner, "事業者一覧", "%"); }
