// What people type as a day is one of two kinds, and is declared as one of them wherever it is typed.
#pragma once
#include "codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

struct DayWindow {  // the days that a column takes. An empty one passes, as the save asks for it.
  QString column;
  QDate from, to;  // without one there is no limit
  QString tooEarly, tooLate;
  // What was planned is judged when it is typed and when its step is ordered: once
  // past, it stops no later save. What happened is judged by every save.
  bool happened = false;
  QString missing = {};  // where no save asks

  QList<Case> refusals(const Value &day) const;
  DayWindow notBefore(QDate, const QString &tooEarly) const;
  DayWindow notAfter(QDate, const QString &tooLate) const;
  DayWindow needed(const QString &missing) const;
};
void limitDay(RowSet &, const DayWindow &);

DayWindow plannedDay(const QString &column, QDate from = (Month::current() - 1).first());  // within a year
// Something happened on it: never in the future. Only sales and
// renovations are completed up to three days ahead.
DayWindow actualDay(const QString &column, qint64 KENMEI_F = Business::Rental);
// The same, and books follow from it: never in a closed month.
DayWindow bookedDay(const QString &column, const QString &closed, qint64 KENMEI_F = Business::Rental);
