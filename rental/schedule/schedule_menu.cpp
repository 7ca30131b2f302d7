// Chooses a period and a staff member for the schedules of deliveries and of renovation works.
#include "app/masters/menu_tools.h"
#include "purchasing/codes.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "vouchers/trips.h"

namespace {
PeriodBoxes fromLastMonth(int monthsAhead, HandPeriod hand) {
  return {Clock::today().addMonths(-1), Clock::today().addMonths(monthsAhead), hand};
}

MenuPage deliveries() {
  const HandPeriod hand = into(dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2);
  const PeriodBoxes days = fromLastMonth(1, hand), past = fromLastMonth(0, hand);
  const PickedBox staff = signedInStaffChoice("担当者を選択してください。");
  const MenuGroup open{"配送・引上予定",
      {{"期間", days, {{"期間選択（全社）", given({days}, opens<Thaisouyofrm2>)}}},
          {"担当", staff, {{"期間+担当選択", given({staff, days}, opens<Thaisouyofrm3>)}}}}};
  const MenuGroup all{"過去配送予定検索",
      {{"期間", past, {{"期間選択", given({past}, opens<Thaisouyo_KAKO_FRM>)}}}},
      "※納品完了、引上済含む全検索"};
  return {.tab = "配送予定", .columns = {{open, all}}};
}

Wanted works(const QString &vouchers, const QString &day, const QString &condition = "true") {
  return {QString(R"(
      HAISOU_YOTEI Y join %1 M on M.DEN_NO = Y.DEN_NO join DEN_SUB S on S.NO_ID = Y.SUB_NO
      where Y.H_F = :OUTSTANDING and Y.KENMEI_F = :WORKS and %2 between :FIRST and :LAST and %3)")
              .arg(vouchers, day, condition),
      goingCodes + Parameters{{"OUTSTANDING", TripState::Outstanding}, {"WORKS", Business::Renovation}}};
}

MenuPage renovations() {
  const HandPeriod hand = into(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2);
  const PeriodBoxes days = fromLastMonth(1, hand), past = fromLastMonth(0, hand);
  const PickedBox staff = signedInStaffChoice("担当者が、選択されていません.");
  const Command ofAll =
      ifAny({days}, works("DEN_MIKANRYOU", goesOn), "期間中の予定は、ありません", opens<Tkouji_yotei_frm2>);
  const Command ofStaff = ifAny({staff, days}, works("DEN_MIKANRYOU", goesOn, "M.SYAINCODE = :STAFF"),
      "期間中の担当予定は、ありません", opens<Tkouji_yotei_frm4>);
  const Command ever = ifAny({past}, works("DEN_MAIN", "Y.YOTEI_DAY"), "期間中の住宅改修は、ありません",
      opens<Tkouji_yoteiKAKO_frm>);
  const MenuGroup open{"住宅改修工事スケジュール",
      {{"期間", days, {{"期間選択（全社）", ofAll}}}, {"担当", staff, {{"期間+担当", ofStaff}}}}};
  const MenuGroup all{"過去住宅改修検索", {{"期間", past, {{"全社過去検索（完了済含）", ever}}}}};
  return {.tab = "住宅改修予定", .columns = {{open, all}}};
}
}  // namespace

SCREEN(THAISOU_MAINFRM) {
  return menu(owner, {.title = "配送・住宅改修予定表",
                         .heading = menuHeading(),
                         .corner = {{"メール送信", writeMail}},
                         .pages = {deliveries(), renovations()}});
}
