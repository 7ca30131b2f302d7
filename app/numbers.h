// Numbers that every workstation draws from one row. What was drawn is never given again, so gaps are normal.
#pragma once
#include "platform/database/database.h"

qint64 newNumber(Transaction &);  // of a voucher, a payment, an order, a report
qint64 newCode(Transaction &);    // of a user, a billing addressee, an office, a care manager, a supplier
qint64 newMasterCode(
    Transaction &);  // of a staff member, a maker, an item, a delivery kind, an action or its result
qint64 newProductCode(Transaction &);  // of a product
qint64 newInspection(Transaction &);   // of a rental's inspection
qint64 newPlanLine(Transaction &);     // of a visit in an action plan

// So many in a row: these give the first.
qint64 newNumbers(Transaction &, qint64 count);
qint64 newPlanLines(Transaction &, qint64 count);

qint64 drawn(qint64 (*number)(Transaction &));  // at once, for a record that is only being started
