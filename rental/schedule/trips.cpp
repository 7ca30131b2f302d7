#include "trips.h"

#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/save.h"

// A rental begins with its first delivery at the earliest, and is inspected ten days later.
static void startWithDelivery(Transaction &t, const Parameters &trip, const QList<qint64> &moved) {
  const QDate first =
      t.row("select min(YOTEI_DAY + 0) YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :NO and C_F = :KIND", trip)
          .day("YOTEI_DAY");
  const Parameters given =
      trip + Parameters{{"FIRST", first}, {"LEFT", daysLeftInMonth(first)}, {"INSPECTION", first.addDays(10)},
                 {"ORDERED", Stage::Ordered}, {"RENTAL", Business::Rental}, {"ASKED", "確認"}};
  t.run(
      R"(update DEN_MAIN set REN_SYOU_KAISI_DAY = :FIRST, RENTARU_NISUU = :LEFT, SYOKAI_TENKENBI = :INSPECTION
           where DEN_NO = :NO and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and REN_SYOU_KAISI_DAY < :FIRST)",
      given);
  for (const qint64 line : moved)  // its completion asks for an OK
    t.run(R"(update DEN_SUB set RENTARU_KAISIDAY = :DAY, KAKUNIN = :ASKED
             where NO_ID = :LINE and KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and RENTARU_KAISIDAY < :DAY)",
        given + Parameters{{"LINE", line}});
}

// A demo that would go back before it has come is fetched a week later.
static void lendFromDelivery(Transaction &t, const Parameters &trip, QDate day) {
  const Parameters given = trip + Parameters{{"DEMO", Stage::DemoOrdered}, {"BACK", day.addDays(7)}};
  if (!t.run("update DEN_MAIN set HIKIAGE_DAY = :BACK"
             " where DEN_NO = :NO and MITUMORI_F = :DEMO and HIKIAGE_DAY < :DAY",
          given))
    return;
  t.run("update DEN_SUB set HIKIAGE_DAY = :BACK where DEN_NO = :NO and HIKIAGE_DAY < :DAY", given);
}

// Works start on the first day planned for them, and end on the last or later.
static void buildFromFirstDay(Transaction &t, const Parameters &trip) {
  t.run(R"(
      merge into DEN_MAIN M
      using (select min(YOTEI_DAY + 0) FIRST_DAY, max(YOTEI_DAY + 0) LAST_DAY from HAISOU_YOTEI
        where DEN_NO = :NO and C_F = :KIND)
      on M.DEN_NO = :NO and M.KENMEI_F = :WORKS
      when matched then update set KOUJI_DAY1 = FIRST_DAY, KOUJI_DAY2 = maxvalue(KOUJI_DAY2, LAST_DAY),
        KANRIXYOU_DAY = maxvalue(KANRIXYOU_DAY, LAST_DAY), NOUHIN_DAY = maxvalue(NOUHIN_DAY, LAST_DAY))",
      trip);
}

// A delivery's row stays when it is made: only its line tells.
static bool standsAsRead(Transaction &t, const Row &trip) {
  const Rows line = t.rows(
      "select S.KANRIXYOU_F from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO"
      " where Y.SUB_NO = :LINE and Y.C_F = :KIND",
      {{"LINE", trip["SUB_NO"]}, {"KIND", trip["C_F"]}});
  return !line.isEmpty() &&
         (trip.integer("C_F") != Trip::Delivery || line[0]["KANRIXYOU_F"] == trip["KANRIXYOU_F"]);
}

void moveTrip(Transaction &t, const Edited &trip) {
  const bool newDay = trip["YOTEI_DAY"] != trip.was["YOTEI_DAY"],
             newTime = trip["TIME2"] != trip.was["TIME2"];
  if (!newDay && !newTime) return;
  const bool delivery = trip.integer("C_F") == Trip::Delivery;
  const Parameters given{{"NO", trip["DEN_NO"]}, {"PRODUCT", trip["SYOHIN_CODE"]}, {"KIND", trip["C_F"]},
      {"DAY", trip["YOTEI_DAY"]}, {"TIME", trip["TIME2"]}, {"WORKS", Business::Renovation}};
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  if (!standsAsRead(t, trip))
    throw Refused(
        QString("伝票番号 %1 の予定は、他の端末で完了または取り消されています。画面を開き直してください。")
            .arg(trip.integer("DEN_NO")));

  // A line of the same product that runs on, or was fetched, has no such trip.
  const QString lines =
      "DEN_SUB S where DEN_NO = :NO and SYOHIN_CODE = :PRODUCT"
      " and exists (select 1 from HAISOU_YOTEI where SUB_NO = S.NO_ID and C_F = :KIND)";
  const auto set = [&](const QString &assignment) {
    t.run("update DEN_MAIN set " + assignment + " where DEN_NO = :NO", given);
    t.run("update DEN_SUB set " + assignment + " where DEN_NO = :NO and NO_ID in (select NO_ID from " +
              lines + ")",
        given);
  };
  if (newTime) set(delivery ? "NOHIN_TIME = :TIME" : "HIKIAGE_TIME = :TIME");
  if (newTime)
    t.run("update DEN_MAIN set KOUKI_TIME1 = :TIME where DEN_NO = :NO and KENMEI_F = :WORKS", given);
  if (!newDay) return;
  if (delivery)
    t.run(R"(update DEN_MAIN set KANRIXYOU_DAY = :DAY
             where DEN_NO = :NO and KANRIXYOU_F = :OPEN and KANRIXYOU_DAY = NOUHIN_DAY and KENMEI_F <> :WORKS)",
        given + Parameters{{"OPEN", Progress::Open}});
  set(!delivery ? "HIKIAGE_DAY = :DAY"
                : "NOUHIN_DAY = iif(KENMEI_F = :WORKS, maxvalue(NOUHIN_DAY, cast(:DAY as date)), :DAY)");
  QList<qint64> moved;
  for (const Row &line : t.rows("select NO_ID from " + lines, given)) moved << line.integer("NO_ID");
  if (!delivery) return requestPickups(t, moved);
  for (const qint64 line : moved)
    t.run("update HAISOU_YOTEI set HAISOU_DAY = :DAY, YOTEI_DAY = :DAY where SUB_NO = :MOVED and C_F = :KIND",
        given + Parameters{{"MOVED", line}});
  startWithDelivery(t, given, moved);
  lendFromDelivery(t, given, trip.day("YOTEI_DAY"));
  buildFromFirstDay(t, given);
  moveVisits(t, trip["DEN_NO"]);
}
