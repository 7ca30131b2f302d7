// What a voucher does by itself when a value comes in, typed or by code. A voucher screen names the rules
// that hold on it; each function binds one.
#pragma once
#include "app/days.h"
#include "voucher.h"

void ageByBirthday(Voucher &);
void daysByStart(Voucher &);     // rented in the start month
void periodOrByDay(Voucher &);   // half a month is never charged by the day, and holds for its month only
void costsAndShares(Voucher &);  // cost class, public assistance, and what they leave to the user
void assistanceOrSelfPay(Voucher &);
void serviceByCareLevel(Voucher &);  // rental or prevention
void linesFollowService(Voucher &);  // with its codes; a demo's are chosen when it is switched
void serviceWhoeverPays(Voucher &);  // the same, also where the cost class says otherwise
void preventionIsTold(Voucher &);
void limitByCareLevel(Voucher &);   // plan units, unless others were typed
void certifiedForAYear(Voucher &);  // from the month that is typed
void accountKindByPayment(Voucher &);
void inspectionsByDelivery(Voucher &);
void addressByDelivery(Voucher &);  // the user's or the shop's
void deliveryNeedsAddress(Voucher &);

void staffOfUser(Voucher &);  // 担当 is whoever looks after him, and then stays
void contactByCard(
    Voucher &);  // who looks after the user (レンタル担当) stands beside the voucher's own 担当
void staffByReading(Voucher &);         // a user who is found by his reading brings his 担当
void certificationMustLast(Voucher &);  // else it is told when the user is chosen

void oneLineAProduct(Voucher &);
void numberedLines(Voucher &);  // by 順番, JIXYUN_NO

// The first and last day of a certification that begins
// in NINTEI_NEN and NINTEI_TUKI, where these are a month.
Parameters certifiedYear(const Row &header);

// Half a month, or some days of it, was chosen for the month in which the rental was to start. When that has
// moved into another month, the period is empty, to be chosen again, and lines that were priced by the day go
// by the product's monthly price. True where that was so.
bool emptyPartMonth(Record &header, RowSet &lines, QDate startBefore);

// Or later, where a later day was typed. One that was ten days after the former day goes along.
void inspectTenDaysAfter(Record &header, QDate before, QDate now);
void endWorks(Record &header, QDate);  // and they are completed then, or later where that was typed
// An emptied day is still to be typed: until then the former one is kept for `before`.
void whenMoved(Record &, const QString &day, const std::function<void(QDate before)> &);

// Goods that go to the shop, or no longer do, get a 配送区分 that says so: the supplier reads both.
void suitKind(Record &delivery, Recipient::Code);
void deliverTo(Voucher &, Recipient::Code);
// Another user was chosen: what was to be delivered to the former one, or fetched there, moves along.
void moveHome(Voucher &, const Row &headerBefore);
