// The table comes on 10 June in place of the wheelchair, which is given back on the 12th.
#include "rental/exchange.h"

#include "claims/monthly/runs.h"
#include "rental/delivery/doors.h"
#include "rental/reports/doors.h"
#include "tests/operator/operator.h"
#include "two_things.h"
#include "vouchers/contract.h"
#include "vouchers/trips.h"
#include "vouchers/voucher.h"

namespace {
QString asked;  // last

void answering(const QString &button, const std::function<void(Transaction &)> &work) {
  Transaction t;
  t.answer = [&](const Question &q) {
    asked = q.text;
    const int chosen = int(q.answers.indexOf(button));
    return chosen < 0 || chosen == 1 ? QList<int>() : QList{chosen};
  };
  work(t);
  t.commit();
}
const QString both = "両方を請求", one = "新しい商品だけ請求", former = "前の商品だけ請求";

struct Exchange : TwoThings {
  static constexpr auto charged =
      "select list(M_KINGAKU, ' ') from (select first 2 M_KINGAKU from DEN_SUB"
      " where HON_CODE = :USER and HINMEI in ('車いすA', '卓B') order by DEN_NO, SUBINDEX)";
  void SetUp() override {
    TwoThings::SetUp();
    tableComes("2026-06-10");
  }
  void TearDown() override { Clock::set(testDay); }
  static void tableComes(const QString &day) {
    oneUser::run(
        QString("update DEN_SUB set RENTARU_KAISIDAY = '%1', KANRIXYOU_DAY = '%1', SERVISE_CODE ="
                " (select first 1 SERVISE_CODE from DEN_SUB where HON_CODE = :USER and HINMEI = '車いすA')"
                " where HON_CODE = :USER and HINMEI = '卓B'")
            .arg(day));
    chargeTable(firstPeriod(QDate::fromString(day, Qt::ISODate)));
  }
  static void chargeTable(qint64 period) {
    RowSet table("DEN_SUB");
    table.load("select * from DEN_SUB where HON_CODE = :USER and HINMEI = '卓B'", {{"USER", oneUser::user}});
    table.set(0, "RENTARU_KIKAN_F", period);
    MEISAI_KEISAN(table, 0, 90);
    answering({}, [&](Transaction &t) { table.apply(t); });
  }
  static void end(const QString &answer, QDate day = {2026, 6, 12}) {
    RunningRentals r(oneUser::user);
    for (int i = 0; i < r.lines.size(); ++i) {
      Row line = r.voucherLine(i);
      if (line.text("HINMEI") == "車いすA") {
        line.set("END_F", qint64(day.isValid() ? LineEnd::Ended : LineEnd::Running));
        for (const char *column : {"RENTARU_SYURIXYOU_DAY", "HIKIAGE_DAY"})
          line.set(column, day.isValid() ? Value(day) : Value());
      }
      r.takeLine(i, line);
    }
    r.check();
    answering(answer, [&](Transaction &t) { r.write(t); });
  }
  static void deliver(const QString &answer) {
    const Row voucher = voucherHeader(connection->integer(
        "select DEN_NO from DEN_SUB where HON_CODE = :USER and HINMEI = '卓B'", {{"USER", oneUser::user}}));
    answering(answer, [&](Transaction &t) { askAboutExchanges(t, voucher); });
  }
};
}  // namespace

TEST_F(Exchange, isChargedOnceIfWhoeverEndsTheOldGoodsSaysSo) {
  end(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
}

TEST_F(Exchange, isChargedTwiceUnlessWhoeverDeliversTheNewGoodsSaysOtherwise) {
  end(both);
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
  deliver(both);
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
  deliver(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
}

TEST_F(Exchange, isChargedAsTheFormerGoodsAloneUntilTheseGoOn) {
  tableComes("2026-06-26");
  end(former, {2026, 6, 28});
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  dmdata.dmHON_CODE = oneUser::user;
  operate({reads("卓B\n0\n1,650"), closeWindow()});  // from July on
  show<Triyoufrm>(nullptr);
  end(former, {2026, 6, 27});  // nobody is asked again, nor is the table refused
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  end(former, {});
  EXPECT_EQ(oneUser::stored(charged), "6000 750");
}

TEST_F(Exchange, isChargedAsSomebodyHadChosenOnceTheFormerGoodsGoOn) {
  tableComes("2026-06-26");
  chargeTable(Period::Full);
  end(former, {2026, 6, 28});
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  end(former, {});
  EXPECT_EQ(oneUser::stored(charged), "6000 1500");
}

TEST_F(Exchange, isChargedAsAgreedForTheMonthIntoWhichTheNewGoodsArePutOff) {
  tableComes("2026-06-26");
  end(former, {2026, 6, 28});
  tableComes("2026-07-20");
  deliver(both);
  EXPECT_EQ(oneUser::stored(charged), "6000 750");
}

TEST_F(Exchange, isAlsoAskedAboutWhereHalfTheMonthWasAgreedForHisStay) {
  RunningRentals r(oneUser::user);
  r.decide({.what = Decision::Suspend, .day = {2026, 6, 11}, .period = Period::Half, .days = 10});
  for (int i = 0; i < r.lines.size(); ++i) {
    r.lines.set(i, "kakunin", LineOk::Given);
    MEISAI_KEISAN(r.lines, i, 90);
  }
  answering(both, [&](Transaction &t) { r.write(t); });
  end(both);
  EXPECT_EQ(oneUser::stored(charged), "3000 750");
  deliver(one);
  EXPECT_EQ(oneUser::stored(charged), "0 750");
}

TEST_F(Exchange, isAlsoAskedAboutWhereTheFormerGoodsCameForHalfAMonthToBeRentedOn) {
  oneUser::run(
      "update DEN_SUB set RENTARU_KAISIDAY = '2026-06-20', KANRIXYOU_DAY = '2026-06-20', RENTARU_KIKAN_F = 2,"
      " KOBETU_KIKAN_F = 2 where HON_CODE = :USER and HINMEI = '車いすA'");
  tableComes("2026-06-26");
  end(one, {2026, 6, 28});
  EXPECT_EQ(oneUser::stored(charged), "0 750");
}

TEST_F(Exchange, chargesTheNewGoodsWhereTheFormerEndedWhileHeWasAway) {
  end(both);
  oneUser::run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
  answering({}, [](Transaction &t) { showLife(t, oneUser::user); });
  deliver(former);
  EXPECT_TRUE(oneUser::stored(charged).endsWith(" 1500"));
}

TEST_F(Exchange, onTheSecondLeavesTheMonthBeforeWhichNobodyHasConfirmedYet) {
  end(both, {2026, 6, 30});
  oneUser::run(  // its pickup was put off, and so was its end
      "update DEN_SUB set RENTARU_SYURIXYOU_DAY = '2026-07-02' where HON_CODE = :USER and END_F = 1");
  tableComes("2026-07-02");
  Clock::set(QDate(2026, 7, 2));
  deliver(one);
  EXPECT_TRUE(asked.contains("「車いすA」（3,000円）")) << "what July costs, and not June";
  EXPECT_EQ(oneUser::stored(charged), "6000 1500");
  EXPECT_EQ(
      oneUser::stored("select count(*) from DEN_SUB where HON_CODE = :USER and SYURIXYOU_KIKAN_F = 3"), "1");
}

TEST_F(Exchange, isAlsoAskedAboutWhereTheNewGoodsCameAtTheEndOfTheMonthBefore) {
  tableComes("2026-06-29");
  Clock::set({2026, 7, 3});
  Transaction t;
  confirmMonth(t, {2026, 6});
  t.commit();
  end(one, {2026, 7, 3});
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
}

TEST_F(Exchange, isAskedAboutAgainWhereTheNewGoodsArePutOffIntoAnotherMonth) {
  end(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
  const Row table =
      connection->row("select DEN_NO, NO_ID from DEN_SUB where HON_CODE = :USER and HINMEI = '卓B'",
          {{"USER", oneUser::user}});
  answering("請求する", [&](Transaction &t) {
    const auto comesOn = [&](QDate day) { moveTrips(t, table["DEN_NO"], {table.integer("NO_ID")}, day); };
    planTrips(t, table["DEN_NO"]);
    comesOn({2026, 6, 10});
    moveExchanges(t, {oneUser::user}, [&] { comesOn({2026, 7, 3}); });
  });
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
}
