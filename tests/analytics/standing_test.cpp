// The provisional month and term.
#include <array>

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

TEST_F(TwoStaff, ASaleThatIsCompletedAheadOfItsDayIsAnOrderUntilThen) {
  const QScopeGuard today([] { Clock::set(testDay); });
  const auto now = [] {
    const Standing a = standingOf(A);
    return std::array{a.month.sale.sales, a.due.sale.sales, a.backlog.sales};
  };
  const auto before = now();
  order(900301, A, {2026, 6, 20}, 7000);
  change("update DEN_MAIN set KANRIXYOU_F = 2 where DEN_NO = 900301");
  sell(Business::Sale, {2026, 6, 20}, 7000);
  EXPECT_EQ(now(), (std::array{before[0], before[1] + 7000, before[2] + 7000}));
  Clock::set({2026, 6, 20});
  EXPECT_EQ(now(), (std::array{before[0] + 7000, before[1], before[2]}));
}

TEST_F(TwoStaff, TheMonthsEndCountsOnlyWhatBecomesItsSales) {
  const auto due = [] { return standingOf(A).due.total.sales; };
  const Yen before = due();
  const QDate inJune(2026, 6, 29), inJuly(2026, 7, 1);
  const auto line = [](qint64 number, Business::Code kind, QDate comes, QDate starts, Yen amount) {
    put("DEN_SUB", {{"DEN_NO", number}, {"KENMEI_F", kind}, {"NOUHIN_DAY", comes},
                       {"RENTARU_KAISIDAY", starts}, {"M_KINGAKU", amount}, {"M_RIEKI", amount / 2}});
  };
  order(900201, A, inJune, 100);
  line(900201, Business::Sale, inJune, {}, 80);
  line(900201, Business::Sale, inJuly, {}, 20);
  order(900202, A, inJune, 3000);
  change("update DEN_MAIN set KENMEI_F = 1 where DEN_NO = 900202");
  line(900202, Business::Rental, inJune, inJuly, 3000);
  EXPECT_EQ(due() - before, 80);
}
