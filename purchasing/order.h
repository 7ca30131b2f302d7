// An order's lines (HAXTUTIXYU_T) on their way to the order-line dialog and back, through the data module.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

inline const Choices decisions{{Ordering::Ordered, "発注"}, {Ordering::NotOrdered, "発注無し"}};  // H_F

void handOrderLine(const Row &line);
void takeOrderLine(RowSet &lines, int row);

void sendToShop(Record &line);                                // the firm's own address
void confirmVoucherLine(Transaction &, const Row &line);      // its voucher's line takes what was decided
void markOrdered(Transaction &, qint64 DEN_NO, Stage::Code);  // from then on the voucher can be completed
