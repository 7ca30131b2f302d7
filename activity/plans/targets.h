// Whom a plan's line is to visit, as the pickers hand it over.
#pragma once
#include "app/carried.h"

QList<Carried> plannedTarget();  // by the line's columns
bool handPlannedTarget(
    qint64 kind, qint64 code);  // from the card; without one everything is empty, and it is false
