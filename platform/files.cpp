#include "files.h"

#include <QBuffer>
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
  QBuffer whole;
  whole.open(QIODevice::WriteOnly);
  write(whole);
  QSaveFile file(path);
  // A disk that is nearly full takes the first part, and calls it no error.
  const bool isWritten =
      file.open(QIODevice::WriteOnly) && file.write(whole.data()) == whole.size() && file.flush();
  const bool isFull = isDiskFull(path);  // while what was written is still there
  if (!isWritten || !file.commit())
    refuse(
        "ほかのプログラムで開いていないか、保存先に空きがあるか、"
        "書き込みが許されているかを確かめてください。\n（" +
            file.errorString() + "）",
        isFull);
}
