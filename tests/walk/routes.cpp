#include "routes.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>

#include "app/start/doors.h"
#include "tests/operator/firm.h"
#include "tests/operator/pictures.h"

namespace {
const QString part = qEnvironmentVariable("WALK_PART");  // "2/4"

bool mine(int number) {
  return part.isEmpty() || number % part.section('/', 1).toInt() + 1 == part.section('/', 0, 0).toInt();
}

// What the stages hand on: the names of the doors that were
// entered, and the screens that are walked to their end.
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
}  // namespace

// The operator leads the way, and hands over.
static void walkOn(Walker &walker, const Scene &scene) {
  const auto open = [&](const std::function<void()> &begin) {
    scene.set();
    if (scene.steps.isEmpty()) {
      begin();
      return scene.open();
    }
    SCOPED_TRACE("the picture " + scene.name.toStdString());
    operate(scene.steps + QList<Step>{check([&] {
      operate({});
      begin();
    })});
    scene.open();
    allDone();
  };
  while (walker.from(scene.name, open)) continue;
}

// Each button of the start menu finds the firm as it was
// made: what one area's buttons write doesn't bar another's.
void walkFromTheSignIn(Walker &walker) {
  const auto usual = std::exchange(walker.takes, [](const QString &door, int move) {
    if (door != "TstartMENUFRM") return true;
    if (mine(move)) freshFirm();
    return mine(move);
  });
  walkOn(walker, {"sign-in", [] {}, [] { show<TTANTOU_SENTAKU_FRM>(nullptr); },
                     {type("パスワード入力", "tsue"), press("ログイン")}});
  walker.takes = usual;
  writeNotes("house", walker);
}

void walkFromThePictures(Walker &walker) {
  readNotes({"house-*"});
  walker.walked = notes;
  for (int i = 0; i < scenes().size(); ++i)
    if (mine(i)) walkOn(walker, scenes()[i]);
  writeNotes("pictures", walker);
}

const QSet<QString> &notesOfTheWalk() {
  readNotes({"house-*", "pictures-*"});
  return notes;
}

QStringList screensNotReached() {
  const QSet<QString> &noted = notesOfTheWalk();
  QStringList missed;
  for (const Door *d = Door::first; d; d = d->next)
    if (!noted.contains(d->name)) missed << d->name;
  return missed;
}
