#include "trips.h"

#include "activity/schedule.h"
#include "platform/database/batch.h"
#include "platform/database/month.h"
#include "purchasing/codes.h"

static Parameters of(const Value &DEN_NO) {
  return {{"NO", DEN_NO}, {"DELIVERY", Trip::Delivery}, {"OUTSTANDING", TripState::Outstanding},
      {"DISCOUNT", LineKind::Discount}, {"COMPLETED", Progress::Completed}, {"OPEN", Progress::Open},
      {"ORDERED", Stage::Ordered}, {"DEMO", Stage::DemoOrdered}, {"RENTAL", Business::Rental},
      {"WORKS", Business::Renovation}};
}

// Works start on the first day planned for them, and end on the last or later.
static void buildByTrips(Transaction &t, const Parameters &given) {
  const QString end = " = maxvalue(%1, LAST_DAY)";
  t.run(
      "merge into DEN_MAIN M using (select min(YOTEI_DAY + 0) FIRST_DAY, max(YOTEI_DAY + 0) LAST_DAY"
      " from HAISOU_YOTEI where DEN_NO = :NO and C_F = :DELIVERY) on M.DEN_NO = :NO and M.KENMEI_F = :WORKS"
      " when matched then update set KOUJI_DAY1 = FIRST_DAY, KOUJI_DAY2" +
          end.arg("KOUJI_DAY2") + ", KANRIXYOU_DAY" + end.arg("KANRIXYOU_DAY") + ", NOUHIN_DAY" +
          end.arg("NOUHIN_DAY"),
      given);
}

// A rental that was to begin with its delivery still does, line by line; it is inspected ten days after the
// first.
static void startByTrips(Transaction &t, const Parameters &given, QDate first) {
  t.run(  // a part month holds for the month that it was chosen for
      R"(update DEN_MAIN set RENTARU_KAISI_F = null, RENTARU_KIKAN = null, HIWARI_F = 1, HIWARI = '通常'
           where DEN_NO = :NO and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and REN_SYOU_KAISI_DAY < :FIRST
             and (RENTARU_KAISI_F = 2 or HIWARI_F = 2)
             and extract(month from REN_SYOU_KAISI_DAY) <> extract(month from cast(:FIRST as date)))",
      given + Parameters{{"FIRST", first}});
  t.run(
      R"(update DEN_MAIN set REN_SYOU_KAISI_DAY = :FIRST, RENTARU_NISUU = :LEFT, SYOKAI_TENKENBI = :INSPECTION
           where DEN_NO = :NO and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and REN_SYOU_KAISI_DAY < :FIRST)",
      given +
          Parameters{{"FIRST", first}, {"LEFT", daysLeftInMonth(first)}, {"INSPECTION", first.addDays(10)}});
  t.run(R"(update DEN_SUB set RENTARU_KAISIDAY = NOUHIN_DAY, KAKUNIN = :ASKED -- its completion asks for an OK
           where DEN_NO = :NO and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED
             and KANRIXYOU_F is distinct from :COMPLETED and RENTARU_KAISIDAY < NOUHIN_DAY)",
      given + Parameters{{"ASKED", "確認"}});
}

// A demo that would go back before all of it has come is fetched a week later.
static void lendByTrips(Transaction &t, const Parameters &given, QDate last) {
  for (const char *table : {"DEN_SUB", "DEN_MAIN"})
    t.run(QString("update ") + table +
              " set HIKIAGE_DAY = :BACK where DEN_NO = :NO and MITUMORI_F = :DEMO and HIKIAGE_DAY < :LAST",
        given + Parameters{{"LAST", last}, {"BACK", last.addDays(7)}});
}

static void followTrips(Transaction &t, const Value &DEN_NO, bool moved = false) {
  const Parameters given = of(DEN_NO);
  t.run(
      "merge into DEN_SUB S using HAISOU_YOTEI Y on Y.DEN_NO = :NO and Y.C_F = :DELIVERY and S.NO_ID = "
      "Y.SUB_NO"
      " when matched and S.KENMEI_F = :WORKS then update set NOUHIN_DAY = maxvalue(S.NOUHIN_DAY, Y.YOTEI_DAY)"
      " when matched then update set NOUHIN_DAY = Y.YOTEI_DAY",
      given);
  const Row open = t.row(
      "select min(Y.YOTEI_DAY + 0) FIRST_DAY, max(Y.YOTEI_DAY + 0) LAST_DAY from HAISOU_YOTEI Y"
      " join DEN_SUB S on S.NO_ID = Y.SUB_NO join DEN_MAIN M on M.DEN_NO = Y.DEN_NO"
      " where Y.DEN_NO = :NO and Y.C_F = :DELIVERY and M.KANRIXYOU_F = :OPEN"
      " and S.KANRIXYOU_F is distinct from :COMPLETED",
      given);
  if (const QDate first = open.day("FIRST_DAY"); first.isValid()) {
    t.run(
        "update DEN_MAIN set NOUHIN_DAY = :FIRST, KANRIXYOU_DAY = iif(KANRIXYOU_DAY = NOUHIN_DAY,"
        " cast(:FIRST as date), KANRIXYOU_DAY) where DEN_NO = :NO and KENMEI_F <> :WORKS",
        given + Parameters{{"FIRST", first}});
    buildByTrips(t, given);
    if (moved) startByTrips(t, given, first);
    lendByTrips(t, given, open.day("LAST_DAY"));
  }
  planVisits(t, DEN_NO);
}

static void setDay(Transaction &t, const Parameters &given, QDate day, const QString &which) {
  t.run(
      "update HAISOU_YOTEI Y set HAISOU_DAY = :DAY, YOTEI_DAY = :DAY where DEN_NO = :NO and C_F = :DELIVERY "
      "and " +
          which,
      given + Parameters{{"DAY", day}});
}

void planTrips(Transaction &t, const Value &DEN_NO, QDate typed) {
  const Parameters given = of(DEN_NO);
  const QString line =
      "exists (select 1 from DEN_SUB S join DEN_MAIN M on M.DEN_NO = S.DEN_NO where S.NO_ID = Y.SUB_NO and ";
  t.run("delete from HAISOU_YOTEI Y where DEN_NO = :NO and C_F = :DELIVERY and not " + line +
            "S.NEBIKI_F is distinct from :DISCOUNT)",
      given);
  const QString own =
      line + "(S.MITUMORI_F is distinct from :DEMO or M.MITUMORI_F = :DEMO))";  // not what was fetched when a
                                                                                // demo was switched
  const QDate first = t.row(
                           "select min(YOTEI_DAY + 0) FIRST_DAY from HAISOU_YOTEI Y"
                           " where DEN_NO = :NO and C_F = :DELIVERY and " +
                               own,
                           given)
                          .day("FIRST_DAY");
  if (typed.isValid() && first.isValid())
    setDay(t, given + Parameters{{"UNTIL", qMax(first, typed)}}, typed, "YOTEI_DAY <= :UNTIL and " + own);
  t.run(R"(
      merge into HAISOU_YOTEI Y using (
        select S.NO_ID, S.SUBINDEX, S.SYOHIN_CODE, M.DEN_NO, M.KENMEI_F, M.SYAIN, M.SYAINCODE,
          iif(M.KENMEI_F = :WORKS, M.KOUJI_DAY1, M.NOUHIN_DAY) PLANNED
        from DEN_MAIN M join DEN_SUB S on S.DEN_NO = M.DEN_NO
        where M.DEN_NO = :NO and S.NEBIKI_F is distinct from :DISCOUNT) L
      on Y.SUB_NO = L.NO_ID and Y.C_F = :DELIVERY
      when matched then update set SUB_INDEX = L.SUBINDEX, SYOHIN_CODE = L.SYOHIN_CODE, KENMEI_F = L.KENMEI_F,
        SYAIN = L.SYAIN, SYAIN_CODE = L.SYAINCODE, H_F = :OUTSTANDING
      when not matched then insert (DEN_NO, SUB_NO, SUB_INDEX, SYOHIN_CODE, KENMEI_F, HAISOU_DAY, YOTEI_DAY, C_F, H_F,
          SYAIN, SYAIN_CODE)
        values (L.DEN_NO, L.NO_ID, L.SUBINDEX, L.SYOHIN_CODE, L.KENMEI_F, L.PLANNED, L.PLANNED, :DELIVERY,
          :OUTSTANDING, L.SYAIN, L.SYAINCODE))",
      given);
  followTrips(t, DEN_NO);
}

void moveTrips(Transaction &t, const Value &DEN_NO, const QList<qint64> &lines, QDate day) {
  for (const QString &some : numberLists(lines)) setDay(t, of(DEN_NO), day, "SUB_NO in (" + some + ")");
  followTrips(t, DEN_NO, true);
}

void deliveredOn(Transaction &t, const Value &DEN_NO, QDate day) {
  setDay(t, of(DEN_NO), day, "YOTEI_DAY > :DAY");
  followTrips(t, DEN_NO);
}
