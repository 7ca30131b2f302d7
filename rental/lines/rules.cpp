#include "rules.h"

#include "charge.h"
#include "platform/database/month.h"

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
