// The way into the house.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTANTOU_SENTAKU_FRM);  // main form: sign-in with staff and password, first-start set-up of working dates
DOOR(TsyainLOGfrm);         // staff picker of the sign-in, also takes the four rights
DOOR(TstartMENUFRM);        // start menu: five tabs, counters, unread mail, rights checks, opens every area
