#include "platform/database/database.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QProcess>
#include <QScopedValueRollback>
#include <QTemporaryDir>
#include <QThread>
#include <future>
#include <thread>

#include "app/numbers.h"
#include "platform/database/batch.h"
#include "platform/database/receipt.h"
#include "platform/database/requests.h"
#include "platform/database/row_set.h"
#include "platform/database/server_clock.h"
#include "tests/operator/firm.h"
#include "tests/operator/stored.h"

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
  for (int i = 0; i < 5000; ++i)
    t.run("insert into DEN_MAIN (DEN_NO, NAME) values (:N, '途中')", {{"N", 900000 + i}});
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

namespace {
struct Batches : testing::Test {
  QTemporaryDir folder;
  Connection c{{folder.filePath("batch.fdb")}, Opening::Hasty, Making::Yes};
  Batch batch;

  void SetUp() override {
    Transaction t(c);
    t.define(
        "create table T (ID bigint not null primary key, N bigint, D numeric(18,4), S varchar(300), M blob "
        "sub_type text, WHEN_ date, AT_ time)");
    t.commit();
  }
};
}  // namespace

TEST(Receipts, tellWhetherTheirSaveWasStored) {
  const Receipt stored, undone, underWay;
  committed([&](Transaction &t) { stored.leave(t); });
  EXPECT_TRUE(stored.isStored());
  {
    Transaction t;
    undone.leave(t);
  }
  EXPECT_FALSE(undone.isStored());
  Connection other({scratch("test.fdb")}, Opening::Hasty);
  Transaction slow(other);
  underWay.leave(slow);
  auto server = std::async(std::launch::async, [&] {
    QThread::msleep(200);
    slow.commit();
  });
  EXPECT_TRUE(underWay.isStored());
  server.get();
  Transaction hanging(other);
  const Receipt mayBeUndone;
  mayBeUndone.leave(hanging);
  EXPECT_THROW(mayBeUndone.isStored(), DatabaseError);
}

TEST(ServerClock, tellsAnotherDayFromAnotherTimeZone) {
  const QByteArray usual = qgetenv("TZ");
  qputenv("TZ", "Asia/Tokyo");
  tzset();
  Clock::set({2026, 7, 1}, {8, 30});
  for (const auto &[server, differs] :
      std::initializer_list<std::pair<QDateTime, bool>>{{{{2026, 7, 1}, {8, 31}}, false},
          {{{2026, 7, 1}, {17, 0}}, false}, {{{2026, 6, 30}, {23, 29}}, false},  // universal time
          {{{2026, 6, 30}, {8, 30}}, true}, {{{2026, 7, 30}, {8, 30}}, true}})
    EXPECT_EQ(isAnotherDay(server), differs) << server.toString(Qt::ISODate).toStdString();
  Clock::set({2026, 7, 1}, {0, 0});
  EXPECT_FALSE(isAnotherDay({{2026, 6, 30}, {23, 59}}));
  usual.isEmpty() ? qunsetenv("TZ") : qputenv("TZ", usual);
  tzset();
}

TEST(Clashes, areToldApartFromFailures) {
  const Parameters supplier{{"CODE", connection->integer("select min(SIIRESAKICODE) from SIIRE_T")}};
  Connection other({scratch("test.fdb")}, Opening::Hasty);
  Transaction colleague(other), mine;
  colleague.run("delete from SIIRE_T where SIIRESAKICODE = :CODE", supplier);
  auto deleted = std::async(std::launch::async, [&] {
    QThread::msleep(200);
    colleague.commit();
  });
  EXPECT_EQ(mine.run("update SIIRE_T set SIIRE_TEL = '03' where SIIRESAKICODE = :CODE", supplier), 0);
}

TEST_F(Batches, storeEveryKindOfValueInOrderAndInFewRequests) {
  const auto valuesOf = [](qint64 i) -> QList<Value> {
    if (i % 7 == 0) return {i, {}, {}, {}, {}, {}, {}};
    return {i, -i * 1'000'000'000'000, Decimal(i) / 8, QString(i % 290, u'杖') + "':ID--",
        QString(i == 500 ? 20000 : 1, u'あ'), QDate(2026, 1, 1).addDays(i), QTime(9, i % 60)};
  };
  QList<qint64> numbers, found;
  for (qint64 i = 1; i <= 1000; ++i) {
    const QList<Value> v = valuesOf(i);
    batch.add("insert into T values (:ID, :N, :D, :S, :M, :DAY, :TIME) returning ID",
        {{"N", v[1]}, {"ID", -i}, {"D", v[2]}, {"S", v[3]}, {"M", v[4]}, {"DAY", v[5]}, {"TIME", v[6]}},
        [&](qint64 id) { numbers << -id; });
    batch.add("update T set ID = -ID where ID = -:ID and :TODAY is not null -- :NOT_ONE",
        {{"ID", i % 10 ? i : 0}}, [&](qint64 rows) { found << rows; });
  }
  int requests = 0;
  const QScopedValueRollback counting(Request::answered, {[&](const QString &, double) { ++requests; }});
  Transaction t(c);
  batch.run(t);
  EXPECT_LE(requests, 20);
  const Rows stored = t.rows("select * from T order by abs(ID)");
  ASSERT_EQ(stored.size(), 1000);
  for (qint64 i = 1; i <= 1000; ++i) {
    QList<Value> expected = valuesOf(i);
    if (i % 10 == 0) expected[0] = -i;
    ASSERT_TRUE(stored[i - 1].values == expected) << i;
    ASSERT_EQ(std::pair(numbers[i - 1], found[i - 1]), std::pair(i, qint64(i % 10 != 0)));
  }
}

TEST_F(Batches, takeMoreKindsOfStatementThanOneRequestHolds) {
  for (int i = 1; i <= 300; ++i) batch.add(QString("insert into T (ID) select count(*) + %1 from T").arg(i));
  Transaction t(c);
  batch.run(t);
  EXPECT_EQ(t.integer("select max(ID) from T"), 599);
}

// The request is asked again once the colleague has committed, long as he takes; its first steps must not
// count twice.
TEST_F(Batches, waitForAColleagueAndRunOnce) {
  Transaction first(c);
  for (int id = 1; id <= 5; ++id) first.run("insert into T (ID, N) values (:ID, 0)", {{"ID", id}});
  first.commit();
  Connection other({folder.filePath("batch.fdb")});
  Transaction theirs(other), mine(c);
  theirs.run("update T set N = 100 where ID = 5");
  std::jthread colleague([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(5200));
    theirs.commit();
  });
  for (int id = 1; id <= 5; ++id) batch.add("update T set N = N + 1 where ID = :ID", {{"ID", id}});
  batch.run(mine);
  EXPECT_EQ(mine.integer("select sum(N) from T"), 105);
}
