#include "firm.h"

namespace sample {

static void write(Transaction &t, const QString &verb, const QString &table, const Parameters &row) {
  Parameters values;  // the names of columns may hold blanks
  QStringList columns, places;
  for (const auto &[column, value] : row) {
    const auto *text = std::get_if<QString>(&value);
    if (value.index() == 0 || (text && text->isEmpty())) continue;
    const QString place = "V" + QString::number(values.size());
    values << Parameter{place, value};
    columns << '"' + column + '"';
    places << ':' + place;
  }
  t.run(verb + " into \"" + table + "\" (" + columns.join(", ") + ") values (" + places.join(", ") + ")", values);
}

void commit(const std::function<void(Transaction &)> &work) {
  Transaction t;
  work(t);
  t.commit();
}

void on(QDate day, const std::function<void(Transaction &)> &work) {
  Clock::set(day);
  commit(work);
}

void add(Transaction &t, const QString &table, const Parameters &row) { write(t, "insert", table, row); }

void put(Transaction &t, const Table &table) {
  const bool keyed = table.columns.contains(connection->keyOf(table.name).value(0));
  for (const auto &values : table.rows) {
    Parameters row;
    for (int i = 0; i < values.size(); ++i) row << Parameter{table.columns[i], values[i]};
    write(t, keyed ? "update or insert" : "insert", table.name, row);
  }
}

}  // namespace sample
