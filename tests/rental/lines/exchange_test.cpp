// The table comes on 10 June in place of the wheelchair, which is given back on the 12th.
#include "rental/exchange.h"

#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "rental/delivery/doors.h"
#include "rental/reports/doors.h"
#include "tests/operator/operator.h"
#include "two_things.h"
#include "vouchers/contract.h"
#include "vouchers/trips.h"
#include "vouchers/voucher.h"

namespace {
QString asked, told;  // last

void answering(const QString &button, const std::function<void(Transaction &)> &work) {
  Transaction t;
  told.clear();
  t.tell = [](const QString &notice) { told += notice; };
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
  static void decide(const Decision &d) {
    RunningRentals r(oneUser::user);
    r.decide(d);
    for (int i = 0; i < r.lines.size(); ++i) r.takeLine(i, r.voucherLine(i));
    r.difference.set("RIYUU", "その他");
    r.check();
    answering({}, [&](Transaction &t) { r.write(t); });
  }
  static void setTable(const QString &columns) {
    oneUser::run("update DEN_SUB set " + columns + " where HON_CODE = :USER and HINMEI = '卓B'");
    answering({}, [](Transaction &t) { showLife(t, oneUser::user); });
  }
  static void putOffChair() {
    const qint64 chair = connection->integer(
        "select NO_ID from DEN_SUB where HON_CODE = :USER and HINMEI = '車いすA'", {{"USER", oneUser::user}});
    answering("7月3日までレンタル", [=](Transaction &t) { askUntilWhenRented(t, {chair}, {2026, 7, 3}); });
  }
  static void confirmJune() {
    Clock::set({2026, 7, 2});
    answering({}, [](Transaction &t) { confirmMonth(t, {2026, 6}); });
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
  confirmJune();
  EXPECT_EQ(oneUser::stored(charged), "0 1500") << "July";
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

TEST_F(Exchange, chargesTheFormerWhereTheNewGoodsArePutOffIntoAnotherMonth) {
  end(one);
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
  tableComes("2026-07-03");
  answering({}, [](Transaction &t) { showLife(t, oneUser::user); });
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
}

TEST_F(Exchange, chargesTheFormerAsLongAsNothingHasComeForIt) {
  end(one);
  setTable("KANRIXYOU_F = null");  // its delivery is taken back
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
  EXPECT_TRUE(told.contains("「車いすA」（3,000円）は、6月分を請求します"));
  setTable("KANRIXYOU_F = 2");
  EXPECT_EQ(oneUser::stored(charged), "0 1500");
  setTable("END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-14', SYURIXYOU_KIKAN_F = 3");  // it is no good
  EXPECT_TRUE(oneUser::stored(charged).startsWith("3000 "));
}

TEST_F(Exchange, leavesHisStaysAsTheyAre) {
  const Decision away{.what = Decision::Suspend, .day = {2026, 6, 22}, .days = 21, .reason = "入院"},
      back{.what = Decision::Resume, .day = {2026, 6, 25}, .days = 26};
  tableComes("2026-06-20");
  end(former, {2026, 6, 20});
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  for (const Decision &d : {away, back}) decide(d);
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  confirmJune();
  EXPECT_TRUE(oneUser::stored(charged).endsWith(" 1500")) << "July";
}

TEST_F(Exchange, costsNothingWhereHisStayLeavesTheNewGoodsFree) {
  end(one, {2026, 6, 10});
  decide({.what = Decision::Suspend, .day = {2026, 6, 12}, .period = Period::NoCharge, .reason = "入院"});
  EXPECT_EQ(oneUser::stored(charged), "0 0");
}

// The former are fetched on the 28th of June, or later.
TEST_F(Exchange, isFreeInTheMonthThatWasSaidAndInNoOther) {
  end(former, {2026, 6, 28});
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  putOffChair();
  EXPECT_EQ(oneUser::stored(charged), "6000 0");
  confirmJune();
  EXPECT_EQ(oneUser::stored(charged), "3000 1500");
}

TEST_F(Exchange, saysWhatTheFormerCostsWhereItIsPutOffIntoAnotherMonth) {
  tableComes("2026-06-26");
  end(one, {2026, 6, 28});
  EXPECT_EQ(oneUser::stored(charged), "0 750");
  putOffChair();
  EXPECT_TRUE(asked.contains("車いすA　2026年7月分 なし"));
  EXPECT_TRUE(told.contains("「車いすA」（6,000円）は、6月分を請求します"));
  EXPECT_EQ(oneUser::stored(charged), "6000 750");
}

// In that record the former runs on.
TEST_F(Exchange, leavesTheNewGoodsFreeInTheRecordFromWhichTheEndWasPutOff) {
  end(former, {2026, 6, 28});
  putOffChair();
  confirmJune();
  RecordCorrection c(Correcting::LastMonth, recordOfMonth(oneUser::user, {2026, 6}));
  for (int i = 0; i < c.lines.size(); ++i) c.takeLine(i, c.voucherLine(i));
  answering(both, [&](Transaction &t) { c.write(t); });
  EXPECT_EQ(oneUser::stored("select URIAGE from SERVICE_MASTER where HON_CODE = :USER and TUKI = 6"), "6000");
}

// It came with both, and one of them is charged.
TEST_F(Exchange, leavesADiscountAsItIsWhileAnythingThatItCameWithIsCharged) {
  RowSet discount("DEN_SUB");
  discount.load("select * from DEN_SUB where HON_CODE = :USER and HINMEI = '卓B'", {{"USER", oneUser::user}});
  const Row table = discount[0];
  discount.clear();
  discount.add();
  for (const Column &c : *table.columns) discount.set(0, c.name, table[c.name]);
  put(discount, 0,
      {{"NO_ID", {}}, {"SUBINDEX", 3}, {"HINMEI", "値引"}, {"NEBIKI_F", LineKind::Discount},
          {"M_TANKA", -110}, {"M_GENKA", 0}});
  MEISAI_KEISAN(discount, 0, 90);
  answering({}, [&](Transaction &t) { discount.apply(t); });
  end(former);
  EXPECT_EQ(oneUser::stored(charged), "3000 0");
  EXPECT_EQ(
      oneUser::stored("select M_KINGAKU from DEN_SUB where HON_CODE = :USER and HINMEI = '値引'"), "-100");
}

// In June's record it ends on the 28th after all, as was said at first.
TEST_F(Exchange, keepsItsAnswerInTheRecordOfItsMonth) {
  end(former, {2026, 6, 28});
  putOffChair();
  confirmJune();
  RecordCorrection c(Correcting::LastMonth, recordOfMonth(oneUser::user, {2026, 6}));
  c.tell = [](const QString &notice) { ADD_FAILURE() << notice.toStdString(); };
  const int line = c.lines.find("HINMEI", "車いすA");
  Row ended = c.voucherLine(line);
  ended.set("END_F", qint64(LineEnd::Ended));
  ended.set("RENTARU_SYURIXYOU_DAY", QDate(2026, 6, 28));
  ended.set("HIKIAGE_DAY", QDate(2026, 7, 3));
  c.takeLine(line, ended);
  answering(both, [&](Transaction &t) { c.write(t); });
  EXPECT_EQ(oneUser::stored("select URIAGE from SERVICE_MASTER where HON_CODE = :USER and TUKI = 6"), "6000");
}

TEST_F(Exchange, isNotChosenToBeFreeByWhoeverPressesItForTheFreeGoods) {
  end(former, {2026, 6, 28});
  RunningRentals r(oneUser::user);
  const int table = r.lines.find("HINMEI", "卓B");
  Row line = r.voucherLine(table);
  line.set("KOBETU_KIKAN_F", qint64(Period::NoCharge));
  r.takeLine(table, line);
  EXPECT_NO_THROW(r.check());
  answering({}, [&](Transaction &t) { r.write(t); });
  end(former, {});
  EXPECT_EQ(oneUser::stored(charged), "6000 1500");
}
