// What of a user's card belongs to a month: who looks after him, his office and care manager, his insurer,
// certification and terms. The first change in a new month keeps them as it found them (HON_GETUMATU).
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

// The card as it holds for a month that has ended. What was empty then is completed by what has come since: a
// missing number, a certification that begins in the month or before. What was replaced holds from the next
// month on.
Row cardOfMonth(const Row &kept, const Row &card, Month);

bool differsFrom(const Row &ofMonth, const Row &card);  // in more than the staff member

// Of all whose card has changed since that month's end: the kept row by HON_CODE
QHash<qint64, Row> keptCards(Transaction &, Month);
