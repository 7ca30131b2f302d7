// A demo from the telephone call to a running rental and a pickup, and what may go wrong on the way.
#include "demo/demo.h"

#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "claims/monthly/runs.h"
#include "customers/handover.h"
#include "demo/doors.h"
#include "demo/switch.h"
#include "platform/print/preview.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/later.h"
#include "vouchers/trips.h"

namespace {
QStringList stored(const QString &sql) {
  QStringList all;
  for (const Row &r : connection->rows(sql, {{"NO", dmdata.dmDEN_NO}})) {
    QStringList values;
    for (const Value &v : r.values) values << display(v);
    all << values.join(" ").trimmed();
  }
  return all;
}

// The days of the open pickup records, of their schedule rows, and of the visits
QString pickups() {
  const auto days = [](const QString &sql) { return stored(sql + " order by 1").join(",").remove("2026/"); };
  return days("select HIKIAGE_YODAY from HIKIAGE_MATI where DEN_NO = :NO") + " " +
         days(
             "select YOTEI_DAY from HAISOU_YOTEI"
             " where DEN_NO = :NO and C_F = 2 and HIKIAGE_DAY = YOTEI_DAY") +
         " " + days("select YOTEI_DAY from NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_COUDOU_CODE = 4");
}

QStringList totals() {
  return stored(
      "select TANI_GOUKEI, GM_URIAGEGOUKEI, GM_SOUSIIREGAKU, KOKUHO_GOUKEI, KOUHI_GOUKEI, RIYOU_GOUKEI"
      " from DEN_MAIN where DEN_NO = :NO");
}

QStringList running() {
  return stored(
      "select TANI2 from RENTARU_TYU where DEN_NO = :NO and HAJIME <= '2026-06-30' order by SUBINDEX");
}

constexpr qint64 made = 1049, ordered = 1032, delivered = 1056;  // the users of the sample firm's demos
void demoOf(qint64 user) {
  dmdata.signIn("手塚 誠一", 1, {});
  dmdata.dmDEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER and MITUMORI_F <= 2", {{"USER", user}});
}

void comesBack(int product) {
  run(
      QString("update HIKIAGE_DATA set HIKI_F = 2, JITU_HIKI_DAY = '2026-06-12'"
              " where DEN_NO = :NO and SYOUHIN_CODE = %1")
          .arg(product));
  run(QString(
      "update HAISOU_YOTEI set C_F = 3, HIKI_F = 2 where DEN_NO = :NO and SYOHIN_CODE = %1 and C_F = 2")
          .arg(product));
}

void confirmJune() {
  Clock::set({2026, 7, 1});
  committed([&](Transaction &t) { confirmMonth(t, {2026, 6}); });
}

QStringList claimed() {
  return stored(
      "select T.TANI2 from SERVICE_TEIKYOU T join DEN_SUB L on L.NO_ID = T.SUBNO_ID where L.DEN_NO = :NO"
      " order by L.SUBINDEX");
}

Step itsNumber() { return type("伝票番号", QString::number(dmdata.dmDEN_NO)); }

QList<Step> inRow(int row) {
  return QList{mark("KM-3000")} + QList<Step>(row, key(Qt::Key_Down)) + QList{key(Qt::Key_Return)};
}

void work(const QList<Step> &steps, bool (*screen)(QWidget *)) {
  operate(steps);
  screen(nullptr);
  ASSERT_TRUE(allDone());
}

QList<Step> startingOn(const QString &day) { return {type("今回開始日", day), type("初回レンタル日", day)}; }
const QList<Step> rented{press("レンタル切替"), press("閉じる")}, fetched{press("デモ引取"), press("閉じる")};
}  // namespace

TEST(Demo, goesFromTheTelephoneCallToARentalAndAPickup) {
  dmdata.signIn("手塚 誠一", 1, {});
  run("update SYOHIN_T set M_GENKA = 6000 where SYOCODE = 122");
  run("update SYOHIN_T set STANI = 50, M_TANKA = 500, M_GENKA = 200, DEI_F = 3, ZEIRITU = 0"
      " where SYOCODE = 131");
  Clock::set({2026, 6, 8});
  const QList<Step> taken{tab("デモ伝票作成"), press("デモ新規作成"), press("利用一覧"), choose("大澤 恵美"),
      type("配送日", "20260610"), pickIn("配送時間", "AM"), pickIn("終了時間", "PM"), reads("2026/06/17"),
      press("商品追加"), choose("特殊寝台貸与"), choose("KM-3000"), press("閉じる"), reads("引上依頼区分が"),
      press("OK"), pickIn("引上依頼区分", "当社が引上"), press("利用者"),
      press("閉じる"),  // the others are fetched like the first
      press("商品追加"), choose("特殊寝台付属品貸与"), choose("KM-R2"), press("閉じる"), press("商品追加"),
      key(Qt::Key_Escape), press("前入力"), press("閉じる"), press("発注・印刷")};
  const QList<Step> order{choose("未確認"), press("発注"), press("終了")};
  work(taken + order + order + order +
           QList{press("閉じる"), press("デモ納品書（受領含）"), reads("終了されていません"), press("OK"),
               press("閉じる"), press("閉じる")},
      show<Trentarumainfrm>);
  dmdata.dmDEN_NO = connection->integer("select max(DEN_NO) from DEN_MAIN where MITUMORI_F <= 2");
  EXPECT_EQ(totals(), QStringList("1100 11000 6400 9900 0 1100"));

  Clock::set({2026, 6, 10});
  work({tab("デモ伝票作成"), within("デモ納品完了", itsNumber()), within("デモ納品完了", press("伝票呼出")),
           press("納品完了"), press("OK"), type("デモ終了日", "20260619"), press("終了"),
           press("デモ納品書（受領含）"), reads("2026/06/19"), press("閉じる"), press("発行済みにする"),
           press("閉じる"), press("閉じる")},
      show<Trentarumainfrm>);
  EXPECT_EQ(pickups(), "06/19,06/19,06/19 06/19,06/19,06/19 06/19");
  EXPECT_EQ(running(), QStringList());

  Clock::set({2026, 6, 18});
  const QList<Step> called{tab("デモ伝票作成"), within("デモ伝票", itsNumber()), press("変更・レンタル切替"),
      press("レンタル伝票に切り替え"), pickIn("レンタル期間", "半月"), press("OK")};
  work(called + startingOn("20260618") + inRow(0) + rented + inRow(1) + rented +
           QList{press("印刷・終了"), reads("すべて終了していません"), press("OK")} + inRow(2) +
           QList{type("引上日", "20260620")} + fetched +
           QList{press("印刷・終了"), reads("レンタル印刷MENU"), press("閉じる"), press("デモ引上依頼書"),
               reads("2026/06/20"), press("閉じる"), press("閉じる"), press("閉じる")},
      show<Trentarumainfrm>);
  EXPECT_EQ(stored("select MITUMORI_F, KANRIXYOU_F, RENTARU_NISUU from DEN_MAIN where DEN_NO = :NO"),
      QStringList("12 1 13"));
  EXPECT_EQ(totals(), QStringList("525 5250 3100 4725 0 525"));
  EXPECT_EQ(pickups(), "06/20 06/20 06/20");
  EXPECT_EQ(stored("select MITUMORI_F from HAXTUTIXYU_T where DEN_NO = :NO order by SUB_NO"),
      QStringList({"12", "12", "2"}));
  EXPECT_EQ(running(), QStringList());

  work({press("終了")}, show<TRENTARU_KANRIXYOU_FRM>);
  EXPECT_EQ(running(), QStringList({"500", "25"}));
  EXPECT_EQ(pickups(), "06/20 06/20 06/20");
  EXPECT_EQ(stored("select FIRST_DAY from KAIGAKE_URIAGE_MASTER where DEN_NO = :NO"),
      QStringList({"2026/06/18", "2026/06/18"}));

  confirmJune();
  EXPECT_EQ(claimed(), QStringList({"500", "25"}));
}

TEST(DeliveredDemo, isNeitherClaimedNorInspected) {
  demoOf(delivered);
  // Of a rental that has ended
  run("update HON_MASTER set TENKEN_YOTEIDAY = '2026-07-10' where HON_CODE = 1056");
  confirmJune();
  EXPECT_EQ(claimed(), QStringList());
  EXPECT_EQ(stored("select YOTEI_DAY from RENTARU_TENKEN where HON_CODE = 1056"), QStringList());
}

TEST(DemoSwitch, rentsNothingThatHasComeBack) {
  demoOf(delivered);
  Voucher early;
  early.open(dmdata.dmDEN_NO);
  beginSwitch(early);
  comesBack(101);
  {
    Transaction t;
    EXPECT_THROW(writeSwitch(t, early), Refused);
  }
  work(QList{reads("引上済み"), press("OK"), pickIn("レンタル期間", "半月"), press("OK")} +
           startingOn("20260618") + QList{choose("KW-120")} + rented + QList{press("印刷・終了")},
      show<Trenhenfrm1>);
  EXPECT_EQ(stored("select HENKOUJIKOU, MITUMORI_F, TANI2 from DEN_SUB where DEN_NO = :NO order by SUBINDEX"),
      QStringList({"引取 2 0", "切替 12 300"}));
  EXPECT_EQ(pickups(), "  ");
}

TEST(DeliveredDemo, hasPickupPapersForWhatIsStillOut) {
  demoOf(delivered);
  comesBack(101);
  work({type("デモ終了日", "20260625"), press("終了"), press("決定")}, show<TDEMO_KANRIXYOU_HENFRM>);
  const Step namesOne = check([] {
    EXPECT_TRUE(previewed->says("KW-120"));
    EXPECT_FALSE(previewed->says("KW-110")) << "it has been fetched before";
  });
  for (const auto paper : {show<TDEMO_HIKITORIIRAI_FRM>, show<TDEMOHIKIAGE_JIXYUFRM>, show<Tdemo_HIKI_INFRM>,
           show<TDEMO_HIKI_INKIRIFRM>, show<TDEMOJIXYURIXYOU_KEIRIFRM>, show<TDEMO_HIKI_INSATUFRM>})
    work({namesOne, closeWindow()}, paper);
  work({reads("2026/06/25"), press("閉じる")}, show<TDEMO_HIKITORIIRAI_FRM>);
  comesBack(102);
  EXPECT_THROW(show<Trenhenfrm1>(nullptr), Refused);
}

TEST(OrderedDemo, isDeliveredOnTheDayThatItsCompletionNames) {
  demoOf(ordered);
  work({type("納品完了日", "20290615"), press("終了"), reads("明日以降は"), press("OK"),
           type("デモ終了日", "20620615"), press("終了"), reads("1年より先"), press("OK"),
           type("デモ終了日", "20260613"), type("納品完了日", "20260614"), press("終了"),
           reads("配送日の前の日付け"), press("OK"), type("デモ終了日", "20260620"), press("終了")},
      show<TDEMO_KANRIXYOUFRM>);
  EXPECT_EQ(stored("select distinct L.NOUHIN_DAY, P.NOUHIN_DAY"
                   " from DEN_SUB L join HIKIAGE_DATA P on P.SUB_NO = L.NO_ID where L.DEN_NO = :NO"),
      QStringList("2026/06/14 2026/06/14"));
}

TEST(DemoSwitch, chargesALineAgainThatWasToBeFetched) {
  demoOf(delivered);
  run("update HON_MASTER set SEIKATUHOGO_F = 2, KOUHI_RITU1 = 100, JIXYUKIXYUUSYA_NO = '1', FUTANSYA_NO = '2'"
      " where HON_CODE = 1056");
  const QList<Step> freeAtFirst{
      choose("KW-120"), press("デモ引取"), press("半月"), type("原価", "3000"), press("閉じる")};
  work(startingOn("20260618") + QList{choose("KW-110")} + fetched + QList{choose("KW-110")} + rented +
           freeAtFirst + QList{choose("KW-120"), press("閉じる"), reads("レンタル開始か"), press("OK")} +
           fetched + QList{press("印刷・終了")},
      show<Trenhenfrm1>);
  EXPECT_EQ(
      stored("select HENKOUJIKOU, H_F, RENTARU_KIKAN, STANI, M_TANKA, KOKUHO_SEIKYU, KOUHI_SEIKYU, HIKIAGE_F"
             " from DEN_SUB where DEN_NO = :NO order by SUBINDEX"),
      QStringList({"切替 1 半月 500 5000 2250 250 1", "引取 3 請求無 600 6000 0 0 1"}));
  EXPECT_EQ(totals(), QStringList("250 2500 1300 2250 250 0"));
}

TEST(DemoSwitch, leavesALineItsOwnHalfMonthAtTheRentalsCompletion) {
  demoOf(delivered);
  work(startingOn("20260615") + QList{choose("KW-110"), press("半月")} + rented + QList{choose("KW-120")} +
           rented + QList{press("印刷・終了")},
      show<Trenhenfrm1>);
  EXPECT_EQ(pickups(), "  ");
  work({press("終了")}, show<TRENTARU_KANRIXYOU_FRM>);
  EXPECT_EQ(running(), QStringList({"250", "600"}));
}

TEST(DemoSwitch, callsOffTheSupplierWhoWasToFetchItUntilItIsTakenBack) {
  demoOf(delivered);
  run("update DEN_SUB set HIKI_TAN_F = 2 where DEN_NO = :NO and KATASIKI = 'KW-110'");
  work(startingOn("20260618") + QList{choose("KW-110")} + rented + QList{choose("KW-120")} + rented +
           QList{press("印刷・終了"), reads("取り消し"), press("OK")},
      show<Trenhenfrm1>);
  work({press("削除確認"), press("削除"), reads("もう一度仕入先に依頼"), press("OK")},
      show<Trendenwasakujixyofrm>);
}

TEST(DemoSwitch, isInspectedTenDaysAfterItsStartWhereThatIsPutOff) {
  demoOf(delivered);
  work(startingOn("20260618") + QList{choose("KW-110")} + rented + QList{choose("KW-120")} + rented +
           QList{press("印刷・終了")},
      show<Trenhenfrm1>);
  const auto inspected = [] { return stored("select SYOKAI_TENKENBI from DEN_MAIN where DEN_NO = :NO"); };
  EXPECT_EQ(inspected(), QStringList("2026/06/28"));
  for (const auto &[start, day] : {std::pair("20260701", "2026/07/11"), {"20260620", "2026/06/30"}}) {
    const QString period = QString(start) == "20260620" ? "半月" : "全月";
    work({type("今回開始日", start), key(Qt::Key_Return), reads(period + "になります"), press("OK"),
             press("印刷・終了")},
        show<Trenhenfrm2>);
    EXPECT_EQ(inspected(), QStringList(day));
  }
}

TEST(DemoSwitch, fetchesNothingThatNeverCame) {
  demoOf(ordered);
  const QList<Step> next = QList{choose("確認"), type("引上日", "20260620")} + fetched;
  work(startingOn("20260618") + next + next +
           QList{press("印刷・終了"), reads("納品完了されていない商品は、引取にできません"), press("OK"),
               closeWindow(), press("OK")},
      show<Trenhenfrm1>);
}

TEST(DemoSwitch, isTakenBackWithoutForgettingWhatIsAtTheUsersHome) {
  demoOf(delivered);
  const auto deliveries = [] {
    return stored(
        "select distinct P.NOUHIN_DAY, Y.YOTEI_DAY from HIKIAGE_DATA P"
        " join HAISOU_YOTEI Y on Y.SUB_NO = P.SUB_NO and Y.C_F = 1 where P.DEN_NO = :NO");
  };
  const QString payers = "select HIYOU_F, HOKEN_RITU from DEN_MAIN where DEN_NO = :NO";
  const QStringList charged = totals(), paidBy = stored(payers);
  work(QList{type("配送日", "20260617"), pickIn("費用負担", "自己負担"), press("OK")} +
           startingOn("20260618") + QList{choose("KW-110"), press("半月")} + rented +
           QList{choose("KW-120")} + fetched + QList{press("印刷・終了")},
      show<Trenhenfrm1>);
  EXPECT_EQ(deliveries(), QStringList("2026/06/09 2026/06/09"));
  Voucher called;
  called.open(dmdata.dmDEN_NO);
  for (int once = 2; once--;) {  // a save that fails can be tried again
    Transaction t;
    EXPECT_NO_THROW(deleteRental(t, called));
  }
  work({reads("デモ引上予定に戻ります"), press("削除確認"), press("削除")}, show<Trendenwasakujixyofrm>);
  EXPECT_EQ(pickups(), "06/19,06/19 06/19,06/19 06/19");
  EXPECT_EQ(deliveries(), QStringList("2026/06/09 2026/06/09"));
  EXPECT_EQ(
      stored("select M.MITUMORI_F, M.KANRIXYOU_F, L.MITUMORI_F, O.MITUMORI_F from DEN_MAIN M"
             " join DEN_SUB L using (DEN_NO) join HAXTUTIXYU_T O on O.SUB_NO = L.NO_ID where M.DEN_NO = :NO"),
      QStringList({"2 2 2 2", "2 2 2 2"}));
  EXPECT_THROW(show<Trendenwasakujixyofrm>(nullptr), Refused);
  EXPECT_EQ(
      stored("select REN_SYOU_KAISI_DAY, SYOKAI_TENKENBI from DEN_MAIN where DEN_NO = :NO"), QStringList(""));
  EXPECT_EQ(stored("select H_F, RENTARU_KIKAN, M_KINGAKU from DEN_SUB where DEN_NO = :NO order by SUBINDEX"),
      QStringList({"1 全月 5000", "1 全月 6000"}));  // whoever rents it next is charged for both
  EXPECT_EQ(totals(), charged);
  EXPECT_EQ(stored(payers), paidBy);
  EXPECT_EQ(stored("select count(*) from DEN_SUB_KEIYAKU where DEN_NO = :NO"), QStringList("0"));
}

TEST(DemoSwitch, rentsNothingToWhoIsAwayButFetchesIt) {
  demoOf(delivered);
  run("update HON_MASTER set STOP_F = 1 where HON_CODE = 1056");
  work(startingOn("20260618") + QList{choose("KW-110")} + rented + QList{choose("KW-120")} + fetched +
           QList{press("印刷・終了"), reads("ご自宅に戻られていますか"), press("日付を変更する"),
               closeWindow(), press("OK")},
      show<Trenhenfrm1>);
  work(startingOn("20260618") + QList{choose("KW-110")} + fetched + QList{choose("KW-120")} + fetched +
           QList{press("印刷・終了")},
      show<Trenhenfrm1>);
}

TEST(OrderedDemo, isCompletedUpToTenDaysLaterLikeARental) {
  demoOf(ordered);
  work({type("納品完了日", "20260604"), press("終了"), reads("10日前以前"), press("OK"),
           type("納品完了日", "20260605"), key(Qt::Key_Tab), reads("2026/06/05"), closeWindow(), press("OK")},
      show<TDEMO_KANRIXYOUFRM>);
}

TEST(DemoSwitch, asksForAServiceOfThePreventionAndDecidesNothingByEnter) {
  demoOf(delivered);
  run("update HON_MASTER set NINTEI_F = '12', YOBOU_F = 2, TENKEN_YOTEIDAY = '2026-09-01'"
      " where HON_CODE = 1056");
  const Step enter = key(Qt::Key_Return);
  work(startingOn("20260618") + QList{reads("2026/09/01"), choose("KW-110"), type("引上日", "20260620"),
                                    enter, enter, enter, reads("2026/06/20"), press("レンタル切替"),
                                    press("閉じる"), reads("予防の場合は"), press("OK"), closeWindow(),
                                    press("OK"), closeWindow(), press("OK")},
      show<Trenhenfrm1>);
}

TEST(DemoSwitch, makesNoRentalWhenEveryLineIsFetched) {
  demoOf(delivered);
  const QStringList charged = totals();
  const auto card = [] {
    return stored(
        "select RENTARU_KAISI_DAY, TENKEN_YOTEIDAY, TATEMONO from HON_MASTER where HON_CODE = 1056");
  };
  work(QList{press("レンタル伝票に切り替え"), type("建物名", "東棟"), pickIn("費用負担", "自己負担"),
           press("OK")} +
           startingOn("20260618") + QList{choose("KW-110"), type("引上日", "20260622")} + fetched +
           QList{choose("KW-120")} + fetched +
           QList{press("印刷・終了"), reads("デモ引上印刷MENU"), press("閉じる")},
      show<Tdemohenmenufrm>);
  EXPECT_EQ(
      stored("select MITUMORI_F, KANRIXYOU_F, HIKIAGE_DAY, KANRIXYOU_DAY from DEN_MAIN where DEN_NO = :NO"),
      QStringList("2 2 2026/06/22"));
  EXPECT_EQ(pickups(), "06/19,06/22 06/19,06/22 06/19,06/22");
  EXPECT_EQ(totals(), charged);
  EXPECT_EQ(card(), QStringList("東棟"));
  EXPECT_EQ(stored("select HIYOU_F from DEN_MAIN where DEN_NO = :NO"), QStringList("1"));

  work(startingOn("20260615") + QList{choose("KW-110")} + rented + QList{choose("KW-120")} + rented +
           QList{press("印刷・終了")},
      show<Trenhenfrm1>);  // after all
  EXPECT_EQ(totals(), charged);
  EXPECT_EQ(pickups(), "  ");

  demoOf(made);
  work(QList{type("今回開始日", "20260618"), choose("確認")} + fetched +
           QList{press("印刷・終了"), reads("切り替える商品が、ありません"), press("OK"), closeWindow(),
               press("OK")},
      show<Trenhenfrm1>);
}

TEST(DemoSwitch, ordersWhatIsRentedOfADemoThatWasNotOrdered) {
  demoOf(made);
  work(QList{press("レンタル伝票に切り替え"), type("今回開始日", "20260618"), choose("確認")} + rented +
           QList{press("印刷・終了"), reads("未確認"), closeWindow(), press("OK"), reads("レンタル印刷MENU"),
               press("閉じる")},
      show<Tdemohenmenufrm>);
  EXPECT_EQ(
      stored("select M.MITUMORI_F, O.MITUMORI_F, O.H_F, L.RENTARU_KAISIDAY, L.SYURUI from DEN_MAIN M"
             " join DEN_SUB L using (DEN_NO) join HAXTUTIXYU_T O on O.SUB_NO = L.NO_ID where M.DEN_NO = :NO"),
      QStringList("11 12 0 2026/06/18 67"));
  EXPECT_EQ(pickups(), "  ");

  work({within("レンタル伝票", itsNumber()), key(Qt::Key_Return), choose("未確認"), press("発注"),
           press("終了"), press("閉じる"), reads("レンタル印刷MENU"), press("閉じる"), press("閉じる")},
      show<Trentarumainfrm>);
  EXPECT_EQ(stored("select MITUMORI_F from DEN_MAIN where DEN_NO = :NO"), QStringList("12"));
}

TEST(DeliveredDemo, movesOnlyWhatIsStillToBeFetchedAndChargesNothingAgain) {
  demoOf(delivered);
  comesBack(101);
  run("update HON_MASTER set HOKEN_RITU = 70 where HON_CODE = 1056");
  const QStringList before = totals();
  work({choose("KW-120"), press("店舗"), press("閉じる"), type("デモ終了日", ""), press("終了"),
           reads("引き上げけ予定日が"), press("OK"), type("デモ終了日", "20260625"), press("終了"),
           reads("まだ利用者宅にある商品"), press("決定")},
      show<TDEMO_KANRIXYOU_HENFRM>);
  EXPECT_EQ(pickups(), "06/25 06/25 06/25");
  EXPECT_EQ(stored("select HIKIAGE_YODAY from HIKIAGE_ZUMI where DEN_NO = :NO"), QStringList("2026/06/19"));
  EXPECT_EQ(stored("select DEMO_KANRIXYOU_DAY from DEN_MAIN where DEN_NO = :NO"), QStringList("2026/06/09"));
  EXPECT_EQ(
      stored(
          "select SYOHIN_CODE from DEN_SUB join CAMPANY_INF on HIKI_NAME = CAMPANY_NAME where DEN_NO = :NO"),
      QStringList("102"));
  EXPECT_EQ(totals(), before);
  EXPECT_EQ(running(), QStringList());
  work(
      {type("デモ終了日", "20260626"), press("終了"), tick("自走式車いす 標準型　2026/06/12"), press("決定")},
      show<TDEMO_KANRIXYOU_HENFRM>);
  EXPECT_EQ(stored("select HIKIAGE_YODAY from HIKIAGE_MATI where DEN_NO = :NO"),
      QStringList({"2026/06/26", "2026/06/26"}))
      << "its pickup had been recorded by mistake";
}

TEST(DeliveredDemo, staysWithWhoBuysItUnlessItIsFetchedAfterAll) {
  demoOf(delivered);
  const auto change = [](const QList<Step> &typed) {
    work(QList{choose("KW-120")} + typed + QList{press("閉じる"), press("終了")},
        show<TDEMO_KANRIXYOU_HENFRM>);
  };
  change({type("引上日", ""), press("閉じる"), reads("「引上なし」に"), press("OK"),
      type("引上時間", "引上なし")});
  EXPECT_EQ(pickups(), "06/19 06/19 06/19");
  work({check([] { EXPECT_FALSE(previewed->says("KW-120")); }), closeWindow()}, show<TDEMO_HIKITORIIRAI_FRM>);
  work({reads("引上なしの商品は、切替の対象になりません"), press("OK"), check([] {
          Voucher v;
          v.open(dmdata.dmDEN_NO);
          beginSwitch(v);
          EXPECT_EQ(v.lines.all().size(), 1);
        }),
           closeWindow()},
      show<Trenhenfrm1>);
  change({type("引上日", "20260620"), type("引上時間", "AM")});
  EXPECT_EQ(pickups(), "06/19,06/20 06/19,06/20 06/19,06/20");
}

TEST(DeliveredDemo, isPricedByTheCardAndFetchedByWhoSuppliedIt) {
  demoOf(delivered);
  run("update HON_MASTER set HOKEN_RITU = 70 where HON_CODE = 1056");
  run("update HAXTUTIXYU_T set H_F = 2 where DEN_NO = :NO and SYOU_CODE = 101");
  const Step asksForOne = check([] {
    EXPECT_TRUE(previewed->says("KW-120"));
    EXPECT_FALSE(previewed->says("KW-110"));
    EXPECT_TRUE(previewed->says("引上依頼\n引上先")) << "who fetches, and where: as the lines say it";
  });
  const auto none = [] { run("update HAXTUTIXYU_T set H_F = 2 where DEN_NO = :NO"); };
  work({press("レンタルになった場合の料金案内"), reads("3,300"), closeWindow(), press("デモ引上依頼書"),
           asksForOne, closeWindow(), check(none), press("デモ引上依頼書"),
           reads("引き上げ予定は、ありません"), press("OK"), closeWindow()},
      show<Tinsatufrm2>);
  const Step insuranceBearsTheRest = check([] { EXPECT_TRUE(previewed->says("3,500")) << "of 5,000"; });
  work({reads("3,300"), insuranceBearsTheRest, closeWindow()}, show<Treninfrm>);
  work({reads("3,300"), closeWindow()}, show<Tdemodeninfrm>);
}

TEST(DemoSwitch, completesOnlyWhatIsRentedAlsoWhereSomeOfItComesLater) {
  Voucher v;
  v.start(Business::Rental, "レンタル");
  v.header.set("MITUMORI_F", Stage::Ordered);
  for (const auto &[stage, day] : {std::pair(Stage::DemoOrdered, QDate(2026, 6, 9)),
           {Stage::Ordered, {2026, 6, 15}}, {Stage::Ordered, {2026, 7, 3}}})
    put(v.lines, v.lines.add(), {{"MITUMORI_F", stage}, {"NOUHIN_DAY", day}});
  takeWhatHasCome(v);
  EXPECT_EQ(v.lines.size(), 1);
}

TEST(OrderedDemo, keepsOrdersAndDeliveriesInStepWithItsLines) {
  demoOf(ordered);
  work({type("デモ終了日", "20260705"), mark("163"), press("商品削除"), press("OK"), choose("162"),
           type("原価", "999"), press("閉じる"), press("商品追加"), key(Qt::Key_Escape), press("前入力"),
           type("原価", "777"), press("閉じる"), press("印刷終了"), reads("取り消しを連絡"), press("OK")},
      show<Tdemohenkoufrm2>);
  EXPECT_EQ(stored("select O.SYOU_CODE, O.M_GENKA, O.H_F, O.HAXTUTIYU_DAY, L.HIKIAGE_DAY, Y.YOTEI_DAY"
                   " from HAXTUTIXYU_T O left join DEN_SUB L on L.NO_ID = O.SUB_NO"
                   " left join HAISOU_YOTEI Y on Y.SUB_NO = L.NO_ID where O.DEN_NO = :NO order by O.NO_ID"),
      QStringList(
          {"162 999 1 2026/06/15 2026/07/05 2026/06/19", "162 777 0 2026/06/15 2026/07/05 2026/06/19"}));
}

TEST(OrderedDemo, isFetchedFromWhereItsUserHasMovedBeforeItCame) {
  const auto move = [](const QString &address) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", dmdata.dmHON_CODE}});
    card.set("ADDRESS", address);
    committed([&](Transaction &t) { saveCard(t, card); });
  };
  const QString places = "select distinct H_ADDRESS, HIKI_ADRESS from DEN_SUB where DEN_NO = :NO";
  demoOf(dmdata.dmHON_CODE = ordered);
  move("松本市新町1");
  EXPECT_EQ(stored(places), QStringList("松本市新町1 松本市新町1"));
  work({type("住所", "松本市新町2"), press("印刷終了"), reads("新しい住所を連絡"), press("OK")},
      show<Tdemohenkoufrm2>);
  EXPECT_EQ(stored(places), QStringList("松本市新町2 松本市新町2"));
  work({type("配送日", "20260615"), press("終了")}, show<TDEMO_KANRIXYOUFRM>);
  move("松本市新町3");
  EXPECT_EQ(stored(places), QStringList("松本市新町2 松本市新町2")) << "it still stands there";
}

TEST(OrderedDemo, goesBackAfterItsDeliveryWhereverThatIsMoved) {
  demoOf(ordered);
  run("update DEN_SUB set HINMEI = '手すり' || SUBINDEX, HIKI_TAN_F = 3 - SUBINDEX where DEN_NO = :NO");
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 7, 31};
  work({cell("手すり1", "予定日", "2026/07/01"), reads("仕入先に連絡してください"), press("OK"),
           press("終了"), reads("手すり1　2026/06/29\u00A0→\u00A02026/07/08"), press("OK")},
      show<Thaisouyofrm2>);
  EXPECT_EQ(
      stored(
          "select M.HIKIAGE_DAY, L.HIKIAGE_DAY, V.YOTEI_DAY from DEN_MAIN M join DEN_SUB L using (DEN_NO)"
          " join NIXTUPOU_YOTEI V on V.DEN_NO = M.DEN_NO and V.YOTEI_COUDOU_CODE = 4 where M.DEN_NO = :NO"),
      QStringList({"2026/07/08 2026/07/08 2026/07/08", "2026/07/08 2026/07/08 2026/07/08"}));
}

TEST(OrderedDemo, thatIsPutOffConcernsItsSupplierThoughItWasCompletedForItsPapers) {
  demoOf(ordered);
  run("update DEN_SUB set HINMEI = '手すり' || SUBINDEX where DEN_NO = :NO");
  run("update HAXTUTIXYU_T set HAISOU_F = 2, NYUKA_YO_DAY = '2026-06-16' where DEN_NO = :NO");  // moved since
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 7, 31};
  work({press("終了")}, show<TDEMO_KANRIXYOUFRM>);
  work({cell("手すり1", "予定日", "2026/07/01"), reads("仕入先に連絡してください"), press("OK"),
           press("終了"), reads("納品完了済み"), press("OK"), reads("に移しました"), press("OK")},
      show<Thaisouyofrm2>);
}

TEST(OrderedDemo, goesBackAWeekAfterTheLastOfItHasComeAndSaysSo) {
  demoOf(ordered);
  const qint64 last =
      connection->integer("select max(NO_ID) from DEN_SUB where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
  committed([&](Transaction &t) { moveTrips(t, dmdata.dmDEN_NO, {last}, {2026, 6, 26}); });
  work({type("デモ終了日", "20260624"), press("印刷終了"), reads("デモ終了日は、2026/07/03になります"),
           press("OK")},
      show<Tdemohenkoufrm2>);
}

TEST(OrderedDemo, goesBackAfterTheNextVisitWhereNobodyWasThere) {
  demoOf(ordered);
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-01' where DEN_NO = :NO and YOTEI_COUDOU_CODE = 3");
  work({type("デモ終了日", "20260630"), press("印刷終了"), reads("次の訪問は、2026/07/01の予定です。"),
           press("OK"), type("デモ終了日", "20260703"), press("印刷終了")},
      show<Tdemohenkoufrm2>);
  EXPECT_EQ(stored("select HIKIAGE_DAY from DEN_MAIN where DEN_NO = :NO"), QStringList("2026/07/03"));

  // Once that visit is reported there is no next one.
  const QString its = "CODE, DEN_NO, RENDAN_F, BUNRUI_F, YOTEI_COUDOU_CODE, YOTEI_DAY, MOTO_YOTEI_DAY";
  const QString visit = " from NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_COUDOU_CODE = 3";
  run("insert into NIXTUPOU_YOTEI_ZUMI (NO_ID, " + its + ") select NO_ID, " + its + visit);
  run("delete" + visit);
  work({type("デモ終了日", "20260630"), press("印刷終了")}, show<Tdemohenkoufrm2>);
}

TEST(OrderedDemo, isCompletedOrSwitchedByOnlyOneOfTwo) {
  demoOf(ordered);
  Voucher first, second, third;
  for (Voucher *v : {&first, &second, &third}) {
    v->open(dmdata.dmDEN_NO);
    v->refreshUser();
    v->header.set("DEMO_KANRIXYOU_DAY", Clock::today());
  }
  committed([&](Transaction &t) { completeDemoDelivery(t, first); });
  Transaction late;
  EXPECT_THROW(completeDemoDelivery(late, second), Refused);
  EXPECT_THROW(writeSwitch(late, third), Refused);
}

TEST(KeptDemo, goesByWhoPaysThoughItWasKeptWithoutAnOk) {
  demoOf(made);
  work({pickIn("費用負担", "自己負担"), press("OK"), press("印刷・終了")}, show<Tdemohenkoumaefrm>);
  work({press("デモ発注")}, show<Tdemohenkoumaefrm>);
  EXPECT_EQ(stored("select M.MITUMORI_F, M.KANRIXYOU_F, M.KOKUHO_GOUKEI, O.MITUMORI_F from DEN_MAIN M"
                   " join HAXTUTIXYU_T O using (DEN_NO) where DEN_NO = :NO"),
      QStringList("1 1 0 2"));
}

TEST(KeptDemo, isFetchedThoughItWasOrderedLater) {
  demoOf(made);
  work({tab("デモ伝票作成"), within("デモ伝票", itsNumber()), press("変更・レンタル切替"),
           press("デモ内容変更"), type("配送日", "20260615"), press("デモ発注"), choose("未確認"),
           press("発注"), press("終了"), press("閉じる"), press("閉じる"),
           within("デモ納品完了", itsNumber()), within("デモ納品完了", press("伝票呼出")), press("納品完了"),
           press("OK"), press("終了"), press("閉じる"), press("閉じる")},
      show<Trentarumainfrm>);
  EXPECT_EQ(pickups(), "06/22 06/22 06/22");
}

TEST(NewDemo, takesItsDaysOnlyWithinTheirWindows) {
  Clock::set({2024, 3, 15});
  Voucher v;
  endByDelivery(v);
  for (const DayWindow &w : demoDays()) limitDay(v.header, w);
  startDemo(v);
  const std::tuple<const char *, QDate, bool> cases[]{
      {"NOUHIN_DAY", {2024, 3, 1}, false},
      {"NOUHIN_DAY", {2024, 3, 31}, false},
      {"NOUHIN_DAY", {2024, 3, 2}, true},
      {"NOUHIN_DAY", {2024, 3, 30}, true},
      {"HIKIAGE_DAY", {2024, 3, 29}, false},
      {"HIKIAGE_DAY", {2024, 3, 30}, true},
      {"HIKIAGE_DAY", {2024, 5, 15}, true},
      {"HIKIAGE_DAY", {2024, 5, 16}, false},
  };
  for (const auto &[column, day, taken] : cases) {
    try {
      v.header.set(column, day);
    } catch (const Refused &) {}
    EXPECT_EQ(v.header.day(column) == day, taken) << column << display(day).toStdString();
  }
}
