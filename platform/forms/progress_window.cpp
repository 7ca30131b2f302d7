#include "progress_window.h"

#include <QApplication>
#include <QLabel>
#include <QProgressBar>
#include <QThread>
#include <QVBoxLayout>
#include <QWindow>

#include "../meanwhile.h"

namespace {
constexpr int felt = 400;
QElapsedTimer withoutWindow;  // how long the person has waited without one
bool drawing = false;

// A screen that is still being made has no place yet: the window stands over the one that is seen.
QWidget *seen(QWidget *w) {
  while (w && !w->isVisible() && w->parentWidget()) w = w->parentWidget();
  return w;
}
}  // namespace

ProgressWindow::ProgressWindow(QWidget *owner, const QString &text)
    : QWidget(seen(owner),
          Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowDoesNotAcceptFocus),
      progress([this](int done, int of) { advance(done, of); }),
      bar(new QProgressBar(this)),
      waits(whoeverWaits, [this](int done, int of) {
        if (of && !toldSteps) {
          bar->setMaximum(of);
          bar->setValue(done);
        }
        if (drawn.hasExpired(40)) draw();
      }) {
  setObjectName("TPROGRESFRM");
  setWindowTitle("処理中");
  setAttribute(Qt::WA_ShowWithoutActivating);
  bar->setMinimumWidth(fontMetrics().horizontalAdvance('0') * 44);
  bar->setMaximum(0);
  auto *layout = new QVBoxLayout(this);
  layout->addWidget(new QLabel(text, this));
  layout->addWidget(bar);
  QApplication::setOverrideCursor(Qt::WaitCursor);
  show();
  // The first step may be the longest: the window is on the screen before it begins.
  for (int waited = 0; !windowHandle()->isExposed() && waited < 40; ++waited) {
    QThread::msleep(5);
    draw();
  }
  draw();
}

ProgressWindow::~ProgressWindow() {
  draw();  // what was typed during the last step is not for the screen that comes next
  QApplication::restoreOverrideCursor();
  withoutWindow.start();
}

bool ProgressWindow::isDrawing() { return drawing; }

void ProgressWindow::advance(int done, int of) {
  toldSteps = true;
  bar->setMaximum(100);
  if (done * 100LL / qMax(1, of) == bar->value() && !drawn.hasExpired(100)) return;
  bar->setValue(int(done * 100LL / qMax(1, of)));
  draw();
}

// Only for this moment: a message that the run ends in can be answered.
void ProgressWindow::draw() {
  const QScopedValueRollback<Watcher> once(whoeverWaits, {});
  const QScopedValueRollback now(drawing, true);
  qApp->installEventFilter(this);
  QCoreApplication::processEvents();
  qApp->removeEventFilter(this);
  drawn.start();
}

bool ProgressWindow::eventFilter(QObject *o, QEvent *e) {
  if (o->inherits("QAnimationDriver")) return false;  // it moves the bar
  if (e->type() == QEvent::Close) e->ignore();
  return e->isInputEvent() || e->type() == QEvent::InputMethod || e->type() == QEvent::Shortcut ||
         e->type() == QEvent::Close || e->type() == QEvent::Timer;
}

ProgressIfFelt::ProgressIfFelt(QWidget *owner) : waits(whoeverWaits) {
  if (whoeverWaits || drawing) return;
  withoutWindow.start();
  whoeverWaits = [this, owner](int, int) {
    if (withoutWindow.hasExpired(felt) && !window) window.emplace(owner);
  };
}
