#include "files.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <stdexcept>

void writeFile(const QString &path, const std::function<void(QIODevice &)> &write) {
  const QFileInfo target(path);
  const auto refuse = [&](const QString &why) {
    const QString place = QDir::toNativeSeparators(target.absoluteFilePath());
    throw std::runtime_error(("「" + place + "」に保存できません。\n" + why).toStdString());
  };
  if (!QDir().mkpath(target.absolutePath()))
    refuse("フォルダーを作れません。保存先が正しいか、書き込みが許されているかを確かめてください。");
  QSaveFile file(path);
  if (!file.open(QIODevice::WriteOnly) || (write(file), !file.commit()))
    refuse(
        "ほかのプログラムで開いていないか、保存先に空きがあるか、"
        "書き込みが許されているかを確かめてください。\n（" +
        file.errorString() + "）");
}
