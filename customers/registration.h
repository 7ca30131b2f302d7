// A new user's card (HON_MASTER) without windows.
#pragma once
#include "platform/database/row_set.h"

void addRegistrationRules(
    Record &user);  // shares, kind of rental and units follow the care level and who pays
