// The rentals or demos that were entered from dmDAY11 to
// dmDAY22. Their lists add a condition and their columns.
#pragma once
#include "platform/forms/listing.h"

// `stage` gives the text of the column DANKAI. A row opens its voucher, whose number is left in dmDEN_NO.
List enteredVouchers(
    const QString &title, const QString &which, const Parameters &, Value (*stage)(const Row &));

QList<Field> lentAmounts();
extern const Field orderState;  // among open work: whoever only keeps and prints a voucher orders nothing
Tone toneOfOrder(const Row &voucher);
QList<Search> searchesByStaff();  // alone, and together with the office
