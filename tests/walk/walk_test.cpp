// The walk through the whole house. ctest runs each stage in parts; `build/tests --gtest_filter='Walk.*'` walks alone,
// and tells every move when OPERATOR_LOG is set.
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>

#include "app/start/doors.h"
#include "empty_lists.h"
#include "tests/operator/firm.h"
#include "tests/operator/pictures.h"
#include "tests/operator/whole_year.h"
#include "walker.h"

namespace {
const QString part = qEnvironmentVariable("WALK_PART");  // "2/4"

bool mine(int number) {
  return part.isEmpty() || number % part.section('/', 1).toInt() + 1 == part.section('/', 0, 0).toInt();
}

// What the stages hand on: the names of the doors that were entered, and the screens that are walked to their end.
QSet<QString> notes;

QDir noteFolder() { return QCoreApplication::applicationDirPath() + "/walk"; }

void readNotes(const QStringList &stages) {
  if (part.isEmpty()) return;
  for (const QFileInfo &found : noteFolder().entryInfoList(stages, QDir::Files)) {
    QFile f(found.filePath());
    ASSERT_TRUE(f.open(QIODevice::ReadOnly));
    for (const QString &line : QString(f.readAll()).split('\n')) notes << line;
  }
}

void writeNotes(const QString &stage, const Walker &walker) {
  notes += walker.walked;
  for (const Door *d = Door::first; d; d = d->next)
    if (d->entered) notes << d->name;
  if (part.isEmpty()) return;
  noteFolder().mkpath(".");
  QFile f(noteFolder().filePath(stage + "-" + part.section('/', 0, 0)));
  ASSERT_TRUE(f.open(QIODevice::WriteOnly));
  f.write(notes.values().join('\n').toUtf8());
}

// The operator leads the way, and hands over.
void walkOn(Walker &walker, const Scene &scene) {
  const auto open = [&](const std::function<void()> &begin) {
    scene.set();
    if (scene.steps.isEmpty()) return begin(), scene.open();
    SCOPED_TRACE("the picture " + scene.name.toStdString());
    operate(scene.steps + QList<Step>{check([&] { operate({}), begin(); })});
    scene.open();
    allDone();
  };
  while (walker.from(scene.name, open)) continue;
}
}  // namespace

// Each button of the start menu finds the firm as it was made: what one area's buttons write doesn't bar another's.
TEST(Walk, fromTheSignIn) {
  const WholeYear year;
  Walker walker;
  walker.takes = [](const QString &door, int move) {
    if (door != "TstartMENUFRM") return true;
    if (mine(move)) freshFirm();
    return mine(move);
  };
  walkOn(walker, {"sign-in", [] {}, [] { show<TTANTOU_SENTAKU_FRM>(nullptr); },
                     {type("パスワード入力", "tsue"), press("ログイン")}});
  writeNotes("house", walker);
}

TEST(Walk, fromPicturesAndUnlinkedScreens) {
  readNotes({"house-*"});
  Walker walker;
  walker.walked = notes;
  for (int i = 0; i < scenes().size(); ++i)
    if (mine(i)) walkOn(walker, scenes()[i]);
  writeNotes("pictures", walker);
}

TEST(Walk, reachesEveryScreen) {
  readNotes({"house-*", "pictures-*"});
  QStringList missed;
  for (const Door *d = Door::first; d; d = d->next)
    if (!notes.contains(d->name)) missed << d->name;
  if (missed.isEmpty()) return;
  ADD_FAILURE() << "Never reached: " << missed.join(", ").toStdString()
                << "\nDeclare a PICTURE of each, or list it in tests/walk/unlinked.cpp if no button "
                   "leads to it.";
}

TEST(Walk, reachesEveryScreenWithRows) {
  readNotes({"house-*", "pictures-*"});
  for (const QString &fault : listsNeverFilled(notes)) ADD_FAILURE() << fault.toStdString();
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
  EXPECT_EQ(QString(program.readAllStandardOutput()), "ログイン\n") << program.readAllStandardError().constData();
  EXPECT_EQ(program.exitStatus(), QProcess::NormalExit);
  EXPECT_EQ(program.exitCode(), 0);
}
