// A row set as a table: read, chosen from, or typed into.
#pragma once
#include <QTableView>

#include "../database/row_set.h"

enum class Typing { No, Yes };

class Grid : public QTableView {
public:
  Grid(RowSet &rows, Typing, QWidget *parent);

  std::function<void(int row)> opened;  // by a double-click or Enter on a row that isn't typed into
  std::function<void(int row)> spaced;  // by the space bar

  int row() const { return currentIndex().row(); }  // -1 without one
  void go(int row, const QString &column = {});     // and starts typing there, when a column is named
  void settle();                                    // hands the text that is being typed to its column
  void retry();                                     // types on in the cell whose text was refused
  QSize sizeHint() const override;                  // all columns, where the screen has room for them

protected:
  void focusInEvent(QFocusEvent *) override;  // shows the row that the keys act on
  void keyPressEvent(QKeyEvent *) override;
  void resizeEvent(QResizeEvent *) override;  // the widest column takes the room that is left

  QModelIndex moveCursor(CursorAction, Qt::KeyboardModifiers) override;
  void closeEditor(QWidget *, QAbstractItemDelegate::EndEditHint) override;

private:
  friend class Cell;
  int needed(int column) const;  // its width, as its field says
  QPersistentModelIndex refusedAt;
  QString refused;
  RowSet &rows;
  const Typing typing;
};
