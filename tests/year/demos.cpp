// Goods are lent for a trial, and fetched or rented. Until
// they are rented nothing is noted: no book may know them.
#include "app/goods.h"
#include "demo/demo.h"
#include "demo/switch.h"
#include "rental/pickups/completion.h"
#include "rental/vouchers/rental.h"
#include "year.h"

namespace year {

static void lend(Year &y) {
  const qint64 user = y.oneOf(y.users);
  needRoom(y, user);
  Voucher v;
  startDemo(v);
  startVoucher(v, user);
  set(v.header, 0, {{"KANRIXYOU_DAY", {}}, {"HIKIAGE_DAY", Clock::today().addDays(7)}});
  for (int n = y.roll(1, 3); n; --n) addLent(y, v);
  y.say(user, "voucher", v.header["DEN_NO"]);
  order(y, v, demoWriting);
}

static void openDemo(Year &y, Voucher &v, const QString &condition) {
  v.open(y.any("select first 3 DEN_NO from DEN_MAIN where MITUMORI_F = :DEMO and " + condition +
               " order by 1 desc")
             .integer("DEN_NO"));
  y.say(v.header["HON_CODE"], "voucher", v.header["DEN_NO"]);
}

static void deliver(Year &y) {
  Voucher v;
  openDemo(y, v, "KANRIXYOU_F <> :COMPLETED");
  v.refreshUser();
  v.header.set("DEMO_KANRIXYOU_DAY", Clock::today());
  y.save([&](Transaction &t) { completeDemoDelivery(t, v); });
}

static void fetch(Year &y) {
  const Row p = y.any("select * from HIKIAGE_MATI where MITUMORI_F = :DEMO order by NO_ID");
  y.say(p["HON_CODE"], "line", p["SUB_NO"]);
  y.save([&](Transaction &t) {
    completePickup(t, p.integer("NO_ID"), {Clock::today(), Clock::today(), "青柳 恵子", 5});
  });
}

// Some are switched before their delivery is completed.
static void switchToRental(Year &y) {
  Voucher v;
  const bool delivered = !y.oneIn(4);
  openDemo(y, v, delivered ? "KANRIXYOU_F = :COMPLETED" : "KANRIXYOU_F <> :COMPLETED");
  needRoom(y, v.header.integer("HON_CODE"));
  beginSwitch(v);
  planStart(v, y.oneIn(3) ? Period::Half : Period::Full);
  bool rents = false;
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, v.header.row(), {{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
    delivered &&y.oneIn(3) ? fetchLine(v.lines, i) : rentLine(v.lines, i, {}, v.header.integer("HOKEN_RITU"));
    v.lines.set(i, "kakunin", "OK");
    rents |= !isFetched(v.lines[i]);
  }
  y.save([&](Transaction &t) { writeSwitch(t, v); });
  if (!rents) return y.say("all fetched");
  if (y.oneIn(4)) {
    callOff(y, v.header.integer("DEN_NO"));
    return void(Year::happened.add("(a switched demo is declined)", 1));
  }
  deliverRental(y, v.header.integer("DEN_NO"));
}

const QList<Event> demoEvents{
    {"a demo is ordered", 10, lend},
    {"a demo is delivered", 20, deliver},
    {"a demo's line is fetched", 8, fetch},
    {"a demo is switched", 8, switchToRental},
};

}  // namespace year
