// Walks the house by itself: on every screen it turns to every tab, opens the first row of every list and
// presses every button, and does the same on each screen that opens, once. What goes wrong fails the test,
// with the way there.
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
  void answer(class QMessageBox *, bool again);
  bool explore(QWidget *, const QString &door, const QString &screen);
  void noteLists(QWidget *, const QString &door);
  void noteList(QString where, qsizetype rows);
  void lookAt(QWidget *);
  void attempt(const QString &move, const std::function<void()> &);
  void fail(const QString &why);
  QString wayHere() const;
};
