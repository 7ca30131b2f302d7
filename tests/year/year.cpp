// The firm's first day, its calendar, and saves that fail.
#include "year.h"

#include "activity/codes.h"
#include "app/dm_data.h"
#include "claims/monthly/runs.h"
#include "claims/review/codes.h"
#include "payments/federation/federation_payment.h"
#include "payments/receivables/balances.h"
#include "purchasing/codes.h"
#include "purchasing/payables/ledger.h"
#include "tests/operator/firm.h"
#include "tests/operator/stored.h"

namespace year {

Sums Year::happened;

void Sums::add(const QString &key, Yen amount) {
  if (!((*this)[key] += amount)) remove(key);
}

Sums Sums::operator+(const Sums &more) const {
  Sums all = *this;
  for (const auto &[key, amount] : more.asKeyValueRange()) all.add(key, amount);
  return all;
}

Rate Rented::charged(Month m) const {
  const qint64 as = period.value(m, Period::NoCharge);
  if (as == Period::NoCharge) return {};
  const Rate full = *std::prev(rateFrom.upperBound(m));
  return as == Period::Full ? full : Rate{Decimal::divide(full.price, 2), Decimal::divide(full.cost, 2)};
}

Rows read(const QString &sql, const Parameters &given) {
  static const Parameters codes{{"RENTAL", Business::Rental}, {"SALE", Business::Sale},
      {"WORKS", Business::Renovation}, {"WRITE_OFF", Business::WriteOff}, {"VALID", Validity::Valid},
      {"RED_RECORD", RecordKind::Red}, {"TEMPORARY", RecordKind::Temporary}, {"RECLAIM", Correction::Reclaim},
      {"RED", Colour::Red}, {"FEDERATION", Payer::Federation}, {"DEBTOR", Debtor::Federation},
      {"REDUCTION", PaymentKind::Reduction}, {"BY_CARD", Credit::ByCard}, {"TAKEN_BACK", Verdict::TakenBack},
      {"APPLIED", Verdict::AppliedFor}, {"CORRECTED", VerdictAnswer::Corrected}, {"PAID", ClaimPayment::Paid},
      {"UNPAID", Settlement::Unpaid}, {"COMPLETED", Progress::Completed}, {"ORDERED", Stage::Ordered},
      {"INSPECTED", PurchaseCheck::Done}, {"CLOSED", SupplierClosing::Closed},
      {"UNASSISTED", Assistance::None}, {"ASSISTED", Assistance::BesideInsurance}, {"ON", Mark::On},
      {"DEMO", Stage::DemoOrdered}, {"SELF_PAY", CostClass::SelfPay}, {"RED_ROW", PaymentKind::Red},
      {"ALONE", OrderSource::Alone}, {"DISCOUNT", LineKind::Discount}, {"OPEN", Progress::Open},
      {"VOUCHER", ScheduleSource::Voucher}};
  return connection->rows(sql, given + codes);
}

void set(RowSet &rows, int row, const Parameters &values) {
  for (const auto &[column, value] : values) rows.set(row, column, value);
}

QString monthOf(const Row &r) {
  return QString("%1 %2/%3").arg(r.integer("HON_CODE")).arg(r.integer("NEN")).arg(r.integer("TUKI"));
}

Row Year::any(const QString &sql, const Parameters &given) { return oneOf<Row>(read(sql, given)); }

QDate Year::lately() { return Clock::today().addDays(oneIn(3) ? -roll(1, 14) : 0); }

// A fuse on each of these counts the rows written. Its count is a sequence, which no rollback takes back.
static const QStringList books = QString(
    "DEN_MAIN DEN_SUB SERVICE_MASTER SERVICE_TEIKYOU SEIKYU_DATA HORIXYU_RIST RENTARU_URIAGE RENTARU_SAGAKU "
    "RIYOU_SEIKYUWORK RIYOU_SEIKYU_TEISEI SINSA_ZOUGEN_MASTER SINSA_ZOUGEN_NAIYOU SEIKYU_NYUKIN_HOKAN "
    "NYUKIN-MASTER "
    "CREJIT-MASTER URIKAKE_MASTER URIKAKE_SYUSEI SONKIN_MASTER KAIGAKE_URIAGE_MASTER KAIGAKE_SIIRE_MASTER "
    "KAIGAKE_SIME_MASTER SIHARAI_MASTER")
                                     .split(' ');

static void restart(const QString &sequence, qint64 at) {
  connection->integer(
      QString("select gen_id(%1, :AT - gen_id(%1, 0)) from rdb$database").arg(sequence), {{"AT", at}});
}

// He does the same, or something else.
void Year::letAColleagueWork() {
  const Handover screen = dmdata;
  const auto mine = std::exchange(atWork, {});
  const std::mt19937 next = dice;
  const Event &event = oneIn(2) ? *mine.event : events()[roll(0, int(events().size()) - 1)];
  if (&event == mine.event) dice = mine.dice;
  happened.add("(a colleague is quicker)", 1);
  happen(
      "a colleague: " + event.kind, [&] { event.happen(*this); }, true);
  dice = next;
  atWork = mine;
  static_cast<Handover &>(dmdata) = screen;
}

void Year::save(const std::function<void(Transaction &)> &work) {
  if (atWork.event && oneIn(60)) throw Left();
  if (atWork.event && oneIn(12)) letAColleagueWork();
  if (oneIn(4)) {
    const auto disarm = qScopeGuard([] { restart("FUSE", 0); });
    restart("FUSE", roll(1, oneIn(4) ? 120 : 6));
    try {
      Transaction t;
      work(t);
      happened.add("(a save fails at its end)", 1);
    } catch (const DatabaseError &e) {
      if (!QString(e.what()).contains("BLOWN")) throw;
      happened.add("(a save fails half way)", 1);
    }
    say("[failed once]");
  }
  committed(work);
}

void Year::saveOnce(const std::function<void(Transaction &)> &work) {
  save(work);
  try {
    committed(work);
  } catch (const Refused &) { return; }
  throw std::runtime_error("this can be done twice");
}

// The sample firm's masters and a dozen of its users, without a past.
static void forgetThePast(const QList<qint64> &users) {
  QStringList kept{QString::number(Debtor::Federation)};
  for (qint64 user : users) kept << QString::number(user);
  committed([&](Transaction &t) {
    for (const QString &table :
        books + QString("HON_RENTARU_DAY KOKU_SYUKINYOTEI URIKAKE_DATE SYOKI_ZANDAKA HAXTUTIXYU_T "
                        "HAISOU_MASTER HAISOU_YOTEI HIKIAGE_DATA DEN_SUB_KEIYAKU NIXTUPOU_YOTEI")
                    .split(' '))
      t.run("delete from \"" + table + '"');
    t.run("delete from HON_MASTER where HON_CODE not in (" + kept.join(',') + ")");
    t.run(
        R"(update HON_MASTER set KAIGONINTEI_DAY2 = '2040-03-31', GENDO_TANI = 20000, KEIKAKU_TANI = 20000,
               REN_F = null,
               STOP_F = null, RENTARU_KAISI_DAY = null, RENTARU_END_DAY = null, RENTARU_KIYUSI_DAY = null)");
    t.run("update SERVICEDAY set CHAN_F = null");
    setUpWorkingDates(t, Clock::today());
  });
  committed([](Transaction &t) {
    t.define("create sequence FUSE");
    t.define("create exception BLOWN 'BLOWN'");
    for (const QString &table : books)
      t.define(QString(R"(create trigger "%1 FUSE" for "%1" after insert or update or delete as
                          begin if (gen_id(FUSE, -1) = 0) then exception BLOWN; end)")
                   .arg(table));
  });
  // Vouchers, records and write-offs have numbers of their own. Here they meet.
  for (const char *sequence : {"DENWORK_NO", "SERVICE_MASTER_ID", "SONKIN_MASTER_ID"}) restart(sequence, 100);
}

// Shares of 90, 80 and 70, public funds beside the insurance and alone, prevention, and one who pays all
Year::Year(int seed)
    : users{1001, 1002, 1003, 1008, 1009, 1012, 1016, 1017, 1021, 1024, 1031, 1032}, dice(uint(seed)) {}

void Year::found() {
  freshFirm();
  Clock::set(QDate(2027, 1, 1).addDays(roll(0, 364)));
  dmdata.signIn("青柳 恵子", 5, {});
  forgetThePast(users);
  for (qint64 user : users) {
    if (!oneIn(4))
      happen(
          "a rental starts", [&] { startRental(*this, user); }, false);
    if (!oneIn(4)) continue;
    const Yen own = roll(1, 5000), goods = roll(0, 1) * 8800;
    OpeningBalance balance(user);
    set(balance, 0, {{"RIYOU_ZAN", own}, {"YOUHIN_JIXYUTAKU_ZAN", goods}});
    happen(
        "an opening balance", [&] { say(user, own, goods), save([&](Transaction &t) { balance.save(t); }); },
        false);
    noted.opening.add(user, "OWN", own);
    noted.opening.add(user, "GOODS", goods);
  }
}

void Year::happen(const QString &kind, const std::function<void()> &event, bool mayBeRefused) {
  const QString before = std::exchange(telling, display(Clock::today()) + "  " + kind + ':');
  const auto told = qScopeGuard([&] {
    if (!telling.isEmpty()) story << telling;
    telling = before;
  });
  try {
    event();
    happened.add(kind, 1);
  } catch (const NothingToDo &) { telling.clear(); } catch (const Left &) {
    say("LEFT");
    happened.add("(left by the window) " + kind, 1);
  } catch (const Refused &refusal) {
    if (!mayBeRefused) throw;
    const QString why = QString(refusal.what()).section('\n', 0, 0).remove(QRegularExpression("[0-9]"));
    say("REFUSED", why);
    happened.add("(refused) " + kind + ": " + why, 1);
  }
}

// One step in eight is weeks late, and may so fall into the month after.
bool Year::isDue(const QString &step, QDate earliest, int usualDays) {
  const QString key = step + display(earliest);
  if (!dueOn.contains(key)) dueOn[key] = earliest.addDays(roll(0, oneIn(8) ? 35 : usualDays));
  return dueOn[key] <= Clock::today();
}

static void build(Year &y, Month served) {
  y.saveOnce([&](Transaction &t) { buildMonth(t, served); });
  for (const Rented &line : y.noted.rented)
    if (line.delivered != served) y.noted.bought.add(line.user, "COST", line.charged(served).cost);
  if (const QStringList wrong = imbalances(y); !wrong.isEmpty())
    throw std::runtime_error(wrong.join('\n').toStdString());
}

// In the order that the office's menu allows
void Year::takeDueSteps() {
  Cycle c = Cycle::read();
  const auto take = [&](const QString &step, Month m, const std::function<void()> &run) {
    happen(
        step, [&] { say(m.text()), run(); }, false);
    committed(reopenSteps);
    c = Cycle::read();
  };
  const Month served = c.serviceMonth(), reviewed = c.month("SINSA"), paid = c.month("KOKU_NYUKIN");
  if (!c.confirmed() && isDue("confirmation", (served + 1).first(), 2))
    take("the confirmation", served, [=, this] {
      saveOnce([=](Transaction &t) { confirmMonth(t, served); });
      checkServed(*this, served);
    });
  else if (c.confirmed() && isDue("build", (served + 1).first().addDays(6), 4))
    take("the build", served, [&] { build(*this, served); });
  if (reviewed <= c.serviceMonth() && c.month("SIHARAI_KEXTUTEI") == reviewed + 1 &&
      isDue("review", (reviewed + 1).first(), 5))
    take("the review", reviewed, [&] { review(*this, reviewed); });
  if (const Month told = c.month("SIHARAI_KEXTUTEI");
      told <= c.month("SINSA") && told == paid && isDue("notice", told.first().addDays(18), 3))
    take("the notice", told, [=, this] {
      saveOnce([=](Transaction &t) {
        Payments::registerBreakdown(t, told - 1), Payments::confirmNotice(t, told);
      });
    });
  if (paid == Month::current() && paid <= c.month("SINSA") && Clock::today().day() == 24 && oneIn(2))
    take("the result files", paid - 1, [&] { bookResultFiles(*this, paid - 1); });
  if (paid < c.month("SIHARAI_KEXTUTEI") && isDue("payment", paid.first().addDays(24), 3))
    take("the federation pays", paid, [&] {
      saveOnce([=](Transaction &t) { Payments::bookFederationPayment(t, paid, Clock::today()); });
      Reckoning &r = noted.federation[paid - 1];
      noted.received.add(Debtor::Federation, "CLAIMS", r.pays - std::exchange(r.booked, r.pays));
    });
  if (const Month owed = Payables::read().month;
      owed < c.serviceMonth() && isDue("closing", owed.last().addDays(9), 5))
    take("the suppliers' closing", owed, [&] { closeSuppliers(*this, owed); });
}

const QList<Event> &Year::events() {
  static const QList<Event> all = rentalEvents + demoEvents + claimEvents + paymentEvents + tradeEvents;
  return all;
}

void Year::workOneDay() {
  Clock::set(Clock::today().addDays(1));
  if (Clock::today().day() == 1)
    for (Rented &line : noted.rented)
      if (line.runs()) {
        line.period[Month::current()] =
            line.isByDay(Month::current()) ? line.lastChosen : qint64(Period::Full);
        noteServed(*this, line.user, Clock::today(), true);
      }
  takeDueSteps();
  for (const Event &e : events())
    if (roll(1, 365) <= e.timesAYear) takeUp(e);
}

void Year::takeUp(const Event &e) {
  const auto happenNow = [&] {
    happen(
        e.kind, [&] { e.happen(*this); }, true);
  };
  atWork = {&e, dice};
  happenNow();
  if (oneIn(20)) {
    const std::mt19937 next = std::exchange(dice, atWork.dice);
    happened.add("(the same is done twice)", 1);
    happenNow();
    dice = next;
  }
  atWork = {};
}

void Year::work() {
  found();
  for (const Month last = Month::current() + 11; Cycle::read().serviceMonth() <= last;) workOneDay();
}

}  // namespace year
