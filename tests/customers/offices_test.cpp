#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "platform/print/preview.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
class Offices : public testing::Test {
protected:
  void SetUp() override {
    runAll({
        "insert into SYAIN (SYAINCODE, SYAINCODE2, SYAIN, TAISYA_F) values (901, 901, '試験 一郎', 1)",
        "insert into SISETU_T (SYSETU_CODE, SYSSETU_NME, FRIGANA, JIGYOSHANO, RANK, JUUSHO, TEL, SYAIN,"
        " SYAINCODE, SAKUJIXYO_F) values (90001, '試験みどり支援', 'シケンミドリ', '1379000001', 'A',"
        " '東京都', '03-0000-0001', '試験 一郎', 901, 1)",
        "insert into SISETU_T (SYSETU_CODE, SYSSETU_NME, FRIGANA, SAKUJIXYO_F)"
        " values (90002, '試験みどり旧館', 'シケンミドリ', 2)",
        "insert into KEAMANETABLE (KEAMANECODE, KEAMANENAME, KEAFURIGANA,"
        " KMANERANK, SYSETU_CODE, SYSETUNAME, SYAIN, SYAINCODE, TAISYA_F, NENGA)"
        " values (90011, '試験 花子', 'シケン ハナコ', 'A', 90001, '試験みどり支援', '試験 一郎', 901, 1, 1)",
        "insert into HON_MASTER (HON_CODE, NAME, FURIGANA, SYISETU_CODE, KEA_KODE)"
        " values (90021, '試験 太郎', 'シケン タロウ', 90001, 90011)",
    });
    dmdata.signIn("試験 一郎", 901, {});
  }
};

Row office(qint64 code) {
  return connection->row("select * from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", code}});
}
}  // namespace

TEST_F(Offices, isRegisteredWithItsCareManagerAndFoundAgain) {
  operate({
      press("新規登録"),
      type("事業者No", "1379000009"),
      type("事業所名", "試験ひまわり支援"),
      type("電話", "03-0000-0009"),
      type("振り仮名", "シケンヒマワリ"),
      type("郵便番号", "1540002"),
      press("検索"),
      reads("東京都世田谷区下馬"),
      pickIn("ﾗﾝｸ", "B"),
      press("登録"),
      reads("担当が、入力されていません"),
      press("OK"),
      openPicker("担当者"),
      choose("試験 一郎"),
      press("ケアマネ新規登録"),
      type("氏名", "試験 次郎"),
      type("振り仮名", "シケン ジロウ"),
      pickIn("ﾗﾝｸ", "C"),
      press("登録"),
      reads("試験 次郎"),
      press("登録"),
      type("振り仮名", "しけんひまわり"),
      key(Qt::Key_Return),
      choose("試験ひまわり支援"),
      tab("ケアマネ・利用者"),
      reads("試験 次郎"),
      press("終了"),
      press("閉じる"),
  });
  show<TSISETU_CARDMAINFRM>(nullptr);
  ASSERT_TRUE(allDone());
  const Row made = connection->row("select * from SISETU_T where JIGYOSHANO = '1379000009'");
  EXPECT_EQ(made.text("SYAIN") + made.text("RANK"), "試験 一郎B");
  EXPECT_EQ(made.integer("KEANINZU"), 1);
  const Row manager = connection->row("select * from KEAMANETABLE where KEAMANENAME = '試験 次郎'");
  EXPECT_EQ(manager.integer("SYSETU_CODE"), made.integer("SYSETU_CODE"));
  EXPECT_EQ(manager.text("SHISETUTEL"), "03-0000-0009");
}

TEST_F(Offices, namesReachTheirUsersAndAnAbandonedOneLeavesNobodyBehind) {
  const QString names = "select SISETU_NAME, KEA_NAME from HON_MASTER where HON_CODE = 90021";
  operate({type("コード", "90001"), key(Qt::Key_Return), press("事業者カード検索・変更"),
      type("事業所名", "試験あおい支援"), press("終了"), reads("試験あおい支援"), closeWindow()});
  show<TSISETU_CARDMAINFRM>(nullptr);
  operate({type("ケアコード", "90011"), key(Qt::Key_Return), press("ケアマネカード検索・変更"),
      type("氏名", "新姓 花子"), press("閉じる"), reads("新姓 花子"), closeWindow()});
  show<Tkeamane_menuFRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(listed(names), "試験あおい支援,新姓 花子");

  operate({type("事業所名", "取りやめ"), type("電話", "03"), press("ケアマネ新規登録"),
      type("氏名", "置去 三郎"), type("振り仮名", "オキザリ"), pickIn("ﾗﾝｸ", "C"), openPicker("担当"),
      choose("試験 一郎"), press("登録"), reads("置去 三郎"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Tsysetusinkifrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select count(*) from KEAMANETABLE where KEAMANENAME = '置去 三郎'"), "0");
}

TEST_F(Offices, anotherOfficeHasOtherCareManagers) {
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = 90021");
  Screen s(nullptr, "カード");
  careManagerBox(s, card, "KEA_NAME", "KEA_KODE", "SYISETU_CODE");
  card.set("SYISETU_CODE", 90001);
  EXPECT_EQ(card.integer("KEA_KODE"), 90011);
  card.set("SYISETU_CODE", 90002);
  EXPECT_EQ(card.integer("KEA_KODE"), 0);
}

TEST_F(Offices, cardsLeaveTheChangesOfOthersAlone) {
  const auto colleague = [](const QString &columns) {
    return check([=] {
      runAll({"update SISETU_T set NYURIXYOLU_DAY = :TODAY, " + columns + " where SYSETU_CODE = 90001"});
    });
  };
  dmdata.dmSYSETU_CODE = 90001;
  operate({type("電話", "03-1111-1111"), colleague("FAX = '03-2222-2222'"), press("終了")});
  EXPECT_TRUE(show<Tsysetuhenfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(office(90001).text("TEL") + office(90001).text("FAX"), "03-1111-111103-2222-2222");

  operate({type("電話", "03-3333-3333"), colleague("TEL = '03-4444-4444'"), press("終了"),
      reads("エラーが、発生しました"), press("OK"), reads("03-3333-3333"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Tsysetuhenfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(office(90001).text("TEL"), "03-4444-4444");
}

TEST_F(Offices, careManagersAreCalledOnTheNewTelephoneUnlessTheyHaveTheirOwn) {
  runAll({
      "update KEAMANETABLE set SHISETUTEL = '03-0000-0001' where KEAMANECODE = 90011",
      "insert into KEAMANETABLE (KEAMANECODE, SYSETU_CODE, SHISETUTEL) values (90012, 90001, '03-0000-0002')",
  });
  dmdata.dmSYSETU_CODE = 90001;
  operate({type("電話", "03-1111-1111"), press("終了")});
  EXPECT_TRUE(show<Tsysetuhenfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select SHISETUTEL from KEAMANETABLE where SYSETU_CODE = 90001 order by KEAMANECODE"),
      "03-1111-1111;03-0000-0002");
}

TEST_F(Offices, aCareManagersUsersComeAlongToHerNewOffice) {
  runAll({"update SISETU_T set SAKUJIXYO_F = 1 where SYSETU_CODE = 90002"});
  dmdata.dmKEAMANECODE = 90011;
  operate({openPicker("事業者名"), choose("試験みどり旧館"), press("閉じる"), reads("利用者1名の事業者も"),
      press("OK")});
  show<Tkeahenkoufrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(userCard(90021).integer("SYISETU_CODE"), 90002);
}

TEST_F(Offices, thatAreDeletedEmployNobody) {
  dmdata.dmKEAMANECODE = 90011;
  operate({openPicker("事業者名"), check([] {
             EXPECT_EQ(QApplication::activeModalWidget()->findChild<QTableView *>()->model()->rowCount(),
                 connection->integer("select count(*) from SISETU_YUKOU"));
           }),
      closeWindow(), closeWindow()});
  show<Tkeahenkoufrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST_F(Offices, andCareManagersStayWhileUsersNeedThem) {
  dmdata.dmSYSETU_CODE = 90001;
  dmdata.dmKEAMANECODE = 90011;
  operate({press("カード削除"), reads("利用者が、登録されています"), press("OK"), closeWindow()});
  show<Tsysetuhenfrm>(nullptr);
  operate({press("退社"), reads("先に担当してる利用者"), press("OK"), closeWindow()});
  show<Tkeahenkoufrm>(nullptr);
  EXPECT_TRUE(allDone());

  runAll({"update HON_MASTER set SAKUJIXYO_F = 2, KEA_KODE = null where HON_CODE = 90021"});
  operate({press("カード削除"), reads("事業者カードを削除します。"), press("OK")});
  show<Tsysetuhenfrm>(nullptr);
  operate({press("退社"), press("閉じる")});
  show<Tkeahenkoufrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(office(90001).integer("SAKUJIXYO_F"), 2);
  EXPECT_EQ(connection->integer("select TAISYA_F from KEAMANETABLE where KEAMANENAME = '退社'"), 2);
}

TEST_F(Offices, arePickedByReading) {
  operate({type("振り仮名検索", "しけん　みどり"), press("検索"), closeWindow()});
  EXPECT_FALSE(show<TJIGIXYOUKENFRM>(nullptr));

  operate({type("振り仮名検索", "ｼｹﾝﾐ"), press("検索"), key(Qt::Key_Return)});
  EXPECT_TRUE(show<TJIGIXYOUKENFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmSYSETU_CODE, 90001) << "the deleted one is not offered";
  EXPECT_EQ(dmdata.dmSYSSETU_NME, "試験みどり支援");

  operate(
      {openPicker("事業者"), choose("試験みどり旧館"), reads("0件"), press("全表示"), choose("試験 花子")});
  EXPECT_TRUE(show<Tkeaitiranfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmKEAMANENAME, "試験 花子");
}

TEST_F(Offices, careManagersAreSentGreetingCards) {
  const auto says = [](const QString &text) {
    return check([=] { EXPECT_TRUE(previewed && previewed->says(text)); });
  };
  operate({openPicker("担当"), choose("試験 一郎"), press("年賀"), press("全表示"), reads("宛名印刷　1件"),
      press("宛名印刷"), press("葉書"), press("OK"), says("試験 花子様"), closeWindow(), press("ラベル"),
      press("OK"), says("試験 花子様"), closeWindow(), press("封書"), press("OK"), says("試験 花子様"),
      closeWindow(), closeWindow(), press("印刷"), says("試験みどり支援"), closeWindow(), press("終了")});
  show<Tkeaitiranzenfrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(connection->integer("select count(*) from ADRESINSATUWORK"), 1)
      << "only those who were listed are marked";
}

TEST_F(Offices, thatAreAbandonedAreNotHandedOnByTheirNewCareManager) {
  operate({type("事業所名", "試験あおば支援"), type("電話", "03-0000-0002"), openPicker("担当者"),
      choose("試験 一郎"), press("ケアマネ新規登録"), type("氏名", "試験 次郎"),
      type("振り仮名", "シケン ジロウ"), pickIn("ﾗﾝｸ", "C"), press("登録"), reads("試験 次郎"), closeWindow(),
      press("OK")});
  EXPECT_FALSE(show<Tsysetusinkifrm>(nullptr));
  EXPECT_TRUE(allDone());
}
