// A payment to a supplier (SIHARAI_MASTER), without its windows.
#pragma once
#include "platform/database/row_set.h"

class SupplierPayment : public Record {
public:
  SupplierPayment();  // a new one of today, by whoever is signed in; it draws its number
  explicit SupplierPayment(qint64 number);

  void requireOpen() const;  // refuses one whose stored day is closed
  QString doubt() const;     // to be asked before it is saved; nothing when it is as usual
  void save(Transaction &);
  void erase(Transaction &);

  Record balance{{{"OWED", Kind::Integer}}};  // to its supplier today, without this payment

private:
  void addRules();
  void takeBalance();
  bool isThereAlready() const;  // entered twice, perhaps
  void requireComplete(const class Payables &) const;
  Row stored;
};
