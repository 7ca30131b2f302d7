// What rentals and demos share: their lines are lent, and charged by the month under the care insurance.
#pragma once
#include "header_rules.h"
#include "units.h"

inline const VoucherRules lendingRules{
    staffOfUser,
    ageByBirthday,
    periodOrByDay,
    costsAndShares,
    serviceByCareLevel,
    limitByCareLevel,
    unitsByPlan,
    certificationMustLast,
    accountKindByPayment,
    addressByDelivery,
};
extern const QList<Field> lentLines, lentTotals;

QList<DayWindow> rentalDays();  // of delivery, start and inspections
QList<DayWindow> inspectionDays();
DayWindow firstRentalDay();

// The user's data and units are today's. Lines that would be charged otherwise now ask for an OK, and who
// rents more than the plan has left is told; a demo uses no units.
void bringUpToDate(Voucher &);

QList<Case> changeRefusals(const Voucher &);  // what the header must hold before one of its lines is opened
QList<Case> termsRefusals(const Voucher &);   // before a line is charged for the first time
