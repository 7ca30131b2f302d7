// A database is built, and brought up to date later, by numbered steps: files "017-name.sql" in one folder,
// each done once and in one transaction. Beside plain SQL a step may say
//   load 'banks.tsv' into BANK_T (BANK_CODE, MANK_NAME);
// whose lines are rows, with columns parted by tabs and NULL for an empty one.
// After "alter table" or "alter view", the views that take "*" of it have the new columns too.
// A table can be filled only in the step after the one that
// makes it. A released step never changes: add another.
#pragma once
#include "database.h"

// Asked whenever the line to the server was gone and is back: what it throws keeps this program from going
// on.
inline std::function<void()> whenBack;

bool databaseExists(const Place &);
bool isUpToDate(
    const Place &, const QString &steps);    // throws for a database that a newer program has worked on
DatabaseError neverFinished(const Place &);  // where the server itself stopped during the first start

// Both say in Japanese what went wrong and what to do. An embedded file is then as it was; a server keeps the
// steps that were done, and the next start goes on from there. A server's database is updated only while
// nobody is in it.
void createDatabase(const Place &, const QString &steps);
void updateDatabase(
    const Place &, const QString &steps);  // an embedded file stays beside it as FILE.before-NUMBER
