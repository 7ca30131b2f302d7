#include "tests/operator/pictures.h"

#include "app/dm_data.h"
#include "payments/doors.h"
#include "payments/federation/federation_payment.h"
#include "payments/invoices/invoice.h"
#include "payments/sales/sale_payment.h"
#include "platform/print/preview.h"
#include "tests/operator/stored.h"

using namespace Payments;

static void payment(const QString &condition) {
  const Row p =
      connection->row(R"(select first 1 * from "NYUKIN-MASTER" where AKA_HENKOUZUMI_F is null and )" +
                      condition + " order by NYUDEN_NO desc");
  dmdata.dmNYUDEN_NO = p.integer("NYUDEN_NO");
  dmdata.dmHON_CODE = p.integer("HON_CODE");
  dmdata.dmDEN_NO = p.integer("DEN_NO");
  dmdata.dmNEN = p.integer("NEN");
  dmdata.dmTUKI = p.integer("TUKI");
}
static const QString closed = " and NYUKIN_DAY2 < '2026-06-01'", running = " and NYUKIN_DAY2 >= '2026-06-01'";
static const QString ofUser = "KOKUHO_F = 1", ofFederation = "KOKUHO_F = 2 and J_F = 1",
                     ofSale = "KENMEI_F > 1 and CRE_F = 2";

static void months(int claimed) {
  dmdata.dmM_NEN = dmdata.dmFU_NEN = 2026;
  dmdata.dmM_TUKI = claimed;
  dmdata.dmFU_TUKI = claimed + 1;
  dmdata.dmSAISEIKYU_KUBUN = 1;
}
static void bill(const QString &condition) {
  months(6);
  dmdata.dmHON_CODE =
      connection->integer("select min(HON_CODE) from RIYOU_SEIKYUWORK where M_TUKI = 6 and " + condition);
}
static void brokenDown() {
  months(5);
  committed([](Transaction &t) { registerBreakdown(t, {2026, 5}); });
}
static void announced() {
  brokenDown();
  committed([](Transaction &t) { confirmNotice(t, {2026, 6}); });
  dmdata.dmKIJUN_DAY = testDay;
}
static void paidToday() {
  announced();
  committed([](Transaction &t) { bookFederationPayment(t, {2026, 6}, testDay); });
  payment(ofFederation + running);
}
static void paidByCard() {
  Payment p;
  takeVoucher(p, unpaidVouchers().last());
  setSaleKind(p, 3);
  p.put({{"NYUKIN_DAY2", testDay}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", p["GM_ZENSEIKIXYUZAN"]}});
  committed(
      [&](Transaction &t) { dmdata.dmNYUDEN_NO = bookSalePayments(t, {p.row()})[0].integer("NYUDEN_NO"); });
  dmdata.dmNYUKINSYURUI_F = 3;
}

// One that lies behind another screen, or is its paper
#define BEHIND(NAME, T, prepare, ...)  \
  static const Picture picture_##NAME( \
      #NAME, [] { prepare; }, [] { ::show<T>(nullptr); }, __VA_ARGS__)

PICTURE(Tnyukindenwafrm, payment(ofSale));
PICTURE(TRENNYUFRM1, payment(ofUser));
PICTURE(TRENNYUKOKUHODENWA, payment(ofFederation));
PICTURE(TKOKUHONYUKINSYOUSAI, payment(ofFederation));
PICTURE(Tnyukintfrm, {});

static const QList<Step> userPays{press("入金処理"), type("コード", "1001"), press("検索"),
    type("入金日", "20260615"), pickIn("入金種類", "その他"), type("入金額", "500")};
PICTURE(TRENTARU_RIYOU_NYUKIN_FRM, {}, userPays + QList{press("終了")});
BEHIND(TRENNYUFRM, TRENTARU_RIYOU_NYUKIN_FRM, {}, userPays);
BEHIND(TRIYOU_ZAN_T_FRM, TRENTARU_RIYOU_NYUKIN_FRM, {}, {press("入金処理"), press("利用者残高一覧")});
BEHIND(TRENTARU_RIYOU_NYUKIN_ITINFRM, TRENTARU_RIYOU_NYUKIN_FRM, {},
    userPays + QList{press("終了"), press("印刷・終了")});

PICTURE(Tnyukinitiranfrm, {});
BEHIND(TYOUHIN_NYUKINFRM, Tnyukinitiranfrm, {}, {choose("用品販売")});
static const QList<Step> received{type("入金日", "20260615"), openPicker("入金者"), choose("青柳 恵子"),
    openPicker("振込口座"), choose("当座預金")};
static const QList<Step> inPart{type("入金額", "9780"), type("値引額", "220"),
    pickIn("値引内容", "振込手数料"), press("閉じる"), press("印刷終了")};
BEHIND(Tyou_NYUKIN_infrm, Tnyukinitiranfrm, {},
    QList{choose("用品販売")} + received + QList{openPicker("入金種類"), choose("振込み")} + inPart);
BEHIND(
    TKURE_NYUKIN_IN_FRM2, Tklnyukinitiranfrm2, paidByCard(), QList{choose("用品販売")} + received + inPart);
PICTURE(Tklnyukinitiranfrm, paidByCard());
PICTURE(Tklnyukinitiranfrm2, paidByCard());
BEHIND(Tkure_NYUKIN_FRM, Tklnyukinitiranfrm, paidByCard(), {choose("VISA")});
PICTURE(Tnyukindensakufrm, payment(ofSale));
PICTURE(TnyukindensakUAKAFRM, payment(ofSale + closed));
PICTURE(TnyukindensakuKUREURIfrm, paidByCard());
PICTURE(TKLnyukindensakufrm, payment("CRE_F = 3"));
PICTURE(TKLnyukindensakuAKAFRM, payment("CRE_F = 3"));

PICTURE(TNYUKIN_HENKOUFRM, {});
PICTURE(TRENNYUFRMH, payment(ofUser + running));
PICTURE(TRENNYUFRMAK, payment(ofUser + closed));
PICTURE(TRENNYUKOKUHO2, paidToday());
PICTURE(TKOKUNYUKINAKAKURO_FRM, payment(ofFederation + closed));

PICTURE(TSIHARAI_TUUTI_MENU_FRM, {});
PICTURE(TSIHARAI_KEXTUTEI_KAKUNINFRM, months(5));
PICTURE(TNYUKIN_YOTEI_FRM, brokenDown());
PICTURE(TNYUKIN_KAKUNIN_YO_FRM, months(4));
PICTURE(TKOKU_NYUKIN_MENYU, announced());
PICTURE(TKOKUHO_NYUKINFRM, announced());
PICTURE(Tkoku_NYUKIN_KAKUNINFRM, months(4));
BEHIND(TKOKU_NYUKIN_KAKUINFRM, Tkoku_NYUKIN_KAKUNINFRM, months(4), {press("印刷")});
BEHIND(TRENNYUKOKUHO, TKOKUHo_NYUKIN3, {}, {choose("2026年4月請求")});
BEHIND(TKOKUHO_NYUKININ2, TKOKUHo_NYUKIN3, {},
    QList{choose("2026年4月請求")} + received +
        QList{type("国保入金", "100"), press("閉じる"), press("印刷終了")});
PICTURE(TKOKU_csvfrm, Clock::set({2026, 6, 24}));
PICTURE(TKOKU_CSVTEISEI_FRM, months(4));

PICTURE(TRIYOUSXYA_SEIKYU_INSAIfrm, months(6));
BEHIND(TRIYOUSIXYASEIKXYUITIINFRM, TRIYOUSXYA_SEIKYU_INSAIfrm, months(6), {press("一覧印刷")});
PICTURE(TSEIKYU_INMAIN, months(6));
BEHIND(THOUKOKU_SAI_FRM, TSEIKYU_SAIINSATUfrm, bill("NYUKIN_GOUKEI > 0"), {});
PICTURE(TSEIKYU_SAIINSATUfrm, bill("NYUKIN_GOUKEI = 0"));
static void manyLines() {
  bill("NYUKIN_GOUKEI > 0");
  committed([](Transaction &t) {
    t.run(
        R"(update SERVICE_TEIKYOU set HON_CODE = :USER
           where RIYOU_SEIKYU_DAY = '2026-05-31' and HON_CODE < 1008)",
        {{"USER", dmdata.dmHON_CODE}});
    t.run("update RIYOU_SEIKYUWORK set ZAN_GAKU = 123456 where HON_CODE = :USER",
        {{"USER", dmdata.dmHON_CODE}});
  });
}
BEHIND(longInvoice, TSEIKYU_SAIINSATUfrm, manyLines(), {});
PICTURE(Tyubinitifrm, months(6));
BEHIND(debitRequest, Tyubinitifrm, months(6), {press("印刷")});
PICTURE(TFURIKAEDAYHEN_FRM, bill("SIHARAI_F = 2"));

static void showInvoiceOfRun(bool withReceipt) {
  Pages all = invoices({2026, 6});
  all.removeIf([=](const Page &p) { return p.words().contains("領収いたしました") != withReceipt; });
  all.remove(1, all.size() - 1);
  preview(nullptr, all);
}
static const Picture withReceipt(
    "THOUKOKU_INFRM", [] {}, [] { showInvoiceOfRun(true); });
static const Picture withoutReceipt(
    "TSEIKYUINFRM", [] {}, [] { showInvoiceOfRun(false); });
