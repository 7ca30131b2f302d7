// Writes vouchers as their screens leave them, one after the other: header, lines, and what hangs on the lines.
#pragma once
#include "firm.h"
#include "platform/database/row_set.h"

namespace sample {

enum Stage {
  Made,       // not ordered
  Ordering,   // saved for ordering, but the order isn't confirmed
  Ordered,    // waits for its delivery
  Delivered,  // or its works are finished
};

class Vouchers {
public:
  explicit Vouchers(Transaction &t) : t(t) {}

  Transaction &t;
  Record header{"DEN_MAIN"};
  RowSet lines{"DEN_SUB"};

  void start(qint64 HON_CODE, QDate entered, qint64 KENMEI_F);  // the user's card is copied
  int add(qint64 SYOHIN_CODE, qint64 quantity = 1);             // gives the line
  void sum();                                                   // fills the header's totals
  void write();

  // Afterwards, for each line
  void order(QDate arrival, qint64 decided);  // 0 not yet, 1 ordered
  void planDelivery(QDate);
  void purchase(QDate delivered);  // of what was ordered
  // In the staff member's schedule: an action of NIXTUPOU_KOUDOU_T.
  void schedule(QDate, qint64 action, const Parameters &more = {});
};

// A voucher that an area wants written. The oldest get the lowest numbers; age counts days, roughly, and doesn't follow
// today's date: a voucher keeps its number on every day the firm is made.
struct Draft {
  int age;
  std::function<void(Vouchers &)> write;
};
QList<Draft> rentalVouchers(const Firm &);
QList<Draft> saleVouchers(const Firm &);
QList<Draft> demoVouchers(const Firm &);

}  // namespace sample
