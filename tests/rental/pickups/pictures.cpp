#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "platform/database/database.h"
#include "rental/delivery/doors.h"

static void staffWith(const QString &pickups) {
  const Row pickup = connection->row("select first 1 * from " + pickups + " order by NO_ID desc");
  dmdata.dmSYAINCODE = pickup.integer("SYAIN_CODE");
  dmdata.dmSYAIN = pickup.text("SYAIN");
}
static void planned() {
  staffWith("HIKIAGE_MATI");
  dmdata.dmKIKAN_DAY1 = testDay.addMonths(-3);
  dmdata.dmKIKAN_DAY2 = testDay.addMonths(1);
}
static void made() {
  staffWith("HIKIAGE_ZUMI");
  dmdata.dmKIKAN_DAY2 = testDay.addYears(-2);
  dmdata.dmFIRSTDAY = testDay;
}

#define PRINTED(T, prepare, button) \
  PICTURE(T, prepare);              \
  static const Picture paper_##T(   \
      #T "-paper", [] { prepare; }, [] { ::show<T>(nullptr); }, {press(button)})

PICTURE(THAISOU_MAINFRM, {});
PRINTED(Thaisouyofrm3, planned(), "印刷終了");
PRINTED(Thaisouyofrm2, planned(), "印刷終了");
PRINTED(Thaisouyo_KAKO_FRM, planned(), "印刷");
PRINTED(THIKIAGE_KANRIXYOU, {}, "印刷");
PRINTED(THIKIAGE_KANRIXYOU_TANFRM, planned(), "印刷");
PRINTED(THIKIAGE_RIREKIZEN_FRM, made(), "印刷");
PRINTED(THIKIAGE_KANRIXYOURIREKITANFRM, made(), "印刷");
PRINTED(TDEMO_RENTARU_TIXYOUKAFRM, made(), "印刷");
PRINTED(TDEMOTIXYU_ITIRAN_FRM, {}, "印刷");
PRINTED(TDEMOTIXYU_TAN_FRM, staffWith("HIKIAGE_MATI where MITUMORI_F = 2"), "印刷");
static const Picture confirmation(
    "THIKIAGE_MAISAI_FRM", [] {}, [] { ::show<THIKIAGE_KANRIXYOU>(nullptr); }, {choose("レンタル")});
static const Picture view(
    "THIKIAGE_RIREKI_NAIFRM", made, [] { ::show<THIKIAGE_RIREKIZEN_FRM>(nullptr); }, {choose("レンタル")});
