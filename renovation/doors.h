// Home renovations. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TJIXYUKAI_denwa_frm);  // read-only renovation voucher, opened by nearly every subsystem
