// A staff member's dashboard: their month and term, their open work, and the month's action plan.
#include "activity/plans/lines.h"
#include "analytics/lists/vouchers.h"
#include "analytics/progress/provisional.h"
#include "app/masters/menu_tools.h"
#include "customers/doors.h"
#include "overview.h"
#include "payments/receivables/doors.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/doors.h"

using namespace analytics;

namespace {
class Dashboard : public Overview {
public:
  Dashboard(QWidget *owner, qint64 code)
      : Overview(owner, "営 業 マ ネ ー ジ メ ン ト", code, Clock::today()), plan(code, Month::current()) {
    read([&](Transaction &t) { own = standingOf(t, code, Clock::today()); });
    QWidget *top = head(), *sums = headlines(own, orders()), *kinds = byKind(), *notes = backlogNotes();
    pages = tabs({{"活動状況", column({activity(), work(), nullptr})}, {"実施計画", planPage()}});
    arrange(column({top, sums, kinds, notes, pages}));
    resize(1360, dense() ? 730 : 900);
  }

protected:
  bool holdsWork() const override { return plan.lines.changed(); }  // the reports' menu saves it

private:
  Standing own;
  Plan plan;
  QTabWidget *pages;
  Grid *visits = nullptr;
  QLabel *comments = nullptr;

  QWidget *head() {
    const Command calendar =
        given({alsoHanding([] { dmdata.dmSENTAKU_DAY2 = Clock::today(); })}, opens<TCARENDERFRM>);
    const Command dailyReports = [this](Screen &s) {
      if (plan.lines.changed() && !savePlan()) return;  // a report carries out what is planned here
      theirs(opens<TTANTOU_NIXTUPOUKANRENFRM>)(s);
      plan.read();
    };
    const auto finish = [this] {
      if (savePlan()) accept();
    };
    return row({heading(*this, "担当　" + staffName(*staff), month.days()), nullptr,
        command("メール送信", writeMail), command("日報チェック・分析", dailyReports),
        command("スケジュール", theirs(calendar)), button("閉じる", finish)});
  }

  // Sales

  QWidget *orders() {
    return card(*this, "全受注残",
        {new Board(this,
            ifRead(Costs, {"確定売上 確定利益 当月仕入差 当期仕入差",
                              {{{}, {own.backlog.sales, own.backlog.profit, costOfMonth, costOfTerm}}}}))},
        {{"受注残（月末）", ifBacklog(staff, plan.month.last(), opens<TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM>)},
            {"受注残", ifBacklog(staff, {}, opens<TJIXYUTIXYUZAN_RISTOSYAINFRM>)},
            {"当月仕入差", costDifferences(month)}, {"当期仕入差", costDifferences(term)}});
  }

  Command sold(Business::Code kind) {
    return [=, this](Screen &s) {
      month.hand(Via::Sentaku);
      dmdata.dmKENMEI_F = kind;
      s.show<TyouJIXYUURISYAINFRM>(&s);
    };
  }

  QWidget *byKind() {
    auto *ofMonth = new Board(this,
        ifRead(First, backedMonth(own, "売上目標 売上 受注確定額 裏付率 利益目標 利益 確定利益 裏付率")));
    QWidget *lists = column({nullptr, command("当月レンタル", theirs(opens<Tservice_SYAmainFRM>)),
        command("当月用品", sold(Business::Sale)), command("当月住改", sold(Business::Renovation)), nullptr});
    QWidget *both = evenly(*this, {ofMonth, lists}, {1});
    return evenly(*this,
        {card(*this, "当月進捗", {both}),
            card(*this, "当期進捗",
                {new Board(this, ifRead(First, againstTargets(own.term, own.termTarget,
                                                   "売上目標 売上 達成率 利益目標 利益 達成率")))})},
        {3, 2});
  }

  // Open work

  QWidget *activity() {
    const auto rentedIn = [this](const Scope &days) {
      return theirs(
          given({alsoHanding([days] { dmdata.dmFIRSTDAY = days.first; })}, opens<Trentaru_SINKI_ITIRAN_frm>));
    };
    const auto registeredIn = [this](const Scope &days, const Cards &n) -> Command {
      return [=, this](Screen &s) {
        needSome(Created, n.all().created, "期間中には、カードの作成がありません");
        days.hand(Via::Kikan);
        s.show<TTANTOU_CARDSYOUSAI_KIKANFRM>(&s);
      };
    };
    return evenly(*this,
        {daysSales("本日売上確認"),
            newRentals("レンタル新規作成", {{"当月", rentedIn(month)}, {"当期", rentedIn(term)}},
                "※臨時伝票及び前月実績商品追加は、反映されません"),
            beingMade("用品・住改作成中（発注前）", opens<TYOUHIN_JIXYUKAI_SAKU_ITIFRM>),
            newCards("お客様作り", "当期",
                {{"月間内訳", registeredIn(month, cards.month)}, {"当期内訳", registeredIn(term, cards.term)},
                    {"全カード", theirs(opens<TTANTOU_CARDSYOUSAI_FRM>)}})});
  }

  QWidget *work() {
    return evenly(
        *this, {prospects({{"見込み内訳", theirs(opens<TMIKOMI_ITIRANFRM>)}}), inspected("点検内訳"),
                   deficient("申請", "不備確認", opens<TRENTARU_FUBI_KAKUNINFRM>),
                   pickups("引上確認", "引上処理", opens<THIKIAGE_KANRIXYOU_TANFRM>),
                   collections(opens<TSYUKIN_ZEN_TANFRM>, opens<TSYUKIN_TIEN_TANTOUFRM>)});
  }

  // The action plan

  QWidget *planPage() {
    QList<Field> columns =
        recaptioned(workedColumns(), {{"NIXTUPOU_NAIYOU", "備考"}, {"MIKOMI_GAKU", "実績目標"}});
    for (Field &f : columns) {
      if (f.name.endsWith("_NAIYOU")) f.width = 26;
      if (f.name == "NAME") f.width = 28;
      f.typed = QStringList{"HOUMON_YODAY", "MIKOMI_NAIYOU", "KEXTUKA_CODE", "NIXTUPOU_NAIYOU", "MIKOMI_GAKU",
          "SEIYAKU_GAKU"}
                    .contains(f.name);
    }
    plan.lines.fields = columns << Field{"不備", "FUBI", 8};
    QWidget *adding = card(*this, "実施計画追加", {},
        {{"見込", add(PlanSource::Prospect)}, {"利用者", add(PlanSource::User)},
            {"事業者", add(PlanSource::Office)}, {"ケアマネ", add(PlanSource::CareManager)},
            {"削除", [this](Screen &s) { removePlanLine(s, plan, visits->row()); }}});
    QWidget *reporting = planReports(), *sums = planSums();
    visits = table(plan.lines);
    visits->opened = [this](int at) {
      guarded([&] { openPlanLine(this, plan.lines, at, ::show<TJIXTUSI_NAIYOUHENTOUFRM>); });
    };
    return column({evenly(*this, {sums, adding, reporting}), visits});
  }

  QWidget *planSums() {
    auto *board = new Board(this);
    follow(plan.lines, board, [=, this] {
      const auto sum = [this](const char *column) { return plan.lines.total(column).rounded(); };
      const qint64 planned = sum("KF"), done = sum("KATU_F"), hoped = sum("MIKOMI_GAKU"),
                   won = sum("SEIYAKU_GAKU");
      board->show({"計画数 活動数 進捗率 見込額 成約額 達成率",
          {{{}, {planned, done, rate(done, planned), hoped, won, rate(won, hoped)}}}});
    });
    return card(*this, "実施計画進捗", {board});
  }

  Command add(PlanSource source) {
    return [=, this](Screen &s) {
      if (!plan.lines.size())
        throw Refused(
            "当月はまだ実施計画が、作成されておりません。計画を作成してから訪問計画を追加してください。");
      if (const int at = addPlanLine(s, plan, source, ::show<Thonzenkenfrm>); at >= 0) visits->go(at);
    };
  }

  QWidget *planReports() {
    comments = new QLabel(this);
    showComments();
    const Command readComments = [this](Screen &s) {
      if (!plan.comments()) throw Refused("コメントは、ありません");
      plan.hand();
      s.show<TJIXTUSI_COMEFRM>(&s);
    };
    const Command make = [this](Screen &s) {
      if (!savePlan()) return;
      theirs(opens<TJIXTUSI_KEIKAKUMENUFRM>)(s);
      plan.read();
      showComments();
    };
    return card(*this, "実施計画コメント・報告", {comments},
        {{"コメント", readComments}, {"計画作成", make}, {"月中報告", report(PlanStage::MidMonth)},
            {"月末報告", report(PlanStage::MonthEnd)},
            {"実施過去検索", theirs(opens<Tjixtusi_KAKOKENSAKUFRM>)}});
  }

  void showComments() { comments->setText(plan.comments() ? "<b>コメント有</b>" : "無し"); }

  // Last month's is offered until it is approved. Where this month's can be opened too, the person decides.
  Command report(PlanStage::Code stage) {
    return [=, this](Screen &s) {
      const Plan last(plan.staffCode, plan.month - 1);
      const bool open = last.awaits(stage),
                 wanted = open &&
                          (plan.state(stage - 1) != PlanState::Approved ||
                              confirm("前月の報告", last.month.text() + phaseOf(stage).word +
                                                        "報告は、まだ承認されていません。先に開きますか？"));
      openPlanReport(s, plan.staffCode, wanted ? last.month : plan.month, stage);
    };
  }

  bool savePlan() {
    if (!plan.lines.size() && !plan.lines.changed()) return true;
    try {
      plan.checkLines();
    } catch (const Refused &) {
      pages->setCurrentIndex(1);  // to the lines that it is about
      throw;
    }
    return write([this](Transaction &t) { plan.writeLines(t); });
  }
};
}  // namespace

SCREEN(TTOUGETU_ZENSYA_SINTAN_FRM) {
  return Dashboard(owner, dmdata.dmTANTOU_SYAINCODE).exec() == QDialog::Accepted;
}
