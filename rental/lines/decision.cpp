#include "decision.h"

#include "app/dm_data.h"
#include "customers/terms.h"
#include "platform/database/revision.h"
#include "vouchers/charge.h"

// Neither the day on which he leaves counts, nor that on which he is back, nor that on which it ends. Older
// stays of the month stand in the days counted: only what the decision changes is added or taken off.
qint64 serviceDays(const Row &before, Decision::What what, QDate day) {
  struct Stay {
    QDate from, to;
  };
  const Month month(day);
  const QDate never = month.last().addDays(1);
  const qint64 state = before.integer("STOP_F");
  QList<Stay> stays;
  const QDate served = before.has("NOUHIN_DAY") ? before.day("NOUHIN_DAY").addDays(-1) : never;
  if (state != Suspension::None)
    stays << Stay{before.day("NYUIN_DAY"),
        state == Suspension::Resumed ? qMin(before.day("TAIIN_DAY"), served) : served};
  QDate end = before.has("RENTARU_SYURIXYOU_DAY") ? before.day("RENTARU_SYURIXYOU_DAY") : never;
  const auto rented = [&] {
    qint64 days = 0;
    for (QDate d = month.first(); d < qMin(end, never); d = d.addDays(1))
      days += std::ranges::none_of(stays, [d](const Stay &s) { return s.from <= d && d <= s.to; });
    return days;
  };
  const qint64 others = before.integer("RENTARU_NISUU") - rented();
  if (what == Decision::End) end = day;
  if (what == Decision::Resume && !stays.isEmpty()) stays.last().to = qMin(day, served);
  if (what == Decision::Suspend) {
    stays.removeIf([day](const Stay &s) { return day < s.to; });  // it is corrected
    stays << Stay{day, never};
  }
  return std::clamp<qint64>(others + rented(), 0, month.days());
}

QDate endOfAll(const RowSet &lines) {
  QDate last;
  for (const Row &line : lines.all()) {
    if (line.integer("END_F") != LineEnd::Ended) return {};
    if (line.integer("STOP_F") != Suspension::Suspended) last = qMax(last, line.day("RENTARU_SYURIXYOU_DAY"));
  }
  return last;
}

qint64 daysMoved(QDate endOfAll, QDate movedTo, Month month) {
  const auto gained = [month](QDate end) { return Month(end) == month ? -daysLeftInMonth(end) : qint64(0); };
  return gained(movedTo) - gained(endOfAll);
}

Decision decisionTaken(Decision::What what) {
  const Row &line = dmdata.line;
  Decision d{what, line.day("TAIIN_DAY"), line.integer("RENTARU_KIKAN_F"), line.text("RENTARU_KIKAN"),
      line.integer("RENTARU_NISUU")};
  if (what == Decision::Suspend)
    d.day = line.day("NYUIN_DAY"), d.reason = line.text("KIXYUSI_RIYU"),
    d.reasonCode = line.integer("KIXYUSI_CODE");
  if (what != Decision::End) return d;
  d.day = line.day("RENTARU_SYURIXYOU_DAY"), d.reason = line.text("SYURIYOURIYU"),
  d.reasonCode = line.integer("SYURIYOU_CODE");
  d.pickupDay = line.day("HIKIAGE_DAY"), d.pickupTime = line.text("HIKIAGE_TIME");
  if (line.integer("HIKI_TAN_F"))
    for (const char *column : {"HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS",
             "HIKI_TATEMONO", "HIKI_TEL"})
      d.pickupAddress << Parameter{column, line[column]};
  return d;
}

bool hasLeftBefore(const Decision &d, const Row &line, const Row &card) {
  const QDate end = line.day("RENTARU_SYURIXYOU_DAY");
  const bool endedWithAll = card.integer("REN_F") == Renting::Ended && end == card.day("RENTARU_END_DAY");
  return end.isValid() && end < d.day && !endedWithAll;
}

void markCard(Record &card, const Decision &d) {
  switch (d.what) {
    case Decision::Suspend:
      return put(card, 0,
          {{"RENTARU_END", "休止"}, {"STOP_F", Suspension::Suspended}, {"RENTARU_KIYUSI_DAY", d.day},
              {"KIXYUSI_RIYU", d.reason}, {"KIXYUSI_CODE", d.reasonCode}});
    case Decision::Resume:
      return put(
          card, 0, {{"RENTARU_END", "再開"}, {"STOP_F", Suspension::Resumed}, {"RENTARU_SAIKAI_DAY", d.day}});
    case Decision::End:
      return put(card, 0,
          {{"RENTARU_END", "一括終了・引上"}, {"REN_F", Renting::Ended}, {"STOP_F", Suspension::None},
              {"RENTARU_END_DAY", d.day}, {"SYURIYORIYU", d.reason}, {"SYURIYOU_CODE", d.reasonCode},
              {"RENTARU_KAISI_DAY", Value()}});
  }
}

void markState(RowSet &lines, int row, const Decision &d) {
  switch (d.what) {
    case Decision::Suspend:
      return put(lines, row, {{"STOP", "休止"}, {"STOP_F", Suspension::Suspended}, {"NYUIN_DAY", d.day}});
    case Decision::Resume:
      return put(lines, row, {{"STOP", "再開"}, {"STOP_F", Suspension::Resumed}, {"TAIIN_DAY", d.day}});
    case Decision::End:
      put(lines, row,
          {{"END", "終了"}, {"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", d.day},
              {"SYURIYOURIYU", d.reason}, {"SYUIYOU_CODE", d.reasonCode}, {"HIKIAGE_DAY", d.pickupDay},
              {"HIKIAGE_TIME", d.pickupTime}});
      return put(lines, row, d.pickupAddress);
  }
}

void markPeriod(RowSet &lines, int row, const Decision &d) {
  const bool asTyped = d.period == Period::Half && lines[row].integer("HIWARI_F") == Proration::ByDay;
  const qint64 period =
      asTyped ? qint64(Period::Full) : d.period;  // the figures of its days are never halved
  const auto todayIf = [&](Period::Code chosen) {
    return period == chosen ? Value(Clock::today()) : Value();
  };
  put(lines, row,
      {{"RENTARU_KIKAN_F", period}, {"RENTARU_KIKAN", asTyped ? "全月" : d.periodText},
          {"RENTARU_NISUU", d.days}, {"HANTUKI_DAY", todayIf(Period::Half)},
          {"KIXYUSI_DAY", todayIf(Period::NoCharge)}});
}

QList<Row> lineWords(const QList<Row> &lines, QDate (*start)(const Row &), Month month) {
  static const QString ofLine = R"(
      select KUBUN, KEIZOKU_DAY(KUBUN, :START%1, :NYUIN_DAY%1, :TAIIN_DAY%1, :RENTARU_SYURIXYOU_DAY%1) DAY2,
        HIYOU_MOJI(:HIYOU_F%1, :SEIKATUHOGO_F%1) HIYOU
      from (select KEIZOKU_KUBUN(:START%1, :END_F%1, :STOP_F%1, :TAIIN_DAY%1, :FIRST) KUBUN
            from RDB$DATABASE))";
  constexpr int atOnce = 20;  // a statement has room for only so many selects
  QList<Row> words;
  for (int first = 0; first < lines.size(); first += atOnce) {
    Parameters values{{"FIRST", month.first()}};
    QStringList selects;
    for (const Row &line : lines.mid(first, atOnce)) {
      const QString n = QString::number(selects.size());
      values << Parameter{"START" + n, start(line)};
      for (const char *column :
          {"END_F", "STOP_F", "NYUIN_DAY", "TAIIN_DAY", "RENTARU_SYURIXYOU_DAY", "HIYOU_F", "SEIKATUHOGO_F"})
        values << Parameter{column + n, line[column]};
      selects << ofLine.arg(n);
    }
    words << connection->rows(selects.join(" union all "), values);
  }
  return words;
}

void runOnInFull(RowSet &lines, int row, qint64 HOKEN_RITU) {
  markPeriod(lines, row, {.what = Decision::Resume, .day = {}, .days = Month::current().days()});
  MEISAI_KEISAN(lines, row, HOKEN_RITU);
  splitSales(lines, row);
}

// Whether a line, or the card, was suspended or resumed in a month after this decision's. Then only the day
// that it followed is corrected.
static bool standsSince(
    RowSet &rows, int row, const Decision &d, const QString &suspended, const QString &resumed) {
  const bool away = rows[row].integer("STOP_F") == Suspension::Suspended;
  const QDate last = Month(d.day).last();
  if (d.what == Decision::End || rows[row].day(away ? suspended : resumed) <= last) return false;
  if (away != (d.what == Decision::Suspend)) rows.set(row, away ? resumed : suspended, d.day);
  return true;
}

bool changedSince(Transaction &t, Record &card, const Decision &d) {
  if (d.what != Decision::End)
    return (card.integer("REN_F") == Renting::Ended && card.day("RENTARU_END_DAY") > Month(d.day).last()) ||
           standsSince(card, 0, d, "RENTARU_KIYUSI_DAY", "RENTARU_SAIKAI_DAY");
  return t.integer(
      "select count(*) from RENTARU_TYU where HON_CODE = :USER and MITUMORI_F = :RENTED and OWARI > :DAY",
      {{"USER", card["HON_CODE"]}, {"RENTED", Stage::Ordered}, {"DAY", d.day}});
}

void recordDecision(Transaction &t, qint64 HON_CODE, const Decision &d, const PickupOrigin &origin) {
  // An end of the same month may be corrected by another, whichever is the later.
  const QDate since = d.what == Decision::End ? Month(d.day).first() : d.day;
  const Parameters given{{"USER", HON_CODE}, {"DAY", d.day}, {"SINCE", since}, {"RENTED", Stage::Ordered}};
  const QString running =
      "R.HON_CODE = :USER and R.MITUMORI_F = :RENTED"
      " and coalesce(R.RENTARU_KAISIDAY, R.HAJIME) <= :DAY and R.OWARI >= :SINCE";
  revise(t, "DEN_MAIN",
      "HON_CODE = :USER and DEN_NO in (select DEN_NO from RENTARU_TYU R where " + running + ")", given);
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", given);
  RowSet lines("DEN_SUB");
  lines.load(t, "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID where " + running, given);
  QList<qint64> ended;
  for (int i = 0; i < lines.size(); ++i) {
    if (hasLeftBefore(d, lines[i], card.row()) || standsSince(lines, i, d, "NYUIN_DAY", "TAIIN_DAY"))
      continue;
    markState(lines, i, d);
    if (d.what == Decision::Resume) runOnInFull(lines, i, termsOf(card.row()).HOKEN_RITU);
    if (d.what != Decision::End) continue;
    fetchAtHome(lines, i, card.row());
    ended << lines[i].integer("NO_ID");
  }
  lines.apply(t);
  requestPickups(t, ended, origin);
  if (!changedSince(t, card, d)) {
    markCard(card, d);
    if (d.what != Decision::End)  // which may be taken back
      t.run("delete from HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY > :DAY",
          given);  // to be counted anew
  }
  card.apply(t);
}

void rentAgain(Record &card, const RowSet &lines) {
  if (card.integer("REN_F") != Renting::Ended) return;
  for (const Row &line : lines.all()) {
    if (line.integer("END_F") == LineEnd::Ended) continue;
    card.set("REN_F", Renting::Running);
    for (const char *column : {"RENTARU_END", "RENTARU_END_DAY", "SYURIYORIYU", "SYURIYOU_CODE"})
      card.set(column, {});
    const QDate start = line.day("RENTARU_KAISIDAY"), first = card.day("RENTARU_KAISI_DAY");
    if (!first.isValid() || (start.isValid() && start < first)) card.set("RENTARU_KAISI_DAY", start);
    if (line.integer("STOP_F") == Suspension::Suspended)
      card.set("STOP_F", Suspension::Suspended);  // to be resumed
  }
}
