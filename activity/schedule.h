// What a voucher puts into its staff member's schedule: a delivery, a pickup, the start of works, an inspection.
#pragma once
#include "platform/database/database.h"

struct Appointment {
  QDate day;
  qint64 BUNRUI_F;           // ScheduleKind
  qint64 YOTEI_COUDOU_CODE;  // Activity
  QString YOTEI;             // its text
  qint64 TENKEN_NO = 0;      // the inspection it plans
};

void schedule(Transaction &, const Row &voucher, const Appointment &);    // voucher as in DEN_MAIN
void unschedule(Transaction &, qint64 DEN_NO, qint64 YOTEI_COUDOU_CODE);  // the voucher's earlier ones
