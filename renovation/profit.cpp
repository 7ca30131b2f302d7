#include "profit.h"

#include "app/goods.h"
#include "vouchers/benefit.h"
#include "vouchers/charge.h"

void reckonDifference(RowSet &lines, int row) {
  lines.set(row, "RIEKI_SAGAKU", lines[row].integer("M_RIEKI") - lines[row].integer("SYOKI_RIEKI"));
}

void keepAsOrdered(RowSet &lines, int row) {
  lines.copy(row, lines[row],
      {{"M_SURIXYOU", "M_SUURIXYOU2"}, {"M_SIIREGAKU", "SYOKI_GENKA"}, {"M_RIEKI", "SYOKI_RIEKI"}});
  reckonDifference(lines, row);
}

void settleLine(RowSet &lines, int row) {
  if (!isDiscount(lines[row]) && lines[row].integer("M_SURIXYOU") > 0) reckonProfit(lines, row);
  reckonDifference(lines, row);
  splitCover(lines, row);
}

void writeSettledTotals(Record &header, const RowSet &lines) {
  writeBenefitTotals(header, lines);
  const ColumnMap totals{
      {"SYOKI_GENKA", "GMSYOKI_SIIRE"}, {"SYOKI_RIEKI", "GM_SYOKI_RIEKI"}, {"RIEKI_SAGAKU", "GM_RIEKISA"}};
  for (const auto &[column, total] : totals) header.set(total, lines.total(column).rounded());
}
