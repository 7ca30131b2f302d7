#include "activity/plans/lines.h"
#include "activity/plans/targets.h"
#include "app/staff.h"
#include "customers/codes.h"
#include "tests/activity/pictures.h"
#include "tests/operator/stored.h"

static void plan(qint64 staff, int monthsAhead, qint64 stage = PlanStage::MonthEnd) {
  Plan(dmdata.dmTANTOU_SYAINCODE = staff, Month::current() + monthsAhead).hand();
  dmdata.dmCRE_F = stage;
}
static void line(const QString &table = "JIXTUSIKEIKAKU_SUB") {
  dmdata.line = connection->row("select first 1 * from " + table + " where SEIYAKU_GAKU > 0 order by NO_ID");
  dmdata.dmJ_NO = dmdata.line.integer("NO_ID");
}
static void target() {
  plan(1, 0);
  handPlannedTarget(dmdata.dmTAISXYOU_CODE = Target::User, 1010);
}
static void longReports() {
  for (const PlanPhase &p : planPhases())
    change(QString("update JIXTUSIKEIKAKU_MAIN set %1 = rpad(%1, 1600, %1)").arg(p.report));
  plan(2, -1);
}

PICTURE(TJIXTUSI_KEIKAKUMENUFRM, plan(1, 0));
PICTURE(TJIXTUSI_SINKIFRM, plan(1, 1), {press("レンタル点検")});
PICTURE(TJIXTUSI_HENIFRM, plan(3, 1));
PICTURE(TSYSETU_JIXTUSI, {});
PICTURE(TKEA_JIXTUSIITIFRM, {});
PICTURE(TMIKOMI_JIXTUSIKEIKAKU, plan(1, 0));
PICTURE(TJIXTUSI_KEIKAKUNAIYOUFRM, target());
PICTURE(TJIXTUSI_NAIYOUSINFRM, line());
PICTURE(TJIXTUSI_NAIYOUHENTOUFRM, line());
PICTURE(TJIXTUSI_NAIYOUNIDEN_hozonFRM, line("JIXTUSIKEIKAKU_SUB_HOZON"));
PICTURE(TJIXTUSI_NIXTUPOU, line());

PICTURE(TJIXTUSI_GEXTUTIXYUFRM, plan(1, 0));
PICTURE(TJIXTUSI_GEXTUTIXYUdenFRM, plan(3, 0));
PICTURE(TJIXTUSI_GEXTUMATU_FRM, plan(3, 0));
PICTURE(TJIXTUSI_GEXTUMATU_DENFRM, plan(3, -1));

PICTURE(Tjixtusi_syouninfrm, {});
PICTURE(Tjixtusi_KAKOKENSAKUFRM, plan(1, 0));
PICTURE(TJIXTUSI_SYOUNINITIFRM, plan(1, 1));
PICTURE(TJIXTUSI_SYOUNINTUKINAKAFRM, plan(1, 0));
PICTURE(TJIXTUSI_SYOUNINGETUMATUFRM, plan(1, -1));
PICTURE(TJIXTUSI_SINTIXYOKUFRM, plan(1, 0));
PICTURE(TJIXTUSI_KEIKAKUSINSEIFRM, plan(2, 1));
PICTURE(TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM, plan(2, 0));
PICTURE(TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm, plan(3, 0));
PICTURE(TJIXTUSI_KEIKAKUDENWA, plan(2, -1));
PICTURE(TJIXTUSI_KEIKAKUDENWASINFRM, plan(3, 0));
PICTURE(TJIXTUSI_COMEFRM, plan(3, 0));

PAPER(planPaper, TJIXTUSI_KEIKAKUDENWASINFRM, plan(2, -1), press("印刷"));
PAPER(longPlanPaper, TJIXTUSI_KEIKAKUDENWASINFRM, longReports(), press("印刷"));
PAPER(TJIXTUSI_TUKINAKAINFRM, TJIXTUSI_SYOUNINTUKINAKAFRM, plan(1, 0), press("印刷"));
PAPER(planCommentsPaper, TJIXTUSI_COMEFRM, plan(3, 0), press("印刷"));
