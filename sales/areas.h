// The header of a sale on the voucher form.
#pragma once
#include "vouchers/voucher_form.h"

QWidget *saleAreas(VoucherScreen &);  // user, care, bill and delivery, side by side
QList<Entry> dispatchEntries(VoucherScreen &);
QWidget *inOneLine(VoucherScreen &, const QList<Entry> &);
