#include "schedule.h"

#include "app/codes.h"
#include "customers/codes.h"
#include "payments/codes.h"
#include "purchasing/codes.h"
#include "rental/codes.h"

const Parameters neededCodes{{"COLLECTION", ScheduleKind::Collection}, {"RENTAL", Business::Rental},
    {"FEDERATION", Payer::Federation}, {"IN_CASH", PaidBy::Collection},
    {"RENTAL_PICKUP", Activity::RentalPickup}, {"DEMO_PICKUP", Activity::DemoPickup},
    {"OPEN", PickupState::Open}, {"RENTAL_DELIVERY", Activity::RentalDelivery},
    {"DEMO_DELIVERY", Activity::DemoDelivery}, {"SALE_DELIVERY", Activity::SaleDelivery},
    {"WORKS_START", Activity::WorksStart}, {"COMPLETED", Progress::Completed},
    {"FIRST_INSPECTION", Activity::FirstInspection}, {"HALF_YEAR", Activity::HalfYearInspection},
    {"TIED", InspectionTie::Tied}, {"BY_PLAN", Planned::ByActionPlan}, {"RETIRED", InspectionForce::Retired},
    {"USER", Target::User}, {"OFFICE", Target::Office}, {"DELETED", Card::Deleted}};

// SQL: what the voucher of the visit Y bills on the agreed days after it, by the shares of dueAfter
// (vouchers/booking.h). An early visit is for the first.
static const QString billedLater = R"(coalesce((
      select max(BILLED) - max(BILLED) * maxvalue(sum(IS_DUE), 1) / count(*)
      from (
        select BILLED, iif(AGREED <= Y.HAISOU_DAY, 1, 0) IS_DUE
        from (
          select SYUKIN_DAY AGREED, NYU_ZAN + coalesce(NYUKIN_GOUKEI, 0) BILLED
          from DEN_MAIN where DEN_NO = Y.DEN_NO
          union
          select SYUKIN_DAY2, NYU_ZAN + coalesce(NYUKIN_GOUKEI, 0) from DEN_MAIN where DEN_NO = Y.DEN_NO
          union
          select SYUKIN_DAY3, NYU_ZAN + coalesce(NYUKIN_GOUKEI, 0) from DEN_MAIN where DEN_NO = Y.DEN_NO)
        where AGREED is not null)), 0))";

QString isInReserve(const QString &collection, const QString &visit) {
  return QString(R"((
      %1.BUNRUI_F = :COLLECTION and %1.RENDAN_F > 0 and %1.NIXTUPOU_NO is null and %1.CODE = %2.CODE
      and %1.YOTEI_COUDOU_CODE = %2.YOTEI_COUDOU_CODE and %1.DEN_NO is not distinct from %2.DEN_NO
      and %1.M_NEN is not distinct from %2.M_NEN and %1.M_TUKI is not distinct from %2.M_TUKI
      and %1.HAISOU_DAY = %1.NYURIXYOKU_DAY + 1 and %1.YOTEI_DAY = %1.HAISOU_DAY
      and %2.YOTEI_DAY + 0 >= %1.NYURIXYOKU_DAY and %2.NO_ID < %1.NO_ID))")
      .arg(collection, visit);
}

QString isInspected(const QString &by, const QString &day) {
  return QString(R"((
      exists (select 1 from DEN_MAIN where DEN_NO = R.DEN_NO and TENKEN_NO = %1.TENKEN_NO)
      or R.HAJIME <= %2 and not exists (
        select 1 from DEN_MAIN where HON_CODE = R.HON_CODE and TENKEN_NO = %1.TENKEN_NO)))")
      .arg(by, day);
}

// The reports use up an inspection's own appointment. But a person may put it off until all has ended.
// The plans find the customer's own payments and visits; by their day or month they are the whole firm's.
const QString isStillNeeded =
    QString(R"((
  BUNRUI_F = :COLLECTION and RENDAN_F > 0
    and not exists (select 1 from "NYUKIN-MASTER" where HON_CODE = Y.CODE and KENMEI_F = Y.KENMEI_F
      and (KENMEI_F = :RENTAL or DEN_NO = Y.DEN_NO)
      and KOKUHO_F is distinct from :FEDERATION and NYUKINSYURUI_F = :IN_CASH
      and SYUKIN_SYAIN_CODE = Y.SYAIN_CODE and NYUKIN_DAY2 >= Y.YOTEI_DAY
      plan ("NYUKIN-MASTER" index (NYUKIN_MASTER_HON)))
    and (KENMEI_F = :RENTAL and coalesce((
        select M_SEIKYUZAN from RIYOU_SEIKYUWORK where HON_CODE = Y.CODE and FIRST_DAY = (
          select dateadd(1 - extract(day from SIMEDAY) day to SIMEDAY) from SERVICEDAY)), 0) <= 0
      or KENMEI_F <> :RENTAL and %1 <= %2
      or exists (select 1 from NIXTUPOU_YOTEI V where V.YOTEI_DAY >= :TODAY and %3
        plan (V index (NIXTUPOU_YOTEI_CODE))))
  or YOTEI_COUDOU_CODE in (:RENTAL_PICKUP, :DEMO_PICKUP) and RENDAN_F > 0 and (
    select max(iif(HIKI_F = :OPEN, date '9999-12-31', JITU_HIKI_DAY)) from HIKIAGE_DATA
    where HON_CODE = Y.CODE and HIKIAGE_YODAY = Y.HAISOU_DAY) < YOTEI_DAY
  or YOTEI_COUDOU_CODE in (:RENTAL_DELIVERY, :DEMO_DELIVERY, :SALE_DELIVERY, :WORKS_START)
    and RENDAN_F > 0 and (
      select case when Y.YOTEI_COUDOU_CODE = :DEMO_DELIVERY then DEMO_KANRIXYOU_DAY
        when KANRIXYOU_F = :COMPLETED then KANRIXYOU_DAY end
      from DEN_MAIN where DEN_NO = Y.DEN_NO) < YOTEI_DAY
  or YOTEI_COUDOU_CODE in (:FIRST_INSPECTION, :HALF_YEAR) and TENKEN_F is distinct from :TIED and (
    exists (select 1 from RENTARU_TENKEN where HON_CODE = Y.CODE and KOUDOU_CODE = Y.YOTEI_COUDOU_CODE
      and NXYURIXYOKU_DAY > Y.NYURIXYOKU_DAY and NXYURIXYOKU_DAY < Y.YOTEI_DAY)
    or (select max(OWARI) from RENTARU_TYU where HON_CODE = Y.CODE)
      between Y.NYURIXYOKU_DAY and Y.YOTEI_DAY - 1)
  or TENKEN_F = :TIED and (YOTEI_DAY > HAISOU_DAY or NIXTUPOU_NO > 0) and not exists (
    select 1 from RENTARU_TYU R
    where R.HON_CODE = Y.CODE and Y.YOTEI_DAY <= R.OWARI and %4)
  or J_F = :BY_PLAN and exists (
    select 1 from JIXTUSIKEIKAKU_SUB L join RENTARU_TENKEN I
      on I.TENKEN_NO = L.TENKEN_NO and I.HON_CODE = L.CODE and I.KOUDOU_CODE = L.KOUDOU_CODE
    where L.NO_ID = Y.J_NO and (I.SYAIN_CODE <> Y.SYAIN_CODE or I.NXYURIXYOKU_DAY < Y.YOTEI_DAY
      or I.MUKOU_F = :RETIRED
      or not exists (select 1 from RENTARU_TYU where HON_CODE = Y.CODE and OWARI >= Y.YOTEI_DAY)))
  or BUNRUI_F is distinct from :COLLECTION and (
    TAISXYOU_CODE = :USER and exists (select 1 from HON_MASTER
      where HON_CODE = Y.CODE and SAKUJIXYO_F = :DELETED and SAKUJIXYO_DAY < Y.YOTEI_DAY)
    or TAISXYOU_CODE = :OFFICE and exists (select 1 from SISETU_T
      where SYSETU_CODE = Y.CODE and SAKUJIXYO_F = :DELETED and SAKUJIXYO_DAY < Y.YOTEI_DAY))
  ) is not true)")
        .arg(openWithCorrected("Y"), billedLater, isInReserve("Y", "V"), isInspected("Y", "Y.YOTEI_DAY"));

QString neededItems(const QString &condition) {
  return QString(R"(
      select Y.*, (
        select nullif(%1, NYU_ZAN) from DEN_MAIN
        where DEN_NO = Y.DEN_NO and KENMEI_F = Y.KENMEI_F and KENMEI_F <> :RENTAL and Y.BUNRUI_F = :COLLECTION) OWED,
        case when Y.BUNRUI_F = :COLLECTION then iif(Y.KENMEI_F = :RENTAL,
          (select nullif(SNAME, NAME) from HON_MASTER where HON_CODE = Y.CODE),
          (select nullif(SNAME, NAME) from DEN_MAIN where DEN_NO = Y.DEN_NO)) end PAYER
      from NIXTUPOU_YOTEI Y where (%2) and %3)")
      .arg(openWithCorrected("Y"), condition, isStillNeeded);
}

const QString isStillInspected = R"(exists (
  select 1 from RENTARU_TYU R
  where R.HON_CODE = I.HON_CODE and R.OWARI >= :TODAY and )" +
                                 isInspected("I", "I.YOTEI_DAY") + ')';

static Value given(qint64 n) { return n ? Value(n) : Value(); }
static Value given(const QString &text) { return text.isEmpty() ? Value() : Value(text); }

void schedule(Batch &batch, const Concerned &c, const Appointment &a, Batch::Answered number) {
  batch.add(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, NAME, HIHOKENNNO, SYAIN, SYAIN_CODE,"
      " NYURIXYOKU_DAY, YOTEI_DAY, MOTO_YOTEI_DAY, BUNRUI_F, YOTEI_COUDOU_CODE, YOTEI, YOTEI_NAIYOU,"
      " TENKEN_NO, TENKEN_F, RENDAN_F, KENMEI_F, DEN_NO, M_NEN, M_TUKI, J_NO, J_F, NIXTUPOU_NO, N_F)"
      " values (:TARGET, :CODE, :NAME, :INSURED, :STAFF, :STAFFCODE, :TODAY, :DAY, :DAY, :KIND, :ACTION,"
      " :YOTEI, :DETAIL, :TENKEN_NO, :TENKEN_F, :SOURCE, :KENMEI_F, :DEN_NO, :NEN, :TUKI, :J_NO, :J_F,"
      " :REPORT, :N_F) returning NO_ID",
      {{"TARGET", c.kind}, {"CODE", c.code}, {"NAME", given(c.name)}, {"INSURED", given(c.insuredNo)},
          {"STAFF", given(c.staff)}, {"STAFFCODE", c.staffCode}, {"DAY", a.day}, {"KIND", a.BUNRUI_F},
          {"ACTION", a.YOTEI_COUDOU_CODE}, {"YOTEI", given(a.YOTEI)}, {"DETAIL", given(a.YOTEI_NAIYOU)},
          {"TENKEN_NO", given(a.TENKEN_NO)},
          {"TENKEN_F", a.TENKEN_NO ? InspectionTie::Tied : InspectionTie::None},
          {"SOURCE", given(a.RENDAN_F)}, {"KENMEI_F", given(a.KENMEI_F)}, {"DEN_NO", given(a.DEN_NO)},
          {"NEN", given(a.claimMonth.year)}, {"TUKI", given(a.claimMonth.month)}, {"J_NO", given(a.J_NO)},
          {"J_F", a.J_NO ? Planned::ByActionPlan : Planned::Ordinary}, {"REPORT", given(a.NIXTUPOU_NO)},
          {"N_F", ScheduleItem::Standing}},
      std::move(number));
}

qint64 schedule(Transaction &t, const Concerned &c, const Appointment &a) {
  qint64 number = 0;
  Batch one;
  schedule(one, c, a, [&](qint64 given) { number = given; });
  one.run(t);
  return number;
}

void schedule(Transaction &t, const Row &voucher, Appointment a) {
  a.RENDAN_F = ScheduleSource::Voucher;
  a.KENMEI_F = voucher.integer("KENMEI_F");
  a.DEN_NO = voucher.integer("DEN_NO");
  schedule(t, concerned(voucher), a);
}

// Items arranged from claims may carry the same number; only the voucher's own go.
void unschedule(Transaction &t, qint64 DEN_NO, qint64 YOTEI_COUDOU_CODE) {
  t.run(
      "delete from NIXTUPOU_YOTEI"
      " where DEN_NO = :DEN_NO and RENDAN_F = :SOURCE and YOTEI_COUDOU_CODE = :ACTION",
      {{"DEN_NO", DEN_NO}, {"SOURCE", ScheduleSource::Voucher}, {"ACTION", YOTEI_COUDOU_CODE}});
}

void scheduleCollection(Transaction &t, Row voucher, QDate day) {
  for (const Row &his :
      t.rows("select SYAINCODE, SYAIN from SYAIN where SYAINCODE = SYUKIN_TANTOU(:SELLER, :USER)",
          {{"SELLER", voucher["SYAINCODE"]}, {"USER", voucher["HON_CODE"]}}))
    for (const char *column : {"SYAINCODE", "SYAIN"}) voucher.set(column, his[column]);
  const bool sale = voucher.integer("KENMEI_F") == Business::Sale;
  schedule(t, voucher,
      {.day = day,
          .BUNRUI_F = ScheduleKind::Collection,
          .YOTEI_COUDOU_CODE = sale ? Activity::SaleCollection : Activity::RenovationCollection,
          .YOTEI = sale ? "用品販売集金" : "住宅改修集金"});
}

void scheduleRentalCollection(Batch &batch, const Concerned &user, QDate day, Month month) {
  schedule(batch, user,
      {.day = day,
          .BUNRUI_F = ScheduleKind::Collection,
          .YOTEI_COUDOU_CODE = Activity::RentalCollection,
          .YOTEI = "レンタル利用者集金",
          .RENDAN_F = ScheduleSource::Claim,
          .KENMEI_F = Business::Rental,
          .claimMonth = month});
}

void unscheduleRentalCollections(Transaction &t, Month month, const QString &whose, const Parameters &given) {
  t.run(
      "delete from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = :ACTION and M_NEN = :NEN and M_TUKI = :TUKI "
      "and " +
          whose,
      given + Parameters{{"ACTION", Activity::RentalCollection}, {"NEN", month.year}, {"TUKI", month.month}});
}

void unscheduleOldRentalCollections(Transaction &t, Month claimed) {
  t.run(R"(
      delete from NIXTUPOU_YOTEI V
      where YOTEI_COUDOU_CODE = :ACTION and (M_NEN < :NEN or M_NEN = :NEN and M_TUKI < :TUKI)
        and (YOTEI_DAY > MOTO_YOTEI_DAY and YOTEI_DAY >= :TODAY
          or YOTEI_DAY = :TODAY and not exists (
            select 1 from NIXTUPOU_YOTEI where CODE = V.CODE and YOTEI_COUDOU_CODE = :ACTION
              and YOTEI_DAY = V.YOTEI_DAY and M_NEN = :NEN and M_TUKI = :TUKI)) is not true)",
      {{"ACTION", Activity::RentalCollection}, {"NEN", claimed.year}, {"TUKI", claimed.month}});
}
