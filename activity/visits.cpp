// The staff's visits on the days on which a voucher's goods are delivered, built or fetched as a demo.
#include <QMap>
#include <QSet>

#include "app/codes.h"
#include "purchasing/codes.h"
#include "schedule.h"

namespace {
// A line's trip remembers for which days its visits were planned, and for whom: HAISOU_DAY is the delivery's,
// HIKIAGE_DAY that of a demo's pickup. A visit remembers its trip's day in HAISOU_DAY, wherever a person has
// moved it. What has gone, or was fetched, has no day now. A visit that has fetched something is still to be
// reported.
const QString pickup = R"(iif(S.MITUMORI_F = :DEMO
      and not exists (select 1 from HIKIAGE_ZUMI where SUB_NO = S.NO_ID and MITUMORI_F = :DEMO),
      S.HIKIAGE_DAY, null))";
const QString trips = QString(R"(
    select Y.SYAIN_CODE, Y.HAISOU_DAY, iif(S.NO_ID is null, null, Y.YOTEI_DAY) DELIVERY_IS,
      iif(S.KANRIXYOU_F = :COMPLETED and Y.YOTEI_DAY <= :TODAY, null, Y.YOTEI_DAY) DELIVERY_DUE, Y.HIKIAGE_DAY, %1 PICKUP_IS,
      (select max(JITU_HIKI_DAY) from HIKIAGE_ZUMI where SUB_NO = S.NO_ID and MITUMORI_F = :DEMO) FETCHED
    from HAISOU_YOTEI Y left join DEN_SUB S
      on S.NO_ID = Y.SUB_NO and S.DEN_NO = Y.DEN_NO and S.NEBIKI_F is distinct from :DISCOUNT
    where Y.DEN_NO = :NO and Y.C_F = :TRIP)")
                          .arg(pickup);

struct Drives {
  QString was, is, due, made;  // the columns above
  QList<qint64> actions;       // by which its visits are known
  Appointment visit;
};

QList<Drives> drivesOf(const Row &voucher) {
  const auto delivery = [&]() -> Appointment {
    switch (voucher.integer("KENMEI_F")) {
      case Business::Sale: return {{}, ScheduleKind::Delivery, Activity::SaleDelivery, "用品販売納品"};
      case Business::Renovation:
        return {{}, ScheduleKind::Renovation, Activity::WorksStart, "住宅改修施工開始"};
    }
    if (voucher.integer("MITUMORI_F") <= Stage::DemoOrdered)
      return {{}, ScheduleKind::Delivery, Activity::DemoDelivery, "デモ配送"};
    return {{}, ScheduleKind::Delivery, Activity::RentalDelivery, "レンタル配送"};
  };
  return {
      {"HAISOU_DAY", "DELIVERY_IS", "DELIVERY_DUE", "DELIVERY_IS",
          {Activity::RentalDelivery, Activity::DemoDelivery, Activity::SaleDelivery, Activity::WorksStart},
          delivery()},
      {"HIKIAGE_DAY", "PICKUP_IS", "PICKUP_IS", "FETCHED", {Activity::DemoPickup},
          {{}, ScheduleKind::Delivery, Activity::DemoPickup, "デモ引き上げ"}},
  };
}

const QString own = " where DEN_NO = :NO and RENDAN_F = :OWN";

// By the days for which they were planned
QMultiMap<QDate, qint64> visits(
    Transaction &t, const QString &table, const Drives &d, const Parameters &given) {
  QMultiMap<QDate, qint64> all;
  for (const Row &visit : t.rows("select HAISOU_DAY, NO_ID, YOTEI_COUDOU_CODE from " + table + own, given))
    if (d.actions.contains(visit.integer("YOTEI_COUDOU_CODE")))
      all.insert(visit.day("HAISOU_DAY"), visit.integer("NO_ID"));
  return all;
}

QList<QDate> onlyIn(const QSet<QDate> &days, const QSet<QDate> &others) {
  QList<QDate> all = (days - others).values();
  std::ranges::sort(all);
  return all;
}

void follow(Transaction &t, const Row &voucher, const Rows &lines, const Drives &d, const Parameters &given) {
  QSet<QDate> now, before, due, made;
  for (const Row &line : lines)
    for (const auto &[days, column] :
        {std::pair(&before, d.was), {&now, d.is}, {&due, d.due}, {&made, d.made}})
      if (line.has(column)) *days << line.day(column);
  if (now == before) return;
  const auto standing = visits(t, "NIXTUPOU_YOTEI", d, given),
             used = visits(t, "NIXTUPOU_YOTEI_ZUMI", d, given);  // by reports
  QList<qint64> idle;
  for (auto visit = standing.begin(); visit != standing.end(); ++visit)
    if (!now.contains(visit.key()) && !made.contains(visit.key())) idle << *visit;
  for (const QDate day : onlyIn(now, before)) {
    if (standing.contains(day) || used.contains(day)) continue;
    Appointment visit = d.visit;
    visit.day = day;
    if (!idle.isEmpty())
      t.run(  // no longer the report's that had planned it
          "update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY, MOTO_YOTEI_DAY = :DAY, NIXTUPOU_NO = null"
          " where NO_ID = :VISIT",
          {{"DAY", day}, {"VISIT", idle.takeFirst()}});
    else if (due.contains(day))
      schedule(t, voucher, visit);
  }
  for (const qint64 visit : idle)
    t.run("delete from NIXTUPOU_YOTEI where NO_ID = :VISIT", {{"VISIT", visit}});
}
}  // namespace

void shareVisits(Transaction &t, const Value &DEN_NO, const Value &other) {
  const Parameters given{
      {"NO", DEN_NO}, {"OTHER", other}, {"OWN", ScheduleSource::Voucher}, {"TRIP", Trip::Delivery}};
  for (const Drives &d : drivesOf(t.row("select * from DEN_MAIN where DEN_NO = :NO", given))) {
    t.run(QString(R"(
        update HAISOU_YOTEI set %1 = null
        where C_F = :TRIP and DEN_NO = :OTHER
          and %1 in (select %1 from HAISOU_YOTEI where C_F = :TRIP and DEN_NO = :NO))")
              .arg(d.was),
        given);
    for (const QString table : {"NIXTUPOU_YOTEI", "NIXTUPOU_YOTEI_ZUMI"})
      t.run(QString(R"(
          update %1 set DEN_NO = :OTHER
          where DEN_NO = :NO and RENDAN_F = :OWN
            and HAISOU_DAY in (select %2 from HAISOU_YOTEI where C_F = :TRIP and DEN_NO = :OTHER)
            and YOTEI_COUDOU_CODE in (%3))")
                .arg(table, d.was, numberLists(d.actions).join(',')),
          given);
  }
}

void giveVisits(Transaction &t, const Value &DEN_NO, const Value &other) {
  const Parameters given{
      {"NO", DEN_NO}, {"OTHER", other}, {"OWN", ScheduleSource::Voucher}, {"TRIP", Trip::Delivery}};
  const Drives delivery = drivesOf(t.row("select * from DEN_MAIN where DEN_NO = :NO", given))[0];
  t.run(QString("update NIXTUPOU_YOTEI set DEN_NO = :OTHER %1 and YOTEI_COUDOU_CODE in (%2) and HAISOU_DAY in"
                " (select YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :OTHER and C_F = :TRIP)")
            .arg(own, numberLists(delivery.actions)[0]),
      given);
}

void planVisits(Transaction &t, const Value &DEN_NO) {
  Parameters given{{"NO", DEN_NO}, {"OWN", ScheduleSource::Voucher}, {"TRIP", Trip::Delivery},
      {"COMPLETED", Progress::Completed}, {"DELETED", Progress::Deleted}, {"DEMO", Stage::DemoOrdered},
      {"DISCOUNT", LineKind::Discount}, {"RENTAL", Activity::RentalDelivery},
      {"LENT", Activity::DemoDelivery}};
  const Rows found =
      t.rows("select * from DEN_MAIN where DEN_NO = :NO and KANRIXYOU_F is distinct from :DELETED", given);
  if (found.isEmpty()) {
    t.run(  // what came together with it is still inspected
        "update NIXTUPOU_YOTEI V set DEN_NO = coalesce((select min(DEN_NO) from DEN_MAIN"
        " where HON_CODE = V.CODE and TENKEN_NO = V.TENKEN_NO and DEN_NO <> :NO), DEN_NO)" +
            own + " and TENKEN_NO > 0",
        given);
    return void(t.run("delete from NIXTUPOU_YOTEI" + own, given));
  }
  const Row &voucher = found[0];
  const Rows lines = t.rows(trips, given);
  const QList<Drives> drives = drivesOf(voucher);
  for (const Drives &d : drives) follow(t, voucher, lines, d, given);

  // A demo that is to be rented is delivered as such, and another staff member takes over what is to come.
  const Appointment &delivery = drives[0].visit;
  given += {{"STAFF", voucher["SYAIN"]}, {"CODE", voucher["SYAINCODE"]},
      {"ACTION", delivery.YOTEI_COUDOU_CODE}, {"WORDS", delivery.YOTEI}};
  t.run(R"(
      update NIXTUPOU_YOTEI set YOTEI_COUDOU_CODE = :ACTION, YOTEI = :WORDS
      where DEN_NO = :NO and RENDAN_F = :OWN and YOTEI_DAY >= :TODAY
        and YOTEI_COUDOU_CODE in (:RENTAL, :LENT) and YOTEI_COUDOU_CODE <> :ACTION)",
      given);
  if (std::ranges::any_of(lines, [&](const Row &l) { return l["SYAIN_CODE"] != voucher["SYAINCODE"]; }))
    t.run(R"(
        update NIXTUPOU_YOTEI V set SYAIN = :STAFF, SYAIN_CODE = :CODE
        where DEN_NO = :NO and RENDAN_F = :OWN and YOTEI_DAY >= :TODAY and exists (
          select 1 from HAISOU_YOTEI
          where DEN_NO = V.DEN_NO and C_F = :TRIP and SYAIN_CODE = V.SYAIN_CODE))",
        given);
  t.run(QString(R"(
      merge into HAISOU_YOTEI Y using (select * from DEN_SUB where DEN_NO = :NO) S
      on Y.SUB_NO = S.NO_ID + 0 and Y.C_F = :TRIP
      when matched then update set HAISOU_DAY = Y.YOTEI_DAY, HIKIAGE_DAY = %1,
        SYAIN = iif(S.KANRIXYOU_F = :COMPLETED, Y.SYAIN, :STAFF),
        SYAIN_CODE = iif(S.KANRIXYOU_F = :COMPLETED, Y.SYAIN_CODE, :CODE))")
            .arg(pickup),
      given);
}
