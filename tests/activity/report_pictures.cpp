#include "activity/doors.h"
#include "activity/reports/composition.h"
#include "activity/reports/line.h"
#include "activity/target.h"
#include "customers/codes.h"
#include "tests/activity/pictures.h"

static Row fullLine() {
  return connection->row("select first 1 * from NIXTUPOU_MASTER where MIKOMI_T > 0 order by SUB_NO desc");
}

static void report() { dmdata.dmDEN_NO = fullLine().integer("NO_ID"); }
static void lastMonth() {
  handStaff(dmdata.dmTANTOU_SYAINCODE = 1);
  dmdata.dmSENTAKU_DAY1 = dmdata.dmKIKAN2_DAY1 = dmdata.dmKIKAN_DAY2 = (Month::current() - 1).first();
  dmdata.dmSENTAKU_DAY2 = dmdata.dmKIKAN2_DAY2 = dmdata.dmFIRSTDAY = dmdata.dmNYURIXYOKU_DAY = Clock::today();
  dmdata.dmTAISXYOU_CODE = Target::User;
}
static void line() {
  lastMonth();
  dmdata.line = fullLine();
}
static void inspection() {
  lastMonth();
  dmdata.line =
      connection->row("select first 1 * from NIXTUPOU_MASTER where TENKEN_NO > 0 order by SUB_NO desc");
}

PICTURE(TTANTOU_NIXTUPOUKANRENFRM, lastMonth());
PICTURE(TNYIXTUPOU_SINKI_FRM, lastMonth(), {type("行動開始", "09:00"), type("行動終了", "18:00")});
PICTURE(TNYIXTUPOU_HENKOU_FRM, report());
PICTURE(TNYIXTUPOU_DENWA_FRM, report());
PICTURE(TNYIXTUPOU_DENWA_FRM1, report());
PICTURE(TNIXTUPOU_NAIYOU_FRM, lastMonth());
PICTURE(TNIXTUPOU_NAIYOU_HEN_FRM, inspection());
PICTURE(TNIXTUPOU_NAIYOU_DENWAFRM, line());
PICTURE(TNIXTUPOU_NYUHONJITUFRM, lastMonth());
PICTURE(TSUKE_NYU_JIXTUSI, lastMonth());
PICTURE(TSUKE_NYU_TA_FRM, line());
PICTURE(TCARENDER_frm, {});
PICTURE(Ttenken_reibun_FRM, {});
PICTURE(TNIXTUPOU_KAKOITI_FRM, lastMonth());
PICTURE(TNIXTUPOU_CHECK_FRM, lastMonth());
PICTURE(TNIXTUPOU_BUNSEKIFRM, {});
PICTURE(TNIXTUPOU_BUNSEKI_SYAIN, lastMonth());
PICTURE(TNIXTUPOU_BUNSEKI_ZEN, lastMonth());
PICTURE(TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM, lastMonth());
PICTURE(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM, line());

PAPER(TNIXTUPOU_IN_FRM, TNIXTUPOU_INFRM, report(), press("日報印刷"));
PAPER(TNIXTUPOU_TIEXTUKU_INFRM, TNIXTUPOU_CHECK_FRM, lastMonth(), press("印刷"));
PAPER(TNIXTUPOU_KAKO_INFRM, TNIXTUPOU_KAKOITI_FRM, lastMonth(), press("印刷"));
PAPER(TNIXTUPOUSYOUSAI_TAISYAINFRM, TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM, lastMonth(), press("印刷"));
PAPER(TNIXTUPOU_BUNSEKI_SYOUSAI_TAI_INFRM, TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM, line(), press("印刷"));
PAPER(TNIXTUPOUDENCHARTFRM, TNYIXTUPOU_DENWA_FRM, report(), press("構成詳細"));
PAPER(TNIXTUPOU_CHARTZENFRM, TNIXTUPOU_CHECK_FRM, lastMonth(), press("時間配分分析"), press("印刷"));
PAPER(barsPaper, TNIXTUPOU_BUNSEKI_FRM, lastMonth(), press("グラフ印刷"));

static const Picture thinSlices(
    "TNIXTUPOUCHARTSINFRM", [] {},
    [] {
      showComposition(nullptr, show<TNIXTUPOUCHARTSINFRM>, "日付",
          [](const QString &of) { return of == "GOUKEI_FUN" ? 540 : 5; });
    });
