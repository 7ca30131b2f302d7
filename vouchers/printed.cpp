#include "printed.h"

#include "app/masters/addresses.h"
#include "booking.h"
#include "charge.h"
#include "codes.h"
#include "line_rules.h"
#include "platform/database/batch.h"
#include "voucher.h"

const QString printedPeriod =
    "trim(iif(HIWARI_F = :BY_DAY, '日割', decode(RENTARU_KIKAN_F, :FULL, '全月', :HALF, '半月')))";
const Parameters periodCodes{{"BY_DAY", Proration::ByDay}, {"FULL", Period::Full}, {"HALF", Period::Half}};

static Rows linesOf(const QString &ofVouchers, const LineChoice &lines, const Parameters &given = {}) {
  const QString sql = QString(
      "select S.*, coalesce(KOKUHO_SEIKYU, 0) + coalesce(KOUHI_SEIKYU, 0) PUBLIC, %5 PERIOD from %1 S"
      " where %2 and (%3) order by %4, NO_ID")
                          .arg(lines.table, ofVouchers, lines.where, lines.order, printedPeriod);
  return connection->rows(sql, lines.with + given + periodCodes);
}

Printed printedVoucher(qint64 DEN_NO, const LineChoice &lines) {
  Row header = voucherHeader(DEN_NO);
  const Row awaiting = awaitsPayment(header);
  for (const char *paid : {"NYUKIN_F", "NYUKIN_GOUKEI", "NYU_ZAN", "GM_SEIKXYUZAN"})
    header.set(paid, awaiting[paid]);
  return {header, linesOf("DEN_NO = :NO", lines, {{"NO", DEN_NO}}), awaiting["DEN_NO"]};
}

QList<Printed> printedVouchers(
    const QList<qint64> &numbers, const QString &columns, const LineChoice &choice) {
  QHash<qint64, Printed> found;
  for (const QString &some : numberLists(numbers)) {
    const QString these = "DEN_NO in (" + some + ")";
    const Rows headers = connection->rows("select DEN_NO, " + columns + " from DEN_MAIN where " + these);
    const Rows lines = linesOf(these, choice);
    for (const Row &header : headers)
      found[header.integer("DEN_NO")] = {header, {{}, lines.columns}, header["DEN_NO"]};
    for (const Row &line : lines) found[line.integer("DEN_NO")].lines << line;
  }
  QList<Printed> all;
  for (const qint64 number : numbers) {
    all << found.value(number);
    if (!all.last().header.columns) throw Refused("該当する伝票が、ありません。");
  }
  return all;
}

QString Printed::percent(const QString &column) const {
  return Decimal::ofUnits((header.decimal(column) * 10).rounded() * 1000).text() + "％";
}

QString Printed::sama(const QString &column) const { return ::sama(text(column)); }

QString Printed::payday() const {
  const QString day = text("SYUKIN").trimmed();
  return day.isEmpty() ? day : "翌月 " + day + (day == "月末" ? "" : "日");
}

Row chargedAt(const Row &line, qint64 HOKEN_RITU) {
  RowSet one;
  one.take({{line}, line.columns});
  MEISAI_KEISAN(one, 0, HOKEN_RITU);
  return one[0];
}

Rows asFullMonths(const Rows &lines, qint64 HOKEN_RITU) {
  RowSet full;
  full.take(lines);
  priceByMonth(full, HOKEN_RITU);
  for (int i = 0; i < full.size(); ++i) {
    if (full[i].integer("RENTARU_KIKAN_F") == Period::Full) continue;
    full.set(i, "RENTARU_KIKAN_F", Period::Full);
    MEISAI_KEISAN(full, i, HOKEN_RITU);
  }
  return {full.all(), lines.columns};
}
