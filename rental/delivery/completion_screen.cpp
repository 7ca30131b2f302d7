// Completes the delivery of an ordered rental: its dates are confirmed, and the lines that need it.
#include "app/carried.h"
#include "app/codes.h"
#include "app/goods.h"
#include "completion.h"
#include "doors.h"
#include "rental/codes.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/rental.h"
#include "vouchers/areas.h"
#include "vouchers/later.h"
#include "vouchers/line_rules.h"

// Lines start with the voucher, but for those that were given another day in their confirmation.
static void linesStartTogether(Voucher &v) {
  v.lines.keep("own start", Kind::Integer);
  v.lines.rule("RENTARU_KAISIDAY", [&v](int line) {
    const bool had = v.lines[line].integer("own start"),
               has = v.lines[line]["RENTARU_KAISIDAY"] != v.header["REN_SYOU_KAISI_DAY"];
    v.lines.set(line, "own start", has);
    const QDate first = earliestStart(v);
    if (first > v.header.day("REN_SYOU_KAISI_DAY"))
      v.header.set("REN_SYOU_KAISI_DAY", first);  // a discount comes along
    if (had || has) moveFirstRental(v, first);
  });
  whenMoved(v.header, "REN_SYOU_KAISI_DAY", [&v](QDate before) {
    for (int i = 0; i < v.lines.size(); ++i)
      if (!v.lines[i].integer("own start"))
        v.lines.set(i, "RENTARU_KAISIDAY", v.header["REN_SYOU_KAISI_DAY"]);
    moveFirstRental(v, earliestStart(v));
    inspectTenDaysAfter(v.header, before, v.header.day("REN_SYOU_KAISI_DAY"));
  });
}

static void open(Voucher &v) {
  Goods::ofVoucher(dmdata.dmDEN_NO).requireDecided();
  v.open(dmdata.dmDEN_NO);
  Record &h = v.header;
  v.lines.filter(
      [](const Row &l) { return l.integer("MITUMORI_F") == Stage::Ordered; });  // not what was only lent
  takeWhatHasCome(v);
  h.set("DENDANF", Booking::Entered);
  h.set("DEN_DANKAI", "完了");
  proposeToday(v, "KANRIXYOU_DAY");

  bringUpToDate(v);
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row line = v.lines[i];
    const bool moved = line.has("KAKUNIN");  // with its delivery, in the schedule
    if (!line.has("kakunin") && (moved || line.day("RENTARU_KAISIDAY") < Month::current().first()))
      v.lines.set(i, "kakunin", "開始日");
    v.lines.set(i, "RENTARU_KAISIDAY",
        line.has("RENTARU_KAISIDAY") ? line["RENTARU_KAISIDAY"] : h["REN_SYOU_KAISI_DAY"]);
    v.lines.set(i, "KAKUNIN", {});
  }
  moveFirstRental(v, earliestStart(v));
}

static QList<DayWindow> days() {
  QList<DayWindow> all = rentalDays();
  all[1].tooEarly = "今回レンタル日は、前月以前での入力はできません。" + claimedApart;
  all[1].tooLate = "今回レンタル日は10日以降の入力はできません";
  return all;
}

static QList<Case> checks(const Voucher &v) { return orderChecks(v) + completionDays(v); }

// It may have come late, or on the planned day though he rents it only since then.
static Case startsLater(const Voucher &v) {
  const Row &h = v.header.row();
  const QDate due = h.day("NOUHIN_DAY"), start = h.day("REN_SYOU_KAISI_DAY");
  return {!v.startIsTold && !typedDay(v.header, "NOUHIN_DAY").isValid() && due < start &&
              start <= h.day("KANRIXYOU_DAY") && typedDay(v.header, "REN_SYOU_KAISI_DAY").isValid(),
      "配送日は、" + display(due) + "の予定でした。今回開始日は、" + display(start) +
          "です。予定日に届きましたか。\n別の日に届いた場合は、キャンセルして「配送日」に届いた日を入力してく"
          "ださい。",
      "NOUHIN_DAY"};
}

// When the last of what he rented has ended, all at once or one by one
static QDate endOfOthers(const Voucher &v) {
  const QDate last =
      connection
          ->row("select max(OWARI) ENDED from RENTARU_TYU where HON_CODE = :USER and DEN_NO <> :NO",
              {{"USER", v.header["HON_CODE"]}, {"NO", v.header["DEN_NO"]}})
          .day("ENDED");
  return last <= Clock::today() ? last : QDate();
}

// Who has ended all may have got others instead, or had no more use for what was completed only afterwards.
static void askWhetherItEnded(Voucher &v) {
  const QDate end = endOfOthers(v), came = v.header.day("NOUHIN_DAY");
  const QString why = v.card.text("SYURIYORIYU");
  v.endsWithOthers =
      end.isValid() && came.isValid() && came <= end &&
      v.asks("利用者のレンタルは、" + display(end) + "にすべて終了しています" +
                 (why.isEmpty() ? "" : "（" + why + "）") + "。\nこの伝票の商品も、同じ日に終了しましたか。",
          "終了した", "レンタルを続ける");
  if (v.endsWithOthers && earliestStart(v) > end)
    throw Refused(
        "今回レンタル開始日が、終了日の後の日付けになっています。" + claimedApart, "REN_SYOU_KAISI_DAY");
}

// It was due in one month and is completed in the next, or was first planned for it: nothing tells whether he
// pays for the first.
static void askSinceWhen(Voucher &v) {
  if (v.endsWithOthers) return;
  QMap<int, QDate> later;  // by their line
  QDate first, next;
  Yen charged = 0;
  for (int i = 0; i < v.lines.size(); ++i) {
    const QDate start = v.lines[i].day("RENTARU_KAISIDAY"),
                since = qMax(v.header.day("KANRIXYOU_DAY"), v.lines[i].day("KAISI_YOTEI_DAY"));
    if (Month(start) >= Month(since)) continue;
    first = later.isEmpty() ? start : qMin(first, start);
    next = later.isEmpty() ? since : qMin(next, since);
    later[i] = since;
    charged += v.lines[i].integer("M_SEIKYU");
  }
  v.startIsTold = !later.isEmpty();
  const auto from = [](QDate d) { return QString("%1月%2日から").arg(d.month()).arg(d.day()); };
  if (!v.startIsTold ||
      v.asks("いつから請求しますか。",
          from(first) + QString("（%1月分 %2円）").arg(first.month()).arg(display(charged, Look::Amount)),
          from(next)))
    return;
  for (auto line = later.begin(); line != later.end(); ++line)
    v.lines.set(line.key(), "RENTARU_KAISIDAY", *line);
  refuseAny(checks(v));
}

static void askWhatIsCharged(Voucher &v) {
  askWhetherItEnded(v);
  askSinceWhen(v);
}

static Case doubts(const Voucher &v) {
  const Case early = stillToCome(v);
  return early.holds ? early : startsLater(v);
}

static QWidget *completion(VoucherScreen &s) {
  Record &h = s.v.header;
  auto *state = new QLabel(&s);
  s.follow(h, state, [state] { state->clear(); });  // until it is checked again
  const auto check = [&s, state] {
    refuseAny(completionDays(s.v));
    s.v.header.set("delivered", 1);
    state->setText("納品完了");
    s.noteWork();
    remindOfProspects(s);
    s.end->setFocus();
  };
  return s.row({s.captioned("納品完了日", s.box(h, "KANRIXYOU_DAY", 10)), s.button("納品完了", check),
      prospectsButton(s), state});
}

SCREEN(TRENTARU_KANRIXYOU_FRM) {
  const VoucherForm delivery{
      .title = "レンタル納品完了",
      .open = open,
      .rules = rentalRules + VoucherRules{assistanceOrSelfPay, linesStartTogether, startWithDelivery,
                                 inspectionsByDelivery, deliveryIsTold},
      .days = days(),
      .onlyShown = {"RENTARU_KAISIDAY", "HIYOU_F", "SEIKATUHOGO_F"},  // the card's
      .startsAt = "KANRIXYOU_DAY",
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .change = {show<Ttanhaxtutixyuufrm2>, changeRefusals},
      .tools = {completion, planWarning},
      .endings = {{.caption = "終了",
          .refusals = checks,
          .write = completeRental,
          .question = doubts,
          .asks = askWhatIsCharged}},
  };
  return editVoucher(owner, delivery);
}
