// A staff member moves a visit in his own schedule: what he was to bring or to fetch goes then, too.
#include "activity/codes.h"
#include "activity/schedule.h"
#include "activity/target.h"
#include "purchasing/order.h"
#include "rental/delivery/doors.h"
#include "vouchers/trips.h"

// What is still to come or to go, though it may have been completed for its papers
static QString goesWith(Transaction &t, const Edited &visit) {
  QString goods;
  for (const Row &trip : t.rows(QString(R"(
          select S.HINMEI, O.H_F, O.HAISOU_F, O.NYUKA_YO_DAY
          from NIXTUPOU_YOTEI V join HAISOU_YOTEI Y on Y.YOTEI_DAY = V.HAISOU_DAY
            join DEN_SUB S on S.NO_ID = Y.SUB_NO
            left join HAXTUTIXYU_T O on O.SUB_NO = S.NO_ID and Y.C_F = :DELIVERY and O.H_F = :ORDERED
          where V.NO_ID = :VISIT and (%1 or %2 and Y.YOTEI_DAY > :TODAY) order by S.NO_ID)")
                                    .arg(makesTrip, isForTrip),
           goingCodes + Parameters{{"VISIT", visit["NO_ID"]}, {"ORDERED", Ordering::Ordered}})) {
    goods += "\n" + trip.text("HINMEI");
    if (arrivesLate(trip, visit.day("YOTEI_DAY")))
      goods += "（入荷予定日 " + display(trip["NYUKA_YO_DAY"]) + "）";
  }
  return goods;
}

// It is his own from now on, as if he had typed it.
static void leaveTrips(Transaction &t, const QList<qint64> &visits) {
  for (const QString &some : numberLists(visits))
    t.run(
        "update NIXTUPOU_YOTEI set RENDAN_F = null, DEN_NO = null, KENMEI_F = null, MOTO_YOTEI_DAY = null,"
        " NIXTUPOU_NO = null where NO_ID in (" +
        some + ")");
}

void moveVisits(Transaction &t, const QList<Edited> &visits, const std::function<void()> &write) {
  QList<qint64> alone;
  for (const Edited &visit : visits) {
    const QDate day = visit.day("YOTEI_DAY");
    if (!visit.integer("RENDAN_F") || day == visit.was.day("YOTEI_DAY")) continue;
    const QString goods = goesWith(t, visit);
    if (goods.isEmpty() || t.asks(visit.text("NAME") + "様を訪問する日が、" + display(day) +
                                      "になります。\n次の予定も、同じ日に変更しますか。" + goods,
                               "一緒に変更", "自分の予定だけ変更", true)) {
      const Parameters own{{"VISIT", visit["NO_ID"]}};
      const Rows stood = t.rows("select YOTEI_DAY from NIXTUPOU_YOTEI where NO_ID = :VISIT", own);
      takeVisitBack(t, visit["CODE"], visit.integer("YOTEI_COUDOU_CODE"), visit.day("HAISOU_DAY"));
      for (const Row &before : stood)  // works that are open again have planned it anew
        t.run("update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY where NO_ID = :VISIT",
            own + Parameters{{"DAY", before["YOTEI_DAY"]}});
    } else {
      alone << visit.integer("NO_ID");
    }
  }
  leaveTrips(t, alone);
  moveExchanges(t, usersIn({visits.begin(), visits.end()}), write);
}
