#include "beginning.h"

#include "app/codes.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "vouchers/later.h"
#include "vouchers/line_rules.h"

QDate earliestStart(const Voucher &v) {
  QDate earliest;
  for (const Row &line : v.lines.all())
    if (!isDiscount(line) && (!earliest.isValid() || line.day("RENTARU_KAISIDAY") < earliest))
      earliest = line.day("RENTARU_KAISIDAY");
  return earliest;
}

static bool rentsAlready(const Voucher &v, QDate start) {
  return connection->integer(
      "select count(*) from RENTARU_TYU where HON_CODE = :USER and DEN_NO <> :NO"
      " and coalesce(RENTARU_KAISIDAY, HAJIME) <= :START and OWARI >= :EVE",
      {{"USER", v.header["HON_CODE"]}, {"NO", v.header["DEN_NO"]}, {"START", start},
          {"EVE", start.addDays(-1)}});
}

// No start is ordered for a past month. Who began before the month of his first order
// rented already when the firm took up its books, and goes on with it.
static bool cameAlong(const Voucher &v, QDate first) {
  const Row known = connection->row(R"(
      select min(minvalue(NYURIXYOKU_DAY, coalesce(REN_SYOU_KAISI_DAY, NYURIXYOKU_DAY))) ORDERED,
        (select count(*) from RENTARU_TYU where HON_CODE = :USER and DEN_NO <> :NO) RENTED
      from DEN_MAIN where HON_CODE = :USER and KENMEI_F = :RENTAL)",
      {{"USER", v.header["HON_CODE"]}, {"NO", v.header["DEN_NO"]}, {"RENTAL", Business::Rental}});
  return !known.integer("RENTED") && first < Month(known.day("ORDERED")).first();
}

void moveFirstRental(Voucher &v, QDate start) {
  const QDate first = v.card.day("RENTARU_KAISI_DAY");
  const bool goesOn = first.isValid() && (rentsAlready(v, start) || cameAlong(v, first));
  if (start.isValid()) v.header.set("RENTARU_KAISIDAY", goesOn ? qMin(first, start) : start);
}

// Lines start with the voucher, but for those that have a day of their own. It may have been typed there by
// mistake: one that was agreed to start after the others still does.
static void linesStartTogether(Voucher &v) {
  v.lines.rule("RENTARU_KAISIDAY", [&v](int) {
    const QDate first = earliestStart(v);
    if (first > v.header.day("REN_SYOU_KAISI_DAY"))
      v.header.set("REN_SYOU_KAISI_DAY", first);  // a discount comes along
    if (v.hasCard()) moveFirstRental(v, first);
  });
  whenMoved(v.header, "REN_SYOU_KAISI_DAY", [&v](QDate before) {
    const Value start = v.header["REN_SYOU_KAISI_DAY"];
    const QDate first = agreedStart(v);
    for (int i = 0; i < v.lines.size(); ++i) {
      const Row line = v.lines[i];
      const bool isAgreed = line.day("KAISI_YAKUSOKU_DAY") > first;
      if (line.day("RENTARU_KAISIDAY") == before)
        v.lines.set(i, "RENTARU_KAISIDAY", isAgreed ? qMax(start, line["KAISI_YAKUSOKU_DAY"]) : start);
    }
  });
}

// Some came as planned, and the others on the typed day: they are rented since then.
static void restStartsWithDelivery(Voucher &v) {
  whenMoved(v.header, "NOUHIN_DAY", [&v](QDate before) {
    const QDate typed = v.header.day("NOUHIN_DAY");
    for (int i = 0; i < v.lines.size() && !v.came.isEmpty(); ++i)
      if (const QDate start = v.lines[i].day("RENTARU_KAISIDAY");
          !v.came.contains(v.lines[i].integer("NO_ID")) && (start < typed || start == before))
        v.lines.set(i, "RENTARU_KAISIDAY", typed);
  });
}

const VoucherRules deliveryRules =
    rentalRules + VoucherRules{assistanceOrSelfPay, linesStartTogether, askWhatHasCome, startWithDelivery,
                      restStartsWithDelivery, inspectionsByDelivery};

void openDelivery(Voucher &v, qint64 DEN_NO) {
  Goods::ofVoucher(DEN_NO).requireDecided();
  v.open(DEN_NO);
  Record &h = v.header;
  takeWhatHasCome(v);
  h.set("DENDANF", Booking::Entered);
  h.set("DEN_DANKAI", "完了");
  h.set("KANRIXYOU_DAY", Clock::today());

  bringUpToDate(v);
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row line = v.lines[i];
    const bool moved = line.has("KAKUNIN");  // into another month, with its delivery
    if (!line.has("kakunin") && (moved || line.day("RENTARU_KAISIDAY") < Month::current().first()))
      v.lines.set(i, "kakunin", LineOk::StartAwaited);
    v.lines.set(i, "KAKUNIN", {});
    if (!line.has("RENTARU_KAISIDAY")) v.lines.set(i, "RENTARU_KAISIDAY", h["REN_SYOU_KAISI_DAY"]);
    if (!line.has("KAISI_YOTEI_DAY")) v.lines.set(i, "KAISI_YOTEI_DAY", v.lines[i]["RENTARU_KAISIDAY"]);
  }
  moveFirstRental(v, earliestStart(v));
}

static QList<Case> startDays(QDate start, Month open, const QString &whose, const QString &column) {
  return {
      {start < open.first(),
          whose + "今回レンタル開始日が当月1日以前になっています（" + display(start) + "）。\n" +
              display(open.first()) + "以降の日付けを入力してください。" + claimedApart,
          column},
      {start > Month::current().last(),
          whose + "今回レンタル開始日が翌月になっています。"
                  "翌月レンタル開始の場合は、翌月に入ってから納品完了処理をおこなってください",
          column},
  };
}

QList<Case> completionDays(const Voucher &v, QDate today) {
  const QDate done = v.header.day("KANRIXYOU_DAY");
  QList<Case> all{
      {done < today.addDays(-10), "完了日が本日日付けの10日前以前になっています", "KANRIXYOU_DAY"},
      {done > today, "納品完了日が明日以降になっています", "KANRIXYOU_DAY"},
  };
  const Month open = Cycle::read().openMonth();
  all += startDays(v.header.day("REN_SYOU_KAISI_DAY"), open, "", "REN_SYOU_KAISI_DAY");
  for (const Row &line : v.lines.all())
    all += startDays(line.day("RENTARU_KAISIDAY"), open, "「" + line.text("HINMEI") + "」の", "HINMEI");
  return all;
}

QList<Case> deliveryChecks(const Voucher &v) { return orderChecks(v) + completionDays(v); }

static const QString stillAtHome =
    "\n商品は、利用者宅にあります。伝票を削除する時に選択すると、引上予定に入ります。";

// Who has ended all, at once or one by one, may have got others instead, or had no more use for what is
// completed only afterwards. What comes on the day on which the last one ends by itself replaces it.
static void askWhetherItEnded(Transaction &t, Voucher &v) {
  const Row others = t.row(R"(
      select max(OWARI) ENDED, (select SYURIYORIYU from HON_MASTER where HON_CODE = :USER) WHY
      from RENTARU_TYU where HON_CODE = :USER and DEN_NO <> :NO)",
      {{"USER", v.header["HON_CODE"]}, {"NO", v.header["DEN_NO"]}});
  const QDate end = others.day("ENDED");
  const QString why = others.text("WHY");
  const QDate due = v.header.day("NOUHIN_DAY");
  const bool mayHaveEnded = due < end || (due == end && !why.isEmpty());
  v.endsWithOthers =
      end.isValid() && end <= Clock::today() && mayHaveEnded &&
      t.asks("利用者のレンタルは、" + display(end) + "にすべて終了しています" +
                 (why.isEmpty() ? "" : "（" + why + "）") + "。\nこの伝票の商品も、同じ日に終了しましたか。",
          "終了した", "レンタルを続ける");
  const auto startsAfter = [=](const Row &line) { return line.day("RENTARU_KAISIDAY") > end; };
  if (v.endsWithOthers && std::ranges::any_of(v.lines.all(), startsAfter))
    throw Refused("今回レンタル開始日が、終了日（" + display(end) + "）の後の日付けになっています。" +
                      (end < Cycle::read().openMonth().first()
                              ? claimedApart
                              : "\n終了日までにレンタルした場合は、今回レンタル開始日を訂正してください。") +
                      stillAtHome,
        "REN_SYOU_KAISI_DAY");
}

// The day from which a line is rented if not from its start: that lies in the month before the completion, or
// the delivery was moved there from a later one. What was typed here is certain.
static QDate otherStart(const Voucher &v, const Row &line) {
  const QDate planned = line.day("KAISI_YOTEI_DAY");
  if (typedDay(v.header, "NOUHIN_DAY").isValid()) return planned;
  if (typedDay(v.header, "REN_SYOU_KAISI_DAY").isValid()) return {};
  return qMax(v.header.day("KANRIXYOU_DAY"), planned);
}

static void askSinceWhen(Transaction &t, Voucher &v) {
  QMap<int, QDate> later;  // by their line
  QDate first, next;
  Yen charged = 0;
  for (int i = 0; i < v.lines.size(); ++i) {
    const QDate start = v.lines[i].day("RENTARU_KAISIDAY"), other = otherStart(v, v.lines[i]);
    if (!other.isValid() || Month(start) >= Month(other)) continue;
    first = later.isEmpty() ? start : qMin(first, start);
    next = later.isEmpty() ? other : qMin(next, other);
    later[i] = other;
    charged += v.lines[i].integer("M_SEIKYU");
  }
  if (later.isEmpty()) return;
  const auto from = [](QDate d) { return QString("%1月%2日から").arg(d.month()).arg(d.day()); };
  const QString amount = QString("（%1月分 %2円）").arg(first.month()).arg(display(charged, Look::Amount));
  if (t.asks("いつから請求しますか。", from(first) + amount, from(next), true)) return;
  for (const auto &[line, day] : later.asKeyValueRange()) v.lines.set(line, "RENTARU_KAISIDAY", day);
  refuseAny(deliveryChecks(v));
}

void askWhatIsCharged(Transaction &t, Voucher &v) {
  askWhetherItEnded(t, v);
  if (!v.endsWithOthers) askSinceWhen(t, v);
}

// It may have come late, or on the planned day though he rents it only since then.
Case startsLater(const Voucher &v) {
  const Row &h = v.header.row();
  const QDate due = h.day("NOUHIN_DAY"), start = h.day("REN_SYOU_KAISI_DAY");
  return {!typedDay(v.header, "NOUHIN_DAY").isValid() && due < start && start <= h.day("KANRIXYOU_DAY") &&
              typedDay(v.header, "REN_SYOU_KAISI_DAY").isValid(),
      "配送日は、" + display(due) + "の予定でした。今回開始日は、" + display(start) +
          "です。予定日に届きましたか。\n別の日に届いた場合は、キャンセルして「配送日」に届いた日を入力してく"
          "ださい。",
      "NOUHIN_DAY"};
}
