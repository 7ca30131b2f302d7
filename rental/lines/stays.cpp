#include "stays.h"

#include "app/codes.h"
#include "app/goods.h"
#include "app/turns.h"
#include "app/working_dates.h"
#include "customers/inspections.h"
#include "customers/service.h"
#include "decision.h"
#include "exchanged.h"
#include "vouchers/terms.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY";

static qsizetype begunBy(const Stays &stays, QDate day) {
  return std::ranges::count_if(stays, [=](const Stay &s) { return s.left <= day; });
}

static QString word(QDate day) { return QString("%1月%2日").arg(day.month()).arg(day.day()); }

static bool wasNeverBack(const Stay &its, const Stay &begun, const Asks &asks) {
  return asks("すでに、" + word(its.back) + "に再開しています。その再開を取り消して、" + word(its.left) +
                  "から休止中にしますか。",
      "再開を取り消す", its.left == begun.left ? "再開はそのまま" : word(begun.left) + "に休止した");
}

static bool hasLastedOn(const Stay &its, const Stay &begun, const Asks &asks) {
  return asks("すでに、" + word(its.left) + "からの休止が登録されています。" + word(begun.left.addDays(-1)) +
                  "も、休止していましたか。",
      word(its.left) + "から続いている", word(begun.left) + "に休止した");
}

static bool isCorrected(const Stay &its, const Stay &begun, const Asks &asks) {
  return asks("すでに、" + word(its.left) + "からの休止が登録されています。休止開始日を、" +
                  word(begun.left) +
                  "に訂正しますか。\n一度戻ってから、また休止した場合は、続けて再開日を入力してください。",
      "訂正する", "また休止した");
}

// Nobody leaves while he is away. The same reason says that his first day was wrong, that he isn't back, or
// that he was back and has left again; another may also say that he was moved.
static Leaving meaningWithin(const Stay &its, const Stay &begun, Month of, const Asks &asks) {
  const bool isOlder = its.left < of.first(), sameDay = its.left == begun.left,
             sameReason = its.reason == begun.reason;
  if (sameReason && its.isOver() && !its.isSupposed && (isOlder || sameDay))
    return wasNeverBack(its, begun, asks) ? Leaving::NeverBack : Leaving::AsItsDayTells;
  const bool dayTells = sameDay || (isOlder ? begun.left == of.first() : sameReason);
  if (!dayTells && hasLastedOn(its, begun, asks)) return Leaving::LastsOn;
  const bool isOpen = !isOlder && !sameDay && !its.isOver();
  return isOpen && !isCorrected(its, begun, asks) ? Leaving::Again : Leaving::AsItsDayTells;
}

static bool hasBegunThen(const Stay &next, const Stay &begun, Month of, const Asks &asks) {
  return next.left.isValid() && Month(next.left) <= of + 1 &&
         asks("すでに、" + word(next.left) + "からの休止が登録されています。" + word(begun.left) +
                  "に休止した後、その日までに自宅に戻りましたか。\n"
                  "戻った場合は、続けて再開日を入力してください。",
             "戻っていない", "戻った");
}

Leaving meaningOf(const Stay &begun, const Stays &stays, Month of, const Asks &asks) {
  const qsizetype before = begunBy(stays, begun.left);
  const Stay last = stays.value(before - 1), next = stays.value(before);
  if (last.isOver() && last.back == begun.left) return Leaving::NeverBack;  // he was home for no day
  if (last.left.isValid() && last.covers(begun.left)) return meaningWithin(last, begun, of, asks);
  return hasBegunThen(next, begun, of, asks) ? Leaving::DayWasWrong : Leaving::AsItsDayTells;
}

bool hasLeftAgain(QDate back, const Stays &stays, Month of, const Asks &asks) {
  for (const Stay &s : stays)
    if (s.left < back && s.back > of.last() && !s.isSupposed)
      return !asks("すでに、" + word(s.back) + "に再開しています。再開日を、" + word(back) +
                       "に訂正しますか。\nその間に、また休止した場合は、続けて休止開始日を入力してください。",
          "訂正する", "また休止した");
  return false;
}

static void giveReason(Stay &s, const Stay &from) {
  s.reason = from.reason;
  s.reasonCode = from.reasonCode;
}

void leave(Stays &stays, const Stay &begun, Month of, Leaving leaving) {
  const qsizetype before = begunBy(stays, begun.left);
  Stay *last = before ? &stays[before - 1] : nullptr,
       *next = before < stays.size() ? &stays[before] : nullptr;
  if (last && (leaving == Leaving::NeverBack || leaving == Leaving::LastsOn)) last->anew.insert(begun.left);
  Stay now = begun;
  if (next) {  // he was home before he left again
    now.back = qMin(next->left, of.last());
    now.isSupposed = true;
  }
  if (last && leaving == Leaving::NeverBack) {
    if (!(last->back > of.last())) {  // a later month's return stands
      last->back = now.back;
      last->isSupposed = now.isSupposed;
    }
    return giveReason(*last, begun);
  }
  if (next && leaving == Leaving::DayWasWrong) {
    next->left = begun.left;
    return giveReason(*next, begun);
  }
  if (last && (leaving == Leaving::LastsOn || last->left == begun.left)) return giveReason(*last, begun);
  if (last && !(last->isOver() && last->back <= begun.left)) {
    const bool isAgain = leaving == Leaving::Again;
    const QDate first = qMin(of, Month(begun.left)).first();  // also where it is typed in a later month
    if (last->left >= first && !isAgain) {
      last->left = begun.left;
      return giveReason(*last, begun);
    }
    // An earlier month stands as it was told: he was home when it ended.
    now.agreed = last->agreed;  // with its return
    now.anew = last->anew;
    now.back = std::exchange(last->back, isAgain ? begun.left : first.addDays(-1));
    now.isSupposed = std::exchange(last->isSupposed, true);
  }
  stays.insert(before, now);
}

void comeBack(Stays &stays, QDate day) {
  qsizetype its = begunBy(stays, day) - 1;
  if (its >= 0 && stays[its].left == day) {  // that was none, but he may be back from the one before
    stays.removeAt(its--);
    if (its >= 0 && stays[its].back != day) return;
  }
  if (its < 0) return;
  stays[its].back = day;
  stays[its].isSupposed = false;
}

// Perhaps from a stay before the last, unless that was over before this month: then the day is a slip.
bool canComeBack(const Stays &stays, QDate day, Month of) {
  const qsizetype begun = begunBy(stays, day);
  if (!begun || begun == stays.size()) return begun;
  const Stay &its = stays[begun - 1];
  return !its.isOver() || its.isSupposed || its.back >= of.first();
}

// Who is supposed to be back on the day on which he left again was never home.
static Stays unbroken(const Stays &stays) {
  Stays all;
  for (Stay s : stays) {
    if (!all.isEmpty() && all.last().isSupposed && all.last().back == s.left) s.left = all.takeLast().left;
    all << s;
  }
  return all;
}

bool isAway(const Stays &stays) { return !stays.isEmpty() && !stays.last().isOver(); }

QDate changedSince(const Stays &before, const Stays &now) {
  const auto earlier = [](QDate a, QDate b) { return a.isValid() && b.isValid() ? qMin(a, b) : qMax(a, b); };
  for (int i = 0; i < qMax(before.size(), now.size()); ++i) {
    const Stay was = before.value(i), is = now.value(i);
    if (was.left != is.left) return earlier(was.left, is.left);
    if (was.back != is.back) return earlier(was.back, is.back);
  }
  return {};
}

QDate leftOn(const Stays &stays) { return stays.isEmpty() ? QDate() : unbroken(stays).last().left; }

bool areThroughout(const Stays &stays, Month month) {
  for (QDate day = month.first(); day <= month.last(); day = day.addDays(1))
    if (std::ranges::none_of(stays, [=](const Stay &s) { return s.covers(day); })) return false;
  return true;
}

Stays knownBy(const Stays &stays, Month month) {
  Stays known;
  for (Stay s : stays) {
    if (s.back > month.last()) s.back = {};
    s.anew.erase(s.anew.upper_bound(month.last()), s.anew.end());
    if (s.left <= month.last()) known << s;
  }
  return known;
}

// The days on which he was suspended, for the first time or anew, and at last that of his return
static QList<QDate> daysOf(const Stay &s) {
  QList<QDate> days{s.left};
  for (const QDate day : s.anew)
    if (day > s.left && !(s.isOver() && s.back <= day)) days << day;
  return days << s.back;
}

qint64 periodByStay(const Stays &stays, Month month) {
  qint64 period = 0;
  for (const Stay &s : stays)
    if (std::ranges::any_of(daysOf(s), [=](QDate day) { return Month(day) == month; }))
      period = s.agreed.value(month, period);
  return period;
}

// Where they are stored

// A stay has a row for each day on which all was suspended: it ends when the next begins, and nobody was
// home.
Stays staysOf(Transaction &t, qint64 HON_CODE) {
  Stays all;
  for (const Row &r :
      t.rows("select * from HON_KYUSI where HON_CODE = :USER order by KYUSI_DAY", {{"USER", HON_CODE}})) {
    const QDate left = r.day("KYUSI_DAY");
    if (!all.isEmpty() && all.last().back == left && !all.last().isSupposed)
      all.last().anew.insert(left);
    else
      all << Stay{left};
    Stay &s = all.last();
    s.back = r.day("SAIKAI_DAY");
    s.reason = r.text("KIXYUSI_RIYU");
    s.reasonCode = r.integer("KIXYUSI_CODE");
    s.isSupposed = r.integer("SUITEI_F") == Mark::On;
    for (const QString when : {"KYUSI", "SAIKAI"})
      if (r.has(when + "_KIKAN_F")) s.agreed[Month(r.day(when + "_DAY"))] = r.integer(when + "_KIKAN_F");
  }
  return all;
}

Stays staysOf(qint64 HON_CODE) {
  Transaction t;
  return staysOf(t, HON_CODE);
}

void store(Transaction &t, qint64 HON_CODE, const Stays &stays) {
  showLife(t, HON_CODE);
  const Parameters user{{"USER", HON_CODE}};
  const bool wasAway = t.run("delete from HON_KYUSI where HON_CODE = :USER", user);
  RowSet rows("HON_KYUSI");
  rows.clear();
  const auto agreed = [](const Stay &s, QDate day) {
    return s.agreed.contains(Month(day)) ? Value(s.agreed[Month(day)]) : Value();
  };
  for (const Stay &s : stays) {
    const QList<QDate> days = daysOf(s);
    for (int i = 0; i + 1 < days.size(); ++i) {
      const bool isLast = i + 2 == days.size();
      put(rows, rows.add(),
          {{"HON_CODE", HON_CODE}, {"KYUSI_DAY", days[i]}, {"SAIKAI_DAY", days[i + 1]},
              {"KIXYUSI_RIYU", s.reason}, {"KIXYUSI_CODE", s.reasonCode},
              {"SUITEI_F", isLast && s.isSupposed ? Value(Mark::On) : Value()},
              {"KYUSI_KIKAN_F", agreed(s, days[i])}, {"SAIKAI_KIKAN_F", agreed(s, days[i + 1])}});
    }
  }
  rows.apply(t);
  if (!wasAway || !stays.isEmpty()) return;
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", user);
  showNoStay(card);
  card.apply(t);
}

// What they make of lines

QDate cameOn(const Row &line) {
  const QDate start = line.day(startDay);
  const bool mayBeLate = start.day() == 1 && line.columns->byName.contains("NOUHIN_DAY");
  const QDate came = mayBeLate ? line.day("NOUHIN_DAY") : QDate();
  return came.isValid() ? qMin(start, came) : start;
}

// What comes meanwhile is suspended with the rest once that is suspended anew.
static QDate suspendedSince(const Stay &s, QDate came) {
  if (came <= s.left) return s.left;
  const auto next = s.anew.lower_bound(came);
  return next == s.anew.end() || (s.isOver() && s.back <= *next) ? QDate() : *next;
}

Stays staysOf(const Row &line, Stays stays) {
  for (Stay &s : stays) s.left = suspendedSince(s, cameOn(line));
  stays.removeIf([&line](const Stay &s) {
    return !s.left.isValid() || (line.has(endDay) && line.day(endDay) < s.left);
  });
  return stays;
}

// An exchange misses no day: where something else begins on the day after, the day of the end counts.
static QDate lastServed(const Row &line, const QList<Row> &lines) {
  if (!line.has(endDay)) return QDate(9999, 12, 31);
  const QDate end = line.day(endDay), next = end.addDays(1);
  const bool exchanged = std::ranges::any_of(lines, [&](const Row &l) { return l.day(startDay) == next; });
  return exchanged ? end : end.addDays(-1);
}

static QSet<QDate> servedBy(const Row &line, QDate last, const Stays &stays, Month month) {
  const Stays its = staysOf(line, stays);
  QSet<QDate> served;
  for (QDate day = qMax(line.day(startDay), month.first()); day <= qMin(last, month.last());
       day = day.addDays(1))
    if (std::ranges::none_of(its, [=](const Stay &s) { return s.covers(day); })) served << day;
  return served;
}

qint64 daysServed(const QList<Row> &lines, const Stays &stays, Month month) {
  QSet<QDate> served;
  for (const Row &line : lines)
    if (!isDiscount(line)) served += servedBy(line, lastServed(line, lines), stays, month);
  return served.size();
}

qint64 daysOfLine(const Row &line, const Stays &stays, Month month) {
  const qint64 days = servedBy(line, lastServed(line, {line}), stays, month).size();
  return isAwayAll(line, stays, month) ? 0 : qMax<qint64>(1, days);
}

static bool isCharged(const Row &line, const Stays &stays, Month month) {
  return line.day(startDay) <= month.last() && line.integer("RENTARU_KIKAN_F") != Period::NoCharge &&
         !isAwayAll(line, stays, month);
}

static bool isFree(const QList<Row> &lines, const Stays &stays, Month month) {
  return std::ranges::none_of(lines, [&](const Row &l) { return isCharged(l, stays, month); });
}

qint64 daysOfMonth(const QList<Row> &lines, const Stays &stays, Month month, qint64 typed) {
  const bool free = isFree(lines, stays, month);
  if (!typed && free) return 0;
  return std::clamp<qint64>(daysServed(lines, stays, month) + typed, free ? 0 : 1, month.days());
}

qint64 typedDays(const QList<Row> &lines, const Stays &stays, Month month, qint64 days) {
  return !days && isFree(lines, stays, month) ? 0 : days - daysServed(lines, stays, month);
}

// Who is only supposed to be back on its last day has left again since: the month was told without him. What
// had gone before he was back was never used.
bool isAwayAll(const Row &line, const Stays &stays, Month month) {
  const QDate last = line.has(endDay) ? qMin(line.day(endDay), month.last()) : month.last();
  if (last < month.first()) return true;
  return std::ranges::any_of(unbroken(staysOf(line, stays)), [=](const Stay &s) {
    const bool isBack = s.isOver() && (s.back < last || (s.back == last && !s.isSupposed));
    return s.left < month.first() && !isBack;
  });
}

bool isShownAway(const Row &line, Month month) {
  return line.integer("STOP_F") == Suspension::Suspended && line.has("NYUIN_DAY") &&
         line.day("NYUIN_DAY") < month.first();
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
    const Stays its = staysOf(lines[i], stays);
    const qint64 state = stateBy(its);
    if (state || lines[i].integer("STOP_F"))
      put(lines, i,
          {{"STOP_F", state}, {"STOP", wordFor(state)}, {"NYUIN_DAY", leftOn(its)},
              {"TAIIN_DAY", lastReturn(its)}});
  }
}

qint64 stateOf(const Record &of, const Stays &stays, const RowSet &lines) {
  const bool isCard = of.table == "HON_MASTER";
  if (isCard ? of.integer("REN_F") == Renting::Ended : of.has("RENTARU_END_DAY")) return Suspension::None;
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

std::optional<Row> lastEnd(const QList<Row> &lines) {
  std::optional<Row> last;
  const auto day = [](const Row &l) { return std::pair(l.day(endDay), l.has("SYURIYOURIYU")); };
  for (const Row &line : lines) {
    if (isDiscount(line)) continue;
    if (line.integer("END_F") != LineEnd::Ended) return {};
    if (!last || day(*last) < day(line)) last = line;
  }
  return last;
}

// He rents while anything runs. Whoever has given back the last by itself has ended, as with all at once. But
// his first day stays: he may be getting another in its place.
static void showRenting(Record &card, const RowSet &lines) {
  if (const auto last = lastEnd(lines.all())) {
    if (last->has("SYURIYOURIYU") || (*last)[endDay] != card["RENTARU_END_DAY"])
      card.copy(*last, {{"SYURIYOURIYU", "SYURIYORIYU"}, {"SYUIYOU_CODE", "SYURIYOU_CODE"}});
    return put(card, 0,
        {{"REN_F", Renting::Ended}, {"RENTARU_END", "一括終了・引上"}, {"RENTARU_END_DAY", (*last)[endDay]}});
  }
  if (card.integer("REN_F") == Renting::Running || !lines.size()) return;
  QDate first;
  for (const Row &line : lines.all())
    if (const QDate start = line.day(startDay); line.integer("END_F") != LineEnd::Ended)
      first = first.isValid() ? qMin(first, start) : start;
  card.set("REN_F", Renting::Running);
  for (const char *column : {"RENTARU_END", "RENTARU_END_DAY", "SYURIYORIYU", "SYURIYOU_CODE"})
    card.set(column, {});
  if (!card.has("RENTARU_KAISI_DAY") || first < card.day("RENTARU_KAISI_DAY"))
    card.set("RENTARU_KAISI_DAY", first);
}

static void showStay(Record &of, const Stays &stays) {
  const Stay last = stays.isEmpty() ? Stay{} : stays.last();
  put(of, 0,
      {{"RENTARU_KIYUSI_DAY", leftOn(stays)}, {"KIXYUSI_RIYU", last.reason},
          {"KIXYUSI_CODE", last.reasonCode}, {"RENTARU_SAIKAI_DAY", lastReturn(stays)}});
}

void showLastStay(Record &of, const Stays &stays, const RowSet &lines) {
  if (of.table == "HON_MASTER") {
    showRenting(of, lines);
    showState(of, stateOf(of, stays, lines));
  }
  if (!stays.isEmpty()) showStay(of, stays);  // of older ones only these columns know
}

void showNoStay(Record &of) { showStay(of, {}); }

void loadDays(Transaction &t, Record &days, qint64 HON_CODE, Month month) {
  days.load(t, "select * from HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY = :FIRST",
      {{"USER", HON_CODE}, {"FIRST", month.first()}});
  if (!days.size()) put(days, days.add(), {{"HON_CODE", HON_CODE}, {"FIRST_DAY", month.first()}});
}

static void showDays(
    Transaction &t, qint64 HON_CODE, Month month, const QList<Row> &lines, const Stays &stays) {
  Record days("HON_RENTARU_DAY");
  loadDays(t, days, HON_CODE, month);
  days.set("NIXTUSUU", daysOfMonth(lines, stays, month, days.integer("TE_NISUU")));
  days.apply(t);
}

static void writeLife(Transaction &t, qint64 HON_CODE) {
  const Month open = Cycle::read().openMonth();  // its charges are what the lines hold
  const Stays stays = staysOf(t, HON_CODE);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.OWARI >= :SINCE",
      {{"USER", HON_CODE}, {"SINCE", (open - 1).first()}});  // its ends can still be corrected
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}});
  endDiscounts(lines, stays, open, card.integer("HOKEN_RITU"));
  showStays(lines, stays);
  for (const int line : chargeExchanged(lines, stays, open, card.integer("HOKEN_RITU")))
    t.tell(isChargedNow(lines[line], open));
  applyLines(t, lines);
  if (!lines.size())  // the last may have ended long ago, and be known only now
    lines.load(t,
        "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID where R.HON_CODE = :USER",
        {{"USER", HON_CODE}});
  if (!lines.size() && card.integer("REN_F") == Renting::Running)
    card.set("REN_F", {});  // his first has not come after all
  showLastStay(card, stays, lines);
  card.apply(t);
  followInspections(t, HON_CODE);
  showDays(t, HON_CODE, open, lines.all(), stays);
  if (open == Month::current()) return;
  QList<Row> inFull = lines.all();  // as the confirmation will charge them
  for (Row &line : inFull) line.set("RENTARU_KIKAN_F", Period::Full);
  for (Month m = open + 1; m <= Month::current(); m = m + 1) showDays(t, HON_CODE, m, inFull, stays);
}

void showLife(Transaction &t, qint64 HON_CODE) {
  followServicesOf(t, HON_CODE);  // what runs again may have had another service
  t.lastly(Turn::Life, HON_CODE, [&t, HON_CODE] { writeLife(t, HON_CODE); });
  planInspection(t, HON_CODE);
}
