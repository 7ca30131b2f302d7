#include "times.h"

#include <QRegularExpression>

#include "platform/forms/families.h"
#include "platform/half_width.h"

static bool isNumber(const QString &text) {
  static const QRegularExpression number(R"(^\d[\d:/-]*$)");
  return number.match(text).hasMatch();
}

static Value timeOfDay(const QString &number) {  // 9, 930, 0930 or 9:30
  static const QRegularExpression hourAndMinute(R"(^(\d{1,2}):?(\d{2})?$)");
  const auto typed = hourAndMinute.match(number);
  const QTime time(typed.hasMatch() ? typed.captured(1).toInt() : -1, typed.captured(2).toInt());
  return time.isValid() ? Value(display(time)) : Value();
}

static Value meant(const Value &typed) {
  const QString text = halfWidth(display(typed)), word = text.toUpper();
  if (word == "AM" || word == "PM") return word;
  return isNumber(text) ? timeOfDay(text) : typed;
}

void limitTime(RowSet &rows, const QString &column) {
  rows.check(column, [=](const Row &, const Value &typed) {
    if (typed.index() && !meant(typed).index())
      throw Refused(
          "時間が、正しくありません。時刻（例 930）か、AM、PM、未定などを入力してください。", column);
  });
  rows.rule(column, [=, &rows](int row) {
    if (const Value time = meant(rows[row][column]); time != rows[row][column]) rows.set(row, column, time);
  });
}

void chooseTime(
    Screen &s, const QString &title, const Choices &usual, const std::function<void(const Value &)> &chosen) {
  QStringList rows;
  Parameters with;
  for (const auto &[time, word] : usual) {
    const QString name = QString("TIME%1").arg(with.size());
    rows << "select cast(:" + name + " as varchar(8)) JIKAN from RDB$DATABASE";
    with << Parameter{name, time};
  }
  pick(&s, {.title = title,
               .rows = rows.join(" union all "),
               .with = with,
               .columns = {{title, "JIKAN"}},
               .chosen = [=](const Row &time) { chosen(time["JIKAN"]); }});
}
