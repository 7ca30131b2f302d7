// The header of a sale on the voucher form.
#pragma once
#include "vouchers/areas.h"

// User, care, delivery with these days, and bill, side by side
QWidget *saleAreas(VoucherScreen &, const std::function<QList<Entry>()> &days);
QList<Entry> dispatchEntries(VoucherScreen &);
