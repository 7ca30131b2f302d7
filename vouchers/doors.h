// What the line dialogs of all vouchers take beside their line, as line.h hands it.
#pragma once
#include "app/doors.h"

Kept userAndPayer();  // their names, addresses and telephones
Kept usersTerms();    // who pays what he rents, and which share
