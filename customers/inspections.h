// The half-yearly inspection that a user's card names. Once its month is planned, it stands in the schedule
// of whoever looks after him, and the card names the next one.
#pragma once
#include "activity/codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

inline const Choices inspectionKinds{
    {Activity::FirstInspection, "初回10日後点検"}, {Activity::HalfYearInspection, "6ヶ月点検"}};

// With the confirmation of the month before: all that are due by its end, for who still rents on their day
void planInspections(Transaction &, Month);

// What that has not found, before the commit: his card has another day, or he has begun to rent.
void planInspection(Transaction &, qint64 HON_CODE);

// For saveCard, once the card is stored. While one is still to be made, a day that is nearer to it than to
// the next one puts that off, as if it had been moved in the schedule.
void moveInspection(Transaction &, const Row &before, const Row &now);
