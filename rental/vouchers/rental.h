// What the vouchers of a rental have in common.
#pragma once
#include "vouchers/voucher_form.h"

using HeaderRules = QList<void (*)(Voucher &)>;
extern const HeaderRules rentalRules;
extern const QList<Field> rentalLines, rentalTotals;

QList<DayWindow> rentalDays();

// The user's data and units are today's. Lines that would be charged otherwise now ask for an OK, and who rents more
// than the plan has left is told.
void bringUpToDate(Voucher &);

// What the header must hold before a line is entered, or one that stands there is opened
QList<Case> lineRefusals(const Voucher &);
QList<Case> changeRefusals(const Voucher &);

QList<Ending> rentalEndings();  // "印刷・終了" keeps the voucher, "発注・印刷" goes on to the order
