// Demos. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TDEMOsyoufrm);           // edit one demo line with its rental charge
DOOR(Tdemorenfrm);            // decide one demo line: rental or pickup
DOOR(TDEMOsyouKANFRM);        // set the pickup request of a delivered demo line
DOOR(Tdemoitiranfrm);         // demo vouchers of a period
DOOR(Tinsatufrm2);            // print a demo's documents; delivery note marks it delivered
DOOR(Tdemosinkifrm);          // new demo voucher: user, terms, delivery, demo lines
DOOR(Tdemohenmenufrm);        // chooses change or switch to rental by the demo's stage
DOOR(TDEMOsyouHENfrm);        // one line of an ordered demo: recompute, set pickup destination
DOOR(TDEMO_KANRIXYOUFRM);     // demo delivery completion with pickup records and schedule
DOOR(TDEMO_MIKANRIXYOU_FRM);  // ordered demos not yet completed, opens completion
DOOR(TDEMO_ITIRAN_TAN_FRM);   // demos of a period and one staff member
DOOR(Tdemoitirankirikaefrm);  // demos of a period that were switched to rental
