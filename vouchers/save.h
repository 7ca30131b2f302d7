// What the saves of a voucher write. All of it can be written again after a save that failed.
#pragma once
#include "voucher.h"

void writeTotals(Record &header, const RowSet &lines);

// What the voucher changed of the user's data goes to the card; a user who was only typed in gets one, and his codes.
void writeCard(Transaction &, Voucher &);

void addOrder(RowSet &orders, const Voucher &, int line);  // HAXTUTIXYU_T

enum class Stage { Made = 11, Ordered = 12 };
void writeRental(Transaction &, Voucher &, Stage);  // header, lines, card and orders
