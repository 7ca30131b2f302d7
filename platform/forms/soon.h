// Does something as soon as the program is free, unless `context` is gone by then.
#pragma once
#include <QTimer>
#include <functional>

#include "progress_window.h"

// A progress window holds timers back, but one of 0 ms is none: what it opened there would take no key, ever.
inline void soon(const QObject *context, const std::function<void()> &action) {
  QTimer::singleShot(0, context, [=] {
    if (ProgressWindow::isDrawing())
      QTimer::singleShot(1, context, action);
    else
      action();
  });
}
