#include "app/days.h"

#include <gtest/gtest.h>

#include "tests/operator/pictures.h"
#include "tests/operator/stored.h"

TEST(Days, areJudgedByWhatTheyAre) {
  run("update SERVICEDAY set SIMEDAY = '2026-05-31'");
  const QDate today = testDay, open(2026, 6, 1);
  const DayWindow planned = plannedDay("DAY"), happened = actualDay("DAY"),
                  sent = actualDay("DAY", Business::Sale), booked = bookedDay("DAY", "閉め日以前"),
                  sold = bookedDay("DAY", "閉め日以前", Business::Renovation);
  const struct {
    DayWindow window;
    QDate day;
    bool taken;
  } cases[]{
      {planned, today.addYears(1), true},
      {planned, today.addYears(1).addDays(1), false},
      {planned, {2026, 5, 1}, true},
      {planned, {2026, 4, 30}, false},
      {happened, today, true},
      {happened, today.addDays(1), false},
      {happened, {2001, 1, 1}, true},
      {sent, today.addDays(3), true},
      {sent, today.addDays(4), false},
      {booked, open, true},
      {booked, open.addDays(-1), false},
      {booked, today.addDays(1), false},
      {sold, today.addDays(3), true},
      {sold, today.addDays(4), false},
      {planned.notAfter(today, "納品日"), today.addDays(1), false},
      {planned.notAfter(today.addYears(2), "納品日"), today.addYears(1).addDays(1), false},
  };
  for (const auto &c : cases) {
    Record r({{"DAY", Kind::Day}});
    limitDay(r, c.window);
    const auto type = [&] { r.set("DAY", c.day); };
    SCOPED_TRACE(c.day.toString(Qt::ISODate).toStdString());
    if (c.taken)
      EXPECT_NO_THROW(type());
    else
      EXPECT_THROW(type(), Refused);
  }
}

TEST(Days, areEmptiedUnlessTheyAreNeeded) {
  run("update SERVICEDAY set SIMEDAY = '2026-05-31'");
  const std::pair<DayWindow, bool> windows[]{{plannedDay("DAY"), false},
      {plannedDay("DAY").needed("予定日"), true}, {bookedDay("DAY", "閉め日以前"), true}};
  for (const auto &[window, needed] : windows) {
    Record r({{"DAY", Kind::Day}});
    limitDay(r, window);
    r.set("DAY", testDay);
    if (needed)
      EXPECT_THROW(r.set("DAY", {}), Refused);
    else
      EXPECT_NO_THROW(r.set("DAY", {}));
  }
}

TEST(Days, stopNoLaterSaveOnceAPlanIsPast) {
  for (const DayWindow &w : {plannedDay("DAY"), actualDay("DAY")}) {
    Record r({{"DAY", Kind::Day}});
    limitDay(r, w);
    r.unchecked([&] { r.set("DAY", w.happened ? QDate(2062, 1, 1) : QDate(2020, 1, 1)); });
    if (w.happened)
      EXPECT_THROW(r.checkAll(), Refused);
    else
      EXPECT_NO_THROW(r.checkAll());
  }
}

// Through the screens, as their pictures open them
TEST(Days, thatNobodyCanMeanAreRefusedWhereverTheyAreTyped) {
  const struct {
    const char *screen, *caption, *says, *tab = "", *day = "20620101";
  } boxes[]{
      {"Thenkoufrm", "生年月日", "生年月日が、明日以降"},
      {"TMONITARING_MASTER_FRM", "実施日時", "明日以降は"},
      {"TYOTEI_SINKI_FRM", "予定日", "1年より先"},
      {"THAXTUTIYU_TANDOKUFRM", "入荷予定日", "1年より先"},
      {"TNIXTUPOU_NAIYOU_FRM", "予定日", "1年より先"},
      {"TNIXTUPOU_NAIYOU_FRM", "予定日", "日報の日付より前", "", "20260601"},
      {"Trentarusinkiuketukefrm", "初回レンタル日", "20日先以降は"},
      {"Trentanhenkoufrm_k", "再開日", "期間中の日付", "再開日確認"},
      {"Trenhenfrm1", "配送日", "1年より先"},
      {"TJIXYUTAKU_COPYFRM", "集金日", "3ヶ月先以降は"},
      {"TJIXYUTAKU_KANHEN_FRM", "着工日", "4日後以降は"},
      {"Tyohinhenkoufrm1", "集金日", "3ヶ月先以降は"},
  };
  for (const auto &box : boxes) {
    SCOPED_TRACE(box.screen);
    const auto scene = std::ranges::find(scenes(), QString(box.screen), &Scene::name);
    ASSERT_NE(scene, scenes().end());
    scene->set();
    const QList<Step> there = *box.tab ? QList{tab(box.tab)} : QList<Step>();
    operate(scene->steps + there +
            QList{type(box.caption, box.day), key(Qt::Key_Tab), reads(box.says), press("OK"), check([] {
                    while (auto *w = QApplication::activeModalWidget()) w->hide();
                  })});
    scene->open();
    EXPECT_TRUE(allDone());
  }
}
