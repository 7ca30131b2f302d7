// A delivery or a pickup is moved to another day or time.
#pragma once
#include "platform/database/row_set.h"

bool isDone(const Row &trip);

// Before they are moved, all at once: what was completed comes on another day, and so it hasn't come yet.
void takeMovedBack(Transaction &, const QList<Edited> &trips);

// The trip has C_F, DEN_NO, SUB_NO, HON_CODE and KANRIXYOU_F; of its YOTEI_DAY and TIME2 only what was
// changed is written. The staff member's visit and a rental that would begin earlier go along, another line
// doesn't, however alike it is. False when a colleague has made or withdrawn the trip meanwhile: that is
// told, and holds up no other.
bool moveTrip(Transaction &, const Edited &trip);
