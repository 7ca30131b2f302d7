// What a work earned when it was finished, against what it was to earn when it was ordered.
#pragma once
#include "platform/database/row_set.h"

// Its quantity, purchase and profit are the planned ones from now on
void keepAsOrdered(RowSet &lines, int row);

// From the quantity used and the final cost. Sales, tax and bill stay as they were ordered.
void settleLine(RowSet &lines, int row);
void reckonDifference(RowSet &lines, int row);

// All totals and the benefit, with the planned ones
void writeSettledTotals(Record &header, const RowSet &lines);
