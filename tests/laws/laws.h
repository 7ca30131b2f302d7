// Machines that need no reckoning: they play pairs of ordinary facts, and hold the outcomes against each
// other.
//
//   order       the same facts in another order,
//   correction  what was wrong and is put right,
//   undo        what is done and taken back,
//   late        what is typed the next day, after the 1st, or once its month is corrected,
//   pieces      one change in two saves,
//   doors       the screen that it is typed at, unless he is told there which one takes the rest,
//   strangers   and what happens to somebody else make no difference.
//
// All live alike in one firm, each in a course of his own, so that a law is a pair of courses.
//
// Each run takes a share. Whoever changes a rule takes all of its area, or those that tell of something:
//   LAWS=all build/tests --gtest_filter='*Laws*'
//   LAWS='pays himself' build/tests --gtest_filter='CardLaws.*'
//
// Whoever adds a way to type something adds a fact to the machine of its area: its name, and what is typed.
// Where another screen takes that fact already, the new one is a door more in the fact's list.
//
// A machine lists what is meant to differ, and what is still to be mended, each with the courses that it
// concerns. Once none of them differs any more, the test says so: take the line out.
#pragma once
#include <gtest/gtest.h>

#include <QDate>
#include <functional>
#include <map>

#include "platform/database/database.h"

namespace laws {

struct Deed {
  QDate day;
  QString name;  // empty: it goes without saying
  std::function<void(qint64 who)> happen;
};
struct NotYet {};  // thrown by a deed that waits: it is tried again the next day

using Course = QList<Deed>;  // in the order in which they are typed
QString told(const Course &);

// All that costs money or sends somebody somewhere: by the row that says it, column for column
using Outcome = std::map<QString, QStringList>;
using Outcomes = std::map<qint64, Outcome>;
// After HON_CODE comes what tells his rows apart.
void read(Outcomes &, const QString &what, const QString &sql, const Parameters & = {});

void note(Outcome &, QString row, const QStringList &values = {});  // also where there is another like it

void hear(const QString &told);  // by the program, to whoever is typing

struct Law {
  QString name;
  Course should, is;
  std::function<Outcome(Outcome)> seen = {};  // what has to be the same, if it isn't all
};

// One fact, typed at each of its doors. The first is the one by which the others are measured.
QList<Law> atEachDoor(const QList<Course> &, const std::function<Outcome(Outcome)> &seen = {});

struct Exception {  // excuses one difference, not all of a course
  QString why;
  QString courses;     // a regular expression for what is told of them
  QString difference;  // and one for the row that differs, or for how they are refused
};

constexpr qint64 firstOne = 500001;

struct Firm {
  virtual ~Firm() = default;
  virtual void found() {}                             // on a new copy of the sample firm
  virtual void settle(const QList<qint64> &all) = 0;  // they live alike
  virtual void runOn(QDate today) = 0;                // what the calendar asks for
  virtual Outcomes outcomes() = 0;
  QDate first, last;
  QList<qint64> strangers = {};  // to whom nothing happens
  std::map<qint64, QStringList> refused = {};

  // Gives what each course came to.
  std::map<QString, Outcome> judge(
      const QString &what, const QList<Law> &, const QList<Exception> & = {}, int share = 40);

private:
  std::map<QString, Outcome> play(const QList<Law> &);
  std::map<QString, QStringList> refusals = {}, heard = {};  // by course
};

}  // namespace laws
