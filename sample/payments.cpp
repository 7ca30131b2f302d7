// The money that comes in, booked on the day that it comes.
#include <QMap>

#include "activity/codes.h"
#include "customers/codes.h"
#include "firm.h"
#include "payments/corrections/payment_correction.h"
#include "payments/federation/federation_payment.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "vouchers/codes.h"

namespace sample {
using namespace Payments;

namespace {
constexpr Yen transferFee = 220;
using ByDay = QMap<QDate, QList<Row>>;

template <class Book>
void bookDaily(const ByDay &payments, Book book) {
  for (const auto &[day, ofDay] : payments.asKeyValueRange()) {
    const QList<Row> &rows = ofDay;
    on(day, [&](Transaction &t) { book(t, rows); });
  }
}

void receive(Payment &p, QDate day, Yen amount) {
  p.put({{"NYUKIN_DAY2", day}, {"NYURIXYOKU_DAY", day}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", "青柳 恵子"},
      {"NYUKIN_SYAINCODE", 5}});
}

void collect(Payment &p) {
  p.copy(p.row(), {{"SYAIN", "SYUKIN_SYAIN"}, {"SYAINCODE", "SYUKIN_SYAIN_CODE"}});
  p.set("RIXYOUSIXYU_NO", p.day("NYUKIN_DAY2").toString("yyMM-") + display(p["HON_CODE"]));
}

// Sales are paid on their day. One in four goes by card; one in five of the last months is still waited for.
void paySalesUntil(const Firm &firm, QDate last) {
  constexpr qint64 visa = 3;
  const Account account = receivingAccount(Payer::User);
  ByDay payments;
  for (const Row &v :
      unpaidVouchers("SYUKIN_DAY <= :LAST and NOUHIN_INF = :SENT", {{"LAST", last}, {"SENT", Invoice::Issued}})) {
    const QDate day = v.day("SYUKIN_DAY");
    const qint64 user = v.integer("HON_CODE");
    if (v.integer("OWED") <= 0 || (user % 5 == 0 && Month(day) >= firm.month() - 3)) continue;
    const bool cash = v.integer("SYUKIN_F") == Collection::InPerson;
    Payment p;
    takeVoucher(p, v);
    receive(p, day, v.integer("OWED"));
    setSaleKind(p, user % 4 == 0 ? visa + user % 3 : cash ? PaidBy::Collection : PaidBy::Transfer);
    if (cash) collect(p);
    p.setAccount(account);
    finishSalePayment(p);
    payments[day] << p.row();
  }
  bookDaily(payments, bookSalePayments);
  commit([](Transaction &t) {  // the visits to collect them have been reported since
    t.run(R"(delete from NIXTUPOU_YOTEI Y where YOTEI_COUDOU_CODE = :COLLECTION
               and exists (select 1 from DEN_MAIN where DEN_NO = Y.DEN_NO and NYU_ZAN = 0))",
        {{"COLLECTION", Activity::SaleCollection}});
  });
}

// The card companies pay on the 10th of the next month, less three per cent.
void settleCardsUntil(QDate last) {
  const Account account = receivingAccount(Payer::User);
  ByDay payments;
  for (const Row &owed : openReceivables()) {
    const QDate day = (Month(stored(owed.integer("NYUDEN_NO")).day("NYUKIN_DAY2")) + 1).first().addDays(9);
    if (day > last) continue;
    const Yen fee = owed.integer("GM_SEIKXYUZAN") * 3 / 100;
    Payment p;
    takeReceivable(p, owed);
    receive(p, day, owed.integer("GM_SEIKXYUZAN") - fee);
    p.put({{"M_SYUKINNEBIKI", fee}, {"NEBIKINAIYOU", "クレジット手数料"}});
    p.setAccount(account);
    finishSettlement(p);
    payments[day] << p.row();
  }
  bookDaily(payments, bookSettlements);
}
}  // namespace

void paySales(const Firm &firm, Month month) {
  paySalesUntil(firm, qMin(firm.today, month.last()));
  settleCardsUntil(qMin(firm.today, month.last()));
}

// Users pay their bill on its day. One in thirteen lets every second bill wait for the next.
void payBills(const Firm &firm, Month claimed) {
  const Account account = receivingAccount(Payer::User);
  ByDay payments;
  for (const Row &user : debtors("Y.NYUKIN_YOTEI_GAKU > 0")) {
    const QDate day =
        qMax(user.has("NYUKIN_YO_DAY") ? user.day("NYUKIN_YO_DAY") : claimed.last(), claimed.first().addDays(9));
    if (day > firm.today || user.integer("OWED") <= 0 || (user.integer("HON_CODE") % 13 == 0 && claimed.month % 2))
      continue;
    Payment p;
    takeUser(p, user);
    receive(p, day, user.integer("OWED"));
    collect(p);
    p.setAccount(account);
    setKind(p, user.integer("SIHARAI_F") == PaymentWay::Debit ? PaidBy::Transfer : PaidBy::Collection);
    finishUserPayment(p);
    payments[day] << p.row();
  }
  bookDaily(payments, bookUserPayments);
}

// The notice comes on the 20th, the money on the 27th.
void payClaims(const Firm &firm, Month paid) {
  const QDate notice = paid.first().addDays(19), money = notice.addDays(7);
  if (sheetOf(paid - 1).isEmpty()) return;
  if (notice <= firm.today) on(notice, [&](Transaction &t) { registerBreakdown(t, paid - 1), confirmNotice(t, paid); });
  if (money <= firm.today) on(money, [&](Transaction &t) { bookFederationPayment(t, paid, money); });
}

// The last transfer of the closed months had come without its fee.
void correctPayment() {
  const qint64 last = connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER"
      where KOKUHO_F = :USER and NYUKINSYURUI_F = :TRANSFER and M_NYUKINGAKU > :FEE and NYUKIN_DAY2 <= :CLOSED)",
      {{"USER", Payer::User}, {"TRANSFER", PaidBy::Transfer}, {"FEE", transferFee},
          {"CLOSED", Cycle::read().closedUntil()}});
  if (!last) return;
  PaymentCorrection c(last);
  c.edited.put({{"M_NYUKINGAKU", c.base.integer("M_NYUKINGAKU") - transferFee}, {"M_SYUKINNEBIKI", transferFee},
      {"NEBIKINAIYOU", "振込手数料"}});
  commit([&](Transaction &t) { c.write(t); });
}

}  // namespace sample
