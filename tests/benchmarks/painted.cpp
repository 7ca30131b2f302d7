#include "painted.h"

#include <QApplication>
#include <QTimer>

// The screen's first event loop paints it before it has time for this.
void Painted::wait(const QElapsedTimer &clock) {
  QTimer::singleShot(0, qApp, [this, &clock] {
    QWidget *top = QApplication::activeModalWidget();
    if (!top || !top->isVisible()) return wait(clock);
    top->repaint();
    seconds = double(clock.nsecsElapsed()) / 1e9;
    then(top);
  });
}

void Painted::open(const std::function<void()> &screen) {
  QElapsedTimer clock;
  clock.start();
  wait(clock);
  screen();
}
