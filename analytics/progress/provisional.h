// Standings as rows and as boards, for the screens of the provisional month and term.
#pragma once
#include "analytics/board.h"

namespace analytics {

inline Standing handedStanding;  // the row that a breakdown is opened for

// Sales, then profit, a line for each kind of business
Figures backedMonth(const Standing &, const QString &heads);  // target, actual, orders due, rate
// The same without orders
Figures againstTargets(const ByBusiness &actual, const ByBusiness &target, const QString &heads);

void loadMonthByStaff(RowSet &, const QList<Standing> &);  // the monitor's grid
void printMonthByStaff(QWidget *owner, const RowSet &);
void handStanding(const QList<Standing> &, const Row &);  // that of such a row
inline const QString openingHint =
    "※担当者売上詳細を確認したい場合は、担当者行をダブルクリックしてください。";

}  // namespace analytics
