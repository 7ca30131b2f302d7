// What is missing in the running rentals of one staff member or the whole firm: the counters of the menus.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

struct Deficiencies {
  qint64 applications = 0;  // 申請中: certification applied for, not yet given
  qint64 expired = 0;       // 認定期限切: certification ended
  qint64 prevention = 0;    // 予防確認: line and user differ in prevention
  qint64 units = 0;         // 計画単位: more units than planned
  qint64 suspended = 0;     // 休止: users suspended
  qint64 undelivered = 0;   // 未完了: ordered, not yet delivered

  qint64 sum() const { return applications + expired + prevention + units + suspended + undelivered; }
};

// Refills the work tables, which the lists of the same rentals read next. Staff 0 is the whole firm.
Deficiencies deficiencies(Transaction &, Month, qint64 staff);

struct List;
QList<List> deficiencyLists(qint64 staff);  // of this month, once the work tables are filled

qint64 usersChargedByDay();  // 日割, in this month: the rows of their list
