// Daily reports, schedules, prospects, mail.
#pragma once
#include "app/doors.h"

Kept scheduleItem();  // schedules/items.h
Kept prospect();      // prospects/prospect.h
Kept planTarget();    // plans/targets.h

DOOR(TTAISYOU_TFRM, gives(dmHON_NAME, dmTAISXYOU_CODE));    // a target kind and its name
DOOR(TTAISYOU_FRM, gives(dmHOUMON_BUNRUI, dmHOUMON_CODE));  // the same, for a visit
// An action for a target kind
DOOR(TKOUDOU_T_FRM, takes(dmTAISXYOU_CODE), gives(dmBUNRUI_F, dmKOUDOU_CODE, dmKOUDOU));

// Daily reports
DOOR(TTANTOU_NIXTUPOUKANRENFRM, takes(dmTANTOU_SYAINCODE));  // a staff member's menu
// His new report of a day
DOOR(TNYIXTUPOU_SINKI_FRM, takes(dmTANTOU_SYAINCODE, dmNYURIXYOKU_DAY), gives(dmDEN_NO));
DOOR(TNYIXTUPOU_HENKOU_FRM, takes(dmDEN_NO));  // changes a report
DOOR(TNYIXTUPOU_DENWA_FRM, takes(dmDEN_NO));   // shows it; true when it was left by its button
DOOR(TNYIXTUPOU_DENWA_FRM1, takes(dmDEN_NO));  // a superior checks it
DOOR(TNIXTUPOU_INFRM, takes(dmDEN_NO));        // offers its print
DOOR(TNIXTUPOU_NAIYOU_FRM, takes(dmTANTOU_SYAINCODE, dmNYURIXYOKU_DAY), gives(line));  // a new line
DOOR(TNIXTUPOU_NAIYOU_HEN_FRM, takes(line, dmTANTOU_SYAINCODE), gives(line));          // changes one
DOOR(TNIXTUPOU_NAIYOU_DENWAFRM, takes(line));                                          // shows one
// An item of a staff member's schedule in a period
DOOR(TNIXTUPOU_NYUHONJITUFRM, takes(dmTANTOU_SYAINCODE, dmKIKAN_DAY2, dmFIRSTDAY),
    gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmKENMEI_F, dmDEN_NO, dmRENDAN_F, dmTAISXYOU_CODE,
        dmYOTEI_COUDOU_CODE, dmYOTEI_NAIYOU, dmYOTEI_NOID, dmJ_NO, dmJ_F, dmYOTEI));
// The same, of his plans from a day on
DOOR(TSUKE_NYU_JIXTUSI, takes(dmSYAINCODE, dmTANTOU_SYAINCODE, dmFIRSTDAY),
    gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmTAISXYOU_CODE, dmYOTEI_COUDOU_CODE, dmYOTEI_NAIYOU,
        dmYOTEI_NOID, dmJ_NO, dmJ_F, dmYOTEI));
// The same, of a customer
DOOR(TSUKE_NYU_TA_FRM, takes(dmTANTOU_SYAINCODE, dmHON_CODE),
    gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmTAISXYOU_CODE, dmYOTEI_COUDOU_CODE, dmYOTEI_NAIYOU,
        dmYOTEI_NOID, dmJ_NO, dmJ_F, dmYOTEI));
DOOR(Ttenken_reibun_FRM, gives(dmKOUDOU_NAIYOU));  // a sentence for an inspection's report
DOOR(TCARENDER_frm, gives(dmSENTAKU_DAY1));        // a day
// A staff member's reports of a period
DOOR(TNIXTUPOU_KAKOITI_FRM, takes(dmSYAINCODE, dmKIKAN2_DAY1, dmKIKAN2_DAY2));
DOOR(TNIXTUPOU_CHECK_FRM, takes(dmKIKAN2_DAY1, dmKIKAN2_DAY2));  // everybody's, to be checked

// Their analyses, of a period
DOOR(TNIXTUPOU_BUNSEKIFRM);  // the managers' menu
// Of a staff member
DOOR(TNIXTUPOU_BUNSEKI_SYAIN, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2));
DOOR(TNIXTUPOU_BUNSEKI_ZEN, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // of the firm
// The firm's actions, with bar charts
DOOR(TNIXTUPOU_BUNSEKI_FRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));
// His lines of a target kind
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmTAISXYOU_CODE));
// Those of them with one action
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_FRM,
    takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmTAISXYOU_CODE, dmKOUDOU_CODE));
// Everybody's of that kind
DOOR(TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmTAISXYOU_CODE));
// Everybody's of that kind and action
DOOR(TNIXTUPOU_BUNSEKI_SYOUSAI_frm, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmTAISXYOU_CODE, dmKOUDOU_CODE));
DOOR(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM, takes(dmHON_CODE));  // of all times, of a customer

// A staff member's action plan of a month
DOOR(TJIXTUSI_KEIKAKUMENUFRM, takes(dmTANTOU_SYAINCODE));  // chooses the month, then one of the next two
DOOR(TJIXTUSI_SINKIFRM, takes(dmSYAINCODE, dmFIRSTDAY));   // a new plan
DOOR(TJIXTUSI_HENIFRM, takes(dmSYAINCODE, dmFIRSTDAY));    // changes it
// Its mid-month report; openPlanReport() chooses among these four
DOOR(TJIXTUSI_GEXTUTIXYUFRM, takes(dmSYAINCODE, dmFIRSTDAY));
DOOR(TJIXTUSI_GEXTUTIXYUdenFRM, takes(dmSYAINCODE, dmFIRSTDAY));           // the same, approved
DOOR(TJIXTUSI_GEXTUMATU_FRM, takes(dmSYAINCODE, dmFIRSTDAY));              // its month-end report
DOOR(TJIXTUSI_GEXTUMATU_DENFRM, takes(dmSYAINCODE, dmFIRSTDAY));           // the same, approved
DOOR(TJIXTUSI_KEIKAKUSINSEIFRM, takes(dmSYAINCODE, dmFIRSTDAY));           // a superior decides on the plan
DOOR(TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM, takes(dmSYAINCODE, dmFIRSTDAY));  // on the mid-month report
DOOR(TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm, takes(dmSYAINCODE, dmFIRSTDAY));  // on the month-end report
DOOR(TJIXTUSI_KEIKAKUDENWA, takes(dmSYAINCODE, dmFIRSTDAY, dmCRE_F));      // as it was approved at a stage
DOOR(TJIXTUSI_KEIKAKUDENWASINFRM, takes(dmSYAINCODE, dmFIRSTDAY));         // as it stands now
DOOR(TJIXTUSI_COMEFRM, takes(dmSYAINCODE, dmM_NEN, dmM_TUKI));             // the comments on a plan
DOOR(TJIXTUSI_COMENTMAILBUBUN, takes(dmSYAINCODE, dmM_NEN, dmM_TUKI, dmCRE_F));  // those of a stage
DOOR(Tjixtusi_KAKOKENSAKUFRM, takes(dmSYAINCODE));                               // finds the approved plans
DOOR(Tjixtusi_syouninfrm);                                                       // the superiors' menu
DOOR(TJIXTUSI_SYOUNINITIFRM, takes(dmFIRSTDAY));       // everybody's plans of the month, to be approved
DOOR(TJIXTUSI_SYOUNINTUKINAKAFRM, takes(dmFIRSTDAY));  // their mid-month reports
DOOR(TJIXTUSI_SYOUNINGETUMATUFRM, takes(dmFIRSTDAY));  // their month-end reports
DOOR(TJIXTUSI_SINTIXYOKUFRM, takes(dmFIRSTDAY));       // their progress

// A plan's lines, opened by the calls of plans/lines.h
DOOR(TSYSETU_JIXTUSI, gives(planTarget()));     // an office as a target
DOOR(TKEA_JIXTUSIITIFRM, gives(planTarget()));  // a care manager, the same
// The same, of a staff member's prospects due after a day
DOOR(TMIKOMI_JIXTUSIKEIKAKU, takes(dmTANTOU_SYAINCODE, dmKIKAN2_DAY2),
    gives(planTarget(), dmCRE_F, dmMNO_ID, dmTAISXYOU_CODE, dmMIKOMI_NAIYOU, dmMIKOMI_GAKU));
// A new line for that target
DOOR(TJIXTUSI_KEIKAKUNAIYOUFRM,
    takes(planTarget(), dmFIRSTDAY, dmCRE_F, dmMNO_ID, dmTAISXYOU_CODE, dmMIKOMI_NAIYOU, dmMIKOMI_GAKU),
    gives(planTarget(), dmM_SURIXYOU, dmTOUGETU_FIRSTDAY, dmNYUDEN_NO, dmTAISXYOU_CODE, dmKOUDOU_CODE,
        dmMIKOMI_NAIYOU, dmMIKOMI_GAKU));
DOOR(TJIXTUSI_NAIYOUSINFRM, takes(line), gives(line));     // changes a line of a new plan
DOOR(TJIXTUSI_NAIYOUHEN, takes(line), gives(line));        // of a stored plan
DOOR(TJIXTUSI_NAIYOUHENTOUFRM, takes(line), gives(line));  // of the running month, with its result
DOOR(TJIXTUSI_NAIYOUDENFRM, takes(line), gives(line));     // of a plan that is being approved
DOOR(TJIXTUSI_NAIYSINDENFRM22, takes(line));               // shows it at the mid-month approval
DOOR(TJIXTUSI_NAIYSINDENFRM, takes(line));                 // at the progress check
DOOR(TJIXTUSI_NAIYOUNIDENFRM, takes(line));        // from a daily report, and at the month-end approval
DOOR(TJIXTUSI_NAIYOUNIDEN_hozonFRM, takes(line));  // shows a row of an approved copy
DOOR(TJIXTUSI_NIXTUPOU, takes(dmJ_NO));            // what the daily reports say of a line

// Mail
// About a record: opened by the calls of mail.h
DOOR(TMAIL_SOUFRM2,
    takes(dmSYUKIN_SYAIN, dmSYUKIN_SYAIN_CODE, dmJI_SYAIN, dmJI_SYAIN_CODE, dmHON_CODE, dmHON_NAME,
        dmHIHOKENNNO, dmMAIL_KENMEI_F, dmKENMEI, dmKENMEI_F, dmDEN_NO, dmM_NEN, dmM_TUKI, dmBUNRUI_F,
        dmRENDAN_F, dmNYUDEN_NO, dmNYUKINSYURUI_F, dmNO_ID, dmTAISXYOU_CODE));
DOOR(TMAIL_SOUFRM);                      // to named staff, a department or all
DOOR(TMAIL_HENSINFRM, takes(dmDEN_NO));  // reads and answers a mail; true when it was marked as read
DOOR(TMAIL_DENFRM, takes(dmDEN_NO));     // only shows it
// Received by a staff member in a period
DOOR(TMAIK_JIXYUSINFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2));
DOOR(TMAIK_SOUSINRIREKIITI, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // sent, the same
DOOR(TMAIL_KENFRM, gives(dmKENMEI, dmKENMEI_F));                                  // a subject

// A staff member's schedule. What the three dialogs confirm is taken by schedules/items.h.
DOOR(TCARENDERFRM, takes(dmTANTOU_SYAINCODE, dmSENTAKU_DAY2));                // a month
DOOR(TSUKE_NYU_HONFRM, takes(dmTANTOU_SYAINCODE, dmKIKAN_DAY2, dmFIRSTDAY));  // a period
// The same, of a kind, with its name
DOOR(TSUKE_NYU_BUNFRM, takes(dmTANTOU_SYAINCODE, dmHYOUDAI, dmKIKAN_DAY2, dmFIRSTDAY, dmRENDAN_F));
DOOR(TSUKE_MENTEFRM, takes(dmTANTOU_SYAINCODE));  // adds, changes and deletes items
DOOR(TYOTEI_SINKI_FRM, takes(dmSYAIN, dmSYAINCODE), gives(scheduleItem()));  // a new item
// Changes one
DOOR(TYOTEI_HENKOU_FRM, takes(scheduleItem(), dmSYAIN, dmSYAINCODE, dmDEN_NO), gives(scheduleItem()));
// A new one for the customer that handConcerned() handed
DOOR(TYOTEI_TOUROKUCARDfrm,
    takes(dmSYAIN, dmSYAINCODE, dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmTAISXYOU_CODE),
    gives(scheduleItem(), dmSYAIN, dmSYAINCODE));

// Prospects. Prospects::hand() fills what the lists read; addProspect() takes what the two dialogs confirm.
DOOR(Tmikomi_sinki_frm, takes(dmSYAIN, dmSYAINCODE), gives(prospect()));  // a new one of a staff member
// A new one for the customer that handConcerned() handed
DOOR(Tmikomi_sinki_CARDfrm,
    takes(dmSYAIN, dmSYAINCODE, dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmTAISXYOU_CODE, dmMIKOMI_KOUMOKU_CODE),
    gives(prospect()));
// Adds and deletes those of a user
DOOR(Tmikomi_mente_RIYOU_FRM, takes(dmSYAINCODE, dmHON_CODE, dmHON_NAME, dmHIHOKENNNO));
DOOR(TMIKOMI_ITIRANFRM, takes(dmSYAINCODE));  // a staff member's open ones, with their months
DOOR(TMIKOMI_ITIRANKIKANFRM, takes(dmSYAINCODE, dmM_NEN, dmM_TUKI));  // his, due in a month
// His, due from a day of a month on
DOOR(TMIKOMI_ITIRANKIKANIKOUFRM, takes(dmSYAINCODE, dmKIKAN2_DAY1, dmM_NEN, dmM_TUKI));
DOOR(TMIKOMI_ITIRANZENFRM, takes(dmKIKAN2_DAY1));           // everybody's, the same
DOOR(TMIKOMI_ITIRANZENKIKANFRM, takes(dmM_NEN, dmM_TUKI));  // everybody's, due in a month
DOOR(TMIKOMI_TA_FRM, takes(dmSYAINCODE, dmHON_CODE));       // of an office or a care manager
DOOR(TMIKOMI_SYUKEIFRM);                                    // the open ones, added up by staff member
// Those of a scope, added up by item
DOOR(TMIKOMI_KOUMOKU_BUNFRM, takes(dmSYAINCODE, dmKIKAN2_DAY1, dmM_NEN, dmM_TUKI, dmSYOUNIN_F));
// Those of them with one kind of business and one item
DOOR(TMIKOMI_KOUMOKU_SYOUSAI,
    takes(dmSYAINCODE, dmKENMEI_F, dmKIKAN2_DAY1, dmM_NEN, dmM_TUKI, dmSYOUNIN_F, dmMIKOMI_KOUMOKU_CODE));

// Addresses. One is handed over, many stand in ADRESINSATUWORK.
// Of a user or an office
DOOR(TATENATANFRM, takes(dmSYSSETU_NME, dmSYSETU_CODE, dmKEAMANENAME, dmKEAMANECODE, dmSISETU_TEL, dmFAX,
                       dmSYAIN, dmHON_NAME, dmADDRESS, dmTATEMONO, dmYUBIN));
// Of a care manager, at his office
DOOR(TKEAATENAINTANFRM, takes(dmSYSSETU_NME, dmSYSETU_CODE, dmKEAMANENAME, dmKEAMANECODE, dmSISETU_TEL, dmFAX,
                            dmSYAIN, dmADDRESS, dmTATEMONO, dmYUBIN));
DOOR(Tatenainmainfrm);     // of many users or offices
DOOR(TatenaKEAINMAINFRM);  // of many care managers
// A fax's cover sheet for an office
DOOR(TFAXINFRM, takes(dmSYSSETU_NME, dmSYSETU_CODE, dmKEAMANENAME, dmSISETU_TEL, dmFAX));
