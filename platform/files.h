// A file is written whole or not at all: the one of the same name stays until the new one is complete.
#pragma once
#include <QString>
#include <functional>
class QIODevice;

// So full that nothing more can be written there, whatever the error says
bool isDiskFull(const QString &path);
inline constexpr auto diskIsFull =
    "ディスクの空き容量がありません。不要なファイルを削除してから、もう一度実行してください。";

// Makes the folder when it is missing. Throws a Japanese message that says what to do.
void writeFile(const QString &path, const std::function<void(QIODevice &)> &write);
