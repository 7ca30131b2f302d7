// A completion takes what has come. What is due in a later month waits on a voucher of its own, with its
// orders and trips: every list, paper and claim knows such a voucher, and none a half-completed one. Within
// one month the completion waits for the last line.
#pragma once
#include "voucher.h"

// 配送日 is typed anew, and several goods were due before: nothing tells which of them came as planned. The
// person ticks them, and they stay where they are.
void askWhatHasCome(Voucher &);

// Of its lines, when its screen opens: the others are told. Where a visit was reported as failed, the person
// ticks what has stayed there all the same.
void takeWhatHasCome(Voucher &);
void leaveWhatComesLater(Transaction &, Voucher &);  // to that voucher, whose number is told
// These lines (NO_ID) go with their orders and trips, and the voucher has the others: gives its number.
Value moveToOwnVoucher(Transaction &, Voucher &, const QList<qint64> &lines);

// The contract and the delivery note need the completion, so many are made before the goods come. Only a
// person knows whether they are there already. If not, they come as planned: that is the day of the
// completion.
void askWhenItComes(Transaction &, Voucher &, const QString &completion);
QDate completedAhead(const Voucher &, const QString &completion);  // that day, where nobody has to be asked
QDate comesOn(
    const Voucher &, const Row &line);  // as planned, or on the day that was typed for what is due first
