// What becomes known about a past month is true of its user, whichever record it is typed in. A rents a bed
// for 10,000 yen and a wheelchair for 6,000.
#include "claims/monthly/records.h"
#include "tests/claims/as_read.h"
#include "tests/claims/firm.h"

namespace claimTests {
using namespace Correcting;

struct Life : Claim {
  void SetUp() override {
    Claim::SetUp();
    rentBedAndWheelchair();
    for (const char *table : {"HIKIAGE_DATA", "HON_KYUSI"})
      run(QString("delete from %1 where HON_CODE = 11").arg(table));
  }
  static Decision decision(Decision::What what, QDate day) {
    return {.what = what, .day = day, .days = 10, .reason = "入院", .pickupDay = {2026, 9, 1}};
  }
  static QString save(
      RentedMonth &r, const std::function<void(Transaction &)> &write, const QStringList &buttons = {}) {
    for (int i = 0; i < r.lines.size(); ++i) r.takeLine(i, r.voucherLine(i));
    QString asked;
    committed(
        [&](Transaction &t) {
          t.answer = [&, answer = t.answer](const Question &q) {
            asked += q.text;
            return answer(q);
          };
          write(t);
        },
        buttons);
    return asked;
  }
  static QString save(RecordCorrection &c, const QStringList &buttons = {}) {
    answer(c);
    return save(
        c, [&](Transaction &t) { c.write(t); }, buttons);
  }
  static QString decideNow(Decision::What what, QDate day) {
    RunningRentals r(A);
    r.decide(decision(what, day));
    r.difference.set("RIYUU", "その他");
    return save(r, [&](Transaction &t) { r.write(t); });
  }
  // He seemed to be away since the end of May, so that June has no record.
  static void seemsAwayAllJune() {
    Clock::set({2026, 5, 29});
    decideNow(Decision::Suspend, {2026, 5, 29});
    confirm(may);
    build(may);
    confirm(june);
    Clock::set({2026, 7, 4});
  }
  static void claimJune(RecordCorrection &c, const QString &goods) {
    c.record.set("TUKI", 6);
    c.chooseUser(A);
    for (Row line : connection->rows("select * from DEN_SUB where HON_CODE = 11 order by NO_ID")) {
      if (!goods.contains(line.text("HINMEI"))) continue;
      line.set("RENTARU_KAISIDAY", june.first());
      line.set("RENTARU_NISUU", 30);
      c.addLine(line);
      c.setPeriod(c.lines.size() - 1, Period::Full);
    }
  }
  static qint64 returned(Month m) {
    run("insert into SINSA_ZOUGEN_NAIYOU (D_N, HON_CODE, NEN, TUKI, HENREI_F) values (:NO, 11, 2026, :TUKI, "
        "1)",
        {{"NO", recordOf(A, m)}, {"TUKI", m.month}});
    return connection->integer("select max(NO_ID) from SINSA_ZOUGEN_NAIYOU");
  }
  static Yen charged(Month m) {
    return connection->integer("select sum(M_KINGAKU) from RENTARU_JISSEKI(:FIRST, :LAST)",
        {{"FIRST", m.first()}, {"LAST", m.last()}});
  }
  static QString stays() {
    return rows("select KYUSI_DAY, SAIKAI_DAY from HON_KYUSI where HON_CODE = 11 order by 1");
  }
  static QString ended() {
    return rows(
        "select HINMEI, RENTARU_SYURIXYOU_DAY from DEN_SUB where HON_CODE = 11 and END_F = 1 order by 1");
  }
};

TEST_F(Life, isToldByATemporaryVoucher) {
  seemsAwayAllJune();
  EXPECT_EQ(charged(july), 0);
  {
    RecordCorrection silent(NewTemporary);
    claimJune(silent, "ベッド");
    EXPECT_TRUE(save(silent).contains("このままでは、これからのレンタルは請求されません"));
    on(Clock::today(), [](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOf(A, june))); });
  }
  RecordCorrection c(NewTemporary);
  claimJune(c, "ベッド 車いす");
  EXPECT_EQ(c.awaySince(), QDate(2026, 5, 29)) << "whoever types his return sees it";
  c.decide(decision(Decision::Resume, {2026, 6, 20}));
  EXPECT_FALSE(save(c).contains("休止中"));
  EXPECT_EQ(charged(july), 16000);

  RecordCorrection hasEnded(Temporary, recordOf(A, june));
  hasEnded.decide(decision(Decision::End, {2026, 6, 25}));
  save(hasEnded);
  EXPECT_EQ(ended(), "ベッド 06/25\n車いす 06/25\n");
  EXPECT_EQ(connection->integer("select count(*) from HIKIAGE_DATA where HON_CODE = 11"), 2);
  EXPECT_EQ(charged(july), 0);

  committed([](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOf(A, june))); },
      {"まちがい（取り消す）"});
  EXPECT_EQ(ended() + stays(), "05/29 -\n") << "it was somebody else";
}

TEST_F(Life, endsWithWhatStandsOnARecordUnlessTheOthersDo) {
  seemsAwayAllJune();
  RecordCorrection c(NewTemporary);
  claimJune(c, "車いす");
  c.decide(decision(Decision::End, {2026, 6, 12}));
  const QString asked = save(c, {"続いている"});
  EXPECT_TRUE(asked.contains("この実績にない商品も、2026/06/12に終了しましたか。\nベッド"));
  EXPECT_FALSE(asked.contains("休止中です")) << "it was only lent to him";
  EXPECT_EQ(ended(), "車いす 06/12\n");
}

// They were brought in June, to be rented from July on, and June is claimed by hand from its first day.
TEST_F(Life, leavesAloneWhatCameAfterAnEnd) {
  const std::tuple<int, int, const char *> cases[]{
      {2, 12, "車いす 06/12\n"}, {12, 12, ""}, {29, 12, ""}, {1, 1, "車いす 06/01\n"}};
  for (const auto &[came, went, then] : cases) {
    SetUp();
    run("update DEN_SUB set RENTARU_KAISIDAY = date '2026-07-01', NOUHIN_DAY = :DAY where HON_CODE = 11",
        {{"DAY", QDate(2026, 6, came)}});
    confirm(may);
    build(may);
    confirm(june);
    RecordCorrection c(NewTemporary);
    claimJune(c, "車いす");
    c.decide(decision(Decision::End, {2026, 6, went}));
    save(c, {"続いている"});
    EXPECT_EQ(ended(), then) << came;
  }
}

TEST_F(Life, isFetchedAtHomeUnlessItStaysThere) {
  confirm(may);
  for (const auto &[time, name] : {std::pair{QString("AM"), QString("A")}, {notFetched, ""}}) {
    RecordCorrection c(LastMonth, recordOf(A, may));
    Decision d = decision(Decision::End, {2026, 5, 25});
    d.pickupTime = time;
    c.decide(d);
    EXPECT_EQ(c.lines[0].integer("HIKI_TAN_F") > 0, !name.isEmpty());
    EXPECT_EQ(c.lines[0].text("HIKI_NAME"), name);
  }
}

TEST_F(Life, goesOnAfterAnOlderMonthAsSomebodySays) {
  for (const auto &[said, then] : {std::pair{"続いている", 0}, {"戻っている", 16000}}) {
    SetUp();
    confirm(may);
    build(may);
    confirm(june);
    build(june);
    confirm(july);
    Clock::set({2026, 8, 4});
    const qint64 line = returned(june);
    RecordCorrection c(Returned, recordOf(A, june), line);
    c.decide(decision(Decision::Suspend, {2026, 6, 20}));
    answer(c);
    bool isOffered = false;
    const QString asked = save(c,
        [&](Transaction &t) {
          c.write(t);
          isOffered = c.leftOnNextRecord();
        },
        {said});
    EXPECT_TRUE(asked.contains("今も続いていますか"));
    EXPECT_EQ(charged(july + 1), then) << said;
    EXPECT_EQ(isOffered, !then) << "July is sent next";
  }
}

// The cushion came on 18 June, and its delivery was completed once June was confirmed.
TEST_F(Life, concernsWhatWasThereBeforeItWasCharged) {
  confirm(may);
  build(may);
  confirm(june);
  rent(A, 150, 1500,
      {{"HINMEI", "クッション"}, {"SYOHIN_CODE", 150}, {"SERVISE_CODE", "171001"},
          {"NOUHIN_DAY", QDate(2026, 6, 18)}, {"KANRIXYOU_DAY", july.first()},
          {"RENTARU_KAISIDAY", july.first()}});
  Clock::set({2026, 7, 5});
  RecordCorrection c(LastMonth, recordOf(A, june));
  c.decide(decision(Decision::Suspend, {2026, 6, 28}));
  save(c);
  EXPECT_EQ(charged(july), 0);
}

// June is built: its day counts from July on, and June has a door of its own.
TEST_F(Life, takesADayOfAMonthThatIsClaimed) {
  confirm(may);
  build(may);
  confirm(june);
  Clock::set({2026, 7, 4});
  const auto refused = refusal(Clock::today(), [](auto &) { decideNow(Decision::Suspend, {2026, 6, 20}); });
  EXPECT_TRUE(refused.contains("「前月提供内容変更」で入力してください"));
  const auto tooLate = refusal(Clock::today(), [](auto &) {
    RecordCorrection(LastMonth, recordOf(A, june)).decide(decision(Decision::Suspend, {2026, 7, 2}));
  });
  EXPECT_TRUE(tooLate.contains("2026年7月分は、「レンタル内容変更」で入力してください"));
  build(june);
  Clock::set({2026, 7, 20});
  EXPECT_TRUE(decideNow(Decision::Suspend, {2026, 6, 20})
                  .contains("6月提供分もちがう場合は、国保連の審査と入金を待ち"));
  EXPECT_EQ(charged(july), 0);
  decideNow(Decision::Resume, {2026, 6, 20});
  decideNow(Decision::End, {2026, 6, 25});
  EXPECT_EQ(charged(july), 0);
  {
    RunningRentals slip(A);
    ASSERT_EQ(slip.lines.size(), 2) << "June's record doesn't tell of that end";
    for (int i = 0; i < 2; ++i) {
      const Row runs = runningOn(slip.voucherLine(i));
      RowSet line;
      line.take({{runs}, runs.columns});
      line.set(0, "RENTARU_NISUU", 31);
      chargeAs(line, 0, slip.periodWithoutEnd(i), 80);
      slip.takeLine(i, line[0]);
    }
    save(slip, [&](Transaction &t) { slip.write(t); });
  }
  EXPECT_EQ(charged(july), 16000);
  decideNow(Decision::End, {2026, 6, 25});
  confirm(july);
  const QString none = refusal(Clock::today(), [](auto &) { RunningRentals(A).requireLines(); });
  EXPECT_TRUE(none.contains("2026/06/25に終了しています") && none.contains("引上取消"));
}

TEST_F(Life, isCorrectedInEachMonthThatChargesItOtherwise) {
  confirm(may);
  build(may);
  confirm(june);
  build(june);
  confirm(july);
  build(july);
  Clock::set({2026, 8, 20});
  const QString asked = decideNow(Decision::End, {2026, 6, 25});
  EXPECT_TRUE(asked.contains("6月提供分もちがう場合は、") && asked.contains("7月提供分は、"));
}

TEST_F(Life, beginsAsARecordSays) {
  run("update DEN_SUB set RENTARU_KAISIDAY = '2026-05-10', KANRIXYOU_DAY = '2026-05-10' where STANI = 600");
  confirm(may);
  Clock::set({2026, 6, 3});
  RecordCorrection c(LastMonth, recordOf(A, may));
  const int chair = c.lines.find("STANI", 600);
  Row line = c.voucherLine(chair);
  line.set("RENTARU_KAISIDAY", QDate(2026, 5, 18));
  c.takeLine(chair, line);
  save(c);
  EXPECT_EQ(
      rows("select RENTARU_KAISIDAY from DEN_SUB where HON_CODE = 11 order by STANI"), "05/18\n04/01\n");
}

TEST_F(Life, hasNoneOfWhatIsClaimed) {
  confirm(may);
  RecordCorrection c(LastMonth, recordOf(A, may));
  c.lines.set(0, "M_SURIXYOU", 0);
  answer(c);
  EXPECT_TRUE(refusal(Clock::today(), [&](auto &) { c.check(); }).contains("数量を入力してください"));
}
}  // namespace claimTests
