// Goods are exchanged: something of the same service comes in the month in which the other was given back.
// Both are charged for that month, unless somebody says otherwise. Whoever stores the second of the two
// facts, the end or the delivery, is asked, with both amounts.
#pragma once
#include "platform/database/row_set.h"

// `lines` are all that the user rents in these months; `isNew` are those that this save ends, or delivers.
void askAboutExchanges(Transaction &, RowSet &lines, const Keep &isNew, qint64 HOKEN_RITU);
void askAboutExchanges(Transaction &, const Row &voucher);  // that has been delivered
