// What a supplier delivered and will bill: a row that waits for its receiving inspection.
#pragma once
#include "platform/database/row_set.h"

QString supplierName(qint64 code);  // nothing for a code that no supplier has

Yen purchaseTax(Yen purchase, qint64 ZEI_F, Decimal ZEIRITU);  // by the line's own rate
// Of a line (DEN_SUB) that was ordered. It belongs to the month in which that came, or is first charged.
void expectPurchase(Transaction &, const Row &voucher, const Row &line);
// Of all that a completed voucher has delivered, each on the day on which it came (deliveredOn)
void expectPurchases(Transaction &, const Row &voucher);
// These lines (SUB_NO) have not come: nothing is owed for them, unless somebody has inspected or priced them.
void expectNoPurchases(Transaction &, const Value &DEN_NO, const Rows &lines);
QString stillAwaited(Transaction &, const Value &DEN_NO, const Rows &lines);  // which goods that are
// What of them is owed though nobody wants it any more, and where that is put right
QString inspectedAlready(Transaction &, const Value &DEN_NO, const Rows &lines);
// Until somebody inspects it or types what it really costs, a user's purchase follows what it was bought
// for: another supplier, cost or quantity. A rental's is that of its first month; a black voucher corrects
// what its source has bought, and one that is entered anew takes over what has come for the deleted one.
// Whatever writes completed lines, or a month's record, asks for this; it is done before the commit.
void restatePurchases(Transaction &, const Value &HON_CODE);
// With a corrected completion, unless its supplier bills it on another day
void movePurchases(Transaction &, const Row &before, const Row &now);
void expectOrderedAlone(Transaction &, const Row &order);  // HAXTUTIXYU_T, with its ZEIRITU

// From what is expected to what was received, which is the same until the inspection says otherwise.
extern const ColumnMap expectedToReceived;
