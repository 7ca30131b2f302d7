// Commands that the menus of confirmed months share with the management menu.
#pragma once
#include "chosen_month.h"

namespace analytics {
// Each takes its days from dmSENTAKU_DAY1 and 2, and refuses when its list would be empty.
Command rentalsByProduct(std::optional<qint64> staff, const QString &none);
Command soldByProduct(std::optional<qint64> staff, Business::Code);
Command profitDifferences(std::optional<qint64> staff);
}  // namespace analytics
