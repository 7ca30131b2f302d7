// Completes the delivery of an ordered rental: its dates are confirmed, and the lines that need it.
#include "app/dm_data.h"
#include "beginning.h"
#include "completion.h"
#include "doors.h"
#include "rental/lines/doors.h"
#include "vouchers/areas.h"
#include "vouchers/line_rules.h"

static QList<DayWindow> days() {
  QList<DayWindow> all = rentalDays();
  all[1].tooEarly = "今回レンタル日は、前月以前での入力はできません。" + claimedApart;
  all[1].tooLate = "今回レンタル日は、20日先以降の入力はできません";
  return all;
}

static QWidget *completion(VoucherScreen &s) {
  Record &h = s.v.header;
  auto *state = new QLabel(&s);
  s.follow(h, state, [state] { state->clear(); });  // until it is checked again
  const auto check = [&s, state] {
    refuseAny(completionDays(s.v));
    state->setText("納品完了");
    s.noteWork();
    remindOfProspects(s);
    s.end->setFocus();
  };
  return s.row({s.captioned("納品完了日", s.box(h, "KANRIXYOU_DAY", 10)), s.button("納品完了", check),
      prospectsButton(s), state, plannedCompletion(s, "KANRIXYOU_DAY")});
}

SCREEN(TRENTARU_KANRIXYOU_FRM) {
  const VoucherForm delivery{
      .title = "レンタル納品完了",
      .open = [](Voucher &v) { openDelivery(v, dmdata.dmDEN_NO); },
      .rules = deliveryRules,
      .days = days(),
      .onlyShown = {"RENTARU_KAISIDAY", "HIYOU_F", "SEIKATUHOGO_F"},  // the card's
      .startsAt = "KANRIXYOU_DAY",
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .change = {show<Ttanhaxtutixyuufrm2>, changeRefusals},
      .tools = {completion, planWarning},
      .endings = {{.caption = "終了", .write = completeRental}},
  };
  return editVoucher(owner, delivery);
}
