// Lists: rows to look at, search, total and print. Each is only declared; members stand in the order of the
// struct, and those with a value may be left out.
//
// - One declaration serves three ways: list(owner, …) opens it, countOf(…) is the counter on a menu,
//   embed(*this, …) puts it on a tab. So a counter cannot disagree with its list.
// - Totals, rates, sums per kind and tones follow the search, and are the same on paper. A total rate is
//   total over total.
// - Rows that no query gives come from .made (rowsOf); columns beside the query's from .prepare (keep,
//   compute).
// - The usual searches are in app/user_searches.h (typed) and app/masters/chosen.h (picked).
// - After a row was opened the rows are read again. A list that .keeps its marks is not, nor is one with an
//   editable column, a .table or a .write. These two are written in one transaction by the closing button,
//   for every edited row, also those that a search hides.
// - Space presses a cell's button; F2, or just typing, enters an editable cell.
#pragma once
#include <deque>
#include <optional>

#include "screen.h"

class Listing;
using Sought = std::optional<std::pair<Value, QString>>;

// A box that narrows a list to the rows with this value in a column; "全表示" shows them all again.
struct Search {
  QString caption, column;
  QString missing;  // the message for an empty box
  // The value and its text, chosen in a picker instead of
  // typed; nothing when the picker was closed without a choice.
  std::function<Sought(Screen &)> pick = {};
  std::function<Value(const Value &)> meant = {};  // the value that a typed one stands for
  QStringList together = {};  // no box but a button: the rows that the searches of these columns all find
  bool leads = false;         // "全表示" puts the rows in this column's order
  bool period = false;
  Keep keep = {};
  QDate first = {}, last = {};  // what the boxes of a period hold at first
};
// The picker leaves its choice in these two variables.
Search searchByPicker(const QString &caption, const QString &column, const QString &missing,
    bool (*picker)(QWidget *), qint64 &code, QString &name);
// Two days, both included; one of them may stay empty.
Search searchByPeriod(
    const QString &caption, const QString &column, const QString &missing = "期間を入力してください");
Search searchButton(const QString &caption, Keep);  // no box: searchButton("デモ", having("MITUMORI_F", …))

struct Action {  // a button below the rows
  QString caption;
  std::function<void(Listing &)> run;
};

Action removal(
    const QString &caption, const QString &question);  // of the current row, from a list with a `table`

struct CellButton {  // in every cell of a column; its row has the cursor
  QString column;
  std::function<void(Listing &, const Row &)> run;
};

struct List {
  QString title;
  QString period = {};  // stands below the title, on paper too
  QString rows = {};    // the query
  Parameters with = {};
  QStringList sortedBy = {};                   // in place of "order by": for many wide rows
  std::function<Rows()> made = {};             // in place of a query; see rowsOf()
  std::function<void(RowSet &)> prepare = {};  // before loading: kept and computed columns, checks, rules
  QList<Field> columns;                        // see editable(), rateOf(), oneOf()
  QList<Sum> sums = {};                        // see sumsPerKind()
  std::function<Tone(const Row &)> tone = {};
  std::function<void(Listing &, const Row &)> open = {};  // by double-click or Enter
  QList<CellButton> cellButtons = {};
  QList<Action> buttons = {};
  QList<Search> searches = {};
  bool printed = false;                            // has a print button
  Keep only = {};                                  // what the query can't tell
  QString note = {};                               // how to use it; not on paper
  QString nothing = {};                            // without rows, list() refuses with this message
  std::function<QWidget *(Listing &)> above = {};  // stands between the heading and the rows

  // The rows are read again after `open` and after a cell's button, unless the list keeps its edits and
  // marks. One with an editable column, a `table` or a `write` always does. Its closing button writes them in
  // one transaction, those that a search hides too; the window's own close button writes nothing.
  bool keeps = false;
  QString table = {};  // its changed columns are written; the query must give its key
  std::function<void(Transaction &, const Edited &)> write = {};  // for each edited row, after the table

  QString allCaption = "全表示";
  QString closeCaption = "閉じる";
};

QList<Field> without(QList<Field>, const QStringList &names);  // for a paper with fewer columns

bool list(QWidget *owner, const List &);  // true when it was written, or an action accepted it
// The rows that the list would show. The query's columns need names, and no two the same.
qint64 countOf(const List &);
// The list as a part of a larger screen, for a tab or a panel. It has no closing button: the host's save
// calls writeEdits(). An action that closes the list closes the host.
Listing *embed(Screen &host, const List &);

// Rows on a screen of their own: what pickers and lists are made of, and screens that are a list and more.
class Listing : public Screen {
public:
  Listing(QWidget *owner, const QString &title, const QList<Field> &columns);
  Listing(QWidget *owner, const List &);  // loaded, not yet arranged
  RowSet rows;
  Grid *grid = nullptr;

  void load(const QString &sql, const Parameters &with);
  void reload();  // the rows afresh, in the same order, the cursor on the same place; edits and marks are
                  // gone
  Row current();  // refuses when no row is chosen
  void set(const QString &column, const Value &);  // in the current row

  void search(Keep);  // in place of the search before
  void narrow(Keep);  // within what the search found
  QWidget *searches(const QList<Search> &);
  QList<std::function<void()>> clearing;  // what "全表示" empties

  void print();                    // as it stands on screen
  bool store();                    // writes the edits and stays open; false when that failed and was told
  void writeEdits(Transaction &);  // the same, as a part of a larger save

  QWidget *body(QPushButton *closing = nullptr);  // all that was declared
  void fit();                                     // the window to its columns and rows

protected:
  bool holdsWork() const override;

private:
  List declared;
  Keep searched, narrowed;
  std::deque<Record> asked;                        // what stands in the boxes of the searches
  QHash<QString, std::function<Keep()>> wantedIn;  // by their columns
  void read();
  void act(const std::function<void(Listing &, const Row &)> &, int row);
  Record &ask(const QList<Column> &);
  QWidget *searchBox(const Search &);
  QWidget *pickedBox(const Search &);
  QWidget *periodBoxes(const Search &);
  QWidget *searchWidget(const Search &);
  void searchTogether(const QStringList &columns);
  void showAll(const QList<Search> &);
  void filter();
};
