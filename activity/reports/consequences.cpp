#include "consequences.h"

#include <QSet>

#include "activity/schedule.h"
#include "appointments.h"
#include "customers/codes.h"
#include "platform/database/filling.h"
#include "platform/database/revision.h"
#include "report.h"

namespace {
Parameters keyOf(const Row &line) { return {{"LINE", line["SUB_NO"]}}; }

// Something that a line makes once, and that is made anew only when one of these columns changes.
struct Made {
  QString number;  // the line's column that remembers it
  QStringList columns;
  void (*make)(Batch &, const Row &line, const Batch::Answered &number);  // 0 when the line asks for none
  void (*takeBack)(Batch &, const Row &line);
  bool isAppointment = false;  // once a later report has kept it, it goes only with its line
};

void addProspect(Batch &batch, const Row &line, const Batch::Answered &number) {
  if (line.integer("MIKOMI_T") <= 0) return number(0);
  const Filling prospect =
      alike("L",
          "CODE HIHOKENNO NAME SYAIN MIKOMI_T MIKOMI_GAKU MIKOMI_KIGEN MIKOMI_NEN MIKOMI_TUKI "
          "MIKOMI_KOUMOKU_CODE MIKOMI_NAIYOU") +
      Filling{{"TAISYOU_CODE", "L.TAISXYOU_CODE"}, {"SYAIN_CODE", "L.SYAINCODE"}, {"NIXTUPOU_NO", "L.NO_ID"},
          {"NYURIXYOKU_DAY", ":TODAY"}};
  batch.add(
      inserting("NIXTUPOU_MIKOMI", prospect, "from NIXTUPOU_MASTER L where L.SUB_NO = :LINE returning NO_ID"),
      keyOf(line), number);
}

void dropProspect(Batch &batch, const Row &line) {
  batch.add("delete from NIXTUPOU_MIKOMI where NO_ID = :NUMBER", {{"NUMBER", line["MIKOMI_NOID"]}});
}

void addNextAction(Batch &batch, const Row &line, const Batch::Answered &number) {
  if (line.integer("YOTEI_COUDOU_CODE") <= 0) return number(0);
  schedule(batch,
      {line.integer("TAISXYOU_CODE"), line.integer("CODE"), line.text("NAME"), line.text("HIHOKENNO"),
          line.integer("SYAINCODE"), line.text("SYAIN")},
      {.day = line.day("YOTEI_DAY"),
          .BUNRUI_F = line.integer("YOTEI_BUNRUI_F"),
          .YOTEI_COUDOU_CODE = line.integer("YOTEI_COUDOU_CODE"),
          .YOTEI = line.text("YOTEI"),
          .YOTEI_NAIYOU = line.text("YOTEI__NAIYOU"),
          .NIXTUPOU_NO = line.integer("NO_ID")},
      number);
}

// Unless the office has planned it anew
void dropNextAction(Batch &batch, const Row &line) {
  for (const char *items : {"NIXTUPOU_YOTEI", "NIXTUPOU_YOTEI_ZUMI"})
    batch.add(QString("delete from ") + items + " where NO_ID = :NUMBER and NIXTUPOU_NO > 0",
        {{"NUMBER", line["JIKAI_NOID"]}});
}

const Made made[]{
    {"MIKOMI_NOID",
        {"TAISXYOU_CODE", "CODE", "NAME", "MIKOMI_T", "MIKOMI_KOUMOKU_CODE", "MIKOMI_GAKU", "MIKOMI_KIGEN",
            "MIKOMI_NAIYOU"},
        addProspect, dropProspect},
    {"JIKAI_NOID", {"TAISXYOU_CODE", "CODE", "NAME", "YOTEI_COUDOU_CODE", "YOTEI_DAY", "YOTEI__NAIYOU"},
        addNextAction, dropNextAction, true},
};

// The numbers are known once the batch has run, and go into a second one.
void follow(Batch &batch, Batch &numbers, const Made &m, const Rows &before, const Rows &after,
    const QSet<qint64> &kept) {
  const auto stands = [&](const Rows &others, const Row &line) {
    const bool isKept = m.isAppointment && kept.contains(line.integer(m.number));
    return standsIn(others, line, isKept ? QStringList() : m.columns);
  };
  for (const Row &line : before)
    if (line.integer(m.number) && !stands(after, line)) m.takeBack(batch, line);
  for (const Row &line : after) {
    if (stands(before, line)) continue;
    m.make(batch, line, [&numbers, &m, &line](qint64 number) {
      if (number == line.integer(m.number)) return;
      numbers.add("update NIXTUPOU_MASTER set " + m.number + " = :NUMBER where SUB_NO = :LINE",
          keyOf(line) + Parameters{{"NUMBER", number}});
    });
  }
}

// A card has the day of its latest visit. An office is also visited with its care managers.
const struct {
  QList<qint64> kinds;
  QString table, key, code;
} visitedCards[]{
    {{Target::User}, "HON_MASTER", "HON_CODE", "CODE"},
    {{Target::CareManager}, "KEAMANETABLE", "KEAMANECODE", "CODE"},
    {{Target::Office, Target::CareManager}, "SISETU_T", "SYSETU_CODE", "SISETU_CODE"},
};
const QStringList whom{"TAISXYOU_CODE", "CODE", "SISETU_CODE"};

void noteVisit(Batch &batch, const Row &line, bool withdrawn = false) {
  for (const auto &[kinds, table, key, code] : visitedCards) {
    if (!kinds.contains(line.integer("TAISXYOU_CODE"))) continue;
    const Parameters visit{{"DAY", line["NYURIXYOKU_DAY"]}, {"CODE", line[code]}};
    if (withdrawn)
      batch.add(QString(R"(
          update %1 set HOUMON_DAY = (
            select max(NYURIXYOKU_DAY) from NIXTUPOU_MASTER where %2 = :CODE and TAISXYOU_CODE in (%3))
          where %4 = :CODE and HOUMON_DAY = :DAY)")
                    .arg(table, code, numberLists(kinds)[0], key),
          visit);
    else
      batch.add(QString(R"(
          update %1 set HOUMON_DAY = :DAY
          where %2 = :CODE and (HOUMON_DAY is null or HOUMON_DAY < :DAY))")
                    .arg(table, key),
          visit);
  }
}

QSet<qint64> keptAppointments(Transaction &t, const Row &header) {
  QSet<qint64> numbers;
  for (const Row &item : t.rows("select Z.NO_ID from NIXTUPOU_MASTER L join NIXTUPOU_YOTEI_ZUMI Z"
                                " on Z.NO_ID = L.JIKAI_NOID where L.NO_ID = :REPORT",
           {{"REPORT", header["NO_ID"]}}))
    numbers << item.integer("NO_ID");
  return numbers;
}

QSet<qint64> planLinesOf(const Rows &lines, Yen expecting = 0) {
  QSet<qint64> numbers;
  for (const Row &line : lines)
    if (line.integer("J_F") == Planned::ByActionPlan && line.integer("MIKOMI_GAKU") >= expecting)
      numbers << line.integer("J_NO");
  return numbers;
}

// By plan line, the latest first
QHash<qint64, QList<Row>> actionsOn(Transaction &t, const QSet<qint64> &planLines) {
  QHash<qint64, QList<Row>> actions;
  for (const QString &some : numberLists(planLines.values()))
    for (const Row &action : t.rows(QString(R"(
        select * from NIXTUPOU_MASTER where J_NO in (%1) and J_F = :PLANNED
        order by NYURIXYOKU_DAY desc, KAISI_TIME desc)")
                                        .arg(some),
             {{"PLANNED", Planned::ByActionPlan}}))
      actions[action.integer("J_NO")] << action;
  return actions;
}

// A plan's line shows its latest action. That is written again
// only by its own report, or when another one is withdrawn.
void writeResult(Batch &batch, qint64 planLine, const QList<Row> &actions, qint64 report, bool withdrawn) {
  const Parameters line{{"LINE", planLine}};
  const auto latest = [&](const char *column) { return actions.isEmpty() ? Value() : actions[0][column]; };
  if (withdrawn || latest("NO_ID") == Value(report))
    batch.add(R"(
        update JIXTUSIKEIKAKU_SUB set HOUMON_DAY = :DAY, KEXTUKA_CODE = :RESULT, NIXTUPOU_NAIYOU = :NOTES,
          SAISIN_HOUMON_DAY = iif(SAISIN_HOUMON_DAY is null or SAISIN_HOUMON_DAY < :DAY,
            cast(:DAY as date), SAISIN_HOUMON_DAY)
        where NO_ID = :LINE)",
        line + Parameters{{"DAY", latest("NYURIXYOKU_DAY")}, {"RESULT", latest("KEXTUKA_T")},
                   {"NOTES", latest("KOUDOU_NAIYOU")}});
  if (withdrawn)
    for (const auto &card : visitedCards)
      batch.add(QString(R"(
          update JIXTUSIKEIKAKU_SUB L set SAISIN_HOUMON_DAY = (select HOUMON_DAY from %1 where %2 = L.CODE)
          where NO_ID = :LINE and TAISYOU_CODE = :KIND)")
                    .arg(card.table, card.key),
          line + Parameters{{"KIND", card.kinds[0]}});
}

// What its visits have won, however many there were
void writeContracts(Batch &batch, qint64 planLine, const QList<Row> &actions) {
  Yen won = 0;
  for (const Row &action : actions) won += action.integer("SEIYAKU_GAKU");
  batch.add("update JIXTUSIKEIKAKU_SUB set SEIYAKU_GAKU = :WON where NO_ID = :LINE",
      {{"WON", won}, {"LINE", planLine}});
}

// The latest prospect stands in place of the line's goal, and gives it back when it is withdrawn.
void writeGoal(Batch &batch, qint64 planLine, const QList<Row> &actions, qint64 report, bool withdrawn) {
  const Parameters line{{"LINE", planLine}};
  const auto prospect =
      std::find_if(actions.begin(), actions.end(), [](const Row &a) { return a.integer("MIKOMI_GAKU") > 0; });
  const bool none = prospect == actions.end();
  if (!withdrawn && (none || prospect->integer("NO_ID") != report)) return;
  if (none)
    batch.add(R"(
        update JIXTUSIKEIKAKU_SUB set MIKOMI_GAKU = KEIKAKU_GAKU, MIKOMI_NAIYOU = KEIKAKU_NAIYOU,
          KEIKAKU_GAKU = null, KEIKAKU_NAIYOU = null
        where NO_ID = :LINE and KEIKAKU_GAKU is not null)",
        line);
  else
    batch.add(R"(
        update JIXTUSIKEIKAKU_SUB set MIKOMI_GAKU = :GOAL, MIKOMI_NAIYOU = :REMARKS,
          KEIKAKU_NAIYOU = iif(KEIKAKU_GAKU is null, MIKOMI_NAIYOU, KEIKAKU_NAIYOU),
          KEIKAKU_GAKU = coalesce(KEIKAKU_GAKU, MIKOMI_GAKU, 0)
        where NO_ID = :LINE)",
        line + Parameters{{"GOAL", (*prospect)["MIKOMI_GAKU"]}, {"REMARKS", (*prospect)["MIKOMI_NAIYOU"]}});
  batch.add(R"(
      update JIXTUSIKEIKAKU_MAIN P set MIKOMI_GAKU = (
        select sum(L.MIKOMI_GAKU) from JIXTUSIKEIKAKU_SUB L
        where L.SYAIN_CODE = P.SYAIN_CODE and L.FIRSTDAY = P.FIRSTDAY)
      where exists (
        select 1 from JIXTUSIKEIKAKU_SUB L
        where L.SYAIN_CODE = P.SYAIN_CODE and L.FIRSTDAY = P.FIRSTDAY and L.NO_ID = :LINE))",
      line);
}

// Each of a plan's lines takes only what this save tells anew: what was typed into the plan since then stays.
void writePlan(Transaction &t, const Row &header, const Rows &before, const Rows &after) {
  const auto anew = [&](const QStringList &columns) {
    const auto differing = [&](Rows lines, const Rows &others) {
      lines.removeIf([&](const Row &line) {
        const bool says = std::ranges::any_of(
            columns, [&](const QString &c) { return line.has(c) && line[c] != Value(0); });
        return !says || standsIn(others, line, columns + QStringList{"J_F", "J_NO"});
      });
      return planLinesOf(lines);
    };
    return differing(before, after) + differing(after, before);
  };
  const QSet<qint64> results = anew({"KEXTUKA_T", "KOUDOU_NAIYOU"}), contracts = anew({"SEIYAKU_GAKU"}),
                     goals = anew({"MIKOMI_GAKU", "MIKOMI_NAIYOU"}),
                     withdrawn = planLinesOf(before) - planLinesOf(after),
                     withdrawnGoals = planLinesOf(before, 1) - planLinesOf(after, 1);
  const auto actions = actionsOn(t, results + contracts + goals);
  const qint64 report = header.integer("NO_ID");
  Batch batch;
  for (qint64 line : results) writeResult(batch, line, actions.value(line), report, withdrawn.contains(line));
  for (qint64 line : contracts) writeContracts(batch, line, actions.value(line));
  for (qint64 line : goals)
    writeGoal(batch, line, actions.value(line), report, withdrawnGoals.contains(line));
  batch.run(t);
}
}  // namespace

// The next report began with the reading that this one had, or with its first where this one was missing. It
// follows, as far as it fits.
static void moveNextStart(Transaction &t, const Row &header) {
  const Parameters next{{"READING", header["SYURIXYOU_KIXYORI"]}, {"REPORT", header["NO_ID"]},
      {"START", header["KAISI_KIXYORI"]}, {"STAFF", header["SYAIN_CODE"]}, {"DAY", header["NYURIXYOKU_DAY"]}};
  const QString following = R"(
      SYAIN_CODE = :STAFF and SYURIXYOU_KIXYORI >= :READING and KAISI_KIXYORI <> :READING
      and KAISI_KIXYORI = coalesce(
        (select SYURIXYOU_KIXYORI from NIXTUPOU_HEADER where NO_ID = :REPORT), cast(:START as bigint))
      and NYURIXYOKU_DAY = (
        select min(NYURIXYOKU_DAY) from NIXTUPOU_HEADER where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY > :DAY))";
  revise(t, "NIXTUPOU_HEADER", following, next);
  t.run(
      "update NIXTUPOU_HEADER set KAISI_KIXYORI = :READING, SOUKOU_KIXYORI = SYURIXYOU_KIXYORI - :READING"
      " where " +
          following,
      next);
}

void moveOdometer(Transaction &t, const Row &header) {
  if (header.integer("SYURIXYOU_KIXYORI") <= 0) return;
  moveNextStart(t, header);
  t.run(
      "update SYAIN set KIXYORI = :READING where SYAINCODE = :STAFF and KIXYORI is distinct from :READING"
      " and not exists (select 1"
      " from NIXTUPOU_HEADER where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY > :DAY and SYURIXYOU_KIXYORI > 0)",
      {{"READING", header["SYURIXYOU_KIXYORI"]}, {"STAFF", header["SYAIN_CODE"]},
          {"DAY", header["NYURIXYOKU_DAY"]}});
}

bool standsIn(const Rows &others, const Row &line, const QStringList &columns) {
  const auto said = [](const Value &v) { return v == Value(0) ? Value() : v; };  // 0 is nothing, too
  return std::any_of(others.begin(), others.end(), [&](const Row &other) {
    return other["SUB_NO"] == line["SUB_NO"] &&
           std::all_of(columns.begin(), columns.end(),
               [&](const QString &c) { return said(other[c]) == said(line[c]); });
  });
}

void writeConsequences(Transaction &t, const Row &header, const Rows &before, const Rows &after) {
  Batch batch, numbers;
  const QSet<qint64> kept = keptAppointments(t, header);
  for (const Made &m : made) follow(batch, numbers, m, before, after, kept);
  for (const Row &line : before)
    if (!standsIn(after, line, whom)) noteVisit(batch, line, true);
  for (const Row &line : after) noteVisit(batch, line);
  batch.run(t);
  numbers.run(t);
  followAppointments(t, header, before);
  writePlan(t, header, before, after);
}
