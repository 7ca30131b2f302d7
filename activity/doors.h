// Daily reports, schedules, prospects, mail. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTAISYOU_TFRM);  // a target kind: dmTAISXYOU_CODE, its name in dmHON_NAME
DOOR(TTAISYOU_FRM);   // the same: dmHOUMON_CODE, dmHOUMON_BUNRUI
DOOR(TKOUDOU_T_FRM);  // an action for the target kind dmTAISXYOU_CODE: dmKOUDOU_CODE, dmKOUDOU, dmBUNRUI_F

// Daily reports and action plans
DOOR(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM);  // whole action history of one customer
DOOR(TNYIXTUPOU_DENWA_FRM);             // shows the daily report dmDEN_NO
DOOR(TJIXTUSI_KEIKAKUDENWA);        // the plan of dmSYAINCODE and the month dmFIRSTDAY, as it was at the stage dmCRE_F
DOOR(TJIXTUSI_KEIKAKUDENWASINFRM);  // the same plan as it stands now

// Mail
DOOR(TMAIL_SOUFRM2);          // about a record: opened by the calls of mail.h
DOOR(TMAIL_SOUFRM);           // to named staff, a department or all
DOOR(TMAIL_HENSINFRM);        // reads and answers the mail dmDEN_NO; true when it was marked as read
DOOR(TMAIL_DENFRM);           // only shows it
DOOR(TMAIK_JIXYUSINFRM);      // received by dmSYAINCODE from dmKAIGONINTEI_DAY1 to dmKAIGONINTEI_DAY2
DOOR(TMAIK_SOUSINRIREKIITI);  // sent, the same
DOOR(TMAIL_KENFRM);           // a subject: dmKENMEI_F, dmKENMEI

// The schedule of dmTANTOU_SYAINCODE. What the three dialogs confirm is taken by schedules/items.h.
DOOR(TCARENDERFRM);           // the month of dmKAIGONINTEI_DAY2
DOOR(TSUKE_NYU_HONFRM);       // from dmKIKAN_DAY2 to dmFIRSTDAY
DOOR(TSUKE_NYU_BUNFRM);       // the same, of the kind dmRENDAN_F, whose name is dmSTATEMONO
DOOR(TSUKE_MENTEFRM);         // adds, changes and deletes items
DOOR(TYOTEI_SINKI_FRM);       // a new item
DOOR(TYOTEI_HENKOU_FRM);      // changes one
DOOR(TYOTEI_TOUROKUCARDfrm);  // a new one for the customer that handConcerned() handed

// Prospects. Prospects::hand() fills what the lists read; addProspect() takes what the two dialogs confirm.
DOOR(Tmikomi_sinki_frm);           // a new one of dmSYAINCODE
DOOR(Tmikomi_sinki_CARDfrm);       // a new one for the customer that handConcerned() handed
DOOR(Tmikomi_mente_RIYOU_FRM);     // adds and deletes those of the user dmHON_CODE, dmHON_NAME, dmHIHOKENNNO
DOOR(TMIKOMI_ITIRANFRM);           // the open ones of dmSYAINCODE, with their months
DOOR(TMIKOMI_ITIRANKIKANFRM);      // of dmSYAINCODE, due in dmM_NEN and dmM_TUKI
DOOR(TMIKOMI_ITIRANKIKANIKOUFRM);  // of dmSYAINCODE, due from dmKIKAN2_DAY1 on, which is in that month
DOOR(TMIKOMI_ITIRANZENFRM);        // everybody's, due from dmKIKAN2_DAY1 on
DOOR(TMIKOMI_ITIRANZENKIKANFRM);   // everybody's, due in dmM_NEN and dmM_TUKI
DOOR(TMIKOMI_TA_FRM);              // of the office or care manager dmHON_CODE
DOOR(TMIKOMI_SYUKEIFRM);           // the open ones, added up by staff member
DOOR(TMIKOMI_KOUMOKU_BUNFRM);      // those of the scope dmSYOUNIN_F, added up by item
DOOR(TMIKOMI_KOUMOKU_SYOUSAI);     // those of them with dmKENMEI_F and dmMIKOMI_KOUMOKU_CODE

// Addresses. One is dmYUBIN, dmADDRESS, dmTATEMONO and dmSYAIN; many stand in ADRESINSATUWORK.
DOOR(TATENATANFRM);        // of the user or office dmHON_NAME
DOOR(TKEAATENAINTANFRM);   // of the care manager in focus, at the office dmSYSSETU_NME
DOOR(Tatenainmainfrm);     // of many users or offices
DOOR(TatenaKEAINMAINFRM);  // of many care managers
DOOR(TFAXINFRM);           // a fax's cover sheet for the office in focus, with dmSISETU_TEL, dmFAX, dmKEAMANENAME
