// Finds the parameters of a statement.
#pragma once
#include <QRegularExpression>

// Puts something else for each ":NAME"; quoted text, quoted names and comments stay as they are.
inline QString replaceNames(const QString &sql, const std::function<QString(const QString &name)> &instead) {
  static const QRegularExpression token(
      R"('[^']*'|"[^"]*"|--[^\n]*|/\*.*?\*/|:(\w+))", QRegularExpression::DotMatchesEverythingOption);
  QString out;
  qsizetype done = 0;
  for (auto i = token.globalMatch(sql); i.hasNext();) {
    const auto m = i.next();
    if (m.capturedView(1).isEmpty()) continue;
    out += sql.mid(done, m.capturedStart() - done) + instead(m.captured(1));
    done = m.capturedEnd();
  }
  return out + sql.mid(done);
}
