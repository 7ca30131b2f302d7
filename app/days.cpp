#include "days.h"

#include "working_dates.h"

QList<Case> DayWindow::refusals(const Value &value) const {
  const QDate day = value.index() ? std::get<QDate>(value) : QDate();
  return {{!day.isValid() && !missing.isEmpty(), missing, column},
      {day.isValid() && to.isValid() && day > to, tooLate, column},
      {day.isValid() && from.isValid() && day < from, tooEarly, column}};
}

DayWindow DayWindow::notBefore(QDate day, const QString &otherwise) const {
  DayWindow w = *this;
  w.from = qMax(from, day);
  w.tooEarly = otherwise;
  return w;
}

DayWindow DayWindow::notAfter(QDate day, const QString &otherwise) const {
  DayWindow w = *this;
  if (day.isValid() && !(to.isValid() && to < day)) {
    w.to = day;
    w.tooLate = otherwise;
  }
  return w;
}

DayWindow DayWindow::needed(const QString &otherwise) const {
  DayWindow w = *this;
  w.missing = otherwise;
  return w;
}

void limitDay(RowSet &rows, const DayWindow &w) {
  rows.check(w.column, [w](const Row &r, const Value &day) {
    if (w.happened || r[w.column] != day) refuseAny(w.refusals(day));
  });
}

DayWindow plannedDay(const QString &column, QDate from) {
  return {column, from, Clock::today().addYears(1), "予定日が、前月より前の日付けになっています。",
      "予定日が、1年より先の日付けになっています。"};
}

DayWindow actualDay(const QString &column, qint64 KENMEI_F) {
  const bool sold = KENMEI_F == Business::Sale || KENMEI_F == Business::Renovation;
  return {column, {}, Clock::today().addDays(sold ? 3 : 0), {},
      sold ? "4日後以降は、入力できません。" : "明日以降は、入力できません。", true};
}

DayWindow bookedDay(const QString &column, const QString &closed, qint64 KENMEI_F) {
  DayWindow w = actualDay(column, KENMEI_F);
  w.from = Cycle::read().firstOpenDay();
  w.tooEarly = closed;
  w.missing = "完了日が、入力されていません。";
  return w;
}
