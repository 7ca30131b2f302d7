// Whose daily reports an analysis takes, and of which days.
#pragma once
#include "activity/target.h"

struct ReportScope {
  qint64 staff = 0;  // 0: everybody
  QDate first = dmdata.dmSENTAKU_DAY1, last = dmdata.dmSENTAKU_DAY2;

  QString lines() const {  // what follows "from"; more conditions may follow it
    return QString("NIXTUPOU_MASTER where NYURIXYOKU_DAY between :FIRST and :LAST") +
           (staff ? " and SYAINCODE = :STAFF" : "");
  }
  Parameters with() const { return {{"STAFF", staff}, {"FIRST", first}, {"LAST", last}}; }
  QString days() const { return fromTo(first, last); }
  QString heading() const { return "期間　" + days() + (staff ? "　　担当　" + staffName(staff) : ""); }

  void hand() const {
    dmdata.dmSENTAKU_DAY1 = first;
    dmdata.dmSENTAKU_DAY2 = last;
    if (staff) handStaff(staff);
  }
};
