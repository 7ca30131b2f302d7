#include "rental/pickup_requests.h"

#include <gtest/gtest.h>

#include "platform/database/row_set.h"
#include "rental/pickups/completion.h"
#include "tests/operator/operator.h"

namespace {
struct Pickups : testing::Test {
  Transaction t;
  qint64 user = 0;
  QList<qint64> lines;

  void of(qint64 code, qint64 stage) {
    user = code;
    for (const Row &line :
        t.rows("select NO_ID from DEN_SUB where HON_CODE = :USER and MITUMORI_F = :STAGE order by 1",
            {{"USER", user}, {"STAGE", stage}}))
      lines << line.integer("NO_ID");
  }
  void set(int line, const QString &columns) {
    t.run("update DEN_SUB set " + columns + " where NO_ID = :LINE", {{"LINE", lines[line]}});
  }
  void end(int line, int day) { set(line, QString("END_F = 1, HIKIAGE_DAY = '2026-06-%1'").arg(day)); }

  QString days(const QString &column, const QString &rows) {
    QStringList all;
    for (const Row &r : t.rows("select " + column + " from " + rows + " order by 1", {{"USER", user}}))
      all << QString::number(r.day(column).day());
    return all.join(' ');
  }
  QString open() {  // the days of records, trips and visits
    return days("HIKIAGE_YODAY", "HIKIAGE_MATI where HON_CODE = :USER") + " | " +
           days("YOTEI_DAY",
               "HAISOU_YOTEI"
               " where C_F = 2 and SUB_NO in (select NO_ID from DEN_SUB where HON_CODE = :USER)") +
           " | " + days("YOTEI_DAY", "NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE in (2, 4)");
  }
};
}  // namespace

TEST_F(Pickups, followTheEndsOfRentalLinesWithOneVisitADay) {
  of(1003, 12);
  end(0, 20);
  end(1, 20);
  end(2, 22);
  requestPickups(t, lines);
  requestPickups(t, lines);
  EXPECT_EQ(open(), "20 20 22 | 20 20 22 | 20 22");
  end(2, 23);
  requestPickups(t, {lines[2]});
  EXPECT_EQ(open(), "20 20 23 | 20 20 23 | 20 23");

  set(1, "END_F = 0, HIKIAGE_DAY = null");
  set(2, "END_F = 0, HIKIAGE_DAY = null");
  requestPickups(t, lines.mid(1));  // the first is of a month that is over
  EXPECT_EQ(open(), "20 | 20 | 20");
}

TEST_F(Pickups, whoseVisitWasDeletedGetAnotherOnlyWithAnotherLine) {
  of(1003, 12);
  end(0, 20);
  requestPickups(t, lines);
  t.run("delete from NIXTUPOU_YOTEI where CODE = :USER", {{"USER", user}});
  requestPickups(t, lines);
  EXPECT_EQ(open(), "20 | 20 | ");
  end(1, 20);
  requestPickups(t, lines);
  EXPECT_EQ(open(), "20 20 | 20 20 | 20");
}

TEST_F(Pickups, thatWereCompletedAreNotPlannedAgain) {
  of(1003, 12);
  end(0, 12);
  requestPickups(t, lines);
  const Parameters line{{"LINE", lines[0]}, {"USER", user}};
  t.run("update HIKIAGE_DATA set HIKI_F = 2, HIKI_TIXYOUKA_DAY = 2 where SUB_NO = :LINE", line);
  t.run("update HAISOU_YOTEI set C_F = 3 where SUB_NO = :LINE and C_F = 2", line);
  t.run("delete from NIXTUPOU_YOTEI where CODE = :USER", line);
  requestPickups(t, lines);
  EXPECT_EQ(open(), " |  | ");
  EXPECT_EQ(t.integer("select HIKI_TIXYOUKA_DAY from HIKIAGE_ZUMI where SUB_NO = :LINE", line), 2);
}

TEST_F(Pickups, leaveTheVisitThatHasFetchedSomethingWhenTheRestWaits) {
  for (const auto &[code, stage] : {std::pair(1003, 12), {1056, 2}}) {
    lines.clear();
    of(code, stage);
    for (const int line : {0, 1}) end(line, 19);
    requestPickups(t, lines);
    const qint64 pickup =
        t.integer("select NO_ID from HIKIAGE_MATI where SUB_NO = :LINE", {{"LINE", lines[0]}});
    EXPECT_TRUE(completePickup(t, pickup, {{2026, 6, 19}, {2026, 6, 19}, "手塚 誠一", 1}));
    end(1, 25);
    requestPickups(t, lines);
    EXPECT_EQ(open(), "25 | 25 | 19 25") << code;
  }
}

TEST_F(Pickups, ofADemoGoWhenItsLineIsRented) {
  of(1056, 2);
  set(0, "MITUMORI_F = 12, HIKIAGE_DAY = null");
  set(1, "HIKIAGE_DAY = '2026-06-25'");
  requestPickups(t, lines);
  EXPECT_EQ(open(), "25 | 25 | 25");
}
