// Walks the house by itself: on every screen it turns to every tab, opens the first row of every list and
// presses every button, and does the same on each screen that opens, once. What goes wrong fails the test,
// with the way there.
//
// Column names are strings: only opening a screen shows that it works. It takes a picker's first row, says
// yes to every question but those that delete, and types nothing. From the sign-in it walks the firm of
// twelve months that ./run opens; then it goes on from every picture and from the screens that no button
// leads to (unlinked.cpp), which find the firm of three months. A screen, known by its door and its title,
// is walked once.
//
// It fails on whatever is thrown and is no refusal, on a window that doesn't fit 1366×768, on a SCREEN that
// it never reached, and on a list that it only ever saw empty. What lies behind a typed number, or needs
// other data than a first row has, gets a picture; lists that are empty by nature stand in empty_lists.cpp,
// each with its reason. ./test -R Walk runs it in parts, side by side; OPERATOR_LOG=1 tells every move.
#pragma once
#include <QHash>
#include <QSet>
#include <QWidget>
#include <functional>

class Walker : public QObject {
public:
  Walker();
  ~Walker() override;

  // The screens on which nothing is left to try; and, after
  // one of these words, each list of a screen or a paper.
  QSet<QString> walked;
  static inline const QString withRows = "with rows: ", withoutRows = "without rows: ";

  // Is asked before each move on a screen, by its door; the move is left out on a no.
  std::function<bool(const QString &door, int move)> takes = [](const QString &, int) { return true; };

  // For whoever times the walk: a person has done something;
  // the program has answered, with this window if one opened.
  std::function<void()> asked = [] {};
  std::function<void(const QString &way, QWidget *opened)> answered = [](const QString &, QWidget *) {};

  // Walks whatever is open once `open` has called `begin`. Gives whether it is worth doing again: a save has
  // closed a screen on which there is more to try.
  bool from(const QString &start, const std::function<void(const std::function<void()> &begin)> &open);

protected:
  bool eventFilter(QObject *, QEvent *) override;

private:
  struct Stop {  // an open window on the way
    QWidget *window;
    QString title, move = {};
    QHash<QString, int> met = {};  // what the move has opened, and how often
    bool unfinished = false;       // one of those closed too early
    bool failed = false;
  };
  QList<Stop> way;
  QHash<QString, QSet<QString>> tried;  // the moves of each screen
  QSet<QString> open, told;
  int moves = 0;
  bool watching = false;

  void watch();
  void meet(QWidget *);
  void answer(class QMessageBox *, int before);
  bool explore(QWidget *, const QString &door, const QString &screen);
  void noteLists(QWidget *, const QString &door);
  void noteList(QString where, qsizetype rows);
  void lookAt(QWidget *);
  void attempt(const QString &move, const std::function<void()> &);
  void fail(const QString &why);
  QString wayHere() const;
};
