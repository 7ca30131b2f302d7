// Demos. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

// Vouchers. All but the new one take dmDEN_NO; all leave it, and are true when they were saved.
DOOR(Tdemosinkifrm);       // a new demo; dmHAXTUTYU_INSATU_F says what is to follow
DOOR(Tdemohenmenufrm);     // leads to the change that fits the demo's stage, or to the switch, and to what
                           // follows
DOOR(Tdemohenkoumaefrm);   // change before the order; dmHAXTUTYU_INSATU_F
DOOR(Tdemohenkoufrm2);     // change after the order; dmHAXTUTYU_INSATU_F
DOOR(TDEMO_KANRIXYOUFRM);  // complete the delivery, which plans the pickups
DOOR(TDEMO_KANRIXYOU_HENFRM);  // change after the delivery: above all the day of the pickups
DOOR(Trenhenfrm1);             // switch to a rental; dmTEISEI_KUBUN AfterSwitch

// One line, taken and given as vouchers/line.h says
DOOR(TDEMOsyoufrm);     // enter or change it before the order
DOOR(TDEMOsyouHENfrm);  // confirm an ordered one
DOOR(TDEMOsyouKANFRM);  // say where a delivered one is fetched from
DOOR(Tdemorenfrm);      // decide it: rented or fetched

// Lists. The period is dmDAY11 to dmDAY22; dmDEN_NO is left as the voucher opened last.
DOOR(Tdemoitiranfrm);         // demos of a period
DOOR(TDEMO_ITIRAN_TAN_FRM);   // the same of the staff member dmSYAINCODE
DOOR(Tdemoitirankirikaefrm);  // those that became rentals and left something to fetch
DOOR(TDEMO_MIKANRIXYOU_FRM);  // ordered demos that await their completion, and the way to it

// Papers of the voucher dmDEN_NO
DOOR(Tinsatufrm2);             // the menu of a demo's
DOOR(Tdemodeninfrm);           // the voucher sheet
DOOR(TDEMONOUFRM);             // delivery notes, each followed by a receipt (TDEMO_JIXYURIXYOUINFRM)
DOOR(TDEMO_HIKITORIIRAI_FRM);  // a pickup request to each supplier
DOOR(TDEMOHIKIAGE_JIXYUFRM);   // pickup receipts
DOOR(Tdemo_HIKI_INFRM);        // pickup notes
DOOR(Treninfrm);               // an estimate of the rental

DOOR(Tidemonsatufrm);             // the menu for what is left to fetch after a switch
DOOR(TDEMO_HIKI_INKIRIFRM);       // its pickup requests
DOOR(TDEMOJIXYURIXYOU_KEIRIFRM);  // its pickup receipts
DOOR(TDEMO_HIKI_INSATUFRM);       // its pickup notes
