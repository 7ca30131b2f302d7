// The staff's working days, one after the other: they plan
// their month, report each evening, and a superior approves.
#include "activity/mail.h"
#include "activity/plans/progress.h"
#include "activity/plans/targets.h"
#include "activity/reports/report.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "firm.h"
#include "rental/codes.h"

namespace sample {
namespace {
constexpr qint64 userCall = 6, officeCall = 11, managerCall = 12, deskWork = 14, meeting = 15,
                 supplierTalk = 16;                             // actions
constexpr qint64 completed = 1, continued = 2, contracted = 3;  // results
constexpr int midMonthDay = 12;

const QStringList aims{"退院予定の方の情報を伺う", "新しいカタログを届ける", "住宅改修の事例を紹介",
    "使い心地を確認し、追加を提案"};
const QStringList notes{"近況を伺った。来月また訪問する。", "カタログを渡し、新型の歩行車を説明した。",
    "ベッドの追加について相談を受けた。"};
const char *const texts[][2] = {
    {"訪問の少なかった事業者を回り、新規の紹介を増やす。", "点検が月の後半に重なっている。"},
    {"予定の半分を訪問した。ベッドの相談が増えている。", "不在が多く、再訪問に時間がかかる。"},
    {"計画した訪問をほぼ終えた。新規の紹介も得られた。", "住宅改修の見積りが来月に持ち越しになった。"},
};

class Worker {
public:
  Worker(qint64 code, Month prospectsFrom) : code(code), prospectsFrom(prospectsFrom), dice(code) {
    customers = connection->rows(R"(
        select first 15 * from (
          select 3 KIND, KEAMANECODE CODE, KEAMANENAME NAME, null INSURED, SYAINCODE from KEAMANE_ZAISYOKU
          union all select 2, SYSETU_CODE, SYSSETU_NME, null, SYAINCODE from SISETU_YUKOU
          union all select 1, HON_CODE, NAME, HIHOKENNNO, SYAINCODE from HON_YUKOU)
        order by iif(SYAINCODE = :STAFF, 0, 1), KIND desc, CODE)",
        {{"STAFF", code}});
  }
  const qint64 code;

  void plan(Month month, PlanState::Code state) {
    Plan p(code, month);
    Transaction t;
    for (int i = 0; i < 8; ++i) {
      const Row &whom = customers[i];
      QDate day = month.first().addDays(1 + 3 * i);
      while (day.dayOfWeek() > Qt::Friday) day = day.addDays(1);
      const int row = p.addLine(newPlanLine(t));
      handPlannedTarget(whom.integer("KIND"), whom.integer("CODE"));
      take(p.lines, row, plannedTarget());
      put(p.lines, row,
          {{"TAISYOU_CODE", whom["KIND"]}, {"KOUDOU_CODE", callOn(whom)}, {"HOUMON_YODAY", day},
              {"MIKOMI_GAKU", 10000 * dice.roll(2, 8)}, {"MIKOMI_NAIYOU", aims[i % aims.size()]}});
    }
    describe(p, PlanStage::MonthStart);
    if (state == PlanState::Draft)
      p.save(t);
    else
      p.request(t);
    t.commit();
  }

  void reportOn(Month month, PlanStage::Code stage, PlanState::Code state = PlanState::Requested) {
    Plan p(code, month);
    describe(p, stage);
    commit([&](Transaction &t) { p.report(t, stage, state); });
  }

  void getDecision(Month month, PlanStage::Code stage, PlanState::Code state, const QString &comment = {}) {
    Plan p(code, month);
    Transaction t;
    decideOn(t, p, stage, state);
    if (!comment.isEmpty()) {
      Record mail("MAIL_MASTER");
      startMail(mail);
      put(mail, 0,
          {{"SYAIN_CODE", firstStaffMember}, {"SYAIN", staffName(firstStaffMember)},
              {"TAISXYOU_SYAIN_CODE", code}, {"TAISIXYOU_SYAIN", staffName(code)}, {"JI_SYAIN_CODE", code},
              {"JI_SYAIN", staffName(code)}, {"M_NEN", month.year}, {"M_TUKI", month.month},
              {"NIXTUPOU_F", MailLink::Plan}, {"DEN_DAN_F", stage}, {"TAISYOU", Target::Other},
              {"KENMEI_F", MailSubject::MonthStart + (stage - PlanStage::MonthStart)},
              {"HB_F", Addressing::Named}, {"DOKU_F", Mail::Read}, {"NAIYOU", comment}});
      mail.apply(t);
    }
    t.commit();
  }

  // The inspections that are due, what the plan says, a call or two, and the desk.
  void workDay(const QList<Row> &inspections, bool calls, bool checked) {
    const QDate day = Clock::today();
    Transaction t;
    DailyReport r(newNumber(t), code, day);
    const qint64 start = qMax<qint64>(r.header.integer("KAISI_KIXYORI"), 41200);
    put(r.header, 0,
        {{"KAISI_TIME", QTime(8, 30)}, {"END_TIME", QTime(17, 30)}, {"KAISI_KIXYORI", start},
            {"SYURIXYOU_KIXYORI", start + dice.roll(18, 70)}, {"SYATIXYOU_KENIN", checked ? "検収" : ""}});
    time = QTime(9, 0);
    for (const Row &i : inspections) {
      const int minutes = qBound(2, 200 / int(inspections.size()), 40);
      r.lines.set(act(r, minutes, i, i.integer("KOUDOU_CODE"), completed, i.text("KOMENTO")), "YOTEI_NOID",
          i["NO_ID"]);
    }
    if (calls) {
      callAsPlanned(t, r);
      callUnplanned(r, day);
    }
    time = qMax(time, QTime(15, 30));
    if (calls && day.dayOfWeek() == Qt::Wednesday) stay(r, 30, Target::Supplier, "仕入先", supplierTalk);
    stay(r, 60, Target::InHouse, "社内", day.dayOfWeek() == Qt::Monday ? meeting : deskWork);
    r.write(t);
    t.commit();
  }

private:
  const Month prospectsFrom;  // older ones would all be overdue
  Dice dice;
  Rows customers;  // their own first
  const Choices actions = actionNames();
  QTime time;

  static qint64 callOn(const Row &whom) {
    return whom.integer("KIND") == Target::User     ? userCall
           : whom.integer("KIND") == Target::Office ? officeCall
                                                    : managerCall;
  }
  static void describe(Plan &p, PlanStage::Code stage) {
    p.header.set(phaseOf(stage).report, texts[stage - 1][0]);
    p.header.set(phaseOf(stage).problems, texts[stage - 1][1]);
  }

  int line(DailyReport &r, int minutes, qint64 action, const Parameters &values) {
    const int row = r.addLine();
    put(r.lines, row,
        values + Parameters{{"KAISI_TIME", time}, {"SYURIXYOU_TAIMU", time.addSecs(60 * minutes)},
                     {"KOUDOU_CODE", action}, {"KOUDOU", actions.text(action)}});
    time = time.addSecs(90 * minutes);
    return row;
  }
  int act(DailyReport &r, int minutes, const Row &whom, qint64 action, qint64 result, const QString &note) {
    return line(r, minutes, action,
        {{"TAISXYOU_CODE", whom["KIND"]}, {"CODE", whom["CODE"]}, {"NAME", whom["NAME"]},
            {"HIHOKENNO", whom["INSURED"]}, {"KEXTUKA_T", result}, {"KOUDOU_NAIYOU", note}});
  }
  void stay(DailyReport &r, int minutes, Target::Code kind, const QString &name, qint64 action) {
    line(
        r, minutes, action, {{"TAISXYOU_CODE", kind}, {"CODE", 0}, {"NAME", name}, {"KEXTUKA_T", completed}});
  }

  void callAsPlanned(Transaction &t, DailyReport &r) {
    for (const Row &item : t.rows("select TAISXYOU_CODE KIND, HIHOKENNNO INSURED, Y.* from NIXTUPOU_YOTEI Y"
                                  " where SYAIN_CODE = :STAFF and YOTEI_DAY = :TODAY and J_F = :PLANNED",
             {{"STAFF", code}, {"PLANNED", Planned::ByActionPlan}})) {
      const bool won = dice.roll(0, 1);
      const int row =
          act(r, 60, item, item.integer("YOTEI_COUDOU_CODE"), won ? contracted : continued, dice.one(notes));
      put(r.lines, row, {{"YOTEI_NOID", item["NO_ID"]}, {"J_F", item["J_F"]}, {"J_NO", item["J_NO"]}});
      if (won) r.lines.set(row, "SEIYAKU_GAKU", 10000 * dice.roll(3, 9));
    }
  }

  void callUnplanned(DailyReport &r, QDate day) {
    int row = 0;
    for (int n = 0; n < 2; ++n) {
      const Row &whom = customers[dice.roll(0, 14)];
      const int minutes = 10 * dice.roll(4, 7);
      row = act(r, minutes, whom, callOn(whom), continued, dice.one(notes));
    }
    if (day.day() != 10 || Month(day) < prospectsFrom) return;
    const Month due = Month(day) + 1;
    const Row last = r.lines[row];
    put(r.lines, row,
        {{"MIKOMI_T", Business::Rental}, {"MIKOMI_GAKU", 18000}, {"MIKOMI_NEN", due.year},
            {"MIKOMI_TUKI", due.month}, {"MIKOMI_KIGEN", due.last()},
            {"MIKOMI_NAIYOU", "ベッド一式を検討中。"}, {"YOTEI_COUDOU_CODE", last["KOUDOU_CODE"]},
            {"YOTEI", last["KOUDOU"]}, {"YOTEI_DAY", day.addDays(14)},
            {"YOTEI_BUNRUI_F", ScheduleKind::Sales}});
  }
};

// The large firm's reports go back one year; what was due before is taken over as done.
void takeOverInspections(Transaction &t, QDate until) {
  const Parameters given{{"DONE", InspectionState::Performed}, {"DAY", until}};
  t.run("delete from NIXTUPOU_YOTEI where TENKEN_NO > 0 and YOTEI_DAY < :DAY", given);
  t.run("update RENTARU_TENKEN set KANRIXYOU_F = :DONE where YOTEI_DAY < :DAY", given);
}

// Those in the schedules, by day and staff member. The last three days' are still to be made.
QMap<QDate, QHash<qint64, QList<Row>>> inspectionsDone() {
  QMap<QDate, QHash<qint64, QList<Row>>> all;
  for (const Row &i : connection->rows(R"(
      select NO_ID, YOTEI_DAY, SYAIN_CODE, YOTEI_COUDOU_CODE KOUDOU_CODE, TAISXYOU_CODE KIND, CODE, NAME,
        HIHOKENNNO INSURED,
        (select first 1 KOMENTO from TENKEN_KOMENTO K where mod(K.CODE, 4) = mod(Y.TENKEN_NO, 4)) KOMENTO
      from NIXTUPOU_YOTEI Y where TENKEN_NO > 0 and YOTEI_DAY < :DAY order by TENKEN_NO)",
           {{"DAY", Clock::today().addDays(-3)}}))
    all[i.day("YOTEI_DAY")][i.integer("SYAIN_CODE")] << i;
  return all;
}

// In the running month each has come differently far.
void followPlan(Worker &w, QDate day, Month first, Month running) {
  using namespace PlanState;
  const Month month(day);
  const bool over = month < running;
  if (day.day() == 1) {
    w.plan(month, Requested);
    w.getDecision(
        month, PlanStage::MonthStart, Approved, "計画を確認しました。新規の事業者にも顔を出してください。");
  }
  if (day.day() == 3 && month > first) w.getDecision(month - 1, PlanStage::MonthEnd, Approved);
  if (day.day() == midMonthDay) {
    w.reportOn(month, PlanStage::MidMonth, over || w.code > 1 ? Requested : Draft);
    if (over || w.code == 3)
      w.getDecision(month, PlanStage::MidMonth, Approved, "不在の先には、電話をしてから訪問しましょう。");
    if (!over && w.code == 3) w.reportOn(month, PlanStage::MonthEnd, Draft);
  }
  if (day == month.last()) w.reportOn(month, PlanStage::MonthEnd);
}
}  // namespace

void addDailyWork(const Firm &firm) {
  const QDateTime now = Clock::now();
  if (firm.large) commit([&](Transaction &t) { takeOverInspections(t, firm.today.addYears(-1)); });
  const auto inspections = inspectionsDone();
  const Month first = firm.month() - (firm.large || firm.hasYear() ? 12 : 1);
  std::vector<Worker> staff;
  for (const Row &s : connection->rows("select SYAINCODE from SYAIN_ZAISYOKU order by 1"))
    staff.emplace_back(s.integer("SYAINCODE"), firm.large ? first : firm.month() - 2);

  const QDate from = inspections.isEmpty() ? first.first() : qMin(first.first(), inspections.firstKey());
  for (QDate day = from; day < firm.today; day = day.addDays(1)) {
    Clock::set(day, {18, 0});
    for (Worker &w : staff) {
      const bool plans = day >= first.first() && (firm.large || w.code <= 3),
                 calls = plans && day.dayOfWeek() <= Qt::Friday;
      if (plans) followPlan(w, day, first, firm.month());
      const QList<Row> due = inspections.value(day).value(w.code);
      if (calls || !due.isEmpty()) w.workDay(due, calls, day.addDays(5) < firm.today);
    }
  }
  Clock::set(now.date(), now.time());
  const Month next = firm.month() + 1;
  staff[1].plan(next, PlanState::Requested);
  staff[2].plan(next, PlanState::Requested);
  staff[2].getDecision(
      next, PlanStage::MonthStart, PlanState::SentBack, "訪問先が先月と同じです。見直してください。");
}

}  // namespace sample
