#include "progress_window.h"

#include <QApplication>
#include <QLabel>
#include <QProgressBar>
#include <QThread>
#include <QVBoxLayout>
#include <QWindow>

ProgressWindow::ProgressWindow(QWidget *owner, const QString &text)
    : QWidget(owner, Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowDoesNotAcceptFocus),
      progress([this](int done, int of) { advance(done, of); }),
      bar(new QProgressBar(this)) {
  setObjectName("TPROGRESFRM");
  setWindowTitle("処理中");
  setAttribute(Qt::WA_ShowWithoutActivating);
  bar->setMinimumWidth(fontMetrics().horizontalAdvance('0') * 44);
  bar->setValue(0);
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
}

void ProgressWindow::advance(int done, int of) {
  if (done * 100LL / qMax(1, of) == bar->value() && !drawn.hasExpired(100)) return;
  bar->setValue(int(done * 100LL / qMax(1, of)));
  draw();
}

// Only for this moment: a message that the run ends in can be answered.
void ProgressWindow::draw() {
  qApp->installEventFilter(this);
  QCoreApplication::processEvents();
  qApp->removeEventFilter(this);
  drawn.start();
}

bool ProgressWindow::eventFilter(QObject *, QEvent *e) {
  if (e->type() == QEvent::Close) e->ignore();
  return e->isInputEvent() || e->type() == QEvent::InputMethod || e->type() == QEvent::Shortcut ||
         e->type() == QEvent::Close || e->type() == QEvent::Timer;
}
