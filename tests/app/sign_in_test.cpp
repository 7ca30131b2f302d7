#include <gtest/gtest.h>

#include "analytics/doors.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/password.h"
#include "app/start/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

TEST(SignIn, onlyTheRightPasswordOpensTheStartMenu) {
  run("update SYAIN set PASSWORD = null where SYAINCODE = 3");
  const QString first = connection->row("select SYAIN from SYAIN where SYAINCODE = 1").text("SYAIN"),
                second = connection->row("select SYAIN from SYAIN where SYAINCODE = 2").text("SYAIN"),
                third = connection->row("select SYAIN from SYAIN where SYAINCODE = 3").text("SYAIN");
  run("update SYAIN set PASSWORD = :HASH, KEIRI_KENGEN = 2 where SYAINCODE = 2",
      {{"HASH", hashed("桜さくら")}});
  run("delete from MAIL_MASTER");
  operate({
      openPicker("担当者"),
      closeWindow(),
      reads(first),  // a picker closed without a choice keeps who is shown
      openPicker("担当者"),
      choose(third),
      press("ログイン"),
      reads("パスワードが、登録されていません"),
      press("OK"),
      openPicker("担当者"),
      choose(second),
      key(Qt::Key_Backtab),
      key(Qt::Key_Return),
      cursorOn("パスワード入力"),
      type("パスワード入力", "桜"),
      key(Qt::Key_Return),
      reads("パスワードが違います"),
      press("OK"),
      check([] { EXPECT_EQ(dmdata.dmKAKU_SYAIN_CODE, 0); }),
      keys("桜さくら"),  // the cursor is back in the box
      key(Qt::Key_Return),
      reads("担当　" + second),
      tab("事務MENU"),
      press("会計処理"),
      reads("経理内容アクセス権限が、ありません。"),
      press("OK"),
      check([] {
        EXPECT_EQ(dmdata.dmKAKU_SYAIN_CODE, 2);
        EXPECT_EQ(dmdata.dmKEIRI_KENGEN, 2);
      }),
      key(Qt::Key_Escape),  // doesn't end the program
      press("閉じる"),
  });
  show<TTANTOU_SENTAKU_FRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(StartMenu, unreadMailComesFirst) {
  run("delete from MAIL_MASTER");
  run("insert into MAIL_MASTER (TAISXYOU_SYAIN_CODE, SYAIN_CODE, SYAIN, DOKU_F) values (1, 2, '佐藤 恵', 1)");
  dmdata.signIn("", 1, {});
  operate({reads("新着メール1件"), press("閉じる")});
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(StartMenu, aMissingRightClosesItsOwnDoorsAndNoOthers) {
  struct Guard {
    QString right, refusal, page;
    QList<std::pair<QString, QString>> buttons;  // and their doors
  };
  const QList<Guard> guards{
      {"EIGIXYOU_KENGEN", "営業マネージメントMENUのアクセス権限が、ありません。", "営業MENU",
          {{"営業マネージメント", "TEIGIXYOU_MANEMENUFRM"}}},
      {"KEIRI_KENGEN", "経理内容アクセス権限が、ありません。", "事務MENU",
          {{"用品・住宅改修事務", "TYOUHIN_MAIN"}, {"レンタル事務", "Trentaru_kmainfrm"},
              {"会計処理", "TKEIRI_KIXYOUTU_FRM"}, {"事務チェック", "TJIMU_TIEXTUKUFUM"},
              {"買掛処理", "TKAIGO_SIIREFRM"}}},
      {"MENTE_KENGEN", "メンテナンス権限が、ありません。", "事務MENU",
          {{"メンテナンス", "TmenteNANSU_menu_frm"}}},
      {"KANRI_KENGEN", "管理内容アクセス権限が、ありません。", "経営情報MENU",
          {{"管理マネージメントモニター", "TTOUGETU_ZENSYA_SIN_FRM"}, {"売上分析", "Turiage_BUNSEKIMAINFRM"},
              {"利益分析", "TRIEKI_BUNSEKIMAINFRM"}, {"承認処理", "TSONKIN_KENSAKU_FRM"}}},
  };
  const auto standsIn = [](const QString &door) {
    return check([=] { EXPECT_EQ(Door::innermost->name, door); });
  };
  run("delete from MAIL_MASTER");
  for (const Guard &missing : guards) {
    SCOPED_TRACE("without " + missing.right.toStdString());
    QList<Step> steps{type("パスワード入力", "tsue"), press("ログイン")};
    for (const Guard &g : guards) {
      const bool lacks = &g == &missing;
      run("update SYAIN set " + g.right + " = :HELD", {{"HELD", lacks ? Access::Denied : Access::Granted}});
      steps << tab(g.page);
      for (const auto &[caption, door] : g.buttons)
        steps << press(caption)
              << (lacks ? QList{reads(g.refusal), press("OK"), standsIn("TstartMENUFRM")}
                        : QList{standsIn(door), closeWindow()});
    }
    operate(steps << press("閉じる"));
    show<TTANTOU_SENTAKU_FRM>(nullptr);
    ASSERT_TRUE(allDone());
  }
}

TEST(Rights, areAskedForAgainFurtherIn) {
  dmdata.signIn("", dmdata.dmSYAINCODE = 1, {.sales = Access::Denied, .management = Access::Denied});
  operate({press("営業マネージメントモニター"), reads("アクセス権限が、ありません。"), press("OK"),
      closeWindow()});
  show<TEIGIXYOU_MANEMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_THROW(show<TKANRI_MAIN_FRM>(nullptr), Refused);
}

TEST(StartMenu, eachButtonActsOnWhatItsOwnBoxShows) {
  run("delete from MAIL_MASTER");
  const Rows users = connection->rows(
      "select first 2 distinct h.HON_CODE, h.NAME from HON_MASTER h"
      " join RENTARU_TYU r on r.HON_CODE = h.HON_CODE"
      " where r.HAJIME <= :TODAY and r.OWARI >= :TODAY");
  dmdata.signIn("", 1, {});
  operate({
      tab("お客様サポート"),
      within("現在の提供", openPicker("利用者")),
      choose(users[0].text("NAME")),
      within("過去の実績", openPicker("利用者")),
      choose(users[1].text("NAME")),
      within("現在の提供", press("確認")),
      check([&] { EXPECT_EQ(dmdata.dmHON_CODE, users[0].integer("HON_CODE")); }),
      closeWindow(),
      press("閉じる"),
  });
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(StartMenu, proposesTheApprovalPeriodWheneverItsTabShows) {
  run("delete from MAIL_MASTER");
  dmdata.signIn("", 1, {});
  operate({tab("経営情報MENU"), type("期間", "20200101"), tab("営業MENU"), tab("経営情報MENU"),
      press("承認検索"), check([] { EXPECT_EQ(dmdata.dmSENTAKU_DAY1, testDay.addDays(-10)); }), closeWindow(),
      press("閉じる")});
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}
