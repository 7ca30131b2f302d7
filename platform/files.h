// A file is written whole or not at all: the one of the same name stays until the new one is complete.
#pragma once
#include <QString>
#include <functional>
class QIODevice;

// Makes the folder when it is missing. Throws a Japanese message that says what to do.
void writeFile(const QString &path, const std::function<void(QIODevice &)> &write);
