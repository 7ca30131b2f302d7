// Home renovations. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TJIXYUKAI_denwa_frm);  // read-only renovation voucher dmDEN_NO; true when left to print
DOOR(TJYUTAKU_INFRM);       // print menu of the renovation dmDEN_NO

DOOR(TJYUTAKU_SINKIFRM);             // new renovation: dmDEN_NO, and in dmHAXTUTYU_INSATU_F what follows (AfterSave)
DOOR(TJIXYUTAKU_COPYFRM);            // the same, with the lines of dmDEN_NO
DOOR(TJIXYUKAI_henkou_frm);          // changes dmDEN_NO before its order; the same results
DOOR(TJIXYUKAI_henkouZUM_frm);       // changes dmDEN_NO after its order; the same results
DOOR(TJIXYUKAI_KANRIXYOU_frm);       // completes dmDEN_NO; true when it did, and the opener prints
DOOR(TJIXYUTAKU_KANHEN_FRM);         // changes the completed dmDEN_NO in its open month; true when saved
DOOR(TJIXYUKAI_henkou_AKAKURO_FRM);  // the same in a closed month, by red and black; dmDEN_NO is then the black one
DOOR(TJIXYUTAKU_MIKANRIXYOU_FRM);    // ordered works that are not completed; dmDEN_NO is the one opened last
