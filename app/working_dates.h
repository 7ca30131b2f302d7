// The monthly cycle's working dates, as the first start against a new database sets them.
#pragma once
#include "platform/database/database.h"

void setUpWorkingDates(Transaction &, QDate today);  // only once in a database's life
