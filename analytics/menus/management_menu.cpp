// The management menu: every analysis of the whole firm, by subject.
#include <QListWidget>
#include <QTabBar>

#include "activity/doors.h"
#include "activity/prospects/prospect.h"
#include "analytics/lists/vouchers.h"
#include "analytics/progress/inspections.h"
#include "analytics/targets/cards.h"
#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "app/working_dates.h"
#include "claims/codes.h"
#include "confirmed_menus.h"
#include "payments/receivables/doors.h"
#include "payments/receivables/owed.h"
#include "platform/forms/soon.h"
#include "rental/reports/reports.h"
#include "vouchers/codes.h"

using namespace analytics;

namespace {
MenuLine buttons(const QList<MenuButton> &all) { return {{}, {}, all}; }
MenuPage page(const QString &tab, const QList<MenuGroup> &groups) {
  return {.tab = tab, .columns = {groups}};
}

PeriodBoxes thisMonth(Via v) { return {Month::current().first(), Clock::today(), via(v)}; }

MenuPage provisional() {
  const DayBox day(Clock::today(), dmdata.dmSENTAKU_DAY1), due(Month::current().last(), dmdata.dmFIRSTDAY);
  const auto dueBy = [due](Command open) {
    return given({due}, [open](Screen &s) { ifBacklog({}, dmdata.dmFIRSTDAY, open)(s); });
  };
  return page("本日・当月担当売上（暫定）",
      {{"本日売上",
           {{"本日売上日", day, dayPresets("本日 前日 前々日", [day](QDate d) { day.set(d); })},
               {"本日売上確認", given({day}, opens<THONJITU_ITIRANFRM>)}},
           "日付はデフォルトで変更可能です。"},
          {"売上進捗", {{"当月売上進捗", opens<TTANTOU_URIAGESINTIXYOKUFRM>},
                           {"当月･当期売上進捗（暫定）", opens<TTOUGETU_ZENSYA_FRM>},
                           {"当月・当期売上進捗（件名）", opens<TTANTOU_URIAGEKENMEIFRM>}}},
          {"受注残リスト", {{"全受注残リスト", {},
                                {{"受注残リスト（全）", ifBacklog({}, {}, opens<TJIXYUTIXYUZAN_RISTOFRM>)},
                                    {"受注算リスト（担当・全）",
                                        ifBacklog({}, {}, opens<TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2>)}}},
                               {"納品完了日", due,
                                   {{"受注残リスト（期間）", dueBy(opens<TJIXYUTIXYUZAN_RISTKIKANFRM>)},
                                       {"受注算リスト（期間・担当）",
                                           dueBy(opens<TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM>)}}}}}});
}

// Confirmed months

MenuPage byStaffMember() {
  const ChosenMonth chosen(ChosenMonth::Confirmed);
  const MenuBoxes month = chosen.month(via(Via::Kikan));
  return page("担当別売上（確定）",
      {{"担当者別売上利益実績集計",
          {chosen.choice("期間指定"), chosen.monthShown("集計期間"),
              buttons({{"前年同月比較", given({month}, opens<TURIAGE_SYUKEI_ZENNEN_FRM>)},
                  {"担当別目標対比集計", given({month}, opens<TURIAGE_SYUKEI_TANTOU_FRM>)}})},
          "前月以前の確定済み（閉処理以前確定）売上"}});
}

struct MonthAndTerm {
  QString title, setting, ofMonth, ofTerm;
  Command open;
  QString missing = "集計する期間を選択してください";
};
MenuPage confirmed(const QString &tab, const MonthAndTerm &d) {
  const ChosenMonth chosen(ChosenMonth::Confirmed);
  MenuLine month = chosen.monthShown("当月期間", Typing::Yes),
           term = chosen.termShown("当期期間", Typing::Yes);
  month.buttons = {{d.ofMonth, given({chosen.month(via(Via::Kikan), d.missing)}, d.open)}};
  term.buttons = {{d.ofTerm, given({chosen.term(via(Via::Kikan), d.missing)}, d.open)}};
  return page(tab, {{d.title, {chosen.choice(d.setting), month, term}}});
}

MenuPage renovations() {
  const PeriodBoxes days = monthUpToToday(via(Via::Sentaku));
  return page("住宅改修利益差額",
      {{"住宅改修利益集計差額集計", {{"期間", days, {{"利益差集計", given({days}, profitDifferences({}))}}}},
          "※住宅改修伝票で、見積決定時と施工完了時点で利益額が、減少した伝票集計"}});
}

MenuPage products() {
  const MonthBoxes claimed(
      Month::current(), [](Month m) { via(Via::Sentaku)((m - 1).first(), (m - 1).last()); });
  const PeriodBoxes days = thisMonth(Via::Sentaku);
  return page("商品別集計",
      {{"レンタル商品別集計",
           {{"請求月指定", claimed,
               {{"レンタル集計",
                   given({claimed}, rentalsByProduct({}, "期間中に商品データはありません"))}}}}},
          {"用品販売・住宅改修商品別集計",
              {{"集計期間指定", days, monthPresets({days})},
                  buttons({{"用品販売集計", given({days}, soldByProduct({}, Business::Sale))},
                      {"住宅改修集計", given({days}, soldByProduct({}, Business::Renovation))}})}}});
}

// What the staff do

Command ifReported(
    const QList<MenuBoxes> &boxes, Command open) {  // a staff member's box comes before the days
  return ifAny(boxes,
      {QString("NIXTUPOU_HEADER where NYURIXYOKU_DAY between :FIRST and :LAST") +
          (boxes.size() > 1 ? " and SYAIN_CODE = :STAFF" : "")},
      "該当期間に日報は、ありません", open);
}

MenuPage reportChecks() {
  const PeriodBoxes days = lastDays(0, via(Via::Kikan2)), past = monthUpToToday(via(Via::Kikan2));
  const PickedBox member = staffChoice("担当者が、選択されていません");
  return page("日報チェック",
      {{"本日日報チェック",
           {{"検索開始期間", days,
                dayPresets("本日 前日 前々日 前々前日", [days](QDate d) { days.set(d, d); })},
               {"日報チェック", ifReported({days}, opens<TNIXTUPOU_CHECK_FRM>)}},
           "※日報抽出期間は、任意で変更可能です。"},
          {"担当者日報確認",
              {{"担当", member},
                  {"検索開始", past,
                      {{"担当者日報確認", ifReported({member, past}, opens<TNIXTUPOU_KAKOITI_FRM>)}}}}}});
}

MenuPage reportAnalyses() {
  const PeriodBoxes firm = thisMonth(Via::Sentaku), one = thisMonth(Via::Sentaku);
  const PickedBox member = staffChoice("担当者を選択してください");
  return page("日報分析",
      {{"全社日報行動分析",
           {{"日報入力期間", firm, {{"全社行動分析", ifReported({firm}, opens<TNIXTUPOU_BUNSEKI_FRM>)}}},
               buttons(monthPresets({firm, one}))},
           "※期間はデフォルトで変更できます。"},
          {"担当者行動分析",
              {{"担当", member},
                  {"日報入力期間", one,
                      {{"担当者分析", ifReported({member, one}, opens<TNIXTUPOU_BUNSEKI_SYAIN>)}}}}}});
}

MenuPage prospects() {
  const Prospects open{.from = Clock::today()};
  const PickedBox member = staffChoice("担当者を選択してください。");
  return page("見込内容",
      {{"見込情報", {{"全社見込情報", ifAny({}, {open.rows(), open.with()}, "見込情報は、ありません",
                                          opens<TMIKOMI_SYUKEIFRM>)},
                        {"担当者", member, {{"担当者見込", given({member}, opens<TMIKOMI_ITIRANFRM>)}}}}}});
}

MenuPage inspectionPage(const Inspections &n) {
  const PeriodBoxes days = thisMonth(Via::Sentaku);
  const MenuBoxes figures{[n](Screen &s) { return new Board(&s, n.figures("予定点検数")); }};
  return page("レンタル点検進捗",
      {{"レンタル点検進捗", {{{}, figures, {{"担当者別内訳", [](Screen &s) { openInspections(s, {}); }}}}}},
          {"レンタル点検報告", {{"期間", days, monthPresets({days})},
                                   {"点検報告一覧", given({days}, openInspectionReports)}}}});
}

void openUnpaidBills(Screen &s) {
  const Cycle cycle = Cycle::read();
  const Month claimed = cycle.month("M");
  if (cycle.day("S_DAY") < claimed.first()) throw Refused("請求書発行が、されていません。");
  needRows({"RENTARU_SEIKYU where M_NEN = :NEN and M_TUKI = :TUKI and NYUKIN_F = :OPEN",
               {{"NEN", claimed.year}, {"TUKI", claimed.month}, {"OPEN", ClaimPayment::Open}}},
      "該当月で未集金は、ありません");
  s.show<TRIYOPU_MINYUKINFRM>(&s);
}

MenuPage unpaid() {
  const MenuBoxes claimMonth = alsoHanding([] {
    const Month m = Cycle::read().month("M");
    focusMonth(m);
  });
  const PickedBox member = staffChoice("担当者を選択してください。");
  const Wanted vouchers{owingVouchers, owedCodes()};
  const Wanted overdue{"SEIKYU_DATA where J_DAY < :BEFORE and NYUKIN_F = :OPEN",
      {{"BEFORE", (Month::current() - 1).first()}, {"OPEN", ClaimPayment::Open}}};
  return {.tab = "集金予定表・未入金",
      .columns = {
          {{"全集金予定", {{"共通未収一覧", given({claimMonth}, opens<TKIXYOUTUSYUKIN_YOTEIITIFRM>)}},
               "※レンタル・用品販売・住宅改修・クレジット売掛含む"},
              {"用品販売・住宅改修集金予定",
                  {{"用品・住改集金予定",
                       ifAny({}, vouchers, "集金予定は、ありません", opens<Tyou_SYUKIN_YOTEI_FRM>)},
                      {"担当", member,
                          {{"担当集金予定", ifAny({member}, {vouchers.rows + andOfCollector, vouchers.with},
                                                "選択した担当者に未集金は、ありません",
                                                opens<Tyou_SYUKIN_YOTEI_FRM2>)}}}}}},
          {{"レンタル国保・公費未入金", {{"全国保・公費未入金", opens<TKOKUHO_MINYUFRM>}},
               "※請求済み、翌月入金予定分含む"},
              {"入金予定月超過",
                  {{"国保・公費未入金②",
                      ifAny({}, overdue, "該当月以前に未入金は、ありません", opens<TKOKUHo_MINYUKINFRM>)}},
                  "※請求済み・入金予定月超過分"},
              {"レンタル利用者請求分未入金", {{"利用者請求分未入金", given({claimMonth}, openUnpaidBills)}},
                  "※当月利用者請求分"}},
      }};
}

MenuPage customerCards() {
  const PeriodBoxes days = lastDays(7, via(Via::Kikan)), month = thisMonth(Via::Sentaku);
  const PeriodBoxes term(termStart(Month::current()), Clock::today(), via(Via::Kikan2));
  const auto since = [days](int ago) -> Command {
    return [=](Screen &) { days.set(Clock::today().addDays(-ago), Clock::today()); };
  };
  const Command registered = given({days}, [](Screen &s) {
    const QList<Wanted> kinds = listedCards(Scope::handed(Via::Kikan));
    if (std::none_of(kinds.begin(), kinds.end(),
            [](auto &w) { return connection->integer("select first 1 1 from " + w.rows, w.with); }))
      throw Refused("期間中にカード作成は、ありません");
    s.show<TCARDSAKUSEI_KIKAN_ZENFRM>(&s);
  });
  QList<MenuButton> presets = monthPresets({month});
  for (MenuButton &b : presets)
    b.open = [=, set = b.open](Screen &s) {
      set(s);
      const QDate last = month.typed->day("LAST");
      term.set(termStart(Month(last)), last);
    };
  const Command ofTerm = [term](Screen &s) {
    if (isEmpty((*term.typed)["FIRST"])) throw Refused("期間が、選択されていません");
    given({term}, opens<TTANTOU_CARDSINTIXYOKUNENFRM>)(s);
  };
  return page("顧客カード",
      {{"顧客カード確認", {{"作成期間", days, {{"一週間", since(7)}, {"前日", since(1)}, {"本日", since(0)}}},
                              buttons({{"期間中作成カード確認", registered},
                                  {"担当者別全カード一覧", opens<TTANTOU_CARDITIFRM>}})}},
          {"カード作成進捗チェック",
              {buttons(presets),
                  {"月期間", month, {{"月作成進捗", given({month}, opens<TTANTOU_CARDSINTIXYOKUFRM>)}}},
                  {"累積期間", term, {{"年間作成進捗", ofTerm}}}}}});
}

// Thirteen tabs have no room side by side: their captions stand one below the other.
QWidget *withIndex(Screen &s, QTabWidget *tabs) {
  auto *index = new QListWidget(&s);
  for (int i = 0; i < tabs->count(); ++i) index->addItem(tabs->tabText(i));
  index->setSpacing(2);
  index->setFixedWidth(index->sizeHintForColumn(0) + 24);
  index->setMinimumHeight((index->sizeHintForRow(0) + 4) * tabs->count() + 8);
  index->setCurrentRow(tabs->currentIndex());
  QObject::connect(index, &QListWidget::currentRowChanged, tabs, [=](int page) {
    tabs->setCurrentIndex(page);
    if (index->hasFocus()) soon(index, [index] { index->setFocus(); });  // the arrows go on choosing
  });
  QObject::connect(tabs, &QTabWidget::currentChanged, index, qOverload<int>(&QListWidget::setCurrentRow));
  tabs->tabBar()->hide();
  return s.row({index, tabs});
}
}  // namespace

SCREEN(TKANRI_MAIN_FRM) {
  Screen s(owner, "管　理　M　E　N　U");
  allowed(Right::Management, [](Screen &) {})(s);
  Inspections inspection;
  if (!s.write([&](Transaction &t) {
        retireOverdueInspections(t);
        inspection = inspections(t, {});
      }))
    return false;
  const QList<MenuPage> pages{provisional(), byStaffMember(),
      confirmed("事業者別売上（確定）",
          {"事業者別売上一覧（確定済み）", "期間指定①", "事業者別集計（月）", "事業者別売上（今期）",
              opens<Tsysetu_uri_frm>, "集計を終了する期間を選択してください"}),
      confirmed(
          "ケアマネ別売上（確定）", {"ケアマネ別売上集計（確定済）", "期間設定", "ケアマネ別売上集計（月別）",
                                        "ケアマネ別売上集計（当期）", opens<Tkeamane_uri_frm>}),
      confirmed("仕入先別売上・原価集計（確定）", {"仕入先別集計", "期間指定", "仕入先別集計（当月）",
                                                      "仕入先別集計（当期）", opens<TSIIRESAKI_SYUKEI_FRM>}),
      renovations(), products(), reportChecks(), reportAnalyses(), prospects(), inspectionPage(inspection),
      unpaid(), customerCards()};
  QList<Entry> entries;
  for (const MenuPage &p : pages) entries << Entry{p.tab, menuPage(s, p)};
  QWidget *head =
      s.row({s.note(menuHeading()), nullptr, s.button("メール送信", [&] { writeMail(s); }), s.closeButton()});
  s.arrange(s.column({head, withIndex(s, s.tabs(entries))}));
  return s.exec() == QDialog::Accepted;
}
