#include "numbers.h"

// The row changes hands at the update: the number read with it is nobody else's.
static qint64 draw(Transaction &t, const QString &sql) { return t.integer(sql); }

qint64 newNumber(Transaction &t) {
  return draw(t, R"(update DENWORK set "DAY" = :TODAY where ID = 1 returning NO_ID)");
}

qint64 newCode(Transaction &t) {
  return draw(t, R"(update CODEWORK set "DAY" = :TODAY where NO_ID = 1 returning CODE_NO)");
}

qint64 newPlanLine(Transaction &t) {
  return draw(t, R"(update JNOWORK set "day" = :TODAY where "NO" = 1 returning J_NO)");
}

qint64 newInspection(Transaction &t) {
  return t.integer(R"(update TENKEN_NO set CODE = CODE + 1 where "NO" = 1 returning old.CODE)");
}

qint64 newMasterCode(Transaction &t) {
  return t.integer(
      R"(update MENTE_CODE set KOUDOU_CODE = KOUDOU_CODE + 1 where "NO" = 1 returning old.KOUDOU_CODE)");
}

qint64 newProductCode(Transaction &t) {
  return t.integer(R"(update SYOU_NO set SYOU_CODE = SYOU_CODE + 1 where "No" = 1 returning old.SYOU_CODE)");
}

static qint64 drawMany(Transaction &t, const QString &sequence, qint64 count) {
  const QString drawing = QString("select gen_id(%1, :COUNT) from rdb$database").arg(sequence);
  return t.integer(drawing, {{"COUNT", count}}) - count + 1;
}

qint64 newNumbers(Transaction &t, qint64 count) { return drawMany(t, "DENWORK_NO", count); }
qint64 newPlanLines(Transaction &t, qint64 count) { return drawMany(t, "JNOWORK_NO", count); }

qint64 drawn(qint64 (*number)(Transaction &)) {
  Transaction t;
  const qint64 n = number(t);
  t.commit();
  return n;
}
