// What somebody needs for whom the insurance is to pay: told once, for his card, a voucher's header and a
// month's record. Whoever asks says when it is needed, and what he says in words of his own.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

// Whether the insurance pays for him, and has certified it. 費用負担「申請中」 is another word for somebody
// insured who waits, and stands only beside 区分「申請中」 (fitCertification).
enum class Insurance { None, AppliedFor, Certified, Unknown };
Insurance insuranceOf(const Row &);  // by a card, a voucher's header or a month's record

enum class Need {
  Office,
  CareManager,
  PlanMaker,
  State,  // of whoever has a care level: certified, or applied for
  Insurer,
  Number,
  Level,
  Begin,
  End,
  Coverage,  // of the month
  Units
};
Case lacks(const Row &, Need, bool when = true);

struct OwnWords {
  Need need;
  QString message;
};
// All by which the insurance knows him, and pays for this month
QList<Case> lacks(const Row &, Month, bool when = true, const QList<OwnWords> & = {});

bool hasLevel(const Row &);  // of support or care
// Whether this many units are more than he may have. Before his first certification nobody knows.
bool exceedsPlan(const Row &, qint64 units, qint64 planned);
// A certification that lacks the month's last day still covers it. A query asks NINTEI_KIRE, which says the
// same.
bool endsBefore(const Row &, Month);
bool hasExpired(const Row &, Month);      // as the lists say it: not of whoever waits for his first one
Case certificationReversed(const Row &);  // a period that ends before it begins is refused whoever pays

inline const QString certificationEnded =
    "介護保険を利用する場合は、介護認定期間をすぎています。"
    "認定期間を変更するか、認定期間を確認中の場合は、区分を申請中にしてください。";
