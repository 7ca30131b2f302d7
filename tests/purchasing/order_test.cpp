#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "platform/print/preview.h"
#include "purchasing/doors.h"
#include "purchasing/order.h"
#include "purchasing/orders/stand_alone_order.h"
#include "tests/operator/operator.h"
#include "tests/operator/pictures.h"
#include "tests/operator/stored.h"
#include "vouchers/codes.h"
#include "vouchers/later.h"
#include "vouchers/menu_calls.h"
#include "vouchers/trips.h"

// A rental with two lines of the same product, not yet ordered, and the day it is delivered.
static QDate twins() {
  const QDate delivery = Clock::today().addDays(5);
  Transaction t;
  dmdata.dmDEN_NO = t.integer(
      "select first 1 m.DEN_NO from DEN_MAIN m where KENMEI_F = 1 and MITUMORI_F = 11 and"
      " (select count(*) from DEN_SUB where DEN_NO = m.DEN_NO) > 1 order by DEN_NO");
  const Parameters given{{"NO", dmdata.dmDEN_NO}, {"DAY", delivery}};
  t.run("update DEN_MAIN set NOUHIN_DAY = :DAY where DEN_NO = :NO", given);
  t.run("delete from DEN_SUB where DEN_NO = :NO and SUBINDEX > 2", given);
  t.run(
      "update DEN_SUB set SYOHIN_CODE = 102, HINMEI = '歩行器', H_F = 0, SIIRESAKI_CODE = SUBINDEX"
      " where DEN_NO = :NO",
      given);
  t.run("delete from HAXTUTIXYU_T where DEN_NO = :NO", given);
  t.run(
      "insert into HAXTUTIXYU_T (DEN_NO, SUB_NO, SIIRE_CODE, SIIRESAKI_NAME, SYOU_CODE, HINMEI, KATASIKI,"
      " M_SUURIXYOU, M_SIIRE, KENMEI_F, MITUMORI_F, H_F) select DEN_NO, NO_ID, SUBINDEX, '仕入先' ||"
      " SUBINDEX, SYOHIN_CODE, HINMEI, 'T-' || SUBINDEX, 1, 500, 1, 12, 0 from DEN_SUB where DEN_NO = :NO",
      given);
  t.run("insert into HAISOU_YOTEI (DEN_NO, C_F, H_F) values (:NO, 2, 0)", given);  // a pickup
  t.commit();
  return delivery;
}

TEST(Order, decidesEachLineByItself) {
  const QDate delivery = twins();
  const auto day = [](QDate d) { return d.toString("yyyyMMdd"); };
  const QString home = told("select HAISOU_ADRESS from DEN_MAIN where DEN_NO = " + display(dmdata.dmDEN_NO));
  run("update DEN_SUB set HIWARI_F = 2 where DEN_NO = :NO");
  const QList<Step> save{press("発注印刷・終了"), reads("仕入先1"), check([&] {
                           EXPECT_TRUE(previewed->says("レンタル発注書") && previewed->says("日割"));
                           EXPECT_FALSE(previewed->says("T-2"));
                           EXPECT_FALSE(previewed->says(home)) << "this one goes to the shop";
                           EXPECT_TRUE(previewed->says("店舗へ入荷"));
                         }),
      closeWindow(), press("印刷しない")};
  operate(QList<Step>{press("閉じる"), reads("すべて確認されていません"), press("OK"), choose("T-1"),
              press("店舗"), press("終了"), reads("発注確認が、されていません"), press("OK"), press("発注"),
              press("終了"), reads("仕入先担当名入力が"), press("OK"), keys("木村"),
              type("入荷予定日", day(delivery.addDays(1))), reads("納品日の後の日付け"), press("OK"),
              type("入荷予定日", day(delivery)), key(Qt::Key_Return), key(Qt::Key_Return), choose("T-2"),
              press("発注なし"), key(Qt::Key_Return)} +
          save);
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
  operate(save);
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));  // once more replaces what it planned
  EXPECT_TRUE(allDone());

  const Parameters given{{"NO", dmdata.dmDEN_NO}, {"DAY", delivery}};
  const Rows lines = connection->rows(
      "select H_F, SIIRESAKITANTOU, NYUKAYOTEO_DAY from DEN_SUB where DEN_NO = :NO order by SUBINDEX", given);
  EXPECT_EQ(lines[0].integer("H_F"), 1);
  EXPECT_EQ(lines[0].text("SIIRESAKITANTOU"), "木村");
  EXPECT_EQ(lines[0].day("NYUKAYOTEO_DAY"), delivery);
  EXPECT_EQ(lines[1].integer("H_F"), 2);
  EXPECT_FALSE(lines[1].has("SIIRESAKITANTOU"));
  EXPECT_EQ(
      connection->integer(
          "select count(*) from HAISOU_YOTEI where DEN_NO = :NO and C_F = 1 and YOTEI_DAY = :DAY", given),
      2);
  EXPECT_EQ(
      connection->integer("select count(*) from HAISOU_YOTEI where DEN_NO = :NO and C_F = 2", given), 1);
  EXPECT_EQ(connection->integer("select count(*) from NIXTUPOU_YOTEI"
                                " where DEN_NO = :NO and YOTEI_COUDOU_CODE = 1 and YOTEI_DAY = :DAY",
                given),
      1);
  EXPECT_EQ(connection->integer("select MITUMORI_F from DEN_MAIN where DEN_NO = :NO", given), 12);

  // Brought forward, the delivery would come before what is ordered for it.
  committed([&](Transaction &t) { planTrips(t, dmdata.dmDEN_NO, delivery.addDays(-1)); });
  operate(QList<Step>{press("発注印刷・終了"), reads("すべて確認されていません"), press("OK"), choose("T-1"),
              reads("納品日の後の日付け"), press("OK"), type("入荷予定日", day(delivery.addDays(-1))),
              press("終了")} +
          save);
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Order, plansWhatEachKindOfVoucherNeeds) {
  const struct {
    qint64 KENMEI_F, MITUMORI_F;
    QString title, planned;
  } kinds[]{
      {1, 2, "デモ発注書", "デモ配送 デモ引き上げ"},
      {2, 12, "用品販売発注書", "用品販売納品"},
      {3, 12, "住宅改修発注書", "住宅改修施工開始"},
  };
  for (const auto &k : kinds) {
    const Parameters given{{"KIND", k.KENMEI_F}, {"STAGE", k.MITUMORI_F}};
    Transaction t;
    dmdata.dmDEN_NO = t.integer(
        "select first 1 DEN_NO from DEN_MAIN"
        " where KENMEI_F = :KIND and MITUMORI_F = :STAGE and KANRIXYOU_F = 1 order by DEN_NO desc",
        given);
    for (const QString planned : {"HAISOU_YOTEI", "NIXTUPOU_YOTEI"})
      t.run("delete from " + planned + " where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
    t.commit();
    operate({key(Qt::Key_Escape), press("キャンセル"), press("発注印刷・終了"), reads(k.title), closeWindow(),
        press("印刷しない")});
    EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
    EXPECT_TRUE(allDone());
    QStringList planned;
    for (const Row &r :
        connection->rows("select YOTEI from NIXTUPOU_YOTEI where DEN_NO = :NO order by YOTEI_DAY",
            {{"NO", dmdata.dmDEN_NO}}))
      planned << r.text("YOTEI");
    EXPECT_EQ(planned.join(' '), k.planned);
  }
}

TEST(Order, ofARenovationArrivesBeforeTheWorksStart) {
  dmdata.dmDEN_NO = connection->integer(
      "select first 1 DEN_NO from DEN_MAIN where KENMEI_F = 3 and MITUMORI_F = 12 and KANRIXYOU_F = 1"
      " order by DEN_NO desc");
  operate({key(Qt::Key_Return), press("発注"), type("仕入先担当名", "木村"), type("入荷予定日", "20990101"),
      reads("施工開始日の"), press("OK"), type("入荷予定日", Clock::today().toString("yyyyMMdd")),
      press("終了"), press("発注印刷・終了"), closeWindow(), press("もう一度開く"), reads("住宅改修発注書"),
      closeWindow(), press("印刷しない")});
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Order, ofARenovationThatArrivesOnAnotherDayIsToldToWhoeverDrives) {
  const Row works = connection->row(R"(
      select first 1 M.DEN_NO, M.NOUHIN_DAY, O.HINMEI from DEN_MIKANRYOU M join HAXTUTIXYU_ZUMI O using (DEN_NO)
      where M.KENMEI_F = 3 and M.NOUHIN_DAY > M.KOUJI_DAY1 order by DEN_NO, O.NO_ID)");
  dmdata.dmDEN_NO = works.integer("DEN_NO");
  const QDate ends = works.day("NOUHIN_DAY");
  operate({cell(works.text("HINMEI"), "入荷予定日", ends.toString("yyyyMMdd")), press("印刷終了")});
  EXPECT_TRUE(show<Tyou_HAXTUTIXYUFRM>(nullptr));
  EXPECT_TRUE(allDone());
  for (const QString arrival : {"max(NYUKA_YO_DAY) from HAXTUTIXYU_T", "max(NYUKAYOTEO_DAY) from DEN_SUB"})
    EXPECT_EQ(listed("select " + arrival + " where DEN_NO = " + display(works["DEN_NO"])), display(ends));
}

TEST(Order, aDiscountAloneGetsNoSheet) {
  twins();
  Transaction t;
  t.run("update HAXTUTIXYU_T set H_F = :ORDERED", {{"ORDERED", Ordering::Ordered}});
  t.run("update DEN_SUB set NEBIKI_F = :DISCOUNT where SUBINDEX <> 2", {{"DISCOUNT", LineKind::Discount}});
  t.commit();
  operate({press("発注印刷・終了"), check([] { EXPECT_TRUE(previewed && previewed->says("仕入先2")); }),
      closeWindow(), press("印刷しない")});
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Order, tellsEachSupplierWhatHasChangedSinceHisSheet) {
  const QDate delivery = twins();
  const auto run = [](const QString &sql) { committed([&](Transaction &t) { t.run(sql); }); };
  run("update HAXTUTIXYU_T set H_F = 1, NYUKA_YO_DAY = null where DEN_NO = " + display(dmdata.dmDEN_NO));
  const auto sheet = [](const QString &supplier, const QString &goods, bool changes, bool calledOff) {
    return QList<Step>{reads(supplier), check([=] {
                         EXPECT_TRUE(previewed->says(goods));
                         EXPECT_EQ(previewed->says("レンタル発注書　変更"), changes) << goods.toStdString();
                         EXPECT_EQ(previewed->says("発注を取り消す商品"), calledOff) << goods.toStdString();
                       }),
        closeWindow(), press("印刷しない")};
  };
  const auto print = [](const QList<Step> &sheets) {
    operate(QList<Step>{press("発注印刷・終了")} + sheets);
    EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr));
    EXPECT_TRUE(allDone());
  };
  const QList<Step> first = sheet("仕入先1", "T-1", false, false);
  print(first + sheet("仕入先2", "T-2", false, false));
  print(first + sheet("仕入先2", "T-2", false, false));  // once more, since the fax was out of paper
  run("delete from HAXTUTIXYU_T where KATASIKI = 'T-2' and DEN_NO = " + display(dmdata.dmDEN_NO));
  print(first + sheet("仕入先2", "T-2", true, true));
  const QList<Step> changed = sheet("仕入先1", "T-1", true, false) + sheet("仕入先2", "T-2", true, true);
  run("update HAXTUTIXYU_T set HAISOU_F = 2 where DEN_NO = " +
      display(dmdata.dmDEN_NO));  // he brings it himself
  print(changed);
  run("update DEN_MAIN set NOHIN_TIME = 'PM' where DEN_NO = " + display(dmdata.dmDEN_NO));
  print(changed);
  committed([&](Transaction &t) { planTrips(t, dmdata.dmDEN_NO, delivery.addDays(1)); });
  print(changed);
  EXPECT_EQ(listed("select max(KAI) from HAXTUTIXYUSYO where DEN_NO = " + display(dmdata.dmDEN_NO)), "4");
}

TEST(Order, thatWaitsOnAVoucherOfItsOwnNamesTheNumberThatItsSupplierKnows) {
  twins();
  const QString number = display(dmdata.dmDEN_NO);
  runAll({"update HAXTUTIXYU_T set H_F = 1 where DEN_NO = " + number,
      "update DEN_SUB set MITUMORI_F = 12 where DEN_NO = " + number});
  const QList<Step> sent{closeWindow(), press("印刷しない")};
  operate(QList<Step>{press("発注印刷・終了")} + sent + sent);
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr) && allDone());

  Voucher come;
  come.open(dmdata.dmDEN_NO);
  come.lines.filter([](const Row &line) { return line.integer("SUBINDEX") == 1; });
  committed([&](Transaction &t) { leaveWhatComesLater(t, come); });
  dmdata.dmDEN_NO = connection->integer("select max(DEN_NO) from DEN_MAIN");
  operate(QList<Step>{press("発注印刷・終了"), reads("（元の注文NO " + number + "）")} + sent);
  EXPECT_TRUE(show<Thaxtutixyufrm2>(nullptr) && allDone());
}

TEST(Order, leadsToThePapersOfItsOwnVoucher) {
  twins();
  Transaction t;
  t.run("update HAXTUTIXYU_T set H_F = :ORDERED", {{"ORDERED", Ordering::Ordered}});
  t.commit();
  const qint64 voucher = dmdata.dmDEN_NO;
  qint64 printed = 0;
  operate({check([] { dmdata.dmDEN_NO = 1; }),  // another one was looked at meanwhile
      press("発注印刷・終了"), closeWindow(), press("印刷しない"), closeWindow(), press("印刷しない")});
  Screen menu(nullptr, "");
  thenOrderAndPrint([](Screen &) { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; },
      [&](Screen &) { printed = dmdata.dmDEN_NO; })(menu);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(printed, voucher);
}

TEST(Order, concernsItsSupplierUntilTheGoodsHaveCome) {
  const struct {
    const char *what;
    Shipping::Code shipping;
    QDate arrival, before, now;
    bool tell;
  } cases[]{
      {"he brings it himself, and hasn't", Shipping::FromSupplier, {2026, 6, 12}, {2026, 6, 12},
          {2026, 6, 20}, true},
      {"he came a day later", Shipping::FromSupplier, {2026, 6, 12}, {2026, 6, 12}, {2026, 6, 13}, false},
      {"he came today", Shipping::FromSupplier, {2026, 6, 12}, {2026, 6, 12}, testDay, false},
      {"it came earlier than planned", Shipping::ToUser, {2026, 6, 18}, {2026, 6, 18}, {2026, 6, 14}, false},
      {"it is needed today, and comes tomorrow", Shipping::ToUser, {2026, 6, 16}, {2026, 6, 16}, testDay,
          true},
      {"it is put off", Shipping::ToUser, {2026, 6, 18}, {2026, 6, 18}, {2026, 6, 22}, true},
      {"he has been told that it is put off, and now it isn't", Shipping::FromSupplier, {2026, 6, 18},
          {2026, 6, 22}, {2026, 6, 18}, true},
      {"he was to come today instead, and now he isn't", Shipping::FromSupplier, {2026, 6, 18}, testDay,
          {2026, 6, 18}, true},
      {"it has been in stock", Shipping::ToUser, {2026, 6, 12}, {2026, 6, 18}, {2026, 6, 22}, false},
  };
  for (const auto &c : cases) {
    const Row order = connection->row(
        "select 1 H_F, cast(:KIND as bigint) HAISOU_F, cast(:ARRIVAL as date) NYUKA_YO_DAY, '' HINMEI,"
        " '' SIIRESAKI_NAME, cast(null as date) DEMO_KANRIXYOU_DAY from RDB$DATABASE",
        {{"KIND", c.shipping}, {"ARRIVAL", c.arrival}});
    EXPECT_EQ(!supplierToTell(order, c.before, c.now).isEmpty(), c.tell) << c.what;
  }
}

TEST(Order, isCancelledOnce) {
  StandAloneOrder order;
  put(order, 0,
      {{"SYOU_CODE", 102}, {"M_SUURIXYOU", 1}, {"SYAIN", "手塚 誠一"}, {"H_NAME", "店舗"}, {"KENMEI_F", 1},
          {"NYUKA_YO_DAY", Clock::today()}, {"SIIRE_CODE", 301}, {"SIIRESAKI_NAME", "仕入先"}});
  committed([&](Transaction &t) { order.place(t); });
  const StandAloneOrder theirs(order.integer("DEN_NO")), mine(order.integer("DEN_NO"));
  Transaction t;
  theirs.cancel(t);
  EXPECT_THROW(mine.cancel(t), Refused);
}

PICTURE(Thaxtutixyufrm2, twins());
PICTURE(
    THAXTUTIXYU_MENTEFRM, dmdata.line = connection->row("select first 1 * from HAXTUTIXYU_T order by NO_ID"));

TEST(Order, keepsTheAddressThatWasTypedOnItsVoucher) {
  twins();
  dmdata.line =
      connection->row("select first 1 * from HAXTUTIXYU_T where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
  for (const auto &[column, value] : {std::pair("H_NAME", "長女宅"), {"H_ADRESS", "松本市中央1-1"}})
    dmdata.line.set(column, QString(value));
  operate({pickIn("配送区分", "仕入先より直送"), press("店舗"), pickIn("配送区分", "仕入先より直送"),
      press("発注なし"), press("終了")});
  EXPECT_TRUE(show<THAXTUTIXYU_MENTEFRM>(nullptr) && allDone());
  EXPECT_EQ(dmdata.line.text("H_NAME") + dmdata.line.text("H_ADRESS"), "長女宅松本市中央1-1");
}

TEST(Order, aloneGoesToAUserOnlyUnderHisName) {
  StandAloneOrder order;
  put(order, 0, {{"H_NAME", "山田 花子"}, {"HON_CODE", 1001}});
  EXPECT_EQ(order.integer("HON_CODE"), 1001);
  order.set("H_NAME", "山田 花子様方");
  EXPECT_FALSE(order.has("HON_CODE"));
}
