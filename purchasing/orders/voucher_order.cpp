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
  lines.compute(
      "DEMO_KANRIXYOU_DAY", Kind::Day, [this](const Row &) { return voucher["DEMO_KANRIXYOU_DAY"]; });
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
  const Rows ordered = standingOrders(t, number);
  markOrdered(t, voucher.integer("DEN_NO"), kind.MITUMORI_F);
  voucher.lockAsRead(t);
  if (printed)
    t.run("delete from HAISOU_MASTER where DEN_NO = :NO and HIKIAGE_F is distinct from :PICKUP",
        {{"NO", number}, {"PICKUP", Trip::Pickup}});
  for (int i = 0; i < lines.size(); ++i) {
    const Row line = lines[i];
    if (line.integer("confirmed")) confirmVoucherLine(t, line);
  }
  lines.apply(t);
  planTrips(t, number);
  if (printed)
    noteSheets(t);
  else
    t.tell(suppliersToCancel(t, number, ordered));  // else his sheet says so
  if (demo)
    t.run("update DEN_MAIN set NOUHIN_F = :DUE where DEN_NO = :NO",
        {{"NO", number}, {"DUE", DeliveryNote::Due}});
}

// What its sheets say from now on, unless the last has said so. So a sheet that is printed once more stays as
// it is.
void VoucherOrder::noteSheets(Transaction &t) const {
  const Parameters given{{"NO", voucher["DEN_NO"]}, {"STAGE", kind.MITUMORI_F},
      {"ORDERED", Ordering::Ordered}, {"DELIVERY", Trip::Delivery}, {"DEMO_STAGE", Stage::DemoOrdered},
      {"DEMO", demo ? 1 : 0}, {"TIME", voucher[isRenovation() ? "KOUKI_TIME1" : "NOHIN_TIME"]}};
  const qint64 last = t.integer("select max(KAI) from HAXTUTIXYUSYO where DEN_NO = :NO", given);
  static const QString told =
      "SIIRE_CODE, SYOU_CODE, M_SUURIXYOU, NYUKA_YO_DAY, HAISOU_F, H_ADRESS, SIIRESAKI_NAME, HINMEI, "
      "KATASIKI, TAISU_CODE";
  t.run(QString(R"(
      insert into HAXTUTIXYUSYO (DEN_NO, SUB_NO, MITUMORI_F, KAI, YOTEI_DAY, NOHIN_TIME, %1)
      select O.DEN_NO, O.SUB_NO, :STAGE, :KAI, Y.YOTEI_DAY, :TIME, %2
      from HAXTUTIXYU_T O left join HAISOU_YOTEI Y on Y.SUB_NO = O.SUB_NO and Y.C_F = :DELIVERY
      where O.DEN_NO = :NO and O.H_F = :ORDERED and O.SUB_NO + 0 > 0
        and iif(O.MITUMORI_F = :DEMO_STAGE, 1, 0) = :DEMO
        and not exists (
          select 1 from HAXTUTIXYUSYO S
          where S.DEN_NO = O.DEN_NO and S.SUB_NO = O.SUB_NO and S.MITUMORI_F = :STAGE
            and S.KAI = (select max(KAI) from HAXTUTIXYUSYO
              where DEN_NO = O.DEN_NO and SUB_NO = O.SUB_NO and MITUMORI_F = :STAGE)
            and S.SIIRE_CODE is not distinct from O.SIIRE_CODE and S.SYOU_CODE is not distinct from O.SYOU_CODE
            and S.M_SUURIXYOU is not distinct from O.M_SUURIXYOU and S.H_ADRESS is not distinct from O.H_ADRESS
            and S.NYUKA_YO_DAY is not distinct from O.NYUKA_YO_DAY and S.HAISOU_F is not distinct from O.HAISOU_F
            and S.YOTEI_DAY is not distinct from Y.YOTEI_DAY and S.NOHIN_TIME is not distinct from :TIME))")
            .arg(told, "O." + QString(told).replace(", ", ", O.")),
      given + Parameters{{"KAI", last + 1}});
}

// A discount is nothing to order: its supplier gets no sheet for it alone.
QList<qint64> VoucherOrder::suppliersToWrite() const {
  QList<qint64> all;
  for (const Row &supplier : connection->rows(R"(
           select coalesce(O.SIIRE_CODE, 0) CODE
           from HAXTUTIXYU_T O left join DEN_SUB S on S.NO_ID = O.SUB_NO
           where O.DEN_NO = :NO and O.H_F = :ORDERED and S.NEBIKI_F is distinct from :DISCOUNT
             and iif(O.MITUMORI_F = :DEMO_STAGE, 1, 0) = :DEMO
           union select coalesce(SIIRE_CODE, 0) from HAXTUTIXYU_TORIKESI where DEN_NO = :NO and MITUMORI_F = :STAGE
           order by 1)",
           {{"NO", voucher["DEN_NO"]}, {"ORDERED", Ordering::Ordered}, {"DISCOUNT", LineKind::Discount},
               {"DEMO_STAGE", Stage::DemoOrdered}, {"DEMO", demo ? 1 : 0}, {"STAGE", kind.MITUMORI_F}}))
    all << supplier.integer("CODE");
  return all;
}
