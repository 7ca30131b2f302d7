// All rentals of a user are suspended, resumed or ended: what that makes of the card and of each line.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"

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
// The service days of its month once it is taken. `before` is a line that tells how all stood: RENTARU_NISUU,
// the days counted until then, the last stay and end, and what was delivered during that stay (NOUHIN_DAY).
// Who is away from the 6th to the 11th has 24 of thirty.
qint64 serviceDays(const Row &before, Decision::What, QDate);
// The day on which the last line ended. None while one runs, or where all were away by then.
QDate endOfAll(const RowSet &lines);
qint64 daysMoved(QDate endOfAll, QDate movedTo, Month);  // what they gain when a single line changes that day

Decision decisionTaken(Decision::What);  // as one of the six dialogs has left it in the data module

// It has ended by itself before that day, and keeps its
// end, its pickup and its charge. Ask before markCard().
bool hasLeftBefore(const Decision &, const Row &line, const Row &card);

void markCard(Record &card, const Decision &);
// Whether he was suspended or resumed in a later month, of which only the day that it followed is corrected,
// has ended all since, or rents on after that end. Ask before marking the card by a month that is over.
bool changedSince(Transaction &, Record &card, const Decision &);
// Of a voucher or a service record. The line is not charged again.
void markState(RowSet &lines, int row, const Decision &);
void markPeriod(RowSet &lines, int row, const Decision &);

void runOnInFull(RowSet &lines, int row, qint64 HOKEN_RITU);  // a voucher line, in the current month
// The state of each line in that month: KUBUN, DAY2, HIYOU.
QList<Row> lineWords(const QList<Row> &lines, QDate (*start)(const Row &), Month);

// For a correction of a month that is over: the card, the voucher lines that
// ran on that day, and their pickups. The lines keep the period of the month
// that has begun since; those that are resumed run on as a full month.
// Where they were suspended or resumed in a later month, that stands.
void recordDecision(Transaction &, qint64 HON_CODE, const Decision &, const PickupOrigin & = {});

// An end was taken back: a card that says that all has ended follows the lines that run again.
void rentAgain(Record &card, const RowSet &lines);
