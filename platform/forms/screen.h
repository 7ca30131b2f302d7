// What every screen does: boxes follow a record, Enter goes on like Tab, a save is one transaction.
//
// Screen::save is one transaction. On a failure it is rolled back, told, and everything typed is still
// there. Results are set and the screen closes after the commit. Never open a screen inside a save: what it
// has to know it asks by its transaction (Question, platform/database/database.h).
//
// Everything a person starts runs through Screen::guarded (buttons do by themselves): typed text reaches its
// column first, and whatever is thrown becomes a message.
//
// The keys, on every screen:
// - Enter goes on to the next box, and presses the button that has the cursor. It passes by an aside(),
//   where only Tab stops, and never replaces what is there: a button that fills an address does so only from
//   its empty first box. No button is for the mouse alone, unless Enter in the box beside it does the same.
// - F6 and Shift+F6 turn to the next and previous area: a panel, or what stands between the panels, such as
//   a table or a row of buttons. There the cursor goes to the button that saves.
// - Ctrl+Tab turns to the next tab, wherever the cursor stands.
// - Esc and the window's own close button leave without saving. Where a screen holdsWork, they ask first:
//   something was entered or confirmed that it would store or print, or it is the second half of a save.
//   Searches don't count. In an open cell or list Esc takes back only that.
#pragma once
#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QHash>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QTabWidget>

#include "grid.h"
#include "show.h"
#include "theme.h"

struct Entry {  // a widget with its caption, in a panel or on a tab
  QString caption;
  QWidget *widget;
  int span = 1;  // in boxes of the panel
};

class Screen : public QDialog {
public:
  Screen(QWidget *owner, const QString &title);
  using QDialog::show;  // it would hide the doors
  template <class T>
  bool show(QWidget *owner) {
    return ::show<T>(owner);
  }

  void setVisible(bool) override;  // never larger than the screen

  void message(const QString &text);  // a notice. A refusal is thrown, and so is a failure: each has its sign
  bool confirm(const QString &caption, const QString &question);  // OK or cancel; cancel is the default
  bool asks(const QString &question, const QString &yes, const QString &no);      // both go on, Esc goes back
  std::optional<QList<int>> ticks(const QString &question, const QStringList &);  // which of them; Esc: none

  // Hands every typed text to its column, then acts. Whatever is thrown becomes a message, and the cursor
  // goes to the column that a refusal names.
  void guarded(const std::function<void()> &action);

  // One transaction, which runs again with each answer that it asks for. On a failure: rolled back, told,
  // false; everything typed stays. Never open a screen inside.
  bool write(const std::function<void(Transaction &)> &work);
  // The same, then the results are set and the screen closes.
  void save(
      const std::function<void(Transaction &)> &work, const std::function<void()> &afterCommit = [] {});

  // Boxes. Width in half-width characters; 0 takes what the column needs.
  bool onlyShows = false;  // those made from now on are for reading
  QStringList onlyShown;   // so are those of these columns
  QLineEdit *box(Record &, const QString &column, int width = 0, Look = Look::Plain);
  QLineEdit *fixed(  // for reading only; choices give the texts of codes
      Record &, const QString &column, int width = 0, Look = Look::Plain, const Choices & = {});
  QLineEdit *postal(Record &, const QString &column);  // 000-0000
  QLineEdit *picked(
      Record &, const QString &column, std::function<void()> pick, int width = 0);  // only by a picker
  QComboBox *choice(Record &, const QString &column, const Choices &, int width = 0);
  QWidget *month(Record &, const QString &yearColumn, const QString &monthColumn);  // two lists
  QCheckBox *tick(Record &, const QString &column, const QString &caption, Value on = 1, Value off = 0);
  QPlainTextEdit *memo(Record &, const QString &column, int lines = 3);
  Grid *table(RowSet &, Typing = Typing::No);
  QLabel *totals(RowSet &);                          // the number of rows, their sums and rates
  void onEnter(QLineEdit *, std::function<void()>);  // Enter acts, in place of going on
  // "登録", "確定", "保存", "終了" and "閉じる" look as saving() makes them, "…削除" as deleting() does.
  QPushButton *button(const QString &caption, std::function<void()> action);
  QPushButton *aside(
      const QString &caption, std::function<void()> action);  // Enter passes it by, Tab stops there
  QWidget *searching(
      QLineEdit *, std::function<void()> find);  // "検索" beside a box; Enter in it does the same
  QPushButton *closeButton(const QString &caption = "閉じる");
  QLabel *note(const QString &text);
  QLineEdit *withPicker(
      QLineEdit *, std::function<void()> pick);  // typed, or picked by its arrow or the arrow down
  void follow(
      RowSet &, QWidget *, const std::function<void()> &show);  // now, and at every change of the rows

  // Arranging. A null pointer in a row or a column is a space that grows.
  QWidget *row(const QList<QWidget *> &);
  QWidget *column(const QList<QWidget *> &);
  QWidget *captioned(const QString &caption, QWidget *);  // in a row
  QWidget *panel(const QString &title, const QList<Entry> &, int boxesInARow = 2);
  QTabWidget *tabs(const QList<Entry> &);
  void arrange(QWidget *all);

  void adopt(
      Screen &part);  // it is no window then, and what is typed there is settled with what is typed here

  void focus(const QString &column);  // puts the cursor into the column's box, on its tab

  // Esc throws no work away: whatever was changed on a screen
  // that has stored rows, a memo or a button that saves.
  bool takesWork = false;  // it has none of these
  void noteWork();         // that no row set shows
  void onlySearches(const RowSet &r) { searchBoxes << &r; }
  QString leaving = "入力した内容を破棄して、閉じますか。";  // asked while there is work

protected:
  virtual bool holdsWork() const;
  bool event(QEvent *) override;
  void keyPressEvent(QKeyEvent *) override;

private:
  QList<std::function<void()>> settle;  // hands typed text to its column
  QHash<QString, QWidget *> places;     // of the columns
  QHash<QWidget *, std::function<void()>> entered;
  QList<QWidget *> panels;  // in the order that F6 takes
  void goOn(int panels);
  QList<QWidget *> passedBy;  // by Enter
  void nextBox();
  void refuse(const Refused &);
  QList<int> answerTo(const Question &);
  bool changed = false;  // since it opened
  QSet<RowSet *> rowSets;
  QList<const RowSet *> searchBoxes;
  void noteChanges(RowSet &, QWidget *box);
  bool refusing = false;  // a table's cell refused its text: the person is told before anything else happens
  void place(Record &, const QString &column, QWidget *);
  bool isShown(const QString &column) const { return onlyShows || onlyShown.contains(column); }
  QLineEdit *line(
      Record &, const QString &column, int width, Look, const Choices & = {}, QLineEdit *b = nullptr);
  int unit() const;
};
