// Product sales, and what they share with renovations.
#pragma once
#include "vouchers/doors.h"

// Sales staff's menu: new, copy, change, complete and find product-sale and renovation vouchers
DOOR(Thanmainfrm);
// Office menu: cancel, delete, correct vouchers; invoices; payments and payment searches
DOOR(TYOUHIN_MAIN);

DOOR(Tyohin_sinki_frm, gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));  // new sale, and what follows (AfterSave)
// The same, with the lines of another
DOOR(Tyohin_COPY_FRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// Changes it before its order
DOOR(Tyohin_henkou_frm, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
// Changes it after its order
DOOR(Tyohin_henkouZUM_frm, takes(dmDEN_NO), gives(dmDEN_NO, dmHAXTUTYU_INSATU_F));
DOOR(Tyohin_KANRIXYOU_FRM, takes(dmDEN_NO));  // completes it; true when it did, and the opener prints
DOOR(Tyohin_denwa_frm, takes(dmDEN_NO));      // shows it; true when left to print

// Enters or changes the line in the data module
DOOR(TYOUHIN_SYOUHINT, takes(line), gives(line));
DOOR(TYOUHIN_SYOUHINT2, takes(line));  // shows a line that is ordered
DOOR(TYOUHIN_SYOUHIND, takes(line));   // shows a line with its order

DOOR(Tinsatufrm, takes(dmDEN_NO));                  // its print menu
DOOR(TYOHIN_DEN_INFRM, takes(dmDEN_NO));            // its voucher sheet
DOOR(TYOU_MITU_INFRM, takes(dmDEN_NO));             // its estimate
DOOR(TYOUHIN_NOUHIN_IN_FRM, takes(dmDEN_NO));       // its delivery note, for the user and for the shop
DOOR(TFUKUSI_YOUGU_RIXYOUSYU_IN, takes(dmDEN_NO));  // its receipt, the same

// For sales and renovations alike
DOOR(Tyohin_sakujiyu_frm, takes(dmDEN_NO));  // deletes a voucher, which is in no closed month
// Cancels it by a red voucher, and gives that
DOOR(Tyohin_SAKUJIXYO_AKAFRM, takes(dmDEN_NO), gives(dmDEN_NO));
// Completed unpaid vouchers awaiting their invoice; issues them all in one run
DOOR(Tyouhin_nouhin_itiranFRM);
DOOR(Tyouhin_seikyu_saiinfrm, takes(dmDEN_NO));  // its invoice once more, with what is paid
DOOR(Tyohindenfrm, takes(dmDEN_NO));             // a short look at it, with what is paid
// Changes it in the same short form, and confirms the customer's order
DOOR(Tyohinhenkoufrm1, takes(dmDEN_NO));
DOOR(Tdenken_eihenfrm);  // finds a voucher for that
// A staff member's in preparation, entered in a period
DOOR(Tdensakufrm, takes(dmSYAIN, dmSYAINCODE, dmDAY11, dmDAY22));

// Lists; each gives the voucher opened last
DOOR(Tyouhin_MIKANRIXYOU_FRM);  // ordered sales that are not delivered
// Of a kind, entered in a period
DOOR(TYOUHINJIXYUKAIITIRANFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmKENMEI_F), gives(dmDEN_NO));
// The same, of a staff member
DOOR(Tdenzenitiranfrm3, takes(dmSYAIN, dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmKENMEI_F),
    gives(dmDEN_NO));
