// For the dialogs of a line that is sold or built in.
#pragma once
#include "line_dialog.h"
struct Voucher;

QList<Field> soldProduct();      // what it is, from whom
QList<LinePanel> soldFigures();  // price, sales, profit
extern const QStringList soldTyped;
QList<LinePick> soldPicks();  // product, item, tax class, supplier, maker

// Whether the line counts for the benefit: two ticks, always opposite. For LineForm::decisions.
QWidget *coverTicks(LineDialog &, const QString &title, const QString &uninsured);
QString undecidedCover();  // for LineForm::startsAt: the ticks, while neither is set

void pickSoldProduct(LineDialog &);  // of the item chosen on an empty line; else an item first
void pickItem(LineDialog &);
// In the data module, for a new line: as all goods are taxed; 0 where they differ. A discount keeps it.
void proposeTaxClass(const RowSet &lines);
void takeTaxClass(RowSet &lines, int row, const Row &from);
void takeSoldProduct(RowSet &lines, int row);  // one piece of what the picker has left in the data module

Case coverMissing(const Row &line);
Case insuresNothing(const Voucher &);   // though 保険適用 says so: it was chosen after the goods, say
Case taxClassMissing(const Row &line);  // it would be sold for nothing
Case discountAboveZero(const Row &line);
