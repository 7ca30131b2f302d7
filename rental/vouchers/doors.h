// Rental vouchers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trentarumainfrm);                // rental sales menu: four tabs, gates of the monthly cycle
DOOR(Trentarusinkiuketukefrm);        // new rental voucher
DOOR(Trendenwafrm);                   // read-only rental or demo voucher
DOOR(Trenhenf);                       // change a rental voucher before the order
DOOR(Trendenwasakujixyofrm);          // show and delete a voucher not yet completed
DOOR(Trenhenfrm2);                    // change an ordered rental voucher
DOOR(TKEIYAKU_KAKUNINFRM);            // completed rental vouchers of one user
DOOR(TKEIYAKUDENWA);                  // contract as it stood at delivery completion
DOOR(Trentaruitiranfrm);              // rental vouchers of a period, all staff
DOOR(Trentaruitiran_TAN_FRM);         // rental vouchers of a period, one staff member
DOOR(TRENTARU_MIKANRIXYOU_FRM);       // ordered rentals not yet delivered
DOOR(TGENZAIRENTARUSYOUHIN_FRM);      // users now renting one product
DOOR(TRENTARU_FUBI_KAKUNINFRM);       // six deficiency lists, one staff member
DOOR(TRENTARU_FUBI_KAKUNIN_ZEN_FRM);  // six deficiency lists, whole company
DOOR(THIWARI_KAKUNIN_FRM);            // users whose rental is charged by the day
