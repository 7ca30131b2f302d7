// The care plan's units: what the user's running rentals use of them, and what is left for a voucher.
#pragma once
#include "voucher.h"

void unitsByPlan(Voucher &);  // the rule: they are counted, and lines that need more are told

void readUnits(Voucher &);  // for a voucher without that rule, which only shows them
bool exceedsPlan(const Voucher &);
