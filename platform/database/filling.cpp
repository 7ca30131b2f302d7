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
  return "insert into " + table + " (" + listed(f, "$c") + ") select " + listed(f, "$v") + ' ' + from;
}

QString rewriting(
    const QString &table, const QString &key, const QString &found, const Filling &f, const QString &from) {
  return "merge into " + table + " TARGET using (select " + found + " FOUND_KEY, " + listed(f, "$v $c") +
         ' ' + from + ") GIVEN on TARGET." + key + " = GIVEN.FOUND_KEY when matched then update set " +
         listed(f, "$c = GIVEN.$c") + " when not matched then insert (" + listed(f, "$c") + ") values (" +
         listed(f, "GIVEN.$c") + ")";
}
