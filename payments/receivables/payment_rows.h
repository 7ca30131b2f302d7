// The one list of payments that all searches show: each gives its condition, its order and its columns.
#pragma once
#include "lists.h"

namespace receivables {

// Of "NYUKIN-MASTER" N and the user's card H. The codes that are always given: :RENTAL, :SALE, :RENOVATION,
// :FEDERATION, :BY_CARD, :FROM_COMPANY, :TRANSFER, :OTHERWISE, :REDUCTION.
struct PaymentSearch {
  QString condition;
  Parameters with;
  QStringList order = {"NYUKIN_DAY2", "NYUDEN_NO"};
  QString ofFederation = "分", ofUser = "分";  // how "期間" ends; without an ending it is empty
};
// A payment by card stands only under "クレジット売掛", and a reduction only under "値引". Red rows count, so
// a corrected payment counts once.
List paymentList(const QString &title, const QString &period, const PaymentSearch &, const QString &captions);

// By their captions; "入金種類=種類" shows a column under another one.
QList<Field> paymentColumns(const QString &captions);
ListPaper paymentPaper(const QString &title, const QString &period, const QString &captions);

inline const QString paidInPeriod = "NYUKIN_DAY2 between :FIRST and :LAST",
                     bookedInPeriod = "N.NYURIXYOKU_DAY between :FIRST and :LAST",
                     ofRentals = " and KENMEI_F = :RENTAL", ofSales = " and KENMEI_F in (:SALE, :RENOVATION)",
                     withCard = " and H.HON_CODE + 0 is not null";
// As NYUKIN_T has it. The rentals have their own third kind, which is no card: 0.
inline const QString kindOfPayment =
    "iif(KENMEI_F = :RENTAL and NYUKINSYURUI_F = :OTHERWISE, 0, NYUKINSYURUI_F)";
inline const QStringList byDayAndUser{"NYUKIN_DAY2", "HON_CODE", "NYUDEN_NO"};
Parameters paymentCodes();

PickedBox kindChoice();  // dmNYUKINSYURUI_F

}  // namespace receivables
