#include "revision.h"

#include "row_set.h"

static QString raising(const QString &table, const QString &condition) {
  return "update \"" + table + "\" set REVISION = REVISION + 1 where " + condition;
}

void lockAsRead(Transaction &t, const QString &table, const Row &read) {
  QString condition = "REVISION = :REVISION";
  Parameters given{{"REVISION", read.integer("REVISION")}};  // a row that was new here began with 0
  for (const QString &key : connection->keyOf(table)) {
    condition += QString(" and \"%1\" = :%1").arg(key);
    given << Parameter{key, read[key]};
  }
  if (!t.run(raising(table, condition), given)) throw Refused(savedMeanwhile);
}

void revise(Transaction &t, const QString &table, const QString &condition, const Parameters &given) {
  t.run(raising(table, condition), given);
}
