#include "exchange.h"

#include <QSet>

#include "app/working_dates.h"
#include "lines/agreed.h"
#include "lines/decision.h"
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

// It came in that month, or at the end of the one before, and is still there when the former goes.
static bool replaces(const Row &come, const Row &gone) {
  return come["SERVISE_CODE"] == gone["SERVISE_CODE"] && come.day(startDay) > gone.day(startDay) &&
         Month(come.day(startDay)) <= Month(gone.day(endDay)) &&
         Month(come.day(startDay).addDays(14)) >= Month(gone.day(endDay)) &&
         (!hasEnded(come) || come.day(endDay) > gone.day(endDay));
}

static bool endsAfter(Month m, const Row &l) { return Month(l.day(endDay)) > m; }

static QString amount(const Row &l) {
  return "「" + l.text("HINMEI") + "」（" + display(l["M_SEIKYU"], Look::Amount) + "円）";
}

// What was agreed for the month that is charged now says nothing of a later one.
static QString amountIn(Transaction &t, Month later, const Row &l, qint64 HOKEN_RITU) {
  RowSet then;
  then.take({{l}, l.columns});
  if (Month(l.day(startDay)) < later) agree(then, 0, {});
  chargeAs(then, 0, agreedPeriod(then[0], staysOf(t, l.integer("HON_CODE")), later), HOKEN_RITU);
  return amount(then[0]);
}

// What came isn't charged as long as the former goods are. Nothing else is free although less was agreed.
static bool isFreeForFormer(const Agreed &a) { return a.period == Period::NoCharge && a.stands; }

static void leaveFree(RowSet &lines, int row) {
  const QDate start = lines[row].day(startDay);
  const qint64 own = agreedAlone(lines[row]).period;
  agree(lines, row, {Period::NoCharge, true, own == firstPeriod(start) ? 0 : own});
}

static void chargeWithoutFormer(Transaction &t, RowSet &lines, Month charged, qint64 HOKEN_RITU) {
  for (int i = 0; i < lines.size(); ++i) {
    const Row come = lines[i];
    const auto isFormer = [&](const Row &l) { return hasEnded(l) && isCharged(l) && replaces(come, l); };
    const Agreed alone = agreedAlone(come);
    if (!isFreeForFormer(alone) || std::ranges::any_of(lines.all(), isFormer)) continue;
    const Month its = std::max(charged, Month(come.day(startDay)));  // it may have been put off since
    agree(lines, i, {alone.before ? alone.before : periodByContract(come.day(startDay), {}, its)});
    chargeAs(lines, i, agreedPeriod(lines[i], staysOf(t, come.integer("HON_CODE")), its), HOKEN_RITU);
    t.tell(amount(lines[i]) + "は、" + QString("%1月分も請求します。").arg(its.month));
  }
}

enum Charged { Both, OnlyNew, OnlyFormer };

static Charged askWhichIsCharged(
    Transaction &t, const Row &gone, const QStringList &amounts, bool endsLater, QStringList &asked) {
  QString question = display(gone[endDay]) + "に終了する" + amounts.join("\n同じサービスで届いた") +
                     QString("\n\n%1月分は、両方を請求しますか。").arg(gone.day(endDay).month());
  asked << question;
  if (const auto alike = asked.count(question); alike > 1) question += QString("（%1点目）").arg(alike);
  QStringList answers{"両方を請求", "新しい商品だけ請求"};
  if (!endsLater) answers << "前の商品だけ請求";
  return Charged(
      t.answer({.kind = Question::EitherWay, .text = question, .answers = answers, .unasked = {Both}})
          .value(0, OnlyNew));
}

// Each of the former goods has its own answer. What came is free if all for which it came say so.
void askAboutExchanges(
    Transaction &t, RowSet &lines, const QList<Row> &before, Month month, qint64 HOKEN_RITU) {
  const auto idOf = [](const Row &l) { return l.integer("NO_ID"); };
  const Month open = Cycle::read().openMonth(), charged = std::min(month, open);
  const auto areBothCharged = [=](const Row &come, const Row &gone) {
    const bool endsLater = endsAfter(charged, gone);  // that is asked where its own month is charged
    return hasEnded(gone) && replaces(come, gone) && isCharged(come) && isCharged(gone) &&
           !isReduced(gone, endsLater) && !(endsLater && month < open);
  };
  chargeWithoutFormer(t, lines, charged, HOKEN_RITU);
  QSet<std::pair<qint64, qint64>> known;
  for (const Row &gone : before)
    for (const Row &come : before)
      if (areBothCharged(come, gone)) known << std::pair(idOf(come), idOf(gone));
  QStringList asked;
  QSet<int> free, paid;
  for (int i = 0; i < lines.size(); ++i) {
    const Row gone = lines[i];
    const bool endsLater = endsAfter(charged, gone);
    const auto costs = [&](const Row &l) {
      return endsLater ? amountIn(t, Month(gone.day(endDay)), l, HOKEN_RITU) : amount(l);
    };
    QStringList instead;
    QSet<int> its;
    bool isKnown = true;
    for (int j = 0; j < lines.size(); ++j)
      if (const Row come = lines[j]; areBothCharged(come, gone)) {
        instead << costs(come);
        its << j;
        isKnown &= known.contains({idOf(come), idOf(gone)});
      }
    const Charged which =
        isKnown ? Both : askWhichIsCharged(t, gone, QStringList{costs(gone)} + instead, endsLater, asked);
    (which == OnlyFormer ? free : paid) += its;
    if (which != OnlyNew) continue;
    agreeWithEnd(lines, i, {Period::NoCharge});
    if (!endsLater) chargeAs(lines, i, Period::NoCharge, HOKEN_RITU);
  }
  for (const int come : free - paid) {
    leaveFree(lines, come);
    chargeAs(lines, come, Period::NoCharge, HOKEN_RITU);
  }
}

void askAboutExchanges(Transaction &t, const Row &voucher) {
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.OWARI >= :FIRST order by S.NO_ID",
      {{"USER", voucher["HON_CODE"]}, {"FIRST", Month(voucher.day("REN_SYOU_KAISI_DAY")).first()}});
  QList<Row> before = lines.all();
  before.removeIf([&](const Row &line) { return line["DEN_NO"] == voucher["DEN_NO"]; });
  askAboutExchanges(t, lines, before, Cycle::read().openMonth(), voucher.integer("HOKEN_RITU"));
  applyLines(t, lines);
}

// Until when the former is rented

static QString word(QDate day) { return QString("%1月%2日").arg(day.month()).arg(day.day()); }

// Of the month that its charge is for: a later end leaves it whole.
static qint64 daysUntil(const Row &line, QDate end, Month open) {
  const auto after = [=](QDate day) { return Month(day) == open ? daysLeftInMonth(day) : 0; };
  const qint64 ifNotEnded = qMin(line.integer("RENTARU_NISUU") + after(line.day(endDay)), open.days());
  return qMax<qint64>(1, ifNotEnded - after(end));
}

static void endOn(RowSet &lines, int row, QDate end) {
  const Row was = lines[row];
  lines.set(row, endDay, end);
  moveEnd(lines, row, was);
}

static void chargeAsAgreed(Transaction &t, RowSet &lines, Month open) {
  const qint64 user = lines[0].integer("HON_CODE");
  const Stays stays = staysOf(t, user);
  const Terms terms = termsOf(t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}}));
  for (int i = 0; i < lines.size(); ++i)
    chargeAs(lines, i, agreedPeriod(lines[i], stays, open), terms.HOKEN_RITU);
  applyLines(t, lines);
}

static void rentUntil(Transaction &t, RowSet &lines, QDate end, Month open) {
  QList<qint64> fetched;
  for (int i = 0; i < lines.size(); ++i) {
    if (lines[i].integer("HIWARI_F") != Proration::ByDay)
      lines.set(i, "RENTARU_NISUU", daysUntil(lines[i], end, open));
    endOn(lines, i, end);
    lines.set(i, "HIKIAGE_DAY", end);
    fetched << lines[i].integer("NO_ID");
  }
  chargeAsAgreed(t, lines, open);
  requestPickups(t, fetched);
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
  RowSet then;
  then.take({lines.all(), lines[0].columns});
  QString goods;
  for (int i = 0; i < then.size(); ++i) {
    endOn(then, i, fetched);
    goods += QString("\n%1　%2分 %3")
                 .arg(then[i].text("HINMEI"), Month(fetched).text(),
                     chargedPeriods.text(agreedWithEnd(then[i]).period));
  }
  if (t.asks("次の商品は、" + word(end) + "に終了の予定です。引上が、" + word(fetched) +
                 "になる場合は、その日までレンタルしますか。" + goods,
          word(fetched) + "までレンタル", word(end) + "に終了"))
    rentUntil(t, lines, fetched, open);
}

// Only what is new was to be charged for the month in which the former ends, and that comes in a later one.
static void askIfFormerIsCharged(Transaction &t, const Row &delivery, QDate planned) {
  const Month open = Cycle::read().openMonth(), comes(delivery.day("GOES"));
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select * from DEN_SUB where HON_CODE = :USER and SERVISE_CODE = :SERVICE and END_F = :ENDED"
      " and MITUMORI_F = :RENTED and SYURIXYOU_KIKAN_F = :FREE order by NO_ID",
      {{"USER", delivery["HON_CODE"]}, {"SERVICE", delivery["SERVISE_CODE"]}, {"ENDED", LineEnd::Ended},
          {"RENTED", Stage::Ordered}, {"FREE", Period::NoCharge}});
  lines.filter([=](const Row &l) {
    const QDate end = l.day(endDay);
    return Month(end) >= open && Month(end) < comes && qAbs(end.daysTo(planned)) <= 14;
  });
  if (!lines.size()) return;
  QString goods;
  for (const Row &l : lines.all()) goods += "\n" + word(l.day(endDay)) + "に終了　" + l.text("HINMEI");
  if (!t.asks("新しい商品は、" + word(delivery.day("GOES")) +
                  "に届きます。次の商品は、終了月が請求無しになっています。" + goods + "\n\n請求しますか。",
          "請求する", "請求無しのまま"))
    return;
  for (int i = 0; i < lines.size(); ++i) leaveEndToContract(lines, i);
  chargeAsAgreed(t, lines, open);
}

// When his goods come and go, by their line and C_F
using Trips = std::map<std::pair<qint64, qint64>, Row>;

static Trips tripsOf(Transaction &t, const QList<qint64> &users) {
  Trips all;
  for (const QString &some : numberLists(users))
    for (const Row &trip : t.rows(QString(R"(
             select S.HON_CODE, S.DEN_NO, S.MITUMORI_F, S.KANRIXYOU_F, S.SERVISE_CODE, Y.SUB_NO, Y.C_F, Y.YOTEI_DAY, %1 GOES
             from DEN_SUB S join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0
             where S.HON_CODE in (%2) and Y.C_F in (:DELIVERY, :PICKUP))")
                                      .arg(goesOn, some),
             goingCodes))
      all.insert({{trip.integer("SUB_NO"), trip.integer("C_F")}, trip});
  return all;
}

static bool isPickup(const Row &trip) { return trip.integer("C_F") == Trip::Pickup; }

static bool isSameUser(const Row &a, const Row &b) { return a["HON_CODE"] == b["HON_CODE"]; }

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
  std::map<QDate, QSet<qint64>> fetched;
  QSet<qint64> demos;
  QList<std::pair<Row, QDate>> later;
  for (const auto &[line, trip] : after) {
    const auto was = before.find(line);
    if (was == before.end() || was->second["GOES"] == trip["GOES"]) continue;
    if (isPickup(trip)) fetched[trip.day("GOES")] << trip.integer("SUB_NO");
    if (trip.integer("MITUMORI_F") == Stage::DemoOrdered && !isPickup(trip) &&
        trip["YOTEI_DAY"] == was->second["YOTEI_DAY"])
      demos << trip.integer("DEN_NO");
    if (trip.integer("MITUMORI_F") == Stage::Ordered && !isPickup(trip))
      later << std::pair(trip, was->second.day("GOES"));
    for (const auto &[_, pickup] : after)
      if (replaces(was->second, pickup) && isAlone(pickup))
        fetched[trip.day("GOES")] << pickup.integer("SUB_NO");
  }
  for (const qint64 demo : demos) lendFromNextVisit(t, demo);
  tellWhoFetches(t, toFetch);
  for (const auto &[day, lines] : fetched) askUntilWhenRented(t, lines.values(), day);
  for (const auto &[delivery, planned] : later) askIfFormerIsCharged(t, delivery, planned);
}

void changeOrdered(Transaction &t, Voucher &v, const Writing &how) {
  moveExchanges(t, {v.header.integer("HON_CODE")}, [&] { writeAndTellSuppliers(t, v, how); });
}
