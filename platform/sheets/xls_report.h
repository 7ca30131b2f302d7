// Fills sheets designed in code, in this order, then prints or saves them:
//   TXlsReport xls({salesSheet()});
//   xls.BeginReport();
//   xls.BeginSheet("売上", "1-3");
//   xls.PageLayout(0, 120, 9);
//   xls.PageMargins(4, 4, 14, 14, 10, 10);
//   xls.CellByName("KIKAN") = "2024/04/01～2024/04/30";
//   xls.Records(rows.all());
//   xls.EndSheet();                                 // a further sheet may begin
//   xls.PrintReport(this);                          // or:
//   xls.SaveReport(settings.excelFolder + "売上一覧.xlsx");
// Whatever goes wrong is thrown as a Japanese message.
#pragma once
#include "sheet.h"

class TXlsReport {
public:
  explicit TXlsReport(const QList<Sheet> &designs) : designs(designs) {}

  void BeginReport();  // empty sheets, as designed
  void BeginSheet(
      const QString &sheet, const QString &pages);  // "1-3": smaller, if need be, to fit on three pages

  // The paper lies as the sheet was designed (0) or stands upright (2); the print fills its width, enlarged
  // to so many per cent at most; the size is A4 (9).
  void PageLayout(int way, int largest, int size);
  void PageMargins(int left, int right, int top, int bottom, int head, int foot);  // millimetres

  // All four at once, for a report whose one sheet is a list of so many rows.
  void BeginList(int rows, int onAPage, int leftMargin);

  Value &CellByName(const QString &name);  // in capitals or not, or "A1"
  Value &CellAt(int column, int row);      // counted from 0
  void RowPrepare(
      int base, int target);  // the target row gets the look of the first record's, which is row base + 1

  void Records(const QList<Row> &);  // below the captions of the sheet's list

  void EndSheet();

  bool PrintReport(QWidget *owner);         // opens the preview, and tells whether it was printed
  QString SaveReport(const QString &path);  // see saveWorkbook; .xlsx whatever the path says

private:
  const QList<Sheet> designs;
  QList<Sheet> sheets;
  int now = -1;  // the sheet begun
  Sheet &sheet();
};
