// A rental's delivery is complete: it runs from now on, and the months' claims build on what is written here.
#pragma once
#include "vouchers/voucher.h"

QList<Case> completionDays(const Voucher &, QDate today = Clock::today());  // what its dates may not be
QDate earliestStart(const Voucher &);                                       // of its lines
bool rentsAlready(const Voucher &);  // its user, by another voucher, on that day or the day before
void completeRental(Transaction &, Voucher &);
