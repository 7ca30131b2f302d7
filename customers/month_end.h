// What of a user's card belongs to a month: who looks after him, his office and care manager, his insurer,
// his certification and who pays. The first change in a new month keeps them as it found them (HON_GETUMATU),
// for good: any month may still have to be claimed. A certification says itself from when it holds, so the
// former ones stay, each until the month in which the next begins (HON_ZEN_NINTEI), or from which he waits
// for it.
//
// Whoever changes a card in the first days of a month means the new month, while the last one is not
// confirmed yet. The confirmation makes its records from what was kept, and its list names the cards that
// differ (カード変更). Who meant the old month too corrects its record.
#pragma once
#include <optional>

#include "platform/database/month.h"
#include "platform/database/row_set.h"

// The card as it holds for a month. What was empty then is completed by what has come since, and what was
// replaced holds from the next month on.
Row cardOfMonth(Transaction &, const Row &card, Month);

// The units of a user's plan in that month. A certification brings its own: until it begins, the former one's
// hold.
qint64 planUnits(const Row &cardOrHeader, Month);

struct CardOfMonth {
  Row then, now;
  bool otherService = false;  // he has another level by now, which his lines have yet to follow
  // Which parts, in words. Nobody corrects a month for a handover, nor for a certification that is not its
  // own.
  QString changed() const;
  // The share by which his lines are charged for that month, where it alone differs: they go by today's.
  std::optional<qint64> formerShare() const;
};
// Of all whose card has another content today than in that month, or who rent by another service since, by
// HON_CODE
QHash<qint64, CardOfMonth> changedCards(Transaction &, Month, qint64 onlyUser = 0);

// For saveCard, once the card is stored: the certification that another one replaces is kept, and so is that
// of somebody who applies for the next, which asks him from when he waits, unless that is plain. Whatever
// both say and the first month that is not confirmed has not found belongs to the new one, which was typed in
// two goes. A first day that is only corrected replaces nothing.
void keepCertification(Transaction &, const Row &before, const Row &now);

Row cardFoundBy(Transaction &, const Row &card, Month);  // as it stood when that month began

// For whoever has stored the corrected card: what it said wrongly since that month, it never said. Earlier
// months keep it.
void correctKept(Transaction &, const Row &before, const Parameters &corrected, Month since);
