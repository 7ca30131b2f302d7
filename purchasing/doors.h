// Orders, purchases and payables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Thaxtutixyufrm2);       // voucher's order lines confirmed, saved, order sheets printed
DOOR(Trenin_ha_frm);         // order sheet for the supplier dmSIIRESAKI_CODE of the rental or demo dmDEN_NO
DOOR(TYOU_JIXYU_HA_FRM);     // the same for a sale or renovation
DOOR(THAXTUTIXYU_MENTEFRM);  // decide order, contact, arrival date, delivery address of a line
DOOR(THAXTUTIXYU_MENTEDENWAFRM);  // read-only twin of the order-line dialog
DOOR(Thaxtutixyu_main_frm);       // order menu: reopen, stand-alone orders, order lists
DOOR(THAXTUTIXYUU_ITIRANfrm);     // ordered vouchers not yet delivered
DOOR(ThaxtutixyDENFRM);           // the order of the completed voucher dmDEN_NO, only shown
DOOR(Tyou_HAXTUTIXYUFRM);  // contacts and arrival days of the sale or renovation dmDEN_NO; true when left to
                           // print

DOOR(THAXTUTIYU_TANDOKUFRM);     // new stand-alone order, with its sheet
DOOR(THAXTUTIYU_TANDOKUHENFRM);  // cancels the stand-alone order dmDEN_NO
DOOR(THAXTUTIYU_TANDOKUDENFRM);  // shows it
DOOR(Thaxtutixyutandokuinfrm);   // its order sheet
// Changes the order of the line dmSUB_NO (dmDEN_NO, dmSYOHIN_CODE), due on dmKAIGONINTEI_DAY1: dmH_F,
// dmNYUKAYOTEO_DAY
DOOR(THAXTUTIYU_TANDOKUHENYOTEI);
DOOR(THAXTUTIYU_KIKANFRM);   // lines ordered from dmKAIGONINTEI_DAY1 to dmKAIGONINTEI_DAY2
DOOR(THAXTUTIYU_SIIREFRM);   // those from dmSIIRESAKI_CODE
DOOR(THAXTUTIYU_TANTOUFRM);  // of these, those by dmSYAINCODE

DOOR(TKAIGO_SIIREFRM);           // payables menu with gates on the monthly cycle
DOOR(TSIIRE_NOUHIN_KAKUNINFRM);  // new purchases that wait for their inspection
DOOR(Trentaru_kakunin_frm);  // the suppliers with their rental purchases, for the closing of dmNEN, dmTUKI
DOOR(TRENTARU_NYUKO_KAKUNINFRM);  // those of dmSIIRESAKI_CODE after dmKAIGONINTEI_DAY1, up to
                                  // dmKAIGONINTEI_DAY2
DOOR(TSIIRE_HEN_FRM);             // changes or cancels the inspection of the purchase whose NO_ID is dmDEN_NO
DOOR(TSIIRE_DEN_FRM);             // shows the purchase dmNO_ID
DOOR(TNYUKO_KENSAK_zenDENWA);     // inspected purchases dated from dmKIKAN_DAY2 to dmFIRSTDAY
DOOR(TNYUKO_KENSAK_DENWA);        // those from dmSIIRESAKI_CODE
DOOR(TNYUKO_KENSAKU);             // those that were inspected on these days
DOOR(TSIIRE_SAGAKU_TANFRM);       // cost differences of dmSYAINCODE from dmKIKAN_DAY1 to dmKIKAN_DAY2

DOOR(TSIHARAI_SIN_MASTER_FRM);  // new payment to a supplier
DOOR(TSIHARAI_HENKOU_FRM);      // changes or deletes the payment dmDEN_NO
DOOR(TSIHARAI_DENWA_FRM);       // shows it
DOOR(TSIHARAI_KEN_FRM);         // payments from dmKIKAN2_DAY1 to dmKIKAN2_DAY2
DOOR(TSIHARAI_KEN_SIIREFRM);    // those to dmSIIRESAKI_CODE from dmKIKAN_DAY2 to dmFIRSTDAY

DOOR(TSIIRE_SIMEBI_FRM);  // begins the suppliers' closings of the month of dmKAIGONINTEI_DAY1, and lists them
DOOR(TSIIRE_SIMEBI_HENFRM);     // lists them again, with their amounts
DOOR(TNYUKO_KENSAK_SIME_FRM);   // closes dmSIIRESAKI_CODE for that month
DOOR(TKAIGAKE_HON_SIMEFRM);     // closes that month as a whole, and shows it
DOOR(TSIIRE_SIMEBI_DENFRM);     // the suppliers' closings of dmNEN, dmTUKI
DOOR(TKAIGAKE_HON_SIMEDENFRM);  // the month's closing of dmNEN, dmTUKI
// Leads to the purchases (dmM_SIIREGAKU) or payments (dmM_NYUKIN) of dmSIIRESAKI_CODE, dmKIKAN_DAY2 to
// dmFIRSTDAY
DOOR(TKAIGAKE_SENTAKU_FRM);
