// Files that a person chooses for reading.
#pragma once
#include <QFileDialog>

inline QStringList chooseFiles(QWidget *owner, const QString &title) {  // none when the dialog was left
  return QFileDialog::getOpenFileNames(owner, title, QDir::homePath(), "すべてのファイル (*)");
}
