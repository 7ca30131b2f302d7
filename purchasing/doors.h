// Orders, purchases and payables.
#pragma once
#include "vouchers/doors.h"

DOOR(Thaxtutixyufrm2, takes(dmDEN_NO));  // voucher's order lines confirmed, saved, order sheets printed
DOOR(Trenin_ha_frm, takes(dmSIIRESAKI_CODE, dmDEN_NO));  // order sheet of a rental or demo for one supplier
DOOR(TYOU_JIXYU_HA_FRM, takes(dmSIIRESAKI_CODE, dmDEN_NO));  // the same for a sale or renovation
// Decide order, contact, arrival date, delivery address of a line
DOOR(THAXTUTIXYU_MENTEFRM, takes(line, userAndPayer(), dmKIKAN2_DAY1), gives(line));
// Read-only twin of the order-line dialog
DOOR(THAXTUTIXYU_MENTEDENWAFRM, takes(line, dmKIKAN2_DAY1));
DOOR(Thaxtutixyu_main_frm);                             // order menu: reopen, stand-alone orders, order lists
DOOR(THAXTUTIXYUU_ITIRANfrm, takes(dmDAY11, dmDAY22));  // ordered vouchers not yet delivered
DOOR(ThaxtutixyDENFRM, takes(dmDEN_NO));                // the order of a completed voucher, only shown
// Contacts and arrival days of a sale or renovation; true when left to print
DOOR(Tyou_HAXTUTIXYUFRM, takes(dmDEN_NO));

DOOR(THAXTUTIYU_TANDOKUFRM);                      // new stand-alone order, with its sheet
DOOR(THAXTUTIYU_TANDOKUHENFRM, takes(dmDEN_NO));  // cancels a stand-alone order
DOOR(THAXTUTIYU_TANDOKUDENFRM, takes(dmDEN_NO));  // shows it
DOOR(Thaxtutixyutandokuinfrm, takes(dmDEN_NO));   // its order sheet
// Changes the order of a line that is due on a day
DOOR(THAXTUTIYU_TANDOKUHENYOTEI, takes(dmSENTAKU_DAY1, dmSYOHIN_CODE, dmDEN_NO, dmSUB_NO),
    gives(dmNYUKAYOTEO_DAY, dmH_F));
DOOR(THAXTUTIYU_KIKANFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // lines ordered in a period
// Those from one supplier
DOOR(THAXTUTIYU_SIIREFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSIIRESAKI_CODE));
// Of these, those by one staff member
DOOR(THAXTUTIYU_TANTOUFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSIIRESAKI_CODE));

DOOR(TKAIGO_SIIREFRM);           // payables menu with gates on the monthly cycle
DOOR(TSIIRE_NOUHIN_KAKUNINFRM);  // new purchases that wait for their inspection
// The suppliers with their rental purchases, for a month's closing
DOOR(Trentaru_kakunin_frm, takes(dmNEN, dmTUKI));
// Those of one after the first day, up to the second
DOOR(TRENTARU_NYUKO_KAKUNINFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSIIRESAKI_CODE));
DOOR(TSIIRE_HEN_FRM, takes(dmDEN_NO));  // changes or cancels the inspection of a purchase
DOOR(TSIIRE_DEN_FRM, takes(dmNO_ID));   // shows a purchase
DOOR(TNYUKO_KENSAK_zenDENWA, takes(dmKIKAN_DAY2, dmFIRSTDAY));  // inspected purchases dated in a period
DOOR(TNYUKO_KENSAK_DENWA, takes(dmSIIRESAKI_CODE, dmKIKAN_DAY2, dmFIRSTDAY));  // those from one supplier
DOOR(TNYUKO_KENSAKU, takes(dmKIKAN_DAY2, dmFIRSTDAY));  // those that were inspected on these days
// A staff member's cost differences of a period
DOOR(TSIIRE_SAGAKU_TANFRM, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));

DOOR(TSIHARAI_SIN_MASTER_FRM);                                // new payment to a supplier
DOOR(TSIHARAI_HENKOU_FRM, takes(dmDEN_NO));                   // changes or deletes a payment
DOOR(TSIHARAI_DENWA_FRM, takes(dmDEN_NO));                    // shows it
DOOR(TSIHARAI_KEN_FRM, takes(dmKIKAN2_DAY1, dmKIKAN2_DAY2));  // payments of a period
DOOR(TSIHARAI_KEN_SIIREFRM, takes(dmSIIRESAKI_CODE, dmKIKAN_DAY2, dmFIRSTDAY));  // those to one supplier

// Begins the suppliers' closings of a month, and lists them
DOOR(TSIIRE_SIMEBI_FRM, takes(dmSENTAKU_DAY1));
DOOR(TSIIRE_SIMEBI_HENFRM, takes(dmSENTAKU_DAY1));  // lists them again, with their amounts
// Closes one supplier for that month
DOOR(TNYUKO_KENSAK_SIME_FRM, takes(dmSENTAKU_DAY1, dmSIIRESAKI_CODE));
DOOR(TKAIGAKE_HON_SIMEFRM, takes(dmSENTAKU_DAY1));    // closes that month as a whole, and shows it
DOOR(TSIIRE_SIMEBI_DENFRM, takes(dmNEN, dmTUKI));     // the suppliers' closings of a month
DOOR(TKAIGAKE_HON_SIMEDENFRM, takes(dmNEN, dmTUKI));  // the month's closing
// Leads to the purchases (dmM_SIIREGAKU) or payments (dmM_NYUKIN) of a supplier's period
DOOR(TKAIGAKE_SENTAKU_FRM,
    takes(dmSIIRESAKI_CODE, dmSIIRESAKI_NAME, dmM_SIIREGAKU, dmKIKAN_DAY2, dmFIRSTDAY, dmM_NYUKIN));
