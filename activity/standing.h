// Where each staff member stands in a month and its term: provisional sales, orders and targets. Every screen
// that shows such figures takes them from here, so no two disagree.
//
// Until a month is confirmed, its rentals are the running lines (RENTARU_JISSEKI); from then on they are its
// records, as the build would book them today (the view RENTARU_TEISEI). Every other figure on the monitor
// and the dashboard is summed from the query of the list behind it, so a new figure starts with its list.
#pragma once
#include "app/codes.h"
#include "platform/database/database.h"
#include "platform/database/month.h"

QDate termStart(Month);                  // the business year begins on 1 April
Value achievement(Yen part, Yen whole);  // whole per cent; none unless both are above 0

struct Figure {
  Yen sales = 0, profit = 0;

  Figure operator+(Figure o) const { return {sales + o.sales, profit + o.profit}; }
  Figure &operator+=(Figure o) { return *this = *this + o; }
  bool operator==(const Figure &) const = default;
};

struct ByBusiness {
  Figure rental = {}, sale = {}, renovation = {}, writeOff = {}, total = {};

  static constexpr qint64 All = 0;
  Figure of(qint64 KENMEI_F) const;  // the total for All
  void add(qint64 KENMEI_F, Figure);
  ByBusiness &operator+=(const ByBusiness &);
};

ByBusiness targetsIn(const Row &);  // of MOKUHIXYOU_SYAIN

inline const QString noStaff = "担当なし";  // what belongs to nobody stands under the code 0

struct Standing {
  qint64 staff = 0;
  QString name = {};
  ByBusiness month = {}, target = {};     // from the 1st; rentals count with their whole month
  ByBusiness term = {}, termTarget = {};  // from April up to and including the month
  ByBusiness due = {};                    // orders to be completed by the month's end
  Figure backlog = {};                    // all open orders

  // What the orders that are due make of the month. "裏付率" is achievement(backed().sales,
  // target.total.sales).
  Figure backed(qint64 KENMEI_F = ByBusiness::All) const { return month.of(KENMEI_F) + due.of(KENMEI_F); }
};

// SQL: all orders that have made no sale up to :DAY. What was completed ahead of its day makes one on that
// day; a rental belongs to its month at once.
extern const QString openOrders;

// SQL: those of them that make sales up to :LAST, with these columns and what they make until then. A rental
// makes none before the month from which it is charged, nor do goods before they come.
QString ordersDue(const QString &columns);

// In the month of that day, with what was sold up to it. Orders and running rentals are taken as they stand
// now; a month that is built has its booked rentals.
QList<Standing> standings(Transaction &, QDate day);  // of all staff, those who left too, then nobody's
Standing standingOf(Transaction &, qint64 staff, QDate day);
Standing totalOf(const QList<Standing> &);

// The same, in a transaction of their own.
QList<Standing> standings(QDate day = Clock::today());
Standing standingOf(qint64 staff);
