// An ended rental is told to its user, planned, moved, fetched and found again.
#include <gtest/gtest.h>

#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/reports/report.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/doors.h"
#include "customers/customer.h"
#include "platform/print/preview.h"
#include "rental/delivery/doors.h"
#include "rental/lines/decision.h"
#include "rental/lines/doors.h"
#include "rental/pickups/completion.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/rental/one_user.h"
#include "vouchers/charge.h"

using namespace oneUser;

namespace {
const QString rented = "DEN_SUB where HON_CODE = :USER and KENMEI_F = 1 and MITUMORI_F = 12";

QString bed(const QString &columns) {
  return stored("select " + columns + R"( from DEN_SUB S join HIKIAGE_DATA P on P.SUB_NO = S.NO_ID
      join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID and Y.C_F > 1 where S.HINMEI = '寝台A')");
}

Step says(const QString &words) {
  return check([=] { EXPECT_TRUE(previewed->says(words)) << previewed->first().words().toStdString(); });
}

void openSchedule(const QList<Step> &steps) {
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 6, 30};
  operate(steps);
  show<Thaisouyofrm2>(nullptr);
  EXPECT_TRUE(allDone());
}

void write(DailyReport &report) {
  Transaction t;
  report.write(t);
  t.commit();
}

QString visitsOf(qint64 customer, qint64 action) {
  return QString(" from NIXTUPOU_YOTEI where CODE = %1 and YOTEI_COUDOU_CODE = %2").arg(customer).arg(action);
}

// Who drives there today finds nobody, and comes again. Gives his report.
qint64 findNobody(qint64 customer, qint64 action, QDate again) {
  DailyReport report(drawn(newNumber), 1, Clock::today());
  put(report.header, 0,
      {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
          {"SYURIXYOU_KIXYORI", 900}});
  put(report.lines, report.addLine(),
      {{"TAISXYOU_CODE", Target::User}, {"CODE", customer}, {"NAME", "利用者"}, {"KOUDOU_CODE", action},
          {"YOTEI_NOID", stored("select max(NO_ID)" + visitsOf(customer, action)).toLongLong()},
          {"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_COUDOU_CODE", action}, {"YOTEI_DAY", again},
          {"KAISI_TIME", QTime(10, 0)}, {"SYURIXYOU_TAIMU", QTime(10, 30)}});
  write(report);
  return report.header.integer("NO_ID");
}

// The bed has ended and the walker begins, each with half a month.
struct EndedBed : testing::Test {
  void SetUp() override {
    run("update HON_MASTER set HOKEN_RITU = 90 where HON_CODE = :USER");
    run("update DEN_MAIN set HOKEN_RITU = 90 where HON_CODE = :USER");
    const QString set = "update DEN_SUB set RENTARU_KIKAN_F = 2, ZEI_F = 3, HIYOU_F = 1, SEIKATUHOGO_F = 1, ";
    const QString line = " where HON_CODE = :USER and KENMEI_F = 1 and MITUMORI_F = 12 and SUBINDEX = ";
    run(set + "HINMEI = '寝台A', STANI = 1000, M_TANKA = 10000, STOP_F = 2, TAIIN_DAY = '2026-05-02'" + line +
        "1");
    run(set + "HINMEI = '歩行器B', STANI = 305, M_TANKA = 3050, RENTARU_KAISIDAY = '2026-06-20'" + line +
        "2");
    Transaction t;
    RowSet lines("DEN_SUB");
    lines.load(t, "select * from " + rented + " order by SUBINDEX", {{"USER", user}});
    markEnd(lines, 0,
        {.what = Decision::End, .day = {2026, 6, 12}, .pickupDay = {2026, 6, 15}, .pickupTime = "AM"});
    for (int i : {0, 1}) MEISAI_KEISAN(lines, i, 90);
    lines.apply(t);
    requestPickups(t, {lines[0].integer("NO_ID")});
    t.commit();
    dmdata.dmHON_CODE = user;
  }
};
}  // namespace

TEST_F(EndedBed, isOnThePapersOfTheMonthWhichReckonTheNextOneInFull) {
  operate({press("利用者向け利用料金案内"), says("終了\n2026/06/12まで"), says("寝台A\n500\n0"),
      says("歩行器B\n157\n305"), says("657\n305"), closeWindow(), press("ケアマネ用利用内容報告"),
      says("652\n305"), closeWindow(), check([] { EXPECT_EQ(bed("S.HIKIAGE_F"), "1"); }),
      press("引き上げ書印刷"), says("レンタル引上報告書"), closeWindow(), press("発行済みにする"),
      closeWindow()});
  show<TRIYOURIXYOUKINFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("select HIKIAGE_F from " + rented + " order by SUBINDEX"), "2 1");
}

TEST_F(EndedBed, hasAFeeGuideThatForetellsWhatTheConfirmationCharges) {
  run("update HON_MASTER set HOKEN_RITU = 80 where HON_CODE = :USER");  // by a later voucher
  operate({press("利用者向け利用料金案内"), says("歩行器B\n157\n610"), closeWindow(), closeWindow()});
  show<TRIYOURIXYOUKINFRM>(nullptr);
  EXPECT_TRUE(allDone());

  Clock::set({2026, 7, 1});
  Transaction t;
  confirmMonth(t, {2026, 6});
  t.commit();
  EXPECT_EQ(stored("select RIYOUSA_SEIKYU from DEN_SUB where HINMEI = '歩行器B'"), "610");
}

TEST_F(EndedBed, leavesAWalkerThatStaysInsuredThoughTheCardHasNoShare) {
  run("update HON_MASTER set HOKEN_RITU = 0 where HON_CODE = :USER");
  Clock::set({2026, 7, 1});
  Transaction t;
  confirmMonth(t, {2026, 6});
  t.commit();
  EXPECT_EQ(stored("select KOKUHO_SEIKYU, RIYOUSA_SEIKYU from DEN_SUB where HINMEI = '歩行器B'"), "2745 305");
}

TEST(FeeGuide, chargesNothingForWhatIsSuspendedAllMonth) {
  dmdata.dmHON_CODE = 1007;  // since May, with 650 units and 650 yen on his lines
  operate({press("利用者向け利用料金案内"), says("合計\n0"), closeWindow(), press("ケアマネ用利用内容報告"),
      says("0\nなし\n0"), says("合計\n0"), closeWindow(), closeWindow()});
  show<TRIYOURIXYOUKINFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST_F(EndedBed, hasPapersUntilItIsFetched) {
  const auto print = [](const QList<Step> &steps) {
    operate(steps + QList<Step>{closeWindow()});
    show<TRIYOURIXYOUKINFRM>(nullptr);
    EXPECT_TRUE(allDone());
  };
  const QList<Step> papers{press("引き上げ書印刷"), says("寝台A"), closeWindow(), press("キャンセル")},
      fax{press("レンタル引上依頼"), says("寝台A"), closeWindow()};
  Clock::set({2026, 7, 3});
  print(papers + fax);
  Transaction t;
  completePickup(t, bed("P.NO_ID").toLongLong(), {{2026, 7, 2}, {2026, 7, 3}, "手塚 誠一", 1});
  t.commit();
  print({press("引き上げ書印刷"), reads("引上予定はありません"), press("OK"), press("レンタル引上依頼"),
      reads("引き上げ予定は、ありません"), press("OK")});
  Clock::set({2026, 6, 30});
  print(papers + QList<Step>{press("レンタル引上依頼"), reads("引き上げ予定は、ありません"), press("OK")});
}

TEST_F(EndedBed, isOnItsPapersAsItsLastMonthWasCharged) {
  Clock::set({2026, 7, 3});
  Transaction t;
  confirmMonth(t, {2026, 6});
  t.run(
      "update SERVICE_TEIKYOU set TANI2 = 1000, RIYOUSA_SEIKYU = 1000 where HINMEI = '寝台A'");  // after all
  t.commit();
  operate({press("引き上げ書印刷"), says("1,000\n1,000"), closeWindow(), press("キャンセル"), closeWindow()});
  show<TRIYOURIXYOUKINFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST_F(EndedBed, isMovedFetchedLateAndFoundInTheHistory) {
  run("update DEN_SUB set HIKIAGE_F = 2, HIKI_TAN_F = 2 where HINMEI = '寝台A'");
  openSchedule({cell("寝台A", "予定日", "2026/06/16"), reads("仕入先に連絡してください"), press("OK"),
      press("印刷終了"), says("仕入先へ引上依頼"),  // so that no driver goes, too
      closeWindow()});
  EXPECT_EQ(bed("S.HIKIAGE_F"), "1") << "its papers have the old day";
  EXPECT_EQ(bed("S.HIKIAGE_DAY, Y.YOTEI_DAY, Y.HIKIAGE_DAY, P.HIKIAGE_YODAY"),
      "2026/06/16 2026/06/16 2026/06/16 2026/06/16");

  Clock::set({2026, 6, 18});
  dmdata.signIn("手塚 誠一", 1, {});
  operate({choose("寝台A"), press("引上完了"), reads("引き上げ日を入力してください"), press("OK"),
      type("引上日", "2026/06/17"), press("閉じる"), reads("引上完了が、されていません"), press("OK"),
      press("引上完了"), type("引上日", "2026/06/18"), enterTo("引上完了"), key(Qt::Key_Return),
      key(Qt::Key_Return), choose("寝台A"), reads("2026/06/18"), press("閉じる"), press("デモ"),
      press("終了")});
  EXPECT_TRUE(show<THIKIAGE_KANRIXYOU>(nullptr) && allDone());
  EXPECT_EQ(bed("P.HIKI_TIXYOUKA_DAY, P.TIXYOUKA_F, P.KAKUNIN_DAY, Y.C_F"), "2 5 2026/06/18 3");

  operate({press("引き上げ書印刷"), says("2026/06/18"), closeWindow(), press("キャンセル"), closeWindow()});
  dmdata.dmHON_CODE = user;
  show<TRIYOURIXYOUKINFRM>(nullptr);
  EXPECT_TRUE(allDone());

  dmdata.dmKIKAN_DAY2 = {2026, 6, 18};
  dmdata.dmFIRSTDAY = {2026, 6, 30};
  operate({press("超過分"), choose("寝台A"), reads("手塚 誠一"), press("閉じる"), press("終了")});
  show<THIKIAGE_RIREKIZEN_FRM>(nullptr);
  EXPECT_TRUE(allDone());
}

// The family keeps the bed.
TEST_F(EndedBed, staysOnceItsEndCannotBeTakenBackAnyMore) {
  const QString open = "select count(*) from HIKIAGE_MATI where HINMEI = '寝台A'",
                trips =
                    "select count(*) from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO"
                    " where S.HINMEI = '寝台A' and Y.C_F > 1";
  Clock::set({2026, 6, 18});
  dmdata.signIn("手塚 誠一", 1, {});
  const QList<Step> keep{choose("寝台A"), press("引上取消")};
  operate(keep + QList<Step>{reads("まだ取り消せます"), press("OK"), closeWindow(), closeWindow()});
  show<THIKIAGE_KANRIXYOU>(nullptr);
  EXPECT_TRUE(allDone());

  Transaction t;
  completePickup(t, bed("P.NO_ID").toLongLong(), {{2026, 6, 18}, {2026, 6, 18}, "手塚 誠一", 1});
  t.run("update SERVICEDAY set SIMEDAY = date '2026-06-30'");
  t.commit();
  EXPECT_EQ(stored(open), "0");
  dmdata.dmKIKAN_DAY2 = {2026, 6, 18};
  dmdata.dmFIRSTDAY = {2026, 6, 30};
  operate({choose("寝台A"), press("引上完了取消"), press("OK"), press("終了")});
  show<THIKIAGE_RIREKIZEN_FRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored(open), "1") << "it was recorded by mistake";

  operate(keep + QList<Step>{press("閉じる"), press("終了"), reads("新しいレンタル伝票"), press("OK")});
  EXPECT_TRUE(show<THIKIAGE_KANRIXYOU>(nullptr) && allDone());
  EXPECT_EQ(stored(open) + stored(trips), "00");
  EXPECT_EQ(stored("select END_F, HIKIAGE_DAY from DEN_SUB where HINMEI = '寝台A'"), "1 ");

  run("update DEN_SUB set HIKI_TAN_F = 2 where HINMEI = '寝台A'");
  operate({choose("寝台A"), press("引上待ちに戻す"), press("OK"), reads("もう一度仕入先に"), press("OK"),
      press("終了")});
  show<THIKIAGE_RIREKIZEN_FRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored(open) + stored(trips) + stored("select count(*)" + visitsOf(user, Activity::RentalPickup)),
      "111")
      << "it was called off by mistake";
}

TEST_F(EndedBed, isFetchedNoEarlierThanItCame) {
  dmdata.signIn("手塚 誠一", 1, {});
  operate({choose("寝台A"), type("引上日", "20160615"), press("引上完了"), reads("その前の日付け"),
      press("OK"), closeWindow(), press("OK"), closeWindow()});
  EXPECT_FALSE(show<THIKIAGE_KANRIXYOU>(nullptr));
  EXPECT_TRUE(allDone());

  const QString demo = " DEN_SUB where HON_CODE = :USER and MITUMORI_F = 2";
  run("update DEN_SUB set HIKIAGE_DAY = NOUHIN_DAY - 1 where HON_CODE = :USER and MITUMORI_F = 2");
  Transaction t;
  EXPECT_THROW(requestPickups(t, {stored("select first 1 NO_ID from" + demo).toLongLong()}), Refused);
}

TEST_F(EndedBed, hasItsSupplierCalledAlsoWhenOnlyTheHourChanges) {
  run("update DEN_SUB set HIKI_TAN_F = 2 where HINMEI = '寝台A'");
  openSchedule({cell("寝台A", "時間", "PM"), press("終了"), reads("寝台A　2026/06/15　PM"), press("OK")});
  openSchedule({cell("寝台A", "予定日", "2026/06/16"), reads("仕入先に連絡してください"), press("OK"),
      cell("寝台A", "時間", "AM"), press("終了"), reads("2026/06/16　AM"), press("OK")});
}

TEST_F(EndedBed, keepsTheDayThatAColleagueGaveItWhileTheScheduleWasOpen) {
  const auto colleague = [] {
    run("update DEN_SUB set HIKIAGE_DAY = '2026-06-22' where HINMEI = '寝台A'");
    Transaction t;
    requestPickups(t, {bed("S.NO_ID").toLongLong()});
    t.commit();
  };
  openSchedule({check(colleague), cell("寝台A", "時間", "14時"), press("終了")});
  EXPECT_EQ(bed("S.HIKIAGE_DAY, Y.YOTEI_DAY, S.HIKIAGE_TIME"), "2026/06/22 2026/06/22 14時");
}

TEST_F(EndedBed, isLeftOutOfTheCompletionOnceAColleagueHasTakenItsEndBack) {
  const auto colleague = [] {
    run("update DEN_SUB set END_F = 0, HIKIAGE_DAY = null where HINMEI = '寝台A'");
    Transaction t;
    requestPickups(t, {bed("S.NO_ID").toLongLong()});
    t.commit();
  };
  const QString other = "select HIKI_F from HIKIAGE_DATA where HON_CODE = :USER and MITUMORI_F = 2";
  dmdata.signIn("手塚 誠一", 1, {});
  const auto fetch = [](const QString &goods) {
    return QList<Step>{choose(goods), type("引上日", "20620615"), press("引上完了"), reads("明日以降は"),
        press("OK"), type("引上日", "20260615"), press("引上完了"), press("閉じる")};
  };
  operate(fetch("寝台A") +
          fetch(stored("select HINMEI from HIKIAGE_DATA where HON_CODE = :USER and MITUMORI_F = 2")) +
          QList<Step>{check(colleague), press("終了"), reads("寝台A"), press("OK")});
  EXPECT_TRUE(show<THIKIAGE_KANRIXYOU>(nullptr) && allDone());
  EXPECT_EQ(stored(other), "2");
}

TEST_F(EndedBed, isNotDrivenToOnceItWasFetchedBefore) {
  const auto visits = [] {
    return std::ranges::count_if(Plans(Customer::User, user).schedules.all(),
        [](const Row &item) { return item.integer("YOTEI_COUDOU_CODE") == Activity::RentalPickup; });
  };
  openSchedule({cell("寝台A", "予定日", "2026/06/25"), press("終了")});
  EXPECT_EQ(visits(), 1);
  Transaction t;
  completePickup(t, bed("P.NO_ID").toLongLong(), {testDay, testDay, "手塚 誠一", 1});
  t.commit();
  EXPECT_EQ(visits(), 0);
  run("update DEN_SUB set END_F = 0, HIKIAGE_DAY = null where HINMEI = '寝台A'");
  Transaction back;
  requestPickups(back, {bed("S.NO_ID").toLongLong()});
  back.commit();
  EXPECT_EQ(visits(), 0) << "he rents on";
}

TEST_F(EndedBed, isNotDrivenToAgainOnceItWasFetchedBefore) {
  const auto days = [] {
    QStringList all;
    for (const Row &item : Plans(Customer::User, user).schedules.all())
      if (item.integer("YOTEI_COUDOU_CODE") == Activity::RentalPickup) all << display(item["YOTEI_DAY"]);
    return all.join(' ');
  };
  findNobody(user, Activity::RentalPickup, {2026, 6, 22});
  EXPECT_EQ(days(), "2026/06/22");
  Transaction earlier;
  completePickup(
      earlier, bed("P.NO_ID").toLongLong(), {testDay.addDays(2), testDay.addDays(2), "手塚 誠一", 1});
  earlier.commit();
  EXPECT_EQ(days(), "");
}

TEST_F(EndedBed, isLoadedLikeADeliveryOnTheDayOnWhichWhoeverFoundNobodyComesAgain) {
  run("update DEN_SUB set HINMEI = '歩行器' || SUBINDEX where HON_CODE = 1045 and KENMEI_F = 1");
  run("delete from HAISOU_YOTEI where SUB_NO in (select NO_ID from DEN_SUB where HINMEI = '歩行器2')");
  const struct {
    qint64 customer, action;
    QString goods, done;
  } trips[]{
      {1045, Activity::RentalDelivery, "歩行器1", "update DEN_SUB set KANRIXYOU_F = 2 where HON_CODE = 1045"},
      {user, Activity::RentalPickup, "寝台A", "update HAISOU_YOTEI set C_F = 3 where C_F = 2"},
  };
  for (const auto &[customer, action, goods, done] : trips) {
    qint64 number = 0;
    const auto absent = [&](int day, int again) {
      Clock::set({2026, 6, day});
      number = findNobody(customer, action, {2026, 6, again});
    };
    const auto correct = [&](const std::function<void(DailyReport &)> &how) {
      DailyReport report(number);
      how(report);
      write(report);
    };
    const auto forget = [&] { correct([](DailyReport &r) { r.removeLine(0); }); };
    const auto move = [&](const QString &day) { openSchedule({cell(goods, "予定日", day), press("終了")}); };
    const struct {
      const char *what;
      std::function<void()> happens;
      int goes;
    } events[]{
        {"he comes again", [&] { absent(19, 22); }, 22},
        {"he meant another day",
            [&] { correct([](DailyReport &r) { r.lines.set(0, "YOTEI_DAY", QDate(2026, 6, 23)); }); }, 23},
        {"the office moves it", [&] { move("2026/06/25"); }, 25},
        {"his report is deleted", forget, 25},
        {"he comes a third time", [&] { absent(25, 27); }, 27},
        {"that report is deleted", forget, 25},
        {"once more", [&] { absent(25, 27); }, 27},
        {"the office leaves it on its day", [&] { move("2026/06/25"); }, 25},
    };
    const auto isLoaded = [&](int day) {
      dmdata.dmKIKAN_DAY1 = dmdata.dmKIKAN_DAY2 = {2026, 6, day};
      bool isOnPaper = false;
      operate({press("印刷終了"), check([&] { isOnPaper = previewed->says(goods); }), closeWindow()});
      EXPECT_TRUE(show<Thaisouyofrm2>(nullptr) && allDone());
      return isOnPaper;
    };
    for (const auto &event : events) {
      SCOPED_TRACE(goods.toStdString() + ": " + event.what);
      event.happens();
      EXPECT_EQ(stored("select extract(day from YOTEI_DAY)" + visitsOf(customer, action)),
          QString::number(event.goes));
      EXPECT_TRUE(isLoaded(event.goes));
    }
    absent(25, 27);
    run(done);
    EXPECT_FALSE(isLoaded(27)) << "a colleague was there before";
  }
}

TEST_F(EndedBed, isFetchedByItsSupplierOnTheDayOnWhichSomebodyComesAgain) {
  run("update DEN_SUB set HIKI_TAN_F = 2 where HINMEI = '寝台A'");
  Clock::set({2026, 6, 19});
  run("delete from NIXTUPOU_YOTEI where YOTEI_DAY = '2026-06-22'");
  findNobody(user, Activity::RentalPickup, {2026, 6, 22});
  run("update NIXTUPOU_YOTEI set NAME = '利用者' where NAME is null");
  dmdata.dmTANTOU_SYAINCODE =
      stored("select SYAIN_CODE" + visitsOf(user, Activity::RentalPickup)).toLongLong();
  operate({choose("2026/06/22"), type("予定日", "20260623"), press("閉じる"), press("終了"),
      press("一緒に変更"), reads("寝台A　2026/06/22\u00A0→\u00A02026/06/23"), press("OK")});
  EXPECT_TRUE(show<TSUKE_MENTEFRM>(nullptr) && allDone());
}

TEST_F(EndedBed, isReplacedAndPaidForFromTheDayOnWhichSomebodyCameAgain) {
  Clock::set({2026, 6, 19});
  findNobody(1045, Activity::RentalDelivery, {2026, 6, 22});
  Clock::set({2026, 6, 24});
  dmdata.dmDEN_NO =
      stored("select DEN_NO from DEN_MAIN where HON_CODE = 1045 and KANRIXYOU_F = 1").toLongLong();
  operate({press("終了")});
  EXPECT_TRUE(show<TRENTARU_KANRIXYOU_FRM>(nullptr) && allDone());
  EXPECT_EQ(stored("select distinct S.RENTARU_KAISIDAY, S.NOUHIN_DAY, P.FIRST_DAY, S.KANRIXYOU_DAY"
                   " from KAIGAKE_URIAGE_MASTER P join DEN_SUB S on S.NO_ID = P.SUB_NO"
                   " where S.HON_CODE = 1045 and P.K_F = 1 and P.DEN_NO = S.DEN_NO and S.KANRIXYOU_F = 2"),
      "2026/06/22 2026/06/22 2026/06/22 2026/06/24");
}

TEST_F(EndedBed, isNotMovedOnceAColleagueHasFetchedIt) {
  const auto colleague = [] {
    Transaction t;
    completePickup(t, bed("P.NO_ID").toLongLong(), {testDay, testDay, "手塚 誠一", 1});
    t.commit();
  };
  openSchedule({cell("寝台A", "予定日", "2026/06/16"), check(colleague), press("終了"),
      reads("他の端末で完了"), press("OK")});
  EXPECT_TRUE(allDone());
  EXPECT_EQ(bed("S.HIKIAGE_DAY, P.HIKI_TIXYOUKA_DAY, P.TIXYOUKA_F"), "2026/06/15 0 0");
}

TEST_F(EndedBed, isCalledOffWhereItsSupplierWasToFetchIt) {
  const QList<Step> keep{press("終了取消"), press("全月")},
      fetchOurselves{pickIn("引上依頼区分", "当社が引上"), press("利用者")};
  const auto callsOff = [](const QList<Step> &how, const QList<Step> &save, bool (*screen)(QWidget *)) {
    run("update DEN_SUB set HIKI_TAN_F = 2, HIKIAGE_DAY = '2026-07-08' where HINMEI = '寝台A'");
    run("update HIKIAGE_DATA set HIKIAGE_YODAY = '2026-07-08' where HINMEI = '寝台A'");
    operate(QList{choose("寝台A")} + how + QList{press("閉じる")} + save +
            QList{reads("寝台A　2026/07/08\u00A0→\u00A0取り消し"), press("OK")});
    EXPECT_TRUE(screen(nullptr) && allDone());
  };
  dmdata.signIn("手塚 誠一", 1, {});
  for (const QList<Step> &how : {fetchOurselves, keep})
    callsOff(how, {press("閉じる")}, show<Trentarugensyohinfrm>);

  freshFirm();
  SetUp();
  Clock::set({2026, 7, 1});
  Transaction t;
  confirmMonth(t, {2026, 6});
  t.commit();
  dmdata.dmDEN_NO = connection->integer(
      "select NO_ID from SERVICE_MASTER where HON_CODE = 1020 and NEN = 2026 and TUKI = 6");
  callsOff(keep, {pickIn("差額発生理由", "レンタル期間変更のため"), press("終了")}, show<TSAISEIKYUFRM>);
}

// On the 18th a user gets a wheelchair, and gives back his bed.
static void planExchange() {
  freshFirm();
  run("update DEN_SUB set HINMEI = '車いすB' where HON_CODE = 1009 and NOUHIN_DAY = '2026-06-18'");
  run("update DEN_SUB set HINMEI = '寝台A', END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-18',"
      " HIKIAGE_DAY = '2026-06-18' where HON_CODE = 1009 and HINMEI starting '電動ベッド'");
  Transaction t;
  requestPickups(t, {stored("select NO_ID from DEN_SUB where HINMEI = '寝台A'").toLongLong()});
  t.commit();
  dmdata.dmDEN_NO = stored("select DEN_NO from DEN_SUB where HINMEI = '車いすB'").toLongLong();
  dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
  dmdata.dmKIKAN_DAY2 = {2026, 6, 30};
}

TEST(Schedule, namesWhatIsFetchedToWhoeverPutsOffWhatReplacesIt) {
  const QList<Step> told{reads("2026/06/18　寝台A"), press("OK")};
  const std::pair<bool (*)(QWidget *), QList<Step>> ways[]{
      {show<Thaisouyofrm2>,
          QList{cell("車いすB", "予定日", "2026/06/25"), press("OK"), press("終了")} + told},
      {show<Trenhenfrm2>, QList{type("配送日", "20260625"), press("印刷・終了"), press("OK")} + told},
      {show<Trendenwasakujixyofrm>, QList{press("削除確認"), press("削除")} + told},
  };
  for (const auto &[screen, steps] : ways) {
    planExchange();
    operate(steps);
    EXPECT_TRUE(screen(nullptr) && allDone());
  }
}

// Its driver found nobody on the 18th. He corrects when he comes again, in his report or in his schedule.
template <class Where>
static bool comeAgain(QWidget *owner) {
  Clock::set({2026, 6, 18});
  dmdata.dmDEN_NO = findNobody(1009, Activity::RentalDelivery, {2026, 6, 25});
  dmdata.dmTANTOU_SYAINCODE = 1;
  return show<Where>(owner);
}

// It was to cost nothing in the month of its end.
TEST(Schedule, asksUntilWhenGoodsAreRentedWhoseExchangeIsPutOffIntoAnotherMonth) {
  const QList<Step> asked{reads("寝台A　2026年7月分 なし"), press("7月3日までレンタル")},
      call{reads("仕入先に連絡してください"), press("OK")},
      again{choose("2026/06/25"), type("予定日", "20260703"), press("閉じる"), press("終了")};
  const std::pair<bool (*)(QWidget *), QList<Step>> ways[]{
      {show<Thaisouyofrm2>,
          QList{cell("車いすB", "予定日", "2026/07/03")} + call + QList{press("終了")} + asked},
      {show<Thaisouyofrm2>, QList{cell("寝台A", "予定日", "2026/07/03"), press("終了")} + asked},
      {show<Trenhenfrm2>, QList{type("配送日", "20260703"), press("印刷・終了")} + asked + call},
      {comeAgain<TNYIXTUPOU_HENKOU_FRM>, again + asked},
      {comeAgain<TSUKE_MENTEFRM>, again + QList{reads("車いすB"), press("一緒に変更")} + asked},
  };
  const auto bed = [] {
    return stored(
        "select RENTARU_SYURIXYOU_DAY, HIKIAGE_DAY, RENTARU_KIKAN_F, RENTARU_NISUU from DEN_SUB"
        " where HINMEI = '寝台A'");
  };
  for (const auto &[screen, steps] : ways) {
    planExchange();
    run("update DEN_SUB set RENTARU_KIKAN_F = 3, SYURIXYOU_KIKAN_F = 3, KOBETU_KIKAN_F = 1, RENTARU_NISUU = "
        "17"
        " where HINMEI = '寝台A'");
    operate(steps);
    EXPECT_TRUE(screen(nullptr) && allDone());
    EXPECT_EQ(bed(), "2026/07/03 2026/07/03 1 30");
    Clock::set({2026, 7, 1});
    Transaction t;
    confirmMonth(t, {2026, 6});
    t.commit();
    Clock::set(testDay);
    EXPECT_EQ(bed(), "2026/07/03 2026/07/03 3 2");
    EXPECT_EQ(stored("select KEIZOKUKUBUN, RENTARU_KIKAN_F from SERVICE_TEIKYOU"
                     " where HINMEI = '寝台A' and NEN = 2026 and TUKI = 6"),
        "継続 1");
  }
}

TEST(Schedule, movesADeliveryWithItsVoucherButNoOtherOfThatProduct) {
  run("update DEN_SUB set SYOHIN_CODE = 181, HINMEI = '歩行器' || SUBINDEX, H_F = 3 - SUBINDEX"
      " where HON_CODE = 1045 and KENMEI_F = 1");
  openSchedule({cell("歩行器1", "予定日", "2026/06/25"), press("終了")});  // it comes from stock
  EXPECT_EQ(stored("select NOUHIN_DAY from DEN_SUB where HINMEI starting '歩行器' order by HINMEI"),
      "2026/06/25 2026/06/19");
  openSchedule({cell("歩行器2", "予定日", "2026/06/25"), reads("入荷予定日も、配送日と一緒に変わります"),
      press("OK"), press("印刷終了"), says("2026/06/25"), closeWindow()});
  const QString days = R"(
      select distinct M.NOUHIN_DAY, M.KANRIXYOU_DAY, S.NOUHIN_DAY, Y.HAISOU_DAY, Y.YOTEI_DAY, V.YOTEI_DAY
      from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO join DEN_MAIN M on M.DEN_NO = S.DEN_NO
        join NIXTUPOU_YOTEI V on V.DEN_NO = M.DEN_NO and V.YOTEI_COUDOU_CODE = 1
      where S.HON_CODE = 1045 and S.MITUMORI_F = 12 and S.KENMEI_F = 1)";
  const QString moved = QStringList(6, "2026/06/25").join(' ');
  EXPECT_EQ(stored(days), moved);

  // The rental can't begin earlier, and is inspected ten days later. Each day keeps a visit.
  const QString begins =
      "select REN_SYOU_KAISI_DAY, RENTARU_NISUU, SYOKAI_TENKENBI from DEN_MAIN where HON_CODE = 1045"
      " and KENMEI_F = 1 and MITUMORI_F = 12";
  EXPECT_EQ(stored(begins), "2026/06/25 6 2026/07/05");
  openSchedule({cell("歩行器2", "予定日", "2026/06/26"), press("OK"), press("終了")});
  EXPECT_EQ(stored(begins), "2026/06/25 6 2026/07/05");
  EXPECT_EQ(stored("select V.YOTEI_DAY from NIXTUPOU_YOTEI V join DEN_MAIN M on M.DEN_NO = V.DEN_NO"
                   " where M.HON_CODE = 1045"
                   " and V.YOTEI_COUDOU_CODE = 1 order by 1"),
      "2026/06/25 2026/06/26");
  openSchedule({cell("歩行器2", "予定日", "2026/06/25"),
      reads("入荷予定日が、納品日の後の日付けになっています"), press("OK"), press("終了")});
  EXPECT_EQ(stored(days), moved);

  const auto delivered = [] { run("update DEN_SUB set KANRIXYOU_F = 2 where HINMEI = '歩行器1'"); };
  openSchedule({cell("歩行器1", "予定日", "2026/06/26"), cell("歩行器2", "予定日", "2026/06/26"), press("OK"),
      check(delivered), press("印刷終了"), reads("歩行器1\nこの予定は、他の端末で完了"), press("OK"),
      check([] { EXPECT_TRUE(previewed->says("歩行器2") && !previewed->says("歩行器1")); }), closeWindow()});
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("select NOUHIN_DAY from DEN_SUB where HINMEI starting '歩行器' order by HINMEI"),
      "2026/06/25 2026/06/26")
      << "the other is moved all the same";
}
