// What a user pays toward his share of the rentals. It changes no bill: what he owes is always computed.
//   Payment p;  takeUser(p, debtor(code));  setKind(p, PaidBy::Transfer);  p.put({{"NYUKIN_DAY2", …}, …});
//   bookUserPayments(t, {p.row()});
#pragma once
#include "payments/payment.h"

namespace Payments {

// Users (H) with their bill of the last build (B): EXPECTED, PAID since that build's month ended, OWED.
Rows debtors(const QString &condition, const Parameters & = {});
Row debtor(qint64 HON_CODE);  // refuses when there is no such user

void takeUser(Payment &, const Row &debtor);
void setKind(Payment &, qint64 NYUKINSYURUI_F);  // with its text; what the kind doesn't have is cleared
void clearByKind(Payment &);
void requireUserPayment(const Row &);  // what each needs, whether it is entered or corrected
void finishUserPayment(Payment &);     // refuses what is incomplete, as its booking does
QString doubtAbout(const Row &);       // to be asked before it is booked; nothing when it is as usual

QList<Row> bookUserPayments(Transaction &, const QList<Row> &);

}  // namespace Payments
