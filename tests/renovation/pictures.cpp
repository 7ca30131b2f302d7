#include "tests/operator/pictures.h"

#include "app/dm_data.h"
#include "renovation/doors.h"
#include "vouchers/codes.h"
#include "vouchers/line.h"

static void worksOf(qint64 user) {
  dmdata.dmDEN_NO =
      connection->integer("select DEN_NO from DEN_MAIN where KENMEI_F = :WORKS and HON_CODE = :USER",
          {{"WORKS", Business::Renovation}, {"USER", user}});
}
static void estimated() { worksOf(1058); }
static void ordered() { worksOf(1057); }
static void finished() { worksOf(1010); }
static void closed() { worksOf(1029); }

static void line() {
  finished();
  dmdata.line =
      connection->row("select first 1 * from DEN_SUB where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
}

static void halfAYear() {
  dmdata.dmKIKAN2_DAY1 = testDay.addMonths(-5);
  dmdata.dmKIKAN2_DAY2 = testDay.addMonths(1);
  const Row user = connection->row("select SYAIN, SYAINCODE from HON_MASTER where HON_CODE = 1057");
  dmdata.dmSYAIN = user.text("SYAIN");
  dmdata.dmSYAINCODE = user.integer("SYAINCODE");
}

PICTURE(TJYUTAKU_SINKIFRM, {});
PICTURE(TJIXYUTAKU_COPYFRM, finished());
PICTURE(TJIXYUKAI_henkou_frm, estimated());
PICTURE(TJIXYUKAI_henkouZUM_frm, ordered());
PICTURE(TJIXYUKAI_KANRIXYOU_frm, ordered());
PICTURE(TJIXYUTAKU_KANHEN_FRM, finished());
PICTURE(TJIXYUKAI_henkou_AKAKURO_FRM, closed());
PICTURE(TJIXYUKAI_denwa_frm, finished());
PICTURE(TJIXYUTAKU_SYOUHINFRM, line());
PICTURE(TJIXYUTAKU_SYOUHINFRM2, line());
PICTURE(TJIXYUTAKU_SYOUHINTZ, line());
PICTURE(TJIXYUTAKU_SYOHIN_T, startLine(), {choose("住宅改修工事"), choose("IT-35")});
PICTURE(TJIXYUTAKU_SYOUHINDFRM, line());
PICTURE(TJYUTAKU_INFRM, finished());
PICTURE(TJIXYUTAKU_SEKISA_INFRM, ordered());
PICTURE(TJIXYUTAKU_KANRIXYOU_INFRM, finished());
PICTURE(TJIXYU_MITUMORI_INFRM, estimated());
PICTURE(TKOUJI_KAN_HOU_INFRM, finished());
PICTURE(TJIXYUTAKU_RIXYOUSYU_INFRM, finished());
PICTURE(Tkouji_yotei_frm2, halfAYear());
PICTURE(Tkouji_yotei_frm4, halfAYear());
PICTURE(Tkouji_yoteiKAKO_frm, halfAYear());
PICTURE(TJIXYUTAKU_MIKANRIXYOU_FRM, {});
