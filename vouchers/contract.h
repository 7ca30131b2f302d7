// What a month of a rental costs by the contract that each user signs (article 3, rental/delivery/terms.cpp).
// The contract proposes, and what a person has chosen otherwise stands.
#pragma once
#include "codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

// In full for a start by the 15th, half from the 16th on; half for an end by the 15th, in full from the 16th
// on; in full where both lie in that month.
inline Period::Code periodByContract(QDate start, QDate end, Month month) {
  const bool starts = Month(start) == month, ends = Month(end) == month;
  const bool isHalf = starts ? start.day() > 15 && !ends : ends && end.day() <= 15;
  return isHalf ? Period::Half : Period::Full;
}

// The month in which it starts
inline Period::Code firstPeriod(QDate start) { return periodByContract(start, {}, Month(start)); }

// What was the contract's goes with the days.
inline qint64 followContract(qint64 period, Period::Code before, Period::Code now) {
  return period == before ? qint64(now) : period;
}

// What the voucher's period is for a line that starts on a day of its own
Value periodOfLine(const Row &header, QDate start);
bool chargeFromStart(
    RowSet &lines, int row, const Row &header, QDate start);  // true when that is another now
QString periodIs(Month, qint64 period);                       // for whoever has moved it
QString periodIs(const Row &line, QDate start);               // the same of one line
