// Deliveries around a month's end: what is typed days late, put off, brought forward or split charges each
// month for what was rented in it.
#include <gtest/gtest.h>

#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/reports/report.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "claims/monthly/runs.h"
#include "customers/codes.h"
#include "demo/doors.h"
#include "platform/database/month.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/lines/stays.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/trips.h"

namespace {
const Month june(2026, 6), july(2026, 7);
QString typed(QDate day) { return day.toString("yyyyMMdd"); }

struct Action {
  QDate on;
  std::function<bool(QWidget *)> screen;
  QList<Step> steps;
  bool saves = true;
};

// 配送日 is typed on the voucher
Action onVoucher(QDate on, QDate day, const QList<Step> &answers = {}) {
  return {on, show<Trenhenfrm2>, QList{type("配送日", typed(day))} + answers + QList{press("印刷・終了")}};
}
// One of the goods is moved in the schedule
Action inSchedule(QDate on, const QString &goods, QDate day, const QList<Step> &told = {}) {
  return {on, show<Thaisouyofrm2>, QList{cell(goods, "予定日", display(day)), press("終了")} + told};
}
bool completeNext(QWidget *owner) {
  dmdata.dmDEN_NO =
      connection->integer("select min(DEN_NO) from DEN_MAIN where HON_CODE = :USER and KANRIXYOU_F = 1",
          {{"USER", dmdata.dmHON_CODE}});
  return show<TRENTARU_KANRIXYOU_FRM>(owner);
}
// By whoever was to bring them, and may come again
Action reported(QDate on, qint64 result, QDate again = {}, QDate announced = {}) {
  const auto report = [=](QWidget *) {
    DailyReport r(drawn(newNumber), 1, on);
    put(r.header, 0,
        {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 900},
            {"SYURIXYOU_KIXYORI", 900}});
    put(r.lines, r.addLine(),
        {{"TAISXYOU_CODE", Target::User}, {"CODE", 1045}, {"KOUDOU_CODE", Activity::RentalDelivery},
            {"KEXTUKA_T", result}});
    if (announced.isValid())  // he takes that visit from his schedule
      r.lines.set(0, "YOTEI_NOID",
          connection->row("select NO_ID from NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_DAY = :DAY",
              {{"NO", dmdata.dmDEN_NO}, {"DAY", announced}})["NO_ID"]);
    if (again.isValid())
      put(r.lines, 0,
          {{"YOTEI_BUNRUI_F", ScheduleKind::Delivery}, {"YOTEI_COUDOU_CODE", Activity::RentalDelivery},
              {"YOTEI_DAY", again}});
    committed([&](Transaction &t) { r.write(t); });
    return true;
  };
  return {on, report, {}};
}
// Whoever is to bring them moves his own visit
Action visitMoved(QDate on, QDate day) {
  const auto move = [=](QWidget *) {
    run("update NIXTUPOU_YOTEI set YOTEI_DAY = :DAY where DEN_NO = :NO and RENDAN_F > 0", {{"DAY", day}});
    return true;
  };
  return {on, move, {}};
}
Action juneConfirmed(QDate on) {
  const auto confirm = [](QWidget *) {
    committed([](Transaction &t) { confirmMonth(t, june); });
    return true;
  };
  return {on, confirm, {}};
}
Action completed(QDate on, const QList<Step> &before = {}, const QList<Step> &answers = {}) {
  return {on, completeNext, before + QList{press("終了")} + answers};
}
const QList<Step> one{choose("開始日"), press("閉じる")}, both = one + one;
const QList<Step> half{reads("6月分は、半月になります"), press("OK")},
    whole{reads("7月分は、全月になります"), press("OK")};
const QList<Step> rest{reads("翌月以降の配送予定"), press("OK")}, moved{reads("に移しました"), press("OK")};
QList<Step> since(const QString &button) { return {reads("いつから請求しますか"), press(button)}; }
QList<Step> stayed(const QStringList &goods) {
  QList<Step> all{reads("予定どおりに届いた商品")};
  for (const QString &one : goods) all << tick(one);
  return all << press("決定");
}
QList<Step> came(const QStringList &goods) { return QList{key(Qt::Key_Return)} + stayed(goods); }

// Two lines for 3,000 and 3,500 yen that a new user rents
struct MonthsEnd : testing::Test {
  void SetUp() override {
    dmdata.signIn("手塚 誠一", 1, {});
    dmdata.dmHON_CODE = 1045;
    dmdata.dmDEN_NO =
        connection->integer("select DEN_NO from DEN_MAIN where HON_CODE = 1045 and KANRIXYOU_F = 1");
    dmdata.dmKIKAN_DAY1 = {2026, 6, 1};
    dmdata.dmKIKAN_DAY2 = {2026, 7, 31};
    run("update DEN_SUB set HINMEI = decode(SUBINDEX, 1, '寝台', '手すり'), H_F = 2, ZEI_F = 3, M_SURIXYOU = "
        "1,"
        " M_ZEIGAKU = 0, M_TANKA = decode(SUBINDEX, 1, 3000, 3500), STANI = M_TANKA / 10, TANI2 = M_TANKA / "
        "10,"
        " M_KINGAKU = M_TANKA, M_SEIKYU = M_TANKA where DEN_NO = :NO");
    run("update DEN_SUB set TANI2 = STANI, M_KINGAKU = M_TANKA, M_SEIKYU = M_TANKA where DEN_NO = :NO");
    run("update HAXTUTIXYU_T set H_F = 2 where DEN_NO = :NO");
  }
  void TearDown() override { Clock::set(testDay); }

  void due(QDate first, QDate second) {
    const Rows lines = connection->rows(
        "select NO_ID from DEN_SUB where DEN_NO = :NO order by SUBINDEX", {{"NO", dmdata.dmDEN_NO}});
    const QDate days[]{first, second};
    for (int i = 0; i < 2; ++i)
      committed([&](Transaction &t) { moveTrips(t, dmdata.dmDEN_NO, {lines[i].integer("NO_ID")}, days[i]); });
    run("update DEN_SUB set KAISI_YOTEI_DAY = null, KAKUNIN = null where DEN_NO = :NO");
  }
  static Yen charged(Month m) {
    return connection->integer(
        "select sum(M_KINGAKU) from RENTARU_JISSEKI(:FIRST, :LAST) where HON_CODE = 1045",
        {{"FIRST", m.first()}, {"LAST", m.last()}});
  }
  static QString starts() {
    return told("select RENTARU_KAISIDAY from DEN_SUB where HON_CODE = 1045 order by SUBINDEX")
        .remove("2026/");
  }
  static QString all() { return QString("%1, %2 %3").arg(starts()).arg(charged(june)).arg(charged(july)); }
  static void rentsAWheelchair() {
    run("insert into DEN_SUB (DEN_NO, HON_CODE, KENMEI_F, MITUMORI_F, KANRIXYOU_F, KANRIXYOU_DAY,"
        " RENTARU_KAISIDAY, RENTARU_KIKAN_F, HINMEI, M_KINGAKU, SUBINDEX)"
        " values (1, :USER, 1, 12, 2, '2026-05-01', '2026-05-01', 1, '車いす', 0, 3)");
    run("update HON_MASTER set REN_F = 2, RENTARU_KAISI_DAY = '2026-05-01' where HON_CODE = :USER");
  }
  static void endAll(QDate day) {
    run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = :DAY, END_F = 1, \"END\" = '終了', HIKIAGE_DAY = :DAY"
        " where DEN_NO = 1",
        {{"DAY", day}});
    run("update HON_MASTER set REN_F = 1, RENTARU_END_DAY = :DAY, SYURIYORIYU = '死亡', RENTARU_KAISI_DAY = "
        "null"
        " where HON_CODE = 1045",
        {{"DAY", day}});
  }
  static QString renting() {
    return told("select REN_F, RENTARU_END_DAY from HON_MASTER where HON_CODE = 1045");
  }
  static qint64 toFetch() {
    return connection->integer("select count(*) from HIKIAGE_MATI where HON_CODE = 1045");
  }
  void work(const QList<Action> &actions) {
    for (const Action &a : actions) {
      Clock::set(a.on);
      operate(a.steps);
      EXPECT_EQ(a.screen(nullptr), a.saves);
      ASSERT_TRUE(allDone());
    }
  }
};
}  // namespace

TEST_F(MonthsEnd, chargesEachMonthForWhatWasRentedInIt) {
  const QDate j24(2026, 6, 24), j25(2026, 6, 25), j26(2026, 6, 26), j29(2026, 6, 29), j30(2026, 6, 30),
      first(2026, 7, 1), second(2026, 7, 2), third(2026, 7, 3), tenth(2026, 7, 10);
  const struct {
    QString what;
    QDate first, second;
    QList<Action> actions;
    QString expected;
  } cases[]{
      {"came as planned, and is entered in July", j25, j25,
          {completed(first, both, since("6月25日から（6月分 6,500円）"))}, "06/25 06/25, 6500 6500"},
      {"came a day later, in July", j30, j30, {completed(first, both, since("7月1日から"))},
          "07/01 07/01, 0 6500"},
      {"is entered within its month", j25, j25, {completed(j26)}, "06/25 06/25, 6500 6500"},
      {"brought forward in the schedule, and free in June", first, first,
          {inSchedule(j29, "寝台", j30, half), inSchedule(j29, "手すり", j30, half),
              {j30, completeNext,
                  both + QList{press("終了")} + since("7月1日から") +
                      QList{reads("翌月に入ってから"), press("OK"), closeWindow(), press("OK")},
                  false},
              completed(first, both, since("7月1日から") + whole)},
          "07/01 07/01, 0 6500"},
      {"brought forward on the voucher", first, first,
          {onVoucher(j29, j30, QList{key(Qt::Key_Return)} + half),
              completed(j30, {}, since("6月30日から（6月分 3,250円）"))},
          "06/30 06/30, 3250 6500"},
      {"put off into July, and then less far", j24, j24,
          {onVoucher(testDay, first), onVoucher(testDay, j29, QList{key(Qt::Key_Return)} + half),
              completed(j30, {}, since("6月29日から（6月分 3,250円）"))},
          "06/29 06/29, 3250 6500"},
      {"the first has come, and the rest is put off", j24, j29,
          {onVoucher(j26, second, came({"2026/06/24　寝台"})), completed(j26, rest, moved),
              completed(second, one)},
          "06/24 07/02, 3000 6500"},
      {"neither has come", j24, j29, {onVoucher(j26, second, came({})), completed(second, one)},
          "07/02 07/02, 0 6500"},
      {"the first came a day late", j24, second,
          {onVoucher(j26, j25), completed(j26, rest, moved), completed(second)}, "06/25 07/02, 3000 6500"},
      {"one was missing", j25, j25,
          {onVoucher(j26, second, came({"2026/06/25　手すり"})), completed(j26, rest, moved),
              completed(second, one)},
          "07/02 06/25, 3500 6500"},
      {"which is typed once it has come", j25, j25,
          {onVoucher(second, second, came({"2026/06/25　手すり"})),
              completed(second, both, since("6月25日から（6月分 3,500円）"))},
          "07/02 06/25, 3500 6500"},
      {"which is typed at the completion", j25, j25,
          {completed(second, both + QList{type("配送日", typed(second))} + came({"2026/06/25　手すり"}))},
          "07/02 06/25, 3500 6500"},
      {"which is moved in the schedule", j25, j25,
          {inSchedule(j26, "寝台", second), completed(j26, rest, moved), completed(second, one)},
          "07/02 06/25, 3500 6500"},
      {"came on a second visit, which is reported before that is entered", j30, j30,
          {reported(j30, ActionResult::Absent, second), reported(second, 1), completed(third, both)},
          "07/02 07/02, 0 6500"},
      {"one of them didn't fit", j30, j30,
          {reported(j30, ActionResult::Failed, second),
              completed(
                  second, stayed({"2026/06/30　手すり"}) + both, since("6月30日から（6月分 3,500円）"))},
          "07/02 06/30, 3500 6500"},
      {"which is entered before it comes again", j30, j30,
          {reported(j30, ActionResult::Failed, second),
              completed(first, stayed({"2026/06/30　手すり"}) + rest + one,
                  since("6月30日から（6月分 3,500円）") + moved),
              completed(second, one)},
          "07/02 06/30, 3500 6500"},
      {"which is entered ahead, and finds nobody when it comes again", j24, j24,
          {reported(j24, ActionResult::Failed, j29),
              completed(
                  j25, stayed({"2026/06/24　手すり"}), {reads("もう届きましたか"), press("予定日に届ける")}),
              reported(j29, ActionResult::Absent, third), completed(third, one)},
          "07/03 06/24, 3500 6500"},
      {"and is put off once more", j30, j30,
          {reported(j30, ActionResult::Failed, second), inSchedule(first, "寝台", tenth),
              completed(third, stayed({"2026/06/30　手すり"}) + rest + one,
                  since("6月30日から（6月分 3,500円）") + moved)},
          "07/10 06/30, 3500 3500"},
      {"came before the day that was announced", j24, j24,
          {reported(j24, ActionResult::Absent, second), reported(j29, 1, {}, second), completed(j30)},
          "06/29 06/29, 6500 6500"},
      {"whose visit was moved within a month that is confirmed by now", j24, j24,
          {visitMoved(j24, j25), reported(j25, 1), juneConfirmed(second),
              completed(third, QList{type("今回開始日", "20260701")} + both,
                  {reads("予定日に届きましたか"), press("OK")})},
          "07/01 07/01, 0 6500"},
      {"whose visit was moved into June", first, first,
          {visitMoved(j29, j30), reported(j30, 1),
              completed(first, half + both, since("6月30日から（6月分 3,250円）"))},
          "06/30 06/30, 3250 6500"},
      {"the other is still to come", j25, tenth,
          {completed(first, rest + one, since("6月25日から（6月分 3,000円）") + moved)},
          "06/25 07/10, 3000 3000"},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what.toStdString());
    freshFirm();
    SetUp();
    due(c.first, c.second);
    work(c.actions);
    EXPECT_EQ(all(), c.expected);
  }
}

TEST_F(MonthsEnd, knowsWhatCameAsPlannedThoughSomebodyWasToComeAgain) {
  const QDate j30(2026, 6, 30), second(2026, 7, 2);
  due(j30, j30);
  work({reported(j30, ActionResult::Absent, second),
      completed(second, both + QList{type("配送日", typed(j30)), key(Qt::Key_Return)} + half,
          since("6月30日から（6月分 3,250円）"))});
  EXPECT_EQ(told("select NOUHIN_DAY from DEN_SUB where HON_CODE = 1045"), "2026/06/30 2026/06/30");
}

// The contract and the delivery note need the completion.
TEST_F(MonthsEnd, takesBackWhatWasCompletedForItsPapersAndHasNotCome) {
  const QDate eve(2026, 6, 23), j24(2026, 6, 24), third(2026, 7, 3);
  const auto noLonger = [](const QString &what) {
    return QList{reads(what), press("OK"), reads("もう一度納品完了にし"), press("OK")};
  };
  const auto later = [=](const QStringList &goods) {
    QList<Step> cells;
    for (const QString &one : goods) cells << cell(one, "予定日", display(third));
    return Action{j24, show<Thaisouyofrm2>,
        cells + QList{press("終了")} + noLonger("2026/06/24　" + goods.join("\n2026/06/24　"))};
  };
  const auto hisVisit = [=](const QList<Step> &answers) {
    return Action{j24,
        [](QWidget *owner) {
          dmdata.dmTANTOU_SYAINCODE = connection->integer(
              "select SYAIN_CODE from NIXTUPOU_YOTEI where CODE = 1045 and YOTEI = 'レンタル配送'");
          return show<TSUKE_MENTEFRM>(owner);
        },
        QList{choose("レンタル配送"), type("予定日", typed(third)), press("閉じる"), press("終了")} +
            answers};
  };
  const QList<Step> reported{reads("もう一度納品完了にし"), press("OK")};
  const struct {
    QString what;
    QList<Action> actions;
    QString expected;
  } cases[]{
      {"both come as planned", {}, "06/24 06/24, 6500 6500"},
      {"both are put off", {later({"寝台", "手すり"}), completed(third, both)}, "07/03 07/03, 0 6500"},
      {"one is missing", {later({"寝台"}), completed(third, one)}, "07/03 06/24, 3500 6500"},
      {"nobody was there",
          {hisVisit(QList{reads("まだ届いていない"), tick("寝台"), tick("手すり"), press("決定")} + reported),
              completed(third, both)},
          "07/03 07/03, 0 6500"},
      {"one has come, and he goes once more",
          {hisVisit(QList{reads("まだ届いていない"), tick("寝台"), press("決定")} + reported),
              completed(third, one)},
          "07/03 06/24, 3500 6500"},
      {"a colleague drives", {hisVisit({press("決定")})}, "06/24 06/24, 6500 6500"},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what.toStdString());
    freshFirm();
    SetUp();
    due(j24, j24);
    work({completed(eve)});
    EXPECT_EQ(told("select KANRIXYOU_DAY from DEN_MAIN where HON_CODE = 1045"), "2026/06/24");
    work(c.actions);
    EXPECT_EQ(all(), c.expected);
  }
}

TEST_F(MonthsEnd, inspectsWhatWasMissingTogetherWithWhatHadCome) {
  const QDate j24(2026, 6, 24), j29(2026, 6, 29);
  due(j24, j24);
  work({completed(j24),
      {j24, show<Thaisouyofrm2>,
          {cell("寝台", "予定日", display(j29)), press("終了"), reads("完了済み"), press("OK"),
              reads("届いていない商品を、伝票番号"), press("OK")}},
      completed(j29)});
  EXPECT_EQ(starts(), "06/29 06/24");
  EXPECT_EQ(told("select YOTEI_DAY from RENTARU_TENKEN where HON_CODE = 1045"), "2026/07/04");
}

TEST_F(MonthsEnd, chargesHalfOfItOrByTheDayFromItsStart) {
  due({2026, 6, 25}, {2026, 6, 25});
  run("update DEN_MAIN set RENTARU_KAISI_F = 2, RENTARU_KIKAN = '半月' where DEN_NO = :NO");
  const QList<Step> line{choose("確認"), press("閉じる")};
  work({completed({2026, 7, 1}, QList{reads("費用負担の変更"), press("OK")} + line + line,
      since("6月25日から（6月分 3,250円）"))});
  EXPECT_EQ(charged(june), 3250);
  EXPECT_EQ(told("select NIXTUSUU from HON_RENTARU_DAY where HON_CODE = 1045 order by FIRST_DAY"), "6 31");

  freshFirm();
  SetUp();
  due({2026, 6, 25}, {2026, 6, 25});
  run("update DEN_MAIN set HIWARI_F = 2 where DEN_NO = :NO");
  run("update DEN_SUB set HIWARI_F = 2 where DEN_NO = :NO");
  work({completed({2026, 7, 1}, both, since("6月25日から（6月分 6,500円）"))});
  EXPECT_EQ(told("select distinct HIWARI_DAY from RENTARU_TYU where HON_CODE = 1045"), "2026/06/25");
}

// It came on another day than was entered. The months' charge, the bed's start, whose month bought it, and
// the month's record of days and units
TEST_F(MonthsEnd, takesACorrectedStartUntilItsMonthIsConfirmed) {
  const QDate j25(2026, 6, 25), first(2026, 7, 1), second(2026, 7, 2);
  const QList<Step> cameThen{press("配送日も変更")};
  const auto corrected = [=](QDate start, const QList<Step> &told = {}, const QList<Step> &also = {}) {
    return Action{second, show<Trentarugensyohinfrm>,
        QList{choose("寝台"), type("レンタル開始日", typed(start)), key(Qt::Key_Return)} + told +
            QList{press("閉じる")} + also + QList{reads(display(start)), press("閉じる")},
        false};
  };
  const auto isHalf = [] {
    run("update DEN_SUB set RENTARU_KIKAN_F = 2, RENTARU_KIKAN = '半月', M_KINGAKU = 1500, TANI2 = 150"
        " where DEN_NO = :NO and HINMEI = '寝台'");
  };
  const QList<Step> ofJune{reads("2026年6月分から、請求します"), press("OK")},
      ofJuly{reads("2026年7月分から、請求します"), press("OK")};
  const struct {
    QString what;
    Action completion;
    std::function<void()> before;
    Action correction;
    QString expected;
  } cases[]{
      {"earlier in its month", completed(j25), [] {}, corrected({2026, 6, 20}),
          "06/20 06/25, 6500 6500; 6; 11 650"},
      {"in the month before", completed(first), [] {}, corrected({2026, 6, 20}, ofJune, cameThen),
          "06/20 07/01, 1500 6500; 6; 11 150"},
      {"in the month after", completed(j25), [] {}, corrected(first, ofJuly, cameThen),
          "07/01 06/25, 3500 6500; 7; 6 350"},
      {"half a month was that of its start", completed(j25), isHalf, corrected(first, ofJuly, cameThen),
          "07/01 06/25, 3500 6500; 7; 6 350"},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what.toStdString());
    freshFirm();
    SetUp();
    const QDate day = c.completion.on == first ? first : j25;
    due(day, day);
    run("update DEN_SUB set H_F = 1 where DEN_NO = :NO");
    work({c.completion});
    c.before();
    work({c.correction});
    const QString bought = told(
        "select P.TUKI from KAIGAKE_URIAGE_MASTER P join DEN_SUB S on S.NO_ID = P.SUB_NO"
        " where P.HON_CODE = 1045 and S.HINMEI = '寝台'");
    const QString charges = all();
    committed([](Transaction &t) { confirmMonth(t, june); });
    EXPECT_EQ(charges + "; " + bought + "; " +
                  told("select SERVICE_DAY, TANI from SERVICE_MASTER where HON_CODE = 1045 and NEN = 2026 "
                       "and TUKI = 6"),
        c.expected);
  }
}

TEST_F(MonthsEnd, keepsALineOnTheDayThatWasAgreedForIt) {
  due({2026, 6, 24}, {2026, 6, 24});
  const QDate on(2026, 6, 16);
  work({{on, show<Trenhenfrm2>,
      {choose("手すり"), type("レンタル開始日", "20260701"), press("閉じる"), press("印刷・終了")}}});
  const QList<Step> enter{key(Qt::Key_Return)};
  const struct {
    QDate day;
    QString starts;
    QList<Step> onVoucher, inSchedule;
  } moves[]{{{2026, 6, 29}, "06/29 07/01", {}, {}}, {{2026, 7, 2}, "07/02 07/02", {}, whole},
      {{2026, 6, 26}, "06/26 07/01", enter + half, half}};
  for (const auto &m : moves) {
    work({onVoucher(on, m.day, m.onVoucher)});
    EXPECT_EQ(starts(), m.starts);
  }
  for (const auto &m : moves) {
    work({inSchedule(on, "寝台", m.day, m.inSchedule), inSchedule(on, "手すり", m.day)});
    EXPECT_EQ(starts(), m.starts);
  }
  work({completed({2026, 7, 1},
      QList{type("今回開始日", "20260701")} + enter + whole + QList{type("今回開始日", "20260626")} + enter +
          half + one,
      since("6月26日から（6月分 1,500円）"))});
  EXPECT_EQ(starts(), "06/26 07/01") << "also where another was typed by mistake";
}

TEST_F(MonthsEnd, isPlannedAsBeforeWhereADeliveryComesBackToItsDay) {
  due({2026, 6, 19}, {2026, 6, 19});
  const QDate on(2026, 6, 16), first(2026, 6, 19), later(2026, 6, 25);
  const QString before =
      stored("REN_SYOU_KAISI_DAY, RENTARU_NISUU, SYOKAI_TENKENBI", "DEN_MAIN", dmdata.dmDEN_NO);
  EXPECT_EQ(before, "2026/06/19/12/2026/06/29");
  const QList<Action> ways[]{{onVoucher(on, later), onVoucher(on, first)},
      {inSchedule(on, "寝台", later), inSchedule(on, "手すり", later), inSchedule(on, "寝台", first),
          inSchedule(on, "手すり", first)}};
  for (const auto &way : ways) {
    work(way);
    EXPECT_EQ(
        stored("REN_SYOU_KAISI_DAY, RENTARU_NISUU, SYOKAI_TENKENBI", "DEN_MAIN", dmdata.dmDEN_NO), before);
  }
}

TEST_F(MonthsEnd, isPlannedInTheScheduleWithinTheMonthsThatAreOpen) {
  work({{{2026, 6, 16}, show<Thaisouyofrm2>,
      {cell("寝台", "予定日", "2026/05/30"), reads("確定済みの月の日付け"), press("OK"), key(Qt::Key_Escape),
          cell("寝台", "予定日", "2026/06/17"), press("終了")}}});
  EXPECT_EQ(starts(), "06/17 06/19");
}

TEST_F(MonthsEnd, isPlannedInTheScheduleForATimeOfDay) {
  const auto time = [](const QString &typed) { return cell("寝台", "時間", typed); };
  const QList<Step> back{press("OK"), key(Qt::Key_Escape)};
  const struct {
    QList<Step> steps;
    QString stored;
  } cases[]{
      {{time("930")}, "09:30"},
      {{time("ｐｍ")}, "PM"},
      {{time("15時頃")}, "15時頃"},
      {QList{time("20260618"), reads("時間が、正しくありません")} + back + QList{time("14:00")}, "14:00"},
      {QList{time(" "), reads("時間が、入力されていません")} + back + QList{time("9")}, "09:00"},
      {{pressInCell("寝台", "時間"), choose("指定無し")}, "指定無し"},
  };
  for (const auto &c : cases) {
    work({{{2026, 6, 16}, show<Thaisouyofrm2>, c.steps + QList{press("終了")}}});
    EXPECT_EQ(told("select NOHIN_TIME from DEN_SUB where HON_CODE = 1045 and HINMEI = '寝台'"), c.stored);
  }
}

// Somebody who has rented already ended all on the 16th. This had come on the 14th.
TEST_F(MonthsEnd, asksWhetherGoodsEndedWithAllOthers) {
  for (const bool ended : {true, false}) {
    freshFirm();
    SetUp();
    due({2026, 6, 14}, {2026, 6, 14});
    rentsAWheelchair();
    endAll({2026, 6, 16});
    work({{{2026, 6, 18}, completeNext,
        {press("終了"), reads("すべて終了しています（死亡）"), key(Qt::Key_Escape), press("終了"),
            press(ended ? "終了した" : "レンタルを続ける")}}});
    EXPECT_EQ(charged(june), 6500);
    EXPECT_EQ(charged(july), ended ? 0 : 6500);
    EXPECT_EQ(renting(), ended ? "1 2026/06/16" : "2 ");
    EXPECT_EQ(toFetch(), ended ? 2 : 0);
  }
}

TEST_F(MonthsEnd, asksNothingOfWhatReplacesTheLastGoodsOnTheDayOfTheirEnd) {
  due({2026, 6, 16}, {2026, 6, 16});
  rentsAWheelchair();
  endAll({2026, 6, 16});
  run("update HON_MASTER set SYURIYORIYU = null where HON_CODE = 1045");  // its line was ended by itself
  work({completed({2026, 6, 16})});
  EXPECT_EQ(renting(), "2 ");
}

TEST_F(MonthsEnd, blamesNoConfirmedMonthForWhatBeganAfterTheEndOfAll) {
  due({2026, 6, 14}, {2026, 6, 17});
  rentsAWheelchair();
  endAll({2026, 6, 16});
  work({{{2026, 6, 18}, completeNext,
      {press("終了"), press("終了した"), reads("今回レンタル開始日を訂正"), press("OK"), closeWindow()},
      false}});
}

TEST_F(MonthsEnd, asksAnewWhereAColleagueEndsAllOrTakesItBackMeanwhile) {
  due({2026, 6, 14}, {2026, 6, 14});
  rentsAWheelchair();
  endAll({2026, 6, 16});
  const auto runsAgain = [] {
    run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = null, END_F = null, \"END\" = null, HIKIAGE_DAY = null"
        " where DEN_NO = 1");
    run("update HON_MASTER set REN_F = 2, RENTARU_END_DAY = null where HON_CODE = 1045");
  };
  work({{{2026, 6, 18}, completeNext,
      {press("終了"), reads("すべて終了しています"), check(runsAgain), press("終了した"),
          reads("回答は、使われていません"), press("OK")}}});
  EXPECT_EQ(renting(), "2 ");
  EXPECT_EQ(toFetch(), 0);

  freshFirm();
  SetUp();
  due({2026, 6, 30}, {2026, 6, 30});
  rentsAWheelchair();
  work({{{2026, 7, 1}, completeNext,
      both + QList{press("終了"), reads("いつから請求しますか"), check([] {
                     endAll({2026, 6, 30});
                   }),
                 press("7月1日から"), reads("すべて終了しています"), press("終了した")}}});
  EXPECT_EQ(renting(), "1 2026/06/30");
  EXPECT_EQ(toFetch(), 2);
}

// Who rents three things left on the 15th, for half of June. The fourth had come on the 14th.
TEST_F(MonthsEnd, chargesWhatHadComeBeforeAStayLikeAllOthers) {
  dmdata.dmHON_CODE = 1040;
  QList<Step> suspend{press("全休止"), type("休止開始日", "20260615"), openPicker("休止理由"), choose("入院"),
      press("休止確認"), press("半月分"), press("閉じる"), reads("休止中に届けた商品は、請求されます"),
      press("OK")};
  for (const QString goods : {"超低床電動ベッド", "ベッドサイドレール 2本組", "床ずれ防止マットレス"})
    suspend << choose(goods) << press("閉じる");
  suspend << pickIn("差額発生理由", "レンタル休止のため") << press("閉じる");
  work({{{2026, 6, 16}, show<Trentarugensyohinfrm>, suspend}, completed({2026, 6, 18})});
  const QString lines = "select M_SEIKYU, STOP_F from DEN_SUB where HON_CODE = 1040 order by M_SEIKYU";
  EXPECT_EQ(told(lines), "300 1 2250 1 4750 1 6250 1");
  const std::pair<QString, QString> corrected[]{
      {"20260616", "300 1 2250 1 4750 0 6250 1"}, {"20260614", "300 1 2250 1 4750 1 6250 1"}};
  for (const auto &[start, charged] : corrected) {
    work({{{2026, 7, 2}, show<Trentarugensyohinfrm>,
        {choose("リクライニング車いす"), type("レンタル開始日", start), press("閉じる"), press("閉じる")},
        false}});
    EXPECT_EQ(told(lines), charged);
  }

  work({{{2026, 6, 19}, show<Trentarugensyohinfrm>,
      {press("全休止"), type("休止開始日", "20260613"), openPicker("休止理由"), choose("入院"),
          press("休止確認"), press("半月分"), press("閉じる"), press("戻っていない"),
          reads("休止になりません（リクライニング車いす）"), press("OK"), closeWindow(), press("OK")},
      false}});
}

// They came on 4 June, he left on the 18th, and they are entered in July.
TEST_F(MonthsEnd, neitherChargesNorBuysAMonthInWhichHeWasAwayThroughout) {
  due({2026, 6, 4}, {2026, 6, 4});
  rentsAWheelchair();
  run("update DEN_SUB set H_F = 1 where DEN_NO = :NO");
  committed([](Transaction &t) { store(t, 1045, {{.left = {2026, 6, 18}, .reason = "入院"}}); });
  Clock::set({2026, 7, 1});
  committed([](Transaction &t) { confirmMonth(t, june); });
  work({completed({2026, 7, 10}, QList<Step>{type("今回開始日", "20260701")} + both,
      {reads("予定日に届きましたか"), press("OK")})});
  EXPECT_EQ(all(), "07/01 07/01 05/01, 0 0");
  EXPECT_EQ(
      told("select TUKI, M_ZEINUKI_SIIRE2 from KAIGAKE_URIAGE_MASTER where HON_CODE = 1045"), "7 0 7 0");
}

TEST_F(MonthsEnd, leavesWhatIsAtHomeToBeFetchedWhereItsVoucherIsDeleted) {
  due({2026, 6, 14}, {2026, 6, 14});
  work({{{2026, 6, 18}, show<Trendenwasakujixyofrm>,
      {press("削除確認"), press("削除"), reads("利用者宅にある商品"), tick("2026/06/14　寝台"),
          press("決定")}}});
  EXPECT_EQ(told("select S.HINMEI, P.MITUMORI_F from HIKIAGE_MATI P join DEN_SUB S on S.NO_ID = P.SUB_NO"
                 " where P.HON_CODE = 1045"),
      "寝台 2");
  EXPECT_EQ(charged(june), 0);
}
