#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/doors.h"
#include "app/password.h"
#include "tests/operator/operator.h"

static void run(const QString &sql, const Parameters &given = {}) {
  Transaction t;
  t.run(sql, given);
  t.commit();
}

TEST(SignIn, onlyTheRightPasswordOpensTheStartMenu) {
  run("update SYAIN set PASSWORD = null where SYAINCODE = 3");
  const QString first = connection->row("select SYAIN from SYAIN where SYAINCODE = 1").text("SYAIN"),
                second = connection->row("select SYAIN from SYAIN where SYAINCODE = 2").text("SYAIN"),
                third = connection->row("select SYAIN from SYAIN where SYAINCODE = 3").text("SYAIN");
  run("update SYAIN set PASSWORD = :HASH, KEIRI_KENGEN = 2 where SYAINCODE = 2", {{"HASH", hashed("桜さくら")}});
  run("delete from MAIL_MASTER");
  operate({
      press("▼"),
      closeWindow(),
      reads(first),  // a picker closed without a choice keeps who is shown
      press("▼"),
      choose(third),
      press("ログイン"),
      reads("パスワードが、登録されていません"),
      press("OK"),
      press("▼"),
      choose(second),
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
  operate({reads("未読メールが、1件あります"), press("OK"), reads("新着メール1件"), press("閉じる")});
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}
