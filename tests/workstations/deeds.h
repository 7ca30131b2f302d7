// What two people may do to the books at the same moment, each at a workstation that is a process of its own.
#pragma once
#include "platform/database/database.h"

using Save = std::function<void(Transaction &)>;

Save opened(const QString &deed);  // on its day: reads what its screen would, and gives what its button saves
void makeDue(const QString &deed);

// tests --station DEED DATABASE LOCKS says "open", "written" or "refused", and "committed", and waits for a
// line before it writes and before it commits.
int workAtStation(const QString &deed, const QString &database, const QString &locks);
