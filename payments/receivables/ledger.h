// A user's ledger: what was sold to him and what was paid, in date order, with the balances after each row.
// It counts as the monthly receivables do, but the federation's shares stand under the user.
#pragma once
#include "platform/database/database.h"

enum class LedgerOf {
  Everything,
  Rentals,
  Sales
};  // write-offs go with the rentals, renovations with the sales

// F tells the kind of each row (LedgerEntry); the balances
// are RIYOU_ZAN, KOKUHO_ZAN, KOUHI_ZAN and their sum ZAN.
Rows userLedger(qint64 user, LedgerOf);
