// What tests of vouchers write behind the screens, and read back.
#pragma once
#include "platform/database/row_set.h"

inline void committed(const std::function<void(Transaction &)> &work) {
  Transaction t;
  work(t);
  t.commit();
}

inline void change(const QString &sql, qint64 DEN_NO = 0) {
  committed([&](Transaction &t) { t.run(sql, {{"NO", DEN_NO}}); });
}

// The rows of a voucher as "a/b c/d"
inline QString stored(const QString &columns, const QString &table, qint64 DEN_NO) {
  QStringList rows;
  for (const Row &r :
      connection->rows("select " + columns + " from " + table + " where DEN_NO = :NO order by 1", {{"NO", DEN_NO}})) {
    QStringList values;
    for (const Value &v : r.values) values << display(v);
    rows << values.join("/");
  }
  return rows.join(" ");
}
