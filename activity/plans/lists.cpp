// Everybody's plans of a month, the menus that lead to them, and the comments on one plan.
#include "activity/mail/parts.h"
#include "activity/standing.h"
#include "app/carried.h"
#include "plan_screen.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/menu.h"

namespace {
using namespace PlanState;
const Choices reportStates{{Requested, "申請"}, {SentBack, "見直"}, {Approved, "承認"}};

Field startState(const QString &caption, const QString &requested = "申請") {
  return oneOf({caption, "SYOUNIN_F", 8},
      {{Requested, requested}, {RequestedAgain, "再申請"}, {SentBack, "見直"}, {Approved, "承認"}});
}
Field midState(const QString &caption) { return oneOf({caption, "SYOUHIN_F2", 8}, reportStates); }
Field endState(const QString &caption, bool drafts) {
  Field f = oneOf({caption, "SYOUNIN_F3", 8}, reportStates);
  if (drafts) f.choices.append({Draft, "作成"});
  return f;
}

const Field staff{"担当", "SYAIN", 12};

QList<Field> progress(const QString &goal) {
  return {{"計画数", "PLANNED", 6, Look::Total}, {"実施数", "ACTED", 6, Look::Total},
      rateOf({"進捗率", "PROGRESS", 6}, "ACTED", "PLANNED"), {goal, "GOAL", 10, Look::Total},
      {"成約額", "CONTRACTED", 10, Look::Total}, rateOf({"達成率", "ACHIEVED", 6}, "CONTRACTED", "GOAL")};
}

QList<Field> texts(PlanStage::Code stage, const QString &word) {
  return {{word + "報告", phaseOf(stage).report, 30}, {word + "問題", phaseOf(stage).problems, 30}};
}

void computeRates(RowSet &rows) {
  rows.compute("PROGRESS", Kind::Integer,
      [](const Row &r) { return achievement(r.integer("ACTED"), r.integer("PLANNED")); });
  rows.compute("ACHIEVED", Kind::Integer,
      [](const Row &r) { return achievement(r.integer("CONTRACTED"), r.integer("GOAL")); });
}

void handPlan(const Row &plan) {
  handStaff(plan.integer("SYAIN_CODE"));
  dmdata.dmFIRSTDAY = plan.day("FIRSTDAY");
}

List plans(const QString &title, const QList<Field> &columns, const QString &printed, QList<Field> onPaper) {
  const QString month = Month(dmdata.dmFIRSTDAY).text();
  for (Field &f : onPaper)
    if (f.rate) f.caption += "(%)";
  return {
      .title = title,
      .period = month,
      .rows = R"(
          select P.*, L.PLANNED, L.ACTED, L.GOAL, L.CONTRACTED from JIXTUSIKEIKAKU_MAIN P left join (
            select SYAIN_CODE, count(*) PLANNED, count(nullif(KEXTUKA_CODE, 0)) ACTED, sum(MIKOMI_GAKU) GOAL,
              sum(SEIYAKU_GAKU) CONTRACTED
            from JIXTUSIKEIKAKU_SUB where FIRSTDAY = :FIRST group by 1) L on L.SYAIN_CODE = P.SYAIN_CODE
          where P.FIRSTDAY = :FIRST order by P.SYAIN_CODE)",
      .with = {{"FIRST", dmdata.dmFIRSTDAY}},
      .prepare = computeRates,
      .columns = columns,
      .buttons = {printing({printed, month, onPaper})},
  };
}

bool approvals(QWidget *owner, List l, PlanStage::Code stage, bool (*approval)(QWidget *)) {
  const QString state = phaseOf(stage).state;
  l.tone = [=](const Row &r) { return r.integer(state) == Requested ? Tone::Notice : Tone::Plain; };
  l.open = [=](Listing &s, const Row &plan) {
    handPlan(plan);
    dmdata.dmCRE_F = stage;
    if (plan.integer(state) == Approved)
      s.show<TJIXTUSI_KEIKAKUDENWA>(&s);
    else
      approval(&s);
  };
  return list(owner, l);
}

// A month from two lists; the button after them searches the days that are shown.
MenuGroup monthGroup(
    const QString &title, const QString &caption, const std::function<void(Screen &, QDate first)> &open) {
  const Month now = Month::current();
  const MonthBoxes month(now, [](Month) {});
  const PeriodBoxes days(now.first(), now.last(), [](QDate, QDate) {});
  const auto take = [=](Screen &) { days.set(month.month().first(), month.month().last()); };
  const auto search = [=](Screen &s) {
    if (isEmpty((*days.typed)["FIRST"])) throw Refused("日付が、指定されていません");
    open(s, days.typed->day("FIRST"));
  };
  return {title, {{"計画期間", month, {{"期間指定", take}}}, {"期間", days, {{caption, search}}}}};
}

template <class T>
void openPlans(Screen &s, QDate first) {
  needRows({"JIXTUSIKEIKAKU_MAIN where FIRSTDAY = :FIRST", {{"FIRST", first}}}, "実施計画は、ありません");
  dmdata.dmFIRSTDAY = first;
  s.show<T>(&s);
}

MenuGroup monthStartGroup() {
  const PeriodBoxes days({}, {}, [](QDate, QDate) {});
  const auto turnTo = [=](int ahead) {
    days.set((Month::current() + ahead).first(), (Month::current() + ahead).last());
  };
  turnTo(1);
  const MenuBoxes shown{[r = days.typed](Screen &s) {
    return s.row({s.fixed(*r, "FIRST", 10), s.note("～"), s.fixed(*r, "LAST", 10)});
  }};
  const auto open = [=](Screen &s) { openPlans<TJIXTUSI_SYOUNINITIFRM>(s, days.typed->day("FIRST")); };
  return {"月初計画承認・検索",
      {{"計画期間", MenuBoxes{},
           {{"当月", [=](Screen &) { turnTo(0); }}, {"翌月", [=](Screen &) { turnTo(1); }}}},
          {"期間", shown, {{"月初計画承認", open}}}}};
}

List comments(const QString &ending, qint64 stage) {
  const QString title = monthInFocus().text() + "実施計画" + ending;
  return {
      .title = title,
      .rows =
          "select * from MAIL_MASTER where NIXTUPOU_F = :LINK and JI_SYAIN_CODE = :STAFF and M_NEN = :NEN"
          " and M_TUKI = :TUKI and cast(:STAGE as bigint) in (0, DEN_DAN_F) order by NYURIXYOKU_DAY, M_NO",
      .with = {{"LINK", MailLink::Plan}, {"STAFF", dmdata.dmSYAINCODE}, {"NEN", dmdata.dmM_NEN},
          {"TUKI", dmdata.dmM_TUKI}, {"STAGE", stage}},
      .columns = {{"新規", "SIN", 4}, {"送信者", "SYAIN", 12}, {"担当", "TAISIXYOU_SYAIN", 12},
          {"送信日", "NYURIXYOKU_DAY", 10}, {"送信時間", "NYURIXYOKU_TIME", 8},
          oneOf({"件名", "KENMEI_F", 24}, mailSubjects()), {"内容", "NAIYOU", 50},
          oneOf({"読了", "DOKU_F", 4}, {{Mail::Unread, "未読"}, {Mail::Read, "読了"}})},
      .open =
          [](Listing &s, const Row &mail) {
            dmdata.dmDEN_NO = mail.integer("M_NO");
            s.show<TMAIL_DENFRM>(&s);
          },
      .buttons = {printing({"メール受信履歴", title, {}})},
  };
}
}  // namespace

SCREEN(TJIXTUSI_SYOUNINITIFRM) {
  const auto stage = PlanStage::MonthStart;
  const Field state = startState("承認", "承認申請");
  const List l = plans("実 　施　 計　 画 　月 　始　 承 　認",
      QList<Field>{state, staff, {"申請日", "TOUROKU_DAY", 10}, {"計画件数", "GOU_KEN", 8, Look::Total},
          {"実施目標", "MIKOMI_GAKU", 10, Look::Total}} +
          texts(stage, "月始"),
      "実　施　計　画　月　初　承　認",
      QList<Field>{
          staff, state, {"計画数", "GOU_KEN", 8, Look::Total}, {"見込額", "MIKOMI_GAKU", 10, Look::Total}} +
          texts(stage, "月初"));
  return approvals(owner, l, stage, show<TJIXTUSI_KEIKAKUSINSEIFRM>);
}

SCREEN(TJIXTUSI_SYOUNINTUKINAKAFRM) {
  const auto stage = PlanStage::MidMonth;
  const List l = plans("実 　施　 計　 画 　月 　中　報　告　 承 　認",
      QList<Field>{midState("月中承認"), staff, {"報告作成日", "GETUTIXYU_DAY", 10}} + progress("実施目標") +
          texts(stage, "月中"),
      "実　施　計　画　月　中　承　認",
      QList<Field>{staff, startState("開始承認"), midState("月中承認")} + progress("見込額") +
          texts(stage, "月中"));
  return approvals(owner, l, stage, show<TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM>);
}

SCREEN(TJIXTUSI_SYOUNINGETUMATUFRM) {
  const auto stage = PlanStage::MonthEnd;
  const QList<Field> whose{staff, endState("月末承認", true)};
  const List l = plans("実 　施　 計　 画 　月 　末　 報　告 承 　認",
      whose + QList<Field>{{"報告作成日", "GETUMATU_DAY", 10}} + progress("実施目標") + texts(stage, "月末"),
      "実　施　計　画　月　 末　承　認", whose + progress("見込額") + texts(stage, "月末"));
  return approvals(owner, l, stage, show<TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm>);
}

SCREEN(TJIXTUSI_SINTIXYOKUFRM) {
  QList<Field> columns =
      QList<Field>{staff, startState("始承認"), midState("中承認"), endState("末承認", false)} +
      progress("実施目標");
  for (const PlanPhase &p : planPhases()) columns << Field{p.word + "報告", p.report, 18};
  List l = plans("実 　施　 計　 画 　進　捗", columns, "実　施　計　画　進　捗",
      QList<Field>{staff, startState("開始承認"), midState("月中承認"), endState("月末承認", false)} +
          progress("見込額") + QList<Field>{{"月開報告", "GETU_KAISI_HOUKOKU", 30}});
  l.open = [](Listing &s, const Row &plan) {
    handPlan(plan);
    s.show<TJIXTUSI_KEIKAKUDENWASINFRM>(&s);
  };
  return list(owner, l);
}

SCREEN(Tjixtusi_syouninfrm) {
  const QList<MenuGroup> groups{monthStartGroup(),
      monthGroup("月中報告承認・検索", "月中報告承認", openPlans<TJIXTUSI_SYOUNINTUKINAKAFRM>),
      monthGroup("月末報告承認・検索", "月末報告承認", openPlans<TJIXTUSI_SYOUNINGETUMATUFRM>)};
  return menu(owner, {.title = "実 施 計 画 承 認", .pages = {{.tab = {}, .columns = {groups}}}});
}

SCREEN(Tjixtusi_KAKOKENSAKUFRM) {
  const auto group = [code = dmdata.dmSYAINCODE](const QString &caption, PlanStage::Code stage) {
    return monthGroup(caption + "検索", caption,
        [=](Screen &s, QDate first) { openPlanCopy(s, code, first, stage, "実施計画は、ありません"); });
  };
  const QList<MenuGroup> groups{group("月初計画", PlanStage::MonthStart),
      group("月中報告", PlanStage::MidMonth), group("月末報告", PlanStage::MonthEnd)};
  return menu(owner, {.title = "実 施 計 画 過 去 検 索",
                         .heading = staffName(dmdata.dmSYAINCODE),
                         .pages = {{.tab = {}, .columns = {groups}}}});
}

SCREEN(TJIXTUSI_COMEFRM) { return list(owner, comments("全メール", 0)); }

SCREEN(TJIXTUSI_COMENTMAILBUBUN) {
  const Choices stages{
      {PlanStage::MonthStart, "(月初)"}, {PlanStage::MidMonth, "(月中)"}, {PlanStage::MonthEnd, "(月末)"}};
  return list(owner, comments(stages.text(dmdata.dmCRE_F), dmdata.dmCRE_F));
}
