#include "filling.h"

// For each column the pattern, with its name for $c and its value for $v.
static QString listed(const Filling &filling, const QString &pattern) {
  QStringList all;
  for (const auto &[column, value] : filling)
    all << QString(pattern).replace("$c", column).replace("$v", value);
  return all.join(", ");
}

Filling alike(const QString &source, const QString &columns) {
  Filling filling;
  for (const QString &c : columns.simplified().split(' ')) filling.append({c, source + '.' + c});
  return filling;
}

QString setting(const Filling &f) { return " set " + listed(f, "$c = $v"); }

QString inserting(const QString &table, const Filling &f, const QString &from) {
  return QString("insert into %1 (%2) select %3 %4").arg(table, listed(f, "$c"), listed(f, "$v"), from);
}

QString rewriting(
    const QString &table, const QString &key, const QString &found, const Filling &f, const QString &from) {
  return QString(R"(
      merge into %1 TARGET using (select %2 FOUND_KEY, %3 %4) GIVEN on TARGET.%5 = GIVEN.FOUND_KEY
      when matched then update set %6
      when not matched then insert (%7) values (%8))")
      .arg(table, found, listed(f, "$v $c"), from, key, listed(f, "$c = GIVEN.$c"), listed(f, "$c"),
          listed(f, "GIVEN.$c"));
}
