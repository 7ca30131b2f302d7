// When somebody visits a user, wherever that was typed.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "customers/handover.h"
#include "tests/laws/insured.h"
#include "tests/year/windows.h"

using namespace laws;

namespace {
using laws::Door;
const QDate m20(2026, 5, 20), d12(2026, 6, 12), late(2026, 7, 2), j5(2026, 7, 5);

// 次回点検予定日, on his card and where he rents
Deed isInspectedOn(QDate day, QDate on, Door door = Door::Card) {
  const Fact inspection{"inspected on " + display(on), {{"TENKEN_YOTEIDAY", on}}, {}, Fact::Payment};
  return now(inspection, day, door);
}

Deed movesVisit(QDate day, QDate from, QDate to) {  // スケジュールメンテナンス
  return {
      day, "on " + display(to) + " by the schedule", [=](qint64 user) {
        dmdata.dmTANTOU_SYAINCODE = user;
        year::visit([] { show<TSUKE_MENTEFRM>(nullptr); },
            {choose(display(from)), type("予定日", to.toString("yyyyMMdd")), press("閉じる"), press("終了")});
      }};
}

Deed reports(QDate day, bool isInVain, QDate again = {}) {  // 営業日報
  const QString what = isInVain ? "nobody was there, and he comes on " + display(again) : "it is inspected";
  return {
      day, what, [=](qint64 user) {
        DailyReport report(drawn(newNumber), user, day);
        put(report.header, 0,
            {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
                {"SYURIXYOU_KIXYORI", 900}});
        const Row visit = connection->row(
            "select first 1 NO_ID, NAME, YOTEI from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_DAY <= :TODAY"
            " order by YOTEI_DAY desc",
            {{"USER", user}});
        put(report.lines, report.addLine(),
            {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", visit["NAME"]},
                {"KOUDOU_CODE", Activity::HalfYearInspection}, {"YOTEI_NOID", visit["NO_ID"]},
                {"KEXTUKA_T", isInVain ? qint64(ActionResult::Absent) : 1}});
        if (isInVain)
          put(report.lines, 0,
              {{"YOTEI_COUDOU_CODE", Activity::HalfYearInspection}, {"YOTEI", visit["YOTEI"]},
                  {"YOTEI_BUNRUI_F", ScheduleKind::Inspection}, {"YOTEI_DAY", again},
                  {"YOTEI__NAIYOU", "再訪"}});
        committed([&](Transaction &t) { report.write(t); });
      }};
}

Deed isHandedOver(QDate day) {
  return {day, "a colleague has him", [](qint64 user) {
            Record card("HON_MASTER");
            card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
            card.set("SYAINCODE", 1);
            committed([&](Transaction &t) { saveCard(t, card); });
          }};
}

QList<Law> ofInspections() {
  QList<Law> all;
  const auto doors = [&](QDate known, const QList<Course> &ways) {
    all << atEachDoor(ways, [=](Outcome o) {
      std::erase_if(o, [=](const auto &row) {
        return row.first.startsWith("on ") && row.first.mid(3, 10) <= display(known);
      });
      return o;
    });
  };
  for (const QDate on : {QDate(2026, 6, 25), QDate(2026, 7, 20), QDate(2026, 8, 20)})
    for (const QDate day : {d12, late, j5})
      if (day < on)
        doors(
            day, {{isInspectedOn(m20, on)}, {isInspectedOn(day, on)}, {isInspectedOn(day, on, Door::Month)}});
  // Once it is planned, it is put off, or the one after it has another day.
  const QDate planned(2026, 7, 15);
  const Deed first = isInspectedOn(m20, planned);
  for (const QDate to : {QDate(2026, 7, 25), QDate(2026, 8, 5)}) {
    const Deed moved = movesVisit(planned, planned, to), inVain = reports(planned, true, to),
               typed = isInspectedOn(planned, to), done = reports(to, false), given = isHandedOver(planned);
    const QDate then = to.addDays(1);
    doors(j5, {{first, movesVisit(j5, planned, to)}, {first, isInspectedOn(j5, to)},
                  {first, isInspectedOn(j5, to, Door::Month)}});
    doors(planned, {{first, moved}, {first, inVain}, {first, typed}});
    doors(to, {{first, moved, done}, {first, inVain, done}, {first, typed, done}});
    doors(to, {{first, moved, reports(to, true, then)}, {first, inVain, isInspectedOn(to, then)},
                  {first, inVain, isInspectedOn(to, then, Door::Month)}});
    doors(planned, {{first, isHandedOver(j5), typed}, {first, typed, given}, {first, moved, given},
                       {first, inVain, given}});
  }
  for (const QDate next : {QDate(2026, 12, 15), QDate(2027, 2, 15)})
    doors(j5, {{first, isInspectedOn(j5, next)}, {first, isInspectedOn(j5, next, Door::Month)},
                  {first, isInspectedOn(j5, {2027, 3, 1}), isInspectedOn(j5, next, Door::Month)}});
  return all;
}

struct VisitLaws : Insured {
  Outcomes seen;  // on a day
  void found() override {
    seen.clear();
    Insured::found();
  }
  void settle(const QList<qint64> &all) override {  // each is looked after by somebody of his own
    Insured::settle(all);
    for (const qint64 one : all)
      run("insert into SYAIN (SYAINCODE, SYAIN, TAISYA_F) values (:USER, '担当' || :USER, 1)",
          {{"USER", one}});
    run("update HON_MASTER set SYAINCODE = HON_CODE where HON_CODE in (select SYAINCODE from SYAIN)");
  }
  void runOn(QDate today) override {
    Insured::runOn(today);
    Clock::set(today);
    for (const Row &r : connection->rows(neededItems("YOTEI_DAY = :TODAY and CODE >= :FIRST"),
             neededCodes + Parameters{{"FIRST", firstOne}}))
      note(seen[r.integer("CODE")], "on " + display(today) + " " + r.text("YOTEI").trimmed(),
          {QString("BY ") + (r["SYAIN_CODE"] == r["CODE"] ? "his own" : "another")});
  }
  Outcomes outcomes() override {
    Outcomes all = std::exchange(seen, {});
    read(all, "card", "select HON_CODE, 0, TENKEN_YOTEIDAY from HON_MASTER where HON_CODE > 500000");
    read(all, "inspection",
        "select HON_CODE, YOTEI_DAY, KANRIXYOU_F, MUKOU_F from RENTARU_TENKEN where HON_CODE > 500000");
    return all;
  }
};

TEST_F(VisitLaws, holdAtEachDoor) { judge("doors of visits", ofInspections(), {}, 20); }
}  // namespace
