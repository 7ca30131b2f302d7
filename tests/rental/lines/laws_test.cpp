// Two facts of a rental's life, typed in any order, on any day, in one save or two, wrongly at first, or
// beside something that is taken back: each time the months come out the same. Nothing is reckoned here.
// Hundreds of users rent the same and live the same; only the typing differs.
//
// Whoever types knows what is true: he answers by it, and a month that was agreed to be half for all is half
// whatever he enters next. Left out are facts that exclude each other, and choices that somebody has changed
// on purpose. An end that is typed while he seems to be away all month tells nothing of what was agreed for
// it.
//
// Each run takes a share of the pairs. After a change to a rule of stays, ends or periods, take them all:
//   LAWS_EVERY=1 build/tests --gtest_filter='Rentals.*'
#include <gtest/gtest.h>

#include <QRegularExpression>

#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction_form.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "tests/operator/stored.h"
#include "tests/year/windows.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"

namespace {
constexpr auto Away = Decision::Suspend, Back = Decision::Resume, End = Decision::End;
enum Goods { Wheelchair, Cushion, Walker, All };  // nothing happens to the second wheelchair
const QStringList names{"自走式車いす 軽量型", "車いすクッション", "四輪歩行車"};

QDate june(int day) { return {2026, 6, day}; }
QDate july(int day) { return {2026, 7, day}; }
QString said(QDate day) { return day.toString("d MMM"); }
const QDate endOfJune = june(30);

struct Desk;
struct Truth;
struct Entry {
  QDate known;
  std::function<void(Desk &)> type;
  std::function<void(qint64 user, const Truth &)> deliver = {};  // on a screen of its own
};

struct Slip {
  QString what;
  QList<Entry> wrong, right;
  bool isFoundLate = false;
};

struct Fact {
  QString name;
  enum Kind { Stays, Ends, Costs, Comes, Counts } kind;
  Goods goods;
  QDate first, last;  // that it speaks of; who is still away has no last one
  qint64 period;      // that it gives its month
  QList<Entry> typing;
  QList<Slip> slips = {};
  QList<Entry> takeBack = {};
  bool isByTheDay = false;

  bool isOfJune() const { return first <= endOfJune; }
};
using Facts = QList<const Fact *>;

bool isAway(const Facts &facts, QDate first, QDate last, const Facts &notBack = {}) {
  const auto on = [&](QDate day) {
    return std::ranges::any_of(facts, [&](const Fact *f) {
      const bool isBack = f->last.isValid() && f->last <= day && !notBack.contains(f);
      return f->kind == Fact::Stays && f->first <= day && !isBack;
    });
  };
  for (QDate day = first; day <= last; day = day.addDays(1))
    if (!on(day)) return false;
  return true;
}

struct Truth {
  Facts facts, notBack, story;  // what is known so far; and what he finds out when he is asked

  const Fact *endOfAll() const {
    for (const Fact *f : facts)
      if (f->kind == Fact::Ends && f->goods == All) return f;
    return nullptr;
  }
  // What was agreed for all holds for each that was still there.
  qint64 period(Month m, Goods of, QDate until) const {
    qint64 period = Period::Full;
    for (const Fact *f : facts)
      if ((f->goods == All || f->goods == of) && Month(f->first) == m && f->first <= until)
        period = qMax(period, f->period);
    return period;
  }
  bool answers(const QString &question) const {
    static const QRegularExpression day("(\\d+)月(\\d+)日");
    QList<QDate> days;
    for (auto i = day.globalMatch(question); i.hasNext();) {
      const auto m = i.next();
      days << QDate(2026, m.captured(1).toInt(), m.captured(2).toInt());
    }
    if (question.contains("同じ日に終了しましたか")) return endOfAll();
    if (question.contains("に訂正しますか"))  // the day on which he left
      return std::ranges::none_of(
          story, [&](const Fact *f) { return f->kind == Fact::Stays && f->first == days[0]; });
    if (question.contains("再開を取り消して")) return isAway(story, days[1], days[0]);
    if (question.contains("も、休止していましたか")) return isAway(story, days[1], days[1]);
    if (question.contains("自宅に戻りましたか")) return isAway(story, days[1], days[0]);
    return true;  // all goods have come
  }
  void answer(Transaction &t) const {
    t.answer = [this](const Question &q) { return answers(q.text) ? QList{0} : QList<int>(); };
  }
};

struct Choice {  // that is typed though another is right
  qint64 period = 0;
  int days = 0;
};

// A user's rentals on screen: of the month at hand, or June's record
struct Desk {
  const Truth &truth;
  std::unique_ptr<RunningRentals> running;
  std::unique_ptr<RecordCorrection> record;
  bool isLeftOnRentals = false;  // they are offered after the save, and he says the same there

  Desk(qint64 user, const Truth &truth, bool inRecord) : truth(truth) {
    if (inRecord)
      record = std::make_unique<RecordCorrection>(Correcting::LastMonth, recordOfMonth(user, {2026, 6}));
    else
      running = std::make_unique<RunningRentals>(user);
    rentals().asks = [this](const QString &question, auto &&...) { return this->truth.answers(question); };
  }
  RentedMonth &rentals() {
    if (running) return *running;
    return *record;
  }

  void decide(Decision::What what, QDate day, Choice typed = {}) {
    const Month month = rentals().month();
    Decision d{.what = what,
        .day = day,
        .period = typed.period ? typed.period : truth.period(month, All, month.last()),
        .days = 1,
        .reason = what == End ? "転居" : "入院",
        .pickupDay = july(20),
        .of = month};
    if (what == End && isAway(truth.facts, month.first(), day.addDays(-1), truth.notBack))
      d.period = Period::NoCharge;
    if (what == Back && running) d.period = qMin<qint64>(d.period, Period::Half);  // who is back is charged
    QList<Step> steps = year::entered(d);
    if (typed.days) steps << type("月日数", QString::number(typed.days));
    if (what == End && running) steps << pickIn("引上依頼区分", "当社が引上") << press("利用者");
    year::visit([&] { running ? ::decide(nullptr, *running, what) : changeState(nullptr, *record, what); },
        steps << press("閉じる"));
  }

  void changeLine(int line, const QList<Step> &steps) {
    if (line < 0) throw Refused("この商品は、ありません。");
    handLine(rentals(), line);
    QList<Step> fetched;  // whoever ends all there isn't asked by whom
    if (record && dmdata.line.integer("END_F") == LineEnd::Ended && !dmdata.line.integer("HIKI_TAN_F"))
      fetched = {pickIn("引上依頼区分", "当社が引上"), press("利用者")};
    year::visit([this] { running ? show<Trentanhenkoufrm>(nullptr) : show<Trentanhenkoufrm_k>(nullptr); },
        fetched + steps + QList<Step>{press("閉じる")});
    rentals().takeLine(line, dmdata.line);
  }
  void change(Goods goods, const QList<Step> &steps) {
    const RowSet &lines = rentals().lines;
    const QString id = running ? "NO_ID" : "SUBNO_ID";
    int first = -1;
    for (int i = 0; i < lines.size(); ++i)
      if (lines[i].text("HINMEI") == names[goods])
        if (first < 0 || lines[i].integer(id) < lines[first].integer(id)) first = i;
    changeLine(first, steps);
  }
  Step choosePeriod(qint64 period) const { return press(QStringList{"", "全月", "半月", "請求無"}[period]); }

  void save() {
    RowSet &lines = rentals().lines;
    for (int i = 0; i < lines.size(); ++i) {  // an OK for each
      if (lines[i].integer("kakunin") != LineOk::Awaited) continue;
      if (record) {
        record->setPeriod(i, Period::Code(lines[i].integer("RENTARU_KIKAN_F")));
      } else {
        lines.set(i, "kakunin", LineOk::Given);
        if (!MEISAI_KEISAN(lines, i, 90)) waiveCharge(lines, i);
      }
    }
    (record ? record->typed : running->difference).set("RIYUU", "その他");
    record ? record->check() : running->check();
    isLeftOnRentals = record && !record->leftOnRentals().isEmpty();
    committed([&](Transaction &t) {
      truth.answer(t);
      record ? void(record->write(t)) : running->write(t);
    });
  }
};

// The facts

std::function<void(Desk &)> decided(Decision::What what, QDate day, Choice typed = {}) {
  return [=](Desk &d) { d.decide(what, day, typed); };
}
qint64 otherThan(qint64 period) { return period == Period::Full ? Period::Half : Period::Full; }
QString inWords(qint64 period) { return period == Period::Full ? "" : ", " + chargedPeriods.text(period); }

Fact stay(QDate left, QDate back, qint64 period = Period::Full) {
  const Entry leaves{left, decided(Away, left)}, returns{back, decided(Back, back)};
  Fact f{"away since " + said(left) + (back.isValid() ? " until " + said(back) : "") + inWords(period),
      Fact::Stays, All, left, back, period, {leaves}};
  f.slips = {{"another day", {{left, decided(Away, left.addDays(-1))}}, {leaves}},
      {"another period", {{left, decided(Away, left, {otherThan(period)})}}, {leaves}}};
  f.takeBack = {{left, decided(Back, left)}};
  const bool isOfJune = Month(left) == Month(endOfJune);
  if (isOfJune && !(back <= endOfJune && back.isValid()))
    f.slips << Slip{"a day of July", {{july(4), decided(Away, july(4))}}, {leaves}, true};
  if (!back.isValid()) return f;
  f.typing << returns;
  for (Slip &s : f.slips) s.wrong << returns;
  if (isOfJune && back <= endOfJune)
    f.slips << Slip{"a return in July", {leaves, {july(5), decided(Back, july(5))}}, {returns}, true};
  f.slips[1].right << returns;
  f.slips << Slip{"another return", {leaves, {back, decided(Back, back.addDays(1))}}, {returns}};
  if (Month(left) == Month(back))
    f.slips << Slip{"the days known already",
        {{left, decided(Away, left, {0, Month(left).days() - int(left.daysTo(back)) - 1})}, returns}, {}};
  return f;
}

// The firm knows since May that he is away.
Fact stayedSinceMay(QDate back) {
  Fact f = stay({2026, 5, 20}, back);
  f.typing.removeFirst();
  f.slips = {};
  f.takeBack = {};
  if (back.isValid()) f.slips = {{"another return", {{back, decided(Back, back.addDays(2))}}, f.typing}};
  return f;
}

const Fact inHospital = stayedSinceMay({});

QList<Step> ended(QDate day) {
  return {type("レンタル終了日", day.toString("yyyyMMdd")), type("引上日", "20260720"),
      type("引上時間", "AM"), pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("終了確認")};
}

Fact oneEnds(Goods goods, QDate day, qint64 period) {
  const auto ends = [=](QDate on, qint64 typed = 0) {
    return [=](Desk &d) {
      const qint64 its = typed ? typed : d.truth.period(Month(day), goods, day);
      d.change(goods, ended(on) << d.choosePeriod(its));
    };
  };
  const QList<Entry> right{{day, ends(day)}};
  return {QString(goods == Wheelchair ? "wheelchair" : "cushion") + " ends on " + said(day) + inWords(period),
      Fact::Ends, goods, day, day, period, right,
      {{"another day", {{day, ends(day.addDays(2))}}, right},
          {"another period", {{day, ends(day, otherThan(period))}}, right},
          {"a day of July", {{july(5), ends(july(5))}}, right, true}},
      {{day, [=](Desk &d) {
          const Fact *all = d.truth.endOfAll();  // it has ended then, with the others
          if (!all) return d.change(goods, {press("終了取消")});
          d.change(goods, ended(all->first) << d.choosePeriod(d.truth.period(Month(day), All, all->first)));
        }}}};
}

Fact endsByTheDay(QDate day) {  // with the figures of its days
  Fact f = oneEnds(Wheelchair, day, Period::Full);
  f.name += ", by the day";
  f.isByTheDay = true;
  f.slips = {};
  f.typing = {{day, [=](Desk &d) {
                 d.change(Wheelchair,
                     ended(day) << press("全月") << press("日割") << year::typeFigures(240, 2400, 1240));
               }}};
  f.takeBack = {{day, [](Desk &d) {
                   d.change(Wheelchair, QList<Step>{press("通常")} + year::typeFigures(600, 6000, 3100)
                                            << press("終了取消"));
                 }}};
  return f;
}

Fact allEnd(QDate day, qint64 period) {
  const QList<Entry> right{{day, decided(End, day)}};
  const auto takeBack = [=](Desk &d) {
    for (int i = 0; i < d.rentals().lines.size(); ++i)
      if (d.rentals().lines[i].day("RENTARU_SYURIXYOU_DAY") == day) d.changeLine(i, {press("終了取消")});
  };
  return {"all end on " + said(day) + inWords(period), Fact::Ends, All, day, day, period, right,
      {{"another day", {{day, decided(End, day.addDays(2))}}, right},
          {"another period", {{day, decided(End, day, {otherThan(period)})}}, right},
          {"a day of July", {{july(5), decided(End, july(5))}}, right, true}},
      {{day, takeBack}}};
}

Fact costsLess(QDate since) {
  const auto costs = [=](int units) {
    return QList<Entry>{
        {since, [=](Desk &d) { d.change(Wheelchair, year::typeFigures(units, units * 10, 3100)); }}};
  };
  return {"wheelchair costs 5,000 since " + said(since), Fact::Costs, Wheelchair, since, since, Period::Full,
      costs(500), {{"another price", costs(550), costs(500)}}, costs(600)};
}

Fact halfMonth(QDate day) {
  const Month month(day);
  const QList<Entry> its{{day,
      [=](Desk &d) { d.change(Cushion, {d.choosePeriod(d.truth.period(month, Cushion, month.last()))}); }}};
  return {"cushion costs half in " + day.toString("MMMM"), Fact::Costs, Cushion, day, day, Period::Half, its,
      {}, its};
}

// The office knows better than the count.
Fact servedLess(QDate day) {
  const auto add = [=](int days) {
    return QList<Entry>{{day, [=](Desk &d) {
                           RowSet &of = d.running ? d.running->days : d.record->record;
                           const QString shown = d.running ? "NIXTUSUU" : "SERVICE_DAY";
                           of.set(0, shown, of[0].integer(shown) + days);
                         }}};
  };
  return {"a day less", Fact::Counts, All, day, day, Period::Full, add(-1), {}, add(1)};
}

void deliver(qint64 user, const Truth &truth, QDate start) {
  Voucher v;
  for (const auto rule : deliveryRules) rule(v);
  openDelivery(v, user + 100'000);
  v.header.set("REN_SYOU_KAISI_DAY", start);
  MEISAI_KEISAN(v.lines, 0, 90);
  v.lines.set(0, "kakunin", LineOk::Given);
  refuseAny(completionDays(v));
  committed([&](Transaction &t) {
    truth.answer(t);
    completeRental(t, v);
  });
}
Fact walkerComes(QDate day) {
  const auto since = [](QDate start) {
    return [=](qint64 user, const Truth &truth) { deliver(user, truth, start); };
  };
  const Entry correction{
      day, [=](Desk &d) { d.change(Walker, {type("レンタル開始日", day.toString("yyyyMMdd"))}); }};
  return {"walker comes on " + said(day), Fact::Comes, Walker, day, day, Period::Full,
      {{day, {}, since(day)}}, {{"another start", {{day, {}, since(day.addDays(-2))}}, {correction}}}};
}

const QList<Fact> facts{walkerComes(june(13)), stayedSinceMay(june(5)), stayedSinceMay({}),
    stay(june(3), june(8)), stay(june(12), june(20)), stay(june(12), {}), stay(june(12), {}, Period::Half),
    stay(june(12), june(20), Period::Half), stay(june(2), {}, Period::NoCharge), stay(june(12), july(6)),
    oneEnds(Wheelchair, june(12), Period::Half), oneEnds(Wheelchair, june(25), Period::Full),
    oneEnds(Cushion, june(9), Period::NoCharge), oneEnds(Cushion, june(24), Period::Full),
    endsByTheDay(june(12)), allEnd(june(22), Period::Full), allEnd(june(10), Period::Half),
    allEnd(june(2), Period::NoCharge), costsLess(june(1)), halfMonth(june(5)), servedLess(june(15)),
    stay(july(4), july(8)), stay(july(5), {}, Period::Half), oneEnds(Wheelchair, july(10), Period::Half),
    allEnd(july(9), Period::Full), costsLess(july(4))};

// Nobody leaves, or gets something, after all has ended. What is free has no price.
bool fit(const Fact &a, const Fact &b) {
  if (a.kind == b.kind) {
    if (a.kind == Fact::Counts) return false;
    if (a.kind == Fact::Stays)
      return (a.last.isValid() && a.last < b.first) || (b.last.isValid() && b.last < a.first);
    if (a.kind != Fact::Ends) return a.goods != b.goods;
    return a.goods != b.goods && !(a.goods == All && a.first <= b.first) &&
           !(b.goods == All && b.first <= a.first);
  }
  if (b.kind == Fact::Counts || (b.kind == Fact::Ends && a.kind != Fact::Counts)) return fit(b, a);
  if (a.kind == Fact::Counts)  // whoever ends all is asked for the days anew
    return b.period != Period::NoCharge && b.isOfJune() && b.first >= june(1) &&
           !(b.kind == Fact::Ends && b.goods == All);
  if (a.kind != Fact::Ends) return a.period != Period::NoCharge && b.period != Period::NoCharge;
  if (a.isByTheDay) return b.period != Period::NoCharge && b.goods != Wheelchair;
  if (b.kind == Fact::Costs)
    return (a.goods != All && a.goods != b.goods) || (b.first <= a.first && a.period != Period::NoCharge);
  return a.goods != All || (b.first < a.first && !(b.last.isValid() && b.last > a.first));
}

// A life, and how it is typed

struct Typing {
  QDate day;
  const Fact *fact;
  QString how;  // "" as it is
  Entry entry;
  bool inRecord = false, joins = false;  // the save before
};
struct Life {
  Facts facts;  // that are true in the end
  QList<Typing> typed = {};
  qint64 user = 0;
  Truth truth = {};
  QStringList refused = {};

  QString told() const {
    QStringList all;
    for (const Typing &t : typed) {
      const QString one = (t.joins ? "+ " : said(t.day) + (t.inRecord ? " in June's record " : " ")) + "「" +
                          t.fact->name + "」" + t.how;
      if (all.isEmpty() || all.last() != one) all << one;
    }
    return all.join("; ");
  }
};

using Typed = QList<Typing>;
Typed as(const QList<Entry> &entries, const Fact *f, QDate day, const QString &how = {}) {
  Typed all;
  for (const Entry &e : entries)
    all << Typing{qMax(day, e.known), f, how, e, day > endOfJune && e.known <= endOfJune};
  return all;
}
Typed onItsDay(const Fact *f) {
  Typed all;
  for (const Entry &e : f->typing)
    all << Typing{e.known > endOfJune ? qMax(e.known, july(6)) : e.known, f, {}, e};
  return all;
}
Typed on(QDate day, const Fact *f) { return f->isOfJune() ? as(f->typing, f, day) : onItsDay(f); }

Life life(const Facts &facts, Typed typed) {
  std::ranges::stable_sort(typed, {}, &Typing::day);
  return {facts, typed};
}
Life asItHappens(const Facts &facts) {
  Typed typed;
  for (const Fact *f : facts) typed << onItsDay(f);
  return life(facts, typed);
}

QList<Life> typedOtherwise(const Fact *x, const Fact *y) {
  const Facts both{x, y};
  const QDate last = endOfJune, late = july(12);
  const bool isLate = x->isOfJune() && x->kind != Fact::Comes, ofJune = x->isOfJune() && y->isOfJune();
  QList<Life> all{life(both, on(last, x) + on(last, y))};
  if (!x->isOfJune() && y->kind != Fact::Comes)
    all << life(both, as(x->typing, x, late) + as(y->typing, y, july(13)));
  if (isLate) all << life(both, on(last, y) + as(x->typing, x, late));
  if (ofJune && x->typing.size() > 1)  // his return was forgotten at first
    all << life(both, on(last, x).mid(0, 1) + on(last, y) + on(last, x).mid(1));
  if (isLate && x->typing.size() > 1) {
    Typed known = on(last, x);
    for (Typing &t : as(x->typing.mid(1), x, late)) known[known.size() - 1] = t;
    all << life(both, known + on(last, y)) << life(both, on(last, y) + known);
  }
  if (isLate && !y->isOfJune()) all << life(both, as(x->typing, x, july(5)) + on(last, y));
  if (isLate && ofJune && y->kind != Fact::Comes) {
    all << life(both, as(x->typing, x, july(5)) + as(y->typing, y, july(5)));
    Typed atOnce = on(last, x) + on(last, y);
    for (int i = 1; i < atOnce.size(); ++i) atOnce[i].joins = atOnce[i].day == last;
    all << life(both, atOnce);
  }
  // What was typed while all of them were charged less says nothing of the others.
  const bool coversIt = x->period != Period::Full && (y->goods == All || y->period != Period::Full);
  for (const Slip &s : x->slips) {
    if (s.what == "another period" && (coversIt || y->period != Period::Full || y->goods == All)) continue;
    const QString how = " with " + s.what;
    const Typed wrong = as(s.wrong, x, last, how);
    const bool fitsJuly = x->isOfJune() && y->kind != Fact::Stays && !(y->kind == Fact::Ends && ofJune);
    if (s.isFoundLate && !fitsJuly) continue;  // he would not be there
    if (!s.isFoundLate) all << life(both, wrong + on(last, y) + as(s.right, x, last, " put right"));
    if (isLate && !s.right.isEmpty())
      all << life(both, wrong + on(last, y) + as(s.right, x, late, " put right"));
  }
  // Whoever takes one end back types when it ended with the others: here where all is of one month.
  const bool endedWithOthers = x->kind == Fact::Ends && y->kind == Fact::Ends && y->goods == All;
  if (x->takeBack.isEmpty() || (endedWithOthers && (x->isByTheDay || !ofJune))) return all;
  Typed mistaken = on(last, x), known = mistaken;
  if (isLate) known.removeIf([=](const Typing &t) { return t.day > last; });
  const QDate found = x->isOfJune() ? last : july(13);
  const Typed takenBack = as(x->takeBack, x, found, " taken back");
  const bool isKnownFirst = !x->isOfJune() && x->first < y->first;
  if (!coversIt || !isKnownFirst) all << life({y}, on(last, y) + known + takenBack);
  if (coversIt) return all;
  all << life({y}, known + on(last, y) + takenBack);
  if (isLate) all << life({y}, mistaken + on(last, y) + as(x->takeBack, x, late, " taken back"));
  return all;
}

// The crowd

constexpr qint64 firstUser = 100'000;

void copyRows(Transaction &t, const QString &table, const Row &like, int n,
    const std::function<Parameters(int)> &with) {
  RowSet rows(table);
  rows.clear();
  rows.unchecked([&] {
    for (int i = 0; i < n; ++i) {
      const int row = rows.add();
      for (const Column &c : *like.columns) rows.set(row, c.name, like[c.name]);
      put(rows, row, with(i));
    }
  });
  rows.apply(t);
}

void found(QList<Life> &lives) {
  const int n = int(lives.size());
  const auto whose = [](int i) { return Parameters{{"HON_CODE", firstUser + i}, {"DEN_NO", firstUser + i}}; };
  Clock::set(june(1));
  committed([&](Transaction &t) {
    copyRows(t, "HON_MASTER", t.row("select * from HON_MASTER where HON_CODE = 1020"), n, [](int i) {
      return Parameters{{"HON_CODE", firstUser + i}, {"SHON_CODE", firstUser + i}};
    });
    copyRows(t, "DEN_MAIN", t.row("select * from DEN_MAIN where DEN_NO = 52"), n, whose);
    const Rows lines = t.rows("select * from DEN_SUB where DEN_NO = 52 order by SUBINDEX");
    for (const int line : {0, 1, 0}) copyRows(t, "DEN_SUB", lines[line], n, whose);
    const Row order = t.row("select * from DEN_MAIN where DEN_NO = 217"),
              ordered = t.row("select * from DEN_SUB where DEN_NO = 217 and SUBINDEX = 1");
    for (int i = 0; i < n; ++i) {
      lives[i].user = firstUser + i;
      lives[i].truth.story = lives[i].facts;
      for (const Fact *f : lives[i].facts) {
        if (f->first < june(1)) {  // he is in hospital
          lives[i].truth.facts << &inHospital;
          t.run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY, KIXYUSI_RIYU) values (:USER, :DAY, '入院')",
              {{"USER", lives[i].user}, {"DAY", f->first}});
          showLife(t, lives[i].user);
        }
        if (f->kind != Fact::Comes) continue;
        const Parameters its{{"HON_CODE", lives[i].user}, {"DEN_NO", lives[i].user + 100'000},
            {"NOUHIN_DAY", f->first}, {"KANRIXYOU_DAY", {}}, {"RENTARU_KAISIDAY", f->first}};
        copyRows(t, "DEN_MAIN", order, 1, [&](int) {
          return its + Parameters{{"REN_SYOU_KAISI_DAY", f->first}};
        });
        copyRows(t, "DEN_SUB", ordered, 1, [&](int) { return its; });
      }
    }
  });
}

void type(Life &life, const Typed &save) {  // in one go
  const Typing &first = save[0];
  Clock::set(first.day);
  for (const Typing &t : save) {
    for (Facts *of : {&life.truth.facts, &life.truth.notBack}) of->removeAll(t.fact);
    if (t.entry.known < t.fact->last && !t.how.contains("put right")) life.truth.notBack << t.fact;
    if (t.fact->first < june(1)) life.truth.facts.removeAll(&inHospital);
    if (!t.how.contains("taken back")) life.truth.facts << t.fact;
    if (!life.truth.story.contains(t.fact)) life.truth.story << t.fact;  // by mistake
  }
  const auto at = [&](Desk desk) {
    for (const Typing &t : save) t.entry.type(desk);
    desk.save();
    return desk.isLeftOnRentals;
  };
  try {
    if (first.entry.deliver)
      first.entry.deliver(life.user, life.truth);
    else if (at({life.user, life.truth, first.inRecord}))
      at({life.user, life.truth, false});
  } catch (const std::exception &e) {
    life.refused << said(first.day) + "「" + first.fact->name + "」" + first.how + ": " +
                        QString(e.what()).simplified();
  }
}

void live(QList<Life> &lives, QDate from, QDate to) {
  for (Life &life : lives)
    for (int i = 0; i < life.typed.size(); ++i) {
      Typed save{life.typed[i]};
      while (i + 1 < life.typed.size() && life.typed[i + 1].joins) save << life.typed[++i];
      if (save[0].day >= from && save[0].day <= to) type(life, save);
    }
}

// What costs money or sends somebody somewhere, by user
using Outcome = QMap<QString, QStringList>;
const QList<std::pair<QString, QString>> asked{
    {"charged",
        "select HON_CODE, TUKI || '月 ' || left(HINMEI, 4) || ' ' || M_KINGAKU || '円 ' || TANI2 || '単位"
        " 自己' || RIYOUSA_SEIKYU from SERVICE_TEIKYOU"
        " where MUKOU_F = 1 and M_KINGAKU <> 0 and HON_CODE >= 100000 order by 1, TUKI, HINMEI, SUBNO_ID"},
    {"days",
        "select HON_CODE, TUKI || '月 ' || SERVICE_DAY || '日' from SERVICE_MASTER"
        " where MUKOU_F = 1 and HON_CODE >= 100000 and URIAGE <> 0 order by 1, TUKI"},
    {"billed",
        "select HON_CODE, M_TUKI || '月 ' || ZAN_GAKU || '円' from RIYOU_SEIKYUWORK"
        " where HON_CODE >= 100000 order by 1, M_TUKI"},
    {"away",
        "select HON_CODE, KYUSI_DAY || '～' || coalesce(SAIKAI_DAY, '') from HON_KYUSI"
        " where HON_CODE >= 100000 order by 1, KYUSI_DAY"},
    {"rented",
        "select HON_CODE, left(HINMEI, 4) || '～' || coalesce(RENTARU_SYURIXYOU_DAY || '', M_TANKA || '円')"
        " from RENTARU_TYU where HON_CODE >= 100000 order by 1, HINMEI, NO_ID"},
    {"card",
        "select HON_CODE, REN_F || ' ' || iif(REN_F = 2, RENTARU_KAISI_DAY, '') || '～'"
        " || coalesce(RENTARU_END_DAY, '') || ' ' || coalesce(STOP_F, 0) || ' ' || "
        "coalesce(RENTARU_KIYUSI_DAY, '') || '～'"
        " || coalesce(RENTARU_SAIKAI_DAY, '') from HON_MASTER where HON_CODE >= 100000"},
    {"fetched",
        "select S.HON_CODE, left(HINMEI, 4) || ' ' || Y.YOTEI_DAY from HAISOU_YOTEI Y join DEN_SUB S"
        " on S.NO_ID = Y.SUB_NO where S.HON_CODE >= 100000 and Y.C_F = 2 order by 1, HINMEI, S.NO_ID"},
    {"visited",
        "select CODE, YOTEI || ' ' || YOTEI_DAY from NIXTUPOU_YOTEI where CODE >= 100000"
        " order by 1, YOTEI_DAY, YOTEI"},
    {"bought",
        "select HON_CODE, TUKI || '月 ' || left(HINMEI2, 4) || ' ' || M_ZEINUKI_SIIRE2 || '円'"
        " from KAIGAKE_URIAGE_MASTER where HON_CODE >= 100000 and M_ZEINUKI_SIIRE2 <> 0"
        " order by 1, TUKI, HINMEI2, SUB_NO"}};

QHash<qint64, Outcome> outcomes() {
  QHash<qint64, Outcome> all;
  for (const auto &[what, sql] : asked)
    for (const Row &r : connection->rows(sql))
      all[std::get<qint64>(r.values[0])][what] << display(r.values[1]);
  return all;
}

QString differences(const Outcome &right, const Outcome &is) {
  QString all;
  for (const auto &[what, sql] : asked) {
    QStringList less = right[what], more;
    for (const QString &one : is[what])
      if (!less.removeOne(one)) more << one;
    if (!less.isEmpty() || !more.isEmpty())
      all += "\n    " + what + ": " + less.join(", ") + " -> " + more.join(", ");
  }
  return all;
}

void on(QDate day, const std::function<void(Transaction &)> &run) {
  Clock::set(day);
  committed(run);
}

// The lives that are compared: each with the one that was typed as it happened
struct Crowd {
  QList<Life> lives;
  QMap<Facts, int> right = {};                    // by what is true
  QList<std::pair<Facts, Facts>> strangers = {};  // facts of two things

  void know(const Facts &facts) {
    if (right.contains(facts)) return;
    right[facts] = int(lives.size());
    lives << asItHappens(facts);
  }
  void join(const QList<Life> &typed) {
    for (Life l : typed) {
      std::ranges::sort(l.facts);
      know(l.facts);
      lives << l;
    }
  }
  void joinPair(const Fact *a, const Fact *b) {
    join(typedOtherwise(a, b) + typedOtherwise(b, a));
    if (a->goods == All || b->goods == All || a->goods == b->goods) return;
    for (const Facts &one : {Facts{a}, Facts{b}, Facts{a, b}}) know(one);
    strangers << std::pair(Facts{a}, Facts{b});
  }
};

Crowd gather() {
  const int every = qEnvironmentVariableIsSet("LAWS_EVERY") ? qEnvironmentVariableIntValue("LAWS_EVERY") : 20;
  Crowd crowd;
  crowd.know({});
  int pairs = 0;
  for (const Fact *a = facts.begin(); a != facts.end(); ++a)
    for (const Fact *b = a + 1; b != facts.end(); ++b)
      if (fit(*a, *b) && pairs++ % every == 0) crowd.joinPair(a, b);
  return crowd;
}

QStringList breaches(const Crowd &crowd) {
  const QHash<qint64, Outcome> outcome = outcomes();
  const auto whenRight = [&](const Facts &facts) { return outcome[crowd.lives[crowd.right[facts]].user]; };
  QStringList all;
  for (const Life &l : crowd.lives) {
    if (l.refused.join(' ').contains("この提供月の実績がありません"))
      continue;  // a temporary voucher claims it
    const QString how = differences(whenRight(l.facts), outcome[l.user]);
    if (!how.isEmpty() || !l.refused.isEmpty())
      all << "* " + l.told() + (l.refused.isEmpty() ? "" : "\n    refused: " + l.refused.join("; ")) + how;
  }
  // What happens to one thing and to another adds up.
  for (const auto &[a, b] : crowd.strangers) {
    QMap<QString, int> left;
    for (const auto &[sign, facts] : {std::pair(1, a + b), {-1, a}, {-1, b}, {1, Facts()}})
      for (const char *what : {"charged", "rented", "fetched", "bought"})
        for (const QString &one : whenRight(facts)[what]) left[one] += sign;
    left.removeIf([](auto i) { return !*i; });
    if (!left.isEmpty())
      all << "* 「" + a[0]->name + "」 touches 「" + b[0]->name + "」\n    " +
                 QStringList(left.keys()).join(", ");
  }
  std::ranges::sort(all, {}, &QString::size);
  return all;
}
}  // namespace

TEST(Rentals, comeOutTheSameHoweverTheyAreTyped) {
  Crowd crowd = gather();
  QList<Life> &lives = crowd.lives;
  found(lives);
  live(lives, june(1), endOfJune);
  on(july(3), [](Transaction &t) { confirmMonth(t, {2026, 6}); });
  live(lives, july(4), july(13));
  on(july(14), [](Transaction &t) { buildMonth(t, {2026, 6}); });
  on({2026, 8, 3}, [](Transaction &t) { confirmMonth(t, {2026, 7}); });
  on({2026, 8, 10}, [](Transaction &t) { buildMonth(t, {2026, 7}); });
  const QStringList otherwise = breaches(crowd);
  EXPECT_TRUE(otherwise.isEmpty()) << otherwise.size() << " of " << lives.size() << " lives:\n"
                                   << otherwise.join('\n').toStdString();
}
