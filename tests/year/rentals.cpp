// Users start, are suspended, resume, end and change their share.
#include "purchasing/order.h"
#include "rental/delivery/completion.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/rental.h"
#include "vouchers/charge.h"
#include "vouchers/save.h"
#include "year.h"

namespace year {

void startVoucher(Voucher &v, qint64 user) {
  v.staffGoesWithUser = true;
  v.takeUser(user);
  for (const char *day : {"NOUHIN_DAY", "KANRIXYOU_DAY"}) v.header.set(day, Clock::today());
}

int addProduct(Voucher &v, const Row &product) {
  const int i = v.lines.add();
  v.lines.copy(i, product,
      {{"SYOCODE", "SYOHIN_CODE"}, {"SYOHIN", "HINMEI"}, {"KOUMOKU_CODE", "KOUMOKU_CODE"}, {"STANI", "STANI"},
          {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"}, {"DEI_F", "ZEI_F"}, {"ZEIRITU", "ZEIRITU"},
          {"SIIRESAKICODE", "SIIRESAKI_CODE"}, {"SIIRE", "SIIRESAKI_NAME"}, {"NEBIKI_F", "NEBIKI_F"}});
  set(v.lines, i, {{"SUBINDEX", i + 1}, {"M_SURIXYOU", 1}, {"H_F", Ordering::Ordered}});
  return i;
}

void order(Year &y, Voucher &v, const Writing &how) {
  y.save([&](Transaction &t) { writeVoucher(t, v, how, Stage::Ordered); });
  y.save([&](Transaction &t) { markOrdered(t, v.header.integer("DEN_NO"), Stage::Ordered); });
}

static QList<qint64> linesOf(Year &y, qint64 user, bool (*which)(const Rented &)) {
  QList<qint64> all;
  for (const auto &[id, line] : y.noted.rented.asKeyValueRange())
    if (line.user == user && which(line)) all << id;
  return all;
}
static bool isOut(const Rented &l) { return !l.ended.isValid(); }
static bool isSuspended(const Rented &l) { return isOut(l) && l.suspended.isValid(); }

// Some prices end in 5 yen, which public funds and the insurance cannot share out.
static void addRented(Year &y, Voucher &v) {
  const Row h = v.header.row();
  const int i = addProduct(v, y.any("select * from SYOHIN_T where REN_F = :ON order by SYOCODE"));
  v.lines.copy(
      i, h, {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
  if (y.oneIn(4)) v.lines.set(i, "M_TANKA", v.lines[i].integer("M_TANKA") + y.oneOf<Yen>({5, 15}));
  if (h.integer("HIYOU_F") == CostClass::SelfPay && y.oneIn(2))
    set(v.lines, i, {{"ZEI_F", TaxClass::Added}, {"ZEIRITU", 0.1_dec}});
  MEISAI_KEISAN(v.lines, i, h.integer("HOKEN_RITU"));
}

void startRental(Year &y, qint64 user) {
  y.need(linesOf(y, user, isSuspended).isEmpty() && linesOf(y, user, isOut).size() < 4);
  const QDate today = Clock::today();
  const qint64 period = y.oneIn(3) ? Period::Half : Period::Full;
  Voucher ordered;
  ordered.start(Business::Rental, "レンタル");
  startVoucher(ordered, user);
  if (!ordered.header.has("RENTARU_KAISIDAY")) ordered.header.set("RENTARU_KAISIDAY", today);
  set(ordered.header, 0,
      {{"REN_SYOU_KAISI_DAY", today}, {"RENTARU_KAISI_F", period}, {"HIWARI_F", Proration::None},
          {"RENTARU_NISUU", today.daysTo(Month(today).last()) + 1}, {"SYOKAI_TENKENBI", today.addDays(10)}});
  for (int n = y.roll(1, 2); n; --n) addRented(y, ordered);
  y.say(user, "period", period);
  order(y, ordered, rentalWriting);

  Voucher v;
  v.open(ordered.header.integer("DEN_NO"));
  v.refreshUser();
  y.save([&](Transaction &t) { completeRental(t, v); });
  y.noted.lastDecision[user] = today;
  for (const Row &l : v.lines.all()) {
    const Rented line{user, l.integer("M_TANKA"), l.integer("M_GENKA"),
        l.integer("ZEI_F") == TaxClass::Added ? l.decimal("ZEIRITU") : Decimal(), Month(today), {}, {},
        {{Month(today), period}}};
    y.noted.rented[l.integer("NO_ID")] = line;
    y.noted.bought.add(user, "COST", line.part(line.cost, Month(today)));
    y.say("line", l["NO_ID"]);
  }
}

// A line that was suspended for all of its last month is not charged for it, whatever is chosen.
void noteDecision(Year &y, qint64 user, const Decision &d) {
  const Month month(d.day);
  for (auto [id, line] : y.noted.rented.asKeyValueRange()) {
    if (id < 0 || line.user != user || (line.ended.isValid() && line.ended < d.day)) continue;
    const bool away = d.what == Decision::End && line.suspended.isValid() && line.suspended < month.first();
    line.period[month] = away ? qint64(Period::NoCharge) : d.period;
    if (d.what == Decision::End)
      line.ended = d.day;
    else
      line.suspended = d.what == Decision::Suspend ? d.day : QDate();
    for (Month m = month + 1; m <= Month::current(); m = m + 1)
      line.period[m] = line.runs() ? Period::Full : Period::NoCharge;
  }
}

// Each line is opened and closed, as its OK asks for.
static void store(Year &y, RunningRentals &r) {
  for (int i = 0; i < r.lines.size(); ++i) {
    set(r.lines, i, {{"SEIKATUHOGO_F", r.card["SEIKATUHOGO_F"]}, {"kakunin", "OK"}});
    if (!MEISAI_KEISAN(r.lines, i, r.card.integer("HOKEN_RITU"))) waiveCharge(r.lines, i);
  }
  r.difference.set("RIYUU", "その他");
  r.check();
  y.save([&](Transaction &t) { r.write(t); });
  y.noted.lastDecision[r.card.integer("HON_CODE")] = Clock::today();
}

static qint64 renter(Year &y, bool (*withLine)(const Rented &)) {
  QList<qint64> all = y.users;
  all.removeIf([&](qint64 user) { return linesOf(y, user, withLine).isEmpty(); });
  const qint64 user = y.oneOf(all);
  y.say(user);
  return user;
}

static void decide(Year &y, Decision::What what, qint64 user) {
  Decision d{.what = what, .day = Clock::today(), .period = y.roll(Period::Full, Period::NoCharge), .days = 1};
  d.pickupDay = d.day.addDays(3);
  y.say("period", d.period);
  RunningRentals r(user);
  r.decide(d);
  store(y, r);
  noteDecision(y, user, d);
}

static void endOneLine(Year &y) {
  const qint64 user = renter(y, isOut), id = y.oneOf(linesOf(y, user, isOut));
  const Decision d{.what = Decision::End,
      .day = Clock::today(),
      .period = y.roll(Period::Full, Period::NoCharge),
      .days = 1,
      .pickupDay = Clock::today()};
  Rented &line = y.noted.rented[id];
  y.need(line.runs() && linesOf(y, user, isOut).size() > 1);
  y.say("line", id, "period", d.period);
  RunningRentals r(user);
  markState(r.lines, r.lines.find("NO_ID", id), d);
  markPeriod(r.lines, r.lines.find("NO_ID", id), d);
  store(y, r);
  line.ended = d.day;
  line.period[Month::current()] = d.period;
}

static void changeShare(Year &y) {
  RunningRentals r(renter(y, isOut));
  const qint64 funds = r.card.integer("SEIKATUHOGO_F");
  y.need(r.card.integer("HIYOU_F") == CostClass::Insured && funds != Assistance::Alone);
  if (funds == Assistance::BesideInsurance) {
    set(r.card, 0, {{"SEIKATUHOGO_F", Assistance::None}, {"SIHARA_F", PaymentWay::Collection}, {"SYUKIN", "20"}});
    r.card.copy(r.card.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  } else if (y.oneIn(4))
    set(r.card, 0,
        {{"SEIKATUHOGO_F", Assistance::BesideInsurance}, {"JIXYUKIXYUUSYA_NO", "1234567"},
            {"FUTANSYA_NO", "12345678"}});
  else
    r.card.set("HOKEN_RITU", y.oneOf<qint64>({70, 80, 90}));
  y.say("share", r.card["HOKEN_RITU"], "funds", r.card["SEIKATUHOGO_F"]);
  store(y, r);
}

const QList<Event> rentalEvents{
    {"a rental starts", 14, [](Year &y) { startRental(y, y.oneOf(y.users)); }},
    {"a suspension", 8, [](Year &y) { decide(y, Decision::Suspend, renter(y, isOut)); }},
    {"a resumption", 10, [](Year &y) { decide(y, Decision::Resume, renter(y, isSuspended)); }},
    {"all rentals end", 5, [](Year &y) { decide(y, Decision::End, renter(y, isOut)); }},
    {"one line ends", 8, endOneLine},
    {"a share changes", 8, changeShare},
};

}  // namespace year
