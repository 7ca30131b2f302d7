#include <gtest/gtest.h>

#include "app/masters/doors.h"
#include "app/password.h"
#include "customers/handover.h"
#include "payments/receivables/codes.h"
#include "payments/receivables/owed.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/booking.h"

TEST(CodeTables, everyEditorTakesARowAndDiscardsOneWhenItsWindowIsClosed) {
  struct Editor {
    bool (*open)(QWidget *);
    QString add, table;
    QStringList typed;
  };
  const QList<Editor> all{
      {show<TBIKOUHENFRM>, "追加", "BIKOU_T", {"試験"}},
      {show<Ttenken_mente_frm>, "登録追加", "TENKEN_KOMENTO", {"試験"}},
      {show<THAISOU_MASTERMENTEFRM>, "登録追加", "HAISOU_KUBUNT", {"試験"}},
      {show<TKOUMOKU_MENTEFRM>, "追加", "KOUMOKU_T", {"試験"}},
      {show<TMAIL_KENMEMTE>, "登録追加", "MAIL_KENMEIT", {"試験"}},
      {show<TKOUDOU_KEXTUKA_MENTE_FRM>, "登録追加", "NIXTUPOU_KEXTUKA_T", {"試験"}},
      {show<TKOUDOUSAKI_MENTEFRM>, "追加", "NIPOU_HOUMON_T", {"77", "試験"}},
      {show<THOKEN_MEMTE_FRM>, "追加", "HOKEN_T", {"777777", "試験"}},
      {show<Tservice_mente_frm>, "追加", "SERVICE_T", {"777777", "試験"}},
      {show<TMEKER_MENTE_FRM>, "登録追加", "MAKER_T", {"試験"}},
      {show<Tsyain_frm>, "登録追加", "SYAIN", {"77", "試験"}},
  };
  for (const Editor &e : all) {
    SCOPED_TRACE(qPrintable(e.table));
    const auto count = [&] { return connection->integer("select count(*) from " + e.table); };
    const qint64 before = count();
    QList<Step> steps{press(e.add)};
    for (const QString &t : e.typed) steps << keys(t) << key(Qt::Key_Return);
    operate(steps + QList<Step>{closeWindow(), press("OK")});
    EXPECT_FALSE(e.open(nullptr));
    EXPECT_EQ(count(), before);
    operate(steps + QList<Step>{press("閉じる")});
    EXPECT_TRUE(e.open(nullptr));
    EXPECT_EQ(count(), before + 1);
    operate({reads("試験"), press("閉じる")});
    EXPECT_TRUE(e.open(nullptr));
  }
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, anEmptyTableStartsWithARowToTypeInto) {
  run("delete from TENKEN_KOMENTO");
  operate({keys("異常なし"), press("登録追加"), keys("要交換"), press("登録追加"), press("閉じる")});
  EXPECT_TRUE(show<Ttenken_mente_frm>(nullptr));
  EXPECT_EQ(told("select KOMENTO from TENKEN_KOMENTO order by CODE"), "異常なし 要交換");
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, aRowThatWasOnlyBegunCanBeLeftOut) {
  const QString all = "select count(*) from NIXTUPOU_KOUDOU_T";
  const QString before = told(all);
  operate({press("登録追加"), cell("1001", "区分", "営業"), cell("1001", "対象先", "利用者"), press("閉じる"),
      reads("「行動内容」が、入力されていません"), press("キャンセル"), press("閉じる"), press("OK")});
  EXPECT_TRUE(show<TKOUDOU_NAIYOU_MENTE_FRM>(nullptr));
  EXPECT_EQ(told(all), before);
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, aDeletedRemarkDoesNotComeBackWithAnotherMeaning) {
  run("delete from BIKOU_T");
  run("insert into BIKOU_T values (901, '転居予定')");
  run("update HON_MASTER set BI_CODE1 = 901 where HON_CODE = (select min(HON_CODE) from HON_MASTER)");
  operate({mark("転居予定"), press("削除"), press("キャンセル"), press("削除"), press("OK"), press("追加"),
      keys("犬がいる"),
      // meanwhile somebody else takes the same number
      check([] { run("insert into BIKOU_T values (902, '猫がいる')"); }), press("閉じる")});
  EXPECT_TRUE(show<TBIKOUHENFRM>(nullptr));
  EXPECT_EQ(told("select CODE || NAIYOU from BIKOU_T order by CODE"), "902猫がいる 903犬がいる");
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, aRefusedCodeStaysInItsCellUntilItIsPutRight) {
  run("insert into MAKER_T values ('5', '先客')");
  operate(
      {press("登録追加"), keys("山田製作所"), key(Qt::Key_Return), cell("山田製作所", "メーカーコード", "5"),
          reads("メーカーコードが重複しています"), press("OK"), keys("55"), press("閉じる")});
  EXPECT_TRUE(show<TMEKER_MENTE_FRM>(nullptr));
  EXPECT_EQ(told("select MAKER_NAME from MAKER_T where MAKER_CODE in ('5', '55') order by MAKER_CODE"),
      "先客 山田製作所");
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, aTargetsCodeStaysOnceItIsStored) {
  operate({press("追加"), keys("77"), key(Qt::Key_Return), keys("役所"), key(Qt::Key_Return),
      cell("役所", "訪問コード", "78"), cell("事業者", "訪問コード", "20"),
      reads("登録済みのコードは、変更できません"), press("OK"), keys("2"), press("閉じる")});
  EXPECT_TRUE(show<TKOUDOUSAKI_MENTEFRM>(nullptr));
  EXPECT_EQ(told("select HOUMON_CODE from NIPOU_HOUMON_T order by 1"), "1 2 3 4 5 6 78");
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, aPasswordIsKeptAsItsHashAndRightsAreGivenOneByOne) {
  operate({press("登録追加"), keys("9"), key(Qt::Key_Return), keys("試験 花子"), key(Qt::Key_Return),
      cell("試験 花子", "経理権限", "有"), press("パスワード設定"), type("パスワード", "さくら１２３"),
      type("もう一度", "さくら１２３"), press("登録"), mark("試験 花子"), keys("x"), press("閉じる")});
  EXPECT_TRUE(show<Tsyain_frm>(nullptr));
  const Row r = connection->rows("select * from SYAIN where SYAIN = '試験 花子'").value(0);
  EXPECT_TRUE(matches("さくら123", r.text("PASSWORD")));
  EXPECT_EQ(r.integer("KEIRI_KENGEN"), 1);
  EXPECT_EQ(r.integer("KANRI_KENGEN"), 2);
  EXPECT_EQ(r.integer("TAISYA_F"), 1);
  EXPECT_TRUE(allDone());
}

TEST(CodeTables, whoeverLeavesHasHandedOverHisUsersAndTheirSalesFollow) {
  const QString sales =
                    "select count(*) from DEN_MAIN where SYAINCODE = 3 and KENMEI_F > 1 and KANRIXYOU_F = 1",
                visits =
                    "select count(*) from NIXTUPOU_YOTEI Y join DEN_MAIN M on M.DEN_NO = Y.DEN_NO"
                    " where Y.SYAIN_CODE = 3 and M.SYAINCODE = 3 and M.KENMEI_F > 1";
  run("update DEN_MAIN set SYAINCODE = 3 where KENMEI_F > 1");
  run("update NIXTUPOU_YOTEI set SYAIN_CODE = 3 where DEN_NO in (select DEN_NO from DEN_MAIN where KENMEI_F "
      "> 1)");
  const auto collects = [](qint64 staff) {
    return std::ranges::count_if(
        expectedCollections(staff), [](const Row &r) { return r.integer("SOURCE") == OwedOn::Voucher; });
  };
  const auto unpaid = collects(3);
  EXPECT_GT(connection->integer(sales), 0);
  EXPECT_GT(connection->integer(visits), 0);
  EXPECT_GT(unpaid, 0);
  operate({cell("百瀬 大輔", "退社", "退社"), press("閉じる"), reads("先に利用者カードで担当者を変更"),
      press("OK"), check([] { run("update HON_MASTER set SYAINCODE = 2"); }), press("閉じる")});
  EXPECT_TRUE(show<Tsyain_frm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(connection->integer(sales), 0);
  EXPECT_EQ(connection->integer(visits), 0);
  EXPECT_EQ(collects(2), unpaid);

  const Value sale = connection->integer(R"(
      select min(DEN_NO) from DEN_MAIN
      where SYAINCODE = 3 and KENMEI_F = 2 and KANRIXYOU_F = 2 and NYU_ZAN > 0 and SYUKIN_F = 1)");
  run("delete from NIXTUPOU_YOTEI");
  committed([&](Transaction &t) { collectAgain(t, sale); });  // after a payment was taken back
  const QString collector = "select distinct SYAIN_CODE from NIXTUPOU_YOTEI";
  EXPECT_EQ(told(collector), "2");
  const Value user = connection->integer("select HON_CODE from DEN_MAIN where DEN_NO = :NO", {{"NO", sale}});
  committed([&](Transaction &t) { handOver(t, user, 1); });
  EXPECT_EQ(told(collector), "1") << "and whoever has its user next";
}

TEST(CodeTables, somebodyWhoCanSignInKeepsTheMaintenanceRight) {
  run("update SYAIN set PASSWORD = null where SYAINCODE <> 1");
  const Step refused = reads("1人は必要です");
  operate({cell("手塚 誠一", "メンテ権限", "無"), press("閉じる"), refused, press("OK"),
      cell("手塚 誠一", "メンテ権限", "有"), cell("手塚 誠一", "退社", "退社"), press("閉じる"), refused,
      press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Tsyain_frm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(connection->integer("select MENTE_KENGEN * TAISYA_F from SYAIN where SYAINCODE = 1"), 1);
}
