// What all lists of purchases are made of: their columns, searches and papers.
#pragma once
#include "platform/forms/listing.h"

extern const Choices purchaseKinds;    // KENMEI_F
extern const Choices purchasePeriods;  // KIKAN_F

// By their captions, which blanks part. "仕入先" is the one who delivered, unless told.
QList<Field> purchaseColumns(const QString &captions, const QString &supplier = "SIIRESAKI_NAME2");
void addPurchaseTexts(RowSet &);  // the columns behind "備考" and "提供年月"

QList<Search> purchaseSearches();  // by the insured number, the user's code and the voucher's number
QList<Search> purchaseKindButtons();

// The inspected purchases that meet a condition, with sums per kind; a row opens its view.
List purchaseList(
    const QString &title, const QString &condition, const Parameters &, const QString &captions);
inline const QString ofSupplierInPeriod =
    "SIIRESAKI_CODE2 = :SUPPLIER and FIRST_DAY between :FIRST and :LAST"
    " plan (SIIRE_KENSYU_ZUMI KAIGAKE_URIAGE_MASTER index (KAIGAKE_URIAGE_SIIRE))";
// With :FOUND. Whoever sends goods back enters them at 0 yen: that saves nothing.
inline const QString costsOtherwise = "FUBI_F = :FOUND and not (M_GENKA2 = 0 and M_GENKA > 0)";
List costDifferences(QDate first, QDate last, qint64 staff = 0);  // of all, without a staff member
