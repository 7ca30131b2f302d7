// What the company monitor and a staff member's dashboard have in common: the same cards, of all or of one.
#pragma once
#include <QScopedValueRollback>

#include "analytics/menus/chosen_month.h"
#include "analytics/progress/inspections.h"
#include "analytics/targets/cards.h"
#include "platform/progress.h"
#include "rental/vouchers/deficiencies.h"

namespace analytics {

class Overview : public Screen {
protected:
  Overview(QWidget *owner, const QString &title, std::optional<qint64> staff, QDate dayShown);

  const QScopedValueRollback<QDate> opened{monitorsDay, Clock::today()};
  const std::optional<qint64> staff;
  const Scope month, term;

  // Reads the cards' figures, and whatever `first` reads, behind a progress window. A failure is told and
  // gives false; what was read until then stays, and the rest is shown empty.
  bool read(const std::function<void(Transaction &)> &first);
  enum Part { First, OfDay, Rented, Sold, Built, Inspected, Created, Hoped, Deficient, Costs };
  Figures ifRead(Part, Figures) const;
  void needSome(Part, bool some, const QString &none) const;  // of what was not read, its list will tell
  CardProgress cards;
  Yen costOfMonth = 0, costOfTerm = 0;  // by which purchases differed from what was expected

  QPushButton *command(const QString &caption, Command open);
  Command theirs(Command open) const;  // hands the staff member over
  Command costDifferences(const Scope &);

  QWidget *headlines(const Standing &, QWidget *beside);
  QWidget *backlogNotes();
  QWidget *daysSales(const QString &title);
  QWidget *newRentals(const QString &title, const QList<MenuButton> &, const QString &remark = {});
  QWidget *beingMade(const QString &title, Command open);
  QWidget *newCards(const QString &title, const QString &termCaption, const QList<MenuButton> &);
  QWidget *prospects(const QList<MenuButton> &);
  Command ifProspects(Command open) const;
  QWidget *inspected(const QString &button);
  QWidget *pickups(const QString &title, const QString &button, Command open);
  QWidget *collections(Command planned, Command overdue);
  QWidget *deficient(const QString &applied, const QString &button, Command open);

private:
  QSet<int> known;  // the parts
  QDate day;
  Tally ofDay, rentedInMonth, rentedInTerm, salesMade, worksMade;
  QList<Tally> expected{3};  // this month, next month, later
  Inspections inspection;
  Deficiencies deficiency;
  Figures heldOnes;  // their cards
  qint64 overdue = 0, monitored = 0;
  const DayBox askedDay;
  const PeriodBoxes monitoringDays;

  void readProspects(Transaction &);
  qint64 overduePickups(Transaction &) const;
  qint64 monitoringReports(Transaction &) const;
};

}  // namespace analytics
