// What the federation pays. Its notice announces a claim month's payment, which is booked as a whole in the
// month after; "paid" is that month. Late payments are entered claim by claim.
#pragma once
#include "claims/balance.h"
#include "claims/review/review.h"
#include "payments/payment.h"
#include "platform/progress.h"

namespace Payments {

Rows sheetOf(Month claimed);  // its row of SINSA_ZOUGEN_MASTER, or none

Yen decidedPayment(Month claimed);  // what the confirmed review expects
void registerBreakdown(Transaction &, Month claimed);
void requireNoticeOpen(Month claimed);
void requireNoticeConfirmable(Month claimed);
void confirmNotice(Transaction &, Month paid);

void requireReceipt(Month paid, Yen received, QDate day);
void bookFederationPayment(Transaction &, Month paid, QDate day, const Watcher & = unwatched);

using ::overdueClaims;               // they are entered by hand
void requireOpen(const Row &claim);  // one that has come back waits among them with nothing to pay
UnitValue openOn(const Row &claim);  // as in SEIKYU_DATA
void takeClaim(Payment &, const Row &claim, const Account &);
void finishClaimPayment(Payment &);  // refuses what is incomplete, as its booking does
// Each is added to what its claim has been paid by then. Gives them as they were stored.
QList<Row> bookClaimPayments(Transaction &, const QList<Row> &);
// The same for payments that were made from their claims after
// the control row was locked: none is taken for a double.
QList<Row> bookUnderLock(Transaction &, const QList<Row> &, const Watcher &);

}  // namespace Payments
