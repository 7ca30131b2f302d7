// The monitoring and the selection report on paper: one sheet each, to be faxed to the care manager's office.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "platform/forms/screen.h"
#include "platform/print/preview.h"
#include "platform/sheets/sheet.h"
#include "rental/delivery/doors.h"
#include "reports.h"

namespace {
// Written row by row on 24 columns. A long text makes its row higher, and what follows moves down.
class ReportSheet {
public:
  struct Cell {
    int columns;
    Value value;
    bool caption = false;
  };
  using Cells = QList<Cell>;
  static Cell caption(int columns, const QString &text) { return {columns, text, true}; }

  ReportSheet(const QString &title, const Row &report) : sheet(title), report(report) {
    sheet.widths("A", QList<double>(across, 3.7));
    sheet.largest = 1.2;
    sheet.numbered = true;
  }

  QString text(const QString &column) const { return display(report[column]).trimmed(); }

  // It goes to the office whose name was typed. Of several with that name, to the one that was chosen.
  void head(const QString &officeColumn, const QString &nameColumn) {
    const QString officeName = text(nameColumn);
    const Rows found = connection->rows(
        "select first 1 * from SISETU_T where SYSSETU_NME = :NAME or SYSETU_CODE = :OFFICE"
        " order by iif(SYSSETU_NME = :NAME, 0, 1), iif(SYSETU_CODE = :OFFICE, 0, 1)",
        {{"NAME", officeName}, {"OFFICE", report[officeColumn]}});
    const Row firm = ownFirm();
    const auto office = [&](const QString &column) {
      return found.isEmpty() ? QString() : found[0].text(column);
    };
    const auto both = [this](const QString &theirs, const QString &ours, const Type &type = {}) {
      sheet.put(range(0, 13), theirs, type);
      sheet.put(range(14, 10), ours, type);
      sheet.height(row, row, 5);
      ++row;
    };
    both("事業所様 " + (officeName.isEmpty() ? office("SYSSETU_NME") : officeName), firm.text("CAMPANY_NAME"),
        {.size = 10.5, .bold = true});
    both(sama(text("KEA_NAME")), firm.text("CAMPANY_ADDRESS"));
    both("〒　" + office("YUUBIN") + "　" + office("JUUSHO"),
        "TEL " + firm.text("CAMPANY_TEL") + "　FAX " + firm.text("CAMPANY_FAX"));
    both("FAX " + office("FAX") + "　TEL " + office("TEL"), "担当　　" + text("SYAIN"));
    line(sheet.name, {.size = 16, .align = Qt::AlignHCenter, .bold = true}, 12);
  }

  void line(const QString &words, const Type &type = {.size = 8}, double height = 5) {
    sheet.put(range(0, across), words, type);
    sheet.height(row, row, height);
    ++row;
  }

  // As high as so many lines at least.
  void ruled(const Cells &cells, int lines = 1) {
    int column = 0;
    bool fits = true;
    for (const Cell &c : cells) {
      const bool number = std::holds_alternative<qint64>(c.value);
      const Type type{.align = number ? Qt::AlignRight : Qt::AlignLeft, .prose = lines > 1};
      const QString place = range(column, c.columns);
      sheet.put(place, c.value, type, number ? Look::Amount : Look::Plain);
      if (c.caption) sheet.ground(place);
      fits &= linesOf(display(c.value), type, c.columns * 7.5 - 2 * cellPadding) <= lines;
      column += c.columns;
    }
    sheet.grid(range(0, across));
    if (fits) sheet.height(row, row, lines * Type().lineHeight() + 1.4);
    ++row;
  }

  void prose(const QString &title, const QString &column, int lines, const Cells &beside = {}) {
    int rest = across;
    for (const Cell &c : beside) rest -= c.columns;
    gap();
    ruled(Cells{caption(rest, title)} + beside);
    ruled({{across, text(column)}}, lines);
  }

  // So many rows, empty ones too. Those that have no room follow at the end, on a page of their own.
  void table(const Cells &captions, const QList<QList<Value>> &rows, int room) {
    tableCaptions = captions;
    tableRows(rows.mid(0, room), room);
    overflow = rows.mid(room);
    if (!overflow.isEmpty()) line(QString("※ほか%1件は、最後のページに続きます。").arg(overflow.size()));
  }

  void home() {
    const auto mark = [this](const QString &name, const QString &column) {
      return Cells{caption(3, name), {1, text(column)}};
    };
    gap();
    ruled(Cells{caption(4, "住環境確認")} + mark("屋内移動", "YANAI_IDOU") + mark("屋外移動", "YAGAI_IDOU") +
          mark("外出", "GAISITU") + mark("排泄", "HAISETU") + mark("入浴", "NYUYOKU"));
    line("― 問題なし　△改善検討　×改善必要");
  }

  void gap() { line({}, {}, 2); }

  Pages finished() {
    if (!overflow.isEmpty()) {
      sheet.breaks << row - 1;
      line(sheet.name + "（続き）　" + sama(text("NAME")), {.size = 12, .bold = true}, 10);
      tableRows(overflow, 0);
    }
    Pages pages = pagesOf(sheet);
    pages.subject = text("NAME");
    return pages;
  }

private:
  static constexpr int across = 24;
  Sheet sheet;
  const Row report;
  int row = 1;
  Cells tableCaptions;
  QList<QList<Value>> overflow;

  QString range(int first, int columns) const {
    return QString("%1%3:%2%3")
        .arg(QChar('A' + first), QChar('A' + first + columns - 1), QString::number(row));
  }

  void tableRows(const QList<QList<Value>> &rows, int atLeast) {
    ruled(tableCaptions);
    for (int i = 0; i < qMax(int(rows.size()), atLeast); ++i) {
      Cells cells;
      for (int c = 0; c < tableCaptions.size(); ++c)
        cells << Cell{tableCaptions[c].columns, rows.value(i).value(c)};
      ruled(cells);
    }
  }
};

const auto caption = ReportSheet::caption;

QString checksOf(const Row &item) {  // the accessories aren't reported
  static const ColumnMap checks{{"使用確認", "SIYOU_KAKUNIN"}, {"本体", "HONTAI"}, {"モータ―", "MOTER"},
      {"マットレス", "MAXTUTORESU"}, {"継続利用", "KEIZOKU_RIYOU"}};
  QString all;
  for (const auto &[name, column] : checks)
    if (const QString mark = item.text(column).trimmed(); !mark.isEmpty()) all += name + mark + " ";
  return all;
}

Pages monitoringSheet(qint64 NO_ID) {
  Monitoring m;
  m.open(NO_ID);
  ReportSheet s("福祉用具モニタリングご報告", m.report.row());
  const QString level = careLevels().text(m.report["NINTEI_F"]);
  const QString period = m.report.has("KAIGONINTEI_DAY1")
                             ? s.text("KAIGONINTEI_DAY1") + "～" + s.text("KAIGONINTEI_DAY2")
                             : QString();
  s.head("SYSETU_CODE", "SYSETU_NAME");
  s.ruled({caption(3, "実施日時"), {5, s.text("JIXTUSI_DAY")}, caption(3, "前回実施"),
      {4, s.text("ZENKAI_JIXTUSI_DAY")}, caption(3, "面談対象"), {6, s.text("MEN_TAI")}});
  s.ruled({caption(3, "氏名"), {5, s.text("NAME")}, caption(3, "介護認定"), {4, level},
      caption(3, "認定期間"), {6, period}});
  s.line("◎・・異常なし　○・・メンテナンス済み　　△・・要交換　　▲・・要相談", {.size = 8}, 6);
  QList<QList<Value>> items;
  for (const Row &item : m.items.all()) items.append({item["SERVICE_NAME"], item["HINMEI"], checksOf(item)});
  s.table({caption(5, "サービス名"), caption(8, "品名"), caption(11, "点検")}, items, 19);
  s.prose("福祉用具に関する特記事項", "FUKUSIYOUGU_TOXTUKI", 2);
  s.gap();
  s.ruled({caption(20, "援助目標"), caption(4, "達成状況")});
  s.ruled({caption(3, "長期目標"), {17, s.text("ENJIXYO_TIXYOUKI_MOKU")},
              {4, s.text("TXYOUKI_TAXTUSEI_JIXYOUKIXYOU")}},
      2);
  s.ruled({caption(3, "短期目標"), {17, s.text("TANKI_MOKUHIXYOU")}, {4, s.text("TANKI_TAXTUSEIJIXYOU")}}, 2);
  s.prose("お客様の様子・ご利用状況", "YOUSU_JIXYOUKIXYOU", 2);
  s.prose("その他（新たなニーズ・課題）", "SONOTA_NIZU", 2);
  s.home();
  return s.finished();
}

Pages selectionSheet(qint64 DEN_NO) {
  Record report;
  openSelection(report, DEN_NO);
  ReportSheet s("福祉用具選定のご報告", report.row());
  const auto said = [&](int columns, const QString &words, const QString &column) {
    return ReportSheet::Cell{columns, words + "　" + s.text(column)};
  };
  s.head("SISETU_CODE", "SISETU_NAME");
  s.ruled({caption(3, "お客様名"), {13, s.text("NAME")}, caption(3, "面談相手"), {5, s.text("SOUDAN_SYA")}});
  s.ruled({caption(3, "ご住所"), {13, s.text("ADRESS")}, caption(3, "電話番号"), {5, s.text("TEL")}});
  s.prose("ご相談内容", "SOUDAN_NAIYOU", 4, {said(6, "相談者", "SOUDAN_SYA"), said(5, "日時", "SOUDAN_DAY")});
  s.gap();
  s.ruled({caption(7, "選定商品"), {5, s.text("JIXTUSEKI")}, said(4, "期間", "KIKAN"),
      said(8, "お客様宅訪問日", "HOUMON_DAY")});
  QList<QList<Value>> products;
  for (const Row &product : selectedProducts(DEN_NO)) products << product.values;
  s.table({caption(7, "サービス名"), caption(14, "品名"), caption(3, "単位数")}, products, 9);
  s.ruled({caption(21, "合計"), {3, report.integer("TANI")}});
  s.prose("選定理由", "SENTEI_RIYU", 4);
  s.prose("納品時適合状況", "NOUHINJI_TEKIGOU", 4,
      {said(5, "適合状況", "TEKIGOU"), said(6, "面談対象", "NOUHINJI_TAISYOU"),
          said(5, "日時", "NOUHIN_DAY")});
  s.ruled({said(24, "次回確認予定日", "JIKAI_YOTEI_DAY")});
  s.prose("納品後適用状況", "NOUHINGO_TEKIYOUJIXYOUKIXYOU", 4,
      {said(6, "面談対象", "NOUHINGO_SOUDAN_TAISYOU"), said(5, "日時", "NOUHINGO_DAY")});
  s.home();
  return s.finished();
}

bool offerPrint(QWidget *owner, const QString &caption, Pages (*sheet)(qint64)) {
  Screen s(owner, caption);
  const auto print = [&, number = dmdata.dmDEN_NO] {
    preview(&s, sheet(number));
    s.accept();
  };
  s.arrange(s.column({s.note("ケアマネージャーへの報告書を印刷します。"),
      s.row({s.button(caption, print), nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}
}  // namespace

SCREEN(TMONITARING_INFRM) { return offerPrint(owner, "モニタリング印刷", monitoringSheet); }
SCREEN(TSENTEI_IN_MENYU_FRM) { return offerPrint(owner, "選定報告印刷", selectionSheet); }
