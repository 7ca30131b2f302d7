// What lists call the kinds of business and the write-off.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

inline Choices tradeNames() {  // KENMEI_F
  return {{Business::Rental, "レンタル"}, {Business::Sale, "用品販売"}, {Business::Renovation, "住宅改修"}};
}

inline Choices businessNames() {
  Choices all = tradeNames();
  all.append({Business::WriteOff, "損金"});
  return all;
}
