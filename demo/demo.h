// A demo without its screens: what it must hold, and what its saves write. A
// delivered line is completed like a running rental's; only its empty
// KANRIXYOU_DAY keeps it out of the claims, so nothing here fills that column.
#pragma once
#include "vouchers/header_rules.h"
#include "vouchers/save.h"

extern const VoucherRules demoRules;       // while its lines can still be charged again
extern const VoucherRules deliveredRules;  // they stay as they were charged, whatever the card says now
void endByDelivery(Voucher &);             // a week later, and never before it
void endMovesAlong(Voucher &);             // where it is a week later, or would be before it
QList<DayWindow> demoDays();

void startDemo(Voucher &);

// The first case that holds refuses, in the order of the list.
QList<Case> demoLineRefusals(const Voucher &);  // a line is entered
QList<Case> demoLineChecks(const Row &line);
QList<Case> pickupPlaceChecks(const Row &line);
QList<Case> demoPrintChecks(const Voucher &);  // it is only kept and printed
QList<Case> demoOrderChecks(const Voucher &);  // it is ordered, changed after the order, or completed
QList<Case> deliveredChecks(const Voucher &);  // it is changed after the delivery

extern const Writing demoWriting;
void writeOrderedDemo(Transaction &, Voucher &);
void completeDemoDelivery(Transaction &, Voucher &);
void writeDeliveredDemo(Transaction &, Voucher &);
void writeLentOut(Transaction &, Voucher &);  // of one that is held: it is at the user's home

QList<Value> returnedLines(const Value &DEN_NO);       // NO_ID of those whose pickup is completed
void planDemoPickups(Transaction &, const Voucher &);  // of its lines as they were just written
