// When a user was away. His card, his lines and his months' days only show it.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

struct Stay {
  QDate left, back = {};  // without the second he is still away
  QString reason = {};
  qint64 reasonCode = 0;
  bool covers(QDate day) const { return left <= day && !(back.isValid() && back < day); }
};
using Stays = QList<Stay>;

// Handed to the dialogs. (Belongs into the data module, with their doors.)
inline std::function<qint64(QDate)>
    daysIf;                    // the month's days, should all be suspended, resumed or ended that day
inline qint64 stayPeriod = 0;  // what the month is charged as by its last stay

// Each speaks of its own month: what is known of later ones stands.
void leave(Stays &, const Stay &);
void comeBack(Stays &, QDate);

Stays staysOf(Transaction &, qint64 HON_CODE);
Stays staysOf(qint64 HON_CODE);
void store(Transaction &, qint64 HON_CODE, const Stays &);

// On how many days of a month he had anything. Neither the day on which he leaves counts, nor that on which
// he is back, nor that on which a line ends. A line that came while he was away is not part of that stay.
qint64 daysServed(const QList<Row> &lines, const Stays &, Month);
bool isAwayAll(const Row &line, const Stays &, Month);  // nothing of it is charged then

// These alone write STOP, STOP_F, NYUIN_DAY and TAIIN_DAY of lines, and the last stay on a card or a month's
// record.
void showStays(RowSet &lines, const Stays &);
void showLastStay(Record &, const Stays &, const RowSet &lines);
Stays asOf(const Stays &, Month);  // as its record has to show them

// After any save that changed his stays, or a line's start or end: card, lines and days follow.
void showLife(Transaction &, qint64 HON_CODE);
