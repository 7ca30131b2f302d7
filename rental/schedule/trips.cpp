#include "trips.h"

#include "activity/schedule.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "purchasing/order.h"
#include "rental/exchange.h"
#include "rental/pickup_requests.h"
#include "vouchers/trips.h"

bool isDone(const Row &trip) {
  return trip.integer("C_F") == Trip::Delivery ? trip.integer("KANRIXYOU_F") == Progress::Completed
                                               : trip.integer("C_F") == Trip::PickedUp;
}

// A delivery's row stays when it is made: only its line tells.
static bool standsAsRead(Transaction &t, const Row &trip) {
  const Rows line = t.rows(
      "select S.KANRIXYOU_F from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO"
      " where Y.SUB_NO = :LINE and Y.C_F = :KIND",
      {{"LINE", trip["SUB_NO"]}, {"KIND", trip["C_F"]}});
  return !line.isEmpty() && (trip.integer("C_F") != Trip::Delivery || isDone(trip) ||
                                line[0].integer("KANRIXYOU_F") != Progress::Completed);
}

void takeMovedBack(Transaction &t, const QList<Edited> &trips) {
  QList<qint64> lines;
  for (const Edited &trip : trips)
    if (trip.integer("C_F") == Trip::Delivery && isDone(trip) && trip["YOTEI_DAY"] != trip.was["YOTEI_DAY"])
      lines << trip.integer("SUB_NO");
  takeItemsBack(t, lines);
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
            .arg(makesTrip),
      goingCodes + Parameters{{"LINE", trip["SUB_NO"]}, {"KIND", trip["C_F"]}});
}

bool moveTrip(Transaction &t, const Edited &trip) {
  const bool newDay = trip["YOTEI_DAY"] != trip.was["YOTEI_DAY"],
             newTime = trip["TIME2"] != trip.was["TIME2"];
  if (!newDay && !newTime) return true;
  const bool delivery = trip.integer("C_F") == Trip::Delivery;
  const Parameters given{{"NO", trip["DEN_NO"]}, {"LINE", trip["SUB_NO"]}, {"DAY", trip["YOTEI_DAY"]},
      {"TIME", trip["TIME2"]}, {"WORKS", Business::Renovation}};
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  if (!standsAsRead(t, trip)) {
    t.tell(
        QString("伝票番号 %1　%2\nこの予定は、他の端末で完了または取り消されているため、変更していません。")
            .arg(trip.integer("DEN_NO"))
            .arg(trip.text("HINMEI")));
    return false;
  }

  const QList<qint64> moved{trip.integer("SUB_NO")};
  const auto setLine = [&](const QString &assignment) {
    t.run("update DEN_SUB set " + assignment + " where NO_ID = :LINE", given);
  };
  const auto set = [&](const QString &assignment) {
    t.run(QString("update DEN_MAIN set %1 where DEN_NO = :NO").arg(assignment), given);
    setLine(assignment);
  };
  if (newTime && !delivery) {
    Row fetched = t.row("select * from DEN_SUB where NO_ID = :LINE", given);
    fetched.set("HIKIAGE_TIME", trip["TIME2"]);
    if (newDay) fetched.set("HIKIAGE_DAY", trip["YOTEI_DAY"]);
    t.tell(fetchersToTell(t, {fetched}));
  }
  if (newTime) set(delivery ? "NOHIN_TIME = :TIME" : "HIKIAGE_TIME = :TIME");
  if (newTime)
    t.run("update DEN_MAIN set KOUKI_TIME1 = :TIME where DEN_NO = :NO and KENMEI_F = :WORKS", given);
  if (newTime && delivery) t.tell(suppliersToTellTime({{trip}, trip.columns}, trip["TIME2"]));
  if (!newDay) return true;
  moveExchanges(t, {trip.integer("HON_CODE")}, [&] {
    if (delivery) {
      const Value DEN_NO = t.row("select DEN_NO from DEN_SUB where NO_ID = :LINE", given)["DEN_NO"];
      moveTrips(t, DEN_NO, moved, trip.day("YOTEI_DAY"));
    } else {
      setLine("HIKIAGE_DAY = :DAY");
      t.run(R"(
          update DEN_MAIN set HIKIAGE_DAY = (select max(HIKIAGE_DAY + 0) from DEN_SUB where DEN_NO = :NO)
          where DEN_NO = :NO)",
          given);
      requestPickups(t, moved);
    }
    comeThen(t, trip);
  });
  return true;
}
