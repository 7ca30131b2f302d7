// The federation's notice of what it will pay: its breakdown,
// its confirmation, and the payments that it announces.
#include "app/carried.h"
#include "app/dm_data.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "claims/monthly/records.h"
#include "claims/review/codes.h"
#include "claims/review/doors.h"
#include "customers/codes.h"
#include "federation_payment.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "platform/forms/menu.h"

using namespace Payments;

namespace {
Month handedMonth() { return Month(dmdata.dmFU_NEN, dmdata.dmFU_TUKI); }

// The review's lists take the claim month's first day; every screen that was opened may have left another.
void hand(Month paid) {
  const Month claimed = paid - 1;
  focusMonth(claimed);
  dmdata.dmFU_NEN = paid.year;
  dmdata.dmFU_TUKI = paid.month;
  dmdata.dmKIKAN2_DAY2 = claimed.first();
}

List expectedPayments(Month paid) {
  return {.title = "支払決定通知" + paid.text() + "入金分",
      .rows = R"(select BIKOU, HOKENSYA, NEN, TUKI, HON_CODE, HIHOKENNO, NAME, D_N, HOKENSYA_FUTANGAKU
                 from SEIKYU_NYUKIN_HOKAN
                 where FIRST_DAY = :CLAIMED
                   and HOKENSYA_FUTANGAKU <> 0
                 order by HOKENNO, HON_CODE)",
      .with = {{"CLAIMED", (paid - 1).first()}},
      .prepare = withServedMonth("提供分"),
      .columns = {{"備考", "BIKOU", 14}, {"保険者", "HOKENSYA", 16}, servedMonthColumn("実績月"),
          {"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNO", 12}, {"利用者名", "NAME", 18},
          {"保険者負担額", "HOKENSYA_FUTANGAKU", 12, Look::Total}},
      .open =
          [](Listing &l, const Row &r) {
            if (!r.integer("D_N")) throw Refused("売上が、ありません");
            openRecord(&l, {Link::ServiceRecord, r.integer("D_N"), r.integer("HON_CODE")});
          },
      .keeps = true};
}

List breakdown(Month paid) {
  return {.title = "介護給付費等支払決定額内訳書",
      .period = (paid - 1).text() + "審査分",
      .rows = R"(select trim(HOKENNO) HOKENNO, max(HOKENSYA) HOKENSYA, YOBOU_F, NEN, TUKI, count(*) KEN,
                   sum(SERVICE_DAY) DAYS, sum(SINSA_TANI) UNITS, sum(SINSA_TANI) * 10 AMOUNT,
                   sum(HOKENSYA_FUTANGAKU) BORNE
                 from SEIKYU_NYUKIN_HOKAN
                 where FIRST_DAY = :CLAIMED
                   and HOKENSYA_FUTANGAKU > 0
                   and SIN_KAGO_F = :CLAIM
                 group by 1, 3, 4, 5 order by 1, 3, 4, 5)",
      .with = {{"CLAIMED", (paid - 1).first()}, {"CLAIM", Expected::Claim}},
      .prepare = withServedMonth("実績"),
      .columns = {{"保険者番号", "HOKENNO", 10}, {"保険者", "HOKENSYA", 16},
          oneOf({"サービス", "YOBOU_F", 17},
              {{ServiceKind::Care, "福祉用具貸与"}, {ServiceKind::Prevention, "予防福祉用具貸与"}}),
          servedMonthColumn("実績月"), {"件数", "KEN", 6, Look::Total}, {"日数", "DAYS", 8, Look::Total},
          {"単位数", "UNITS", 10, Look::Total}, {"金額", "AMOUNT", 12, Look::Total},
          {"保険者負担額", "BORNE", 12, Look::Total}},
      .open =
          [paid](Listing &l, const Row &r) {
            hand(paid);
            dmdata.dmHOKENNO = r.text("HOKENNO");
            dmdata.dmYOBOU_F = r.integer("YOBOU_F");
            dmdata.dmNEN = r.integer("NEN");
            dmdata.dmTUKI = r.integer("TUKI");
            l.show<TSINSA_KAKUNIN_HOKENSYA>(&l);
          },
      .keeps = true};
}

QWidget *decisions(Screen &s, Month paid, Expected::Code kind, const QString &caption) {
  const Row sum = connection->row(
      "select count(*) KEN, coalesce(sum(HOKENSYA_FUTANGAKU), 0) YEN from SEIKYU_NYUKIN_HOKAN"
      " where FIRST_DAY = :CLAIMED and SIN_KAGO_F = :KIND",
      {{"CLAIMED", (paid - 1).first()}, {"KIND", kind}});
  const auto open = [=, &s] {
    if (!sum.integer("KEN")) throw Refused(caption + "は、ありません");
    hand(paid);
    dmdata.dmSIN_KAGO_F = kind;
    s.show<TSAISEI_SINSA_FRM>(&s);
  };
  return s.row({s.button(caption, open),
      s.note(display(sum["KEN"]) + "件　" + display(sum["YEN"], Look::Amount) + "円")});
}
}  // namespace

SCREEN(TSIHARAI_TUUTI_MENU_FRM) {
  const Month paid = Cycle::read().month("SIHARAI_KEXTUTEI");
  const Command breakDown = [=](Screen &s) {
    requireNoticeOpen(paid - 1);
    hand(paid);
    opens<TSIHARAI_KEXTUTEI_KAKUNINFRM>(s);
  };
  const Command confirm = [=](Screen &s) {
    requireNoticeConfirmable(paid - 1);
    hand(paid);
    if (s.show<TNYUKIN_YOTEI_FRM>(&s)) s.accept();
  };
  const MenuGroup steps{
      (paid - 1).text() + "請求分", {{"支払決定額内訳書登録", breakDown}, {"支払決定通知確定", confirm}}};
  return menu(
      owner, {.title = "支払決定通知（" + paid.text() + "入金分）", .pages = {{"支払決定通知", {steps}}}});
}

SCREEN(TSIHARAI_KEXTUTEI_KAKUNINFRM) {
  const Month paid = handedMonth();
  Record decided({{"YEN", Kind::Integer}});
  decided.set("YEN", decidedPayment(paid - 1));
  List lines = breakdown(paid);
  lines.above = [&](Listing &l) {
    QWidget *sums = l.panel("審査決定内容登録",
        {{"保険者負担額", l.fixed(decided, "YEN", 12, Look::Amount)},
            {"支払決定額", l.fixed(decided, "YEN", 12, Look::Amount)},
            {"", decisions(l, paid, Expected::Rereview, "再審査決定")},
            {"", decisions(l, paid, Expected::Withdrawal, "過誤決定")}},
        4);
    sums->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    return sums;
  };
  Listing s(owner, lines);
  s.arrange(
      s.body(s.button("閉じる", [&] { s.save([&](Transaction &t) { registerBreakdown(t, paid - 1); }); })));
  s.fit();
  return s.exec() == QDialog::Accepted;
}

SCREEN(TNYUKIN_YOTEI_FRM) {
  const Month paid = handedMonth();
  List expected = expectedPayments(paid);
  expected.period = "支払決定確認";
  return offerStep(owner, expected,
      {"支払決定通知確定", paid.text() + "入金分", [=] { requireNoticeConfirmable(paid - 1); },
          [=](Transaction &t, const Watcher &) { confirmNotice(t, paid); }});
}

SCREEN(TNYUKIN_KAKUNIN_YO_FRM) {
  const Month paid = handedMonth();
  List expected = expectedPayments(paid);
  expected.searches = {searchByCode(), searchByInsuredNumber("HIHOKENNO")};
  expected.buttons = {{"保険者別", [=](Listing &l) {
                         hand(paid);
                         l.show<TKOKUHO_SEIKYUKAKUNINHOKEN_FRM>(&l);
                       }}};
  return list(owner, expected);
}
