#include "activity/plans/plan.h"

#include <gtest/gtest.h>

#include "app/numbers.h"
#include "customers/codes.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
const Month july(2030, 7);

void visit(Plan &plan, qint64 code, QDate day, Yen goal) {
  const int row = plan.addLine(drawn(newPlanLine));
  const Parameters values{{"TAISYOU_CODE", Target::User}, {"CODE", code}, {"KOUDOU_CODE", 6},
      {"HOUMON_YODAY", day}, {"MIKOMI_GAKU", goal}};
  put(plan.lines, row, values);
}

}  // namespace

TEST(ActionPlan, MarksDaysOutsideItsMonthAndRepeatedTargets) {
  Plan plan(2, july);
  visit(plan, 0, july.first(), 0);
  visit(plan, 0, july.last(), 0);
  visit(plan, 1001, july.last().addDays(1), 0);
  visit(plan, 1001, {}, 0);
  visit(plan, 1002, {}, 0);
  EXPECT_THROW(plan.checkLines(), Refused);
  QStringList marks;
  for (const Row &line : plan.lines.all()) marks << line.text("FUBI");
  EXPECT_EQ(marks.join(','), ",,日付不備,重複,日付不備");
  plan.lines.set(4, "HOUMON_YODAY", july.last());
  EXPECT_FALSE(plan.lines[4].has("FUBI"));
}

TEST(ActionPlan, ScheduleTotalsAndCopyFollowTheLinesAsSaved) {
  const QString items =
      "select CODE, YOTEI_DAY, YOTEI from NIXTUPOU_YOTEI where YOTEI_DAY >= '2030-07-01' order by 1";
  const QString totals = "select GOU_KEN, MIKOMI_GAKU, SYOUNIN_F from JIXTUSIKEIKAKU_MAIN where NEN = 2030";
  Plan plan(2, july);
  EXPECT_THROW(committed([&](Transaction &t) { plan.request(t); }), Refused);
  visit(plan, 1001, {2030, 7, 3}, 5000);
  visit(plan, 1002, {2030, 7, 4}, 0);
  committed([&](Transaction &t) { plan.save(t); });
  EXPECT_EQ(told(items), "1001 2030/07/03 状況確認 1002 2030/07/04 状況確認");
  EXPECT_EQ(told(totals), "2 5000 1");

  Plan seenEarlier(2, july);
  plan.read();
  plan.lines.remove(0);
  committed([&](Transaction &t) { plan.writeLines(t); });
  EXPECT_EQ(told(totals), "1 0 1");
  EXPECT_THROW(
      committed([&](Transaction &t) { seenEarlier.decide(t, PlanStage::MonthStart, PlanState::Approved); }),
      Refused);

  plan.read();
  plan.lines.set(0, "HOUMON_YODAY", QDate(2062, 7, 9));
  EXPECT_THROW(committed([&](Transaction &t) { plan.writeLines(t); }), Refused);
  plan.lines.set(0, "HOUMON_YODAY", QDate(2030, 7, 9));
  const auto approve = [&](Transaction &t) { plan.decide(t, PlanStage::MonthStart, PlanState::Approved); };
  EXPECT_THROW(committed(approve), Refused) << "nobody has asked for it";
  put(plan.header, 0, {{"GETU_KAISI_HOUKOKU", "回る"}, {"GETU_KAISI_MONDAI", "なし"}});
  committed([&](Transaction &t) { plan.request(t); });
  plan.read();
  committed(approve);
  EXPECT_EQ(told(items), "1002 2030/07/09 状況確認");
  EXPECT_EQ(
      told("select HOUMON_YODAY, DAN_F from JIXTUSIKEIKAKU_SUB_HOZON where NEN = 2030"), "2030/07/09 1");
}
