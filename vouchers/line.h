// A voucher line on its way to a line dialog and back, through the data module. The voucher screens hand a
// line over, open its dialog and, when that was confirmed, take the line back:
//   dmdata.line = lines[row];
//   handHeader(header);
//   if (show<Tdialog>(this)) takeLine(lines, row);
#pragma once
#include "customers/terms.h"

void hand(const Terms &);  // by which a dialog charges its line
Terms handedTerms();

void startLine();                   // a new line: nothing of the one before
void startLine(const Row &header);  // the same, with all that it takes from its voucher
void handHeader(
    const Row &header);  // what every dialog reads: the insurance's share, the staff, the addresses
void handTerms(const Row &header);  // the voucher's period and public assistance, in place of the line's
// All but its number, its place and its stage, which belong to the voucher
void takeLine(RowSet &lines, int row);
void takeLine(RowSet &lines, int row, const Row &typed);

void handColumns(const Row &from, const ColumnMap &);  // into the line that is handed over

// Of a line, only where it is fetched from and by whom
void handPickupPlace(const Row &line);
void takePickup(RowSet &lines, int row);  // and when
