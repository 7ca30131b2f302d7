#include "firm.h"

#include <map>

#include "app/dm_data.h"
#include "app/staff.h"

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
  t.run(verb + " into \"" + table + "\" (" + columns.join(", ") + ") values (" + places.join(", ") + ")",
      values);
}

static std::multimap<QDate, std::function<void()>> diary;

void at(QDate day, std::function<void()> deed) { diary.emplace(day, std::move(deed)); }

void liveUntil(QDate today) {
  while (!diary.empty() && diary.begin()->first <= today) {
    const auto next = diary.extract(diary.begin());
    Clock::set(next.key());
    next.mapped()();
  }
  Clock::set(today);
}

As::As(qint64 staff) : before(dmdata.dmKAKU_SYAIN), codeBefore(dmdata.dmKAKU_SYAIN_CODE) {
  dmdata.signIn(staffName(staff), staff, {});
}
As::~As() { dmdata.signIn(before, codeBefore, {}); }

void commit(const std::function<void(Transaction &)> &work) {
  Transaction t;
  work(t);
  t.commit();
}

void on(QDate day, const std::function<void(Transaction &)> &work) {
  Clock::set(day);
  commit(work);
}

void put(Transaction &t, const Table &table) {
  const bool keyed = table.columns.contains(connection->keyOf(table.name).value(0));
  for (const auto &values : table.rows) {
    Parameters row;
    for (int i = 0; i < values.size(); ++i) row << Parameter{table.columns[i], values[i]};
    write(t, keyed ? "update or insert" : "insert", table.name, row);
  }
}

}  // namespace sample
