// The codes of the analyses.
#pragma once
#include <QtGlobal>

namespace ProfitMode {  // dmSENTAKU_F, for the menu of the profit analyses
enum Code : qint64 { PurchaseCheck = 1, Confirmed = 2 };
}
