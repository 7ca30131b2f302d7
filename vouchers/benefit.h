// What the care insurance pays towards a purchase or a renovation. The user pays the rest of the bill.
#pragma once
#include "voucher.h"

inline const Choices soldKinds{{Business::Sale, "用品販売"}, {Business::Renovation, "住宅改修"}};

// Whichever is smaller, at the share that the insurance bears for this user. A card
// that says none, since he rents without the insurance, leaves it at the usual one.
Yen benefit(Yen insuredTotal, Decimal limit, qint64 HOKEN_RITU);

void writeBenefitTotals(Record &header, const RowSet &lines);  // all totals, the benefit and the user's share

void benefitByLimit(
    Voucher &);  // the rule: those follow the lines, the limit and 保険適用, and are the ones saved
