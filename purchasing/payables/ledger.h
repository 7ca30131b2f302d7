// What is owed to each supplier, in two ledgers: by his own closing period, and by the calendar month. Both
// follow one rule, the procedure KAIGAKE_KIKAN, and a day that either has taken is closed for both.
//
// Whatever changes an inspected purchase or a payment begins with Payables::locked(t) and asks isClosed, for
// the stored day and for the new one. A purchase that still waits may have any day: it is moved when it is
// inspected.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

// The control row KAIGAKE_DAY. Whatever changes what is owed
// locks it first, so that nothing slips in beside a closing.
class Payables {
public:
  static Payables read();
  static Payables locked(Transaction &);

  Month month;  // the next to be closed: first supplier by supplier, then as a whole
  bool isClosed(qint64 supplier, QDate) const;

private:
  explicit Payables(Transaction &);
  QHash<qint64, QDate> closedUntil;
};

inline const QString closedAlready = "閉め処理ずみです。変更は、できません";

// A supplier's period: after his closing before, up to and including this one.
struct ClosingPeriod {
  QDate after, last;
  QDate first() const;
  QString text() const { return fromTo(after.isValid() ? first() : after, last); }
};
ClosingPeriod periodOf(const Row &closing);  // ZENKAI_SIME_DAY, KONKAI_SIME_DAY

// The suppliers' closings of a month, in this order. Each step refuses when it is not due.
void requireClaimsBuilt(Month);                   // the build writes the month's continuing rental purchases
void openSupplierClosings(Transaction &, Month);  // a row for each supplier, unless the month has its rows
// A row of KAIGAKE_SIIRE_MASTER with the amounts that its period has now. Refuses one that cannot be closed.
Row supplierClosing(Transaction &, Month, qint64 supplier);
void closeSupplier(
    Transaction &, const Row &closing);  // refuses when the amounts have changed since it was read
void requireSuppliersClosed(Transaction &, Month);
void closePayables(Transaction &, Month);  // and moves on by one month

Yen owedToSupplier(qint64 supplier);  // today: his last closed month, and what was bought and paid since

qint64 suppliersToClose();
