// The pickers of what is bought without a voucher's line:
// for an order of its own, or in place of what was expected.
#pragma once
#include "platform/forms/screen.h"

// The product then stands in the data module, its cost for this kind of business in dmM_GENKA.
bool chooseProductToBuy(Screen &, qint64 KENMEI_F);
bool chooseTaxClass(Screen &, qint64 KENMEI_F);  // dmZEI_F, dmZEIKUBUN, dmZEIRITU
