// What the saves of a voucher write. All of it can be written again after a save that failed.
//
//   kept          writeVoucher; an estimate stays so
//     ↓
//   ordered       writeVoucher, then the order entry decides each line: markOrdered (purchasing/order.h)
//     ↓           changed by writeAfterOrder, taken back by deleteRental or deleteSold
//   delivered     completeRental, completeDemoDelivery, completeSale, finishWorks: what is sold is in the
//     ↓           books now (booking.h), what is rented runs, and its months are claimed
//   month closed  a sale or works: cancelByRed reverses them, a black voucher replaces them (RedAndBlack)
// A demo that the user keeps becomes a rental under its number: writeSwitch (demo/switch.h).
//
// A write goes: hold the voucher, card, header, lines, and only then orders and schedule rows, which name
// their line by SUB_NO. A header stays at its first stage until the order entry raises it.
#pragma once
#include "app/days.h"
#include "voucher.h"

using Refusals = QList<Case> (*)(const Voucher &);

struct Writing {  // what differs between the kinds of vouchers
  Stage::Code made = Stage::Made, ordered = Stage::Ordered;
  QString arrival = "NOUHIN_DAY";  // the header's day on which the goods are needed
  // Its own columns of header and lines, after those that all kinds set. The stage is `made` or `ordered`.
  void (*stamp)(Voucher &, Stage::Code) = nullptr;
  bool ordersAsProduct = true;  // a new voucher's orders are decided by the product master; else one by one
  Refusals toKeep = nullptr, toOrder = nullptr;  // the first that holds refuses the save, before it asks
  QList<DayWindow> (*days)() = nullptr;          // what is planned, judged once more by its order
};

void writeVoucher(
    Transaction &, Voucher &, const Writing &, Stage::Code);  // new, or changed before the order
void writeAfterOrder(
    Transaction &, Voucher &, const Writing &);  // what is on order goes to the header's new address, too

// Their steps, in their order, for a write of one's own. Lines come before what names them by SUB_NO.
// No colleague has moved the voucher on from this stage, nor saved it since it was opened.
void holdOpen(Transaction &, Voucher &, Stage::Code, const QString &otherwise);
// He may be in hospital, and come home before his new goods do. Only the person knows.
void askWhetherHome(Transaction &, const Record &header, const QString &day = "NOUHIN_DAY");
// He can be deleted as long as nothing is ordered for him. His card is held until the commit.
void refuseDeletedUser(Transaction &, const Value &HON_CODE);
void confirmDoubt(Transaction &, const QString &title, const Case &);  // he may mean it
// What the voucher changed of the user's data goes to the
// card; a user who was only typed in gets one, and his codes.
void writeCard(Transaction &, Voucher &);
void writeHeaderAndLines(Transaction &, Voucher &);  // with the voucher's totals
void replaceOrders(
    Transaction &, const Voucher &, const Writing &);  // one for each ordered line but a discount
void amendOrders(
    Transaction &, const Voucher &, const Writing &);  // of lines added, removed or confirmed again
// Until the order its lines have what the header says. Since then a line may have its own: what has changed
// on the header goes to the lines that had it from there, and a new line keeps what it was given.
void goWithHeader(Voucher &, int line, const ColumnMap &);
QDate typedDay(const Record &header, const QString &column);  // only when it was changed since it was read
