// How a sale or a renovation enters the books, and how it is taken back once its month is closed.
//
// A deletion and a red voucher leave the purchases of the completion alone: the goods have come. A correction
// changes what is not inspected yet (restatePurchases), and an item that it adds gets its own. The red
// voucher of a cancellation keeps its source's orders, and gives them back when it is deleted.
//
// MOTO_DEN_NO leads from a black voucher to its red one, and from a red one to its source; they are deleted
// in that order. While the bill is unchanged only the source awaits a payment, otherwise all three
// (billApart).
#pragma once
#include "voucher.h"

inline const QString dayClosed = "完了日が閉め日以前の日付になっています";

// The completion on the header's KANRIXYOU_DAY, in its steps. Between the two a kind sets its own columns,
// calls writeHeaderAndLines and amends its orders.
void beginCompletion(Transaction &, Voucher &);  // holds it, writes the card, marks header and lines
// Sales row, purchases, collection entry; its orders are done. It came as planned, or on the typed day.
void bookCompletion(Transaction &, const Voucher &, QDate typed = {});

Row correctedBy(Transaction &, const Row &black);        // the voucher that it replaces
Row lastCorrection(Transaction &, const Value &DEN_NO);  // by red and black ones; itself without any

// What a completion says of the payment (SIHARAI_JIXYOUKYOU). It books no money: somebody enters that.
inline const QString paidThere = "入金完了", paysAsAgreed = "通常指定どうり";

QList<QDate> agreedDays(const Row &header);  // on which the customer pays, in equal parts
inline Yen dueAfter(qsizetype instalments, qsizetype ofAll, Yen billed) {
  return billed * instalments / ofAll;
}

// Whoever collects in person goes there on each 集金日, as long as something is owed. What was to be paid on
// days that are over is collected at once, or on the next of them. Who has paid at the door is not visited:
// the office is told to enter it.
void planCollection(Transaction &, const Value &DEN_NO, QDate from = Clock::today());  // once it is written
QDate collectedUntil(const Row &header);  // by the next visit: the day up to which instalments are due
void collectAgain(Transaction &, const Value &DEN_NO);                  // he owes what had seemed to be paid
void dropCollection(Transaction &, const Row &header);                  // and that of whatever it replaces
void moveCollection(Transaction &, const Row &before, const Row &now);  // where a correction changes it

// Its row in the journal of sales, from its lines. One
// that it has already is rewritten, and keeps its colour.
void writeSalesRow(Transaction &, const Voucher &, Colour::Code = Colour::Ordinary);
void writeSalesRow(Transaction &, const Row &header, const RowSet &lines, Colour::Code = Colour::Ordinary);

// Refuses a red voucher, and one that a red voucher has reversed: neither is changed or reversed.
void refuseReversed(const Row &header);

void clearPayments(Record &header);  // of a copy: what was paid and invoiced is the source's

// A black voucher and its red one cancel out, and the source's payment
// settles them, until their bills differ or the black one is taken back. From
// then on each awaits its own amount. Any other voucher is left as it is.
void billApart(Transaction &, const Value &DEN_NO);

// What a voucher V bills. A service record or a write-off can have its number.
inline const QString billedOnVoucher =
    "(select sum(U.M_SEIKYU) from RENTARU_URIAGE U where U.DEN_NO = V.DEN_NO and U.KENMEI_F = V.KENMEI_F)";
// What is open on these vouchers (V) follows from what they bill and were paid: below 0, it is to be paid
// back.
void restateDebts(Transaction &, const QString &which, const Parameters & = {});

// The voucher whose payment settles this one: itself, or
// what a black one has corrected without changing the bill.
Row awaitsPayment(const Row &header);
Row awaitsPayment(Transaction &, const Row &header);
// What the customer had paid when the bill was corrected: he owes only the rest, until the office has set it
// off.
Yen paidBefore(const Row &header);
// Who pays it, when and how, is written where its payment is awaited.
void collectAs(Transaction &, const Row &header, const Row &terms);

struct Reversal {
  qint64 number;     // of the red voucher
  qint64 black = 0;  // the voucher that replaces the source, for the remark
};
// The source, as its screen read it, once more with every amount negated: header, lines and sales row, dated
// today. First in its transaction: it claims the source, which it leaves as it is.
void writeRedVoucher(Transaction &, const Row &source, const Reversal &);
