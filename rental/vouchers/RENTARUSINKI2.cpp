// Takes in a rental: a new voucher, for a user who has a card or gets one with it.
#include "areas.h"
#include "doors.h"
#include "rental.h"
#include "rental/lines/doors.h"

SCREEN(Trentarusinkiuketukefrm) {
  const VoucherForm rental{
      .title = "レンタル（新規）",
      .open =
          [](Voucher &v) {
            v.start(1, "レンタル");
            v.header.set("HIWARI_F", 1);
          },
      .rules =
          rentalRules + HeaderRules{assistanceOrSelfPay, limitByCareLevel, inspectionsByDelivery, deliveryNeedsAddress},
      .days = rentalDays(),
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
