#include "tests/operator/pictures.h"

#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "claims/reclaims/doors.h"
#include "tests/operator/stored.h"

static void pickRecord(const QString &where) {
  hand(connection->row("select first 1 M.*, H.NAME"
                       " from SERVICE_MASTER M join HON_MASTER H on H.HON_CODE = M.HON_CODE where " +
                       where + " order by M.NO_ID desc"),
      {{"NO_ID", &dmdata.dmDEN_NO}, {"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME},
          {"NEN", &dmdata.dmNEN}, {"TUKI", &dmdata.dmTUKI}});
}
static void pickVerdict(Verdict::Code kind) {
  hand(connection->row("select first 1 * from SINSA_ZOUGEN_NAIYOU where HENREI_F = :KIND and AKA_KURO_F = 1"
                       " order by NO_ID desc",
           {{"KIND", kind}}),
      {{"D_N", &dmdata.dmDEN_NO}, {"NO_ID", &dmdata.dmMNO_ID}});
}
static void juneConfirmed() {
  Clock::set({2026, 7, 1});
  committed([](Transaction &t) { confirmMonth(t, {2026, 6}); });
  Clock::set(testDay);
  pickRecord("M.HON_CODE = 1001 and TUKI = 6");
}
static void juneHeld() {
  juneConfirmed();
  RecordCorrection c(Correcting::LastMonth, dmdata.dmDEN_NO);
  put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 9}, {"FB_MESSAGE", "認定待ち"}});
  c.hold();
  committed([&](Transaction &t) { c.write(t); });
}

PICTURE(TSAISEIKYUFRM, juneConfirmed());
PICTURE(TRINJI_DENFRM, {}, {press("利用者一覧"), choose("山田 花子"), reads("臨時伝票作成")});
PICTURE(TSAISEIKYU_TEISEIFRM, pickRecord("AKA_KURO_F = 4"));
PICTURE(TSAISEIKYUGENFRM, pickVerdict(Verdict::Returned));
PICTURE(TSAISEIKYUGENKAGO_FRM, pickVerdict(Verdict::TakenBack));
PICTURE(TSAISEIKYUGEN_TEISEIFRM, pickRecord("AKA_KURO_F = 3"));
PICTURE(TTAISYO_FRM, {});
PICTURE(Tsaiseikixyufrm, {}, {press("印刷終了")});
PICTURE(TSAISEIKYUFRM2, juneHeld());
PICTURE(TSAISEIKYU_MENU_FRM, pickRecord("AKA_KURO_F = 5"));
PICTURE(THORIXYU_MENTE_FRM, pickRecord("AKA_KURO_F = 5"));
PICTURE(TSAISEIKYUHORIXYU_FUXTUKIFRM, pickRecord("AKA_KURO_F = 5"));
PICTURE(TRINJI_TEISEIINFRM, pickRecord("AKA_KURO_F = 3"));
