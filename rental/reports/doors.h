// The papers of a month's end, for the user dmHON_CODE. Each door opens its preview, or refuses when it has
// no lines.
#pragma once
#include "platform/forms/doors.h"

// Of this month
DOOR(Triyoufrm);                  // the fee guide
DOOR(Triyoufrm2);                 // the report to the care manager
DOOR(TRENTARU_HIKIAGE_ITAIIN);    // a pickup request to each supplier
DOOR(TRENHIKI_IN_FRM);            // the pickup note
DOOR(TRENTARU_HIKIAGE_JIRINFRM);  // the pickup receipt

// Of last month, after its service record dmDEN_NO was corrected
DOOR(TREN_HEN_HOU_INFRM);
DOOR(TRENTARU_HIKI_INGO);
DOOR(TRENHIKI_GOINFRM);
DOOR(TRENHIKI_JIXYURIXYOU_INFRM);

DOOR(TKEAMANE_HOUKOKU_INFRM);  // the report on the service record dmDEN_NO, of any month
