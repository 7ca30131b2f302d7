// When a user was away from home: HON_KYUSI. His card, his lines and his months' days only show it.
//
//   at home ── leave → away ── comeBack → at home; what leaving means where he is away already: meaningOf
//
// When a line began and ended the line itself says. Whatever moves a start, an end or a stay asks for
// showLife. A decision speaks of its own month, so one that becomes known late leaves alone what was
// decided since. Half a month, or none, holds for the month that it was chosen for.
#pragma once
#include <set>

#include "platform/database/month.h"
#include "platform/database/row_set.h"

struct Stay {
  QDate left, back = {};  // without the second he is still away
  QString reason = {};
  qint64 reasonCode = 0;
  bool isSupposed = false;          // nobody noted that return: he left again, so he was home in between
  QMap<Month, qint64> agreed = {};  // what the month in which he left is charged as, and that of his return
  std::set<QDate> anew = {};        // when all was suspended once more, with what had come by then

  bool isOver() const { return back.isValid(); }
  bool covers(QDate day) const { return left <= day && !(isOver() && back < day); }
};
using Stays = QList<Stay>;  // in their order

// What a suspension says beside the stays that are known
enum class Leaving {
  AsItsDayTells,  // within a stay it corrects its first day; after it he has left again
  Again,          // within it, too: nobody has noted yet that he was back
  LastsOn,        // the stay in which it lies: only its reason is another, as he was moved
  DayWasWrong,    // of the next stay, which began then
  NeverBack       // from the stay before
};
using Asks = std::function<bool(const QString &question, const QString &yes, const QString &no)>;
// Asks only where its day and reason don't tell, and two meanings make different bills.
Leaving meaningOf(const Stay &begun, const Stays &, Month of, const Asks &);
// He is back on that day, and a later month knows another return from the same stay.
bool hasLeftAgain(QDate back, const Stays &, Month of, const Asks &);

// Each speaks `of` its own month: what is known of later ones stands. Who is back on the day on which he left
// was never away.
void leave(Stays &, const Stay &begun, Month of, Leaving = {});
void comeBack(Stays &, QDate);
bool canComeBack(const Stays &, QDate, Month of);
bool isAway(const Stays &);   // now, as far as anybody knows
QDate leftOn(const Stays &);  // since when he is, or was, last away without a break
QDate changedSince(const Stays &before, const Stays &now);  // the first day of which they tell otherwise
bool areThroughout(const Stays &, Month);                   // away on each of its days
Stays knownBy(const Stays &, Month);                        // as that month's record has to show them

Stays staysOf(Transaction &, qint64 HON_CODE);
Stays staysOf(qint64 HON_CODE);
void store(Transaction &, qint64 HON_CODE, const Stays &);

// On how many days of a month he had anything. Neither the day on which he leaves counts, nor that on which
// he is back, nor that on which a line ends. What comes meanwhile counts until all is suspended anew.
qint64 daysServed(const QList<Row> &lines, const Stays &, Month);
// As the month tells them: more or less by what the office has typed. Where nothing is charged
// there are none; else there is one at least, also where all has ended on the 1st, as a claim needs it.
qint64 daysOfMonth(const QList<Row> &lines, const Stays &, Month, qint64 typed);
qint64 typedDays(const QList<Row> &lines, const Stays &, Month, qint64 days);  // what they differ by
bool isAwayAll(const Row &line, const Stays &, Month);  // nothing of it is charged then
bool isShownAway(const Row &line, Month);               // since before it, and not back: as its columns show
// Since when the goods are at his home. A delivery that is completed after its month was confirmed is only
// charged from the next one on; whoever completes it says when it came.
QDate cameOn(const Row &line);
qint64 daysOfLine(const Row &line, const Stays &, Month);  // its own, however long he has the others
Stays staysOf(const Row &line, Stays);                     // without those that it is no part of
// As that month was agreed for the last of these stays that speaks of it; 0 where none does.
qint64 periodByStay(const Stays &, Month);

std::optional<Row> lastEnd(const QList<Row> &lines);  // its line; none while one runs on

// These alone write STOP, STOP_F, NYUIN_DAY and TAIIN_DAY of lines, and the last stay on a card or a record.
// A card also tells whether he rents.
void showStays(RowSet &lines, const Stays &);
void showLastStay(Record &cardOrRecord, const Stays &, const RowSet &lines);
void showNoStay(Record &cardOrRecord);  // after the only one was taken back
// He is suspended while anything that he rents is. What came during his stay can be followed by more.
qint64 stateOf(const Record &cardOrRecord, const Stays &, const RowSet &lines);

// HON_RENTARU_DAY: a month's days, and how far the office has typed them.
void loadDays(Transaction &, Record &days, qint64 HON_CODE, Month);

// Lines, card and days follow, before the commit. `store` asks for it by itself, and whoever moves a line's
// start or end does.
void showLife(Transaction &, qint64 HON_CODE);
