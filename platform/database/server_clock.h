// What the server's clock says. The books go by the workstation's (platform/clock.h): this one only tells
// whether that can be right, and how old a receipt is.
#pragma once
#include "platform/clock.h"

inline const QString serverNow = "current_timestamp";  // in SQL

// Whether the server has another day. It may keep universal time, and be right.
inline bool isAnotherDay(const QDateTime &server) {
  const auto isNear = [&](const QDateTime &mine) {
    return qAbs(QDateTime(mine.date(), mine.time()).secsTo(server)) < 3600;
  };
  return server.date() != Clock::today() && !isNear(Clock::now()) && !isNear(Clock::now().toUTC());
}
