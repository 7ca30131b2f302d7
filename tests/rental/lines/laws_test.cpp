// Two facts of a rental's life, typed in any order, on any day, in one save or two, wrongly at first, or
// beside something that is taken back: each time the months come out the same.
//
// Whoever types knows what is true: he answers by it, and a month that was agreed to be half for all is half
// whatever he enters next. Left out are facts that exclude each other, and choices that somebody has changed
// on purpose. An end that is typed while he seems to be away all month tells nothing of what was agreed for
// it.
#include <QRegularExpression>

#include "activity/schedule.h"
#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction_form.h"
#include "purchasing/codes.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/pickups/completion.h"
#include "rental/schedule/trips.h"
#include "tests/laws/laws.h"
#include "tests/operator/stored.h"
#include "tests/year/windows.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"

using laws::Course, laws::Deed, laws::Law, laws::Outcome, laws::Outcomes;

namespace {
constexpr auto Away = Decision::Suspend, Back = Decision::Resume, End = Decision::End;
enum Goods { Wheelchair, Cushion, Walker, Discount, All };  // nothing happens to the second wheelchair
const QStringList names{"自走式車いす 軽量型", "車いすクッション", "四輪歩行車", "値引"};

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
  enum Kind { Stays, Ends, Costs, Comes, Counts, Terms } kind;
  Goods goods;
  QDate first, last;  // that it speaks of; who is still away has no last one
  qint64 period;      // that it gives its month
  QList<Entry> typing;
  QList<Slip> slips = {};
  QList<Entry> takeBack = {};
  bool isByTheDay = false, isFetched = false, isWheelchair = false, staysLonger = true, isFreeAtFirst = false;

  bool isOfJune() const { return first <= endOfJune; }
  bool isCompletedLate() const { return kind == Comes && typing[0].known > endOfJune; }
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
  return first <= last;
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
    if (question.contains("再開しています。再開日を"))  // or has he left once more in between?
      return std::ranges::none_of(story,
          [&](const Fact *f) { return f->kind == Fact::Stays && f->first > days[1] && f->first < days[0]; });
    if (question.contains("に訂正しますか"))  // the day on which he left
      return std::ranges::none_of(
          story, [&](const Fact *f) { return f->kind == Fact::Stays && f->first == days[0]; });
    if (question.contains("再開を取り消して")) return isAway(story, days[1], days[0]);
    if (question.contains("も、休止していましたか")) return isAway(story, days[1], days[1]);
    if (question.contains("自宅に戻りましたか")) return isAway(story, days[1], days[0]);
    if (question.contains("休止とは別に請求")) return endOfAll()->period == Period::Full;
    if (question.contains("引上済み"))  // and are they still there?
      return std::ranges::none_of(facts, [](const Fact *f) { return f->isFetched; });
    if (question.contains("全額を負担する商品")) return false;
    if (question.contains("両方を請求しますか"))
      return std::ranges::any_of(story, [](const Fact *f) { return !f->staysLonger; });
    return true;  // all goods have come
  }
  void answer(Transaction &t) const {
    t.answer = [this](const Question &q) {
      const bool onlyFormer = q.answers.contains("前の商品だけ請求") &&
                              std::ranges::any_of(story, [](const Fact *f) { return f->isFreeAtFirst; });
      return onlyFormer ? QList{2} : answers(q.text) ? QList{0} : QList<int>();
    };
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

  void decide(Decision::What what, QDate day, Choice typed = {}, const QString &reason = "入院") {
    const Month month = rentals().month();
    Decision d{.what = what,
        .day = day,
        .period = typed.period ? typed.period : truth.period(month, All, month.last()),
        .days = 1,
        .reason = what == End ? "転居" : reason,
        .pickupDay = july(20),
        .of = month};
    // Its dialog counts no days where he seems to be away all month.
    const bool mayBeFree = what == End || day < month.first();
    if (mayBeFree && rentals().daysAfter(d) == Value(qint64(0))) d.period = Period::NoCharge;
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
    year::visit([this] { running ? show<Trentanhenkoufrm>(nullptr) : show<Trentanhenkoufrm_k>(nullptr); },
        steps + QList<Step>{press("閉じる")});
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
  // What is less for his stay alone is shown already.
  QList<Step> chooseWithEnd(Goods goods, QDate day, qint64 agreed) const {
    if (truth.period(Month(day), goods, day) != agreed) return {};
    return {choosePeriod(agreed)};
  }

  void save() {
    RowSet &lines = rentals().lines;
    for (int i = 0; i < lines.size(); ++i) {  // an OK for each
      if (lines[i].integer("kakunin") != LineOk::Awaited) continue;
      if (record) {
        record->setPeriod(i, Period::Code(lines[i].integer("RENTARU_KIKAN_F")));
      } else {
        lines.set(i, "kakunin", LineOk::Given);
        if (!MEISAI_KEISAN(lines, i, rentals().chargedBy().HOKEN_RITU)) waiveCharge(lines, i);
      }
    }
    (record ? record->typed : running->difference).set("RIYUU", "その他");
    isLeftOnRentals = record && !(record->leftOnRentals().isEmpty() && record->leftOnCard().isEmpty());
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
  const QDate known = back > endOfJune ? qMax(back, july(4)) : back;  // once June is confirmed
  const Entry leaves{left, decided(Away, left)}, returns{known, decided(Back, back)};
  Fact f{"away since " + said(left) + (back.isValid() ? " until " + said(back) : "") + inWords(period),
      Fact::Stays, All, left, back, period, {leaves}};
  f.slips = {{"another day", {{left, decided(Away, left.addDays(-1))}}, {leaves}},
      {"another period", {{left, decided(Away, left, {otherThan(period)})}}, {leaves}}};
  f.takeBack = {{left, decided(Back, left)}};
  const bool isOfJune = Month(left) == Month(endOfJune);
  if (isOfJune && (!back.isValid() || back > july(4)))
    f.slips << Slip{"a day of July", {{july(4), decided(Away, july(4))}}, {leaves}, true};
  if (!back.isValid()) return f;
  f.typing << returns;
  for (Slip &s : f.slips) s.wrong << returns;
  if (isOfJune && back <= endOfJune)
    f.slips << Slip{"a return in July", {leaves, {july(5), decided(Back, july(5))}}, {returns}, true};
  f.slips[1].right << returns;
  const QDate another = back.addDays(back == Month(back).last() ? -1 : 1);
  f.slips << Slip{"another return", {leaves, {known, decided(Back, another)}}, {returns}};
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
  if (back.isValid())
    f.slips = {{"another return", {{f.typing[0].known, decided(Back, back.addDays(2))}}, f.typing}};
  return f;
}

// From hospital to a short stay
Fact isMoved(QDate left, QDate moved, QDate back) {
  Fact f = stay(left, back);
  f.name += ", moved on " + said(moved);
  f.slips = {};
  f.typing.insert(1, Entry{moved, [=](Desk &d) { d.decide(Away, moved, {}, "短期入所"); }});
  return f;
}

// He was to come home on that day, and all is suspended from then on.
Fact comesHomeLater(QDate left, QDate planned, QDate back) {
  Fact f = stay(left, back);
  f.name += ", planned for " + said(planned);
  f.slips = {};
  f.typing.insert(1, Entry{planned.addDays(-1), decided(Back, planned)});
  f.typing.insert(2, Entry{planned, decided(Away, planned)});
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
      d.change(
          goods, ended(on) + (typed ? QList{d.choosePeriod(typed)} : d.chooseWithEnd(goods, day, period)));
    };
  };
  const QList<Entry> right{{day, ends(day)}};
  const QList<Entry> onlyDay{{day, [=](Desk &d) { d.change(goods, ended(day)); }}};
  const QDate another = day.addDays(day == endOfJune ? -2 : 2);
  return {QString(goods == Wheelchair ? "wheelchair" : "cushion") + " ends on " + said(day) + inWords(period),
      Fact::Ends, goods, day, day, period, right,
      {{"another day", {{day, ends(another)}}, period == Period::Full ? onlyDay : right},
          {"another period", {{day, ends(day, otherThan(period))}}, right},
          {"a day of July", {{july(5), ends(july(5))}}, right, true}},
      {{day, [=](Desk &d) {
          const Fact *all = d.truth.endOfAll();  // it has ended then, with the others
          if (!all) return d.change(goods, {press("終了取消")});
          d.change(goods, ended(all->first) << d.choosePeriod(d.truth.period(Month(day), All, all->first)));
        }}}};
}

Entry isFetched(QDate day, const QString &goods) {
  return {day, {}, [=](qint64 user, const Truth &) {
            committed([=](Transaction &t) {
              for (const Row &pickup :
                  t.rows("select NO_ID from HIKIAGE_MATI where HON_CODE = :USER and " + goods + " order by 1",
                      {{"USER", user}}))
                completePickup(t, pickup.integer("NO_ID"), {day, Clock::today(), "手塚 誠一", 1});
            });
          }};
}

// The wheelchair that has ended is fetched, or that is put off.
Fact endsAndIsFetched(QDate day, QDate fetched) {
  Fact f = oneEnds(Wheelchair, day, Period::Full);
  f.name += ", fetched on " + said(fetched);
  f.isFetched = true;
  f.slips = {};
  f.typing << isFetched(
      fetched, "NO_ID = (select min(NO_ID) from HIKIAGE_MATI where HON_CODE = :USER and HINMEI = '" +
                   names[Wheelchair] + "')");
  return f;
}
Fact endsAndIsPutOff(QDate day) {
  Fact f = oneEnds(Cushion, day, Period::Full);
  f.name += ", fetched later";
  f.slips = {};
  f.typing << Entry{day.addDays(2), [](Desk &d) {
                      d.change(Cushion, {type("引上日", "20260724"), press("終了確認")});
                    }};
  return f;
}

Fact cushionIsLeftThere(QDate day) {
  Fact f = oneEnds(Cushion, day, Period::Full);
  f.name += ", and is left there";
  f.slips = {};
  f.takeBack = {};
  f.typing = {{day, [=](Desk &d) {
                 const QList<Step> left{type("レンタル終了日", day.toString("yyyyMMdd")),
                     type("引上時間", notFetched), press("終了確認")};
                 d.change(Cushion, left + d.chooseWithEnd(Cushion, day, Period::Full));
               }}};
  return f;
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
  f.takeBack = {{day, [](Desk &d) { d.change(Wheelchair, {press("終了取消")}); }}};
  return f;
}

Fact allEnd(QDate day, qint64 period) {
  const QList<Entry> right{{day, decided(End, day)}};
  const QDate another = day.addDays(day == endOfJune ? -2 : 2);
  const auto takeBack = [=](Desk &d) {
    for (int i = 0; i < d.rentals().lines.size(); ++i)
      if (d.rentals().lines[i].day("RENTARU_SYURIXYOU_DAY") == day) d.changeLine(i, {press("終了取消")});
  };
  return {"all end on " + said(day) + inWords(period), Fact::Ends, All, day, day, period, right,
      {{"another day", {{day, decided(End, another)}}, right},
          {"another period", {{day, decided(End, day, {otherThan(period)})}}, right},
          {"a day of July", {{july(5), decided(End, july(5))}}, right, true}},
      {{day, takeBack}}};
}

Fact allEndAndAreFetched(QDate day, QDate fetched) {
  Fact f = allEnd(day, Period::Full);
  f.name += ", fetched on " + said(fetched);
  f.isFetched = true;
  f.slips = {};
  f.takeBack = {};
  f.typing << isFetched(fetched, "true");
  return f;
}

Fact costsLess(QDate since) {
  const auto costs = [=](int units) {
    return QList<Entry>{
        {since, [=](Desk &d) { d.change(Wheelchair, year::typeFigures(units, units * 10, 3100)); }}};
  };
  return {"wheelchair costs 5,000 since " + said(since), Fact::Costs, Wheelchair, since, since, Period::Full,
      costs(500), {{"another price", costs(550), costs(500)}}, costs(600)};
}

Fact lineChanges(Goods goods, const QString &name, QDate since, const QString &caption, const QString &right,
    const QString &wrong, const QString &before) {
  const auto typed = [=](const QString &figure) {
    return QList<Entry>{{since, [=](Desk &d) { d.change(goods, {type(caption, figure)}); }}};
  };
  return {name + " since " + said(since), Fact::Costs, goods, since, since, Period::Full, typed(right),
      {{"another price", typed(wrong), typed(right)}}, typed(before)};
}

Fact paysCushionAlone(QDate since) {
  const auto payer = [=](bool himself) {
    return QList<Entry>{{since, [=](Desk &d) {
                           const bool all = d.rentals().chargedBy().HIYOU_F == CostClass::SelfPay;
                           d.change(Cushion, {pickIn("費用負担", himself || all ? "自己負担" : "介護保険")});
                         }}};
  };
  return {"he pays for the cushion alone since " + said(since), Fact::Costs, Cushion, since, since,
      Period::Full, payer(true), {}, payer(false)};
}

Fact halfMonth(QDate day) {
  const Month month(day);
  const QList<Entry> its{{day,
      [=](Desk &d) { d.change(Cushion, {d.choosePeriod(d.truth.period(month, Cushion, month.last()))}); }}};
  return {"cushion costs half in " + day.toString("MMMM"), Fact::Costs, Cushion, day, day, Period::Half, its,
      {}, its};
}

// From that month on
Fact shareIs80(QDate day) {
  const auto share = [=](int percent) {
    return QList<Entry>{{day, [=](Desk &d) { d.rentals().head.set("HOKEN_RITU", percent); }}};
  };
  return {"his share is 80 since " + said(day), Fact::Terms, All, day, day, Period::Full, share(80),
      {{"another share", share(70), share(80)}}, share(90)};
}

Fact paysAlone(QDate day) {
  return {"he pays alone since " + said(day), Fact::Terms, All, day, day, Period::Full,
      {{day, [](Desk &d) { d.rentals().head.set("HIYOU_F", CostClass::SelfPay); }}}};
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

constexpr qint64 ofWalker = 1'000'000;  // its voucher's number has this more than its user's

void deliver(qint64 user, const Truth &truth, QDate start, qint64 period) {
  Voucher v;
  for (const auto rule : deliveryRules) rule(v);
  openDelivery(v, user + ofWalker);
  v.header.set("REN_SYOU_KAISI_DAY", start);
  v.header.set("RENTARU_KAISI_F", period);
  v.lines.set(0, "RENTARU_KIKAN_F", period);
  MEISAI_KEISAN(v.lines, 0, v.terms.HOKEN_RITU);
  v.lines.set(0, "kakunin", LineOk::Given);
  refuseAny(completionDays(v));
  committed([&](Transaction &t) {
    truth.answer(t);
    completeRental(t, v);
  });
}
Fact walkerComes(QDate day, qint64 period = Period::Full) {
  const auto since = [=](QDate start) {
    return [=](qint64 user, const Truth &truth) { deliver(user, truth, start, period); };
  };
  const Entry correction{
      day, [=](Desk &d) { d.change(Walker, {type("レンタル開始日", day.toString("yyyyMMdd"))}); }};
  return {"walker comes on " + said(day) + inWords(period), Fact::Comes, Walker, day, day, period,
      {{day, {}, since(day)}}, {{"another start", {{day, {}, since(day.addDays(-2))}}, {correction}}}};
}

// Once its month is confirmed, it is charged from the next one on.
Fact walkerIsCompleted(QDate completed, QDate comes) {
  Fact f = walkerComes(comes);
  f.name += ", completed on " + said(completed);
  f.slips = {};
  f.typing[0].known = completed;
  f.typing[0].deliver = [=](qint64 user, const Truth &truth) {
    deliver(user, truth, qMax(comes, Month(completed).first()), Period::Full);
  };
  return f;
}

Fact hadGoneByThen(Fact f, QDate end) {
  f.name += ", had gone on " + said(end);
  f.last = end;
  f.typing << Entry{july(24), [=](Desk &d) { d.change(Walker, ended(end)); }};
  return f;
}

// Only the new one is charged, unless it goes before the old one does.
Fact wheelchairComes(QDate day, QDate end = {}) {
  Fact f = walkerComes(day);
  f.name.replace("walker", "another wheelchair");
  f.isWheelchair = true;
  if (!end.isValid()) return f;
  f.name += ", ends on " + said(end);
  f.last = end;
  f.staysLonger = end > june(25);
  f.slips = {};
  f.typing << Entry{
      end, [=](Desk &d) { d.change(Walker, ended(end) + d.chooseWithEnd(Walker, end, Period::Full)); }};
  return f;
}

Fact isFreeAtFirst(Fact f) {
  f.name += ", only the old one is charged";
  f.isFreeAtFirst = true;
  return f;
}

const QList<Fact> facts{walkerComes(june(13)), walkerComes(june(5)), stayedSinceMay(june(5)),
    stayedSinceMay({}), stay(june(3), june(8)), stay(june(3), june(8), Period::Half),
    stay(june(12), june(20)), stay(june(12), {}), stay(june(12), {}, Period::Half),
    stay(june(12), june(20), Period::Half), stay(june(2), {}, Period::NoCharge), stay(june(12), july(6)),
    oneEnds(Wheelchair, june(12), Period::Half), oneEnds(Wheelchair, june(25), Period::Full),
    oneEnds(Cushion, june(9), Period::NoCharge), oneEnds(Cushion, june(24), Period::Full),
    endsByTheDay(june(12)), allEnd(june(22), Period::Full), allEnd(june(10), Period::Half),
    allEnd(june(2), Period::NoCharge), costsLess(june(1)), halfMonth(june(5)), servedLess(june(15)),
    shareIs80(june(14)), paysAlone(june(16)), endsAndIsFetched(june(17), june(19)), endsAndIsPutOff(june(18)),
    stay(july(4), july(8)), stay(july(5), {}, Period::Half), oneEnds(Wheelchair, july(10), Period::Half),
    allEnd(july(9), Period::Full), costsLess(july(4)), walkerComes(june(21), Period::Half),
    isMoved(june(12), june(16), june(20)), stay(june(30), july(1)), oneEnds(Cushion, june(30), Period::Full),
    allEnd(june(30), Period::Full), allEnd(june(1), Period::Half), wheelchairComes(june(11)),
    wheelchairComes(june(2), june(27)), wheelchairComes(june(2), june(14)),
    allEndAndAreFetched(june(23), june(24)), paysCushionAlone(june(11)),
    lineChanges(Cushion, "the firm pays 600 for the cushion", june(8), "原価", "600", "650", "700"),
    lineChanges(Discount, "the discount is 300", june(10), "単価", "-300", "-250", "-200"),
    wheelchairComes(june(25)), stay(june(25), july(2)), stay(june(12), june(13)),
    walkerIsCompleted(july(4), june(18)), walkerIsCompleted(june(10), june(13)),
    walkerIsCompleted(july(4), july(1)), walkerComes(june(30)), cushionIsLeftThere(june(19)),
    stay(june(15), july(31)), stayedSinceMay(july(1)), comesHomeLater(june(12), june(15), june(19)),
    hadGoneByThen(walkerIsCompleted(july(5), june(18)), june(25)), isFreeAtFirst(wheelchairComes(june(11))),
    isFreeAtFirst(wheelchairComes(june(25)))};

// Nobody leaves, or gets something, after all has ended. What is free has no price.
bool fit(const Fact &a, const Fact &b) {
  if (a.kind == Fact::Terms || b.kind == Fact::Terms) return a.kind != b.kind;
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
  if (a.isFetched && a.goods == All && b.kind == Fact::Comes) return false;  // it would be left there
  if (a.isOfJune() && a.goods == All && b.isCompletedLate()) return false;   // a temporary voucher claims it
  return a.goods != All || (b.first < a.first && !(b.last.isValid() && b.last > a.first));
}

// How they are typed

struct Typing {
  QDate day;
  const Fact *fact;
  QString how;  // "" as it is
  Entry entry;
  bool inRecord = false, joins = false;  // the save before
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

void learn(Truth &truth, const Typing &t) {
  for (Facts *of : {&truth.facts, &truth.notBack}) of->removeAll(t.fact);
  if (t.entry.known < t.fact->last && !t.how.contains("put right")) truth.notBack << t.fact;
  if (t.fact->first < june(1)) truth.facts.removeAll(&inHospital);
  if (!t.how.contains("taken back")) truth.facts << t.fact;
  if (!truth.story.contains(t.fact)) truth.story << t.fact;  // by mistake
}

void type(qint64 user, Truth &truth, const Typed &save) {  // in one go
  for (const Typing &t : save) learn(truth, t);
  const auto at = [&](Desk desk) {
    for (const Typing &t : save) t.entry.type(desk);
    desk.save();
    return desk.isLeftOnRentals;
  };
  if (save[0].entry.deliver)
    save[0].entry.deliver(user, truth);
  else if (at({user, truth, save[0].inRecord}))
    at({user, truth, false});
}

QString told(const Typed &save) {
  QStringList all;
  for (const Typing &t : save) all << "「" + t.fact->name + "」" + t.how;
  return all.join(" and ") + (save[0].inRecord ? " in June's record" : "");
}

void leftInMay(qint64 user) {
  committed([=](Transaction &t) {
    t.run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY, KIXYUSI_RIYU) values (:USER, :DAY, '入院')",
        {{"USER", user}, {"DAY", inHospital.first}});
    showLife(t, user);
  });
}
void order(qint64 user, const Fact &);  // a walker

Facts knownBefore(const Facts &facts) {
  const bool isAway = std::ranges::any_of(facts, [](const Fact *f) { return f->first < june(1); });
  return isAway ? Facts{&inHospital} : Facts();
}

// What was known before, and then each save
Course course(const Facts &facts, Typed typed) {
  std::ranges::stable_sort(typed, {}, &Typing::day);
  const auto truth = std::make_shared<Truth>(Truth{knownBefore(facts), {}, facts});
  Course all;
  if (!truth->facts.isEmpty()) all << Deed{june(1), "he is in hospital", leftInMay};
  for (const Typing &t : typed) {
    if (t.fact->kind == Fact::Comes &&
        std::ranges::none_of(all, [](auto &d) { return d.name == "a walker is ordered"; }))
      all << Deed{june(1), "a walker is ordered", [f = t.fact](qint64 user) { order(user, *f); }};
  }
  for (int i = 0; i < typed.size(); ++i) {
    Typed save{typed[i]};
    while (i + 1 < typed.size() && typed[i + 1].joins) save << typed[++i];
    all << Deed{save[0].day, told(save), [=](qint64 user) { type(user, *truth, save); }};
  }
  return all;
}
Course asItHappens(const Facts &facts) {
  Typed typed;
  for (const Fact *f : facts) typed << onItsDay(f);
  return course(facts, typed);
}

// Who seemed to be away all June has no record of it: a temporary voucher claims it. Nor has a record of what
// came meanwhile the goods that he had before.
bool lacksRecord(const Facts &facts, Typed typed) {
  std::ranges::stable_sort(typed, {}, &Typing::day);
  Truth known;
  known.facts = knownBefore(facts);
  bool came = false;
  for (const Typing &t : typed) {
    if (t.inRecord && isAway(known.facts, june(1), endOfJune, known.notBack))
      return !came || (t.fact->goods != Walker && t.fact->goods != All);
    learn(known, t);
    came |= t.fact->kind == Fact::Comes && !t.fact->isCompletedLate();
  }
  return false;
}

struct Laws : QList<Law> {
  void add(const QString &law, const Facts &facts, const Typed &typed) {
    if (!lacksRecord(facts, typed)) *this << Law{law, asItHappens(facts), course(facts, typed)};
  }
};

void typedOtherwise(Laws &all, const Fact *x, const Fact *y) {
  const Facts both = x < y ? Facts{x, y} : Facts{y, x};
  const QDate last = endOfJune, late = july(12);
  const bool isLate = x->isOfJune() && x->kind != Fact::Comes, ofJune = x->isOfJune() && y->isOfJune();
  all.add("order", both, on(last, x) + on(last, y));
  if (!x->isOfJune() && y->kind != Fact::Comes)
    all.add("late", both, as(x->typing, x, late) + as(y->typing, y, july(13)));
  if (isLate) all.add("late", both, on(last, y) + as(x->typing, x, late));
  if (ofJune && x->typing.size() > 1)  // his return was forgotten at first
    all.add("order", both, on(last, x).mid(0, 1) + on(last, y) + on(last, x).mid(1));
  if (isLate && x->typing.size() > 1) {
    Typed known = on(last, x);
    for (Typing &t : as(x->typing.mid(1), x, late)) known[known.size() - 1] = t;
    all.add("late", both, known + on(last, y));
    all.add("late", both, on(last, y) + known);
  }
  if (isLate && !y->isOfJune()) all.add("late", both, as(x->typing, x, july(5)) + on(last, y));
  if (isLate && ofJune && y->kind != Fact::Comes) {
    all.add("late", both, as(x->typing, x, july(5)) + as(y->typing, y, july(5)));
    Typed atOnce = on(last, x) + on(last, y);
    for (int i = 1; i < atOnce.size(); ++i) atOnce[i].joins = atOnce[i].day == last;
    if (std::ranges::none_of(atOnce, [](const Typing &t) { return bool(t.entry.deliver); }))
      all.add("pieces", both, atOnce);
  }
  // What was typed while all of them were charged less says nothing of the others.
  const bool coversIt = x->period != Period::Full && (y->goods == All || y->period != Period::Full);
  for (const Slip &s : x->slips) {
    if (s.what == "another period" &&
        (coversIt || y->period != Period::Full || y->goods == All || y->isFreeAtFirst))
      continue;
    const QString how = " with " + s.what;
    const Typed wrong = as(s.wrong, x, last, how);
    const bool fitsJuly = x->isOfJune() && y->kind != Fact::Stays && !(y->kind == Fact::Ends && ofJune);
    if (s.isFoundLate && !fitsJuly) continue;  // he would not be there
    if (!s.isFoundLate) all.add("correction", both, wrong + on(last, y) + as(s.right, x, last, " put right"));
    if (isLate && !s.right.isEmpty())
      all.add("correction", both, wrong + on(last, y) + as(s.right, x, late, " put right"));
  }
  // Whoever takes one end back types when it ended with the others: here where all is of one month.
  const bool endedWithOthers = x->kind == Fact::Ends && y->kind == Fact::Ends && y->goods == All;
  if (x->takeBack.isEmpty() || (endedWithOthers && (x->isByTheDay || !ofJune))) return;
  Typed mistaken = on(last, x), known = mistaken;
  if (isLate) known.removeIf([=](const Typing &t) { return t.day > last; });
  const QDate found = x->isOfJune() ? last : july(13);
  const Typed takenBack = as(x->takeBack, x, found, " taken back");
  const bool isKnownFirst = !x->isOfJune() && x->first < y->first;
  if (!coversIt || !isKnownFirst) all.add("undo", {y}, on(last, y) + known + takenBack);
  // What is agreed for something that has ended goes with its end.
  const bool endedBefore = x->kind == Fact::Ends && (x->goods == All || x->goods == y->goods);
  if (coversIt || (endedBefore && y->period != Period::Full)) return;
  all.add("undo", {y}, known + on(last, y) + takenBack);
  mistaken.removeIf([=](const Typing &t) { return t.day > late; });
  if (isLate) all.add("undo", {y}, mistaken + on(last, y) + as(x->takeBack, x, late, " taken back"));
  for (const Slip &s : x->slips)
    if (x->kind == Fact::Ends && s.what == "another period" && !s.right.isEmpty())
      all.add("undo", {y},
          on(last, y) + as(s.wrong, x, found, " with " + s.what) + as(s.right, x, found, " put right") +
              takenBack);
}

void typedOtherwise(Laws &all, const Fact *x, const Fact *y, const Fact *z) {
  const Facts three{x, y, z};
  Facts typed = three;
  do {
    all.add("order", three, on(endOfJune, typed[0]) + on(endOfJune, typed[1]) + on(endOfJune, typed[2]));
  } while (std::ranges::next_permutation(typed).found);
  const Typed atOnce = on(endOfJune, z) + on(endOfJune, y) + on(endOfJune, x);
  for (const Fact *late : three) {
    if (!late->isOfJune() || late->kind == Fact::Comes) continue;
    Typed known = atOnce;
    known.removeIf([=](const Typing &t) { return t.fact == late; });
    all.add("late", three, known + as(late->typing, late, july(12)));
  }
}

// What happens to one thing leaves the others, also one that looks the same.
template <Goods goods>
Outcome itsOwn(Outcome all) {
  std::erase_if(all, [](const auto &row) { return !row.first.contains(names[goods].left(4) + '1'); });
  return all;
}
void addStrangers(Laws &all, const Fact *a, const Fact *b) {
  static const QList<Outcome (*)(Outcome)> own{
      itsOwn<Wheelchair>, itsOwn<Cushion>, itsOwn<Walker>, itsOwn<Discount>};
  if (a->goods == All || b->goods == All || a->goods == b->goods) return;
  if (a->isWheelchair || b->isWheelchair) return;
  for (const Fact *f : {a, b}) all << Law{"strangers", asItHappens({f}), asItHappens({a, b}), own[f->goods]};
}

// Doors: each fact with all that takes it

Deed at(QDate day, const QString &door, const Fact &f, const std::function<void(Desk &)> &type,
    bool inRecord = false) {
  return {day, f.name + "（" + door + "）", [=](qint64 user) {
            const Truth truth{{&f}, {}, {&f}};
            const auto typed = [&](Desk d) {
              type(d);
              d.save();
              return d.isLeftOnRentals;
            };
            if (typed({user, truth, inRecord})) typed({user, truth, false});
          }};
}
Deed pickupMoves(QDate day, Goods goods, QDate to) {  // in the schedule
  return {day, names[goods] + " goes on " + said(to), [=](qint64 user) {
            committed([&](Transaction &t) {
              const Row its = t.row(R"(
                  select first 1 Y.*, S.HON_CODE, S.HINMEI, S.KANRIXYOU_F, S.HIKIAGE_TIME TIME2 from HAISOU_YOTEI Y
                    join DEN_SUB S on S.NO_ID = Y.SUB_NO
                  where S.HON_CODE = :USER and S.HINMEI = :GOODS and Y.C_F = :PICKUP)",
                  {{"USER", user}, {"GOODS", names[goods]}, {"PICKUP", Trip::Pickup}});
              Row moved = its;
              moved.set("YOTEI_DAY", to);
              moveTrip(t, Edited{moved, its});
            });
          }};
}

QList<Law> ofEnds(QDate day, qint64 period) {
  const QDate late = july(4);
  const Fact all = allEnd(day, period);
  const auto atOnce = [=](Desk &d) { d.decide(End, day); };
  const auto oneByOne = [=](Desk &d) {
    for (int i = 0; i < d.rentals().lines.size(); ++i) d.changeLine(i, ended(day) << d.choosePeriod(period));
  };
  const auto first = [=](Desk &d) { d.change(Cushion, ended(day) << d.choosePeriod(period)); };
  return laws::atEachDoor({{at(day, "全終了", all, atOnce)}, {at(day, "商品ごと", all, oneByOne)},
      {at(late, "前月の全終了", all, atOnce, true)}, {at(late, "前月の商品ごと", all, oneByOne, true)},
      {at(day, "商品", all, first), at(day, "残りは全終了", all, atOnce)},
      {at(day, "商品", all, first), at(late, "残りは前月の全終了", all, atOnce, true)},
      {at(july(12), "翌月の全終了", all, atOnce)}});
}

QList<Law> ofDoors() {
  const QDate late = july(4), later = july(24), next = july(12);
  static const Fact one = oneEnds(Cushion, june(18), Period::Full);
  const auto fetchedLater = [=](Desk &d) {
    d.change(Cushion, {::type("引上日", later.toString("yyyyMMdd")), press("終了確認")});
  };
  const Course ends = asItHappens({&one});
  QList<Law> all = laws::atEachDoor({ends + Course{pickupMoves(june(25), Cushion, later)},
      ends + Course{at(june(25), "引上日", one, fetchedLater)},
      ends + Course{at(late, "前月の引上日", one, fetchedLater, true)},
      ends + Course{pickupMoves(next, Cushion, later)}});
  for (const auto &[day, period] : {std::pair{june(22), Period::Full}, {june(10), Period::Half},
           {june(2), Period::NoCharge}, {june(30), Period::Full}})
    all += ofEnds(day, period);
  // Away, and back
  for (const qint64 period : {Period::Full, Period::Half}) {
    const Fact stays = stay(june(12), {}, period), back = stay(june(12), june(20), period);
    const auto leaves = decided(Away, june(12)), returns = decided(Back, june(20));
    const auto both = [=](Desk &d) {
      leaves(d);
      returns(d);
    };
    all += laws::atEachDoor({{at(june(12), "休止", stays, leaves)},
        {at(late, "前月の休止", stays, leaves, true)}, {at(next, "翌月の休止", stays, leaves)}});
    all += laws::atEachDoor({{at(june(12), "休止", back, leaves), at(june(20), "再開", back, returns)},
        {at(june(20), "休止と再開", back, both)}, {at(late, "前月の休止と再開", back, both, true)},
        {at(june(12), "休止", back, leaves), at(late, "前月の再開", back, returns, true)},
        {at(june(12), "休止", back, leaves), at(next, "翌月の再開", back, returns)},
        {at(next, "翌月の休止と再開", back, both)}});
  }
  // Charged by the day by mistake
  const auto byTheDay = [](Desk &d) {
    d.change(Wheelchair, QList{press("日割")} + year::typeFigures(240, 2400, 1240));
  };
  const auto byTheMonth = [](Desk &d) { d.change(Wheelchair, {press("通常")}); };
  const Course mistaken = ends + Course{at(june(20), "日割", one, byTheDay)};
  all += laws::atEachDoor({ends, mistaken + Course{at(june(24), "通常", one, byTheMonth)},
      mistaken + Course{at(late, "前月の通常", one, byTheMonth, true)}});
  // When the walker came
  const Fact comes = walkerComes(june(13));
  const Deed ordered{june(1), "a walker is ordered", [=](qint64 user) { order(user, comes); }};
  const auto since = [=](QDate start) {
    return Deed{june(13), "walker since " + said(start), [=](qint64 user) {
                  const Truth truth{{&comes}, {}, {&comes}};
                  deliver(user, truth, start, Period::Full);
                }};
  };
  const auto cameOn = [=](Desk &d) { d.change(Walker, {::type("レンタル開始日", "20260613")}); };
  for (const QDate wrong : {june(11), june(15)})
    all += laws::atEachDoor(
        {{ordered, since(june(13))}, {ordered, since(wrong), at(june(20), "開始日", comes, cameOn)},
            {ordered, since(wrong), at(late, "前月の開始日", comes, cameOn, true)}});
  // He pays alone
  const Fact alone = paysAlone(june(16));
  const auto eachLine = [](Desk &d) {
    for (int i = 0; i < d.rentals().lines.size(); ++i)
      if (d.rentals().lines[i].integer("HIYOU_F") != CostClass::SelfPay)
        d.changeLine(i, {pickIn("費用負担", "自己負担")});
  };
  QList<Law> his = laws::atEachDoor(
      {{at(june(16), "費用区分", alone, alone.typing[0].type)}, {at(june(16), "商品ごと", alone, eachLine)},
          {at(late, "前月の費用区分", alone, alone.typing[0].type, true)},
          {at(late, "前月の商品ごと", alone, eachLine, true)}});
  for (Law &l : his)
    l.seen = [](Outcome o) {  // what comes next may be insured
      std::erase_if(o, [](const auto &row) { return row.first.startsWith("card"); });
      return o;
    };
  return all + his;
}

// The firm

void copyRows(Transaction &t, const QString &table, const Row &like, const QList<qint64> &users,
    const std::function<Parameters(qint64)> &with) {
  RowSet rows(table);
  rows.clear();
  rows.unchecked([&] {
    for (const qint64 user : users) {
      const int row = rows.add();
      for (const Column &c : *like.columns) rows.set(row, c.name, like[c.name]);
      put(rows, row, with(user));
    }
  });
  rows.apply(t);
}

void order(qint64 user, const Fact &comes) {
  const QDate day = comes.first;
  const Parameters its{{"HON_CODE", user}, {"DEN_NO", user + ofWalker}, {"NOUHIN_DAY", day},
      {"KANRIXYOU_DAY", {}}, {"RENTARU_KAISIDAY", day}};
  committed([&](Transaction &t) {
    copyRows(t, "DEN_MAIN", t.row("select * from DEN_MAIN where DEN_NO = 217"), {user}, [&](qint64) {
      return its + Parameters{{"REN_SYOU_KAISI_DAY", day}};
    });
    copyRows(t, "DEN_SUB", t.row("select * from DEN_SUB where DEN_NO = 217 and SUBINDEX = 1"), {user},
        [&](qint64) {
          return comes.isWheelchair ? its + Parameters{{"SERVISE_CODE", "171001"}} : its;
        });
  });
}

struct RentalLaws : testing::Test, laws::Firm {
  RentalLaws() {
    first = june(1);
    last = {2026, 8, 10};
  }

  // Two wheelchairs, two cushions that are one line, and a discount each
  void settle(const QList<qint64> &all) override {
    const auto whose = [](qint64 user) { return Parameters{{"HON_CODE", user}, {"DEN_NO", user}}; };
    Clock::set(first);
    committed([&](Transaction &t) {
      copyRows(
          t, "HON_MASTER", t.row("select * from HON_MASTER where HON_CODE = 1020"), all, [](qint64 user) {
            return Parameters{{"HON_CODE", user}, {"SHON_CODE", user}};
          });
      copyRows(t, "DEN_MAIN", t.row("select * from DEN_MAIN where DEN_NO = 52"), all, whose);
      RowSet lines("DEN_SUB");
      lines.load(t, "select * from DEN_SUB where DEN_NO = 52 order by SUBINDEX");
      const Row cushion = lines[1];
      const int discount = lines.add();
      for (const Column &c : *cushion.columns) lines.set(discount, c.name, cushion[c.name]);
      put(lines, discount,
          {{"HINMEI", "値引"}, {"NEBIKI_F", LineKind::Discount}, {"HIYOU_F", CostClass::SelfPay},
              {"STANI", 0}, {"M_TANKA", -200}, {"M_GENKA", 0}});
      lines.set(1, "M_SURIXYOU", 2);
      for (const int line : {1, discount}) {
        MEISAI_KEISAN(lines, line, 90);
        splitSales(lines, line);
      }
      for (const int line : {0, 1, 0, discount}) copyRows(t, "DEN_SUB", lines[line], all, whose);
    });
  }

  void runOn(QDate today) override {
    const Month served = Month(today) - 1;
    if (served.month < 6) return;
    if (today.day() == 3) committed([=](Transaction &t) { confirmMonth(t, served); });
    if (today == july(14) || today == last) committed([=](Transaction &t) { buildMonth(t, served); });
  }

  // What costs money or sends somebody somewhere
  Outcomes outcomes() override {
    Outcomes all;
    const auto ask = [&](const QString &what, const QString &key, const QString &columns,
                         const QString &from) {
      laws::read(all, what,
          "select X.HON_CODE, " + key + ", " + columns + " from " + from + " and X.HON_CODE >= :FIRST",
          neededCodes + Parameters{{"FIRST", laws::firstOne}});
    };
    const auto goods = [](const QString &name, const QString &line) {  // one of those that look the same
      return "left(" + name +
             ", 4) || (select count(*) from DEN_SUB S where S.HON_CODE = X.HON_CODE and S.HINMEI = " + name +
             " and S.NO_ID <= " + line + ")";
    };
    ask("charged", "X.TUKI || '月 ' || " + goods("X.HINMEI", "X.SUBNO_ID"),
        "M_KINGAKU, TANI2, KOKUHO_SEIKYU, RIYOUSA_SEIKYU",
        "SERVICE_TEIKYOU X where MUKOU_F = 1 and M_KINGAKU <> 0");
    ask("days", "TUKI", "SERVICE_DAY", "SERVICE_MASTER X where MUKOU_F = 1 and URIAGE <> 0");
    ask("billed", "M_TUKI", "ZAN_GAKU", "RIYOU_SEIKYUWORK X where true");
    ask("away", "KYUSI_DAY", "SAIKAI_DAY", "HON_KYUSI X where true");
    ask("rented", goods("X.HINMEI", "X.NO_ID"), "coalesce(RENTARU_SYURIXYOU_DAY || '', M_TANKA || '円') ENDS",
        "RENTARU_TYU X where true");
    ask("card", "1",
        R"(REN_F, iif(REN_F = 2, RENTARU_KAISI_DAY, null) SINCE, RENTARU_END_DAY, coalesce(STOP_F, 0) STOPS,
        RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY, HOKEN_RITU, HIYOU_F)",
        "HON_MASTER X where true");
    ask("fetched", goods("X.HINMEI", "X.NO_ID"), "Y.YOTEI_DAY",
        "HAISOU_YOTEI Y join DEN_SUB X on X.NO_ID = Y.SUB_NO where Y.C_F = 2");
    ask("visited", "X.YOTEI || ' ' || X.YOTEI_DAY", "1 YES",
        "(select CODE HON_CODE, YOTEI, YOTEI_DAY from NIXTUPOU_YOTEI Y where CODE >= :FIRST and " +
            isStillNeeded + ") X where true");
    ask("bought", "X.TUKI || '月 ' || " + goods("X.HINMEI2", "X.LINE"), "M_ZEINUKI_SIIRE2",
        QString(
            "(select P.*, iif(K_F = %1, (select SUBNO_ID from SERVICE_TEIKYOU where NO_ID = SUB_NO), SUB_NO)"
            " LINE from KAIGAKE_URIAGE_MASTER P) X where M_ZEINUKI_SIIRE2 <> 0")
            .arg(PurchaseCause::Continued));
    return all;
  }
};
}  // namespace

TEST_F(RentalLaws, holdAtEachDoor) { judge("doors of rentals", ofDoors()); }

TEST_F(RentalLaws, hold) {
  Laws all;
  for (const Fact &a : facts)
    for (const Fact &b : facts) {
      if (&a >= &b || !fit(a, b)) continue;
      typedOtherwise(all, &a, &b);
      typedOtherwise(all, &b, &a);
      addStrangers(all, &a, &b);
    }
  judge("rentals", all);
}

TEST_F(RentalLaws, holdForThree) {
  Laws all;
  for (const Fact &a : facts)
    for (const Fact &b : facts)
      for (const Fact &c : facts)
        if (&a < &b && &b < &c && fit(a, b) && fit(a, c) && fit(b, c)) typedOtherwise(all, &a, &b, &c);
  judge("rentals in threes", all);
}
