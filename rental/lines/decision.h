// All rentals of a user are suspended, resumed or ended: what that makes of the card and of each line.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "stays.h"

struct Decision {
  enum What { Suspend, Resume, End } what;
  QDate day;
  qint64 period = Period::Full;  // what its month is charged as
  QString periodText = "全月";
  qint64 days = 0;  // rented in that month
  QString reason = {};
  qint64 reasonCode = 0;
  QDate pickupDay = {};
  QString pickupTime = {};
  Parameters pickupAddress = {};  // by the line's columns; without one it is the user's own
};
// What the month's figure becomes by it. It may have been typed: only what the decision changes is added or
// taken off.
qint64 daysAfter(
    qint64 figure, const QList<Row> &lines, const Stays &, QDate endOfAll, Decision::What, QDate);
void take(Stays &, const Decision &);

Decision decisionTaken(Decision::What);  // as one of the six dialogs has left it in the data module

// It has ended by itself before that day, and keeps its end, its pickup and its charge.
bool hasLeftBefore(QDate day, const Row &line, QDate endOfAll);
QDate endOfAll(const Row &card);  // when he ended all, and rents nothing since

void endCard(Record &card, const Decision &);
void markEnd(RowSet &lines, int row, const Decision &);  // of a voucher or a service record
void markPeriod(RowSet &lines, int row, const Decision &);

// A voucher line is charged again, for the month as that was decided for all.
void runOn(Transaction &, RowSet &lines, int row, Month, qint64 HOKEN_RITU);
// The state of each line in that month: KUBUN, DAY2, HIYOU.
QList<Row> lineWords(const QList<Row> &lines, QDate (*start)(const Row &), Month);

// For a correction of a month that is over. What was decided for a later one stands.
void recordDecision(Transaction &, qint64 HON_CODE, const Decision &, const PickupOrigin & = {});

// An inspection is in force while he rents something on its day. The others are retired, and come back with
// his rentals.
void followInspections(Transaction &, const Value &HON_CODE);
inline QDate inspectedSince() { return Clock::today().addMonths(-6); }  // what is overdue longer was given up

// An end was taken back: a card that says that all has ended follows the lines that run again.
void rentAgain(Record &card, const RowSet &lines);
