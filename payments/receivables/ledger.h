// A user's ledger: what was sold to him and what was paid, in date order, with the balances after each row.
// It counts as the monthly receivables do, but the federation's shares stand under the user.
//
// Three books tell what users and the federation owe, and agree unless one was corrected by hand: this
// ledger is computed, the month's balances (URIKAKE_MASTER) and the bills are stored by the build, each from
// the one before. In all of them a payment by card lowers nothing until the card company pays, a reduction
// lowers nothing at all, and a write-off belongs to the rental user's share. A correction (balances.h)
// changes one stored balance or one bill, and reaches the next month only if that is not built yet; no
// ledger shows it.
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
