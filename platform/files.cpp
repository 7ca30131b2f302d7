#include "files.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QStorageInfo>
#include <stdexcept>

bool isDiskFull(const QString &path) {
  QFileInfo place(path);
  while (!place.exists() && !place.isRoot()) place.setFile(place.absolutePath());
  const QStorageInfo disk(place.absoluteFilePath());
  return disk.isValid() && disk.bytesAvailable() < 0x10000;
}

void writeFile(const QString &path, const std::function<void(QIODevice &)> &write) {
  const QFileInfo target(path);
  const auto refuse = [&](const QString &why, bool isFull) {
    const QString place = QDir::toNativeSeparators(target.absoluteFilePath());
    throw std::runtime_error(
        ("「" + place + "」に保存できません。\n" + (isFull ? QString(diskIsFull) : why)).toStdString());
  };
  if (!QDir().mkpath(target.absolutePath()))
    refuse("フォルダーを作れません。保存先が正しいか、書き込みが許されているかを確かめてください。",
        isDiskFull(path));
  QSaveFile file(path);
  const bool isOpen = file.open(QIODevice::WriteOnly);
  if (isOpen) write(file);
  const bool isFull = isDiskFull(path);  // while what was written is still there
  if (!isOpen || !file.commit())
    refuse(
        "ほかのプログラムで開いていないか、保存先に空きがあるか、"
        "書き込みが許されているかを確かめてください。\n（" +
            file.errorString() + "）",
        isFull);
}
