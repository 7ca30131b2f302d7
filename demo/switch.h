// A demo becomes a rental under the same number: each line is either rented from now on, or fetched.
// When all are fetched, it stays a demo.
#pragma once
#include "vouchers/header_rules.h"

extern const VoucherRules switchRules;
// Of a demo that was just opened: every line that is still out awaits its decision
void beginSwitch(Voucher &);

// The decisions. One can follow the other any number of times.
struct AsLent {  // what a pickup takes from a line, and a rental needs again
  qint64 H_F, RENTARU_KIKAN_F;
  QString RENTARU_KIKAN;
};
void rentLine(RowSet &lines, int row, const AsLent &, qint64 HOKEN_RITU);
void fetchLine(RowSet &lines, int row);
bool isFetched(const Row &line);
bool isOtherService(qint64 ofUser, qint64 ofLine, qint64 HIYOU_F);  // ordinary care in place of prevention

QList<Case> decisionRefusals(const Voucher &);  // before a line is decided
QList<Case> switchChecks(const Voucher &);
void writeSwitch(Transaction &, Voucher &);  // the lines run only once the rental's delivery is completed
