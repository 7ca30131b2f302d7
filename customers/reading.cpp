#include "reading.h"

#include "platform/forms/kana.h"

QString readingPattern(const QString &typed) { return typed.trimmed() + "%"; }

std::function<bool(const Row &)> readAs(const QString &column, const QString &pattern) {
  const QString beginning = folded(pattern).remove('%');
  return [=](const Row &r) { return folded(r.text(column)).startsWith(beginning); };
}

bool isAnybodyReadAs(const QString &table, const QString &column, const QString &pattern) {
  const Rows all = connection->rows("select " + column + " from " + table);
  return std::any_of(all.begin(), all.end(), readAs(column, pattern));
}
