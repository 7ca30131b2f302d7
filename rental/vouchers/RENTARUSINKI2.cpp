// Takes in a rental: a new voucher, for a user who has a card or gets one with it.
#include "areas.h"
#include "doors.h"
#include "rental.h"
#include "rental/lines/doors.h"

static QList<DayWindow> days() {
  const QDate today = QDate::currentDate(), latest = today.addMonths(1).addDays(-10);
  return {
      {"NOUHIN_DAY", today.addMonths(-1).addDays(10), latest, "20日以前は、入力できません。",
          "20日先以降は、入力できません。"},
      {"REN_SYOU_KAISI_DAY", Month(today).first(), latest, "当月以前の日付けは、入力できません",
          "10日以降の入力はできません"},
  };
}

SCREEN(Trentarusinkiuketukefrm) {
  const VoucherForm rental{
      .title = "レンタル（新規）",
      .open =
          [](Voucher &v) {
            v.start(1, "レンタル");
            v.header.set("HIWARI_F", 1);
          },
      .rules = rentalRules + HeaderRules{limitByCareLevel, inspectionsByDelivery, deliveryNeedsAddress},
      .days = days(),
      .takesUser = true,
      .header = rentalHeader,
      .lines = rentalLines,
      .totals = rentalTotals,
      .add = {show<Trensyoufrm>, lineRefusals},
      .change = {show<Trensyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .endings = rentalEndings(),
  };
  return editVoucher(owner, rental);
}
