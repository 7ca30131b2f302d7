#include "trips.h"

#include "activity/codes.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/trips.h"

// SQL: on the visit V somebody comes again for the trip Y of the line S, as he found nobody. One visit
// fetches all that a user has rented.
static const QString comesAgain = R"(
    V.CODE = S.HON_CODE and V.HAISOU_DAY = Y.YOTEI_DAY and V.NIXTUPOU_NO > 0 and V.RENDAN_F > 0
    and V.BUNRUI_F <> :COLLECTION and iif(Y.C_F = :DELIVERY,
      V.DEN_NO = Y.DEN_NO and S.KANRIXYOU_F is distinct from :COMPLETED,
      Y.C_F = :PICKUP and (V.DEN_NO = Y.DEN_NO or V.YOTEI_COUDOU_CODE = :RENTAL_PICKUP)))";

const QString goesOn =
    "coalesce((select max(V.YOTEI_DAY) from NIXTUPOU_YOTEI V where" + comesAgain + "), Y.YOTEI_DAY)";
const Parameters goingCodes{{"COLLECTION", ScheduleKind::Collection},
    {"RENTAL_PICKUP", Activity::RentalPickup}, {"DELIVERY", Trip::Delivery}, {"PICKUP", Trip::Pickup},
    {"COMPLETED", Progress::Completed}};

bool isDone(const Row &trip) {
  return trip.integer("C_F") == Trip::Delivery ? trip.integer("KANRIXYOU_F") == Progress::Completed
                                               : trip.integer("C_F") == Trip::PickedUp;
}

void refuseDone(const Row &trip) {
  if (isDone(trip)) throw Refused("完了済みの予定は、変更できません。");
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

bool goesAlong(const Row &other, const Row &trip, QDate before) {
  const auto same = [&](const char *column) { return other[column] == trip[column]; };
  const bool isDue = before > Clock::today() && other.day("PLANNED") == before;
  return same("C_F") && (same("SUB_NO") || (isDue && same("DEN_NO") && same("SYOHIN_CODE") &&
                                               other.integer("SYOHIN_CODE") > 0));
}

// Whoever was to come again for it comes on the day that was typed for it, too.
static void comeThen(Transaction &t, const Row &trip) {
  t.run(QString(R"(
      merge into NIXTUPOU_YOTEI N using (
        select V.NO_ID, V.HAISOU_DAY from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO
          join NIXTUPOU_YOTEI V on %1
        where Y.SUB_NO = :LINE and Y.C_F = :KIND) I
      on N.NO_ID = I.NO_ID
      when matched then update set YOTEI_DAY = I.HAISOU_DAY)")
            .arg(comesAgain),
      goingCodes + Parameters{{"LINE", trip["SUB_NO"]}, {"KIND", trip["C_F"]}});
}

void moveTrip(Transaction &t, const Edited &trip) {
  const bool newDay = trip["YOTEI_DAY"] != trip.was["YOTEI_DAY"],
             newTime = trip["TIME2"] != trip.was["TIME2"];
  if (!newDay && !newTime) return;
  refuseDone(trip);
  const bool delivery = trip.integer("C_F") == Trip::Delivery;
  const Parameters given{{"NO", trip["DEN_NO"]}, {"DAY", trip["YOTEI_DAY"]}, {"TIME", trip["TIME2"]},
      {"WORKS", Business::Renovation}};
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  if (!standsAsRead(t, trip))
    throw Refused(
        QString("伝票番号 %1 の予定は、他の端末で完了または取り消されています。画面を開き直してください。")
            .arg(trip.integer("DEN_NO")));

  QList<qint64> moved;  // a line that runs on, or was fetched, has no such trip
  for (const Row &other : t.rows("select distinct Y.C_F, Y.DEN_NO, Y.SUB_NO, S.SYOHIN_CODE, " + goesOn +
                                     " PLANNED from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO"
                                     " where S.DEN_NO = :NO order by Y.SUB_NO",
           given + goingCodes))
    if (goesAlong(other, trip, trip.was.day("YOTEI_DAY"))) moved << other.integer("SUB_NO");
  const auto setLines = [&](const QString &assignment) {
    for (const QString &some : numberLists(moved))
      t.run("update DEN_SUB set " + assignment + " where NO_ID in (" + some + ")", given);
  };
  const auto set = [&](const QString &assignment) {
    t.run(QString("update DEN_MAIN set %1 where DEN_NO = :NO").arg(assignment), given);
    setLines(assignment);
  };
  if (newTime) set(delivery ? "NOHIN_TIME = :TIME" : "HIKIAGE_TIME = :TIME");
  if (newTime)
    t.run("update DEN_MAIN set KOUKI_TIME1 = :TIME where DEN_NO = :NO and KENMEI_F = :WORKS", given);
  if (!newDay) return;
  if (delivery) {
    moveTrips(t, trip["DEN_NO"], moved, trip.day("YOTEI_DAY"));
  } else {
    setLines("HIKIAGE_DAY = :DAY");
    t.run(R"(
        update DEN_MAIN set HIKIAGE_DAY = (select max(HIKIAGE_DAY + 0) from DEN_SUB where DEN_NO = :NO)
        where DEN_NO = :NO)",
        given);
    requestPickups(t, moved);
  }
  comeThen(t, trip);
}
