#include <gtest/gtest.h>

#include <QtWidgets>

#include "app/open_database.h"
#include "app/password.h"
#include "app/settings.h"
#include "tests/operator/operator.h"

namespace {
struct Start : testing::Test {
  QTemporaryDir folder;
  Connection *const before = connection;
  const QString file = folder.filePath("settings.ini"), database = folder.filePath("データ/zemu.fdb");

  void SetUp() override { write(file, "[ZEMU]\ndatabase = " + database.toUtf8() + "\n"); }
  void TearDown() override { connection = before; }

  static constexpr auto others = QFile::ReadGroup | QFile::ReadOther;

  static void write(const QString &path, const QByteArray &text) {
    QDir().mkpath(QFileInfo(path).path());
    QFile f(path);
    ASSERT_TRUE(f.open(QIODevice::WriteOnly));
    f.write(text);
  }
  void refuses(const QString &reason) {
    operate({reads(reason), press("OK")});
    EXPECT_FALSE(openDatabase(file));
    EXPECT_TRUE(allDone());
  }
};

TEST_F(Start, aMissingDatabaseIsMadeOnlyWhenThePersonWantsIt) {
  operate({reads("新しく作りますか"), press("閉じる")});
  EXPECT_FALSE(openDatabase(file));
  EXPECT_TRUE(allDone());
  EXPECT_FALSE(QFile::exists(database));
}

TEST_F(Start, aNewDatabaseAsksForTheFirstPassword) {
  QDir().mkpath(QFileInfo(database).path());
  ASSERT_TRUE(QFile::copy(QCoreApplication::applicationDirPath() + "/sample.fdb", database));
  {
    Connection fresh({database});
    Transaction t(fresh);
    t.run("update SYAIN set PASSWORD = null");
    t.commit();
  }
  operate({type("パスワード", "さくら12"), type("もう一度", "さくら1"), press("登録"), reads("一致しません"),
      press("OK"), type("もう一度", "さくら12"), press("登録")});
  const auto opened = openDatabase(file);
  EXPECT_TRUE(allDone());
  ASSERT_TRUE(opened);
  EXPECT_FALSE(QFile::permissions(database) & others);
  const QString kept = connection->row("select PASSWORD from SYAIN where SYAINCODE = 1").text("PASSWORD");
  EXPECT_TRUE(matches("さくら12", kept));
  EXPECT_FALSE(matches("さくら1", kept));
}

TEST_F(Start, saysWhatToDoAndLeavesTheFileAlone) {
  write(database, "not a database, but somebody's");
  refuses("控えから戻してください");
  write(file, "[ZEMU]\ndatabase = nobody.invalid:zemu\n");
  refuses("サーバーに接続できません");
  write(file, "");
  refuses("データベースの場所（database）がありません");
  write(file, "\x89PNG\r\n\x1a");
  refuses("1行目が正しくありません");
  QFile kept(file);
  ASSERT_TRUE(kept.open(QIODevice::ReadOnly));
  EXPECT_EQ(kept.readAll(), "\x89PNG\r\n\x1a");
}

TEST_F(Start, settingsAreMadeAndReadByTheirOwnerAlone) {
  const QString fresh = folder.filePath("new/settings.ini");
  const Settings made = readSettings(fresh);
  EXPECT_FALSE(QFile::permissions(fresh) & others);
  EXPECT_EQ(readSettings(fresh).excelFolder, made.excelFolder);
  write(file, "[ZEMU]\ndatabase = C:\\db\\zemu.fdb\npassword = a = b # c\n[folders]\nexcel = D:\\lists\n");
  const Settings typed = readSettings(file);
  EXPECT_EQ(typed.database.database, R"(C:\db\zemu.fdb)");
  EXPECT_EQ(typed.database.password, "a = b # c");
  EXPECT_FALSE(typed.database.onServer());
  EXPECT_EQ(typed.excelFolder + "a.xlsx", R"(D:\lists/a.xlsx)");
  EXPECT_FALSE(QFile::permissions(file) & others);
}
}  // namespace
