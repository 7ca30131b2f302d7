#include "schedule.h"

#include "app/codes.h"
#include "customers/codes.h"
#include "purchasing/codes.h"

static Value given(qint64 n) { return n ? Value(n) : Value(); }
static Value given(const QString &text) { return text.isEmpty() ? Value() : Value(text); }

void schedule(Batch &batch, const Concerned &c, const Appointment &a, Batch::Answered number) {
  batch.add(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, NAME, HIHOKENNNO, SYAIN, SYAIN_CODE,"
      " NYURIXYOKU_DAY, YOTEI_DAY, BUNRUI_F, YOTEI_COUDOU_CODE, YOTEI, YOTEI_NAIYOU, TENKEN_NO,"
      " TENKEN_F, RENDAN_F, KENMEI_F, DEN_NO, M_NEN, M_TUKI, J_NO, J_F, NIXTUPOU_NO, N_F)"
      " values (:TARGET, :CODE, :NAME, :INSURED, :STAFF, :STAFFCODE, :TODAY, :DAY, :KIND, :ACTION, :YOTEI,"
      " :DETAIL, :TENKEN_NO, :TENKEN_F, :SOURCE, :KENMEI_F, :DEN_NO, :NEN, :TUKI, :J_NO, :J_F, :REPORT, :N_F)"
      " returning NO_ID",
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

// The drives of one kind; those are planned that are still to be made.
static void planVisits(Transaction &t, const Row &voucher, const Rows &drives, const QString &actions) {
  const Parameters given{{"NO", voucher["DEN_NO"]}, {"OWN", ScheduleSource::Voucher}};
  const QString visits = " where DEN_NO = :NO and RENDAN_F = :OWN and YOTEI_COUDOU_CODE in (" + actions + ")";
  QHash<QDate, Row> missing, days;
  for (const Row &drive : drives) days[drive.day("DRIVE_DAY")] = missing[drive.day("DRIVE_DAY")] = drive;
  Rows idle = t.rows("select * from NIXTUPOU_YOTEI" + visits + " order by YOTEI_DAY, NO_ID", given);
  idle.removeIf([&](const Row &visit) { return missing.remove(visit.day("YOTEI_DAY")); });
  for (const Row &used : t.rows("select YOTEI_DAY from NIXTUPOU_YOTEI_ZUMI" + visits, given))
    missing.remove(used.day("YOTEI_DAY"));
  for (const Row &drive : missing) {
    if (!idle.isEmpty())
      t.run("update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY where NO_ID = :VISIT",
          {{"DAY", drive["DRIVE_DAY"]}, {"VISIT", idle.takeFirst()["NO_ID"]}});
    else if (drive.integer("TO_MAKE"))
      schedule(t, voucher,
          {drive.day("DRIVE_DAY"), drive.integer("KIND"), drive.integer("ACTION"), drive.text("WORDS")});
  }
  for (const Row &visit : idle)
    t.run("delete from NIXTUPOU_YOTEI where NO_ID = :VISIT", {{"VISIT", visit["NO_ID"]}});
  for (const Row &drive : days)
    t.run(
        "update NIXTUPOU_YOTEI set YOTEI_COUDOU_CODE = :ACTION, YOTEI = :WORDS, SYAIN = :STAFF, SYAIN_CODE = "
        ":CODE" +
            visits + " and YOTEI_DAY = :DAY",
        given + Parameters{{"ACTION", drive["ACTION"]}, {"WORDS", drive["WORDS"]},
                    {"DAY", drive["DRIVE_DAY"]}, {"STAFF", voucher["SYAIN"]},
                    {"CODE", voucher["SYAINCODE"]}});
}

void planVisits(Transaction &t, const Value &DEN_NO) {
  const Parameters given{{"NO", DEN_NO}, {"OWN", ScheduleSource::Voucher}, {"DELIVERY", Trip::Delivery},
      {"COMPLETED", Progress::Completed}, {"DEMO", Stage::DemoOrdered}, {"DISCOUNT", LineKind::Discount},
      {"SALE", Business::Sale}, {"WORKS", Business::Renovation}};
  const Rows voucher = t.rows("select * from DEN_MAIN where DEN_NO = :NO", given);
  if (voucher.isEmpty())
    return void(t.run("delete from NIXTUPOU_YOTEI where DEN_NO = :NO and RENDAN_F = :OWN", given));
  const auto drives = [&](const QString &lines, const QString &columns) {
    return t.rows("select DRIVE_DAY, KIND, ACTION, WORDS, max(iif(MADE = 1, 0, 1)) TO_MAKE from (select " +
                      columns + " from " + lines + ") group by 1, 2, 3, 4 order by TO_MAKE, 1",
        given);
  };
  const Row &v = voucher[0];
  planVisits(t, v,
      drives("HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO where Y.DEN_NO = :NO and Y.C_F = :DELIVERY",
          R"(Y.YOTEI_DAY DRIVE_DAY, iif(S.KANRIXYOU_F = :COMPLETED, 1, 0) MADE, iif(S.KENMEI_F = :WORKS, 2, 1) KIND,
             case when S.KENMEI_F = :SALE then 35 when S.KENMEI_F = :WORKS then 37
               when S.MITUMORI_F = :DEMO then 3 else 1 end ACTION,
             case when S.KENMEI_F = :SALE then '用品販売納品' when S.KENMEI_F = :WORKS then '住宅改修施工開始'
               when S.MITUMORI_F = :DEMO then 'デモ配送' else 'レンタル配送' end WORDS)"),
      "1, 3, 35, 37");
  planVisits(t, v,
      drives(R"(DEN_SUB S where DEN_NO = :NO and MITUMORI_F = :DEMO and HIKIAGE_DAY is not null
                  and NEBIKI_F is distinct from :DISCOUNT and not exists (select 1 from HIKIAGE_ZUMI where SUB_NO = S.NO_ID))",
          "HIKIAGE_DAY DRIVE_DAY, 0 MADE, 1 KIND, 4 ACTION, 'デモ引き上げ' WORDS"),
      "4");
}

void scheduleCollection(Transaction &t, const Row &voucher, QDate day) {
  schedule(t, voucher,
      voucher.integer("KENMEI_F") == Business::Sale
          ? Appointment{day, ScheduleKind::Collection, Activity::SaleCollection, "用品販売集金"}
          : Appointment{day, ScheduleKind::Collection, Activity::RenovationCollection, "住宅改修集金"});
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

void unscheduleRentalCollections(Transaction &t, Month month) {
  t.run("delete from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = :ACTION and M_NEN = :NEN and M_TUKI = :TUKI",
      {{"ACTION", Activity::RentalCollection}, {"NEN", month.year}, {"TUKI", month.month}});
}
