// What is still to come in, from bills, claims, vouchers and card companies. SOURCE tells which (OwedOn), SEIKYU_ZAN
// what is open, SYUKIN_DAY when it is due. With a staff member's code they give only his rows; with 0, all.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

Rows expectedCollections(qint64 staff);
Rows overdueCollections(qint64 staff);  // closes the cases of the review whose claim is paid
Rows everythingUnpaid(Month billed, qint64 staff);

QString overdueLabel(const Row &);  // a claim's service month, or for how long the others are overdue

// The sales and renovations on which something is owed, for SQL with owedCodes()
inline const QString unpaidVouchers =
    "DEN_MAIN V where NYUKIN_F = :UNPAID and KENMEI_F in (:SALE, :RENOVATION) and MITUMORI_F is distinct from "
    ":CANCELLED";
inline const QString andCompleted = " and KANRIXYOU_F = :COMPLETED";
Parameters owedCodes();
