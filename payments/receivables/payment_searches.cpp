// The payments of a period, a day, a kind, a voucher or a user.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/open_record.h"
#include "app/settings.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "doors.h"
#include "payment_rows.h"
#include "payments/codes.h"
#include "payments/doors.h"
#include "platform/sheets/xls_report.h"
#include "sales/doors.h"
#include "vouchers/booking.h"

using namespace receivables;

namespace {

const QString noPayment = "該当する入金は、ありません.";
const QString offsetFirst = " 入金額 相殺 値引 入金合計 クレジット売掛 ",
              discountFirst = " 入金額 値引額 相殺 入金合計 ";

void openVoucher(Listing &s, const Row &r) {
  if (r.integer("KENMEI_F") == Business::Rental) throw Refused("レンタルの入金には、伝票がありません。");
  openRecord(&s, voucherLink(r.integer("KENMEI_F"), r.integer("DEN_NO")));
}

// Sales and renovations

List salePayments(const QString &title, const QString &caption, const PaymentSearch &p,
    const QString &paperTitle, const QString &paperCaption, const QString &day) {
  const QString days = "　" + Days::handed().text();
  List l = paymentList(title, caption + days, p,
      "入金番号 伝票番号 件名 " + day + " 支払先" + offsetFirst + "請求残 入金種類=種類 担当");
  l.cellButtons = {{"DEN_NO", openVoucher}};
  l.buttons = {ofUserInRow("元帳", opens<TYOHIN_DEIRI_FRM>),
      printing(paymentPaper(paperTitle, paperCaption + days,
          "入金番号 伝票番号 件名 コード 氏名 支払先 " + day + " 入金種類" + offsetFirst))};
  return l;
}

bool paymentsOfKind(
    QWidget *owner, const QString &business, const QString &subject, const QString &paperTitle) {
  const Days days = Days::handed();
  const QString kind = paymentKindNames().text(dmdata.dmNYUKINSYURUI_F);
  const QString captions =
      "入金番号 伝票番号 " + subject + " 入金日 支払先=支払い者" + offsetFirst + "請求残 担当";
  const PaymentSearch p{paidInPeriod + business + " and " + kindOfPayment + " = :KIND",
      days.with() + Parameters{{"KIND", dmdata.dmNYUKINSYURUI_F}}};
  List l = paymentList(kind + "入金一覧", "期間　" + days.text(), p, captions);
  l.cellButtons = {{"DEN_NO", openVoucher}};
  l.buttons = {printing({paperTitle, inALine({{"入金種類", kind}, {"入金期間（入金日）", days.text()}}),
                            l.columns, A4Across, {}},
      "印刷終了")};
  return list(owner, l);
}

bool paymentsOfDay(QWidget *owner, const QString &title, const QString &business, const QString &subject,
    const QString &payer, const QString &paperTitle) {
  const Days days = Days::handed();
  const QString day = "入金日　" + display(days.first), first = "入金番号 伝票番号 " + subject;
  List l = paymentList(title, day, {paidInPeriod + business, days.with()},
      first + " 入金日 " + payer + offsetFirst + "請求残 入金種類=種類 担当");
  l.buttons = {printing(
      paymentPaper(paperTitle, day, first + " コード 氏名 支払先 処理日=入金処理日 入金種類" + offsetFirst),
      "印刷終了")};
  return list(owner, l);
}

Row paidVoucher() { return awaitsPayment(voucherHeader(dmdata.dmDEN_NO)); }
PaymentSearch paymentsOf(const Row &voucher) {
  return {"DEN_NO = :NO" + ofSales, {{"NO", voucher["DEN_NO"]}}};
}
QString yen(const Value &v) { return display(v, Look::Amount); }

// Rentals

bool rentalPayments(QWidget *owner, const QString &title, const QString &inPeriod, const ListPaper &paper) {
  const Days days = Days::handed();
  List l = paymentList(title, "入金期間 " + days.text(),
      {inPeriod + ofRentals + withCard, days.with(), byDayAndUser, "分", {}},
      "入金日 入金番号 備考と支払者=備考 区分 コード 被保険者番号 氏名=利用者 支払先 期間 入金種類 処理日" +
          discountFirst);
  l.sums = {{"国保入金", "KOKUHO_NYUKIN"}, {"公費入金", "KOUHI_NYUKIN"}, {"利用者入金", "RIYOUNYUKINGAKU"}};
  l.buttons = {printing(paper)};
  return list(owner, l);
}

// One user

struct User : Row {
  User() : Row(userCard(dmdata.dmHON_CODE)) {}
  PaymentSearch paid(const QString &condition) const {
    return {"N.HON_CODE = :USER" + condition, {{"USER", (*this)["HON_CODE"]}}};
  }
  Facts named() const {
    return {{"コード", display((*this)["HON_CODE"])}, {"被保険者番号", text("HIHOKENNNO")},
        {"氏名", text("NAME")}};
  }
  QString addressed() const {
    return inALine(
        named() + Facts{{"電話番号", text("TEL")}, {"住所", text("ADDRESS") + " " + text("TATEMONO")}});
  }
  Command handing(Command open) const {
    return [code = integer("HON_CODE"), open](Screen &s) {
      dmdata.dmHON_CODE = code;
      open(s);
    };
  }
  Command ifPaid(const QList<MenuBoxes> &boxes, const QString &condition, Command open) const {
    return ifAny(boxes,
        {"\"NYUKIN-MASTER\" where HON_CODE = :USER" + condition, paid({}).with + paymentCodes()}, noPayment,
        handing(open));
  }
};

// All businesses

void exportPayments(Listing &s, Days days) {
  if (!s.rows.size()) return;
  Sheet sheet("入金", A4Across);
  sheet.put("A1:M1", {}, {.size = 12, .bold = true});
  sheet.put("N1", "日付", {.align = Qt::AlignRight});
  sheet.list("A2",
      {{"件名", "KENMEI", 10}, {"入金番号", "NYUDEN_NO", 9}, {"伝票番号", "DEN_NO", 9}, {"備考", "AKA", 6},
          {"区分", "KUBUN", 6}, {"コード", "HON_CODE", 8}, {"被保険者番号", "HIHOKENNNO", 13},
          {"氏名", "NAME", 18}, {"入金日", "NYUKIN_DAY2", 12}, {"入金種類", "NYUKINSYURUI", 12},
          {"入金額", "M_NYUKINGAKU", 11, Look::Amount}, {"値引額", "M_SYUKINNEBIKI", 9, Look::Amount},
          {"相殺", "M_SYUKINNSOUSAI", 9, Look::Amount}, {"入金合計", "M_NYUKINGOUKEI", 11, Look::Amount},
          {"クレジット売り掛け", "M_CREJIT", 19, Look::Amount}});

  TXlsReport xls({sheet});
  xls.BeginList(s.rows.size(), 36, 8);
  xls.CellByName("A1") = "入金一覧" + days.text() + "まで";
  xls.CellByName("O1") = display(Clock::today());
  xls.Records(s.rows.all());
  xls.EndSheet();
  s.message(savedWorkbook(xls.SaveReport(settings.excelFolder + "入金一覧.xlsx")));
}

List allPayments(const QString &inPeriod, const QString &captions, const QString &dayOnPaper,
    const QList<Action> &buttons) {
  const Days days = Days::handed();
  const Keep cash = having("NYUKINSYURUI_F", PaidBy::Collection),
             transfer = having("NYUKINSYURUI_F", PaidBy::Transfer);
  List l = paymentList("　入　金　伝　票　一　覧", "期間　" + days.text(),
      {inPeriod + withCard, days.with(), byDayAndUser}, captions + discountFirst + "クレジット売掛");
  l.sums = {{"現　金", "STORED_TOTAL", cash}, {"振込み", "STORED_TOTAL", transfer}};
  l.above = Modes({{"現金", cash, {}, "現金入金は、ありません"},
      {"振込", transfer, {}, "振込みは、ありません"}, {"全表示", {}}});
  l.buttons = buttons;
  l.buttons << doing("日別入金", days.handing(opens<Tnyukinhibetuzenfrm>))
            << closingAfter(printing(paymentPaper("　共　通　入　金　一　覧", "入金期間　" + days.text(),
                   "件名 " + dayOnPaper +
                       " 入金番号 コード 被保険者番号 氏名=利用者 支払先=請求先 備考 区分 入金種類" +
                       discountFirst + "クレ売掛")));
  return l;
}

}  // namespace

SCREEN(Tnyukinkenfrm2) {
  const Days days = Days::handed();
  const PickedBox kind = kindChoice();
  List l =
      salePayments("用品・住改入金伝票一覧（入金日）", "期間(入金日）", {paidInPeriod + ofSales, days.with()},
          "用品・住宅改修入金一覧（入金日）", "入金期間（入金日）", "入金日");
  l.above = menuLine({"種類", kind, {{"入金種類", given({kind}, days.handing(opens<TnyukinkenSfrm>))}}});
  l.buttons.prepend(doing("日別入金内訳", days.handing(opens<Tnyukinhibetufrm>)));
  return list(owner, l);
}

SCREEN(Tnyukinkensyorifrm) {
  List l = salePayments("入金伝票一覧（処理日）", "期間（処理日）",
      {bookedInPeriod + ofSales, Days::handed().with(), {"NYURIXYOKU_DAY", "NYUDEN_NO"}},
      "用品・住宅改修入金一覧（処理日）", "入金期間（入金処理日）", "処理日");
  l.closeCaption = "終了";
  return list(owner, l);
}

SCREEN(TnyukinkenSfrm) {
  return paymentsOfKind(owner, ofSales, "件名", "入金処理一覧（入金日入金種類検索（用品・住宅改修））");
}
SCREEN(TnyukinkenzenSfrm) {
  return paymentsOfKind(owner, {}, "件名と支払者=件名", "入金処理一覧（入金日入金種類検索）");
}

SCREEN(Tnyukinkendayfrm) {
  return paymentsOfDay(
      owner, "　入　金　　一　覧", ofSales, "件名", "支払先=支払い者", "用品・住宅改修入金一覧（入金日）");
}
SCREEN(Tnyukinkendayzenfrm) {
  return paymentsOfDay(
      owner, "　入　金　処　理　一　覧", {}, "件名と支払者=件名", "氏名=利用者名", "入金一覧（入金日）");
}

SCREEN(Tnyukinkensekifrm) {
  const Row v = paidVoucher();
  List l = paymentList("入金伝票一覧（用品・住宅）", {}, paymentsOf(v),
      "入金番号 入金日 氏名=利用者" + offsetFirst + "請求残 担当 入金種類=種類");
  l.above = factBoxes("", {{"伝票番号", display(v["DEN_NO"])}, {"件名", businessNames().text(v["KENMEI_F"])},
                              {"請求額", yen(v["GM_SEIKYUGAKU"])}});
  const auto ledger = [=](Listing &s) {
    dmdata.dmHON_CODE = v.integer("HON_CODE");
    opens<TYOHIN_DEIRI_FRM>(s);
  };
  l.buttons = {{"伝票確認", [=](Listing &s) { openVoucher(s, v); }}, {"元帳", ledger}};
  return list(owner, l);
}

SCREEN(Tnyukindenfrm) {
  const Row v = paidVoucher();
  List l = paymentList(
      "入金伝票検索", {}, paymentsOf(v), "入金番号 入金種類 入金合計=入金額 クレジット売掛 処理日");
  Yen paid = 0;
  for (const Row &r : connection->rows(l.rows, l.with)) paid += r.integer("M_NYUKINGOUKEI");
  l.above =
      factBoxes("", {{"伝票番号", display(v["DEN_NO"])}, {"完了日", display(v["KANRIXYOU_DAY"])},
                        {"コード", display(v["HON_CODE"])}, {"氏名", v.text("NAME")},
                        {"請求額", yen(v["GM_SEIKYUGAKU"])}, {"合計入金額", yen(paid)},
                        {"請求残額", yen(v.integer("GM_SEIKYUGAKU") - paid)}, {"住所", v.text("ADDRESS")}});
  const auto voucher = [=](Listing &s) {
    dmdata.dmDEN_NO = v.integer("DEN_NO");
    opens<Tyohindenfrm>(s);
  };
  l.buttons = {{"積算書", voucher}};
  l.closeCaption = "終了";
  return list(owner, l);
}

SCREEN(TRENNYUDENFRM2) {
  return rentalPayments(owner, "レンタル入金伝票一覧（入金日検索）", paidInPeriod,
      paymentPaper("レンタル入金検索（入金日）", "入金期間　" + Days::handed().text(),
          "入金番号 コード 被保険者番号 氏名 備考と支払者=備考 区分 事業者名 入金種類 入金者 入金日 処理日" +
              discountFirst));
}

SCREEN(TRENNYUDENFRM1) {
  return rentalPayments(owner, "レンタル入金伝票一覧（処理日検索）", bookedInPeriod,
      paymentPaper("レンタル入金検索（処理日）", "入金処理期間　" + Days::handed().text(),
          "入金番号 コード 被保険者番号 氏名 備考と支払者=備考 区分 入金種類 入金者 処理日 入金日" +
              discountFirst));
}

SCREEN(TRENNYUDENFRM12) {
  const User user;
  PaymentSearch p = user.paid(ofRentals);
  p.ofFederation = "提供";
  p.ofUser.clear();
  List l = paymentList("レンタル過去入金伝票一覧", inALine(user.named()), p,
      "入金番号 支払先 備考 区分 期間 入金種類 入金者 入金日" + discountFirst);
  const MonthBoxes month(Month::current() - 1, [](Month m) {
    dmdata.dmNEN = m.year;
    dmdata.dmTUKI = m.month;
  });
  const Command federal = user.ifPaid(
      {month}, " and NEN = :NEN and TUKI = :TUKI and KOKUHO_F = :FEDERATION", opens<TKOKUHONYUKINSYOUSAI>);
  l.above = [=](Listing &s) {
    const auto follow = [&s, month] {  // the month that the search asks for
      if (s.grid->row() >= 0 && s.current().integer("NEN"))
        month.typed->copy(s.current(), {{"NEN", "NEN"}, {"TUKI", "TUKI"}});
    };
    QObject::connect(s.grid->selectionModel(), &QItemSelectionModel::currentRowChanged, &s, follow);
    follow();
    return menuLine({"提供月", month, {{"国保検索（提供月）", federal}}})(s);
  };
  l.note = "※利用者分の入金検索では、請求月での検索、国保検索では、実績月での検索になります。";
  l.buttons = {doing("利用者詳細", user.handing(opens<Thenkoufrm>)),
      printing(paymentPaper("レンタル過去入金一覧", user.addressed(),
          "入金番号 支払先 備考 区分 期間=提供月 入金種類 入金者 入金日 処理日 前請求残" + discountFirst +
              "請求残"))};
  return list(owner, l);
}

SCREEN(TRENNYUDENFRM) {
  const User user;
  const Month month = monthInFocus();
  // Most of a user's payments name no month: those belong to the bill of the month in which they came in.
  PaymentSearch p = user.paid(ofRentals + R"( and KOKUHO_F is distinct from :FEDERATION
      and iif(M_NEN > 0, M_NEN = :NEN and M_TUKI = :TUKI, NYUKIN_DAY2 between :FIRST and :LAST))");
  p.with += daysOf(month) + Parameters{{"NEN", month.year}, {"TUKI", month.month}};
  List l = paymentList("入金伝票一覧(利用者）",
      "利用者入金（" + month.text() + "請求分）　　" + inALine(user.named()), p,
      "入金番号 支払先=請求先 備考 入金種類 入金者 入金日 前請求残=請求残" + discountFirst);
  l.note = "※入金伝票を確認する場合は、該当行をダブルクリックしてください。";
  l.buttons = {closingAfter(printing({"利用者入金一覧", month.text() + "実績分　　" + inALine(user.named()),
      paymentColumns("入金番号 入金種類 入金者 入金日 前請求残" + discountFirst + "請求残"), A4, {}}))};
  return list(owner, l);
}

SCREEN(TRIYOU_NYUKIN_FRM) {
  const User user;
  PaymentSearch p = user.paid({});
  p.ofFederation = "提供";
  p.ofUser = "請求";
  const QString amounts = " 前請求残=請求残" + discountFirst + "クレジット残";
  List l = paymentList("利用者入金一覧", inALine(user.named()), p,
      "件名 伝票番号 入金番号 備考 区分 期間 入金種類 入金日" + amounts);
  l.buttons = {doing("用品・住改", user.ifPaid({}, ofSales, opens<Tnyukinkenhonfrm>)),
      doing("レンタル", user.ifPaid({}, ofRentals, opens<TRENNYUDENFRM12>)),
      printing({"利用者過去入金履歴一覧", user.addressed(),
          paymentColumns("件名 伝票番号 入金番号 入金種類 入金者 期間=実績月 入金日 処理日" + amounts),
          A4Across, {}})};
  return list(owner, l);
}

SCREEN(Tnyukinkenhonfrm) {
  const User user;
  PaymentSearch p = user.paid(ofSales);
  p.order = {"NYUDEN_NO"};
  List l = paymentList("利用者入金一覧（用品・住宅改修）", inALine(user.named()), p,
      "入金番号 伝票番号 件名 入金日 支払先=請求先" + offsetFirst + "請求残 入金種類=種類");
  l.cellButtons = {{"DEN_NO", openVoucher}};
  l.buttons = {printing(paymentPaper("入金一覧（利用者（用品・住宅改修））", l.period,
                            "入金番号 伝票番号 件名 支払先=請求先 入金者 入金日 入金種類" + offsetFirst),
      "印刷終了")};
  return list(owner, l);
}

SCREEN(TNYUKIN_ITI_FRM) {
  const Days days = Days::handed();
  return list(owner,
      allPayments(paidInPeriod, "件名 入金日 入金番号 コード 入金種類=支払方法 氏名 備考 区分", "入金日",
          {{"エクセル", [=](Listing &s) { exportPayments(s, days); }},
              doing("レンタル", days.handing(opens<TRENNYUDENFRM2>)),
              doing("用品・住改", days.handing(opens<Tnyukinkenfrm2>)),
              doing("振込銀行別明細", days.handing(opens<Tfurikomi_itifrm>))}));
}

SCREEN(TNYUKIN_ITI_SYORIBIFRM) {
  return list(owner, allPayments(bookedInPeriod, "件名 処理日 入金日 入金番号 氏名 備考 区分 入金種類",
                         "処理日", {doing("振込明細", Days::handed().handing(opens<Tfurikomi_itifrm>))}));
}
