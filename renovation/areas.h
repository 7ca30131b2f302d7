// The header of a renovation on the voucher form.
#pragma once
#include "vouchers/voucher_form.h"

QWidget *plannedWorksHeader(VoucherScreen &);
QWidget *finishingHeader(VoucherScreen &);  // its day stands beside the button that confirms it
QWidget *blackVoucherHeader(VoucherScreen &);
QWidget *correctionHeader(VoucherScreen &);
QWidget *shownWorksHeader(VoucherScreen &);
