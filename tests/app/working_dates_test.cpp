#include "app/working_dates.h"

#include <gtest/gtest.h>

#include "platform/database/row_set.h"

static void start(QDate today) {
  Transaction t;
  t.run("update SERVICEDAY set CHAN_F = null");
  t.run("update or insert into SIIRE_T (SIIRESAKICODE, SIME_DAY) values (901, 20)");
  t.run("update or insert into SIIRE_T (SIIRESAKICODE, SIME_DAY) values (902, 31)");
  setUpWorkingDates(t, today);
  t.commit();
}

static QDate closing(int supplier) {
  return connection
      ->row("select SAISIN_SIME_DAY D from SIIRE_T where SIIRESAKICODE = :S", {{"S", qint64(supplier)}})
      .day("D");
}

TEST(WorkingDates, startWithTheMonth) {
  struct Case {
    QDate today, worked;
    int claimYear, claimMonth, paidYear, paidMonth;
    QDate closed20, closed31;
  };
  for (const Case &c : {
           Case{{2026, 3, 1}, {2026, 3, 1}, 2026, 4, 2026, 5, {2026, 2, 20}, {2026, 2, 28}},
           Case{{2026, 11, 10}, {2026, 11, 9}, 2026, 12, 2027, 1, {2026, 10, 20}, {2026, 10, 31}},
           Case{{2026, 12, 31}, {2026, 12, 30}, 2027, 1, 2027, 2, {2026, 11, 20}, {2026, 11, 30}},
       }) {
    SCOPED_TRACE(c.today.toString(Qt::ISODate).toStdString());
    start(c.today);
    const Row r = connection->row("select * from SERVICEDAY");
    EXPECT_EQ(r.day("DAY"), c.worked);
    EXPECT_EQ(r.day("SIMEDAY"), c.closed31);
    EXPECT_EQ(r.integer("SINSA_NEN") * 100 + r.integer("SINSA_TUKI"), c.claimYear * 100 + c.claimMonth);
    EXPECT_EQ(
        r.integer("KOKU_NYUKIN_NEN") * 100 + r.integer("KOKU_NYUKIN_TUKI"), c.paidYear * 100 + c.paidMonth);
    EXPECT_EQ(closing(901), c.closed20);
    EXPECT_EQ(closing(902), c.closed31);
  }
}

TEST(WorkingDates, areSetUpOnce) {
  start({2026, 3, 10});
  Transaction t;
  setUpWorkingDates(t, {2026, 4, 10});
  t.run("update SERVICEDAY set CHAN_F = 1");  // as the monthly cycle does
  setUpWorkingDates(t, {2026, 5, 10});
  t.commit();
  EXPECT_EQ(connection->row("select * from SERVICEDAY").day("DAY"), QDate(2026, 3, 9));
}

TEST(Cycle, closesTheClosingDayItselfAndKnowsOfABuildSince) {
  start({2026, 5, 10});
  const Cycle opened = Cycle::read();
  EXPECT_THROW(opened.refuseClosed({2026, 4, 30}, "締め済み"), Refused);
  EXPECT_NO_THROW(opened.refuseClosed({2026, 5, 1}, "締め済み"));
  EXPECT_FALSE(opened.isClosed({}));
  EXPECT_THROW(opened.requireLastMonthConfirmed(), Refused);  // it is June
  Clock::set({2026, 4, 30});                                  // April was confirmed after its end
  EXPECT_THROW(opened.requireLastMonthConfirmed(), Refused);
  Clock::set({2026, 5, 31});
  EXPECT_NO_THROW(opened.requireLastMonthConfirmed());

  Transaction t;
  EXPECT_NO_THROW(Cycle::locked(t).requireNoBuildSince(opened));
  t.run("update SERVICEDAY set SIMEDAY = date '2026-05-31'");
  EXPECT_THROW(Cycle::locked(t).requireNoBuildSince(opened), Refused);
}
