#include "exchange.h"

#include <QSet>

#include "app/turns.h"
#include "app/working_dates.h"
#include "lines/agreed.h"
#include "lines/decision.h"
#include "lines/exchanged.h"
#include "pickup_requests.h"
#include "platform/database/batch.h"
#include "purchasing/codes.h"
#include "purchasing/order.h"
#include "vouchers/contract.h"
#include "vouchers/terms.h"
#include "vouchers/trips.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY";

// Which of them are charged

static bool hasEnded(const Row &l) { return l.integer("END_F") == LineEnd::Ended; }
// What ended while its user was away all month costs nothing, whatever it says.
static bool endedWhileAway(const Row &l) { return hasEnded(l) && isShownAway(l, Month(l.day(endDay))); }
static bool isCharged(const Row &l) {
  return l.integer("M_KINGAKU") > 0 && l.integer("RENTARU_KIKAN_F") != Period::NoCharge &&  // no discount
         !endedWhileAway(l);
}

// In the month of its end somebody has agreed on less, for it alone or with that end. Half a month for a stay
// says nothing of the exchange.
static bool isReduced(const Row &l, bool endsLater) {
  const qint64 alone = endsLater ? qint64(Period::Full) : ownPeriod(l),
               withEnd = isEndChosen(l) ? agreedWithEnd(l).period : qint64(Period::Full);
  return qMax(alone, withEnd) > Period::Full || l.integer("HIWARI_F") == Proration::ByDay;
}

static QString amount(const Row &l) {
  return "「" + l.text("HINMEI") + "」（" + display(l["M_SEIKYU"], Look::Amount) + "円）";
}

// What was agreed for the month that is charged now says nothing of a later one.
static QString amountIn(Month later, const Row &l, const Stays &stays, qint64 HOKEN_RITU) {
  RowSet then;
  then.take({{l}, l.columns});
  if (Month(l.day(startDay)) < later) agree(then, 0, {});
  chargeAs(then, 0, agreedPeriod(then[0], stays, later), HOKEN_RITU);
  return amount(then[0]);
}

enum Charged { Both, OnlyNew, OnlyFormer };

static Charged askWhichIsCharged(
    Transaction &t, const Row &gone, const QStringList &amounts, QStringList &asked) {
  QString question = display(gone[endDay]) + "に終了する" + amounts.join("\n同じサービスで届いた") +
                     QString("\n\n%1月分は、両方を請求しますか。").arg(gone.day(endDay).month());
  asked << question;
  if (const auto alike = asked.count(question); alike > 1) question += QString("（%1点目）").arg(alike);
  return Charged(t.answer({.kind = Question::EitherWay,
                              .text = question,
                              .answers = {"両方を請求", "新しい商品だけ請求", "前の商品だけ請求"},
                              .unasked = {Both}})
                     .value(0, OnlyNew));
}

// Each of the former goods has its own answer. What came is free if all for which it came say so.
void askAboutExchanges(Transaction &t, RowSet &lines, const QList<qint64> &come, Month month,
    const Stays &stays, qint64 HOKEN_RITU) {
  const Month open = Cycle::read().openMonth(), charged = std::min(month, open);
  for (const int line : chargeExchanged(lines, stays, charged, HOKEN_RITU))  // by what was said before
    t.tell(isChargedNow(lines[line], charged));
  const QList<Row> all = lines.all();
  QStringList asked;
  QMap<int, QDate> free;
  QSet<int> paid;
  for (int i = 0; i < all.size(); ++i) {
    const Row &gone = all[i];
    const Month last(gone.day(endDay));
    const bool endsLater = last > charged;  // that is asked where its own month is charged
    if (!hasEnded(gone) || last < charged || (endsLater && month < open) || !isCharged(gone) ||
        isReduced(gone, endsLater))
      continue;
    const auto costs = [&](const Row &l) {
      return endsLater ? amountIn(last, l, stays, HOKEN_RITU) : amount(l);
    };
    QStringList amounts{costs(gone)};
    QSet<int> instead;
    bool isKnown = gone.has("KOUKAN_F");
    for (int j = 0; j < all.size(); ++j)
      if (const Row &l = all[j]; replaces(l, gone) && isCharged(l)) {
        amounts << costs(l);
        instead << j;
        isKnown &= !come.contains(l.integer("NO_ID"));
      }
    if (isKnown || instead.isEmpty()) continue;
    const Charged which = askWhichIsCharged(t, gone, amounts, asked);
    lines.set(i, "KOUKAN_F", which == OnlyNew ? Period::NoCharge : Period::Full);
    if (which != OnlyFormer)
      paid += instead;
    else
      for (const int j : instead) free[j] = last.first();
  }
  for (const auto &[line, its] : free.asKeyValueRange()) lines.set(line, "KOUKAN_DAY", its);
  for (const int line : paid) lines.set(line, "KOUKAN_DAY", {});
  for (const int line : chargeExchanged(lines, stays, charged, HOKEN_RITU))
    if (isCharged(lines[line])) t.tell(isChargedNow(lines[line], charged));
}

static void rentedSince(Transaction &t, RowSet &lines, const Value &HON_CODE, QDate first) {
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.OWARI >= :FIRST order by S.NO_ID",
      {{"USER", HON_CODE}, {"FIRST", first}});
}

void askAboutExchanges(Transaction &t, const Row &voucher) {
  RowSet lines("DEN_SUB");
  rentedSince(t, lines, voucher["HON_CODE"], Month(voucher.day("REN_SYOU_KAISI_DAY")).first());
  QList<qint64> come;
  for (const Row &l : lines.all())
    if (l["DEN_NO"] == voucher["DEN_NO"]) come << l.integer("NO_ID");
  askAboutExchanges(t, lines, come, Cycle::read().openMonth(), staysOf(t, voucher.integer("HON_CODE")),
      voucher.integer("HOKEN_RITU"));
  applyLines(t, lines);
}

// Until when the former is rented

static QString word(QDate day) { return QString("%1月%2日").arg(day.month()).arg(day.day()); }

static void endOn(RowSet &lines, int row, QDate end) {
  const Row was = lines[row];
  lines.set(row, endDay, end);
  moveEnd(lines, row, was);
}

static void rentUntil(
    Transaction &t, const Value &HON_CODE, const QList<qint64> &ended, QDate end, Month open) {
  RowSet lines("DEN_SUB");
  rentedSince(t, lines, HON_CODE, open.first());
  const Stays stays = staysOf(t, lines[0].integer("HON_CODE"));
  const Terms terms = termsOf(t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}}));
  const QList<Row> before = lines.all();
  for (int i = 0; i < lines.size(); ++i) {
    const Row &was = before[i];
    if (!ended.contains(was.integer("NO_ID"))) continue;
    endOn(lines, i, end);
    lines.set(i, "HIKIAGE_DAY", end);
    const qint64 more = daysOfLine(lines[i], stays, open) - daysOfLine(was, stays, open);
    if (was.integer("HIWARI_F") != Proration::ByDay)
      lines.set(i, "RENTARU_NISUU", std::clamp<qint64>(was.integer("RENTARU_NISUU") + more, 1, open.days()));
    if (!isFreeForOthers(was, before, stays, open))  // else showLife charges it, and tells
      chargeAs(lines, i, agreedPeriod(lines[i], stays, open), terms.HOKEN_RITU);
  }
  applyLines(t, lines);
  requestPickups(t, ended);
  showLife(t, lines[0].integer("HON_CODE"));
}

void askUntilWhenRented(Transaction &t, const QList<qint64> &ended, QDate fetched) {
  const Month open = Cycle::read().openMonth();
  RowSet lines("DEN_SUB");
  lines.load(t,
      QString("select * from DEN_SUB where NO_ID in (%1) and END_F = :ENDED and MITUMORI_F = :RENTED"
              " order by NO_ID")
          .arg(numberLists(ended)[0]),
      {{"ENDED", LineEnd::Ended}, {"RENTED", Stage::Ordered}});
  lines.filter([=](const Row &l) {
    return l.day(endDay) >= open.first() && fetched >= open.first() && Month(l.day(endDay)) != Month(fetched);
  });
  if (!lines.size()) return;
  const QDate end = lines[0].day(endDay);
  QList<qint64> its;
  for (const Row &l : lines.all()) its << l.integer("NO_ID");
  RowSet then;
  rentedSince(t, then, lines[0]["HON_CODE"], open.first());
  const Stays stays = staysOf(t, lines[0].integer("HON_CODE"));
  QString goods;
  for (int i = 0; i < then.size(); ++i) {
    if (!its.contains(then[i].integer("NO_ID"))) continue;
    endOn(then, i, fetched);
    const bool isFree = isFreeForOthers(then[i], then.all(), stays, Month(fetched));
    goods += QString("\n%1　%2分 %3")
                 .arg(then[i].text("HINMEI"), Month(fetched).text(),
                     chargedPeriods.text(isFree ? qint64(Period::NoCharge) : agreedWithEnd(then[i]).period));
  }
  if (t.asks("次の商品は、" + word(end) + "に終了の予定です。引上が、" + word(fetched) +
                 "になる場合は、その日までレンタルしますか。" + goods,
          word(fetched) + "までレンタル", word(end) + "に終了"))
    rentUntil(t, lines[0]["HON_CODE"], its, fetched, open);
}

// When his goods come and go, by their line and C_F
using Trips = std::map<std::pair<qint64, qint64>, Row>;

static Trips tripsOf(Transaction &t, const QList<qint64> &users) {
  Trips all;
  for (const QString &some : numberLists(users))
    for (const Row &trip : t.rows(QString(R"(
             select S.HON_CODE, S.DEN_NO, S.MITUMORI_F, S.KANRIXYOU_F, S.HINMEI, Y.SUB_NO, Y.C_F, Y.YOTEI_DAY, %1 GOES
             from DEN_SUB S join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0
             where S.HON_CODE in (%2) and Y.C_F in (:DELIVERY, :PICKUP))")
                                      .arg(goesOn, some),
             goingCodes))
      all.insert({{trip.integer("SUB_NO"), trip.integer("C_F")}, trip});
  return all;
}

static bool isPickup(const Row &trip) { return trip.integer("C_F") == Trip::Pickup; }

static bool isSameUser(const Row &a, const Row &b) { return a["HON_CODE"] == b["HON_CODE"]; }

// Whose goods are exchanged is left without any where only the new ones go to another day.
static void tellWhatIsFetched(Transaction &t, const Row &pickup) {
  if (pickup.day("GOES") < Clock::today()) return;
  t.lastly(Turn::Trips, pickup.integer("SUB_NO"), [&t, pickup] {
    for (const auto &[_, now] : tripsOf(t, {pickup.integer("HON_CODE")}))
      if (now["SUB_NO"] == pickup["SUB_NO"] && isPickup(now) && now["GOES"] == pickup["GOES"])
        t.tell(fetchedThatDay + "\n" + display(now["GOES"]) + "　" + now.text("HINMEI"));
  });
}

// A pickup goes on another day itself, or all that was to come on its day does. Whoever found nobody has
// fetched nothing either: it still stands on the planned day.
void moveExchanges(Transaction &t, const QList<qint64> &users, const std::function<void()> &write) {
  const Trips before = tripsOf(t, users);
  const Rows toFetch = orderedToFetch(t, users);
  write();
  const Trips after = tripsOf(t, users);
  const auto replaces = [](const Row &delivery, const Row &pickup) {
    return !isPickup(delivery) && isPickup(pickup) && isSameUser(delivery, pickup) &&
           (delivery["GOES"] == pickup["GOES"] || delivery["YOTEI_DAY"] == pickup["GOES"]);
  };
  const auto isAlone = [&](const Row &pickup) {
    return std::ranges::none_of(after, [&](const auto &one) {
      const Row &trip = one.second;
      return !isPickup(trip) && trip.integer("KANRIXYOU_F") != Progress::Completed &&
             isSameUser(trip, pickup) && trip["GOES"] == pickup["GOES"];
    });
  };
  std::map<std::pair<qint64, QDate>, QSet<qint64>> fetched;  // from each user
  QSet<qint64> demos;
  for (const auto &[line, trip] : after) {
    const auto was = before.find(line);
    if (was == before.end() || was->second["GOES"] == trip["GOES"]) continue;
    QSet<qint64> &then = fetched[{trip.integer("HON_CODE"), trip.day("GOES")}];
    if (isPickup(trip)) then << trip.integer("SUB_NO");
    if (trip.integer("MITUMORI_F") == Stage::DemoOrdered && !isPickup(trip) &&
        trip["YOTEI_DAY"] == was->second["YOTEI_DAY"])
      demos << trip.integer("DEN_NO");
    for (const auto &[_, pickup] : after)
      if (replaces(was->second, pickup) && isAlone(pickup)) {
        then << pickup.integer("SUB_NO");
        if (Month(trip.day("GOES")) == Month(pickup.day("GOES"))) tellWhatIsFetched(t, pickup);
      }
  }
  for (const qint64 demo : demos) lendFromNextVisit(t, demo);
  tellWhoFetches(t, toFetch);
  for (const auto &[when, lines] : fetched)
    if (!lines.isEmpty()) askUntilWhenRented(t, lines.values(), when.second);
}

void changeOrdered(Transaction &t, Voucher &v, const Writing &how) {
  moveExchanges(t, {v.header.integer("HON_CODE")}, [&] { writeAndTellSuppliers(t, v, how); });
}
