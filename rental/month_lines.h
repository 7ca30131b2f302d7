// What a user rents in this month, as papers tell it to him and his care manager.
#pragma once
#include "platform/database/row_set.h"

// The voucher lines, with the word for their state and its day: KEIZOKUKUBUN, DAY2.
Rows linesOfThisMonth(qint64 HON_CODE);

// The month's claim leaves out what is suspended throughout, whatever period it still has.
void waiveSuspended(RowSet &lines);

// What this month doesn't charge for his stay. What came in place of other goods is charged from the next one
// on.
bool isFreeWhileAway(const Row &line);
