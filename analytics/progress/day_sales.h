// What one day added to the sales: the sum of its list.
#pragma once
#include "analytics/analysis.h"

namespace analytics {
Tally salesOfDay(Transaction &, QDate, std::optional<qint64> staff);
}
