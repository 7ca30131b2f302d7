// A row set as a table: read, chosen from, or typed into.
#pragma once
#include <QTableView>

#include "../database/row_set.h"

enum class Typing { No, Yes };  // with No, only the fields declared editable() take text

class Grid : public QTableView {
public:
  Grid(RowSet &rows, Typing, QWidget *parent);

  std::function<void(int row)> opened;  // by a double-click or Enter on a row that isn't typed into
  std::function<void(int row)> spaced;  // by the space bar
  // A small button in each cell of the column. Space presses the one under the cursor, else the row's first.
  void addButton(const QString &column, std::function<void(int row)> pressed);
  bool hasButton(int column) const { return buttons.contains(rows.fields[column].name); }
  int rowsWanted = 0;  // where it has no window of its own to fit

  int row() const { return currentIndex().row(); }  // -1 without one
  void go(int row, const QString &column = {});     // and starts typing there, when a column is named
  void settle();                                    // hands the text that is being typed to its column
  void retry();                                     // types on in the cell whose text was refused
  QSize windowSize(QSize least) const;              // for all its columns and rows, as far as the screen goes
  void fitColumns();                                // to the window: the widest takes the room that is left
  using QTableView::edit;
  QSize sizeHint() const override;  // all columns, where the screen has room for them

protected:
  void focusInEvent(QFocusEvent *) override;  // shows the row that the keys act on
  void keyPressEvent(QKeyEvent *) override;
  void mouseReleaseEvent(QMouseEvent *) override;
  void mouseDoubleClickEvent(QMouseEvent *) override;
  bool edit(const QModelIndex &, EditTrigger, QEvent *) override;
  void resizeEvent(QResizeEvent *) override;

  QModelIndex moveCursor(CursorAction, Qt::KeyboardModifiers) override;
  void closeEditor(QWidget *, QAbstractItemDelegate::EndEditHint) override;

private:
  friend class Cell;
  int needed(int column) const;  // its width, as its field says
  bool takesText(const QModelIndex &) const;
  QRect buttonIn(const QModelIndex &) const;  // empty where the cell has none
  bool onButton(const QMouseEvent *) const;
  bool press(const QModelIndex &);  // false where the cell has no button
  bool space();                     // false where it means nothing
  QHash<QString, std::function<void(int)>> buttons;
  QPersistentModelIndex refusedAt;
  QString refused;
  RowSet &rows;
  const Typing typing;
};
