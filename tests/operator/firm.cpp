#include "firm.h"

#include <QCoreApplication>
#include <QTemporaryDir>

#include "platform/database/database.h"

static std::unique_ptr<Connection> opened;

QString scratch(const QString &name) {
  static const QTemporaryDir folder;
  return folder.filePath(name);
}

QString copyOfFirm(const QString &name, const QString &firm) {
  const QString made = QCoreApplication::applicationDirPath() + '/' + firm, copy = scratch(name);
  QFile::remove(copy);
  if (!QFile::copy(made, copy)) qFatal("%s is missing: build everything first", qPrintable(made));
  return copy;
}

void freshFirm() {
  static qint64 committed = -1;
  if (std::exchange(committed, Transaction::committed) == Transaction::committed) return;
  leaveFirm();
  opened = std::make_unique<Connection>(Place{firmServer + copyOfFirm("test.fdb")}, Opening::Hasty);
  connection = opened.get();
  if (madeFirm == "large.fdb") fillMemory();
}

void fillMemory() { connection->integer("select count(*) from SERVICE_TEIKYOU"); }

void leaveFirm() {
  connection = nullptr;
  opened.reset();
}
