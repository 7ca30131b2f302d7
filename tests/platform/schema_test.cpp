#include "platform/database/schema.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

namespace {
struct Steps : testing::Test {
  QTemporaryDir folder;
  const QString definition = folder.filePath("definition");
  const Place place{folder.filePath("firm.fdb")};

  void write(const QString &name, const QByteArray &text) {
    QFile f(definition + '/' + name), noted(definition + "/checksums");
    QDir().mkpath(QFileInfo(f).path());
    ASSERT_TRUE(f.open(QIODevice::WriteOnly) && noted.open(QIODevice::Append));
    f.write(text);
    noted.write("0  " + name.toUtf8() + '\n');
  }
  void SetUp() override {
    write(
        "steps/001-tables.sql", "create table A (N int not null primary key, T varchar(20));  -- one; table");
    write("steps/002-rows.sql",
        "load 'rows.tsv' into A (N, T);\n"
        "set term ^ ;\ncreate trigger A1 for A before insert as begin new.T = new.T || ';'; end^\n"
        "set term ; ^\n");
    write("rows.tsv", "1\t一\n2\t\n");
    createDatabase(place, definition);
  }
  QString why() {
    try {
      updateDatabase(place, definition);
    } catch (const DatabaseError &e) { return e.what(); }
    return {};
  }
  qint64 count(const QString &rest) { return Connection(place).integer("select count(*) from " + rest); }
};

TEST_F(Steps, bringAnOlderDatabaseUpToDate) {
  EXPECT_EQ(count("A where T = '一' or T is null"), 2);
  write("steps/003-more.sql", "alter table A add M int;");
  write("steps/004-fill.sql", "update A set M = N + 1; insert into A values (3, '三', 4);");
  EXPECT_EQ(why(), "");
  EXPECT_EQ(count("A where M = N + 1"), 3);
  EXPECT_EQ(count("A where T = '三;'"), 1);
  EXPECT_EQ(Connection({place.database + ".before-5"}).integer("select count(*) from A"), 2);
  EXPECT_EQ(why(), "");
}

// LOWER is made after the view that stands on it, so their age doesn't tell their order.
TEST_F(Steps, bringANewColumnToTheViewsOnItsTable) {
  write("steps/003-views.sql",
      "create view LOWER_V as select N from A; create view UPPER_V as select * from LOWER_V;"
      "create view MIDDLE_V as select X.*, N * 2 as TWICE from A X where N > 1;"
      "alter view LOWER_V as select * from MIDDLE_V;"
      "create view OWN_NAMES (HALF) as select N * 5 from A; grant select on UPPER_V to PUBLIC;");
  write("steps/004-column.sql",
      "alter table A add M int default 7 not null;"
      "create view NEWEST as select M, TWICE from UPPER_V; alter table A add K int;");
  EXPECT_EQ(why(), "");
  EXPECT_EQ(count("NEWEST where M = 7 and TWICE = 4"), 1);
  EXPECT_EQ(count("UPPER_V where K is null"), 1);
  EXPECT_EQ(count("OWN_NAMES where HALF = 10"), 1);
  EXPECT_EQ(count("RDB$USER_PRIVILEGES where RDB$RELATION_NAME = 'UPPER_V' and RDB$USER = 'PUBLIC'"), 1);
}

TEST_F(Steps, leaveTheDatabaseAsItWasWhenOneFails) {
  write("steps/003-more.sql", "alter table A add M int;");
  write("steps/004-fill.sql", "update A set M = N; insert into A values (1, 'twice', 1);");
  EXPECT_TRUE(why().contains("途中の変更は残っていません"));
  EXPECT_EQ(count("A"), 2);
  EXPECT_EQ(count("RDB$RELATION_FIELDS where RDB$FIELD_NAME = 'M'"), 0);
  EXPECT_EQ(QDir(folder.path()).entryList({"firm*"}).size(), 1);
}

TEST_F(Steps, skipNoneThatComesLateOrUnderATakenNumber) {
  write("steps/004-later.sql", "insert into A values (4, null);");
  EXPECT_EQ(why(), "");
  write("steps/003-late.sql", "insert into A values (3, null);");
  EXPECT_EQ(why(), "");
  EXPECT_EQ(count("A"), 4);
  write("steps/004-twin.sql", "insert into A values (5, null);");
  EXPECT_TRUE(why().contains("同じ番号"));
}

TEST_F(Steps, finishAFirstStartThatWasBrokenOffAtOnce) {
  const Place empty{folder.filePath("empty.fdb")};
  Connection(empty, Opening::Safe, Making::Yes);
  EXPECT_FALSE(isUpToDate(empty, definition));
  updateDatabase(empty, definition);
  EXPECT_EQ(Connection(empty).integer("select count(*) from A"), 2);
}

// UPPER_V stands above LOWER_V, and is made after it all the same. A new database has the column that an
// older one is given.
TEST_F(Steps, endWithTheObjectsOfToday) {
  write("tables/a.sql", "create table A (N int not null primary key, T varchar(20), M int);");
  write("rows.sql", "insert into A values (1, '一', 2); insert into A values (2, null, 3);");
  write("steps/003-more.sql", "alter table A add M int;");
  write("objects/TWO_N.sql",
      "-- twice; N\ncreate or alter procedure TWO_N returns (D int) as\n"
      "begin for select N * 2 from UPPER_V into D do suspend; end\n");
  write("objects/HALF.sql",
      "create or alter function HALF (N int) returns int as\nbegin\n  return N / 2;\nend\n");
  write("objects/HALVES.sql", "create or alter view HALVES as select HALF(N) H from A;\n");
  write("objects/LOWER_V.sql", "create or alter view LOWER_V as select * from UPPER_V;\n");
  write("objects/UPPER_V.sql", "create or alter view UPPER_V as select N, M from A;\n");
  const Place fresh{folder.filePath("fresh.fdb")};
  createDatabase(fresh, definition);
  EXPECT_EQ(why(), "");
  for (const Place &each : {place, fresh}) {
    EXPECT_EQ(Connection(each).integer("select sum(D) from TWO_N"), 6);
    EXPECT_EQ(
        Connection(each).integer("select count(M) from LOWER_V"), each.database == place.database ? 0 : 2);
  }

  write("objects/HALF.sql", "");  // its second line in the list of changes
  for (const char *former : {"TWO_N", "HALF", "HALVES"})
    QFile::remove(definition + "/objects/" + former + ".sql");
  write("objects/UPPER_V.sql", "create or alter view UPPER_V as select N, M, N * 3 THRICE from A;\n");
  EXPECT_EQ(why(), "");
  EXPECT_EQ(count("LOWER_V where THRICE = 6"), 1);
  EXPECT_EQ(count("RDB$PROCEDURES where RDB$PROCEDURE_NAME = 'TWO_N'"), 0);
  EXPECT_EQ(count("RDB$FUNCTIONS where RDB$FUNCTION_NAME = 'HALF'"), 0);

  QFile::remove(definition + "/checksums");
  EXPECT_TRUE(why().contains("より新しいプログラム"));
}

TEST_F(Steps, refuseANewerDatabase) {
  QFile::remove(definition + "/steps/002-rows.sql");
  EXPECT_TRUE(why().contains("より新しいプログラム"));
}
}  // namespace

TEST_F(Steps, makeNoDatabaseInAServersTemporaryFolder) {
  for (const char *name : {"127.0.0.1/1:zemu", "127.0.0.1/1:data/zemu.fdb", "inet://127.0.0.1:1/zemu"}) try {
      createDatabase({name}, definition);
      ADD_FAILURE() << name;
    } catch (const DatabaseError &e) { EXPECT_TRUE(QString(e.what()).contains("省略せずに")) << name; }
}
