#include "walker.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <QScreen>
#include <QScrollArea>
#include <QTest>
#include <QThread>
#include <csignal>

#include "app/doors.h"
#include "platform/forms/screen.h"
#include "platform/forms/soon.h"
#include "platform/print/preview.h"
#include "platform/print/table_watch.h"

namespace {
int loopLevel() { return QThread::currentThread()->loopLevel(); }

std::function<void(const QString &)> thrown;

QByteArray lastWay;
constexpr int betweenRings = 30;  // seconds
volatile std::sig_atomic_t rings;

// A machine that was paused, however long, makes the alarm ring only once.
void ring(int) {
  rings = rings + 1;
  if (rings == 10) std::raise(SIGABRT);
  alarm(betweenRings);
}

void tellCrash(int signal) {
  [[maybe_unused]] const auto written = write(STDERR_FILENO, lastWay.constData(), lastWay.size());
  std::signal(signal, SIG_DFL);
  std::raise(signal);
}

template <class W>
QList<W *> all(QWidget *window) {
  QList<W *> found = window->findChildren<W *>();
  found.removeIf([=](W *w) { return w->window() != window; });
  return found;
}

QPushButton *buttonOf(QWidget *window, const QString &caption) {
  for (auto *b : all<QPushButton>(window))
    if (b->text() == caption && b->isVisible() && b->isEnabled()) return b;
  return nullptr;
}

void forTabsAround(QWidget *w, const std::function<void(QTabWidget *, int tab)> &each) {
  for (; w->parentWidget() && !w->isWindow(); w = w->parentWidget())
    if (auto *t = qobject_cast<QTabWidget *>(w->parentWidget()->parentWidget()); t && t->indexOf(w) >= 0)
      each(t, t->indexOf(w));
}

void turnTo(QWidget *w) {
  forTabsAround(w, [](QTabWidget *t, int tab) { t->setCurrentIndex(tab); });
}

// Buttons act on the row that has the cursor.
bool markFirstRows(QWidget *window) {
  bool any = false;
  for (auto *view : all<QTableView>(window)) {
    if (!view->model() || !view->model()->rowCount()) continue;
    if (!view->currentIndex().isValid()) view->setCurrentIndex(view->model()->index(0, 0));
    any = true;
  }
  return any;
}

struct Move {
  QPointer<QWidget> on;
  QString name;
  std::function<void()> make;
};

QList<Move> movesOnFirstRow(Grid *grid) {
  QList<Move> moves;
  const QAbstractItemModel *rows = grid->model();
  const auto add = [&](const QString &name, int column, const std::function<void()> &make) {
    moves << Move{grid, name, [=] {
                    if (!rows->rowCount()) return;
                    grid->setCurrentIndex(rows->index(0, column));
                    make();
                  }};
  };
  if (grid->opened) add("first row", 0, [=] { grid->opened(0); });
  if (grid->spaced) add("space on the first row", 0, [=] { grid->spaced(0); });
  for (int c = 0; c < rows->columnCount(); ++c)
    if (grid->hasButton(c))
      add(rows->headerData(c, Qt::Horizontal).toString() + " of the first row", c,
          [=] { QTest::keyClick(grid, Qt::Key_Space); });
  return moves;
}

// Rows come first, while no search has hidden them. A picker
// is left by its choice, any other screen by closing it.
QList<Move> movesOn(QWidget *window) {
  QList<Move> moves;
  const bool picker = buttonOf(window, "選択");
  for (auto *view : all<QTableView>(window))
    if (auto *grid = dynamic_cast<Grid *>(view); grid && !picker) moves << movesOnFirstRow(grid);
  for (auto *box : all<QLineEdit>(window))
    if (box->isReadOnly() && box->focusPolicy() != Qt::NoFocus)
      moves << Move{box, "picker of " + box->accessibleName(), [=] { QTest::keyClick(box, Qt::Key_Space); }};
  for (auto *b : all<QPushButton>(window))
    if (b->text() != "閉じる" && !(picker && b->text() == "選択"))
      moves << Move{b, b->text().simplified(), [=] { b->click(); }};
  return moves;
}

bool scrolls(QWidget *w) {
  while (!w->isWindow())
    if (qobject_cast<QAbstractScrollArea *>(w = w->parentWidget())) return true;
  return false;
}

QString unusable(QWidget *window) {
  const QSize size = window->size(),
              room = window->screen()->availableSize() - QSize(0, 30);  // the title bar
  if (size.width() > room.width() || size.height() > room.height())
    return QString("the window takes %1×%2, where there is room for %3×%4")
        .arg(size.width())
        .arg(size.height())
        .arg(room.width())
        .arg(room.height());
  for (auto *b : all<QPushButton>(window))
    if (b->isVisible() && !scrolls(b) && !window->rect().contains(b->mapTo(window, b->rect().center())))
      return "the button " + b->text() + " lies outside its window";
  return {};
}
}  // namespace

// The linker leads every throw of the house through here: a
// fault is seen whoever catches it, and whatever is told.
extern "C" [[noreturn]] void __real___cxa_throw(void *, void *, void (*)(void *));
extern "C" void __wrap___cxa_throw(void *what, void *type, void (*destroy)(void *)) try {
  __real___cxa_throw(what, type, destroy);
} catch (const Refused &) { throw; } catch (const std::exception &e) {
  if (thrown) thrown(e.what());
  throw;
}

Walker::Walker() {
  thrown = [this](const QString &why) { fail(why); };
  watchTables = [this](const QString &paper, qsizetype rows) { noteList(paper, rows); };
  qApp->installEventFilter(this);
  for (int signal : {SIGSEGV, SIGABRT, SIGFPE}) std::signal(signal, tellCrash);
  std::signal(SIGALRM, ring);
  watch();
}

Walker::~Walker() {
  thrown = {};
  watchTables = [](const QString &, qsizetype) {};
  alarm(0);
}

bool Walker::from(const QString &start, const std::function<void(const std::function<void()> &)> &opening) {
  const int before = moves;
  way = {{nullptr, {}}};
  attempt(start, [&] {
    opening([this] {
      watching = true;
      asked();
    });
  });
  watching = false;
  return way[0].unfinished && moves > before;
}

// A window waits for a person when it runs an event loop of its own. A progress window never does.
bool Walker::eventFilter(QObject *o, QEvent *e) {
  if (e->type() == QEvent::Show && o->isWidgetType() && static_cast<QWidget *>(o)->isWindow())
    o->setProperty("waitsAt", loopLevel() + 1);
  return false;
}

// Nobody presses anything while the program works.
void Walker::watch() {
  soon(this, [this] {
    watch();  // first: a move returns only when all that it opened has closed
    QWidget *top = QApplication::activeModalWidget();
    if (!watching || !top || top->property("waitsAt").toInt() != loopLevel()) return;
    if (std::none_of(way.begin(), way.end(), [=](const Stop &s) { return s.window == top; })) meet(top);
  });
}

void Walker::meet(QWidget *window) {
  auto *message = qobject_cast<QMessageBox *>(window);
  const QString door = Door::innermost ? Door::innermost->name : "", title = window->windowTitle();
  // The screen that a picture shows is walked once more:
  // with its data it may lead further than it did before.
  const QString start = way.size() == 1 ? way[0].move + " " : "";
  const QString screen = start + door + " " + (message ? message->text() : title).simplified();
  const int before = way.last().met[screen]++;
  const bool again = before;
  answered(wayHere() + " > " + title + " (" + door + ")", window);
  if (message) return answer(message, before);

  way << Stop{window, title + " (" + door + ")"};
  if (dynamic_cast<Screen *>(window)) {  // not the desktop's dialogs for files and printers
    noteLists(window, door);
    if (previewed) {
      lookAt(window);
    } else if (!walked.contains(screen) && !open.contains(screen)) {
      open << screen;
      if (!explore(window, door, screen)) way[way.size() - 2].unfinished = true;
      open.remove(screen);
    }
    QPushButton *choose = buttonOf(window, "選択");
    if (choose && !again && markFirstRows(window)) {
      attempt("選択", [=] { choose->click(); });
      way[way.size() - 2].unfinished |= way.last().unfinished;
    }
  }
  if (window->isVisible()) attempt("close", [=] { window->close(); });
  window->hide();
  way.removeLast();
}

// Yes to everything, so that prints and runs are reached, but no deleting: the rows are needed further on.
void Walker::answer(QMessageBox *message, int before) {
  if (message->icon() == QMessageBox::Critical && !way.last().failed)
    fail(message->text() + " " + message->detailedText());
  if (qEnvironmentVariableIsSet("OPERATOR_LOG")) qDebug().noquote() << "  " << message->text().simplified();
  static const QRegularExpression deleting("削除|消去|取消|取り消");
  const bool deletes = (way.last().move + message->windowTitle() + message->text()).contains(deleting);
  const bool no = before < 3 && (before || deletes);  // whoever asks until the answer is no, or yes, gets it
  for (QAbstractButton *b : message->buttons()) {
    const auto role = message->buttonRole(b);
    if (no != (role == QMessageBox::AcceptRole || role == QMessageBox::YesRole)) return b->click();
  }
  message->buttons().first()->click();
}

// False when a move has closed the screen and there is more to try.
bool Walker::explore(QWidget *window, const QString &door, const QString &screen) {
  lookAt(window);
  noteLists(window, door);                         // some are filled when their tab is turned to
  static const QRegularExpression figures("\\d");  // a count in a caption makes no other button
  QHash<QString, int> alike;
  int number = 0;
  for (const Move &move : movesOn(window)) {
    const QString name = QString(move.name).remove(figures), key = name + QString::number(++alike[name]);
    for (++number; !tried[screen].contains(key);) {
      if (!window->isVisible()) return false;
      tried[screen] << key;
      const int before = ++moves;
      if (!move.on || !takes(door, number)) break;
      attempt(move.name, [&] {
        turnTo(move.on);
        markFirstRows(window);
        asked();
        if (move.on->isVisible() && move.on->isEnabled()) move.make();
      });
      noteLists(window, door);
      if (way.last().unfinished && moves > before) tried[screen].remove(key);
    }
  }
  walked << screen;
  return true;
}

// A list is known by its window, its tab and its first captions.
void Walker::noteLists(QWidget *window, const QString &door) {
  QSet<QStringList> noted;
  for (auto *view : all<QTableView>(window)) {
    if (!dynamic_cast<Grid *>(view)) continue;
    const QAbstractItemModel *rows = view->model();
    QStringList name{door, window->windowTitle()};
    forTabsAround(view, [&](QTabWidget *t, int tab) { name << t->tabText(tab); });
    name << ":";
    for (int c = 0; c < qMin(3, rows->columnCount()); ++c)
      name << rows->headerData(c, Qt::Horizontal).toString();
    while (noted.contains(name)) name << "again";
    noted << name;
    noteList(name.join(' '), rows->rowCount());
  }
}

void Walker::noteList(QString where, qsizetype rows) {
  static const QRegularExpression figures("\\d");
  walked << (rows ? withRows : withoutRows) + where.remove(figures).simplified();
}

void Walker::lookAt(QWidget *window) {
  const auto look = [&](const QString &move, const std::function<void()> &turn) {
    attempt(move, turn);
    if (const QString why = unusable(window); !why.isEmpty()) fail(why);
  };
  look({}, [=] { window->repaint(); });
  for (auto *t : all<QTabWidget>(window))
    for (int i = 0; i < t->count(); ++i)
      if (t->isTabEnabled(i) && t->isTabVisible(i))
        look("tab " + t->tabText(i), [=] { turnTo(t->widget(i)); });
}

void Walker::attempt(const QString &move, const std::function<void()> &make) {
  way.last() = {way.last().window, way.last().title, move};
  lastWay = "The walk crashed or stood still at: " + wayHere().toUtf8() + "\n";
  if (qEnvironmentVariableIsSet("OPERATOR_LOG")) qDebug().noquote() << wayHere();
  rings = 0;
  alarm(betweenRings);
  try {
    asked();
    make();
    QApplication::processEvents();
    answered(wayHere(), nullptr);
  } catch (const Refused &e) {
    fail(QString("a refusal that no screen catches: ") + e.what());
  } catch (const std::exception &e) { fail(e.what()); }
  if (QWidget *list = QApplication::activePopupWidget()) list->close();
}

void Walker::fail(const QString &why) {
  way.last().failed = true;
  const QString fault = way.last().title + why;
  if (told.contains(fault)) return;
  told << fault;
  ADD_FAILURE_AT("the walk", -1) << why.simplified().left(500).toStdString()
                                 << "\n  at: " << wayHere().toStdString();
}

QString Walker::wayHere() const {
  QStringList stops;
  for (const Stop &s : way) stops << (s.title + (s.move.isEmpty() ? "" : " [" + s.move + "]")).trimmed();
  return stops.join(" > ");
}
