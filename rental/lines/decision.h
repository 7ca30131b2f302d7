// All rentals of a user are suspended, resumed or ended: what that makes of the card and of each line.
#pragma once
#include "customers/terms.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "stays.h"

struct Decision {
  enum What { Suspend, Resume, End } what;
  QDate day;
  qint64 period = Period::Full;  // what its month is charged as
  qint64 days = 0;               // rented in that month
  QString reason = {};
  qint64 reasonCode = 0;
  QDate pickupDay = {};
  QString pickupTime = {};
  Parameters pickupAddress = {};  // by the line's columns; without one it is the user's own
  Leaving leaving = {};           // a suspension
  bool isOver = false;            // he is home again, and nobody has typed since when
  bool leftAgain = false;         // after this return, until the one that is known: nobody has typed when
  Month of = Month(day);          // whose screen or record says it; the stay may be older
  bool neverHome = false;         // all that month, by the answer: what he has left is then charged nothing
  QList<qint64> goOn = {};        // rentals that an end leaves alone
  bool repeatsStay = false;       // an end's period is that of his stay, and leaves what that leaves out
  qint64 periodOfStay() const { return neverHome ? qint64(Period::NoCharge) : period; }
};

Decision decisionTaken(Decision::What, const Row &line);     // as one of the six dialogs has left its line
void take(Stays &, const Decision &);                        // an end is none of theirs
Stays decided(const Stays &known, const QList<Decision> &);  // by all that one save says
void storeStays(Transaction &, qint64 HON_CODE, const QList<Decision> &);

// A decision of that day leaves its end, its pickup and its charge alone: it had ended by itself before, or
// in a month that is over it began only afterwards.
bool isApart(QDate day, const Row &line, QDate endOfAll);
QDate endOfAll(const Record &cardOrRecord);  // when he ended all, and rents nothing since

void endRentals(Record &cardOrRecord, const Decision &);
QString endReasonCode(const Record &cardOrRecord);       // its column
void markEnd(RowSet &lines, int row, const Decision &);  // of a voucher or a service record
void showPeriod(RowSet &lines, int row, qint64 period);
QString notSuspended(
    const RowSet &lines, const Stays &);  // what a suspension leaves out, for whoever decides

inline const Choices chargedPeriods{
    {Period::Full, "全月"}, {Period::Half, "半月"}, {Period::NoCharge, "なし"}};
inline const QString stillByDay = "日割の金額のままです。1ヶ月分を請求する場合は、「通常」を押してください。";
inline const ColumnMap chargedByTheMonth{{"STANI", "STANI"}, {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"},
    {"RENTARU_NISUU", "RENTARU_NISUU"}, {"HIWARI_F", "HIWARI_F"}, {"HIWARI_DAY", "HIWARI_DAY"}};
// What a line is charged as in a month: the least that was agreed for it alone
// (KOBETU_KIKAN_F), with its end (SYURIXYOU_KIKAN_F), or for the last stay for which it was there. So it
// doesn't matter what was typed first, and what is taken back leaves the others. Figures by the day are never
// halved. Where somebody has charged it more although less was agreed, that is stored below zero, and stands.
qint64 agreedPeriod(const Row &line, const Stays &, Month);
qint64 ownPeriod(const Row &line);  // what was agreed for it alone, in the month of its end
void chargeAs(RowSet &lines, int row, qint64 period, qint64 HOKEN_RITU);

// The state of each line in that month: KUBUN, DAY2, HIYOU.
QList<Row> lineWords(const QList<Row> &lines, QDate (*start)(const Row &), Month);

// What a person says of stays and ends, in whichever record of a month that is over: all that he has typed
// there at once. What was decided for a later month stands. The month that is open is charged by it.
void recordDecisions(Transaction &, qint64 HON_CODE, const QList<Decision> &, const PickupOrigin & = {});
// The same for one line of that month's record, which has ended or after all has not. Of an end only what was
// changed there reaches the voucher line, which may have another pickup since. One that goes on costs
// what it did there, by today's terms; `was` are those of the month.
void recordEnd(Transaction &, const Edited &line, Month, const Terms &was, const PickupOrigin &);
Edited runningOn(const Row &ended);  // the same line without its end
// Its start was corrected in that record: it is the rental's, its voucher's and the card's.
void recordStart(Transaction &, const Edited &line);

// A discount ends with the last goods, and goes on with them unless their month is over by then. Gives the
// lines that this has changed.
QList<int> endDiscounts(RowSet &lines, const Stays &, Month, qint64 HOKEN_RITU);

// The delivery of this voucher was completed after its user had ended all: its lines end as the others did.
void endWithOthers(Transaction &, const Row &voucher);
// Last: also what was agreed for all while it was not known here holds for its lines.
void chargeWithOthers(Transaction &, const Row &voucher);

// An inspection is in force while he rents something that it is for on the day of its visit, which may have
// been put off. The others are retired, and come back with his rentals. One that falls into a stay in
// hospital stays due.
void followInspections(Transaction &, const Value &HON_CODE);
inline QDate inspectedSince() { return Clock::today().addMonths(-6); }  // what is overdue longer was given up
