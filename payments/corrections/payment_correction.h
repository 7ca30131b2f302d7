// A rental payment under correction, a user's or the federation's. While its day is open it is changed or
// deleted in place; afterwards a red row takes it back and a black one replaces it.
#pragma once
#include "payments/payment.h"

namespace Payments {

Row correctable(qint64 number, bool onlyFederation = false);  // refuses any other

class PaymentCorrection {
public:
  explicit PaymentCorrection(qint64 number);  // draws the numbers of red and black: not inside a transaction

  const Row base;
  const bool byRedAndBlack;
  Payment edited;  // the payment itself, or its black row

  bool ofFederation() const { return base.integer("KOKUHO_F") == Payer::Federation; }
  QString dayClosed() const;
  void cancel();
  void write(Transaction &);

private:
  qint64 red = 0;
  bool cancelled = false;
  void copyInto(Payment &, qint64 number, PaymentKind::Code) const;
  void takeBalance();
  void finish(const Cycle &);  // refuses what the entry refuses
  void writeRedAndBlack(Transaction &);
  void writeInPlace(Transaction &);
};

}  // namespace Payments
