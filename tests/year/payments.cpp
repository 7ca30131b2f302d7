// People pay late, in part and twice; the office corrects payments, balances and bills, and writes off.
#include "app/dm_data.h"
#include "app/numbers.h"
#include "claims/codes.h"
#include "payments/corrections/payment_correction.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/write_off.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "year.h"

namespace year {
using namespace Payments;

static void receive(Year &y, Payment &p, Yen amount) {
  const Yen discount = amount > 100 && y.oneIn(6) ? 100 : 0;
  p.put({{"NYUKIN_DAY2", y.lately()}, {"M_NYUKINGAKU", amount - discount}, {"M_SYUKINNEBIKI", discount},
      {"NEBIKINAIYOU", "手数料"}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
  p.setAccount(receivingAccount(Payer::User));
  y.say(p["HON_CODE"], amount, "on", p["NYUKIN_DAY2"]);
}

static void payBill(Year &y) {
  const Row user = debtor(y.oneOf(y.users));
  const Yen owed = user.integer("OWED"), billed = user.integer("EXPECTED");
  const Yen amount = y.oneOf<Yen>({owed, owed, owed, owed / 2, billed});
  y.need(amount > 0 || (amount && y.oneIn(3)));  // some get back what they paid twice
  Payment p;
  takeUser(p, user);
  receive(y, p, amount);
  setKind(p, PaidBy::Transfer);
  finishUserPayment(p);
  y.save([&](Transaction &t) { bookUserPayments(t, {p.row()}); });
  y.noted.received.add(user.integer("HON_CODE"), "OWN", amount);
}

static Row anyPayment(Year &y, const QString &condition) {
  const Row p = y.any(R"(select first 12 * from "NYUKIN-MASTER" where )" + condition + " order by NYUDEN_NO desc");
  y.say(p["HON_CODE"], "number", p["NYUDEN_NO"], "of", p["NYUKIN_DAY2"], p["M_NYUKINGOUKEI"]);
  return p;
}

static void correctPayment(Year &y, bool ofFederation) {
  const Row was = anyPayment(y,
      ofFederation ? "KOKUHO_F = :FEDERATION and KOKUHO_NYUKIN > 0" : "KENMEI_F = :RENTAL and KOKUHO_F <> :FEDERATION");
  const QString column = ofFederation ? "KOKUHO_NYUKIN" : "M_NYUKINGAKU";
  const bool cancelled = y.oneIn(3) && !ofFederation;
  const Yen more = cancelled ? -was.integer("M_NYUKINGOUKEI") : y.oneOf<Yen>({-90, 9});
  y.say(cancelled ? "cancelled" : "changed", more);
  PaymentCorrection c(was.integer("NYUDEN_NO"));
  cancelled ? c.cancel() : c.edited.set(column, was.integer(column) + more);
  y.save([&](Transaction &t) { c.write(t); });
  y.noted.received.add(
      ofFederation ? qint64(Debtor::Federation) : was.integer("HON_CODE"), ofFederation ? "CLAIMS" : "OWN", more);
}

// A red voucher is settled by a payment below zero.
static void payVoucher(Year &y) {
  const Row v = y.oneOf<Row>(unpaidVouchers());
  const Yen amount = v.integer("OWED") / (y.oneIn(4) ? 2 : 1);
  Payment p;
  takeVoucher(p, v);
  receive(y, p, amount);
  y.say("voucher", v["DEN_NO"]);
  constexpr qint64 visa = 3;
  setSaleKind(p, amount > 0 && y.oneIn(3) ? visa : qint64(PaidBy::Transfer));
  finishSalePayment(p);
  y.save([&](Transaction &t) { bookSalePayments(t, {p.row()}); });
  if (p.integer("CRE_F") != Credit::ByCard) y.noted.received.add(v.integer("HON_CODE"), "GOODS", amount);
}

static void settleCard(Year &y) {
  const Row owed = y.oneOf<Row>(openReceivables());
  const Yen amount = owed.integer("GM_SEIKXYUZAN") / (y.oneIn(4) ? 2 : 1);
  Payment p;
  takeReceivable(p, owed);
  receive(y, p, amount);
  finishSettlement(p);
  y.save([&](Transaction &t) { bookSettlements(t, {p.row()}); });
  y.noted.received.add(owed.integer("HON_CODE"), "GOODS", amount);
}

static void cancelVoucherPayment(Year &y) {
  const Row p = anyPayment(y, "KENMEI_F <> :RENTAL");
  const bool byCard = p.integer("CRE_F") == Credit::ByCard;
  const qint64 red = !byCard && Cycle::read().isClosed(p.day("NYUKIN_DAY2")) ? drawn(newNumber) : 0;
  y.save([&](Transaction &t) { cancelSalePayment(t, p, red); });
  if (!byCard) y.noted.received.add(p.integer("HON_CODE"), "GOODS", -p.integer("M_NYUKINGOUKEI"));
}

static void writeOff(Year &y) {
  const Row claim = y.any("select * from SEIKYU_DATA where RIYOUSA_SEIKYU > 0 order by D_N");
  Record a("SONKIN_MASTER");
  a.start();
  a.copy(claim, {{"HON_CODE", "HON_CODE"}, {"NEN", "NEN"}, {"TUKI", "TUKI"}});
  set(a, 0, {{"M_URIAGE", y.roll(1, int(claim.integer("RIYOUSA_SEIKYU")))}, {"RIYUU", "転居先不明"}});
  checkApplication(a);
  markApplied(a, 0);
  y.save([&](Transaction &t) { a.apply(t); });
  const bool approved = !y.oneIn(4);
  y.say(a["HON_CODE"], a["M_URIAGE"], approved ? "approved" : "rejected");
  a.set("SYOUNIN_F", approved ? Approval::Approved : Approval::Rejected);
  y.save([&](Transaction &t) { decideWriteOff(t, a.row()); });
  if (approved) y.noted.writtenOff.add(a.integer("HON_CODE"), "OWN", -a.integer("M_URIAGE"));
}

static void takeWriteOffBack(Year &y) {
  const Row w = y.any("select * from SONKIN_MASTER order by NO_ID");
  y.say(w["HON_CODE"], w["M_URIAGE"]);
  y.save([&](Transaction &t) { cancelWriteOff(t, w.integer("NO_ID")); });
  y.noted.writtenOff.add(w.integer("HON_CODE"), "OWN", w.integer("M_URIAGE"));
}

// Both are of the month built last, from which the next build carries on. Some bring the amount to nothing.
static void correctBalance(Year &y) {
  const qint64 user = y.oneOf(y.users);
  const Month served = Cycle::read().serviceMonth() - 1;
  const Row balance = balanceToCorrect(user, served);
  const Yen more = y.oneOf<Yen>({-100, 70, -balance.integer("RIYOU_ZAN")});
  y.say(user, more);
  Record c("URIKAKE_SYUSEI");
  c.start();
  addBalanceRules(c);
  takeBalance(c, 0, balance);
  for (const BalancePart &p : balanceParts()) c.set(p.corrected, balance[p.stored]);
  c.set("REN_RIYOU_SYUSEI", balance.integer("RIYOU_ZAN") + more);
  y.save([&](Transaction &t) { storeBalanceCorrections(t, c, served); });
  y.noted.balanceByHand.add(user, "OWN", more);
}

static void correctBill(Year &y) {
  const qint64 user = y.oneOf(y.users);
  const Month served = Cycle::read().serviceMonth() - 1;
  Record c("RIYOU_SEIKYU_TEISEI");
  c.start();
  addBillRules(c);
  takeBill(c, 0, billToCorrect(user, served));
  const Yen more = y.oneOf<Yen>({-100, 70, -c.integer("ZAN_GAKU")});
  y.say(user, more);
  c.set("ZAN_GAKU", c.integer("ZAN_GAKU") + more);
  y.save([&](Transaction &t) { storeBillCorrections(t, c, served); });
  y.noted.billByHand.add(user, "OWN", more);
}

const QList<Event> paymentEvents{
    {"a user pays", 120, payBill},
    {"a user's payment is corrected", 16, [](Year &y) { correctPayment(y, false); }},
    {"the federation's payment is corrected", 4, [](Year &y) { correctPayment(y, true); }},
    {"a voucher is paid", 22, payVoucher},
    {"a card company pays", 8, settleCard},
    {"a voucher's payment is cancelled", 8, cancelVoucherPayment},
    {"a write-off", 6, writeOff},
    {"a write-off is cancelled", 3, takeWriteOffBack},
    {"a balance is corrected by hand", 3, correctBalance},
    {"a bill is corrected by hand", 3, correctBill},
};

}  // namespace year
