// An order's lines (HAXTUTIXYU_T) on their way to the order-line dialog and back, through the data module.
#pragma once
#include "platform/database/row_set.h"

inline const Choices decisions{{1, "発注"}, {2, "発注無し"}};  // H_F; from stock counts as no order
Choices deliveryKinds();                                       // HAISOU_F; above 2: to the firm's own shop

bool isDemo(const Row &voucher);  // what is only lent for trial; it becomes a rental under the same number

void handOrderLine(const Row &line);
void takeOrderLine(RowSet &lines, int row);
