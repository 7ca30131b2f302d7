// Deliveries are moved, and orders looked at, while they are on their way.
#include "rental/schedule/trips.h"
#include "activity/codes.h"
#include "app/dm_data.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/orders/voucher_order.h"
#include "rental/delivery/doors.h"
#include "windows.h"
#include "year.h"

namespace year {

static const QString open = R"( from DEN_MAIN V join DEN_SUB S on S.DEN_NO = V.DEN_NO
    left join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID and Y.DEN_NO = V.DEN_NO and Y.C_F = 1
    where V.KANRIXYOU_F = :OPEN and V.MITUMORI_F in (:DEMO, :ORDERED) and S.MITUMORI_F = V.MITUMORI_F
      and S.NEBIKI_F is distinct from :DISCOUNT )";

void checkTrips() {
  const auto none = [](const QString &what, const QString &sql) {
    const Rows wrong = read("select V.DEN_NO" + sql);
    if (!wrong.isEmpty())
      throw std::runtime_error(
          QString("voucher %1: %2").arg(wrong[0].integer("DEN_NO")).arg(what).toStdString());
  };
  none("a line has not just one trip", open + "group by 1, S.NO_ID having count(Y.CODE) <> 1");
  none("a line has not the day of its trip",
      open + "and V.KENMEI_F <> :WORKS and S.NOUHIN_DAY is distinct from Y.YOTEI_DAY");
  none("a day has not just one visit",
      open + R"(group by 1, Y.YOTEI_DAY having (select count(*) from NIXTUPOU_YOTEI
      where DEN_NO = V.DEN_NO and YOTEI_DAY = Y.YOTEI_DAY and YOTEI_COUDOU_CODE in (1, 3, 35, 37)) <> 1)");
  none("somebody drives there for nothing", open + R"(and exists (select 1 from NIXTUPOU_YOTEI N
      where N.DEN_NO = V.DEN_NO and N.YOTEI_COUDOU_CODE in (1, 3, 35, 37)
        and not exists (select 1 from HAISOU_YOTEI where DEN_NO = N.DEN_NO and YOTEI_DAY = N.YOTEI_DAY)))");
}

// Or a pickup
static void moveOnSchedule(Year &y) {
  dmdata.dmKIKAN_DAY1 = Clock::today().addDays(-60);
  dmdata.dmKIKAN_DAY2 = Clock::today().addDays(60);
  const Row trip = chosenFrom<Thaisouyofrm2>(y);
  RowSet trips;
  trips.take({{trip}, trip.columns});
  trips.set(0, "YOTEI_DAY", Clock::today().addDays(y.roll(0, 20)));
  y.say("voucher", trips[0]["DEN_NO"], "to", trips[0]["YOTEI_DAY"]);
  if (!trips.edited().isEmpty()) y.save([&](Transaction &t) { moveTrip(t, trips.edited()[0]); });
}

static void lookAtOrder(Year &y) {
  handLastMonths();
  VoucherOrder order(chosenFrom<THAXTUTIXYUU_ITIRANfrm>(y).integer("DEN_NO"));
  y.say("voucher", order.voucher["DEN_NO"]);
  y.leaveIf(order.openLine(false) >= 0);
  y.save([&](Transaction &t) { order.write(t, y.oneIn(2)); });
}

const QList<Event> tripEvents{
    {"a delivery or a pickup is moved", 30, moveOnSchedule, "Thaisouyofrm2 Thaisouyofrm3"},
    {"an order is opened and left", 10, lookAtOrder},
};

}  // namespace year
