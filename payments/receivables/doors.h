// Who owes what and since when. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TJIMU_TIEXTUKUFUM);   // office checks: collections, purchases, late pickups, ledger, payments
DOOR(TNYUKINKEN_MAINFRM);  // searches payments

// Of the user dmHON_CODE
DOOR(TSYOKI_ZANTOUFRM);      // enters his opening balance; takes dmHON_NAME and dmHIHOKENNNO too
DOOR(TSYOKI_ZANHENKOUFRM);   // changes it
DOOR(TDEIRI_ITIRANN_frm);    // his ledger: everything sold to him and paid
DOOR(TRENTARU_SEIRU_FRM);    // the same, of rentals and write-offs
DOOR(TYOHIN_DEIRI_FRM);      // of sales and renovations
DOOR(TRIYOU_NYUKIN_FRM);     // all his payments
DOOR(TRENNYUDENFRM12);       // those for rentals
DOOR(TRENNYUDENFRM);         // his own for the claim month dmM_NEN, dmM_TUKI
DOOR(Tnyukinkenhonfrm);      // those for sales and renovations
DOOR(TYOU_SYUKINRIYOU_FRM);  // his unpaid vouchers
DOOR(TRIYOPU_MINYUKIN_FRM);  // his bill of dmM_NEN, dmM_TUKI, while nothing is paid on it

// Payments from dmDAY11 to dmDAY22
DOOR(TNYUKIN_ITI_FRM);         // all, with the workbook
DOOR(TNYUKIN_ITI_SYORIBIFRM);  // all, by the day they were booked
DOOR(TRENNYUDENFRM2);          // for rentals
DOOR(TRENNYUDENFRM1);          // the same, by the day they were booked
DOOR(Tnyukinkenfrm2);          // for sales and renovations
DOOR(Tnyukinkensyorifrm);      // the same, by the day they were booked
DOOR(TnyukinkenzenSfrm);       // of the kind dmNYUKINSYURUI_F
DOOR(TnyukinkenSfrm);          // the same, for sales and renovations
DOOR(Tnyukinkendayzenfrm);     // of one day
DOOR(Tnyukinkendayfrm);        // the same, for sales and renovations
DOOR(Tnyukinhibetuzenfrm);     // summed by day and kind
DOOR(Tnyukinhibetufrm);        // the same, for sales and renovations
DOOR(Tfurikomi_itifrm);        // summed by the firm's account
DOOR(Tfurikomi_syousaifrm);    // transfers into the account dmHON_CODE, named dmFURIKOMI_SAKI

DOOR(Tnyukinkensekifrm);  // payments of the voucher dmDEN_NO, with its bill
DOOR(Tnyukindenfrm);      // the same in short, with the balance
DOOR(Tmototyoufrm);       // the vouchers billed to dmSHON_CODE

// The federation's claims, of the claim month dmM_NEN, dmM_TUKI
DOOR(TSEIKYU_DATA_FRM);            // by user
DOOR(TSEIKYU_DATA_HOKENSYAFRM);    // of the insurer dmHOKENSYA2
DOOR(ThokenSYA_SEIKYU_NYUKINFRm);  // summed by insurer
DOOR(TKOKUHo_NYUKIN2);             // those that were paid
DOOR(TKOKUHo_NYUKINHOKENSYA);      // the same, of the insurer dmHOKENSYA2
DOOR(ThokenSYA_NYUKINITIFRM);      // the payments summed by insurer
DOOR(TKOKUHo_NYUKINTEI_FRM);       // paid claims of the service month dmNEN, dmTUKI
DOOR(TKOKUHo_MINYUKINFRM);         // open claims of the claim months before last month
DOOR(TKOKUHO_MINYUFRM);            // all open claims

// What is still to come in; a twin for one staff member takes dmSYAINCODE
DOOR(TRIYOPU_MINYUKINFRM);               // the bills of the claim month dmM_NEN, dmM_TUKI
DOOR(TKIXYOUTUSYUKIN_YOTEIITIFRM);       // everything open, with the bills of that month
DOOR(TKIXYOUTUSYUKIN_YOTEIITISYAINFRM);  // its twin
DOOR(TSYUKIN_ZENFRM);                    // collection schedule
DOOR(TSYUKIN_ZEN_TANFRM);                // its twin
DOOR(TSYUKIN_TIEN_FRM);                  // what is overdue
DOOR(TSYUKIN_TIEN_TANTOUFRM);            // its twin
DOOR(Tyou_SYUKIN_YOTEI_FRM);             // unpaid sales and renovations
DOOR(Tyou_SYUKIN_YOTEI_FRM2);            // its twin
DOOR(Tyou_SYUKIN_YOTEI_SUKE_frm);        // the twin for the schedule

// The balances of the month from dmKIKAN_DAY1 to dmKIKAN_DAY2
DOOR(TURIKAKE_SIN_FRM);          // as they were stored
DOOR(TURIAKKE_YOUSAI_MENU);      // the stored one dmMNO_ID, by part
DOOR(TURIKAKE_FRM);              // computed afresh; it runs URIKAKENYUKIN itself
DOOR(TURIKAKE_ZANSYUSEI_FRM);    // corrects dmZAN, with which dmHON_CODE ended the month of dmFIRSTDAY
DOOR(TKOKUHO_UTIWAKEFRM);        // what was claimed from the federation
DOOR(TKOKUHO_NYUKIN_KIKANFRM);   // what it paid
DOOR(TZANDAKA_SAKUSEI_WORKFRM);  // stores those of a month that is typed
DOOR(TSYOKIZANDAKA_ITIRAN);      // all opening balances

// Corrections of the balances of the month that begins on dmKAIGONINTEI_DAY1
DOOR(TZANSYUSEI_FRM);                 // enters them
DOOR(TZANSYUSEI_HENFRM);              // changes them
DOOR(TURI_ZANDAKASYUSEI_ITIRANNFRM);  // lists them
DOOR(TZANTOU_FRM);                    // gives a new one in the data module
DOOR(TZANHENFRM);                     // takes dmMNO_ID as its list has it, and gives it changed
DOOR(TZANTOU_DENFRM);                 // shows dmMNO_ID
DOOR(THONKENMAINSAKUFRM);             // as THONKENMAINFRM, deleted cards included
DOOR(ThonzenkenSAKUfrm);              // as Thonzenkenfrm, likewise
DOOR(THON_FURI_SAKUFUKUMUFRM);        // as THON_FURI_SEKIFRM, likewise

// Corrections of the bills for the service month that begins on dmTOUGETU_FIRSTDAY
DOOR(TRIYOU_SEIKYU_ZANTEI_MENU);        // their menu; takes the claim month dmM_NEN, dmM_TUKI
DOOR(TRIYOU_SEIKYU_TEISEI_SINKI_FRM);   // enters them
DOOR(TRIYOU_SEIKYU_TEISEI_HENKOU_FRM);  // changes them
DOOR(TRIYOU_ZAN_TEISEI_TOUROKUFRM);     // gives a new one in the data module
DOOR(TRIYOU_ZAN_TEISEI_HEN_FRM);        // takes that of dmHON_CODE as its list has it, and gives it changed
DOOR(TRIYOU_SEIKYU_TEISEI_DEN_FRM);     // lists those of the service month dmKIKAN2_DAY1
DOOR(TRIYOU_ZAN_TEISEI_DEN_FRM);        // shows that of dmHON_CODE among them

// Write-offs; a period is dmKAIGONINTEI_DAY1 to dmKAIGONINTEI_DAY2
DOOR(TSONKIN_MENYU_FRM);          // their menu
DOOR(TSONKIN_TOUROKU_SINKI_FRM);  // enters applications
DOOR(TSONKIN_SINKI_FRM);          // gives a new one in the data module
DOOR(TSONKIN_KENSAKU_FRM1);       // the applications of a period, to withdraw and print
DOOR(TSONKIN_SINKDENWA);          // shows dmMNO_ID; gives dmSAKU_F
DOOR(TSONKIN_KENSAKU_FRM);        // approves or rejects applications
DOOR(TSONKIN_SYOUNINFRM);         // decides dmMNO_ID: dmSYOUNIN_F, dmMIKOMI_NAIYOU, dmSYAIN, dmSYAINCODE
DOOR(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM);  // the decisions of a period
DOOR(TSONKIN_SYOUNINDENFRM);             // shows that of dmMNO_ID
DOOR(TSONKIN_SYOUNIN_DEL_FRM);           // cancels the approval of dmMNO_ID
