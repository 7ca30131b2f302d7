#include "decision.h"

#include "activity/schedule.h"
#include "app/dm_data.h"
#include "customers/terms.h"
#include "platform/database/revision.h"
#include "vouchers/charge.h"

void take(Stays &stays, const Decision &d) {
  if (d.what == Decision::Suspend) leave(stays, {d.day, {}, d.reason, d.reasonCode});
  if (d.what == Decision::Resume) comeBack(stays, d.day);
}

qint64 daysAfter(qint64 figure, const QList<Row> &lines, const Stays &stays, QDate endOfAll,
    Decision::What what, QDate day) {
  const Month month(day);
  Stays then = stays;
  take(then, {what, day});
  QList<Row> left = lines;
  if (what == Decision::End)
    for (Row &l : left)
      if (!hasLeftBefore(day, l, endOfAll)) l.set("RENTARU_SYURIXYOU_DAY", day);
  return std::clamp<qint64>(
      figure + daysServed(left, then, month) - daysServed(lines, stays, month), 0, month.days());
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

bool hasLeftBefore(QDate day, const Row &line, QDate endOfAll) {
  const QDate end = line.day("RENTARU_SYURIXYOU_DAY");
  return end.isValid() && end < day && end != endOfAll;
}

QDate endOfAll(const Row &card) {
  return card.integer("REN_F") == Renting::Ended ? card.day("RENTARU_END_DAY") : QDate();
}

void endCard(Record &card, const Decision &d) {
  put(card, 0,
      {{"RENTARU_END", "一括終了・引上"}, {"REN_F", Renting::Ended}, {"STOP_F", Suspension::None},
          {"RENTARU_END_DAY", d.day}, {"SYURIYORIYU", d.reason}, {"SYURIYOU_CODE", d.reasonCode},
          {"RENTARU_KAISI_DAY", Value()}});
}

void markEnd(RowSet &lines, int row, const Decision &d) {
  put(lines, row,
      {{"END", "終了"}, {"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", d.day},
          {"SYURIYOURIYU", d.reason}, {"SYUIYOU_CODE", d.reasonCode}, {"HIKIAGE_DAY", d.pickupDay},
          {"HIKIAGE_TIME", d.pickupTime}});
  put(lines, row, d.pickupAddress);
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

void runOn(Transaction &t, RowSet &lines, int row, Month month, qint64 HOKEN_RITU) {
  const qint64 all = t.integer(
      "select max(RENTARU_KIKAN_F) from HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY = :MONTH",
      {{"USER", lines[row]["HON_CODE"]}, {"MONTH", month.first()}});
  const qint64 period = all ? all : qint64(Period::Full);
  markPeriod(lines, row,
      {.what = Decision::Resume,
          .day = {},
          .period = period,
          .periodText = period == Period::Full   ? "全月"
                        : period == Period::Half ? "半月"
                                                 : "なし",
          .days = month.days()});
  if (!MEISAI_KEISAN(lines, row, HOKEN_RITU)) waiveCharge(lines, row);
  splitSales(lines, row);
}

static void end(Transaction &t, qint64 HON_CODE, const Decision &d, const PickupOrigin &origin) {
  // An end of the same month may be corrected by another, whichever is the later.
  const Parameters given{
      {"USER", HON_CODE}, {"DAY", d.day}, {"SINCE", Month(d.day).first()}, {"RENTED", Stage::Ordered}};
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", given);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID where R.HON_CODE = :USER"
      " and R.MITUMORI_F = :RENTED and coalesce(R.RENTARU_KAISIDAY, R.HAJIME) <= :DAY and R.OWARI >= :SINCE",
      given);
  QList<qint64> ended;
  for (int i = 0; i < lines.size(); ++i) {
    if (hasLeftBefore(d.day, lines[i], endOfAll(card.row()))) continue;
    markEnd(lines, i, d);
    fetchAtHome(lines, i, card.row());
    ended << lines[i].integer("NO_ID");
  }
  lines.apply(t);
  requestPickups(t, ended, origin);
  if (t.integer(
          "select count(*) from RENTARU_TYU where HON_CODE = :USER and MITUMORI_F = :RENTED and OWARI > :DAY",
          given))
    return;  // he rents on after that end
  endCard(card, d);
  card.apply(t);
}

void followInspections(Transaction &t, const Value &HON_CODE) {
  const Parameters user{{"USER", HON_CODE}};
  const Concerned now = concerned(t.row("select * from HON_MASTER where HON_CODE = :USER", user));
  for (const Row &i : t.rows(R"(
           select * from (
             select I.*, iif(exists (select 1 from RENTARU_TYU R where R.HON_CODE = I.HON_CODE
               and I.YOTEI_DAY between R.HAJIME and R.OWARI), :IN_FORCE, :RETIRED) STATE
             from RENTARU_TENKEN I where HON_CODE = :USER and KANRIXYOU_F = :PLANNED and YOTEI_DAY >= :SINCE)
           where MUKOU_F <> STATE)",
           user + Parameters{{"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce},
                      {"RETIRED", InspectionForce::Retired}, {"SINCE", inspectedSince()}})) {
    const Parameters one = user + Parameters{{"NUMBER", i["TENKEN_NO"]}, {"STATE", i["STATE"]},
                                      {"STAFF", now.staff}, {"STAFFCODE", now.staffCode}};
    t.run(
        "update RENTARU_TENKEN set MUKOU_F = :STATE, SYAIN = :STAFF, SYAIN_CODE = :STAFFCODE"
        " where HON_CODE = :USER and TENKEN_NO = :NUMBER",
        one);
    t.run("delete from NIXTUPOU_YOTEI where CODE = :USER and TENKEN_NO = :NUMBER", one);
    if (i.integer("STATE") == InspectionForce::InForce)
      schedule(t, now,
          {.day = i.day("YOTEI_DAY"),
              .BUNRUI_F = ScheduleKind::Inspection,
              .YOTEI_COUDOU_CODE = i.integer("KOUDOU_CODE"),
              .YOTEI = i.text("BIKOU"),
              .TENKEN_NO = i.integer("TENKEN_NO"),
              .KENMEI_F = Business::Rental});
  }
}

void recordDecision(Transaction &t, qint64 HON_CODE, const Decision &d, const PickupOrigin &origin) {
  revise(t, "DEN_MAIN",
      "HON_CODE = :USER and DEN_NO in (select DEN_NO from RENTARU_TYU where HON_CODE = :USER and OWARI >= "
      ":SINCE)",
      {{"USER", HON_CODE}, {"SINCE", Month(d.day).first()}});
  if (d.what == Decision::End)
    end(t, HON_CODE, d, origin);
  else {
    Stays stays = staysOf(t, HON_CODE);
    take(stays, d);
    store(t, HON_CODE, stays);
  }
  showLife(t, HON_CODE);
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
  }
}
