// A line that is to be fetched has a pickup request of three records: its
// pickup (HIKIAGE_DATA), its row in the schedule of trips (HAISOU_YOTEI), and
// one visit a day in its staff member's schedule. They follow the stored line.
//
// Whoever changes a line's end or pickup day calls requestPickups in the same save: it alone keeps the three
// in step with the line.
#pragma once
#include "activity/codes.h"
#include "platform/database/row_set.h"

struct PickupOrigin {  // what a rental's new visit leads back to; a demo's leads to its voucher
  ScheduleSource::Code source = ScheduleSource::RunningRental;
  qint64 number = 0;  // of the service record that is corrected; else the line's voucher
};

// A supplier who was asked to fetch his goods comes then unless somebody calls him: whom to tell,
// before the pickup goes to another day or hour, or to none. Empty where the firm fetches them, or where he
// has come.
QString fetcherToTell(const Row &line, QDate before, QDate now, const QString &newHour = {});
// The same for changed lines of one user, before their pickups follow them
QString fetchersToTell(Transaction &, const QList<Row> &lines, const QString &id = "NO_ID");

// Until a demo was delivered, its supplier has the day from his order sheet: read what was ordered so before
// a save that may move its end, and have him called afterwards.
Rows orderedToFetch(Transaction &, const QList<qint64> &users);
void tellWhoFetches(Transaction &, const Rows &ordered);

// He had been told that he needn't come, and is to fetch these lines after all.
void askFetchersAgain(Transaction &, const QList<Row> &lines);

// 引上時間 of goods that stay at his home though their rental ends: he has bought them, or his wife rents
// them
inline const QString notFetched = "引上なし";
bool staysThere(const Row &line);
void askNobody(RowSet &lines, int line);  // to fetch it, from nowhere

// When and where a line is fetched
extern const QStringList pickupColumns;
void fetchAtHome(RowSet &lines, int line, const Row &card);  // unless it stays there, or has an address

// After these lines (NO_ID) were written, by a save that holds their vouchers. A line is fetched on its
// HIKIAGE_DAY, a rental's once it has ended; the others lose their open request. A pickup that was completed
// stays so.
void requestPickups(Transaction &, const QList<qint64> &lines, const PickupOrigin & = {});
