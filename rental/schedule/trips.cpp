#include "trips.h"

#include "activity/schedule.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/pickup_requests.h"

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
  const Parameters given = trip + Parameters{{"DEMO", Stage::DemoOrdered}, {"BACK", day.addDays(7)},
                                      {"OWN", ScheduleSource::Voucher}, {"PICKUP", Activity::DemoPickup}};
  if (!t.run("update DEN_MAIN set HIKIAGE_DAY = :BACK"
             " where DEN_NO = :NO and MITUMORI_F = :DEMO and HIKIAGE_DAY < :DAY",
          given))
    return;
  t.run("update DEN_SUB set HIKIAGE_DAY = :BACK where DEN_NO = :NO and HIKIAGE_DAY < :DAY", given);
  t.run(
      "update NIXTUPOU_YOTEI set YOTEI_DAY = :BACK"
      " where DEN_NO = :NO and RENDAN_F = :OWN and YOTEI_COUDOU_CODE = :PICKUP",
      given);
}

// One for each day on which something of the voucher is delivered.
static void moveVisits(Transaction &t, const Parameters &trip) {
  const Parameters given =
      trip + Parameters{{"OWN", ScheduleSource::Voucher}, {"STANDING", ScheduleItem::Standing},
                 {"RENTAL", Activity::RentalDelivery}, {"DEMO", Activity::DemoDelivery},
                 {"SALE", Activity::SaleDelivery}};
  const QString trips = "select YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :NO and C_F = :KIND";
  const QString visits = R"(from NIXTUPOU_YOTEI where DEN_NO = :NO and RENDAN_F = :OWN and N_F = :STANDING
      and YOTEI_COUDOU_CODE in (:RENTAL, :DEMO, :SALE))";
  const Rows planned = t.rows("select * " + visits + " order by NO_ID", given);
  if (planned.isEmpty()) return;
  Rows idle = t.rows("select NO_ID " + visits + " and YOTEI_DAY not in (" + trips + ")", given);
  const Row voucher = t.row("select * from DEN_MAIN where DEN_NO = :NO", given);
  for (const Row &missing : t.rows("select distinct YOTEI_DAY from (" + trips + ") where YOTEI_DAY not in" +
                                       " (select YOTEI_DAY " + visits + ")",
           given)) {
    const QDate day = missing.day("YOTEI_DAY");
    if (idle.isEmpty())
      schedule(t, voucher,
          {day, planned[0].integer("BUNRUI_F"), planned[0].integer("YOTEI_COUDOU_CODE"),
              planned[0].text("YOTEI")});
    else
      t.run("update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY where NO_ID = :VISIT",
          {{"DAY", day}, {"VISIT", idle.takeFirst()["NO_ID"]}});
  }
  for (const Row &visit : idle)
    t.run("delete from NIXTUPOU_YOTEI where NO_ID = :VISIT", {{"VISIT", visit["NO_ID"]}});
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
  set(delivery ? "NOUHIN_DAY = :DAY" : "HIKIAGE_DAY = :DAY");
  QList<qint64> moved;
  for (const Row &line : t.rows("select NO_ID from " + lines, given)) moved << line.integer("NO_ID");
  if (!delivery) return requestPickups(t, moved);
  for (const qint64 line : moved)
    t.run("update HAISOU_YOTEI set HAISOU_DAY = :DAY, YOTEI_DAY = :DAY where SUB_NO = :MOVED and C_F = :KIND",
        given + Parameters{{"MOVED", line}});
  startWithDelivery(t, given, moved);
  lendFromDelivery(t, given, trip.day("YOTEI_DAY"));
  moveVisits(t, given);
}
