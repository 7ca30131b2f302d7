// What a work earned when it was finished, against what it was to earn when it was ordered.
#pragma once
#include "platform/database/row_set.h"

void keepAsOrdered(
    RowSet &lines, int row);  // its quantity, purchase and profit are the planned ones from now on

// From the quantity used and the final cost. Sales, tax and bill stay as they were ordered.
void settleLine(RowSet &lines, int row);
void reckonDifference(RowSet &lines, int row);

void writeSettledTotals(
    Record &header, const RowSet &lines);  // all totals and the benefit, with the planned ones
