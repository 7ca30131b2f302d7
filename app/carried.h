// Columns whose values travel through the data module.
#pragma once
#include "doors.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

struct Carried {
  QString column;
  std::variant<qint64 *, QString *, QDate *, Decimal *> variable;  // &dmdata.dm…
};

void hand(const Row &from, const QList<Carried> &);  // columns into variables
void take(
    RowSet &into, int row, const QList<Carried> &);  // variables into columns, through their checks and rules
void take(RowSet &into, int row, const Row &line, const QStringList &columns);  // a missing number is 0
void clear(const QList<Carried> &);                                             // the variables
Kept kept(const QList<Carried> &);  // for a door that takes or gives them all

void handMonth(Month);             // its first and last day, its year and its number
inline void focusMonth(Month m) {  // of claims, plans or prospects
  dmdata.dmM_NEN = m.year;
  dmdata.dmM_TUKI = m.month;
}
inline Month monthInFocus() { return Month(dmdata.dmM_NEN, dmdata.dmM_TUKI); }

// What a picker does with the chosen row.
std::function<void(const Row &)> handing(const QList<Carried> &);
