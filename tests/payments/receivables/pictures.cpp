#include "tests/operator/pictures.h"

#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "payments/codes.h"
#include "payments/receivables/doors.h"

#define PRINTED_AS(name, T, prepare, ...) \
  PICTURE(T, prepare);                    \
  static const Picture paper_##T(         \
      name, [] { prepare; }, [] { ::show<T>(nullptr); }, {__VA_ARGS__})
#define PRINTED(T, prepare, ...) PRINTED_AS(#T "-paper", T, prepare, __VA_ARGS__)

static const Month billed = Month(testDay) - 1, paid = billed - 1;
static const Step print = press("印刷"), printToEnd = press("印刷終了");

static void firstOf(const QString &rows, const QList<Carried> &handed) {
  hand(connection->row("select first 1 * from " + rows), handed);
}

static void period() { asTexts(paid.first(), testDay); }
static void transfers() {
  period();
  dmdata.dmNYUKINSYURUI_F = 2;
}
static void salePayment() {
  QDate day;
  firstOf(
      "\"NYUKIN-MASTER\" N where KENMEI_F = 2 and exists"
      " (select 1 from SEIKYU_DATA where HON_CODE = N.HON_CODE) order by CRE_F desc, NYUDEN_NO desc",
      {{"HON_CODE", &dmdata.dmHON_CODE}, {"DEN_NO", &dmdata.dmDEN_NO}, {"NYUKIN_DAY2", &day}});
  asTexts(day, day);
}
static void account() {
  period();
  firstOf("FURIKOMI_KINYU_T order by CODE",
      {{"CODE", &dmdata.dmHON_CODE}, {"GINKOU_NAME", &dmdata.dmFURIKOMI_SAKI}});
}
static void paidClaim() {
  firstOf("SEIKYU_DATA where KOKU_NYUKIN > 0 order by NO_ID",
      {{"M_NEN", &dmdata.dmM_NEN}, {"M_TUKI", &dmdata.dmM_TUKI}, {"NEN", &dmdata.dmNEN},
          {"TUKI", &dmdata.dmTUKI}, {"HOKENO", &dmdata.dmHOKENSYA2}});
}
static void lastBuilt() {
  handMonth(billed);
  dmdata.dmKIKAN_DAY1 = dmdata.dmTOUGETU_FIRSTDAY = dmdata.dmKIKAN2_DAY1 = billed.first();
  dmdata.dmKIKAN_DAY2 = billed.last();
  dmdata.dmFIRSTDAY = paid.first();
  dmdata.dmM_NEN = testDay.year();
  dmdata.dmM_TUKI = testDay.month();
  firstOf("URIKAKE_SYUSEI", {{"NO_ID", &dmdata.dmMNO_ID}, {"HON_CODE", &dmdata.dmHON_CODE}});
  firstOf("DEN_KANRYOU where KENMEI_F = 2 and NYUKIN_F = 1 order by DEN_NO",
      {{"SYAINCODE", &dmdata.dmSYAINCODE}});
}
static void writeOff(int SYOUNIN_F) {
  handMonth(Month(testDay));
  firstOf(QString("SONKIN_MASTER where SYOUNIN_F = %1").arg(SYOUNIN_F),
      {{"NO_ID", &dmdata.dmMNO_ID}, {"SAKU_F", &dmdata.dmSAKU_F}});
}

PICTURE(TJIMU_TIEXTUKUFUM, {});
PICTURE(TNYUKINKEN_MAINFRM, {});

PICTURE(TSYOKI_ZANTOUFRM, dmdata.dmHON_CODE = 1001);
PICTURE(TSYOKI_ZANHENKOUFRM, dmdata.dmHON_CODE = 1008);
PRINTED(TSYOKIZANDAKA_ITIRAN, {}, print);
PRINTED_AS("Tdeiru_infrm", TDEIRI_ITIRANN_frm, salePayment(), print);
PRINTED_AS("TRENDEIRI_INFRM", TRENTARU_SEIRU_FRM, dmdata.dmHON_CODE = 1008, print);
PRINTED_AS("Tyouhin_deiri_in_frm", TYOHIN_DEIRI_FRM, salePayment(), print);

PRINTED(TRIYOU_NYUKIN_FRM, salePayment(), print);
PRINTED(TRENNYUDENFRM12, salePayment(), print);
PRINTED(Tnyukinkenhonfrm, salePayment(), printToEnd);
PICTURE(Tnyukinkensekifrm, salePayment());
PICTURE(Tnyukindenfrm, salePayment());
PRINTED(TNYUKIN_ITI_FRM, period(), print);
PICTURE(TNYUKIN_ITI_SYORIBIFRM, period());
PRINTED(TRENNYUDENFRM2, period(), print);
PICTURE(TRENNYUDENFRM1, period());
PRINTED(Tnyukinkenfrm2, period(), print);
PICTURE(Tnyukinkensyorifrm, period());
PRINTED(TnyukinkenzenSfrm, transfers(), printToEnd);
PICTURE(TnyukinkenSfrm, transfers());
static void cash() {
  asTexts(testDay.addYears(-1), testDay);
  dmdata.dmNYUKINSYURUI_F = PaidBy::Collection;
}
static const Picture salesInCash("sales-paid-in-cash", cash, [] { ::show<TnyukinkenSfrm>(nullptr); });
static const Picture allInCash("all-paid-in-cash", cash, [] { ::show<TnyukinkenzenSfrm>(nullptr); });
PRINTED(Tnyukinkendayzenfrm, salePayment(), printToEnd);
PICTURE(Tnyukinkendayfrm, salePayment());
PRINTED(Tnyukinhibetuzenfrm, period(), printToEnd);
PRINTED(Tnyukinhibetufrm, period(), printToEnd);
PRINTED(Tfurikomi_itifrm, period(), print);
PRINTED(Tfurikomi_syousaifrm, account(), print);

PRINTED(TSEIKYU_DATA_FRM, paidClaim(), print);
PICTURE(TSEIKYU_DATA_HOKENSYAFRM, paidClaim());
PRINTED(ThokenSYA_SEIKYU_NYUKINFRm, paidClaim(), print);
PRINTED(TKOKUHo_NYUKIN2, paidClaim(), printToEnd);
PICTURE(TKOKUHo_NYUKINHOKENSYA, paidClaim());
PICTURE(ThokenSYA_NYUKINITIFRM, paidClaim());
PICTURE(TKOKUHo_NYUKINTEI_FRM, paidClaim());
PICTURE(TKOKUHo_MINYUKINFRM, {});
PRINTED(TKOKUHO_MINYUFRM, {}, print);

PRINTED(TRIYOPU_MINYUKINFRM, lastBuilt(), press("印刷・終了"));
PRINTED(TKIXYOUTUSYUKIN_YOTEIITIFRM, lastBuilt(), print);
PICTURE(TKIXYOUTUSYUKIN_YOTEIITISYAINFRM, lastBuilt());
PRINTED(TSYUKIN_ZENFRM, {}, print);
PICTURE(TSYUKIN_ZEN_TANFRM, lastBuilt());
PRINTED(TSYUKIN_TIEN_FRM, {}, print);
PICTURE(TSYUKIN_TIEN_TANTOUFRM, lastBuilt());
PRINTED(Tyou_SYUKIN_YOTEI_FRM, {}, print);
PICTURE(Tyou_SYUKIN_YOTEI_FRM2, lastBuilt());

PRINTED(TURIKAKE_SIN_FRM, lastBuilt(), print);
PICTURE(TURIAKKE_YOUSAI_MENU, lastBuilt());
PICTURE(TURIKAKE_ZANSYUSEI_FRM, lastBuilt());
PRINTED(TKOKUHO_UTIWAKEFRM, lastBuilt(), print);
PRINTED(TKOKUHO_NYUKIN_KIKANFRM, lastBuilt(), print);

PICTURE(TZANSYUSEI_FRM, lastBuilt());
PICTURE(TZANSYUSEI_HENFRM, lastBuilt());
PRINTED(TURI_ZANDAKASYUSEI_ITIRANNFRM, lastBuilt(), print);
PICTURE(TZANTOU_FRM, lastBuilt());
PICTURE(TZANTOU_DENFRM, lastBuilt());
PICTURE(ThonzenkenSAKUfrm, {});
PICTURE(THON_FURI_SAKUFUKUMUFRM, dmdata.dmFURIGANA = "ア%");
PICTURE(TRIYOU_SEIKYU_ZANTEI_MENU, lastBuilt());
PICTURE(TRIYOU_SEIKYU_TEISEI_HENKOU_FRM, lastBuilt());
PICTURE(TRIYOU_ZAN_TEISEI_TOUROKUFRM, lastBuilt());
PRINTED(TRIYOU_SEIKYU_TEISEI_DEN_FRM, lastBuilt(), print);
PICTURE(TRIYOU_ZAN_TEISEI_DEN_FRM, lastBuilt());

PICTURE(TSONKIN_MENYU_FRM, {});
PICTURE(TSONKIN_SINKI_FRM, {});
PRINTED(TSONKIN_TOUROKU_SINKI_FRM, {}, press("登録"), pickIn("提供年月", "2026"), key(Qt::Key_Tab), keys("5"),
    openPicker("氏名"), choose("赤羽 清"), type("損金額", "100"),
    type("損金理由", "転居先が分からず、回収できないため"), press("閉じる"), press("閉じる"),
    press("別の内容"));
PRINTED(TSONKIN_KENSAKU_FRM1, writeOff(1), press("閉じる"));
PICTURE(TSONKIN_SINKDENWA, writeOff(1));
PICTURE(TSONKIN_KENSAKU_FRM, {});
PICTURE(TSONKIN_SYOUNINFRM, writeOff(1));
PRINTED(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM, writeOff(2), press("閉じる"));
PICTURE(TSONKIN_SYOUNINDENFRM, writeOff(3));
PICTURE(TSONKIN_SYOUNIN_DEL_FRM, writeOff(2));
