// The month until which a claim is held: KIGEN_NEN and KIGEN_TUKI, with its reason in FB_MESSAGE.
#pragma once
#include "platform/database/month.h"
#include "platform/forms/screen.h"

QWidget *heldUntilBoxes(Screen &, Record &hold);
Month deadlineIn(const Row &hold);      // refuses while a part of it is empty
void requireDeadline(const Row &hold);  // also once it is over, and without its reason
void changeDeadline(Transaction &, const Row &hold);
