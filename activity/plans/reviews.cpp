// A plan as superiors see it: at its three approvals, as it was approved, and as it stands now.
#include "app/codes.h"
#include "plan_screen.h"
#include "platform/print/preview.h"
#include "progress.h"

namespace {
struct Shown {
  QString caption, column;
  bool rate = false;
};
const QList<Shown> salesFigures{{"目標", "URI_MOKUHIXYOU"}, {"売上", "URI_URIAGE"}, {"受注残", "URI_KAKUTEI"},
    {"裏付率", "URI_TA", true}, {"目標", "URI_RIMOKU"}, {"利益", "URI_RIEKI"}, {"受注残", "URI_RIKAKUTEI"},
    {"裏付率", "RI_TA", true}};
const QList<Shown> planFigures{{"計画数", "M_KEIKAKU"}, {"行動数", "M_JIXTUSI"},
    {"進捗率", "M_KOUDOUSINTIXYOKU", true}, {"実施目標", "MIKOMI_GAKU"}, {"成約額", "M_SEIYAKU"},
    {"達成率", "M_TAXTUSEI", true}};
const Choices decisions{{PlanState::SentBack, "見直"}, {PlanState::Approved, "承認"}};

QList<Column> figureColumns() {
  QList<Column> all;
  for (const Shown &f : salesFigures + planFigures) all << Column{f.column, Kind::Integer};
  return all;
}

std::pair<QString, QString> textCaptions(const PlanPhase &p) {
  if (p.stage == PlanStage::MonthStart) return {"月初報告", "月初問題点"};
  return {p.word + "報告", p.word + "問題"};
}

class Review : public PlanScreen {
protected:
  Review(QWidget *owner, const QString &title) : PlanScreen(owner, title) { requirePlan(); }
  Record figures{figureColumns()};

  void setFigures(const Parameters &values) { put(figures, 0, values); }
  void takeSales(Month month) {
    Transaction t;
    setFigures(salesProgress(t, plan.staffCode, month));
  }

  // The stages up to one, side by side; those up to another lead to their copies.
  QWidget *reports(PlanStage::Code last, qint64 lastCopy) {
    onlyShown += {"GETU_KAISI_HOUKOKU", "GETU_KAISI_MONDAI", "GETU_NAKA_HOUKOKU", "GETU_NAKA_MONDAI",
        "GETU_MATU_HOUKOKU", "GETU_MATU_MONDAI"};
    QList<QWidget *> stages;
    for (const PlanPhase &p : planPhases().first(last)) {
      const auto [report, problems] = textCaptions(p);
      QList<QWidget *> state{stateBox(p.stage, decisions), fixed(plan.header, p.day, 10), nullptr};
      if (p.stage <= lastCopy) state.insert(2, copyButton(p.word + "確認", p.stage));
      stages << panel("",
          {{p.word + "承認", row(state)}, {report, memo(plan.header, p.report, 3)},
              {problems, memo(plan.header, p.problems, 2)}, {p.word + "コメント", stageComments(p.stage)}},
          1);
    }
    return panel("担当者報告", {{"", row(stages)}}, 1);
  }

  QWidget *progress(const QString &salesTitle, const RowSet &lines) {
    setFigures(planProgress(lines));
    const auto boxes = [this](const QString &title, const QList<Shown> &all) {
      QList<Entry> entries;
      for (const Shown &f : all)
        entries << Entry{
            f.caption, f.rate ? counted(figures, f.column, "%") : fixed(figures, f.column, 10, Look::Amount)};
      return panel(title, entries, int(all.size()) / 2);
    };
    return row({boxes(salesTitle, salesFigures), boxes("実施計画進捗", planFigures)});
  }

  Grid *linesOf(RowSet &lines, const QList<Field> &columns, bool (*dialog)(QWidget *)) {
    lines.fields = columns;
    grid = table(lines);
    grid->rowsWanted = 9;
    grid->opened = [=, this, &lines](int row) { guarded([&] { openPlanLine(this, lines, row, dialog); }); };
    return grid;
  }

  void arrangeWide(QWidget *all) {
    arrange(all);
    resize(grid->windowSize({}).width(), sizeHint().height());
  }

private:
  Grid *grid = nullptr;
};

class Approval : public Review {
public:
  Approval(QWidget *owner, const QString &title, PlanStage::Code stage, bool (*lineDialog)(QWidget *))
      : Review(owner, title), stage(stage) {
    const bool start = stage == PlanStage::MonthStart;
    if (start && plan.state(stage) >= PlanState::SentBack) chosen.set("STATE", plan.state(stage));
    QList<QWidget *> all{heading({}), decision(start ? "過去コメント" : "コメント")};
    if (start) {
      const PlanPhase &p = phaseOf(stage);
      all << panel("",
                 {{"月初報告", memo(plan.header, p.report)}, {"月初問題点", memo(plan.header, p.problems)}},
                 1)
          << note("実 施 計 画 訪 問 リ ス ト");
    } else {
      takeSales(plan.month);
      all << reports(stage, stage - 1) << progress("現在売上進捗", plan.lines);
    }
    all << linesOf(plan.lines, start ? plannedColumns("実施目標") : workedColumns(), lineDialog)
        << row({total(start ? "実施目標合計" : "見込合計"), nullptr, button("閉じる", [this] { finish(); })});
    arrangeWide(column(all));
  }

private:
  const PlanStage::Code stage;
  Record chosen{{{"STATE", Kind::Integer}}};

  QWidget *decision(const QString &comments) {
    QWidget *ticks = row({tick(chosen, "STATE", "承認", PlanState::Approved, {}),
        tick(chosen, "STATE", "見直し", PlanState::SentBack, {}), commentButton(stage),
        note("見直しの場合は、必ずコメントを入力してください"), nullptr});
    return panel("上司承認・コメント", {{"", ticks}, {comments, allComments("コメント確認")}});
  }

  void finish() {
    const auto state = PlanState::Code(chosen.integer("STATE"));
    refuseAny({{!state, "承認チェックを行なってください", "STATE"},
        {state == PlanState::SentBack && !commented, "コメントを入力してください"}});
    save([&](Transaction &t) { decideOn(t, plan, stage, state); });
  }
};
}  // namespace

SCREEN(TJIXTUSI_KEIKAKUSINSEIFRM) {
  return Approval(owner, "実施計画承認(%1計画書)", PlanStage::MonthStart, show<TJIXTUSI_NAIYOUDENFRM>)
             .exec() == QDialog::Accepted;
}
SCREEN(TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM) {
  return Approval(owner, "%1計画書中間報告承認", PlanStage::MidMonth, show<TJIXTUSI_NAIYSINDENFRM22>)
             .exec() == QDialog::Accepted;
}
SCREEN(TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm) {
  return Approval(owner, "%1計画書月末報告承認", PlanStage::MonthEnd, show<TJIXTUSI_NAIYOUNIDENFRM>).exec() ==
         QDialog::Accepted;
}

class TJIXTUSI_KEIKAKUDENWA : public Review {
public:
  TJIXTUSI_KEIKAKUDENWA(QWidget *owner, const PlanPhase &p) : Review(owner, "%1計画書（" + p.word + "）") {
    countPlanLines(copy);
    copy.load(
        "select * from JIXTUSIKEIKAKU_SUB_HOZON"
        " where SYAIN_CODE = :STAFF and FIRSTDAY = :FIRST and DAN_F = :STAGE order by HOUMON_YODAY, J_NO",
        plan.key() + Parameters{{"STAGE", p.stage}});
    if (copy.size())
      for (const Shown &f : salesFigures) figures.set(f.column, copy[0][f.column]);
    QWidget *texts = reports(PlanStage::MonthEnd, PlanStage::MonthEnd);
    static const QColor grounds[]{"#E6F1E8", "#E4EEF7", "#F8EFDF"};
    QPalette tinted = texts->palette();
    tinted.setColor(QPalette::Window, grounds[p.stage - 1]);
    texts->setPalette(tinted);
    texts->setAutoFillBackground(true);
    arrangeWide(column({heading({captioned("コメント確認", allComments("全コメント確認"))}), texts,
        progress("承認時売上進捗", copy),
        linesOf(copy, workedColumns() << Field{"番号", "NO_ID", 5}, ::show<TJIXTUSI_NAIYOUNIDEN_hozonFRM>),
        row({nullptr, commentButton(p.stage), closeButton()})}));
  }

private:
  RowSet copy;
};
SCREEN(TJIXTUSI_KEIKAKUDENWA) {
  return TJIXTUSI_KEIKAKUDENWA(owner, phaseOf(dmdata.dmCRE_F)).exec() == QDialog::Accepted;
}

class TJIXTUSI_KEIKAKUDENWASINFRM : public Review {
public:
  TJIXTUSI_KEIKAKUDENWASINFRM(QWidget *owner) : Review(owner, "%1計画書進捗チェック") {
    takeSales(Month::current());
    arrangeWide(column({heading({captioned("コメント確認", allComments("全コメント確認"))}),
        reports(PlanStage::MonthEnd, PlanStage::MonthEnd), progress("現在売上進捗", plan.lines),
        linesOf(plan.lines, workedColumns(), ::show<TJIXTUSI_NAIYSINDENFRM>),
        row({total("見込合計"), nullptr, commentButton(PlanStage::Progress),
            button("印刷", [this] { preview(this, paper()); }), closeButton()})}));
  }

private:
  QList<Fact> facts(const QList<Shown> &shown) const {
    QList<Fact> all;
    for (const Shown &f : shown)
      all << Fact{
          f.caption, display(figures[f.column], Look::Amount) + (f.rate && figures.has(f.column) ? "%" : "")};
    return all;
  }

  // A table, because a long report has to go on to the next page.
  Table texts() const {
    QList<QList<Value>> all;
    for (const PlanPhase &p : planPhases()) {
      const auto [report, problems] = textCaptions(p);
      all << QList<Value>{report, plan.header[p.day], decisions.text(plan.header[p.state]),
                 plan.header[p.report]}
          << QList<Value>{problems, {}, {}, plan.header[p.problems]};
    }
    return {.columns = {{"担当者報告", 22, {"WHAT"}}, {"日付", 20, {"DAY"}}, {"承認", 11, {"STATE"}},
                {"内容", 0, {"TEXT"}}},
        .rows = rowsOf({{"WHAT"}, {"DAY", Kind::Day}, {"STATE"}, {"TEXT"}}, all)};
  }

  Pages paper() const {
    Document d(windowTitle(), A4Across);
    d.subject = plan.header.text("SYAIN");
    d.head("（社内用）", {{"担当", d.subject}, {"日付", display(Clock::today())}});
    d.figures("実施計画進捗", facts(planFigures));
    d.figures("現在売上進捗（" + Month::current().text() + "）", facts(salesFigures));
    d.table(texts());
    Table lines{.columns = {}, .rows = plan.lines.all()};
    const QList<double> widths{16, 9, 38, 20, 0, 32, 20, 13, 40, 19, 19};
    for (const Field &f : plan.lines.fields)
      lines.columns << TableColumn{f.caption, widths[lines.columns.size()], {f.name}, f.look, {}, f.choices};
    d.y += 4;
    d.table(lines);
    return d;
  }
};
SCREEN(TJIXTUSI_KEIKAKUDENWASINFRM) { return TJIXTUSI_KEIKAKUDENWASINFRM(owner).exec() == QDialog::Accepted; }
