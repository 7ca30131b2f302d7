// The books go by this workstation's day: with a wrong one, a month is confirmed before its end, or missed.
// Only a server can tell.
#pragma once
#include "platform/database/database.h"

QString otherDayOfServer();  // a sentence with both days, where they differ
void confirmToday(
    Transaction &);  // before a run that closes a month: the clock may have jumped since the start
