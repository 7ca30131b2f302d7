// What is still to come in, from bills, claims, vouchers and card companies.
// SOURCE tells which (OwedOn), SEIKYU_ZAN what is open, SYUKIN_DAY when it
// is due. With a staff member's code they give only his rows, and those that nobody has; with 0, all.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"
#include "vouchers/booking.h"

Rows expectedCollections(qint64 staff);
Rows overdueCollections(qint64 staff);  // closes the cases of the review whose claim is paid
Rows everythingUnpaid(Month billed, qint64 staff);

// Vouchers with their MOTO_DEN_NO, days, DUE, PAID and SEIKYU_ZAN: a row for each instalment that is open, on
// its own day. Payments cover them in their order, also those of a voucher that was corrected. What was paid
// too much is paid back at once.
Rows byInstalment(const Rows &vouchers);

QString overdueLabel(const Row &);  // a claim's service month, or for how long the others are overdue

// For SQL with owedCodes(): the sales and renovations, and the card companies' receivables, on which
// something is owed
inline const QString owingCards = R"("CREJIT-MASTER" V where NYUKIN_F < :COLLECTED)";
inline const QString andCompleted = " and KANRIXYOU_F = :COMPLETED",
                     collector = "SYUKIN_TANTOU(V.SYAINCODE, V.HON_CODE)",
                     andOfCollector = " and coalesce(" + collector + ", :STAFF) = :STAFF";
Parameters owedCodes();

// A voucher V owes what its sales row bills, less what it was paid. It has none until it is completed.
inline const QString expectedOnVoucher =
    "coalesce(" + billedOnVoucher + ", V.GM_SEIKYUGAKU)";  // also before that
inline const QString owingVouchers =
    "DEN_MAIN V where NYUKIN_F = :UNPAID and KENMEI_F in (:SALE, :RENOVATION)"
    " and MITUMORI_F is distinct from :CANCELLED and " +
    expectedOnVoucher + " is distinct from coalesce(NYUKIN_GOUKEI, 0)";  // a free one owes nothing
