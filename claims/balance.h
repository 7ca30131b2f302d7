// What is open on a claim (SEIKYU_DATA), and whether its case still is. Both follow from what is claimed,
// paid, decided and answered; nobody else writes KOKU_NYUKIN, KOUHI_NYUKIN, the balances, NYUKIN_F or
// KAGO_KANRIXYOU_F.
//
//              ┌─ corrected: claimed again, or to the units that stand ─┐
//   decided ───┤                                                        ├── balance 0: closed ──┐
//      ↑       └─ revived, given back, taken back by the federation ────┘                       │
//      └───────────── another decision, or a payment that changes: open again ──────────────────┘
#pragma once
#include "platform/database/database.h"

// Of the claims whose HON_CODE, NEN and TUKI this query gives. Every save ends with it that writes a claim, a
// payment of the federation, or an answer to a decision.
void restateClaims(Transaction &, const QString &whose, const Parameters & = {});
void restateClaim(Transaction &, const Row &ofUserAndMonth);
