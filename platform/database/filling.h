// Writes many rows with one statement, each column standing beside the SQL that gives its value:
//   t.run(inserting("SALES", Filling{{"DAY", ":TODAY"}, {"TOTAL", "sum(L.PRICE)"}} + alike("L", "CODE NAME"),
//   "from …"));
#pragma once
#include <QList>
#include <QString>

using Filling = QList<std::pair<QString, QString>>;

Filling alike(
    const QString &source, const QString &columns);  // the same names on both sides, blanks between them

QString setting(const Filling &);  // " set A = …, B = …"
QString inserting(const QString &table, const Filling &, const QString &from);
// Where the SQL in "found" gives a value of the table's key,
// that row is rewritten; where it gives NULL, one is added.
QString rewriting(
    const QString &table, const QString &key, const QString &found, const Filling &, const QString &from);
