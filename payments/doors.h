// Payments and receivables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TDEIRI_ITIRANN_frm);                // everything sold to and paid by one user
DOOR(TKOKUHO_NYUKINFRM);                 // book the month's federation payment per claim, show the rows
DOOR(TRIYOU_NYUKIN_FRM);                 // all payments of one user
DOOR(TJIMU_TIEXTUKUFUM);                 // office checks: collections, purchases, late pickups, ledger, payments
DOOR(TSONKIN_KENSAKU_FRM);               // approve or reject applications
DOOR(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM);  // decided write-offs of a period
DOOR(Tnyukindenwafrm);                   // shows the payment dmNYUDEN_NO for a sale or a renovation
DOOR(TRENNYUFRM1);                       // shows a user's payment dmNYUDEN_NO for rentals
DOOR(TRENNYUKOKUHODENWA);                // shows the federation's payment dmNYUDEN_NO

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
DOOR(Tnyukinkenfrm2);            // payments of sales and renovations paid from dmDAY11 to dmDAY22
DOOR(Tnyukinkensyorifrm);        // the same, by the day they were booked
DOOR(Tnyukinhibetufrm);          // the same, summed by day and kind
DOOR(Tnyukinkensekifrm);         // payments of the voucher dmDEN_NO, with its bill
DOOR(Tnyukindenfrm);             // the same in short, with the balance
DOOR(Tnyukinkenhonfrm);          // payments of the user dmHON_CODE for sales and renovations
DOOR(TYOHIN_DEIRI_FRM);          // his ledger of those

// From the rental office menu; the claim month is dmM_NEN, dmM_TUKI, the payment month dmFU_NEN, dmFU_TUKI
DOOR(TRIYOUSXYA_SEIKYU_INSAIfrm);  // bills; dmMEISAI_F asks for the invoice run
DOOR(TSEIKYU_INMAIN);              // the invoice run
DOOR(Tyubinitifrm);                // direct debits
DOOR(TRIYOU_SEIKYU_ZANTEI_MENU);   // corrections of bills
DOOR(TRENTARU_RIYOU_NYUKIN_FRM);   // enters users' payments
DOOR(TNYUKINKEN_MAINFRM);          // searches payments
DOOR(TNYUKIN_HENKOUFRM);           // corrects a user's payment
DOOR(TNYUKIN_HENKOUFRM2);          // corrects the federation's
DOOR(TSIHARAI_TUUTI_MENU_FRM);     // the decision notice that is due
DOOR(TNYUKIN_KAKUNIN_YO_FRM);      // a past notice
DOOR(TKOKU_NYUKIN_MENYU);          // the federation's payment that is due
DOOR(Tkoku_NYUKIN_KAKUNINFRM);     // a past one
DOOR(TKOKUHONYUKINSYOUSAI);        // what it paid for dmHON_CODE in dmNEN, dmTUKI
DOOR(TSEIKYU_DATA_FRM);            // claims by user
DOOR(ThokenSYA_SEIKYU_NYUKINFRm);  // claims by insurer
DOOR(TSONKIN_MENYU_FRM);           // write-offs
