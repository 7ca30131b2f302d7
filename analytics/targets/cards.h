// "お客様作り": the cards of users, offices and care managers
// that are registered in a period, against their targets.
#pragma once
#include "analytics/board.h"

namespace analytics {

struct CardCount {
  qint64 target = 0;   // of the months that the period touches
  qint64 created = 0;  // and still active
  qint64 deleted = 0;  // of those that were there before the period

  qint64 net() const { return created - deleted; }
};

struct Cards {
  CardCount users = {}, offices = {}, managers = {};
  CardCount all() const;
};
Cards cardsOf(Transaction &, const Scope &);
Figures heldCards(Transaction &, std::optional<qint64> staff);  // active, whenever they were registered

struct CardProgress {
  Cards month = {}, term = {};
};
inline CardProgress handedCards;  // what the monitor shows, for its breakdown

QList<Wanted> listedCards(const Scope &);  // users, offices, care managers; without days, all that are held

}  // namespace analytics
