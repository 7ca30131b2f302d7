// The provisional month and term.
#include "firm.h"

TEST_F(TwoStaff, TheMonthAndTheTermComeOutToTheYen) {
  const Standing a = standingOf(A);
  EXPECT_EQ(a.month.rental, (Figure{486000, 243000}));
  EXPECT_EQ(a.month.total.sales, 602000);
  EXPECT_EQ(achievement(a.backed().sales, a.target.total.sales), Value(88));
  EXPECT_EQ(a.term.rental.sales, 1436000);
  EXPECT_EQ(a.term.total.sales, 1552000);
  EXPECT_EQ(totalOf(standings()).backlog.sales, 448000);
  EXPECT_EQ(totalOf(standings()).term.total, a.term.total);
}

TEST_F(TwoStaff, AMonthThatIsNotBuiltIsEstimatedButNeverBeforeApril) {
  change("update SERVICEDAY set M_DAY = '2026-05-31', SIMEDAY = '2026-04-30', ZEN_KAKU_F = 1");
  EXPECT_EQ(standingOf(A).term.rental.sales, 1466000);
  EXPECT_EQ(standingOf(A).month.rental.sales, 486000);
  change("update SERVICEDAY set M_DAY = '2026-03-31', SIMEDAY = '2026-02-28'");
  Transaction t;
  EXPECT_EQ(standingOf(t, A, {2026, 4, 5}).term.rental.sales, 507000);
}

TEST_F(TwoStaff, AMonthThatIsBuiltHasItsBookedRentals) {
  Transaction t;
  const Standing may = standingOf(t, A, {2026, 5, 31});
  EXPECT_EQ(may.month.total.sales, 480000);
  EXPECT_EQ(may.term.total.sales, 950000);
  EXPECT_EQ(may.termTarget.total.sales, 0);
}
