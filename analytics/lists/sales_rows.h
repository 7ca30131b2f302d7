// The family of lists that show sales rows (RENTARU_URIAGE), and their workbook.
#pragma once
#include "analytics/analysis.h"

namespace analytics {

QList<Field> salesColumns(const QString &captions);
inline const QString salesAmounts = " 売上合計 内税 外税 税合計 ";

// Conditions on the sales row U, beside the scope's. The number of a write-off is no voucher's.
inline const QString onlyRentals = " and U.KENMEI_F = :RENTAL",
                     onlySold = " and U.KENMEI_F in (:SALE, :WORKS)";
inline const QString noSalesInPeriod = "該当する期間で売上実績は、ありません.";

struct SalesRows {
  Scope scope;  // without days: at any time
  QString condition = {};
  Parameters with = {};
  QString writeOff = "伝票は損金のため内容確認は、できません";  // when its row is opened

  List list(const QString &title, const QString &captions) const;
  SalesRows narrowed(const QString &more) const { return {scope, condition + more, with, writeOff}; }
  void need() const;  // refuses when there are none
};

enum class TaxClasses { Left, Written };
Action exportingSales(const Scope &, const QString &folder, TaxClasses);  // "エクセル"

}  // namespace analytics
