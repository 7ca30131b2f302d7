#include <gtest/gtest.h>

#include <future>

#include "app/dm_data.h"
#include "app/working_dates.h"
#include "claims/monthly/runs.h"
#include "platform/print/preview.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/orders/stand_alone_order.h"
#include "purchasing/payables/ledger.h"
#include "purchasing/payables/payment.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/purchase.h"

namespace {
constexpr qint64 supplier = 301;
const Month may(2026, 5);
QDate inMay(int day) { return {2026, 5, day}; }

// What it is refused with; nothing when it was committed.
QString tried(const std::function<void(Transaction &)> &work) {
  try {
    committed([&](Transaction &t) { work(t); });
    return {};
  } catch (const Refused &e) { return e.what(); }
}
void commit(const std::function<void(Transaction &)> &work) { EXPECT_EQ(tried(work), ""); }
QString values(const QString &sql) {
  QStringList all;
  for (const Row &r : connection->rows(sql))
    for (const Value &v : r.values) all << (v.index() ? display(v) : "-");
  return all.join(' ');
}

// One supplier, who closes on the 20th, was closed on 20
// April and is owed 30,000 in both ledgers. May is not built.
class PayablesOfMay : public testing::Test {
protected:
  void SetUp() override {
    for (const QString table : {"KAIGAKE_URIAGE_MASTER", "KAIGAKE_SIIRE_MASTER", "KAIGAKE_SIME_MASTER",
             "SIHARAI_MASTER", "MAIL_MASTER"})
      run("delete from " + table);
    run("update SIIRE_T set SIME_DAY = iif(SIIRESAKICODE = 301, 20, null), SAISIN_SIME_DAY = '2026-04-20'");
    run("update KAIGAKE_DAY set HON_SIME_NEN = 2026, HON_SIME_TUKI = 5");
    run("update SERVICEDAY set M_DAY = '2026-05-31'");
    for (const QString table : {"KAIGAKE_SIIRE_MASTER", "KAIGAKE_SIME_MASTER"})
      run("insert into " + table + " (FIRST_DAY, SIIRE_CODE, ZAN_GAKU) values ('2026-04-01', 301, 30000)");
    dmdata.signIn("青柳 恵子", 5, {});
  }
  void TearDown() override { Clock::set(testDay); }

  static qint64 lastPurchase() { return connection->integer("select max(NO_ID) from KAIGAKE_URIAGE_MASTER"); }

  static qint64 delivered(QDate day, qint64 kind, Yen cost, Yen amount, qint64 tax, Value period = {}) {
    Record voucher("DEN_MAIN"), line("DEN_SUB");
    voucher.start();
    line.start();
    for (const auto &[column, v] : Parameters{{"DEN_NO", 900000 + day.day()}, {"KENMEI_F", kind},
             {"KANRIXYOU_DAY", day}, {"SYAINCODE", 3}, {"SYAIN", "百瀬 大輔"}, {"HON_CODE", 1001}})
      voucher.set(column, v);
    for (const auto &[column, v] :
        Parameters{{"SIIRESAKI_CODE", supplier}, {"SYOHIN_CODE", 7}, {"H_F", Ordering::Ordered},
            {"HINMEI", QString("品%1").arg(day.day())}, {"M_SURIXYOU", 1}, {"M_GENKA", cost},
            {"M_SIIREGAKU", amount}, {"ZEI_F", tax}, {"ZEIRITU", 0.1_dec}, {"RENTARU_KIKAN_F", period}})
      line.set(column, v);
    commit([&](Transaction &t) { expectPurchase(t, voucher.row(), line.row()); });
    return lastPurchase();
  }
  static qint64 sale(QDate day) { return delivered(day, Business::Sale, 10000, 10000, TaxClass::Added); }

  static qint64 orderedAlone(QDate day, QDate arrival = {}) {
    Clock::set(day);
    StandAloneOrder order;
    for (const auto &[column, v] : Parameters{{"KENMEI_F", Business::Sale}, {"SYOU_CODE", 8},
             {"M_GENKA", 335}, {"M_SUURIXYOU", 3}, {"ZEI_F", TaxClass::Added}, {"ZEIRITU", 0.1_dec},
             {"SYAIN", "青柳 恵子"}, {"H_NAME", "店舗"}, {"NYUKA_YO_DAY", arrival.isValid() ? arrival : day},
             {"SIIRE_CODE", supplier}, {"SIIRESAKI_NAME", "ヤマセミ"}})
      order.set(column, v);
    commit([&](Transaction &t) { order.place(t); });
    return lastPurchase();
  }

  static QString inspect(qint64 id, const Parameters &changes = {}) {
    Inspection p(purchaseRow(id));
    for (const auto &[column, v] : changes) p.set(column, v);
    p.confirm();
    return tried([&](Transaction &t) { saveInspections(t, {{p.result(), true}}); });
  }

  static QString pay(QDate day, Yen amount, Yen discount = 0) {
    return tried([&](Transaction &t) {
      SupplierPayment p;
      p.set("SIIRE_CODE", supplier);
      p.unchecked([&] { p.set("SIHARAI_DAY", day); });  // as if the day was closed after it was typed
      p.set("M_SIHARAI", amount);
      p.set("M_NEBIKI", discount);
      p.save(t);
    });
  }

  static void built(Month m) {
    run(QString("update SERVICEDAY set M_DAY = '%1'").arg((m + 1).last().toString(Qt::ISODate)));
  }
  static qint64 continuingRental() {
    const qint64 id = delivered(inMay(1), Business::Rental, 4000, 4000, TaxClass::None, Period::Full);
    run(QString("update KAIGAKE_URIAGE_MASTER set K_F = 2, KAKUNIN_F = 2 where NO_ID = %1").arg(id));
    return id;
  }

  // By the monthly claim itself, in a firm that was first started in May and has one rental running.
  static void buildMayWithOneRental() {
    for (const QString table : {"DEN_SUB", "HON_RENTARU_DAY", "SERVICE_MASTER", "SERVICE_TEIKYOU",
             "SEIKYU_DATA", "RENTARU_URIAGE", "RIYOU_SEIKYUWORK", "URIKAKE_MASTER", "URIKAKE_DATE"})
      run("delete from " + table);
    run("update SERVICEDAY set CHAN_F = null");
    commit([](Transaction &t) { setUpWorkingDates(t, inMay(10)); });
    run("insert into DEN_SUB (HON_CODE, KENMEI_F, KANRIXYOU_F, KANRIXYOU_DAY,"
        " RENTARU_KIKAN_F, HIYOU_F, ZEI_F, M_SURIXYOU, M_GENKA, M_SIIREGAKU, SIIRESAKI_CODE)"
        " values (1001, 1, 2, '2026-04-01', 1, 1, 3, 1, 4000, 4000, 301)");
    Clock::set({2026, 6, 8});
    commit([](Transaction &t) { confirmMonth(t, may); });
    EXPECT_EQ(close(may), "前月提供内容が、確定されていません");
    commit([](Transaction &t) { buildMonth(t, may); });
  }

  static QString close(Month m) {
    return tried([=](Transaction &t) {
      openSupplierClosings(t, m);
      closeSupplier(t, supplierClosing(t, m, supplier));
      closePayables(t, m);
    });
  }
  static QString ledgers(Month m) {
    const QString of = " where SIIRE_CODE = 301 and FIRST_DAY = '" + m.first().toString(Qt::ISODate) + "'";
    return values(
               "select ZEN_ZANGAKU, SIIRE_GOUKEI, SIHARAI_GOUKEI, ZAN_GAKU from KAIGAKE_SIIRE_MASTER" + of) +
           " | " +
           values("select ZEN_ZANGAKU, M_SIIRE, M_ZEIGAKU, M_NYUKIN, ZAN_GAKU from KAIGAKE_SIME_MASTER" + of);
  }
  static QString marks(qint64 id) {
    return values(
        QString("select SIIRE_HENKOU_F, MATIGAI_F, FUBI_F, M_SIIRESAGAKU from KAIGAKE_URIAGE_MASTER"
                " where NO_ID = %1")
            .arg(id));
  }
};
}  // namespace

TEST_F(PayablesOfMay, whatCameIsTaxedByItsOwnClassAndARentalWithoutChargeCostsNothing) {
  const qint64 chair = sale(inMay(12)),
               bed = delivered(inMay(13), Business::Rental, 4000, 0, TaxClass::None, Period::NoCharge);
  EXPECT_EQ(inspect(chair, {{"ZEI_F2", TaxClass::None}}), "");
  EXPECT_EQ(inspect(bed, {{"M_GENKA2", 5000}}), "");
  EXPECT_THROW(inspect(bed, {{"M_GENKA2", -2700}}), Refused);
  EXPECT_EQ(
      values(
          "select M_ZEINUKI_SIIRE2, M_ZEIGAKU2, M_ZEIKOMI_SIIRE2 from KAIGAKE_URIAGE_MASTER order by NO_ID"),
      "10000 0 10000 0 0 0");
}

TEST_F(PayablesOfMay, onlyGoodsThatWereOrderedAreExpected) {
  const std::tuple<Ordering::Code, LineKind::Code, int> cases[]{
      {Ordering::Ordered, LineKind::Goods, 1},
      {Ordering::Ordered, LineKind::Discount, 0},
      {Ordering::NotOrdered, LineKind::Goods, 0},
  };
  for (const auto &[H_F, NEBIKI_F, purchases] : cases) {
    run("delete from KAIGAKE_URIAGE_MASTER");
    Record voucher("DEN_MAIN"), line("DEN_SUB");
    voucher.start();
    line.start();
    line.set("H_F", H_F);
    line.set("NEBIKI_F", NEBIKI_F);
    commit([&](Transaction &t) { expectPurchase(t, voucher.row(), line.row()); });
    EXPECT_EQ(connection->integer("select count(*) from KAIGAKE_URIAGE_MASTER"), purchases)
        << H_F << NEBIKI_F;
  }
}

TEST_F(PayablesOfMay, aPaymentKnowsItsSupplierAndWhatHeIsOwed) {
  Clock::set(inMay(25));
  SupplierPayment p;
  p.set("SIIRE_CODE", supplier);
  p.set("M_SIHARAI", 30000);
  EXPECT_EQ(p.doubt(), "");
  p.set("M_SIHARAI", 30001);
  EXPECT_NE(p.doubt(), "");
  p.set("M_SIHARAI", 0);
  EXPECT_THROW(p.doubt(), Refused);
  p.set("SIIRE_NAME", "typed over");
  EXPECT_FALSE(p.has("SIIRE_CODE"));
}

TEST_F(PayablesOfMay, aPaymentThatIsEnteredTwiceIsAskedAbout) {
  Clock::set(inMay(25));
  const auto paying = [](Yen amount) {
    auto p = std::make_unique<SupplierPayment>();
    p->set("SIIRE_CODE", supplier);
    p->set("M_SIHARAI", amount);
    return p;
  };
  const auto first = paying(5000);
  commit([&](Transaction &t) { first->save(t); });
  EXPECT_EQ(first->doubt(), "");
  EXPECT_NE(paying(5000)->doubt(), "");
  EXPECT_EQ(paying(4000)->doubt(), "");
}

TEST_F(PayablesOfMay, everyPurchaseIsOwedOnceInBothLedgersThoughTheClosingIsLate) {
  const qint64 sold = sale(inMay(12));
  EXPECT_EQ(inspect(sold, {{"M_GENKA2", 10500}}), "");
  EXPECT_EQ(marks(sold), "2 - 2 -500");
  EXPECT_EQ(values("select KENMEI_F, TAISXYOU_SYAIN_CODE, NAIYOU from MAIL_MASTER"),
      "36 3 仕入れ値変更(商コード7)品名品12仕入額10000円から10500円に変更");
  EXPECT_EQ(pay(inMay(15), 29560, 440), "");
  EXPECT_EQ(inspect(delivered(inMay(18), Business::Rental, 3000, 1500, TaxClass::None, Period::Half),
                {{"M_GENKA2", 3000}}),
      "");
  EXPECT_EQ(inspect(orderedAlone(inMay(25))), "");

  EXPECT_EQ(close(may), "提供内容が、確定されていません");
  buildMayWithOneRental();

  Clock::set({2026, 7, 10});
  EXPECT_EQ(close(may), "");
  EXPECT_EQ(ledgers(may), "30000 17050 30000 17050 | 30000 17005 1150 30000 18155");
  EXPECT_EQ(close(may), "閉め日処理は、完了ずみです");
  for (const QDate day : {inMay(20), inMay(31), QDate()})
    EXPECT_EQ(pay(day, 1), "入金日が、閉め日以前です。");

  // A late purchase gets into June, once it is dated there.
  const qint64 late = sale(inMay(28));
  EXPECT_TRUE(inspect(late).startsWith(closedAlready));
  built(may + 1);
  EXPECT_TRUE(close(may + 1).startsWith("入庫検収待ち商品が"));
  EXPECT_EQ(inspect(late, {{"FIRST_DAY", QDate(2026, 6, 1)}}), "");
  EXPECT_EQ(close(may + 1), "");
  EXPECT_EQ(ledgers(may + 1), "17050 12105 0 29155 | 18155 10000 1000 0 29155");
}

TEST_F(PayablesOfMay, whatIsClosedStaysAndAClosingTakesOnlyWhatWasConfirmed) {
  const qint64 sold = sale(inMay(12));
  inspect(sold);
  pay(inMay(15), 100);
  SupplierPayment opened(connection->integer("select NO_ID from SIHARAI_MASTER"));
  opened.set("SIHARAI_DAY", inMay(25));
  built(may);
  Row seen;
  commit([&](Transaction &t) {
    openSupplierClosings(t, may);
    seen = supplierClosing(t, may, supplier);
  });
  commit([&](Transaction &t) { openSupplierClosings(t, may); });  // a colleague
  EXPECT_EQ(values("select C.KIGEN_DAY - S.KIGEN from KAIGAKE_SIIRE_MASTER C"
                   " join SIIRE_T S on S.SIIRESAKICODE = C.SIIRE_CODE where C.SIIRE_CODE = 301 and "
                   "C.FIRST_DAY = '2026-05-01'"),
      display(Clock::today()))
      << "until the claims were built nobody could close it";
  EXPECT_EQ(tried([](Transaction &t) { closePayables(t, may); }), "仕入先別閉日処理をすべて行なってください");

  pay(inMay(16), 200);
  EXPECT_TRUE(tried([&](Transaction &t) { closeSupplier(t, seen); }).startsWith("他の端末で"));
  commit([&](Transaction &t) { closeSupplier(t, seen = supplierClosing(t, may, supplier)); });
  EXPECT_EQ(tried([&](Transaction &t) { closeSupplier(t, seen); }), "閉め処理済みです");
  EXPECT_EQ(ledgers(may), "30000 11000 300 40700 | ");

  EXPECT_EQ(tried([&](Transaction &t) { opened.save(t); }), closedAlready);
  EXPECT_EQ(tried([&](Transaction &t) { opened.erase(t); }), closedAlready);
  EXPECT_EQ(inspect(sold, {{"FIRST_DAY", inMay(25)}}), closedAlready);
}

TEST_F(PayablesOfMay, aCancelledInspectionCannotBeMovedOutOfEveryList) {
  const qint64 rented = continuingRental();
  const auto cancelled = [=](QDate day) {
    Inspection p(purchaseRow(rented));
    p.set("FIRST_DAY", day);
    p.cancel();
    return tried([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
  };
  for (const QDate day : {QDate(2026, 4, 1), QDate()}) EXPECT_TRUE(cancelled(day).startsWith(closedAlready));
  EXPECT_EQ(cancelled(inMay(1)), "");
}

TEST_F(PayablesOfMay, aClosingWaitsForGoodsOnlyOnceTheyAreDue) {
  const qint64 ordered = orderedAlone(inMay(15), inMay(18));
  built(may);
  Clock::set({2026, 6, 8});
  EXPECT_TRUE(close(may).startsWith("入庫検収待ち商品が、あります"));
  operate({key(Qt::Key_Return), type("仕入日", "20280628"), press("閉じる"), reads("1年より先"), press("OK"),
      type("仕入日", "20260628"), press("閉じる"), press("閉じる"), reads("（社内用）"), closeWindow()});
  EXPECT_TRUE(show<TSIIRE_NOUHIN_KAKUNINFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(close(may), "");
  Clock::set({2026, 6, 25});  // they come earlier than promised
  EXPECT_EQ(inspect(ordered), "");
  EXPECT_EQ(values("select FIRST_DAY from KAIGAKE_URIAGE_MASTER"), "2026/06/25");
}

TEST_F(PayablesOfMay, whoeverDeliversARentalIsOwedForItEveryMonth) {
  const Row record = connection->row(R"(
      select first 1 T.NO_ID, L.NO_ID LINE, L.HON_CODE from SERVICE_MIKEIJOU M
      join SERVICE_TEIKYOU T on T.D_N = M.NO_ID join DEN_SUB L on L.NO_ID = T.SUBNO_ID order by T.NO_ID)");
  const QString line = " where NO_ID = " + display(record["LINE"]),
                confirmed = " where NO_ID = " + display(record["NO_ID"]);
  const struct {
    PurchaseCause::Code cause;
    const char *of;
    PurchaseSource::Code source;
    QString supplier;
  } cases[]{
      {PurchaseCause::New, "LINE", PurchaseSource::Voucher, "302 2900 2900"},
      {PurchaseCause::Continued, "NO_ID", PurchaseSource::Voucher, "302 2900 2900"},
      {PurchaseCause::New, "LINE", PurchaseSource::OrderAlone, "301 2600 2600"},  // whose number is no line's
  };
  for (const auto &c : cases) {
    for (const QString &its : {"DEN_SUB" + QString(), QString("SERVICE_TEIKYOU")})
      run("update " + its +
          " set SIIRESAKI_CODE = 301, M_SURIXYOU = 1, M_GENKA = 2600, M_SIIREGAKU = 2600, RENTARU_KIKAN_F = "
          "1" +
          (its == "DEN_SUB" ? line : confirmed));
    const qint64 rented = delivered(inMay(13), Business::Rental, 4000, 4000, TaxClass::None, Period::Full);
    run("update KAIGAKE_URIAGE_MASTER set K_F = :CAUSE, SUB_NO = :SOURCE, TAN_H_F = :KIND, HON_CODE = :USER"
        " where NO_ID = :ID",
        {{"CAUSE", c.cause}, {"SOURCE", record[c.of]}, {"KIND", c.source}, {"ID", rented},
            {"USER", record["HON_CODE"]}});
    EXPECT_EQ(
        inspect(rented, {{"SIIRESAKI_CODE2", 302}, {"SIIRESAKI_NAME2", "別の卸"}, {"M_GENKA2", 2900}}), "");
    const QString his = "select SIIRESAKI_CODE, M_GENKA, M_SIIREGAKU from ";
    EXPECT_EQ(values(his + "DEN_SUB" + line), c.supplier) << c.of << c.source;
    EXPECT_EQ(values(his + "SERVICE_TEIKYOU" + confirmed), c.supplier)
        << "not booked yet: " << c.of << c.source;
  }
}

TEST_F(PayablesOfMay, aNoticeFindsSomebodyWhoReadsIt) {
  const auto reader = [](const QString &left) {
    run(QString("update SYAIN set TAISYA_F = iif(SYAINCODE in (%1), 2, 1)").arg(left));
    run("delete from MAIL_MASTER");
    EXPECT_EQ(inspect(sale(inMay(12)), {{"M_GENKA2", 9000}}), "");
    return values("select TAISXYOU_SYAIN_CODE from MAIL_MASTER");
  };
  run("update HON_MASTER set SYAINCODE = 2 where HON_CODE = 1001");
  EXPECT_EQ(reader("0"), "3") << "the voucher's";
  EXPECT_EQ(reader("3"), "2") << "the user's";
  EXPECT_EQ(reader("2, 3"), "5") << "the sender";
}

TEST_F(PayablesOfMay, ofTwoWhoCloseTheMonthAtOnceOneIsRefused) {
  built(may);
  commit([](Transaction &t) {
    openSupplierClosings(t, may);
    closeSupplier(t, supplierClosing(t, may, supplier));
  });
  Connection other({scratch("test.fdb")}, Opening::Hasty);
  Transaction first, second(other);
  closePayables(first, may);
  auto colleague = std::async(std::launch::async, [&] { closePayables(second, may); });
  EXPECT_EQ(colleague.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
  first.commit();
  EXPECT_THROW(colleague.get(), Refused);
  EXPECT_EQ(Payables::read().month, may + 1);
  EXPECT_EQ(ledgers(may), "30000 0 0 30000 | 30000 0 0 0 30000");
}

TEST_F(PayablesOfMay, amountsAndMarksFollowTheRow) {
  const qint64 byDay = delivered(inMay(18), Business::Rental, 3000, 1355, TaxClass::Added, Period::Full);
  const auto amounts = [] {
    return values("select M_ZEINUKI_SIIRE2, M_ZEIKOMI_SIIRE2 from KAIGAKE_URIAGE_MASTER");
  };
  inspect(byDay, {{"M_GENKA2", 3000}, {"KIKAN_F", Period::Full}});
  EXPECT_EQ(amounts(), "1355 1491");
  inspect(byDay, {{"SYOUHIN_CODE2", 9}, {"M_GENKA2", 100}, {"M_GENKA2", 3000}, {"KIKAN_F", Period::Half}});
  EXPECT_EQ(amounts(), "1500 1650");
  EXPECT_EQ(marks(byDay), "2 2 2 -145");
  EXPECT_EQ(values("select KENMEI_F from MAIL_MASTER"), "37");
  inspect(byDay, {{"SYOUHIN_CODE2", 7}, {"M_GENKA2", 2710}});
  EXPECT_EQ(marks(byDay), "- - - -");
}

TEST_F(PayablesOfMay, theOfficeGoesThroughTheMonthFromItsMenu) {
  const qint64 sold = sale(inMay(12)), rented = continuingRental();
  built(may);
  const auto refusal = [](const QString &text) { return QList<Step>{reads(text), press("OK")}; };
  const auto printed = [](const QString &text) { return QList<Step>{reads(text), closeWindow()}; };
  const auto change = [](qint64 id) {
    return QList<Step>{type("検収NO", QString::number(id)), press("検収取消")};
  };
  const QList<Step> rentals{press("レンタル仕入確認"), choose("ヤマセミ福祉用具卸"), reads("単価間違"),
      press("閉じる"), reads("レンタル仕入・入庫確認"), closeWindow(), reads("継続分仕入れ確認"),
      press("閉じる")};
  const QList<Step> closeList = QList<Step>{press("閉じる")} + printed("（社内用）");
  operate(QList<Step>{press("入庫検収"), choose("品12"), type("仕入単価", "10500"), press("閉じる")} +
          refusal("入庫確認をクリック") + QList<Step>{press("入庫確認"), press("閉じる"), reads("11,550")} +
          closeList +
          // cancelled, it sends no second notice by merely standing in the list
          change(sold) +
          QList<Step>{press("検収取り消し"), press("閉じる"), press("入庫検収"), reads("単価間違")} +
          closeList + QList<Step>{check([] { EXPECT_EQ(values("select count(*) from MAIL_MASTER"), "1"); })} +
          QList<Step>{
              press("入庫検収"), choose("品12"), key(Qt::Key_Return), key(Qt::Key_Return), reads("品12")} +
          closeList + change(rented) + QList<Step>{type("仕入単価", "4200"), press("閉じる")} + rentals +
          rentals +
          QList<Step>{tab("支払処理"), press("支払処理"), openPicker("仕入先"), choose("ヤマセミ福祉用具卸"),
              type("支払日", "20260616"), press("閉じる"), reads("明日以降は"), press("OK"),
              type("支払日", "20260515"), type("支払額", "29560"), type("値引額", "440"),
              pickIn("値引内容", "振込手数料"), press("閉じる"), tab("締め処理"), press("全社買掛閉日処理")} +
          refusal("仕入先別閉日処理を行なって") +
          QList<Step>{
              press("仕入先別閉め日処理"), choose("ヤマセミ福祉用具卸"), reads("15,750"), press("閉じる")} +
          refusal("閉め処理確認ボタン") +
          QList<Step>{press("確認"), press("閉じる"), reads("処理済"), press("閉じる"),
              press("全社買掛閉日処理"), press("締める"), reads("15,750"), press("閉じる")} +
          printed("買掛閉日処理") + QList<Step>{reads("2026年6月"), press("閉じる")});
  show<TKAIGO_SIIREFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(ledgers(may), "30000 15750 30000 15750 | 30000 14700 1050 30000 15750");
  EXPECT_EQ(values("select DEN_DAN_F from MAIL_MASTER order by M_NO"), "1 1 5")
      << "a rental's leads to its line";
  EXPECT_EQ(values("select NEBIKI from SIHARAI_MASTER"), "振込手数料");
}

TEST_F(PayablesOfMay, aColleaguesInspectionCostsOnlyThatRow) {
  const qint64 first = sale(inMay(12));
  sale(inMay(13));
  operate({choose("品12"), press("入庫確認"), press("閉じる"), choose("品13"), press("入庫確認"),
      press("閉じる"), check([=] {
        inspect(first, {{"M_GENKA2", 9000}});
      }),
      press("閉じる"), reads("この一覧から外しました"), press("OK"), press("閉じる"), reads("（社内用）"),
      closeWindow()});
  EXPECT_TRUE(show<TSIIRE_NOUHIN_KAKUNINFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(values("select M_GENKA2 from SIIRE_KENSYU_ZUMI order by NO_ID"), "9000 10000");
}

TEST_F(PayablesOfMay, aCancelledOrderTakesOnlyItsOwnPurchaseAndNoneThatIsInspected) {
  const qint64 rented = continuingRental(), ordered = orderedAlone(inMay(25));
  const qint64 number = purchaseRow(ordered).integer("DEN_NO");
  run(QString("update KAIGAKE_URIAGE_MASTER set DEN_NO = %1").arg(number));
  const StandAloneOrder opened(number);
  inspect(ordered);
  EXPECT_TRUE(tried([&](Transaction &t) { opened.cancel(t); }).contains("すでに入庫検収済み"));
  run("update KAIGAKE_URIAGE_MASTER set KAKUNIN_F = 1");
  operate({tab("単独発注"), type("注文NO", QString::number(number)), press("発注取消"), press("閉じる"),
      reads("取り消し確認が"), press("OK"), press("取り消し"), press("閉じる"),
      reads("取り消しを連絡してください。"), press("OK"), press("発注取消"),
      reads("該当する発注は、ありません"), press("OK"), press("閉じる")});
  show<Thaxtutixyu_main_frm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(values("select NO_ID from KAIGAKE_URIAGE_MASTER"), QString::number(rented));
}

TEST(StandAloneOrder, isPlacedWhateverItsProductSays) {
  run("update SYOHIN_T set HAXTUTYU_F = 2");
  const Row product = connection->row(R"(
      select first 1 P.SYOCODE, P.M_GENKA2, K.KOUMOKU from SYOHIN_T P join KOUMOKU_T K using (KOUMOKU_CODE)
      where M_GENKA2 > 0 and DEI_F < 3 order by SYOCODE)");
  operate({openPicker("商コード"), reads("件名を先に"), press("OK"), pickIn("件名", "用品販売"),
      openPicker("商コード"), choose(product.text("KOUMOKU")), choose(display(product["SYOCODE"])),
      type("数量", "-2"), press("閉じる"), reads("数量が"), press("OK"), type("数量", "2"), press("店舗"),
      press("閉じる"), reads("発注担当が"), press("OK"), openPicker("担当"), choose("百瀬 大輔"),
      type("入荷予定日", "20260620"), type("原価", "-500"), reads("原価が"), press("OK"), type("原価", "500"),
      press("閉じる"), reads("1,000"), check([] { EXPECT_FALSE(previewed->says("様様")); }), closeWindow(),
      press("印刷しない")});
  EXPECT_TRUE(show<THAXTUTIYU_TANDOKUFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(
      values(
          "select O.H_F, O.T_F, right(O.SIIRESAKI_NAME, 1), P.M_ZEIKOMI_SIIRE2, P.TAN_H_F from HAXTUTIXYU_T O"
          " join KAIGAKE_URIAGE_MASTER P using (DEN_NO) where O.NO_ID = (select max(NO_ID) from "
          "HAXTUTIXYU_T)"),
      "1 1 卸 1100 2");
}

TEST(StandAloneOrder, enterLeavesTheChosenUsersAddress) {
  operate({openPicker("コード"), choose("山田 花子"), reads("単　独"), key(Qt::Key_Return),
      key(Qt::Key_Return), key(Qt::Key_Return), reads("山田 花子"), closeWindow(), press("OK")});
  show<THAXTUTIYU_TANDOKUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(OrderMenu, leadsToThePapersOfTheVouchersOwnKind) {
  const QString renovation =
      values("select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = 3 and MITUMORI_F = 12");
  operate({type("伝票番号", renovation), press("発注伝票呼出"), press("印刷終了"), reads("印刷"),
      check([] { EXPECT_STREQ(Door::innermost->name, "TJYUTAKU_INFRM"); }), closeWindow(),
      reads("伝票発注変更"), press("閉じる")});
  show<Thaxtutixyu_main_frm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(OrderList, onlyShowsTheOrderOfADeliveredDemo) {
  const QString demo =
      values("select max(DEN_NO) from DEN_KANRYOU join HAXTUTIXYU_T O using (DEN_NO) where O.MITUMORI_F = 2");
  run("update HAXTUTIXYU_T set HINMEI = '試用品', H_F = 1, HAXTUTIYU_DAY = '2020-01-01' where DEN_NO = " +
      demo);
  dmdata.dmSENTAKU_DAY1 = dmdata.dmSENTAKU_DAY2 = QDate(2020, 1, 1);
  operate({choose("試用品"), reads("デモ発注書完了済"), press("閉じる"), reads("発注期間"), press("閉じる")});
  show<THAXTUTIYU_KIKANFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(OrderList, namesOnlyWhatWasPlaced) {
  run("update HAXTUTIXYU_T set H_F = 1");
  const auto placed = [](Stage::Code stage) {
    return connection->integer(
        "select count(*) from HAXTUTIXYU_ZUMI join DEN_MAIN M using (DEN_NO)"
        " where M.MITUMORI_F = :STAGE",
        {{"STAGE", stage}});
  };
  for (const auto stage : {Stage::DemoMade, Stage::Made}) EXPECT_EQ(placed(stage), 0) << stage;
  for (const auto stage : {Stage::DemoOrdered, Stage::Ordered}) EXPECT_GT(placed(stage), 0) << stage;
  EXPECT_GT(connection->integer("select count(*) from HAXTUTIXYU_ZUMI where T_F = 1"), 0) << "alone";
}

TEST(OrderLineOfASchedule, changesItsOwnLineAndTakesTheFirmsAddress) {
  const Row line = connection->row(R"(
      select first 1 * from HAXTUTIXYU_ZUMI O where KANRIXYOU_F is null
        and (select count(*) from HAXTUTIXYU_T where DEN_NO = O.DEN_NO) > 1 order by NO_ID)");
  const QString voucher = " where DEN_NO = " + display(line["DEN_NO"]);
  run("update HAXTUTIXYU_T set SYOU_CODE = 7" + voucher);
  run("update DEN_SUB set SYOHIN_CODE = 7" + voucher);
  dmdata.dmDEN_NO = line.integer("DEN_NO");
  dmdata.dmSUB_NO = line.integer("SUB_NO");
  dmdata.dmSYOHIN_CODE = 7;
  dmdata.dmSENTAKU_DAY1 = QDate(2026, 6, 30);
  operate({type("入荷予定日", "20260701"), press("印刷終了"), reads("納品日をすぎています"), press("OK"),
      type("入荷予定日", "20260630"), pickIn("発注区分", "発注なし"), type("仕入先担当", "木村"),
      press("店舗"), press("印刷終了"),
      reads("取り消しを連絡してください。\n" + line.text("SIIRESAKI_NAME") + "　" + line.text("HINMEI")),
      press("OK")});
  EXPECT_TRUE(show<THAXTUTIYU_TANDOKUHENYOTEI>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmH_F, Ordering::NotOrdered);
  EXPECT_EQ(values("select NO_ID, H_F, H_ADDRESS from DEN_SUB" + voucher + " and SIIRESAKITANTOU = '木村'"),
      display(line["SUB_NO"]) + " 2 " + values("select CAMPANY_ADDRESS from CAMPANY_INF"));
  EXPECT_GE(values("select HAISOU_F from HAXTUTIXYU_T" + voucher + " and SUB_NO = " + display(line["SUB_NO"]))
                .toInt(),
      Shipping::ToShop)
      << "the driver's list knows it by that";
  run("update DEN_MAIN set KANRIXYOU_F = 2" + voucher);
  dmdata.dmDEN_NO = line.integer("DEN_NO");
  EXPECT_THROW(show<THAXTUTIYU_TANDOKUHENYOTEI>(nullptr), Refused) << "its purchases are expected already";
}
