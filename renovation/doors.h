// Home renovations. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TJIXYUKAI_denwa_frm);  // read-only renovation voucher dmDEN_NO; true when left to print
DOOR(TJYUTAKU_INFRM);       // print menu of the renovation dmDEN_NO
