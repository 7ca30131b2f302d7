// When a rental line runs in a month. Counters, lists, units in use and claims all ask this one condition, so that a
// list and the counter beside it agree.
#pragma once
#include <QString>

// For :FIRST and :LAST, the month's first and last day; line is the alias of DEN_SUB.
inline QString running(const QString &line) {
  return QString(
      "(%1.KENMEI_F = 1 and %1.KANRIXYOU_F = 2 and %1.KANRIXYOU_DAY <= :LAST"
      " and (%1.RENTARU_KAISIDAY is null or %1.RENTARU_KAISIDAY <= :LAST)"
      " and (%1.RENTARU_SYURIXYOU_DAY is null or %1.RENTARU_SYURIXYOU_DAY >= :FIRST))")
      .arg(line);
}
