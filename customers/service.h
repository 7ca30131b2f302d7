// Care or prevention: a user's care level says by which service he rents (YOBOU_F), and his lines have its
// codes.
#pragma once
#include "platform/database/row_set.h"

// Each line takes that service's code for the same goods, 171003 or 671003, and keeps its price. Where the
// masters lack the code it stays, and the lists name it.
void followService(RowSet &lines, qint64 YOBOU_F);

// What these users rent by now, their HON_CODE with commas between.
void followServicesOf(Transaction &, const QString &users);
// For the save of a card, before its commit. While last month is not confirmed, it needs the lines as they
// were: they follow when it is.
void followServicesOf(Transaction &, qint64 HON_CODE);
