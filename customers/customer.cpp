#include "customer.h"

#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/links.h"
#include "activity/mail.h"
#include "activity/prospects/prospect.h"
#include "activity/schedule.h"
#include "activity/schedules/items.h"
#include "app/business_names.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "doors.h"
#include "platform/database/month.h"

static Concerned concerned(const Customer &c) {
  return {c.kind, c.code, c.name, c.insuredNo, c.staffCode, c.staff};
}

void mailAbout(Screen &s, const Customer &c) { mailAboutCard(&s, concerned(c)); }

static void showVisits(Screen &s, qint64 code) {
  dmdata.dmHON_CODE = code;
  if (!connection->integer("select count(*) from NIXTUPOU_MASTER where CODE = :CODE", {{"CODE", code}}))
    throw Refused("過去日報入力データは、ありません");
  s.show<TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM>(&s);
}

const QString salesNote =
    "※当月レンタルの売上は、サービス提供表の現在提供中で確認してください。"
    "レンタルの売上は、確定後（前月提供分）から表示されます。";

QWidget *salesPanel(Screen &s, std::function<void(QDate from, QDate to)> open) {
  auto *period = new Record({{"FROM", Kind::Day}, {"TO", Kind::Day}});
  period->setParent(&s);
  period->set("FROM", Month::current().first());
  period->set("TO", Clock::today());
  const auto show = [=] { open(period->day("FROM"), period->day("TO")); };
  return s.column({
      s.panel("売上", {{"期間", s.row({s.box(*period, "FROM"), s.note("～"), s.box(*period, "TO"),
                                    s.button("売上一覧", show), nullptr})}}),
      s.note(salesNote),
  });
}

Plans::Plans(Customer::Kind kind, qint64 code) {
  schedules.fields = {
      {"予定日", "YOTEI_DAY", 11},
      {"区分", "BUNRUI_F", 14, Look::Plain, scheduleKinds()},
      {"件名", "subject", 10},
      {"伝票番号", "voucher", 9},
      {"行動", "YOTEI", 20},
      {"内容", "details", 50},
      {"担当", "SYAIN", 14},
  };
  computeScheduleColumns(schedules);
  schedules.load(neededItems("TAISXYOU_CODE = :KIND and CODE = :CODE and YOTEI_DAY >= :TODAY") +
                     " order by YOTEI_DAY, NO_ID",
      neededCodes + Parameters{{"KIND", qint64(kind)}, {"CODE", code}});

  prospects.fields = {
      {"件名", "MIKOMI_T", 12, Look::Plain, businessNames()},
      {"見込項目", "MIKOMI_KOUMOKU_CODE", 20, Look::Plain, prospectItems()},
      {"見込内容", "MIKOMI_NAIYOU", 40},
      {"見込額", "MIKOMI_GAKU", 12, Look::Amount},
      {"入力日", "NYURIXYOKU_DAY", 11, Look::Plain, {}, true},
      {"見込期限", "MIKOMI_KIGEN", 11},
      {"担当", "SYAIN", 14, Look::Plain, {}, true},
  };
  addProspectRules(prospects);
  prospects.load(
      "select * from NIXTUPOU_MIKOMI where TAISYOU_CODE = :KIND and CODE = :CODE and MIKOMI_T > 0"
      " order by MIKOMI_KIGEN, NO_ID",
      {{"KIND", qint64(kind)}, {"CODE", code}});
}

static int current(Grid *grid) {
  if (grid->row() < 0) throw Refused("選択してください");
  return grid->row();
}

QWidget *Plans::schedulePanel(Screen &s, std::function<Customer()> whose) {
  Grid *grid = s.table(schedules);
  grid->opened = [this, &s](int row) {  // an item without a number leads to this very card
    if (schedules[row].integer("DEN_NO")) s.guarded([&] { openRecord(&s, scheduleLink(schedules[row])); });
  };
  const auto add = [=, this, &s] {
    handConcerned(concerned(whose()));
    if (!s.show<TYOTEI_TOUROKUCARDfrm>(&s)) return;
    grid->go(addScheduleItem(schedules, dmdata.dmSYAINCODE, dmdata.dmSYAIN));
  };
  const auto remove = [=, this, &s] {
    const int row = current(grid);
    if (schedules[row].integer("J_F") == Planned::ByActionPlan) throw Refused("実施計画は、削除できません。");
    if (s.confirm("削除確認", "この予定内容を削除します。" + whatIsNotCalledOff(schedules[row])))
      schedules.remove(row);
  };
  return s.panel("スケジュール",
      {{"", s.column({grid, s.row({s.button("予定追加", add), s.button("予定削除", remove),
                                s.note("集金予定・配送予定の変更は伝票内容を変更してください。")})})}},
      1);
}

QWidget *Plans::prospectPanel(Screen &s, std::function<Customer()> whose) {
  Grid *grid = s.table(prospects, Typing::Yes);
  const auto add = [=, this, &s] {
    handConcerned(concerned(whose()));
    dmdata.dmMIKOMI_KOUMOKU_CODE = 0;
    if (!s.show<Tmikomi_sinki_CARDfrm>(&s)) return;
    grid->go(addProspect(prospects));
  };
  const auto remove = [=, this, &s] {
    const int row = current(grid);
    if (s.confirm("削除確認", "この見込み内容を削除します。")) prospects.remove(row);
  };
  return s.panel("見込一覧",
      {{"", s.column({grid, s.row({s.button("見込追加", add), s.button("削除", remove), nullptr})})}}, 1);
}

QWidget *Plans::page(Screen &s, Record &card, std::function<Customer()> whose) {
  return s.column({
      prospectPanel(s, whose),
      s.row({s.note("最新訪問日"), s.fixed(card, "HOUMON_DAY"),
          s.button("過去訪問履歴", [=, &s] { showVisits(s, whose().code); }), nullptr}),
      schedulePanel(s, whose),
  });
}

void Plans::apply(Transaction &t) {
  prospects.apply(t);
  schedules.apply(t);
}

UsersOf::UsersOf(const QString &whose, qint64 code) : whose(whose), code(code) {
  fields = {{"氏名", "NAME", 20}, {"コード", "HON_CODE", 8}, {"ﾗﾝｸ", "RANKU", 6},
      {"被保険者番号", "HIHOKENNNO", 13}, {"電話", "TEL", 15}, {"住所", "ADDRESS", 44},
      {"担当", "SYAIN", 14}};
  reload();
}

void UsersOf::reload() {
  load("select HON_CODE, NAME, RANKU, HIHOKENNNO, TEL, ADDRESS, SYAIN from " + whose +
           " order by FURIGANA, HON_CODE",
      {{"CODE", code}});
}

QWidget *UsersOf::panel(Screen &s, const QString &title, QPushButton *beside) {
  Grid *grid = s.table(*this);
  grid->opened = [=, this, &s](int row) {
    s.guarded([=, this, &s] {
      dmdata.dmHON_CODE = (*this)[row].integer("HON_CODE");
      s.show<Thenkoufrm>(&s);
      reload();
    });
  };
  QLabel *count = s.totals(*this);
  return s.panel(title, {{"", s.column({grid, beside ? s.row({beside, count, nullptr}) : count})}}, 1);
}
