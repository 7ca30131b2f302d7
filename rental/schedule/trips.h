// A delivery or a pickup is moved to another day or time.
#pragma once
#include "platform/database/row_set.h"

bool isDone(const Row &trip);
void refuseDone(const Row &trip);

// SQL: on which day the trip Y of the line S goes, with goingCodes. Whoever found nobody says in his daily
// report when he comes again: then. The planned day stays, so a report that is corrected or deleted needs no
// more, until a person moves the trip.
extern const QString goesOn;
extern const Parameters goingCodes;

// With a trip that goes on that day, another of its voucher's goes along for the same product, where it was
// to go on the same day (PLANNED) and can't have come yet.
bool goesAlong(const Row &other, const Row &trip, QDate before);

// The trip has C_F, DEN_NO, SUB_NO, SYOHIN_CODE and KANRIXYOU_F; of its YOTEI_DAY and TIME2 only what was
// changed is written. The voucher's other lines of that product, the staff member's visit and a rental that
// would begin earlier go along. Refuses when the trip was made or withdrawn meanwhile.
void moveTrip(Transaction &, const Edited &trip);
