// Who pays for what a user rents: his card says it, for all of it. A voucher or a line may
// only say that he pays it himself, and a month's service record keeps what the card said.
//
// - A self-pay rental or demo speaks for itself alone, and leaves the card as it is. bindTerms keeps the
//   columns of a card, a header or a record in step.
// - A voucher makes a new user's terms, and changes the share of somebody who rents: its save then charges
//   anew what runs. Who pays is changed only in レンタル当月変更.
// - A month is charged by the terms that it ended with, also when it is confirmed days later (month_end.h).
// - The care level also says by which service he rents, care or prevention: service.h.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

constexpr qint64 usualShare = 90;  // the insurance's, in per cent, where no other is known

struct Terms {
  qint64 HIYOU_F = 0;  // 0 while it is open who pays
  qint64 SEIKATUHOGO_F = Assistance::None;
  qint64 HOKEN_RITU = 0;  // the insurance's share in per cent

  bool operator==(const Terms &) const = default;
  // Whoever has applied is insured: only his papers say so in another word.
  bool hasPayersOf(const Terms &t) const {
    const auto payer = [](qint64 c) { return c == CostClass::AppliedFor ? qint64(CostClass::Insured) : c; };
    return payer(HIYOU_F) == payer(t.HIYOU_F) && SEIKATUHOGO_F == t.SEIKATUHOGO_F;
  }
  bool isSelfPay() const { return HIYOU_F == CostClass::SelfPay && SEIKATUHOGO_F == Assistance::None; }
};
Terms termsOf(const Row &);    // of a card, a voucher's header or a service record
qint64 ownShare(const Row &);  // by which he is insured, whoever pays now: 0 where only his card knows it
QHash<qint64, Terms> termsOfAll(Transaction &);  // of every card, by HON_CODE
// Of a line: none where he pays it himself, but not the rest.
qint64 lineAssistance(qint64 HIYOU_F, const Terms &);

// From now on the class, the assistance and the share of such a record fit each other, whichever is changed.
// 費用負担「申請中」 becomes 介護保険 as soon as 区分 says 認定済, and stands where 区分「申請中」 finds it
// empty.
struct TermsRules {
  std::function<void(const QString &column)> then = {};  // this one was changed, and all fit again
  std::function<bool()> isLoading = {};                  // what comes in meanwhile was stored, and stays
  std::function<qint64()> cardsShare = {};               // his own, for who had none here
};
void bindTerms(Record &, const TermsRules & = {});
Case certifiedAlready(const Row &);  // 費用負担「申請中」 beside 区分「認定済」

// For whoever stores a card: 費用負担 says 申請中 only while 区分 does. True where it said so until now.
bool fitCertification(Record &card);
