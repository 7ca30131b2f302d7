// The lists of rentals that something else counts or shows, too.
#pragma once
#include "platform/forms/listing.h"

List undeliveredRentals(qint64 staff = 0);  // 0 is the whole firm
void changeUndelivered(Screen &, const Row &voucher);
List rentalsByDay();  // 日割, in this month
List contractsOf(qint64 HON_CODE);
