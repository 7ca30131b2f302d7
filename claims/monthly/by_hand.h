// A month costs its user what its record says. Where his bill was corrected by hand (RIYOU_SEIKYU_TEISEI),
// that stands in for a record until one says the same. Whether both mean the same, only a person knows: the
// save of each record that charges a month which was billed already asks him about each correction by itself,
// since each has its own reason. If they do, the bill and its correction stay as they are. What both have in
// common stands once more on the next bill, with the opposite sign, by a line of SERVICE_TEIKYOU that belongs
// to no record: TEISEI_DAY is the corrected bill's FIRST_DAY, TEISEI_NO the correction.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

using BillCorrection = std::pair<QDate, qint64>;  // its bill's FIRST_DAY and its TEISEI_NO

// The record is to charge its user so much more than before. Gives the corrections that say the same.
QList<BillCorrection> saidByHand(Transaction &, const Row &record, Yen more);
void counterByHand(Transaction &, const Row &record, const QList<BillCorrection> &same);  // ends its save
void counterAgain(Transaction &, const Row &correction);  // after it was changed

// Before a month charges the user less: where more than this was written off, or for the same reason, he
// would get back what he never paid.
void refuseWrittenOff(Transaction &, const Value &HON_CODE, Month served, Yen charge);
// The same where his bill was lowered by hand, and for what he was let off when he paid
void askWhatHeWasLetOff(Transaction &, const Value &HON_CODE, Month served, Yen lowered);
void letOffAgain(Transaction &, const Value &HON_CODE, Month served);  // as far as it is lowered no more

// Since that month, in words: a write-off would take the same off once more.
QStringList loweredByHand(Transaction &, const Row &ofUserAndMonth);

// What records of months that were billed already, and write-offs, change on the user's next bill
Yen correctedOnNextBill(qint64 user);
