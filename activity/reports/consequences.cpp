#include "consequences.h"

#include <QSet>

#include "activity/schedule.h"
#include "customers/codes.h"
#include "platform/database/filling.h"
#include "rental/codes.h"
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

void dropNextAction(Batch &batch, const Row &line) {
  for (const char *items : {"NIXTUPOU_YOTEI", "NIXTUPOU_YOTEI_ZUMI"})
    batch.add(QString("delete from ") + items + " where NO_ID = :NUMBER", {{"NUMBER", line["JIKAI_NOID"]}});
}

// Which inspection the line was about, also in vain: that of its schedule item, else the next one planned.
void findInspection(Batch &batch, const Row &line, const Batch::Answered &number) {
  if (!isInspection(line.integer("KOUDOU_CODE"))) return number(0);
  batch.add(R"(
      update RENTARU_TENKEN set TENKEN_NO = TENKEN_NO
      where HON_CODE = :USER and KOUDOU_CODE = :ACTION and MUKOU_F = :IN_FORCE and KANRIXYOU_F = :PLANNED
      order by iif(TENKEN_NO = coalesce((select TENKEN_NO from NIXTUPOU_YOTEI where NO_ID = :ITEM),
        (select TENKEN_NO from NIXTUPOU_YOTEI_ZUMI where NO_ID = :ITEM)), 0, 1), YOTEI_DAY, NO_ID
      rows 1 returning TENKEN_NO)",
      {{"USER", line["CODE"]}, {"ACTION", line["KOUDOU_CODE"]}, {"ITEM", line["YOTEI_NOID"]},
          {"IN_FORCE", InspectionForce::InForce}, {"PLANNED", InspectionState::Planned}},
      number);
}

const Made made[]{
    {"MIKOMI_NOID",
        {"TAISXYOU_CODE", "CODE", "NAME", "MIKOMI_T", "MIKOMI_KOUMOKU_CODE", "MIKOMI_GAKU", "MIKOMI_KIGEN",
            "MIKOMI_NAIYOU"},
        addProspect, dropProspect},
    {"JIKAI_NOID", {"TAISXYOU_CODE", "CODE", "NAME", "YOTEI_COUDOU_CODE", "YOTEI_DAY", "YOTEI__NAIYOU"},
        addNextAction, dropNextAction, true},
    {"TENKEN_NO", {"CODE", "KOUDOU_CODE"}, findInspection, [](Batch &, const Row &) {}},
};

bool standsIn(const Rows &others, const Row &line, const QStringList &columns) {
  const auto said = [](const Value &v) { return v == Value(0) ? Value() : v; };  // 0 is nothing, too
  return std::any_of(others.begin(), others.end(), [&](const Row &other) {
    return other["SUB_NO"] == line["SUB_NO"] &&
           std::all_of(columns.begin(), columns.end(),
               [&](const QString &c) { return said(other[c]) == said(line[c]); });
  });
}

// All is taken back first: a line that was deleted and written again finds the same inspection open. The
// numbers are known once the batch has run, and go into a second one.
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

// The schedule item that a line was taken from is carried out. It comes back under its number, by which the
// report that planned it knows it.
const QString item =
    "YOTEI_COUDOU_CODE TAISXYOU_CODE YOTEI_DAY YOTEI_NAIYOU CODE NAME HIHOKENNNO SYAIN SYAIN_CODE DEN_NO "
    "KENMEI_F YOTEI BUNRUI_F NYURIXYOKU_DAY J_F RENDAN_F N_F TENKEN_NO TENKEN_F M_NEN M_TUKI J_NO "
    "NIXTUPOU_NO";
const QStringList takenFrom{"YOTEI_NOID", "J_F"};

void useUpItem(Batch &batch, const Row &line) {
  const Parameters number{{"NUMBER", line["YOTEI_NOID"]}};
  batch.add(inserting("NIXTUPOU_YOTEI_ZUMI", alike("Y", "NO_ID " + item),
                "from NIXTUPOU_YOTEI Y where Y.NO_ID = :NUMBER"),
      number);
  batch.add("delete from NIXTUPOU_YOTEI where NO_ID = :NUMBER", number);
}

void bringItemBack(Batch &batch, Batch &numbers, const Value &NO_ID) {
  const Parameters number{{"NUMBER", NO_ID}};
  batch.add(inserting("NIXTUPOU_YOTEI", alike("Z", item),
                "from NIXTUPOU_YOTEI_ZUMI Z where Z.NO_ID = :NUMBER returning NO_ID"),
      number, [&numbers, number](qint64 given) {
        numbers.add("update NIXTUPOU_YOTEI set NO_ID = :NUMBER where NO_ID = :GIVEN",
            number + Parameters{{"GIVEN", given}});
      });
  batch.add("delete from NIXTUPOU_YOTEI_ZUMI where NO_ID = :NUMBER", number);
}

// An inspection is done by the first report's line that was about it and found somebody at home. Its
// appointment stands as long as it is open, unless somebody went there in vain.
void settleInspection(Transaction &t, qint64 number, QDate since) {
  const Parameters given{{"NUMBER", number}, {"SINCE", since}, {"ABSENT", 5}, {"TIED", InspectionTie::Tied}};
  const Rows done = t.rows(R"(
      select first 1 L.SUB_NO, L.NYURIXYOKU_DAY, L.KOUDOU_NAIYOU from RENTARU_TENKEN I
        join NIXTUPOU_MASTER L on L.CODE = I.HON_CODE and L.TAISXYOU_CODE = 1 and L.KOUDOU_CODE = I.KOUDOU_CODE
      where I.TENKEN_NO = :NUMBER and L.KEXTUKA_T is distinct from :ABSENT
        and (L.TENKEN_NO = :NUMBER or coalesce(L.TENKEN_NO, 0) = 0 and L.NYURIXYOKU_DAY >= :SINCE)
      order by iif(L.TENKEN_NO = :NUMBER, 0, 1), L.NYURIXYOKU_DAY, L.KAISI_TIME)",
      given);
  const bool open = done.isEmpty();
  const auto of = [&](const char *column) { return open ? Value() : done[0][column]; };
  t.run(
      "update RENTARU_TENKEN set KANRIXYOU_F = :STATE, NXYURIXYOKU_DAY = :DAY, TENKEN_NAIYOU = :NOTES where "
      "TENKEN_NO = :NUMBER",
      given + Parameters{{"STATE", open ? InspectionState::Planned : InspectionState::Performed},
                  {"DAY", of("NYURIXYOKU_DAY")}, {"NOTES", of("KOUDOU_NAIYOU")}});
  t.run("update NIXTUPOU_MASTER set TENKEN_NO = :NUMBER where SUB_NO = :LINE",
      given + Parameters{{"LINE", of("SUB_NO")}});
  Batch batch, numbers;
  if (open)
    for (const Row &i :
        t.rows("select NO_ID from NIXTUPOU_YOTEI_ZUMI Z where TENKEN_NO = :NUMBER and TENKEN_F = :TIED"
               " and not exists (select 1 from NIXTUPOU_MASTER where YOTEI_NOID = Z.NO_ID)",
            given))
      bringItemBack(batch, numbers, i["NO_ID"]);
  else
    for (const Row &i :
        t.rows("select NO_ID YOTEI_NOID from NIXTUPOU_YOTEI where TENKEN_NO = :NUMBER and TENKEN_F = :TIED",
            given))
      useUpItem(batch, i);
  batch.run(t);
  numbers.run(t);
}

bool usesItemUp(const Row &line) {
  return line.integer("YOTEI_NOID") && line.integer("J_F") != Planned::ByActionPlan;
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
    const QString change = "update " + table + " set HOUMON_DAY = ", card = " where " + key + " = :CODE and ",
                  remaining = "(select max(NYURIXYOKU_DAY) from NIXTUPOU_MASTER where " + code +
                              " = :CODE and TAISXYOU_CODE in (" + numberLists(kinds)[0] + "))";
    batch.add(withdrawn ? change + remaining + card + "HOUMON_DAY = :DAY"
                        : change + ":DAY" + card + "(HOUMON_DAY is null or HOUMON_DAY < :DAY)",
        {{"DAY", line["NYURIXYOKU_DAY"]}, {"CODE", line[code]}});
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
    for (const Row &action : t.rows("select * from NIXTUPOU_MASTER where J_NO in (" + some +
                                        ") and J_F = :PLANNED order by NYURIXYOKU_DAY desc, KAISI_TIME desc",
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
        update JIXTUSIKEIKAKU_SUB set HOUMON_DAY = :DAY, KEXTUKA_CODE = :RESULT,
          NIXTUPOU_NAIYOU = :NOTES,
          SAISIN_HOUMON_DAY = iif(SAISIN_HOUMON_DAY is null or SAISIN_HOUMON_DAY < :DAY,
            cast(:DAY as date), SAISIN_HOUMON_DAY)
        where NO_ID = :LINE)",
        line + Parameters{{"DAY", latest("NYURIXYOKU_DAY")}, {"RESULT", latest("KEXTUKA_T")},
                   {"NOTES", latest("KOUDOU_NAIYOU")}});
  if (withdrawn)
    for (const auto &card : visitedCards)
      batch.add("update JIXTUSIKEIKAKU_SUB L set SAISIN_HOUMON_DAY = (select HOUMON_DAY from " + card.table +
                    " where " + card.key + " = L.CODE) where NO_ID = :LINE and TAISYOU_CODE = :KIND",
          line + Parameters{{"KIND", card.kinds[0]}});
}

// The latest contract stays through visits that win none.
void writeContract(Batch &batch, qint64 planLine, const QList<Row> &actions) {
  const auto won = std::find_if(
      actions.begin(), actions.end(), [](const Row &a) { return a.integer("SEIYAKU_GAKU") != 0; });
  batch.add("update JIXTUSIKEIKAKU_SUB set SEIYAKU_GAKU = :WON where NO_ID = :LINE",
      {{"WON", won == actions.end() ? Value() : (*won)["SEIYAKU_GAKU"]}, {"LINE", planLine}});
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
  const QString ofPlan =
      " from JIXTUSIKEIKAKU_SUB L where L.SYAIN_CODE = P.SYAIN_CODE and L.FIRSTDAY = P.FIRSTDAY";
  batch.add("update JIXTUSIKEIKAKU_MAIN P set MIKOMI_GAKU = (select sum(L.MIKOMI_GAKU)" + ofPlan +
                ") where exists (select 1" + ofPlan + " and L.NO_ID = :LINE)",
      line);
}

void moveOdometer(Transaction &t, const Row &header) {
  if (header.integer("SYURIXYOU_KIXYORI") <= 0) return;
  t.run(
      "update SYAIN set KIXYORI = :READING where SYAINCODE = :STAFF and not exists (select 1"
      " from NIXTUPOU_HEADER where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY > :DAY and SYURIXYOU_KIXYORI > 0)",
      {{"READING", header["SYURIXYOU_KIXYORI"]}, {"STAFF", header["SYAIN_CODE"]},
          {"DAY", header["NYURIXYOKU_DAY"]}});
}
}  // namespace

void writeConsequences(Transaction &t, const Row &header, const Rows &before, const Rows &after) {
  moveOdometer(t, header);
  Batch batch, afterwards;
  const QSet<qint64> kept = keptAppointments(t, header);
  for (const Made &m : made) follow(batch, afterwards, m, before, after, kept);
  for (const Row &line : before) {
    if (usesItemUp(line) && !standsIn(after, line, takenFrom))
      bringItemBack(batch, afterwards, line["YOTEI_NOID"]);
    if (!standsIn(after, line, whom)) noteVisit(batch, line, true);
  }
  for (const Row &line : after) {
    if (usesItemUp(line) && !standsIn(before, line, takenFrom)) useUpItem(batch, line);
    noteVisit(batch, line);
  }
  batch.run(t);
  // Only what this save tells anew: what was typed into the plan since then stays.
  const auto told = [](const Rows &lines, const Rows &others, const QStringList &columns) {
    Rows all = lines;
    all.removeIf([&](const Row &line) { return standsIn(others, line, columns); });
    return planLinesOf(all);
  };
  const auto anew = [&](const QStringList &columns) {
    const QStringList all = columns + QStringList{"J_F", "J_NO"};
    return told(before, after, all) + told(after, before, all);
  };
  const QSet<qint64> carriedOut = planLinesOf(after),
                     results = anew({"KEXTUKA_T", "SEIYAKU_GAKU", "KOUDOU_NAIYOU"}),
                     contracts = anew({"SEIYAKU_GAKU"}), goals = anew({"MIKOMI_GAKU", "MIKOMI_NAIYOU"});
  const auto actions = actionsOn(t, results + goals);
  const QSet<qint64> withdrawn = planLinesOf(before, 1) - planLinesOf(after, 1);
  const qint64 report = header.integer("NO_ID");
  for (qint64 line : results) {
    writeResult(afterwards, line, actions.value(line), report, !carriedOut.contains(line));
    if (contracts.contains(line)) writeContract(afterwards, line, actions.value(line));
  }
  for (qint64 line : goals)
    writeGoal(afterwards, line, actions.value(line), report, withdrawn.contains(line));
  afterwards.run(t);
  QSet<qint64> inspections, vouchers;
  for (const Rows &lines :
      {before, t.rows("select * from NIXTUPOU_MASTER where NO_ID = :REPORT", {{"REPORT", header["NO_ID"]}})})
    for (const Row &line : lines)
      if (const qint64 number = line.integer("TENKEN_NO")) inspections << number;
  for (qint64 number : inspections) settleInspection(t, number, header.day("NYURIXYOKU_DAY"));
  for (const Row &line : before)  // its drive may have moved since, or was called off
    for (const Row &back :
        t.rows("select DEN_NO from NIXTUPOU_YOTEI where NO_ID = :ITEM and RENDAN_F = :VOUCHER",
            {{"ITEM", line["YOTEI_NOID"]}, {"VOUCHER", ScheduleSource::Voucher}}))
      vouchers << back.integer("DEN_NO");
  for (qint64 voucher : vouchers) planVisits(t, voucher);
}
