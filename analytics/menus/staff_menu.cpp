// The menu from which a sales person follows their own business.
#include "activity/doors.h"
#include "analytics/progress/inspections.h"
#include "app/masters/menu_tools.h"
#include "app/working_dates.h"
#include "chosen_month.h"
#include "payments/receivables/doors.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"

using namespace analytics;

namespace {
MenuGroup salesList(const MenuBoxes &member) {
  const Month last = Month::current() - 1;
  const PeriodBoxes days(last.first(), last.last(), asTexts);
  QList<MenuButton> presets;
  for (const char *caption : {"前月", "前々月", "前々前月"})
    presets << MenuButton{caption, [days, m = last - int(presets.size())](Screen &) {
                            if (Cycle::read().firstOpenDay() < m.last())
                              throw Refused("前月閉め日処理が、完了していません");
                            days.set(m.first(), m.last());
                          }};
  return {"売上一覧チェック",
      {{"期間", days, {{"売上一覧", given({member, days}, opens<TURIAGE_TANfrm>)}}}, {{}, {}, presets}}};
}

MenuGroup schedule(
    const QString &title, qint64 staff, const QString &missing, Via period, const MenuButton &open) {
  const PickedBox whose = staffChoice(missing);
  whose.set(staff, staffName(staff));
  const PeriodBoxes days(Clock::today().addDays(-10), Clock::today().addDays(20), via(period));
  return {title, {{"担当", whose}, {"期間", days, {{open.caption, given({whose, days}, open.open)}}}}};
}
}  // namespace

SCREEN(TEIGIXYOU_MANEMENUFRM) {
  const qint64 staff = dmdata.dmSYAINCODE;
  const MenuBoxes member = alsoHanding([staff] { focusStaff(staff); });
  const auto theirs = [member](Command open) { return given({member}, open); };
  const QList<MenuGroup> figures{
      {"営業マネージメントモニター",
          {{"営業マネージメントモニター", allowed(Right::Sales, theirs(opens<TTOUGETU_ZENSYA_SINTAN_FRM>))}}},
      {"集金予定表（担当者）", {{"集金予定一覧", theirs(opens<TSYUKIN_ZEN_TANFRM>)},
                                   {"集金遅延一覧", theirs(opens<TSYUKIN_TIEN_TANTOUFRM>)}}},
      {"過去売上・利益分析", {{"売上分析", theirs(opens<Turiage_BUNSEKI_TANMAIN>)},
                                 {"利益分析", theirs(opens<TRIEKI_BUNSEKI_TANMAINFRM>)}}},
      {"レンタル点検", {{"レンタル点検", [staff](Screen &s) { openInspections(s, staff); }}}},
  };
  const QList<MenuGroup> periods{salesList(member),
      schedule("配送・引上予定", staff, "担当者を選択してください。", Via::Kikan,
          {"配送・引上予定", opens<Thaisouyofrm3>}),
      schedule("住宅改修予定", staff, "担当者が、選択されていません.", Via::Kikan2,
          {"住宅改修", opens<Tkouji_yotei_frm4>})};
  return menu(
      owner, {.title = "営 業 マ ネ ー ジ メ ン ト",
                 .heading = Scope{}.of(staff).heading() + "　　" + Clock::today().toString("yyyy年M月d日"),
                 .corner = {{"メール", theirs(opens<TMAIL_SOUFRM>)}},
                 .pages = {{.tab = {}, .columns = {figures, periods}}}});
}
