// Demos.
#pragma once
#include "vouchers/doors.h"

// Vouchers, true when they were saved
DOOR(Tdemosinkifrm, gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));  // a new demo, and what follows (AfterSave)
// Leads to the change that fits the demo's stage, or to the switch, and to what follows
DOOR(Tdemohenmenufrm, takes(dmDEN_NO));
DOOR(Tdemohenkoumaefrm, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));  // change before the order
DOOR(Tdemohenkoufrm2, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));    // change after the order
DOOR(TDEMO_KANRIXYOUFRM, takes(dmDEN_NO));  // complete the delivery, which plans the pickups
// Change after the delivery: above all the day of the pickups
DOOR(TDEMO_KANRIXYOU_HENFRM, takes(dmDEN_NO));
DOOR(Trenhenfrm1, takes(dmDEN_NO), gives(dmTEISEI_KUBUN));  // switch to a rental; gives AfterSwitch

// One line
// Enter or change it before the order
DOOR(TDEMOsyoufrm, takes(line, userAndPayer(), lastLine, usersTerms(), dmYOBOU_KUBUN), gives(line));
// Confirm an ordered one
DOOR(TDEMOsyouHENfrm, takes(line, userAndPayer(), usersTerms(), dmYOBOU_KUBUN), gives(line));
// Say where a delivered one is fetched from
DOOR(TDEMOsyouKANFRM, takes(line, userAndPayer(), dmYOBOU_KUBUN), gives(line));
// Decide it: rented or fetched
DOOR(Tdemorenfrm, takes(line, userAndPayer(), usersTerms(), dmYOBOU_KUBUN), gives(line));

// Lists
DOOR(Tdemoitiranfrm, takes(dmDAY11, dmDAY22), gives(dmDEN_NO));  // demos of a period
DOOR(TDEMO_ITIRAN_TAN_FRM, takes(dmSYAINCODE, dmDAY11, dmDAY22),
    gives(dmDEN_NO));  // the same of a staff member
// Those that became rentals and left something to fetch
DOOR(Tdemoitirankirikaefrm, takes(dmDAY11, dmDAY22));
DOOR(TDEMO_MIKANRIXYOU_FRM);  // demos that await their order or their completion, and the way to it

// Papers
DOOR(Tinsatufrm2, takes(dmDEN_NO));    // the menu of a demo's
DOOR(Tdemodeninfrm, takes(dmDEN_NO));  // the voucher sheet
DOOR(TDEMONOUFRM, takes(dmDEN_NO));    // delivery notes, each followed by a receipt (TDEMO_JIXYURIXYOUINFRM)
DOOR(TDEMO_HIKITORIIRAI_FRM, takes(dmDEN_NO));  // a pickup request to each supplier
DOOR(TDEMOHIKIAGE_JIXYUFRM, takes(dmDEN_NO));   // pickup receipts
DOOR(Tdemo_HIKI_INFRM, takes(dmDEN_NO));        // pickup notes
DOOR(Treninfrm, takes(dmDEN_NO));               // an estimate of the rental

DOOR(Tidemonsatufrm, takes(dmDEN_NO));             // the menu for what is left to fetch after a switch
DOOR(TDEMO_HIKI_INKIRIFRM, takes(dmDEN_NO));       // its pickup requests
DOOR(TDEMOJIXYURIXYOU_KEIRIFRM, takes(dmDEN_NO));  // its pickup receipts
DOOR(TDEMO_HIKI_INSATUFRM, takes(dmDEN_NO));       // its pickup notes
