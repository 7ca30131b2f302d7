// People pay late, in part and twice; the office corrects payments, balances and bills, and writes off.
#include "app/carried.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "claims/codes.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/runs.h"
#include "customers/codes.h"
#include "payments/corrections/payment_correction.h"
#include "payments/doors.h"
#include "payments/federation/federation_payment.h"
#include "payments/invoices/debits.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/doors.h"
#include "payments/receivables/write_off.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "windows.h"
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
  const Yen amount = y.oneOf<Yen>({owed, owed, owed, owed / 2, billed, owed + 3000});
  y.leaveIf(amount <= 0 && !y.oneIn(3));  // some get back what they paid twice
  Payment p;
  takeUser(p, user);
  receive(y, p, amount);
  setKind(p, PaidBy::Transfer);
  y.save([&](Transaction &t) { bookUserPayments(t, {p.row()}); });
  y.noted.received.add(user.integer("HON_CODE"), "OWN", amount);
  if (amount != owed)
    Year::happened.add(qAbs(amount) < qAbs(owed) ? "(a user pays in part)" : "(a user pays twice)", 1);
  if (amount == owed + 3000) Year::happened.add("(a user pays in advance)", 1);
}

// What he owes, but for what a later bill asks for, and no more than the bill's new charges that still stand,
// with what was added to it by hand
static Yen dueOf(const Year &y, const Row &bill) {
  Yen charged = 0, later = 0, added = 0;
  for (const ByHand &c : y.noted.billByHand)
    if (c.user == bill.integer("HON_CODE") && c.month == Month(bill.day("FIRST_DAY"))) added += c.more;
  for (const Row &month : read(R"(
      select sum(iif(RIYOU_SEIKYU_DAY < :NEXT, RIYOUSA_SEIKYU, 0)) CHARGED,
        sum(iif(RIYOU_SEIKYU_DAY < :NEXT, 0, RIYOUSA_SEIKYU)) SINCE
      from SERVICE_TEIKYOU where HON_CODE = :USER and RIYOU_SEIKYU_DAY >= :FIRST group by NEN, TUKI)",
           {{"USER", bill["HON_CODE"]}, {"FIRST", bill["FIRST_DAY"]},
               {"NEXT", bill.day("FIRST_DAY").addMonths(1)}})) {
    const Yen billed = month.integer("CHARGED"), since = month.integer("SINCE");
    charged += qMax<Yen>(0, billed + qMin<Yen>(0, since));
    later += qMax<Yen>(0, since);
  }
  return qBound<Yen>(
      0, debtor(bill.integer("HON_CODE")).integer("OWED") - later, charged + qMax<Yen>(0, added));
}

// Where the bills were late, the day is put off.
static bool askTheBank(Year &y, Month claimed) {
  const Parameters p{{"NEN", claimed.year}, {"TUKI", claimed.month}, {"DEBIT", PaymentWay::Debit},
      {"TOMORROW", Clock::today().addDays(1)}};
  const QString bills =
      "select HON_CODE, FIRST_DAY from RIYOU_SEIKYUWORK"
      " where M_NEN = :NEN and M_TUKI = :TUKI and SIHARAI_F = :DEBIT and SYUKIN_DAY1 ";
  if (read(bills + "<= :TOMORROW and (SYUKIN_DAY1 = :TOMORROW or HIKIOTOSI_GAKU is null)", p).isEmpty())
    return false;
  y.save([&](Transaction &t) {
    t.run(
        "update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = :TOMORROW where M_NEN = :NEN and M_TUKI = :TUKI"
        " and SIHARAI_F = :DEBIT and SYUKIN_DAY1 < :TOMORROW and HIKIOTOSI_GAKU is null",
        p);
  });
  y.save([&](Transaction &t) { noteRequest(t, claimed, debits(claimed, Asking::Anew)); });
  QMap<qint64, Yen> asked;
  for (const Row &r : debits(claimed)) asked[r.integer("HON_CODE")] = r.integer("HIKIOTOSI");
  for (const Row &bill : read(bills + "= :TOMORROW", p)) {
    const qint64 user = bill.integer("HON_CODE");
    y.noted.due.add(user, claimed.text(), dueOf(y, bill));
    if (!asked.value(user)) continue;
    y.noted.debited.add(user, claimed.text(), asked[user]);
    y.noted.debitsOfTomorrow[user] += asked[user];
    y.say(user, asked[user]);
  }
  return true;
}

void askTheBank(Year &y) {
  const Month last = Cycle::read().serviceMonth();
  const bool before = askTheBank(y, last - 1), now = askTheBank(y, last);  // some were put off past the build
  y.need(before || now);
}

static void moveDebitDay(Year &y) {
  const Month claimed = Cycle::read().serviceMonth();
  focusMonth(claimed);
  const Row bill = chosenFrom<Tyubinitifrm>(y);
  dmdata.dmHON_CODE = bill.integer("HON_CODE");
  focusMonth(claimed);
  const QDate day = Clock::today().addDays(y.roll(1, 25));
  y.say(bill["HON_CODE"], "to", day);
  visit(
      [] { show<TFURIKAEDAYHEN_FRM>(nullptr); }, {type("引落日", day.toString("yyyyMMdd")), press("閉じる")});
  for (Sums *of : {&y.noted.due, &y.noted.debited})  // what could not be drawn is asked for once more
    of->remove(QString::number(bill.integer("HON_CODE")) + ' ' + claimed.text());
}

// One account in ten is empty.
void bookDebits(Year &y) {
  QList<Row> payments;
  for (const auto &[user, amount] : std::exchange(y.noted.debitsOfTomorrow, {}).asKeyValueRange()) {
    if (y.oneIn(10)) continue;
    Payment p;
    takeUser(p, debtor(user));
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
    p.setAccount(receivingAccount(Payer::User));
    setKind(p, PaidBy::Transfer);
    payments << p.row();
    y.noted.received.add(user, "OWN", amount);
    y.say(user, amount);
  }
  y.need(!payments.isEmpty());
  y.save([&](Transaction &t) { bookUserPayments(t, payments); });
}

static Row anyPayment(Year &y, const QList<Row> &payments) {
  const Row p = stored(y.oneOf(payments).integer("NYUDEN_NO"));
  y.say(p["HON_CODE"], "number", p["NYUDEN_NO"], "of", p["NYUKIN_DAY2"], p["M_NYUKINGOUKEI"]);
  return p;
}

static Row anyRentalPayment(Year &y, const Keep &which) {
  handLastMonths();
  QList<Row> payments = listed<TRENNYUDENFRM2>();
  payments.removeIf([&](const Row &p) { return !which(p); });
  return anyPayment(y, payments);
}

// The payment that was first booked, before red and black rows
static Row origin(Row p) {
  while (p.has("AKA_KURO_MTNYUDEN_NO")) p = stored(p.integer("AKA_KURO_MTNYUDEN_NO"));
  return p;
}

// By one of these amounts. By nothing, it is cancelled.
static void correct(Year &y, const Row &was, const QList<Yen> &amounts) {
  const Yen by = y.oneOf(amounts);
  const bool ofFederation = was.integer("KOKUHO_F") == Payer::Federation;
  const QString column = !ofFederation                  ? "M_NYUKINGAKU"
                         : was.integer("KOKUHO_NYUKIN") ? "KOKUHO_NYUKIN"
                                                        : "KOUHI_NYUKIN";
  const Yen more = by ? by : -was.integer("M_NYUKINGOUKEI");
  y.say(by ? "changed" : "cancelled", more);
  PaymentCorrection c(was.integer("NYUDEN_NO"));
  if (by)
    c.edited.set(column, was.integer(column) + more);
  else
    c.cancel();
  y.save([&](Transaction &t) { c.write(t); });
  y.noted.received.add(ofFederation ? qint64(Debtor::Federation) : was.integer("HON_CODE"),
      ofFederation ? "CLAIMS" : "OWN", more);
  if (by) y.noted.changed[origin(was).integer("NYUDEN_NO")] += by;
  Year::happened.add(
      c.byRedAndBlack ? "(a payment is corrected by red and black)" : "(a payment is corrected in place)", 1);
  if (was.integer("AKAKURO_F") == PaymentKind::Black) Year::happened.add("(a correction is corrected)", 1);
}

static void correctUsersPayment(Year &y) {
  const auto ofUser = [](const Row &p) { return p.integer("KOKUHO_F") != Payer::Federation; };
  correct(y, anyRentalPayment(y, ofUser), {-90, 9, 0});
}

enum class Federation { Pays, TakesBack };

static Row ofFederation(Year &y, Federation how) {
  return anyRentalPayment(y, [=](const Row &p) {
    const Yen paid = p.integer("STORED_TOTAL");
    return p.integer("KOKUHO_F") == Payer::Federation && (how == Federation::Pays ? paid > 0 : paid < 0);
  });
}

// One from the result files comes with the month's payment, which is still to be booked.
static bool comesAgain(const Row &first) {
  return first.has("J_F") && !first.has("KN_NEN") &&
         Month(first.day("NYUKIN_DAY2")) >= Cycle::read().month("KOKU_NYUKIN");
}

static void cancelOfFederation(Year &y, Federation how) {
  const Row was = ofFederation(y, how);
  const Row first = origin(was);
  correct(y, was, {0});
  if (comesAgain(first))
    y.noted.federation[Cycle::read().month("KOKU_NYUKIN") - 1].booked -=
        was.integer("M_NYUKINGOUKEI") - y.noted.changed[first.integer("NYUDEN_NO")];
  else if (was.integer("M_NYUKINGOUKEI") > 0)
    y.noted.cancelled << was;
}

// 過去請求分国保・公費入金処理 offers every claim that is overdue, also one that has come back.
static void enterClaimPayment(
    Year &y, const QString &which, const std::function<void(Payment &, const Row &)> &amounts) {
  const Offer overdue = overdueClaims();
  const Row claim = y.any("select * from " + overdue.rows + which + " order by D_N", overdue.with);
  requireOpen(claim);
  Payment p;
  takeClaim(p, claim, receivingAccount(Payer::Federation));
  p.put({{"NYUKIN_DAY2", y.lately()}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
  amounts(p, claim);
  y.say(monthOf(claim), p["M_NYUKINGOUKEI"]);
  y.save([&](Transaction &t) { bookClaimPayments(t, {p.row()}); });
  const Yen paid = p.integer("M_NYUKINGOUKEI");
  y.noted.federation[Month(claim.integer("M_NEN"), claim.integer("M_TUKI"))].early[monthOf(claim)] += paid;
  y.noted.received.add(Debtor::Federation, "CLAIMS", paid);
}

static void enterFederationPayment(Year &y) {
  y.need(!y.noted.cancelled.isEmpty());
  const Row was = y.noted.cancelled.first();
  const QString its = QString(" and D.HON_CODE = %1 and D.NEN = %2 and D.TUKI = %3")
                          .arg(was.integer("HON_CODE"))
                          .arg(was.integer("NEN"))
                          .arg(was.integer("TUKI"));
  enterClaimPayment(y, its, [&](Payment &p, const Row &) {
    p.put({{"KOKUHO_NYUKIN", was["KOKUHO_NYUKIN"]}, {"KOUHI_NYUKIN", was["KOUHI_NYUKIN"]}});
  });
  y.noted.cancelled.removeIf([&](const Row &r) { return r["NYUDEN_NO"] == was["NYUDEN_NO"]; });
}

static void enterLatePayment(Year &y) {
  const int part = y.oneIn(3) ? 2 : 1;
  enterClaimPayment(y, "", [=](Payment &p, const Row &claim) {
    p.put({{"KOKUHO_NYUKIN", openOn(claim).insurance / part}, {"KOUHI_NYUKIN", openOn(claim).funds / part}});
  });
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
  y.save([&](Transaction &t) { bookSalePayments(t, {p.row()}); });
  const bool byCard = p.integer("CRE_F") == Credit::ByCard;  // its discount lowers the debt at once
  y.noted.received.add(v.integer("HON_CODE"), "GOODS", byCard ? p.integer("M_SYUKINNEBIKI") : amount);
}

static void settleCard(Year &y) {
  const Row owed = y.oneOf<Row>(openReceivables());
  const Yen amount = owed.integer("GM_SEIKXYUZAN") / (y.oneIn(4) ? 2 : 1);
  Payment p;
  takeReceivable(p, owed);
  receive(y, p, amount);
  y.save([&](Transaction &t) { bookSettlements(t, {p.row()}); });
  y.noted.received.add(owed.integer("HON_CODE"), "GOODS", amount);
}

static void cancelVoucherPayment(Year &y) {
  handLastMonths();
  const Row p = anyPayment(y, listed<Tnyukinkenfrm2>());
  const bool byCard = p.integer("CRE_F") == Credit::ByCard;
  const qint64 red = !byCard && Cycle::read().isClosed(p.day("NYUKIN_DAY2")) ? drawn(newNumber) : 0;
  const Yen discount = connection->integer(  // goes with its payment by card
      R"(select sum(M_NYUKINGOUKEI) from "NYUKIN-MASTER" where NYUDEN_NO2 = :NO and CRE_F = :NO_CARD)",
      {{"NO", p["NYUDEN_NO"]}, {"NO_CARD", Credit::None}});
  y.save([&](Transaction &t) { cancelSalePayment(t, p, red); });
  y.noted.received.add(p.integer("HON_CODE"), "GOODS", -(byCard ? discount : p.integer("M_NYUKINGOUKEI")));
}

static void decide(Year &y, Row a) {
  const bool approved = !y.oneIn(4);
  y.say(a["HON_CODE"], a["M_URIAGE"], approved ? "approved" : "rejected");
  a.set("SYOUNIN_F", approved ? Approval::Approved : Approval::Rejected);
  y.save([&](Transaction &t) { decideWriteOff(t, a); });
  if (approved) y.noted.writtenOff.add(a.integer("HON_CODE"), "OWN", -a.integer("M_URIAGE"));
}

static void withdraw(Year &y) {
  const Row a = chosenFrom<TSONKIN_KENSAKU_FRM>(y);
  y.say(a["HON_CODE"], a["M_URIAGE"]);
  y.save([&](Transaction &t) { withdrawWriteOff(t, a.integer("NO_ID")); });
}

static Month builtMonth(Year &y) { return Cycle::read().serviceMonth() - (y.oneIn(2) ? 1 : y.roll(2, 4)); }

static void writeOffPart(Year &y, const Row &user, Month served) {
  Record a("SONKIN_MASTER");
  a.start();
  a.copy(user, {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOMENNO"}});
  set(a, 0, {{"NEN", served.year}, {"TUKI", served.month}, {"RIYUU", "転居先不明"}});
  takeBilling(a);
  a.set("M_URIAGE", y.roll(1, int(a.integer("RIYOU_SEIKYU") / 2 + 1)));
  y.say(a["HON_CODE"], served.text(), a["M_URIAGE"]);
  checkApplication(a);
  y.save([&](Transaction &t) { applyForWriteOffs(t, a); });
  if (!y.oneIn(3)) decide(y, a.row());  // some wait beyond the build
}

// Refused where nothing is left of the month.
static void writeOff(Year &y) {
  QList<Row> owing = debtors("true");
  owing.removeIf([](const Row &user) { return user.integer("OWED") <= 0; });
  const Row user = y.oneOf(owing);
  const Month served = builtMonth(y);
  writeOffPart(y, user, served);
  if (y.oneIn(3)) return;
  writeOffPart(y, user, served);
  Year::happened.add("(a month is written off again)", 1);
}

static void takeWriteOffBack(Year &y) {
  handLastMonths();
  const Row w = chosenFrom<TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM>(y);
  y.say(w["HON_CODE"], w["M_URIAGE"]);
  y.save([&](Transaction &t) { cancelWriteOff(t, w.integer("NO_ID")); });
  y.noted.writtenOff.add(w.integer("HON_CODE"), "OWN", w.integer("M_URIAGE"));
}

// Whether he has a balance of a month between these two
static bool isStored(const QString &table, qint64 user, Month after, Month before) {
  return connection->integer("select count(*) from " + table +
                                 " where HON_CODE = :USER and FIRST_DAY > :AFTER and FIRST_DAY < :BEFORE",
      {{"USER", user}, {"AFTER", after.first()}, {"BEFORE", before.first()}});
}

static ByHand byHand(Year &y, const QString &table, qint64 user, Month month, Yen more) {
  y.say(user, month.text(), more);
  const bool last = !isStored(table, user, month, ByHand::always);
  if (!last) Year::happened.add("(an older month is corrected by hand)", 1);
  return {user, month, more, last ? ByHand::always : month};
}

// Some bring the amount to nothing.
static void correctBalance(Year &y) {
  const qint64 user = y.oneOf(y.users);
  const Month served = builtMonth(y);
  const Row balance = balanceToCorrect(user, served);
  const Yen more = y.oneOf<Yen>({-100, 70, -balance.integer("RIYOU_ZAN")});
  Record c("URIKAKE_SYUSEI");
  c.start();
  addBalanceRules(c);
  takeBalance(c, 0, balance);
  for (const BalancePart &p : balanceParts()) c.set(p.corrected, balance[p.stored]);
  c.set("REN_RIYOU_SYUSEI", balance.integer("RIYOU_ZAN") + more);
  y.save([&](Transaction &t) { storeBalanceCorrections(t, c, served); });
  y.noted.balanceByHand << byHand(y, "URIKAKE_MASTER", user, served, more);
}

static void correctBill(Year &y, qint64 user, Month served, const QList<Yen> &by) {
  Record c("RIYOU_SEIKYU_TEISEI");
  c.start();
  addBillRules(c);
  takeBill(c, 0, billToCorrect(user, served));
  const Yen more = by.isEmpty() ? -c.integer("ZAN_GAKU") : y.oneOf(by);
  set(c, 0, {{"ZAN_GAKU", c.integer("ZAN_GAKU") + more}, {"TEISEI_RIYU", "その他"}});
  y.save([&](Transaction &t) { storeBillCorrections(t, c, served); });
  y.noted.billByHand << byHand(y, "RIYOU_SEIKYUWORK", user, served, more);
}

static void correctAnyBill(Year &y) {
  const qint64 user = y.oneOf(y.users);
  const Month served = builtMonth(y);
  correctBill(y, user, served, y.oneIn(3) ? QList<Yen>() : QList<Yen>{-100, 70});
}

// The re-claim says the same later.
static void correctBillOfCase(Year &y) {
  correctBill(y, chosenFrom<TKOKUHO_MIKETU_FRM>(y).integer("HON_CODE"), Cycle::read().serviceMonth() - 1,
      {-900, -300, 400, 1100});
}

// What a debtor ended the month before with, in the list that is computed afresh. Of the stored balances only
// one follows that was corrected itself.
static void correctCarried(Year &y) {
  const Month m = builtMonth(y);
  const auto chosen = [&] {
    dmdata.dmKIKAN_DAY1 = m.first();
    dmdata.dmKIKAN_DAY2 = m.last();
    return listed<TURIKAKE_FRM>();
  };
  const Row debtor = y.oneOf(chosen());
  const qint64 user = debtor.integer("HON_CODE");
  CarriedBalance c(user, m - 1, debtor.integer("ZEN_ZAN"));
  const bool stored = c.has("MOTO_SYUSEI_GOUKEI");
  set(c, 0,
      {{"SYUSEI_ZAN", c.integer("SYUSEI_ZAN") + y.oneOf<Yen>({-40, 60})}, {"SYAIN", dmdata.dmKAKU_SYAIN},
          {"SYUSEIRIYU", "その他"}});
  y.say(user, (m - 1).text(), c["SYUSEI_ZAN"]);
  Yen before = 0;  // a colleague may have typed the same
  y.save([&](Transaction &t) {
    before = t.integer("select SYUSEI_ZAN from URIKAKE_SYUSEI where NO_ID = :NO", {{"NO", c["NO_ID"]}});
    c.save(t);
  });
  if (stored)
    y.noted.balanceByHand << byHand(y, "URIKAKE_MASTER", user, m - 1, c.integer("SYUSEI_ZAN") - before);
  for (const Row &r : chosen())
    if (r.integer("HON_CODE") == user && r["ZEN_ZAN"] != c["SYUSEI_ZAN"])
      throw std::runtime_error("the computed list does not know the correction");
}

// More of what the former correction has brought
static void changeBalanceCorrection(Year &y) {
  const Month served = builtMonth(y);
  dmdata.dmSENTAKU_DAY1 = served.first();
  const Row was = chosenFrom<TZANSYUSEI_HENFRM>(y);
  correctedBalance(was.integer("NO_ID"));
  Record c("URIKAKE_SYUSEI");
  addBalanceRules(c);
  c.load("select * from URIKAKE_SYUSEI where NO_ID = :NO", {{"NO", was["NO_ID"]}});
  c.set("REN_RIYOU_SYUSEI", was.integer("REN_RIYOU_SYUSEI") + 50);
  Yen before = 0;  // a colleague may have typed the same
  y.save([&](Transaction &t) {
    before =
        t.integer("select REN_RIYOU_SYUSEI from URIKAKE_SYUSEI where NO_ID = :NO", {{"NO", was["NO_ID"]}});
    storeBalanceCorrections(t, c, served);
  });
  y.noted.balanceByHand << byHand(
      y, "URIKAKE_MASTER", was.integer("HON_CODE"), served, c.integer("REN_RIYOU_SYUSEI") - before);
}

static void changeBillCorrection(Year &y) {
  const Month served = builtMonth(y);
  dmdata.dmTOUGETU_FIRSTDAY = served.first();
  const Row was = chosenFrom<TRIYOU_SEIKYU_TEISEI_HENKOU_FRM>(y);
  const QString his = " where HON_CODE = :USER and FIRST_DAY = :FIRST";
  const Parameters p{{"USER", was["HON_CODE"]}, {"FIRST", served.first()}};
  Record former("RIYOU_SEIKYU_TEISEI"), next("RIYOU_SEIKYU_TEISEI");
  former.load("select first 1 * from RIYOU_SEIKYU_TEISEI" + his + " order by TEISEI_NO desc", p);
  next.start();
  takeBill(next, 0, former);
  startNext(next, former);
  next.set("TEISEI_RIYU", "破損");
  const bool sameReason = y.oneIn(2);
  Record &c = sameReason ? former : next;
  addBillRules(c);
  c.set("ZAN_GAKU", former.integer("ZAN_GAKU") + 50);
  Yen before = 0;
  y.save([&](Transaction &t) {
    before = t.integer("select ZAN_GAKU from RIYOU_SEIKYUWORK" + his, p);
    storeBillCorrections(t, c, served);
  });
  if (!sameReason) Year::happened.add("(a bill is corrected for another reason)", 1);
  y.noted.billByHand << byHand(
      y, "RIYOU_SEIKYUWORK", was.integer("HON_CODE"), served, c.integer("ZAN_GAKU") - before);
}

// Nobody's is changed once a build has carried it forward.
static void changeOpening(Year &y) {
  const qint64 user = y.oneOf(y.users);
  OpeningBalance balance(user);
  balance.set("RIYOU_ZAN", balance.integer("RIYOU_ZAN") + 300);
  y.say(user, balance["RIYOU_ZAN"]);
  y.save([&](Transaction &t) { balance.save(t); });
  y.noted.opening.add(user, "OWN", 300);
}

static void storeAgain(Year &y) {
  const Month served = builtMonth(y);
  y.say(served.text());
  y.save([&](Transaction &t) {
    Cycle::locked(t);
    storeReceivables(t, served);
  });
  QList<ByHand> &all = y.noted.balanceByHand;
  for (ByHand &c : all) {
    const bool stays = std::ranges::any_of(
        all, [&](const ByHand &other) { return other.user == c.user && other.month == served; });
    if (c.until < served && !stays && !isStored("URIKAKE_MASTER", c.user, c.until, served))
      c.until = isStored("URIKAKE_MASTER", c.user, served, ByHand::always) ? served : ByHand::always;
  }
}

const QList<Event> paymentEvents{
    {"a user pays", 120, payBill},
    {"a user's payment is corrected", 16, correctUsersPayment, "TRENNYUFRMH TRENNYUFRMAK"},
    {"the federation's payment is corrected", 5,
        [](Year &y) {
          correct(y, ofFederation(y, Federation::Pays), {-90, 9});
        },
        "TRENNYUKOKUHO2 TKOKUNYUKINAKAKURO_FRM"},
    {"the federation's payment is cancelled", 5, [](Year &y) { cancelOfFederation(y, Federation::Pays); }},
    {"the federation's payment is entered by hand", 10, enterFederationPayment},
    {"a late payment of the federation is entered", 6, enterLatePayment},
    {"a take-back is corrected", 6,
        [](Year &y) {
          correct(y, ofFederation(y, Federation::TakesBack), {-90, 9});
        }},
    {"a take-back is cancelled", 4,
        [](Year &y) { cancelOfFederation(y, Federation::TakesBack); }},  // it stays paid after all
    {"a voucher is paid", 22, payVoucher},
    {"a card company pays", 8, settleCard},
    {"a voucher's payment is cancelled", 8, cancelVoucherPayment,
        "Tnyukindensakufrm TnyukindensakUAKAFRM TnyukindensakuKUREURIfrm TKLnyukindensakufrm "
        "TKLnyukindensakuAKAFRM"},
    {"a write-off", 20, writeOff, "TSONKIN_TOUROKU_SINKI_FRM"},
    {"a write-off is decided later", 6, [](Year &y) { decide(y, chosenFrom<TSONKIN_KENSAKU_FRM>(y)); },
        "TSONKIN_KENSAKU_FRM"},
    {"a write-off is withdrawn", 2, withdraw, "TSONKIN_KENSAKU_FRM1"},
    {"a write-off is cancelled", 4, takeWriteOffBack,
        "TSONKIN_SYOUNIN_DEL_FRM TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM"},
    {"a debit's day is moved", 12, moveDebitDay, "TFURIKAEDAYHEN_FRM"},
    {"an opening balance is changed", 12, changeOpening, "TSYOKI_ZANHENKOUFRM"},
    {"a month's balances are stored again", 4, storeAgain, "TZANDAKA_SAKUSEI_WORKFRM"},
    {"a balance is corrected by hand", 5, correctBalance, "TZANSYUSEI_FRM"},
    {"a carried balance is corrected by hand", 4, correctCarried, "TURIKAKE_ZANSYUSEI_FRM"},
    {"a balance's correction is changed", 12, changeBalanceCorrection, "TZANSYUSEI_HENFRM"},
    {"a bill is corrected by hand", 5, correctAnyBill, "TRIYOU_SEIKYU_TEISEI_SINKI_FRM"},
    {"the bill of a case is corrected by hand", 15, correctBillOfCase},
    {"a bill's correction is changed", 12, changeBillCorrection, "TRIYOU_SEIKYU_TEISEI_HENKOU_FRM"},
};

}  // namespace year
