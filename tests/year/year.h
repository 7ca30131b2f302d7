// A small firm that works for a year by the program's own rules, as one seed has it: docs/monthly-claim.md
#pragma once
#include <QMap>
#include <random>

#include "app/working_dates.h"
#include "platform/database/row_set.h"
#include "vouchers/codes.h"

struct Decision;
struct Voucher;
struct Writing;

namespace year {

// Amounts by what they are of, such as "1003 OWN". Nothing stands for 0.
struct Sums : QMap<QString, Yen> {
  void add(const QString &key, Yen);
  void add(qint64 owner, const QString &what, Yen amount) { add(QString::number(owner) + ' ' + what, amount); }
  Sums operator+(const Sums &) const;
};

// A rental line as the people know it. One of a temporary voucher has no voucher line, and goes by minus its user.
struct Rented {
  qint64 user = 0;
  Yen price = 0, cost = 0;
  Decimal taxOnTop = {};
  Month delivered = {};
  QDate suspended = {}, ended = {};
  QMap<Month, qint64> period = {};  // what each month is charged as

  bool runs() const { return !suspended.isValid() && !ended.isValid(); }
  Yen part(Yen ofFullMonth, Month) const;
};

// What has happened, noted beside the program and never read from its books.
struct Notebook {
  QMap<qint64, Rented> rented;
  QMap<qint64, QDate> lastDecision;  // by user
  QMap<Month, Yen> federationPays;   // by claim month
  Sums opening, received, sold, writtenOff, bought, paidOut;
  Sums balanceByHand, billByHand;
};

class Year {
public:
  explicit Year(int seed);

  void work();           // throws at the first thing that is wrong
  QStringList story;     // a line for each event
  static Sums happened;  // events by their kind, in all years so far
  Notebook noted;
  QList<qint64> users;

  int roll(int from, int to) { return from + int(dice() % uint(to - from + 1)); }
  bool oneIn(int n) { return roll(1, n) == 1; }
  template <class T>
  T oneOf(const QList<T> &all) {
    if (all.isEmpty()) throw NothingToDo();
    return all[roll(0, int(all.size()) - 1)];
  }
  Row any(const QString &sql, const Parameters & = {});  // one of its rows; they must be in an order
  QDate lately();                                        // now and then a day that is closed
  void need(bool chance) const {
    if (!chance) throw NothingToDo();
  }
  template <class... T>
  void say(const T &...words) {
    ((story.last() += ' ' + display(Value(words))), ...);
  }

  // Now and then it fails half way or at its very end, and is tried again with what is in memory, as on a screen.
  void save(const std::function<void(Transaction &)> &);

private:
  struct NothingToDo {};
  std::mt19937 dice;
  QMap<QString, QDate> dueOn;

  void found();
  void workOneDay();
  void takeDueSteps();
  bool isDue(const QString &step, QDate earliest, int usualDays);
  void happen(const QString &kind, const std::function<void()> &, bool mayBeRefused);
};

struct Event {
  QString kind;
  int timesAYear;
  void (*happen)(Year &);
};
extern const QList<Event> rentalEvents, claimEvents, paymentEvents, tradeEvents;

Rows read(const QString &sql, const Parameters & = {});  // it knows the stored codes by their names
void set(RowSet &, int row, const Parameters &);

void startRental(Year &, qint64 user);
void noteDecision(Year &, qint64 user, const Decision &);
void order(Year &, Voucher &, const Writing &);
void startVoucher(Voucher &, qint64 user);
int addProduct(Voucher &, const Row &product);
void review(Year &, Month claimed);
void closeSuppliers(Year &, Month);

// The equations that do not hold, each with both its sides. For the moment after a build.
QStringList imbalances(const Year &);

}  // namespace year
