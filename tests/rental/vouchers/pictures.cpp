#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "platform/database/row_set.h"
#include "rental/vouchers/doors.h"

static void called(const char *which) {
  dmdata.dmDEN_NO =
      connection->integer(QString("select first 1 DEN_NO from DEN_MAIN where KENMEI_F = 1 and ") + which);
}

PICTURE(Trentarumainfrm, dmdata.signIn("手塚 誠一", 1, {}));
PICTURE(Trentarusinkiuketukefrm, );
PICTURE(Trenhenf, called("MITUMORI_F = 11"));
PICTURE(Trendenwafrm, called("MITUMORI_F = 12 and KANRIXYOU_F = 2"));
PICTURE(Trenhenfrm2, called("MITUMORI_F = 12 and KANRIXYOU_F = 1 and HON_CODE = 1045"));
PICTURE(Trendenwasakujixyofrm, called("MITUMORI_F = 12 and KANRIXYOU_F = 1"));
PICTURE(TKEIYAKUDENWA, called("MITUMORI_F = 12 and KANRIXYOU_F = 2"));
PICTURE(TKEIYAKU_KAKUNINFRM, dmdata.dmHON_CODE = 1001);

static void lastMonths(qint64 user = 1005) {
  dmdata.dmDAY11 = display(testDay.addMonths(-3));
  dmdata.dmDAY22 = display(testDay);
  const Row staff =
      connection->row("select SYAINCODE, SYAIN from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  dmdata.dmSYAINCODE = dmdata.dmTANTOU_SYAINCODE = staff.integer("SYAINCODE");
  dmdata.dmSYAIN = dmdata.dmTANTOU_SYAIN = staff.text("SYAIN");
}

PICTURE(Trentaruitiranfrm, lastMonths());
PICTURE(Trentaruitiran_TAN_FRM, lastMonths());
PICTURE(TRENTARU_MIKANRIXYOU_FRM, );
PICTURE(TGENZAIRENTARUSYOUHIN_FRM, dmdata.dmSYOHIN_CODE = 131; dmdata.dmTAN_H_F = 1);
PICTURE(TRENTARU_FUBI_KAKUNINFRM, lastMonths());
static const Picture forPrevention(
    "deficiencies-of-prevention", [] { lastMonths(1036); },
    [] { ::show<TRENTARU_FUBI_KAKUNINFRM>(nullptr); });
PICTURE(TRENTARU_FUBI_KAKUNIN_ZEN_FRM, );
PICTURE(THIWARI_KAKUNIN_FRM, );
