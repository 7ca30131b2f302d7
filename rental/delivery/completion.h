// A rental's delivery is complete: it runs from now on, and the months' claims build on what is written here.
#pragma once
#include "vouchers/voucher.h"

QList<Case> completionDays(const Voucher &, QDate today = Clock::today());  // what its dates may not be
QDate earliestStart(const Voucher &);                                       // of its lines
// The user's first rental day was planned with this rental, and moves
// with its start. Who rents already, by another voucher, keeps his.
void moveFirstRental(Voucher &, QDate start);
void completeRental(Transaction &, Voucher &);
