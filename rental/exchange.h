// Goods are exchanged: what is new comes on the day on which the former goes. Whoever puts off either into
// another month says in that save whether the former is rented until then. Its end goes along, with what was
// agreed for its month.
#pragma once
#include "vouchers/save.h"

void askUntilWhenRented(Transaction &, const QList<qint64> &ended, QDate fetched);  // by their NO_ID
// Writes that deliveries of a voucher go, or came, on this day.
void moveDeliveries(Transaction &, const Row &voucher, QDate, const std::function<void()> &write);
void changeOrdered(Transaction &, Voucher &, const Writing &);  // writeAndTellSuppliers, with that question
