// Rental vouchers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trentarumainfrm);            // rental sales menu: four tabs, gates of the monthly cycle
DOOR(Trentarusinkiuketukefrm);    // new rental voucher
DOOR(Trendenwafrm);               // read-only rental or demo voucher
DOOR(Trenhenf);                   // change a rental voucher before the order
DOOR(Trendenwasakujixyofrm);      // shows and deletes dmDEN_NO, which the opener found not completed
DOOR(Trenhenfrm2);                // change an ordered rental voucher
DOOR(TKEIYAKU_KAKUNINFRM);        // the delivered rentals of the user dmHON_CODE; refuses without any
DOOR(TKEIYAKUDENWA);              // dmDEN_NO as it stood at its delivery; true when left to print
DOOR(Trentaruitiranfrm);          // those entered from dmDAY11 to dmDAY22 and not completed; leaves dmDEN_NO
DOOR(Trentaruitiran_TAN_FRM);     // all of that period by dmSYAINCODE and dmSYAIN
DOOR(TRENTARU_MIKANRIXYOU_FRM);   // ordered rentals not yet delivered
DOOR(TGENZAIRENTARUSYOUHIN_FRM);  // who rents dmSYOHIN_CODE now; with dmTAN_H_F 1 they can be changed
DOOR(TRENTARU_FUBI_KAKUNINFRM);   // six deficiency lists of dmTANTOU_SYAINCODE and dmTANTOU_SYAIN
DOOR(TRENTARU_FUBI_KAKUNIN_ZEN_FRM);  // six deficiency lists, whole company
DOOR(THIWARI_KAKUNIN_FRM);            // users whose rental is charged by the day
