#include "appointments.h"

#include "activity/codes.h"
#include "activity/schedule.h"
#include "consequences.h"
#include "customers/codes.h"
#include "platform/database/batch.h"
#include "platform/database/filling.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "report.h"

namespace {
const Parameters codes{{"USER", Target::User}, {"ABSENT", ActionResult::Absent},
    {"FAILED", ActionResult::Failed}, {"BY_PLAN", Planned::ByActionPlan}, {"TIED", InspectionTie::Tied},
    {"OPEN", InspectionState::Planned}, {"PERFORMED", InspectionState::Performed},
    {"IN_FORCE", InspectionForce::InForce}, {"DRIVE", ScheduleKind::Delivery},
    {"WORKS", ScheduleKind::Renovation}, {"INSPECTION", ScheduleKind::Inspection},
    {"COLLECTION", ScheduleKind::Collection}, {"DELIVERY", Trip::Delivery}, {"PICKUP", Trip::Pickup},
    {"COMPLETED", Progress::Completed}, {"RENTAL_PICKUP", Activity::RentalPickup},
    {"ORDERED", Ordering::Ordered}, {"FROM_SUPPLIER", Shipping::FromSupplier},
    {"BY_SUPPLIER", FetchedBy::Supplier}};

const QString wasInVain = "L.KEXTUKA_T in (:ABSENT, :FAILED)";  // as the function has it, of a line L

// A line typed by hand was about the user's visit that was due, as if it had been taken from the schedule,
// and so is one whose action was corrected: what it was about before is still to be made. An action plan's
// visit is always taken from there, and an inspection's is found below. What a colleague has planned for
// himself is up to him. Who found nobody may come again on the very day to which the office has moved the
// visit: that is one visit.
void findVisits(Transaction &t, const Rows &lines) {
  for (const QString &some : numberLists(lines, "SUB_NO"))
    t.run(QString(R"(
        update NIXTUPOU_MASTER L set YOTEI_NOID = coalesce((
          select first 1 NO_ID from NIXTUPOU_YOTEI
          where CODE = L.CODE and TAISXYOU_CODE = :USER and YOTEI_COUDOU_CODE = L.KOUDOU_CODE
            and NO_ID is distinct from L.JIKAI_NOID
            and (YOTEI_DAY <= L.NYURIXYOKU_DAY or RENDAN_F > 0 and YOTEI_DAY = L.YOTEI_DAY
              and %2 and L.YOTEI_COUDOU_CODE = L.KOUDOU_CODE)
            and J_F is distinct from :BY_PLAN and TENKEN_F is distinct from :TIED
            and (RENDAN_F > 0 or SYAIN_CODE = L.SYAINCODE)
          order by iif(YOTEI_DAY <= L.NYURIXYOKU_DAY, 0, 1), YOTEI_DAY desc, NO_ID desc), 0)
        where SUB_NO in (%1) and TAISXYOU_CODE = :USER and J_F is distinct from :BY_PLAN
          and (coalesce(YOTEI_NOID, 0) = 0 or exists (
            select 1 from NIXTUPOU_YOTEI_ZUMI
            where NO_ID = L.YOTEI_NOID and RENDAN_F > 0 and YOTEI_COUDOU_CODE <> L.KOUDOU_CODE)))")
              .arg(some, wasInVain),
        codes);
}

// Inspections

// Which one a line was about, also in vain: that of its appointment, else the next
// that is due. When none is open it was the last one once more.
void findInspections(Transaction &t, const Rows &lines) {
  for (const QString &some : numberLists(lines, "SUB_NO"))
    t.run(QString(R"(
        update NIXTUPOU_MASTER L set TENKEN_NO = coalesce((
          select first 1 I.TENKEN_NO from RENTARU_TENKEN I
            left join NIXTUPOU_YOTEI Y on Y.NO_ID = L.YOTEI_NOID and Y.TENKEN_NO = I.TENKEN_NO
          where L.TAISXYOU_CODE = :USER and I.HON_CODE = L.CODE and I.KOUDOU_CODE = L.KOUDOU_CODE
            and (Y.NO_ID is not null or I.MUKOU_F = :IN_FORCE and (I.KANRIXYOU_F = :OPEN
              or exists (select 1 from NIXTUPOU_MASTER where CODE = L.CODE and TENKEN_NO = I.TENKEN_NO)))
          order by Y.NO_ID nulls last, I.KANRIXYOU_F, I.NXYURIXYOKU_DAY desc, I.YOTEI_DAY), 0)
        where SUB_NO in (%1))")
              .arg(some),
        codes);
}

// With those that the lines were about, the user's others of that kind that were due by then
QList<Row> inspectedBy(Transaction &t, const QList<Row> &lines, const Row &header) {
  QList<Row> all = lines;
  for (const QString &some : numberLists(lines, "TENKEN_NO"))
    all += t.rows(QString(R"(
        select T.TENKEN_NO from RENTARU_TENKEN I
          join RENTARU_TENKEN T on T.HON_CODE = I.HON_CODE + 0 and T.KOUDOU_CODE = I.KOUDOU_CODE + 0
        where I.TENKEN_NO in (%1) and T.MUKOU_F = :IN_FORCE and T.YOTEI_DAY <= :DAY
          and (T.KANRIXYOU_F = :OPEN or T.NXYURIXYOKU_DAY = :DAY))")
                      .arg(some),
        codes + Parameters{{"DAY", header["NYURIXYOKU_DAY"]}});
  return all;
}

// The first line that was not in vain has done it.
void settleInspections(Transaction &t, const QList<Row> &inspections) {
  for (const QString &some : numberLists(inspections, "TENKEN_NO"))
    t.run(QString(R"(
        merge into RENTARU_TENKEN I using (
          select T.NO_ID, cast(iif(L.SUB_NO is null, :OPEN, :PERFORMED) as bigint) STATE, L.NYURIXYOKU_DAY,
            L.KOUDOU_NAIYOU
          from RENTARU_TENKEN T left join NIXTUPOU_MASTER L on L.SUB_NO = (
            select first 1 SUB_NO from NIXTUPOU_MASTER
            where CODE = T.HON_CODE and coalesce(KEXTUKA_T, 0) not in (:ABSENT, :FAILED)
              and (TENKEN_NO = T.TENKEN_NO
                or TENKEN_NO > 0 and KOUDOU_CODE = T.KOUDOU_CODE and NYURIXYOKU_DAY >= T.YOTEI_DAY)
            order by NYURIXYOKU_DAY, KAISI_TIME)
          where T.TENKEN_NO in (%1)) DONE on DONE.NO_ID = I.NO_ID
        when matched and (I.KANRIXYOU_F is distinct from DONE.STATE
          or I.NXYURIXYOKU_DAY is distinct from DONE.NYURIXYOKU_DAY
          or I.TENKEN_NAIYOU is distinct from DONE.KOUDOU_NAIYOU)
        then update set KANRIXYOU_F = DONE.STATE, NXYURIXYOKU_DAY = DONE.NYURIXYOKU_DAY,
          TENKEN_NAIYOU = DONE.KOUDOU_NAIYOU)")
              .arg(some),
        codes);
}

// What was not done after all is up to whoever has the user now, and so is its appointment that comes back.
void handOpenInspections(Transaction &t, const QList<Row> &inspections) {
  for (const QString &some : numberLists(inspections, "TENKEN_NO"))
    for (const auto &[table, user] :
        {std::pair("RENTARU_TENKEN", "HON_CODE"), {"NIXTUPOU_YOTEI_ZUMI", "CODE"}})
      t.run(QString(R"(
          merge into %1 Y using (
            select T.TENKEN_NO, H.HON_CODE, H.SYAIN, H.SYAINCODE
            from RENTARU_TENKEN T join HON_MASTER H on H.HON_CODE = T.HON_CODE
            where T.TENKEN_NO in (%3) and T.KANRIXYOU_F = :OPEN) I
          on Y.TENKEN_NO = I.TENKEN_NO and Y.%2 = I.HON_CODE
          when matched then update set SYAIN = I.SYAIN, SYAIN_CODE = I.SYAINCODE)")
                .arg(table, user, some),
          codes);
}

// Who was there in vain and says when he comes again has planned the same inspection anew: nobody comes once
// it is done.
void tieNextInspections(Transaction &t, const Parameters &report) {
  t.run(QString(R"(
      merge into NIXTUPOU_YOTEI Y using NIXTUPOU_MASTER L on L.NO_ID = :REPORT and Y.NO_ID = L.JIKAI_NOID
        and L.TENKEN_NO > 0 and %1 and L.YOTEI_COUDOU_CODE = L.KOUDOU_CODE
      when matched then update set TENKEN_NO = L.TENKEN_NO, TENKEN_F = :TIED)")
            .arg(wasInVain),
      codes + report);
}

// Appointments

// One is used up by the line that was taken from it, but for a plan's. That of an
// inspection stands until it is done or planned anew.
const QString isUsedUp = R"(case when Y.TENKEN_F = :TIED then
    not exists (select 1 from RENTARU_TENKEN
      where TENKEN_NO = Y.TENKEN_NO and KANRIXYOU_F = :OPEN and MUKOU_F = :IN_FORCE)
    or exists (select 1 from NIXTUPOU_MASTER L where L.CODE = Y.CODE and L.TENKEN_NO = Y.TENKEN_NO
      and L.YOTEI_COUDOU_CODE = L.KOUDOU_CODE and L.JIKAI_NOID > Y.NO_ID)
  else exists (select 1 from NIXTUPOU_MASTER where YOTEI_NOID = Y.NO_ID and J_F is distinct from :BY_PLAN) end)";

// Nobody drives to a customer again for what has been done, or was put off to another day.
const QString isStillDue = R"((Y.RENDAN_F is null or Y.BUNRUI_F not in (:DRIVE, :WORKS)
  or exists (
    select 1 from DEN_SUB S join HAISOU_YOTEI T on T.SUB_NO = S.NO_ID
    where S.HON_CODE = Y.CODE and Y.HAISOU_DAY in (T.YOTEI_DAY, T.HIKIAGE_DAY)
      and (T.C_F = :PICKUP
        or T.C_F = :DELIVERY and T.DEN_NO = Y.DEN_NO and S.KANRIXYOU_F is distinct from :COMPLETED))))";

const QString item =
    "YOTEI_COUDOU_CODE TAISXYOU_CODE YOTEI_DAY MOTO_YOTEI_DAY YOTEI_NAIYOU CODE NAME HIHOKENNNO SYAIN "
    "SYAIN_CODE DEN_NO KENMEI_F YOTEI BUNRUI_F NYURIXYOKU_DAY J_F RENDAN_F N_F TENKEN_NO TENKEN_F M_NEN "
    "M_TUKI J_NO NIXTUPOU_NO";

// They keep their numbers, by which the reports know them.
void settleAppointments(Transaction &t, const QList<Row> &lines, const QList<Row> &inspections) {
  if (lines.isEmpty()) return;
  const QString concernsThem =
      QString("(Y.NO_ID in (%1) or Y.TENKEN_F = :TIED and Y.TENKEN_NO in (%2))")
          .arg(numberLists(lines, "YOTEI_NOID").join(','), numberLists(inspections, "TENKEN_NO").join(','));
  const QString usedUp = QString("NIXTUPOU_YOTEI Y where %1 and %2").arg(concernsThem, isUsedUp);
  t.run(inserting("NIXTUPOU_YOTEI_ZUMI", alike("Y", "NO_ID " + item), "from " + usedUp), codes);
  t.run(QString("delete from NIXTUPOU_YOTEI N where CODE in (%1) and exists (select 1 from %2 and %3)")
            .arg(numberLists(lines, "CODE").join(','), usedUp, isInReserve("N", "Y")),
      codes);
  t.run("delete from " + usedUp, codes);
  Batch batch, numbers;
  for (const Row &back : t.rows(
           QString("select NO_ID from NIXTUPOU_YOTEI_ZUMI Y where %1 and not %2").arg(concernsThem, isUsedUp),
           codes)) {
    const Parameters number{{"NUMBER", back["NO_ID"]}};
    batch.add(inserting("NIXTUPOU_YOTEI", alike("Y", item),
                  "from NIXTUPOU_YOTEI_ZUMI Y where NO_ID = :NUMBER and " + isStillDue + " returning NO_ID"),
        codes + number, [&numbers, number](qint64 given) {
          numbers.add("update NIXTUPOU_YOTEI set NO_ID = :NUMBER where NO_ID = :GIVEN",
              number + Parameters{{"GIVEN", given}});
        });
    batch.add("delete from NIXTUPOU_YOTEI_ZUMI where NO_ID = :NUMBER", number);
  }
  batch.run(t);
  numbers.run(t);
}

// Visits that were made in vain

// A visit is for all that was due then, by whichever of the user's vouchers: what else was and still is, and
// stands on that day now.
Rows dueWith(Transaction &t, const Row &line, const Value &now = {}) {
  return t.rows(R"(
      select Y.NO_ID, V.YOTEI_DAY DUE from NIXTUPOU_YOTEI_ZUMI V join NIXTUPOU_YOTEI Y
        on Y.CODE = V.CODE and Y.YOTEI_COUDOU_CODE = V.YOTEI_COUDOU_CODE and Y.HAISOU_DAY <= V.YOTEI_DAY
      where V.NO_ID = :VISIT and Y.YOTEI_DAY = coalesce(cast(:NOW as date), V.YOTEI_DAY)
        and Y.RENDAN_F > 0 and Y.BUNRUI_F < :INSPECTION and Y.NIXTUPOU_NO is distinct from :REPORT and )" +
                    isStillDue,
      codes + Parameters{{"VISIT", line["YOTEI_NOID"]}, {"NOW", now}, {"REPORT", line["NO_ID"]}});
}

void putOff(Transaction &t, const Row &visit, const Value &day) {
  t.run("update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY where NO_ID = :VISIT",
      {{"DAY", day}, {"VISIT", visit["NO_ID"]}});
}

// 「継続」 is also said where all has come, and something else comes next.
void askWhatIsBroughtAgain(Transaction &t, const Row &line) {
  if (line.integer("KEXTUKA_T") != ActionResult::Continued ||
      line["YOTEI_COUDOU_CODE"] != line["KOUDOU_CODE"])
    return;
  QString goods;
  for (const auto &[table, visits] :
      {std::pair("NIXTUPOU_YOTEI_ZUMI", numberLists(QList{line}, "YOTEI_NOID")),
          {"NIXTUPOU_YOTEI", numberLists(dueWith(t, line), "NO_ID")}})
    for (const QString &some : visits)
      for (const Row &due : t.rows(QString(R"(
               select S.HINMEI from %1 V join DEN_SUB S on S.HON_CODE = V.CODE
                 join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0
               where V.NO_ID in (%2) and V.BUNRUI_F = :DRIVE and Y.C_F = :DELIVERY and %3 order by S.NO_ID)")
                                       .arg(table, some, makesTrip),
               codes))
        goods += "\n" + due.text("HINMEI");
  if (!goods.isEmpty() &&
      t.asks(line.text("NAME") + "様の次回の訪問で、次の商品をもう一度届けますか。" + goods, "もう一度届ける",
          "届いた"))
    t.run("update NIXTUPOU_MASTER set KEXTUKA_T = :FAILED where SUB_NO = :LINE",
        codes + Parameters{{"LINE", line["SUB_NO"]}});
}

// Who says when he comes again has planned the same drive or collection anew: that goes with its voucher,
// pickup or claim month.
void tieNextVisits(Transaction &t, const Parameters &report) {
  t.run(QString(R"(
      merge into NIXTUPOU_YOTEI Y using (
        select L.JIKAI_NOID, V.* from NIXTUPOU_MASTER L join NIXTUPOU_YOTEI_ZUMI V on V.NO_ID = L.YOTEI_NOID
        where L.NO_ID = :REPORT and V.RENDAN_F > 0 and %1
          and V.YOTEI_COUDOU_CODE = L.YOTEI_COUDOU_CODE) I
      on Y.NO_ID = I.JIKAI_NOID and Y.RENDAN_F is null
      when matched then update set MOTO_YOTEI_DAY = I.HAISOU_DAY, RENDAN_F = I.RENDAN_F,
        KENMEI_F = I.KENMEI_F, DEN_NO = I.DEN_NO, M_NEN = I.M_NEN, M_TUKI = I.M_TUKI)")
            .arg(wasInVain),
      codes + report);
}

// His report was corrected: it wasn't in vain, and what he has planned is something else.
void untieNextVisit(Transaction &t, const Row &line) {
  t.run(R"(
      update NIXTUPOU_YOTEI set MOTO_YOTEI_DAY = YOTEI_DAY, RENDAN_F = null, KENMEI_F = null, DEN_NO = null,
        M_NEN = null, M_TUKI = null
      where NO_ID = :VISIT and NIXTUPOU_NO > 0)",
      {{"VISIT", line["JIKAI_NOID"]}});
}
}  // namespace

void followAppointments(Transaction &t, const Row &header, const Rows &before) {
  const Parameters report{{"REPORT", header["NO_ID"]}};
  const auto now = [&] { return t.rows("select * from NIXTUPOU_MASTER where NO_ID = :REPORT", report); };
  const auto settle = [&](const QList<Row> &lines) {
    const QList<Row> inspections = inspectedBy(t, lines, header);
    settleInspections(t, inspections);
    handOpenInspections(t, inspections);
    settleAppointments(t, lines, inspections);
  };
  const auto without = [](Rows lines, const Rows &others, const QStringList &alike) {
    lines.removeIf([&](const Row &line) { return standsIn(others, line, alike); });
    return lines;
  };
  const QStringList about{"TAISXYOU_CODE", "CODE", "KOUDOU_CODE"};
  const auto again = [](Rows lines) {
    lines.removeIf(std::not_fn(comesAgain));
    return lines;
  };
  const QStringList then{"JIKAI_NOID", "YOTEI_DAY"};
  const Rows written = now(), wereAgain = again(before), withdrawn = without(wereAgain, again(written), then);
  for (const Row &line : withdrawn) {
    for (const Row &other : dueWith(t, line, line["YOTEI_DAY"])) putOff(t, other, other["DUE"]);
    untieNextVisit(t, line);
  }
  // A line that was deleted and written again finds the same visit open.
  settle(without(before, written,
      about + QStringList{"KEXTUKA_T", "J_F", "YOTEI_NOID", "YOTEI_COUDOU_CODE", "JIKAI_NOID"}));
  const Rows changed = without(written, before, about);
  findVisits(t, changed);
  findInspections(t, changed);
  tieNextInspections(t, report);
  settle(before + now());
  for (const Row &line : without(now(), before, about + QStringList{"KEXTUKA_T", "YOTEI_COUDOU_CODE"}))
    askWhatIsBroughtAgain(t, line);
  tieNextVisits(t, report);
  for (const Row &line : without(again(now()), without(wereAgain, withdrawn, then), then)) {
    QList<qint64> visits{line.integer("JIKAI_NOID")};
    for (const Row &other : dueWith(t, line)) {
      putOff(t, other, line["YOTEI_DAY"]);
      visits << other.integer("NO_ID");
    }
    const auto former =
        std::ranges::find_if(wereAgain, [&](const Row &r) { return r["SUB_NO"] == line["SUB_NO"]; });
    const QDate told = former == wereAgain.end() ? QDate() : former->day("YOTEI_DAY");
    if (told != line.day("YOTEI_DAY")) tellWhoComesAgain(t, visits, told);
  }
}

void tellWhoComesAgain(Transaction &t, const QList<qint64> &visits, QDate before) {
  QString all;
  for (const Row &trip : t.rows(QString(R"(
           select V.YOTEI_DAY, Y.YOTEI_DAY PLANNED, S.SIIRESAKI_NAME, S.HINMEI
           from NIXTUPOU_YOTEI V join HAISOU_YOTEI Y on Y.YOTEI_DAY = V.HAISOU_DAY
             join DEN_SUB S on S.NO_ID = Y.SUB_NO
           where V.NO_ID in (%2) and %1 and iif(Y.C_F = :DELIVERY,
             exists (select 1 from HAXTUTIXYU_T
               where SUB_NO = S.NO_ID and H_F = :ORDERED
                 and (HAISOU_F = :FROM_SUPPLIER or NYUKA_YO_DAY > V.YOTEI_DAY)),
             S.HIKI_TAN_F = :BY_SUPPLIER)
           order by S.SIIRESAKI_CODE, S.NO_ID)")
                                    .arg(makesTrip, numberLists(visits)[0]),
           codes))
    all += "\n" + trip.text("SIIRESAKI_NAME") + "　" + trip.text("HINMEI") + "　" +
           display(before.isValid() ? Value(before) : trip["PLANNED"]) + "\u00A0→\u00A0" +
           display(trip["YOTEI_DAY"]);
  if (!all.isEmpty()) t.tell("再訪の日を、次の仕入先に連絡してください。" + all);
}
