// The ways to the daily reports: a staff member's own, and the managers'.
#include "activity/doors.h"
#include "app/masters/menu_tools.h"
#include "app/staff.h"

namespace {
const QString reportsOfPeriod = "NIXTUPOU_HEADER where NYURIXYOKU_DAY between :FIRST and :LAST";
const QString noReports = "該当期間に日報は、ありません";

Command ofStaff(const MenuBoxes &staff, const PeriodBoxes &days, Command open) {
  return ifAny({staff, days}, {reportsOfPeriod + " and SYAIN_CODE = :STAFF"}, noReports, open);
}
Command ofAll(const PeriodBoxes &days, Command open) {
  return ifAny({days}, {reportsOfPeriod}, noReports, open);
}

MenuButton month(int ago, const QList<PeriodBoxes> &periods) {
  return {QStringList{"当月", "前月", "前々月"}[ago], [=](Screen &) {
            const Month m = Month::current() - ago;
            for (const PeriodBoxes &days : periods) days.set(m.first(), qMin(m.last(), Clock::today()));
          }};
}

PeriodBoxes analysedDays() {
  return {Month::current().first(), Clock::today(), into(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2)};
}
PeriodBoxes listedDays(QDate first) {
  return {first, Clock::today(), into(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2)};
}

void writeReport(Screen &s, qint64 staff, QDate day) {
  if (day.isNull()) throw Refused("日付が、正しく入力されていません。", "NYURIXYOKU_DAY");
  handStaff(dmdata.dmTANTOU_SYAINCODE = staff);
  dmdata.dmNYURIXYOKU_DAY = day;
  dmdata.dmDEN_NO = connection->integer(
      "select min(NO_ID) from NIXTUPOU_HEADER where SYAIN_CODE = :STAFF and NYURIXYOKU_DAY = :DAY",
      {{"STAFF", staff}, {"DAY", day}});
  if (dmdata.dmDEN_NO ? s.show<TNYIXTUPOU_HENKOU_FRM>(&s) : s.show<TNYIXTUPOU_SINKI_FRM>(&s))
    s.show<TNIXTUPOU_INFRM>(&s);
}

MenuGroup entryGroup(qint64 staff) {
  const auto day = std::make_shared<Record>(QList<Column>{{"NYURIXYOKU_DAY", Kind::Day}});
  day->set("NYURIXYOKU_DAY", Clock::today());
  QList<MenuButton> recent;
  for (const char *caption : {"本日", "前日", "前々日", "前々々日"})
    recent << MenuButton{caption,
        [=, ago = recent.size()](Screen &) { day->set("NYURIXYOKU_DAY", Clock::today().addDays(-ago)); }};
  return {"日報入力",
      {{"日報日", MenuBoxes{[=](Screen &s) { return s.box(*day, "NYURIXYOKU_DAY"); }},
           {{"日報入力", [=](Screen &s) { writeReport(s, staff, day->day("NYURIXYOKU_DAY")); }}}},
          {"", MenuBoxes{}, recent}},
      "※日報入力は３日前までです。"};
}
}  // namespace

SCREEN(TTANTOU_NIXTUPOUKANRENFRM) {
  const qint64 code = dmdata.dmTANTOU_SYAINCODE;
  const MenuBoxes staff{.give = [=] {
    handStaff(code);
    return Parameters{{"STAFF", code}};
  }};
  const PeriodBoxes listed = listedDays(Month::current().first()), analysed = analysedDays();
  const QList<MenuGroup> groups{
      entryGroup(code),
      {"日報検索",
          {{"日報入力期間", listed, {{"日報検索", ofStaff(staff, listed, opens<TNIXTUPOU_KAKOITI_FRM>)}}},
              {"", MenuBoxes{}, {month(2, {listed}), month(1, {listed}), month(0, {listed})}}}},
      {"日報分析",
          {{"日報入力期間", analysed,
               {{"日報分析", ofStaff(staff, analysed, opens<TNIXTUPOU_BUNSEKI_SYAIN>)}}},
              {"", MenuBoxes{},
                  {month(2, {analysed, listed}), month(1, {analysed, listed}), month(0, {analysed})}}}},
  };
  return menu(owner, {.title = "日 報 関 連 M E NU",
                         .heading = staffName(code),
                         .pages = {{.tab = {}, .columns = {groups}}}});
}

SCREEN(TNIXTUPOU_BUNSEKIFRM) {
  const PeriodBoxes listed = listedDays(Clock::today().addDays(-7)), analysed = analysedDays();
  const QList<PeriodBoxes> both{listed, analysed};
  const PickedBox analysedStaff = staffChoice("担当者を選択してください"),
                  listedStaff = staffChoice("担当者が、選択されていません");
  const QList<MenuGroup> groups{
      {"日報分析",
          {{"", MenuBoxes{}, {month(0, both), month(1, both), month(2, both)}},
              {"期間", analysed, {{"全社分析", ofAll(analysed, opens<TNIXTUPOU_BUNSEKI_ZEN>)}}},
              {"担当", analysedStaff,
                  {{"担当分析", ofStaff(analysedStaff, analysed, opens<TNIXTUPOU_BUNSEKI_SYAIN>)}}}}},
      {"日報確認", {{"期間", listed, {{"全社日報", ofAll(listed, opens<TNIXTUPOU_CHECK_FRM>)}}},
                       {"担当", listedStaff,
                           {{"担当日報", ofStaff(listedStaff, listed, opens<TNIXTUPOU_KAKOITI_FRM>)}}}}},
  };
  return menu(owner, {.title = "日　報　分　析", .pages = {{.tab = {}, .columns = {groups}}}});
}
