// An account's bank and branch, found by the bank search.
#pragma once
#include "platform/forms/screen.h"

struct BankColumns {
  QString code, name, branchCode, branchName;
};
void searchBank(Screen &, Record &, const BankColumns &);  // closed without a choice, it changes nothing
