// The user whose rentals these tests change, and what they write and read behind the screens.
#pragma once
#include "platform/database/row_set.h"

namespace oneUser {
constexpr qint64 user = 1020;  // who rents two things on one voucher, and tries a third

inline void run(const QString &sql) {
  Transaction t;
  t.run(sql, {{"USER", user}});
  t.commit();
}

inline QString stored(const QString &sql) {
  QStringList all;
  for (const Row &r : connection->rows(sql, {{"USER", user}}))
    for (const Value &v : r.values) all << display(v);
  return all.join(' ');
}
}  // namespace oneUser
