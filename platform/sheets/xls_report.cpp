#include "xls_report.h"

#include <QFileInfo>

#include "../forms/progress_window.h"
#include "../print/preview.h"
#include "../print/table_watch.h"

void TXlsReport::BeginReport() {
  sheets.clear();
  now = -1;
}

void TXlsReport::BeginSheet(const QString &name, const QString &pages) {
  for (const Sheet &s : designs)
    if (!s.name.compare(name, Qt::CaseInsensitive)) {
      now = int(sheets.size());
      sheets << s;
      sheets[now].pages = pages.section('-', -1).toInt();
      return;
    }
  throw std::runtime_error(("「" + name + "」というシートはありません").toStdString());
}

Sheet &TXlsReport::sheet() {
  if (now < 0) throw std::logic_error("no sheet has begun");
  return sheets[now];
}

void TXlsReport::PageLayout(int way, int largest, int size) {
  if (size != 9) throw std::logic_error("only A4 is printed");
  Sheet &s = sheet();
  if (way == 2) s.paper = A4;
  s.largest = largest / 100.0;
}

void TXlsReport::PageMargins(int left, int right, int top, int bottom, int head, int foot) {
  Sheet &s = sheet();
  const int printable = 6;  // printers leave the paper's edge white
  s.left = qMax(left, printable);
  s.right = qMax(right, printable);
  s.top = top;
  s.bottom = bottom;
  s.head = head;
  s.foot = foot;
}

void TXlsReport::BeginList(int rows, int onAPage, int leftMargin) {
  BeginReport();
  BeginSheet(designs.first().name, QString("1-%1").arg(rows <= onAPage ? 1 : rows / onAPage + 1));
  PageLayout(0, 120, 9);
  PageMargins(leftMargin, 4, 14, 14, 10, 10);
}

Value &TXlsReport::CellByName(const QString &name) { return sheet().at(name); }
Value &TXlsReport::CellAt(int column, int row) { return sheet().at(column, row); }
void TXlsReport::RowPrepare(int base, int target) { sheet().copyLook(base + 1, target); }
void TXlsReport::EndSheet() { now = -1; }

void TXlsReport::Records(const QList<Row> &rows) {
  watchTables(sheet().name, rows.size());
  for (int i = 0; i < rows.size(); ++i) sheet().record(i, rows[i]);
}

bool TXlsReport::PrintReport(QWidget *owner) {
  Pages all;
  for (const ProgressIfFelt waiting(owner); const Sheet &s : sheets) all = all + pagesOf(s);
  return preview(owner, all);
}

QString TXlsReport::SaveReport(const QString &path) {
  const QFileInfo file(path);
  return saveWorkbook(file.path() + "/" + file.completeBaseName() + ".xlsx", sheets);
}
