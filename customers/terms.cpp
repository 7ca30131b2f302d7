#include "terms.h"

#include <QScopedValueRollback>

#include "user.h"

Terms termsOf(const Row &r) {
  Terms t{r.integer("HIYOU_F"), qMax<qint64>(r.integer("SEIKATUHOGO_F"), Assistance::None),
      r.integer("HOKEN_RITU")};
  if (t.HIYOU_F == CostClass::SelfPay)
    t.HOKEN_RITU = 0;
  else if (t.HIYOU_F && !t.HOKEN_RITU)
    t.HOKEN_RITU = usualShare;
  return t;
}

static bool paysHisShare(const Row &r) { return r.integer("HIYOU_F") != CostClass::SelfPay && !isFunded(r); }

qint64 ownShare(const Row &r) {
  if (paysHisShare(r) && r.integer("HOKEN_RITU")) return r.integer("HOKEN_RITU");
  return r.columns->byName.contains("HONRAI_RITU") ? r.integer("HONRAI_RITU") : 0;
}

QHash<qint64, Terms> termsOfAll(Transaction &t) {
  QHash<qint64, Terms> all;
  for (const Row &card : t.rows("select HON_CODE, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU from HON_MASTER"))
    all[card.integer("HON_CODE")] = termsOf(card);
  return all;
}

qint64 lineAssistance(qint64 HIYOU_F, const Terms &t) {
  const bool apart = HIYOU_F == CostClass::SelfPay && t.HIYOU_F != CostClass::SelfPay;
  return apart ? qint64(Assistance::None) : t.SEIKATUHOGO_F;
}

static void fitAssistance(Record &r) {  // a card, a header and a service record have their own names for it
  const auto setAny = [&r](const QStringList &columns, const Value &value) {
    for (const QString &column : columns)
      if (r.row().columns->byName.contains(column)) r.set(column, value);
  };
  setAny({"KOUHI_RITU", "KOUHI_RITU1"}, isFunded(r.row()) ? 100 : 0);
  if (!isFunded(r.row()))
    return setAny({"JIXYUKIXYUUSYA_NO", "JIXYUKIXYUUSIA_NO", "FUTANSYA_NO", "FUTANSA_NO"}, {});
  if (r.integer("HIYOU_F") != CostClass::Insured) r.set("HIYOU_F", CostClass::Insured);
}

void bindTerms(Record &r, const TermsRules &rules) {
  struct Share {
    qint64 own = 0;  // also while public funds, or he himself, pay all
    bool isFitting = false;
  };
  const auto share = std::make_shared<Share>();
  if (r.size()) share->own = ownShare(r.row());

  const auto fit = [=, &r](const QString &changed) {
    if (share->isFitting) return;
    const bool isLoading = rules.isLoading && rules.isLoading();
    if (isLoading || (changed == "HOKEN_RITU" && paysHisShare(r.row()))) share->own = ownShare(r.row());
    if (isLoading) return;
    {
      const QScopedValueRollback busy(share->isFitting, true);
      const bool paysAll = changed == "HIYOU_F" && r.integer("HIYOU_F") == CostClass::SelfPay;
      if (paysAll) r.set("SEIKATUHOGO_F", Assistance::None);
      if (paysAll || changed == "SEIKATUHOGO_F") fitAssistance(r);
      Terms t = termsOf(r.row());
      const bool typed = changed == "HOKEN_RITU" && r.integer("HOKEN_RITU");
      if (!typed && t.HIYOU_F != CostClass::SelfPay) {
        const qint64 known = share->own || !rules.cardsShare ? share->own : rules.cardsShare();
        t.HOKEN_RITU = isFunded(r.row()) || !known ? usualShare : known;
      }
      r.unchecked([&] { r.set("HOKEN_RITU", t.HOKEN_RITU); });  // nobody typed it
    }
    if (rules.then) rules.then(changed);
  };
  for (const QString column : {"HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU"})
    r.rule(column, [=] { fit(column); });

  r.rule("NIN_SINSEI_F", [=, &r] {
    if (rules.isLoading && rules.isLoading()) return;
    if (certifiedAlready(r.row()).holds) r.set("HIYOU_F", CostClass::Insured);
    if (r.integer("NIN_SINSEI_F") == Certification::Pending && !r.integer("HIYOU_F"))
      r.set("HIYOU_F", CostClass::AppliedFor);
  });
}

Case certifiedAlready(const Row &r) {
  return {
      r.integer("HIYOU_F") == CostClass::AppliedFor && r.integer("NIN_SINSEI_F") == Certification::Certified,
      "認定済の利用者です。申請中の場合は、「区分」を申請中にしてください。", "NIN_SINSEI_F"};
}

bool fitCertification(Record &card) {
  if (card.integer("HIYOU_F") != CostClass::AppliedFor) return false;
  if (!card.integer("NIN_SINSEI_F")) card.set("NIN_SINSEI_F", Certification::Pending);
  const bool isGranted = certifiedAlready(card.row()).holds;
  if (isGranted) card.set("HIYOU_F", CostClass::Insured);
  return isGranted;
}
