#include "pictures.h"

#include <QDir>
#include <QTabWidget>
#include <cstdio>

#include "app/dm_data.h"
#include "platform/print/preview.h"
#include "workplace.h"

namespace {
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

void Scene::set() const {
  beginAnew();
  const Row me = connection->row("select SYAIN, SYAINCODE from SYAIN where SYAINCODE = 1");
  dmdata.signIn(dmdata.dmSYAIN = me.text("SYAIN"), dmdata.dmSYAINCODE = me.integer("SYAINCODE"), {});
  prepare();
}

QList<Scene> &scenes() {
  static QList<Scene> all;
  return all;
}

Picture::Picture(
    const char *name, std::function<void()> prepare, std::function<void()> open, QList<Step> steps) {
  scenes() << Scene{name, std::move(prepare), std::move(open), std::move(steps)};
}

static bool take(const Scene &p, const QString &folder) {
  p.set();
  bool saved = false;
  operate(p.steps + QList<Step>{check([&] {
    saveWithTabs(QApplication::activeModalWidget(), QDir(folder).filePath(p.name));
    saved = true;
    while (auto *w = QApplication::activeModalWidget()) w->hide();
  })});
  QTimer leaving;  // a paper that goes to somebody asks whether to open it again
  QObject::connect(&leaving, &QTimer::timeout, [&] {
    auto *question = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
    for (QAbstractButton *b : saved &&question ? question->buttons() : QList<QAbstractButton *>())
      if (question->buttonRole(b) == QMessageBox::AcceptRole) return b->click();
  });
  leaving.start(50);
  p.open();
  std::printf("%s %s\n", saved ? "saved" : "NOT SAVED", qPrintable(p.name));
  return saved;
}

int takePictures(const QString &folder, QStringList names) {
  QDir().mkpath(folder);
  if (names.isEmpty())
    for (const Scene &p : scenes()) names << p.name;
  bool whole = true;
  for (const QString &name : names) {
    const auto found =
        std::find_if(scenes().begin(), scenes().end(), [&](const Scene &s) { return s.name == name; });
    if (found == scenes().end()) std::printf("no picture is declared for %s\n", qPrintable(name));
    whole &= found != scenes().end() && take(*found, folder);
  }
  return !whole;
}
