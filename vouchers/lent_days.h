// What follows from the day on which goods are lent: the end of a demo, and a new user's half-yearly
// inspection.
#pragma once
#include "voucher.h"

// A demo is fetched a week after all of it has come, or later where that was agreed (HIKIAGE_YAKUSOKU_DAY). A
// line that goes back on a day of its own does so, once it has come.
void agreedEnd(Voucher &);  // that which a person types
void lendAWeek(Record &header, QDate last);

// Whoever rents already, or has ordered something else, is inspected with that.
void inspectHalfYearly(Record &header, QDate before, QDate now);
