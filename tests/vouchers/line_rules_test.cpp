#include "vouchers/line_rules.h"

#include <gtest/gtest.h>

#include "vouchers/header_rules.h"

static std::string refusal(QDate start, QDate today) {
  try {
    checkRentalStart(start, Month(today), today);
    return {};
  } catch (const Refused &e) { return e.what(); }
}

TEST(RentalStart, isConfirmedFromThisMonthsFirstToThreeWeeksAhead) {
  const QDate may(2009, 5, 20), january(2009, 1, 31);
  EXPECT_EQ(refusal({2009, 4, 30}, may), ("前月以前は、入力できません。" + claimedApart).toStdString());
  EXPECT_EQ(refusal({2009, 5, 1}, may), "");
  EXPECT_EQ(refusal({2009, 6, 9}, may), "");
  EXPECT_EQ(refusal({2009, 6, 10}, may), "20日先以降は、入力できません。");
  EXPECT_EQ(refusal({2009, 2, 17}, january), "");
  EXPECT_EQ(refusal({2009, 2, 18}, january), "20日先以降は、入力できません。");
  EXPECT_EQ(refusal({}, may), "商品レンタル開始日が、正しく入力されていません。");
}

TEST(AMovedDay, isStillMovedWhereItWasEmptiedFirst) {
  Record r({{"DAY1", Kind::Day}});
  QList<QDate> before;
  whenMoved(r, "DAY1", [&](QDate day) { before << day; });
  const QDate planned(2026, 6, 25);
  for (const Value &typed : {Value(planned), Value(), Value(planned.addDays(7))}) r.set("DAY1", typed);
  EXPECT_EQ(before, QList<QDate>({{}, planned}));
}
