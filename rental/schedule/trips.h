// A delivery or a pickup is moved to another day or time.
#pragma once
#include "platform/database/row_set.h"

bool isDone(const Row &trip);
void refuseDone(const Row &trip);

// The trip has C_F, DEN_NO, SUB_NO, HON_CODE and KANRIXYOU_F; of its YOTEI_DAY and TIME2 only what was
// changed is written. The staff member's visit and a rental that would begin earlier go along, another line
// doesn't, however alike it is. Refuses when the trip was made or withdrawn meanwhile.
void moveTrip(Transaction &, const Edited &trip);
