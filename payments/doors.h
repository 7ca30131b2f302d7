// Payments and receivables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"
#include "receivables/doors.h"

DOOR(TKOKUHO_NYUKINFRM);   // book the month's federation payment per claim, show the rows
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
