#include <gtest/gtest.h>

#include "platform/database/database.h"

namespace {
struct Procedures : testing::Test {
  Transaction t;

  void SetUp() override {
    for (auto *table : {"DEN_SUB", "DEN_SUB_KEIYAKU", "HON_MASTER", "NIXTUPOU_MASTER"})
      t.run(QString("delete from ") + table);
  }
  void user(int code, int staff, const QString &more = "null, 1, 1, 1000") {
    t.run(QString(
        "insert into HON_MASTER (HON_CODE, SYAINCODE, KAIGONINTEI_DAY2, YOBOU_F, NIN_SINSEI_F, GENDO_TANI)"
        " values (%1, %2, %3)")
              .arg(code)
              .arg(staff)
              .arg(more));
  }
  // Rented since the 10th of May, the units for insurance
  void line(int user, const QString &end = "null", int units = 600, int cost = 1, int done = 2) {
    t.run(
        QString("insert into DEN_SUB (DEN_NO, HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY,"
                " RENTARU_KAISIDAY, RENTARU_SYURIXYOU_DAY, TANI2, HIYOU_F, YOBOU_F)"
                " values (7, %1, 1, %2, date '2026-05-10', date '2026-05-10', %3, %4, %5, 1)")
            .arg(user)
            .arg(done)
            .arg(end)
            .arg(units)
            .arg(cost));
  }
  QString users(const QString &from) { return t.row("select list(HON_CODE) L from " + from).text("L"); }
  QString running(const QString &first, const QString &last) {
    return users(QString(
        "(select * from RENTARU_TYU where HAJIME <= date '%1' and OWARI >= date '%2' order by HON_CODE)")
                     .arg(last, first));
  }
};

TEST_F(Procedures, aLineRunsFromItsStartToItsEnd) {
  line(1);
  line(2, "date '2026-06-01'");
  line(3, "date '2026-05-31'");
  line(4, "null", 600, 1, 1);  // not delivered yet
  EXPECT_EQ(running("2026-04-01", "2026-04-30"), "");
  EXPECT_EQ(running("2026-05-01", "2026-05-31"), "1,2,3");
  EXPECT_EQ(running("2026-06-01", "2026-06-30"), "1,2");
}

TEST_F(Procedures, rentalsThatCannotBeClaimedAreFound) {
  user(1, 5, "date '2026-06-28', 1, 1, 1199");  // the month's last two days are missing; one unit too many
  user(2, 5, "date '2026-06-29', 2, 2, 600");   // prevention; applied for
  user(3, 5, "date '2026-01-01', 2, 2, 0");     // pays himself
  user(4, 6, "date '2026-01-01', 2, 2, 0");     // somebody else's
  for (int u : {1, 1, 2, 4}) line(u);
  line(3, "null", 600, 3);
  t.run("execute procedure FUBI_TANTOU(date '2026-06-30', date '2026-06-01', 5)");
  EXPECT_EQ(users("KIGEN_WORK"), "1");
  EXPECT_EQ(users("YOBOU_FUBI"), "2");
  EXPECT_EQ(users("SINSEI_FUBI"), "2");
  EXPECT_EQ(users("TANI_WORK where TANI > KEIKAKU_TANI"), "1");
  EXPECT_EQ(t.integer("select sum(TANI) from TANI_WORK"), 1800);
  t.run("execute procedure FUBI_TANTOU_ZEN(date '2026-06-30', date '2026-06-01')");
  EXPECT_EQ(users("(select * from KIGEN_WORK order by HON_CODE)"), "1,4");
  EXPECT_EQ(t.integer("select sum(TANI) from TANI_WORK"), 2400);
  t.run("execute procedure TANI_KEISAN(date '2026-06-01', date '2026-06-30', 6)");
  EXPECT_EQ(users("TANI_WORK"), "4");
}

TEST_F(Procedures, inspectionsOfAPeriodAreReported) {
  user(1, 5);
  const auto report = [&](int action, int target, const QString &day) {
    t.run(
        QString("insert into NIXTUPOU_MASTER (CODE, KOUDOU_CODE, TAISXYOU_CODE, NYURIXYOKU_DAY)"
                " values (1, %1, %2, date '%3')")
            .arg(action)
            .arg(target)
            .arg(day));
  };
  report(7, 1, "2026-06-01");
  report(38, 1, "2026-06-30");
  report(38, 2, "2026-06-10");
  report(5, 1, "2026-06-10");
  report(7, 1, "2026-07-01");
  for (int i = 0; i < 2; ++i)
    t.run("execute procedure RENTARU_HOUKOKU(date '2026-06-01', date '2026-06-30')");
  EXPECT_EQ(t.integer("select sum(KOUDOU_CODE) from TMP_RENTARU_TENKEN"), 45);
}

TEST_F(Procedures, aContractKeepsTheLinesOfItsDay) {
  // The copy goes by position: both tables need the same columns in the same order.
  const QString columns =
      "select list(trim(RDB$FIELD_NAME)) L from (select RDB$FIELD_NAME from RDB$RELATION_FIELDS"
      " where RDB$RELATION_NAME = '%1' order by RDB$FIELD_POSITION)";
  EXPECT_EQ(t.row(columns.arg("DEN_SUB")).text("L"), t.row(columns.arg("DEN_SUB_KEIYAKU")).text("L"));
  line(1);
  line(1);
  t.run("execute procedure DEN_SUBKEIYAKU(7)");
  t.run("execute procedure DEN_SUBKEIYAKU(7)");
  t.run("update DEN_SUB set TANI2 = 0");
  EXPECT_EQ(t.integer("select sum(TANI2) from DEN_SUB_KEIYAKU where DEN_NO = 7"), 1200);
}
}  // namespace

TEST(SampleFirm, hasBookedWhatItWroteOff) {
  const Row booked = connection->row(
      "select count(*) N, sum(W.M_URIAGE + U.SON_SEIKYU) REST from SONKIN_MASTER W"
      " join RENTARU_URIAGE U on U.DEN_NO = W.NO_ID and U.KENMEI_F = 10 and U.FIRSTDAY = W.SYOUNIN_DAY");
  EXPECT_EQ(
      booked.integer("N"), connection->integer("select count(*) from SONKIN_MASTER where SYOUNIN_F = 2"));
  EXPECT_EQ(booked["REST"], Value(qint64(0)));
}
