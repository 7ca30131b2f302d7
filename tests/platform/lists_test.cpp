#include <gtest/gtest.h>

#include <QProgressBar>
#include <QThread>

#include "platform/database/requests.h"
#include "platform/forms/families.h"
#include "platform/forms/progress_window.h"
#include "platform/meanwhile.h"
#include "tests/operator/operator.h"

namespace {
List madeSales() {
  return {
      .title = "売上一覧",
      .period = "期間　2026/06/01～2026/06/30",
      .made =
          [] {
            return rowsOf({{"NAME"}, {"KIND", Kind::Integer}, {"DAY", Kind::Day}, {"SALES", Kind::Integer},
                              {"PROFIT", Kind::Integer}},
                {
                    {"青木", 1, QDate(2026, 6, 1), 1000, 125},
                    {"石田", 1, QDate(2026, 6, 10), 9000, 3375},
                    {"上野", 2, QDate(2026, 6, 20), 10000, -500},
                    {"江藤", 2, QDate(), 0, 0},
                });
          },
      .columns = {{"氏名", "NAME"}, {"完了日", "DAY"}, {"売上", "SALES", 10, Look::Total},
          rateOf({"利益率", "RATE", 8}, "PROFIT", "SALES")},
      .sums = sumsPerKind("KIND", {{1, "レンタル"}, {2, "用品販売"}}, "SALES"),
      .tone = [](const Row &r) { return r.integer("PROFIT") < 0 ? Tone::Alarm : Tone::Plain; },
      .searches = {searchByPeriod("完了日", "DAY"), searchButton("用品", having("KIND", 2))},
      .printed = true,
  };
}

TEST(Lists, totalsFollowTheSearchOnScreenAndOnPaper) {
  operate({reads("4件　売上 20,000　利益率 15%"), reads("レンタル 2件 10,000　用品販売 2件 10,000"),
      mark("12"), mark("38"), mark("-5"), press("検索"), reads("期間を入力してください"), press("OK"),
      type("～", "20260610"), press("検索"), reads("2件　売上 10,000　利益率 35%"),
      type("完了日", "20260610"), press("検索"), reads("1件　売上 9,000"), press("印刷"), reads("38%"),
      reads("用品販売 0件 0"), closeWindow(), type("～", "20260609"), press("検索"), reads("始まりより前"),
      press("OK"), press("全表示"), reads("4件"), press("用品"), reads("2件　売上 10,000　利益率 -5%"),
      press("閉じる")});
  list(nullptr, madeSales());
  EXPECT_TRUE(allDone());
}

TEST(Lists, tabAndF6GoDownTheScreenAndCloseComesLast) {
  const Step next = key(Qt::Key_Tab), area = key(Qt::Key_F6);
  operate({next, cursorOn("完了日"), tabTo("印刷"), next, cursorOn("閉じる"), area, area, cursorOn("完了日"),
      area, cursorOn("印刷"), key(Qt::Key_Escape)});
  list(nullptr, madeSales());
  EXPECT_TRUE(allDone());
}

TEST(Lists, aMonthOfTwoDigitsIsNotCut) {
  const QString december = "2026年12月提供分";
  Listing s(nullptr, {.title = "実績",
                         .made =
                             [&] {
                               return rowsOf({{"SERVED"}}, {{"2026年9月提供分"}, {december}});
                             },
                         .columns = {{"提供月", "SERVED", 10}}});
  EXPECT_GE(s.grid->columnWidth(0), s.fontMetrics().horizontalAdvance(december) + 12);
}

TEST(Lists, nothingAboveLeavesNoGap) {
  List l = madeSales();
  l.above = [](Listing &) -> QWidget * { return nullptr; };
  Listing s(nullptr, l);
  s.arrange(s.body());
  s.resize(900, 700);
  s.setVisible(true);
  EXPECT_GT(s.grid->height(), s.height() / 2);
}

struct Visits : testing::Test {
  List visits{
      .title = "訪問予定",
      .rows = "select * from VISIT where CODE > :LEAST order by NAME, CODE",
      .with = {{"LEAST", 0}},
      .columns = {{"コード", "CODE"}, {"氏名", "NAME"}},
      .searches = {{"氏名", "NAME", "氏名が、入力されていません"}},
  };
  void SetUp() override {
    run("recreate table VISIT (CODE bigint not null primary key, NAME varchar(20), PLANNED date, KIND "
        "bigint)");
    for (auto *row : {"1, '青木'", "2, '石田'", "3, '上野'"})
      run(QString("insert into VISIT (CODE, NAME) values (%1)").arg(row));
  }
  static void run(const QString &sql) {
    Transaction t;
    t.define(sql);
    t.commit();
  }
  static qint64 stored(const QString &where) {
    return connection->integer("select sum(CODE) from VISIT where " + where);
  }
};

TEST_F(Visits, editsAndMarksAreWrittenTogetherOnClosingAlsoWhenHidden) {
  bool failing = true;
  visits.prepare = [](RowSet &rows) { rows.keep("MARK", Kind::Text); };
  visits.columns << editable({"予定日", "PLANNED"}) << Field{"確認", "MARK"};
  visits.open = [](Listing &s, const Row &) { s.set("MARK", "確認済"); };
  visits.table = "VISIT";
  visits.write = [&](Transaction &t, const Edited &r) {
    if (r["MARK"] == r.was["MARK"]) return;
    if (std::exchange(failing, false)) throw DatabaseError("切断");
    t.run("update VISIT set KIND = 1 where CODE = :CODE", {{"CODE", r["CODE"]}});
  };
  operate({choose("石田"), reads("確認済"), closeWindow(), press("OK")});
  EXPECT_FALSE(list(nullptr, visits));
  EXPECT_EQ(stored("KIND = 1"), 0);

  operate({mark("青木"), key(Qt::Key_X), key(Qt::Key_Right), key(Qt::Key_2), keys("0260701"),
      key(Qt::Key_Return), reads("2026/07/01"), choose("石田"), type("氏名", "上野"), press("検索"),
      reads("1件"), key(Qt::Key_Escape), press("キャンセル"), press("閉じる"), reads("切断"),
      check([] { EXPECT_EQ(stored("PLANNED is not null"), 0); }), press("OK"), press("閉じる")});
  EXPECT_TRUE(list(nullptr, visits));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("PLANNED = '2026-07-01' and NAME = '青木'"), 1);
  EXPECT_EQ(stored("KIND = 1"), 2);
}

TEST_F(Visits, escLeavesASearchButNotACellTypedOnlyForThePaper) {
  const Step esc = key(Qt::Key_Escape);
  visits.columns << editable({"予定日", "PLANNED"});
  for (const QList<Step> &steps : {QList{type("氏名", "上野"), press("検索"), reads("1件"), esc},
           QList{cell("青木", "予定日", "20260701"), esc, press("キャンセル"), reads("2026/07/01"),
               press("閉じる")}}) {
    operate(steps);
    list(nullptr, visits);
    EXPECT_TRUE(allDone());
  }
}

TEST_F(Visits, aCellsButtonIsPressedForItsOwnRowByMouseAndByKey) {
  QStringList opened;
  visits.cellButtons = {{"CODE", [&](Listing &, const Row &r) { opened << r.text("NAME"); }}};
  operate({pressInCell("石田", "コード"), pressInCell("青木", "氏名"), mark("上野"), key(Qt::Key_Space),
      press("閉じる")});
  list(nullptr, visits);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(opened.join(' '), "石田 上野");
}

TEST_F(Visits, homeAndEndLeadToTheFirstAndTheLastRow) {
  QStringList opened;
  visits.open = [&](Listing &, const Row &r) { opened << r.text("NAME"); };
  const Step open = key(Qt::Key_Return);
  operate({key(Qt::Key_End), open, key(Qt::Key_Home), open, press("閉じる")});
  list(nullptr, visits);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(opened.join(' '), "青木 上野");
}

TEST_F(Visits, theCursorStaysOnTheRowThatWasOpenedHoweverItHasChanged) {
  QStringList opened;
  visits.open = [&](Listing &, const Row &r) {
    opened << r.text("NAME");
    run("update VISIT set PLANNED = date '2026-07-01', KIND = 1 where CODE = " + display(r["CODE"]));
  };
  const Step open = key(Qt::Key_Return);
  operate({mark("石田"), open, open, press("閉じる")});
  list(nullptr, visits);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(opened.join(' '), "石田 石田");
}

TEST(Lists, emptyRoomAndLongTextsMakeRoomForAmountsAndNames) {
  const QString office = QString(30, QChar(u'青'));
  Listing s(nullptr,
      {.title = "売上",
          .made =
              [&] {
                return rowsOf({{"A"}, {"B"}, {"YEN", Kind::Integer}}, {{"東京都", office, 1'000'000}});
              },
          .columns = {{"住所", "A", 90}, {"事業所", "B", 60}, {"売上", "YEN", 12, Look::Total}}});
  s.arrange(s.body());
  s.resize(700, 400);
  s.setVisible(true);
  EXPECT_LE(s.grid->horizontalHeader()->length(), s.grid->viewport()->width());
  EXPECT_GE(s.grid->columnWidth(1), s.fontMetrics().horizontalAdvance(office));
  EXPECT_GE(s.grid->columnWidth(2), s.fontMetrics().horizontalAdvance("1,000,000"));
}

TEST(Lists, manyShortColumnsLendTheirRoomToAName) {
  const QString name = "細萱 貞子";
  QList<Column> kept{{"NAME"}};
  QList<Value> values{name};
  QList<Field> shown{{"氏名", "NAME", 18}};
  for (int i = 0; i < 10; ++i) {
    const QString column = "C" + QString::number(i);
    kept << Column{column, Kind::Integer};
    values << 0;
    shown.prepend({"値引", column, 7, Look::Amount});
  }
  Listing s(nullptr, {.title = "入金", .made = [&] { return rowsOf(kept, {values}); }, .columns = shown});
  s.arrange(s.body());
  s.resize(590, 400);
  s.setVisible(true);
  EXPECT_LE(s.grid->horizontalHeader()->length(), s.grid->viewport()->width());
  EXPECT_GE(s.grid->columnWidth(10), s.fontMetrics().horizontalAdvance(name) + 12);
}

TEST_F(Visits, aCounterCountsWhatItsListShows) {
  visits.with = {{"LEAST", 1}};
  EXPECT_EQ(countOf(visits), 2);
  visits.rows += " rows 1";
  EXPECT_EQ(countOf(visits), 1);
  visits.only = having("NAME", "青木");
  EXPECT_EQ(countOf(visits), 0);
  visits.nothing = "予定は、ありません";
  EXPECT_THROW(list(nullptr, visits), Refused);
}

TEST_F(Visits, listsStandOnTheTabsOfOneScreen) {
  visits.open = [](Listing &s, const Row &) { s.accept(); };
  Screen host(nullptr, "確認");
  host.arrange(host.tabs({{"売上", embed(host, madeSales())}, {"訪問", embed(host, visits)}}));
  operate({reads("利益率 15%"), tab("訪問"), type("氏名", "上野"), key(Qt::Key_Return), reads("1件"),
      choose("上野")});
  EXPECT_EQ(host.exec(), QDialog::Accepted);
  operate({mark("上野"), key(Qt::Key_Escape)});
  EXPECT_EQ(host.exec(), QDialog::Rejected);
  EXPECT_TRUE(allDone());
}

TEST_F(Visits, aHostSavesWhatIsBeingTypedInItsListAndStopsAtARefusal) {
  visits.columns[1] = editable(visits.columns[1]);
  visits.table = "VISIT";
  visits.prepare = [](RowSet &rows) {
    rows.check("NAME", [](const Row &, const Value &v) { refuseAny({{v == Value("?"), "不明です"}}); });
  };
  Screen host(nullptr, "確認");
  Listing *part = embed(host, visits);
  host.arrange(host.column(
      {part, host.button("保存", [&] { host.save([&](Transaction &t) { part->writeEdits(t); }); })}));
  operate({mark("青木"), key(Qt::Key_F2), keys("?"), press("保存"), reads("不明です"), press("OK"),
      keys("青山"), press("保存")});
  EXPECT_EQ(host.exec(), QDialog::Accepted);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("NAME = '青山'"), 1);
}

TEST_F(Visits, enterThroughAnEmptyListCellChoosesNothing) {
  const Step on = key(Qt::Key_Return);
  operate({cell("青木", "氏名", "青山"), on, keys("石川"), on, key(Qt::Key_Down), on, press("閉じる")});
  edit(nullptr, {.title = "訪問",
                    .table = "VISIT",
                    .order = "CODE",
                    .columns = {{"氏名", "NAME"}, oneOf({"区分", "KIND"}, {{1, "納品"}, {2, "引上"}})}});
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("NAME in ('青山', '石川')"), 3);
  EXPECT_EQ(stored("KIND is not null"), 2);
}

TEST(Lists, areSortedByTheirColumnsInTurnWithEmptyOnesFirst) {
  List l = madeSales();
  l.sortedBy = {"KIND", "DAY"};
  QStringList names;
  for (const Row &r : Listing(nullptr, l).rows.all()) names << r.text("NAME");
  EXPECT_EQ(names.join(' '), "青木 石田 江藤 上野");
}

TEST_F(Visits, aListShowsThatItIsAtWorkWhileTheDatabaseKeepsSilent) {
  struct : QObject {
    qint64 asked = 0;
    bool eventFilter(QObject *o, QEvent *e) override {  // what is drawn meanwhile may ask the database too
      if (e->type() == QEvent::Show && qobject_cast<QProgressBar *>(o))
        asked = connection->integer("select count(*) from VISIT");
      return false;
    }
  } watch;
  qApp->installEventFilter(&watch);
  const QScopedValueRollback<decltype(Request::answered)> slow(
      Request::answered, [&](const QString &sql, double) {
        if (sql == visits.rows) QThread::msleep(800);
      });
  const int listed = Listing(nullptr, visits).rows.size();
  EXPECT_GT(listed, 0);
  EXPECT_EQ(watch.asked, listed);
  visits.rows = "select NONE from VISIT";
  EXPECT_THROW(Listing(nullptr, visits), DatabaseError);
}

// Counts the progress windows that come up while every request takes half a second, but for a save's receipt.
struct SlowDatabase : QObject {
  int windows = 0;
  const QScopedValueRollback<decltype(Request::answered)> slow{
      Request::answered, [](const QString &sql, double) {
        if (!sql.contains("SAVE_RECEIPT")) QThread::msleep(500);
      }};
  SlowDatabase() { qApp->installEventFilter(this); }
  bool eventFilter(QObject *o, QEvent *e) override {
    windows += e->type() == QEvent::Show && qobject_cast<QProgressBar *>(o);
    return false;
  }
};

TEST_F(Visits, aSlowSaveShowsOneProgressWindowWhoeverElseWouldShowOne) {
  Screen s(nullptr, "保存");
  const auto windowsOf = [&](const std::function<void(Transaction &)> &work) {
    const SlowDatabase database;
    EXPECT_TRUE(s.write(work));
    return database.windows;
  };
  EXPECT_EQ(windowsOf([](Transaction &) {}), 0);
  EXPECT_EQ(windowsOf([](Transaction &t) { t.run("update VISIT set KIND = 1"); }), 1);
  EXPECT_EQ(windowsOf([&](Transaction &) {
    const ProgressWindow run(&s);
    run.progress(1, 2);
    const Listing read(&s, visits);
  }),
      1);
}

// It would open inside the drawing of the progress window, where no key is taken, and could never be left.
TEST_F(Visits, aPickerThatIsAboutToOpenWaitsForTheEndOfASlowList) {
  Screen s(nullptr, "受付");
  Record r(QList<Column>{{"NAME"}});
  bool opened = false;
  QLineEdit *box = s.picked(r, "NAME", [&] { opened = true; });
  s.setModal(true);
  s.show();
  box->setFocus();
  QFocusEvent entered(QEvent::FocusIn, Qt::TabFocusReason);
  QCoreApplication::sendEvent(box, &entered);
  {
    const SlowDatabase database;
    const Listing read(&s, visits);
    EXPECT_EQ(database.windows, 1);
  }
  EXPECT_FALSE(opened);
  for (const QDeadlineTimer patience(5000); !opened && !patience.hasExpired();)
    QCoreApplication::processEvents();
  EXPECT_TRUE(opened);
}

TEST(Progress, theBarMovesThoughNoStepIsTold) {
  const ProgressWindow window(nullptr);
  QProgressBar *bar = nullptr;
  for (QWidget *w : QApplication::allWidgets())
    if (!bar) bar = qobject_cast<QProgressBar *>(w);
  const QImage first = bar->grab().toImage();
  for (const QDeadlineTimer patience(5000); bar->grab().toImage() == first;) {
    ASSERT_FALSE(patience.hasExpired());
    awaited([] { QThread::msleep(100); });
  }
}

TEST(Progress, takesNoInputAndHoldsTimersBack) {
  Screen s(nullptr, "締め");
  QLineEdit typed(&s);
  s.show();
  bool fired = false;
  QTimer::singleShot(1, &s, [&] { fired = true; });
  {
    const ProgressWindow window(&s);
    QCoreApplication::postEvent(&typed, new QKeyEvent(QEvent::KeyPress, Qt::Key_A, {}, "a"));
    QThread::msleep(5);
    window.progress(1, 2);
  }
  EXPECT_FALSE(fired);
  QCoreApplication::processEvents();
  QThread::msleep(5);
  QCoreApplication::processEvents();
  EXPECT_TRUE(fired);
  EXPECT_EQ(typed.text(), "");
}

}  // namespace
