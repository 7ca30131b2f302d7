#include "file_dialog.h"

#include <QFileDialog>
#include <QFileSystemModel>
#include <QStyledItemDelegate>
#include <QTreeView>

#include "screen.h"

namespace {
class ChangedOn : public QStyledItemDelegate {  // else in the words of the desktop's language
public:
  using QStyledItemDelegate::QStyledItemDelegate;
  void initStyleOption(QStyleOptionViewItem *o, const QModelIndex &i) const override {
    QStyledItemDelegate::initStyleOption(o, i);
    if (auto *files = qobject_cast<const QFileSystemModel *>(i.model()))
      o->text = display(files->lastModified(i));
  }
};

QStringList chosen(QFileDialog &dialog) {
  constexpr int changedOn = 3;
  if (auto *details = dialog.findChild<QTreeView *>())
    details->setItemDelegateForColumn(changedOn, new ChangedOn(details));
  return dialog.exec() == QDialog::Accepted ? dialog.selectedFiles() : QStringList();
}
}  // namespace

QStringList chooseFiles(QWidget *owner, const QString &title) {
  QFileDialog dialog(owner, title, QDir::homePath(), "すべてのファイル (*)");
  dialog.setFileMode(QFileDialog::ExistingFiles);
  return chosen(dialog);
}

// Its own question comes too early: for the name as it was typed, without the ending.
QString chooseNewFile(Screen &owner, const QString &title, const QString &proposed) {
  const QString ending = QFileInfo(proposed).suffix();
  for (QString path = proposed;;) {
    QFileDialog dialog(&owner, title, QFileInfo(path).path(), ending.toUpper() + " (*." + ending + ")");
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite);
    dialog.selectFile(QFileInfo(path).fileName());
    path = chosen(dialog).value(0);
    if (path.isEmpty()) return {};
    if (!path.endsWith("." + ending, Qt::CaseInsensitive)) path += "." + ending;
    if (!QFile::exists(path) || owner.confirm("上書き確認", "「" + QFileInfo(path).fileName() +
                                                                "」は、すでにあります。置き換えますか。"))
      return path;
  }
}
