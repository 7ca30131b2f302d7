// The way into the house.
#pragma once
#include "app/doors.h"

// Main form: sign-in with staff and password, first-start set-up of working dates
DOOR(TTANTOU_SENTAKU_FRM);
DOOR(TsyainLOGfrm, gives(dmSYAIN, dmSYAINCODE));  // staff picker of the sign-in, also takes the four rights
DOOR(TstartMENUFRM);  // start menu: five tabs, counters, unread mail, rights checks, opens every area
