// Home renovations. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TJIXYUKAI_denwa_frm);  // read-only renovation voucher dmDEN_NO; true when left to print
DOOR(TJYUTAKU_INFRM);       // print menu of the renovation dmDEN_NO

DOOR(TJYUTAKU_SINKIFRM);     // new renovation: dmDEN_NO, and in dmHAXTUTYU_INSATU_F what follows (AfterSave)
DOOR(TJIXYUTAKU_COPYFRM);    // the same, with the lines of dmDEN_NO
DOOR(TJIXYUKAI_henkou_frm);  // changes dmDEN_NO before its order; the same results
DOOR(TJIXYUKAI_henkouZUM_frm);       // changes dmDEN_NO after its order; the same results
DOOR(TJIXYUKAI_KANRIXYOU_frm);       // completes dmDEN_NO; true when it did, and the opener prints
DOOR(TJIXYUTAKU_KANHEN_FRM);         // changes the completed dmDEN_NO in its open month; true when saved
DOOR(TJIXYUKAI_henkou_AKAKURO_FRM);  // the same in a closed month, by red and black; dmDEN_NO is then the
                                     // black one

DOOR(TJIXYUTAKU_SYOUHINFRM);   // enters or changes the line in the data module
DOOR(TJIXYUTAKU_SYOUHINFRM2);  // shows a line that is ordered
DOOR(TJIXYUTAKU_SYOUHINTZ);    // checks a line at the completion: used or not, how many, at what cost
DOOR(TJIXYUTAKU_SYOHIN_T);     // enters one at or after the completion, with a cost but no price
DOOR(TJIXYUTAKU_SYOUHINDFRM);  // shows a line with its order

// Papers of dmDEN_NO
DOOR(TJIXYUTAKU_SEKISA_INFRM);     // voucher sheet
DOOR(TJIXYUTAKU_KANRIXYOU_INFRM);  // the same, with the planned and the final profit
DOOR(TJIXYU_MITUMORI_INFRM);       // estimate
DOOR(TKOUJI_KAN_HOU_INFRM);        // completion report for the user, confirmation for the shop
DOOR(TJIXYUTAKU_RIXYOUSYU_INFRM);  // receipt, for both
DOOR(TjiXYUTAKU_SINSEIKAKUNININ);  // what the application for the benefit needs
DOOR(TJIXYUTAKU_UIWAKE_IN);        // the works by room and kind

DOOR(Tkouji_yotei_frm);            // all open works
DOOR(Tkouji_yotei_frm2);           // those planned from dmKIKAN2_DAY1 to dmKIKAN2_DAY2
DOOR(Tkouji_yotei_frm4);           // the same, of the staff member dmSYAINCODE, dmSYAIN
DOOR(Tkouji_yoteiKAKO_frm);        // of that period, the completed ones too
DOOR(TJIXYUTAKU_MIKANRIXYOU_FRM);  // ordered works that are not completed; dmDEN_NO is the one opened last
