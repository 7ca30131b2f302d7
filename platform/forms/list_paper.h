// A list on paper, where it has a title and columns of its own.
#pragma once
#include "listing.h"
#include "platform/print/document.h"

struct ListPaper {
  QString title, period;
  QList<Field> columns;
  QSizeF paper = A4Across;
  QString mark = "（社内用）";
};
void preview(Listing &, const ListPaper &, const QStringList &notes = {});  // the rows shown, in their order
Action printing(const ListPaper &, const QString &caption = "印刷");

QList<Field> fieldsCaptioned(
    const QList<Field> &, const QString &captions);  // in this order; blanks part them
QList<Field> untotalled(QList<Field>);
