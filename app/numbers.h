// Numbers that every workstation draws from one row. What was drawn is never given again, so gaps are normal.
#pragma once
#include "platform/database/database.h"

qint64 newNumber(Transaction &);  // of a voucher, a payment, an order, a report
qint64 newCode(Transaction &);    // of a user, a billing addressee, an office, a care manager, a supplier
qint64 newInspection(Transaction &);
