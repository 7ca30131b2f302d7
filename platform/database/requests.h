// Tells whoever measures how long each request to the database took.
#pragma once
#include <QElapsedTimer>
#include <QString>
#include <functional>

class Request {
public:
  static inline std::function<void(const QString &sql, double milliseconds)> answered;

  explicit Request(const QString &sql) : sql(sql) { clock.start(); }
  ~Request() {
    if (answered) answered(sql, double(clock.nsecsElapsed()) / 1e6);
  }

private:
  const QString &sql;
  QElapsedTimer clock;
};
