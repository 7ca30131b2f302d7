// A voucher line on its way to a line dialog and back, through the data module. The voucher screens hand a line over,
// open its dialog and, when that was confirmed, take the line back:
//   handLine(lines[row]);
//   … the header's values that the dialog reads …
//   if (show<Trensyoufrm>(this)) takeLine(lines, row);
#pragma once
#include "platform/database/row_set.h"

void startLine();                       // a new line: nothing of the one before
void handLine(const Row &line);         // columns as in DEN_SUB
void takeLine(RowSet &lines, int row);  // all but its number, its place and its stage, which belong to the voucher
void rememberProduct();                 // of the line just taken, for the next line's "前入力"
