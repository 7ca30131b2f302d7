#include <gtest/gtest.h>

#include <QApplication>

#include "app/dm_data.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "purchasing/doors.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

static qint64 count(const QString &rows) {
  return connection->integer("select count(*) from " + rows + " DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
}

// A rental that was ordered from its voucher, but not yet by the order entry: complete in every field.
class RentalChange : public testing::Test {
protected:
  RentalChange() {
    const Row v = connection->row(
        "select first 1 DEN_NO, HON_CODE from DEN_MAIN where MITUMORI_F = 11 and RENTARU_UKETUKEDANKAI = 12");
    dmdata.dmDEN_NO = v.integer("DEN_NO");
    dmdata.dmHON_CODE = v.integer("HON_CODE");
    dmdata.dmHAXTUTYU_INSATU_F = 0;
  }
};

TEST_F(RentalChange, everyRefusedSaveNamesItsFieldAndPutsTheCursorThere) {
  const QString card = "HON_MASTER set %1 where HON_CODE = :USER",
                header = "DEN_MAIN set %1 where DEN_NO = :NO";
  const QList<Step> charged{press("OK"), choose("確認"), press("閉じる")};  // afresh, as somebody else pays
  const struct {
    const QString &row;
    const char *spoiled, *message, *field;
    QList<Step> before = {};
  } cases[]{
      {card, "HIYOU_F = 0", "費用負担が、入力されていません", "費用負担"},
      {card, "SYISETU_CODE = 0", "事業者名が、入力されていません", "事業者"},
      {card, "NAME = null", "氏名が、入力されていません", "利用者名"},
      {header, "HAXTUTYU_SYAIN = null", "発注者が、入力されていません", "発注者"},
      {card, "FURIGANA = null", "ふり仮名が入力されていません", "振り仮名"},
      {card, "ADDRESS = null", "住所が、入力されていません", "住所"},
      {card, "RANKU = null", "ﾗﾝｸが、入力されていません", "ﾗﾝｸ"},
      {card, "SEIBETU_F = 0", "性別が、選択されていません", "性別"},
      {card, "NIN_SINSEI_F = 0", "認定区分を選択入力してください", "区分"},
      {card, "NINTEI_F = '01'", "介護認定が、入力されていません", "介護認定"},
      {card, "SNAME = null", "請求先名が、入力されていません", "支払先"},
      {card, "SYUBIN = null", "請求先郵便番号名が、入力されていません", "〒"},
      {card, "SADDRESS = null", "請求先住所が、入力されていません", "住所"},
      {card, "SEIKATUHOGO_F = 0", "生活保護利用が、選択されていません", "生活保護"},
      {card, "KEA_KODE = 0", "ケアマネ名が、入力されていません", "ケアマネ"},
      {card, "SEIKATUHOGO_F = 2", "必ず受給者番号を入力してください。", "受給者番号", charged},
      {card, "SEIKATUHOGO_F = 2, JIXYUKIXYUUSYA_NO = '1'", "必ず負担者番号を入力してください。", "負担者番号",
          charged},
      {card, "HOKENNO = null", "保険者を必ず入力してください", "保険者"},
      {card, "HIHOKENNNO = null", "被保険番号を必ず入力してください", "被保険者番号"},
      {card, "KAIGONINTEI_DAY2 = :TODAY - 40", "介護認定期間をすぎています。", "区分"},
      {card, "GENDO_TANI = 0", "計画単位を入力してください", "計画単位",
          {press("OK")}},  // the units exceed it
      {card, "KEAPLAN_SAKUSEI_F = 0", "ケアプラン作成区分を選択してください", "ｹｱﾌﾟﾗﾝ作成"},
      {card, "BIRTHDAY = null", "生年月日を入力してください", "生年月日"},
      {header, "RENTARU_KIKAN = null", "レンタル期間が、入力されていません", "レンタル期間"},
      {header, "NOUHIN_DAY = null", "配送希望日が、入力されていません", "配送日"},
      {header, "NOUHIN_DAY = date '2026-05-01'", "20日以前は、入力できません。", "配送日"},  // long planned
      {header, "NOHIN_TIME = null", "配送予定時間が、入力されていません", "配送時間"},
      {header, "HAISOU_NAME = null", "配送先が、入力されていません", "配送先名"},
      {header, "HAISOU_ADRESS = null", "配送先住所が、入力されていません", "配送住所"},
      {card, "KANSEN_F = 0", "感染症が、入力されていません", "感染症"},
      {card, "SIHARA_F = 0", "支払方法が、入力されていません", "支払"},
      {card, "SYUKIN = null", "集金・引き落とし予定日が、入力されていません", "翌月"},
      {card, "BANK_CODE = null", "銀行名が、入力されていません", "銀行"},
      {card, "GINKOU_KOUZANO = null", "口座番号が、入力されていません", "口座番号"},
      {card, "KOZA_NAME = null", "口座名が、入力されていません", "口座名"},
      {card, "GINKOU_SYUTENMEI = null", "支店名が、入力されていません", "支店"},
      {card, "GINKOU_YOKINSYURUI = null", "口座種類が、入力されていません", "種類"},
      {header, "RENTARU_NISUU = 0", "月レンタル日数が、入力されていません", "日間"},
      {header, "RENTARU_NISUU = 31, REN_SYOU_KAISI_DAY = :TODAY", "月レンタル日数に誤りがあるか", "日間"},
      {header, "REN_SYOU_KAISI_DAY = date '2020-01-01'", "初回レンタル日が、今回レンタル開始日の後の日付け",
          "初回レンタル日"},
      {header, "SYOKAI_TENKENBI = null", "初回点検日が、入力されていません。", "初回点検日"},
  };
  const auto put = [](const char *table, const char *key, const Row &was) {
    Record row(table);
    row.load(QString("select * from %1 where %2 = :KEY").arg(table, key), {{"KEY", was[key]}});
    for (const Column &c : *was.columns) row.set(c.name, was[c.name]);
    committed([&](Transaction &t) { row.apply(t); });
  };
  const Row voucherBefore =
      connection->row("select * from DEN_MAIN where DEN_NO = :N", {{"N", dmdata.dmDEN_NO}});
  const Row cardBefore =
      connection->row("select * from HON_MASTER where HON_CODE = :N", {{"N", dmdata.dmHON_CODE}});
  for (const auto &c : cases) {
    SCOPED_TRACE(c.spoiled);
    run("update " + c.row.arg(c.spoiled));
    QString cursor;
    operate(c.before + QList<Step>{press("発注・印刷"), reads(c.message), press("OK"), check([&] {
                                     auto *voucher =
                                         static_cast<QDialog *>(QApplication::activeModalWidget());
                                     cursor = voucher->focusWidget()->accessibleName();
                                     voucher->reject();
                                   })});
    EXPECT_FALSE(show<Trenhenf>(nullptr));
    EXPECT_TRUE(allDone());
    EXPECT_EQ(cursor, c.field);
    put("DEN_MAIN", "DEN_NO", voucherBefore);
    put("HON_MASTER", "HON_CODE", cardBefore);
  }
}

TEST_F(RentalChange, ordersEveryLineAfresh) {
  run("insert into DEN_SUB (DEN_NO, SUBINDEX, HINMEI, HIYOU_F) select DEN_NO, 2, '手すり', 1 from DEN_MAIN"
      " where DEN_NO = :NO");
  operate({press("発注・印刷")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_EQ(dmdata.dmHAXTUTYU_INSATU_F, 1);
  EXPECT_EQ(count("HAXTUTIXYU_T where H_F = 0 and SUB_NO in (select NO_ID from DEN_SUB) and"), 2);

  operate({mark("手すり"), press("商品削除"), press("OK"), press("発注・印刷")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_EQ(count("HAXTUTIXYU_T where"), 1);
  EXPECT_EQ(count("DEN_SUB where MITUMORI_F = 12 and"), 1);

  operate({press("印刷・終了")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmHAXTUTYU_INSATU_F, 2);
  EXPECT_EQ(count("HAXTUTIXYU_T where"), 0);
  EXPECT_EQ(count("DEN_SUB where MITUMORI_F = 11 and"), 1);
}

TEST_F(RentalChange, asksForAnOkWhenTheChargeDependsOnIt) {
  operate({pickIn("費用負担", "自己負担"), reads("費用負担の変更がありました。"), press("OK"),
      press("発注・印刷"), reads("商品の個別OK確認が、されていないものがあります。"), press("OK"),
      key(Qt::Key_Return), press("閉じる"), reads("OK"), press("発注・印刷")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(count("DEN_SUB where HIYOU_F = 3 and TANI2 = 0 and KOKUHO_SEIKYU = 0 and"), 1);
}

TEST_F(RentalChange, chargesByTheCardAsItIsToday) {
  run("update HON_MASTER set HOKEN_RITU = 80 where HON_CODE = :USER");
  operate({press("印刷・終了")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_EQ(count("DEN_SUB where KOKUHO_SEIKYU = TANI2 * 8 and TANI2 > 0 and"), 1);
  operate({type("保険負担率", "70"), press("発注・印刷"), reads("レンタル中の商品も"), press("OK")});
  EXPECT_TRUE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(count("DEN_SUB where KOKUHO_SEIKYU = TANI2 * 7 and TANI2 > 0 and"), 1);
}

TEST_F(RentalChange, startsWithItsDeliveryUnlessAnotherStartWasTyped) {
  run("update DEN_MAIN set NOUHIN_DAY = '2026-06-18', REN_SYOU_KAISI_DAY = '2026-06-18',"
      " RENTARU_KAISIDAY = '2026-06-18' where DEN_NO = :NO");
  run("update HON_MASTER set RENTARU_KAISI_DAY = null where HON_CODE = :USER");  // it is his first
  const auto starts = [](const QList<Step> &typed) {
    operate(typed + QList<Step>{press("印刷・終了")});
    EXPECT_TRUE(show<Trenhenf>(nullptr) && allDone());
    return stored("REN_SYOU_KAISI_DAY, RENTARU_KAISIDAY", "DEN_MAIN", dmdata.dmDEN_NO) + " " +
           stored("RENTARU_KAISIDAY", "DEN_SUB", dmdata.dmDEN_NO);
  };
  EXPECT_EQ(starts({type("配送日", "20260616")}), "2026/06/16/2026/06/16 2026/06/16");
  EXPECT_EQ(starts({type("配送日", "20260622")}), "2026/06/22/2026/06/16 2026/06/22");
  EXPECT_EQ(starts({type("今回開始日", "20260619"), type("配送日", "20260624")}),
      "2026/06/19/2026/06/16 2026/06/19");
  EXPECT_EQ(starts({type("今回開始日", "20260625"), type("配送日", "20260626")}),
      "2026/06/26/2026/06/16 2026/06/26");
  EXPECT_EQ(starts({type("今回開始日", "20260629"), type("配送日", "20260630"), type("配送日", "20260627")}),
      "2026/06/29/2026/06/16 2026/06/29");
}

TEST_F(RentalChange, isNotOrderedTwice) {
  const auto colleague = [] { run("update DEN_MAIN set MITUMORI_F = 12 where DEN_NO = :NO"); };
  run("update HAXTUTIXYU_T set H_F = 1 where DEN_NO = :NO");
  operate({check(colleague), press("発注・印刷"), reads("発注済み"), press("OK"), closeWindow()});
  EXPECT_FALSE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_GT(count("HAXTUTIXYU_T where H_F = 1 and"), 0);
}

TEST_F(RentalChange, isNotOrderedForAUserWhoWasDeleted) {
  const auto colleague = [user = dmdata.dmHON_CODE] {
    run("update HON_MASTER set SAKUJIXYO_F = 2 where HON_CODE = :USER", {{"USER", user}});
  };
  run("update HAXTUTIXYU_T set H_F = 1 where DEN_NO = :NO");
  const QList<Step> refused{reads("削除されています"), press("OK"), closeWindow(), press("OK")};
  operate(QList{check(colleague), press("発注・印刷")} + refused);
  EXPECT_FALSE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  operate(QList{press("閉じる")} + refused);  // nor by an order entry that was left before
  EXPECT_FALSE(show<Thaxtutixyufrm2>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST_F(RentalChange, closedWithoutASaveChangesNothing) {
  run("update HON_MASTER set ADDRESS = '転居先' where HON_CODE = :USER");
  operate({reads("転居先"), type("電話", "1"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmHAXTUTYU_INSATU_F, 0);
  EXPECT_EQ(count("DEN_MAIN where ADDRESS = '転居先' and"), 0);
}
