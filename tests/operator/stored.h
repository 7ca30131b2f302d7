// What tests write behind the screens, and read back.
#pragma once
#include "app/dm_data.h"
#include "platform/database/row_set.h"

inline std::function<void(const QString &)> listener = [](auto &&) {};  // to what people are told

// Whoever is asked presses these buttons.
inline void committed(const std::function<void(Transaction &)> &work, const QStringList &buttons = {}) {
  Transaction t;
  t.answer = [&](const Question &q) {
    QList<int> pressed;
    for (int i = 0; i < q.answers.size(); ++i)
      if (buttons.contains(q.answers[i])) pressed << i;
    return pressed.isEmpty() ? q.unasked : pressed;
  };
  t.tell = listener;
  work(t);
  t.commit();
}

// :NO is the voucher and :USER the user that the data module holds, unless they are given.
inline void run(const QString &sql, const Parameters &with = {}) {
  committed([&](Transaction &t) {
    t.run(sql, with + Parameters{{"NO", dmdata.dmDEN_NO}, {"USER", dmdata.dmHON_CODE}});
  });
}

inline void runAll(const QStringList &statements) {
  for (const QString &sql : statements) run(sql);
}

inline void change(const QString &sql, qint64 DEN_NO = 0) { run(sql, {{"NO", DEN_NO}}); }

inline QString joined(const Rows &rows, const QString &betweenValues, const QString &betweenRows) {
  QStringList lines;
  for (const Row &r : rows) {
    QStringList values;
    for (const Value &v : r.values) values << display(v);
    lines << values.join(betweenValues);
  }
  return lines.join(betweenRows);
}

inline QString listed(const QString &sql) { return joined(connection->rows(sql), ",", ";"); }  // "1,2;3,4"
inline QString told(const QString &sql) { return joined(connection->rows(sql), " ", " "); }    // "1 2 3 4"

// The rows of a voucher as "a/b c/d"
inline QString stored(const QString &columns, const QString &table, qint64 DEN_NO) {
  const QString sql = "select " + columns + " from " + table + " where DEN_NO = :NO order by 1";
  return joined(connection->rows(sql, {{"NO", DEN_NO}}), "/", " ");
}
