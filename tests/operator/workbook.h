// Reads back what was saved as a workbook.
#pragma once
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

// A file inside a saved workbook.
inline QString inside(const QString &workbook, const QString &file) {
  QTemporaryDir folder;
  QProcess unpack;
  unpack.setWorkingDirectory(folder.path());
  unpack.start("cmake", {"-E", "tar", "xf", workbook});
  unpack.waitForFinished();
  QFile f(folder.filePath(file));
  return f.open(QIODevice::ReadOnly) ? QString::fromUtf8(f.readAll()) : QString();
}
