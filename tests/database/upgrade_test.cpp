// A firm that has worked with an older program goes on with this one.
#include <gtest/gtest.h>

#include <QDirIterator>
#include <QTemporaryDir>

#include "app/open_database.h"
#include "platform/database/row_set.h"
#include "rental/lines/decision.h"
#include "rental/lines/exchanged.h"

namespace {
void leaveOutReferenceData(const QDir &definition) {
  definition.mkpath("reference");
  for (const QString &rows : QDir(databaseDefinition() + "/reference").entryList(QDir::Files))
    EXPECT_TRUE(QFile(definition.filePath("reference/" + rows)).open(QIODevice::WriteOnly));
}

// One with these rows that has seen all steps before this one, brought up to date
struct OlderFirm {
  const QTemporaryDir folder;
  const Place place{folder.filePath("firm.fdb")};
  std::unique_ptr<Connection> now;

  OlderFirm(const QString &before, const QStringList &rows) {
    const QDir all(databaseDefinition()), older(folder.filePath("database"));
    older.mkpath("steps");
    for (const QString &step : QDir(all.filePath("steps")).entryList({"*.sql"}))
      if (step < before) QFile::copy(all.filePath("steps/" + step), older.filePath("steps/" + step));
    leaveOutReferenceData(older);
    createDatabase(place, older.path());
    {
      Connection c(place);
      Transaction t(c);
      for (const QString &sql : rows) t.run(sql);
      t.commit();
    }
    updateDatabase(place, all.path());
    now = std::make_unique<Connection>(place);
  }
};
}  // namespace

TEST(AnOlderFirm, keepsItsStaysAndItsTypedDays) {
  const QString rented =
      "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY) values ";
  const QString cards =
      "insert into HON_MASTER (HON_CODE, STOP_F, RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY) values ";
  const QString days = "insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU) values ";
  const OlderFirm firm("033",
      {"update SERVICEDAY set M_DAY = '2026-06-01'", cards + "(11, 2, '2026-06-06', '2026-06-11')",
          cards + "(12, 1, '2026-05-20', null)", cards + "(13, 0, '2025-05-20', null)",
          "insert into HON_MASTER (HON_CODE, REN_F, STOP_F, RENTARU_END_DAY) values (14, 1, 0, '2026-06-20')",
          "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY, END_F,"
          " RENTARU_SYURIXYOU_DAY, STOP_F, NYUIN_DAY)"
          " values (14, 1, 2, '2026-03-01', '2026-03-01', 1, '2026-06-20', 1, '2026-06-10')",
          days + "(14, '2026-06-01', 10)",  // one more than his lines tell
          rented + "(11, 1, 2, '2026-03-01', '2026-03-01')",
          rented + "(12, 1, 2, '2026-03-01', '2026-03-01')",
          rented + "(12, 1, 2, '2026-06-05', '2026-06-05')", days + "(11, '2026-06-01', 20)",
          days + "(12, '2026-06-01', 26)"});
  QStringList told;
  for (const Row &r : firm.now->rows("select K.HON_CODE, KYUSI_DAY, SAIKAI_DAY, TE_NISUU from HON_KYUSI K"
                                     " join HON_RENTARU_DAY D on D.HON_CODE = K.HON_CODE order by 1"))
    told << QString("%1 %2 %3 %4")
                .arg(r.integer("HON_CODE"))
                .arg(r.day("KYUSI_DAY").toString("MM/dd"), r.day("SAIKAI_DAY").toString("MM/dd"))
                .arg(r.integer("TE_NISUU"));
  EXPECT_EQ(told.join(", "), "11 06/06 06/11 -4, 12 05/20  0, 14 06/10  1");
}

// June is confirmed, and he has been away since the 10th. Should he have been back in June, July is charged.
TEST(AnOlderFirm, chargesAgainWhoWasAwayForNothing) {
  const OlderFirm firm(
      "034", {"update SERVICEDAY set M_DAY = '2026-06-30', ZEN_KAKU_F = 2, SIME_F = 1",
                 "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, STOP_F, NYUIN_DAY,"
                 " RENTARU_KIKAN_F, M_KINGAKU) values (11, 1, 2, '2026-03-01', 1, '2026-06-10', 3, 0)",
                 "insert into SERVICE_TEIKYOU (HON_CODE, SUBNO_ID, RENTARU_KIKAN_F, M_KINGAKU)"
                 " select HON_CODE, NO_ID, 1, 6000 from DEN_SUB",
                 "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, STOP_F, NYUIN_DAY,"
                 " RENTARU_KIKAN_F) values (12, 1, 2, '2026-06-02', 1, '2026-06-10', 3)"});
  EXPECT_EQ(
      firm.now->integer("select M_KINGAKU from DEN_SUB where RENTARU_KIKAN_F = 1 and HON_CODE = 11"), 6000);
  EXPECT_EQ(firm.now->integer("select count(*) from DEN_SUB where RENTARU_KIKAN_F = 1 and HON_CODE = 12"), 1)
      << "June was his first month";
}

// In the middle of June everybody goes on as he was charged. What is taken back now leaves what was agreed
// apart from it.
TEST(AnOlderFirm, isChargedAsBeforeForWhatWasAgreed) {
  const QString rented =
      "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY, "
      "RENTARU_KIKAN_F,"
      " STOP_F, NYUIN_DAY, END_F, RENTARU_SYURIXYOU_DAY) values (%1, 1, 2, '2026-03-01', '2026-03-01', %2)";
  const OlderFirm firm("088",
      {"update SERVICEDAY set M_DAY = '2026-06-01'",
          "insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY) values (11, '2026-06-12', null)",
          "insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY) values (12, '2026-03-12', '2026-03-20')",
          "insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY) values (14, '2026-05-12', null)",
          "insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, RENTARU_KIKAN_F) values (11, '2026-06-01', 2)",
          "insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, RENTARU_KIKAN_F) values (12, '2026-03-01', 2)",
          rented.arg(11).arg("2, 1, '2026-06-12', 0, null"),
          rented.arg(12).arg("2, 2, '2026-03-12', 0, null"),
          rented.arg(13).arg("2, 0, null, 1, '2026-06-10'"),
          rented.arg(14).arg("3, 1, '2026-05-12', 0, null")});
  Transaction t(*firm.now);
  QStringList told;
  for (const Row &line : t.rows("select * from DEN_SUB order by HON_CODE")) {
    const Stays stays = staysOf(t, line.integer("HON_CODE"));
    Row without = line;
    without.set("SYURIXYOU_KIKAN_F", {});
    told << QString("%1 %2")
                .arg(agreedPeriod(line, stays, {2026, 6}))
                .arg(agreedPeriod(without, {}, {2026, 6}));
  }
  EXPECT_EQ(told, QStringList({"2 1", "2 2", "2 1", "1 1"})) << "the last is free only while he is away";
}

// What came on the 10th is free until June is over, as the former goods alone are charged.
TEST(AnOlderFirm, chargesOnceForWhatWasExchanged) {
  const QString rented =
      "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY, SERVISE_CODE,"
      " M_TANKA, RENTARU_KIKAN_F, KOBETU_KIKAN_F, END_F, RENTARU_SYURIXYOU_DAY) values (11, 1, 2, %1, %1, "
      "'A', 6000, %2)";
  const OlderFirm firm("109", {rented.arg("'2026-03-01'", "1, 1, 1, '2026-06-12'"),
                                  rented.arg("'2026-06-10'", "3, -23, null, null")});
  const Rows lines = firm.now->rows("select * from DEN_SUB order by NO_ID");
  EXPECT_FALSE(isFreeForOthers(lines[0], lines, {}, {2026, 6}));
  EXPECT_TRUE(isFreeForOthers(lines[1], lines, {}, {2026, 6}));
  EXPECT_EQ(agreedPeriod(lines[1], {}, {2026, 6}), Period::Half) << "should the former go on";
}

// A record that runs has no pickup, and refused to be corrected with one.
TEST(AnOlderFirm, forgetsInItsRecordsWhatIsFetchedLater) {
  const QString told = "insert into SERVICE_TEIKYOU (HON_CODE, HIKIAGE_DAY, END_F) values ";
  const OlderFirm firm("111", {told + "(11, '2026-07-03', null)", told + "(12, '2026-06-28', 1)"});
  EXPECT_EQ(firm.now->integer("select sum(HON_CODE) from SERVICE_TEIKYOU where HIKIAGE_DAY is not null"), 12);
}

// June is confirmed. What only records tell of a stay is kept, and July is charged as before.
TEST(AnOlderFirm, knowsTheStaysOfItsRecordsAndChargesNobodyOtherwise) {
  const QString
      known = "insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY) values ",
      told =
          "insert into SERVICE_MASTER (HON_CODE, MUKOU_F, SAI_GEN_F, NEN, TUKI, RENTARU_KIYUSI_DAY,"
          " RENTARU_SAIKAI_DAY) values ",
      rented =
          "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY)"
          " select distinct HON_CODE, 1, 2, date '2026-01-10', date '2026-01-10' from SERVICE_MASTER";
  const OlderFirm firm(
      "104", {"update SERVICEDAY set M_DAY = '2026-06-30', ZEN_KAKU_F = 2, SIME_F = 1",
                 told + "(11, 1, 1, 2026, 6, '2026-06-05', '2026-06-20')",
                 told + "(12, 1, null, 2026, 4, '2026-03-10', null)",
                 told + "(12, 1, null, 2026, 5, '2026-03-10', null)",
                 told + "(12, 2, null, 2026, 5, '2026-05-02', null)",
                 told + "(13, 1, null, 2026, 6, '2026-06-10', null)", known + "(13, '2026-06-08', null)",
                 told + "(14, 1, 1, 2026, 3, '2026-02-10', '2026-03-08')",
                 known + "(14, '2026-02-10', '2026-05-04')",
                 told + "(15, 1, 1, 2026, 6, '2026-05-29', '2026-06-20')", known + "(15, '2026-05-29', null)",
                 rented});
  Transaction t(*firm.now);
  QStringList stays, charged;
  for (const Row &line : t.rows("select * from DEN_SUB order by HON_CODE")) {
    QString his;
    for (const Stay &s : staysOf(t, line.integer("HON_CODE")))
      his += s.left.toString(" M/d-") + s.back.toString("M/d") + (s.isSupposed ? "?" : "");
    stays << his.trimmed();
    if (!isAwayAll(line, staysOf(t, line.integer("HON_CODE")), {2026, 7}))
      charged << display(line["HON_CODE"]);
  }
  EXPECT_EQ(stays.join(", "), "6/5-6/20, 3/10-3/31?, 6/8-, 2/10-3/8 3/31-5/4, 5/29-");
  EXPECT_EQ(charged.join(' '), "11 12 14") << "as before";
}

// A return is settled once its claim was corrected to nothing, and a past request asks for what it asked for.
TEST(AnOlderFirm, keepsWhatIsOver) {
  const QString
      returned =
          "insert into SINSA_ZOUGEN_NAIYOU (HON_CODE, NEN, TUKI, HENREI_F, H_F, KAKUNIN_F, NYUKIN_F)"
          " values ",
      claimed = "insert into SEIKYU_DATA (HON_CODE, NEN, TUKI, KOKUKOUHI_ZAN) values ",
      billed =
          "insert into RIYOU_SEIKYUWORK (HON_CODE, M_NEN, M_TUKI, FIRST_DAY, SIHARAI_F,"
          " SEIKYU_GOUKEI, ZAN_GAKU) values ";
  const OlderFirm firm(
      "038", {returned + "(11, 2026, 3, 1, 1, 10, 1)", claimed + "(11, 2026, 3, 0)",
                 returned + "(12, 2026, 3, 1, 1, 2, 1)", claimed + "(12, 2026, 3, 9000)",
                 billed + "(11, 2026, 4, '2026-03-01', 2, 3000, 2500)",
                 billed + "(11, 2026, 6, '2026-05-01', 2, 3000, 3000)",
                 "insert into RIYOU_SEIKYU_TEISEI (HON_CODE, FIRST_DAY) values (11, '2026-03-01')"});
  EXPECT_EQ(firm.now->integer("select sum(HON_CODE) from SINSA_MIKETU"), 12);
  EXPECT_EQ(firm.now->integer("select HIKIOTOSI_GAKU from RIYOU_SEIKYUWORK where M_TUKI = 4"), 2500);
  EXPECT_EQ(firm.now->integer("select count(HIKIOTOSI_GAKU) from RIYOU_SEIKYUWORK"), 1);
  EXPECT_EQ(firm.now->integer("select TEISEI_NO from RIYOU_SEIKYU_TEISEI where HON_CODE = 11"), 1)
      << "its bill's first correction";
}

TEST(AnOlderFirm, findsTheDaysOfItsTripsOnItsOpenVouchers) {
  const QString vouchers =
      "insert into DEN_MAIN (DEN_NO, KENMEI_F, KANRIXYOU_F, MITUMORI_F, NOUHIN_DAY, KOUJI_DAY1) values ";
  const QString lines = "insert into DEN_SUB (DEN_NO, KENMEI_F, MITUMORI_F, NOUHIN_DAY, HIKIAGE_DAY) values ";
  const QString trip =
      "insert into HAISOU_YOTEI (DEN_NO, SUB_NO, C_F, HAISOU_DAY, YOTEI_DAY)"
      " select DEN_NO, NO_ID, 1, HIKIAGE_DAY - 7, HIKIAGE_DAY - 7 from DEN_SUB";
  const OlderFirm firm("037",
      {vouchers + "(1, 1, 1, 12, '2026-06-23', null)", vouchers + "(2, 3, 1, 12, '2026-06-30', '2026-06-20')",
          vouchers + "(3, 1, 2, 2, '2026-06-23', null)", lines + "(1, 1, 12, '2026-06-23', '2026-06-26')",
          lines + "(1, 1, 12, '2026-06-23', '2026-06-30')", lines + "(2, 3, 12, '2026-06-30', '2026-06-25')",
          lines + "(3, 1, 2, '2026-06-23', '2026-06-26')", trip});
  QStringList told;
  for (const Row &r : firm.now->rows("select V.DEN_NO, V.NOUHIN_DAY, V.KOUJI_DAY1, S.NOUHIN_DAY LINE, "
                                     "Y.HAISOU_DAY, Y.HIKIAGE_DAY from DEN_MAIN V"
                                     " join DEN_SUB S on S.DEN_NO = V.DEN_NO join HAISOU_YOTEI Y on Y.SUB_NO "
                                     "= S.NO_ID order by 1, S.NO_ID")) {
    QStringList days;
    for (const char *day : {"NOUHIN_DAY", "KOUJI_DAY1", "LINE", "HAISOU_DAY", "HIKIAGE_DAY"})
      days << (r.has(day) ? QString::number(r.day(day).day()) : "-");
    told << days.join(' ');
  }
  EXPECT_EQ(told, QStringList({"19 - 19 19 -", "19 - 23 23 -", "30 18 30 18 -", "23 - 23 19 26"}));
}

TEST(AnOlderFirm, claimsPreventionInvoicesWhatIsLeftOfWorksAndOpensMayForItsSuppliers) {
  const QString
      cards = "insert into HON_MASTER (HON_CODE, HIYOU_F, NINTEI_F, YOBOU_F) values ",
      rented = "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, SERVISE_CODE) values ",
      works = "insert into DEN_MAIN (DEN_NO, KENMEI_F, AKA_KURO_F, NYUKIN_F) values ",
      suppliers = "insert into SIIRE_T (SIIRESAKICODE, SIME_DAY, SAISIN_SIME_DAY) values ";
  const OlderFirm firm("066",
      {"update SERVICEDAY set SIMEDAY = '2026-05-31'", cards + "(11, 1, '12', 1)", cards + "(12, 1, '23', 1)",
          cards + "(13, 3, '12', 1)", rented + "(11, 1, 2, '2026-03-01', '171003')",
          rented + "(12, 1, 2, '2026-03-01', '171003')", rented + "(13, 1, 2, '2026-03-01', '171003')",
          works + "(1, 3, 2, 1)", works + "(2, 3, 2, 2)", works + "(3, 3, 3, 1)",
          "update KAIGAKE_DAY set HON_SIME_NEN = 2026, HON_SIME_TUKI = 5",
          "insert into KAIGAKE_SIIRE_MASTER (SIIRE_CODE, SIME_F) values (3, 2)",
          suppliers + "(1, 20, '2026-05-20')", suppliers + "(2, 31, '2026-05-31')",
          suppliers + "(3, 20, '2026-05-20')"});
  QStringList told;
  for (const Row &r : firm.now->rows("select H.YOBOU_F, S.SERVISE_CODE from HON_MASTER H"
                                     " join DEN_SUB S on S.HON_CODE = H.HON_CODE order by H.HON_CODE"))
    told << QString::number(r.integer("YOBOU_F")) + ' ' + r.text("SERVISE_CODE").trimmed();
  EXPECT_EQ(told, QStringList({"2 671003", "1 171003", "1 171003"}));
  EXPECT_EQ(firm.now->integer("select sum(DEN_NO) from DEN_MAIN where NOUHIN_INF = 1"), 1);
  QStringList closed;
  for (const Row &r : firm.now->rows("select SAISIN_SIME_DAY from SIIRE_T order by SIIRESAKICODE"))
    closed << display(r["SAISIN_SIME_DAY"]);
  EXPECT_EQ(closed, QStringList({"2026/04/20", "2026/04/30", "2026/05/20"})) << "May is still open";
}

namespace {
QString asText(const Row &r) {
  QStringList told;
  for (const Value &v : r.values) told << display(v).trimmed();
  return told.join(' ');
}

// What a database consists of, whatever the server calls its nameless parts. Where a computed column stands
// matters to nobody; of the others some are copied by their places.
QStringList everythingIn(const Place &place) {
  Connection c(place);
  QStringList all;
  for (const char *part :
      {"select RDB$RELATION_NAME A, F.RDB$FIELD_NAME B, iif(RDB$COMPUTED_SOURCE is null, (select count(*) "
       "from"
       "   RDB$RELATION_FIELDS X join RDB$FIELDS Y on Y.RDB$FIELD_NAME = X.RDB$FIELD_SOURCE where"
       "   X.RDB$RELATION_NAME = F.RDB$RELATION_NAME and X.RDB$FIELD_POSITION < F.RDB$FIELD_POSITION and"
       "   Y.RDB$COMPUTED_SOURCE is null), -1) C, RDB$FIELD_TYPE D, RDB$FIELD_LENGTH E, RDB$FIELD_SCALE F,"
       " coalesce(F.RDB$DEFAULT_SOURCE, '') || coalesce(RDB$COMPUTED_SOURCE, '') G, F.RDB$NULL_FLAG H"
       " from RDB$RELATION_FIELDS F join RDB$FIELDS D on D.RDB$FIELD_NAME = F.RDB$FIELD_SOURCE"
       " where RDB$RELATION_NAME not starting 'RDB$' and RDB$RELATION_NAME not starting 'MON$'"
       "   and RDB$RELATION_NAME not starting 'SEC$'",
          "select RDB$RELATION_NAME A, iif(RDB$INDEX_NAME starting 'RDB$', '', RDB$INDEX_NAME) B, "
          "RDB$UNIQUE_FLAG C,"
          " RDB$INDEX_TYPE D, cast(RDB$EXPRESSION_SOURCE as varchar(400)) E, (select "
          "list(trim(RDB$FIELD_NAME)) from"
          "   (select * from RDB$INDEX_SEGMENTS S where S.RDB$INDEX_NAME = I.RDB$INDEX_NAME order by"
          "   RDB$FIELD_POSITION)) F from RDB$INDICES I where RDB$SYSTEM_FLAG = 0",
          "select RDB$TRIGGER_NAME A, RDB$RELATION_NAME B, RDB$TRIGGER_SEQUENCE C, RDB$TRIGGER_TYPE D,"
          " RDB$TRIGGER_SOURCE E from RDB$TRIGGERS where RDB$SYSTEM_FLAG = 0",
          "select RDB$PROCEDURE_NAME A, RDB$PROCEDURE_SOURCE B from RDB$PROCEDURES where RDB$SYSTEM_FLAG = 0",
          "select RDB$FUNCTION_NAME A, RDB$FUNCTION_SOURCE B from RDB$FUNCTIONS where RDB$SYSTEM_FLAG = 0",
          "select RDB$RELATION_NAME A, RDB$VIEW_SOURCE B, RDB$RELATION_TYPE C from RDB$RELATIONS"
          " where RDB$SYSTEM_FLAG = 0",
          "select RDB$GENERATOR_NAME A, RDB$INITIAL_VALUE B, RDB$GENERATOR_INCREMENT C from RDB$GENERATORS"
          " where RDB$SYSTEM_FLAG = 0"})
    for (const Row &r : c.rows(part)) all << asText(r);
  for (const Row &table :
      c.rows("select trim(RDB$RELATION_NAME) NAME from RDB$RELATIONS where RDB$SYSTEM_FLAG = 0"
             " and RDB$VIEW_BLR is null and RDB$RELATION_NAME <> 'SCHEMA_STEP'"))
    for (const Row &r : c.rows("select * from \"" + table.text("NAME") + '"'))
      all << table.text("NAME") + ' ' + asText(r);
  all.sort();
  return all;
}
}  // namespace

TEST(AnOlderFirm, endsWithTheDatabaseThatANewOneStartsWith) {
  const OlderFirm older("045", {});
  const QTemporaryDir folder;
  const QDir all(databaseDefinition()), today(folder.filePath("database"));
  for (QDirIterator i(all.path(), QDir::Files, QDirIterator::Subdirectories); i.hasNext();) {
    const QString name = all.relativeFilePath(i.next());
    today.mkpath(QFileInfo(name).path());
    if (!name.startsWith("reference")) QFile::copy(all.filePath(name), today.filePath(name));
  }
  leaveOutReferenceData(today);
  createDatabase({folder.filePath("new.fdb")}, today.path());
  QStringList grown = everythingIn(older.place), fresh = everythingIn({folder.filePath("new.fdb")});
  for (const QString &both : QStringList(grown))
    if (fresh.removeOne(both)) grown.removeOne(both);
  EXPECT_EQ(grown.join('\n').toStdString(), fresh.join('\n').toStdString())
      << "a step's new column stands last in its table, in database/tables too";
}
