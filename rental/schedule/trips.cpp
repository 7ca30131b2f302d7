#include "trips.h"

#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/trips.h"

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
  for (const Row &other : t.rows(R"(
           select distinct Y.C_F, Y.DEN_NO, Y.SUB_NO, Y.YOTEI_DAY PLANNED, S.SYOHIN_CODE
           from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO where S.DEN_NO = :NO order by Y.SUB_NO)",
           given))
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
  if (delivery) return moveTrips(t, trip["DEN_NO"], moved, trip.day("YOTEI_DAY"));
  setLines("HIKIAGE_DAY = :DAY");
  t.run(R"(
      update DEN_MAIN set HIKIAGE_DAY = (select max(HIKIAGE_DAY + 0) from DEN_SUB where DEN_NO = :NO)
      where DEN_NO = :NO)",
      given);
  requestPickups(t, moved);
}
