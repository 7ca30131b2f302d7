#include "workbooks.h"

#include "app/settings.h"
#include "platform/sheets/sheet.h"

namespace {
Field number(const QString &caption, const QString &name) { return {caption, name, 11, Look::Amount}; }

const QList<Field> figures{number("入力日数", "NYURIXYOKUBI"), number("合計時間", "GOUFUN"),
    number("行動時間", "GOUKODOUFUN"), number("稼働率", "KADOURITU"), number("走行距離", "KIXYORI"),
    number("行動件数", "GOUKOUKEN"), number("訪問件数", "GOUHOUKEN"), number("見込件数", "GOUMIKOMIKEN"),
    number("見込み額", "GOUMIKOMI"), number("成約額", "GOUSEIYAKU")};

// Captions from column B of this row, counted from 1, and the rows below them.
void block(Sheet &s, int captions, const QList<Field> &fields, const QList<Row> &rows) {
  s.list(QString("B%1").arg(captions), fields);
  for (Row r : rows) {
    for (const Field &f : fields)
      if (!r.has(f.name)) r.set(f.name, 0);
    s.record(int(r.integer("PLACE")) - 1, r);
  }
}

Sheet sheet(const QString &name) {
  Sheet s(name, A4Across);
  s.left = s.right = 8;
  s.pages = 1;
  s.largest = 1.2;
  s.widths("A", {2});
  return s;
}

void text(Sheet &s, const QString &range, const QString &name, const QString &value) {
  s.field(range, name);
  s.at(name) = value;
}

void breakdowns(Sheet &s, int kinds, int actions, const Analysed &a) {
  actions = qMax(actions, kinds + int(a.kinds.size()) + 2);  // the firm may have added kinds of targets
  s.put(QString("B%1:D%1").arg(kinds - 1), "対象別件数・期間", {.bold = true});
  block(s, kinds,
      {oneOf({"対象", "TAISXYOU_CODE", 10}, targetKinds()), number("件数", "A_KEN"),
          number("比率", "KENHIRITU"), number("時間", "A_FUN"), number("時間比率", "A_FUNHI")},
      a.kinds);
  s.put(QString("B%1:D%1").arg(actions - 1), "対象先別行動件数・期間", {.bold = true});
  block(s, actions,
      {oneOf({"対象", "TAISXYOU_CODE", 12}, targetKinds()), oneOf({"行動", "KOUDOU_CODE", 22}, actionNames()),
          number("件数", "B_KEN"), number("時間", "B_FUN")},
      a.actions);
  s.repeated = 0;
}
}  // namespace

QString saveStaffWorkbook(const ReportScope &scope, const Analysed &a) {
  Sheet s = sheet("SHEET1");
  text(s, "B1:D1", "SYAIN", staffName(scope.staff));
  text(s, "B2:D2", "KIKAN", "期間" + scope.days());
  block(s, 3, figures, a.staff);
  breakdowns(s, 7, 21, a);
  return saveWorkbook(settings.csvFolder + "日報分析.xlsx", {s});
}

QString saveCompanyWorkbook(const ReportScope &scope, const Analysed &a) {
  Sheet staff = sheet("担当別"), company = sheet("全社");
  text(staff, "B2:E2", "KIKAN", "期間" + scope.days());
  block(staff, 3, QList<Field>{{"担当", "SYAIN", 16}} + figures, a.staff);
  text(company, "B3:D3", "KIKAN2", "期間" + scope.days());
  breakdowns(company, 5, 19, a);
  return saveWorkbook(settings.csvFolder + "全社日報分析.xlsx", {staff, company});
}
