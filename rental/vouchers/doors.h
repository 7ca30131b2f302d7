// Rental vouchers.
#pragma once
#include "app/doors.h"

DOOR(Trentarumainfrm);  // rental sales menu: four tabs, gates of the monthly cycle
DOOR(Trentarusinkiuketukefrm, gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));  // new rental voucher
DOOR(Trendenwafrm, takes(dmDEN_NO), gives(dmDEMOREN_F));              // read-only rental or demo voucher
// Change a rental voucher before the order
DOOR(Trenhenf, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// Shows and deletes a voucher, which the opener found not completed
DOOR(Trendenwasakujixyofrm, takes(dmDEN_NO));
// Change an ordered rental voucher
DOOR(Trenhenfrm2, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
DOOR(TKEIYAKU_KAKUNINFRM, takes(dmHON_CODE));  // the delivered rentals of a user; refuses without any
DOOR(TKEIYAKUDENWA, takes(dmDEN_NO));  // a rental as it stood at its delivery; true when left to print
// Those entered in a period and not completed; gives the one opened last
DOOR(Trentaruitiranfrm, takes(dmDAY11, dmDAY22), gives(dmDEN_NO));
// All of a period and a staff member
DOOR(Trentaruitiran_TAN_FRM, takes(dmSYAIN, dmSYAINCODE, dmDAY11, dmDAY22), gives(dmDEN_NO));
DOOR(TRENTARU_MIKANRIXYOU_FRM);  // rentals not yet delivered, or not even ordered
// Who rents a product now; with dmTAN_H_F 1 they can be changed
DOOR(TGENZAIRENTARUSYOUHIN_FRM, takes(dmSYOHIN_CODE, dmTAN_H_F));
// Six deficiency lists of a staff member
DOOR(TRENTARU_FUBI_KAKUNINFRM, takes(dmTANTOU_SYAINCODE, dmTANTOU_SYAIN));
DOOR(TRENTARU_FUBI_KAKUNIN_ZEN_FRM);  // six deficiency lists, whole company
DOOR(THIWARI_KAKUNIN_FRM);            // users whose rental is charged by the day
