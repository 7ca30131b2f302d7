// The walk through the whole house. ctest runs each stage in parts; `build/tests --gtest_filter='Walk.*'`
// walks alone, and tells every move when OPERATOR_LOG is set.
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>

#include "empty_lists.h"
#include "routes.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/whole_year.h"

TEST(Walk, fromTheSignIn) {
  const WholeYear year;
  Walker walker;
  walkFromTheSignIn(walker);
}

TEST(Walk, fromPicturesAndUnlinkedScreens) {
  Walker walker;
  walkFromThePictures(walker);
}

TEST(Walk, reachesEveryScreen) {
  const QStringList missed = screensNotReached();
  if (missed.isEmpty()) return;
  ADD_FAILURE() << "Never reached: " << missed.join(", ").toStdString()
                << "\nDeclare a PICTURE of each, or list it in tests/walk/unlinked.cpp if no button "
                   "leads to it.";
}

TEST(Walk, reachesEveryScreenWithRows) {
  for (const QString &fault : listsNeverFilled(notesOfTheWalk())) ADD_FAILURE() << fault.toStdString();
}

TEST(Program, startsUpToItsSignIn) {
  QFile settings(scratch("settings.ini"));
  ASSERT_TRUE(settings.open(QIODevice::WriteOnly));
  settings.write("[ZEMU]\ndatabase = " + copyOfFirm("program.fdb").toUtf8() + "\n");
  settings.close();
  const QDir built(QCoreApplication::applicationDirPath());
  QProcess program;
  program.setEnvironment(QProcess::systemEnvironment() << "LD_PRELOAD=./libonlooker.so");
  program.setWorkingDirectory(built.path());
  program.start(built.filePath("tsue"), {settings.fileName()});
  ASSERT_TRUE(program.waitForFinished(100'000));
  EXPECT_EQ(QString(program.readAllStandardOutput()), "ログイン\n")
      << program.readAllStandardError().constData();
  EXPECT_EQ(program.exitStatus(), QProcess::NormalExit);
  EXPECT_EQ(program.exitCode(), 0);
}
