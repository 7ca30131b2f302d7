// The money that comes in, booked on the day that it comes.
#include <QMap>

#include "activity/schedule.h"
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

void receive(Payment &p, Yen amount) {
  const QDate day = Clock::today();
  p.put({{"NYUKIN_DAY2", day}, {"NYURIXYOKU_DAY", day}, {"M_NYUKINGAKU", amount},
      {"NYUKIN_SYAIN", "青柳 恵子"}, {"NYUKIN_SYAINCODE", 5}});
}

void collect(Payment &p) {
  p.copy(p.row(), {{"SYAIN", "SYUKIN_SYAIN"}, {"SYAINCODE", "SYUKIN_SYAIN_CODE"}});
  p.set("RIXYOUSIXYU_NO", p.day("NYUKIN_DAY2").toString("yyMM-") + display(p["HON_CODE"]));
}

// The card companies pay what last month's cards owe, less three per cent.
void settleCards() {
  const Account account = receivingAccount(Payer::User);
  QList<Row> payments;
  for (const Row &owed : openReceivables()) {
    if (stored(owed.integer("NYUDEN_NO")).day("NYUKIN_DAY2") >= Month::current().first()) continue;
    const Yen fee = owed.integer("GM_SEIKXYUZAN") * 3 / 100;
    Payment p;
    takeReceivable(p, owed);
    receive(p, owed.integer("GM_SEIKXYUZAN") - fee);
    p.put({{"M_SYUKINNEBIKI", fee}, {"NEBIKINAIYOU", "クレジット手数料"}});
    p.setAccount(account);
    payments << p.row();
  }
  if (!payments.isEmpty()) commit([&](Transaction &t) { bookSettlements(t, payments); });
}

// One in four goes by card; one in five of the last months is still waited for.
void paySale(const Firm &firm, qint64 DEN_NO) {
  constexpr qint64 visa = 3;
  const Row v = unpaidVouchers("DEN_NO = :NO", {{"NO", DEN_NO}}).at(0);
  const qint64 user = v.integer("HON_CODE");
  if (user % 5 == 0 && Month::current() >= firm.month() - 3) return;
  const bool cash = v.integer("SYUKIN_F") == Collection::InPerson, byCard = user % 4 == 0;
  Payment p;
  takeVoucher(p, v);
  receive(p, v.integer("OWED"));
  setSaleKind(p, byCard ? visa + user % 3 : cash ? PaidBy::Collection : PaidBy::Transfer);
  if (cash) collect(p);
  p.setAccount(receivingAccount(Payer::User));
  commit([&](Transaction &t) {
    bookSalePayments(t, {p.row()});
    unschedule(t, DEN_NO, Activity::SaleCollection);  // reported since
  });
  if (byCard) at((Month::current() + 1).first().addDays(9), settleCards);
}

void payBills(const QList<Row> &users) {
  const Account account = receivingAccount(Payer::User);
  QList<Row> payments;
  for (const Row &user : users) {
    Payment p;
    takeUser(p, user);
    receive(p, user.integer("OWED"));
    collect(p);
    p.setAccount(account);
    setKind(p, user.integer("SIHARAI_F") == PaymentWay::Debit ? PaidBy::Transfer : PaidBy::Collection);
    payments << p.row();
  }
  commit([&](Transaction &t) { bookUserPayments(t, payments); });
}
}  // namespace

void awaitPayment(const Firm &firm, qint64 DEN_NO, QDate due) {
  at(due, [=] { paySale(firm, DEN_NO); });
}

// Users pay their bill on its day. One in thirteen lets every second bill wait for the next,
// and one in five has not paid the latest: there is something to write off on any day.
void awaitBills(const Firm &firm, Month claimed) {
  const auto waits = [&](qint64 user) {
    return claimed == firm.month() ? user % 5 == 0 : user % 13 == 0 && claimed.month % 2;
  };
  QMap<QDate, QList<Row>> due;
  for (const Row &user : debtors("B.ZAN_GAKU > 0")) {
    if (user.integer("OWED") <= 0 || waits(user.integer("HON_CODE"))) continue;
    const QDate day = user.has("SYUKIN_DAY1") ? user.day("SYUKIN_DAY1") : claimed.last();
    due[qMax(day, claimed.first().addDays(9))] << user;
  }
  for (const QDate day : due.keys()) at(day, [users = due[day]] { payBills(users); });
}

// The notice comes on the 20th, the money on the 27th.
void awaitFederation(Month paid) {
  if (sheetOf(paid - 1).isEmpty()) return;
  const QDate notice = paid.first().addDays(19), money = notice.addDays(7);
  at(notice, [=] {
    commit([&](Transaction &t) {
      registerBreakdown(t, paid - 1);
      confirmNotice(t, paid);
    });
  });
  at(money, [=] { commit([&](Transaction &t) { bookFederationPayment(t, paid, money); }); });
}

// The last transfer of the closed months had come without its fee.
void correctPayment() {
  const qint64 last = connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER"
      where KOKUHO_F = :USER
        and NYUKINSYURUI_F = :TRANSFER
        and M_NYUKINGAKU > :FEE
        and NYUKIN_DAY2 <= :CLOSED)",
      {{"USER", Payer::User}, {"TRANSFER", PaidBy::Transfer}, {"FEE", transferFee},
          {"CLOSED", Cycle::read().closedUntil()}});
  if (!last) return;
  PaymentCorrection c(last);
  c.edited.put({{"M_NYUKINGAKU", c.base.integer("M_NYUKINGAKU") - transferFee},
      {"M_SYUKINNEBIKI", transferFee}, {"NEBIKINAIYOU", "振込手数料"}});
  commit([&](Transaction &t) { c.write(t); });
}

}  // namespace sample
