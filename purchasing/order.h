// An order's lines (HAXTUTIXYU_T)
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"
#include "vouchers/save.h"

inline const Choices decisions{{Ordering::Ordered, "発注"}, {Ordering::NotOrdered, "発注無し"}};  // H_F

void takeOrderLine(RowSet &lines, int row);  // as its dialog gives it

// At the firm only after the day of the delivery, or of the start of works
bool arrivesLate(const Row &line, QDate neededOn);
QString lateArrival(const Row &line);  // what a person is told then
// Or its supplier, who brings it to the customer himself, would come on another day. The line tells, by its
// voucher's DEMO_KANRIXYOU_DAY, what is there already.
bool missesDelivery(const Row &line, QDate neededOn);
// Its delivery is moved to another day: whom to tell, since the goods were promised for the day itself, or
// come too late or too early now. Empty where nobody has to know, or where they have come.
QString supplierToTell(Row line, QDate neededBefore, QDate neededOn);
void writeAndTellSuppliers(Transaction &, Voucher &, const Writing &);  // writeAfterOrder, which tells them
void tellWhatIsCalledOff(Transaction &, Voucher &);  // before it is deleted: what was ordered and hasn't come

void sendToShop(Record &line);                                // the firm's own address
void confirmVoucherLine(Transaction &, const Row &line);      // its voucher's line takes what was decided
void markOrdered(Transaction &, qint64 DEN_NO, Stage::Code);  // from then on the voucher can be completed
