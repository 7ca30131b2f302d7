// A completion takes what has come. What is due in a later month waits on a voucher of its own, with its
// orders and trips: every list, paper and claim knows such a voucher, and none a half-completed one. Within
// one month the completion waits for the last line.
#pragma once
#include "voucher.h"

// 配送日 is typed anew, and several goods were due before: nothing tells which of them came as planned. The
// person ticks them, and they stay where they are.
void askWhatHasCome(Voucher &);

void takeWhatHasCome(Voucher &);  // of its lines, when its screen opens: the others are told
void leaveWhatComesLater(Transaction &, Voucher &);  // to that voucher, whose number is told

// A completion proposes today. Who types its day or presses its button says that the goods came
// ("delivered"); who only leaves it is asked while they are due later.
void proposeToday(Voucher &, const QString &day);
Case stillToCome(const Voucher &);
