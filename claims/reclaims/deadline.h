// The boxes for the month until which a claim is held.
#pragma once
#include "platform/forms/screen.h"

QWidget *heldUntilBoxes(Screen &, Record &hold);  // KIGEN_NEN, KIGEN_TUKI
