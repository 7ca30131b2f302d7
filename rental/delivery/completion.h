// A rental's delivery is complete: it runs from now on, and the months' claims build on what is written here.
#pragma once
#include "vouchers/voucher.h"

QList<Case> completionDays(const Voucher &, QDate today = Clock::today());  // what its dates may not be
bool rentsAlready(const Row &voucher);  // its user, by another voucher, when it starts
void completeRental(Transaction &, Voucher &);
