// Payments and receivables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"
#include "receivables/doors.h"

DOOR(TKOKUHO_NYUKINFRM);   // books the federation's payment of dmFU_NEN, dmFU_TUKI on dmKIJUN_DAY
DOOR(Tnyukindenwafrm);     // shows the payment dmNYUDEN_NO for a sale or a renovation
DOOR(TRENNYUFRM1);         // shows a user's payment dmNYUDEN_NO for rentals
DOOR(TRENNYUKOKUHODENWA);  // shows the federation's payment dmNYUDEN_NO

DOOR(Tnyukintfrm);               // a kind of payment: dmNYUKINSYURUI_F, dmNYUKINSYURUI, dmCRE_F
DOOR(Tnyukinitiranfrm);          // books payments of sales and renovations that are unpaid
DOOR(Tklnyukinitiranfrm);        // books what the card companies pay
DOOR(Tklnyukinitiranfrm2);       // the same for the company dmNYUKINSYURUI_F
DOOR(Tnyukintfrmc);              // a card company: dmNYUKINSYURUI_F, dmNYUKINSYURUI
DOOR(Tnyukindensakufrm);         // deletes the ordinary payment dmNYUDEN_NO
DOOR(TnyukindensakUAKAFRM);      // cancels it in a closed month, by a red one
DOOR(TnyukindensakuKUREURIfrm);  // cancels the payment by card dmNYUDEN_NO
DOOR(TKLnyukindensakufrm);       // deletes a card company's payment dmNYUDEN_NO, which settled dmNO_ID
DOOR(TKLnyukindensakuAKAFRM);    // cancels it in a closed month, by a red one

// From the rental office menu; the claim month is dmM_NEN, dmM_TUKI, the payment month dmFU_NEN, dmFU_TUKI
DOOR(TRIYOUSXYA_SEIKYU_INSAIfrm);  // bills; dmMEISAI_F asks for the invoice run
DOOR(TSEIKYU_INMAIN);              // the invoice run
DOOR(Tyubinitifrm);                // direct debits
DOOR(TRENTARU_RIYOU_NYUKIN_FRM);   // enters users' payments
DOOR(TNYUKIN_HENKOUFRM);           // corrects a user's payment
DOOR(TNYUKIN_HENKOUFRM2);          // corrects the federation's
DOOR(TSIHARAI_TUUTI_MENU_FRM);     // the decision notice that is due
DOOR(TNYUKIN_KAKUNIN_YO_FRM);      // a past notice
DOOR(TKOKU_NYUKIN_MENYU);          // the federation's payment that is due
DOOR(Tkoku_NYUKIN_KAKUNINFRM);     // a past one
DOOR(TKOKUHONYUKINSYOUSAI);        // what it paid for dmHON_CODE in dmNEN, dmTUKI
DOOR(TSEIKYU_SAIINSATUfrm);        // the invoice of dmHON_CODE once more, with its receipt where it has one

// Behind those
DOOR(TFURIKAEDAYHEN_FRM);            // moves the debit day of dmHON_CODE
DOOR(TSIHARAI_KEXTUTEI_KAKUNINFRM);  // registers the notice's breakdown
DOOR(TNYUKIN_YOTEI_FRM);             // confirms the notice as it opens
DOOR(TRENNYUFRMH);                   // corrects the user's payment dmNYUDEN_NO in place
DOOR(TRENNYUFRMAK);                  // by red and black
DOOR(TRENNYUKOKUHO2);                // the federation's in place
DOOR(TKOKUNYUKINAKAKURO_FRM);        // by red and black

// On no menu
DOOR(TRIYOUSXYA_SEIKYU_INFRM);  // a claim month's bills, computed afresh
DOOR(TRIYOUSYA_SEIKYU);         // the same with the month before
DOOR(TKOKUHo_NYUKIN3);          // books late payments of the federation
DOOR(Tkokuho_nyukin_inyufrm);   // reads its result files
DOOR(TKOKU_csvfrm);             // books last month's payment from them as it opens
DOOR(TKOKU_CSVTEISEI_FRM);      // what was booked for dmM_NEN, dmM_TUKI, beside the federation's total
