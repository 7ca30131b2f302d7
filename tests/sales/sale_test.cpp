// A sale from its estimate to its invoice, and how it is taken back.
#include "sales/sale.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QScopedValueRollback>

#include "activity/schedule.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "rental/delivery/doors.h"
#include "sales/cancellation.h"
#include "sales/doors.h"
#include "sales/invoices.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/booking.h"
#include "vouchers/charge.h"
#include "vouchers/later.h"
#include "vouchers/print_menu.h"
#include "vouchers/terms.h"
#include "vouchers/trips.h"

namespace {
const QDate endOfJune(2026, 6, 30);

struct Sale : Voucher {
  explicit Sale(const VoucherRules &rules) {
    dmdata.signIn("手塚 誠一", 1, {});
    for (const auto rule : rules) rule(*this);
  }
  void add(qint64 quantity, Yen price, Yen cost, TaxClass::Code tax, Cover::Code cover) {
    const int line = lines.add();
    for (const auto &[column, value] :
        Parameters{{"SYOHIN_CODE", 301 + line}, {"KOUMOKU", "腰掛便座"}, {"SIKIXYU_TAI_F", Mark::On},
            {"SUBINDEX", line + 1}, {"M_SURIXYOU", quantity}, {"M_TANKA", price}, {"M_GENKA", cost},
            {"ZEI_F", tax}, {"ZEIRITU", 0.1_dec}, {"HOKEN_TAI_F", cover}, {"H_F", Ordering::Ordered}})
      lines.set(line, column, value);
    chargeSale(lines, line);
  }
};

qint64 ordered(QDate planned = qMax(endOfJune, Clock::today().addDays(1))) {
  Sale v(newSaleRules);
  startSelling(v, Business::Sale);
  v.takeUser(1001);
  for (const auto &[column, value] : Parameters{{"HOKEN_F", Cover::Insured}, {"GM_SIKIXYU_GEND", 100000},
           {"NYUKIN", "掛売1回"}, {"NOUHIN_DAY", planned}, {"KANRIXYOU_DAY", planned},
           {"SEIKYU_F", InvoiceWish::Wanted}, {"SYUKIN_F", Collection::InPerson}, {"SYUKIN_DAY", endOfJune}})
    v.header.set(column, value);
  v.add(2, 22000, 13000, TaxClass::Included, Cover::Insured);
  v.add(1, 46000, 30000, TaxClass::Added, Cover::Insured);
  v.add(3, 1835, 1200, TaxClass::Added, Cover::Uninsured);
  committed([&](Transaction &t) { writeVoucher(t, v, saleWriting, Stage::Ordered); });
  change("update DEN_MAIN set MITUMORI_F = 12 where DEN_NO = :NO", v.header.integer("DEN_NO"));
  return v.header.integer("DEN_NO");
}

struct Completion : Sale {
  explicit Completion(qint64 DEN_NO) : Sale(completionRules) {
    dmdata.dmDEN_NO = DEN_NO;
    reopenSelling(*this);
    header.set("KANRIXYOU_DAY", endOfJune);
    header.set("SIHARAI_JIXYOUKYOU", "通常指定どうり");
  }
  void save() {
    committed([&](Transaction &t) { completeSale(t, *this); });
  }
};

qint64 completed() {
  Clock::set(endOfJune);
  const qint64 sale = ordered();
  Completion today(sale);
  today.header.set("NOUHIN_DAY", endOfJune);
  today.save();
  return sale;
}

void closeJune() {
  change("update SERVICEDAY set SIMEDAY = '2026-06-30'");
  Clock::set(QDate(2026, 7, 6));
}

qint64 cancel(const Row &header) {
  const qint64 red = drawn(newNumber);
  committed([&](Transaction &t) { cancelByRed(t, header, red); });
  return red;
}

void remove(qint64 DEN_NO, const QStringList &answers = {}) {
  committed([header = voucherHeader(DEN_NO)](Transaction &t) { deleteSold(t, header); }, answers);
}
}  // namespace

TEST(Sale, isThatOfWhoeverCompletesItLineByLine) {
  Clock::set(endOfJune);
  const qint64 sale = ordered();
  Completion c(sale);
  put(c.header, 0, {{"SYAINCODE", 3}, {"SYAIN", "百瀬 大輔"}});
  c.save();
  EXPECT_EQ(stored("SYAINCODE", "DEN_SUB", sale), "3 3 3");
  EXPECT_EQ(stored("SYAIN_CODE", "RENTARU_URIAGE", sale), "3");
}

TEST(Sale, isBookedToTheYenAndReversedAfterItsMonth) {
  const qint64 sale = completed();
  const QString sums =
      "GM_URIAGEGOUKEI, GM_SYOHIZEI, GM_SEIKYUGAKU, GM_SOURIEKIGAKU, GM_HO_SIKIXYUGAKU, RIYOU_GOUKEI";
  const QString row = "FIRSTDAY, AKA_KURO_F, M_URIAGE, UTIZEI, SOTOZEI, M_SEIKYU, M_RIEKI";
  EXPECT_EQ(
      stored(sums + ", HOKENTAISYOU_GAKU", "DEN_MAIN", sale), "91505/9150/100655/31905/85140/15515/94600");
  EXPECT_EQ(stored(row, "RENTARU_URIAGE", sale), "2026/06/30/1/91505/4000/5150/100655/31905");
  EXPECT_EQ(stored("KEA_NAME", "RENTARU_URIAGE", sale), stored("KEAMANENAME", "DEN_MAIN", sale));
  EXPECT_EQ(stored("M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", sale), "360 2600 3000");
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", sale), "用品販売集金");
  EXPECT_EQ(stored("NYU_ZAN", "SEIKYU_MATI", sale), "100655");

  closeJune();
  EXPECT_THROW(remove(sale), Refused) << "the closing day itself is closed";
  const Row read = voucherHeader(sale);
  const qint64 red = cancel(read);
  EXPECT_EQ(stored(row, "RENTARU_URIAGE", red), "2026/07/06/3/-91505/-4000/-5150/-100655/-31905");
  EXPECT_EQ(stored(sums, "DEN_KANRYOU", red), "-91505/-9150/-100655/-31905/-85140/-15515");
  EXPECT_EQ(stored("M_SURIXYOU, KENMEI_F, KANRIXYOU_F", "DEN_SUB", red), "-3/2/2 -2/2/2 -1/2/2");
  EXPECT_EQ(stored("DEN_NO", "SEIKYU_MATI", sale) + stored("DEN_NO", "SEIKYU_MATI", red), "");
  EXPECT_EQ(stored("DEN_NO", "HAXTUTIXYU_T", sale) + stored("YOTEI", "NIXTUPOU_YOTEI", sale), "");
  EXPECT_EQ(stored("M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", sale), "360 2600 3000")
      << "the supplier is still owed";
  for (const Row &again : {read, voucherHeader(sale), voucherHeader(red)})
    EXPECT_THROW(cancel(again), Refused);

  dmdata.dmDEN_NO = red;
  EXPECT_THROW(show<TFUKUSI_YOUGU_RIXYOUSYU_IN>(nullptr), Refused) << "nobody receives less than nothing";

  remove(red);
  EXPECT_EQ(stored("DEN_NO", "RENTARU_URIAGE", red), "");
  EXPECT_EQ(stored("MITUMORI_F", "SEIKYU_MATI", sale), "12") << "it counts again, so it is owed again";
  for (const char *table : {"HAXTUTIXYU_T", "HAISOU_YOTEI"})
    EXPECT_EQ(stored("SUB_NO", table, sale), stored("NO_ID", "DEN_SUB", sale)) << table;
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", sale), "用品販売集金");
  EXPECT_NO_THROW(cancel(voucherHeader(sale)));
}

TEST(Sale, thatIsToBePaidBackSendsOutNeitherACollectorNorAnInvoice) {
  Clock::set(endOfJune);
  const qint64 sale = ordered();
  Completion v(sale);
  v.add(1, -200000, 0, TaxClass::None, Cover::Uninsured);
  v.save();
  EXPECT_EQ(stored("NYU_ZAN", "DEN_MAIN", sale), "-99345");
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", sale) + stored("DEN_NO", "SEIKYU_MATI", sale), "");
}

TEST(Sale, isCompletedOnceAndNotInAMonthThatClosedMeanwhile) {
  Clock::set(endOfJune);
  const qint64 sale = ordered();
  Completion first(sale), second(sale), late(ordered());
  first.save();
  EXPECT_THROW(second.save(), Refused);
  closeJune();
  EXPECT_THROW(late.save(), Refused);
  late.header.set("KANRIXYOU_DAY", Clock::today());
  late.save();
  EXPECT_EQ(stored("M_URIAGE", "RENTARU_URIAGE", sale), "91505");
  EXPECT_EQ(stored("FIRSTDAY", "RENTARU_URIAGE", late.header.integer("DEN_NO")), "2026/07/06");
}

TEST(Sale, completedAfterItsMonthIsBoughtInTheMonthInWhichItCame) {
  Clock::set(testDay);
  const qint64 sale = ordered();
  Clock::set({2026, 7, 2});
  Completion(sale).save();
  EXPECT_EQ(stored("distinct NEN, TUKI", "KAIGAKE_URIAGE_MASTER", sale), "2026/6");
}

TEST(Sale, leavesWhatHasNotComeToBeBookedWhenItComes) {
  const qint64 sale = completed();
  const QString booked = "M_SEIKYU", owed = "NYU_ZAN", bought = "M_ZEIGAKU";
  const qint64 missing =
      connection->integer("select max(NO_ID) from DEN_SUB where DEN_NO = :NO", {{"NO", sale}});
  committed([&](Transaction &t) {
    planTrips(t, sale);
    takeItemsBack(t, {missing});
  });
  const qint64 rest = connection->integer("select DEN_NO from DEN_SUB where NO_ID = :ID", {{"ID", missing}});
  EXPECT_EQ(
      stored(booked, "RENTARU_URIAGE", sale) + "; " + stored(booked, "RENTARU_URIAGE", rest), "94600; ");
  EXPECT_EQ(stored(owed, "SEIKYU_MATI", sale), "94600");
  EXPECT_EQ(stored("GM_HO_SIKIXYUGAKU", "DEN_MAIN", sale), "85140");
  Completion(rest).save();
  EXPECT_EQ(
      stored(booked, "RENTARU_URIAGE", sale) + "; " + stored(booked, "RENTARU_URIAGE", rest), "94600; 6055");
  EXPECT_EQ(
      stored(bought, "KAIGAKE_URIAGE_MASTER", sale) + "; " + stored(bought, "KAIGAKE_URIAGE_MASTER", rest),
      "2600 3000; 360");
}

TEST(Sale, calledOffBeforeItComesIsOwedOnlyWhereItHasComeOrWasInspected) {
  Clock::set(endOfJune.addDays(-1));
  const qint64 sale = ordered();
  committed([=](Transaction &t) {
    planTrips(t, sale);
    moveTrips(t, sale,
        {connection->integer("select min(NO_ID) from DEN_SUB where DEN_NO = :NO", {{"NO", sale}})},
        Clock::today());
  });
  Completion papers(sale);
  papers.header.set("KANRIXYOU_DAY", Clock::today());
  committed([&](Transaction &t) { completeSale(t, papers); }, {"予定日に届ける"});
  change(
      "update KAIGAKE_URIAGE_MASTER set KAKUNIN_F = 2, KENSYU_DAY = '2026-06-29'"
      " where DEN_NO = :NO and M_ZEIGAKU = 360",
      sale);
  QString told;
  const QScopedValueRollback<decltype(listener)> hear(
      listener, [&](const QString &notice) { told += notice; });
  remove(sale, {"取り消した"});
  EXPECT_EQ(stored("M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", sale), "360 2600");
  const QString inspected = stored("NO_ID", "KAIGAKE_URIAGE_MASTER", sale).section(' ', 1);
  EXPECT_TRUE(told.count("検収NO") == 1 && told.contains("検収NO " + inspected)) << qPrintable(told);
}

// Completed a day ahead for its papers, with a wrong price
TEST(Sale, calledOffBeforeItComesIsOwedOnceItIsEnteredAnew) {
  Clock::set(endOfJune.addDays(-1));
  const qint64 sale = ordered();
  committed([=](Transaction &t) { planTrips(t, sale); });
  Completion papers(sale);
  papers.header.set("KANRIXYOU_DAY", Clock::today());
  committed([&](Transaction &t) { completeSale(t, papers); }, {"予定日に届ける"});
  remove(sale);
  const qint64 anew = ordered();
  change("update DEN_SUB set H_F = 2 where DEN_NO = :NO", anew);
  Completion it(anew);
  it.header.set("KANRIXYOU_DAY", Clock::today());
  it.save();
  EXPECT_EQ(stored("M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", anew), "360 2600 3000");
}

TEST(Sale, enteredAnewIsStillBoughtOnTheDayThatWasTyped) {
  const qint64 sale = completed();
  change(
      "update KAIGAKE_URIAGE_MASTER set FIRST_DAY = '2026-07-02', KENSYU_SYAIN_CODE = 1"
      " where DEN_NO = :NO and M_ZEIGAKU = 360",
      sale);
  remove(sale);
  const qint64 anew = ordered();
  change("update DEN_SUB set H_F = 2 where DEN_NO = :NO", anew);  // all has come
  Completion(anew).save();
  EXPECT_EQ(stored("FIRST_DAY, M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", anew),
      "2026/07/01/2600 2026/07/01/3000 2026/07/02/360");
}

TEST(Sale, isDeletedUnlessPaidAndSparesARentalWithItsNumber) {
  const qint64 sale = completed();
  change("insert into RENTARU_URIAGE (NO_ID, DEN_NO, KENMEI_F) values (1, :NO, 1)", sale);
  const Row read = voucherHeader(sale);
  change("update DEN_MAIN set NYUKIN_GOUKEI = 1 where DEN_NO = :NO", sale);
  EXPECT_THROW(committed([&](Transaction &t) { deleteSold(t, read); }), Refused);
  change("update DEN_MAIN set NYUKIN_GOUKEI = 0 where DEN_NO = :NO", sale);

  operate({type("伝票番号", display(sale)), press("伝票取り消し"), press("終了"),
      reads("中止確認が、されていません"), press("OK"), press("削除確認"), reads("仕入先に確認"), press("OK"),
      press("終了"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("MITUMORI_F, KANRIXYOU_F, NYUKIN_F", "DEN_MAIN", sale), "5/5/");
  EXPECT_EQ(stored("KENMEI_F", "RENTARU_URIAGE", sale), "1");
  EXPECT_EQ(stored("M_ZEIGAKU", "KAIGAKE_URIAGE_MASTER", sale), "360 2600 3000")
      << "a ledger may have closed them";
}

TEST(Sale, deletedLeavesItsPurchasesOutOfThoseBeforeIt) {
  Clock::set(endOfJune);
  const qint64 fromStock = ordered();
  change("update DEN_SUB set H_F = 2 where DEN_NO = :NO", fromStock);
  Completion(fromStock).save();
  const qint64 sale = completed();
  remove(sale);
  const QString purchases = "select distinct DEN_NO from KAIGAKE_URIAGE_MASTER where DEN_NO >= %1";
  EXPECT_EQ(listed(purchases.arg(fromStock)), QString::number(sale));
}

TEST(Sale, deliveredEarlyIsNotDeliveredOnceMore) {
  const qint64 sale = connection->integer(
      "select min(DEN_NO) from NIXTUPOU_YOTEI where YOTEI = '用品販売納品'"
      " and DEN_NO in (select DEN_NO from DEN_MIKANRYOU)");
  ASSERT_GT(voucherHeader(sale).day("NOUHIN_DAY"), testDay);
  Completion early(sale);
  put(early.header, 0, {{"NOUHIN_DAY", testDay.addDays(1)}, {"KANRIXYOU_DAY", testDay.addDays(1)}});
  early.save();
  EXPECT_EQ(listed("select distinct V.YOTEI_DAY, Y.YOTEI_DAY from NIXTUPOU_YOTEI V join HAISOU_YOTEI Y"
                   " using (DEN_NO) where V.YOTEI = '用品販売納品' and DEN_NO = " +
                   display(sale)),
      "2026/06/16,2026/06/16");
  remove(sale);
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", sale), "") << "it is cancelled on the day before";
}

TEST(Sale, deliveredEarlyIsBookedOnTheDayThatIsTypedWhereItIsCompleted) {
  const qint64 sale = dmdata.dmDEN_NO = ordered(testDay.addDays(6));
  operate(
      {type("配送日", "20260615"), pickIn("入金状況", "通常指定どうり"), press("納品完了"), press("終了")});
  EXPECT_TRUE(show<Tyohin_KANRIXYOU_FRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("FIRSTDAY", "RENTARU_URIAGE", sale), "2026/06/15");
}

TEST(Sale, deliveredAsPlannedIsNotDeliveredOnTheDayToWhichItsVisitWasMoved) {
  const qint64 sale = connection->integer(
      "select min(DEN_NO) from NIXTUPOU_YOTEI where YOTEI = '用品販売納品'"
      " and DEN_NO in (select DEN_NO from DEN_MIKANRYOU)");
  const QDate planned = voucherHeader(sale).day("NOUHIN_DAY");
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = YOTEI_DAY + 9 where DEN_NO = :NO", {{"NO", sale}});
  Clock::set(planned);
  Completion onTheDay(sale);
  onTheDay.header.set("KANRIXYOU_DAY", planned);
  const auto deliveries = [=] {
    return connection->integer(
        "select count(*) from NIXTUPOU_YOTEI Y where YOTEI = '用品販売納品' and DEN_NO = :SALE and " +
            isStillNeeded,
        neededCodes + Parameters{{"SALE", sale}});
  };
  EXPECT_EQ(deliveries(), 1);
  onTheDay.save();
  EXPECT_EQ(deliveries(), 0);
}

TEST(Sale, deletedBeforeItsDeliveryIsNeitherDeliveredNorCompleted) {
  const qint64 sale = dmdata.dmDEN_NO =
      connection->integer("select min(DEN_NO) from NIXTUPOU_YOTEI where YOTEI = '用品販売納品'");
  remove(sale);
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", sale), "");
  EXPECT_THROW(show<Tyohin_KANRIXYOU_FRM>(nullptr), Refused);
}

TEST(Sale, deletedIsStillListedButNotCounted) {
  remove(completed());
  completed();
  dmdata.dmKENMEI_F = Business::Sale;
  dmdata.dmSENTAKU_DAY1 = dmdata.dmSENTAKU_DAY2 = endOfJune;
  operate({reads("2件　売上合計 91,505　請求合計 100,655"), press("閉じる")});
  show<TYOUHINJIXYUKAIITIRANFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Sale, deletedWhileTheInvoiceListIsOpenGetsNoInvoice) {
  const qint64 sale = completed();
  operate({check([sale] { remove(sale); }), press("請求書印刷"), reads("ご請求額"), press("閉じる"),
      press("発行済みにする"), reads("請求書発行（用品・住宅改修）"), press("閉じる")});
  show<Tyouhin_nouhin_itiranFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("NOUHIN_INF", "DEN_MAIN", sale), "1");
}

TEST(Sale, ofAClosedMonthGoesToTheRedVoucherThoughNoNoteWasPrinted) {
  const qint64 sale = completed();
  closeJune();
  operate({type("伝票番号", display(sale)), press("伝票取り消し"), press("取消確認"), press("OK"),
      press("印刷・終了"), press("見積印刷"), reads("見積番号"), press("閉じる"), press("閉じる"),
      press("伝票取り消し"), reads("すでに取り消し"), press("OK"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  EXPECT_TRUE(allDone());
  const Row red = connection->row("select * from DEN_MAIN where MOTO_DEN_NO = :NO", {{"NO", sale}});
  EXPECT_EQ(red.integer("GM_SEIKYUGAKU"), -100655);

  operate({tab("請求書発行"), type("伝票番号", display(red["DEN_NO"])), press("伝番検索①"),
      reads("赤伝票です"), press("OK"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Sale, goesFromItsEstimateToItsInvoice) {
  dmdata.signIn("手塚 誠一", 1, {});
  const QString today = testDay.toString("yyyyMMdd");
  operate({press("新規伝票作成"), press("利用一覧"), key(Qt::Key_Return), press("利用請求同一"),
      pickIn("保険適用", "有"), press("商品追加"), reads("支給限度額を入力"), press("OK"),
      type("支給限度額基準", "100000"), press("商品追加"), choose("入浴補助用具"), choose("YB-35"),
      type("数量", "-1"), press("閉じる"), reads("数量を入力"), press("OK"), type("数量", "2"),
      press("閉じる"), reads("39,600"), press("印刷・終了"), press("見積印刷"), reads("4,400 円"),
      press("閉じる"), press("納品書発行"), reads("納品完了処理が"), press("OK"), press("閉じる"),
      press("閉じる")});
  show<Thanmainfrm>(nullptr);
  ASSERT_TRUE(allDone());
  const qint64 sale = connection->integer("select max(DEN_NO) from DEN_MAIN");

  const QString number = display(sale);
  operate({type("変更する伝票", number), press("伝票変更"), type("配送日", today),
      pickIn("集金･振込", "振込"), pickIn("請求書発行", "有"), pickIn("支払方法", "納品後即現金"),
      press("発注・印刷"), choose("YB-35"), press("発注"), type("仕入先担当名", "担当"),
      type("入荷予定日", today), press("終了"), press("発注印刷・終了"), closeWindow(), press("印刷しない"),
      press("見積印刷"), reads("見積番号"), press("閉じる"), press("閉じる"),
      within("納品完了処理", type("伝票番号", number)), press("伝票呼出"),
      pickIn("入金状況", "通常指定どうり"), press("終了"), reads("納品完了ボタンが"), press("OK"),
      press("納品完了"), press("終了"), press("領収書印刷"), reads("44,000"), press("閉じる"),
      press("発行済みにする"), press("閉じる"), press("閉じる")});
  show<Thanmainfrm>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(stored("M_ZEIKOMI_SIIREGAKU", "KAIGAKE_URIAGE_MASTER", sale), "30360");

  committed([](Transaction &t) { t.run("update CAMPANY_INF set GINKOU_NAME = '松本信金'"); });
  operate({tab("請求書発行"), press("用品・住改請求書"), press("請求書印刷"), reads("44,000 円"),
      reads("松本信金\n"), key(Qt::Key_Escape), reads("印刷も保存も、されていません"), press("キャンセル"),
      closeWindow(), check([sale] { EXPECT_EQ(stored("NOUHIN_INF", "DEN_MAIN", sale), "1"); }),
      press("用品・住改請求書"), press("請求書印刷"), press("PDFで保存"), keys(scratch("請求書")),
      key(Qt::Key_Return), press("閉じる"), reads("請求書発行（用品・住宅改修）"), press("閉じる"),
      press("用品・住改請求書"), reads("すべて発行済み"), press("OK"), type("伝票番号", number),
      press("伝番検索①"), reads("請求書発行済"), press("請求書再印刷②"), reads("請求残額"), press("閉じる"),
      press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  EXPECT_TRUE(allDone());

  change("update DEN_MAIN set NYUKIN_F = 2 where DEN_NO = :NO", sale);
  committed([&](Transaction &t) { markDelivered(t, sale); });
  EXPECT_EQ(stored("NYUKIN_F, NOUHIN_INF", "DEN_MAIN", sale), "2/2")
      << "a delivery note makes nothing due again";
}

TEST(Sale, aRefusedDayIsToldWithoutTheNextListOpeningOverIt) {
  const auto noList = check([] { EXPECT_EQ(QApplication::activePopupWidget(), nullptr); });
  operate({type("配送日", ""), keys("20260101"), key(Qt::Key_Return), reads("5日前以前"), noList, press("OK"),
      closeWindow(), press("OK")});
  EXPECT_FALSE(show<Tyohin_sinki_frm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Sale, saidToBePaidWaitsForItsPaymentOnly) {
  Clock::set(endOfJune);
  const qint64 sale = ordered();
  Completion v(sale);
  v.header.set("SIHARAI_JIXYOUKYOU", paidThere);
  QString told;
  Transaction t;
  t.tell = [&](const QString &what) { told += what; };
  completeSale(t, v);
  t.commit();
  EXPECT_TRUE(told.contains("「用品・住改入金処理」で、伝票番号 " + display(sale) + "の100,655円"));
  const auto visits = [=] { return stored("YOTEI_DAY", "NIXTUPOU_YOTEI", sale); };
  const auto invoices = [=] {
    return listed("select DEN_NO from " + invoicesDue + " and DEN_NO = " + display(sale));
  };
  EXPECT_EQ(visits() + invoices(), "");
  committed([=](Transaction &t) { collectAgain(t, sale); });  // the payment was another's
  EXPECT_EQ(visits() + invoices(), "2026/07/01" + display(sale));
}

TEST(Sale, paidOnDeliveryIsCollectedOnTheDayItIsCompleted) {
  const qint64 sale = ordered();
  change("update DEN_MAIN set NYUKIN = '納品後即現金', SYUKIN_DAY = KANRIXYOU_DAY where DEN_NO = :NO", sale);
  Clock::set(testDay.addDays(8));
  dmdata.dmDEN_NO = sale;
  Sale late(completionRules);
  openToComplete(late);
  EXPECT_EQ(late.header.day("SYUKIN_DAY"), testDay.addDays(8));
}

TEST(Sale, paidInInstalmentsIsCollectedOnEachAgreedDayThatIsNotOverWhenItIsCompleted) {
  for (const auto &[today, visits] :
      {std::pair(endOfJune, "2026/07/10 2026/08/10"), {endOfJune.addDays(15), "2026/07/15 2026/08/10"}}) {
    Clock::set(endOfJune);
    Completion sale(ordered());
    sale.header.set("SYUKIN_DAY", QDate(2026, 7, 10));
    sale.header.set("SYUKIN_DAY2", QDate(2026, 8, 10));
    Clock::set(today);
    sale.save();
    EXPECT_EQ(stored("YOTEI_DAY", "NIXTUPOU_YOTEI", sale.header.integer("DEN_NO")), visits);
  }
  const struct {
    QDate today;
    Yen paid;
    const char *receipt;
  } cases[]{
      {{2026, 7, 15}, 0, "50,327"},
      {{2026, 7, 15}, 50000, "327"},
      {{2026, 7, 15}, 50327, "50,328"},
      {{2026, 8, 9}, 0, "100,655"},
      {{2026, 8, 10}, 50000, "50,655"},
      {{2026, 9, 1}, 50000, "50,655"},
  };
  for (const auto &[today, paid, receipt] : cases) {
    Clock::set(today);
    run("update DEN_MAIN set NYUKIN_GOUKEI = :PAID where DEN_NO = :NO",
        {{"PAID", paid}, {"NO", dmdata.dmDEN_NO}});
    operate({reads(QString("金　%1　円正に領収").arg(receipt)), press("閉じる")});
    show<TFUKUSI_YOUGU_RIXYOUSYU_IN>(nullptr);
    EXPECT_TRUE(allDone()) << "whoever collects a part of 100,655 yen on " << today.toString().toStdString();
  }
}

TEST(Sale, paidInInstalmentsIsCollectedOnlyOnDaysOnWhichSomethingIsDue) {
  Clock::set(endOfJune);
  Completion sale(ordered());
  for (int i = 0; const char *day : {"SYUKIN_DAY", "SYUKIN_DAY2", "SYUKIN_DAY3"})
    sale.header.set(day, QDate(2026, 7 + i++, 10));
  sale.save();
  const Parameters number{{"NO", sale.header["DEN_NO"]}};
  const Yen billed = connection->integer("select NYU_ZAN from DEN_MAIN where DEN_NO = :NO", number);
  for (const auto &[paid, days] : {std::pair(0, "7 8 9"), {1, "7 8 9"}, {billed / 3, "8 9"},
           {billed * 2 / 3 - 1, "8 9"}, {billed * 2 / 3, "9"}, {billed, ""}}) {
    run("update DEN_MAIN set NYUKIN_GOUKEI = :PAID, NYU_ZAN = :LEFT where DEN_NO = :NO",
        number + Parameters{{"PAID", paid}, {"LEFT", billed - paid}});
    const Row needed = connection->row(
        "select coalesce(list(extract(month from YOTEI_DAY), ' '), '') MONTHS from ("
        "select YOTEI_DAY from NIXTUPOU_YOTEI Y where DEN_NO = :NO and " +
            isStillNeeded + " order by 1)",
        number + neededCodes);
    EXPECT_EQ(needed.text("MONTHS"), days) << paid;
  }
}

TEST(Sale, sharesItsLimitWithWhatComesInALaterMonth) {
  const struct {
    Yen limit;
    QString first, later;  // limit, benefit and the customer's share
  } cases[]{
      {60000, "60000/39600/10455", "16000/14400/36200"},
      {44000, "44000/39600/10455", "0/0/50600"},
  };
  for (const auto &c : cases) {
    Clock::set(endOfJune);
    const qint64 sale = ordered();
    run("update DEN_MAIN set GM_SIKIXYU_GEND = :LIMIT where DEN_NO = :SALE",
        {{"LIMIT", c.limit}, {"SALE", sale}});
    change(
        "update DEN_SUB set NOUHIN_DAY = iif(M_TANKA = 46000, date '2026-07-02', date '2026-06-30')"
        " where DEN_NO = :NO",
        sale);
    Completion v(sale);
    takeWhatHasCome(v);
    EXPECT_EQ(v.header.integer("RIYOU_GOUKEI"), 10455);
    v.save();
    const QString benefit = "GM_SIKIXYU_GEND, GM_HO_SIKIXYUGAKU, RIYOU_GOUKEI";
    EXPECT_EQ(stored(benefit, "DEN_MAIN", sale), c.first);
    EXPECT_EQ(stored(benefit, "DEN_MAIN", connection->integer("select max(DEN_NO) from DEN_MAIN")), c.later);
  }
}

TEST(Sale, anEstimatePromisesNoBenefitThatIsNotPaid) {
  Sale v(unorderedSaleRules);
  dmdata.dmDEN_NO = ordered();
  reopenSelling(v);
  EXPECT_NO_THROW(refuseAny(estimateChecks(v)));
  for (const auto &[cover, limit] :
      {std::pair(Cover::Insured, 100001), {Cover::Insured, 0}, {Cover::Uninsured, 1}}) {
    v.header.set("HOKEN_F", cover);
    v.header.set("GM_SIKIXYU_GEND", limit);
    EXPECT_THROW(refuseAny(estimateChecks(v)), Refused) << limit;
  }
}

TEST(Sale, isBilledToWhoeverItWasWhenEnterGoesThroughItsBoxes) {
  dmdata.dmDEN_NO = ordered();
  change("update DEN_MAIN set SNAME = '長男' where DEN_NO = :NO", dmdata.dmDEN_NO);
  operate({enterTo("支払先"), key(Qt::Key_Return), enterTo("特記事項"), reads("長男"), closeWindow()});
  show<Tyohin_henkou_frm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Sale, bringsANewUserToWhoeverLooksAfterHim) {
  Sale v(newSaleRules);
  startSelling(v, Business::Sale);
  for (const auto &[column, value] : Parameters{{"NAME", "新田 ハル"}, {"MADO_SYAIN", "百瀬 大輔"},
           {"MADO_SYAINCODE", 3}, {"FURIGANA", "ニツタ"}, {"ADDRESS", "松本市1"}, {"RANKU", "顧客"},
           {"SNAME", "新田 ハル"}, {"SYUBIN", "1"}, {"SADDRESS", "松本市1"}, {"HOKEN_F", Cover::Uninsured}})
    v.header.set(column, value);
  v.add(1, 1000, 500, TaxClass::None, Cover::Uninsured);
  committed([&](Transaction &t) { writeVoucher(t, v, saleWriting, Stage::Made); });
  EXPECT_EQ(told("select SYAIN, SYAINCODE from HON_MASTER where NAME = '新田 ハル'"), "百瀬 大輔 3");
}

TEST(Sale, isPlannedAsBeforeWhereItsDeliveryComesBackToItsDay) {
  dmdata.dmDEN_NO = ordered(Clock::today().addDays(1));
  for (const QString day : {"20260624", "20260702", "20260624"}) {
    operate({type("配送日", day), pickIn("支払方法", "掛売1回"), press("発注・印刷・終了")});
    EXPECT_TRUE(show<Tyohin_henkouZUM_frm>(nullptr) && allDone());
    EXPECT_EQ(stored("KANRIXYOU_DAY", "DEN_MAIN", dmdata.dmDEN_NO).remove('/'), day);
  }
}

TEST(Sale, aDiscountAsksWhichTotalItLowers) {
  dmdata.dmDEN_NO = ordered();
  operate({press("商品追加"), choose("値引"), choose("値引"), type("単価", "-1000"), type("原価", "-1"),
      reads("原価が"), press("OK"), type("原価", "0"), press("閉じる"), reads("保険対象を選択"), press("OK"),
      tick("保険対象"), press("閉じる"), reads("税区分を入力"), press("OK"), openPicker("税区分"),
      choose("内税"), press("閉じる"), reads("93,600"), closeWindow(), press("OK")});
  show<Tyohin_henkou_frm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Sale, aDiscountIsTaxedAsItsGoods) {
  const qint64 toilet = dmdata.dmDEN_NO = ordered();
  change("delete from DEN_SUB where DEN_NO = :NO and SYOHIN_CODE > 301", toilet);
  change(
      "update DEN_SUB set M_SURIXYOU = 1, M_TANKA = 62000, M_KINGAKU = 62000, M_SEIKYU = 62000, M_ZEIGAKU = "
      "0,"
      " ZEI_F = 3, ZEIKUBUN = '非課税', ZEIRITU = 0 where DEN_NO = :NO",
      toilet);
  operate({press("商品追加"), choose("値引"), choose("値引"), type("単価", "-5000"), type("原価", "0"),
      tick("保険対象"), press("閉じる"), reads("57,000"), closeWindow(), press("OK")});
  show<Tyohin_henkou_frm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Sale, isAskedAboutWhenItAppliesForNothing) {
  dmdata.dmDEN_NO = ordered();
  change("update DEN_MAIN set MITUMORI_F = 11 where DEN_NO = :NO", dmdata.dmDEN_NO);
  change("update DEN_SUB set HOKEN_TAI_F = 2 where DEN_NO = :NO", dmdata.dmDEN_NO);
  operate({press("印刷・終了"), reads("保険支給額は、0円になります"), press("キャンセル"),
      press("印刷・終了"), press("OK")});
  EXPECT_TRUE(show<Tyohin_henkou_frm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Sale, isCopiedWithItsBenefitReckonedAfresh) {
  const qint64 source = completed();
  Sale v(copiedSaleRules);
  startSelling(v, Business::Sale);
  copyLines(v, source);
  EXPECT_EQ(v.header.integer("RIYOU_GOUKEI"), 100655);
  v.header.set("GM_SIKIXYU_GEND", 50000);
  EXPECT_EQ(v.header.integer("GM_HO_SIKIXYUGAKU"), 45000);
  EXPECT_FALSE(v.lines[0].has("KANRIXYOU_F") || v.lines[0].has("H_F"));
}

TEST(Sale, isCopiedAtItsAgreedPriceFromTodaysSupplier) {
  const qint64 source = completed();
  change(
      "update DEN_SUB set SIIRESAKI_CODE = 399, SIIRESAKI_NAME = '前の仕入先'"
      " where DEN_NO = :NO and SYOHIN_CODE = 301",
      source);
  const Row now = connection->row("select SIIRESAKICODE, SIIRE, M_GENKA2 from SYOHIN_T where SYOCODE = 301");
  Sale v(copiedSaleRules);
  v.ticks = [&](const QString &, const QStringList &offered) {
    QList<int> his;
    for (int i = 0; i < offered.size(); ++i)
      if (offered[i].contains("前の仕入先→" + now.text("SIIRE"))) his << i;
    return his;
  };
  startSelling(v, Business::Sale);
  copyLines(v, source);
  const Row line = v.lines[v.lines.find("SYOHIN_CODE", 301)];
  EXPECT_EQ(line["SIIRESAKI_CODE"], now["SIIRESAKICODE"]);
  EXPECT_EQ(line["M_GENKA"], now["M_GENKA2"]);
  EXPECT_EQ(line.integer("M_TANKA"), 22000);
}

TEST(Sale, copiedForAUserFoundByReadingGoesToHisStaffMember) {
  dmdata.dmDEN_NO = ordered();
  operate({reads("商品マスターとで、価格や仕入先が違います"), press("決定"), type("振り仮名", "オリイ"),
      key(Qt::Key_Return), choose("折井 トミ"), type("配送日", "20260618"), pickIn("配送時間", "AM"),
      press("印刷・終了"), reads("保険適用を選択"), press("OK"), pickIn("保険適用", "有"),
      type("支給限度額基準", "100000"), press("印刷・終了")});
  EXPECT_TRUE(show<Tyohin_COPY_FRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("SYAIN, HAXTUTYU_SYAIN", "DEN_MAIN", dmdata.dmDEN_NO), "小口 真理/手塚 誠一");
}

TEST(Sale, renamesItsUserOnlyWhenAsked) {
  dmdata.dmDEN_NO = ordered();
  const QString name = "select NAME from HON_MASTER where FURIGANA starting with 'オリイ'";
  operate({press("決定"), type("振り仮名", "オリイ"), key(Qt::Key_Return), choose("折井 トミ"),
      type("配送日", "20260618"), pickIn("配送時間", "AM"), pickIn("保険適用", "有"),
      type("支給限度額基準", "100000"), type("利用者名", "別の 人"), press("印刷・終了"),
      reads("「折井 トミ」を「別の 人」に"), key(Qt::Key_Return),
      check([&] { EXPECT_EQ(listed(name), "折井 トミ"); }), type("利用者名", "折井 とみ"),
      press("印刷・終了"), press("OK")});
  EXPECT_TRUE(show<Tyohin_COPY_FRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed(name), "折井 とみ");
}

TEST(Sale, isChangedInTheShortFormOnlyBeforeItsOrder) {
  dmdata.dmDEN_NO = ordered();
  EXPECT_THROW(show<Tyohinhenkoufrm1>(nullptr), Refused);

  const qint64 sale = dmdata.dmDEN_NO;
  change("update HON_MASTER set TATEMONO = '母屋' where HON_CODE = 1001");
  change("update DEN_MAIN set STATEMONO = '母屋' where DEN_NO = :NO", sale);
  const auto staff = [] { return told("select SYAINCODE from HON_MASTER where HON_CODE = 1001"); };
  const QString before = staff();
  change(
      "update DEN_MAIN set SYAINCODE = SYAINCODE + 1, MITUMORI_F = 11, SYHARAIHOUHOU = '掛売1回', NYUKIN = "
      "'振込', NOUHINHAXTUKOU = 1,"
      " NOUHIN_HOUHOU = '配送', NOUHIN_DAY = :TODAY, NOHIN_TIME = 'AM' where DEN_NO = :NO",
      sale);
  operate({press("行追加"), choose("入浴補助用具"), choose("YB-35"), reads("同じ商品が"), press("OK"),
      cell("1,835", "数量", "1"), press("行追加"), choose("値引"), choose("値引"),
      cell("値引", "単価", "1000"), pickIn("請求区分", "都度"), pickIn("支払方法", "掛売1回"),
      press("受注確定"), reads("単価をマイナス"), press("OK"), cell("値引", "単価", "-1000"),
      press("受注確定"), reads("税区分を入力"), press("OK"), cell("値引", "税区分", "内税"),
      press("受注確定"), press("印刷・終了")});
  EXPECT_TRUE(show<Tyohinhenkoufrm1>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("GM_SEIKYUGAKU, BUNRUI", "MOTODEN_MAIN", sale), "95619/都度");
  EXPECT_EQ(stored("M_SUURIXYOU", "HAXTUTIXYU_T", sale), "1 1 2");
  EXPECT_EQ(staff(), before) << "whoever sells looks after nobody by that";
}

TEST(Sale, afterItsOrderALineIsReplacedWithItsOrderAndTheBenefitFollows) {
  const qint64 sale = dmdata.dmDEN_NO = ordered();
  committed([&](Transaction &t) {
    schedule(
        t, voucherHeader(sale), {testDay, ScheduleKind::Delivery, Activity::SaleDelivery, "用品販売納品"});
  });
  operate({type("配送日", "20260617"), type("配送日", "20260618"), pickIn("支払方法", "掛売1回"),
      mark("46,000"), press("商品削除"), press("OK"), press("商品追加"), cursorOn("保険対象"),
      tick("保険対象"), openPicker("商コード"), choose("入浴補助用具"), choose("YB-22"), press("閉じる"),
      press("発注・印刷・終了"), reads("取り消しを連絡"), press("OK")});
  EXPECT_TRUE(show<Tyohin_henkouZUM_frm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("SYOU_CODE, H_F", "HAXTUTIXYU_T", sale), "301/1 303/1 305/0");
  EXPECT_EQ(stored("MITUMORI_F, GM_HO_SIKIXYUGAKU", "DEN_MAIN", sale), "12/52470");
  EXPECT_EQ(stored("KANRIXYOU_DAY", "DEN_MAIN", sale) + stored("YOTEI_DAY", "NIXTUPOU_YOTEI", sale),
      "2026/06/182026/06/18")
      << "whether the order entry is finished or left";
}
