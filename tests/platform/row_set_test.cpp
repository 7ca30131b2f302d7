#include "platform/database/row_set.h"

#include <gtest/gtest.h>

namespace {
// A supplier that two workstations have open.
struct SavedRows : testing::Test {
  RowSet mine{"SIIRE_T"}, theirs{"SIIRE_T"};

  void SetUp() override {
    Transaction t;
    t.run("delete from SIIRE_T");
    t.run("insert into SIIRE_T (SIIRESAKICODE, SIIRESAKI_NAME, SIIRE_TEL) values (1, '山田商店', '03')");
    t.commit();
    for (RowSet *r : {&mine, &theirs}) r->load("select * from SIIRE_T order by SIIRESAKICODE");
  }
  static void save(RowSet &rows) {
    Transaction t;
    rows.apply(t);
    t.commit();
  }
  static QString stored(const QString &column) {
    return connection->row("select " + column + " from SIIRE_T where SIIRESAKICODE = 1").text(column);
  }
};

TEST_F(SavedRows, aColleaguesChangeOfAnotherColumnSurvives) {
  theirs.set(0, "SIIRE_TEL", "06");
  mine.set(0, "SIIRESAKI_NAME", "山田");
  save(theirs);
  save(mine);
  EXPECT_EQ(stored("SIIRESAKI_NAME") + stored("SIIRE_TEL"), "山田06");
}

TEST_F(SavedRows, aRowThatAColleagueHasDeletedIsSimplyDeleted) {
  theirs.remove(0);
  save(theirs);
  mine.remove(0);
  mine.set(mine.add(), "SIIRESAKICODE", 2);
  save(mine);
  EXPECT_EQ(connection->integer("select sum(SIIRESAKICODE) from SIIRE_T"), 2);
}

TEST(Checks, sleepWhileStoredValuesAreLoadedAndAllRunBeforeASave) {
  Record r({{"DAYS", Kind::Integer}, {"UNITS", Kind::Integer}});
  for (const char *column : {"UNITS", "DAYS"})
    r.check(column, [](const Row &, const Value &v) { refuseAny({{v == Value(0), "0です"}}); });
  const auto refusedAt = [&] {
    try {
      r.checkAll();
    } catch (const Refused &e) { return e.column; }
    return QString();
  };
  r.unchecked([&] {
    r.set("DAYS", 0);
    r.set("UNITS", 0);
  });
  EXPECT_THROW(r.set("DAYS", 0), Refused);
  EXPECT_TRUE(refusedAt() == "UNITS");
  r.set("UNITS", 1);
  EXPECT_TRUE(refusedAt() == "DAYS");
  r.set("DAYS", 1);
  EXPECT_TRUE(refusedAt().isEmpty());
}

TEST_F(SavedRows, aColleaguesChangeOfTheSameColumnEndsTheSave) {
  theirs.set(0, "SIIRESAKI_NAME", "鈴木");
  mine.set(0, "SIIRESAKI_NAME", "山田");
  mine.set(mine.add(), "SIIRESAKICODE", 2);
  save(theirs);
  EXPECT_THROW(save(mine), DatabaseError);
  EXPECT_EQ(stored("SIIRESAKI_NAME"), "鈴木");
  EXPECT_EQ(connection->integer("select count(*) from SIIRE_T"), 1);
}

TEST_F(SavedRows, aFailedSaveCanBeRepeated) {
  const int added = mine.add();
  mine.set(added, "SIIRESAKICODE", 2);
  mine.set(0, "SIIRE_TEL", "06");
  {
    Transaction t;
    mine.apply(t);  // and then something else goes wrong
  }
  EXPECT_TRUE(mine.changed());
  save(mine);
  EXPECT_FALSE(mine.changed());
  EXPECT_EQ(stored("SIIRE_TEL"), "06");
  EXPECT_EQ(connection->integer("select count(*) from SIIRE_T"), 2);
  mine.remove(added);
  save(mine);
  EXPECT_EQ(connection->integer("select count(*) from SIIRE_T"), 1);
}

TEST_F(SavedRows, hiddenRowsComeBackInTheOrderThatTheRowsWereSortedIn) {
  for (const char *name : {"鈴木", "佐藤"}) mine.set(mine.add(), "SIIRESAKI_NAME", name);
  const auto names = [&] {
    QStringList all;
    for (const Row &r : mine.all()) all << r.text("SIIRESAKI_NAME");
    return all.join(" ");
  };
  const auto only = [&](const QString &name) {
    mine.filter([=](const Row &r) { return r.text("SIIRESAKI_NAME").contains(name); });
  };
  only("佐藤");
  only("");
  EXPECT_EQ(names(), "山田商店 鈴木 佐藤");
  only("鈴木");
  mine.order("SIIRESAKI_NAME");
  EXPECT_EQ(names(), "鈴木");
  only("");
  EXPECT_EQ(names(), "佐藤 山田商店 鈴木");
}

TEST_F(SavedRows, aMemoIsATextLikeAnyOther) {
  Record voucher("DEN_MAIN");
  voucher.start();
  voucher.set("DEN_NO", 987654);
  for (const QString &memo : {QString("電話のこと"), QString(20000, QChar(u'長')), QString()}) {
    voucher.set("TOXTUKI_MEMO", memo);
    save(voucher);
    EXPECT_EQ(connection->row("select TOXTUKI_MEMO from DEN_MAIN where DEN_NO = 987654").text("TOXTUKI_MEMO"),
        memo);
  }
}
}  // namespace

TEST(EmptyBoxes, areThoseThatNobodyHasAnswered) {
  for (const Value &empty : {Value(), Value(""), Value(" 　"), Value(qint64(0)), Value(Decimal(0))})
    EXPECT_TRUE(isEmpty(empty)) << display(empty).toStdString();
  for (const Value &filled : {Value("0"), Value(qint64(-1)), Value(Decimal(1) / 4), Value(QTime(0, 0))})
    EXPECT_FALSE(isEmpty(filled)) << display(filled).toStdString();

  Record user({{"OFFICE", Kind::Integer}, {"NAME"}});
  const auto refused = [&](bool insured) {
    try {
      refuseAny({needs(user, "OFFICE", "事業者", insured).at("OFFICE_NAME"), needs(user, "NAME", "氏名")});
    } catch (const Refused &e) { return QString(e.what()) + " " + e.column; }
    return QString();
  };
  EXPECT_EQ(refused(true), "事業者 OFFICE_NAME");
  EXPECT_EQ(refused(false), "氏名 NAME");

  RowSet users;
  users.compute("WORDS", Kind::Text, [](const Row &r) { return r.text("MISFIT"); });
  users.take(rowsOf({{"MISFIT"}}, {{Value()}, {Value("認定切")}}));
  EXPECT_FALSE(users[0].has("WORDS"));
  EXPECT_TRUE(users[1].has("WORDS"));
}

TEST(TypedTexts, numbersAreKeptInHalfWidth) {
  const QList<std::pair<QString, QString>> cases{{"０２６３ー００－１００１", "0263-00-1001"},
      {"１２３４５", "12345"}, {"２丁目１４－５", "２丁目１４－５"}, {"コーポ１０１", "コーポ１０１"},
      {"ー", "ー"}};
  for (const auto &[typed, kept] : cases) EXPECT_EQ(display(parse(typed, Kind::Text)), kept);
}
TEST(TypedTexts, aNumberIsTakenAsItWasMeantOrNotAtAll) {
  const QList<std::pair<QString, QString>> numbers{{"1,500", "1500"}, {"１２，０００", "12000"},
      {"-1,234,567", "-1234567"}, {"1,5", ""}, {"15,00", ""}, {"²", ""}, {"1 5", ""}};
  for (const auto &[typed, taken] : numbers) try {
      EXPECT_EQ(display(parse(typed, Kind::Integer)), taken);
    } catch (const Unfit &) { EXPECT_EQ(taken, "") << typed.toStdString(); }
  EXPECT_EQ(display(parse("1,234.5", Kind::Decimal)), "1234.5");
}
