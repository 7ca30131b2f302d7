#include "agreed.h"

#include "vouchers/contract.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY",
                     ofAlone = "KOBETU_KIKAN_F", ofEnd = "SYURIXYOU_KIKAN_F";

// What stands although less was agreed for all is stored below zero.
static Agreed agreedAs(qint64 stored) { return stored ? Agreed{std::abs(stored), stored < 0} : Agreed{}; }
static qint64 toStore(const Agreed &a) { return a.stands ? -a.period : a.period; }

Agreed agreedAlone(const Row &line) {
  return agreedAs(line.integer(line.integer(ofAlone) ? ofAlone : "RENTARU_KIKAN_F"));
}
void agree(RowSet &lines, int row, const Agreed &alone) { lines.set(row, ofAlone, toStore(alone)); }

static Period::Code contractOf(const Row &line) {
  const QDate end = line.day(endDay);
  return periodByContract(line.day(startDay), end, Month(end));
}

// 0 is the contract's.
bool isEndChosen(const Row &line) { return line.integer(ofEnd); }
Agreed agreedWithEnd(const Row &line) {
  return line[ofEnd] == Value(qint64(0)) ? Agreed{contractOf(line)} : agreedAs(line.integer(ofEnd));
}
void agreeWithEnd(RowSet &lines, int row, const Agreed &a) { lines.set(row, ofEnd, toStore(a)); }
void leaveEndToContract(RowSet &lines, int row) { lines.set(row, ofEnd, 0); }

void moveEnd(RowSet &lines, int row, const Row &was) {
  const Period::Code before = contractOf(was);
  if (!was.has(endDay) || (agreedWithEnd(was).period == before && contractOf(lines[row]) != before))
    leaveEndToContract(lines, row);
}
