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
inline const QString deliveryFirst =
    "\n仕入先が間に合わない場合は、先に伝票か予定表で配送の日付けを変更してください。";
// Or its supplier, who brings it to the customer himself, would come on another day. The line tells, by its
// voucher's DEMO_KANRIXYOU_DAY, what is there already.
bool missesDelivery(const Row &line, QDate neededOn);
// Its delivery is moved to another day: whom to tell, since the goods were promised for the day itself, or
// come too late or too early now. Empty where nobody has to know, or where they have come.
QString supplierToTell(Row line, QDate neededBefore, QDate neededOn);
// Whose goods are exchanged is left without any where only the new ones are put off, or called off.
inline const QString fetchedThatDay =
    "配送を予定していた日に、次の商品を引き上げます。交換の場合は、引上の予定も変更してください。";
// writeAfterOrder, which tells them, and whom it leaves without his goods
void writeAndTellSuppliers(Transaction &, Voucher &, const Writing &);
void tellWhatIsCalledOff(Transaction &, Voucher &);  // before it is deleted: the same, and what hasn't come

// Whose goods are needed no more, though he was to bring them: what was ordered before, and isn't now. What
// was taken off to be ordered anew is.
Rows standingOrders(Transaction &, const Value &DEN_NO);
QString suppliersToCancel(Transaction &, const Value &DEN_NO, const Rows &before);
QString ordersToCancel(const Rows &);  // the same for all of these
// Who brings it to the customer himself has to come at another time. The order has its trip's YOTEI_DAY.
QString suppliersToTellTime(const Rows &orders, const Value &time);

void sendToShop(Record &line);                                // the firm's own address
void confirmVoucherLine(Transaction &, const Row &line);      // its voucher's line takes what was decided
void markOrdered(Transaction &, qint64 DEN_NO, Stage::Code);  // from then on the voucher can be completed
