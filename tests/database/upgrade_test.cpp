// A firm that has worked with an older program goes on with this one.
#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "app/open_database.h"

TEST(AnOlderFirm, keepsItsStaysAndItsTypedDays) {
  const QTemporaryDir folder;
  const QDir all(databaseSteps()), older(folder.filePath("database"));
  older.mkpath("reference");
  for (const QString &step : all.entryList({"0*.sql"}))
    if (step < "033") QFile::copy(all.filePath(step), older.filePath(step));
  for (const QString &rows : QDir(all.filePath("reference")).entryList(QDir::Files))
    EXPECT_TRUE(QFile(older.filePath("reference/" + rows)).open(QIODevice::WriteOnly));  // banks and the like
  const Place place{folder.filePath("firm.fdb")};
  createDatabase(place, older.path());
  {
    Connection c(place);
    Transaction t(c);
    const QString rented =
        "insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY, RENTARU_KAISIDAY) values ";
    const QString cards =
        "insert into HON_MASTER (HON_CODE, STOP_F, RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY) values ";
    const QString days = "insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU) values ";
    for (const QString &sql : {QString("update SERVICEDAY set M_DAY = '2026-06-01'"),
             cards + "(11, 2, '2026-06-06', '2026-06-11')", cards + "(12, 1, '2026-05-20', null)",
             cards + "(13, 0, '2025-05-20', null)", rented + "(11, 1, 2, '2026-03-01', '2026-03-01')",
             rented + "(12, 1, 2, '2026-03-01', '2026-03-01')",
             rented + "(12, 1, 2, '2026-06-05', '2026-06-05')", days + "(11, '2026-06-01', 20)",
             days + "(12, '2026-06-01', 26)"})
      t.run(sql);
    t.commit();
  }
  updateDatabase(place, all.path());
  Connection c(place);
  QStringList told;
  for (const Row &r : c.rows("select K.HON_CODE, KYUSI_DAY, SAIKAI_DAY, TE_NISUU from HON_KYUSI K"
                             " join HON_RENTARU_DAY D on D.HON_CODE = K.HON_CODE order by 1"))
    told << QString("%1 %2 %3 %4")
                .arg(r.integer("HON_CODE"))
                .arg(r.day("KYUSI_DAY").toString("MM/dd"), r.day("SAIKAI_DAY").toString("MM/dd"))
                .arg(r.integer("TE_NISUU"));
  EXPECT_EQ(told.join(", "), "11 06/06 06/11 -4, 12 05/20  0");
}
