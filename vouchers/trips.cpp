#include "trips.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "contract.h"
#include "header_rules.h"
#include "lent_days.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "save.h"
#include "selling.h"

static const QString lastVisit = "(select max(V.YOTEI_DAY) from NIXTUPOU_YOTEI V where" + makesTrip + ")";
const QString goesOn = "coalesce(" + lastVisit + ", Y.YOTEI_DAY)";
const Parameters goingCodes{{"INSPECTION", ScheduleKind::Inspection},
    {"RENTAL_PICKUP", Activity::RentalPickup}, {"DELIVERY", Trip::Delivery}, {"PICKUP", Trip::Pickup},
    {"COMPLETED", Progress::Completed}};

static QString ofWorks(const QString &days) {
  return QString(R"((
      select %1 from (
        select Y.YOTEI_DAY PLANNED, %2 GOES from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO
        where Y.DEN_NO = M.DEN_NO and Y.C_F = :DELIVERY)))")
      .arg(days, goesOn);
}
const QString worksBegin = ofWorks("min(GOES)"),
              worksEnd = ofWorks(
                  "maxvalue(max(GOES), dateadd(day, datediff(day, min(PLANNED), min(GOES)), M.KOUJI_DAY2))");

static QMap<qint64, QDate> onAnotherDay(Transaction &t, const Value &DEN_NO, const QString &goes) {
  QMap<qint64, QDate> all;
  for (const Row &trip : t.rows(QString(R"(
           select * from (
             select Y.SUB_NO, Y.YOTEI_DAY, %1 AGAIN from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO
             where Y.DEN_NO = :NO and Y.C_F = :DELIVERY)
           where AGAIN <> YOTEI_DAY)")
                                    .arg(goes),
           goingCodes + Parameters{{"NO", DEN_NO}}))
    all[trip.integer("SUB_NO")] = trip.day("AGAIN");
  return all;
}

QMap<qint64, QDate> comingAgain(Transaction &t, const Value &DEN_NO) {
  return onAnotherDay(t, DEN_NO, goesOn);
}

QMap<qint64, QDate> comingOrCameAgain(Transaction &t, const Value &DEN_NO) {
  const QString cameAgain =  // on the day of the report, unless it was the planned one
      "(select max(iif(V.YOTEI_DAY = V.HAISOU_DAY, V.YOTEI_DAY, L.NYURIXYOKU_DAY))"
      " from NIXTUPOU_YOTEI_ZUMI V join NIXTUPOU_MASTER L on L.YOTEI_NOID = V.NO_ID where" +
      makesTrip + ")";
  return onAnotherDay(t, DEN_NO, "coalesce(" + lastVisit + ", " + cameAgain + ", Y.YOTEI_DAY)");
}

namespace {
Parameters codesAnd(const Value &DEN_NO) {
  return {{"NO", DEN_NO}, {"DELIVERY", Trip::Delivery}, {"OUTSTANDING", TripState::Outstanding},
      {"DISCOUNT", LineKind::Discount}, {"COMPLETED", Progress::Completed}, {"OPEN", Progress::Open},
      {"ORDERED", Stage::Ordered}, {"DEMO", Stage::DemoOrdered}, {"RENTAL", Business::Rental},
      {"WORKS", Business::Renovation}, {"ASKED", "確認"}, {"UNDECIDED", Ordering::Undecided},
      {"FROM_SUPPLIER", Shipping::FromSupplier}};
}

// Y, with their lines S. What was fetched when a demo was switched to a rental had come as the demo's.
const QString deliveries =
    R"( from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO and S.DEN_NO = Y.DEN_NO
    join DEN_MAIN V on V.DEN_NO = Y.DEN_NO
    where Y.DEN_NO = :NO and Y.C_F = :DELIVERY and (S.MITUMORI_F is distinct from :DEMO or V.MITUMORI_F = :DEMO))";

// A line that is to be rented from a later day than that of its delivery was agreed so, on the voucher.
void noteAgreedStarts(Transaction &t, const Parameters &codes) {
  t.run(R"(
      update DEN_SUB
      set KAISI_YAKUSOKU_DAY = iif(RENTARU_KAISIDAY > NOUHIN_DAY, RENTARU_KAISIDAY, cast(null as date))
      where DEN_NO = :NO and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED
        and KANRIXYOU_F is distinct from :COMPLETED and RENTARU_KAISIDAY is distinct from KAISI_YAKUSOKU_DAY
        and RENTARU_KAISIDAY <> maxvalue(NOUHIN_DAY, coalesce(KAISI_YAKUSOKU_DAY, NOUHIN_DAY)))",
      codes);
}

// What was ordered for the day itself comes on the new one, unless that day is over, or its supplier has to
// be asked for that (missesDelivery).
void arriveWith(Transaction &t, const QString &trips, const Parameters &given) {
  t.run(QString(R"(
      merge into HAXTUTIXYU_T O using (select SUB_NO, YOTEI_DAY from HAISOU_YOTEI where CODE in (%1)) Y
      on O.SUB_NO = Y.SUB_NO and O.NYUKA_YO_DAY = Y.YOTEI_DAY
        and (O.H_F = :UNDECIDED
          or Y.YOTEI_DAY >= :TODAY and Y.YOTEI_DAY < :DAY and O.HAISOU_F is distinct from :FROM_SUPPLIER)
      when matched then update set NYUKA_YO_DAY = :DAY)")
            .arg(trips),
      given);
}

// A line that is rented from its delivery, or was to be rented before it, goes on that way, and one that was
// agreed for a later day is back on that as soon as it can be. In another month it may cost something else:
// then the completion asks for an OK, and knows by the last plan whether to ask since when it is charged.
void startWith(Transaction &t, const QString &trips, const Parameters &given) {
  t.run(QString(R"(
      merge into DEN_SUB S using (
        select Y.SUB_NO, maxvalue(Y.YOTEI_DAY, coalesce(L.KAISI_YAKUSOKU_DAY, Y.YOTEI_DAY)) STARTED,
          maxvalue(cast(:DAY as date), coalesce(L.KAISI_YAKUSOKU_DAY, cast(:DAY as date))) STARTS
        from HAISOU_YOTEI Y join DEN_SUB L on L.NO_ID = Y.SUB_NO where Y.CODE in (%1)) Y
      on S.NO_ID = Y.SUB_NO and S.KENMEI_F = :RENTAL and S.MITUMORI_F = :ORDERED
        and S.KANRIXYOU_F is distinct from :COMPLETED
        and S.RENTARU_KAISIDAY <> Y.STARTS and (S.RENTARU_KAISIDAY = Y.STARTED or S.RENTARU_KAISIDAY < :DAY)
      when matched then update set RENTARU_KAISIDAY = Y.STARTS,
        KAKUNIN = iif(datediff(month from S.RENTARU_KAISIDAY to Y.STARTS) <> 0, :ASKED, S.KAKUNIN),
        KAISI_YOTEI_DAY = iif(
          S.KAISI_YOTEI_DAY is null or datediff(month from S.RENTARU_KAISIDAY to Y.STARTS) <> 0,
          S.RENTARU_KAISIDAY, S.KAISI_YOTEI_DAY))")
            .arg(trips),
      given);
}

void go(Transaction &t, const Parameters &codes, QDate day, const QString &which) {
  const Parameters given = codes + Parameters{{"DAY", day}};
  const Rows moved =
      t.rows("select Y.CODE" + deliveries + " and Y.YOTEI_DAY is distinct from :DAY and " + which, given);
  for (const QString &trips : numberLists(moved, "CODE")) {
    arriveWith(t, trips, given);
    startWith(t, trips, given);
    t.run(QString("update HAISOU_YOTEI set YOTEI_DAY = :DAY where CODE in (%1)").arg(trips), given);
  }
}

// What is due first, or earlier than the typed day, goes then, unless it has come.
void goFirst(Transaction &t, const Parameters &codes, QDate typed, const QList<qint64> &came) {
  if (!typed.isValid()) return;
  QString rest = "Y.SUB_NO is not null";
  for (const QString &some : numberLists(came)) rest += " and Y.SUB_NO not in (" + some + ")";
  const QDate first =
      t.row("select min(Y.YOTEI_DAY + 0) FIRST_DAY" + deliveries + " and " + rest, codes).day("FIRST_DAY");
  if (first.isValid())
    go(t, codes + Parameters{{"UNTIL", qMax(first, typed)}}, typed, "Y.YOTEI_DAY <= :UNTIL and " + rest);
}

// A demo's end follows the day on which the last of it comes, also where somebody found nobody and comes
// again.
void lendFromDelivery(Transaction &t, const Parameters &given) {
  const QDate last = t.row("select max(GOES) LAST_DAY from (select " + goesOn + " GOES" + deliveries + ")",
                          goingCodes + given)
                         .day("LAST_DAY");
  Record h("DEN_MAIN");
  RowSet lines("DEN_SUB");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO", given);
  lines.load(t, "select * from DEN_SUB where DEN_NO = :NO and HIKIAGE_DAY is not null", given);
  const Value before = h["HIKIAGE_DAY"];
  lendAWeek(h, last);
  for (int i = 0; i < lines.size(); ++i)
    if (lines[i]["HIKIAGE_DAY"] == before || lines[i]["HIKIAGE_DAY"] < lines[i]["NOUHIN_DAY"])
      lines.set(i, "HIKIAGE_DAY", h["HIKIAGE_DAY"]);
  h.apply(t);
  lines.apply(t);
}

// A rental begins with its first line, and is inspected after its delivery; what was lent before, after its
// start. A part month was chosen for the month in which it was to begin.
void startOn(Transaction &t, const Parameters &given, const Row &was) {
  Voucher v;
  for (const auto rule : {periodOrByDay, daysByStart}) rule(v);
  v.header.load(t, "select * from DEN_MAIN where DEN_NO = :NO", given);
  v.lines.load(t, "select * from DEN_SUB where DEN_NO = :NO", given);
  const Value inspected = v.header["TEIKI_TENKENBI"];
  if (was["REN_SYOU_KAISI_DAY"] != was["STARTS"]) v.header.set("REN_SYOU_KAISI_DAY", was["STARTS"]);
  for (int i = 0; i < v.lines.size(); ++i)
    if (const Value start = v.lines[i]["RENTARU_KAISIDAY"];
        isDiscount(v.lines[i]) && (start == was["REN_SYOU_KAISI_DAY"] || start < was["STARTS"]))
      v.lines.set(i, "RENTARU_KAISIDAY", was["STARTS"]);
  if (was.integer("DK_F") == DemoSwitch::Switched) {
    inspectTenDaysAfter(v.header, was.day("REN_SYOU_KAISI_DAY"), was.day("STARTS"));
  } else {
    inspectTenDaysAfter(v.header, was.day("NOUHIN_DAY"), was.day("FIRST_DAY"));
    inspectHalfYearly(v.header, was.day("NOUHIN_DAY"), was.day("FIRST_DAY"));
  }
  t.run(
      "update HON_MASTER set TENKEN_YOTEIDAY = :NOW where HON_CODE = :USER and TENKEN_YOTEIDAY = :BEFORE"
      " and TENKEN_YOTEIDAY <> :NOW",
      {{"USER", v.header["HON_CODE"]}, {"BEFORE", inspected}, {"NOW", v.header["TEIKI_TENKENBI"]}});
  v.header.apply(t);
  v.lines.apply(t);
}

// Wherever its delivery goes, a line costs what the contract says of its start.
void chargeFromStarts(Transaction &t, const Parameters &given) {
  Voucher v;
  v.header.load(t, "select * from DEN_MAIN where DEN_NO = :NO", given);
  v.lines.load(t, "select * from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :ORDERED", given);
  QStringList told;
  for (int i = 0; i < v.lines.size(); ++i) {
    const QDate start = v.lines[i].day("RENTARU_KAISIDAY");
    if (chargeFromStart(v.lines, i, v.header, start)) told << periodIs(v.lines[i], start);
  }
  if (told.isEmpty()) return;
  told.removeDuplicates();
  t.tell(told.join('\n'));
  writeHeaderAndLines(t, v);
}

// As the voucher says, unless that follows from the days of their items (workUntil).
void noteLengthOfWorks(Transaction &t, const Parameters &codes) {
  t.run(R"(
      update DEN_MAIN set KOUJI_NISUU = datediff(day, KOUJI_DAY1, KOUJI_DAY2)
      where DEN_NO = :NO and KENMEI_F = :WORKS and KOUJI_DAY2 is distinct from maxvalue(
        dateadd(day, KOUJI_NISUU, KOUJI_DAY1),
        (select max(YOTEI_DAY + 0) from HAISOU_YOTEI where DEN_NO = :NO and C_F = :DELIVERY)))",
      codes);
}

// Wherever works are moved, they take as long, and longer only for an item that begins later still. They are
// completed, and their lines count as delivered, on the day on which they end.
void workUntil(Transaction &t, const Parameters &codes, QDate last, bool areMoved) {
  Record h("DEN_MAIN");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO", codes);
  const QDate end = areMoved ? h.day("KOUJI_DAY1").addDays(h.integer("KOUJI_NISUU")) : h.day("KOUJI_DAY2");
  const Value completed = h["KANRIXYOU_DAY"];
  const bool paidThen = h.text("NYUKIN") == paidAtOnce && h["SYUKIN_DAY"] == completed;
  endWorks(h, qMax(end, last));
  if (paidThen) h.set("SYUKIN_DAY", h["KANRIXYOU_DAY"]);
  h.set("NOUHIN_DAY", h["KANRIXYOU_DAY"]);
  h.apply(t);
  t.run("update DEN_SUB set NOUHIN_DAY = :DONE where DEN_NO = :NO",
      codes + Parameters{{"DONE", h["KANRIXYOU_DAY"]}});
}

// The voucher and its lines have the days of their trips.
void follow(Transaction &t, const Parameters &codes, bool areMoved = false) {
  t.run(R"(
      merge into DEN_SUB S
      using (select SUB_NO, YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :NO and C_F = :DELIVERY) Y
      on S.NO_ID = Y.SUB_NO
      when matched and S.KENMEI_F <> :WORKS then update set NOUHIN_DAY = Y.YOTEI_DAY)",
      codes);
  const Rows found = t.rows(
      "select V.KENMEI_F, V.MITUMORI_F, V.KANRIXYOU_F, V.DK_F, V.NOUHIN_DAY, V.REN_SYOU_KAISI_DAY,"
      " min(Y.YOTEI_DAY + 0) FIRST_DAY, max(Y.YOTEI_DAY + 0) LAST_DAY, min(S.RENTARU_KAISIDAY) STARTS" +
          deliveries + " group by 1, 2, 3, 4, 5, 6",
      codes);
  if (found.isEmpty()) return;
  const Row &v = found[0];
  const Parameters given = codes + Parameters{{"FIRST", v["FIRST_DAY"]}, {"AT_ONCE", paidAtOnce}};
  const bool works = v.integer("KENMEI_F") == Business::Renovation,
             open = v.integer("KANRIXYOU_F") == Progress::Open;
  QStringList days{(works ? "KOUJI_DAY1" : "NOUHIN_DAY") + QString(" = :FIRST")};
  if (open && !works) {
    const QString completed = "iif(KANRIXYOU_DAY = NOUHIN_DAY, cast(:FIRST as date), KANRIXYOU_DAY)";
    days << "KANRIXYOU_DAY = " + completed
         << QString("SYUKIN_DAY = iif(NYUKIN = :AT_ONCE and SYUKIN_DAY = KANRIXYOU_DAY, %1, SYUKIN_DAY)")
                .arg(completed);
  }
  t.run("update DEN_MAIN set " + days.join(", ") + " where DEN_NO = :NO", given);
  t.run(  // a discount has no trip of its own
      "update DEN_SUB set NOUHIN_DAY = :FIRST"
      " where DEN_NO = :NO and NEBIKI_F = :DISCOUNT and KENMEI_F <> :WORKS and NOUHIN_DAY <> :FIRST",
      given);
  if (open && works) workUntil(t, codes, v.day("LAST_DAY"), areMoved);
  if (v.integer("MITUMORI_F") == Stage::DemoOrdered) lendFromDelivery(t, codes);
  const bool starts = open && v.integer("KENMEI_F") == Business::Rental && v.has("REN_SYOU_KAISI_DAY");
  if (starts && (v["REN_SYOU_KAISI_DAY"] != v["STARTS"] || v["NOUHIN_DAY"] != v["FIRST_DAY"]))
    startOn(t, codes, v);
  if (starts) chargeFromStarts(t, codes);
}
}  // namespace

void planTrips(Transaction &t, const Value &DEN_NO, QDate typed, const QList<qint64> &came) {
  const Parameters given = codesAnd(DEN_NO);
  noteAgreedStarts(t, given);
  t.run(R"(
      merge into HAISOU_YOTEI Y using (
        select S.NO_ID, S.SUBINDEX, S.SYOHIN_CODE, M.DEN_NO, M.KENMEI_F, M.SYAIN, M.SYAINCODE,
          iif(M.KENMEI_F = :WORKS, M.KOUJI_DAY1, coalesce(S.NOUHIN_DAY, M.NOUHIN_DAY)) PLANNED
        from DEN_MAIN M join DEN_SUB S on S.DEN_NO = M.DEN_NO
        where M.DEN_NO = :NO and S.NEBIKI_F is distinct from :DISCOUNT) L
      on Y.DEN_NO = L.DEN_NO and Y.SUB_NO = L.NO_ID and Y.C_F = :DELIVERY
      when matched then update set SUB_INDEX = L.SUBINDEX, SYOHIN_CODE = L.SYOHIN_CODE, H_F = :OUTSTANDING
      when not matched then
        insert (DEN_NO, SUB_NO, SUB_INDEX, SYOHIN_CODE, KENMEI_F, YOTEI_DAY, C_F, H_F, SYAIN, SYAIN_CODE)
        values (L.DEN_NO, L.NO_ID, L.SUBINDEX, L.SYOHIN_CODE, L.KENMEI_F, L.PLANNED, :DELIVERY, :OUTSTANDING,
          L.SYAIN, L.SYAINCODE))",
      given);
  goFirst(t, given, typed, came);
  noteLengthOfWorks(t, given);
  follow(t, given);
  planVisits(t, DEN_NO);
  t.run(R"(delete from HAISOU_YOTEI Y where DEN_NO = :NO and C_F = :DELIVERY and not exists (
             select 1 from DEN_SUB
             where NO_ID = Y.SUB_NO and DEN_NO = :NO and NEBIKI_F is distinct from :DISCOUNT))",
      given);
}

void moveTrips(Transaction &t, const Value &DEN_NO, const QList<qint64> &lines, QDate day) {
  const Parameters given = codesAnd(DEN_NO);
  noteLengthOfWorks(t, given);
  for (const QString &some : numberLists(lines)) go(t, given, day, "S.NO_ID in (" + some + ")");
  follow(t, given, true);
  planVisits(t, DEN_NO);
}

void lendFromNextVisit(Transaction &t, const Value &DEN_NO) {
  const Parameters given = codesAnd(DEN_NO);
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  lendFromDelivery(t, given);
  planVisits(t, DEN_NO);
}

void deliveredOn(Transaction &t, const Value &DEN_NO, QDate done, QDate typed, const QList<qint64> &came) {
  const Parameters given = codesAnd(DEN_NO);
  const QString cameAgain = "S.KENMEI_F <> :WORKS and S.NOUHIN_DAY <> Y.YOTEI_DAY";
  for (const Row &line : t.rows("select distinct S.NOUHIN_DAY" + deliveries + " and " + cameAgain, given)) {
    for (const QString visits : {"NIXTUPOU_YOTEI", "NIXTUPOU_YOTEI_ZUMI"})  // whoever came did so for them
      t.run("update " + visits +
                " set MOTO_YOTEI_DAY = YOTEI_DAY where DEN_NO = :NO and RENDAN_F > 0 and YOTEI_DAY = :DAY"
                " and HAISOU_DAY in (select Y.YOTEI_DAY" +
                deliveries + " and S.NOUHIN_DAY = :DAY)",
          given + Parameters{{"DAY", line["NOUHIN_DAY"]}});
    go(t, given, line.day("NOUHIN_DAY"), "S.NOUHIN_DAY = :DAY");
  }
  goFirst(t, given, typed, came);
  go(t, given, done, "Y.YOTEI_DAY > :DAY");
  follow(t, given);
  planVisits(t, DEN_NO);
}
