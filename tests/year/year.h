// A small firm that works for a year by the program's own rules, as one seed has it: docs/monthly-claim.md
#pragma once
#include <QMap>
#include <random>
#include <set>

#include "app/working_dates.h"
#include "platform/database/row_set.h"
#include "rental/lines/decision.h"
#include "vouchers/codes.h"

class RecordCorrection;
class RentedMonth;
struct Step;
struct Voucher;
struct Writing;

namespace year {

// Amounts by what they are of, such as "1003 OWN". Nothing stands for 0.
struct Sums : QMap<QString, Yen> {
  void add(const QString &key, Yen);
  void add(qint64 owner, const QString &what, Yen amount) {
    add(QString::number(owner) + ' ' + what, amount);
  }
  Sums operator+(const Sums &) const;
};

struct Rate {
  Yen price = 0, cost = 0;
};

struct Away {
  QDate back = {};  // without it he still is
  QString reason = {};
  QMap<Month, qint64> agreed = {};  // what the month in which he left is charged as, and that of his return
  std::set<QDate> anew = {};        // when all was suspended once more, with what had come by then
};

enum class Charged { Both, OnlyNew, OnlyFormer, NotAsked };  // of goods that were exchanged

// A rental line as the people know it. One that the office adds to a record has no voucher line, and goes by
// minus its user.
struct Rented {
  qint64 user = 0;
  QMap<Month, Rate> rateFrom = {}, rateIn = {};  // a record may have its own
  Decimal taxOnTop = {};
  bool atOwnCost = false;
  Month lastByDay = {};  // from then on it is charged by the month
  Month delivered = {};
  qint64 supplier = 0;
  Yen firstCost = 0;  // what its delivery is expected to cost
  QDate start = {}, ended = {};
  QDate came = {};               // may be earlier, where it is charged from the first of a month
  bool staysThere = false;       // though it has ended
  QDate endedBefore = {};        // a correction of the month before has moved this end
  QMap<QDate, Away> stays = {};  // by the day on which he left
  QMap<Month, qint64> period = {}, chosen = {};  // what each month is charged as, and what was chosen for one
  QMap<Month, qint64> alone = {}, withEnd = {};  // what was agreed for it
  QString service = {};                          // of the insurance
  Charged exchanged = Charged::NotAsked;         // for the month in which it ended
  Month freeIn = {};                             // where only the goods are charged that it came for
  std::set<Month> forOthers = {};                // they are charged in its place
  QMap<Month, bool> himself = {};                // who pays from a month on, where that has changed
  std::set<Month> freed = {};                    // taken off their records
  std::set<Month> forgotten = {}, bought = {};  // a temporary voucher's months: the next build buys them once
  bool paysHimself(Month m) const {
    const auto next = himself.upperBound(m);
    return next == himself.begin() ? atOwnCost : *std::prev(next);
  }

  bool isOut() const { return !ended.isValid(); }
  QDate cameOn() const { return start.day() == 1 && came.isValid() ? qMin(start, came) : start; }
  bool isSuspended() const;
  bool runs() const { return isOut() && !isSuspended(); }
  Rate charged(Month) const;
  QMap<QDate, Away> itsStays() const;  // without those during which it came, or after which
  bool isAwayAll(Month) const;
  bool isHome(QDate) const;
  bool wasHome(Month) const;    // on one of its days
  bool isFree(Month m) const {  // by decision
    return chosen.value(m, Period::Full) == Period::NoCharge || freed.contains(m) || forOthers.contains(m);
  }
  qint64 due(Month) const;  // what an unclaimed month is charged as
  void end(QDate);
  void leave(QDate, const QString &reason, Month of, bool agreed);  // to the question, where one was asked
  void comeBack(QDate, QDate leftAgain = {});                       // until the return that was known
  void agree(QDate since, Month of, qint64 period);                 // for his stays
  bool isByDay(Month m) const { return m <= lastByDay; }
  // The figures of a line by the day are never halved.
  qint64 asChosen(qint64 period, Month m) const {
    return isByDay(m) && period == Period::Half ? qint64(Period::Full) : period;
  }
};

// What the federation has reckoned for a claim month.
struct Reckoning {
  Yen pays = 0, notInFiles = 0;      // the result files tell of no revival and of nothing taken back
  QMap<QString, QStringList> files;  // their lines, by their kind
  Yen booked = 0;
  QMap<QString, Yen> early;  // what it has paid for a claim, see monthOf(), before a late review told of it
};

// A correction of a stored amount reaches later months only where none was stored yet, or is stored again.
struct ByHand {
  qint64 user;
  Month month;
  Yen more;
  Month until;
  static inline const Month always{9999, 12};
};

// What has happened, noted beside the program and never read from its books.
struct Notebook {
  QMap<qint64, Rented> rented;
  QMap<qint64, QMap<Month, qint64>> typedDays;  // beside the count
  QMap<qint64, QMap<Month, bool>>
      paysAll;  // by user: from a month on he pays for all that he rents, or no more
  QMap<qint64, QMap<Month, QString>> caredFor;  // by whom: staff member, office, care manager
  QMap<qint64, QMap<Month, QString>> insurer;
  QMap<QString, QString> insuredNumber;  // the latest that his insurer has given him
  QMap<Month, Reckoning> federation;     // by claim month
  QList<qint64> temporary;               // the numbers of all temporary vouchers
  QList<Row> cancelled;                  // the federation's payments that have to be entered again
  QHash<qint64, Yen> changed;            // a payment's corrections in all, by its number
  QMap<qint64, QString> billed;          // to whom the card of a user has the bills of his rentals sent
  QMap<qint64, QString> soldTo;          // who pays for a sale or a renovation, by its voucher
  Sums opening, received, sold, writtenOff, bought, paidOut;
  QHash<qint64, QList<std::pair<Value, Yen>>>
      dearer;  // by red voucher: what its black one's lines cost more than before
  QList<ByHand> balanceByHand, billByHand;
  QMap<qint64, Yen> debitsOfTomorrow;  // by user
  Sums due, debited;               // by user and claim month: what was due on his day, and what was asked for
  QMap<qint64, Rented> again;      // what comes again after all, by its line, as it was when it first came
  QHash<qint64, QDate> promised;   // by a voucher's line: for which day its supplier has been asked
  QHash<qint64, QDate> movedFrom;  // by a voucher: the day that its delivery had before
};

class Year;
struct Event {
  QString kind;
  int timesAYear;
  void (*happen)(Year &);
  QString screens = {};  // which save it; a screen needs no second event
};

class Year {
public:
  // With only so many users everything happens to them, some events often and some never: rare things meet.
  explicit Year(int seed, int users = 0);

  void work();           // throws at the first thing that is wrong
  QStringList story;     // a line for each event
  static Sums happened;  // events by their kind, in all years so far
  static const QList<Event> &events();
  static const QString screensOfSteps;  // which save what the calendar asks for
  Notebook noted;
  QHash<QString, QString> claimsSeen;  // by checkDoors
  QList<qint64> users;
  const bool isDense;

  int roll(int from, int to) { return from + int(dice() % uint(to - from + 1)); }
  bool oneIn(int n) { return roll(1, n) == 1; }
  template <class T>
  T oneOf(const QList<T> &all) {
    if (all.isEmpty()) throw NothingToDo();
    return all[roll(0, int(all.size()) - 1)];
  }
  Row any(const QString &sql, const Parameters & = {});  // one of its rows; they must be in an order
  QDate lately();                                        // now and then a day that is closed
  QDate anotherDay(qint64 DEN_NO, QDate planned);        // for its delivery, or back to the one before
  void hear(const QString &told) { heard << told; }      // and call the suppliers that it names
  void forgetCalls() { heard.clear(); }                  // since all was agreed anew
  void need(bool chance) const {                         // for a list that is empty
    if (!chance) throw NothingToDo();
  }
  void leaveIf(bool seen) const {  // what nobody would go on with
    if (seen) throw Left();
  }
  template <class... T>
  void say(const T &...words) {
    ((telling += ' ' + display(Value(words))), ...);
  }

  // As a screen does it: whoever is asked says the same each time, and a colleague may save before he
  // answers. Now and then it fails half way or at its very end, and is tried again. Or a colleague has been
  // quicker, or the screen is left by its window and nothing is saved.
  using Agrees = std::function<bool(const Question &)>;
  void save(const std::function<void(Transaction &)> &, const Agrees & = {});
  void saveOnce(const std::function<void(Transaction &)> &);  // whoever does it again is refused

private:
  struct NothingToDo {};
  struct Left {};
  std::mt19937 dice;
  QString telling;  // the story's next line
  struct {
    const Event *event = nullptr;  // none while a step is taken, or a colleague is at work
    std::mt19937 dice;             // as they were when it began
  } atWork;
  QMap<QString, QDate> dueOn;
  QList<int> timesAYear;  // by event
  QDate begun;
  QSet<QString> met;  // events of this year
  QStringList heard;  // since the last event

  void found();
  void workOneDay();
  void takeUp(const Event &);
  void letAColleagueWork();
  void takeDueSteps();
  bool isDue(const QString &step, QDate earliest, int usualDays);
  void happen(const QString &kind, const std::function<void()> &, bool mayBeRefused);
};

extern const QList<Event> rentalEvents, demoEvents, tripEvents, claimEvents, paymentEvents, tradeEvents,
    cardEvents;

Rows read(const QString &sql, const Parameters & = {});  // it knows the stored codes by their names
void set(RowSet &, int row, const Parameters &);
QString monthOf(const Row &);  // its user and service month

void startRental(Year &, qint64 user);
bool rentsAnything(Year &, qint64 user);
void planStart(Voucher &, qint64 period);
int addLent(Year &, Voucher &);
void openLine(Voucher &, int line);
void deliverRental(Year &, qint64 DEN_NO);
void deliverAgain(Year &, qint64 DEN_NO);  // nobody was there, and now its goods come
void sellAgain(Year &, qint64 DEN_NO);
void callOff(Year &, qint64 DEN_NO);  // before its delivery
void takeEndBack(RowSet &lines, int row);
void suspend(Year &, qint64 user);
QList<Step> typeFigures(qint64 units, Yen price, Yen cost);  // in a line's dialog
QList<Step> entered(const Decision &);                       // in its dialog, but for its last buttons
QMap<QDate, Away> staysOf(const Year &, qint64 user);
Decision correctionOfStay(Year &, qint64 user, Month);
bool wasNeverHome(const RentedMonth &);
bool hasLeftAgain(const RentedMonth &);            // after the return that was just typed
bool answer(Year &, std::optional<bool> &agreed);  // to what a suspension means
void noteDecision(Year &, qint64 user, const Decision &, bool agreed = false);
void noteNoEnd(Year &, Rented &, Month);  // it was taken back
Rate rateOf(const Row &line);
QString reasonFor(Decision::What);
void settle(Year &, qint64 user);       // what his unclaimed months are charged as
void checkServed(const Year &, Month);  // against its records, as they are confirmed
void noteCare(Year &, qint64 user);
void billElsewhere(Year &, qint64 user, bool salesToo);  // somebody else pays from now on
void checkCare(const Year &, Month);
void order(Year &, Voucher &, const Writing &, QList<Case> (*checks)(const Voucher &));
void decideOrder(Year &, qint64 DEN_NO);   // its entry, where each line is ordered
void notePromises(Year &, qint64 DEN_NO);  // its suppliers have just been asked
void answer(Year &, Voucher &);            // what it asks and tells while it is typed
void keep(Year &, Voucher &, const Writing &, QList<Case> (*checks)(const Voucher &));  // and order it later
void startVoucher(Voucher &, qint64 user);
int addProduct(Voucher &, const Row &product);
QHash<qint64, QStringList> misfitsOfTerms(const QString &records);  // M is the record
void correctMisfits(Year &, Month served);
void review(Year &, Month claimed);
void bookResultFiles(Year &, Month claimed);
void closeSuppliers(Year &, Month);
void askTheBank(Year &);  // on the eve of the day that a bill names
void bookDebits(Year &);

void checkTrips();  // after each event: of every open line, and of every day on which somebody drives
void checkSuppliers(Year &, const QStringList &told);  // of everything on order
void checkDoors(Year &);                               // and of every claim
RecordCorrection correctionOf(const Row &openCase);    // as 実績修正 opens it

// The equations that do not hold, each with both its sides. For the moment after a build.
QStringList imbalances(const Year &);

}  // namespace year
