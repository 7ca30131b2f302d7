// One daily report: written, changed, shown, checked by a superior, and on paper.
#include <QKeyEvent>

#include "activity/doors.h"
#include "activity/mail.h"
#include "app/business_names.h"
#include "app/numbers.h"
#include "composition.h"
#include "line.h"
#include "platform/print/preview.h"
#include "report.h"

namespace {
enum class Use { New, Change, View, Check };

QList<Field> lineColumns() {
  return {{"開始時間", "KAISI_TIME", 8}, {"終了時間", "SYURIXYOU_TAIMU", 8},
      oneOf({"対象先", "TAISXYOU_CODE", 8}, targetKinds()), {"氏名", "NAME", 14},
      oneOf({"訪問", "HOUMON_F", 4}, {{Mark::On, "訪問"}}),
      oneOf({"実施計画", "J_F", 8}, {{Planned::ByActionPlan, "実施計画"}}), {"行動", "KOUDOU", 16},
      {"備考", "KOUDOU_NAIYOU", 16}, oneOf({"結果", "KEXTUKA_T", 6}, resultNames()),
      {"成約額", "SEIYAKU_GAKU", 7, Look::Amount}, oneOf({"見込件名", "MIKOMI_T", 8}, businessNames()),
      {"見込額", "MIKOMI_GAKU", 7, Look::Amount}, {"予定日", "YOTEI_DAY", 10}, {"予定", "YOTEI", 10}};
}

class ReportScreen : public Screen {
public:
  ReportScreen(QWidget *owner, const QString &title, DailyReport &report, Use use)
      : Screen(owner, title), report(report), header(report.header), use(use) {
    onlyShows = use == Use::View;
    sums.start();
    follow(report.lines, this, [this] { put(sums, 0, this->report.figures()); });
    QList<QWidget *> first{dayPanel(), amountsPanel()};
    if (!writes()) first << (use == Use::View ? checksPanel() : checkButtons());
    QWidget *top = row(first), *minutes = minutesPanel();
    QWidget *tools = writes() ? lineButtons() : nullptr;
    report.lines.fields = lineColumns();
    grid = table(report.lines);
    grid->rowsWanted = 10;
    grid->viewport()->installEventFilter(this);
    grid->opened = [this](int row) { guarded([=, this] { openLine(row); }); };
    QList<QWidget *> all{row({captioned("担当", fixed(header, "SYAIN", 16)),
                             captioned("日報日", fixed(header, "NYURIXYOKU_DAY")),
                             captioned("入力日", fixed(header, "TOUROKU_DAY")), nullptr}),
        top, minutes, grid, buttons()};
    if (tools) all.insert(all.indexOf(grid), tools);
    arrange(column(all));
    resize(grid->windowSize({}).width(), sizeHint().height());
    grid->selectRow(0);
    if (use == Use::New)
      focus("KAISI_TIME");
    else
      grid->setFocus();
  }

protected:
  bool eventFilter(QObject *o, QEvent *e) override {
    if (e->type() != QEvent::MouseButtonDblClick || !writes() || report.lines.size())
      return Screen::eventFilter(o, e);
    message("行動を新たに入力する場合は、行動追加をクリックしてください");
    return true;
  }

private:
  DailyReport &report;
  Record &header;
  const Use use;
  Record sums{"NIXTUPOU_HEADER"};
  Grid *grid = nullptr;

  bool writes() const { return use == Use::New || use == Use::Change; }
  QWidget *withUnit(QWidget *box, const QString &unit) { return row({box, note(unit), nullptr}); }

  QWidget *dayPanel() {
    const auto required = [this](const char *column) {
      QWidget *typed = box(header, column, 7);
      return writes() ? withUnit(typed, "※") : typed;
    };
    return panel("行動時間・走行距離",
        {{"行動開始", required("KAISI_TIME")}, {"行動終了", required("END_TIME")},
            {"稼働率", withUnit(fixed(header, "KADOU_RITU", 5), "%")},
            {"走行開始", required("KAISI_KIXYORI")}, {"走行終了", required("SYURIXYOU_KIXYORI")},
            {"走行距離", withUnit(fixed(header, "SOUKOU_KIXYORI", 5), "KM")}},
        3);
  }

  QWidget *amountsPanel() {
    return panel("成約・見込",
        {{"成約合計額", fixed(sums, "GOUKEI_SEIYAKUGAKU", 11, Look::Amount)},
            {"見込合計額", fixed(sums, "MIKOMI_GAKU", 11, Look::Amount)}},
        1);
  }

  QWidget *minutesPanel() {
    QList<Entry> all;
    for (const TimeSpent &with : timesSpent()) all << Entry{with.name, fixed(sums, with.column, 4)};
    all << Entry{"合計時間", fixed(sums, "GOUKEI_KADOU_FUN", 4)}
        << Entry{"行動数", withUnit(fixed(sums, "KOUDOU_GOUKENSUU", 3), "件")}
        << Entry{"訪問数", withUnit(fixed(sums, "HOUMON", 3), "件")};
    return panel("時間構成(分）", all, int(all.size()));
  }

  QWidget *checksPanel() {
    return panel("上司確認",
        {{"上司1", fixed(header, "SYATIXYOU_KENIN", 5)}, {"上司2", fixed(header, "BUTIXYOU_KENIN", 5)},
            {"上司3", fixed(header, "JIXYOUSI_KENIN", 5)}},
        3);
  }

  QWidget *checkButtons() {
    const auto check = [this](const QString &rank, const QString &mark) {
      QWidget *press = aside(rank, [=, this] { header.set(mark, "検収"); }), *typed = box(header, mark, 8);
      typed->setAccessibleName(rank);
      return Entry{"", row({column({press, typed}), nullptr})};
    };
    return panel("日報上司チェック",
        {check("社長", "SYATIXYOU_KENIN"), check("専務", "JIXYOUSI_KENIN"), check("部長", "BUTIXYOU_KENIN")},
        3);
  }

  QWidget *lineButtons() {
    return row(
        {button("行動追加", [this] { addLine(); }), aside("行動削除", [this] { removeLine(); }), nullptr});
  }

  QWidget *buttons() {
    QList<QWidget *> all{aside("構成詳細", [this] { openChart(); }), nullptr};
    if (!writes())
      all.insert(1, aside(use == Use::View ? "メール" : "コメント",
                        [this] { mailAboutDailyReport(this, header.row()); }));
    return row(all << button(writes() ? "終了" : "閉じる", [this] { finish(); }));
  }

  void handDay() {
    dmdata.dmNYURIXYOKU_DAY = header.day("NYURIXYOKU_DAY");
    if (writes()) dmdata.dmTANTOU_SYAINCODE = header.integer("SYAIN_CODE");
  }

  void addLine() {
    refuseAny({needs(header, "KAISI_TIME", "開始時間を入力してください"),
        needs(header, "END_TIME", "終了時間を入力してください")});
    handDay();
    if (!show<TNIXTUPOU_NAIYOU_FRM>(this)) return;
    const int row = report.addLine();
    takeReportLine(report.lines, row);
    grid->selectRow(row);
  }

  void openLine(int row) {
    handDay();
    dmdata.line = report.lines[row];
    if (!writes())
      show<TNIXTUPOU_NAIYOU_DENWAFRM>(this);
    else if (show<TNIXTUPOU_NAIYOU_HEN_FRM>(this))
      takeReportLine(report.lines, row);
  }

  void removeLine() {
    const int row = grid->row();
    if (row < 0 || !confirm("削除確認", "この入力内容を削除しますか？")) return;
    report.removeLine(row);
    grid->selectRow(qMin(row, report.lines.size() - 1));
  }

  void openChart() {
    if (!report.lines.size()) throw Refused("日報が、1行も入力されていません");
    const auto chart = use == Use::New      ? ::show<TNIXTUPOUCHARTSINFRM>
                       : use == Use::Change ? ::show<TNIXTUPOUCHARTHENFRM>
                       : use == Use::View   ? ::show<TNIXTUPOUDENCHARTFRM>
                                            : ::show<TNIXTUPOUJIXYOUCHFRM>;
    showComposition(this, chart,
        "日付" + display(header["NYURIXYOKU_DAY"]) + "  担当者" + header.text("SYAIN"),
        [this](const QString &column) { return (column == "GOUKEI_FUN" ? header : sums).integer(column); });
  }

  void finish() {
    const auto store = [this](Transaction &t) {
      if (writes())
        report.write(t);
      else
        report.writeCheck(t);
    };
    if (use != Use::View && !write(store)) return;
    dmdata.dmDEN_NO = header.integer("NO_ID");
    accept();
  }
};

bool stored(QWidget *owner, const QString &title, Use use) {
  DailyReport report(dmdata.dmDEN_NO);
  if (use == Use::Change) report.header.set("TOUROKU_DAY", Clock::today());
  return ReportScreen(owner, title, report, use).exec() == QDialog::Accepted;
}

Pages paper(qint64 number) {
  const DailyReport report(number);
  const auto fact = [&](const QString &caption, const QString &column, const QString &unit = {}) {
    return Fact{caption,
        display(report.header[column], Look::Amount) + (report.header.has(column) ? unit : QString())};
  };
  Document d("営　業　日　報", A4Across);
  d.subject = QString::number(number);
  d.head("（社内用）", {fact("日付", "NYURIXYOKU_DAY"), {"日報番号", d.subject}});
  d.section("",
      {fact("担当", "SYAIN"), fact("行動開始", "KAISI_TIME"), fact("行動終了", "END_TIME"),
          fact("稼働率", "KADOU_RITU", "％"), fact("件数", "KOUDOU_GOUKENSUU"), fact("訪問", "HOUMON"),
          fact("走行開始", "KAISI_KIXYORI"), fact("走行終了", "SYURIXYOU_KIXYORI"),
          fact("走行距離", "SOUKOU_KIXYORI", "KM"), fact("上司1", "SYATIXYOU_KENIN"),
          fact("上司2", "BUTIXYOU_KENIN"), fact("上司3", "JIXYOUSI_KENIN")},
      6);
  QList<Fact> minutes;
  for (const TimeSpent &with : timesSpent()) minutes << fact(with.name, with.column);
  d.section("時間合計（分）", minutes << fact("合計", "GOUKEI_KADOU_FUN"), 7);
  d.section("金額合計", {fact("見込み合計", "MIKOMI_GAKU"), fact("成約合計", "GOUKEI_SEIYAKUGAKU")}, 2);
  d.y += 4;
  d.table({
      .columns = {{"開始時間", 16, {"KAISI_TIME"}}, {"終了時間", 16, {"SYURIXYOU_TAIMU"}},
          {"対象先", 16, {"TAISXYOU_CODE"}, Look::Plain, {}, targetKinds()}, {"氏名", 38, {"NAME"}},
          {"行動", 32, {"KOUDOU_CODE"}, Look::Plain, {}, actionNames()},
          {"結果", 14, {"KEXTUKA_T"}, Look::Plain, {}, resultNames()},
          {"見込件名", 17, {"MIKOMI_T"}, Look::Plain, {}, businessNames()}, {"備考", 0, {"KOUDOU_NAIYOU"}},
          {"次回予定日", 20, {"YOTEI_DAY"}}, {"見込額", 18, {"MIKOMI_GAKU"}, Look::Amount},
          {"成約額", 18, {"SEIYAKU_GAKU"}, Look::Amount}},
      .rows = report.lines.all(),
  });
  return d;
}
}  // namespace

SCREEN(TNYIXTUPOU_SINKI_FRM) {
  DailyReport report(drawn(newNumber), dmdata.dmTANTOU_SYAINCODE, dmdata.dmNYURIXYOKU_DAY);
  return ReportScreen(owner, "営　業　日　報", report, Use::New).exec() == QDialog::Accepted;
}
SCREEN(TNYIXTUPOU_HENKOU_FRM) { return stored(owner, "営　業　日　報", Use::Change); }
SCREEN(TNYIXTUPOU_DENWA_FRM) { return stored(owner, "営 業 日 報 確 認", Use::View); }
SCREEN(TNYIXTUPOU_DENWA_FRM1) { return stored(owner, "日　報　チ　ェ　ッ　ク", Use::Check); }

SCREEN(TNIXTUPOU_INFRM) {
  Screen s(owner, "日報印刷");
  const auto print = [&, number = dmdata.dmDEN_NO] {
    preview(&s, paper(number));
    s.accept();
  };
  s.arrange(s.column(
      {s.note("この日報を印刷します。"), s.row({s.button("日報印刷", print), nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}
