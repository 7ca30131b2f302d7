#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

static const QDate today = testDay;
static const QList<Step> enter{key(Qt::Key_Return)};

// Each leaves the box that has the cursor, and goes on to the next.
static QList<Step> box(const QString &text) { return QList<Step>{keys(text)} + enter; }
static QList<Step> box(QDate day) { return box(day.toString("yyyyMMdd")); }
static QList<Step> list(int place) { return QList<Step>(place, key(Qt::Key_Down)) + enter; }
static QList<Step> pass(int boxes) { return QList<Step>(boxes, key(Qt::Key_Return)); }

static const QList<Step> bed =  // the cursor is on "商品追加"
    enter + box("特殊寝台貸与") + box("KM-2000") + QList<Step>{press("閉じる")};

static Row saved(const QString &table) {
  return connection->row("select * from " + table + " where DEN_NO = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}});
}
static Row cardOf(const Row &voucher) {
  return connection->row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", voucher["HON_CODE"]}});
}

static void takeIn(const QList<Step> &steps, const QList<Step> &asked = {}) {
  dmdata.signIn("手塚 誠一", 1, {});
  dmdata.dmHAXTUTYU_INSATU_F = 0;
  operate(steps + QList<Step>{press("発注・印刷")} + asked);
  ASSERT_TRUE(show<Trentarusinkiuketukefrm>(nullptr));
  ASSERT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmHAXTUTYU_INSATU_F, 1);

  const Row header = saved("DEN_MAIN"), line = saved("DEN_SUB"), order = saved("HAXTUTIXYU_T");
  EXPECT_EQ(header.integer("RENTARU_UKETUKEDANKAI"), 12);
  EXPECT_EQ(header.integer("GM_URIAGEGOUKEI"), line.integer("M_KINGAKU"));
  EXPECT_EQ(line.integer("MITUMORI_F"), 12);
  EXPECT_EQ(line.integer("HIKIAGE_F"), 1);
  EXPECT_EQ(line.day("RENTARU_KAISIDAY"), today);
  EXPECT_EQ(order.integer("SUB_NO"), line.integer("NO_ID"));
  for (const Row &r : {line, order}) EXPECT_EQ(r.integer("HON_CODE"), header.integer("HON_CODE"));
}

TEST(NewRental, ofAKnownUserWithTheKeyboardAlone) {
  const QList<Step> terms = box(today) + pass(1) + list(1) + pass(4) + box(today) + list(1);
  takeIn(box("やまだ") + box("花子") + QList<Step>(3, key(Qt::Key_F6, Qt::ShiftModifier)) + terms + bed);
  EXPECT_EQ(saved("DEN_MAIN").integer("HON_CODE"), 1001);
  EXPECT_EQ(saved("DEN_MAIN").integer("RENTARU_NISUU"), today.daysInMonth() - today.day() + 1);
}

TEST(NewRental, ofAColleaguesUserWhoComesHomeInTime) {
  run("update HON_MASTER set STOP_F = 1, RENTARU_KIYUSI_DAY = '2026-06-03', SYAINCODE = 2"
      " where HON_CODE = 1001");
  const QList<Step> terms = box(today) + pass(1) + list(1) + pass(4) + box(today) + list(1);
  takeIn(box("やまだ") + box("花子") + QList<Step>(3, key(Qt::Key_F6, Qt::ShiftModifier)) + terms + bed,
      {reads("2026/06/15には、ご自宅に戻られていますか"), press("戻られている")});
  EXPECT_EQ(saved("DEN_MAIN").integer("SYAINCODE"), 2);
}

TEST(NewRental, aKeyAfterTheUserWasTakenLeavesHisName) {
  dmdata.signIn("手塚 誠一", 1, {});
  operate(box("やまだ") + box("花子") +
          QList<Step>{reads("1001"), keys("1"), reads("山田 花子1"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Trentarusinkiuketukefrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(NewRental, f6LeadsFromTheHeadToTheFirstArea) {
  dmdata.signIn("手塚 誠一", 1, {});
  operate(QList<Step>{key(Qt::Key_Backtab, Qt::ShiftModifier), key(Qt::Key_F6)} + box("やまだ") +
          box("花子") + QList<Step>{reads("1001"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Trentarusinkiuketukefrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(NewRental, f6ReachesTheSavingButtonsAndTabTheSmallOnes) {
  dmdata.signIn("手塚 誠一", 1, {});
  operate({key(Qt::Key_F6, Qt::ShiftModifier), cursorOn("印刷・終了"), key(Qt::Key_F6, Qt::ShiftModifier),
      cursorOn("商品追加"), key(Qt::Key_F6), key(Qt::Key_F6), cursorOn("振り仮名"), tabTo("利用一覧"),
      closeWindow()});
  show<Trentarusinkiuketukefrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(NewRental, escLeavesItUntilSomethingIsTyped) {
  dmdata.signIn("手塚 誠一", 1, {});
  const Step esc = key(Qt::Key_Escape);
  for (const QList<Step> &steps :
      {QList{esc}, QList{keys("やま"), esc, press("キャンセル"), reads("ヤマ"), closeWindow(), press("OK")},
          box("やまだ") + box("花子") +
              QList{esc, press("キャンセル"), reads("1001"), closeWindow(), press("OK")}}) {
    operate(steps);
    EXPECT_FALSE(show<Trentarusinkiuketukefrm>(nullptr));
    EXPECT_TRUE(allDone());
  }
}

TEST(NewRental, ofANewUserWithTheKeyboardAlone) {
  const QList<Step> user = box("タナカ タロウ") + QList<Step>{reads("該当する利用者は存在しません")} + enter +
                           box("田中 太郎") + list(4) + box(QDate(1940, 4, 1)) + list(1) + list(2) +
                           box("0263-11-2222") + pass(1) + box("3900303") + box("1-2-3") + pass(1) + list(1) +
                           list(1) + list(2);
  const QList<Step> insurance = box("オオルリ") + enter + enter + list(4) + list(1) +
                                box(today.addMonths(-1)) + box(today.addYears(1)) + list(1) + box("12345") +
                                list(1) + pass(3);
  const QList<Step> payer = list(1) + pass(5) + list(1) + list(27) + pass(3);
  const QList<Step> delivery = list(1) + pass(8);
  const QList<Step> terms =
      box(today) + pass(1) + list(1) + pass(1) + list(1) + pass(1) + box(today) + box(today) + list(1);
  run("update HON_MASTER set HIHOKENNNO = '0000012345', HOKENNO = (select min(HOKENNO) from HOKEN_T)"
      " where HON_CODE = 1003");  // he may have a card already
  takeIn(user + insurance + payer + delivery + terms + bed,
      {reads("「0000012345」で登録"), press("OK"), reads("すでに登録されています"), press("OK")});

  const Row header = saved("DEN_MAIN"), card = cardOf(header);
  EXPECT_EQ(card.text("NAME"), "田中 太郎");
  EXPECT_EQ(card.text("ADDRESS"), "長野県松本市浅間温泉1-2-3");
  EXPECT_EQ(card.text("HIHOKENNNO"), "0000012345");
  EXPECT_EQ(card.integer("HOKEN_RITU"), 90);
  EXPECT_EQ(card.integer("SYAINCODE"), 1);
  EXPECT_EQ(card.integer("SHON_CODE"), card.integer("HON_CODE") + 1);
  EXPECT_EQ(card.day("TOUROKU_DAY"), today);
}
