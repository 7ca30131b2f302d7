#include <gtest/gtest.h>

#include <QApplication>
#include "app/dm_data.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/operator.h"

static const QDate today = QDate::currentDate();
static const QList<Step> enter{key(Qt::Key_Return)};

// Each leaves the box that has the cursor, and goes on to the next.
static QList<Step> box(const QString &text) { return QList<Step>{keys(text)} + enter; }
static QList<Step> box(QDate day) { return box(day.toString("yyyyMMdd")); }
static QList<Step> list(int place) { return QList<Step>(place, key(Qt::Key_Down)) + enter; }
static QList<Step> pass(int boxes) { return QList<Step>(boxes, key(Qt::Key_Return)); }

static const QList<Step> bed =  // the cursor is on "商品追加"
    enter + box("特殊寝台貸与") + box("KM-2000") + QList<Step>{press("閉じる")};

static void takeIn(const QList<Step> &steps) {
  dmdata.signIn("手塚 誠一", 1, {});
  operate(steps);
  EXPECT_TRUE(show<Trentarusinkiuketukefrm>(nullptr));
  EXPECT_TRUE(allDone());
}

static Row saved(const QString &columns, const QString &table) {
  return connection->row("select " + columns + " from " + table + " where DEN_NO = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}});
}

TEST(NewRental, ofAKnownUserWithTheKeyboardAlone) {
  const QList<Step> terms = box(today) + pass(1) + list(1) + pass(4) + box(today) + list(1);
  takeIn(box("やまだ") + box("花子") + QList<Step>{key(Qt::Key_F6, Qt::ShiftModifier)} + terms + bed +
         QList<Step>{press("発注・印刷")});
}

TEST(NewRental, ofANewUserWithTheKeyboardAlone) {
  const QList<Step> user = box("タナカ タロウ") + QList<Step>{reads("該当する利用者は存在しません")} + enter + box("田中 太郎") +
                           list(4) + box(QDate(1940, 4, 1)) + list(1) + list(2) + box("0263-11-2222") + pass(1) +
                           box("3900303") + box("1-2-3") + pass(1) + list(1) + list(1) + list(2);
  const QList<Step> insurance = box("オオルリ") + enter + enter + list(4) + list(1) + box(today.addMonths(-1)) +
                                box(today.addYears(1)) + list(1) + box("12345") + list(1) + pass(3);
  const QList<Step> payer = list(1) + pass(5) + list(1) + list(27) + pass(3);
  const QList<Step> delivery = list(1) + pass(8);
  const QList<Step> terms = box(today) + pass(1) + list(1) + pass(1) + list(1) + pass(1) + box(today) + box(today) + list(1);
  takeIn(user + insurance + payer + delivery + terms + bed + QList<Step>{check([]{QApplication::activeModalWidget()->grab().save("/tmp/vtrial/pic/now.png"); qDebug() << QApplication::activeModalWidget()->focusWidget()->accessibleName() ;}), press("発注・印刷")});
}
