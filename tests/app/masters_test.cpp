#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

static Row row(const QString &sql) { return connection->row(sql); }
static qint64 count(const QString &rest) { return connection->integer("select count(*) from " + rest); }

TEST(Products, areEnteredChangedAndDeletedAsTheirRulesAsk) {
  const Step on = key(Qt::Key_Return);
  operate({
      press("商品追加"),
      press("閉じる"),
      reads("利用件名が1つも、選択されていません"),
      press("OK"),
      key(Qt::Key_Space),  // for rentals
      enterTo("サービス選択"),
      keys("車いす貸与"),
      on,
      enterTo("項目選択"),
      key(Qt::Key_Escape),
      enterTo("※品名"),
      keys("試験車いす"),
      enterTo("メーカー選択"),
      key(Qt::Key_Escape),
      enterTo("仕入先選択"),
      key(Qt::Key_Escape),
      enterTo("※単位"),
      keys("４"),
      on,
      reads("40"),  // ten yen a unit
      keys("4,500"),
      enterTo("税区分選択"),
      keys("外税"),
      on,
      reads("レンタルの場合外税は、選択できません"),
      press("OK"),
      key(Qt::Key_Backspace),
      key(Qt::Key_Backspace),
      keys("内税"),
      on,
      enterTo("閉じる"),
      on,
      reads("仕入先が、入力されていません"),
      press("OK"),
      on,
      keys("ヤマセミ"),
      on,
      press("閉じる"),
      reads("試験車いす"),
      choose("試験車いす"),
      type("単価（レンタル）", "4600"),
      press("閉じる"),
      press("商品削除"),
      press("確定"),
      reads("削除確認をしてください"),
      press("OK"),
      closeWindow(),
      check([] {
        const Row p = row("select * from SYOHIN_T where SYOHIN = '試験車いす'");
        EXPECT_EQ(p.integer("M_TANKA"), 4600);
        EXPECT_EQ(p.integer("SIIRESAKICODE"), 301);
        EXPECT_EQ(p.text("SERVICE_CODE"), "171001");
        EXPECT_EQ(p.decimal("ZEIRITU"), row("select ZEIRITU from ZEI_T where ZEI_T = 1").decimal("ZEIRITU"));
      }),
      mark("試験車いす"),
      press("商品削除"),
      press("削除確認"),
      press("確定"),
      press("終了"),
  });
  show<Tsyohin_masterfrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(count("SYOHIN_T where SYOHIN = '試験車いす'"), 0);
}

TEST(Products, areDiscountsAsLongAsTheyStandUnderTheirItem) {
  for (const auto &[item, kind] : {std::pair{14, 2}, {13, 1}}) {
    run("update SYOHIN_T set KOUMOKU_CODE = :ITEM where SYOCODE = 342", {{"ITEM", item}});
    EXPECT_EQ(row("select NEBIKI_F from SYOHIN_T where SYOCODE = 342").integer("NEBIKI_F"), kind);
  }
}

TEST(Products, followTheTaxRateOfTheirClass) {
  run("update ZEI_T set ZEIRITU = 0.12 where ZEI_T = 1");
  EXPECT_EQ(count("SYOHIN_T where DEI_F = 1 and ZEIRITU <> 0.12"), 0);
  EXPECT_EQ(count("SYOHIN_T where DEI_F = 3 and ZEIRITU <> 0"), 0);
}

TEST(Suppliers, areWrittenWhenTheirListIsClosedByItsButton) {
  const QList<Step> entered{
      press("追加"),
      type("仕入先名", "試験商会"),
      type("住所", "長野県"),
      type("電話番号", "0263"),
      press("閉じる"),
      reads("仕入先担当を入力してください"),
      press("OK"),
      keys("試験"),
      pickIn("閉め日", "31"),
      pickIn("期限", "5"),
      pickIn("支払日", "10"),
      press("閉じる"),
      reads("試験商会"),
  };
  operate(entered + QList<Step>{closeWindow(), press("OK")});
  EXPECT_FALSE(show<TSIIRE_MASTER_FRM>(nullptr));
  EXPECT_EQ(count("SIIRE_T where SIIRESAKI_NAME = '試験商会'"), 0);

  const QDate closed =
      row("select SAISIN_SIME_DAY from SIIRE_T where SIIRESAKICODE = 301").day("SAISIN_SIME_DAY");
  operate(
      entered + QList<Step>{
                    choose("試験商会"),
                    pickIn("閉め日", "20"),
                    press("閉じる"),
                    choose("ヤマセミ福祉用具卸"),
                    pickIn("閉め日", "5"),
                    pickIn("支払日", "15"),
                    check([] { run("update SIIRE_T set SIIRE_TEL = '0263-99' where SIIRESAKICODE = 301"); }),
                    press("閉じる"),
                    press("閉じる"),
                });
  EXPECT_TRUE(show<TSIIRE_MASTER_FRM>(nullptr));
  const Row added = row("select * from SIIRE_T where SIIRESAKI_NAME = '試験商会'");
  EXPECT_EQ(added.day("SAISIN_SIME_DAY"), QDate(2026, 4, 20));  // May is still open
  const Row changed = row("select * from SIIRE_T where SIIRESAKICODE = 301");
  EXPECT_EQ(changed.integer("SIHARAI_DAY"), 15);
  EXPECT_EQ(changed.text("SIIRE_TEL"), "0263-99");  // a colleague's change of another column
  EXPECT_EQ(changed.day("SAISIN_SIME_DAY"), closed);
  EXPECT_TRUE(allDone());
}

TEST(Accounts, thatReceivePaymentsStayAndADeletedOneStaysDeleted) {
  operate({
      mark("国保入金"),
      press("口座削除"),
      reads("レンタル国保分の入金口座になっている為削除できません"),
      press("OK"),
      mark("当座預金"),
      press("口座削除"),
      press("OK"),
      press("口座追加"),
      press("銀行検索"),
      keys("みずほ"),
      key(Qt::Key_Return),
      key(Qt::Key_Return),  // the first bank found
      key(Qt::Key_Return),
      keys("しぶやちゅう"),
      key(Qt::Key_Return),
      key(Qt::Key_Return),
      pickIn("種類", "普通預金"),
      type("口座名義", "ツバクロ"),
      press("閉じる"),
      reads("口座番号を入力してください"),
      press("OK"),
      keys("0000001"),
      press("閉じる"),
      reads("渋谷中央"),
      press("閉じる"),
  });
  show<Tfurikomi_KINYU_frm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(count("FURIKOMI_KINYU_T where KOUZA_SYURUI = '当座預金'"), 0);
  const Row added = row("select * from FURIKOMI_KINYU_T where KOUZABANGOU = '0000001'");
  EXPECT_EQ(added.text("GIKOU_CODE") + added.text("SITENCODE"), "0001162");
}

TEST(Company, keepsItsAccountWhenNoneIsChosen) {
  const QString before = row("select * from CAMPANY_INF").text("KOUZA_NO");
  operate({press("口座選択"), key(Qt::Key_Escape), type("会社名", "試験株式会社"), press("閉じる")});
  EXPECT_TRUE(show<TCAMPANY_INF_FRM>(nullptr));
  EXPECT_EQ(row("select * from CAMPANY_INF").text("KOUZA_NO"), before);
  operate({press("口座選択"), choose("当座預金"), reads("0001203"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<TCAMPANY_INF_FRM>(nullptr));
  EXPECT_EQ(row("select * from CAMPANY_INF").text("CAMPANY_NAME"), "試験株式会社");
  EXPECT_EQ(row("select * from CAMPANY_INF").text("KOUZA_NO"), before);
  EXPECT_TRUE(allDone());
}

TEST(Maintenance, everyButtonOfItsMenuOpensAnEditor) {
  const QList<std::pair<QString, QString>> buttons{
      {"社員マスタ登録", "社員マスタ"},
      {"会社情報登録", "会社基本情報"},
      {"保険者メンテ", "保険者登録"},
      {"振込金融機関", "振込先金融機関"},
      {"認定区分単位", "認定区分単位"},
      {"商品マスタメンテ", "商品マスター"},
      {"サービスコードメンテナンス", "サービスコードメンテ"},
      {"メーカーメンテナンス", "メーカーメンテナンス"},
      {"仕入先メンテナンス", "仕入先マスタ"},
      {"項目メンテナンス", "項目メンテナンス"},
      {"配送区分", "配送区分"},
      {"行動先メンテ", "日報行動先"},
      {"行動内容メンテ", "日報行動内容"},
      {"行動結果メンテ", "日報行動結果"},
      {"メール件名", "メール件名"},
      {"点検報告メンテ", "点検報告メンテ"},
      {"利用者備考項目", "利用者備考項目"},
  };
  QList<Step> steps{press("各種メンテナンス")};
  for (const auto &[button, title] : buttons) steps << press(button) << reads(title) << closeWindow();
  operate(steps + QList<Step>{closeWindow(), closeWindow()});
  show<TmenteNANSU_menu_frm>(nullptr);
  EXPECT_TRUE(allDone());
}
