// A unit price with some digits too many, or a cost below nothing, reaches no order and no bill.
#pragma once
#include "platform/database/row_set.h"

inline void limitPrices(RowSet &rows) {
  constexpr qint64 most = 10'000'000;
  for (const QString price : {"M_TANKA", "M_GENKA", "M_TANKA2", "M_GENKA2"})
    rows.check(price, [price](const Row &, const Value &v) {
      const auto *yen = std::get_if<qint64>(&v);
      if (yen && qAbs(*yen) > most)
        throw Refused("単価と原価は、1,000万円までです。桁を確認してください。", price);
      if (yen && *yen < 0 && price.startsWith("M_GENKA")) throw Refused("原価が、0円以下です。", price);
    });
}
