// What the staff member writes: the plan with its visits, then the mid-month and the month-end report.
#include "app/staff.h"
#include "plan_screen.h"
#include "platform/forms/menu.h"

namespace {
class PlanEditor : public PlanScreen {
public:
  PlanEditor(QWidget *owner, const QString &title, const QString &goal, const QString &sum)
      : PlanScreen(owner, title) {
    const PlanPhase &start = phaseOf(PlanStage::MonthStart);
    QWidget *texts = panel("月始コメント入力",
        {{"月初報告", memo(plan.header, start.report, 3)},
            {"月初問題点", memo(plan.header, start.problems, 3)}},
        1);
    plan.lines.fields = plannedColumns(goal);
    QWidget *adding = sources();
    grid = table(plan.lines);
    grid->rowsWanted = 10;
    grid->selectRow(0);
    grid->opened = [this](int row) {
      guarded([=, this] {
        openPlanLine(this, plan.lines, row,
            plan.exists() ? ::show<TJIXTUSI_NAIYOUHEN> : ::show<TJIXTUSI_NAIYOUSINFRM>);
      });
    };
    QList<QWidget *> all{heading({}), texts,
        panel("実 施 計 画 訪 問 リ ス ト作成", {{"", adding}, {"", grid}}, 1),
        row({total(sum), nullptr,
            aside("承認申請", [this] { save([this](Transaction &t) { plan.request(t); }); }),
            saving(button("閉じる(保存）", [this] { save([this](Transaction &t) { plan.save(t); }); }))})};
    if (plan.exists()) all.insert(1, approval());
    arrange(column(all));
    resize(grid->windowSize({}).width(), sizeHint().height());
    focus(start.report);
  }

private:
  Grid *grid = nullptr;

  QWidget *approval() {
    using namespace PlanState;
    const Choices states{{Draft, "作成中"}, {Requested, "申請中"}, {RequestedAgain, "再申請中"},
        {SentBack, "見直"}, {Approved, "承認"}};
    return panel("承認・コメント",
        {{"承認", stateBox(PlanStage::MonthStart, states)}, {"コメント", allComments("コメント確認")}});
  }

  QWidget *sources() {
    const auto adding = [this](const QString &caption, PlanSource source) {
      return button(caption, [=, this] {
        if (const int row = addPlanLine(*this, plan, source); row >= 0) grid->selectRow(row);
      });
    };
    return row({note("実施計画追加リスト"), adding("見込追加", PlanSource::Prospect),
        aside("レンタル点検", [this] { plan.addInspections(); }), adding("利用者", PlanSource::User),
        adding("事業者", PlanSource::Office), adding("ケアマネ", PlanSource::CareManager), nullptr,
        aside("計画削除", [this] { removePlanLine(*this, plan, grid->row()); })});
  }
};

struct ReportLook {
  PlanStage::Code stage;
  QString title, earlier, saves, requests;  // captions
  QStringList copies;                       // of the buttons for the stages before it
};
const ReportLook midMonth{
    PlanStage::MidMonth, "%1計画書中間報告", "月始コメント確認", "保存", "承認申請", {"月始報告"}};
const ReportLook monthEnd{PlanStage::MonthEnd, "%1計画書月末報告", "月始・中間報告確認", "閉じる", "申請",
    {"月初確認", "月中確認"}};

class PlanReport : public PlanScreen {
public:
  PlanReport(QWidget *owner, const ReportLook &look, bool view)
      : PlanScreen(owner, look.title + (view ? "確認" : "")) {
    requirePlan();
    const PlanPhase &own = phaseOf(look.stage);
    const auto store = [=, this](PlanState::Code state) {
      return [=, this] { save([&](Transaction &t) { plan.report(t, look.stage, state); }); };
    };
    onlyShows = view;
    QWidget *written = panel(own.word + "報告", texts(own, own.word, 4), 1);
    QList<QWidget *> buttons{nullptr};
    if (view)
      buttons << closeButton();
    else
      buttons << aside(look.requests, store(PlanState::Requested))
              << button(look.saves, store(PlanState::Draft));

    onlyShows = true;
    QList<Entry> before;
    for (int i = 0; i < look.copies.size(); ++i) {
      const PlanPhase &p = planPhases()[i];
      before += texts(
          p, p.stage == PlanStage::MonthStart && look.stage == PlanStage::MonthEnd ? "月初" : p.word, 2);
      buttons.insert(i, copyButton(look.copies[i], p.stage));
    }
    using namespace PlanState;
    const Choices states{{Draft, "作成"}, {Requested, "申請中"}, {SentBack, "見直"}, {Approved, "承認"}};
    arrange(column({
        heading({note(display(view ? plan.header.day(own.day) : Clock::today()))}),
        panel("報告承認・コメント",
            {{"承認", stateBox(look.stage, states)},
                {"コメント", allComments("全コメント確認", look.stage == PlanStage::MonthEnd)}}),
        written,
        panel(look.earlier, before, 1),
        row(buttons),
    }));
    setMinimumWidth(860);
    focus(own.report);
  }

private:
  QList<Entry> texts(const PlanPhase &p, const QString &commentWord, int lines) {
    const QString word = p.stage == PlanStage::MonthStart ? "月初" : p.word;
    return {{word + "報告", memo(plan.header, p.report, lines)},
        {word + "問題点", memo(plan.header, p.problems, lines)},
        {commentWord + "コメント", stageComments(p.stage)}};
  }
};
}  // namespace

SCREEN(TJIXTUSI_KEIKAKUMENUFRM) {
  const auto of = [staff = dmdata.dmTANTOU_SYAINCODE](int monthsAhead) -> Command {
    return [=](Screen &s) {
      const Plan plan(staff, Month::current() + monthsAhead);
      if (plan.state(PlanStage::MonthStart) == PlanState::Approved) throw Refused("計画は承認されています");
      plan.hand();
      s.done(plan.exists() ? s.show<TJIXTUSI_HENIFRM>(&s) : s.show<TJIXTUSI_SINKIFRM>(&s));
    };
  };
  return menu(owner, {.title = "実施計画MENU",
                         .heading = staffName(dmdata.dmTANTOU_SYAINCODE),
                         .pages = {{"", {{"実施計画", {{"翌月計画作成", of(1)}, {"当月計画", of(0)}}}}}}});
}

SCREEN(TJIXTUSI_SINKIFRM) {
  return PlanEditor(owner, "%1実施計画書作成", "実施目標", "実施目標合計").exec() == QDialog::Accepted;
}
SCREEN(TJIXTUSI_HENIFRM) {
  return PlanEditor(owner, "%1計画書変更", "見込額", "見込合計").exec() == QDialog::Accepted;
}

SCREEN(TJIXTUSI_GEXTUTIXYUFRM) { return PlanReport(owner, midMonth, false).exec() == QDialog::Accepted; }
SCREEN(TJIXTUSI_GEXTUTIXYUdenFRM) { return PlanReport(owner, midMonth, true).exec() == QDialog::Accepted; }
SCREEN(TJIXTUSI_GEXTUMATU_FRM) { return PlanReport(owner, monthEnd, false).exec() == QDialog::Accepted; }
SCREEN(TJIXTUSI_GEXTUMATU_DENFRM) { return PlanReport(owner, monthEnd, true).exec() == QDialog::Accepted; }
