// The monthly cycle's working dates, as the first start against a new database sets them.
#pragma once
#include "platform/database/database.h"

QDate latestClosing(qint64 SIME_DAY, QDate today);  // a supplier's, in the month before: his first closing follows it

void setUpWorkingDates(Transaction &, QDate today);  // only once in a database's life
