#include "revision.h"

#include "row_set.h"

static QString raising(const QString &table, const QString &condition) {
  return "update \"" + table + "\" set REVISION = REVISION + 1 where " + condition;
}

void claim(Transaction &t, const QString &table, const Row &read) {
  QString condition = "REVISION = :REVISION";
  Parameters given{{"REVISION", read.integer("REVISION")}};  // a row that was new here began with 0
  for (const QString &key : connection->keyOf(table)) {
    condition += QString(" and \"%1\" = :%1").arg(key);
    given << Parameter{key, read[key]};
  }
  if (!t.run(raising(table, condition), given))
    throw Refused(
        "この画面を開いた後に、他の端末または画面で変更されたため、保存できません。\n"
        "入力内容を控えて画面を閉じ、開き直してから、もう一度入力してください。");
}

void revise(Transaction &t, const QString &table, const QString &condition, const Parameters &given) {
  t.run(raising(table, condition), given);
}
