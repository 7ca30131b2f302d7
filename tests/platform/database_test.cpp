#include "platform/database/database.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>
#include <thread>

#include "app/numbers.h"

TEST(Numbers, areNeverDrawnTwice) {
  QTemporaryDir folder;
  const Place shared{folder.filePath("shared.fdb")};
  ASSERT_TRUE(QFile::copy(QCoreApplication::applicationDirPath() + "/sample.fdb", shared.database));
  constexpr int stations = 4, each = 200;
  for (const auto number : {newNumber, newMasterCode}) {
    QList<qint64> drawn(stations * each);
    std::vector<std::thread> all;
    for (int s = 0; s < stations; ++s)
      all.emplace_back([&, mine = drawn.data() + s * each] {
        Connection c(shared, Opening::Hasty);
        for (int i = 0; i < each; ++i) {
          Transaction t(c);
          mine[i] = number(t);
          if (i % 10 || number == newMasterCode) t.commit();  // a voucher's that was rolled back is gone, too
        }
      });
    for (auto &t : all) t.join();
    EXPECT_EQ(QSet<qint64>(drawn.begin(), drawn.end()).size(), drawn.size());
  }
}

// The process that Killing starts and kills: it saves a voucher, and never gets to the end.
TEST(Killing, DISABLED_victim) {
  Connection c({qEnvironmentVariable("VICTIM")});
  Transaction t(c);
  t.run("update CAMPANY_INF set CAMPANY_NAME = '途中'");
  for (int i = 0; i < 5000; ++i) t.run("insert into DEN_MAIN (DEN_NO, NAME) values (:N, '途中')", {{"N", 900000 + i}});
  puts("saving");
  fflush(stdout);
  std::this_thread::sleep_for(std::chrono::minutes(1));
}

TEST(Killing, inTheMiddleOfASaveLeavesTheDatabaseAsItWas) {
  QTemporaryDir folder;
  const QString file = folder.filePath("firm.fdb");
  ASSERT_TRUE(QFile::copy(QCoreApplication::applicationDirPath() + "/sample.fdb", file));
  const auto state = [&] {
    Connection c({file});
    return c.integer("select count(*) from DEN_MAIN") * 10 +
           c.integer("select count(*) from CAMPANY_INF where CAMPANY_NAME = '途中'");
  };
  const qint64 before = state();
  qputenv("VICTIM", file.toUtf8());
  QProcess victim;
  victim.start(QCoreApplication::applicationFilePath(),
      {"--gtest_also_run_disabled_tests", "--gtest_filter=Killing.DISABLED_victim"});
  while (!victim.readAllStandardOutput().contains("saving")) ASSERT_TRUE(victim.waitForReadyRead(30000));
  EXPECT_THROW(Connection({file}), DatabaseError);  // one program holds the file
  victim.kill();
  victim.waitForFinished();
  EXPECT_EQ(state(), before);
}
