// When somebody drives to a customer. From the order on, each line that is delivered or built has a trip of
// its own (HAISOU_YOTEI), and only these calls set its day. Everything else follows the trips: the days of
// the lines and the header, the arrival of what is ordered for them, a rental's start, a demo's end, and the
// visits in the staff's schedule.
//
//   planned by planTrips → moved by moveTrips, or by a day typed on its voucher → made: deliveredOn
//
// So a save hands on only what a person has changed: typedDay tells whether the header's day was typed,
// goWithHeader gives lines the header's new value where they had the old one. A trip notes for which days
// its visits were planned: planVisits changes them only where these have changed.
//
// A line is rented from its delivery, or later where that was agreed (KAISI_YAKUSOKU_DAY). So its start goes
// wherever the delivery goes, and back; KAISI_YOTEI_DAY is the last that was planned for another month. The
// header has the first of its lines.
#pragma once
#include "platform/database/database.h"

// After the voucher was written. New lines go on its day, what was taken off needs no trip. A day that was
// typed on the voucher is that of its next delivery: what is due first, or earlier, goes then; what comes
// later keeps its day, and so do the lines that came as planned.
void planTrips(Transaction &, const Value &DEN_NO, QDate typed = {}, const QList<qint64> &came = {});
// SQL: on which day the trip Y of the line S goes, with goingCodes. Whoever found nobody says in his daily
// report when he comes again: then. The planned day stays, so a report that is corrected or deleted needs no
// more, until a person moves the trip or completes the delivery.
extern const QString goesOn;
extern const Parameters goingCodes;
QMap<qint64, QDate> comingAgain(Transaction &, const Value &DEN_NO);  // by their lines
// Also once a report has used up that visit, until the delivery is completed
QMap<qint64, QDate> comingOrCameAgain(Transaction &, const Value &DEN_NO);
void lendFromNextVisit(Transaction &, const Value &DEN_NO);  // a demo, once that has changed
// SQL: when the open works M begin and end by that, with goingCodes. They take as long as was planned.
extern const QString worksBegin, worksEnd;
// To another day, or to that on which it was made
void moveTrips(Transaction &, const Value &DEN_NO, const QList<qint64> &lines, QDate);
// All has come: as planned, on the typed day, or when somebody came again, as its line tells by then. What
// was to come later came on the day of the completion.
void deliveredOn(Transaction &, const Value &DEN_NO, QDate, QDate typed = {}, const QList<qint64> &came = {});
