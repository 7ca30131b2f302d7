#include "pictures.h"

#include <QDir>
#include <QProcess>
#include <QTabWidget>
#include <cstdio>

#include "platform/print/preview.h"

namespace {
struct Kept {
  QString name;
  std::function<void()> prepare, open;
  QList<Step> steps;
};
QList<Kept> &all() {
  static QList<Kept> list;
  return list;
}

void save(QWidget *w, const QString &file) {
  QApplication::processEvents();
  w->grab().save(file + ".png");
}

void saveWithTabs(QWidget *w, const QString &file) {
  if (previewed) {  // the paper says more than the window around it
    for (int i = 0; i < previewed->size(); ++i)
      previewed->picture(i).save(file + (i ? "-" + QString::number(i + 1) : QString()) + ".png");
    return;
  }
  for (auto *t : w->findChildren<QTabWidget *>()) {
    if (!t->isVisible() || t->count() < 2) continue;
    for (int i = 0; i < t->count(); ++i) {
      t->setCurrentIndex(i);
      save(w, file + "-" + QString::number(i + 1));
    }
    return;
  }
  save(w, file);
}
}  // namespace

Picture::Picture(const char *name, std::function<void()> prepare, std::function<void()> open, QList<Step> steps) {
  all() << Kept{name, std::move(prepare), std::move(open), std::move(steps)};
}

static bool take(const Kept &p, const QString &folder) {
  p.prepare();
  bool saved = false;
  operate(p.steps + QList<Step>{check([&] {
    saveWithTabs(QApplication::activeModalWidget(), QDir(folder).filePath(p.name));
    saved = true;
    while (auto *w = QApplication::activeModalWidget()) w->hide();
  })});
  p.open();
  std::printf("%s %s\n", saved ? "saved" : "NOT SAVED", qPrintable(p.name));
  return saved;
}

// Each picture is taken by a process of its own, so that it starts from the sample firm as it was made.
int takePictures(const QString &folder, QStringList names) {
  QDir().mkpath(folder);
  if (names.isEmpty())
    for (const Kept &p : all()) names << p.name;
  bool whole = true;
  if (names.size() > 1) {
    for (const QString &name : names)
      whole &= !QProcess::execute(QCoreApplication::applicationFilePath(), {"--pictures", folder, name});
    return !whole;
  }
  for (const Kept &p : all())
    if (p.name == names[0]) return !take(p, folder);
  std::printf("no picture is declared for %s\n", qPrintable(names[0]));
  return 1;
}
