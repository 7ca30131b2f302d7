// A payment as it is entered, and what all its writers share: docs/payments.md
#pragma once
#include "app/days.h"
#include "app/working_dates.h"
#include "codes.h"
#include "platform/database/batch.h"
#include "platform/database/row_set.h"

namespace Payments {

// One row of NYUKIN-MASTER in memory. Its total and what remains after it follow its amounts. What no payment
// may have is refused by a check there, too (followAmounts): whoever enters or corrects one passes it.
struct Payment : Record {
  Payment();  // new, entered today; without a number it gets one when it is booked
  explicit Payment(const Row &);

  void put(const Parameters &);
  void take(const Row &from, const QString &columns);  // of the same names, blanks between them
  void negate(const QString &columns);
  void setAccount(const struct Account &);
  void noteRemainder();
};

struct Account {  // of the firm
  qint64 code = 0;
  QString text = {};
};
Account receivingAccount(Payer::Code);  // none unless one is marked for this payer

Row stored(qint64 number);                // refuses when there is none
void insert(Transaction &, const Row &);  // with its number
// Whoever has paid gets back what is owed back, whatever card and voucher say by now. Of these payments (P):
// each by his last one, with the money that is still his, PAID.
struct Payers {
  QString rows;  // a query, the latest first
  Parameters with;
};
Payers payersOf(const QString &which, const Parameters &);
void payBackTo(Payment &, const Row &payer);
void payBack(Payment &, const Payers &);                // where less than nothing is owed: to the latest
void requireUnchanged(Transaction &, const Row &read);  // after the control row is locked

// The days that a payment may have, whoever enters, corrects or cancels it: neither in the future nor closed.
// Some screens have their own words for the second.
inline const QString dayIsClosed = "入金日が、閉め日以前の日付です。";
DayWindow paymentDay(const Cycle &, const QString &closed = dayIsClosed);
void requireDay(const Cycle &, QDate, const QString &closed = dayIsClosed);
// First in the save of a run: locks the control row, finishes each payment as its kind does, and names one
// whose day is no longer open.
QList<Row> beginBooking(Transaction &, const QList<Row> &entered, void (*finish)(Payment &));

// One payment of a run can't be booked any more. It can be taken out, and the others are booked.
struct Unbookable : Refused {
  Unbookable(const Row &payment, const QString &why);
  Value number;
};

// Writes a run, after beginBooking and once its debts are read. Each kind of
// payment says how its debt is lowered, and what was owed before; the payment
// may follow that. Gives them as they were stored, all with a number.
using Lowering = std::function<Yen(Batch &, Payment &)>;
QList<Row> bookRun(Transaction &, const QList<Row> &finished, const Lowering &, const Watcher & = unwatched);

// To be asked before it is entered: the same money seems to be booked already. Nothing when it isn't.
QString doubtAboutRepeated(const Row &);

// The cases that the entries share; each puts them in its own order.
Case lacksReason(const Row &);
Case lacksPayer(const Row &);
Case lacksDay(const Row &);
Case lacksStaff(const Row &);
Case lacksCollector(const Row &);
Case lacksAmount(const Row &);
Case lacksAccount(const Row &);
Case exceedsBalance(const Row &);

}  // namespace Payments
