// Screens that are only declared: pickers, code tables, and the lists of listing.h. Each member says what
// differs. Members stand in the order of the struct; those with a value may be left out.
#pragma once
#include "listing.h"

// A list to choose one row from: type to narrow it, arrows, Enter; Esc chooses nothing.
struct Picker {
  QString title;
  QString rows;          // the query
  Parameters with = {};  // values of :NAME in it
  QList<Field> columns;
  std::function<void(const Row &)> chosen;  // may refuse; the picker then stays open
  QString heading = {};
  QList<Search> searches = {};
  Keep only = {};  // what the query can't tell
  QList<Action> buttons = {};
};
bool pick(QWidget *owner, const Picker &);

// A small table typed into; "閉じる" writes every change at once, the window's own close button none. New
// rows that nobody typed into are not written.
struct TableEditor {
  QString title;
  QString table;
  QString order = {};  // by these columns
  QList<Field> columns;
  QString note = {};
  QString addCaption = {};                            // no such button without one
  std::function<void(RowSet &, int row)> added = {};  // fills a new row; may refuse
  QString numbered = {}, highest = {};  // new rows count on in this column, above what this query gives
  QString unique = {}, duplicate = {};  // this column's values occur once, else this message
  bool lasting = false;                 // and once stored they stay: other tables name them
  QString deleteQuestion = {};          // no delete button without one
  QStringList required = {};            // columns that can't stay empty
  QList<std::pair<QString, std::function<void(Screen &, RowSet &, int row)>>> buttons =
      {};                                                         // -1 without a row
  std::function<void(Transaction &, const RowSet &)> typed = {};  // asks about what was typed
  std::function<void(Transaction &)> written = {};  // looks at the table before the commit; may refuse
};
bool edit(QWidget *owner, const TableEditor &);
