// The end of a pickup: its papers are issued, the goods are fetched, and somebody records it.
#pragma once
#include "platform/database/database.h"
#include "vouchers/codes.h"

void markPickupNotes(Transaction &, const QList<qint64> &lines);  // as issued; lines by their NO_ID

// Their HIKIAGE_DAY as it was, where they are fetched
Rows withPickupDays(Rows lines, const QString &id = "NO_ID");

// Neither planned nor done. A demo is there from its delivery, a rental's line from its start.
void refuseBeforeItCame(const Row &line, QDate fetched);

qint64 daysLate(QDate planned, QDate day);  // 0 on the planned day and before it

struct Fetched {
  QDate day, recorded;
  QString checkedBy;
  qint64 checkedByCode;
};
// The pickup (NO_ID) and its trip. It is late by the day that its line
// has now. False when a colleague has completed or withdrawn it.
bool completePickup(Transaction &, qint64 pickup, const Fetched &);

// The goods of a rental stay with its user, though it has ended for good: a new voucher rents them on.
// Refuses while the end itself can be taken back. False when a colleague has completed or withdrawn it.
bool callOffPickup(Transaction &, qint64 pickup);
void refuseToKeepGoods(const Row &line);

// A user's pickups that are done, though their lines are now to be fetched on a later day: only a person
// knows whether the goods are still there.
Rows doubtfulPickups(Transaction &, const Value &HON_CODE, Stage::Code,
    const std::function<QDate(const Value &line)> &plannedFor);
// They are, and requestPickups then moves their pickups as if nobody had completed them.
void reopenPickups(Transaction &, const QList<qint64> &lines);
void takePickupBack(Transaction &, qint64 line);  // it was recorded or called off by mistake, and waits again
