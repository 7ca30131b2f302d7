// A tax rate is stored as a fraction, 0.1, and read as 10 %.
#pragma once
#include "platform/database/row_set.h"

inline const Choices taxRates = [] {
  Choices all;
  for (int percent = 0; percent <= 20; ++percent)
    all << std::pair(Value(Decimal(percent) / 100), QString("%1%").arg(percent));
  return all;
}();
