// Rental lines and running rentals. Behind each door: what goes in, what comes out. A dialog for one line takes and
// gives it as line.h says, and sets dmMEISAI_F to 1 when the line was registered.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trensyoufrm);            // enter or change a rental line before the order
DOOR(TrensyouDENfrm);         // show one voucher line with order, delivery and pickup details
DOOR(Ttanhaxtutixyuufrm2);    // confirm a line of an ordered voucher, above all its rental start
DOOR(Ttanhaxtutixyuufrmsin);  // add a line to an ordered voucher
DOOR(Trentarugensyohinfrm);   // change a user's running rentals, card data, suspension and end, in one save
DOOR(Trentanhenkoufrm);       // change or end one running line of the current month
DOOR(Ttaiinfrm2);             // resume for the service month being corrected
DOOR(Trentarugen_DENFRM);     // show a user's rentals of the current month
DOOR(Trentanhenkoufrm_T);     // add a line to a claim month being corrected
DOOR(Trentanhenkoufrm_k);     // change or end a line of a claim month being corrected
DOOR(THON_KIXYUSIFRM);        // list users with suspended rentals and start their resumption
DOOR(Trentanhenkoudenfrm);    // the line that was handed over, read only
