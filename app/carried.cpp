#include "carried.h"

#include "codes.h"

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

void clear(const QList<Carried> &all) {
  for (const Carried &c : all) std::visit([](auto *variable) { *variable = {}; }, c.variable);
}

void handMonth(Month month) {
  dmdata.dmKAIGONINTEI_DAY1 = month.first();
  dmdata.dmKAIGONINTEI_DAY2 = month.last();
  dmdata.dmNEN = month.year;
  dmdata.dmTUKI = month.month;
}

std::function<void(const Row &)> handing(const QList<Carried> &all, qint64 *flag) {
  return [=](const Row &chosen) {
    hand(chosen, all);
    if (flag) *flag = Answer::Chosen;
  };
}
