// A small window that shows how far a long run has come, for as long as it
// lives. It may stand inside a transaction: keys and clicks are dropped
// meanwhile, and no timer fires. Until it is told how far, its bar only moves.
//   write([&](Transaction &t) { closeMonth(t, month, ProgressWindow(this).progress); });
#pragma once
#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QWidget>
#include <optional>

#include "../progress.h"
class QProgressBar;

class ProgressWindow : QWidget {
public:
  explicit ProgressWindow(QWidget *owner, const QString &text = "しばらくお待ちください");
  ~ProgressWindow() override;
  const Watcher progress;
  static bool isDrawing();

private:
  QProgressBar *bar;
  QElapsedTimer drawn;
  bool toldSteps = false;
  QScopedValueRollback<Watcher> waits;
  void advance(int done, int of);
  void draw();
  bool eventFilter(QObject *, QEvent *) override;
};

// For work that is mostly quick: the window comes only
// once the wait is felt, and only if nobody else has one.
class ProgressIfFelt {
public:
  explicit ProgressIfFelt(QWidget *owner);

private:
  QScopedValueRollback<Watcher> waits;
  std::optional<ProgressWindow> window;
};
