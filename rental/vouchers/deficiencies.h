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
  qint64 undelivered = 0;   // 未完了: not yet delivered, or not even ordered
};

Deficiencies deficiencies(Transaction &, Month, qint64 staff);  // staff 0 is the whole firm

// Of this month. They read the work tables, which are filled here.
struct List;
QList<List> deficiencyLists(Transaction &, qint64 staff);

qint64 usersChargedByDay();  // 日割, in this month: the rows of their list
