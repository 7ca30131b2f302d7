// The targets of one month, a row a staff member, without windows. Each row's totals follow its amounts.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

class Targets : public RowSet {
public:
  explicit Targets(Month);  // as they are stored; empty in a month that has none
  const Month month;

  void prepare();  // before a save: drops the empty rows, and refuses when none is left
  void store(Transaction &);

private:
  Rows loaded;
};
