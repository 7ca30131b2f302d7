#include "grid.h"

#include <QComboBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScreen>
#include <QScrollBar>
#include <QStyledItemDelegate>

namespace {
class Cell : public QStyledItemDelegate {
public:
  Cell(RowSet &rows, QObject *parent) : QStyledItemDelegate(parent), rows(rows) {}

  QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &i) const override {
    const Field &f = rows.fields[i.column()];
    if (!f.choices.isEmpty()) {
      auto *box = new QComboBox(parent);
      for (const auto &choice : f.choices) box->addItem(choice.second);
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
      box->setCurrentText(i.data(Qt::EditRole).toString());
    else
      QStyledItemDelegate::setEditorData(editor, i);
  }

  void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &i) const override {
    if (auto *box = qobject_cast<QComboBox *>(editor))
      model->setData(i, box->currentText());
    else
      QStyledItemDelegate::setModelData(editor, model, i);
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
};
}  // namespace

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

void Grid::keyPressEvent(QKeyEvent *e) {
  if (spaced && e->key() == Qt::Key_Space && row() >= 0) return spaced(row());
  const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
  if (!enter) return QTableView::keyPressEvent(e);
  if (typing == Typing::Yes) {
    QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier);
    QTableView::keyPressEvent(&tab);
  } else if (opened && row() >= 0) {
    opened(row());
  } else {
    e->ignore();  // nothing to open: Enter goes on
  }
}
