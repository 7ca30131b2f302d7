// Payments and receivables.
#pragma once
#include "app/doors.h"
#include "receivables/doors.h"

// Books the federation's payment of a month on a day
DOOR(TKOKUHO_NYUKINFRM, takes(dmKIJUN_DAY, dmFU_NEN, dmFU_TUKI));
DOOR(Tnyukindenwafrm, takes(dmNYUDEN_NO));     // shows a payment for a sale or a renovation
DOOR(TRENNYUFRM1, takes(dmNYUDEN_NO));         // shows a user's payment for rentals
DOOR(TRENNYUKOKUHODENWA, takes(dmNYUDEN_NO));  // shows the federation's payment

DOOR(Tnyukintfrm, gives(dmNYUKINSYURUI, dmNYUKINSYURUI_F));  // a kind of payment
DOOR(Tnyukinitiranfrm);    // books payments of sales and renovations that are unpaid
DOOR(Tklnyukinitiranfrm);  // books what the card companies pay
DOOR(Tklnyukinitiranfrm2, takes(dmNYUKINSYURUI_F));           // the same for one company
DOOR(Tnyukintfrmc, gives(dmNYUKINSYURUI, dmNYUKINSYURUI_F));  // a card company
DOOR(Tnyukindensakufrm, takes(dmNYUDEN_NO));                  // deletes an ordinary payment
DOOR(TnyukindensakUAKAFRM, takes(dmNYUDEN_NO));               // cancels it in a closed month, by a red one
DOOR(TnyukindensakuKUREURIfrm, takes(dmNYUDEN_NO));           // cancels a payment by card
DOOR(TKLnyukindensakufrm, takes(dmNYUDEN_NO));                // deletes a card company's payment
DOOR(TKLnyukindensakuAKAFRM, takes(dmNYUDEN_NO));             // cancels it in a closed month, by a red one

// From the rental office menu; the claim month is dmM_NEN, dmM_TUKI, the payment month dmFU_NEN, dmFU_TUKI
// Bills; dmMEISAI_F asks for the invoice run
DOOR(TRIYOUSXYA_SEIKYU_INSAIfrm, takes(dmM_NEN, dmM_TUKI, dmSAISEIKYU_KUBUN), gives(dmMEISAI_F));
DOOR(TSEIKYU_INMAIN, takes(dmM_NEN, dmM_TUKI));                // the invoice run
DOOR(Tyubinitifrm, takes(dmM_NEN, dmM_TUKI));                  // direct debits
DOOR(TRENTARU_RIYOU_NYUKIN_FRM);                               // enters users' payments
DOOR(TNYUKIN_HENKOUFRM);                                       // corrects a user's payment
DOOR(TNYUKIN_HENKOUFRM2);                                      // corrects the federation's
DOOR(TSIHARAI_TUUTI_MENU_FRM);                                 // the decision notice that is due
DOOR(TNYUKIN_KAKUNIN_YO_FRM, takes(dmFU_NEN, dmFU_TUKI));      // a past notice
DOOR(TKOKU_NYUKIN_MENYU);                                      // the federation's payment that is due
DOOR(Tkoku_NYUKIN_KAKUNINFRM, takes(dmFU_NEN, dmFU_TUKI));     // a past one
DOOR(TKOKUHONYUKINSYOUSAI, takes(dmHON_CODE, dmNEN, dmTUKI));  // what it paid for a user's month
// A user's invoice once more, with its receipt where it has one
DOOR(TSEIKYU_SAIINSATUfrm, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));

// Behind those
DOOR(TFURIKAEDAYHEN_FRM, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));  // moves the debit day of a user
DOOR(TSIHARAI_KEXTUTEI_KAKUNINFRM, takes(dmFU_NEN, dmFU_TUKI));  // registers the notice's breakdown
DOOR(TNYUKIN_YOTEI_FRM, takes(dmFU_NEN, dmFU_TUKI));             // confirms the notice as it opens
DOOR(TRENNYUFRMH, takes(dmNYUDEN_NO));                           // corrects a user's payment in place
DOOR(TRENNYUFRMAK, takes(dmNYUDEN_NO));                          // by red and black
DOOR(TKOKUHo_NYUKIN3);                     // books late payments of the federation, and cancelled ones anew
DOOR(TRENNYUKOKUHO2, takes(dmNYUDEN_NO));  // the federation's in place
DOOR(TKOKUNYUKINAKAKURO_FRM, takes(dmNYUDEN_NO));  // by red and black

// On no menu
DOOR(TRIYOUSXYA_SEIKYU_INFRM, takes(dmM_NEN, dmM_TUKI));  // a claim month's bills, computed afresh
DOOR(TRIYOUSYA_SEIKYU, takes(dmM_NEN, dmM_TUKI));         // the same with the month before
DOOR(Tkokuho_nyukin_inyufrm);                             // reads its result files
DOOR(TKOKU_csvfrm);                                       // books last month's payment from them as it opens
// What was booked for a month, beside the federation's total
DOOR(TKOKU_CSVTEISEI_FRM, takes(dmM_NEN, dmM_TUKI));
