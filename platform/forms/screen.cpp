#include "screen.h"

#include <QAction>
#include <QApplication>
#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QMessageBox>
#include <QRegularExpression>
#include <QScreen>
#include <QTabBar>
#include <QTimer>

#include "../half_width.h"
#include "boxes.h"
#include "fitting.h"
#include "messages.h"
#include "progress_window.h"
#include "soon.h"
#include "storing.h"

namespace {
void colour(QWidget *w, bool refused) {
  QPalette p = w->palette();
  p.setColor(
      QPalette::Text, refused ? QColor("#B3261E") : w->parentWidget()->palette().color(QPalette::Text));
  w->setPalette(p);
}

void forReading(QWidget *w) {  // not greyed: its text matters
  w->setEnabled(false);
  QPalette p = w->palette();
  for (auto role : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText})
    p.setColor(QPalette::Disabled, role, p.color(QPalette::Active, role));
  w->setPalette(p);
}

// A window's first box gets the cursor without being selected: 500 typed before its 0 would be 5000.
void selectFirstNumber(QWidget *window) {
  QWidget *w = window->focusWidget() ? window->focusWidget() : window->nextInFocusChain();
  while (w != window && !(w->focusPolicy() & Qt::TabFocus && w->isVisibleTo(window) && w->isEnabled()))
    w = w->nextInFocusChain();
  if (auto *b = qobject_cast<QLineEdit *>(w); b && b->alignment() & Qt::AlignRight) b->selectAll();
}

// When two windows close at once, a window manager may hand the keyboard to the second, and so to nobody.
void keepKeyboard() {
  QWidget *top = QApplication::activeModalWidget();
  if (top && !QApplication::activeWindow()) top->activateWindow();
}
}  // namespace

Screen::Screen(QWidget *owner, const QString &title) : QDialog(owner) {
  setWindowTitle(title);
  setWindowFlag(Qt::WindowMaximizeButtonHint);
  setWindowFlag(Qt::WindowContextHelpButtonHint, false);
}

void Screen::setVisible(bool visible) {
  const bool opening = visible && isWindow() && !isVisible();
  if (opening) fitToScreen(this);
  if (!visible && isWindow() && isVisible()) QTimer::singleShot(200, qApp, keepKeyboard);
  QDialog::setVisible(visible);
  if (opening) selectFirstNumber(this);
}

bool Screen::event(QEvent *e) {
  const bool grown = e->type() == QEvent::LayoutRequest && isWindow() && isVisible() && !isMaximized();
  if (grown && minimumSize().boundedTo(roomFor(this)) != minimumSize()) fitToScreen(this);
  if (e->type() != QEvent::Close) return QDialog::event(e);
  bool work = false;
  QList<QWidget *> all = findChildren<QWidget *>();  // a list on one of the tabs is a screen, too
  for (QWidget *w : all << this) {
    if (auto *grid = dynamic_cast<Grid *>(w)) grid->settle();  // what is being typed counts too
    if (auto *part = dynamic_cast<Screen *>(w); part && part->window() == this) work |= part->holdsWork();
  }
  if (!work || confirm("終了確認", leaving)) return QDialog::event(e);
  e->ignore();
  return true;
}

void Screen::message(const QString &text) { tellNotice(this, windowTitle(), text); }

bool Screen::confirm(const QString &caption, const QString &question) {
  QMessageBox box(QMessageBox::Question, caption, question, QMessageBox::Ok | QMessageBox::Cancel, this);
  box.setDefaultButton(QMessageBox::Cancel);
  return ask(box) == QMessageBox::Ok;
}

static int answerAmong(QWidget *owner, const QString &question, const QStringList &answers) {
  QMessageBox box(QMessageBox::Question, owner->windowTitle(), question, QMessageBox::NoButton, owner);
  QList<QAbstractButton *> all;
  for (const QString &answer : answers)
    all << box.addButton(answer, all.isEmpty() ? QMessageBox::YesRole : QMessageBox::NoRole);
  box.setDefaultButton(box.addButton(QMessageBox::Cancel));  // one Enter too many answers nothing
  ask(box);
  const int chosen = int(all.indexOf(box.clickedButton()));
  if (chosen < 0) throw Refused("");
  return chosen;
}

bool Screen::asks(const QString &question, const QString &yes, const QString &no) {
  return answerAmong(this, question, {yes, no}) == 0;
}

std::optional<QList<int>> Screen::ticks(const QString &question, const QStringList &all) {
  Screen s(this, windowTitle());
  QList<QWidget *> rows{s.note(question)};
  QList<QCheckBox *> boxes;
  for (const QString &one : all) rows << (boxes << new QCheckBox(one, &s)).last();
  s.arrange(s.column(rows << s.row({nullptr, s.button("決定", [&s] { s.accept(); })})));
  if (s.exec() != Accepted) return {};
  QList<int> ticked;
  for (int i = 0; i < boxes.size(); ++i)
    if (boxes[i]->isChecked()) ticked << i;
  return ticked;
}

void Screen::guarded(const std::function<void()> &action) {
  try {
    for (const auto &s : settle) s();
    if (!refusing) action();
  } catch (const Refused &e) { refuse(e); } catch (const std::exception &e) {
    tellFailure(this, windowTitle(), e.what());
  }
}

void Screen::refuse(const Refused &e) {
  QWidget *box = places.value(e.column);
  const QString caption = box && dynamic_cast<const Unfit *>(&e) ? box->accessibleName() : QString();
  if (*e.what())
    tellRefusal(this, windowTitle(), (caption.isEmpty() ? caption : "「" + caption + "」") + e.what());
  focus(e.column);
  // Of a text that is too long only the end is marked: the next key must not take all of it.
  auto *line = dynamic_cast<Line *>(box);
  if (line && line->room && line->text().size() > line->room)
    line->setSelection(line->room, line->text().size());
}

QList<int> Screen::answerTo(const Question &q) {
  if (q.kind == Question::Which) {
    if (const auto ticked = ticks(q.text, q.answers)) return *ticked;
  } else if (q.kind == Question::EitherWay) {
    const int chosen = answerAmong(this, q.text, q.answers);
    return chosen == 1 ? QList<int>() : QList{chosen};
  } else if (q.answers.isEmpty() ? confirm(q.title, q.text)
                                 : agrees(this, windowTitle(), q.text, q.answers[0], q.answers[1])) {
    return {0};
  }
  if (q.back) q.back();
  throw Refused("", q.column);
}

bool Screen::write(const std::function<void(Transaction &)> &work) {
  const auto whole = [](const Question &q) { return q.answers + QStringList{q.text}; };
  QHash<QStringList, QList<int>> answers;  // by the question and all that he could choose from
  QStringList told;
  std::optional<Question> last;  // that he has answered
  bool counts = true;            // a colleague may have been quicker
  const auto run = [&](Transaction &t) {
    told.clear();
    counts = !last || last->kind == Question::Doubt;
    t.tell = [&](const QString &notice) { told << notice; };
    t.answer = [&](const Question &q) {
      const auto given = answers.constFind(whole(q));
      if (given == answers.constEnd()) throw q;
      counts |= whole(q) == whole(*last);
      return *given;
    };
    work(t);
  };
  for (;;) try {
      const Fate fate = storeOrTell(this, windowTitle(), Typed::Yes, run);
      told.removeAll(QString());
      if (!counts)
        told << "確認の間に、他の端末で内容が変更されました。\n次の質問への回答は、使われていません。\n"
                "保存した内容を確認してください。\n\n" +
                    last->text;
      for (const QString &notice : told)
        if (fate == Fate::Stored) message(notice);
      if (fate == Fate::Unknown && holdsWork()) static_cast<Screen *>(window())->done(Rejected);
      return fate == Fate::Stored;
    } catch (const Question &q) {
      answers[whole(q)] = answerTo(q);
      last = q;
    }
}

void Screen::save(const std::function<void(Transaction &)> &work, const std::function<void()> &afterCommit) {
  if (!write(work)) return;
  afterCommit();
  accept();
}

int Screen::unit() const { return fontMetrics().horizontalAdvance('0'); }

void Screen::noteChanges(RowSet &rows, QWidget *box) {
  const auto note = [this, &rows] { changed |= isVisible() && !searchBoxes.contains(&rows); };
  if (!rowSets.contains(&rows)) {  // once, however many boxes it has
    rowSets << &rows;
    connect(&rows, &RowSet::dataChanged, this, note);
    connect(&rows, &RowSet::rowsInserted, this, note);
    connect(&rows, &RowSet::rowsRemoved, this, note);
  }
  if (auto *line = qobject_cast<QLineEdit *>(box)) connect(line, &QLineEdit::textEdited, box, note);
  if (auto *memo = qobject_cast<QPlainTextEdit *>(box))
    connect(memo, &QPlainTextEdit::textChanged, box, note);
}

void Screen::noteWork() { takesWork = changed = true; }

static bool saves(const QWidget *button) { return button->property("does") == "save"; }

bool Screen::holdsWork() const {
  return changed && (takesWork || std::ranges::any_of(findChildren<QPushButton *>(), saves));
}

void Screen::place(Record &record, const QString &column, QWidget *w) {
  if (!places.contains(column)) places[column] = w;
  if (isShown(column)) return;
  if (!record.table.isEmpty() || qobject_cast<QPlainTextEdit *>(w)) takesWork = true;
  noteChanges(record, w);
}

void Screen::follow(RowSet &rows, QWidget *w, const std::function<void()> &show) {
  connect(&rows, &RowSet::dataChanged, w, show);
  connect(&rows, &RowSet::modelReset, w, show);
  connect(&rows, &RowSet::layoutChanged, w, show);
  connect(&rows, &RowSet::rowsInserted, w, show);
  connect(&rows, &RowSet::rowsRemoved, w, show);
  show();
}

// Its text is the column's, but for what was typed and not yet handed over.
QLineEdit *Screen::line(
    Record &record, const QString &column, int width, Look look, const Choices &choices, QLineEdit *b) {
  if (!b) b = new Line(this);
  const Column &c = record.column(column);
  const bool text = c.kind == Kind::Text || !choices.isEmpty();
  for (const auto &[code, word] : choices) width = qMax(width, 2 * int(word.size()));
  if (!width)
    width = c.kind == Kind::Moment ? 17 : c.kind == Kind::Time ? 6 : text ? qBound(4, c.length, 40) : 11;
  b->setFixedWidth((width + 1) * unit() + 16);
  b->setTextMargins(3, 0, 3, 0);
  if (!text && c.kind != Kind::Day && c.kind != Kind::Time) b->setAlignment(Qt::AlignRight);
  const auto show = [=, &record, last = std::make_shared<Value>()] {
    if (!record.size() || b->isModified()) return;
    const Value now = record[column];
    if (now == *last) return;
    *last = now;
    b->setText(choices.isEmpty() ? display(now, look) : choices.text(now));
    b->setCursorPosition(0);
    if (b->hasFocus() && !b->isReadOnly())
      b->selectAll();  // filled as the cursor came in: the next key types over it
  };
  follow(record, b, show);
  return b;
}

QLineEdit *Screen::fixed(
    Record &record, const QString &column, int width, Look look, const Choices &choices) {
  auto *b = line(record, column, width, look, choices);
  b->setReadOnly(true);
  b->setFocusPolicy(Qt::NoFocus);
  noteChanges(record, b);  // a mark that a button sets
  QPalette p = b->palette();
  p.setColor(QPalette::Base, p.color(QPalette::Window));
  b->setPalette(p);
  return b;
}

QLineEdit *Screen::picked(Record &record, const QString &column, std::function<void()> pick, int width) {
  if (isShown(column)) return fixed(record, column, width);
  auto *b = new Picked(this);
  line(record, column, width, Look::Plain, {}, b);
  b->setTextMargins(3, 0, 18, 0);
  b->open = [=, this] { guarded(pick); };
  b->enter = [=, this] {
    if (QApplication::activeModalWidget() != window()) return;  // a key was faster: the picker is open
    guarded(pick);
    if (focusWidget() == b) nextBox();
  };
  place(record, column, b);
  return b;
}

QLineEdit *Screen::box(Record &record, const QString &column, int width, Look look) {
  if (isShown(column)) return fixed(record, column, width, look);
  auto *b = new Line(this);
  line(record, column, width, look, {}, b);
  b->suit(record.column(column));
  b->setCursorPosition(0);  // a long text shows its beginning

  const auto keep = [=, this] {  // what was typed stays, and no action goes past it
    b->setModified(true);
    b->setProperty("refused", b->text());
    colour(b, true);
    places[column] = b;  // the cursor goes back here, whatever other box has a column of this name
  };
  const auto take = [=, &record] {
    if (!b->isModified()) return;
    try {
      QString text = b->text();
      if (!b->inputMask().isEmpty()) {  // digits of any width; without one, only the separators are there
        text = halfWidth(text);
        if (!text.contains(QRegularExpression("\\d"))) text.clear();
      }
      const Value typed = parse(text, record.column(column).kind);
      b->setModified(false);
      record.set(column, typed);
      b->setText(display(record[column], look));
      if (!b->hasFocus()) b->setCursorPosition(0);
      colour(b, false);
    } catch (const Unfit &e) {
      keep();
      throw Unfit(e.what(), column);
    } catch (const Refused &e) {
      keep();
      throw Refused(e.what(), column);
    } catch (const Incalculable &e) {
      keep();
      throw Refused(e.what(), column);
    }
  };
  settle << take;
  // Later, so that a button that took the focus settles the text itself, and stops when it is refused.
  connect(b, &QLineEdit::editingFinished, this, [=, this] {
    soon(b, [=, this] {
      if (b->isModified() && b->property("refused").toString() != b->text()) guarded([] {});
    });
  });
  place(record, column, b);
  return b;
}

QLineEdit *Screen::postal(Record &record, const QString &column) {
  auto *b = box(record, column, 9);
  if (!isShown(column)) b->setInputMask("000-0000");
  return b;
}

QComboBox *Screen::choice(Record &record, const QString &column, const Choices &list, int width) {
  auto *b = new Combo(this);
  if (isShown(column)) forReading(b);
  for (const auto &c : list) b->addItem(c.second);
  b->setMaxVisibleItems(20);
  if (width) b->setFixedWidth((width + 4) * unit());
  follow(record, b, [=, &record] {
    if (!record.size()) return;
    int now = -1;
    const Value v = record[column];
    for (int i = 0; i < list.size() && now < 0; ++i)
      if (list[i].first == v) now = i;
    b->setCurrentIndex(now);
    b->setPlaceholderText(now < 0 ? display(v) : QString());  // a stored value that is no longer offered
  });
  connect(b, &QComboBox::activated, this, [=, this, &record](int i) {
    if (record[column] == list[i].first) return;  // only passed through
    guarded([&] { record.set(column, list[i].first); });
    const QString now = list.text(record[column]);  // a refused choice goes back
    if (b->currentText() != now) b->setCurrentIndex(b->findText(now));
  });
  place(record, column, b);
  return b;
}

QWidget *Screen::month(Record &record, const QString &yearColumn, const QString &monthColumn) {
  Choices years;
  for (int y = Clock::today().year() + 1; y >= 2006; --y) years << std::pair(Value(y), QString::number(y));
  const Choices months = numberChoices(1, 12);
  return row(
      {choice(record, yearColumn, years, 5), note("年"), choice(record, monthColumn, months, 3), note("月")});
}

QCheckBox *Screen::tick(Record &record, const QString &column, const QString &caption, Value on, Value off) {
  auto *b = new QCheckBox(caption, this);
  if (isShown(column)) forReading(b);
  const auto show = [=, &record] {
    if (record.size()) b->setChecked(record[column] == on);
  };
  follow(record, b, show);
  connect(b, &QCheckBox::clicked, this, [=, this, &record](bool ticked) {
    guarded([&] { record.set(column, ticked ? on : off); });
    show();
  });
  place(record, column, b);
  return b;
}

QPlainTextEdit *Screen::memo(Record &record, const QString &column, int lines) {
  auto *b = new Memo(this);
  b->setTabChangesFocus(true);
  b->setReadOnly(isShown(column));
  b->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  b->setFixedHeight(lines * fontMetrics().lineSpacing() + (dense() ? 10 : 14));
  const auto modified = [b] { return b->document()->isModified(); };
  follow(record, b, [=, &record] {
    if (record.size() && !modified() && b->toPlainText() != record.text(column))
      b->setPlainText(record.text(column));
  });
  settle << [=, &record] {
    if (!modified()) return;
    record.set(column, b->toPlainText());
    b->document()->setModified(false);
  };
  place(record, column, b);
  return b;
}

Grid *Screen::table(RowSet &rows, Typing typing) {
  if (typing == Typing::Yes || !rows.table.isEmpty()) takesWork = true;
  auto *grid = new Grid(rows, typing, this);
  noteChanges(rows, grid);
  for (const Field &f : rows.fields)
    if (!places.contains(f.name)) places[f.name] = grid;
  rows.refuse = [=, this](const QString &why) {
    auto *whole = static_cast<Screen *>(window());  // of which this may be a part
    refusing = whole->refusing = true;
    soon(this, [=, this] {
      if (forStaff(why))
        tellRefusal(this, windowTitle(), why);
      else
        tellFailure(this, windowTitle(), why);
      refusing = whole->refusing = false;
      grid->retry();
    });
  };
  settle << [=] { grid->settle(); };
  return grid;
}

QLabel *Screen::totals(RowSet &rows) {
  auto *l = new QLabel(this);
  follow(rows, l, [l, &rows] {
    QStringList lines{QString("%1件").arg(rows.size())};
    const auto add = [&](const QString &total, bool newLine) {  // a caption stays with its number
      const QString longer = lines.last() + "　" + total;
      if (newLine || l->fontMetrics().horizontalAdvance(longer) > l->screen()->availableSize().width() * 0.85)
        lines << total;
      else
        lines.last() = longer;
    };
    for (const Field &f : rows.fields)
      if (const QString total = rows.totalText(f); !total.isEmpty())
        add(QString(f.caption).remove('\n') + " " + total, false);
    for (int i = 0; i < rows.sums.size(); ++i)
      add(rows.totalText(rows.sums[i]), rows.sums[i].of && (!i || !rows.sums[i - 1].of));
    l->setText(lines.join('\n'));
  });
  return l;
}

void Screen::onEnter(QLineEdit *b, std::function<void()> action) {
  entered[b] = [b, act = std::move(action)] {
    b->selectAll();  // the next one is typed over it
    act();
  };
}

QPushButton *Screen::button(const QString &caption, std::function<void()> action) {
  auto *b = new QPushButton(caption, this);
  b->setAutoDefault(false);  // Enter presses the button that has the cursor, no other
  static const QStringList saves{
      "登録", "確定", "保存", "終了", "閉じる"};  // what only leaves is a closeButton
  if (saves.contains(caption) && !onlyShows) saving(b);
  if (caption.endsWith("削除")) deleting(b);
  if (caption.size() < 2) b->setFixedWidth(4 * unit());
  connect(b, &QPushButton::clicked, this, [=, this] { guarded(action); });
  return b;
}

QPushButton *Screen::aside(const QString &caption, std::function<void()> action) {
  passedBy << button(caption, std::move(action));
  return static_cast<QPushButton *>(passedBy.last());
}

void Screen::nextBox() {
  for (auto left = passedBy.size(); focusNextChild() && passedBy.contains(focusWidget()) && left; --left)
    ;
  tellEntered(focusWidget());
}

QWidget *Screen::searching(QLineEdit *b, std::function<void()> find) {
  QPushButton *search = button("検索", find);
  search->setFocusPolicy(Qt::ClickFocus);
  onEnter(b, [=, this] {
    if (b->text().isEmpty())
      nextBox();
    else
      find();
  });
  return row({b, search, nullptr});
}

QLineEdit *Screen::withPicker(QLineEdit *b, std::function<void()> pick) {
  QPixmap arrow(QSize(16, 16) * devicePixelRatio());
  arrow.setDevicePixelRatio(devicePixelRatio());
  arrow.fill(Qt::transparent);
  QStyleOption o;
  o.initFrom(b);
  o.rect = {3, 3, 10, 10};
  QPainter p(&arrow);
  style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &o, &p, b);
  p.end();
  QAction *open = b->addAction(QIcon(arrow), QLineEdit::TrailingPosition);
  open->setShortcut(Qt::Key_Down);
  open->setShortcutContext(Qt::WidgetShortcut);
  connect(open, &QAction::triggered, this, [=, this] { guarded(pick); });
  return b;
}

QPushButton *Screen::closeButton(const QString &caption) {
  auto *b = new QPushButton(caption, this);
  b->setAutoDefault(false);
  connect(b, &QPushButton::clicked, this, &QDialog::reject);
  return b;
}

QLabel *Screen::note(const QString &text) {
  auto *l = new QLabel(text, this);
  l->setWordWrap(true);  // a long one, where there is no room
  l->setMinimumWidth(qMin(l->fontMetrics().horizontalAdvance(text) + 2, 100 * unit()));
  QPalette p = l->palette();
  p.setColor(QPalette::WindowText, QColor("#5B6B67"));
  l->setPalette(p);
  if (text.isEmpty()) l->hide();
  return l;
}

// The first box stands for its group: a caption's shortcut
// goes there. (A focus proxy would catch Tab in the group.)
static QWidget *firstBox(QWidget *w) {
  if (w->focusPolicy() != Qt::NoFocus) return w;
  for (auto *inside : w->findChildren<QWidget *>())
    if (inside->focusPolicy() != Qt::NoFocus) return inside;
  return w;
}

static QWidget *group(QBoxLayout *layout, const QList<QWidget *> &widgets, QWidget *parent) {
  auto *all = new QWidget(parent);
  all->setLayout(layout);
  layout->setContentsMargins(0, 0, 0, 0);
  const bool across = qobject_cast<QHBoxLayout *>(layout) && !widgets.contains(nullptr);
  for (QWidget *w : widgets) {
    if (!w) {
      layout->addStretch(1);
      continue;
    }
    auto *text = qobject_cast<QLabel *>(w);  // takes the room that no space in the row takes
    layout->addWidget(w, across && text && text->wordWrap());
  }
  return all;
}

QWidget *Screen::row(const QList<QWidget *> &widgets) { return group(new QHBoxLayout, widgets, this); }
QWidget *Screen::column(const QList<QWidget *> &widgets) { return group(new QVBoxLayout, widgets, this); }

static QLabel *label(const QString &caption, QWidget *w, QWidget *parent) {
  auto *l = new QLabel(caption, parent);
  QWidget *box = firstBox(w);
  l->setBuddy(box);
  box->setAccessibleName(caption);
  return l;
}

QWidget *Screen::captioned(const QString &caption, QWidget *w) { return row({label(caption, w, this), w}); }

QWidget *Screen::panel(const QString &title, const QList<Entry> &entries, int boxesInARow) {
  QWidget *all = title.isEmpty() ? new QWidget(this) : new QGroupBox(title, this);
  panels << all;
  auto *grid = new QGridLayout(all);
  if (title.isEmpty()) grid->setContentsMargins(0, 0, 0, 0);
  grid->setVerticalSpacing(dense() ? 3 : 6);
  int r = 0, c = 0;
  for (const Entry &e : entries) {
    const int span = qMin(e.span, boxesInARow);
    if (c + span > boxesInARow) {
      ++r;
      c = 0;
    }
    if (!e.caption.isEmpty()) {
      auto *l = label(e.caption, e.widget, all);
      const bool tall = qobject_cast<QPlainTextEdit *>(e.widget) || qobject_cast<QTableView *>(e.widget);
      l->setAlignment(Qt::AlignRight | (tall ? Qt::AlignTop : Qt::AlignVCenter));
      grid->addWidget(l, r, 2 * c);
    }
    const QLayout *inside = e.widget->layout();
    const bool grows = e.widget->maximumWidth() == QWIDGETSIZE_MAX &&
                       (inside ? inside->expandingDirections() & Qt::Horizontal
                               : e.widget->sizePolicy().horizontalPolicy() & QSizePolicy::ExpandFlag);
    const int from = 2 * c + !e.caption.isEmpty();
    grid->addWidget(e.widget, r, from, 1, 2 * (c + span) - from, grows ? Qt::Alignment() : Qt::AlignLeft);
    c += span;
  }
  grid->setColumnStretch(2 * boxesInARow - 1, 1);
  if (!all->findChild<QTableView *>()) grid->setRowStretch(r + 1, 1);  // else the table takes the room
  return all;
}

QTabWidget *Screen::tabs(const QList<Entry> &pages) {
  auto *t = new QTabWidget(this);
  for (const Entry &e : pages) {
    auto *page = new QWidget(t);
    auto *layout = new QVBoxLayout(page);
    layout->addWidget(e.widget);
    t->addTab(page, e.caption);
  }
  connect(t, &QTabWidget::currentChanged, this, [=, this] {  // the cursor follows to the page's first box
    if (QWidget *came = focusWidget()) noEntry(came);
    soon(t, [=, this] {
      QWidget *page = t->currentWidget();
      if (!page->isAncestorOf(focusWidget())) firstBox(page)->setFocus();
      if (passedBy.contains(focusWidget())) nextBox();
      if (QWidget *came = focusWidget()) noEntry(came);
    });
  });
  return t;
}

void Screen::arrange(QWidget *all) {
  auto *layout = new QVBoxLayout(this);
  layout->addWidget(all);
}

void Screen::adopt(Screen &part) {
  part.setParent(this, Qt::Widget);
  settle << [&part] {
    for (const auto &s : part.settle) s();
  };
}

void Screen::focus(const QString &column) {
  QWidget *w = places.value(column);
  if (!w) return;
  for (QWidget *page = w; page; page = page->parentWidget())
    if (auto *t =
            page->parentWidget() ? qobject_cast<QTabWidget *>(page->parentWidget()->parentWidget()) : nullptr)
      t->setCurrentWidget(page);
  w->setFocus();
  if (auto *l = qobject_cast<QLineEdit *>(w)) l->selectAll();
}

// The panel that a box stands in, or several side by side that a screen calls one "area"; else all that
// stands with it between the panels: a row of buttons, a table. The buttons beside a panel are one area, too.
static QWidget *areaOf(QWidget *box, const QList<QWidget *> &panels) {
  for (QWidget *w = box; !w->isWindow(); w = w->parentWidget())
    if (w->property("area").toBool()) return w;
  for (QWidget *w = box; !w->isWindow(); w = w->parentWidget())
    if (panels.contains(w) || qobject_cast<QGroupBox *>(w)) return w;
  const auto holdsAreas = [&](QWidget *w) {
    return w->isWindow() || w->parentWidget()->isWindow() || w->findChild<QGroupBox *>() ||
           std::ranges::any_of(panels, [w](QWidget *p) { return w->isAncestorOf(p); });
  };
  while (!box->isWindow() && !holdsAreas(box->parentWidget())) box = box->parentWidget();
  return qobject_cast<QPushButton *>(box) ? box->parentWidget() : box;
}

// To an area's first box, but in a row of buttons to the one that saves.
void Screen::goOn(int count) {
  QList<QWidget *> areas, stops;
  for (QWidget *w = nextInFocusChain(); w != this; w = w->nextInFocusChain()) {
    if (w->window() != this || !w->isVisible() || !w->isEnabled() || !(w->focusPolicy() & Qt::TabFocus))
      continue;
    if (w->focusProxy() || qobject_cast<QTabBar *>(w)) continue;
    QWidget *area = areaOf(w, panels);
    if (!areas.contains(area)) {
      areas << area;
      stops << w;
    }
    QWidget *&stop = stops[areas.indexOf(area)];
    if (saves(w) && !saves(stop) && qobject_cast<QPushButton *>(stop)) stop = w;
    if (passedBy.contains(stop) && !passedBy.contains(w)) stop = w;
  }
  if (stops.isEmpty()) return;
  const qsizetype now = focusWidget() ? areas.indexOf(areaOf(focusWidget(), panels)) : -1;
  stops[now < 0 ? 0 : (now + count + stops.size()) % stops.size()]->setFocus(Qt::ShortcutFocusReason);
}

// Tabs answer to Ctrl+Tab by themselves only while the cursor stands on one of their pages.
static void turnTabs(QWidget *window, int count) {
  if (auto *t = window->findChild<QTabWidget *>())
    t->setCurrentIndex((t->currentIndex() + count + t->count()) % t->count());
}

void Screen::keyPressEvent(QKeyEvent *e) {
  if (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter) {
    auto *pressed = qobject_cast<QPushButton *>(focusWidget());
    if (const auto action = entered.value(focusWidget()))
      guarded(action);
    else if (pressed)
      pressed->click();
    else
      nextBox();
  } else if (e->key() == Qt::Key_F6) {
    goOn(e->modifiers() & Qt::ShiftModifier ? -1 : 1);
  } else if ((e->key() == Qt::Key_Tab || e->key() == Qt::Key_Backtab) &&
             e->modifiers() & Qt::ControlModifier) {
    turnTabs(this, e->modifiers() & Qt::ShiftModifier ? -1 : 1);
  } else if (e->key() == Qt::Key_Escape) {
    // close() would also destroy the window, and the one below would not get the keyboard.
    QCloseEvent leaving;
    QCoreApplication::sendEvent(window(), &leaving);
  } else {
    QDialog::keyPressEvent(e);
  }
}
