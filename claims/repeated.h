// What a month's record repeats of the user's card (customers/month_end.h), and its lines of the record.
#pragma once
#include "platform/database/row_set.h"

ColumnMap sameNames(const QString &columns);  // blanks between them

// A month's office and care manager stand on its lines alone. Whoever holds records keeps them beside each.
void keepOffices(RowSet &records);
const ColumnMap &officeOfMonth();

const ColumnMap &cardToRecord();
void repeatRecord(RowSet &lines, int line, const Row &record);
// The same for all stored lines of these records, with the office's address
void repeatRecords(Transaction &, const RowSet &records);
