// Comma text as Japanese Windows programs write it, in code page 932.
#pragma once
#include <QStringList>
#include <functional>

// A field in double quotes may hold commas, blanks and doubled quotes. Outside them a blank ends a field too.
QStringList commaFields(const QString &line);

// Hands over the fields of every line that is not empty. What can't be read is refused, and so is what `take`
// refuses, with the file's name and the line's number in front.
void readCommaText(const QString &path, const std::function<void(const QStringList &)> &take);
