// An insurer has 6 digits, an office and an insured person 10. What names them otherwise comes back from the
// federation, so whoever types such a number is asked about it once.
#pragma once
#include "platform/database/row_set.h"

void confirmDigits(Transaction &, const QString &name, int digits, const Value &typed, const Value &before,
    const QString &column = {});
void confirmDigits(Transaction &, const QString &name, int digits, const RowSet &, const QString &column);
