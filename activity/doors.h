// Daily reports, schedules, prospects, mail. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTAISYOU_TFRM);  // a target kind: dmTAISXYOU_CODE, its name in dmHON_NAME
DOOR(TTAISYOU_FRM);   // the same: dmHOUMON_CODE, dmHOUMON_BUNRUI
DOOR(TKOUDOU_T_FRM);  // an action for the target kind dmTAISXYOU_CODE: dmKOUDOU_CODE, dmKOUDOU, dmBUNRUI_F

// Daily reports. A line travels to its dialogs and back as reports/line.h says.
DOOR(TTANTOU_NIXTUPOUKANRENFRM);  // the menu of dmTANTOU_SYAINCODE
DOOR(TNYIXTUPOU_SINKI_FRM);  // that staff member's new report of dmNYURIXYOKU_DAY; when saved, it is dmDEN_NO
DOOR(TNYIXTUPOU_HENKOU_FRM);      // changes the report dmDEN_NO
DOOR(TNYIXTUPOU_DENWA_FRM);       // shows it; true when it was left by its button
DOOR(TNYIXTUPOU_DENWA_FRM1);      // a superior checks it
DOOR(TNIXTUPOU_INFRM);            // offers its print
DOOR(TNIXTUPOU_NAIYOU_FRM);       // a new line
DOOR(TNIXTUPOU_NAIYOU_HEN_FRM);   // changes one
DOOR(TNIXTUPOU_NAIYOU_DENWAFRM);  // shows one
DOOR(TNIXTUPOU_NYUHONJITUFRM);    // a schedule item of dmTANTOU_SYAINCODE from dmKIKAN_DAY2 to dmFIRSTDAY:
                                  // dmYOTEI_NOID
DOOR(TSUKE_NYU_JIXTUSI);          // the same, of the plans of dmSYAINCODE from dmFIRSTDAY on
DOOR(TSUKE_NYU_TA_FRM);           // the same, of the customer dmHON_CODE
DOOR(Ttenken_reibun_FRM);         // a sentence for an inspection's report: dmKOUDOU_NAIYOU
DOOR(TCARENDER_frm);              // a day: dmKAIGONINTEI_DAY1
DOOR(TNIXTUPOU_KAKOITI_FRM);      // the reports of dmSYAINCODE from dmKIKAN2_DAY1 to dmKIKAN2_DAY2
DOOR(TNIXTUPOU_CHECK_FRM);        // everybody's, to be checked

// Their analyses, from dmKAIGONINTEI_DAY1 to dmKAIGONINTEI_DAY2
DOOR(TNIXTUPOU_BUNSEKIFRM);               // the managers' menu; takes nothing
DOOR(TNIXTUPOU_BUNSEKI_SYAIN);            // of dmSYAINCODE
DOOR(TNIXTUPOU_BUNSEKI_ZEN);              // of the firm
DOOR(TNIXTUPOU_BUNSEKI_FRM);              // the firm's actions, with bar charts
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM);  // the lines of dmSYAINCODE and the target kind dmTAISXYOU_CODE
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_FRM);     // those of them with dmKOUDOU_CODE
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM);  // everybody's of that kind
DOOR(TNIXTUPOU_BUNSEKI_SYOUSAI_frm);      // everybody's of that kind and action
DOOR(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM);    // of all times, of the customer dmHON_CODE

// The action plan of dmSYAINCODE and the month dmFIRSTDAY
DOOR(TJIXTUSI_KEIKAKUMENUFRM);    // chooses the month for dmTANTOU_SYAINCODE, then one of the next two
DOOR(TJIXTUSI_SINKIFRM);          // a new plan
DOOR(TJIXTUSI_HENIFRM);           // changes it
DOOR(TJIXTUSI_GEXTUTIXYUFRM);     // its mid-month report; openPlanReport() chooses among these four
DOOR(TJIXTUSI_GEXTUTIXYUdenFRM);  // the same, approved
DOOR(TJIXTUSI_GEXTUMATU_FRM);     // its month-end report
DOOR(TJIXTUSI_GEXTUMATU_DENFRM);  // the same, approved
DOOR(TJIXTUSI_KEIKAKUSINSEIFRM);  // a superior decides on the plan
DOOR(TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM);  // on the mid-month report
DOOR(TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm);  // on the month-end report
DOOR(TJIXTUSI_KEIKAKUDENWA);               // as it was approved at the stage dmCRE_F
DOOR(TJIXTUSI_KEIKAKUDENWASINFRM);         // as it stands now
DOOR(TJIXTUSI_COMEFRM);                    // the comments on the plan of dmSYAINCODE, dmM_NEN and dmM_TUKI
DOOR(TJIXTUSI_COMENTMAILBUBUN);            // those of the stage dmCRE_F
DOOR(Tjixtusi_KAKOKENSAKUFRM);             // finds the approved plans of dmSYAINCODE
DOOR(Tjixtusi_syouninfrm);                 // the superiors' menu; takes nothing
DOOR(TJIXTUSI_SYOUNINITIFRM);              // everybody's plans of dmFIRSTDAY, to be approved
DOOR(TJIXTUSI_SYOUNINTUKINAKAFRM);         // their mid-month reports
DOOR(TJIXTUSI_SYOUNINGETUMATUFRM);         // their month-end reports
DOOR(TJIXTUSI_SINTIXYOKUFRM);              // their progress

// A plan's lines, opened by the calls of plans/lines.h
DOOR(TSYSETU_JIXTUSI);            // an office as a target: dmHON_CODE, dmHON_NAME, dmADDRESS, dmTEL, dmRANKU,
                                  // dmSAISIN_HOUMON_DAY
DOOR(TKEA_JIXTUSIITIFRM);         // a care manager, the same
DOOR(TMIKOMI_JIXTUSIKEIKAKU);     // the same, of a prospect of dmTANTOU_SYAINCODE due after dmKIKAN2_DAY2:
                                  // dmMNO_ID
DOOR(TJIXTUSI_KEIKAKUNAIYOUFRM);  // a new line for that target in the month dmFIRSTDAY
DOOR(TJIXTUSI_NAIYOUSINFRM);      // changes the line dmJ_NO of a new plan
DOOR(TJIXTUSI_NAIYOUHEN);         // of a stored plan
DOOR(TJIXTUSI_NAIYOUHENTOUFRM);   // of the running month, with its result
DOOR(TJIXTUSI_NAIYOUDENFRM);      // of a plan that is being approved
DOOR(TJIXTUSI_NAIYSINDENFRM22);   // shows it at the mid-month approval
DOOR(TJIXTUSI_NAIYSINDENFRM);     // at the progress check
DOOR(TJIXTUSI_NAIYOUNIDENFRM);    // from a daily report, and at the month-end approval
DOOR(TJIXTUSI_NAIYOUNIDEN_hozonFRM);  // shows the row dmJ_NO of an approved copy
DOOR(TJIXTUSI_NIXTUPOU);              // what the daily reports say of the line dmJ_NO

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
DOOR(TFAXINFRM);  // a fax's cover sheet for the office in focus, with dmSISETU_TEL, dmFAX, dmKEAMANENAME
