// Is loaded into the real program by its test: prints the
// title of each window that waits for a person, and closes it.
#include <QApplication>
#include <QTimer>
#include <QWidget>
#include <cstdio>

static void look() {
  QTimer::singleShot(10, qApp, look);
  QWidget *top = QApplication::activeModalWidget();
  if (!top) return;
  std::puts(qUtf8Printable(top->windowTitle()));
  top->close();
}

static void begin() { QMetaObject::invokeMethod(qApp, look, Qt::QueuedConnection); }
Q_COREAPP_STARTUP_FUNCTION(begin)
