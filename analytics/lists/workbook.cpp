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
    return SheetColumn{caption, name, 11, Look::Amount};
  };
  s.list("A2",
      {{"備考", "BIKOU", 8}, {"伝票番号", "DEN", 9}, {"請求月", "SEIKYU", 12}, {"件名", "KENMEI", 10},
          {"完了日", "KANRIXYOU", 12}, {"コード", "CODE", 8}, {"氏名", "NAME", 18},
          amount("外税売上", "sotouri"), amount("内税売上", "utiuri"), amount("非課税売上", "hikazeiuri"),
          amount("売上合計", "URI"), amount("内税", "UTIZEI"), amount("外税", "SOTOZEI"),
          amount("税合計", "ZEI"), amount("請求額", "SEIKYUGAKU"), amount("仕入額", "SIIREGAKU"),
          amount("利益", "RIEKIGAKU"), {"利益率", "RIEKI", 8, Look::Amount}, {"担当", "TANTOU", 14}});
  return s;
}

static QList<Value> cellsOf(const Row &r, const Scope &scope, TaxClasses classes) {
  // The list of write-offs alone calls them by what was written off.
  const bool asRental = r.integer("KENMEI_F") == Business::WriteOff && !scope.staff;
  QList<Value> cells{r["REMARK"], r["DEN_NO"], r["SERVED"],
      businessNames().text(asRental ? Business::Rental : r["KENMEI_F"]), display(r["FIRSTDAY"]),
      r["HON_CODE"], r["NAME"]};
  for (const char *column : {"SOTO_URIAGE", "UTI_URIAGE", "HIKAZEI_URIAGE"})
    cells << (classes == TaxClasses::Written ? Value(r.integer(column)) : Value());
  for (const char *column :
      {"M_URIAGE", "UTIZEI", "SOTOZEI", "TAX", "M_SEIKYU", "M_SIIRE", "M_RIEKI", "RATE"})
    cells << r.integer(column);
  return cells << r["SYAIN"];
}

Action exportingSales(const Scope &scope, const QString &folder, TaxClasses classes) {
  return {"エクセル", [=](Listing &s) {
            const int count = s.rows.size();
            if (!count) throw Refused("出力する売上が、ありません");
            TXlsReport xls({salesSheet()});
            xls.BeginList(count, 36, 8);
            xls.CellByName("A1") = "売上一覧" + scope.days() + "まで";
            xls.CellByName("P1") = display(Clock::today());
            for (int row = 0; row < count; ++row) {
              const QList<Value> cells = cellsOf(s.rows[row], scope, classes);
              for (int column = 0; column < cells.size(); ++column)
                xls.CellAt(column, row + 2) = cells[column];
            }
            xls.EndSheet();
            s.message(savedWorkbook(xls.SaveReport(folder + "売上一覧.xlsx")));
          }};
}

}  // namespace analytics
