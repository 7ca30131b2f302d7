#include "completion.h"

#include "activity/codes.h"
#include "activity/schedule.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "app/working_dates.h"
#include "beginning.h"
#include "customers/inspections.h"
#include "customers/service.h"
#include "rental/codes.h"
#include "rental/exchange.h"
#include "rental/lines/decision.h"
#include "vouchers/charge.h"
#include "vouchers/later.h"
#include "vouchers/purchase.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

static void completeLines(Voucher &v) {
  static const ColumnMap always{{"KANRIXYOU_F", "KANRIXYOU_F"}, {"KANRIXYOU_DAY", "KANRIXYOU_DAY"}};
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, h, always);
    const QDate start = v.lines[i].day("RENTARU_KAISIDAY"),
                comes = qMax(Clock::today(), comesOn(v, v.lines[i]));
    const bool withVoucher = start == h.day("REN_SYOU_KAISI_DAY");
    if (comes < h.day("KANRIXYOU_DAY")) v.lines.set(i, "KANRIXYOU_DAY", comes);  // the others come later
    if (Month(start) < Month(h.day("KANRIXYOU_DAY")))
      v.lines.set(i, "KANRIXYOU_DAY", start);  // its month is charged
    if (h.integer("HIWARI_F") == Proration::ByDay)
      v.lines.copy(i, v.lines[i], {{"KANRIXYOU_DAY", "HIWARI_DAY"}});
    v.lines.set(i, "RENTARU_NISUU", withVoucher ? h["RENTARU_NISUU"] : daysLeftInMonth(start));
    if (const qint64 service = insuredService(h.integer("YOBOU_F"))) v.lines.set(i, "SYURUI", service);
    splitSales(v.lines, i);
  }
  followService(v.lines, h.integer("YOBOU_F"));
}

// Some ten days after the delivery: a row for the rental office, and one in the staff member's schedule. Of
// several vouchers that were delivered together, the first has planned it.
static void planFirstInspection(Transaction &t, const Row &voucher) {
  const QDate day = voucher.day("SYOKAI_TENKENBI");
  const qint64 first = Activity::FirstInspection;
  const QString what = inspectionKinds.text(first);
  const Rows known = t.rows(R"(
      select first 1 TENKEN_NO from RENTARU_TENKEN
      where HON_CODE = :USER and KOUDOU_CODE = :ACTION and YOTEI_DAY = :DAY and KANRIXYOU_F = :PLANNED
        and MUKOU_F = :INFORCE)",
      {{"USER", voucher["HON_CODE"]}, {"ACTION", first}, {"DAY", day}, {"PLANNED", InspectionState::Planned},
          {"INFORCE", InspectionForce::InForce}});
  const qint64 number = known.isEmpty() ? newInspection(t) : known[0].integer("TENKEN_NO");
  t.run("update DEN_MAIN set TENKEN_NO = :NUMBER where DEN_NO = :NO",
      {{"NUMBER", number}, {"NO", voucher["DEN_NO"]}});
  if (!known.isEmpty()) return;
  t.run(
      "insert into RENTARU_TENKEN (HON_CODE, NAME, HIHOKENNNO, YOTEI_DAY, BIKOU, KOUDOU_CODE, TAISXYOU_CODE,"
      " SYAIN, SYAIN_CODE, TENKEN_NO, KANRIXYOU_F, MUKOU_F) values (:USER, :NAME, :INSURED, :DAY, :WHAT,"
      " :ACTION, :TARGET, :STAFF, :STAFFCODE, :NUMBER, :PLANNED, :INFORCE)",
      {{"USER", voucher["HON_CODE"]}, {"NAME", voucher["NAME"]}, {"INSURED", voucher["KAIGOHOKEN_NO"]},
          {"DAY", day}, {"WHAT", what}, {"ACTION", first}, {"STAFF", voucher["SYAIN"]},
          {"STAFFCODE", voucher["SYAINCODE"]}, {"NUMBER", number}, {"TARGET", Target::User},
          {"PLANNED", InspectionState::Planned}, {"INFORCE", InspectionForce::InForce}});
  schedule(t, voucher,
      {.day = day,
          .BUNRUI_F = ScheduleKind::Inspection,
          .YOTEI_COUDOU_CODE = first,
          .YOTEI = what,
          .TENKEN_NO = number});
}

// A month is confirmed once, so what starts in it afterwards would never be claimed for it.
static void refuseConfirmedStart(Transaction &t, const Voucher &v) {
  const Month confirmed = Cycle::locked(t).lastConfirmed();
  const QDate start = earliestStart(v);
  if (!start.isValid() || start > confirmed.last()) return;
  throw Refused(
      Month(start).text() + "提供分は、確定済みです。今回レンタル開始日を" + (confirmed + 1).text() +
          "以降にしてください。\nそれより前の分の請求は、レンタル事務に臨時伝票を依頼してください。",
      "REN_SYOU_KAISI_DAY");
}

void completeRental(Transaction &t, Voucher &v) {
  Cycle::locked(t);  // whoever ends or moves what the user rents waits from now on
  const Parameters given{
      {"NO", v.header["DEN_NO"]}, {"OPEN", Progress::Open}, {"COMPLETED", Progress::Completed}};
  if (!t.run(
          "update DEN_MAIN set KANRIXYOU_F = :COMPLETED where DEN_NO = :NO and KANRIXYOU_F = :OPEN", given))
    throw Refused("該当する伝票は、納品完了済みです。");  // by a colleague meanwhile
  v.header.lockAsRead(t);
  Goods::ofVoucher(v.header["DEN_NO"]).requireDecided();
  refuseAny(deliveryChecks(v));
  confirmDoubt(t, "納品完了", startsLater(v));
  askWhatIsCharged(t, v);
  askWhenItComes(t, v, "KANRIXYOU_DAY");
  refuseConfirmedStart(t, v);
  leaveWhatComesLater(t, v);
  const QDate typed = typedDay(v.header, "NOUHIN_DAY");
  writeCard(t, v);
  writeTotals(v.header, v.lines);
  v.header.set("KANRIXYOU_F", Progress::Completed);
  v.header.apply(t);
  completeLines(v);
  moveExchanges(t, {v.header.integer("HON_CODE")}, [&] {
    v.lines.apply(t);
    deliveredOn(t, v.header["DEN_NO"], v.header.day("KANRIXYOU_DAY"), typed, v.came);
  });

  const Row h = v.header.row();
  if (v.endsWithOthers) endWithOthers(t, h);
  planFirstInspection(t, h);
  showLife(t, h.integer("HON_CODE"));
  expectPurchases(t, h);
  t.run("update HAXTUTIXYU_T set KANRIXYOU_F = :COMPLETED where DEN_NO = :NO", given);
  t.run("execute procedure DEN_SUBKEIYAKU(:NO)", given);  // the contract: the lines as they are now
  chargeWithOthers(t, h);
  askAboutExchanges(t, h);
  restatePurchases(t, h["HON_CODE"]);  // perhaps for half a month
}
