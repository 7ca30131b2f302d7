// A rental's delivery is complete: it runs from now on, and the months' claims build on what is written here.
#pragma once
#include "vouchers/voucher.h"

void completeRental(Transaction &, Voucher &);
