// The analyses as people use them: the figures agree from screen to screen, and lead to their rows.
#include <QApplication>
#include <QFile>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QScrollArea>
#include <QScrollBar>

#include "activity/plans/plan.h"
#include "analytics/lists/vouchers.h"
#include "analytics/progress/day_sales.h"
#include "analytics/progress/inspections.h"
#include "analytics/targets/cards.h"
#include "analytics/targets/targets.h"
#include "app/settings.h"
#include "firm.h"
#include "tests/operator/firm.h"
#include "tests/operator/workbook.h"

using namespace analytics;

namespace {
const Scope may{{2026, 5, 1}, {2026, 5, 31}};
QString yen(const QString &sql, const Parameters &with = may.with()) {
  return display(connection->integer(sql, with), Look::Amount);
}
QString cellsOfRow(const QString &workbook, int row) {  // "B=7 D=レンタル": those that hold anything
  const QString shared = inside(workbook, "xl/sharedStrings.xml"),
                sheet = inside(workbook, "xl/worksheets/sheet1.xml");
  const QRegularExpression text("<si><t[^>]*>([^<]*)"),
      cell(QString("<c r=\"([A-Z])%1\"([^>]*)><v>([^<]*)").arg(row));
  QStringList texts, cells;
  for (const auto &m : text.globalMatch(shared)) texts << m.captured(1);
  for (const auto &m : cell.globalMatch(sheet))
    cells << m.captured(1) + "=" +
                 (m.captured(2).contains("t=\"s\"") ? texts.value(m.captured(3).toInt()) : m.captured(3));
  return cells.join(" ");
}

template <class T>
void work(const QList<Step> &steps) {
  operate(steps);
  show<T>(nullptr);
  EXPECT_TRUE(allDone());
}
}  // namespace

TEST_F(TwoStaff, TheMonitorLeadsToTheRowsBehindItsFigures) {
  const QString records = "select count(*) from SERVICE_MASTER", before = yen(records);
  work<TTOUGETU_ZENSYA_SIN_FRM>({within("売上合計", reads("602,000")),
      within("受注確定合計", reads("448,000")), press("全受注残"), reads("百瀬 大輔"),
      reads("合計売上 448,000"), press("閉じる"),                                                          //
      press("件名別"), within("合計", reads("486,000")), mark("88"), reads("百瀬 大輔"), press("閉じる"),  //
      press("当期累計"), choose("小口 真理"), reads("1,436,000"), press("閉じる"), press("閉じる"),        //
      choose("小口 真理"), press("住宅改修 伝票詳細"), reads("住宅改修売上は、ありません"), press("OK"),
      press("レンタル 伝票詳細"), reads("売上 486,000"), press("閉じる"), press("閉じる"),  //
      press("担当"), reads("担当者を選択してください"), press("OK"),                        //
      openPicker("担当者マネージメント確認"), choose("小口 真理"), press("担当"),
      within("売上合計", reads("88%")), within("当月進捗", reads("486,000")),
      within("当期進捗", reads("1,436,000")), closeWindow(), press("閉じる")});
  EXPECT_EQ(yen(records), before);
}

TEST_F(TwoStaff, HundredsOfMillionsAreNeitherCutNorPushedOutOfSight) {
  rent(400000000);
  change("update NIXTUPOU_MIKOMI set MIKOMI_GAKU = 50000000");
  const Step whole = check([] {
    QWidget *top = QApplication::activeModalWidget();
    for (auto *area : top->findChildren<QScrollArea *>())
      EXPECT_EQ(area->horizontalScrollBar()->maximum(), 0);
    const auto *grid = top->findChild<QTableView *>();
    EXPECT_GT(grid->columnWidth(2), grid->fontMetrics().horizontalAdvance("400,602,000") + 10);
  });
  work<TTOUGETU_ZENSYA_SIN_FRM>(
      {whole, press("当期累計"), mark("400,602,000"), whole, press("閉じる"), press("閉じる")});
}

TEST_F(TwoStaff, AMonitorThatStandsOpenOverTheMonthsEndOpensItsOwnMonth) {
  const QScopeGuard today([] { Clock::set(testDay); });
  Clock::set({2026, 6, 30});
  work<TTOUGETU_ZENSYA_SIN_FRM>({check([] {
                                   Clock::set({2026, 7, 1});
                                 }),
      press("当期累計"), reads("2026/06/01～2026/06/30"), mark("602,000"), press("閉じる"), press("閉じる")});
}

TEST_F(TwoStaff, ADeletedRecordLowersTheMonthAndItsList) {
  sell(Business::Rental, testDay, -5000);
  change("update RENTARU_URIAGE set AKA_KURO_F = 10, DEN_NO = 900001 where M_URIAGE = -5000");
  EXPECT_EQ(standingOf(A).month.rental.sales, 481000);
  handStaff(A);
  work<Tservice_SYAmainFRM>(
      {reads("売上 481,000"), choose("伝票削除赤伝"), reads("削除伝票です"), press("OK"), press("閉じる")});
}

TEST_F(TwoStaff, AStaffMembersSalesAreHisWithoutAFirstDayToo) {
  sell(Business::Sale, {2026, 6, 10}, 33);
  change("update RENTARU_URIAGE set SYAIN_CODE = 3 where M_URIAGE = 33");
  Scope{{}, testDay, B}.hand(Via::Texts);
  work<TURIAGE_TANfrm>({reads("売上合計 33　"), press("閉じる")});
}

TEST_F(TwoStaff, LastYearsTermBeginsInItsApril) {
  sell(Business::Sale, {2025, 3, 31}, 1000);
  sell(Business::Sale, {2025, 4, 1}, 20000);
  sell(Business::Sale, {2025, 5, 31}, 300000);
  may.hand(Via::Kikan);
  work<TURIAGE_SYUKEI_ZENNEN_FRM>({mark("320,000"), mark("300,000"), mark("950,000"), press("閉じる")});
}

TEST_F(TwoStaff, SalesWithoutAnOfficeAreOneGroupAndAWriteOffOpensNothing) {
  change("update RENTARU_URIAGE set SISETU_CODE = 0 where KENMEI_F = 2");
  Scope::thisTerm().hand(Via::Kikan);
  work<Tsysetu_uri_frm>({reads("1件"), reads("用売上 120,000"), choose("1,066,000"),
      reads("売上合計 1,066,000"), choose("損金"), reads("損金のため内容確認は、できません"), press("OK"),
      press("用品・住宅改修"), reads("1件"), reads("売上合計 120,000"), press("終了"), press("事業者情報"),
      reads("事業者が、選択されていません"), press("OK"), press("終了"), press("閉じる")});
}

TEST_F(TwoStaff, WhatIsSentBackToItsSupplierSavesNothing) {
  change("delete from KAIGAKE_URIAGE_MASTER");
  for (const Yen paid : {0, 3500})
    put("KAIGAKE_URIAGE_MASTER", {{"SYAIN_CODE", A}, {"FIRST_DAY", testDay}, {"KAKUNIN_F", 2}, {"FUBI_F", 2},
                                     {"M_GENKA", 4000}, {"M_GENKA2", paid}, {"M_SIIRESAGAKU", 4000 - paid}});
  work<TTOUGETU_ZENSYA_SIN_FRM>({within("受注確定合計", reads("500")), press("仕入差額 内訳"),
      reads("合計仕入差額 500"), press("閉じる"), press("閉じる")});
}

TEST_F(TwoStaff, AnEstimateWithoutAPlannedDayIsBeingMade) {
  order(900302, A, {}, 8000);
  run("update DEN_MAIN set MITUMORI_F = :MADE where DEN_NO = 900302", {{"MADE", Stage::Made}});
  Transaction t;
  EXPECT_EQ(tally(t, vouchersBeingMade(A)).sales, 8000);
}

TEST_F(TwoStaff, WhatBelongsToNobodyIsARowOfItsOwn) {
  order(900004, 0, {2026, 6, 20}, 2000);
  rent(700, {{"SYAINCODE", Value()}});
  change("update RENTARU_URIAGE set SYAIN_CODE = null where FIRSTDAY = '2026-05-01'");
  work<TTOUGETU_ZENSYA_SIN_FRM>(
      {within("売上合計", reads("602,700")), within("受注確定合計", reads("450,000")), press("全受注残"),
          reads("合計売上 450,000"), press("閉じる"), choose("担当なし"), press("レンタル 伝票詳細"),
          reads("売上 700"), press("閉じる"), press("閉じる"), press("閉じる")});
  may.hand(Via::Kikan);
  work<TURIAGE_SYUKEI_TANTOU_FRM>({mark("担当なし"), press("閉じる")});
}

TEST_F(TwoStaff, TheWorkbookNeedsARowAndHasEachFigureInItsColumn) {
  change(R"(
      update RENTARU_URIAGE set HON_CODE = 77, NAME = '甲', SYAIN = '乙', DEN_NO = 7, AKA_KURO_F = 2,
        NEN = 2026, TUKI = 5, SOTO_URIAGE = 1, UTI_URIAGE = 2, HIKAZEI_URIAGE = 3, UTIZEI = 40, SOTOZEI = 500,
        M_SEIKYU = 6,
        M_SIIRE = 8)");
  const QScopedValueRollback folder(settings.excelFolder, scratch("analyses") + "/");
  const auto saved = [] { return QFile::exists(settings.excelFolder + "売上一覧.xlsx"); };
  may.hand(Via::Texts);
  work<TURIAGEfrm>({type("コード", "5"), press("検索"), press("エクセル"),
      reads("出力する売上が、ありません"), press("OK"), check([&] { EXPECT_FALSE(saved()); }),
      press("全表示"), press("エクセル"), reads("出力完了"), press("OK"), press("閉じる")});
  EXPECT_EQ(cellsOfRow(settings.excelFolder + "売上一覧.xlsx", 3),
      "A=黒伝 B=7 C=2026年5月 D=レンタル E=2026/05/01 F=77 G=甲 H=1 I=2 J=3 K=480000 L=40 M=500 N=540 O=6 "
      "P=8 "
      "Q=240000 R=50 S=乙");
}

TEST(Analyses, TheFirmIsTheSumOfItsStaff) {
  Transaction t;
  const auto figures = [&](std::optional<qint64> staff, const Standing &s) {
    const Inspections inspected = inspections(t, staff);
    const CardCount cards = cardsOf(t, Scope::thisTerm().of(staff)).all();
    return QList<qint64>{s.month.total.sales, s.term.total.profit, s.due.total.sales, s.backlog.sales,
        s.termTarget.total.sales, tally(t, backlog(staff)).sales,
        tally(t, newRentals(Scope::thisTerm().of(staff))).sales, tally(t, vouchersBeingMade(staff)).sales,
        salesOfDay(t, testDay.addDays(-1), staff).sales, inspected.open, inspected.done, cards.target,
        cards.net(), std::get<qint64>(heldCards(t, staff).lines[0].figures.last().value)};
  };
  const QList<Standing> all = standings(t, testDay);
  const QList<qint64> firm = figures({}, totalOf(all));
  QList<qint64> sum(firm.size());
  for (const Standing &member : all) {
    const QList<qint64> own = figures(member.staff, standingOf(t, member.staff, testDay));
    for (int i = 0; i < own.size(); ++i) sum[i] += own[i];
  }
  EXPECT_EQ(sum, firm);
  EXPECT_FALSE(firm.contains(0));
}

TEST(Analyses, EveryViewOfAConfirmedMonthAddsUpToItsSalesRows) {
  const QString rows = "select sum(M_URIAGE) from RENTARU_URIAGE where FIRSTDAY between :FIRST and :LAST";
  work<Turiage_BUNSEKIMAINFRM>(
      {press("担当者目標対比"), reads("集計する期間を選択してください"), press("OK"), press("期間設定"),
          pickIn("年月", "2027"), press("期間設定"), reads("まだ確定されていません"), press("OK"),  //
          press("担当者目標対比"), mark(yen(rows)), press("閉じる"),                                //
          press("事業者別売上（当月）"), reads("合計売上 " + yen(rows)), press("閉じる"),           //
          press("ケアマネ別売上（当月）"), reads("合計売上 " + yen(rows)), press("終了"), press("閉じる")});
  work<TRIEKI_BUNSEKIMAINFRM>({press("期間設定"), press("仕入先別集計"), reads("売上合計 " + yen(rows)),
      choose("損金合計"), reads("損金合計です"), press("OK"), press("閉じる"),  //
      press("レンタル"), reads("売上合計 " + yen(rows + " and KENMEI_F = :RENTAL")), press("終了"),
      press("閉じる")});
  work<TKEIRI_KIXYOUTU_FRM>({press("年月指定"), press("共通売上一覧"), reads("売上合計 " + yen(rows)),
      press("閉じる"), press("閉じる")});
}

TEST(Analyses, ARedLineTakesItsQuantityBack) {
  change("delete from SERVICE_TEIKYOU");
  for (const auto colour : {Colour::Ordinary, Colour::Red, Colour::Black})
    TwoStaff::put("SERVICE_TEIKYOU",
        {{"FIRST_DAY", may.first}, {"SYOHIN_CODE", 101}, {"AKA_KURO_F", colour}, {"M_SURIXYOU", 7}});
  may.hand(Via::Sentaku);
  work<TSYOUHIN_RENFRM>({reads("件数 7"), press("終了")});
}

TEST(Analyses, AProductThatHasLeftTheMasterKeepsItsName) {
  change("delete from SYOHIN_T where HINMEI = 'KM-3000'");
  may.hand(Via::Sentaku);
  work<TSYOUHIN_RENFRM>({reads("電動ベッド 3モーター"), reads("KM-3000"), press("終了")});
}

TEST(Analyses, ACardMadeAndDeletedInOnePeriodCountsNeitherWay) {
  change("update HON_MASTER set TOUROKU_DAY = '2025-01-01', SAKUJIXYO_DAY = null");
  change("update HON_MASTER set TOUROKU_DAY = '2026-06-02' where HON_CODE between 1001 and 1003");
  change(
      "update HON_MASTER set SAKUJIXYO_F = 2, SAKUJIXYO_DAY = '2026-06-05' where HON_CODE in (1003, 1004)");
  change("update MOKUHIXYOU_SYAIN set RIYOU_CARD = iif(SYAIN_CODE = 2, TUKI, 0)");
  Transaction t;
  const CardCount users = cardsOf(t, Scope::thisTerm()).users;
  EXPECT_EQ((QList{users.created, users.deleted, users.target}), (QList<qint64>{2, 1, 4 + 5 + 6}));
}

TEST(Analyses, AnInspectionDoneLongAgoIsNeitherOpenNorDone) {
  change("delete from RENTARU_TENKEN");
  for (const QDate done : {QDate(2025, 12, 14), QDate(2025, 12, 15), QDate(), QDate()})
    TwoStaff::put("RENTARU_TENKEN",
        {{"HON_CODE", 1001}, {"SYAIN_CODE", 2}, {"MUKOU_F", 0}, {"KANRIXYOU_F", done.isValid() ? 2 : 0},
            {"NXYURIXYOKU_DAY", done}, {"YOTEI_DAY", QDate(2025, 12, 14)}});
  work<TTANTOU_RENTEMSIN_FRM>({reads("点検予定数 3　点検数 1　未点検数 2"), choose("小口 真理"), reads("33%"),
      press("終了"), press("閉じる")});
  work<TKANRI_MAIN_FRM>({press("閉じる")});
  Transaction t;
  EXPECT_EQ(inspections(t, {}).open, 0);
}

TEST(Targets, TotalsFollowTheAmountsAndNobodyStandsTwice) {
  change("delete from MOKUHIXYOU_SYAIN where SYAIN_CODE <> 2");
  change("update MOKUHIXYOU_SYAIN set RENTARU_URIAGE = 300000, YOUHIN_URIAGE = 50000, KOUJI_URIAGE = 0");
  work<TURIAGE_MOKU_MENTEFRM>({press("新規目標設定"), reads("該当月は、登録済みです"), press("OK"),
      press("目標変更"), cell("小口 真理", "レンタル売上目標", "0"), press("追加"), key(Qt::Key_Escape),
      press("閉じる"), reads("担　当　別"), closeWindow(), press("閉じる")});
  Targets june(Month::current());
  ASSERT_EQ(june.size(), 1);
  EXPECT_EQ(june[0].integer("GOUKEI_URIAGE"), 50000);
  const int second = june.add();
  EXPECT_THROW(june.set(second, "SYAIN_CODE", 2), Refused);
  EXPECT_EQ(june[0].integer("SYAIN_CODE"), 2);
  june.set(second, "KOUJI_RIEKI", 100);
  EXPECT_THROW(june.prepare(), Refused);
  june.set(second, "KOUJI_RIEKI", 0);

  june.prepare();
  change("update MOKUHIXYOU_SYAIN set KEA_CARD = 77");
  EXPECT_THROW(committed([&](Transaction &t) { june.store(t); }), Refused);
}

TEST(Dashboard, ThePlanIsCheckedAndSavedBeforeItIsLeft) {
  change("delete from JIXTUSIKEIKAKU_SUB");
  change("delete from JIXTUSIKEIKAKU_MAIN");
  Plan plan(2, Month::current());
  const int line = plan.addLine(900001);
  plan.lines.set(line, "NAME", "訪問先");
  plan.lines.set(line, "HOUMON_YODAY", testDay);
  committed([&](Transaction &t) { plan.save(t); });
  const auto scheduled = [] {
    return connection->row("select YOTEI_DAY from NIXTUPOU_YOTEI where J_NO = 900001").day("YOTEI_DAY");
  };
  focusStaff(2);
  work<TTOUGETU_ZENSYA_SINTAN_FRM>(
      {tab("実施計画"), cell("訪問先", "訪問予定日", "2026/07/01"), press("閉じる"),
          reads("予定日が、計画期間中ではない"), press("OK"), cell("訪問先", "訪問予定日", "2026/06/29"),
          press("計画作成"), check([&] { EXPECT_EQ(scheduled(), QDate(2026, 6, 29)); }), closeWindow(),
          cell("訪問先", "訪問予定日", "2026/06/30"), press("閉じる")});
  EXPECT_EQ(scheduled(), QDate(2026, 6, 30));
}

TEST(Dashboard, EachFigureIsTheTotalOfItsList) {
  // The sale that a red voucher takes back falls into the same month.
  change(
      "update DEN_MAIN set KANRIXYOU_DAY = :TODAY where MITUMORI_F = 5 and KANRIXYOU_F = 2 and KENMEI_F = 2");
  change(
      "update RENTARU_URIAGE U set FIRSTDAY = (select KANRIXYOU_DAY from DEN_MAIN where DEN_NO = U.DEN_NO)"
      " where KENMEI_F = 2");
  for (const Standing &s : standings()) {
    QList<Step> steps;
    const auto behind = [&](const QString &button, const QString &total, Yen figure) {
      if (figure)
        steps << press(button) << reads(total + " " + display(figure, Look::Amount)) << closeWindow();
    };
    behind("当月レンタル", "売上", s.month.rental.sales);
    behind("当月用品", "売上合計", s.month.sale.sales);
    behind("当月住改", "利益合計", s.month.renovation.profit);
    behind("受注残（月末）", "売上", s.due.total.sales);
    behind("受注残", "利益", s.backlog.profit);
    if (steps.isEmpty()) continue;
    focusStaff(s.staff);
    work<TTOUGETU_ZENSYA_SINTAN_FRM>(steps << closeWindow());
  }
}

TEST(Dashboard, WhatCouldNotBeReadIsNotSaidToBeNone) {
  change("update NIXTUPOU_MIKOMI set MIKOMI_GAKU = 9223372036854775800");  // too much to add up
  focusStaff(2);
  work<TTOUGETU_ZENSYA_SINTAN_FRM>({reads("エラーが、発生しました"), press("OK"), press("当期仕入差"),
      reads("合計仕入差額 -200"), closeWindow(), closeWindow()});
}

TEST(Dashboard, AnAddedVisitIsStoredAndScheduled) {
  change("delete from JIXTUSIKEIKAKU_SUB where SYAIN_CODE = 2 and TAISYOU_CODE = 3");
  const Row manager = connection->row("select first 1 * from KEAMANE_ZAISYOKU where SYAINCODE = 2");
  const auto isOffered = [] {
    EXPECT_EQ(connection->integer(
                  "select count(*) from JIXTUSIKEIKAKU_SUB L join NIXTUPOU_YOTEI Y on Y.J_NO = L.NO_ID"
                  " where L.MIKOMI_GAKU = 54321"),
        1);
  };
  focusStaff(2);
  work<TTOUGETU_ZENSYA_SINTAN_FRM>({tab("実施計画"), press("ケアマネ"), choose(manager.text("KEAMANENAME")),
      pickIn("行動内容", "ケアマネ訪問"), type("予定日", "2026/06/27"), type("実施目標", "54321"),
      press("閉じる"), mark("54,321"), press("日報チェック・分析"), check(isOffered), closeWindow(),
      closeWindow()});  // nothing is left to save
  const Row visit = connection->row(R"(
      select Y.* from JIXTUSIKEIKAKU_SUB L join NIXTUPOU_YOTEI Y on Y.J_NO = L.NO_ID
      where L.MIKOMI_GAKU = 54321 and L.SYAIN_CODE = 2 and L.FIRSTDAY = '2026-06-01')");
  EXPECT_EQ(visit.day("YOTEI_DAY"), QDate(2026, 6, 27));
  EXPECT_EQ(visit.integer("CODE"), manager.integer("KEAMANECODE"));
}

TEST(Dashboard, LastMonthsReportComesFirstUntilItIsApproved) {
  change(
      "update JIXTUSIKEIKAKU_MAIN set SYOUNIN_F = 6, SYOUHIN_F2 = iif(TUKI = 5, 6, 1),"
      " SYOUNIN_F3 = 1");
  focusStaff(2);
  work<TTOUGETU_ZENSYA_SINTAN_FRM>({tab("実施計画"), press("月末報告"), reads("2026年5月計画書月末報告"),
      type("月末問題点", "書き直し中"), press("閉じる"), press("月末報告"), reads("書き直し中"),
      press("申請"), press("月末報告"), reads("申請中"), closeWindow(),
      check([] { change("update JIXTUSIKEIKAKU_MAIN set SYOUNIN_F3 = 6 where TUKI = 5"); }),
      press("月末報告"), reads("月中報告が、承認されていません"), press("OK"), press("閉じる")});
  change("update JIXTUSIKEIKAKU_MAIN set SYOUHIN_F2 = iif(TUKI = 5, 1, 6)");
  work<TTOUGETU_ZENSYA_SINTAN_FRM>({tab("実施計画"), press("月中報告"), reads("先に開きますか？"),
      press("キャンセル"), reads("2026年6月計画書中間報告確認"), press("閉じる"), press("閉じる")});
}
