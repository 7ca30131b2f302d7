// What the screens of one plan share: the plan of dmSYAINCODE
// and dmFIRSTDAY, its comments, its approved copies.
#pragma once
#include "app/dm_data.h"
#include "lines.h"

void openPlanCopy(Screen &, qint64 staffCode, QDate firstDay, PlanStage::Code, const QString &missing);

class PlanScreen : public Screen {
protected:
  PlanScreen(QWidget *owner, const QString &title);  // %1 in it is the month

  Plan plan{dmdata.dmSYAINCODE, Month(dmdata.dmFIRSTDAY)};
  bool commented = false;  // since the screen opened

  void requirePlan() const;
  QWidget *heading(const QList<QWidget *> &buttons);  // the title and the staff member before them
  QWidget *stateBox(PlanStage::Code, const Choices &);
  QWidget *counted(Record &, const QString &column, const QString &unit, int width = 4);
  QLabel *total(const QString &caption);  // the number of lines, and the sum of their goals

  QWidget *allComments(
      const QString &button, bool evenNone = false);  // whether there are any, how many, their list
  QWidget *stageComments(PlanStage::Code);
  QPushButton *commentButton(PlanStage::Code);
  QPushButton *copyButton(const QString &caption, PlanStage::Code);

private:
  Record comments{
      {{"ANY"}, {"0", Kind::Integer}, {"1", Kind::Integer}, {"2", Kind::Integer}, {"3", Kind::Integer}}};
  void countComments();
  void openComments(qint64 stage, bool evenNone);
};
