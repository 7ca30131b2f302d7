// A plan's lines on screen. Nothing here writes them: that is left to the plan's save.
#pragma once
#include "activity/doors.h"
#include "plan.h"
#include "platform/forms/screen.h"

enum class PlanSource { Prospect, User, Office, CareManager };

// The source's picker, then the dialog of a new line. Gives its row, or -1. Users come from the search by
// reading, unless another picker is named.
int addPlanLine(Screen &, Plan &, PlanSource, bool (*userPicker)(QWidget *) = nullptr);
void removePlanLine(Screen &, Plan &, int row);  // asks first

// In one of the line dialogs, such as show<TJIXTUSI_NAIYOUHENTOUFRM>;
// what is confirmed there goes into the row.
void openPlanLine(QWidget *owner, RowSet &lines, int row, bool (*dialog)(QWidget *));

QList<Field> plannedColumns(const QString &goal);  // while the plan is made; the caption of its amount
QList<Field> workedColumns();                      // with the results

// The mid-month or month-end report: its entry, or its view once it is approved. Refuses before its time.
void openPlanReport(Screen &, qint64 staffCode, Month, PlanStage::Code);
