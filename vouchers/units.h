// The care plan's units: what the user's running rentals use of them, and what is left for a voucher.
#pragma once
#include "voucher.h"

void unitsInUse(Voucher &);   // the rule: they are counted
void unitsByPlan(Voucher &);  // the same, and lines that need more are told

void readUnits(Voucher &);  // for a voucher without such a rule, which only shows them
bool exceedsPlan(const Voucher &);
