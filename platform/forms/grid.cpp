#include "grid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QToolTip>
#include <numeric>
#include <ranges>

#include "boxes.h"

static void tint(QStyleOptionViewItem &o, Tone tone) {
  if (tone == Tone::Done) o.palette.setColor(QPalette::Text, QColor("#75827F"));
  if (tone == Tone::Notice) o.backgroundBrush = QColor("#FBE7B2");
  if (tone == Tone::Alarm) o.palette.setColor(QPalette::Text, QColor("#B3261E"));
  if (tone == Tone::Sum) o.backgroundBrush = QColor("#E1E9E6");
  o.font.setBold(tone == Tone::Alarm || tone == Tone::Sum);
}

class Cell : public QStyledItemDelegate {
public:
  Cell(RowSet &rows, Grid *grid) : QStyledItemDelegate(grid), rows(rows), grid(grid) {}

  void paint(QPainter *p, const QStyleOptionViewItem &given, const QModelIndex &i) const override {
    QStyleOptionViewItem o = given;
    initStyleOption(&o, i);
    if (rows.tone) tint(o, rows.tone(rows[i.row()]));
    const QRect button = grid->buttonIn(i);
    if (!button.isEmpty()) {
      grid->style()->drawPrimitive(QStyle::PE_PanelItemViewItem, &o, p, grid);
      o.rect.setRight(button.left());
    }
    const bool cursor = given.state & QStyle::State_HasFocus;
    const bool typed = grid->typing == Typing::No && grid->takesText(i);
    if (typed) {  // a box among cells that are only read
      grid->style()->drawPrimitive(QStyle::PE_PanelItemViewItem, &o, p, grid);
      QStyleOptionFrame box;
      box.rect = o.rect.adjusted(1, 2, -1, -2);
      box.state = QStyle::State_Enabled | (given.state & QStyle::State_HasFocus);
      box.lineWidth = 1;
      grid->style()->drawPrimitive(QStyle::PE_PanelLineEdit, &box, p, grid);
      o.state &= ~QStyle::State_Selected;
      o.backgroundBrush = {};
    }
    grid->style()->drawControl(QStyle::CE_ItemViewItem, &o, p, grid);
    if (!button.isEmpty()) paintButton(p, button, cursor);
  }

  QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &i) const override {
    const Field &f = rows.fields[i.column()];
    if (!f.choices.isEmpty()) {
      auto *box = new Combo(parent);
      for (const auto &choice : f.choices) box->addItem(choice.second);
      onEntry(box, [box] {
        if (!QApplication::mouseButtons()) box->showPopup();  // else its release would close it
      });
      connect(box, &QComboBox::activated, this, [box, cell = const_cast<Cell *>(this)] {
        emit cell->commitData(box);
        emit cell->closeEditor(box, EditNextItem);
      });
      return box;
    }
    auto *box = new Line(parent);  // with its frame, which shows where the cursor is
    box->suit(rows.column(f.name));
    return box;
  }

  void setEditorData(QWidget *editor, const QModelIndex &i) const override {
    if (auto *box = qobject_cast<QComboBox *>(editor))
      box->setCurrentIndex(box->findText(i.data(Qt::EditRole).toString()));
    else
      QStyledItemDelegate::setEditorData(editor, i);
  }

  void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &i) const override {
    const auto *box = qobject_cast<QComboBox *>(editor);
    if (box && box->currentIndex() < 0) return;  // nothing was chosen
    const QString typed = box ? box->currentText() : qobject_cast<QLineEdit *>(editor)->text();
    if (model->setData(i, typed)) return;
    grid->refusedAt = i;
    grid->refused = typed;
  }

  bool helpEvent(
      QHelpEvent *e, QAbstractItemView *view, const QStyleOptionViewItem &o, const QModelIndex &i) override {
    const QString whole = i.data().toString();
    if (o.fontMetrics.horizontalAdvance(whole) <= o.rect.width() - 10) return false;
    QToolTip::showText(e->globalPos(), "<p>" + whole.toHtmlEscaped(), view);
    return true;
  }

  bool eventFilter(QObject *o, QEvent *e) override {  // Enter goes on to the next cell
    if (e->type() == QEvent::KeyPress)
      if (auto key = static_cast<QKeyEvent *>(e)->key(); key == Qt::Key_Return || key == Qt::Key_Enter) {
        QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier);
        return QStyledItemDelegate::eventFilter(o, &tab);
      }
    return QStyledItemDelegate::eventFilter(o, e);
  }

private:
  RowSet &rows;
  Grid *grid;

  void paintButton(QPainter *p, const QRect &place, bool cursor) const {
    QStyleOptionButton o;
    o.rect = place;
    o.state = QStyle::State_Enabled | (cursor ? QStyle::State_HasFocus : QStyle::State_None);
    grid->style()->drawPrimitive(QStyle::PE_PanelButtonCommand, &o, p, grid);
    p->save();
    p->setPen(grid->palette().color(QPalette::ButtonText));
    p->drawText(place, Qt::AlignCenter, "…");
    p->restore();
  }
};

static int halfWidths(const QString &text) {
  return int(text.size() + std::ranges::count_if(text, [](QChar c) { return c.unicode() > 0xFF; }));
}

// A cut amount says nothing, nor does a cut month. The
// first rows are measured: lists of large sums are short.
static void widenForFigures(RowSet &rows) {
  constexpr int measured = 300;
  static const QRegularExpression month("^\\d{4}年\\d\\d?月\\S{0,3}$");
  const int forBold = rows.tone ? 1 : 0;
  for (int c = 0; c < rows.fields.size(); ++c) {
    Field &f = rows.fields[c];
    const auto shown = [&](int r) { return rows.index(r, c).data().toString(); };
    if (f.look == Look::Plain && !(rows.size() && shown(0).contains(month))) continue;
    for (int r = 0; r < qMin(rows.size(), measured); ++r)
      f.width = qMax(f.width, halfWidths(shown(r)) + forBold);
  }
}

// What its caption and the first rows take. Dates and what is typed are still to come.
static int filledWidth(const RowSet &rows, int column, const QFontMetrics &letters) {
  constexpr int measured = 100;
  const Field &f = rows.fields[column];
  if (!rows.size() || f.typed || rows.column(f.name).kind == Kind::Day) return QWIDGETSIZE_MAX;
  int width = letters.size(0, f.caption).width();
  for (int r = 0; r < qMin(rows.size(), measured); ++r)
    width = qMax(width, letters.horizontalAdvance(rows.index(r, column).data().toString()));
  return width + 12;
}

Grid::Grid(RowSet &rows, Typing typing, QWidget *parent) : QTableView(parent), rows(rows), typing(typing) {
  setModel(&rows);
  setItemDelegate(new Cell(rows, this));
  setSelectionMode(SingleSelection);
  setSelectionBehavior(typing == Typing::Yes ? SelectItems : SelectRows);
  setEditTriggers(DoubleClicked | EditKeyPressed | AnyKeyPressed);
  setTabKeyNavigation(typing == Typing::Yes);
  setAlternatingRowColors(true);
  setShowGrid(false);
  setWordWrap(false);
  verticalHeader()->hide();
  verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
  verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);
  setMinimumHeight(6 * verticalHeader()->defaultSectionSize());
  horizontalHeader()->setHighlightSections(false);
  horizontalHeader()->setMinimumSectionSize(4 * fontMetrics().horizontalAdvance('0'));
  horizontalHeader()->setSortIndicator(
      -1, Qt::AscendingOrder);  // else switching sorting on sorts by the first column
  setSortingEnabled(true);
  widenForFigures(rows);
  for (int i = 0; i < rows.fields.size(); ++i) setColumnWidth(i, needed(i));
  connect(this, &QTableView::doubleClicked, this, [this](const QModelIndex &i) {
    if (opened && !(this->typing == Typing::No && takesText(i))) opened(i.row());
  });
}

int Grid::needed(int column) const {
  const Field &f = rows.fields[column];
  const int letter = fontMetrics().horizontalAdvance('0');
  const int button = buttons.contains(f.name) ? verticalHeader()->defaultSectionSize() : 0;
  return qMax(7 * letter, f.width * letter + 12 + button);
}

void Grid::addButton(const QString &column, std::function<void(int)> pressed) {
  buttons[column] = std::move(pressed);
  for (int i = 0; i < rows.fields.size(); ++i) setColumnWidth(i, needed(i));
}

bool Grid::takesText(const QModelIndex &i) const {
  return i.isValid() &&
         (typing == Typing::Yes ? bool(i.flags() & Qt::ItemIsEditable) : rows.fields[i.column()].typed);
}

bool Grid::edit(const QModelIndex &i, EditTrigger trigger, QEvent *e) {
  return takesText(i) && QTableView::edit(i, trigger, e);
}

QRect Grid::buttonIn(const QModelIndex &i) const {
  if (!i.isValid() || !buttons.contains(rows.fields[i.column()].name)) return {};
  const QRect cell = visualRect(i);
  return cell.adjusted(cell.width() - cell.height(), 3, -4, -3);
}

bool Grid::onButton(const QMouseEvent *e) const {
  return e->button() == Qt::LeftButton && buttonIn(indexAt(e->pos())).contains(e->pos());
}

bool Grid::press(const QModelIndex &i) {
  const auto pressed = buttons.value(rows.fields[i.column()].name);
  if (pressed) pressed(i.row());
  return bool(pressed);
}

bool Grid::space() {
  if (row() < 0) return false;
  if (press(currentIndex())) return true;
  if (spaced) {
    spaced(row());
    return true;
  }
  if (takesText(currentIndex())) return false;
  for (int c = 0; c < rows.fields.size(); ++c)
    if (press(rows.index(row(), c))) return true;
  return false;
}

void Grid::mouseReleaseEvent(QMouseEvent *e) {
  QTableView::mouseReleaseEvent(e);
  if (auto *list = qobject_cast<QComboBox *>(state() == EditingState ? indexWidget(currentIndex()) : nullptr))
    list->showPopup();  // by a double-click
  if (onButton(e) && indexAt(e->pos()) == currentIndex()) press(currentIndex());
}

void Grid::mouseDoubleClickEvent(QMouseEvent *e) {
  if (!onButton(e)) QTableView::mouseDoubleClickEvent(e);
}

void Grid::resizeEvent(QResizeEvent *e) {
  QTableView::resizeEvent(e);
  fitColumns();
}

void Grid::fitColumns() {
  if (rows.fields.isEmpty()) return;
  const int letter = fontMetrics().horizontalAdvance('0'), least = 11 * letter + 12;
  QList<int> widths;
  for (int i = 0; i < rows.fields.size(); ++i) widths << needed(i);
  const auto widest = [&](const auto &length) {
    return std::ranges::max(std::views::iota(0, int(widths.size())), {}, length);
  };
  const auto text = [&](int i) {
    return rows.column(rows.fields[i].name).kind == Kind::Text ? widths[i] : 0;
  };
  int spare = viewport()->width() - std::accumulate(widths.begin(), widths.end(), 0);
  if (spare < 0 && typing == Typing::No) {  // empty room goes first
    QFont bold = font();
    bold.setBold(true);
    QList<int> idle;
    for (int i = 0; i < widths.size(); ++i)
      idle << widths[i] -
                  qMax(horizontalHeader()->minimumSectionSize(), filledWidth(rows, i, QFontMetrics(bold)));
    for (int i; spare < 0 && idle[i = widest([&](int c) { return idle[c]; })] > 0; ++spare) {
      --widths[i];
      --idle[i];
    }
  }
  for (int i; spare < 0 && widths[i = widest(text)] > least; spare += letter) widths[i] -= letter;
  if (spare > 0) widths[widest([&](int i) { return widths[i]; })] += spare;
  for (int i = 0; i < widths.size(); ++i) setColumnWidth(i, widths[i]);
}

QSize Grid::sizeHint() const {
  int width = 2 * frameWidth() + verticalScrollBar()->sizeHint().width();
  for (int i = 0; i < rows.fields.size(); ++i) width += needed(i);
  const int height =
      qMax(QTableView::sizeHint().height(), (rowsWanted + 1) * verticalHeader()->defaultSectionSize());
  return {qMin(width, screen()->availableSize().width() * 2 / 3), height};
}

QSize Grid::windowSize(QSize least) const {
  const QSize around(60, 260), frame(8, 40);
  const QSize all(horizontalHeader()->length(), rows.size() * verticalHeader()->defaultSectionSize());
  return (all + around).expandedTo(least).boundedTo(screen()->availableSize() - frame);
}

void Grid::go(int row, const QString &column) {
  int c = 0;
  for (int i = 0; i < rows.fields.size(); ++i)
    if (rows.fields[i].name == column) c = i;
  const QModelIndex i = rows.index(row, c);
  setCurrentIndex(i);
  scrollTo(i);
  if (column.isEmpty()) return;
  setFocus();
  edit(i);
}

void Grid::focusInEvent(QFocusEvent *e) {
  QTableView::focusInEvent(e);
  if (row() < 0 && e->reason() == Qt::ShortcutFocusReason)
    setCurrentIndex(rows.index(0, 0));  // by F6, to work here
  if (row() >= 0 && !selectionModel()->hasSelection()) setCurrentIndex(currentIndex());
}

void Grid::settle() {
  QWidget *editor = state() == EditingState ? indexWidget(currentIndex()) : nullptr;
  if (!editor) return;
  commitData(editor);
  closeEditor(editor, QAbstractItemDelegate::NoHint);
}

void Grid::retry() {
  if (!refusedAt.isValid()) return;
  setFocus();
  setCurrentIndex(refusedAt);
  edit(refusedAt);
  auto *box = dynamic_cast<Line *>(indexWidget(refusedAt));
  if (!box) return;
  box->setText(refused);
  // Of a text that is too long only the end is marked: the next key must not take all of it.
  box->setSelection(refused.size() > box->room ? box->room : 0, refused.size());
}

void Grid::keyPressEvent(QKeyEvent *e) {
  if (e->key() == Qt::Key_Space && space()) return;
  const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
  if (!enter) return QTableView::keyPressEvent(e);
  if (typing == Typing::Yes) {
    const QModelIndex next = moveCursor(MoveNext, {});
    if (next.isValid())
      setCurrentIndex(next);
    else
      (void)focusNextChild();
  } else if (opened && row() >= 0) {
    opened(row());
  } else {
    e->ignore();  // nothing to open: Enter goes on
  }
}

// Going on leads from one cell that takes text to the next, and behind the last one out of the table. Home
// and End lead to the first and the last row.
QModelIndex Grid::moveCursor(CursorAction action, Qt::KeyboardModifiers with) {
  if (action == MoveHome || action == MoveEnd)
    return rows.index(action == MoveHome ? 0 : rows.size() - 1, qMax(0, currentIndex().column()));
  if (action != MoveNext && action != MovePrevious) return QTableView::moveCursor(action, with);
  const int columns = rows.columnCount(), step = action == MoveNext ? 1 : -1;
  for (int i = row() * columns + currentIndex().column() + step; i >= 0 && i < rows.size() * columns;
       i += step)
    if (const QModelIndex cell = rows.index(i / columns, i % columns); takesText(cell)) return cell;
  return {};
}

void Grid::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) {
  const bool last = hint == QAbstractItemDelegate::EditNextItem && !moveCursor(MoveNext, {}).isValid();
  QTableView::closeEditor(editor, hint);
  if (last) focusNextChild();
}
