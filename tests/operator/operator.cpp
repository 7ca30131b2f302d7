#include "operator.h"

#include <gtest/gtest.h>

#include <QtTest>
#include <QtWidgets>

#include "platform/print/preview.h"

static QList<Step> left;
static QStringList taken;
static int errand;  // counts the calls of operate()

static QString plain(QString caption) {
  static const QRegularExpression shortcut(R"(\(&\w\)|&)");
  return caption.remove(shortcut);
}

template <class W>
static W *find(QWidget *top, auto &&fits, int nth = 1) {
  for (W *w : top->findChildren<W *>())
    if (w->isVisible() && w->isEnabled() && fits(w) && !--nth) return w;
  return nullptr;
}

template <class W>
static W *captioned(QWidget *top, const QString &caption) {
  W *found = find<W>(top, [&](W *w) { return w->accessibleName() == caption; });
  if (found) return found;
  auto *l = find<QLabel>(top, [&](QLabel *l) { return plain(l->text()) == caption && l->buddy(); });
  QWidget *w = l ? l->buddy() : nullptr;
  while (w && !qobject_cast<W *>(w) && w->focusProxy()) w = w->focusProxy();
  return qobject_cast<W *>(w);
}

static void commit(QWidget *w, const QString &text) {  // QTest::keyClicks knows Latin-1 only
  QInputMethodEvent typed;
  typed.setCommitString(text);
  QCoreApplication::sendEvent(w, &typed);
}

Step press(const QString &caption, int nth) {
  return {"press " + caption, [=](QWidget *top) -> std::function<void()> {
            auto *b = find<QAbstractButton>(
                top, [&](auto *b) { return plain(b->text()) == caption; }, nth);
            if (!b) return {};
            return [b] {
              b->setFocus(Qt::MouseFocusReason);  // a click takes the focus first
              b->click();
            };
          }};
}

Step type(const QString &caption, const QString &text) {
  return {"type " + text + " into " + caption, [=](QWidget *top) -> std::function<void()> {
            if (auto *box = captioned<QLineEdit>(top, caption); box && !box->isReadOnly())
              return [=] {
                box->setFocus(Qt::MouseFocusReason);
                box->selectAll();
                if (box->inputMask().isEmpty()) return commit(box, text);
                QTest::keyClick(box, Qt::Key_Delete);
                box->setCursorPosition(0);
                QTest::keyClicks(box, text);
              };
            if (auto *box = captioned<QPlainTextEdit>(top, caption))
              return [=] {
                box->setFocus(Qt::MouseFocusReason);
                box->selectAll();
                commit(box, text);
              };
            return {};
          }};
}

Step pickIn(const QString &caption, const QString &text) {
  return {"pick " + text + " in " + caption, [=](QWidget *top) -> std::function<void()> {
            auto *box = captioned<QComboBox>(top, caption);
            const int i = box ? box->findText(text) : -1;
            if (i < 0) return {};
            return [=] {
              box->setFocus(Qt::MouseFocusReason);
              box->setCurrentIndex(i);
              emit box->activated(i);
            };
          }};
}

Step openPicker(const QString &caption) {
  return {"open the picker of " + caption, [=](QWidget *top) -> std::function<void()> {
            auto *box = captioned<QLineEdit>(top, caption);
            if (!box) return {};
            return [=] {
              box->setFocus(Qt::MouseFocusReason);
              QTest::keyClick(box, Qt::Key_Down);
            };
          }};
}

Step tick(const QString &caption) {
  Step s = press(caption);
  s.what = "tick " + caption;
  return s;
}

Step tab(const QString &caption) {
  return {"turn to " + caption, [=](QWidget *top) -> std::function<void()> {
            for (auto *t : top->findChildren<QTabWidget *>())
              for (int i = 0; i < t->count(); ++i)
                if (t->isVisible() && plain(t->tabText(i)) == caption) return [=] { t->setCurrentIndex(i); };
            return {};
          }};
}

// No person's next key comes before the last one has had
// its effect: an opened list, the cursor in the next box.
static bool tooSoon(const std::shared_ptr<int> &tries) {
  if (++*tries < 6) return true;
  *tries = 0;
  return false;
}

Step key(Qt::Key k, Qt::KeyboardModifiers with) {
  return {"press the key " + QKeySequence(k).toString(),
      [=, tries = std::make_shared<int>()](QWidget *top) -> std::function<void()> {
        if (tooSoon(tries)) return {};
        return [=] {
          QWidget *on = QApplication::activePopupWidget() ? QApplication::activePopupWidget() : top;
          QTest::keyClick(on->focusWidget() ? on->focusWidget() : on, k, with);
        };
      }};
}

static bool isCalled(const QWidget *box, const QString &caption) {
  return box && (box->accessibleName() == caption || box->property("text").toString() == caption);
}

Step cursorOn(const QString &caption) {
  return {"find the cursor on " + caption, [=](QWidget *top) -> std::function<void()> {
            if (!isCalled(top->focusWidget(), caption)) return {};
            return [] {};
          }};
}

static Step walk(Qt::Key with, const QString &to) {
  return {"walk to " + to, [=, tries = std::make_shared<int>()](QWidget *top) -> std::function<void()> {
            QWidget *list = QApplication::activePopupWidget(), *box = top->focusWidget();
            if (!box) return {};
            if (isCalled(box, to) || top->windowTitle() == to) return [] {};
            QWidget *on = list && list->focusWidget() ? list->focusWidget() : box;
            if (++*tries % 6 == 0) QTimer::singleShot(0, on, [=] { QTest::keyClick(on, with); });
            return {};
          }};
}
Step enterTo(const QString &caption) { return walk(Qt::Key_Return, caption); }
Step tabTo(const QString &caption) { return walk(Qt::Key_Tab, caption); }

Step keys(const QString &text) {
  return {"type " + text, [=, tries = std::make_shared<int>()](QWidget *top) -> std::function<void()> {
            if (tooSoon(tries)) return {};
            return [=] {
              auto *line = qobject_cast<QLineEdit *>(top->focusWidget());
              if (line && !line->inputMask().isEmpty() && text[0] < u'\x80')
                QTest::keyClicks(line, text);
              else
                commit(top->focusWidget() ? top->focusWidget() : top, text);
            };
          }};
}

static std::pair<QTableView *, QModelIndex> rowWith(QWidget *top, const QString &text) {
  QModelIndex found;
  auto *view = find<QTableView>(top, [&](auto *v) {
    for (int c = 0; c < v->model()->columnCount() && !found.isValid(); ++c)
      found = v->model()->match(v->model()->index(0, c), Qt::DisplayRole, text, 1, Qt::MatchExactly).value(0);
    return found.isValid();
  });
  return {view, found};
}

static std::pair<QTableView *, QModelIndex> cellAt(QWidget *top, const QString &row, const QString &column) {
  const auto [view, found] = rowWith(top, row);
  for (int c = 0; view && c < view->model()->columnCount(); ++c)
    if (view->model()->headerData(c, Qt::Horizontal).toString() == column)
      return {view, found.siblingAtColumn(c)};
  return {};
}

Step mark(const QString &text) {
  return {"mark " + text, [=](QWidget *top) -> std::function<void()> {
            const auto [view, found] = rowWith(top, text);
            if (!view) return {};
            return [view = view, found = found] {
              view->setFocus();
              view->setCurrentIndex(found);
            };
          }};
}

Step choose(const QString &text) {
  return {"choose " + text, [=](QWidget *top) -> std::function<void()> {
            const auto [view, found] = rowWith(top, text);
            if (!view) return {};
            return [view = view, found = found] {
              view->setFocus();
              view->setCurrentIndex(found);
              QTest::keyClick(view, Qt::Key_Return);
            };
          }};
}

Step cell(const QString &row, const QString &column, const QString &text) {
  return {"type " + text + " into " + row + "/" + column, [=](QWidget *top) -> std::function<void()> {
            const auto [view, i] = cellAt(top, row, column);
            if (!view) return {};
            return [=, view = view, i = i] {
              view->setFocus();
              view->setCurrentIndex(i);
              view->edit(i);
              QWidget *editor =
                  view->indexWidget(i) ? view->indexWidget(i) : view->viewport()->findChild<QLineEdit *>();
              if (!editor) editor = view->viewport()->findChild<QComboBox *>();
              ASSERT_TRUE(editor) << "the cell takes no text";
              if (auto *box = qobject_cast<QComboBox *>(editor)) {
                box->setCurrentText(text);
              } else {
                qobject_cast<QLineEdit *>(editor)->selectAll();
                commit(editor, text);
              }
              QTest::keyClick(editor, Qt::Key_Return);
            };
          }};
}

Step pressInCell(const QString &row, const QString &column) {
  return {"press the button in " + row + "/" + column, [=](QWidget *top) -> std::function<void()> {
            const auto [view, i] = cellAt(top, row, column);
            if (!view) return {};
            return [view = view, i = i] {
              view->scrollTo(i);
              const QRect cell = view->visualRect(i);
              QTest::mouseClick(view->viewport(), Qt::LeftButton, {}, {cell.right() - 12, cell.center().y()});
            };
          }};
}

Step reads(const QString &text) {
  return {"read " + text, [=](QWidget *top) -> std::function<void()> {
            const auto done = [] {};
            if (previewed && previewed->says(text)) return done;
            if (top->windowTitle().contains(text)) return done;
            if (find<QLabel>(top, [&](auto *l) { return l->text().contains(text); })) return done;
            if (find<QLineEdit>(top, [&](auto *l) { return l->text().contains(text); })) return done;
            if (find<QComboBox>(top, [&](auto *l) { return l->currentText().contains(text); })) return done;
            if (find<QPlainTextEdit>(top, [&](auto *l) { return l->toPlainText().contains(text); }))
              return done;
            if (find<QGroupBox>(top, [&](auto *l) { return l->title().contains(text); })) return done;
            if (rowWith(top, text).first) return done;
            return {};
          }};
}

Step within(const QString &panel, const Step &step) {
  return {step.what + " in " + panel, [=](QWidget *top) -> std::function<void()> {
            auto *box = find<QGroupBox>(top, [&](auto *b) { return b->title() == panel; });
            return box ? step.find(box) : std::function<void()>();
          }};
}

Step closeWindow() {
  return {"close the window", [=](QWidget *top) -> std::function<void()> { return [=] { top->close(); }; }};
}

Step check(std::function<void()> f) {
  return {"check", [=](QWidget *) { return f; }};
}

// A message by its text, a screen by its title and buttons.
static QString described(QWidget *top) {
  if (!top) return "nothing";
  QStringList seen{top->windowTitle()};
  if (auto *message = qobject_cast<QMessageBox *>(top))
    seen << "「" + message->text().simplified().left(300) + "」";
  for (auto *b : top->findChildren<QPushButton *>())
    if (b->isVisible() && b->isEnabled()) seen << "[" + plain(b->text()) + "]";
  seen.removeDuplicates();
  return seen.mid(0, 16).join(" ") + (seen.size() > 16 ? " …" : "");
}

static void fail(QWidget *top, const QString &cannot) {
  const QString after =
      taken.isEmpty() ? "" : "\n  after: " + taken.mid(qMax(0, int(taken.size()) - 3)).join(", ");
  ADD_FAILURE_AT("the operator", -1) << "step " << taken.size() + 1 << ": cannot "
                                     << (cannot + after + "\n  on top: " + described(top)).toStdString();
  left.clear();
  while (auto *w = QApplication::activeModalWidget()) {
    w->hide();  // closing would ask whether to leave what was typed, and nobody is left to answer
  }
}

// Patience is counted in looks at the screen, not by a clock: while the
// machine is paused, or too busy to answer, nobody looks either.
constexpr int patience = 30'000;

// A message that nobody expected would otherwise hold up the test for ever.
static void finish(int looks = 0) {
  QTimer::singleShot(100, qApp, [=, mine = errand] {
    if (!left.isEmpty() || mine != errand) return;
    if (looks < patience / 100) return finish(looks + 1);
    if (QWidget *top = QApplication::activeModalWidget()) fail(top, "finish: a screen is still open");
  });
}

static void next(int looks = 0) {
  QTimer::singleShot(1, qApp, [=, mine = errand] {  // nobody is faster than what the last key has set off
    if (left.isEmpty() || mine != errand) return;
    QWidget *top =
        QApplication::activeModalWidget() ? QApplication::activeModalWidget() : QApplication::activeWindow();
    // A screen that has just come to the top may still wait for the one that closed over it.
    static QPointer<QWidget> seen;
    const bool settled = std::exchange(seen, top) == top;
    if (settled && top && !QApplication::activeWindow())
      QApplication::setActiveWindow(top);  // as a desktop does
    const auto act = top && settled ? left.first().find(top) : nullptr;
    if (!act) return settled && looks > patience ? fail(top, left.first().what) : next(looks + 1);
    if (qEnvironmentVariableIsSet("OPERATOR_LOG"))
      qDebug().noquote() << top->windowTitle() << "|"
                         << (top->focusWidget() ? top->focusWidget()->accessibleName() : "") << "|"
                         << left.first().what;
    taken << left.takeFirst().what;
    // First, as the step may open a screen and return only when that closes.
    if (left.isEmpty())
      finish();
    else
      next();
    act();
  });
}

void operate(const QList<Step> &steps) {
  left = steps;
  taken.clear();
  ++errand;
  next();
}

bool allDone() {
  ++errand;  // whatever opens from now on is nobody's here
  if (left.isEmpty()) return true;
  ADD_FAILURE_AT("the operator", -1) << "step " << taken.size() + 1 << ": no screen is left to "
                                     << left.first().what.toStdString();
  left.clear();
  return false;
}
