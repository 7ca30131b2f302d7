// An order that belongs to no voucher, such as stock: one
// line of HAXTUTIXYU_T and the purchase that waits for it.
#pragma once
#include "platform/print/document.h"

class StandAloneOrder : public Record {
public:
  StandAloneOrder();  // a new one of today; it draws its number
  explicit StandAloneOrder(qint64 number);

  void place(Transaction &) const;
  void cancel(Transaction &) const;
};

void requireCancellable(Transaction &, qint64 number);
Pages standAloneSheet(qint64 number);
