// Goods are exchanged: what is new comes on the day on which the former goes. Whoever puts off either into
// another month says in that save whether the former is rented until then. Its end goes along, with what was
// agreed for its month.
#pragma once
#include "vouchers/save.h"

// Something that was to come that day comes on the other.
void putOffExchange(Transaction &, const Value &HON_CODE, QDate before, QDate now);
void askUntilWhenRented(Transaction &, const QList<qint64> &ended, QDate fetched);  // by their NO_ID
void changeOrdered(Transaction &, Voucher &, const Writing &);  // writeAndTellSuppliers, with that question
