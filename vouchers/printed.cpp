#include "printed.h"

#include "charge.h"
#include "voucher.h"

Printed::Printed(qint64 DEN_NO, From from) : header(voucherHeader(DEN_NO)) {
  lines.compute("PUBLIC", Kind::Integer,
      [](const Row &r) -> Value { return r.integer("KOKUHO_SEIKYU") + r.integer("KOUHI_SEIKYU"); });
  lines.load(
      QString("select * from %1 where DEN_NO = :NO and MITUMORI_F > 10 order by SERVISE_CODE, SYOHIN_CODE, NO_ID")
          .arg(from == From::Voucher ? "DEN_SUB" : "DEN_SUB_KEIYAKU"),
      {{"NO", DEN_NO}});
}

QString Printed::payday() const {
  const QString day = text("SYUKIN").trimmed();
  return day.isEmpty() ? day : "翌月 " + day + (day == "月末" ? "" : "日");
}

void countFullMonths(RowSet &lines, qint64 HOKEN_RITU) {
  for (int i = 0; i < lines.size(); ++i) {
    if (lines[i].integer("RENTARU_KIKAN_F") != 2) continue;
    lines.set(i, "RENTARU_KIKAN_F", 1);
    MEISAI_KEISAN(lines, i, HOKEN_RITU);
  }
}
