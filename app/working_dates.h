// The control row of the monthly cycle: where the month stands, and what that forbids everybody else.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

// A screen asks read() while the person types. Its save asks again, first of all in its transaction:
//   Cycle::locked(t).refuseClosed(paid, "…", "NYUKIN_DAY2");
// From then on no run can start before the commit, and one that was under way has ended.
struct Cycle : Row {
  static Cycle read();
  static Cycle locked(Transaction &);

  Month serviceMonth() const {
    return Month(day("M_DAY"));
  }  // the next to be built; also the last claim month built
  Month claimMonth() const { return serviceMonth() + 1; }  // in progress
  Month month(const QString &name) const;                  // "SINSA" for SINSA_NEN and SINSA_TUKI
  bool done(const QString &step) const;                    // by its flag, such as "CSV_F"
  bool confirmed() const {
    return done("ZEN_KAKU_F") && !done("SIME_F");
  }  // the service month, and not built yet
  Month lastConfirmed() const { return confirmed() ? serviceMonth() : serviceMonth() - 1; }
  Month openMonth() const;  // the first that is not confirmed: rentals begin in it, or later

  // Bills and receivables have been built up to and including this day. No payment and no completion gets
  // such a day, and what has one is changed only by red and black.
  QDate closedUntil() const { return day("SIMEDAY"); }
  QDate firstOpenDay() const { return closedUntil().addDays(1); }
  bool isClosed(QDate day) const { return day.isValid() && day <= closedUntil(); }
  void refuseClosed(QDate, const QString &message, const QString &column = {}) const;

  // The day that red, black and temporary records get: today, but never after the service month's end.
  QDate correctionDay() const { return qMin(Clock::today(), serviceMonth().last()); }

  void requireLastMonthConfirmed() const;               // before running rentals are changed
  void requireNoBuildSince(const Cycle &opened) const;  // before service records are saved
};

QDate closingDay(qint64 SIME_DAY, Month);           // a supplier's
QDate latestClosing(qint64 SIME_DAY, QDate today);  // in the month before: his first closing follows it

void setUpWorkingDates(Transaction &, QDate today);  // only once in a database's life
