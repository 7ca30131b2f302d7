// Goods that end while others of their service come. What somebody has said of the month in which the former
// end stands where he said it of: on their line, that only the new ones are charged (KOUKAN_F), and on a new
// one, for which month it is free (KOUKAN_DAY). Who costs nothing follows from it and from all that the user
// rents, each time a month is charged: where something ends, moves or never comes, nothing has to be undone.
#pragma once
#include "stays.h"

bool replaces(const Row &come, const Row &gone);
// Others are charged for it in that month. `lines` are all that he rents then.
bool isFreeForOthers(const Row &line, const QList<Row> &lines, const Stays &, Month);
// Of all that he rents: gives the goods that are charged in another way now, for whoever has changed that.
QList<int> chargeExchanged(RowSet &lines, const Stays &, Month, qint64 HOKEN_RITU);
QString isChargedNow(const Row &line, Month);
// Somebody charges this one all the same.
void chargeBoth(RowSet &lines, int row, const Stays &, Month);
