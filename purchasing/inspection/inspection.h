// The receiving inspection of a purchase (KAIGAKE_URIAGE_MASTER): what came, beside what was expected.
#pragma once
#include "platform/database/row_set.h"
class Payables;

// One purchase while it is inspected. Its received amounts follow the cost, the product and the period.
class Inspection : public Record {
public:
  explicit Inspection(const Row &purchase);  // with all columns of its table
  void confirm();                            // today, by whoever is signed in
  void cancel();                             // what was recorded stays for the next inspection
  Edited result() const { return {row(), stored}; }

private:
  const Row stored;
};

inline const QString noSuchInspection =
    "該当する検収内容はないもしくは、検収されていません。検収番号が、違います";
Row purchaseRow(qint64 NO_ID);      // refuses when there is none
extern const ColumnMap inspected;   // the columns that an inspection changes, each to itself
QString discrepancy(const Row &);   // "商品間違", else "単価間違", else nothing
QString purchaseText(const Row &);  // by which a person finds it in a list

// A purchase that cannot be saved whatever is typed: it was closed, or somebody else has saved or deleted it.
struct LostPurchase : Refused {
  qint64 NO_ID;
  LostPurchase(const QString &message, qint64 NO_ID) : Refused(message), NO_ID(NO_ID) {}
};

void requireOpenPurchase(const Payables &, const Row &stored);
void checkInspection(const Payables &, const Row &purchase);  // that a closing will take it

// Those that say `notify` tell their staff member of a discrepancy, by mail.
struct InspectedPurchase : Edited {
  bool notify = false;
};
// With the marks that follow from each row
void saveInspections(Transaction &, const QList<InspectedPurchase> &);
