// What a daily report's lines write outside the report. Only
// what differs between two saves is made or taken back.
#pragma once
#include "platform/database/database.h"

// The lines as they were stored before this save, and as
// they are now. Each keeps the numbers of what it has made.
void writeConsequences(Transaction &, const Row &header, const Rows &before, const Rows &after);

void moveOdometer(Transaction &, const Row &header);  // where the next day starts; before the header is written
bool standsIn(const Rows &others, const Row &line, const QStringList &columns);  // with the same values there
