// The sample firm, written area by area: each file holds its plain data
// first, the code that writes it second. All dates follow from one day, so
// that every counter and list has something to show whenever it is made.
//
// A diary (at) notes what happens on which day, and the firm then lives through it by the program's own
// rules: cards, vouchers, orders, deliveries, suspensions and ends, the months' runs, reviews and payments.
// What no build depends on follows afterwards, each under the clock of its day: targets, mails, the
// suppliers' closings, plans and daily reports. Masters, offices and care managers are plain rows, and so is
// what stands for the time before the first start. Whichever day it is made for, the federation's notice and
// payment of that month are left to do.
#pragma once
#include <random>

#include "platform/database/database.h"
#include "platform/database/month.h"

namespace sample {

// The tests' firm has three months, and only the cases that are listed by name. With a whole year come former
// users and the ordinary business of every month.
struct Firm {
  QDate today;
  bool large = false;   // five years, 5,000 users, and 2,000 who have left in the last two
  int pastMonths = 12;  // confirmed and built since the program's first start
  Month month() const { return Month(today); }
  Month firstMonth() const { return month() - pastMonths; }
  bool hasYear() const { return !large && pastMonths >= 12; }
  int lastStaying() const { return large ? 6000 : lastNamedUser; }
  int lastUser() const { return lastStaying() + (large ? 2000 : hasYear() ? 10 : 0); }
  static constexpr int firstUser = 1001, lastNamedUser = 1060;
};

void addMasters(const Firm &);
void addProducts(const Firm &);
void addOffices();

// What reaches the books is noted in a diary, and then happens day by day: on one day, in the order in which
// it was noted. What happens may note what follows from it. A day after today never comes.
void at(QDate, std::function<void()>);
void liveUntil(QDate today);

void noteMonths(const Firm &);  // first: a month is confirmed before anything else is done on the 1st
void noteRentals(const Firm &);
void noteSales(const Firm &);
void noteDemos(const Firm &);

// Afterwards, in this order: what is done in the running month, and what no build and no bill depends on.
void correctClaims(const Firm &);
void addTargets(const Firm &);
void addActivity(const Firm &);
void addReports(const Firm &);
void correctReceivables(const Firm &);  // of the month built last, with its write-offs
void runPayables(const Firm &);
void addDailyWork(const Firm &);  // plans and daily reports; it reads the sales and the targets

// The steps of a day, which find the clock on it
Row welcome(const Firm &, qint64 HON_CODE);  // the user's card; he is registered when he first has business
int careLevelOf(int HON_CODE);
void addOpeningBalances(const Firm &);
void holdClaim(const Firm &, Month);  // between that month's confirmation and its build
void reviewClaims(const Firm &, Month claimed);
void importResults(Month claimed);                          // the files of that review
void applyForWithdrawal(const Firm &, Month claimed);       // for a claim that the federation has paid
void awaitPayment(const Firm &, qint64 DEN_NO, QDate due);  // of a sale or a renovation
void awaitBills(const Firm &, Month claimed);
void awaitFederation(Month paid);
void correctPayment();
void writeOffRest(Month served);  // of one of its bills

constexpr qint64 clerk = 5;  // of the office

class As {  // while it lives, this staff member is signed in
public:
  explicit As(qint64 staff);
  ~As();

private:
  const QString before;
  const qint64 codeBefore;
};

void commit(const std::function<void(Transaction &)> &);
void on(QDate, const std::function<void(Transaction &)> &);  // the clock stays on that day

struct Table {
  QString name;
  QStringList columns;
  QList<QList<Value>> rows;
};
void put(Transaction &, const Table &);  // in place of rows with the same key

// The same luck every time. Each user has dice of their own: one more user changes nobody else. Never roll
// twice among the arguments of one call: compilers differ in their order.
struct Dice {
  std::mt19937 numbers;
  explicit Dice(qint64 seed) : numbers(uint(seed)) {}
  int roll(int from, int to) { return from + int(numbers() % uint(to - from + 1)); }
  template <class List>
  auto &one(const List &list) {
    return list[roll(0, int(std::size(list)) - 1)];
  }
};

}  // namespace sample
