// The sales rows that a list shows, saved as a workbook.
#include "platform/sheets/xls_report.h"
#include "sales_rows.h"

namespace analytics {

static Sheet salesSheet() {
  Sheet s("売上", A4Across);
  s.heading = "共通売上一覧";
  s.area = "A:S";
  s.put("A1:J1", {}, {.size = 12, .bold = true});
  s.put("P1:Q1", {}, {.align = Qt::AlignRight});
  s.put("R1", "日付");
  const auto amount = [](const QString &caption, const QString &name) {
    return Field{caption, name, 11, Look::Amount};
  };
  s.list("A2", {{"備考", "REMARK", 8}, {"伝票番号", "DEN_NO", 9}, {"請求月", "SERVED", 12},
                   oneOf({"件名", "KENMEI_F", 10}, businessNames()), {"完了日", "FIRSTDAY", 12},
                   {"コード", "HON_CODE", 8}, {"氏名", "NAME", 18}, amount("外税売上", "SOTO_URIAGE"),
                   amount("内税売上", "UTI_URIAGE"), amount("非課税売上", "HIKAZEI_URIAGE"),
                   amount("売上合計", "M_URIAGE"), amount("内税", "UTIZEI"), amount("外税", "SOTOZEI"),
                   amount("税合計", "TAX"), amount("請求額", "M_SEIKYU"), amount("仕入額", "M_SIIRE"),
                   amount("利益", "M_RIEKI"), {"利益率", "RATE", 8, Look::Amount}, {"担当", "SYAIN", 14}});
  return s;
}

static Row written(Row r, const Scope &scope, TaxClasses classes) {
  // The list of write-offs alone calls them by what was written off.
  if (r.integer("KENMEI_F") == Business::WriteOff && !scope.staff) r.set("KENMEI_F", Business::Rental);
  r.set("FIRSTDAY", display(r["FIRSTDAY"]));
  for (const char *amount :
      {"M_URIAGE", "UTIZEI", "SOTOZEI", "TAX", "M_SEIKYU", "M_SIIRE", "M_RIEKI", "RATE"})
    r.set(amount, r.integer(amount));
  for (const char *amount : {"SOTO_URIAGE", "UTI_URIAGE", "HIKAZEI_URIAGE"})
    r.set(amount, classes == TaxClasses::Written ? Value(r.integer(amount)) : Value());
  return r;
}

Action exportingSales(const Scope &scope, const QString &folder, TaxClasses classes) {
  return {"エクセル", [=](Listing &s) {
            const int count = s.rows.size();
            if (!count) throw Refused("出力する売上が、ありません");
            TXlsReport xls({salesSheet()});
            xls.BeginList(count, 36, 8);
            xls.CellByName("A1") = "売上一覧" + scope.days() + "まで";
            xls.CellByName("P1") = display(Clock::today());
            QList<Row> rows = s.rows.all();
            for (Row &row : rows) row = written(row, scope, classes);
            xls.Records(rows);
            xls.EndSheet();
            s.message(savedWorkbook(xls.SaveReport(folder + "売上一覧.xlsx")));
          }};
}

}  // namespace analytics
