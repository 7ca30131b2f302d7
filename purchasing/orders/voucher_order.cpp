#include "voucher_order.h"

#include "purchasing/order.h"
#include "vouchers/save.h"

static OrderKind kindOf(const Row &voucher) {
  const QDate delivery = voucher.day("NOUHIN_DAY");
  const auto trip = [](QDate day, Activity::Code what, const QString &text) {
    return Appointment{day, ScheduleKind::Delivery, what, text};
  };
  switch (voucher.integer("KENMEI_F")) {
    case Business::Sale:
      return {"用品販売発注書", "配送予定", Stage::Ordered,
          {trip(delivery, Activity::SaleDelivery, "用品販売納品")}};
    case Business::Renovation:
      return {"住宅改修発注書", "施工予定日", Stage::Ordered,
          {{voucher.day("KOUJI_DAY1"), ScheduleKind::Renovation, Activity::WorksStart, "住宅改修施工開始"}}};
  }
  if (!isDemo(voucher))
    return {"レンタル発注書", "配送予定", Stage::Ordered,
        {trip(delivery, Activity::RentalDelivery, "レンタル配送")}};
  return {"デモ発注書", "配送・引上予定", Stage::DemoOrdered,
      {trip(delivery, Activity::DemoDelivery, "デモ配送"),
          trip(voucher.day("HIKIAGE_DAY"), Activity::DemoPickup, "デモ引き上げ")}};
}

VoucherOrder::VoucherOrder(qint64 DEN_NO) {
  const Parameters number{{"NO", DEN_NO}};
  voucher.load("select * from DEN_MAIN where DEN_NO = :NO", number);
  if (!voucher.size()) throw Refused("伝票が、見つかりません");
  demo = isDemo(voucher.row());
  kind = kindOf(voucher.row());
  lines.keep("confirmed", Kind::Integer);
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

// Once the delivery is brought forward, its supplier has to be asked again.
bool VoucherOrder::isDecided(const Row &line) const {
  const bool open = voucher.integer("KANRIXYOU_F") != Progress::Completed;
  return line.integer("H_F") &&
         !(open && line.integer("H_F") == Ordering::Ordered && arrivesLate(line, neededOn()));
}

// In place of the delivery planned for this line before; its pickup stays.
void VoucherOrder::planDelivery(Transaction &t, const Row &line) const {
  t.run("delete from HAISOU_YOTEI where DEN_NO = :NO and SUB_NO = :LINE and C_F = :DELIVERY",
      {{"DELIVERY", Trip::Delivery}, {"NO", line["DEN_NO"]}, {"LINE", line["SUB_NO"]}});
  t.run(
      "insert into HAISOU_YOTEI (DEN_NO, SUB_NO, SYOHIN_CODE,"
      " KENMEI_F, HAISOU_DAY, YOTEI_DAY, C_F, H_F, SYAIN, SYAIN_CODE)"
      " values (:NO, :LINE, :PRODUCT, :KENMEI_F, :DAY, :DAY, :DELIVERY, :OUTSTANDING, :STAFF, :STAFFCODE)",
      {{"NO", line["DEN_NO"]}, {"LINE", line["SUB_NO"]}, {"PRODUCT", line["SYOU_CODE"]},
          {"KENMEI_F", voucher["KENMEI_F"]}, {"DAY", neededOn()}, {"STAFF", voucher["SYAIN"]},
          {"STAFFCODE", voucher["SYAINCODE"]}, {"DELIVERY", Trip::Delivery},
          {"OUTSTANDING", TripState::Outstanding}});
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
    planDelivery(t, line);
  }
  lines.apply(t);
  if (isRental())
    unschedule(t, voucher.integer("DEN_NO"), Activity::DemoDelivery);  // it may have begun as a demo
  for (const Appointment &a : kind.appointments) {
    unschedule(t, voucher.integer("DEN_NO"), a.YOTEI_COUDOU_CODE);
    schedule(t, voucher.row(), a);
  }
  if (demo)
    t.run("update DEN_MAIN set NOUHIN_F = :DUE where DEN_NO = :NO",
        {{"NO", number}, {"DUE", DeliveryNote::Due}});
}
