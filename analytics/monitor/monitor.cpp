// The company monitor: how the whole firm stands this month, on one screen.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/prospects/prospect.h"
#include "analytics/lists/vouchers.h"
#include "analytics/progress/provisional.h"
#include "app/masters/menu_tools.h"
#include "overview.h"
#include "payments/receivables/doors.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/doors.h"

using namespace analytics;

namespace {
QDate yesterday() { return Clock::today().addDays(-1); }

Figures requestedPlans(Transaction &t) {
  const Month now = Month::current();
  const Row r = t.row(R"(
      select sum(iif(FIRSTDAY = :THIS and SYOUNIN_F in (:ASKED, :AGAIN), 1, 0)) THIS_START,
        sum(iif(FIRSTDAY = :NEXT and SYOUNIN_F in (:ASKED, :AGAIN), 1, 0)) NEXT_START,
        sum(iif(FIRSTDAY = :THIS and SYOUHIN_F2 in (:ASKED, :AGAIN), 1, 0)) MIDDLE,
        sum(iif(FIRSTDAY = :BEFORE and SYOUNIN_F3 in (:ASKED, :AGAIN), 1, 0)) LAST_END,
        sum(iif(FIRSTDAY = :THIS and SYOUNIN_F3 in (:ASKED, :AGAIN), 1, 0)) THIS_END
      from JIXTUSIKEIKAKU_MAIN where FIRSTDAY between :BEFORE and :NEXT)",
      {{"BEFORE", (now - 1).first()}, {"THIS", now.first()}, {"NEXT", (now + 1).first()},
          {"ASKED", PlanState::Requested}, {"AGAIN", PlanState::RequestedAgain}});
  BoardLine line{"申請", {}};
  for (const Column &c : *r.columns) line.figures << waiting(r.integer(c.name));
  return {"当月月初 翌月月初 月中 前月月末 月末", {line}};
}

Figures yesterdaysReports(Transaction &t) {
  const Row r = t.row(R"(
      select * from
        (select count(*) REPORTS, sum(GOUKEI_KADOU_FUN) WORKED, sum(GOUKEI_FUN) MINUTES,
          sum(KOUDOU_GOUKENSUU) ACTIONS, sum(HOUMON) VISITS
          from NIXTUPOU_HEADER where NYURIXYOKU_DAY = :DAY),
        (select sum(iif(SEIYAKU_GAKU > 0, 1, 0)) WON, sum(maxvalue(SEIYAKU_GAKU, 0)) WON_YEN,
          sum(iif(MIKOMI_GAKU > 0, 1, 0)) HOPED, sum(maxvalue(MIKOMI_GAKU, 0)) HOPED_YEN
          from NIXTUPOU_MASTER where NYURIXYOKU_DAY = :DAY))",
      {{"DAY", yesterday()}});
  BoardLine line{"前日", {r.integer("REPORTS"), rate(r.integer("WORKED"), r.integer("MINUTES"))}};
  for (const char *name : {"ACTIONS", "VISITS", "WON", "WON_YEN", "HOPED", "HOPED_YEN"})
    line.figures << r.integer(name);
  return {"入力件数 稼働率 行動数 訪問数 成約 成約額 見込 見込額", {line}};
}

class Monitor : public Overview {
public:
  explicit Monitor(QWidget *owner) : Overview(owner, "全社・管理マネージメントモニター", {}, yesterday()) {}

  bool run() {
    const auto own = [this](Transaction &t) {
      members = standings(t, Clock::today());
      plans = requestedPlans(t);
      reports = yesterdaysReports(t);
    };
    if (!read(own)) return false;
    QWidget *top = head(), *sums = headlines(totalOf(members), orders()), *grid = staffGrid();
    arrange(column({top, sums, grid, activity(), work()}));
    resize(1360, dense() ? 730 : 900);
    return exec() == QDialog::Accepted;
  }

private:
  QList<Standing> members;
  RowSet staffRows;
  Figures plans, reports;
  const PickedBox member = staffChoice("担当者を選択してください");
  const DayBox reportDay{yesterday(), dmdata.dmKIKAN2_DAY1};

  QWidget *head() {
    const Command dashboard = given({member}, [](Screen &s) {
      focusStaff(dmdata.dmSYAINCODE);
      s.show<TTOUGETU_ZENSYA_SINTAN_FRM>(&s);
    });
    return row({heading(*this, "売上進捗", month.days()), nullptr,
        captioned("担当者マネージメント確認", member.make(*this)), command("担当", dashboard), note("　"),
        command("メール送信", writeMail), command("日報チェック・分析", opens<TNIXTUPOU_BUNSEKIFRM>),
        closeButton()});
  }

  QWidget *orders() {
    const Figure all = totalOf(members).backlog;
    return card(*this, "受注確定合計",
        {new Board(
            this, {"確定売上合計 確定利益合計 仕入差額", {{{}, {all.sales, all.profit, costOfMonth}}}})},
        {{"受注残（月末）", ifBacklog({}, Month::current().last(), opens<TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM>)},
            {"全受注残", ifBacklog({}, {}, opens<TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2>)},
            {"仕入差額 内訳", costDifferences(month)}});
  }

  QWidget *staffGrid() {
    loadMonthByStaff(staffRows, members);
    Grid *grid = table(staffRows);
    addBars(*grid, staffRows, {"BACKEDURI_RATE", "BACKEDRI_RATE"});
    grid->opened = [this](int at) {
      guarded([&] {
        handStanding(members, staffRows[at]);
        show<TTANTOU_URIAGE_TANGETUFRM>(this);
      });
    };
    grid->setMinimumHeight(5 * (fontMetrics().height() + 8));
    QWidget *notes = column({footnote(*this, openingHint), backlogNotes()});
    notes->layout()->setSpacing(0);
    return column({grid, row({notes, nullptr, command("件名別", opens<TTANTOU_URIAGESINTIXYOKUFRM>),
                             command("当期累計", opens<TTOUGETU_ZENSYA_FRM>),
                             button("印刷", [this] { printMonthByStaff(this, staffRows); })})});
  }

  QWidget *activity() {
    const Command progress =
        given({alsoHanding([this] { dmdata.dmFIRSTDAY = month.first; })}, opens<TJIXTUSI_SINTIXYOKUFRM>);
    const Command breakdown =
        given({alsoHanding([this] { handedCards = cards; })}, opens<TCARDSAKUSEIZEN_FRM>);
    return evenly(*this, {daysSales("前日売上確認"), dailyReports(),
                             card(*this, "実施計画", {new Board(this, plans)},
                                 {{"実施計画承認", opens<Tjixtusi_syouninfrm>}, {"実施計画進捗", progress}}),
                             newCards("お客様作り", "年度", {{"内訳", breakdown}}),
                             column({pickups("引上日超過確認", "引上確認", opens<THIKIAGE_KANRIXYOU>),
                                 collections(opens<TSYUKIN_ZENFRM>, opens<TSYUKIN_TIEN_FRM>)})});
  }

  QWidget *dailyReports() {
    QList<QWidget *> days{reportDay.make(*this)};
    for (const MenuButton &b :
        dayPresets("本日 前日 前々日 前々々日", [this](QDate day) { reportDay.set(day); }))
      days << smallButton(*this, b);
    const Command check = ifAny({reportDay}, {"NIXTUPOU_HEADER where NYURIXYOKU_DAY = :DAY"},
        "該当期間に日報は、ありません", [](Screen &s) {
          dmdata.dmKIKAN2_DAY2 = dmdata.dmKIKAN2_DAY1;
          s.show<TNIXTUPOU_CHECK_FRM>(&s);
        });
    return card(
        *this, "日報チェック", {new Board(this, reports), row(days << nullptr)}, {{"日報チェック", check}});
  }

  QWidget *work() {
    const Command listed = [](Screen &s) {
      Prospects{.from = Clock::today()}.hand();
      s.show<TMIKOMI_ITIRANZENFRM>(&s);
    };
    return evenly(*this,
        {newRentals("レンタル新規発生", {{"内訳", opens<Trentaru_SINKI_UTIWAKEFRM>}}),
            beingMade("用品・住改作成中（発注前）", opens<TYOUHIN_JIXYUKAI_SAKU_FRM>),
            prospects({{"見込み一覧", ifProspects(listed)},
                {"月別ストック一覧", ifProspects(opens<TMIKOMI_SAKIKAKUNINFRM1>)}}),
            inspected("担当別内訳"), deficient("申請中", "不備一覧", opens<TRENTARU_FUBI_KAKUNIN_ZEN_FRM>)});
  }
};
}  // namespace

SCREEN(TTOUGETU_ZENSYA_SIN_FRM) { return Monitor(owner).run(); }
