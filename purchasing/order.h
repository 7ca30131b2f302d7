// An order's lines (HAXTUTIXYU_T) on their way to the order-line dialog and back, through the data module.
#pragma once
#include "platform/database/row_set.h"

inline const Choices decisions{{0, "未確認"}, {1, "発注"}, {2, "発注無し"}};  // H_F; from stock counts as no order

void handOrderLine(const Row &line);
void takeOrderLine(RowSet &lines, int row);
