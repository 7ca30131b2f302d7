// What lists call the kinds of business and the write-off.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

inline Choices businessNames() {  // KENMEI_F
  return {{Business::Rental, "レンタル"}, {Business::Sale, "用品販売"}, {Business::Renovation, "住宅改修"},
      {Business::WriteOff, "損金"}};
}
