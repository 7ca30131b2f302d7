// Orders, purchases and payables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Thaxtutixyufrm2);            // voucher's order lines confirmed, saved, order sheets printed
DOOR(Trenin_ha_frm);              // order sheet for the supplier dmSIIRESAKI_CODE of the rental or demo dmDEN_NO
DOOR(TYOU_JIXYU_HA_FRM);          // the same for a sale or renovation
DOOR(THAXTUTIXYU_MENTEFRM);       // decide order, contact, arrival date, delivery address of a line
DOOR(THAXTUTIXYU_MENTEDENWAFRM);  // read-only twin of the order-line dialog
DOOR(Thaxtutixyu_main_frm);       // order menu: reopen, stand-alone orders, order lists
DOOR(THAXTUTIXYUU_ITIRANfrm);     // ordered vouchers not yet delivered
DOOR(TKAIGO_SIIREFRM);            // payables menu with gates on the monthly cycle
