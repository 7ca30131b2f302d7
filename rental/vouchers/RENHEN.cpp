// Changes a rental voucher that isn't ordered yet. It stays with its user, whose data come afresh from the card.
#include "app/dm_data.h"
#include "areas.h"
#include "doors.h"
#include "rental.h"
#include "rental/lines/doors.h"

static void open(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  bringUpToDate(v);
}

static QList<DayWindow> days() {
  const QDate today = QDate::currentDate();
  const DayWindow firstRental{
      "RENTARU_KAISIDAY", {}, today.addMonths(1).addDays(-11), "", "20日先以降は、入力できません。"};
  return rentalDays() + QList{firstRental};
}

SCREEN(Trenhenf) {
  const VoucherForm rental{
      .title = "レンタル変更（発注前）",
      .open = open,
      .rules = rentalRules,
      .days = days(),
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
