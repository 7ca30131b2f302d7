// What a rental line may say.
#pragma once
#include "platform/database/row_set.h"

// Throws unless a rental can be confirmed to start on this day: from this month's first to some three weeks ahead.
void checkRentalStart(QDate start, QDate today = QDate::currentDate());

bool unitsExceedPrice(const Row &line);  // an insured line bills ten yen for a unit at least
