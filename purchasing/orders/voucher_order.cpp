#include "voucher_order.h"

#include "purchasing/codes.h"
#include "purchasing/order.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

static OrderKind kindOf(const Row &voucher) {
  switch (voucher.integer("KENMEI_F")) {
    case Business::Sale: return {"用品販売発注書", "配送予定", Stage::Ordered};
    case Business::Renovation: return {"住宅改修発注書", "施工予定日", Stage::Ordered};
  }
  if (!isDemo(voucher)) return {"レンタル発注書", "配送予定", Stage::Ordered};
  return {"デモ発注書", "配送・引上予定", Stage::DemoOrdered};
}

VoucherOrder::VoucherOrder(qint64 DEN_NO) {
  const Parameters number{{"NO", DEN_NO}};
  voucher.load("select * from DEN_MAIN where DEN_NO = :NO", number);
  if (!voucher.size()) throw Refused("伝票が、見つかりません");
  demo = isDemo(voucher.row());
  kind = kindOf(voucher.row());
  lines.keep("confirmed", Kind::Integer);
  for (const Row &trip :
      connection->rows("select SUB_NO, YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :NO and C_F = :DELIVERY",
          number + Parameters{{"DELIVERY", Trip::Delivery}}))
    trips[trip.integer("SUB_NO")] = trip.day("YOTEI_DAY");
  lines.compute(
      "KAKUNIN", Kind::Text, [this](const Row &r) { return QString(isDecided(r) ? "OK" : "未確認"); });
  lines.load("select * from HAXTUTIXYU_T where DEN_NO = :NO order by SIIRE_CODE, NO_ID", number);
  for (const Row &line :
      connection->rows("select NO_ID, RENTARU_KIKAN_F from DEN_SUB where DEN_NO = :NO", number))
    if (const int i = lines.find("SUB_NO", line["NO_ID"]); i >= 0)
      lines.set(i, "RENTARU_KIKAN_F", line["RENTARU_KIKAN_F"]);
  if (!demo)  // what was lent goes back
    lines.filter([](const Row &line) { return line.integer("MITUMORI_F") != Stage::DemoOrdered; });
}

// Once the delivery is moved, its supplier may have to be asked again.
bool VoucherOrder::isDecided(const Row &line) const {
  const bool open = voucher.integer("KANRIXYOU_F") != Progress::Completed;
  return line.integer("confirmed") ||
         (line.integer("H_F") && !(open && missesDelivery(line, neededOn(line))));
}

int VoucherOrder::openLine(bool printed) const {
  for (int i = 0; i < lines.size(); ++i)
    if (!lines[i].integer("H_F") || (printed && !isDecided(lines[i]))) return i;
  return -1;
}

QDate VoucherOrder::neededOn(const Row &line) const {
  return trips.value(line.integer("SUB_NO"), voucher.day(isRenovation() ? "KOUJI_DAY1" : "NOUHIN_DAY"));
}

void VoucherOrder::write(Transaction &t, bool printed) {
  const Value number = voucher["DEN_NO"];
  refuseDeletedUser(t, voucher["HON_CODE"]);
  markOrdered(t, voucher.integer("DEN_NO"), kind.MITUMORI_F);
  voucher.claim(t);
  if (printed)
    t.run("delete from HAISOU_MASTER where DEN_NO = :NO and HIKIAGE_F is distinct from :PICKUP",
        {{"NO", number}, {"PICKUP", Trip::Pickup}});
  for (int i = 0; i < lines.size(); ++i) {
    const Row line = lines[i];
    if (line.integer("confirmed")) confirmVoucherLine(t, line);
  }
  lines.apply(t);
  planTrips(t, number);
  if (demo)
    t.run("update DEN_MAIN set NOUHIN_F = :DUE where DEN_NO = :NO",
        {{"NO", number}, {"DUE", DeliveryNote::Due}});
}
