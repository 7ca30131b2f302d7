// The lists of orders, purchases and payments on paper, where they have a title and columns of their own.
#pragma once
#include "app/staff.h"
#include "platform/forms/listing.h"
#include "platform/print/document.h"

struct ListPaper {
  QString title, period;
  QList<Field> columns;
  QSizeF paper = A4Across;
  QString mark = "（社内用）";
};
void preview(Listing &, const ListPaper &);  // the rows shown, in their order
Action printing(const ListPaper &);          // "印刷"

QList<Field> fieldsCaptioned(const QList<Field> &, const QString &captions);  // in this order; blanks part them
QList<Field> untotalled(QList<Field>);
QString fromTo(QDate first, QDate last);
QString supplierName(qint64 code);
