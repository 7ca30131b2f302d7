// What is open on a claim (SEIKYU_DATA), and whether its case still is. Both follow from what is claimed,
// paid, decided and answered. Nobody else writes KOKU_NYUKIN, KOUHI_NYUKIN, the balances and NYUKIN_F of a
// claim, or NYUKIN_F and KAGO_KANRIXYOU_F of a case.
//
//              ┌─ the office corrects: claims again, or to the units that stand ─┐
//   decided ───┤                                                                 ├─ balance 0: closed
//      ↑       └─ the federation revives, gives back, takes back ────────────────┘       │
//      └────────────── another decision, or a payment that changes ──────────────────────┘
//
// So the federation's decisions can always be registered, and the office answers only what is still open.
#pragma once
#include "platform/database/database.h"

// Of the claims whose HON_CODE, NEN and TUKI this query gives. It ends every save that writes a claim, a
// payment of the federation, a decision or the answer to one.
void restateClaims(Transaction &, const QString &whose, const Parameters & = {});
void restateClaim(Transaction &, const Row &ofUserAndMonth);

// For SQL: joins to claims what has come in for the claim month :M_NEN, :M_TUKI and has stayed, as P.KOKUHO
// and P.KOUHI. What was paid for an earlier claim of the same service month is not among it.
QString withPaid(const QString &claim);
extern const Parameters paidCodes;
