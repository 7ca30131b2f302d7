#include <gtest/gtest.h>

#include <QApplication>
#include <QFile>

#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/plans/lines.h"
#include "activity/plans/progress.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "app/settings.h"
#include "app/staff.h"
#include "customers/codes.h"
#include "customers/customer.h"
#include "customers/handover.h"
#include "platform/forms/chart.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/trips.h"

namespace {
constexpr qint64 A = 2, user = 1001;
const Month may(2026, 5);

QList<Step> refused(const QString &button, const QString &message) {
  return {press(button), reads(message), press("OK")};
}
QList<Step> from(const QString &start, const QString &end) {
  return {press("行動追加"), type("開始時間", start), type("終了時間", end)};
}
QList<Step> day(const QString &reading) {
  return {press("日報入力"), type("行動開始", "09:00"), type("行動終了", "18:00"), type("走行終了", reading)};
}
const QList<Step> lineDone{pickIn("結果", "完了"), press("閉じる")},
    reportDone{press("終了"), reads("この日報を印刷"), press("閉じる"), press("閉じる")};

template <class T>
bool work(QDate today, const QList<Step> &steps) {
  Clock::set(today);
  handStaff(dmdata.dmTANTOU_SYAINCODE = A);
  dmdata.dmFIRSTDAY = may.first();
  operate(steps);
  show<T>(nullptr);
  return allDone();
}

class DailyWork : public testing::Test {
protected:
  void SetUp() override {
    for (const char *table : {"NIXTUPOU_HEADER", "NIXTUPOU_MASTER", "NIXTUPOU_YOTEI", "NIXTUPOU_YOTEI_ZUMI",
             "NIXTUPOU_MIKOMI", "MAIL_MASTER", "RENTARU_TENKEN", "JIXTUSIKEIKAKU_MAIN", "JIXTUSIKEIKAKU_SUB",
             "JIXTUSIKEIKAKU_SUB_HOZON", "MOKUHIXYOU_SYAIN"})
      change(QString("delete from ") + table);
    change("update SYAIN set KIXYORI = 500");
    change("update KEAMANETABLE set HOUMON_DAY = null");
    for (const char *row :
        {"1, '2025-05-10', 2, '前回'", "2, '2025-11-10', 0, null", "3, '2026-05-10', 0, null"})
      change(QString(
          "insert into RENTARU_TENKEN (HON_CODE, KOUDOU_CODE, MUKOU_F, TENKEN_NO, YOTEI_DAY, KANRIXYOU_F,"
          " TENKEN_NAIYOU) values (1001, 7, 0, %1)")
                 .arg(row));
    dmdata.signIn(staffName(1), 1, {});
  }
  void TearDown() override {
    Clock::set(testDay);
    freshFirm();
  }

  const QString inspections =
      "select KANRIXYOU_F, NXYURIXYOKU_DAY, TENKEN_NAIYOU from RENTARU_TENKEN order by TENKEN_NO";
  const QString managerName = listed("select KEAMANENAME from KEAMANETABLE where KEAMANECODE = 201");

  static void draftSevenVisits() {
    Plan plan(A, may);
    for (int i = 0; i < 7; ++i)
      put(plan.lines, plan.addLine(drawn(newPlanLine)),
          {{"TAISYOU_CODE", Target::User}, {"CODE", 1010 + i}, {"KOUDOU_CODE", 6},
              {"HOUMON_YODAY", may.last()}, {"MIKOMI_GAKU", 50000}});
    committed([&](Transaction &t) { plan.save(t); });
  }

  static qint64 reported(int dayOfMay, const Parameters &line) {
    DailyReport r(drawn(newNumber), A, {2026, 5, dayOfMay});
    put(r.header, 0, {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"SYURIXYOU_KIXYORI", 900}});
    put(r.lines, r.addLine(), line);
    committed([&](Transaction &t) { r.write(t); });
    return r.header.integer("NO_ID");
  }
  static qint64 voucherDueOn11May() {  // of user 1045
    const qint64 voucher = connection->integer(
        "select max(DEN_NO) from DEN_MAIN where HON_CODE = 1045 and KENMEI_F = 1 and MITUMORI_F = 12");
    change("update HAISOU_YOTEI set YOTEI_DAY = '2026-05-11' where DEN_NO = :NO", voucher);
    committed([&](Transaction &t) { planVisits(t, voucher); });
    return voucher;
  }
  static void corrected(qint64 number, const std::function<void(DailyReport &)> &how) {
    DailyReport r(number);
    how(r);
    committed([&](Transaction &t) { r.write(t); });
  }
};
}  // namespace

TEST_F(DailyWork, APlanIsMadeApprovedWorkedOffReportedOnAndApprovedAgain) {
  using Steps = QList<Step>;
  const QString nameOfA = staffName(A),
                userName = listed("select NAME from HON_MASTER where HON_CODE = 1001");
  draftSevenVisits();
  ASSERT_TRUE(work<TJIXTUSI_KEIKAKUMENUFRM>(
      {2026, 4, 28}, Steps{press("翌月計画作成"), press("ケアマネ"), choose(managerName),
                         pickIn("行動内容", "ケアマネ訪問"), type("予定日", "2026/06/01")} +
                         refused("閉じる", "期間中ではありません") +
                         Steps{type("予定日", "2026/05/12"), type("実施目標", "50000"), press("閉じる"),
                             reads("計画数 8件　見込合計 400,000")} +
                         refused("承認申請", "月初報告が、入力されていません") +
                         Steps{type("月初報告", "回る"), type("月初問題点", "なし"), press("承認申請")}));
  ASSERT_TRUE(work<Tjixtusi_syouninfrm>({2026, 4, 30},
      Steps{press("月初計画承認"), choose(nameOfA)} + refused("閉じる", "承認チェックを行なってください") +
          Steps{tick("見直し")} + refused("閉じる", "コメントを入力してください") +
          Steps{tick("承認"), press("閉じる"), choose(nameOfA), reads("月計画書（月始）"), press("閉じる"),
              press("閉じる"), press("閉じる")}));

  const Step pie = check([] {
    for (QWidget *w : QApplication::activeModalWidget()->findChildren<QWidget *>())
      if (auto *view = dynamic_cast<ChartView *>(w)) {
        EXPECT_EQ(
            view->chart().marks().join(','), "利用者 90分,ケアマネ 60分,社内 255分,日報入力時間外 135分");
        return;
      }
    ADD_FAILURE();
  });
  change(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, NAME, SYAIN_CODE, YOTEI_DAY, YOTEI_COUDOU_CODE,"
      " YOTEI, J_F) select 1, HON_CODE, NAME, 2, '2026-05-12', 7, '6ヶ月点検', 2 from HON_MASTER"
      " where HON_CODE = 1001");
  ASSERT_TRUE(work<TTANTOU_NIXTUPOUKANRENFRM>({2026, 5, 12},
      day("585") + from("10:00", "11:30") +
          Steps{press("本日スケジュール"), choose(userName), pickIn("結果", "完了")} +
          refused("閉じる", "必ず点検内容を備考に") + Steps{type("備考", "異常なし"), press("閉じる")} +
          from("12:30", "13:30") +
          Steps{press("実施計画"), choose(managerName), type("成約額", "30000"), openPicker("次回予定行動"),
              choose("サービス担当者会議"), type("予定日", "2026/05/20")} +
          lineDone + from("13:45", "18:00") +
          Steps{pickIn("対象･訪問先", "社内"), openPicker("行動"), choose("事務処理"), pickIn("結果", "完了"),
              enterTo("閉じる"), key(Qt::Key_Return)} +
          Steps{press("構成詳細"), pie, press("閉じる")} + reportDone));
  EXPECT_EQ(listed("select GOUKEI_FUN, GOUKEI_KADOU_FUN, KADOU_RITU, SOUKOU_KIXYORI, KOUDOU_GOUKENSUU, HOUMON"
                   " from NIXTUPOU_HEADER"),
      "540,405,75,85,3,2");
  EXPECT_EQ(listed(inspections), "2,,前回;2,2026/05/12,異常なし;2,2026/05/12,異常なし");
  const QString items = "select CODE, YOTEI_DAY from NIXTUPOU_YOTEI where J_F = 2";
  EXPECT_EQ(listed(items), "201,2026/05/20");
  QStringList progress;
  for (const Parameter &p : planProgress(Plan(A, may).lines)) progress << display(p.value);
  EXPECT_EQ(progress.join(' '), "8 1 12 400000 30000 8");

  ASSERT_TRUE(work<TTANTOU_NIXTUPOUKANRENFRM>(
      {2026, 5, 20}, day("700") + from("10:00", "11:00") +
                         Steps{press("本日スケジュール"), choose(managerName)} + lineDone + reportDone));
  ASSERT_TRUE(work<TTANTOU_NIXTUPOUKANRENFRM>(
      {2026, 5, 21}, Steps{type("日報日", "2026/05/12"), press("日報入力"), choose(userName),
                         type("備考", "ねじを締めた"), press("閉じる")} +
                         reportDone));
  EXPECT_EQ(listed(items), "");
  EXPECT_EQ(listed(inspections), "2,,前回;2,2026/05/12,ねじを締めた;2,2026/05/12,ねじを締めた");
  EXPECT_EQ(listed("select KIXYORI, HOUMON_DAY from SYAIN S, KEAMANETABLE"
                   " where S.SYAINCODE = 2 and KEAMANECODE = 201"),
      "700,2026/05/20");

  const Steps approve{choose(nameOfA), tick("承認"), press("閉じる"), press("閉じる")};
  ASSERT_TRUE(work<TJIXTUSI_GEXTUTIXYUFRM>({2026, 5, 21}, {type("月中報告", "順調"), press("承認申請")}));
  ASSERT_TRUE(work<TJIXTUSI_SYOUNINTUKINAKAFRM>({2026, 5, 22}, approve));
  ASSERT_TRUE(work<TJIXTUSI_GEXTUMATU_FRM>({2026, 5, 31}, {type("月末報告", "終了"), press("申請")}));
  change("delete from RENTARU_URIAGE");
  change("update DEN_SUB set SYAINCODE = 3");
  for (const char *row : {"'2026-05-01', 1000", "'2026-06-01', 2000"}) {
    change(QString("insert into MOKUHIXYOU_SYAIN (SYAIN_CODE, FIRSTDAY, GOUKEI_URIAGE) values (2, %1 * 100)")
               .arg(row));
    change(QString("insert into RENTARU_URIAGE (SYAIN_CODE, KENMEI_F, FIRSTDAY, M_URIAGE) values (2, 2, %1)")
               .arg(row));
  }
  ASSERT_TRUE(work<TJIXTUSI_SYOUNINGETUMATUFRM>({2026, 6, 3}, approve));
  EXPECT_EQ(listed("select URI_MOKUHIXYOU, URI_URIAGE, count(*), sum(SEIYAKU_GAKU)"
                   " from JIXTUSIKEIKAKU_SUB_HOZON where DAN_F = 3 group by 1, 2"),
      "100000,1000,8,30000");

  dmdata.dmSENTAKU_DAY1 = may.first();
  dmdata.dmSENTAKU_DAY2 = may.last();
  EXPECT_TRUE(work<TNIXTUPOU_BUNSEKI_ZEN>(
      testDay, {reads("合計時間 1,080　行動時間 465　稼働率 43%　走行距離 200"), press("エクセル"),
                   reads("出力完了"), press("OK"), press("閉じる")}));
  EXPECT_TRUE(QFile::exists(settings.csvFolder + "全社日報分析.xlsx"));
}

TEST_F(DailyWork, OnlyAChangedProspectIsMadeAnewAndADeletedLineIsTakenBack) {
  const qint64 number = reported(
      12, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", Activity::HalfYearInspection},
              {"MIKOMI_T", 1}, {"MIKOMI_GAKU", 8000}});
  const QString prospects = "select MIKOMI_GAKU from NIXTUPOU_MIKOMI";
  EXPECT_EQ(listed("select MIKOMI_KEN from NIXTUPOU_HEADER"), "1");
  corrected(number, [](DailyReport &r) { r.lines.set(0, "MIKOMI_GAKU", 9000); });
  EXPECT_EQ(listed(prospects), "9000");
  change("delete from NIXTUPOU_MIKOMI");
  corrected(number, [](DailyReport &r) { r.lines.set(0, "KOUDOU_NAIYOU", "追記"); });
  EXPECT_EQ(listed(prospects), "");
  corrected(number, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(inspections), "2,,前回;0,,;0,,");
}

TEST_F(DailyWork, WhatALineDidElsewhereIsTakenBackWithIt) {
  draftSevenVisits();
  change("update HON_MASTER set HOUMON_DAY = null where HON_CODE in (1001, 1010)");
  change(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, SYAIN_CODE, YOTEI_DAY, TENKEN_NO, TENKEN_F, J_F)"
      " values (1, 1001, 2, '2026-05-10', 2, 2, 2)");
  const QString item = listed("select NO_ID from NIXTUPOU_YOTEI where TENKEN_NO = 2"),
                appointment = "select YOTEI_DAY, TENKEN_NO from NIXTUPOU_YOTEI where NO_ID = " + item,
                goals =
                    "select L.MIKOMI_GAKU, P.MIKOMI_GAKU, L.SAISIN_HOUMON_DAY from JIXTUSIKEIKAKU_SUB L,"
                    " JIXTUSIKEIKAKU_MAIN P where L.CODE = 1010",
                visits = "select HOUMON_DAY from HON_MASTER where HON_CODE in (1001, 1010) order by HON_CODE";
  const Parameters ofUser{{"TAISXYOU_CODE", Target::User}, {"KEXTUKA_T", 1}};
  reported(4, ofUser + Parameters{{"CODE", user}});
  const qint64 inspected = reported(
      12, ofUser + Parameters{{"CODE", user}, {"KOUDOU_CODE", 7}, {"YOTEI_NOID", item.toLongLong()}});
  const qint64 planned =
      reported(13, ofUser + Parameters{{"CODE", 1010}, {"J_F", 1},
                                {"J_NO", connection->integer("select NO_ID from"
                                                             " JIXTUSIKEIKAKU_SUB where CODE = 1010")},
                                {"MIKOMI_T", 1}, {"MIKOMI_GAKU", 8000}});
  EXPECT_EQ(listed(appointment), "");
  EXPECT_EQ(listed(goals), "8000,308000,2026/05/13");
  EXPECT_EQ(listed(visits), "2026/05/12;2026/05/13");
  for (const qint64 number : {inspected, planned}) corrected(number, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(appointment), "2026/05/10,2");
  EXPECT_EQ(listed(goals), "50000,350000,");
  EXPECT_EQ(listed(visits), "2026/05/04;");
}

TEST_F(DailyWork, AnAppointmentThatWasKeptComesBackOnlyWithTheLineThatMadeIt) {
  const Parameters ofUser{{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KEXTUKA_T", 1}};
  const qint64 making =
      reported(4, ofUser + Parameters{{"YOTEI_COUDOU_CODE", 3}, {"YOTEI_DAY", QDate(2026, 5, 8)}});
  const QString open = "select NO_ID from NIXTUPOU_YOTEI", item = listed(open);
  const Parameters taken = ofUser + Parameters{{"YOTEI_NOID", item.toLongLong()}};
  const qint64 keeping = reported(8, taken), twice = reported(9, taken);
  corrected(twice, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(open), "") << "another line has it, too";
  corrected(making, [](DailyReport &r) { r.lines.set(0, "YOTEI__NAIYOU", "追記"); });
  EXPECT_EQ(listed(open), "");
  corrected(keeping, [](DailyReport &r) { r.lines.set(0, "YOTEI_NOID", 0); });
  EXPECT_EQ(listed(open), item);
  corrected(keeping, [&](DailyReport &r) { r.lines.set(0, "YOTEI_NOID", item.toLongLong()); });
  for (const qint64 number : {making, keeping}) corrected(number, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(open), "");
}

TEST_F(DailyWork, AVisitThatTheOfficeHasMovedMeanwhileStaysAndTheOthersAreSaved) {
  for (const int day : {20, 21})
    reported(day - 16, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", "山田 花子"},
                           {"KEXTUKA_T", 1}, {"YOTEI_COUDOU_CODE", 3}, {"YOTEI_DAY", QDate(2026, 5, day)}});
  const auto moved = [](const QString &from, const QString &to) {
    return QList<Step>{choose(from), type("予定日", to), press("閉じる")};
  };
  ASSERT_TRUE(work<TSUKE_MENTEFRM>({2026, 5, 9},
      moved("2026/05/20", "20260522") + moved("2026/05/21", "20260523") +
          QList<Step>{
              check([] {
                change("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-05-25' where YOTEI_DAY = '2026-05-20'");
              }),
              press("終了"), reads("2026/05/20"), press("OK")}));
  EXPECT_EQ(listed("select extract(day from YOTEI_DAY) from NIXTUPOU_YOTEI order by 1"), "23;25");
}

TEST_F(DailyWork, WhatTheOfficeMovesWhileHeIsAskedStays) {
  voucherDueOn11May();
  change("update NIXTUPOU_YOTEI set SYAIN_CODE = :NO", A);
  ASSERT_TRUE(work<TSUKE_MENTEFRM>({2026, 5, 9},
      {choose("2026/05/11"), type("予定日", "20260522"), press("閉じる"), press("終了"), reads("同じ日に"),
          check([] { change("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-05-25'"); }), press("一緒に変更"),
          press("OK"), press("終了"), reads("保存していません"), press("OK")}));
  EXPECT_EQ(listed("select YOTEI_DAY from NIXTUPOU_YOTEI"), "2026/05/25");
}

TEST_F(DailyWork, AnInspectionIsDoneByTheFirstLineThatFoundSomebodyAtHome) {
  constexpr qint64 home = 1, absent = ActionResult::Absent, failed = ActionResult::Failed;
  QMap<int, qint64> reports;  // by their day of May
  const auto went = [&](int day, qint64 result, int again = 0) {
    return [=, &reports] {
      const Parameters next{{"YOTEI_COUDOU_CODE", 7}, {"YOTEI_DAY", QDate(2026, 5, again)}};
      reports[day] = reported(
          day, Parameters{{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 7},
                   {"KEXTUKA_T", result},
                   {"YOTEI_NOID",
                       connection->integer("select max(NO_ID) from NIXTUPOU_YOTEI where CODE = 1001")}} +
                   (again ? next : Parameters()));
    };
  };
  const auto correct = [&](int day, const QString &column, const Value &value) {
    return [=, &reports] { corrected(reports[day], [&](DailyReport &r) { r.lines.set(0, column, value); }); };
  };
  const auto move = [&](int day) {  // in the schedule
    return [=] {
      ASSERT_TRUE(work<TSUKE_MENTEFRM>(
          {2026, 5, 9}, {choose("2026/05/10"), type("予定日", QDate(2026, 5, day).toString("yyyyMMdd")),
                            press("閉じる"), press("終了")}));
      Clock::set({2026, 5, 31});
    };
  };
  const auto forget = [&](int day) { return correct(day, "YOTEI_NOID", 0); };  // he came by chance
  const auto withdraw = [&](int day) {
    return [=, &reports] { corrected(reports[day], [](DailyReport &r) { r.removeLine(0); }); };
  };
  const struct {
    QList<std::function<void()>> events;
    QString done, appointments;
  } cases[]{
      {{went(12, home)}, "2026/05/12", ""},
      {{went(12, home), withdraw(12)}, "", "10"},
      {{went(12, home), correct(12, "KEXTUKA_T", absent)}, "", "10"},
      {{went(12, absent)}, "", "10"},
      {{went(12, absent), correct(12, "KEXTUKA_T", home)}, "2026/05/12", ""},
      {{went(12, absent), went(15, home)}, "2026/05/15", ""},
      {{went(12, absent), went(15, home), correct(12, "KOUDOU_NAIYOU", "留守")}, "2026/05/15", ""},
      {{went(12, absent), went(15, home), withdraw(12)}, "2026/05/15", ""},
      {{went(12, absent), went(15, home), withdraw(15)}, "", "10"},
      {{went(12, home), went(15, home), correct(12, "KEXTUKA_T", absent)}, "2026/05/15", ""},
      {{went(12, absent, 17)}, "", "17"},
      {{went(12, absent, 17), withdraw(12)}, "", "10"},
      {{went(12, failed, 17)}, "", "17"},
      {{went(12, absent, 17), went(17, absent)}, "", "17"},
      {{went(12, absent, 17), went(17, absent), went(18, home)}, "2026/05/18", ""},
      {{went(12, absent, 17), went(17, home), withdraw(17)}, "", "17"},
      {{went(12, home), correct(12, "KOUDOU_CODE", 6)}, "", "10"},
      {{move(20), went(12, home), forget(12)}, "2026/05/12", ""},
      {{move(20), went(20, absent)}, "", "20"},
  };
  int number = 0;
  for (const auto &c : cases) {
    SCOPED_TRACE(number++);
    SetUp();
    change("delete from RENTARU_TENKEN where TENKEN_NO = 2");
    change(
        "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, NAME, SYAIN_CODE, YOTEI_DAY, YOTEI_COUDOU_CODE,"
        " YOTEI, TENKEN_NO, TENKEN_F, J_F) values (1, 1001, '利用者', 2, '2026-05-10', 7, '点検', 3, 2, 2)");
    for (const auto &event : c.events) event();
    EXPECT_EQ(listed("select NXYURIXYOKU_DAY from RENTARU_TENKEN where TENKEN_NO = 3"), c.done);
    EXPECT_EQ(
        listed("select extract(day from YOTEI_DAY) from NIXTUPOU_YOTEI where CODE = 1001"), c.appointments);
    EXPECT_EQ(
        listed("select NXYURIXYOKU_DAY, TENKEN_NAIYOU from RENTARU_TENKEN where TENKEN_NO = 1"), ",前回");
  }
}

TEST_F(DailyWork, OneVisitMakesAllInspectionsThatAreDue) {
  change("delete from RENTARU_TENKEN");
  for (int day : {10, 12, 20}) {
    const QString planned = QString("%1, '2026-05-%1'").arg(day);
    change(
        "insert into RENTARU_TENKEN (HON_CODE, KOUDOU_CODE, MUKOU_F, KANRIXYOU_F, TENKEN_NO, YOTEI_DAY)"
        " values (1001, 38, 0, 0, " +
        planned + ")");
    change(
        "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, YOTEI_COUDOU_CODE, TENKEN_F, J_F, TENKEN_NO,"
        " YOTEI_DAY) values (1, 1001, 38, 2, 2, " +
        planned + ")");
  }
  const auto open = [] {
    const QString inspections =
        listed("select TENKEN_NO from RENTARU_TENKEN where KANRIXYOU_F = 0 order by TENKEN_NO");
    EXPECT_EQ(listed("select TENKEN_NO from NIXTUPOU_YOTEI order by TENKEN_NO"), inspections);
    return inspections;
  };
  const qint64 report =
      reported(13, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 38}, {"KEXTUKA_T", 1}});
  EXPECT_EQ(open(), "20");
  corrected(report, [](DailyReport &r) { r.lines.set(0, "KEXTUKA_T", ActionResult::Absent); });
  EXPECT_EQ(open(), "10;12;20");
  corrected(report, [](DailyReport &r) { r.lines.set(0, "KEXTUKA_T", 1); });
  EXPECT_EQ(open(), "20");
  corrected(report, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(open(), "10;12;20");
}

TEST_F(DailyWork, APlansVisitIsNotMadeOnceItsInspectionIsDoneOrNothingIsRented) {
  Clock::set({2026, 5, 12});
  change("delete from RENTARU_TENKEN where TENKEN_NO = 3");
  change("update HON_MASTER set SYAINCODE = 2 where HON_CODE = 1001");
  change("update RENTARU_TENKEN set SYAIN_CODE = 2");
  Plan plan(A, may);
  plan.addInspections();
  plan.lines.set(0, "HOUMON_YODAY", QDate(2026, 5, 20));
  const auto save = [&] { committed([&](Transaction &t) { plan.writeLines(t); }); };
  committed([&](Transaction &t) { plan.save(t); });
  const auto visits = [] { return Plans(Customer::User, user).schedules.size(); };
  EXPECT_EQ(visits(), 1);
  const qint64 report =
      reported(12, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 7}, {"KEXTUKA_T", 1}});
  EXPECT_EQ(visits(), 0);
  save();
  EXPECT_EQ(visits(), 0);
  corrected(report, [](DailyReport &r) { r.lines.set(0, "KEXTUKA_T", ActionResult::Absent); });
  EXPECT_EQ(visits(), 1);
  const auto handOverTo = [](qint64 staff) { committed([=](Transaction &t) { handOver(t, user, staff); }); };
  handOverTo(3);
  save();
  EXPECT_EQ(visits(), 0) << "a colleague inspects him now";
  handOverTo(A);
  EXPECT_EQ(visits(), 1);
  change("update DEN_SUB set RENTARU_SYURIXYOU_DAY = '2026-05-15' where HON_CODE = 1001");
  EXPECT_EQ(visits(), 0);

  const auto overdue = [] {
    Plan june(A, may + 1);
    june.addInspections();
    return june.lines.size();
  };
  EXPECT_EQ(overdue(), 1);
  Clock::set({2026, 5, 16});
  EXPECT_EQ(overdue(), 0) << "nothing is there any more";
}

TEST_F(DailyWork, AnInspectionThatWasPutOffByItsReportIsHandedOverToo) {
  reported(12,
      {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 7},
          {"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_COUDOU_CODE", 7}, {"YOTEI_DAY", QDate(2026, 5, 17)}});
  committed([](Transaction &t) { handOver(t, user, 3); });
  EXPECT_EQ(listed("select extract(day from YOTEI_DAY), SYAIN_CODE from NIXTUPOU_YOTEI"), "17,3");
}

TEST_F(DailyWork, AnInspectionThatWasPutOffUntilAllHadEndedIsNotMade) {
  Clock::set({2026, 5, 12});
  change(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, YOTEI_COUDOU_CODE, TENKEN_NO, TENKEN_F, J_F,"
      " MOTO_YOTEI_DAY, YOTEI_DAY) values (1, 1001, 7, 2, 2, 2, '2026-05-10', '2026-05-20')");
  for (const auto &[end, visits] : {std::pair("2026-05-20", 1), {"2026-05-19", 0}}) {
    change(QString("update DEN_SUB set RENTARU_SYURIXYOU_DAY = '%1' where HON_CODE = 1001").arg(end));
    EXPECT_EQ(Plans(Customer::User, user).schedules.size(), visits) << end;
  }
}

TEST_F(DailyWork, AnInspectionThatWasNotDoneAfterAllIsUpToWhoeverHasTheUserNow) {
  change(
      "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, SYAIN_CODE, YOTEI_DAY, YOTEI_COUDOU_CODE,"
      " TENKEN_NO, TENKEN_F, J_F) values (1, 1001, 2, '2026-05-10', 7, 2, 2, 2)");
  change("update RENTARU_TENKEN set SYAIN_CODE = 2");
  const qint64 report =
      reported(12, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 7}, {"KEXTUKA_T", 1}});
  change("update HON_MASTER set SYAINCODE = 3 where HON_CODE = 1001");
  committed([](Transaction &t) { handOver(t, user, 3); });
  const QString inspector = "select SYAIN_CODE from RENTARU_TENKEN where TENKEN_NO = 2";
  EXPECT_EQ(listed(inspector), "2") << "who did it";
  corrected(report, [](DailyReport &r) { r.lines.set(0, "KEXTUKA_T", ActionResult::Absent); });
  EXPECT_EQ(listed(inspector), "3");
  EXPECT_EQ(listed("select SYAIN_CODE from NIXTUPOU_YOTEI"), "3");
}

TEST_F(DailyWork, WhoeversCardIsDeletedIsOnlyVisitedForHisMoney) {
  for (const char *visit : {"'2026-05-12', 5", "'2026-05-13', 5", "'2026-05-14', 4"})
    change(
        QString("insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, YOTEI_DAY, BUNRUI_F) values (1, 1001, %1)")
            .arg(visit));
  Clock::set({2026, 5, 12});
  EXPECT_EQ(Plans(Customer::User, user).schedules.size(), 3);
  change("update HON_MASTER set SAKUJIXYO_F = 2, SAKUJIXYO_DAY = '2026-05-12' where HON_CODE = 1001");
  EXPECT_EQ(Plans(Customer::User, user).schedules.size(), 2);

  change("insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, YOTEI_DAY) values (2, 101, '2026-05-13')");
  EXPECT_EQ(Plans(Customer::Office, 101).schedules.size(), 1);
  change("update SISETU_T set SAKUJIXYO_F = 2, SAKUJIXYO_DAY = '2026-05-12' where SYSETU_CODE = 101");
  EXPECT_EQ(Plans(Customer::Office, 101).schedules.size(), 0);
}

TEST_F(DailyWork, AnInspectionThatAReportPlansIsNotMadeOnceItIsDoneBefore) {
  const auto visits = [] { return Plans(Customer::User, user).schedules.size(); };
  const Parameters ofUser{{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KEXTUKA_T", 1}};
  Clock::set({2026, 5, 11});
  reported(11,
      ofUser + Parameters{{"KOUDOU_CODE", 6}, {"YOTEI_COUDOU_CODE", 7}, {"YOTEI_DAY", QDate(2026, 5, 20)}});
  EXPECT_EQ(visits(), 1);
  Clock::set({2026, 5, 12});
  const qint64 inspected = reported(12,
      ofUser + Parameters{{"KOUDOU_CODE", 7}, {"YOTEI_COUDOU_CODE", 7}, {"YOTEI_DAY", QDate(2026, 11, 12)}});
  EXPECT_EQ(visits(), 1) << "only the next one";
  corrected(inspected, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(visits(), 1) << "it is still to be done";
  change("update DEN_SUB set RENTARU_SYURIXYOU_DAY = '2026-05-15' where HON_CODE = 1001");
  EXPECT_EQ(visits(), 0) << "nothing is rented any more";
}

TEST_F(DailyWork, ADriveComesBackWithItsLineOnlyWhileItIsStillToBeMade) {
  const qint64 voucher = connection->integer(
      "select max(DEN_NO) from DEN_MAIN where HON_CODE = 1045 and KENMEI_F = 1 and MITUMORI_F = 12");
  const auto planFor = [=](int day) {
    return [=] {
      QList<qint64> lines;
      for (const Row &l : connection->rows("select NO_ID from DEN_SUB where DEN_NO = :NO", {{"NO", voucher}}))
        lines << l.integer("NO_ID");
      committed([&](Transaction &t) { moveTrips(t, voucher, lines, {2026, 6, day}); });
    };
  };
  const auto take = [=] {
    return reported(12, {{"TAISXYOU_CODE", Target::User}, {"CODE", 1045}, {"KEXTUKA_T", ActionResult::Absent},
                            {"YOTEI_NOID", connection->integer("select max(NO_ID) from NIXTUPOU_YOTEI")}});
  };
  const struct {
    QString meanwhile;
    std::function<void()> happens;
    QString visits;
  } cases[]{
      {"nothing", [] {}, "17"},
      {"put off", planFor(24), "24"},
      {"a person had moved it before",
          [=] {
            change("update NIXTUPOU_YOTEI_ZUMI set YOTEI_DAY = '2026-06-16' where DEN_NO = :NO", voucher);
          },
          "16"},
      {"delivered", [=] { change("update DEN_SUB set KANRIXYOU_F = 2 where DEN_NO = :NO", voucher); }, ""},
      {"called off",
          [=] {
            for (const char *table : {"HAISOU_YOTEI", "DEN_SUB", "DEN_MAIN"})
              change(QString("delete from ") + table + " where DEN_NO = :NO", voucher);
          },
          ""},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.meanwhile.toStdString());
    freshFirm();
    SetUp();
    planFor(17)();
    const qint64 report = take();
    c.happens();
    corrected(report, [](DailyReport &r) { r.removeLine(0); });
    EXPECT_EQ(listed("select extract(day from YOTEI_DAY) from NIXTUPOU_YOTEI where CODE = 1045"), c.visits);
  }
}

TEST_F(DailyWork, ALineTypedByHandIsAboutTheVisitThatWasDue) {
  const qint64 voucher = voucherDueOn11May();
  const auto visits = [] {
    return listed("select extract(day from YOTEI_DAY), DEN_NO from NIXTUPOU_YOTEI where CODE = 1045");
  };
  const QString ofVoucher = QString(",%1").arg(voucher);
  ASSERT_EQ(visits(), "11" + ofVoucher);
  const Parameters delivery{
      {"TAISXYOU_CODE", Target::User}, {"CODE", 1045}, {"KOUDOU_CODE", Activity::RentalDelivery}};
  const qint64 delivered = reported(12, delivery + Parameters{{"KEXTUKA_T", 1}});
  EXPECT_EQ(visits(), "");
  corrected(delivered, [&](DailyReport &r) {
    r.removeLine(0);
    put(r.lines, r.addLine(), delivery + Parameters{{"KEXTUKA_T", 1}});
  });
  EXPECT_EQ(visits(), "") << "written again";
  corrected(delivered, [](DailyReport &r) { r.lines.set(0, "KOUDOU_CODE", 6); });
  EXPECT_EQ(visits(), "11" + ofVoucher);
  const qint64 absent = reported(13,
      delivery + Parameters{{"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_BUNRUI_F", ScheduleKind::Delivery},
                     {"YOTEI_COUDOU_CODE", Activity::RentalDelivery}, {"YOTEI_DAY", QDate(2026, 5, 17)}});
  EXPECT_EQ(visits(), "17" + ofVoucher);
  corrected(absent, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(visits(), "11" + ofVoucher);
}

TEST_F(DailyWork, WhoeverGoesOnIsAskedOnceWhetherWhatWasDueIsBroughtAgain) {
  voucherDueOn11May();
  int asked = 0;
  const auto write = [&](DailyReport &r) {
    committed([&](Transaction &t) {
      t.answer = [&](const Question &q) {
        asked += q.text.contains("もう一度届けますか");
        return q.unasked;
      };
      r.write(t);
    });
  };
  const auto goesOn = [&](int day) {
    DailyReport r(drawn(newNumber), A, {2026, 5, day});
    put(r.header, 0, {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"SYURIXYOU_KIXYORI", 900}});
    put(r.lines, r.addLine(),
        {{"TAISXYOU_CODE", Target::User}, {"CODE", 1045}, {"KOUDOU_CODE", Activity::RentalDelivery},
            {"KEXTUKA_T", ActionResult::Continued}, {"YOTEI_COUDOU_CODE", Activity::RentalDelivery},
            {"YOTEI_BUNRUI_F", ScheduleKind::Delivery}, {"YOTEI_DAY", QDate(2026, 5, 17)}});
    write(r);
    return r.header.integer("NO_ID");
  };
  DailyReport first(goesOn(12));
  EXPECT_EQ(asked, 1);
  first.lines.set(0, "YOTEI_DAY", QDate(2026, 5, 18));
  write(first);
  goesOn(13);
  EXPECT_EQ(asked, 1) << "it has come";
  EXPECT_EQ(listed("select YOTEI_DAY, DEN_NO from NIXTUPOU_YOTEI where CODE = 1045 order by 1"),
      "2026/05/17,;2026/05/18,");
}

// Three vouchers were due on 11 May, and one of them has come.
TEST_F(DailyWork, WhatWasDueFollowsWhatItsReportSaysNow) {
  change("delete from NIXTUPOU_YOTEI");
  for (qint64 voucher : {90001, 90002, 90003}) {
    change("insert into DEN_SUB (DEN_NO, HON_CODE, HINMEI) values (:NO, 1045, '杖')", voucher);
    change(
        "insert into HAISOU_YOTEI (SUB_NO, DEN_NO, C_F, YOTEI_DAY)"
        " select NO_ID, DEN_NO, 1, date '2026-05-11' from DEN_SUB where DEN_NO = :NO",
        voucher);
    change(
        "insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, YOTEI_COUDOU_CODE, BUNRUI_F, RENDAN_F, J_F, DEN_NO,"
        " YOTEI_DAY, MOTO_YOTEI_DAY) values (1, 1045, 1, 1, 1, 2, :NO, '2026-05-11', '2026-05-11')",
        voucher);
  }
  change("update DEN_SUB set KANRIXYOU_F = 2 where DEN_NO = :NO", 90001);
  const qint64 report = reported(
      12, {{"TAISXYOU_CODE", Target::User}, {"CODE", 1045}, {"KOUDOU_CODE", Activity::RentalDelivery},
              {"KEXTUKA_T", ActionResult::Failed}, {"YOTEI_COUDOU_CODE", Activity::RentalDelivery},
              {"YOTEI_BUNRUI_F", ScheduleKind::Delivery}, {"YOTEI_DAY", QDate(2026, 5, 17)}});
  const QString again = "11,90001;17,90002;17,90003", hasCome = "11,90001;11,90002;17,";
  const auto visits = [] {
    return listed(
        "select extract(day from YOTEI_DAY), DEN_NO from NIXTUPOU_YOTEI order by YOTEI_DAY, DEN_NO");
  };
  EXPECT_EQ(visits(), again);
  for (const auto &[result, expected] : {std::pair(1, hasCome), {int(ActionResult::Absent), again},
           {int(ActionResult::Continued), hasCome}, {int(ActionResult::Failed), again}}) {
    corrected(report, [=](DailyReport &r) { r.lines.set(0, "KEXTUKA_T", result); });
    EXPECT_EQ(visits(), expected) << result;
  }
}

// The office has moved a delivery to 20 May; on the 13th its driver reports that nobody was at home.
TEST_F(DailyWork, WhoComesAgainMeansTheVisitThatTheOfficeHasMoved) {
  const QDate offices(2026, 5, 20), his(2026, 5, 17);
  const struct {
    QDate typed;
    QList<Step> steps;
    QString visits;
  } cases[]{
      {offices, {press("閉じる")}, "2026/05/20"},
      {his, {press("閉じる"), reads("事務所が2026/05/20に変更"), press("2026/05/17")}, "2026/05/17"},
      {his, {press("閉じる"), press("2026/05/20")}, "2026/05/20"},
  };
  for (const auto &c : cases) {
    change("delete from NIXTUPOU_YOTEI");
    run("insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, SYAIN_CODE, YOTEI_DAY, YOTEI_COUDOU_CODE, RENDAN_F,"
        " BUNRUI_F, J_F) values (1, 1001, :STAFF, :DAY, :ACTION, 3, :KIND, 2)",
        {{"STAFF", A}, {"DAY", offices}, {"ACTION", Activity::RentalCollection},
            {"KIND", ScheduleKind::Collection}});
    Record line("NIXTUPOU_MASTER");
    line.start();
    put(line, 0,
        {{"NYURIXYOKU_DAY", QDate(2026, 5, 13)}, {"KAISI_TIME", QTime(9, 0)},
            {"SYURIXYOU_TAIMU", QTime(10, 0)}, {"TAISXYOU_CODE", Target::User}, {"CODE", 1001},
            {"NAME", "山田 花子"}, {"KOUDOU_CODE", Activity::RentalCollection}, {"KOUDOU", "集金"},
            {"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_COUDOU_CODE", Activity::RentalCollection},
            {"YOTEI", "集金"}, {"YOTEI_DAY", c.typed}, {"YOTEI_BUNRUI_F", ScheduleKind::Collection}});
    dmdata.line = line.row();
    operate(c.steps);
    ASSERT_TRUE(show<TNIXTUPOU_NAIYOU_HEN_FRM>(nullptr));
    EXPECT_TRUE(allDone());
    Parameters said;
    for (const char *column : {"TAISXYOU_CODE", "CODE", "KOUDOU_CODE", "KEXTUKA_T", "YOTEI_COUDOU_CODE",
             "YOTEI", "YOTEI_DAY", "YOTEI_BUNRUI_F", "YOTEI_NOID"})
      said << Parameter{column, dmdata.line[column]};
    reported(13, said);
    EXPECT_EQ(listed("select YOTEI_DAY from NIXTUPOU_YOTEI"), c.visits);
  }
}

TEST_F(DailyWork, WhatAColleagueHasPlannedForHimselfIsUpToHim) {
  change("delete from NIXTUPOU_YOTEI");
  for (qint64 staff : {A, A + 1})
    change(
        QString("insert into NIXTUPOU_YOTEI (TAISXYOU_CODE, CODE, SYAIN_CODE, YOTEI_DAY, YOTEI_COUDOU_CODE)"
                " values (1, 1001, %1, '2026-05-10', 6)")
            .arg(staff));
  reported(12, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"KOUDOU_CODE", 6}, {"KEXTUKA_T", 1}});
  EXPECT_EQ(listed("select SYAIN_CODE from NIXTUPOU_YOTEI"), QString::number(A + 1));
}

TEST_F(DailyWork, ADemoThatIsYetToComeKeepsItsPickup) {
  change(
      "insert into NIXTUPOU_YOTEI (CODE, DEN_NO, RENDAN_F, BUNRUI_F, YOTEI_COUDOU_CODE, YOTEI_DAY)"
      " select HON_CODE, DEN_NO, 1, 1, 4, HIKIAGE_DAY from DEN_MAIN"
      " where HON_CODE = 1032 and MITUMORI_F = 2");
  const QString pickup = "select NO_ID from NIXTUPOU_YOTEI", planned = listed(pickup);
  const qint64 report = reported(12, {{"TAISXYOU_CODE", Target::User}, {"CODE", 1032}, {"KEXTUKA_T", 1},
                                         {"YOTEI_NOID", planned.toLongLong()}});
  EXPECT_EQ(listed(pickup), "");
  corrected(report, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(pickup), planned);
}

TEST_F(DailyWork, AReportIsOfADayThatHappened) {
  Clock::set({2026, 5, 12});
  EXPECT_THROW(reported(13, {}), Refused);
  EXPECT_GT(reported(12, {}), 0);
}

TEST_F(DailyWork, AReportIsCorrectedWhenWhatItHasPlannedIsOver) {
  reported(
      12, {{"TAISXYOU_CODE", Target::InHouse}, {"NAME", "社内"}, {"KOUDOU_CODE", 15}, {"KOUDOU", "事務処理"},
              {"KEXTUKA_T", 1}, {"KAISI_TIME", QTime(9, 0)}, {"SYURIXYOU_TAIMU", QTime(10, 0)},
              {"YOTEI_COUDOU_CODE", 15}, {"YOTEI_DAY", QDate(2026, 5, 13)}, {"MIKOMI_T", 1},
              {"MIKOMI_GAKU", 8000}, {"MIKOMI_NEN", 2026}, {"MIKOMI_TUKI", 5}, {"MIKOMI_KIGEN", may.last()}});
  EXPECT_TRUE(work<TTANTOU_NIXTUPOUKANRENFRM>(
      {2026, 6, 2}, QList<Step>{type("日報日", "2026/05/12"), press("日報入力"), choose("社内"),
                        type("成約額", "5000"), press("閉じる")} +
                        reportDone));
  EXPECT_EQ(
      listed("select L.SEIYAKU_GAKU, Y.YOTEI_DAY, M.MIKOMI_KIGEN from NIXTUPOU_MASTER L, NIXTUPOU_YOTEI Y,"
             " NIXTUPOU_MIKOMI M"),
      "5000,2026/05/13,2026/05/31");
}

TEST_F(DailyWork, ANameTypedOverIsNotThePickedUserAnyMore) {
  Record line("NIXTUPOU_MASTER");
  line.start();
  put(line, 0, {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", "利用者"}});
  dmdata.line = line.row();
  const QList<Step> visit{type("開始時間", "10:00"), type("終了時間", "11:00"), pickIn("結果", "完了"),
      openPicker("行動"), choose("レンタル6ヶ月点検"), type("備考", "異常なし")};
  ASSERT_TRUE(work<TNIXTUPOU_NAIYOU_HEN_FRM>(testDay,
      visit + QList<Step>{type("氏名", "隣の人")} + refused("閉じる", "利用者を一覧から選択してください") +
          QList<Step>{openPicker("行動"), choose("状況確認"), press("閉じる")}));
  EXPECT_EQ(dmdata.line.text("NAME") + display(dmdata.line["CODE"]), "隣の人");
}

TEST_F(DailyWork, APlanLineShowsItsLatestActionAndAllThatItsVisitsWon) {
  draftSevenVisits();
  const qint64 line = connection->integer("select min(NO_ID) from JIXTUSIKEIKAKU_SUB");
  const auto action = [&](Yen amount) {
    return Parameters{{"J_F", 1}, {"J_NO", line}, {"KEXTUKA_T", 1}, {"SEIYAKU_GAKU", amount}};
  };
  const QString result = "select HOUMON_DAY, SEIYAKU_GAKU from JIXTUSIKEIKAKU_SUB where KEXTUKA_CODE > 0";
  const qint64 later = reported(20, action(70000));
  reported(12, action(160000));
  EXPECT_EQ(listed(result), "2026/05/20,230000");
  const qint64 vain = reported(25, action(0));
  EXPECT_EQ(listed(result), "2026/05/25,230000");
  change("update JIXTUSIKEIKAKU_SUB set SEIYAKU_GAKU = 240000 where SEIYAKU_GAKU = 230000");
  corrected(vain, [](DailyReport &r) { r.lines.set(0, "KOUDOU_NAIYOU", "追記"); });
  EXPECT_EQ(listed(result), "2026/05/25,240000") << "typed into the plan";
  for (const qint64 number : {later, vain}) corrected(number, [](DailyReport &r) { r.removeLine(0); });
  EXPECT_EQ(listed(result), "2026/05/12,160000");
}

TEST_F(DailyWork, NothingRunsBackwardsAndACheckMarkHindersNobody) {
  const qint64 number = reported(12, {{"KAISI_TIME", QTime(9, 0)}, {"SYURIXYOU_TAIMU", QTime(13, 0)}});
  EXPECT_THROW(corrected(number, [](DailyReport &r) { r.header.set("END_TIME", QTime(8, 0)); }), Refused);
  EXPECT_THROW(corrected(number, [](DailyReport &r) { r.header.set("SYURIXYOU_KIXYORI", 499); }), Refused);
  dmdata.dmDEN_NO = number;
  corrected(number, [](DailyReport &) {
    EXPECT_TRUE(work<TNYIXTUPOU_DENWA_FRM1>(testDay, {press("部長"), press("閉じる")}));
  });
  EXPECT_TRUE(work<TNYIXTUPOU_DENWA_FRM1>(testDay,
      {type("行動開始", "10:00"), type("走行開始", "800"), type("走行終了", "920"), press("閉じる")}));
  EXPECT_EQ(
      listed("select BUTIXYOU_KENIN, GOUKEI_FUN, KADOU_RITU, SOUKOU_KIXYORI, S.KIXYORI from NIXTUPOU_HEADER"
             " join SYAIN S on SYAINCODE = SYAIN_CODE"),
      "検収,480,50,120,920");
}

TEST_F(DailyWork, ACorrectedFinalReadingIsWhereTheNextDayStarts) {
  const auto driven = [] {
    return listed("select KAISI_KIXYORI, SOUKOU_KIXYORI from NIXTUPOU_HEADER order by NYURIXYOKU_DAY");
  };
  const qint64 first = reported(12, {});
  const auto ended = [=](qint64 reading) {
    corrected(first, [=](DailyReport &r) { r.header.set("SYURIXYOU_KIXYORI", reading); });
  };
  corrected(reported(13, {}), [](DailyReport &r) { r.header.set("SYURIXYOU_KIXYORI", 1000); });
  EXPECT_EQ(driven(), "500,400;900,100");
  ended(920);
  EXPECT_EQ(driven(), "500,420;920,80");
  dmdata.dmDEN_NO = first;
  EXPECT_TRUE(work<TNYIXTUPOU_DENWA_FRM1>(testDay, {type("走行終了", "910"), press("閉じる")}));
  EXPECT_EQ(driven(), "500,410;910,90");
  ended(1010);
  EXPECT_EQ(driven(), "500,510;910,90") << "one of the two is wrong, and only the staff member knows which";
  ended(900);
  change("update NIXTUPOU_HEADER set KAISI_KIXYORI = 900, NYURIXYOKU_DAY = '2026-05-14' where NO_ID <> :NO",
      first);
  DailyReport forgotten(drawn(newNumber), A, {2026, 5, 13});
  put(forgotten.header, 0,
      {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"SYURIXYOU_KIXYORI", 960}});
  forgotten.addLine();
  committed([&](Transaction &t) { forgotten.write(t); });
  EXPECT_EQ(driven(), "500,400;900,60;960,40");
}

TEST_F(DailyWork, ALineKeepsItsLinksOnlyWithItsTarget) {
  draftSevenVisits();
  const QList<Step> planned{
      type("開始時間", "10:00"), type("終了時間", "11:00"), press("スケジュール"), choose("実施計画")};
  Record line("NIXTUPOU_MASTER");
  line.start();
  put(line, 0, {{"NYURIXYOKU_DAY", testDay}, {"TAISXYOU_CODE", Target::User}, {"CODE", 1010}});
  dmdata.line = line.row();
  change("update NIXTUPOU_YOTEI set NAME = '利用者'");
  ASSERT_TRUE(work<TNIXTUPOU_NAIYOU_HEN_FRM>(testDay, planned + lineDone));
  EXPECT_EQ(dmdata.line.integer("J_F"), Planned::ByActionPlan);
  EXPECT_EQ(dmdata.line.text("HIHOKENNO"), listed("select HIHOKENNNO from HON_MASTER where HON_CODE = 1010"));
  EXPECT_EQ(dmdata.line.integer("J_NO"),
      connection->integer("select NO_ID from JIXTUSIKEIKAKU_SUB where CODE = 1010"));
  ASSERT_TRUE(work<TNIXTUPOU_NAIYOU_HEN_FRM>(testDay,
      QList<Step>{pickIn("対象･訪問先", "社内")} + refused("閉じる", "行動内容が、選択されていません") +
          QList<Step>{openPicker("行動"), choose("会議"), press("閉じる")}));
  for (const char *link : {"J_F", "J_NO", "YOTEI_NOID", "CODE"}) EXPECT_EQ(dmdata.line.integer(link), 0);
}

TEST_F(DailyWork, EnterNeitherChecksAReportNorAsksForApproval) {
  dmdata.dmDEN_NO = reported(12, {});
  ASSERT_TRUE(work<TNYIXTUPOU_DENWA_FRM1>(testDay,
      {tabTo("走行終了"), key(Qt::Key_Return), key(Qt::Key_Return), key(Qt::Key_Return), press("閉じる")}));
  EXPECT_EQ(listed("select SYATIXYOU_KENIN, JIXYOUSI_KENIN from NIXTUPOU_HEADER"), ",");
  draftSevenVisits();
  ASSERT_TRUE(work<TJIXTUSI_GEXTUTIXYUFRM>(may.last(), {enterTo("保存"), key(Qt::Key_Return)}));
  EXPECT_EQ(Plan(A, may).state(PlanStage::MidMonth), PlanState::Draft);
  EXPECT_TRUE(work<TJIXTUSI_GEXTUTIXYUdenFRM>(may.last(), {key(Qt::Key_Escape)}));
}

TEST_F(DailyWork, ACommentLeadsBackToItsReportOrPlan) {
  using Steps = QList<Step>;
  const Steps comment{type("メール本文", "再考を"), press("メール送信")};
  const auto followed = [](const QString &link, const QString &shown) {
    dmdata.dmDEN_NO = connection->integer("select max(M_NO) from MAIL_MASTER");
    return work<TMAIL_DENFRM>(testDay, {press(link), reads(shown), press("閉じる"), press("閉じる")});
  };
  dmdata.dmDEN_NO = reported(12, {{"NAME", "町内会"}});
  ASSERT_TRUE(
      work<TNYIXTUPOU_DENWA_FRM1>(testDay, Steps{press("コメント")} + comment + Steps{press("閉じる")}));
  EXPECT_TRUE(followed("日報確認", "町内会"));

  draftSevenVisits();
  change("update JIXTUSIKEIKAKU_MAIN set SYOUNIN_F = 2");  // it waits for an answer
  ASSERT_TRUE(work<TJIXTUSI_KEIKAKUSINSEIFRM>(testDay,
      Steps{tick("見直し"), press("コメント入力")} + comment + Steps{reads("コメント有"), press("閉じる")}));
  EXPECT_EQ(Plan(A, may).state(PlanStage::MonthStart), PlanState::SentBack);
  EXPECT_TRUE(followed("実施計画確認", "2026年5月計画書進捗チェック"));
  ASSERT_TRUE(work<TJIXTUSI_KEIKAKUSINSEIFRM>(testDay, {tick("承認"), press("閉じる")}));
  EXPECT_TRUE(followed("実施計画確認", "2026年5月計画書（月始）"));
}

TEST_F(DailyWork, AProspectWithoutACardKeepsItsName) {
  change(
      "insert into NIXTUPOU_MIKOMI (TAISYOU_CODE, CODE, NAME, MIKOMI_T, MIKOMI_KIGEN, SYAIN_CODE)"
      " values (6, 201, '町内会', 1, '2026-05-31', 2)");
  ASSERT_TRUE(work<TJIXTUSI_SINKIFRM>(may.first(),
      refused("承認申請", "計画が、登録されていません") + QList<Step>{press("見込追加"), choose("町内会"),
                                                              pickIn("行動内容", "その他"), press("閉じる"),
                                                              press("閉じる(保存）")}));
  EXPECT_EQ(
      listed("select CODE, NAME, ADDRESS, HOUMON_YODAY from JIXTUSIKEIKAKU_SUB"), "0,町内会,,2026/05/02");
}
