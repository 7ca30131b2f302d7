// What the vouchers of a rental have in common.
#pragma once
#include "vouchers/lending.h"
#include "vouchers/lent_forms.h"

void chargedFromStart(Voucher &);  // each line costs what its own start makes of the voucher's period
inline const VoucherRules rentalRules =
    lendingRules + VoucherRules{daysByStart, linesFollowService, chargedFromStart};

// The first case that holds refuses, in the order of the list.
QList<Case> lineRefusals(const Voucher &);  // a line is entered
QList<Case> orderChecks(const Voucher &);   // it is ordered, changed after the order, or completed
QList<Case> printChecks(const Voucher &);   // it is only kept and printed

extern const Writing rentalWriting;
void writeRental(Transaction &, Voucher &, Stage::Code);  // before the order
QList<Ending> rentalEndings();

QDate agreedStart(const Voucher &);  // before which none of its lines begins, wherever their delivery goes
void startWithDelivery(Voucher &);   // also when it is moved on the voucher, unless another day was agreed
QDate startOnceStored(const Voucher &, int line);  // as the days that are typed on an ordered voucher have it

void refuseDelivered(const Row &header);
// Or a demo, with all that was planned for it. What is at the user's home already, as a demo that was to be
// rented or as one of the lines that came, stays a demo that is to be fetched.
void deleteRental(Transaction &, Voucher &);
