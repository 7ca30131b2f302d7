// How far the inspections of rentals have come. Planned
// are the open ones and those done in the last six months.
#pragma once
#include "analytics/board.h"

namespace analytics {

struct Inspections {
  qint64 open = 0, done = 0;
  Figures figures(const QString &planned = "点検予定数") const;
};
Inspections inspections(Transaction &, std::optional<qint64> staff);
void openInspections(Screen &, std::optional<qint64> staff);  // those of a staff member, or everybody's sums

// Planned more than six months ago: nobody will do them any more
void retireOverdueInspections(Transaction &);

}  // namespace analytics
