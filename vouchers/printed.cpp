#include "printed.h"

#include "charge.h"
#include "codes.h"
#include "voucher.h"

Printed printedVoucher(qint64 DEN_NO, const LineChoice &lines) {
  const Row header = voucherHeader(DEN_NO);
  const QString sql = QString(
      "select S.*, coalesce(KOKUHO_SEIKYU, 0) + coalesce(KOUHI_SEIKYU, 0) PUBLIC from %1 S"
      " where DEN_NO = :NO and (%2) order by %3, NO_ID")
                          .arg(lines.table, lines.where, lines.order);
  return {header, connection->rows(sql, lines.with + Parameters{{"NO", DEN_NO}})};
}

QString Printed::percent(const QString &column) const {
  return Decimal::ofUnits((header.decimal(column) * 10).rounded() * 1000).text() + "％";
}

QString Printed::sama(const QString &column) const {
  const QString name = text(column).trimmed();
  return name.isEmpty() ? name : name + "　様";
}

QString Printed::payday() const {
  const QString day = text("SYUKIN").trimmed();
  return day.isEmpty() ? day : "翌月 " + day + (day == "月末" ? "" : "日");
}

Row asFullMonth(const Row &line, qint64 HOKEN_RITU) {
  if (line.integer("RENTARU_KIKAN_F") != Period::Half) return line;
  RowSet full;
  full.take({{line}, line.columns});
  full.set(0, "RENTARU_KIKAN_F", Period::Full);
  MEISAI_KEISAN(full, 0, HOKEN_RITU);
  return full[0];
}
