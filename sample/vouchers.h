// Vouchers as their screens fill them in. The program's own rules save, order and complete them, each on its day.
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
  NewVoucher(qint64 HON_CODE, QDate entered, qint64 KENMEI_F);  // sets the clock to that day
  int add(qint64 SYOHIN_CODE, qint64 quantity = 1);             // gives the line
  // As far as the order. The trips stand in the staff member's schedule as long as it waits for its delivery.
  void save(const Writing &, Stage, const QList<Appointment> &trips);
  qint64 number() const { return header.integer("DEN_NO"); }
};

void fetchGoods(Transaction &, qint64 HON_CODE, ::Stage::Code, QDate);  // all that waits for it, rented or tried

// A voucher that an area wants written. The oldest get the lowest numbers; age counts days, roughly, and doesn't follow
// today's date: a voucher keeps its number on every day the firm is made.
struct Draft {
  int age;
  std::function<void()> write;
};
QList<Draft> rentalVouchers(const Firm &);
QList<Draft> saleVouchers(const Firm &);
QList<Draft> demoVouchers(const Firm &);

}  // namespace sample
