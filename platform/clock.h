// The one place that knows today and now. Nothing else asks the machine, and only server_clock.h the server.
#pragma once
#include <QDateTime>

class Clock {
public:
  static QDateTime now() { return stopped.isValid() ? stopped : QDateTime::currentDateTime(); }
  static QDate today() { return now().date(); }

  // For tests and the sample firm: the clock stands at this moment until it is set again.
  static void set(QDate day, QTime time = {10, 0}) { stopped = QDateTime(day, time); }

private:
  static inline QDateTime stopped;
};
