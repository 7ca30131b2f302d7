// What every screen does with too little room, with values that don't fit, and with failures.
#include <gtest/gtest.h>

#include <QApplication>
#include <QKeyEvent>
#include <QMessageBox>
#include <QTest>
#include <QTimer>

#include "platform/database/receipt.h"
#include "platform/forms/fitting.h"
#include "platform/forms/screen.h"
#include "platform/forms/storing.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
Step told(QMessageBox::Icon sign, const QString &text, const QString &detail = {}) {
  return {"be told " + text, [=](QWidget *top) -> std::function<void()> {
            auto *box = qobject_cast<QMessageBox *>(top);
            if (!box) return {};
            return [=] {
              EXPECT_EQ(box->icon(), sign);
              EXPECT_TRUE(box->text().contains(text)) << box->text().toStdString();
              EXPECT_TRUE(box->detailedText().contains(detail));
              EXPECT_TRUE(detail.isEmpty() || !box->text().contains(detail));
              box->accept();
            };
          }};
}

bool whollySeen(QWidget *w) { return w->visibleRegion().boundingRect() == w->rect(); }
}  // namespace

TEST(Screen, tooTallScrollsToTheCursorAndKeepsItsButtons) {
  Record r{{{"TEXT", Kind::Text}}};
  Screen s(nullptr, "長い画面");
  QList<Entry> entries;
  for (int i = 0; i < 80; ++i) entries << Entry{QString::number(i), s.box(r, "TEXT")};
  QPushButton *close = s.closeButton();
  s.arrange(s.column({s.panel("項目", entries, 1), s.row({nullptr, close})}));
  QWidget *last = entries.last().widget;
  operate({check([&] {
             EXPECT_LE(s.height(), roomFor(&s).height());
             EXPECT_FALSE(whollySeen(last));
             EXPECT_TRUE(whollySeen(close));
           }),
      type("79", "末"), check([&] { EXPECT_TRUE(whollySeen(last)); }), press("閉じる")});
  s.exec();
  EXPECT_TRUE(allDone());
}

TEST(Screen, whatDoesNotFitIsRefusedAndStays) {
  Record r{
      {{"DAY", Kind::Day}, {"YEN", Kind::Integer}, {"TEXT", Kind::Text, {}, 4}, {"MEMO", Kind::Text, {}, 4}}};
  Screen s(nullptr, "入力");
  s.arrange(s.column({s.panel("", {{"日", s.box(r, "DAY")}, {"額", s.box(r, "YEN")}, {"文", s.box(r, "TEXT")},
                                      {"メモ", s.memo(r, "MEMO")}}),
      s.button("登録", [&] { s.accept(); })}));
  const std::array<QString, 4> cases[] = {{"日", "01940401", "年を確認", "19400401"},
      {"額", "999999999999999", "大きすぎます", "999"}, {"文", "入浴は不可", "4文字以内", "𠮷田不可"},
      {"メモ", "歩行は不可", "4文字以内", "歩行不可"}};
  QList<Step> steps;
  for (const auto &[box, wrong, why, right] : cases)
    steps << type(box, wrong) << press("登録") << told(QMessageBox::Warning, why) << reads(wrong.left(4))
          << reads(wrong.right(2)) << type(box, right) << key(Qt::Key_Tab);
  operate(steps << press("登録"));
  s.exec();
  EXPECT_TRUE(allDone());
  EXPECT_EQ(r.text("TEXT"), "𠮷田不可");
}

TEST(Screen, tooLongATextStaysInItsCellWithOnlyItsEndMarked) {
  RowSet rows{{{"TEXT", Kind::Text, {}, 4}}};
  rows.fields = {{"文", "TEXT", 12}};
  rows.set(rows.add(), "TEXT", "未記入");
  Screen s(nullptr, "表");
  s.arrange(s.column({s.table(rows, Typing::Yes), s.button("登録", [&] { s.accept(); })}));
  operate({cell("未記入", "文", "入浴は不可"), told(QMessageBox::Warning, "4文字以内"),
      key(Qt::Key_Backspace), key(Qt::Key_Backspace), keys("可"), press("登録")});
  s.exec();
  EXPECT_TRUE(allDone());
  EXPECT_EQ(rows[0].text("TEXT"), "入浴は可");
}

TEST(Screen, leavingAsksOnceBeforeWorkIsThrownAway) {
  const auto asksAfter = [](const Step &entering, const QString &button, bool memo = false,
                             const Step &leaving = key(Qt::Key_Escape)) {
    Record r{{{"TEXT", Kind::Text}, {"TICK", Kind::Integer}}}, shown{{{"MARK", Kind::Text}}};
    Screen s(nullptr, "入力");
    QWidget *text = memo ? static_cast<QWidget *>(s.memo(r, "TEXT")) : s.box(r, "TEXT");
    s.arrange(s.row({text, s.tick(r, "TICK", "印"), s.button("確認", [&] { shown.set("MARK", "済"); }),
        s.fixed(shown, "MARK"), s.button(button, [] {})}));
    bool stayed = false;
    operate({entering, leaving, reads("破棄して"), press("キャンセル"),
        check([&] { stayed = s.isVisible(); }), leaving, press("OK")});
    EXPECT_EQ(s.exec(), QDialog::Rejected);
    operate({});
    return stayed;
  };
  EXPECT_FALSE(asksAfter(keys("山"), "検索"));
  EXPECT_FALSE(asksAfter(key(Qt::Key_Tab), "登録", true));
  EXPECT_TRUE(asksAfter(keys("山"), "印刷", true));
  EXPECT_TRUE(asksAfter(keys("山"), "登録", false, closeWindow()));
  for (const Step &entering : {keys("山"), tick("印"), press("確認")})
    EXPECT_TRUE(asksAfter(entering, "登録")) << entering.what.toStdString();
}

TEST(Screen, aCellThatIsBeingTypedIntoIsWorkToo) {
  RowSet rows{{{"TEXT", Kind::Text}}};
  rows.fields = {{"文", "TEXT", 12}};
  rows.set(rows.add(), "TEXT", "未記入");
  Screen s(nullptr, "表");
  s.arrange(s.column({s.table(rows, Typing::Yes), s.button("登録", [] {})}));
  operate({mark("未記入"), key(Qt::Key_F2), keys("済"), closeWindow(), reads("破棄して"), press("OK")});
  s.exec();
  EXPECT_TRUE(allDone());
}

TEST(Screen, aDoubleClickOpensACellsListAndLeavesItOpen) {
  RowSet rows{{{"STATE", Kind::Integer}}};
  rows.fields = {{"退社", "STATE", 12, Look::Plain, {{1, "在職"}, {2, "退社"}}}};
  rows.set(rows.add(), "STATE", 1);
  Screen s(nullptr, "表");
  Grid *grid = s.table(rows, Typing::Yes);
  s.arrange(grid);
  operate({check([&] {
    const QPoint at = grid->viewport()->mapTo(&s, grid->visualRect(rows.index(0, 0)).center());
    const int usual = QApplication::doubleClickInterval();
    QApplication::setDoubleClickInterval(2000);
    QTest::mouseClick(s.windowHandle(), Qt::LeftButton, {}, at);
    QTest::mousePress(s.windowHandle(), Qt::LeftButton, {}, at);
    QTest::qWait(50);  // a finger needs its time
    QTest::mouseRelease(s.windowHandle(), Qt::LeftButton, {}, at);
    QTest::qWait(50);
    QApplication::setDoubleClickInterval(usual);
    EXPECT_TRUE(QApplication::activePopupWidget());
    for (const Qt::Key k : {Qt::Key_Down, Qt::Key_Return}) QTest::keyClick(QApplication::focusWidget(), k);
    s.accept();
  })});
  s.exec();
  EXPECT_EQ(rows[0].integer("STATE"), 2);
}

TEST(Screen, f6EntersATableOnItsFirstRow) {
  Record r{{{"TEXT", Kind::Text}}};
  r.fields = {{"文", "TEXT"}};
  Screen s(nullptr, "表");
  QWidget *above = s.panel("条件", {{"文", s.box(r, "TEXT")}});
  Grid *grid = s.table(r);
  grid->opened = [&](int) { s.accept(); };
  s.arrange(s.column({above, grid}));
  operate({cursorOn("文"), key(Qt::Key_F6), key(Qt::Key_Return)});
  EXPECT_EQ(s.exec(), QDialog::Accepted);
}

TEST(Screen, ctrlTabTurnsTheTabsFromOutsideThem) {
  Record r{{{"TEXT", Kind::Text}}};
  Screen s(nullptr, "入力");
  QWidget *close = s.closeButton();
  const auto page = [&](const QString &name) { return Entry{name, s.captioned(name, s.box(r, "TEXT"))}; };
  s.arrange(s.column({close, s.tabs({page("一"), page("二"), page("三")})}));
  operate({cursorOn("閉じる"), key(Qt::Key_Tab, Qt::ControlModifier), cursorOn("二"), closeWindow()});
  s.exec();
  EXPECT_TRUE(allDone());
}

TEST(Screen, noListOpensOverARefusal) {
  Record r{{{"YEN", Kind::Integer}, {"KIND"}}};
  Screen s(nullptr, "入力");
  s.arrange(s.row({s.box(r, "YEN"), s.choice(r, "KIND", texts({"甲", "乙"})), s.closeButton()}));
  bool covered = true;
  QTimer look;
  look.callOnTimeout([&] {
    QWidget *message = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
    if (!message) return;
    covered = QApplication::activePopupWidget();
    message->close();
    s.reject();
  });
  look.start(50);
  QTimer::singleShot(0, &s, [&] {
    QApplication::setActiveWindow(&s);
    QKeyEvent letter(QEvent::KeyPress, Qt::Key_X, {}, "x"), tab(QEvent::KeyPress, Qt::Key_Tab, {});
    for (QKeyEvent *e : {&letter, &tab}) QApplication::sendEvent(s.focusWidget(), e);
  });
  s.exec();
  EXPECT_FALSE(covered);
}

TEST(Screen, theListBehindAPickerOpensByItself) {
  Record r{{{"DAY"}, {"WHO"}, {"KIND"}}};
  Screen s(nullptr, "入力");
  const auto pick = [&] {
    Screen picker(&s, "選択");
    picker.arrange(picker.button("選ぶ", [&] { picker.accept(); }));
    if (picker.exec() == QDialog::Accepted) r.set("WHO", "甲");
  };
  s.arrange(s.row({s.box(r, "DAY"), s.picked(r, "WHO", pick), s.choice(r, "KIND", texts({"乙", "丙"})),
      s.button("登録", [&] { s.accept(); })}));
  const Step seeList{"see the list", [](QWidget *) -> std::function<void()> {
                       if (!QApplication::activePopupWidget()) return {};
                       return [] { QApplication::activePopupWidget()->close(); };
                     }};
  operate({key(Qt::Key_Return), press("選ぶ"), seeList, press("登録")});
  s.exec();
  EXPECT_TRUE(allDone());
}

TEST(Screen, f6GoesStraightToTheButtonThatSavesAlsoFromAnOpenList) {
  Record r{{{"DAY"}, {"KIND"}}};
  Screen s(nullptr, "入力");
  QWidget *typed =
      s.panel("内容", {{"日", s.box(r, "DAY")}, {"種類", s.choice(r, "KIND", texts({"甲", "乙"}))}});
  s.arrange(s.column({typed, s.button("印刷", [] {}), s.button("登録", [&] { s.accept(); })}));
  operate({cursorOn("日"), key(Qt::Key_Return), cursorOn("種類"), key(Qt::Key_F6), cursorOn("登録"),
      key(Qt::Key_Return)});
  EXPECT_EQ(s.exec(), QDialog::Accepted);
}

TEST(Screen, anArrowOpensTheListInWhichItChooses) {
  Record r{{{"KIND", Kind::Text}}};
  Screen s(nullptr, "入力");
  s.arrange(s.column({s.choice(r, "KIND", texts({"甲", "乙"})), s.button("登録", [&] { s.accept(); })}));
  const Step down = key(Qt::Key_Down), untouched = check([&] { EXPECT_TRUE(isEmpty(r["KIND"])); });
  operate({down, untouched, down, key(Qt::Key_Return), press("登録")});
  s.exec();
  EXPECT_EQ(r.text("KIND"), "乙");
}

TEST(Screen, noListOpensAtTheTurnOfATab) {
  Record r{{{"KIND", Kind::Text}}};
  Screen s(nullptr, "入力");
  const auto list = [&] { return s.choice(r, "KIND", texts({"甲", "乙"})); };
  QWidget *close = s.closeButton(), *aside = s.aside("同一", [] {}), *second = list(), *third = list();
  QTabWidget *tabs = s.tabs({{"一", list()}, {"二", s.row({aside, second})}, {"三", third}});
  s.arrange(s.column({close, tabs}));
  s.setVisible(true);
  QApplication::setActiveWindow(&s);
  QWidget::setTabOrder(aside, second);
  tabs->widget(0)->findChild<QComboBox *>()->setFocus();
  for (QWidget *first : {second, third}) {  // never the button, which the next Enter would press
    tabs->setCurrentIndex(tabs->currentIndex() + 1);
    for (int i = 0; i < 5; ++i) QApplication::processEvents();
    EXPECT_EQ(s.focusWidget(), first);
    EXPECT_FALSE(QApplication::activePopupWidget());
  }
}

TEST(Screen, aBoxFilledAsTheCursorEntersIsTypedOver) {
  Record r{{{"FIRST", Kind::Integer}, {"SECOND", Kind::Integer}}};
  r.set("FIRST", 0);  // the cursor stands there when the screen opens
  r.rule("FIRST", [&] { r.set("SECOND", 6); });
  Screen s(nullptr, "入力");
  s.arrange(s.row({s.box(r, "FIRST"), s.box(r, "SECOND"), s.button("登録", [&] { s.accept(); })}));
  operate({keys("1"), key(Qt::Key_Return), keys("5"), press("登録")});
  s.exec();
  EXPECT_TRUE(allDone());
  EXPECT_EQ(r.integer("FIRST"), 1);
  EXPECT_EQ(r.integer("SECOND"), 5);
}

TEST(Screen, theNextNumberIsTypedOverTheOneThatWasCalled) {
  Record r{{{"NUMBER", Kind::Integer}}};
  QList<qint64> called;
  Screen s(nullptr, "呼出");
  QLineEdit *number = s.box(r, "NUMBER");
  s.onEnter(number, [&] {
    called << r.integer("NUMBER");
    s.message("伝票");
  });
  s.arrange(s.row({number, s.button("閉じる", [&] { s.accept(); })}));
  operate({keys("911"), key(Qt::Key_Return), press("OK"), keys("933"), key(Qt::Key_Return), press("OK"),
      press("閉じる")});
  s.exec();
  EXPECT_TRUE(allDone());
  EXPECT_EQ(called, QList<qint64>({911, 933}));
}

TEST(Screen, aClickedNumberIsTypedOverAsAWhole) {
  Record r{{{"OTHER", Kind::Text}, {"AMOUNT", Kind::Integer}, {"DAY", Kind::Day}}};
  r.set("AMOUNT", 1234567);
  Screen s(nullptr, "入力");
  QLineEdit *other = s.box(r, "OTHER"), *amount = s.box(r, "AMOUNT", 20, Look::Amount),
            *day = s.box(r, "DAY");
  s.arrange(s.row({other, amount, day, s.button("登録", [&] { s.accept(); })}));
  operate({check([=] {
             for (const QPoint &at : {QPoint(8, 8), QPoint(amount->width() - 30, 8)}) {
               other->setFocus();
               QTest::mouseClick(amount, Qt::LeftButton, {}, at);
               EXPECT_EQ(amount->selectedText(), "1,234,567");
               QTest::mouseDClick(amount, Qt::LeftButton, {}, at);
               EXPECT_EQ(amount->selectedText(), "1,234,567");
             }
             amount->setText("0");
             for (QLineEdit *nothingYet : {amount, day}) {
               for (int again = 0; again < 2; ++again)  // before the 0, and behind the last place of a day
                 QTest::mouseClick(
                     nothingYet, Qt::LeftButton, {}, QPoint(nothingYet == day ? day->width() - 8 : 8, 8));
               QTest::keyClicks(nothingYet, "20260615");
             }
           }),
      press("登録")});
  s.exec();
  EXPECT_EQ(r.integer("AMOUNT"), 20260615);
  EXPECT_EQ(r.day("DAY"), QDate(2026, 6, 15));
}

TEST(Screen, aSaveWhoseAnswerIsLostGoesOnOnceItIsKnown) {
  Connection *const usual = connection, elsewhere({scratch("empty.fdb")}, Opening::Hasty, Making::Yes);
  const Step lineIsBack = check([=] { connection = usual; }), unknown = reads("まだ分かりません");
  struct Case {
    bool arrives, staysAway;
    QList<Step> then;
    int printed;
  };
  for (const Case &c : std::initializer_list<Case>{
           {true, false, {}, 1},
           {true, true, {unknown, press("確認する"), unknown, lineIsBack, press("確認する")}, 1},
           {true, true, {unknown, lineIsBack, press("あとで確かめる")}, 0},
           {false, false, {reads("画面に残っています"), press("OK"), press("保存")}, 1},
       }) {
    run("delete from MAIL_MASTER");
    Record mail("MAIL_MASTER");
    mail.start();
    Screen s(nullptr, "メール");
    int printed = 0, tries = 0;
    const auto send = [&](Transaction &t) {
      mail.apply(t);
      if (tries++) return;
      if (c.arrives) t.commit();
      if (c.staysAway) connection = &elsewhere;  // which can't tell what became of it
      throw Unanswered({"接続が切れました。"}, [] {});
    };
    const auto print = [&] {
      if (!s.write(send)) return;
      ++printed;
      s.accept();
    };
    s.arrange(s.row({s.captioned("本文", s.box(mail, "NAIYOU")), s.button("保存", print)}));
    operate(QList<Step>{type("本文", "一度だけ"), press("保存")} + c.then);
    EXPECT_EQ(s.exec(), c.printed ? QDialog::Accepted : QDialog::Rejected);
    EXPECT_TRUE(allDone());
    EXPECT_EQ(printed, c.printed);
    EXPECT_EQ(listed("select NAIYOU from MAIL_MASTER"), "一度だけ");
  }
}

TEST(Screen, aSaveAsksWhatOnlyAPersonKnowsAndAgainOnceAColleagueHasChangedIt) {
  run("delete from MAIL_MASTER");
  Screen s(nullptr, "メール");
  int followed = 0;
  const auto clear = [&](Transaction &t) {
    for (int i = 0; i < 2; ++i) t.lastly(1, 0, [&] { ++followed; });
    const QString mails = QString::number(t.integer("select count(*) from MAIL_MASTER"));
    if (t.asks(mails + "通あります。", "消す", "残す")) t.run("delete from MAIL_MASTER");
    t.confirm("確認", "いいですか。", "NAIYOU");
    t.tell(mails + "通でした。");
  };
  s.arrange(s.row({s.button("整理", [&] { s.save(clear); })}));
  const Step colleague = check([] {
    EXPECT_EQ(Transaction::open, 0) << "he would have to wait";
    run("insert into MAIL_MASTER (NAIYOU) values ('新着')");
  });
  const QList<Step> empty{press("整理"), reads("0通あります"), press("残す")};
  operate(QList<Step>{press("整理"), key(Qt::Key_Return)} + empty +
          QList<Step>{press("キャンセル"), press("整理"), reads("0通あります"), colleague, press("消す"),
              reads("1通あります"), press("残す"), press("OK"), reads("1通でした"), press("OK")});
  EXPECT_EQ(s.exec(), QDialog::Accepted);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(followed, 1);
  EXPECT_EQ(listed("select NAIYOU from MAIL_MASTER"), "新着");
}

TEST(Screen, whatAnUndoneSaveHasMadeOfItsRowsIsUndoneToo) {
  run("delete from MAIL_MASTER");
  Screen s(nullptr, "メール");
  Record mail("MAIL_MASTER");  // in no box
  mail.start();
  mail.set("NAIYOU", "新着");
  int runs = 0;
  s.arrange(s.row({s.button("登録", [&] {
    s.save([&](Transaction &t) {
      mail.set("NAIYOU", mail.text("NAIYOU") + "！");
      mail.apply(t);
      if (++runs == 1) throw DatabaseError("満杯");
      if (runs == 2) throw Refused("不可");
      t.confirm("確認", "いいですか。");
    });
  })}));
  operate({press("登録"), reads("満杯"), press("OK"), press("登録"), reads("不可"), press("OK"),
      press("登録"), press("OK")});
  EXPECT_EQ(s.exec(), QDialog::Accepted);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select NAIYOU from MAIL_MASTER"), "新着！");
}

TEST(Screen, aRunOpensItsScreenOnceItIsStored) {
  run("delete from MAIL_MASTER");
  for (const bool arrives : {true, false}) {
    if (!arrives) operate({reads("処理中にエラーが"), press("OK")});
    EXPECT_EQ(completeRun(nullptr, "処理",
                  [=](Transaction &t) {
                    t.run("insert into MAIL_MASTER (NAIYOU) values ('一度だけ')");
                    if (arrives) t.commit();
                    throw Unanswered({"接続が切れました。"}, [] {});
                  }),
        arrives);
    EXPECT_TRUE(allDone());
    EXPECT_EQ(listed("select NAIYOU from MAIL_MASTER"), "一度だけ");
  }
}

TEST(Screen, failuresAreToldInJapanese) {
  Screen s(nullptr, "失敗");
  s.arrange(s.row({s.button("内部", [] { connection->row("select * from SYAIN where 1 = 0"); }),
      s.button("書込", [&] { s.write([](Transaction &t) { t.run("delete from NOWHERE"); }); }),
      s.button("競合", [] { throw DatabaseError("他の端末で変更中です。\n\ndeadlock\n-update conflicts"); }),
      s.button("割算", [zero = Decimal()] { Decimal(1) / zero; }),
      s.button("掛算", [much = Decimal(999'999'999)] { (much * much).rounded(); }), s.closeButton()}));
  const auto failure = QMessageBox::Critical;
  operate({press("内部"), told(failure, "担当者にお知らせ", "one row expected"), press("書込"),
      told(failure, "担当者にお知らせ", "NOWHERE"), press("競合"), told(failure, "変更中", "deadlock"),
      press("割算"), told(failure, "0で割る"), press("掛算"), told(failure, "大きすぎて"), press("閉じる")});
  s.exec();
  EXPECT_TRUE(allDone());
}
