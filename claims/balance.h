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

// What the office can do with a user's month. The first line that holds gives the one open door, and every
// refusal names it. The last line is total, so no month is left without one:
//   held by the office                                    保留中 再請求
//   not built yet                                         前月提供内容変更
//   not sent yet                                          臨時・再請求伝票訂正
//   a decision awaits an answer                           国保未決請求進捗, 実績修正
//   in review, or its payment is still to come            that over, one of the others
//   applied for                                           once that is decided, 実績修正
//   something was paid                                    過誤申請追加
//   a cut was accepted, and its payment cancelled         国保入金訂正, 過去請求分入金処理
//   nothing was paid, nor will be                         臨時伝票作成, 自己負担分の訂正
struct ClaimState {
  bool held = false, unbuilt = false, unsent = false, unanswered = false, awaited = false, applied = false,
       decided = false;
  Yen paid = 0, open = 0;
  bool mayBeAppliedFor() const;
  bool mayBeClaimedAnew() const;
  QString wayOn() const;  // a sentence
};
ClaimState standingOf(Transaction &, const Row &ofUserAndMonth);

// Why the office has nothing to answer on this decision with its record; empty while it has.
QString whyAnswered(Transaction &, qint64 decisionLine, const Value &NO_ID);

// The claims that no payment run will book by itself any more, D
struct Offer;
Offer overdueClaims();
