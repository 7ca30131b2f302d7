// Schedule items: a staff member's of a period, of one kind,
// those kept by hand, and those a daily report can take.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/links.h"
#include "activity/reports/appointments.h"
#include "activity/schedule.h"
#include "activity/target.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "items.h"
#include "platform/database/batch.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/messages.h"
#include "platform/forms/month_grid.h"
#include "rental/delivery/doors.h"

namespace {
List items(const QString &title, const QString &condition, const Parameters &with) {
  return {
      .title = title,
      .period = "担当　" + staffName(dmdata.dmTANTOU_SYAINCODE),
      .rows = neededItems("SYAIN_CODE = :STAFF and " + condition) + " order by YOTEI_DAY, NO_ID",
      .with = with + neededCodes + Parameters{{"STAFF", dmdata.dmTANTOU_SYAINCODE}},
      .prepare = computeScheduleColumns,
      .columns = {oneOf({"区分", "BUNRUI_F", 12}, scheduleKinds()), {"件名", "subject", 8},
          {"伝票番号", "voucher", 8}, {"予定日", "YOTEI_DAY", 10},
          oneOf({"対象先", "TAISXYOU_CODE", 8}, targetKinds()), {"コード", "CODE", 7}, {"対象", "NAME", 20},
          oneOf({"行動", "YOTEI_COUDOU_CODE", 19}, actionNames()), {"内容", "details", 30},
          {"入力日", "NYURIXYOKU_DAY", 10}},
      .buttons = {targetCard("TAISXYOU_CODE")},
      .closeCaption = "終了",
  };
}

Search days(const QString &caption, QDate first, QDate last) {
  Search s = searchByPeriod(caption, "YOTEI_DAY");
  s.first = first;
  s.last = last;
  return s;
}

List ofPeriod(
    const QString &title, const QString &printed, const QString &narrower = {}, const Parameters &with = {}) {
  const QDate first = dmdata.dmKIKAN_DAY2, last = dmdata.dmFIRSTDAY;
  List l = items(title, "YOTEI_DAY between :FIRST and :LAST" + narrower,
      with + Parameters{{"FIRST", first}, {"LAST", last}});
  l.period = "期間　" + fromTo(first, last) + "まで　　" + l.period;
  l.open = [](Listing &s, const Row &item) { openRecord(&s, scheduleLink(item)); };
  l.searches = {days("期間指定", first, last)};
  ListPaper paper{printed, l.period, l.columns};
  for (Field &f : paper.columns)
    if (f.name == "NAME") f.caption = "氏名";
  l.buttons << printing(paper);
  return l;
}

void searchByKinds(List &l) {
  l.searches << searchByTargetKind("TAISXYOU_CODE");
  const Choices kinds{{ScheduleKind::Delivery, "配送予定"}, {ScheduleKind::Renovation, "住宅改修"},
      {ScheduleKind::Inspection, "レンタル定期点検"}, {ScheduleKind::Collection, "集金"},
      {ScheduleKind::Sales, "営業"}, {ScheduleKind::Other, "その他"}};
  for (const auto &[kind, caption] : kinds) l.searches << searchButton(caption, having("BUNRUI_F", kind));
  l.searches << searchButton("実施計画", having("J_F", Planned::ByActionPlan));
}

// For a daily report's line
List offered(List l) {
  for (Field &f : l.columns)
    if (f.name == "YOTEI_COUDOU_CODE") f = {f.caption, "YOTEI", f.width};
  l.open = [](Listing &s, const Row &item) {
    hand(item, carriedTarget({"TAISXYOU_CODE", "CODE", "NAME", "HIHOKENNNO"}));
    hand(item, {{"NO_ID", &dmdata.dmYOTEI_NOID}, {"YOTEI_COUDOU_CODE", &dmdata.dmYOTEI_COUDOU_CODE},
                   {"YOTEI", &dmdata.dmYOTEI}, {"details", &dmdata.dmYOTEI_NAIYOU},
                   {"DEN_NO", &dmdata.dmDEN_NO}, {"KENMEI_F", &dmdata.dmKENMEI_F},
                   {"RENDAN_F", &dmdata.dmRENDAN_F}, {"J_F", &dmdata.dmJ_F}, {"J_NO", &dmdata.dmJ_NO}});
    s.accept();
  };
  return l;
}

// The office moves visits while their staff member has them open. What it has saved since they were read
// stays: puts these items back and names them, so that the others are saved.
QStringList leaveToOthers(RowSet &items) {
  const auto isOvertaken = [](const Edited &mine, const Row &stored) {
    return std::ranges::any_of(*stored.columns, [&](const Column &c) {
      const Value before = mine.was[c.name], now = stored[c.name];
      return mine[c.name] != before && now != before && now != mine[c.name];
    });
  };
  const QList<Edited> edited = items.edited();
  QList<qint64> numbers;
  for (const Edited &mine : edited) numbers << mine.integer("NO_ID");
  QHash<qint64, Row> stored;
  for (const QString &some : numberLists(numbers))
    for (const Row &item : connection->rows("select * from NIXTUPOU_YOTEI where NO_ID in (" + some + ")"))
      stored[item.integer("NO_ID")] = item;
  QStringList left;
  for (const Edited &mine : edited) {
    const int at = items.find("NO_ID", mine["NO_ID"]);
    const Row now = stored.value(mine.integer("NO_ID"));
    if (now.columns && !isOvertaken(mine, now)) continue;
    left << display(mine.was["YOTEI_DAY"]) + "　" + mine.was.text("NAME") + "　" + mine.was.text("YOTEI");
    if (now.columns) {
      items.catchUp(now, at);
      for (const Column &c : *now.columns) items.set(at, c.name, now[c.name]);
    } else {
      items.remove(at);
    }
  }
  return left;
}

List withCalendar(List l, const QStringList &hidden, QDate first) {
  const auto oneDay = [](Listing &s) {
    if (s.show<TCARENDER_frm>(&s)) s.search(having("YOTEI_DAY", dmdata.dmSENTAKU_DAY1));
  };
  l.columns = without(l.columns, hidden);
  l.searches = {days("期間指定", first, {})};
  l.buttons << Action{"カレンダー", oneDay};
  return offered(l);
}
}  // namespace

SCREEN(TSUKE_NYU_HONFRM) {
  List l = ofPeriod("ス　ケ　ジ　ュ　ー　ル　一　覧", "スケジュール一覧");
  searchByKinds(l);
  return list(owner, l);
}

SCREEN(TSUKE_NYU_BUNFRM) {
  const QString title = "スケジュール一覧（" + dmdata.dmHYOUDAI + ")";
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
  const auto remove = [](Listing &s) {
    removal("予定削除", "選択している予定内容を削除します。" + whatIsNotCalledOff(s.current())).run(s);
  };
  l.open = [=](Listing &s, const Row &item) {
    if (changeScheduleItem(&s, item)) takeScheduleItem(s.rows, s.grid->row(), code, staff);
  };
  l.buttons << Action{"予定追加", add} << Action{"予定削除", remove}
            << printing({"スケジュール一覧", l.period, without(l.columns, {"BUNRUI_F", "subject", "voucher"}),
                   A4});
  l.searches = {searchByTargetKind("TAISXYOU_CODE", "対象先検索"),
      days("予定日期間検索", Clock::today(), Clock::today().addMonths(1))};
  l.note =
      "※予定を変更する場合は、ダブルクリックしてください。\n"
      "※ここでは、実施計画予定以外の予定内容がメンテナンスできます。"
      "実施計画予定の変更は、営業マネージメントMENUで行なってください。";
  l.table = "NIXTUPOU_YOTEI";
  l.write = [](Transaction &t, const Edited &item) {
    if (item["YOTEI_DAY"] != item.was["YOTEI_DAY"])
      tellWhoComesAgain(t, {item.integer("NO_ID")}, item.was.day("YOTEI_DAY"));
  };

  Listing s(owner, l);
  QStringList left;
  const auto close = [&] {
    s.search({});  // what it hides was changed, too
    left << leaveToOthers(s.rows);
    const auto save = [&](Transaction &t) { moveVisits(t, s.rows.edited(), [&] { s.writeEdits(t); }); };
    if (!s.write(save)) return;
    if (!left.isEmpty())
      tellRefusal(&s, l.title,
          "次の予定は、他の端末で変更または削除されたため、保存していません。ほかは、保存しました。\n\n" +
              left.join('\n'));
    s.accept();
  };
  s.arrange(s.body(s.button(l.closeCaption, close)));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

SCREEN(TNIXTUPOU_NYUHONJITUFRM) {
  const QDate first = dmdata.dmKIKAN_DAY2, last = dmdata.dmFIRSTDAY;
  List l = items("ス　ケ　ジ　ュ　ー　ル　入　力　選択",
      "YOTEI_DAY between :FIRST and :LAST and J_F is distinct from :PLANNED",
      {{"FIRST", first}, {"LAST", last}, {"PLANNED", Planned::ByActionPlan}});
  l.period = "スケジュール期間 " + fromTo(first, last) + "まで";
  l.searches = {days("期間指定(期間内のみ）", first, last)};
  searchByKinds(l);
  return list(owner, offered(l));
}

SCREEN(TSUKE_NYU_JIXTUSI) {
  List l = items("当月実施計画一覧", "YOTEI_DAY >= :FIRST and J_F = :PLANNED", {});
  l.with = neededCodes + Parameters{{"STAFF", dmdata.dmSYAINCODE}, {"FIRST", dmdata.dmFIRSTDAY},
                             {"PLANNED", Planned::ByActionPlan}};
  l.nothing = "実施計画は、ありません";
  return list(owner, withCalendar(l, {"BUNRUI_F", "subject", "voucher"}, dmdata.dmFIRSTDAY));
}

SCREEN(TSUKE_NYU_TA_FRM) {
  List l = items("対象先スケジュール一覧", {}, {{"CODE", dmdata.dmHON_CODE}});
  l.rows = neededItems("CODE = :CODE") + " order by YOTEI_DAY, NO_ID";
  const Rows all = connection->rows(l.rows, l.with);
  if (all.isEmpty()) throw Refused("該当する対象者スケジュールは、ありません。");
  l.period = QString("コード　%1　　名前　").arg(dmdata.dmHON_CODE) + all[0].text("NAME");
  return list(owner, withCalendar(l, {"TAISXYOU_CODE", "CODE", "NAME"}, {}));
}

SCREEN(TCARENDER_frm) {
  Screen s(owner, "カレンダー");
  auto *grid = new MonthGrid(&s);
  auto *heading = new QLabel(&s);
  Month month = Month::current();
  const auto turn = [&](int months) {
    month = month + months;
    heading->setText(month.text());
    grid->turnTo(month, [](QDate) { return QStringList(); });
  };
  grid->opened = [&](QDate day) {
    dmdata.dmSENTAKU_DAY1 = day;
    s.accept();
  };
  turn(0);
  s.arrange(s.column({s.row({heading, nullptr, s.button("前月", [&] { turn(-1); }),
                          s.button("翌月", [&] { turn(1); }), s.closeButton()}),
      grid}));
  s.resize(520, 360);
  grid->setFocus();
  return s.exec() == QDialog::Accepted;
}
