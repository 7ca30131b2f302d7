// A staff member's schedule items: of a period, of one kind, and all that are kept by hand.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/links.h"
#include "activity/target.h"
#include "app/dm_data.h"
#include "items.h"
#include "platform/forms/list_paper.h"

namespace {
List items(const QString &title, const QString &condition, const Parameters &with) {
  return {
      .title = title,
      .period = "担当　" + staffName(dmdata.dmTANTOU_SYAINCODE),
      .rows = "select * from NIXTUPOU_YOTEI where SYAIN_CODE = :STAFF and " + condition + " order by YOTEI_DAY, NO_ID",
      .with = with + Parameters{{"STAFF", dmdata.dmTANTOU_SYAINCODE}},
      .prepare = computeScheduleColumns,
      .columns = {oneOf({"区分", "BUNRUI_F", 12}, choices("select BUNRUI_F, BUNRUI from YOTEI_BUNRUI")),
          {"件名", "subject", 8}, {"伝票番号", "voucher", 8}, {"予定日", "YOTEI_DAY", 10},
          oneOf({"対象先", "TAISXYOU_CODE", 8}, targetKinds()), {"コード", "CODE", 7}, {"対象", "NAME", 20},
          oneOf({"行動", "YOTEI_COUDOU_CODE", 19}, actionNames()), {"内容", "YOTEI_NAIYOU", 30},
          {"入力日", "NYURIXYOKU_DAY", 10}},
      .buttons = {targetCard("TAISXYOU_CODE")},
      .closeCaption = "終了",
  };
}

Search days(const QString &caption, QDate first, QDate last) {
  Search s = searchByPeriod(caption, "YOTEI_DAY");
  s.first = first, s.last = last;
  return s;
}

List ofPeriod(const QString &title, const QString &printed, const QString &narrower = {}, const Parameters &with = {}) {
  const QDate first = dmdata.dmKIKAN_DAY2, last = dmdata.dmFIRSTDAY;
  List l = items(
      title, "YOTEI_DAY between :FIRST and :LAST" + narrower, with + Parameters{{"FIRST", first}, {"LAST", last}});
  l.period = "期間　" + fromTo(first, last) + "まで　　" + l.period;
  l.open = [](Listing &s, const Row &item) { openRecord(&s, scheduleLink(item)); };
  l.searches = {days("期間指定", first, last)};
  ListPaper paper{printed, l.period, l.columns};
  for (Field &f : paper.columns)
    if (f.name == "NAME") f.caption = "氏名";
  l.buttons << printing(paper);
  return l;
}
}  // namespace

SCREEN(TSUKE_NYU_HONFRM) {
  List l = ofPeriod("ス　ケ　ジ　ュ　ー　ル　一　覧", "スケジュール一覧");
  l.searches << searchByTargetKind("TAISXYOU_CODE");
  const Choices kinds{{ScheduleKind::Delivery, "配送予定"}, {ScheduleKind::Renovation, "住宅改修"},
      {ScheduleKind::Inspection, "レンタル定期点検"}, {ScheduleKind::Collection, "集金"}, {ScheduleKind::Sales, "営業"},
      {ScheduleKind::Other, "その他"}};
  for (const auto &[kind, caption] : kinds) l.searches << searchButton(caption, having("BUNRUI_F", kind));
  l.searches << searchButton("実施計画", having("J_F", Planned::ByActionPlan));
  return list(owner, l);
}

SCREEN(TSUKE_NYU_BUNFRM) {
  const QString title = "スケジュール一覧（" + dmdata.dmSTATEMONO + ")";
  return list(owner, ofPeriod(title, title, " and BUNRUI_F = :KIND", {{"KIND", dmdata.dmRENDAN_F}}));
}

SCREEN(TSUKE_MENTEFRM) {
  const qint64 code = dmdata.dmTANTOU_SYAINCODE;
  const QString staff = staffName(code);
  List l = items("スケジュールメンテナンス", "J_F = :ORDINARY", {{"ORDINARY", Planned::Ordinary}});
  const auto add = [=](Listing &s) {
    handStaff(code);
    if (s.show<TYOTEI_SINKI_FRM>(&s)) s.grid->go(addScheduleItem(s.rows, code, staff));
  };
  l.open = [=](Listing &s, const Row &item) {
    if (changeScheduleItem(&s, item)) takeScheduleItem(s.rows, s.grid->row(), code, staff);
  };
  l.buttons << Action{"予定追加", add} << removal("予定削除", "選択している予定内容を削除します。")
            << printing({"スケジュール一覧", l.period, without(l.columns, {"BUNRUI_F", "subject", "voucher"}), A4});
  l.searches = {searchByTargetKind("TAISXYOU_CODE", "対象先検索"),
      days("予定日期間検索", Clock::today(), Clock::today().addMonths(1))};
  l.note =
      "※予定を変更する場合は、ダブルクリックしてください。\n"
      "※ここでは、実施計画予定以外の予定内容がメンテナンスできます。"
      "実施計画予定の変更は、営業マネージメントMENUで行なってください。";
  l.table = "NIXTUPOU_YOTEI";
  return list(owner, l);
}
