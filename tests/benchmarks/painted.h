// Times what a person waits for: from the call that opens a screen until it stands painted before them.
#pragma once
#include <QElapsedTimer>
#include <QWidget>
#include <functional>

struct Painted {
  double seconds = 0;
  std::function<void(QWidget *)> then = [](QWidget *screen) { screen->close(); };

  void open(const std::function<void()> &screen);  // returns when it is closed

private:
  void wait(const QElapsedTimer &);
};
