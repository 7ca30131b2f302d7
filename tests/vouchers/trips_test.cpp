// The day on which somebody drives to a customer, whoever opens, prints or changes his voucher meanwhile.
#include "vouchers/trips.h"

#include <gtest/gtest.h>

#include "activity/schedule.h"
#include "app/dm_data.h"
#include "demo/demo.h"
#include "demo/doors.h"
#include "demo/switch.h"
#include "platform/print/preview.h"
#include "purchasing/doors.h"
#include "purchasing/orders/voucher_order.h"
#include "renovation/renovation.h"
#include "rental/delivery/doors.h"
#include "rental/pickup_requests.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/later.h"

namespace {
QList<qint64> lines() {
  QList<qint64> all;
  for (const Row &line : connection->rows(
           "select NO_ID from DEN_SUB where DEN_NO = :NO order by SUBINDEX", {{"NO", dmdata.dmDEN_NO}}))
    all << line.integer("NO_ID");
  return all;
}

void callVoucherOf(qint64 user, const QString &kind) {
  dmdata.signIn("手塚 誠一", 1, {});
  dmdata.dmDEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER and KANRIXYOU_F = 1 and " + kind,
      {{"USER", user}});
}

void move(int line, QDate day) {
  committed([&](Transaction &t) { moveTrips(t, dmdata.dmDEN_NO, {lines()[line]}, day); });
}

QString days(const QString &from) {
  return joined(connection->rows("select YOTEI_DAY from " + from + " where DEN_NO = :NO order by 1",
                    {{"NO", dmdata.dmDEN_NO}}),
      "", " ")
      .remove("2026/");
}
QString trips() { return days("HAISOU_YOTEI"); }
QString visits() { return days("NIXTUPOU_YOTEI"); }

// What was to be a demo
void rentFrom(QDate day) {
  Voucher v;
  v.open(dmdata.dmDEN_NO);
  beginSwitch(v);
  put(v.header, 0,
      {{"NOUHIN_DAY", day}, {"NOHIN_TIME", "AM"}, {"REN_SYOU_KAISI_DAY", day}, {"RENTARU_NISUU", 1},
          {"RENTARU_KAISI_F", Period::Full}, {"RENTARU_KIKAN", "全月"}, {"SYOKAI_TENKENBI", day},
          {"TEIKI_TENKENBI", day}});
  for (int i = 0; i < v.lines.size(); ++i) {
    rentLine(v.lines, i, {}, v.header.integer("HOKEN_RITU"));
    v.lines.set(i, "kakunin", LineOk::Given);
  }
  committed([&](Transaction &t) { writeSwitch(t, v); });
}

void callOff() {
  committed([](Transaction &t) {
    Voucher v;
    v.open(dmdata.dmDEN_NO);
    deleteRental(t, v);
  });
}
}  // namespace

TEST(Trips, standWhateverIsDoneWithTheirVoucher) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  run("update DEN_SUB set HINMEI = '貸出品' || SUBINDEX where DEN_NO = :NO");
  const struct {
    const char *what;
    bool (*screen)(QWidget *);
    QList<Step> steps;
    QString trips, visits;
  } cases[]{
      {"the order is opened and left", show<Thaxtutixyufrm2>, {press("閉じる")}, "06/19 06/23",
          "06/19 06/23"},
      {"its sheet is printed again", show<Thaxtutixyufrm2>,
          {press("発注印刷・終了"), closeWindow(), press("印刷しない"),
              check([] { EXPECT_TRUE(previewed->says("配送予定日\n2026/06/23")); }), closeWindow(),
              press("印刷しない")},
          "06/19 06/23", "06/19 06/23"},
      {"a telephone number is corrected", show<Trenhenfrm2>,
          {type("電話", "026-1"), press("印刷・終了"), press("OK")}, "06/19 06/23", "06/19 06/23"},
      {"a person has moved the first visit, and deleted the other", show<Trenhenfrm2>,
          {check([] {
             run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-06-18' where DEN_NO = :NO and YOTEI_DAY = "
                 "'2026-06-19'");
             run("delete from NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_DAY = '2026-06-23'");
           }),
              type("電話", "026-2"), press("印刷・終了"), press("OK")},
          "06/19 06/23", "06/18"},
      {"the voucher's day is typed", show<Trenhenfrm2>,
          {type("配送日", "20260622"), press("印刷・終了"), press("OK")}, "06/22 06/23", "06/22"},
      {"later than all", show<Trenhenfrm2>, {type("配送日", "20260624"), press("印刷・終了"), press("OK")},
          "06/24 06/24", "06/24"},
      {"the second comes later after all", show<Thaisouyofrm2>,
          {cell("貸出品2", "予定日", "2026/06/25"), press("OK"), press("終了")}, "06/24 06/25",
          "06/24 06/25"},
      {"it is taken off", show<Trenhenfrm2>,
          {mark("貸出品2"), press("商品取消"), press("OK"), press("印刷・終了"), reads("取り消しを連絡"),
              press("OK")},
          "06/24", "06/24"},
  };
  move(1, {2026, 6, 23});
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 6, 30};
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what);
    operate(c.steps);
    EXPECT_TRUE(c.screen(nullptr) && allDone());
    EXPECT_EQ(trips(), c.trips);
    EXPECT_EQ(visits(), c.visits);
  }
  callOff();
  EXPECT_EQ(trips() + visits(), "");
}

TEST(Trips, takeADiscountAlongUnlessItBeginsLater) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  run("update DEN_SUB set NEBIKI_F = 2 where DEN_NO = :NO and SUBINDEX = 2");
  committed([](Transaction &t) { planTrips(t, dmdata.dmDEN_NO); });
  const auto starts = [](QDate day) {
    move(0, day);
    return stored("RENTARU_KAISIDAY", "DEN_SUB", dmdata.dmDEN_NO);
  };
  EXPECT_EQ(starts({2026, 7, 3}), "2026/07/03 2026/07/03");
  run("update DEN_SUB set RENTARU_KAISIDAY = '2026-07-10' where DEN_NO = :NO and SUBINDEX = 2");
  EXPECT_EQ(starts({2026, 6, 24}), "2026/06/24 2026/07/10");
  EXPECT_EQ(starts({2026, 8, 3}), "2026/08/03 2026/08/03");
}

TEST(Trips, ofWorksStandOnTheirOwnDays) {
  callVoucherOf(
      connection->integer("select first 1 HON_CODE from DEN_MAIN where KENMEI_F = 3 and MITUMORI_F = 12"
                          " and KANRIXYOU_F = 1 order by DEN_NO desc"),
      "KENMEI_F = 3 and MITUMORI_F = 12");
  run("insert into DEN_SUB (DEN_NO, HON_CODE, KENMEI_F, MITUMORI_F, SUBINDEX, JIXYUN_NO, HINMEI, H_F)"
      " select first 1 DEN_NO, HON_CODE, 3, 12, 99, 99, '手すり', 2 from DEN_SUB where DEN_NO = :NO");
  committed([](Transaction &t) { planTrips(t, dmdata.dmDEN_NO, {2026, 6, 18}); });
  move(int(lines().size()) - 1, {2026, 6, 20});
  const QString planned = trips();
  EXPECT_TRUE(planned.startsWith("06/18") && planned.endsWith("06/20")) << planned.toStdString();
  for (const auto write : {changeOrderedWorks,
           +[](Transaction &t, Voucher &v) { VoucherOrder(v.header.integer("DEN_NO")).write(t, true); }}) {
    Voucher v;
    v.open(dmdata.dmDEN_NO);
    v.header.set("TEL", "026-3");
    committed([&](Transaction &t) { write(t, v); });
    EXPECT_EQ(trips(), planned);
    EXPECT_EQ(visits(), "06/18 06/20");
  }
  run("update DEN_MAIN set KOUJI_DAY2 = '2026-06-27', KANRIXYOU_DAY = '2026-06-20' where DEN_NO = :NO");
  committed([](Transaction &t) { planTrips(t, dmdata.dmDEN_NO, {2026, 6, 25}); });
  EXPECT_EQ(stored("KANRIXYOU_DAY", "DEN_MAIN", dmdata.dmDEN_NO), "2026/06/27") << "when they end";
}

TEST(Trips, leaveWorksTheirLengthWhereverTheyAreMoved) {
  const struct {
    QDate ends;
    QString moved, back;
  } cases[]{{{2026, 6, 18}, "06/24 06/24", "06/18 06/18"}, {{2026, 6, 22}, "06/28 06/28", "06/22 06/22"}};
  const auto move = [](QDate day, const QList<qint64> &items) {
    committed([&](Transaction &t) { moveTrips(t, dmdata.dmDEN_NO, items, day); });
    return told("select KOUJI_DAY2, KANRIXYOU_DAY from DEN_MAIN where DEN_NO = " + display(dmdata.dmDEN_NO))
        .remove("2026/");
  };
  for (const auto &c : cases) {
    freshFirm();
    callVoucherOf(
        connection->integer("select max(HON_CODE) from DEN_MIKANRYOU where KENMEI_F = 3 and MITUMORI_F = 12"),
        "KENMEI_F = 3 and MITUMORI_F = 12");
    move({2026, 6, 18}, lines());
    run("update DEN_MAIN set KOUJI_DAY2 = :DAY, KANRIXYOU_DAY = :DAY where DEN_NO = :NO", {{"DAY", c.ends}});
    EXPECT_EQ(move({2026, 6, 24}, lines()), c.moved);
    EXPECT_EQ(move({2026, 6, 18}, lines()), c.back);
    EXPECT_EQ(told("select distinct NOUHIN_DAY from DEN_SUB where DEN_NO = " + display(dmdata.dmDEN_NO))
                  .remove("2026/"),
        c.back.last(5));
  }
  // Its items on days of their own: from the 18th to the 22nd
  const QList<qint64> all = lines(), last{all.last()};
  ASSERT_GT(all.size(), 1);
  EXPECT_EQ(move({2026, 6, 20}, last), "06/22 06/22");
  EXPECT_EQ(move({2026, 6, 25}, last), "06/25 06/25");
  EXPECT_EQ(move({2026, 6, 25}, all), "06/29 06/29") << "as if they had been put off together";
  EXPECT_EQ(move({2026, 6, 18}, all), "06/22 06/22");
}

TEST(Trips, takeAlongWhatIsOrderedForThemUnlessItsSupplierHasToBeAsked) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  const struct {
    const char *what;
    Ordering::Code decided;
    Shipping::Code shipping;
    QDate arrival, now;
    const char *expected;
    QDate today = testDay;
  } cases[]{
      {"put off", Ordering::Ordered, Shipping::ToUser, {2026, 6, 19}, {2026, 7, 6}, "2026/07/06"},
      {"put off on the day itself", Ordering::Ordered, Shipping::ToUser, {2026, 6, 19}, {2026, 7, 6},
          "2026/07/06", {2026, 6, 19}},
      {"and not ordered yet", Ordering::Undecided, Shipping::FromSupplier, {2026, 6, 19}, {2026, 7, 6},
          "2026/07/06"},
      {"it comes before", Ordering::Ordered, Shipping::ToUser, {2026, 6, 18}, {2026, 7, 6}, "2026/06/18"},
      {"he brings it himself", Ordering::Ordered, Shipping::FromSupplier, {2026, 6, 19}, {2026, 7, 6},
          "2026/06/19"},
      {"brought forward", Ordering::Ordered, Shipping::ToUser, {2026, 6, 19}, {2026, 6, 17}, "2026/06/19"},
  };
  for (const auto &c : cases) {
    move(0, {2026, 6, 19});
    const Parameters line{{"LINE", lines()[0]}};
    run("update HAXTUTIXYU_T set H_F = :H_F, HAISOU_F = :KIND, NYUKA_YO_DAY = :DAY where SUB_NO = :LINE",
        line + Parameters{{"H_F", c.decided}, {"KIND", c.shipping}, {"DAY", c.arrival}});
    Clock::set(c.today);
    move(0, c.now);
    Clock::set(testDay);
    EXPECT_EQ(
        display(
            connection->row("select NYUKA_YO_DAY from HAXTUTIXYU_T where SUB_NO = :LINE", line).values[0]),
        c.expected)
        << c.what;
  }
}

TEST(Trips, takeTheCollectionOfCashOnDeliveryAlong) {
  callVoucherOf(1048, "KENMEI_F = 2");
  const auto collection = [] { return stored("SYUKIN_DAY", "DEN_MAIN", dmdata.dmDEN_NO); };
  move(0, {2026, 6, 24});
  EXPECT_EQ(collection(), "2026/06/24");
  run("update DEN_MAIN set SYUKIN_DAY = '2026-06-30' where DEN_NO = :NO");  // as was agreed
  move(0, {2026, 6, 25});
  EXPECT_EQ(collection(), "2026/06/30");
}

// Somebody was there on the 17th in vain.
TEST(Trips, haveOneVisitADayUnlessAReportHasUsedItUp) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  committed([](Transaction &t) { planTrips(t, dmdata.dmDEN_NO, {2026, 6, 17}); });
  EXPECT_EQ(visits(), "06/17");
  run("insert into NIXTUPOU_YOTEI_ZUMI (NO_ID, DEN_NO, RENDAN_F, YOTEI_COUDOU_CODE, YOTEI_DAY)"
      " select NO_ID, DEN_NO, RENDAN_F, YOTEI_COUDOU_CODE, YOTEI_DAY from NIXTUPOU_YOTEI where DEN_NO = "
      ":NO");
  run("delete from NIXTUPOU_YOTEI where DEN_NO = :NO");
  committed([](Transaction &t) { planTrips(t, dmdata.dmDEN_NO); });
  EXPECT_EQ(visits(), "");
  committed([](Transaction &t) { moveTrips(t, dmdata.dmDEN_NO, lines(), {2026, 6, 24}); });
  EXPECT_EQ(visits(), "06/24");
}

TEST(Trips, ofALaterMonthWaitOnAVoucherOfTheirOwn) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  run("update DEN_SUB set H_F = 2 where DEN_NO = :NO");
  run("update HAXTUTIXYU_T set H_F = 2 where DEN_NO = :NO");
  move(0, {2026, 7, 2});
  const qint64 first = dmdata.dmDEN_NO;
  const auto billed = [](QDate day) {
    return joined(
        connection->rows("select sum(TANI2), sum(RIYOUSA_SEIKYU) from RENTARU_TYU where HON_CODE = 1045"
                         " and HAJIME <= :DAY and OWARI >= :DAY",
            {{"DAY", day}}),
        " ", "");
  };
  Clock::set({2026, 6, 20});
  operate({reads("2026/07/02"), press("OK"), press("終了"), reads("に移しました"), press("OK")});
  EXPECT_TRUE(show<TRENTARU_KANRIXYOU_FRM>(nullptr) && allDone());
  EXPECT_EQ(trips(), "06/19");
  const QString june = billed({2026, 6, 30});

  dmdata.dmDEN_NO = connection->integer("select max(DEN_NO) from DEN_MAIN where HON_CODE = 1045");
  EXPECT_NE(dmdata.dmDEN_NO, first);
  EXPECT_EQ(trips() + " " + visits(), "07/02 07/02");
  EXPECT_EQ(june, "350 350");
  Clock::set({2026, 7, 2});
  operate({choose("開始日"), press("閉じる"), press("終了")});
  EXPECT_TRUE(show<TRENTARU_KANRIXYOU_FRM>(nullptr) && allDone());
  EXPECT_EQ(billed({2026, 7, 31}), "650 650");
  Clock::set(testDay);
}

TEST(Trips, startARentalWithItsFirstLineWhosePeriodIsTheContractsForThatDay) {
  callVoucherOf(1045, "MITUMORI_F = 12");
  run("update DEN_MAIN set RENTARU_KAISI_F = 2, RENTARU_KIKAN = '半月' where DEN_NO = :NO");
  const auto start = [] {
    return stored(
        "REN_SYOU_KAISI_DAY, RENTARU_NISUU, SYOKAI_TENKENBI, RENTARU_KIKAN", "DEN_MAIN", dmdata.dmDEN_NO);
  };
  move(1, {2026, 6, 22});
  EXPECT_EQ(start(), "2026/06/19/12/2026/06/29/半月");
  move(0, {2026, 6, 21});
  EXPECT_EQ(start(), "2026/06/21/10/2026/07/01/半月");
  move(1, {2026, 7, 3});
  move(0, {2026, 7, 2});
  EXPECT_EQ(start(), "2026/07/02/30/2026/07/12/全月");
}

TEST(Trips, ofADemoAreTheRentalsOnceItIsSwitched) {
  callVoucherOf(1032, "MITUMORI_F = 2");
  EXPECT_EQ(visits(), "06/19 06/29");
  rentFrom({2026, 6, 22});
  EXPECT_EQ(stored("YOTEI_DAY, YOTEI", "NIXTUPOU_YOTEI", dmdata.dmDEN_NO), "2026/06/22/レンタル配送");
}

// Its supplier had brought it himself.
TEST(Trips, ofWhatIsThereSinceItsDemoConcernNoSupplier) {
  callVoucherOf(1032, "MITUMORI_F = 2");
  run("update HAXTUTIXYU_T set H_F = 1, HAISOU_F = :KIND where DEN_NO = :NO",
      {{"KIND", Shipping::FromSupplier}});
  Clock::set({2026, 6, 19});
  operate({press("終了")});
  EXPECT_TRUE(show<TDEMO_KANRIXYOUFRM>(nullptr) && allDone());
  rentFrom({2026, 6, 22});
  run("update DEN_SUB set HINMEI = '貸出品' || SUBINDEX where DEN_NO = :NO");
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 6, 30};
  operate({cell("貸出品1", "予定日", "2026/06/24"), press("終了")});
  EXPECT_TRUE(show<Thaisouyofrm2>(nullptr) && allDone());
  EXPECT_EQ(VoucherOrder(dmdata.dmDEN_NO).openLine(true), -1);
  Clock::set(testDay);
}

TEST(Trips, ofADemoMoveNoPickupThatIsOnADayOfItsOwn) {
  callVoucherOf(1032, "MITUMORI_F = 2");
  run("update DEN_SUB set HIKIAGE_DAY = '2026-06-21' where NO_ID = :LINE", {{"LINE", lines()[0]}});
  const auto pickups = [] { return stored("HIKIAGE_DAY", "DEN_SUB", dmdata.dmDEN_NO); };
  move(1, {2026, 6, 23});
  EXPECT_EQ(pickups(), "2026/06/21 2026/06/29");
  move(1, {2026, 7, 1});
  EXPECT_EQ(pickups(), "2026/06/21 2026/07/08");
  move(0, {2026, 6, 22});
  EXPECT_EQ(pickups(), "2026/07/08 2026/07/08");
}

TEST(Trips, ofADemoAreAsPlannedButTheLast) {
  const struct {
    QDate typed;  // 配送日
    QString came;
  } cases[]{{{}, "2026/06/19 2026/06/24"}, {{2026, 6, 20}, "2026/06/20 2026/06/23"}};
  for (const auto &c : cases) {
    freshFirm();
    callVoucherOf(1032, "MITUMORI_F = 2");
    move(1, {2026, 6, 23});
    Clock::set({2026, 6, 25});
    Voucher v;
    v.open(dmdata.dmDEN_NO);
    v.header.set("DEMO_KANRIXYOU_DAY", QDate(2026, 6, 24));
    if (c.typed.isValid()) v.header.set("NOUHIN_DAY", c.typed);
    committed([&](Transaction &t) { completeDemoDelivery(t, v); });
    const auto came = [] { return stored("NOUHIN_DAY", "DEN_SUB", dmdata.dmDEN_NO); };
    EXPECT_EQ(came(), c.came);
    rentFrom({2026, 6, 26});
    callOff();
    EXPECT_EQ(came(), c.came) << "it is a demo again";
    Clock::set(testDay);
  }
}

TEST(Trips, leaveEachDemoLineItsPickup) {
  dmdata.signIn("手塚 誠一", 1, {});
  dmdata.dmDEN_NO =
      connection->integer("select max(DEN_NO) from DEN_MAIN where HON_CODE = 1056 and MITUMORI_F = 2");
  run("update DEN_SUB set HIKIAGE_DAY = '2026-06-25' where DEN_NO = :NO and SUBINDEX = 2");
  committed([](Transaction &t) { requestPickups(t, lines()); });
  EXPECT_EQ(visits(), "06/19 06/25");
  operate({type("携帯", "090-1"), press("終了")});
  EXPECT_TRUE(show<TDEMO_KANRIXYOU_HENFRM>(nullptr) && allDone());
  EXPECT_EQ(visits(), "06/19 06/25");
  EXPECT_EQ(stored("HIKIAGE_YODAY", "HIKIAGE_DATA", dmdata.dmDEN_NO), "2026/06/19 2026/06/25");
}
