// Who pays for what a user rents: his card says it, for all of it. A voucher or a line may
// only say that he pays it himself, and a month's service record keeps what the card said.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

struct Terms {
  qint64 HIYOU_F = 0;  // 0 while it is open who pays
  qint64 SEIKATUHOGO_F = Assistance::None;
  qint64 HOKEN_RITU = 0;  // the insurance's share in per cent

  bool operator==(const Terms &) const = default;
  bool hasPayersOf(const Terms &t) const { return HIYOU_F == t.HIYOU_F && SEIKATUHOGO_F == t.SEIKATUHOGO_F; }
  bool isSelfPay() const { return HIYOU_F == CostClass::SelfPay && SEIKATUHOGO_F == Assistance::None; }
};
Terms termsOf(const Row &);                      // of a card, a voucher's header or a service record
QHash<qint64, Terms> termsOfAll(Transaction &);  // of every card, by HON_CODE
// Of a line: none where he pays it himself, but not the rest.
qint64 lineAssistance(qint64 HIYOU_F, const Terms &);

// From now on the class, the assistance and the share of such a record fit each other, whichever is changed.
struct TermsRules {
  std::function<void(const QString &column)> then = {};  // this one was changed, and all fit again
  std::function<bool()> isLoading = {};                  // what comes in meanwhile was stored, and stays
  std::function<qint64()> cardsShare = {};               // for who is insured again, and had no share here
};
void bindTerms(Record &, const TermsRules & = {});
