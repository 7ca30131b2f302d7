// The papers of a month's end, for one user. Each door opens its preview, or refuses when it has no lines.
#pragma once
#include "app/doors.h"

// Of this month
DOOR(Triyoufrm, takes(dmHON_CODE));                  // the fee guide
DOOR(Triyoufrm2, takes(dmHON_CODE));                 // the report to the care manager
DOOR(TRENTARU_HIKIAGE_ITAIIN, takes(dmHON_CODE));    // a pickup request to each supplier
DOOR(TRENHIKI_IN_FRM, takes(dmHON_CODE));            // the pickup note
DOOR(TRENTARU_HIKIAGE_JIRINFRM, takes(dmHON_CODE));  // the pickup receipt

// Of last month, after its service record was corrected
DOOR(TREN_HEN_HOU_INFRM, takes(dmDEN_NO));
DOOR(TRENTARU_HIKI_INGO, takes(dmHON_CODE, dmDEN_NO));
DOOR(TRENHIKI_GOINFRM, takes(dmHON_CODE, dmDEN_NO));
DOOR(TRENHIKI_JIXYURIXYOU_INFRM, takes(dmHON_CODE, dmDEN_NO));

DOOR(TKEAMANE_HOUKOKU_INFRM, takes(dmDEN_NO));  // the report on a service record of any month
