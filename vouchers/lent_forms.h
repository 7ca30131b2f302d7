// What rentals and demos share on screen.
#pragma once
#include "line_dialog.h"
#include "voucher_form.h"

QWidget *rentalHeader(VoucherScreen &);        // also of a demo that becomes a rental
LineForm lentLineEntry(const QString &title);  // before the order: the product, its price and who pays
