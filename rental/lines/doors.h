// Rental lines and running rentals. Behind each door: what goes in, what comes out. A dialog for one line
// takes and gives it as line.h says, and sets dmMEISAI_F to 1 when the line was registered.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trensyoufrm);            // enter or change a rental line before the order
DOOR(TrensyouDENfrm);         // show one voucher line with order, delivery and pickup details
DOOR(Ttanhaxtutixyuufrm2);    // confirm a line of an ordered voucher, above all its rental start
DOOR(Ttanhaxtutixyuufrmsin);  // add a line to an ordered voucher

// Changes the running rentals and the card of dmHON_CODE; true, and dmSENTAKU2_F 1, when they were saved. It
// refuses until last month is confirmed.
DOOR(Trentarugensyohinfrm);
DOOR(Trentarugen_DENFRM);  // only shows them
DOOR(Trentanhenkoufrm);    // changes or ends one of their lines
DOOR(THON_KIXYUSIFRM);     // the users who are suspended, to be resumed

// The lines of a claim. Their days travel in dmRENTARU_DAY. Those that are changed also take the service
// month dmNEN, dmTUKI, and the user's dmHOKEN_RITU and dmYOBOU_KUBUN; they leave the month in
// dmKAIGONINTEI_DAY1 and 2.
DOOR(Trentanhenkoudenfrm);  // shows one
// A new one, from dmHIYOU_F, dmDEN_SEIKATUHOGO_F and dmRENTARU_DAY. It draws a number: dmDEN_NO, dmNYUDEN_NO.
DOOR(Trentanhenkoufrm_T);
// Changes or ends one. It takes dmHANTUKI_F (RentalStart), and the addresses of user and payer as
// handHeader() does.
DOOR(Trentanhenkoufrm_k);

// Decisions for all rentals of a user. Each is true, with dmKAKUTEI_F 1, when it was taken: decisionTaken()
// in decision.h then reads it. The period is in dmKIKAN_KEXTUTEI_F and dmRENTARU_KIKAN, the days in
// dmRENTARU_NISUU and dmRENTARU_DAY. They write nothing. These three take a day from dmKAIGONINTEI_DAY1 to
// dmKAIGONINTEI_DAY2:
DOOR(Tnyuinfrm);  // gives dmNYUIN_DAY, dmKIXYUSI_RIYU, dmKIXYUSI_CODE; with dmSTOP_F 1 it starts from them
DOOR(Ttaiinfrm);  // gives dmTAIIN_DAY, from dmNYUIN_DAY on; with dmSTOP_F 2 it starts from it
DOOR(Trensyurixyoufrm1);  // takes the addresses; gives the end with its reason, pickup day, time and address
// These three take one of the month dmNEN, dmTUKI, which they leave in dmKIKAN2_DAY1 and 2. They start from
// the decision that they are handed where its day is after dmKAIGONINTEI_DAY1.
DOOR(Tnyuinfrm2);  // from dmRENTARU_KAISIDAY on; sets dmHANTUKI_F
DOOR(Ttaiinfrm2);  // from the card's suspension dmKIJUN_DAY and the line's dmNYUIN_DAY on
// From dmRENTARU_KAISIDAY on, and from dmKAIGONINTEI_DAY1 to 2; sets dmHANTUKI_F. Gives
// dmRENTARU_SYURIXYOU_DAY, dmSYURIYOURIYU, dmSYURIYOU_CODE, dmHIKIAGE_DAY, dmHIKIAGE_TIME, and an empty
// pickup address.
DOOR(TRENSYURIXYOUFRM);
DOOR(TEND_TFRM);  // a reason to suspend or end: dmSYURIYOURIYU, dmSYURIYOU_CODE
