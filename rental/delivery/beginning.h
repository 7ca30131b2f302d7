// From when delivered goods are rented: what their completion proposes, and what only a person can tell.
//
// A line begins with its delivery, or later where that was agreed (vouchers/trips.h). Where that decides
// about a whole month the completion asks, with the amount: it is entered in the month after, or the delivery
// was moved into the month before. It also asks whether goods have ended with all others, where they were due
// by then. What the person has typed on the screen is no question any more.
#pragma once
#include "rental/vouchers/rental.h"

extern const VoucherRules deliveryRules;
void openDelivery(Voucher &, qint64 DEN_NO);
QDate earliestStart(const Voucher &);  // of its lines
// The user's first rental day was planned with this rental, and moves
// with its start. Who rents already, by another voucher, keeps his.
void moveFirstRental(Voucher &, QDate start);
QList<Case> completionDays(const Voucher &, QDate today = Clock::today());  // what its dates may not be
QList<Case> deliveryChecks(const Voucher &);
void askWhatIsCharged(Transaction &, Voucher &);  // by its save, which has locked the month
Case startsLater(const Voucher &);                // than it came, which may be a mistake
