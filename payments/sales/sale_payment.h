// What is paid for a sale or a renovation. A payment by
// card leaves a receivable, which the card company settles.
//   Payment p;  takeVoucher(p, unpaidVouchers("V.DEN_NO = :NO", …)[0]);  setSaleKind(p, 1);  p.put({…});
//   bookSalePayments(t, {p.row()});
#pragma once
#include "payments/payment.h"

namespace Payments {

inline const QString paidAboveBill = "値増入金";  // the reason that lets a payment exceed the balance

// V, with BILLED, PAID and OWED
Rows unpaidVouchers(const QString &condition = "true", const Parameters & = {});
Rows paidVoucher(const Value &DEN_NO);  // the same, for more money that has come for it; empty while it isn't
Payers payersOf(const Row &voucher);    // and of what it has corrected
void takeVoucher(Payment &, const Row &unpaid);
void setSaleKind(Payment &, qint64 KNYUKIN_F);
void finishSalePayment(Payment &);  // refuses what is incomplete, as its booking does
// Each is added to what its voucher has been paid by then. Gives them with what they met, as they were
// entered: a discount beside a payment by card is stored apart.
QList<Row> bookSalePayments(Transaction &, const QList<Row> &);

Rows openReceivables(const QString &condition = "true", const Parameters & = {});  // as in CREJIT-MASTER
void takeReceivable(Payment &, const Row &receivable);
void finishSettlement(Payment &);
QList<Row> bookSettlements(Transaction &, const QList<Row> &);

// Takes back a payment of either kind, as it was read: deleted, or by a red row of this number where its day
// is closed. A payment by card is always deleted, since it lowers no balance.
void requireCancellable(const Row &payment);
// What was set off goes on both vouchers. Gives the other one's payment, if any.
Rows cancelSalePayment(Transaction &, const Row &payment, qint64 red = 0);

}  // namespace Payments
