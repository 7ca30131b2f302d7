// Vouchers as their screens fill them in. The program's own
// rules save, order and complete them, each on its day.
#pragma once
#include "activity/schedule.h"
#include "firm.h"
#include "vouchers/save.h"

namespace sample {

enum Stage {
  Made,       // not ordered
  Ordering,   // saved for ordering, but the order isn't confirmed
  Ordered,    // waits for its delivery
  Delivered,  // or its works are finished
};

struct NewVoucher : Voucher {
  NewVoucher(const Firm &, qint64 HON_CODE, qint64 KENMEI_F);
  int add(qint64 SYOHIN_CODE, qint64 quantity = 1);  // gives the line
  void save(const Writing &, Stage);                 // as far as the order
  qint64 number() const { return header.integer("DEN_NO"); }
};

// A trip that was made leaves the staff member's schedule, and its delivery note is printed.
void noteDelivered(Transaction &, qint64 DEN_NO, Activity::Code trip);
void fetchGoods(qint64 HON_CODE, ::Stage::Code);  // all that waits for it, rented or tried

}  // namespace sample
