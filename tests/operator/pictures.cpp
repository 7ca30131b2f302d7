#include "pictures.h"

#include <QDir>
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

int takePictures(const QString &folder, const QStringList &names) {
  QDir().mkpath(folder);
  QStringList unknown = names;
  for (const Kept &p : all()) {
    if (!names.isEmpty() && !names.contains(p.name)) continue;
    unknown.removeAll(p.name);
    p.prepare();
    bool saved = false;
    operate(p.steps + QList<Step>{check([&] {
      saveWithTabs(QApplication::activeModalWidget(), QDir(folder).filePath(p.name));
      saved = true;
      while (auto *w = QApplication::activeModalWidget()) w->hide();
    })});
    p.open();
    std::printf("%s %s\n", saved ? "saved" : "NOT SAVED", qPrintable(p.name));
  }
  for (const QString &name : unknown) std::printf("no picture is declared for %s\n", qPrintable(name));
  return !unknown.isEmpty();
}
