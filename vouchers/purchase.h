// What a supplier delivered and will bill: a row that waits for its receiving inspection.
#pragma once
#include "platform/database/row_set.h"

QString supplierName(qint64 code);  // nothing for a code that no supplier has

Yen purchaseTax(Yen purchase, qint64 ZEI_F, Decimal ZEIRITU);  // by the line's own rate
// Of a line (DEN_SUB) that was ordered
void expectPurchase(Transaction &, const Row &voucher, const Row &line, QDate today = Clock::today());
// Until it is inspected it follows its line: another supplier, cost or quantity. A rental's is that of its
// first month, and changes only within it.
void correctPurchase(Transaction &, const Row &line);
void expectOrderedAlone(Transaction &, const Row &order);  // HAXTUTIXYU_T, with its ZEIRITU

// From what is expected to what was received, which is the same until the inspection says otherwise.
extern const ColumnMap expectedToReceived;
