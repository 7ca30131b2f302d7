// A delivery or a pickup is moved to another day or time.
#pragma once
#include "platform/database/row_set.h"

bool isDone(const Row &trip);
void refuseDone(const Row &trip);

// With a trip that was planned for that day, another of its voucher's goes along for the same product, where
// it was due on the same day (PLANNED) and can't have come yet.
bool goesAlong(const Row &other, const Row &trip, QDate before);

// The trip has C_F, DEN_NO, SUB_NO, SYOHIN_CODE and KANRIXYOU_F; of its YOTEI_DAY and TIME2 only what was
// changed is written. The voucher's other lines of that product, the staff member's visit and a rental that
// would begin earlier go along. Refuses when the trip was made or withdrawn meanwhile.
void moveTrip(Transaction &, const Edited &trip);
