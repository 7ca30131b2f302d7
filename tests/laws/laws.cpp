#include "laws.h"

#include <QRegularExpression>
#include <QScopedValueRollback>
#include <iostream>

#include "platform/clock.h"
#include "tests/operator/stored.h"
#include "tests/operator/workplace.h"

namespace laws {

static QString told(const Deed &d) {
  return QString("%1/%2 %3").arg(d.day.month()).arg(d.day.day()).arg(d.name);
}
QString told(const Course &c) {
  QStringList all;
  for (const Deed &d : c)
    if (!d.name.isEmpty()) all << told(d);
  return all.isEmpty() ? "nothing" : all.join(", ");
}
static QString told(const Law &l) { return l.name + ": " + told(l.is) + "\n    not as: " + told(l.should); }

void read(Outcomes &all, const QString &what, const QString &sql, const Parameters &with) {
  for (const Row &r : connection->rows(sql, with)) {
    QStringList values;
    for (int i = 2; i < r.values.size(); ++i)
      values << r.columns->value(i).name + ' ' + (isEmpty(r.values[i]) ? "-" : display(r.values[i]));
    all[r.integer(r.columns->value(0).name)][what + ' ' + display(r.values[1])] = values;
  }
}

void note(Outcome &o, QString row, const QStringList &values) {
  while (o.contains(row)) row += "'";
  o[row] = values;
}

static QStringList differences(const Outcome &should, const Outcome &is) {
  QStringList all;
  for (const auto &[row, values] : should) {
    const auto found = is.find(row);
    if (found == is.end()) {
      all << row + " is missing: " + values.join(", ");
      continue;
    }
    QStringList differ;
    for (int i = 0; i < values.size(); ++i)
      if (found->second[i] != values[i]) differ << values[i] + " is " + found->second[i].section(' ', 1);
    if (!differ.isEmpty()) all << row + ": " + differ.join(", ");
  }
  for (const auto &[row, values] : is)
    if (!should.contains(row)) all << row + " is too much: " + values.join(", ");
  return all;
}

// Where records differ, so do their lines, claims and bills.
static QStringList causesOf(const QStringList &differences) {
  const QStringList ofRecords = differences.filter(QRegularExpression("^record"));
  return ofRecords.isEmpty() ? differences : ofRecords;
}

// Their rows and columns, without months and values: breaches that are alike have one cause.
static QString kindOf(const QStringList &differences) {
  QStringList kinds;
  for (const QString &row : differences) {
    kinds << row.section(' ', 0, 0);
    for (const QString &column : row.section(": ", 1).split(", ", Qt::SkipEmptyParts))
      kinds << column.section(' ', 0, 0);
  }
  kinds.removeDuplicates();
  return kinds.join(' ');
}

QList<Law> atEachDoor(const QList<Course> &doors, const std::function<Outcome(Outcome)> &seen) {
  QList<Law> all;
  for (const Course &other : doors.mid(1)) all << Law{"doors", doors[0], other, seen};
  return all;
}

static QStringList overheard;  // by whoever types
void hear(const QString &told) {
  if (!told.trimmed().isEmpty()) overheard << told.simplified();
}

static QStringList textsOf(const QStringList &refusals) {
  QStringList all;
  for (const QString &each : refusals) all << each.section(": ", -1);
  return all;
}

// What tells him by which screen to type the rest, as nobody is told at the first door:
// 「前月提供内容変更」で入力してください。
static QString sentOnBy(const QStringList &told, const QStringList &atFirstDoor) {
  static const QRegularExpression door("(「[^」]+」|伝票|予定表)で"), number("\\d[\\d,/]*");
  for (const QString &each : told)
    if (each.contains(door) && !atFirstDoor.contains(each)) return QString(each).replace(number, "…");
  return {};
}

static bool concerns(const Exception &e, const Law &l) {
  return told(l).contains(QRegularExpression(e.courses));
}

static QList<Law> shareOf(const QList<Law> &all, const QList<Exception> &exceptions, int share) {
  const QString asked = qEnvironmentVariable("LAWS");
  if (asked == "all") return all;
  QList<Law> some;
  const qsizetype every = qMax(1, all.size() / share);
  for (qsizetype i = 0; i < all.size(); ++i)
    if (asked.isEmpty() ? i % every == every / 2 : told(all[i]).contains(QRegularExpression(asked)))
      some << all[i];
  if (asked.isEmpty())
    for (const Exception &e : exceptions)  // is it still so?
      if (const auto one = std::ranges::find_if(all, [&](const Law &l) { return concerns(e, l); });
          one != all.end())
        some << *one;
  return some;
}

std::map<QString, Outcome> Firm::play(const QList<Law> &laws) {
  std::map<QString, qint64> who;
  std::map<QDate, QList<std::pair<qint64, Deed>>> deeds;
  QList<qint64> users;
  for (const Law &l : laws)
    for (const Course &c : {l.should, l.is})
      if (const auto [known, isNew] = who.try_emplace(told(c), firstOne + users.size()); isNew) {
        users << known->second;
        for (const Deed &d : c) deeds[d.day] << std::pair(known->second, d);
      }
  beginAnew();
  found();
  refused.clear();
  std::map<qint64, QStringList> heardBy;
  const QScopedValueRollback listening(listener, std::function<void(const QString &)>(hear));
  settle(users);
  for (QDate day = first; day <= last; day = day.addDays(1)) {
    Clock::set(day);
    runOn(day);
    Clock::set(day);
    for (const auto &[user, deed] : deeds[day]) {
      overheard.clear();
      try {
        deed.happen(user);
      } catch (const NotYet &) {
        deeds[day.addDays(1)] << std::pair(user, deed);
      } catch (const std::exception &e) {
        hear(e.what());
        refused[user] << QString("%1/%2 ").arg(day.month()).arg(day.day()) + deed.name + ": " +
                             QString(e.what()).simplified();
      }
      heardBy[user] += overheard;
    }
  }
  for (const auto &[user, deed] : deeds[last.addDays(1)]) refused[user] << told(deed) + " still waits";

  Outcomes ends = outcomes();
  for (const qint64 one : strangers)
    if (const QStringList how = differences(ends[strangers[0]], ends[one]); !how.isEmpty())
      ADD_FAILURE() << "a stranger is changed: " << one << how.join("\n    ").toStdString();
  std::map<QString, Outcome> byCourse;
  for (const auto &[course, user] : who) {
    byCourse[course] = ends[user];
    heard[course] = heardBy[user];
    if (refused.contains(user)) refusals[course] = refused[user];
  }
  return byCourse;
}

std::map<QString, Outcome> Firm::judge(
    const QString &what, const QList<Law> &all, const QList<Exception> &exceptions, int share) {
  const QList<Law> played = shareOf(all, exceptions, share);
  const int room = 300;  // a firm with thousands takes long for each of them
  std::map<QString, Outcome> ends;
  std::map<QString, QList<std::pair<Law, QStringList>>> breaches;  // by what differs
  QList<int> excused(exceptions.size()), concerned(exceptions.size());
  std::map<QString, int> sentOn;  // by what he is told
  int broken = 0;
  for (qsizetype i = 0; i < played.size(); i += room) {
    const QList<Law> some = played.mid(i, room);
    const std::map<QString, Outcome> its = play(some);
    for (const Law &l : some) {
      const QString should = told(l.should), is = told(l.is);
      const auto seen = [&](const QString &course) {
        return l.seen ? l.seen(its.at(course)) : its.at(course);
      };
      const QStringList refusal = refusals[should] + refusals[is];
      QStringList how = refusal.isEmpty() ? differences(seen(should), seen(is)) : refusal;
      for (int e = 0; e < exceptions.size(); ++e) {
        if (!concerns(exceptions[e], l)) continue;
        ++concerned[e];
        const QRegularExpression one(exceptions[e].difference);
        excused[e] += how.removeIf([&](const QString &row) { return row.contains(one); }) > 0;
      }
      if (how.isEmpty()) continue;
      if (l.name == "doors" && refusals[should].isEmpty()) {  // who is refused reads it there
        const QStringList told = refusal.isEmpty() ? heard[is] : textsOf(refusal);
        if (const QString by = sentOnBy(told, heard[should]); !by.isEmpty()) {
          ++sentOn[by];
          continue;
        }
      }
      ++broken;
      how = causesOf(how);
      breaches[refusal.isEmpty() ? kindOf(how) : "refused: " + textsOf(how)[0]] << std::pair(l, how);
    }
    ends.insert(its.begin(), its.end());
  }

  const QString asked = qEnvironmentVariable("LAWS");
  const int shown = asked.isEmpty() || asked == "all" ? 4 : 1000;
  for (auto &[kind, its] : breaches) {
    std::ranges::stable_sort(
        its, {}, [](const auto &b) { return b.first.should.size() + b.first.is.size(); });
    QString examples = "\n    " + its[0].second.join("\n    ");
    for (const auto &[law, how] : its.mid(0, shown)) examples += "\n  " + told(law);
    ADD_FAILURE() << its.size() << " courses break a law: " << kind.toStdString() << examples.toStdString();
  }
  for (int e = 0; e < exceptions.size(); ++e)
    if (!excused[e] && (concerned[e] || asked.isEmpty() || asked == "all"))
      ADD_FAILURE() << "No longer so, take the line out: " << exceptions[e].why.toStdString();
  std::cout << what.toStdString() << ": " << ends.size() << " courses, " << broken << " break a law"
            << std::endl;
  for (const auto &[by, courses] : sentOn)
    std::cout << "  " << courses << " are sent on: " << by.toStdString() << std::endl;
  for (int e = 0; e < exceptions.size(); ++e)
    if (excused[e])
      std::cout << "  " << excused[e] << " differ: " << exceptions[e].why.toStdString() << std::endl;
  return ends;
}

}  // namespace laws
