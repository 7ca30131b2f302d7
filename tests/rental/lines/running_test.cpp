// A user's running rentals are suspended, resumed and ended.
#include <gtest/gtest.h>

#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "customers/doors.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/lines/running_rentals.h"
#include "rental/pickup_requests.h"
#include "rental/pickups/completion.h"
#include "tests/operator/operator.h"
#include "two_things.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/purchase.h"

using namespace oneUser;

namespace {

QString month() {
  return stored(
      "select sum(TANI2), sum(M_KINGAKU), sum(M_RIEKI), sum(KOKUHO_SEIKYU), sum(RIYOUSA_SEIKYU)"
      " from RENTARU_TYU where HON_CODE = :USER and HAJIME <= :TODAY and OWARI >= :TODAY");
}
QString days() {
  return stored(
      "select first 1 NIXTUSUU from HON_RENTARU_DAY where HON_CODE = :USER order by FIRST_DAY desc");
}
QString pickups() {
  return stored(R"(
      select (select count(*) from HIKIAGE_MATI where HON_CODE = :USER and MITUMORI_F = 12),
        (select count(*) from HAISOU_YOTEI Y join RENTARU_TYU R on R.NO_ID = Y.SUB_NO where C_F = 2
          and HON_CODE = :USER and MITUMORI_F = 12),
        (select count(*) from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = 2)
      from RDB$DATABASE)");
}

bool change(const QList<Step> &steps) {
  operate(steps);
  dmdata.dmHON_CODE = user;
  const bool saved = show<Trentarugensyohinfrm>(nullptr);
  return allDone() && saved;
}

using Running = TwoThings;

const Step enter = key(Qt::Key_Return);
const QList<Step> confirmNext{
    enter, reads("レンタル中商品内容変更"), enterTo("閉じる"), enter, reads("レンタル当月変更")};
const QList<Step> confirmBoth =
    QList<Step>{reads("商品の個別内容確認を、行ってください"), press("OK")} + confirmNext + confirmNext;
const QList<Step> endAll{press("全終了"), type("レンタル終了日", "20260612"), type("引き上げ日", "20260618"),
    type("引上時間", "AM"), openPicker("終了理由"), choose("転居"), press("終了確認"), press("半月分"),
    pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("閉じる")};
}  // namespace

TEST_F(Running, suspendedInJuneAndResumedInJulyAtTheAgreedPrice) {
  EXPECT_EQ(month(), "600 7500 3200 5400 2250");
  const QList<Step> suspend{tabTo("全休止"), enter, reads("レンタル全休止"), keys("20260610"), enter,
      key(Qt::Key_Down), choose("入院"), enterTo("休止確認"), enter, tabTo("半月分"), enter,
      enterTo("閉じる"), enter};
  ASSERT_TRUE(change(suspend + confirmBoth +
                     QList<Step>{choose("卓B"), press("請求無"), press("閉じる"), reads("レンタル当月変更"),
                         press("閉じる")}));
  EXPECT_EQ(month(), "300 3000 1250 2700 300");
  EXPECT_EQ(days(), "9");
  EXPECT_EQ(stored("select URIAGE_SAGAKU, RIEKI_SAGAKU, RIYUU from RENTARU_SAGAKU where CODE = :USER"),
      "-4500 -1950 レンタル休止のため");

  Clock::set({2026, 7, 5});
  EXPECT_THROW(show<Trentarugensyohinfrm>(nullptr), Refused);  // June is not confirmed
  {
    Transaction t;
    confirmMonth(t, {2026, 6});
    t.commit();
  }
  EXPECT_EQ(stored("select SERVICE_DAY, TANI, URIAGE, KOKUHO_SEIKYU, RIYOU_SEIKYU from SERVICE_MASTER"
                   " where HON_CODE = :USER and NEN = 2026 and TUKI = 6"),
      "9 300 3000 2700 300");
  const QList<Step> resume{press("全再開"), type("再開日", "20260705"), press("再開確認"), press("閉じる"),
      reads("請求期間を選択してください."), press("OK"), press("全月分"), press("閉じる")};
  ASSERT_TRUE(change(resume + confirmBoth + QList<Step>{reads("2026/07/05から"), press("閉じる")}));
  EXPECT_EQ(month(), "600 7500 3200 5400 2250");
  EXPECT_EQ(days(), "26");
}

TEST_F(Running, whoEndsWhileSuspendedSinceLastMonthIsToldThatNothingIsCharged) {
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
  change(endAll + QList<Step>{reads("月レンタル日数を入力してください。"), press("OK"), type("当月日数", "9"),
                      press("閉じる"), reads("当月分は請求されません"), press("OK"), press("OK"),
                      closeWindow(), press("OK")});
}

TEST_F(Running, whoRentsNothingCanOnlyBeResumed) {
  run("delete from DEN_SUB where HON_CODE = :USER");
  EXPECT_FALSE(
      change({press("全終了"), reads("当月レンタル中の商品が、ありません"), press("OK"), closeWindow()}));
}

TEST_F(Running, anEndThatIsTakenBackIsBilledAgainAndLosesItsPickup) {
  const QString card =
      "select REN_F, RENTARU_KAISI_DAY, RENTARU_END_DAY from HON_MASTER where HON_CODE = :USER";
  const QString before = stored(card);
  const QString notes = "select HIKIAGE_F from RENTARU_TYU where HON_CODE = :USER order by SUBINDEX";
  operate(endAll + confirmBoth +
          QList<Step>{pickIn("差額発生理由", "レンタル終了（解約）のため"), press("閉じる"),
              press("利用者向け利用料金案内"), reads("1,125"), closeWindow(), press("引き上げ書印刷"),
              reads("車いすA"), closeWindow(), press("発行済みにする"), closeWindow()});
  ASSERT_TRUE(changeRentalsOf(nullptr, user) && allDone());
  EXPECT_EQ(stored(notes), "2 2");
  EXPECT_EQ(stored(card), "1  2026/06/12");
  EXPECT_EQ(pickups(), "2 2 1");

  ASSERT_TRUE(change({choose("車いすA"), type("レンタル終了日", "20260701"), press("閉じる"),
      reads("終了確認を押してください。"), press("OK"), press("終了確認"), reads("レンタル期間の間で"),
      press("OK"), press("終了取消"), press("全月"), press("閉じる"), reads("レンタル当月変更"),
      press("閉じる")}));
  EXPECT_EQ(month(), "600 6000 2500 5400 600");
  EXPECT_EQ(stored("select max(RENTARU_NISUU) from RENTARU_TYU where HON_CODE = :USER"), "30");
  EXPECT_EQ(stored(card), before);
  EXPECT_EQ(pickups(), "1 1 1");
  EXPECT_EQ(stored(notes), "1 2");
}

// He has bought it.
TEST_F(Running, whatStaysInTheHouseIsFetchedByNobodyUnlessItsEndSaysSoAfterAll) {
  const auto ends = [](const QList<Step> &typed) {
    return change(
        QList<Step>{choose("車いすA")} + typed +
        QList<Step>{press("終了確認"), press("閉じる"), reads("レンタル当月変更"), press("閉じる")});
  };
  EXPECT_TRUE(ends({type("レンタル終了日", "20260618"), press("利用者"), press("終了確認"),
      reads("引上時間を「引上なし」に"), press("OK"), type("引上時間", "引上なし")}));
  EXPECT_EQ(pickups(), "0 0 0");
  EXPECT_EQ(stored("select nullif(HIKI_TAN_F, 0) from DEN_SUB where HON_CODE = :USER and END_F = 1"), "");
  EXPECT_TRUE(ends({type("引上日", "20260620"), type("引上時間", "AM")}));
  EXPECT_EQ(pickups(), "1 1 1");
  const QString whose = "select HIKI_BUNRUI_F from DEN_SUB where HON_CODE = :USER and END_F = 1";
  EXPECT_EQ(stored(whose), "1");
  EXPECT_TRUE(ends({type("引き上げ先", "長女宅")}));
  EXPECT_EQ(stored(whose), "0");
  EXPECT_TRUE(ends({type("引上時間", "引上なし")}));
  EXPECT_EQ(pickups(), "0 0 0");
}

TEST_F(Running, aLineThatEndsAloneHasItsDaysUntilThenUnlessItIsChargedByThem) {
  for (const auto &[charged, days] : {std::pair(Proration::None, 11), {Proration::ByDay, 30}}) {
    handLine(RunningRentals(user), 0);
    dmdata.line.set("HIWARI_F", charged);
    dmdata.line.set("RENTARU_NISUU", 30);
    operate({type("レンタル終了日", "20260612"), type("引上日", "20260618"), type("引上時間", "AM"),
        pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("終了確認"), press("閉じる")});
    EXPECT_TRUE(show<Trentanhenkoufrm>(nullptr) && allDone());
    EXPECT_EQ(dmdata.line.integer("RENTARU_NISUU"), days);
  }
}

// Only what is opened is charged anew, and has to be complete.
TEST_F(Running, whoseCardIsCorrectedPaysWhatHeDidForWhatNobodyHasOpened) {
  run("update DEN_SUB set RENTARU_KIKAN_F = null where HON_CODE = :USER and HINMEI = '卓B'");
  run("update DEN_SUB set RIYOUSA_SEIKYU = 700, SYOHIN_CODE = null where HON_CODE = :USER and HINMEI = "
      "'車いすA'");
  ASSERT_TRUE(change({type("携帯", "090-1"), press("閉じる"), reads("「車いすA」　商品の請求額が、負担率と"),
      press("OK"), choose("車いすA"), press("閉じる"), press("閉じる")}));
  EXPECT_EQ(month(), "600 7500 3200 5400 2250");
}

TEST_F(Running, aStartIsCorrectedInItsFirstMonthWithWhateverFollowsIt) {
  const QString lines = " from RENTARU_TYU where HON_CODE = :USER and OWARI > :TODAY";
  run("update DEN_SUB set RENTARU_KAISIDAY = '2026-06-10', KANRIXYOU_DAY = '2026-06-10', RENTARU_NISUU = 21"
      " where HON_CODE = :USER and MITUMORI_F = 12");
  run("update DEN_MAIN set REN_SYOU_KAISI_DAY = '2026-06-10' where DEN_NO in (select DEN_NO" + lines + ")");
  run("update HON_MASTER set RENTARU_KAISI_DAY = '2026-06-10' where HON_CODE = :USER");
  ASSERT_TRUE(change(QList<Step>{choose("車いすA"), type("レンタル開始日", "20260531"), key(Qt::Key_Return),
                         reads("レンタル期間中の日付け"), press("OK"), type("レンタル開始日", "20260612"),
                         press("閉じる"), reads("レンタル当月変更")} +
                     QList<Step>{choose("卓B"), type("レンタル開始日", "20260614"), press("閉じる"),
                         reads("レンタル当月変更"), press("閉じる")}));
  EXPECT_EQ(stored("select list(distinct RENTARU_NISUU)" + lines), "17,19");
  EXPECT_EQ(stored("select RENTARU_KAISI_DAY from HON_MASTER where HON_CODE = :USER"), "2026/06/12");
  EXPECT_EQ(stored("select REN_SYOU_KAISI_DAY from DEN_MAIN where DEN_NO in (select DEN_NO" + lines + ")"),
      "2026/06/12");
  EXPECT_EQ(days(), "19");
}

// The wheelchair ended on 12 June, and was fetched on the day after.
static void fetchWheelchair() {
  run("update DEN_SUB set END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-12', HIKIAGE_DAY = '2026-06-13',"
      " HIKIAGE_TIME = 'AM', HIKI_TAN_F = 1, HIKI_BUNRUI_F = 1, HIKIAGE_F = 2"
      " where HON_CODE = :USER and HINMEI = '車いすA' and KANRIXYOU_F = 2");
  Transaction t;
  requestPickups(t, {t.integer("select NO_ID from DEN_SUB where HON_CODE = 1020 and END_F = 1")});
  completePickup(t, t.integer("select NO_ID from HIKIAGE_MATI where HON_CODE = 1020 and MITUMORI_F = 12"),
      {{2026, 6, 13}, {2026, 6, 13}, "手塚 誠一", 1});
  t.commit();
}
static const QString fetched = "select count(*) from HIKIAGE_ZUMI where HON_CODE = :USER and MITUMORI_F = 12";

TEST_F(Running, whatWasFetchedRunsAgainOnlyIfItIsThere) {
  fetchWheelchair();
  const auto save = [](const QString &answer) {
    return QList<Step>{press("閉じる"), reads("車いすA　2026/06/13"), press(answer)};
  };
  operate(QList<Step>{choose("車いすA"), press("終了取消"), press("全月"), press("閉じる")} +
          save("キャンセル") + QList<Step>{check([=] { EXPECT_EQ(stored(fetched), "1"); })} + save("OK") +
          QList<Step>{closeWindow()});
  EXPECT_TRUE(changeRentalsOf(nullptr, user) && allDone());
  EXPECT_EQ(stored(fetched), "0");
}

TEST_F(Running, whatWasRecordedAsFetchedIsFetchedAfterAllIfItIsThere) {
  const QString papers = "select HIKIAGE_F from RENTARU_TYU where HON_CODE = :USER and HINMEI = '車いすA'";
  const struct {
    QString answer, fetched, pickups, papers;
  } cases[]{{"ない（引上済み）", "1", "0 0 1", "2"}, {"ある（引上予定に入れる）", "0", "1 1 1", "1"}};
  for (const auto &c : cases) {
    fetchWheelchair();
    EXPECT_TRUE(change({choose("車いすA"), press("利用者"), type("引上日", "20260618"), press("終了確認"),
        press("閉じる"), press("閉じる"), reads("車いすA　2026/06/13"), press(c.answer)}));
    EXPECT_EQ(stored(fetched), c.fetched);
    EXPECT_EQ(pickups(), c.pickups);
    EXPECT_EQ(stored(papers), c.papers);
  }
}

TEST_F(Running, aPickupThatWasRecordedAheadOfItsDayWaitsForThatDayAgainIfItIsThere) {
  fetchWheelchair();
  for (const char *change : {"DEN_SUB set HIKIAGE_DAY", "HIKIAGE_DATA set HIKIAGE_YODAY"})
    run(QString("update %1 = '2026-06-18' where HON_CODE = :USER and HINMEI = '車いすA'").arg(change));
  const QList<Step> again{choose("車いすA"), press("利用者"), type("引上日", "20260618"), press("終了確認"),
      press("閉じる"), press("閉じる")};
  EXPECT_TRUE(change(again + QList{press("ある（引上予定に入れる）")}));
  EXPECT_EQ(stored(fetched), "0");
}

TEST_F(Running, whatWasFetchedTodayInsteadIsNoQuestion) {
  fetchWheelchair();
  run("update HIKIAGE_DATA set JITU_HIKI_DAY = :TODAY where HON_CODE = :USER and HIKI_F = 2");
  EXPECT_TRUE(change({choose("車いすA"), press("利用者"), type("引上日", "20260615"), press("終了確認"),
      press("閉じる"), press("閉じる")}));
  EXPECT_EQ(stored(fetched), "1");
}

TEST_F(Running, isInspectedOnlyWhileHeRents) {
  run("delete from RENTARU_TENKEN where HON_CODE = :USER");
  run("delete from NIXTUPOU_YOTEI where CODE = :USER");
  for (const char *row :
      {"9001, '2025-11-20'", "9002, '2026-06-05'", "9003, '2026-06-20'", "9004, '2026-07-10'"})
    run(QString(
        "insert into RENTARU_TENKEN (HON_CODE, KOUDOU_CODE, MUKOU_F, KANRIXYOU_F, TENKEN_NO, YOTEI_DAY)"
        " values (:USER, 7, 2, 0, %1)")
            .arg(row));
  const auto inspections = [] {
    Transaction t;
    showLife(t, user);
    t.commit();
    return stored(
        "select extract(day from Y.YOTEI_DAY) from RENTARU_TENKEN I join NIXTUPOU_YOTEI Y"
        " on Y.CODE = I.HON_CODE and Y.TENKEN_NO = I.TENKEN_NO where I.HON_CODE = :USER and MUKOU_F = 0"
        " order by Y.YOTEI_DAY");
  };
  const auto allEnds = [] {
    Transaction t;
    recordDecisions(t, user, {{Decision::End, {2026, 6, 12}}});
    t.commit();
  };
  EXPECT_EQ(inspections(), "5 20 10") << "but for what was given up long ago";
  allEnds();
  EXPECT_EQ(inspections(), "5");
  run("update DEN_SUB set RENTARU_KAISIDAY = '2026-07-01', NOUHIN_DAY = '2026-07-01',"
      " RENTARU_SYURIXYOU_DAY = null, END_F = 0 where HON_CODE = :USER and HINMEI = '卓B'");
  EXPECT_EQ(inspections(), "5 10") << "he rents again";
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = null, END_F = 0 where HON_CODE = :USER");
  EXPECT_EQ(inspections(), "5 20 10") << "the end is taken back";
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-06-14' where CODE = :USER and TENKEN_NO = 9002");
  allEnds();
  EXPECT_EQ(inspections(), "10") << "nobody drives there on the day to which it was put off";
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = null, END_F = 0 where HON_CODE = :USER");
  EXPECT_EQ(inspections(), "14 20 10");
}

// The wheelchair came by itself, and is exchanged before anybody has seen to it.
TEST_F(Running, isInspectedForWhatCameThenAndNotForWhatHasComeSince) {
  run("delete from RENTARU_TENKEN where HON_CODE = :USER");
  run("insert into DEN_MAIN (DEN_NO, HON_CODE, KENMEI_F, TENKEN_NO) values (9001, :USER, 1, 9001)");
  run("update DEN_SUB set DEN_NO = 9001 where HON_CODE = :USER and HINMEI = '車いすA'");
  for (const char *row : {"38, 9001", "7, 9002"})
    run(QString(
        "insert into RENTARU_TENKEN (HON_CODE, MUKOU_F, KANRIXYOU_F, YOTEI_DAY, KOUDOU_CODE, TENKEN_NO)"
        " values (:USER, 0, 0, '2026-06-25', %1)")
            .arg(row));
  const auto wheelchairEnds = [](const QString &day) {
    run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = " + day +
        " where HON_CODE = :USER and HINMEI = '車いすA'");
    Transaction t;
    followInspections(t, user);
    t.commit();
    return stored("select TENKEN_NO from RENTARU_TENKEN where HON_CODE = :USER and MUKOU_F = 0 order by 1");
  };
  EXPECT_EQ(wheelchairEnds("null"), "9001 9002");
  EXPECT_EQ(wheelchairEnds("date '2026-06-20'"), "9002");
}

TEST_F(Running, whatWasReturnedEarlierKeepsItsEndWhenAllEnds) {
  run("update DEN_SUB set END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-03', RENTARU_KIKAN_F = 2"
      " where HON_CODE = :USER and HINMEI = '卓B'");
  RunningRentals r(user);
  const auto state = [&r](const QString &product) {
    const Row line = r.lines[r.lines.find("HINMEI", product)];
    return std::pair(line.day("RENTARU_SYURIXYOU_DAY").day(), line.integer("RENTARU_KIKAN_F"));
  };
  for (const int day : {12, 14}) {  // the second corrects the first
    r.decide({Decision::End, {2026, 6, day}, Period::Full});
    EXPECT_EQ(state("車いすA"), std::pair(day, qint64(Period::Full)));
    EXPECT_EQ(state("卓B"), std::pair(3, qint64(Period::Half)));
  }
  EXPECT_EQ(r.card.integer("REN_F"), Renting::Ended);
  const int wheelchair = r.lines.find("HINMEI", "車いすA");
  handLine(r, wheelchair);
  dmdata.line.set("END_F", LineEnd::Running);
  dmdata.line.set("RENTARU_SYURIXYOU_DAY", {});
  r.takeLine(wheelchair, dmdata.line);
  EXPECT_EQ(r.card.integer("REN_F"), Renting::Running) << "he rents on";
}

TEST_F(Running, anEndWithoutChargeLeavesTheDaysOfWhatEndedBeforeAndForgetsWhatWasTyped) {
  for (const auto &[periodBefore, days] : {std::pair(Period::Full, 11), {Period::NoCharge, 0}}) {
    run(
        QString("update DEN_SUB set END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-10', RENTARU_KIKAN_F = %1"
                " where HON_CODE = :USER and HINMEI = '卓B'")
            .arg(periodBefore));
    RunningRentals r(user);
    r.days.set("TE_NISUU", -30);
    r.decide({Decision::End, {2026, 6, 12}, Period::NoCharge});
    EXPECT_EQ(r.days.integer("NIXTUSUU"), days);
    const int wheelchair = r.lines.find("HINMEI", "車いすA");
    handLine(r, wheelchair);
    dmdata.line.set("END_F", LineEnd::Running);
    dmdata.line.set("RENTARU_SYURIXYOU_DAY", {});
    dmdata.line.set("RENTARU_KIKAN_F", Period::Full);
    r.takeLine(wheelchair, dmdata.line);
    EXPECT_EQ(r.days.integer("NIXTUSUU"), 30) << "that end is taken back";
  }
}

TEST_F(Running, theMonthsDaysFollowTheLastLinesEnd) {
  RunningRentals r(user);
  const auto daysWith = [&r](int line, const Value &end) {
    handLine(r, line);
    dmdata.line.set("END_F", end.index() ? LineEnd::Ended : LineEnd::Running);
    for (const char *column : {"RENTARU_SYURIXYOU_DAY", "HIKIAGE_DAY"}) dmdata.line.set(column, end);
    r.takeLine(line, dmdata.line);
    return r.days.integer("NIXTUSUU");
  };
  EXPECT_EQ(daysWith(0, QDate(2026, 6, 3)), 30);
  EXPECT_EQ(daysWith(1, QDate(2026, 6, 10)), 9);
  EXPECT_EQ(daysWith(0, {}), 30) << "that end is taken back";
  EXPECT_NO_THROW(r.check());
  EXPECT_EQ(daysWith(0, QDate(2026, 6, 1)), 9);
  EXPECT_EQ(daysWith(1, QDate(2026, 6, 1)), 1) << "as it is charged";
  EXPECT_NO_THROW(r.check());
}

TEST_F(Running, costsWhatItsFiguresSayWhoeverHasTypedThem) {
  RunningRentals r(user);
  put(r.lines, 0, {{"STANI", 500}, {"M_TANKA", 5000}});
  r.difference.set("RIYUU", "レンタル単価変更のため");
  Transaction t;
  r.write(t);
  t.commit();
  EXPECT_EQ(month(), "500 6500 2200 4500 2150");
}

TEST_F(Running, aLineByTheDayIsNotHalvedOnceMore) {
  run("update DEN_SUB set HIWARI_F = 2 where HON_CODE = :USER and HINMEI = '車いすA'");
  RunningRentals r(user);
  r.decide({Decision::Suspend, {2026, 6, 12}, Period::Half});
  for (const auto &[product, period] : {std::pair("車いすA", Period::Full), std::pair("卓B", Period::Half)})
    EXPECT_EQ(r.lines[r.lines.find("HINMEI", product)].integer("RENTARU_KIKAN_F"), period) << product;
}

TEST_F(Running, itsDeliveryCostsWhatItsFirstMonthDoesUntilThatIsInspected) {
  run("update DEN_SUB set H_F = 1, RENTARU_KAISIDAY = '2026-06-01' where HON_CODE = :USER and SUBINDEX = 1");
  const Row chair = RunningRentals(user).lines[0];
  Transaction t;
  expectPurchase(t, t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", chair["DEN_NO"]}}), chair);
  t.commit();
  const auto owed = [] {
    return stored(
        "select M_ZEINUKI_SIIRE2, KIKAN_F from KAIGAKE_URIAGE_MASTER"
        " where NO_ID = (select max(NO_ID) from KAIGAKE_URIAGE_MASTER)");
  };
  const auto owedOnce = [=](const char *changed, qint64 value) {
    RunningRentals r(user);
    r.lines.set(0, changed, value);
    MEISAI_KEISAN(r.lines, 0, 90);
    r.difference.set("RIYUU", "その他");
    Transaction t;
    r.write(t);
    t.commit();
    return owed();
  };
  EXPECT_EQ(owedOnce("M_GENKA", 3000), "3000 1");
  EXPECT_EQ(owedOnce("RENTARU_KIKAN_F", Period::Half), "1500 2");
  Clock::set({2026, 7, 1});
  Transaction june;
  confirmMonth(june, {2026, 6});
  june.commit();
  EXPECT_EQ(owedOnce("M_GENKA", 2000), "1500 2") << "July is a purchase of its own";
  const auto correctJune = [](const std::function<void(RecordCorrection &, int line)> &change) {
    RecordCorrection c(Correcting::LastMonth,
        connection->integer(
            "select NO_ID from SERVICE_MASTER where HON_CODE = :USER and NEN = 2026 and TUKI = 6",
            {{"USER", user}}));
    change(c, c.lines.find("HINMEI", "車いすA"));
    c.typed.set("RIYUU", "その他");
    Transaction t;
    c.write(t);
    t.commit();
  };
  correctJune([](RecordCorrection &c, int line) { c.setPeriod(line, Period::Full); });
  EXPECT_EQ(owed(), "3000 1");
  const QString price = "update KAIGAKE_URIAGE_MASTER set M_ZEINUKI_SIIRE2 = ";
  run(price + "2500 where HON_CODE = :USER and K_F = 1");
  correctJune([](RecordCorrection &c, int line) { c.setPeriod(line, Period::Half); });
  EXPECT_EQ(owed(), "2500 1") << "the office knows what its supplier bills";
  run(price + "M_ZEINUKI_SIIRE where HON_CODE = :USER and K_F = 1");
  correctJune([](RecordCorrection &c, int line) { c.removeLine(line); });
  EXPECT_EQ(owed(), "0 3") << "it was not rented yet";
}

TEST_F(Running, theCardBehindShowsWhatWasSavedAndKeepsWhatWasTyped) {
  operate(QList<Step>{tab("レンタル状況"), type("次回点検予定日", "20261111"), press("レンタル内容変更")} +
          endAll + confirmBoth +
          QList<Step>{pickIn("差額発生理由", "レンタル終了（解約）のため"), press("閉じる"),
              reads("利用者カード"), reads("転居"), press("終了")});
  dmdata.dmHON_CODE = user;
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_EQ(stored("select RENTARU_END_DAY, TENKEN_YOTEIDAY from HON_MASTER where HON_CODE = :USER"),
      "2026/06/12 2026/11/11");
}

TEST_F(Running, aColleaguesSaveIsNotOverwritten) {
  RunningRentals mine(user), theirs(user);
  mine.card.set("HOKEN_RITU", 80);
  {
    Transaction t;
    theirs.write(t);
    t.commit();
  }
  Transaction t;
  EXPECT_ANY_THROW(mine.write(t));
}

TEST_F(Running, aCorrectionOfLastMonthMayCountTheDaysWhileTheyAreOnScreen) {
  run("delete from HON_RENTARU_DAY where HON_CODE = :USER");
  RunningRentals r(user);
  const auto commit = [](const std::function<void(Transaction &)> &save) {
    Transaction t;
    save(t);
    t.commit();
  };
  commit([](Transaction &t) { showLife(t, user); });
  r.days.set("NIXTUSUU", 25);
  commit([&](Transaction &t) { r.write(t); });
  EXPECT_EQ(days(), "25");
}

TEST_F(Running, aCorrectionOfLastMonthReachesLinesCardAndPickups) {
  const auto record = [](const Decision &d) {
    Transaction t;
    recordDecisions(t, user, {d}, {ScheduleSource::Claim, 77});
    t.commit();
  };
  record({Decision::Suspend, {2026, 5, 10}, Period::Half});
  record({Decision::Resume, {2026, 5, 20}, Period::Half});
  EXPECT_EQ(month(), "600 7500 3200 5400 2250");

  handMonth({2026, 5});
  startLine();
  dmdata.line.set("RENTARU_KAISIDAY", QDate(2026, 4, 9));
  dmdata.daysIf = [](QDate day, const QString &) { return qint64(day.day() - 1); };
  operate({type("レンタル終了日", "20260525"), type("引き上げ日", "20260616"), type("引上時間", "PM"),
      openPicker("終了理由"), choose("死亡"), press("終了確認"), press("全月分"),
      type("レンタル終了日", "20260526"), press("閉じる"), reads("終了確認が、されていません。"), press("OK"),
      press("終了確認"), press("閉じる")});
  ASSERT_TRUE(show<TRENSYURIXYOUFRM>(nullptr));
  EXPECT_EQ(decisionTaken(Decision::End, dmdata.line).days, 25);
  record(decisionTaken(Decision::End, dmdata.line));
  EXPECT_EQ(stored("select count(*) from RENTARU_TYU where HON_CODE = :USER and OWARI > '2026-05-26'"), "0");
  EXPECT_EQ(pickups(), "2 2 1");
  EXPECT_EQ(
      stored(
          "select REN_F, SYURIYORIYU, RENDAN_F, DEN_NO from HON_MASTER join NIXTUPOU_YOTEI on CODE = HON_CODE"
          " where HON_CODE = :USER and YOTEI_COUDOU_CODE = 2"),
      "1 死亡 3 77");
}

TEST_F(Running, aCorrectionOfLastMonthLeavesWhatWasDecidedSince) {
  const auto record = [](const Decision &d) {
    Transaction t;
    recordDecisions(t, user, {d});
    t.commit();
  };
  const auto state = [] {
    return stored(
        "select distinct S.STOP_F, S.NYUIN_DAY, S.TAIIN_DAY,"
        " H.STOP_F, H.RENTARU_KIYUSI_DAY, H.RENTARU_SAIKAI_DAY"
        " from RENTARU_TYU S join HON_MASTER H using (HON_CODE) where HON_CODE = :USER");
  };
  record({Decision::Suspend, {2026, 5, 20}});
  record({Decision::Resume, {2026, 5, 29}});
  EXPECT_EQ(RunningRentals(user).days.integer("NIXTUSUU"), 30);
  record({Decision::Resume, {2026, 6, 2}});
  record({Decision::Suspend, {2026, 5, 18}});
  EXPECT_EQ(state(), "2 2026/05/18 2026/06/02 2 2026/05/18 2026/06/02");
  record({Decision::Suspend, {2026, 6, 5}});
  record({Decision::Resume, {2026, 5, 25}});
  EXPECT_EQ(state(), "1 2026/06/05 2026/05/25 1 2026/06/05 2026/05/25");
  record({Decision::End, {2026, 6, 8}});
  const QString ended = stored("select REN_F, STOP_F from HON_MASTER where HON_CODE = :USER");
  record({Decision::Suspend, {2026, 5, 18}});
  EXPECT_EQ(stored("select REN_F, STOP_F from HON_MASTER where HON_CODE = :USER"), ended);
}

TEST_F(Running, aMonthsServiceDaysAreTheSumOfItsEvents) {
  constexpr auto Away = Decision::Suspend, Back = Decision::Resume, End = Decision::End;
  const struct {
    const char *what;
    QList<std::pair<Decision::What, int>> events;
    qint64 days;
    bool leftInMay = false;
  } cases[]{
      {"a stay", {{Away, 6}, {Back, 11}}, 24},
      {"for some hours", {{Away, 10}, {Back, 10}}, 30},
      {"two stays", {{Away, 3}, {Back, 5}, {Away, 10}, {Back, 20}}, 16},
      {"the second began earlier", {{Away, 6}, {Back, 11}, {Away, 20}, {Away, 18}}, 11},
      {"back a day later", {{Away, 6}, {Back, 11}, {Back, 12}}, 23},
      {"gone a day earlier", {{Away, 6}, {Back, 11}, {Away, 5}, {Back, 11}}, 23},
      {"it ends", {{End, 10}}, 9},
      {"it ends two days later", {{End, 10}, {End, 12}}, 11},
      {"it ends after a stay", {{Away, 6}, {Back, 11}, {End, 21}}, 14},
      {"it ends during a stay", {{Away, 6}, {End, 20}, {End, 22}}, 5},
      {"it had ended before the stay", {{Away, 10}, {End, 8}}, 7},
      {"gone again on the day of the return", {{Away, 6}, {Back, 11}, {Away, 11}}, 5},
      {"the return from last month's was not noticed", {{Away, 10}}, 9, true},
      {"back from last month's, and gone again", {{Back, 20}, {Away, 25}}, 4, true},
  };
  for (const auto &c : cases) {
    if (c.leftInMay)
      run("update or insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')"
          " matching (HON_CODE)");
    RunningRentals r(user);
    for (const auto &[what, day] : c.events) {
      Decision d{.what = what, .day = r.month().first().addDays(day - 1)};
      d.days = std::get<qint64>(r.daysAfter(d));
      r.decide(d);
    }
    EXPECT_EQ(r.days.integer("NIXTUSUU"), c.days) << c.what;
  }
}

TEST_F(Running, aClaimsLineIsAddedWithinItsMonthAndChargedNothingOnlyOnceItHasEnded) {
  handLine(RunningRentals(user), 0);
  handMonth({2026, 5});
  const qint64 voucher = dmdata.line.integer("DEN_NO");
  startLine();
  dmdata.line.set("HIYOU_F", CostClass::Insured);
  dmdata.line.set("SEIKATUHOGO_F", 1);
  operate({type("レンタル開始日", "20260601"), press("半月"), reads("レンタル開始日が、違います。"),
      press("OK"), type("レンタル開始日", "20260520"), press("半月"), openPicker("商コード"),
      choose("特殊寝台貸与"), choose("KM-2000"), type("レンタル日数", "32"), press("閉じる"),
      reads("ありえない月日数"), press("OK"), type("レンタル開始日", "20260521"), press("閉じる")});
  ASSERT_TRUE(show<Trentanhenkoufrm_T>(nullptr) && allDone());
  EXPECT_GT(dmdata.line.integer("DEN_NO"), voucher);
  EXPECT_EQ(QList({dmdata.line.integer("TANI2"), dmdata.line.integer("KOKUHO_SEIKYU"),
                dmdata.line.integer("RENTARU_NISUU")}),
      QList<qint64>({400, 3600, 11}));

  dmdata.dmHANTUKI_F = RentalStart::InMonth;
  operate({press("請求無"), reads("請求をなしにできる"), press("OK"), type("レンタル終了日", "20260519"),
      type("引上日", "20260603"), type("引上時間", "AM"), pickIn("引上依頼区分", "当社が引上"), press("店舗"),
      press("終了確認"), reads("該当月に開始されています。"), press("OK"), press("請求無"), press("閉じる"),
      reads("開始日の前の日付"), press("OK"), type("レンタル終了日", "20260531"), press("終了確認"),
      reads("該当月に"), press("OK"), type("レンタル日数", "0"), press("閉じる")});
  ASSERT_TRUE(show<Trentanhenkoufrm_k>(nullptr) && allDone());
  EXPECT_EQ(QList({dmdata.line.integer("END_F"), dmdata.line.integer("M_SEIKYU"),
                dmdata.line.integer("M_TANKA"), dmdata.line.integer("RENTARU_NISUU")}),
      QList<qint64>({1, 0, 8000, 0}));
}

TEST(LineWords, eachOfManyLinesGetsItsOwn) {
  QList<QList<Value>> given;
  QStringList expected, told;
  for (int i = 0; i < 45; ++i) {
    const QDate day = QDate(2026, 5, 1).addDays(i);
    const bool ended = i % 3 == 0;
    given << QList<Value>{day, ended ? LineEnd::Ended : LineEnd::Running,
        ended ? Value(day.addDays(40)) : Value(), {}, {}, {}, {}, {}};
    expected << (ended ? day.addDays(40).toString("終了 yyyy/MM/ddまで")
                       : day.toString(day.month() == 6 ? "開始 yyyy/MM/ddから" : "継続 yyyy/MM/ddから"));
  }
  const Rows lines =
      rowsOf({{"START", Kind::Day}, {"END_F", Kind::Integer}, {"RENTARU_SYURIXYOU_DAY", Kind::Day},
                 {"STOP_F"}, {"NYUIN_DAY"}, {"TAIIN_DAY"}, {"HIYOU_F"}, {"SEIKATUHOGO_F"}},
          given);
  const auto start = [](const Row &line) { return line.day("START"); };
  for (const Row &words : lineWords(lines, start, Month(2026, 6)))
    told << words.text("KUBUN") + " " + words.text("DAY2");
  EXPECT_EQ(told.join('\n'), expected.join('\n'));
}
