// What was paid, written off or drawn is typed in any order, late and wrongly at first, and he owes the same.
#include "activity/codes.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "app/numbers.h"
#include "claims/balance.h"
#include "customers/handover.h"
#include "payments/corrections/payment_correction.h"
#include "payments/invoices/debits.h"
#include "payments/invoices/invoice.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/codes.h"
#include "payments/receivables/owed.h"
#include "payments/receivables/write_off.h"
#include "payments/users/user_payment.h"
#include "rental/delivery/doors.h"
#include "rental/pickups/completion.h"
#include "tests/laws/insured.h"

using namespace laws;

namespace {
using laws::Door, laws::Fact;
const QDate d12(2026, 6, 12), due(2026, 6, 15), d18(2026, 6, 18), late(2026, 7, 2), corrected(2026, 7, 5),
    j15(2026, 7, 15), nextCorrected(2026, 8, 5);

// His latest payment was another
Deed latestWas(QDate day, const QString &what, const std::function<void(Payments::PaymentCorrection &)> &put,
    const QString &which = "M_NYUKINGOUKEI > 0", qint64 whose = 0) {
  return {day, what, [=](qint64 he) {
            Payments::PaymentCorrection c(
                connection->integer("select max(NYUDEN_NO) from \"NYUKIN-MASTER\" where HON_CODE = :USER"
                                    " and KOKUHO_F = :BY_USER and " +
                                        which,
                    {{"USER", he + whose}, {"BY_USER", Payer::User}}));
            put(c);
            agreed([&](Transaction &t) { c.write(t); });
            askAnewIfTold();
          }};
}
// By nothing it is cancelled.
Deed correctsPayment(QDate day, Yen amount, qint64 whose = 0) {
  return latestWas(
      day, amount ? QString("it was %1").arg(amount) : "it was nobody's",
      [=](Payments::PaymentCorrection &c) {
        if (amount)
          c.edited.set("M_NYUKINGAKU", amount);
        else
          c.cancel();
      },
      "M_NYUKINGOUKEI > 0", whose);
}
Deed wasPaidOn(QDate day, QDate on) {
  return latestWas(day, "it was on " + display(on),
      [=](Payments::PaymentCorrection &c) { c.edited.set("NYUKIN_DAY2", on); });
}
Deed refundWas(QDate day, Yen amount) {
  return latestWas(
      day, QString("he got %1 back").arg(amount),
      [=](Payments::PaymentCorrection &c) { c.edited.set("M_NYUKINGAKU", -amount); }, "M_NYUKINGOUKEI < 0");
}
Deed wasCollected(QDate day) {
  return latestWas(day, "it was collected", [](Payments::PaymentCorrection &c) {
    Payments::setKind(c.edited, PaidBy::Collection);
    c.edited.put({{"SYUKIN_SYAIN", "手塚 誠一"}, {"SYUKIN_SYAIN_CODE", 1}});
  });
}

// His neighbour is found by the same insured number.
Deed isTypedForNeighbour(QDate day, Yen amount) {
  const Deed his = pays(day, amount);
  return {day, his.name + " (on his neighbour)", [=](qint64 user) { his.happen(user + ofTwins); }};
}

// Whoever collects it lets him off the rest.
Deed isLet(QDate day, Yen amount, Yen rest) {
  return {day, QString("pays %1 and is let off %2").arg(amount).arg(rest), [=](qint64 user) {
            Payments::Payment p;
            Payments::takeUser(p, Payments::debtor(user));
            Payments::setKind(p, PaidBy::Collection);
            p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", amount}, {"M_SYUKINNEBIKI", rest},
                {"NEBIKINAIYOU", "集金時値引き"}, {"NYUKIN_SYAIN", "手塚 誠一"},
                {"SYUKIN_SYAIN", "手塚 誠一"}, {"SYUKIN_SYAIN_CODE", 1}});
            committed([&](Transaction &t) { Payments::bookUserPayments(t, {p.row()}); });
            askAnewIfTold();
          }};
}

Deed billIsLowered(QDate day, Yen by) {
  return {day, QString("May's bill is lowered by %1").arg(by), [=](qint64 user) {
            Record bill("RIYOU_SEIKYU_TEISEI");
            bill.start();
            addBillRules(bill);
            takeBill(bill, 0, billToCorrect(user, may));
            put(bill, 0, {{"ZAN_GAKU", bill.integer("ZAN_GAKU") - by}, {"TEISEI_RIYU", "その他"}});
            agreed([&](Transaction &t) { storeBillCorrections(t, bill, may); });
            askAnewIfTold();
          }};
}

Deed wasLoweredBy(QDate day, Yen by) {
  return {day, QString("it was lowered by %1").arg(by), [=](qint64 user) {
            Record bill("RIYOU_SEIKYU_TEISEI");
            addBillRules(bill);
            bill.load("select * from RIYOU_SEIKYU_TEISEI where HON_CODE = :USER", {{"USER", user}});
            bill.set("ZAN_GAKU", bill.integer("MOTO_ZAN_GAKU") - by);
            committed([&](Transaction &t) { storeBillCorrections(t, bill, may); });
            askAnewIfTold();
          }};
}

Deed writesOff(QDate day, Yen amount) {
  return {day, QString("%1 of May is written off").arg(amount), [=](qint64 user) {
            Record a("SONKIN_MASTER");
            a.start();
            a.copy(connection->row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}}),
                {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOMENNO"}});
            put(a, 0, {{"NEN", may.year}, {"TUKI", may.month}, {"RIYUU", "転居先不明"}});
            takeBilling(a);
            a.set("M_URIAGE", amount);
            checkApplication(a);
            committed([&](Transaction &t) { applyForWriteOffs(t, a); });
            Row decided = a.row();
            decided.set("SYOUNIN_F", Approval::Approved);
            committed([&](Transaction &t) { decideWriteOff(t, decided); });
            askAnewIfTold();
          }};
}
Deed takesBackWriteOff(QDate day) {
  return {day, "that is taken back", [](qint64 user) {
            const qint64 number = connection->integer(
                "select max(NO_ID) from SONKIN_MASTER where HON_CODE = :USER", {{"USER", user}});
            committed([=](Transaction &t) { cancelWriteOff(t, number); });
            askAnewIfTold();
          }};
}

// Until the month is built, its bill can still say it.
QList<Law> ofPayments(QDate later) {
  const bool isClosed = later > QDate(2026, 7, 8);
  const std::function<Outcome(Outcome)> seen = isClosed ? inTheEnd : nullptr;
  const Deed typedLate = pays(later, 5650, isClosed ? later : due);
  const Course paid{pays(due, 5650)};
  QList<Law> all{{"undo", {}, {writesOff(due, 650), takesBackWriteOff(later)}, inTheEnd},
      {"order", {pays(due, 5000), writesOff(later, 650)}, {writesOff(due, 650), pays(later, 5000)}, inTheEnd},
      {"correction", {writesOff(due, 650)},
          {writesOff(due, 1650), takesBackWriteOff(later), writesOff(later, 650)}, inTheEnd},
      {"correction", paid, {pays(due, 4000), correctsPayment(later, 5650)}, seen},
      {"correction", paid, {pays(due, 5000), correctsPayment(later, 5650)}, seen},
      {"undo", {}, {pays(due, 5650), correctsPayment(later, 0)}, seen},
      {"undo", paid, {pays(due, 5650), pays(d18, 4000), correctsPayment(later, 0)}, seen}};
  all << Law{"correction", paid, {pays(due, 5000), correctsPayment(d18, 4000), correctsPayment(later, 5650)},
             inTheEnd}
      << Law{"undo", {}, {pays(due, 5000), correctsPayment(d18, 5650), correctsPayment(later, 0)}, inTheEnd}
      << Law{"correction", paid, {pays(due, 8000), pays(d18, -1350), refundWas(later, 2350)}, inTheEnd}
      << Law{"correction", paid, {pays(due, 5650), wasCollected(later)}, seen}
      << Law{"late", {pays(later, 5650)}, {writesOff(due, 5650), takesBackWriteOff(later), pays(later, 5650)},
             inTheEnd}
      << Law{"pieces", {pays(due, 5650), pays(later, 5650)}, {pays(later, 11300)}, inTheEnd};
  // Two pay his bill, somebody pays too much and gets it back, or it is typed for somebody else.
  const Deed daughter = pays(due, 2650, {{"SNAME", "長女"}, {"SADDRESS", "松本市大手"}});
  all << Law{"pieces", paid, {daughter, pays(later, 3000)}, inTheEnd}
      << Law{"undo", paid, {pays(due, 8000), pays(later, -2350)}, inTheEnd}
      << Law{"undo", paid, {pays(due, 5650), pays(due, 5650), pays(later, -5650)}, inTheEnd}
      << Law{"undo", paid, {daughter, pays(due, 5650), pays(later, -2650)}, inTheEnd};
  if (!isClosed)
    all << Law{"strangers", {pays(later, 5650)},
        {isTypedForNeighbour(due, 5650), correctsPayment(later, 0, ofTwins), pays(later, 5650)}};
  if (!isClosed)
    all << Law{"correction", {billIsLowered(d12, 650)}, {billIsLowered(d12, 1650), wasLoweredBy(later, 650)}}
        << Law{"late", paid, {typedLate}} << Law{"correction", paid, {pays(d12, 5650), wasPaidOn(later, due)}}
        << Law{"order", {billIsLowered(d12, 650), pays(due, 5000)},
               {pays(due, 5000), billIsLowered(later, 650)}, inTheEnd};
  all << Law{"pieces", {isLet(due, 5000, 650)}, {isLet(due, 5000, 0), isLet(later, 0, 650)}, inTheEnd};
  for (const Fact &a : facts) {
    if (a.kind == Fact::Rental && a.name != "cheaper bed") continue;
    if (a.kind != Fact::Payment && a.kind != Fact::Certificate && later == late)
      continue;  // until June is confirmed
    all << Law{"order", {pays(due, 5650), now(a, later)}, {now(a, later), typedLate}, seen}
        << Law{"order", {pays(due, 8000), now(a, later), pays(later, -2350)},
               {pays(due, 8000), pays(later, -2350), now(a, later)}, inTheEnd};
    if (later > d18 && a.name != "debit on 28")  // the bank isn't asked for older debts
      all << Law{"undo", {now(a, d18)}, {writesOff(due, 650), now(a, d18), takesBackWriteOff(later)},
                 inTheEnd}
          << Law{"correction", {pays(due, 5650), now(a, d18)},
                 {pays(due, 5000), now(a, d18), correctsPayment(later, 5650)}, inTheEnd}
          << Law{"correction", {pays(due, 5000), now(a, d18)},
                 {pays(due, 5650), now(a, d18), correctsPayment(later, 5000)}, inTheEnd};
    if (a.kind != Fact::Payment || later == d18)  // the bank was not asked for what seemed to be paid
      all << Law{"undo", {now(a, d12)}, {pays(due, 5650), now(a, d12), correctsPayment(later, 0)}, seen};
    if (a.kind != Fact::Payment && a.happensBy(june) && later != late)
      all << Law{
          "order", {writesOff(due, 650), now(a, later)}, {now(a, later), writesOff(later, 650)}, inTheEnd};
  }
  return all;
}

QList<Law> ofDebits() {
  const Deed byDebit = now(factOf("debit on 28"), {2026, 5, 20}), empty = hasNoMoney({2026, 6, 27});
  const auto again = [](QDate day) {
    return Deed{
        day, "the bank is asked for it again, for 7/28", [](qint64 user) {
          run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = '2026-07-28' where HON_CODE = :USER and M_TUKI = 6",
              {{"USER", user}});
          committed([](Transaction &t) {
            Payments::noteRequest(t, june, Payments::debits(june, Payments::Asking::Anew));
          });
        }};
  };
  const QDate j10(2026, 7, 10), j27(2026, 7, 27), first(2026, 7, 1);
  const Course paid{byDebit, empty, pays(first, 5650)}, asked = paid + Course{again(j10)};
  QList<Law> all{{"late", {byDebit}, {byDebit, empty, again(first)}, inTheEnd},
      {"order", asked, {byDebit, empty, again(first), pays(late, 5650)}, inTheEnd},
      {"order", asked, {byDebit, empty, again(first), pays(j15, 5650)}, inTheEnd},
      {"order", asked, {byDebit, empty, again(j10), pays(j27, 5650)}, inTheEnd},
      {"order", paid, {byDebit, empty, pays(j15, 5650)}, inTheEnd},
      {"order", paid, {byDebit, empty, pays(j27, 5650)}, inTheEnd},
      {"undo", {byDebit}, {byDebit, pays(due, 5650), correctsPayment(d18, 0)}, inTheEnd},
      {"order", {byDebit, billIsLowered(d12, 650), pays(due, 1000)},
          {byDebit, pays(due, 1000), billIsLowered(d18, 650)}, inTheEnd},
      {"order", {byDebit, isLet(due, 5000, 650)}, {byDebit, isLet(due, 0, 650), isLet(d18, 5000, 0)},
          inTheEnd},
      {"undo", {byDebit}, {byDebit, pays(due, 5650), correctsPayment({2026, 6, 27}, 0)}, inTheEnd}};
  for (const Fact &a : facts)
    if (a.kind == Fact::Terms)
      for (const QDate later : {d12, corrected, j15, nextCorrected})
        all << Law{"order", {now(a, later), byDebit}, {byDebit, now(a, later)}, inTheEnd};
  return all;
}
}  // namespace

struct PaymentLaws : Insured {};

static QList<Law> allOf() {
  QList<Law> all = ofDebits();
  all << Law{"order", {pays(due, 2000), pays(d18, 3650)}, {pays(due, 3650), pays(d18, 2000)}}
      << Law{"pieces", {pays(due, 5650)}, {pays(due, 2000), pays(due, 3650)}}
      << Law{"late", {pays(due, 5650)}, {pays({2026, 5, 20}, 5650)}, inTheEnd};  // in advance
  for (const QDate later : {d18, late, corrected, j15, nextCorrected}) all << ofPayments(later);
  return all;
}

// Doors: what is owed, asked of the bank and collected is the same, wherever it is typed.

Deed wasCheaper(QDate day) {  // 国保未決請求進捗: May has come back
  return {day, "May's bed was cheaper", [](qint64 user) {
            const qint64 open = connection->integer(
                "select max(NO_ID) from SINSA_MIKETU where HON_CODE = :USER", {{"USER", user}});
            const Row line = leadingLine(open);
            RecordCorrection c(Correcting::Returned, line.integer("D_N"), line.integer("NO_ID"));
            save(c, factOf("cheaper bed"), false);
          }};
}

// May's claim of 16,000, paid on 7/27, was paid otherwise, or not at all.
Deed federationPaid(QDate day, Yen amount) {  // 国保入金訂正
  return {day, QString("the federation had paid %1").arg(amount), [=](qint64 user) {
            Payments::PaymentCorrection c(
                connection->integer("select max(NYUDEN_NO) from \"NYUKIN-MASTER\" where HON_CODE = :USER"
                                    " and KOKUHO_F = :FEDERATION",
                    {{"USER", user}, {"FEDERATION", Payer::Federation}}));
            if (amount)
              c.edited.set("KOKUHO_NYUKIN", amount);
            else
              c.cancel();
            agreed([&](Transaction &t) { c.write(t); });
          }};
}
Deed federationPaysLate(QDate day, Yen amount) {  // 過去請求分入金処理
  return {day, QString("it pays %1 late").arg(amount), [=](qint64 user) {
            const Offer late = Payments::overdueClaims();
            const Rows claim = connection->rows("select D.* from " + late.rows + " and D.HON_CODE = :USER",
                late.with + Parameters{{"USER", user}});
            if (claim.isEmpty()) throw Refused("It isn't among the late ones.");
            Payments::Payment p;
            Payments::takeClaim(p, claim[0], Payments::receivingAccount(Payer::Federation));
            p.put({{"NYUKIN_DAY2", day}, {"KOKUHO_NYUKIN", amount}, {"NYUKIN_SYAIN", "手塚 誠一"}});
            committed([&](Transaction &t) { Payments::bookClaimPayments(t, {p.row()}); });
          }};
}

// Whoever was to collect on that day comes once more.
Deed collectsOn(QDate day, QDate again) {  // スケジュールメンテナンス
  return {day, "he comes on " + display(again) + " by his own schedule", [=](qint64 user) {
            RowSet visits("NIXTUPOU_YOTEI");
            visits.load(
                "select * from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_DAY = :TODAY", {{"USER", user}});
            visits.set(0, "YOTEI_DAY", again);
            committed([&](Transaction &t) { moveVisits(t, visits.edited(), [&] { visits.apply(t); }); });
          }};
}
Deed foundNobody(QDate day, QDate again) {
  return {day, "nobody was there, and he comes on " + display(again), [=](qint64 user) {
            run("insert into SYAIN (SYAINCODE, SYAIN, TAISYA_F) values (:USER, 'B', 1)", {{"USER", user}});
            DailyReport report(drawn(newNumber), user, day);
            put(report.header, 0,
                {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
                    {"SYURIXYOU_KIXYORI", 900}});
            const Row visit = connection->row(
                "select NO_ID, NAME, YOTEI from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_DAY = :TODAY",
                {{"USER", user}});
            put(report.lines, report.addLine(),
                {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", visit["NAME"]},
                    {"KOUDOU_CODE", Activity::RentalCollection}, {"YOTEI_NOID", visit["NO_ID"]},
                    {"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_COUDOU_CODE", Activity::RentalCollection},
                    {"YOTEI", visit["YOTEI"]}, {"YOTEI_BUNRUI_F", ScheduleKind::Collection},
                    {"YOTEI_DAY", again}, {"YOTEI__NAIYOU", "再訪"}});
            committed([&](Transaction &t) { report.write(t); });
          }};
}

// He has died: all has ended and is fetched, and his card is deleted. What he owes stays.
Deed isDeleted(QDate day) {
  return {day, "his card is deleted", [=](qint64 user) {
            Record card("HON_MASTER");
            card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
            committed([&](Transaction &t) {
              for (const Row &pickup :
                  t.rows("select NO_ID from HIKIAGE_MATI where HON_CODE = :USER", {{"USER", user}}))
                completePickup(t, pickup.integer("NO_ID"), {day, day, "手塚 誠一", 1});
              deleteUser(t, card);
            });
          }};
}

QList<Law> ofDoors() {
  const Deed byDebit = now(factOf("debit on 28"), {2026, 5, 20}), empty = hasNoMoney({2026, 6, 27}),
             mayIsBack = decides({2026, 7, 3}, may, "returned", Returns, {{"HENREI_F", Verdict::Returned}}),
             most = pays(due, 5448);
  const QDate j25(2026, 6, 25), j27(2026, 6, 27), j29(2026, 6, 29);
  QList<Law> all;
  const auto doors = [&](QDate known, const QList<Course> &ways) {
    all << atEachDoor(ways, [=](Outcome o) {
      std::erase_if(o, [=](const auto &row) {
        return row.first.startsWith("on ") && row.first.mid(3, 10) <= display(known);
      });
      return inTheEnd(o);
    });
  };
  for (const QDate day : {j15, nextCorrected})  // the bed was billed too high, and so says its record later
    doors(day, {{mayIsBack, most, wasCheaper(day)}, {mayIsBack, isLet(due, 5448, 202), wasCheaper(day)},
                   {mayIsBack, most, billIsLowered(due, 202), wasCheaper(day)},
                   {mayIsBack, most, writesOff(due, 202), wasCheaper(day)}});
  for (const QDate day : {j29, late, corrected, j15, nextCorrected, QDate(2026, 8, 15)}) {
    doors(day, {{byDebit, empty}, {byDebit, correctsPayment(day, 0)}, {byDebit, pays(day, -5650)}});
    doors(day, {{pays(due, 5650), correctsPayment(day, 0)}, {pays(due, 5650), pays(day, -5650)}});
    doors(day, {{most, writesOff(day, 202)}, {most, isLet(day, 0, 202)}});
    if (day == j29) continue;
    doors(day, {{byDebit}, {byDebit, pays(j29, 5650), correctsPayment(day, 0)},
                   {byDebit, pays(j29, 5650), pays(day, -5650)}});
    doors(day, {{pays(due, 5650), correctsPayment(day, 5000)}, {pays(due, 5650), pays(day, -650)}});
    if (day < QDate(2026, 7, 8)) doors(day, {{most, writesOff(day, 202)}, {most, billIsLowered(day, 202)}});
  }
  for (const QDate day : {d18, late}) {  // once more, for the same reason
    const Deed isLetOff = isLet(due, 5448, 202), again = billIsLowered(day, 202);
    doors(day, {{most, billIsLowered(due, 202)}, {isLetOff, again}, {isLetOff, again, wasLoweredBy(day, 0)},
                   {isLet(due, 5400, 202), again, correctsPayment(day, 5448)},
                   {most, writesOff(due, 202), again}, {most, billIsLowered(due, 202), writesOff(day, 202)}});
  }
  for (const QDate day : {j25, j27}) {  // the bank is asked on the 26th, and draws on the 28th
    doors(day, {{byDebit, pays(day, 5000)}, {byDebit, pays(day, 2000), pays(day, 3000)},
                   {byDebit, pays(day, 5650), correctsPayment(day, 5000)}});
    doors(day, {{byDebit, writesOff(day, 5000)}, {byDebit, isLet(day, 0, 5000)},
                   {byDebit, billIsLowered(day, 5000)}});
    doors(day, {{byDebit}, {byDebit, writesOff(day, 5000), takesBackWriteOff(day)},
                   {byDebit, isLet(day, 0, 5000), correctsPayment(day, 0)},
                   {byDebit, billIsLowered(day, 5000), wasLoweredBy(day, 0)}});
  }
  for (const QDate day : {d18, j29, late, corrected})  // but not after all
    for (const Yen less : {650, 5650})
      doors(day,
          {{writesOff(due, less), takesBackWriteOff(day)}, {isLet(due, 0, less), correctsPayment(day, 0)},
              {billIsLowered(due, less), wasLoweredBy(day, 0)}});
  for (const QDate day : {d12, d18, j27, j15})
    for (const char *fact : {"debit on 28", "collected on 25", "payer", "bills go to his shop"})
      doors(day, {{now(factOf(fact), day)}, {now(factOf(fact), day, laws::Door::Month)}});
  const Deed his = pays(due, 5650);
  const auto daughter = [](QDate day, Yen amount) {
    return pays(day, amount, {{"SNAME", "長女"}, {"SADDRESS", "松本市大手"}});
  };
  for (const QDate day : {d18, late, corrected, j15}) {
    doors(day,
        {{pays(due, 8000), pays(day, -2350)}, {pays(due, 8000), correctsPayment(day, 5650)},
            {his, pays(due, 2350), correctsPayment(day, 0)}, {his, daughter(due, 2350), pays(day, -2350)}});
    doors(day, {{isLet(due, 5650, 0)}, {his, wasCollected(day)},
                   {his, correctsPayment(day, 0), isLet(day, 5650, 0)}});
    doors(day, {{pays(day, 5650)}, {writesOff(due, 5650), takesBackWriteOff(day), pays(day, 5650)},
                   {writesOff(due, 5650), pays(day, 5650), takesBackWriteOff(day)}});  // it comes after all
    doors(day, {{byDebit, back(factOf("debit on 28"), day, laws::Door::Card)},
                   {byDebit, back(factOf("debit on 28"), day, laws::Door::Month)}});
  }
  doors(due, {{pays(d12, 11300)}, {pays(d12, 5650), his}, {pays(d12, 5650), daughter(due, 5650)}});
  for (const QDate day : {QDate(2026, 7, 28), nextCorrected, QDate(2026, 8, 15)}) {
    doors(day, {{}, {federationPaid(day, 0), federationPaysLate(day, 16000)},
                   {federationPaid(day, 15000), federationPaysLate(day, 1000)}});
    doors(day, {{federationPaid(day, 15000)}, {federationPaid(day, 0), federationPaysLate(day, 15000)},
                   {federationPaid(day, 14000), federationPaid(day, 15000)}});
  }
  const Deed ended = now(factOf("ended on 6/11"), d12);
  for (const QDate day : {late, corrected, j15, nextCorrected})
    for (const Course &then :
        QList<Course>{{}, {pays({2026, 8, 20}, 5650)}, {mayIsBack, wasCheaper(nextCorrected)}})
      for (const Course &before : QList<Course>{{ended}, {byDebit, ended}})
        doors(day, {before + then, before + Course{isDeleted(day)} + then});
  const auto typed = [](const QString &name, const Parameters &values) {
    return laws::Fact{.name = name, .now = values, .kind = laws::Fact::Payment};
  };
  const laws::Fact account = typed("another account", {{"GINKOU_KOUZANO", "7654321"}}),
                   moves = typed("the payer moves", {{"SYUBIN", "3900874"}, {"SADDRESS", "松本市大手"}});
  for (const QDate day : {d12, d18, j27, j15})
    for (const auto &[before, fact] :
        {std::pair{byDebit, account}, {now(factOf("payer"), {2026, 5, 20}), moves}})
      doors(day, {{before, now(fact, day)}, {before, now(fact, day, laws::Door::Month)}});
  const QDate visit(2026, 6, 20);
  for (const QDate again : {j25, j15, nextCorrected}) {
    doors(visit, {{collectsOn(visit, again)}, {foundNobody(visit, again)}});
    doors(j25, {{collectsOn(visit, again), pays(j25, 5650)}, {foundNobody(visit, again), pays(j25, 5650)}});
  }
  for (const QDate day : {d18, corrected})
    doors(day, {{pays(day, 5650)}, {pays(day, 5000, {{"M_SYUKINNSOUSAI", 650}, {"NEBIKINAIYOU", "相殺"}})},
                   {pays(day, 5000), pays(day, 0, {{"M_SYUKINNSOUSAI", 650}, {"NEBIKINAIYOU", "相殺"}})}});
  return all;
}

struct PaymentDoors : Insured {
  Outcomes seen;  // on a day
  void found() override {
    seen.clear();
    Insured::found();
  }
  void runOn(QDate today) override {
    Insured::runOn(today);
    Clock::set(today);
    if (today.day() == 10 && today > may.last())
      committed(
          [=](Transaction &t) { Payments::completeInvoices(t, Month(today), Payments::Visits::Planned); });
    for (const Row &r :
        connection->rows(neededItems("YOTEI_DAY = :TODAY and CODE >= :FIRST and BUNRUI_F = :COLLECTION"),
            neededCodes + Parameters{{"FIRST", firstOne}}))
      note(seen[r.integer("CODE")], "on " + display(today) + " somebody collects",
          {"PAYER " + display(r["PAYER"])});
    if (today.day() != 9 && today.day() != 30) return;
    for (const Row &r : overdueCollections(0))
      if (r.integer("SOURCE") == OwedOn::Bill)
        note(seen[r.integer("HON_CODE")], "on " + display(today) + " he is late",
            {"YEN " + display(r["SEIKYU_ZAN"])});
  }
  Outcomes outcomes() override {
    Outcomes all = Insured::outcomes();
    for (auto &[user, his] : seen) all[user].merge(his);
    read(all, "asked", R"(
        select HON_CODE, M_TUKI, HIKIOTOSI_GAKU, HIKIOTOSI_SAKI from RIYOU_SEIKYUWORK
        where HON_CODE > 500000 and HIKIOTOSI_GAKU > 0 order by HON_CODE, M_TUKI)");
    return all;
  }
};
TEST_F(PaymentDoors, areAlike) {
  judge("doors of payments", ofDoors(),
      {{"What is written off lowers the sales, too.", "^(?!.*bed was)[\\s\\S]*written off", "^sales"}}, 20);
}

TEST_F(PaymentLaws, hold) { judge("payments", allOf()); }
TEST_F(PaymentLaws, holdForThree) {
  QList<Law> all = allOf();
  all.removeIf([](const Law &l) { return told(l.is).contains("written off"); });  // others owe less
  judge("payments in threes", amongOthers(all));
}
