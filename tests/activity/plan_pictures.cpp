#include "activity/plans/lines.h"
#include "activity/plans/targets.h"
#include "customers/codes.h"
#include "tests/operator/pictures.h"

static void planLine() {
  Transaction t;
  t.run("insert into JIXTUSIKEIKAKU_SUB (NO_ID, FIRSTDAY, TAISYOU_CODE) values (1, :TODAY, 1)");
  t.run("insert into JIXTUSIKEIKAKU_SUB_HOZON (FIRSTDAY, TAISYOU_CODE) values (:TODAY, 1)");
  t.commit();
  dmdata.dmJ_NO = 1;
}
static void target() {
  handPlannedTarget(dmdata.dmTAISXYOU_CODE = Target::User, 1010);
  dmdata.dmFIRSTDAY = Month::current().first();
}
PICTURE(TSYSETU_JIXTUSI, {});
PICTURE(TKEA_JIXTUSIITIFRM, {});
PICTURE(TMIKOMI_JIXTUSIKEIKAKU, dmdata.dmTANTOU_SYAINCODE = 1);
PICTURE(TJIXTUSI_KEIKAKUNAIYOUFRM, target());
PICTURE(TJIXTUSI_NAIYOUSINFRM, planLine());
PICTURE(TJIXTUSI_NAIYOUHEN, planLine());
PICTURE(TJIXTUSI_NAIYOUHENTOUFRM, planLine());
PICTURE(TJIXTUSI_NAIYOUDENFRM, planLine());
PICTURE(TJIXTUSI_NAIYSINDENFRM22, planLine());
PICTURE(TJIXTUSI_NAIYSINDENFRM, planLine());
PICTURE(TJIXTUSI_NAIYOUNIDENFRM, planLine());
PICTURE(TJIXTUSI_NAIYOUNIDEN_hozonFRM, planLine());
