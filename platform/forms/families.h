// Screens that are only declared: pickers, lists, code tables. Each member says what differs.
// Members stand in the order of the struct; those with a value may be left out.
#pragma once
#include <optional>

#include "screen.h"

// A box that narrows a list to the rows with this value in a column; "全表示" shows them all again.
struct Search {
  QString caption, column;
  QString missing;  // the message for an empty box
  // The value and its text, chosen in a picker instead of typed; nothing when the picker was closed without a choice.
  std::function<std::optional<std::pair<Value, QString>>(Screen &)> pick = {};
  QStringList together = {};  // no box but a button: the rows that the searches of these columns all find
  bool leads = false;         // "全表示" puts the rows in this column's order
};

// Rows on a screen of their own: what pickers and lists are made of, and screens that are a list and more.
class Listing : public Screen {
public:
  Listing(QWidget *owner, const QString &title, const QList<Field> &columns);
  RowSet rows;
  Grid *grid = nullptr;

  void load(const QString &sql, const Parameters &with);
  void reload();  // the same rows afresh, in the same order, the cursor on the same place
  Row current();  // refuses when no row is chosen
  using Keep = std::function<bool(const Row &)>;
  void search(Keep);  // in place of the search before
  void narrow(Keep);  // within what the search found
  QWidget *searches(const QList<Search> &);
  void fit();  // the window to its columns and rows

private:
  QString sql;
  Parameters with;
  Keep searched, narrowed;
  QHash<QString, std::function<Keep()>> wantedIn;  // by the boxes of the searches
  QWidget *searchBox(const Search &);
  void searchTogether(const QStringList &columns);
  void filter();
};

struct Action {  // a button below the rows
  QString caption;
  std::function<void(Listing &)> run;
};

// A list to choose one row from: type to narrow it, arrows, Enter; Esc chooses nothing.
struct Picker {
  QString title;
  QString rows;          // the query
  Parameters with = {};  // values of :NAME in it
  QList<Field> columns;
  std::function<void(const Row &)> chosen;  // may refuse; the picker then stays open
  QString heading = {};
  QList<Search> searches = {};
  Listing::Keep only = {};  // what the query can't tell
  QList<Action> buttons = {};
};
bool pick(QWidget *owner, const Picker &);

// Rows to look at, with their totals.
struct List {
  QString title;
  QString period = {};  // stands below the title, on paper too
  QString rows;
  Parameters with = {};
  QList<Field> columns;
  std::function<void(Listing &, const Row &)> open =
      {};  // by double-click or Enter; the rows are read again afterwards
  QList<Action> buttons = {};
  QList<Search> searches = {};
  bool printed = false;     // has a print button
  Listing::Keep only = {};  // what the query can't tell
  QString closeCaption = "閉じる";
};
bool list(QWidget *owner, const List &);

// A small table typed into; "閉じる" writes every change at once, the window's own close button none. New rows that
// nobody typed into are not written.
struct TableEditor {
  QString title;
  QString table;
  QString order = {};  // by these columns
  QList<Field> columns;
  QString note = {};
  QString addCaption = {};                            // no such button without one
  std::function<void(RowSet &, int row)> added = {};  // fills a new row; may refuse
  QString numbered = {}, highest = {};                // new rows count on in this column, above what this query gives
  QString unique = {}, duplicate = {};                // this column's values occur once, else this message
  QString deleteQuestion = {};                        // no delete button without one
  QStringList required = {};                          // columns that can't stay empty
  QList<std::pair<QString, std::function<void(Screen &, RowSet &, int row)>>> buttons = {};  // -1 without a row
  std::function<void(Transaction &)> written = {};  // looks at the table before the commit; may refuse
};
bool edit(QWidget *owner, const TableEditor &);
