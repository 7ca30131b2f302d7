// A claim month's bills: their lists, and the run that turns them into invoices.
#include "app/carried.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "claims/codes.h"
#include "claims/monthly/runs.h"
#include "customers/billing.h"
#include "customers/codes.h"
#include "invoice.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "payments/receivables/codes.h"
#include "payments/receivables/lists.h"
#include "platform/forms/menu.h"
#include "platform/forms/progress_window.h"
#include "platform/print/preview.h"

using namespace Payments;

namespace {

void issue(Listing &l) {
  dmdata.dmMEISAI_F = Answer::Print;
  l.accept();
}

// Its query is still to be given.
List bills(const QString &title, Month claimed, QSizeF paper) {
  const QList<Field> columns{{"担当", "SYAIN", 10}, {"コード", "HON_CODE", 6},
      {"被保険者番号", "HIHOKENNNO", 12}, {"利用者名", "NAME", 14}, {"請求先", "SNAME", 14},
      {"支払方法", "SIHARAI", 10}, {"集金日", "SYUKIN_DAY1", 10}, sumOf("前月残", "ZEN_ZAN"),
      sumOf("当月請求", "SEIKYU_GOUKEI"), sumOf("入金合計", "NYUKIN_GOUKEI"),
      sumOf("請求額合計", "ZAN_GAKU")};
  const QList<Field> printed = paper == A4 ? without(columns, {"SYAIN", "SNAME"}) : columns;
  return {.title = title,
      .with = monthsOf(claimed - 1) + Parameters{{"DEBIT", PaymentWay::Debit}},
      .columns = columns,
      .open =
          [=](Listing &l, const Row &bill) {
            openRecord(&l, {Link::ClaimMonth, 0, bill.integer("HON_CODE"), claimed});
          },
      .buttons = {printing({"利用者請求書発行一覧", claimed.text() + "請求", printed, paper}, "一覧印刷"),
          {"請求書発行", issue}},
      .keeps = true,
      .closeCaption = "終了"};
}

// Screens that the list has opened use the same flag.
bool listBills(QWidget *owner, const List &l) {
  const bool issuing = list(owner, l);
  dmdata.dmMEISAI_F = issuing ? Answer::Print : Answer::None;
  return issuing;
}
}  // namespace

SCREEN(TRIYOUSXYA_SEIKYU_INSAIfrm) {
  const Month claimed = monthInFocus();
  const bool past = dmdata.dmSAISEIKYU_KUBUN == BillList::Past;
  List l =
      bills((past ? "過去請求書発行検索(" : "利用者請求書発行一覧(") + claimed.text() + "請求)", claimed, A4);
  l.rows =
      R"(select SYAIN, HON_CODE, HIHOKENNNO, NAME, SNAME, SIHARAI, SIHARAI_F, SYUKIN_DAY1, ZEN_ZAN,
                SEIKYU_GOUKEI, NYUKIN_GOUKEI, ZAN_GAKU, iif(TEISEI_F = :CORRECTED, '訂正', null) TEISEI
              from RIYOU_SEIKYUWORK where M_NEN = :M_NEN and M_TUKI = :M_TUKI)";
  l.sortedBy = {"HON_CODE"};
  l.with << Parameter{"CORRECTED", Amended::Yes};
  l.columns << Field{"訂正", "TEISEI", 5};
  l.sums = sumsPerKind(
      "SIHARAI_F", {{PaymentWay::Collection, "集金"}, {PaymentWay::Debit, "振込引き落とし"}}, "ZAN_GAKU");
  l.searches = {searchByCode(), searchByInsuredNumber()};
  if (past)
    l.buttons.last().run = [](Listing &) {
      throw Refused(
          "過去請求書検索では請求書発行ができません。過去の請求書を発行する場合は利用者再発行をしてください");
    };
  return listBills(owner, l);
}

// Computed afresh from the cards, by the rule of the build.
SCREEN(TRIYOUSXYA_SEIKYU_INFRM) {
  const Month claimed = monthInFocus();
  List l = bills("利用者請求書発行一覧(" + claimed.text() + "請求分)", claimed, A4Across);
  l.rows = QString(R"(
      select H.SYAIN, H.HON_CODE, H.HIHOKENNNO, H.NAME, H.SNAME,
        trim(iif(H.SIHARA_F = :DEBIT, '振込・引落', '集金')) SIHARAI,
        B.V_SEIKYU_ZAN ZEN_ZAN, B.V_RIYOUSA_SEIKYU SEIKYU_GOUKEI, B.V_M_NYUKINGOUKEI NYUKIN_GOUKEI,
        B.V_SEIKYU_GOUKEI ZAN_GAKU,)") +
           collectionDay + " SYUKIN_DAY1" + billedUsers + " order by H.HON_CODE";
  return listBills(owner, l);
}

SCREEN(TRIYOUSYA_SEIKYU) {
  const Month claimed = monthInFocus();
  const auto amount = [](const char *caption, const char *column) {
    return Field{caption, column, 9, Look::Amount};
  };
  const auto charging = [=] {
    Rows bills =
        connection->rows("select HON_CODE, SNAME, SYUBIN, SADRESS, SIHARAI, SYAIN, " + receivables::billed +
                             " from RIYOU_SEIKYUWORK where M_NEN = :M_NEN and M_TUKI = :M_TUKI",
            monthsOf(claimed - 1));
    bills.removeIf([](const Row &bill) { return bill.integer("TOU_SEIKYU") <= 0; });
    return bills;
  };
  return listBills(owner,
      {.title = "利  用 者 請 求 書 発 行 一 覧",
          .period = claimed.text() + "請求",
          .sortedBy = {"HON_CODE"},
          .made = charging,
          .prepare = receivables::addBilled,
          .columns = {{"コード", "HON_CODE", 8}, {"請求先", "SNAME", 12}, {"〒", "SYUBIN", 8},
              {"請求先住所", "SADRESS", 18}, {"支払方法", "SIHARAI", 10}, amount("前回請求額", "ZEN_ZAN"),
              amount("前月入金額", "NYUKIN_GOUKEI"), amount("前月残", "CARRIED"), amount("赤黒残", "LOWERED"),
              amount("減額調整額", "M_TYOUSEI"), amount("合計調整", "ADJUSTED"),
              amount("当月請求", "TOU_SEIKYU"), amount("合計請求", "TOTAL"), {"担当", "SYAIN", 10}},
          .sums = {{"月請求合計", "TOU_SEIKYU"}, {"合計請求額", "TOTAL"}},
          .open =
              [=](Listing &l, const Row &b) {
                openRecord(&l, {Link::ClaimMonth, 0, b.integer("HON_CODE"), claimed});
              },
          .cellButtons = {{"HON_CODE",
              [](Listing &l, const Row &b) {
                openRecord(&l, {Link::User, b.integer("HON_CODE")});
              }}},
          .buttons = {{"請求書発行", issue}},
          .keeps = true});
}

SCREEN(TSEIKYU_INMAIN) {
  const Month claimed = monthInFocus();
  const Command print = [=](Screen &s) {
    const bool printed = preview(&s, invoices(claimed, ProgressWindow(&s).progress)),
               issued = Cycle::read().done("RIYOU_SEIKYU_IN_F");
    if ((printed || !issued) && countAsIssued(&s, printed))
      s.save([&](Transaction &t) { completeInvoices(t, claimed, Visits::Planned); });
  };
  const Command skip = [=](Screen &s) {
    s.save([&](Transaction &t) { completeInvoices(t, claimed, Visits::None); });
  };
  const MenuGroup ways{
      claimed.text() + "請求分", {{"請求書・前月入金分領収書一括印刷", print}, {"請求印刷なし完了", skip}}};
  return menu(owner, {.title = "利用者請求書印刷", .pages = {{"利用者請求書印刷", {ways}}}});
}

SCREEN(TSEIKYU_SAIINSATUfrm) {
  preview(owner, reissuedInvoice(monthInFocus(), dmdata.dmHON_CODE));
  return true;
}
