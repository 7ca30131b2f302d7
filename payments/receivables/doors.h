// Who owes what and since when.
#pragma once
#include "app/doors.h"

DOOR(TJIMU_TIEXTUKUFUM);   // office checks: collections, purchases, late pickups, ledger, payments
DOOR(TNYUKINKEN_MAINFRM);  // searches payments

// Of a user
DOOR(TSYOKI_ZANTOUFRM, takes(dmHON_CODE));                  // enters his opening balance
DOOR(TSYOKI_ZANHENKOUFRM, takes(dmHON_CODE));               // changes it
DOOR(TDEIRI_ITIRANN_frm, takes(dmHON_CODE));                // his ledger: everything sold to him and paid
DOOR(TRENTARU_SEIRU_FRM, takes(dmHON_CODE));                // the same, of rentals and write-offs
DOOR(TYOHIN_DEIRI_FRM, takes(dmHON_CODE));                  // of sales and renovations
DOOR(TRIYOU_NYUKIN_FRM, takes(dmHON_CODE));                 // all his payments
DOOR(TRENNYUDENFRM12, takes(dmHON_CODE));                   // those for rentals
DOOR(TRENNYUDENFRM, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));  // his own for a claim month
DOOR(Tnyukinkenhonfrm, takes(dmHON_CODE));                  // those for sales and renovations
DOOR(TYOU_SYUKINRIYOU_FRM, takes(dmHON_CODE));              // his unpaid vouchers
// His bill of a month, while nothing is paid on it
DOOR(TRIYOPU_MINYUKIN_FRM, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));

// Payments of a period
DOOR(TNYUKIN_ITI_FRM, takes(dmDAY11, dmDAY22));                      // all, with the workbook
DOOR(TNYUKIN_ITI_SYORIBIFRM, takes(dmDAY11, dmDAY22));               // all, by the day they were booked
DOOR(TRENNYUDENFRM2, takes(dmDAY11, dmDAY22));                       // for rentals
DOOR(TRENNYUDENFRM1, takes(dmDAY11, dmDAY22));                       // the same, by the day they were booked
DOOR(Tnyukinkenfrm2, takes(dmDAY11, dmDAY22));                       // for sales and renovations
DOOR(Tnyukinkensyorifrm, takes(dmDAY11, dmDAY22));                   // the same, by the day they were booked
DOOR(TnyukinkenzenSfrm, takes(dmDAY11, dmDAY22, dmNYUKINSYURUI_F));  // of a kind
DOOR(TnyukinkenSfrm, takes(dmDAY11, dmDAY22, dmNYUKINSYURUI_F));     // the same, for sales and renovations
DOOR(Tnyukinkendayzenfrm, takes(dmDAY11, dmDAY22));                  // of one day
DOOR(Tnyukinkendayfrm, takes(dmDAY11, dmDAY22));                     // the same, for sales and renovations
DOOR(Tnyukinhibetuzenfrm, takes(dmDAY11, dmDAY22));                  // summed by day and kind
DOOR(Tnyukinhibetufrm, takes(dmDAY11, dmDAY22));                     // the same, for sales and renovations
DOOR(Tfurikomi_itifrm, takes(dmDAY11, dmDAY22));                     // summed by the firm's account
// Transfers into an account, in dmHON_CODE
DOOR(Tfurikomi_syousaifrm, takes(dmHON_CODE, dmFURIKOMI_SAKI, dmDAY11, dmDAY22));

DOOR(Tnyukinkensekifrm, takes(dmDEN_NO));  // payments of a voucher, with its bill
DOOR(Tnyukindenfrm, takes(dmDEN_NO));      // the same in short, with the balance
DOOR(Tmototyoufrm, takes(dmSHON_CODE));    // the vouchers billed to a payer

// The federation's claims, of a claim month
DOOR(TSEIKYU_DATA_FRM, takes(dmM_NEN, dmM_TUKI));                       // by user
DOOR(TSEIKYU_DATA_HOKENSYAFRM, takes(dmM_NEN, dmM_TUKI, dmHOKENSYA2));  // of an insurer
DOOR(ThokenSYA_SEIKYU_NYUKINFRm, takes(dmM_NEN, dmM_TUKI));             // summed by insurer
DOOR(TKOKUHo_NYUKIN2, takes(dmM_NEN, dmM_TUKI));                        // those that were paid
DOOR(TKOKUHo_NYUKINHOKENSYA, takes(dmM_NEN, dmM_TUKI, dmHOKENSYA2));    // the same, of an insurer
DOOR(ThokenSYA_NYUKINITIFRM, takes(dmM_NEN, dmM_TUKI));                 // the payments summed by insurer
DOOR(TKOKUHo_NYUKINTEI_FRM, takes(dmNEN, dmTUKI));                      // paid claims of a service month
DOOR(TKOKUHo_MINYUKINFRM);  // open claims of the claim months before last month
DOOR(TKOKUHO_MINYUFRM);     // all open claims

// What is still to come in; a twin shows it for one staff member
DOOR(TRIYOPU_MINYUKINFRM, takes(dmM_NEN, dmM_TUKI));  // the bills of a claim month
// Everything open, with the bills of that month
DOOR(TKIXYOUTUSYUKIN_YOTEIITIFRM, takes(dmM_NEN, dmM_TUKI));
DOOR(TKIXYOUTUSYUKIN_YOTEIITISYAINFRM, takes(dmSYAINCODE, dmM_NEN, dmM_TUKI));  // its twin
DOOR(TSYUKIN_ZENFRM);                                                           // collection schedule
DOOR(TSYUKIN_ZEN_TANFRM, takes(dmSYAINCODE));                                   // its twin
DOOR(TSYUKIN_TIEN_FRM);                                                         // what is overdue
DOOR(TSYUKIN_TIEN_TANTOUFRM, takes(dmSYAINCODE));                               // its twin
DOOR(Tyou_SYUKIN_YOTEI_FRM);                           // unpaid sales and renovations
DOOR(Tyou_SYUKIN_YOTEI_FRM2, takes(dmSYAINCODE));      // its twin
DOOR(Tyou_SYUKIN_YOTEI_SUKE_frm, takes(dmSYAINCODE));  // the twin for the schedule

// The balances of a month
DOOR(TURIKAKE_SIN_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));  // as they were stored
DOOR(TURIAKKE_YOUSAI_MENU, takes(dmMNO_ID));                // a stored one, by part
DOOR(TURIKAKE_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));      // computed afresh; it runs URIKAKENYUKIN itself
// Corrects that with which a user ended a month
DOOR(TURIKAKE_ZANSYUSEI_FRM, takes(dmHON_CODE, dmFIRSTDAY, dmZAN), gives(dmZAN));
DOOR(TKOKUHO_UTIWAKEFRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));       // what was claimed from the federation
DOOR(TKOKUHO_NYUKIN_KIKANFRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));  // what it paid
DOOR(TZANDAKA_SAKUSEI_WORKFRM);                                    // stores those of a month that is typed
DOOR(TSYOKIZANDAKA_ITIRAN);                                        // all opening balances

// Corrections of a month's balances
DOOR(TZANSYUSEI_FRM, takes(dmSENTAKU_DAY1));                 // enters them
DOOR(TZANSYUSEI_HENFRM, takes(dmSENTAKU_DAY1));              // changes them
DOOR(TURI_ZANDAKASYUSEI_ITIRANNFRM, takes(dmSENTAKU_DAY1));  // lists them
// Gives a new one in the data module
DOOR(TZANTOU_FRM, takes(dmSENTAKU_DAY1),
    gives(dmSYAIN, dmSYAINCODE, dmRIYOUSA_SEIKYU, dmKOU_SYUSEI, dmYOU_SYUSEI, dmKOKU_SYUSEI, dmSYUSEI_ZAN,
        dmMNO_ID, dmBIKOU));
// Changes one as its list has it
DOOR(TZANHENFRM,
    takes(dmSYAIN, dmSYAINCODE, dmRIYOUSA_SEIKYU, dmKOU_SYUSEI, dmYOU_SYUSEI, dmKOKU_SYUSEI, dmSYUSEI_ZAN,
        dmMNO_ID, dmBIKOU),
    gives(dmSYAIN, dmSYAINCODE, dmRIYOUSA_SEIKYU, dmKOU_SYUSEI, dmYOU_SYUSEI, dmKOKU_SYUSEI, dmSYUSEI_ZAN,
        dmBIKOU));
DOOR(TZANTOU_DENFRM, takes(dmMNO_ID));        // shows one
DOOR(THONKENMAINSAKUFRM, gives(dmHON_CODE));  // as THONKENMAINFRM, deleted cards included
DOOR(ThonzenkenSAKUfrm, gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO));  // as Thonzenkenfrm, likewise
DOOR(THON_FURI_SAKUFUKUMUFRM, takes(dmFURIGANA), gives(dmHON_CODE));   // as THON_FURI_SEKIFRM, likewise

// Corrections of the bills for a service month
DOOR(TRIYOU_SEIKYU_ZANTEI_MENU, takes(dmTOUGETU_FIRSTDAY));        // their menu
DOOR(TRIYOU_SEIKYU_TEISEI_SINKI_FRM, takes(dmTOUGETU_FIRSTDAY));   // enters them
DOOR(TRIYOU_SEIKYU_TEISEI_HENKOU_FRM, takes(dmTOUGETU_FIRSTDAY));  // changes them
// Gives a new one in the data module
DOOR(TRIYOU_ZAN_TEISEI_TOUROKUFRM, takes(dmTOUGETU_FIRSTDAY),
    gives(dmSYAIN, dmSYAINCODE, dmHON_CODE, dmSYUSEI_ZAN, dmBIKOU));
// Changes one as its list has it, or gives the next one of its bill
DOOR(TRIYOU_ZAN_TEISEI_HEN_FRM,
    takes(dmSYAIN, dmSYAINCODE, dmHON_CODE, dmTOUGETU_FIRSTDAY, dmSYUSEI_ZAN, dmBIKOU, dmMNO_ID, dmZAN,
        dmNYURIXYOKU_DAY),
    gives(dmSYAIN, dmSYAINCODE, dmSYUSEI_ZAN, dmBIKOU, dmMNO_ID, dmZAN, dmNYURIXYOKU_DAY));
DOOR(TRIYOU_SEIKYU_TEISEI_DEN_FRM, takes(dmKIKAN2_DAY1));  // lists those of a service month
DOOR(TRIYOU_ZAN_TEISEI_DEN_FRM, takes(dmHON_CODE, dmKIKAN2_DAY1, dmMNO_ID));  // shows one

// Write-offs
DOOR(TSONKIN_MENYU_FRM);          // their menu
DOOR(TSONKIN_TOUROKU_SINKI_FRM);  // enters applications
// Gives a new one in the data module
DOOR(TSONKIN_SINKI_FRM, gives(dmSYAIN, dmSYAINCODE, dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmDEN_NO,
                            dmM_KINGAKU, dmRIYOUSA_SEIKYU, dmNEN, dmTUKI, dmMIKOMI_NAIYOU));
// The applications of a period, to withdraw and print
DOOR(TSONKIN_KENSAKU_FRM1, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));
// Shows one, and whether it was withdrawn
DOOR(TSONKIN_SINKDENWA, takes(dmSAKU_F, dmMNO_ID), gives(dmSAKU_F));
DOOR(TSONKIN_KENSAKU_FRM);  // approves or rejects applications
// Decides one
DOOR(TSONKIN_SYOUNINFRM, takes(dmMNO_ID), gives(dmSYAIN, dmSYAINCODE, dmSYOUNIN_F, dmMIKOMI_NAIYOU));
// The decisions of a period
DOOR(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));
DOOR(TSONKIN_SYOUNINDENFRM, takes(dmMNO_ID));    // shows one
DOOR(TSONKIN_SYOUNIN_DEL_FRM, takes(dmMNO_ID));  // cancels an approval
