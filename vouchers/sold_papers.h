// What the papers of sales and renovations have in common.
#pragma once
#include "papers.h"
class QWidget;

// The quantity beside an amount is the one that it was reckoned from.
Printed asOrdered(Printed);  // without what was added on site
Printed asBuilt(Printed);    // and it says what was not used

TableColumn coverColumn(const QString &caption);
TableColumn taxClassColumn(double width);

// For the firm
Fact sexOf(const Printed &);
void billingAndTerms(VoucherPaper &);
QList<Fact> soldSums(const VoucherPaper &, const Printed &);  // for figures()

// For the user
QString withRefund(
    const QString &sentence, const Printed &, const QString &when);  // how a benefit is paid, if any
void billAndBenefit(VoucherPaper &, const QString &billCaption);
Yen moneyReceived(const Printed &);  // without what was discounted or set off

struct Received {  // what a receipt is for
  Yen sum = 0;
  Value day = {};  // none leaves room to write it
  bool operator==(const Received &) const = default;
};
Received received(QWidget *owner, const Printed &);                          // may ask which
VoucherPaper beginReceipt(const Printed &, const Copy &, const Received &);  // down to the sum
