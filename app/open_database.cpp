#include "open_database.h"

#include <QCoreApplication>
#include <QResource>

QString databaseSteps() {
  static const bool there = QResource::registerResource(QCoreApplication::applicationDirPath() + "/tsue.rcc");
  if (!there) throw DatabaseError("プログラムのファイル tsue.rcc がありません。プログラムを入れ直してください。");
  return ":/database";
}
