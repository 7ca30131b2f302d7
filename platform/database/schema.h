// A database's definition is a folder:
// - tables/: tables, sequences and indexes as they stand today
// - objects/: a file for each view, procedure, function and trigger, and for the computed columns of a table
// - rows.sql: what a new database holds
// - steps/: what older databases lack, in numbered files ("017-name.sql"), each done once
// - checksums: a line for each step and for each change of an object; their number is the version
//
// A new database is made from what stands today. An older one does the steps that it hasn't seen; if its
// version is older, all objects are made again. Each part is one transaction.
//
// Steps change tables and rows, and ask no view. A released one never changes: add another, and write the new
// column into tables/ too, as the last of its table; a test holds that both ways lead to the same database.
// An object is changed in its file. Objects stand in any order: whatever needs another is made after it.
//
// Beside plain SQL a step and rows.sql may say
//   load 'reference/banks.tsv' into BANK_T (BANK_CODE, MANK_NAME);
// whose lines are rows, with columns parted by tabs and NULL for an empty one.
// After "alter table" or "alter view", the views that take "*" of it have the new columns too.
#pragma once
#include "database.h"

// Asked whenever the line to the server was gone and is back: what it throws keeps the program from going on.
inline std::function<void()> whenBack;

bool databaseExists(const Place &);
bool isUpToDate(
    Connection &, const QString &definition);  // throws for a database that a newer program has worked on
bool isUpToDate(const Place &, const QString &definition);
DatabaseError neverFinished(const Place &);  // where the server itself stopped during the first start

// Both say in Japanese what went wrong and what to do. An embedded file is then as it was; a server keeps the
// steps that were done, and the next start goes on from there. A server's database is updated only while
// nobody is in it.
void createDatabase(const Place &, const QString &definition);
void updateDatabase(
    const Place &, const QString &definition);  // an embedded file stays beside it as FILE.before-NUMBER
