#include "carried.h"

void hand(const Row &from, const QList<Carried> &all) {
  for (const Carried &c : all)
    std::visit(
        [&](auto *variable) {
          using T = std::remove_pointer_t<decltype(variable)>;
          *variable = from.has(c.column) ? std::get<T>(from[c.column]) : T();
        },
        c.variable);
}

void take(RowSet &into, int row, const QList<Carried> &all) {
  for (const Carried &c : all)
    std::visit([&](auto *variable) { into.set(row, c.column, *variable); }, c.variable);
}

void take(RowSet &into, int row, const Row &line, const QStringList &columns) {
  if (!line.columns) return;  // none was handed over
  for (const QString &name : columns) {
    const Kind kind = (*line.columns)[line.columns->at(name)].kind;
    into.set(row, name,
        line.has(name)          ? line[name]
        : kind == Kind::Integer ? Value(qint64(0))
        : kind == Kind::Decimal ? Value(Decimal())
                                : Value());
  }
}

void clear(const QList<Carried> &all) {
  for (const Carried &c : all) std::visit([](auto *variable) { *variable = {}; }, c.variable);
}

Kept kept(const QList<Carried> &all) {
  Kept values;
  for (const Carried &c : all) std::visit([&](auto *variable) { values.add(*variable); }, c.variable);
  return values;
}

void handMonth(Month month) {
  dmdata.dmSENTAKU_DAY1 = month.first();
  dmdata.dmSENTAKU_DAY2 = month.last();
  dmdata.dmNEN = month.year;
  dmdata.dmTUKI = month.month;
}

std::function<void(const Row &)> handing(const QList<Carried> &all) {
  return [=](const Row &chosen) { hand(chosen, all); };
}
