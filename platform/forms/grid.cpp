#include "grid.h"

#include <QComboBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScreen>
#include <QScrollBar>
#include <QStyledItemDelegate>

class Cell : public QStyledItemDelegate {
public:
  Cell(RowSet &rows, Grid *grid) : QStyledItemDelegate(grid), rows(rows), grid(grid) {}

  QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &i) const override {
    const Field &f = rows.fields[i.column()];
    if (!f.choices.isEmpty()) {
      auto *box = new QComboBox(parent);
      for (const auto &choice : f.choices) box->addItem(choice.second);
      QTimer::singleShot(0, box, &QComboBox::showPopup);
      connect(box, &QComboBox::activated, this, [box, cell = const_cast<Cell *>(this)] {
        emit cell->commitData(box);
        emit cell->closeEditor(box, EditNextItem);
      });
      return box;
    }
    auto *box = new QLineEdit(parent);
    box->setFrame(false);
    const Column &column = rows.column(f.name);
    if (column.kind == Kind::Day) box->setInputMask("0000/00/00");
    if (column.kind == Kind::Time) box->setInputMask("00:00");
    if (column.length) box->setMaxLength(column.length);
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
    const QString typed = box ? box->currentText() : qobject_cast<QLineEdit *>(editor)->text();
    if (model->setData(i, typed)) return;
    grid->refusedAt = i;
    grid->refused = typed;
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
};

Grid::Grid(RowSet &rows, Typing typing, QWidget *parent) : QTableView(parent), rows(rows), typing(typing) {
  setModel(&rows);
  setItemDelegate(new Cell(rows, this));
  setSelectionMode(SingleSelection);
  setSelectionBehavior(typing == Typing::Yes ? SelectItems : SelectRows);
  setEditTriggers(typing == Typing::Yes ? DoubleClicked | EditKeyPressed | AnyKeyPressed : NoEditTriggers);
  setTabKeyNavigation(typing == Typing::Yes);
  setAlternatingRowColors(true);
  setShowGrid(false);
  setWordWrap(false);
  verticalHeader()->hide();
  verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
  verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);
  setMinimumHeight(6 * verticalHeader()->defaultSectionSize());
  horizontalHeader()->setHighlightSections(false);
  horizontalHeader()->setSortIndicator(-1, Qt::AscendingOrder);  // else switching sorting on sorts by the first column
  setSortingEnabled(true);
  for (int i = 0; i < rows.fields.size(); ++i) setColumnWidth(i, needed(i));
  connect(this, &QTableView::doubleClicked, this, [this](const QModelIndex &i) {
    if (opened) opened(i.row());
  });
}

int Grid::needed(int column) const { return rows.fields[column].width * fontMetrics().horizontalAdvance('0') + 12; }

void Grid::resizeEvent(QResizeEvent *e) {
  QTableView::resizeEvent(e);
  int widest = 0;
  for (int i = 0; i < rows.fields.size(); ++i)
    if (needed(i) > needed(widest)) widest = i;
  const int spare = viewport()->width() - horizontalHeader()->length();
  setColumnWidth(widest, qMax(needed(widest), columnWidth(widest) + spare));
}

QSize Grid::sizeHint() const {
  int width = 2 * frameWidth() + verticalScrollBar()->sizeHint().width();
  for (int i = 0; i < rows.fields.size(); ++i) width += needed(i);
  return {qMin(width, screen()->availableSize().width() * 2 / 3), QTableView::sizeHint().height()};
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
  if (auto *box = qobject_cast<QLineEdit *>(indexWidget(refusedAt))) {
    box->setText(refused);
    box->selectAll();
  }
}

void Grid::keyPressEvent(QKeyEvent *e) {
  if (spaced && e->key() == Qt::Key_Space && row() >= 0) return spaced(row());
  const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
  if (!enter) return QTableView::keyPressEvent(e);
  if (typing == Typing::Yes) {
    const QModelIndex next = moveCursor(MoveNext, {});
    next.isValid() ? setCurrentIndex(next) : (void)focusNextChild();
  } else if (opened && row() >= 0) {
    opened(row());
  } else {
    e->ignore();  // nothing to open: Enter goes on
  }
}

// Going on leads from one cell that takes text to the next, and behind the last one out of the table.
QModelIndex Grid::moveCursor(CursorAction action, Qt::KeyboardModifiers with) {
  if (typing == Typing::No || (action != MoveNext && action != MovePrevious))
    return QTableView::moveCursor(action, with);
  const int columns = rows.columnCount(), step = action == MoveNext ? 1 : -1;
  for (int i = row() * columns + currentIndex().column() + step; i >= 0 && i < rows.size() * columns; i += step)
    if (const QModelIndex cell = rows.index(i / columns, i % columns); cell.flags() & Qt::ItemIsEditable) return cell;
  return {};
}

void Grid::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) {
  const bool last = hint == QAbstractItemDelegate::EditNextItem && !moveCursor(MoveNext, {}).isValid();
  QTableView::closeEditor(editor, hint);
  if (last) focusNextChild();
}
