// What a daily report's lines write outside the report. Only
// what differs between two saves is made or taken back.
#pragma once
#include "platform/database/database.h"

// The lines as they were stored before this save, and as
// they are now. Each keeps the numbers of what it has made.
void writeConsequences(Transaction &, const Row &header, const Rows &before, const Rows &after);

// Where the staff member's next day starts. Called before the header is written.
void moveOdometer(Transaction &, const Row &header);
bool standsIn(const Rows &others, const Row &line, const QStringList &columns);  // with the same values there
