// A product sale without its screens: the rules it follows, what it is checked for, and what is written.
#pragma once
#include "vouchers/selling.h"

extern const VoucherRules newSaleRules, copiedSaleRules, unorderedSaleRules, orderedSaleRules,
    completionRules;

void copySale(Voucher &);  // a new one with the lines of dmDEN_NO
DayWindow dispatchDay();
QList<DayWindow> saleDays();  // of dispatch, delivery and collection

QList<Case> saleLineRefusals(const Voucher &);  // before a line is added
QList<Case> saleLineChecks(const Row &line);
QList<Case> estimateChecks(const Voucher &);  // it is kept without an order
QList<Case> saleOrderChecks(const Voucher &);
QList<Case> copiedEstimateChecks(const Voucher &);
QList<Case> copiedOrderChecks(const Voucher &);
QList<Case> saleCompletionChecks(const Voucher &);

extern const Writing saleWriting, copiedSaleWriting;
void completeSale(Transaction &, Voucher &);
// Its billing addressee's, when a short voucher is ordered
void copyToLedger(Transaction &, const Value &DEN_NO);
