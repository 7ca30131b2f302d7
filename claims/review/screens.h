// What the review's screens share.
#pragma once
#include "app/carried.h"
#include "doors.h"
#include "platform/forms/listing.h"
#include "review.h"

void handReview(Month);       // with its payment month and its first day
void loadCase(Record &line);  // the decision line or application dmMNO_ID, with its STANDING units

void viewRecord(Screen &, const Row &, const QString &without = "売上が、ありません");  // the one in its D_N
QList<Search> claimSearches(const QString &byCode, const QString &insuredNumberColumn);
