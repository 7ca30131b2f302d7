// What a month of one line was agreed as: for it alone (KOBETU_KIKAN_F), or with its end (SYURIXYOU_KIKAN_F).
// What follows from both, and from his stays, agreedPeriod tells (decision.h).
#pragma once
#include "platform/database/row_set.h"
#include "vouchers/codes.h"

struct Agreed {
  qint64 period = Period::Full;
  bool stands = false;  // somebody has charged it so although less was agreed for all

  qint64 beside(qint64 others) const { return stands ? period : std::max(others, period); }
  bool operator==(const Agreed &) const = default;
};

Agreed agreedAlone(const Row &line);  // until something else counts, too, as it is charged
void agree(RowSet &lines, int row, const Agreed &alone);

Agreed agreedWithEnd(
    const Row &line);  // as the contract says (vouchers/contract.h), unless somebody has chosen
bool isEndChosen(const Row &line);
void agreeWithEnd(RowSet &lines, int row, const Agreed &);
void leaveEndToContract(RowSet &lines, int row);
// It ends, or on another day. What was chosen stands, as long as the contract says the same of both days.
void moveEnd(RowSet &lines, int row, const Row &was);
