// Home renovations.
#pragma once
#include "vouchers/doors.h"

// A renovation voucher, read-only; true when left to print
DOOR(TJIXYUKAI_denwa_frm, takes(dmDEN_NO));
DOOR(TJYUTAKU_INFRM, takes(dmDEN_NO));  // its print menu

// New renovation, and what follows (AfterSave)
DOOR(TJYUTAKU_SINKIFRM, gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// The same, with the lines of another
DOOR(TJIXYUTAKU_COPYFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// Changes it before its order
DOOR(TJIXYUKAI_henkou_frm, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// Changes it after its order
DOOR(TJIXYUKAI_henkouZUM_frm, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
DOOR(TJIXYUKAI_KANRIXYOU_frm, takes(dmDEN_NO));  // completes it; true when it did, and the opener prints
DOOR(TJIXYUTAKU_KANHEN_FRM, takes(dmDEN_NO));    // changes it, completed, in its open month; true when saved
// The same in a closed month, by red and black; gives the black one
DOOR(TJIXYUKAI_henkou_AKAKURO_FRM, takes(dmDEN_NO), gives(dmDEN_NO));

// Enters or changes the line in the data module
DOOR(TJIXYUTAKU_SYOUHINFRM, takes(line), gives(line));
DOOR(TJIXYUTAKU_SYOUHINFRM2, takes(line));  // shows a line that is ordered
// Checks a line at the completion: used or not, how many, at what cost
DOOR(TJIXYUTAKU_SYOUHINTZ, takes(line), gives(line));
// Enters one at or after the completion, with a cost but no price
DOOR(TJIXYUTAKU_SYOHIN_T, takes(line), gives(line));
DOOR(TJIXYUTAKU_SYOUHINDFRM, takes(line));  // shows a line with its order

// Its papers
DOOR(TJIXYUTAKU_SEKISA_INFRM, takes(dmDEN_NO));     // voucher sheet
DOOR(TJIXYUTAKU_KANRIXYOU_INFRM, takes(dmDEN_NO));  // the same, with the planned and the final profit
DOOR(TJIXYU_MITUMORI_INFRM, takes(dmDEN_NO));       // estimate
DOOR(TKOUJI_KAN_HOU_INFRM, takes(dmDEN_NO));  // completion report for the user, confirmation for the shop
DOOR(TJIXYUTAKU_RIXYOUSYU_INFRM, takes(dmDEN_NO));  // receipt, for both
DOOR(TjiXYUTAKU_SINSEIKAKUNININ, takes(dmDEN_NO));  // what the application for the benefit needs
DOOR(TJIXYUTAKU_UIWAKE_IN, takes(dmDEN_NO));        // the works by room and kind

DOOR(Tkouji_yotei_frm);                                        // all open works
DOOR(Tkouji_yotei_frm2, takes(dmKIKAN2_DAY1, dmKIKAN2_DAY2));  // those planned in a period
// The same, of a staff member
DOOR(Tkouji_yotei_frm4, takes(dmSYAIN, dmSYAINCODE, dmKIKAN2_DAY1, dmKIKAN2_DAY2));
DOOR(Tkouji_yoteiKAKO_frm, takes(dmKIKAN2_DAY1, dmKIKAN2_DAY2));  // of that period, the completed ones too
// Ordered works that are not completed; gives the one opened last
DOOR(TJIXYUTAKU_MIKANRIXYOU_FRM, gives(dmDEN_NO));
