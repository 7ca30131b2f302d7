// Areas of a voucher's header that kinds of vouchers share.
#pragma once
#include "voucher_form.h"

QWidget *userArea(VoucherScreen &);       // who gets it
QWidget *insuranceArea(VoucherScreen &);  // care level, plan and units
QWidget *payerArea(VoucherScreen &);      // who pays, and how
QWidget *deliveryArea(VoucherScreen &);

QWidget *rentalHeader(VoucherScreen &);  // all of a rental's
