// Tells of the requests to the database: whoever measures how long each took, whoever waits that rows keep coming.
#pragma once
#include <QElapsedTimer>
#include <QString>
#include <functional>

class Request {
public:
  static inline std::function<void(const QString &sql, double milliseconds)> answered;
  static inline std::function<void()> fetching;  // after every thousand rows

  explicit Request(const QString &sql) : sql(sql) { clock.start(); }
  ~Request() {
    if (answered) answered(sql, double(clock.nsecsElapsed()) / 1e6);
  }

private:
  const QString &sql;
  QElapsedTimer clock;
};
