// An ordered rental is changed or deleted; the lists of rentals and their counters.
#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "purchasing/order.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/deficiencies.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental_lists.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/trips.h"

static void callOpenVoucherOf(qint64 user) {
  dmdata.dmDEN_NO = connection->integer(
      "select DEN_NO from DEN_MIKANRYOU where HON_CODE = :USER and KENMEI_F = 1 and MITUMORI_F = 12",
      {{"USER", user}});
}

TEST(OrderedRental, losesALineAndGainsOneWithTheirOrdersAndDeliveries) {
  callOpenVoucherOf(1045);
  const Parameters number{{"NO", dmdata.dmDEN_NO}};
  const Rows before = connection->rows("select * from DEN_SUB where DEN_NO = :NO order by SUBINDEX", number);
  operate({mark(before[0].text("KATASIKI")), press("商品取消"), press("OK"), press("商品追加"),
      choose("特殊寝台貸与"), choose("KM-2000"), type("レンタル開始日", "20260531"), press("閉じる"),
      reads("前月以前は、入力できません。"), press("OK"), type("レンタル開始日", "20260625"), press("閉じる"),
      choose("KM-2000"), reads("レンタル商品確認"), press("閉じる"), press("印刷・終了"),
      reads("取り消しを連絡してください。\n" + before[0].text("SIIRESAKI_NAME") + "　" +
            before[0].text("HINMEI")),
      press("OK")});
  ASSERT_TRUE(show<Trenhenfrm2>(nullptr));
  ASSERT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmHAXTUTYU_INSATU_F, 1);
  const Rows after = connection->rows(R"(
      select L.NO_ID, L.KATASIKI, L.RENTARU_KAISIDAY, O.H_F
      from DEN_SUB L
        join HAXTUTIXYU_T O on O.SUB_NO = L.NO_ID
        join HAISOU_YOTEI Y on Y.SUB_NO = L.NO_ID
      where L.DEN_NO = :NO order by L.SUBINDEX)",
      number);
  ASSERT_EQ(after.size(), 2);
  EXPECT_EQ(after[0]["NO_ID"], before[1]["NO_ID"]);
  EXPECT_EQ(after[0].integer("H_F"), 1);
  EXPECT_EQ(after[1].text("KATASIKI"), "KM-2000");
  EXPECT_EQ(after[1].day("RENTARU_KAISIDAY"), QDate(2026, 6, 25)) << "the day that it was given";
  for (const QString table : {"HAXTUTIXYU_T", "HAISOU_YOTEI"})
    EXPECT_EQ(connection->integer("select count(*) from " + table + " where DEN_NO = :NO", number), 2);
}

TEST(OrderedRental, isMovedWithTheFirstRentalOfANewUserAndWithItsDelivery) {
  callOpenVoucherOf(1045);
  const auto days = [] {
    return stored("RENTARU_KAISIDAY, REN_SYOU_KAISI_DAY", "DEN_MAIN", dmdata.dmDEN_NO);
  };
  ASSERT_EQ(days(), "2026/06/19/2026/06/19");
  operate({type("今回開始日", "20260617"), press("印刷・終了")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  EXPECT_EQ(days(), "2026/06/17/2026/06/17");
  operate(
      {type("配送日", "20260630"), press("印刷・終了"), reads("次の仕入先に連絡してください"), press("OK")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  EXPECT_EQ(days(), "2026/06/30/2026/06/30");
  EXPECT_EQ(stored("SYOKAI_TENKENBI", "DEN_MAIN", dmdata.dmDEN_NO), "2026/07/10");
  EXPECT_EQ(stored("YOTEI_DAY", "NIXTUPOU_YOTEI", dmdata.dmDEN_NO), "2026/06/30") << "whoever delivers it";
}

TEST(OrderedRental, showsInEachLineTheStartThatItWillHave) {
  callOpenVoucherOf(1045);
  const Rows lines = connection->rows(
      "select KATASIKI, NO_ID from DEN_SUB where DEN_NO = :NO order by SUBINDEX", {{"NO", dmdata.dmDEN_NO}});
  committed([&](Transaction &t) {  // the second comes later
    moveTrips(t, dmdata.dmDEN_NO, {lines[1].integer("NO_ID")}, QDate(2026, 6, 26));
  });
  const auto starts = [&](const QString &delivery, const QString &first, const QString &second) {
    return QList<Step>{type("配送日", delivery), choose(lines[0].text("KATASIKI")), reads(first),
        press("閉じる"), choose(lines[1].text("KATASIKI")), reads(second), press("閉じる")};
  };
  operate(starts("20260624", "2026/06/24", "2026/06/26") + starts("20260630", "2026/06/30", "2026/06/30") +
          starts("20260625", "2026/06/25", "2026/06/26") +
          QList<Step>{press("印刷・終了"), reads("次の仕入先に連絡してください"), press("OK")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  EXPECT_EQ(stored("RENTARU_KAISIDAY", "DEN_SUB", dmdata.dmDEN_NO), "2026/06/25 2026/06/26");
}

TEST(OrderedRental, tellsANewTimeToWhoBringsItHimself) {
  callOpenVoucherOf(1045);
  const Parameters number{{"NO", dmdata.dmDEN_NO}};
  run("update HAXTUTIXYU_T set HAISOU_F = 1 where DEN_NO = :NO", number);
  run("update HAXTUTIXYU_T set HAISOU_F = 2 where DEN_NO = :NO order by NO_ID rows 1", number);
  run("update DEN_SUB set HINMEI = '貸出品' || SUBINDEX where DEN_NO = :NO", number);
  const QString his =
      told("select SIIRESAKI_NAME || '　' || HINMEI from HAXTUTIXYU_T where HAISOU_F = 2 and DEN_NO = " +
           display(dmdata.dmDEN_NO));
  const QList<Step> call{
      reads("配送時間が変わりました。次の仕入先に連絡してください。\n" + his), press("OK")};
  operate(QList<Step>{pickIn("配送時間", "PM"), press("印刷・終了")} + call);
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 6, 30};
  operate(QList<Step>{cell("貸出品2", "時間", "AM"), cell("貸出品1", "時間", "AM"), press("終了"),
              reads("配送時間が変わりました")} +
          QList<Step>{press("OK")});
  EXPECT_TRUE(show<Thaisouyofrm2>(nullptr) && allDone());
}

TEST(OrderedRental, callsOffOneOfTwoThatAreAlikeWhereOneIsOrderedAnew) {
  callOpenVoucherOf(1045);
  const Parameters number{{"NO", dmdata.dmDEN_NO}};
  run("update HAXTUTIXYU_T set SIIRE_CODE = 301, SYOU_CODE = 7, HINMEI = '手すり' where DEN_NO = :NO");
  Transaction t;
  const Rows before = standingOrders(t, dmdata.dmDEN_NO);
  ASSERT_EQ(before.size(), 2);
  t.run("delete from HAXTUTIXYU_T where DEN_NO = :NO order by NO_ID rows 1", number);
  t.run("update HAXTUTIXYU_T set SUB_NO = 1 where DEN_NO = :NO", number);
  EXPECT_EQ(suppliersToCancel(t, dmdata.dmDEN_NO, before).count("手すり"), 1);
}

// One of its lines comes by way of the shop.
TEST(OrderedRental, isBroughtToTheAddressThatIsTypedAnew) {
  callOpenVoucherOf(1045);
  for (const QString change : {"DEN_SUB set H_ADDRESS", "HAXTUTIXYU_T set H_ADRESS"})
    run("update " + change + " = '店' where DEN_NO = :NO order by NO_ID rows 1", {{"NO", dmdata.dmDEN_NO}});
  const QString supplier = told(
      "select SIIRESAKI_NAME || '　' || HINMEI from HAXTUTIXYU_T where HON_CODE = 1045 and H_ADRESS <> '店'");
  operate({type("配送住所", "松本市新町1"), press("印刷・終了"),
      reads("新しい住所を連絡してください。\n" + supplier), press("OK")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  EXPECT_EQ(stored("H_ADDRESS", "DEN_SUB", dmdata.dmDEN_NO), "店 松本市新町1");
  EXPECT_EQ(stored("H_ADRESS", "HAXTUTIXYU_T", dmdata.dmDEN_NO), "店 松本市新町1");
  operate(
      {within("配送・点検", type("建物名", "新町荘201")), press("印刷・終了"), reads(supplier), press("OK")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
}

TEST(OrderedRental, costsWhatItsSupplierAsksForSomeDays) {
  callOpenVoucherOf(1045);
  const Row line =
      connection->row("select first 1 KATASIKI from DEN_SUB where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
  operate({choose(line.text("KATASIKI")), type("原価", "321"), press("閉じる"), press("印刷・終了")});
  EXPECT_TRUE(show<Trenhenfrm2>(nullptr) && allDone());
  for (const char *table : {"DEN_SUB", "HAXTUTIXYU_T"})
    EXPECT_TRUE(stored("M_GENKA", table, dmdata.dmDEN_NO).contains("321")) << table;
}

TEST(OrderedRental, isDeletedWithItsOrdersButNotWithAClaimsVisit) {
  callOpenVoucherOf(1045);
  const Parameters number{{"NO", dmdata.dmDEN_NO}};
  const auto count = [&](const QString &table) {
    return connection->integer("select count(*) from " + table + " where DEN_NO = :NO", number);
  };
  run("insert into NIXTUPOU_YOTEI (DEN_NO, RENDAN_F) values (:NO, 3)", number);
  operate({reads("レンタル伝票削除"), press("削除"), reads("削除確認ボタンを押してください"), press("OK"),
      press("削除確認"), press("削除"), reads("仕入先に、取り消しを連絡"), press("OK")});
  EXPECT_TRUE(show<Trendenwasakujixyofrm>(nullptr) && allDone());
  for (const QString table : {"DEN_MAIN", "DEN_SUB", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    EXPECT_EQ(count(table), 0) << qPrintable(table);
  EXPECT_EQ(count("NIXTUPOU_YOTEI"), 1);
  EXPECT_EQ(listed("select RENTARU_KAISI_DAY, TENKEN_YOTEIDAY from HON_MASTER where HON_CODE = 1045"), ",")
      << "he has never rented";
}

TEST(RentalLists, haveTheRowsThatTheirCountersTell) {
  for (const qint64 staff :
      {qint64(0), connection->integer("select SYAINCODE from HON_MASTER where HON_CODE = 1005")}) {
    Transaction t;
    const Deficiencies d = deficiencies(t, Month::current(), staff);
    const QList<List> lists = deficiencyLists(t, staff);
    t.commit();
    QList<qint64> rows;
    for (const List &l : lists) rows << connection->rows(l.rows, l.with).size();
    EXPECT_EQ(rows, QList({d.expired, d.units, d.prevention, d.suspended, d.undelivered, d.applications}));
    EXPECT_TRUE(staff || !rows.contains(0));
  }
}

TEST(Contracts, areOfRentalsOnlyAndShowTheLinesAndTheDayOfTheDelivery) {
  EXPECT_EQ(countOf(contractsOf(1056)), 0);  // who has a demo at home
  const QString delivered =
      connection->row("select KATASIKI from DEN_SUB where HON_CODE = 1048 and KENMEI_F = 1").text("KATASIKI");
  run("update DEN_SUB set KATASIKI = '交換後' where HON_CODE = 1048");
  dmdata.dmHON_CODE = 1048;
  operate({key(Qt::Key_Return), reads("納品完了時点"), reads(delivered), closeWindow(), reads("契約書選択"),
      press("閉じる")});
  show<TKEIYAKU_KAKUNINFRM>(nullptr);
  EXPECT_TRUE(allDone());
  dmdata.dmDEN_NO = connection->integer("select max(DEN_NO) from DEN_SUB_KEIYAKU where HON_CODE = 1048");
  run("update DEN_MAIN set KANRIXYOU_DAY = '2026-01-23' where DEN_NO = :NO");
  operate({reads("2026/01/23"), press("閉じる")});
  show<TrentarukeiyakuINfrm2>(nullptr);
  EXPECT_TRUE(allDone());
}
