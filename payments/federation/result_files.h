// The federation's result files for last month's claims, and the payment that follows from them.
#pragma once
#include "payments/payment.h"
#include "platform/progress.h"

namespace Payments {

class ResultFiles {
public:
  explicit ResultFiles(const QStringList &paths);  // reads them all; refuses with file and line
  const Month claimed = Month::current() - 1;
  QStringList skipped;  // their names tell no kind
  QString skippedNotice() const;
  void store(Transaction &);  // in place of the month's earlier import

private:
  struct Decided {
    Value insuredNo, insurer, name, year, month, units, reason;
  };
  RowSet returns{"KOKUHO_NYUKIN"}, changes{"KOKUHO_ZOUGENTANI"}, reviews{"KOKUHO_SAITIXYOUSA"},
      totals{"KOKUHONYUKIN_UTIWAKE"};
  QList<Decided> decided;  // in the order read: the last for a claim holds

  Row add(RowSet &, const QStringList &fields, const QList<std::pair<int, QString>> &columns,
      const Parameters &more);
  void readReturn(const QStringList &);
  void readChange(const QStringList &);
  void readReview(const QStringList &);
  void readTotal(const QStringList &);
};

// Pays last month's open claims, less the units decided against them, and its re-reviews. Once a month.
QList<Row> bookFromResults(Transaction &, const Watcher & = unwatched);

}  // namespace Payments
