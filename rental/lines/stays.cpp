#include "stays.h"

#include "app/codes.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "decision.h"
#include "vouchers/terms.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY";

void leave(Stays &stays, const Stay &begun) {
  const Month month(begun.left);
  Stay now = begun;
  Stays all;
  for (const Stay &s : std::as_const(stays)) {
    const bool earlier = s.left < now.left && s.isOver() && s.back <= now.left, later = s.left > month.last();
    if (later && !now.isOver()) {
      now.back = month.last();
      now.isSupposed = true;
    }
    if (earlier || later) {
      all << s;
      continue;
    }
    // It is this one, corrected, or an older one whose return nobody has noticed.
    if (s.left < month.first()) all << Stay{s.left, month.first().addDays(-1), s.reason, s.reasonCode, true};
    if (s.back > month.last()) {
      now.back = s.back;
      now.isSupposed = s.isSupposed;
    }
  }
  stays = all << now;
  std::ranges::sort(stays, {}, &Stay::left);
}

void comeBack(Stays &stays, QDate day) {
  for (auto s = stays.rbegin(); s != stays.rend(); ++s)
    if (s->left <= day) {
      s->back = day;
      s->isSupposed = false;
      return;
    }
}

Stays knownBy(const Stays &stays, Month month) {
  Stays known;
  for (Stay s : stays) {
    if (s.back > month.last()) s.back = {};
    if (s.left <= month.last()) known << s;
  }
  return known;
}

// Where they are stored

Stays staysOf(Transaction &t, qint64 HON_CODE) {
  Stays all;
  for (const Row &r :
      t.rows("select * from HON_KYUSI where HON_CODE = :USER order by KYUSI_DAY", {{"USER", HON_CODE}}))
    all << Stay{r.day("KYUSI_DAY"), r.day("SAIKAI_DAY"), r.text("KIXYUSI_RIYU"), r.integer("KIXYUSI_CODE"),
        r.integer("SUITEI_F") == Mark::On};
  return all;
}

Stays staysOf(qint64 HON_CODE) {
  Transaction t;
  return staysOf(t, HON_CODE);
}

void store(Transaction &t, qint64 HON_CODE, const Stays &stays) {
  t.run("delete from HON_KYUSI where HON_CODE = :USER", {{"USER", HON_CODE}});
  RowSet rows("HON_KYUSI");
  rows.clear();
  for (const Stay &s : stays)
    put(rows, rows.add(),
        {{"HON_CODE", HON_CODE}, {"KYUSI_DAY", s.left}, {"SAIKAI_DAY", s.back}, {"KIXYUSI_RIYU", s.reason},
            {"KIXYUSI_CODE", s.reasonCode}, {"SUITEI_F", s.isSupposed ? Value(Mark::On) : Value()}});
  rows.apply(t);
}

// What they make of lines

static bool concerns(const Stay &s, const Row &line) {
  return line.day(startDay) <= s.left && !(line.has(endDay) && line.day(endDay) < s.left);
}

// An exchange misses no day: where something else begins on the day after, the day of the end counts.
static QDate lastServed(const Row &line, const QList<Row> &lines) {
  if (!line.has(endDay)) return QDate(9999, 12, 31);
  const QDate end = line.day(endDay), next = end.addDays(1);
  const bool exchanged = std::ranges::any_of(lines, [&](const Row &l) { return l.day(startDay) == next; });
  return exchanged ? end : end.addDays(-1);
}

qint64 daysServed(const QList<Row> &lines, const Stays &stays, Month month) {
  QSet<QDate> served;
  for (const Row &line : lines) {
    if (isDiscount(line)) continue;
    const QDate last = qMin(lastServed(line, lines), month.last());
    for (QDate day = qMax(line.day(startDay), month.first()); day <= last; day = day.addDays(1))
      if (std::ranges::none_of(stays, [&](const Stay &s) { return concerns(s, line) && s.covers(day); }))
        served << day;
  }
  return served.size();
}

static bool isCharged(const Row &line, const Stays &stays, Month month) {
  const bool runs =
      line.day(startDay) <= month.last() && !(line.has(endDay) && line.day(endDay) < month.first());
  return runs && line.integer("RENTARU_KIKAN_F") != Period::NoCharge && !isAwayAll(line, stays, month);
}

static bool isFree(const QList<Row> &lines, const Stays &stays, Month month) {
  return std::ranges::none_of(lines, [&](const Row &l) { return isCharged(l, stays, month); });
}

qint64 daysOfMonth(const QList<Row> &lines, const Stays &stays, Month month, qint64 typed) {
  if (!typed && isFree(lines, stays, month)) return 0;
  return std::clamp<qint64>(daysServed(lines, stays, month) + typed, 0, month.days());
}

qint64 typedDays(const QList<Row> &lines, const Stays &stays, Month month, qint64 days) {
  return !days && isFree(lines, stays, month) ? 0 : days - daysServed(lines, stays, month);
}

bool isAwayAll(const Row &line, const Stays &stays, Month month) {
  return std::ranges::any_of(stays, [&](const Stay &s) {
    return concerns(s, line) && s.left < month.first() && !(s.isOver() && s.back <= month.last());
  });
}

// How they are shown: the last one, and the last return that is known

static qint64 stateBy(const Stays &stays) {
  if (stays.isEmpty()) return Suspension::None;
  return stays.last().isOver() ? Suspension::Resumed : Suspension::Suspended;
}

static QString wordFor(qint64 state) { return QStringList{"", "休止", "再開"}[state]; }

static QDate lastReturn(const Stays &stays) {
  QDate back;
  for (const Stay &s : stays)
    if (s.isOver() && !s.isSupposed) back = s.back;
  return back;
}

void showStays(RowSet &lines, const Stays &stays) {
  for (int i = 0; i < lines.size(); ++i) {
    Stays its = stays;
    its.removeIf([&](const Stay &s) { return !concerns(s, lines[i]); });
    const qint64 state = stateBy(its);
    if (state || lines[i].integer("STOP_F"))
      put(lines, i,
          {{"STOP_F", state}, {"STOP", wordFor(state)},
              {"NYUIN_DAY", its.isEmpty() ? QDate() : its.last().left}, {"TAIIN_DAY", lastReturn(its)}});
  }
}

// He is suspended while anything that he rents is. What came during his stay can be followed by more.
static qint64 stateOf(const Row &card, const Stays &stays, const RowSet &lines) {
  if (card.integer("REN_F") == Renting::Ended) return Suspension::None;
  const auto isSuspended = [](const Row &l) {
    return l.integer("STOP_F") == Suspension::Suspended && l.integer("END_F") != LineEnd::Ended;
  };
  if (std::ranges::any_of(lines.all(), isSuspended)) return Suspension::Suspended;
  return stateBy(stays) == Suspension::Resumed ? Suspension::Resumed : Suspension::None;
}

static void showState(Record &card, qint64 state) {
  if (card.integer("STOP_F") == state) return;
  card.set("STOP_F", state);
  if (card.integer("REN_F") != Renting::Ended) card.set("RENTARU_END", wordFor(state));
}

// Who rents nothing yet, or nothing any more, follows his lines: one runs, or the last end was moved.
static void showRenting(Record &card, const RowSet &lines) {
  if (card.integer("REN_F") == Renting::Running || !lines.size()) return;
  QDate first, last;
  for (const Row &line : lines.all())
    if (line.integer("END_F") == LineEnd::Ended)
      last = qMax(last, line.day(endDay));
    else if (const QDate start = line.day(startDay); !first.isValid() || start < first)
      first = start;
  if (!first.isValid()) return card.set("RENTARU_END_DAY", last);
  card.set("REN_F", Renting::Running);
  for (const char *column : {"RENTARU_END", "RENTARU_END_DAY", "SYURIYORIYU", "SYURIYOU_CODE"})
    card.set(column, {});
  if (!card.has("RENTARU_KAISI_DAY") || first < card.day("RENTARU_KAISI_DAY"))
    card.set("RENTARU_KAISI_DAY", first);
}

void showLastStay(Record &of, const Stays &stays, const RowSet &lines) {
  if (of.table == "HON_MASTER") {
    showRenting(of, lines);
    showState(of, stateOf(of, stays, lines));
  }
  if (stays.isEmpty()) return;  // of older ones only these columns know
  put(of, 0,
      {{"RENTARU_KIYUSI_DAY", stays.last().left}, {"KIXYUSI_RIYU", stays.last().reason},
          {"KIXYUSI_CODE", stays.last().reasonCode}, {"RENTARU_SAIKAI_DAY", lastReturn(stays)}});
}

void loadDays(Transaction &t, Record &days, qint64 HON_CODE, Month month) {
  days.load(t, "select * from HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY = :FIRST",
      {{"USER", HON_CODE}, {"FIRST", month.first()}});
  if (!days.size()) put(days, days.add(), {{"HON_CODE", HON_CODE}, {"FIRST_DAY", month.first()}});
}

// The first that is not confirmed. Its charges are what the lines hold.
static Month openMonth() {
  const Cycle cycle = Cycle::read();
  return cycle.has("M_DAY") ? qMin(cycle.lastConfirmed() + 1, Month::current()) : Month::current();
}

static void showDays(
    Transaction &t, qint64 HON_CODE, Month month, const QList<Row> &lines, const Stays &stays) {
  Record days("HON_RENTARU_DAY");
  loadDays(t, days, HON_CODE, month);
  days.set("NIXTUSUU", daysOfMonth(lines, stays, month, days.integer("TE_NISUU")));
  days.apply(t);
}

void showLife(Transaction &t, qint64 HON_CODE) {
  const Month open = openMonth();
  const Stays stays = staysOf(t, HON_CODE);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.OWARI >= :SINCE",
      {{"USER", HON_CODE}, {"SINCE", (open - 1).first()}});  // its ends can still be corrected
  showStays(lines, stays);
  applyLines(t, lines);

  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}});
  showLastStay(card, stays, lines);
  card.apply(t);
  followInspections(t, HON_CODE);
  showDays(t, HON_CODE, open, lines.all(), stays);
  if (open == Month::current()) return;
  QList<Row> inFull = lines.all();  // as the confirmation will charge them
  for (Row &line : inFull) line.set("RENTARU_KIKAN_F", Period::Full);
  for (Month m = open + 1; m <= Month::current(); m = m + 1) showDays(t, HON_CODE, m, inFull, stays);
}
