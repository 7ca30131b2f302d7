#include "stays.h"

#include "app/goods.h"
#include "app/working_dates.h"
#include "customers/terms.h"
#include "decision.h"
#include "platform/database/revision.h"
#include "vouchers/charge.h"

static const QString endDay = "RENTARU_SYURIXYOU_DAY";

void leave(Stays &stays, const Stay &begun) {
  const Month month(begun.left);
  Stay now = begun;
  Stays all;
  for (const Stay &s : std::exchange(stays, {})) {
    const bool later = s.left > month.last(), over = s.back.isValid() && s.back <= now.left;
    if (later || over) all << s;
    if (later && !now.back.isValid()) now.back = month.last();
    if (later || over)
      continue;  // else it is this one, corrected, or an earlier one whose return was not noticed
    if (s.back > month.last()) now.back = s.back;
    if (s.left < month.first()) all << Stay{s.left, month.first().addDays(-1), s.reason, s.reasonCode};
  }
  stays = all << now;
  std::ranges::sort(stays, {}, &Stay::left);
}

void comeBack(Stays &stays, QDate day) {
  for (auto s = stays.rbegin(); s != stays.rend(); ++s)
    if (s->left <= day) return void(s->back = day);
}

Stays staysOf(qint64 HON_CODE) {
  Transaction t;
  return staysOf(t, HON_CODE);
}

Stays staysOf(Transaction &t, qint64 HON_CODE) {
  Stays all;
  for (const Row &r : t.rows(R"(
           select KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE from HON_KYUSI where HON_CODE = :USER
           union all select RENTARU_KIYUSI_DAY, iif(STOP_F = 2, RENTARU_SAIKAI_DAY, null), KIXYUSI_RIYU, KIXYUSI_CODE
           from HON_MASTER H where HON_CODE = :USER and STOP_F in (1, 2) and RENTARU_KIYUSI_DAY is not null
             and not exists (select 1 from HON_KYUSI where HON_CODE = :USER)
           order by 1)",
           {{"USER", HON_CODE}}))
    all << Stay{r.day("KYUSI_DAY"), r.day("SAIKAI_DAY"), r.text("KIXYUSI_RIYU"), r.integer("KIXYUSI_CODE")};
  return all;
}

void store(Transaction &t, qint64 HON_CODE, const Stays &stays) {
  t.run("delete from HON_KYUSI where HON_CODE = :USER", {{"USER", HON_CODE}});
  for (const Stay &s : stays)
    t.run(
        "insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU, KIXYUSI_CODE)"
        " values (:USER, :GONE, :BACK, :REASON, :CODE)",
        {{"USER", HON_CODE}, {"GONE", s.left}, {"BACK", s.back.isValid() ? Value(s.back) : Value()},
            {"REASON", s.reason}, {"CODE", s.reasonCode}});
}

static bool concerns(const Stay &s, const Row &line) {
  return line.day("RENTARU_KAISIDAY") <= s.left && !(line.has(endDay) && line.day(endDay) < s.left);
}

static bool isServed(const Row &line, const Stays &stays, QDate day) {
  const bool thing = !line.columns->byName.contains("NEBIKI_F") || !isDiscount(line);
  return thing && line.day("RENTARU_KAISIDAY") <= day && !(line.has(endDay) && line.day(endDay) <= day) &&
         std::ranges::none_of(stays, [&](const Stay &s) { return concerns(s, line) && s.covers(day); });
}

qint64 daysServed(const QList<Row> &lines, const Stays &stays, Month month) {
  const auto served = [&](QDate d) {
    return std::ranges::any_of(lines, [&](const Row &l) { return isServed(l, stays, d); });
  };
  const auto exchanged = [&](QDate d) {  // what ends on that day is followed on the next
    const auto any = [&](const QString &column, QDate day) {
      return std::ranges::any_of(lines, [&](const Row &l) { return l.day(column) == day; });
    };
    return any(endDay, d) && any("RENTARU_KAISIDAY", d.addDays(1)) && served(d.addDays(1));
  };
  qint64 days = 0;
  for (QDate d = month.first(); d <= month.last(); d = d.addDays(1)) days += served(d) || exchanged(d);
  return days;
}

bool isAwayAll(const Row &line, const Stays &stays, Month month) {
  return std::ranges::any_of(stays, [&](const Stay &s) {
    return concerns(s, line) && s.left < month.first() && !(s.back.isValid() && s.back <= month.last());
  });
}

void showStays(RowSet &lines, const Stays &stays) {
  for (int i = 0; i < lines.size(); ++i) {
    const Stay *last = nullptr;
    QDate back;
    for (const Stay &s : stays)
      if (concerns(s, lines[i])) last = &s, back = s.back.isValid() ? s.back : back;
    const qint64 state = !last                  ? Suspension::None
                         : last->back.isValid() ? Suspension::Resumed
                                                : Suspension::Suspended;
    if (lines[i].integer("STOP_F") != state)
      put(lines, i, {{"STOP_F", state}, {"STOP", !state ? "" : last->back.isValid() ? "再開" : "休止"}});
    if (last)
      put(lines, i, {{"NYUIN_DAY", last->left}, {"TAIIN_DAY", back.isValid() ? Value(back) : Value()}});
  }
}

void showLastStay(Record &of, const Stays &stays, const RowSet &lines) {
  const auto has = [&](const QString &column) { return of.row().columns->byName.contains(column); };
  if (has("STOP_F")) {  // a card
    const bool ended = of.integer("REN_F") == Renting::Ended;
    const auto runs = [&](qint64 state) {
      return std::ranges::any_of(lines.all(),
          [=](const Row &l) { return l.integer("STOP_F") == state && l.integer("END_F") != LineEnd::Ended; });
    };
    const qint64 state = ended || stays.isEmpty()      ? Suspension::None
                         : runs(Suspension::Suspended) ? Suspension::Suspended
                         : stays.last().back.isValid() ? Suspension::Resumed
                                                       : Suspension::None;
    if (of.integer("STOP_F") != state) of.set("STOP_F", state);
    if (!ended)
      of.set("RENTARU_END", state == Suspension::Suspended ? Value("休止") : state ? Value("再開") : Value());
  }
  if (stays.isEmpty()) return;
  QDate back;
  for (const Stay &s : stays) back = s.back.isValid() ? s.back : back;
  put(of, 0,
      {{"RENTARU_KIYUSI_DAY", stays.last().left}, {"KIXYUSI_RIYU", stays.last().reason},
          {"KIXYUSI_CODE", stays.last().reasonCode},
          {"RENTARU_SAIKAI_DAY", back.isValid() ? Value(back) : Value()}});
}

Stays asOf(const Stays &stays, Month month) {
  Stays all;
  for (Stay s : stays) {
    if (s.left > month.last()) continue;
    if (s.back > month.last()) s.back = {};
    all << s;
  }
  return all;
}

// The month whose charges the lines hold: the first that is not confirmed.
static Month underWay() {
  const Cycle cycle = Cycle::read();
  return cycle.has("M_DAY") ? std::min(cycle.lastConfirmed() + 1, Month::current()) : Month::current();
}

void showLife(Transaction &t, qint64 HON_CODE) {
  const Month first = underWay();
  const Parameters user{{"USER", HON_CODE}, {"SINCE", (first - 1).first()}, {"RENTED", Stage::Ordered}};
  const Stays stays = staysOf(t, HON_CODE);
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", user);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.MITUMORI_F = :RENTED and R.OWARI >= :SINCE",
      user);
  const QList<Row> before = lines.all();
  showStays(lines, stays);
  for (int i = 0; i < lines.size(); ++i) {
    // He was away all month, and isn't: what was decided for an earlier month holds no longer.
    const bool was =
        before[i].integer("STOP_F") == Suspension::Suspended && before[i].day("NYUIN_DAY") < first.first();
    const QDate chosen = qMax(lines[i].day("HANTUKI_DAY"), lines[i].day("KIXYUSI_DAY"));
    if (was && !isAwayAll(lines[i], stays, first) && chosen < first.first())
      runOn(t, lines, i, first, termsOf(card.row()).HOKEN_RITU);
  }
  if (lines.changed())
    revise(t, "DEN_MAIN",
        "HON_CODE = :USER and DEN_NO in (select DEN_NO from RENTARU_TYU where HON_CODE = :USER and OWARI >= "
        ":SINCE)",
        user);
  lines.apply(t);
  showLastStay(card, stays, lines);
  card.apply(t);
  for (Month m = first; m <= Month::current(); m = m + 1)
    t.run(
        R"(merge into HON_RENTARU_DAY D using (select cast(:MONTH as date) M from RDB$DATABASE) on D.HON_CODE = :USER and D.FIRST_DAY = M
          when matched then update set NIXTUSUU = maxvalue(0, minvalue(cast(:ALL as bigint), :SERVED + coalesce(TE_NISUU, 0)))
          when not matched then insert (HON_CODE, FIRST_DAY, NIXTUSUU) values (:USER, M, :SERVED))",
        {{"USER", HON_CODE}, {"MONTH", m.first()}, {"ALL", m.days()},
            {"SERVED", daysServed(lines.all(), stays, m)}});
  followInspections(t, HON_CODE);
}
