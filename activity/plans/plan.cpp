#include "plan.h"

#include "activity/schedule.h"
#include "app/carried.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "app/staff.h"
#include "customers/codes.h"
#include "platform/database/filling.h"
#include "platform/database/revision.h"
#include "rental/codes.h"

namespace {
const QString ofPlan = "SYAIN_CODE = :STAFF and FIRSTDAY = :FIRST";
const QString noLines = "計画が、登録されていません", wrongDay = "日付不備";

void scheduleVisits(Transaction &t, const Parameters &plan) {
  const Parameters with = plan + Parameters{{"PLANNED", Planned::ByActionPlan}, {"KIND", ScheduleKind::Plan},
                                     {"STANDING", ScheduleItem::Standing}, {"UNTIED", InspectionTie::None},
                                     {"USER", Target::User}};
  t.run(
      "delete from NIXTUPOU_YOTEI Y where SYAIN_CODE = :STAFF and J_F = :PLANNED and J_NO > 0"
      " and not exists (select 1 from JIXTUSIKEIKAKU_SUB L where L.NO_ID = Y.J_NO)",
      with);
  const Filling item =
      alike("L", "CODE NAME SYAIN SYAIN_CODE") +
      Filling{{"J_NO", "L.NO_ID"}, {"TAISXYOU_CODE", "L.TAISYOU_CODE"}, {"YOTEI_DAY", "L.HOUMON_YODAY"},
          {"YOTEI_COUDOU_CODE", "L.KOUDOU_CODE"}, {"YOTEI", "A.KOUDOU_NAIYOU"},
          {"HIHOKENNNO", "H.HIHOKENNNO"}, {"NYURIXYOKU_DAY", "cast(:TODAY as date)"},
          {"J_F", "cast(:PLANNED as bigint)"}, {"BUNRUI_F", "cast(:KIND as bigint)"},
          {"N_F", "cast(:STANDING as bigint)"}, {"TENKEN_F", "cast(:UNTIED as bigint)"}};
  t.run(rewriting("NIXTUPOU_YOTEI", "NO_ID",
            "(select min(Y.NO_ID) from NIXTUPOU_YOTEI Y where Y.J_NO = L.NO_ID)", item,
            "from JIXTUSIKEIKAKU_SUB L left join NIXTUPOU_KOUDOU_T A on A.KOUDOU_CODE = L.KOUDOU_CODE"
            " left join HON_MASTER H on H.HON_CODE = L.CODE and L.TAISYOU_CODE = :USER"
            " where L.SYAIN_CODE = :STAFF and L.FIRSTDAY = :FIRST"),
      with);
}

// Whoever is to be inspected is visited for the next of the staff member's inspections that is due.
void tieInspections(Transaction &t, const Parameters &plan) {
  t.run(R"(
      update JIXTUSIKEIKAKU_SUB L set TENKEN_NO = coalesce((
        select first 1 TENKEN_NO from RENTARU_TENKEN where HON_CODE = L.CODE and KOUDOU_CODE = L.KOUDOU_CODE
          and SYAIN_CODE = L.SYAIN_CODE and MUKOU_F = :IN_FORCE and KANRIXYOU_F = :PLANNED
        order by YOTEI_DAY), TENKEN_NO)
      where TAISYOU_CODE = :USER and )" +
            ofPlan,
      plan + Parameters{{"USER", Target::User}, {"IN_FORCE", InspectionForce::InForce},
                 {"PLANNED", InspectionState::Planned}});
}

void keepCopy(Transaction &t, const Parameters &plan, PlanStage::Code stage, const Parameters &sales) {
  Filling copy = alike("L",
                     "TAISYOU_CODE CODE NAME TEL ADDRESS RANKU HOUMON_DAY SAISIN_HOUMON_DAY HOUMON_YODAY "
                     "HOUMON_YO_SUU HOUMON_SUU FIRSTDAY NEN TUKI SYAIN_CODE SYAIN KOUDOU_CODE MIKOMI_NAIYOU "
                     "MIKOMI_GAKU SEIYAKU_GAKU") +
                 Filling{{"J_NO", "L.NO_ID"}, {"DAN_F", ":STAGE"}};
  if (stage != PlanStage::MonthStart) copy += alike("L", "KEXTUKA_CODE NIXTUPOU_NAIYOU");
  for (const Parameter &figure : sales) copy << std::pair(figure.name, ":" + figure.name);
  t.run(inserting("JIXTUSIKEIKAKU_SUB_HOZON", copy, "from JIXTUSIKEIKAKU_SUB L where " + ofPlan),
      plan + sales + Parameters{{"STAGE", stage}});
}
}  // namespace

const QList<PlanPhase> &planPhases() {
  static const QList<PlanPhase> all{
      {PlanStage::MonthStart, "月始", "SYOUNIN_F", "GETU_KAISI_HOUKOKU", "GETU_KAISI_MONDAI", "TOUROKU_DAY"},
      {PlanStage::MidMonth, "月中", "SYOUHIN_F2", "GETU_NAKA_HOUKOKU", "GETU_NAKA_MONDAI", "GETUTIXYU_DAY"},
      {PlanStage::MonthEnd, "月末", "SYOUNIN_F3", "GETU_MATU_HOUKOKU", "GETU_MATU_MONDAI", "GETUMATU_DAY"},
  };
  return all;
}

const PlanPhase &phaseOf(qint64 stage) {
  for (const PlanPhase &p : planPhases())
    if (p.stage == stage) return p;
  throw std::logic_error("a plan has no such stage");
}

void countPlanLines(RowSet &lines) {
  lines.compute("KF", Kind::Integer, [](const Row &) { return Value(1); });
  lines.compute("KATU_F", Kind::Integer,
      [](const Row &r) { return r.integer("KEXTUKA_CODE") > 0 ? Value(1) : Value(); });
}

Plan::Plan(qint64 staffCode, Month month) : staffCode(staffCode), month(month) {
  lines.keep("FUBI", Kind::Text);
  countPlanLines(lines);
  lines.tone = [](const Row &r) { return r.has("FUBI") ? Tone::Alarm : Tone::Plain; };
  lines.rule("HOUMON_YODAY", [this](int i) {
    if (lines[i].text("FUBI") == wrongDay && Month(lines[i].day("HOUMON_YODAY")) == this->month)
      lines.set(i, "FUBI", {});
  });
  read();
}

void Plan::read() {
  header.load("select * from JIXTUSIKEIKAKU_MAIN where " + ofPlan, key());
  lines.load("select * from JIXTUSIKEIKAKU_SUB where " + ofPlan + " order by HOUMON_YODAY, NO_ID", key());
  if (header.size()) return;
  header.add();
  const Parameters whose{{"SYAIN_CODE", staffCode}, {"SYAIN", staffName(staffCode)},
      {"FIRSTDAY", month.first()}, {"NEN", month.year}, {"TUKI", month.month}};
  put(header, 0, whose);
}

bool Plan::awaits(PlanStage::Code stage) const {
  return state(stage - 1) == PlanState::Approved && state(stage) != PlanState::Approved;
}

qint64 Plan::comments(qint64 stage) const {
  return connection->integer(
      "select count(*) from MAIL_MASTER where JI_SYAIN_CODE = :STAFF and M_NEN = :NEN"
      " and M_TUKI = :TUKI and NIXTUPOU_F = :LINK and cast(:STAGE as bigint) in (0, DEN_DAN_F)",
      {{"STAFF", staffCode}, {"NEN", month.year}, {"TUKI", month.month}, {"LINK", MailLink::Plan},
          {"STAGE", stage}});
}

void Plan::hand() const {
  dmdata.dmSYAINCODE = staffCode;
  dmdata.dmSYAIN = header.text("SYAIN");
  dmdata.dmFIRSTDAY = month.first();
  focusMonth(month);
}

int Plan::addLine(qint64 number) {
  const int row = lines.add();
  lines.set(row, "NO_ID", number);
  lines.set(row, "HOUMON_YO_SUU", 1);
  for (const char *same : {"SYAIN_CODE", "SYAIN", "FIRSTDAY", "NEN", "TUKI"})
    lines.set(row, same, header[same]);
  return row;
}

void Plan::addInspections() {
  const Rows open = connection->rows(QString(R"(
      select I.HON_CODE CODE, I.NAME, I.KOUDOU_CODE, H.ADDRESS, H.RANKU, H.TEL, H.HOUMON_DAY SAISIN_HOUMON_DAY
      from RENTARU_TENKEN I left join HON_MASTER H on H.HON_CODE = I.HON_CODE
      where I.MUKOU_F = :IN_FORCE and I.KANRIXYOU_F = :PLANNED and I.SYAIN_CODE = :STAFF and %1
      order by I.YOTEI_DAY, I.NO_ID)")
                                         .arg(isStillInspected),
      {{"IN_FORCE", InspectionForce::InForce}, {"PLANNED", InspectionState::Planned}, {"STAFF", staffCode}});
  Transaction t;
  qint64 number = newPlanLines(t, open.size());
  for (const Row &inspection : open) {
    const int row = addLine(number++);
    lines.set(row, "TAISYOU_CODE", Target::User);
    for (const Column &c : *open.columns) lines.set(row, c.name, inspection[c.name]);
  }
  t.commit();
}

void Plan::checkLines(const QString &message) {
  lines.order("CODE");
  bool faulty = false;
  for (int i = 0; i < lines.size(); ++i) {
    const qint64 code = lines[i].integer("CODE");
    const bool repeated = i && code > 0 && code == lines[i - 1].integer("CODE");
    const bool outside = Month(lines[i].day("HOUMON_YODAY")) != month;
    lines.set(i, "FUBI", repeated ? "重複" : outside ? wrongDay : "");
    faulty |= repeated || outside;
  }
  if (faulty) throw Refused(message);
}

void Plan::applyLines(Transaction &t) {
  for (const Edited &l : lines.edited())
    if (l.has("HOUMON_YODAY") && l["HOUMON_YODAY"] != l.was["HOUMON_YODAY"] &&
        Month(l.day("HOUMON_YODAY")) != month)
      throw Refused("「" + l.text("NAME") + "」の訪問予定日が、計画期間中ではありません", "HOUMON_YODAY");
  lines.apply(t);
  tieInspections(t, key());
  scheduleVisits(t, key());
  t.run(QString(R"(
      update JIXTUSIKEIKAKU_MAIN set GOU_KEN = (select count(*) from JIXTUSIKEIKAKU_SUB where %1),
        MIKOMI_GAKU = (select coalesce(sum(MIKOMI_GAKU), 0) from JIXTUSIKEIKAKU_SUB where %1)
      where %1)")
            .arg(ofPlan),
      key());
}

void Plan::writeLines(Transaction &t) {
  if (lines.changed()) revise(t, header.table, ofPlan, key());
  applyLines(t);
}

// The state goes past the record: after a save that failed, the screen still knows the stored one.
void Plan::write(Transaction &t, PlanStage::Code stage, PlanState::Code state) {
  if (!exists() && t.integer("select count(*) from JIXTUSIKEIKAKU_MAIN where " + ofPlan, key()))
    throw Refused("この月の計画は、他の端末で作成されています。画面を閉じて、開き直してください。");
  header.lockAsRead(t);
  header.apply(t);
  if (stage == PlanStage::MonthStart) applyLines(t);
  t.run("update JIXTUSIKEIKAKU_MAIN set " + phaseOf(stage).state + " = :STATE where " + ofPlan,
      key() + Parameters{{"STATE", state}});
}

void Plan::stamp(Transaction &t, PlanStage::Code stage) {
  t.run("update JIXTUSIKEIKAKU_MAIN set " + phaseOf(stage).day + " = :TODAY where " + ofPlan, key());
}

void Plan::save(Transaction &t) {
  const qint64 now = state(PlanStage::MonthStart);
  refuseAny({
      {!exists() && !lines.size(), noLines},
      {now == PlanState::Requested, "現在計画を申請中です。承認申請ボタンで、終了してください"},
      {now == PlanState::Approved, "承認済みです"},
  });
  if (exists())
    checkLines("予定日もしくは、対象が重複している場合が、あります");
  else
    checkLines();
  write(t, PlanStage::MonthStart, PlanState::Draft);
}

void Plan::request(Transaction &t) {
  const PlanPhase &p = phaseOf(PlanStage::MonthStart);
  if (!lines.size()) throw Refused(noLines);
  checkLines();
  refuseAny({
      {state(p.stage) == PlanState::Approved, "承認済みです"},
      needs(header, p.report, "月初報告が、入力されていません"),
      needs(header, p.problems, "月初問題が、入力されていません"),
  });
  write(t, p.stage, PlanState::Requested);
  stamp(t, p.stage);
}

void Plan::report(Transaction &t, PlanStage::Code stage, PlanState::Code wanted) {
  const PlanPhase &p = phaseOf(stage);
  refuseAny({
      {state(stage) == PlanState::Approved, "承認済みです"},
      {state(stage) == PlanState::Requested && wanted == PlanState::Draft,
          "月中報告は、現在申請中です。申請ボタンで、終了してください"},
  });
  for (const QString &text : {p.report, p.problems}) header.set(text, header.text(text).trimmed());
  write(t, stage, wanted);
  stamp(t, stage);
}

void Plan::decide(Transaction &t, PlanStage::Code stage, PlanState::Code decision, const Parameters &sales) {
  const PlanPhase &p = phaseOf(stage);
  refuseAny({
      {state(stage) == PlanState::Approved, "承認済みです"},
      {state(stage) < PlanState::Requested,
          p.word + "の承認は、まだ申請されていません。担当者に、申請してもらってください。"},
  });
  write(t, stage, decision);
  if (decision == PlanState::Approved) keepCopy(t, key(), stage, sales);
}
