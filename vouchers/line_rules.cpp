#include "line_rules.h"

#include "charge.h"
#include "platform/database/month.h"

void halfMonthOrByDay(Record &record, const QString &period) {
  record.check(period, [](const Row &r, const Value &v) {
    if (v == Value(2) && r.integer("HIWARI_F") == 2) throw Refused("半月の場合は日割区分を通常にしていしてください");
  });
  record.check("HIWARI_F", [=](const Row &r, const Value &v) {
    if (v == Value(2) && r.integer(period) == 2) throw Refused("日割にする場合は、期間を全月にしてください");
  });
}

void checkRentalStart(QDate start, QDate today) {
  refuseAny({
      {!start.isValid(), "商品レンタル開始日が、正しく入力されていません。"},
      {start >= today.addMonths(1).addDays(-10), "20日先以降は、入力できません。"},
      {start < Month(today).first(), "当月以前は、入力できません。"},
  });
}

bool unitsExceedPrice(const Row &line) {
  return line.integer("HIYOU_F") < 3 && line.integer("M_KINGAKU") > 0 &&
         (TANI_TANKA * line.integer("TANI2")).rounded() > line.integer("M_SEIKYU");
}
