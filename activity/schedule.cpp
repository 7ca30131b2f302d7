#include "schedule.h"

#include "codes.h"
#include "customers/codes.h"

void schedule(Transaction &t, const Row &voucher, const Appointment &a) {
  t.run(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, NAME, HIHOKENNNO, SYAIN, SYAIN_CODE, NYURIXYOKU_DAY, DEN_NO, "
      "KENMEI_F,"
      " BUNRUI_F, RENDAN_F, N_F, J_F, YOTEI_COUDOU_CODE, YOTEI, YOTEI_DAY, TENKEN_NO, TENKEN_F)"
      " values (:TARGET, :CODE, :NAME, :INSURED, :STAFF, :STAFFCODE, :TODAY, :DEN_NO, :KENMEI_F,"
      " :BUNRUI_F, :SOURCE, :STANDING, :PLANNED, :ACTION, :YOTEI, :DAY, :TENKEN_NO, :TENKEN_F)",
      {{"TARGET", Target::User}, {"SOURCE", ScheduleSource::Voucher}, {"STANDING", ScheduleItem::Standing},
          {"PLANNED", Planned::Ordinary}, {"CODE", voucher["HON_CODE"]}, {"NAME", voucher["NAME"]},
          {"INSURED", voucher["KAIGOHOKEN_NO"]}, {"STAFF", voucher["SYAIN"]}, {"STAFFCODE", voucher["SYAINCODE"]},
          {"DEN_NO", voucher["DEN_NO"]}, {"KENMEI_F", voucher["KENMEI_F"]}, {"BUNRUI_F", a.BUNRUI_F},
          {"ACTION", a.YOTEI_COUDOU_CODE}, {"YOTEI", a.YOTEI}, {"DAY", a.day},
          {"TENKEN_NO", a.TENKEN_NO ? Value(a.TENKEN_NO) : Value()},
          {"TENKEN_F", a.TENKEN_NO ? InspectionTie::Tied : InspectionTie::None}});
}

// Items arranged from claims may carry the same number; only the voucher's own go.
void unschedule(Transaction &t, qint64 DEN_NO, qint64 YOTEI_COUDOU_CODE) {
  t.run("delete from NIXTUPOU_YOTEI where DEN_NO = :DEN_NO and RENDAN_F = :SOURCE and YOTEI_COUDOU_CODE = :ACTION",
      {{"DEN_NO", DEN_NO}, {"SOURCE", ScheduleSource::Voucher}, {"ACTION", YOTEI_COUDOU_CODE}});
}
