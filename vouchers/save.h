// What the saves of a voucher write. All of it can be written again after a save that failed.
#pragma once
#include "codes.h"
#include "voucher.h"

void writeTotals(Record &header, const RowSet &lines);

// What the voucher changed of the user's data goes to the card; a user who was only typed in gets one, and his codes.
void writeCard(Transaction &, Voucher &);

void addOrder(RowSet &orders, const Voucher &, int line);  // HAXTUTIXYU_T

void writeRental(Transaction &, Voucher &, Stage::Code);  // header, lines, card and orders
