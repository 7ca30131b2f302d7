// Product sales, and what they share with renovations. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Thanmainfrm);   // sales staff's menu: new, copy, change, complete and find product-sale and renovation
                     // vouchers
DOOR(TYOUHIN_MAIN);  // office menu: cancel, delete, correct vouchers; invoices; payments and payment searches

DOOR(Tyohin_sinki_frm);      // new sale: dmDEN_NO, and in dmHAXTUTYU_INSATU_F what follows (AfterSave)
DOOR(Tyohin_COPY_FRM);       // the same, with the lines of dmDEN_NO
DOOR(Tyohin_henkou_frm);     // changes dmDEN_NO before its order; the same results
DOOR(Tyohin_henkouZUM_frm);  // changes dmDEN_NO after its order; the same results
DOOR(Tyohin_KANRIXYOU_FRM);  // completes dmDEN_NO; true when it did, and the opener prints
DOOR(Tyohin_denwa_frm);      // shows dmDEN_NO; true when left to print

DOOR(TYOUHIN_SYOUHINT);   // enters or changes the line in the data module
DOOR(TYOUHIN_SYOUHINT2);  // shows a line that is ordered
DOOR(TYOUHIN_SYOUHIND);   // shows a line with its order

DOOR(Tinsatufrm);                  // print menu of the sale dmDEN_NO
DOOR(TYOHIN_DEN_INFRM);            // its voucher sheet
DOOR(TYOU_MITU_INFRM);             // its estimate
DOOR(TYOUHIN_NOUHIN_IN_FRM);       // its delivery note, for the user and for the shop
DOOR(TFUKUSI_YOUGU_RIXYOUSYU_IN);  // its receipt, the same

// For sales and renovations alike
DOOR(Tyohin_sakujiyu_frm);       // deletes dmDEN_NO, which is in no closed month
DOOR(Tyohin_SAKUJIXYO_AKAFRM);   // cancels dmDEN_NO by a red voucher; dmDEN_NO is then the red one
DOOR(Tyouhin_nouhin_itiranFRM);  // completed unpaid vouchers awaiting their invoice; issues them all in one
                                 // run
DOOR(Tyouhin_seikyu_saiinfrm);   // the invoice of dmDEN_NO once more, with what is paid
DOOR(Tyohindenfrm);              // a short look at dmDEN_NO, with what is paid
DOOR(Tyohinhenkoufrm1);          // changes dmDEN_NO in the same short form, and confirms the customer's order
DOOR(Tdenken_eihenfrm);          // finds a voucher for that
DOOR(Tdensakufrm);               // those in preparation of dmSYAINCODE, entered from dmDAY11 to dmDAY22

// Lists; each leaves the voucher opened last in dmDEN_NO
DOOR(Tyouhin_MIKANRIXYOU_FRM);   // ordered sales that are not delivered
DOOR(TYOUHINJIXYUKAIITIRANFRM);  // of the kind dmKENMEI_F, entered from dmKAIGONINTEI_DAY1 to
                                 // dmKAIGONINTEI_DAY2
DOOR(Tdenzenitiranfrm3);         // the same, of the staff member dmSYAINCODE
