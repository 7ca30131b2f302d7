// A calendar month, as claims, closings and rentals count it.
#pragma once
#include <QDate>
#include <compare>

#include "platform/clock.h"

struct Month {
  int year = 0, month = 0;

  Month() = default;
  Month(int year, int month) : year(year), month(month) {}
  explicit Month(QDate day) : year(day.year()), month(day.month()) {}
  static Month current() { return Month(Clock::today()); }

  QDate first() const { return QDate(year, month, 1); }
  QDate last() const { return first().addMonths(1).addDays(-1); }
  int days() const { return first().daysInMonth(); }
  Month operator+(int months) const { return Month(first().addMonths(months)); }
  Month operator-(int months) const { return *this + -months; }
  QString text() const { return QString("%1年%2月").arg(year).arg(month); }

  auto operator<=>(const Month &) const = default;
};

// With this day itself; 0 without a day.
inline qint64 daysLeftInMonth(QDate day) { return day.isValid() ? day.daysInMonth() - day.day() + 1 : 0; }
