// What a customer was let off when he paid (値引). A correction that lowers his bill afterwards may say the
// same: only a person knows. If it does, the discount is taken back by a payment of its own, which names the
// payment (NYUDEN_NO2) and goes with it. So he gets it once, and the books say why.
#pragma once
#include "platform/database/database.h"

struct Discount {
  Row payment;
  Yen rest;      // of it
  QString said;  // in words
};
// Of these payments (P). A bank's fee says nothing of a bill.
QList<Discount> discountsOn(Transaction &, const QString &which, const Parameters &);
void takeBack(Transaction &, const Discount &, Yen amount);
// Those of which a person says that they were for what has lowered a bill now. Gives their sum.
Yen takeBackSame(Transaction &, const QList<Discount> &, Yen lowered);

// Where a voucher's bill was lowered
void askAboutDiscounts(Transaction &, const Row &before, const Row &now);
