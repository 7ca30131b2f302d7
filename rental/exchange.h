// Goods are exchanged: what is new comes when the former goes.
//
// Both are charged for that month, unless somebody says otherwise: whoever makes it so is asked, with both
// amounts, whichever fact he stores: the end, the delivery, or that a month is charged in full after all.
// What follows from his answer: lines/exchanged.h. Whoever puts off either into another month says in that
// save whether the former is rented until then. Its end goes along, with what was agreed for its month.
#pragma once
#include "delivery/doors.h"
#include "lines/stays.h"
#include "vouchers/save.h"

// `lines` are all that the user rents in this month; these of them (NO_ID) come with this save.
void askAboutExchanges(
    Transaction &, RowSet &lines, const QList<qint64> &come, Month, const Stays &, qint64 HOKEN_RITU);
void askAboutExchanges(Transaction &, const Row &voucher);  // that has been delivered

// What has ended is fetched in another month. Among these lines (NO_ID), those that are rented.
void askUntilWhenRented(Transaction &, const QList<qint64> &lines, QDate fetched);

void changeOrdered(Transaction &, Voucher &, const Writing &);  // writeAndTellSuppliers, with moveExchanges
