// The sample firm, written area by area: each file holds its plain data first, the code that writes it second.
// All dates follow from one day, so that every counter and list has something to show whenever it is made.
#pragma once
#include <random>

#include "platform/database/database.h"
#include "platform/database/month.h"

namespace sample {

// The tests' firm has three months, and only the cases that are listed by name. With a whole year come former users
// and the ordinary business of every month.
struct Firm {
  QDate today;
  bool large = false;   // 5,000 users and five years
  int pastMonths = 12;  // confirmed and built since the program's first start
  Month month() const { return Month(today); }
  Month firstMonth() const { return month() - pastMonths; }
  bool hasYear() const { return !large && pastMonths >= 12; }
  int lastUser() const { return large ? 6000 : hasYear() ? lastNamedUser + 10 : lastNamedUser; }
  static constexpr int firstUser = 1001, lastNamedUser = 1060;
};

// In the order in which they are called. Each takes what those before it wrote from the database.
void addMasters(const Firm &);
void addProducts(const Firm &);
void addCustomers(const Firm &);
void addVouchers(const Firm &);
void markRenters(const Firm &);
void startProgram(const Firm &);  // on the 1st of the first month; what came before is taken over
void runMonths(const Firm &);
void addTargets(const Firm &);
void addActivity(const Firm &);
void cancelSale(const Firm &);  // of a closed month, by a red voucher
void addReports(const Firm &);
void correctReceivables(const Firm &);  // of the month built last, with its write-offs
void runPayables(const Firm &);
void addDailyWork(const Firm &);  // plans and daily reports; it reads the sales and the targets

// The steps of startProgram and runMonths
void addOpeningBalances();
void changeRentals(const Firm &, Month);  // ends and suspensions of that month; in the first also the earlier ones
void holdClaim(const Firm &, Month);      // between that month's confirmation and its build
void reviewClaims(const Firm &, Month claimed);        // on the 3rd of the month after it
void importResults(Month claimed);                     // the files of that review, on its day
void applyForWithdrawal(const Firm &, Month claimed);  // on the 28th, for a claim that the federation has paid
void correctClaims(const Firm &);
void paySales(const Firm &, Month);  // those that are due by its end; the card companies too
void payBills(const Firm &, Month claimed);
void payClaims(const Firm &, Month paid);
void correctPayment();
void writeOffRest(Month served);  // of one of its bills

void commit(const std::function<void(Transaction &)> &);
void on(QDate, const std::function<void(Transaction &)> &);  // the clock stays on that day

struct Table {
  QString name;
  QStringList columns;
  QList<QList<Value>> rows;
};
void put(Transaction &, const Table &);                             // in place of rows with the same key
void add(Transaction &, const QString &table, const Parameters &);  // one row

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
