// The federation's review. Behind each door: what goes in, what comes out. The review month is dmM_NEN,
// dmM_TUKI.
#pragma once
#include "platform/forms/doors.h"

// The steps of the review menu: each registers, or changes what was registered
DOOR(TZOUGENKEXTUTEI_TOUROKU_FRM);  // the summary sheet
DOOR(TZOUGENKEXTUTEI_HENKOU_FRM);
DOOR(THENREI_HORIXYU_FRM);  // returns and holds
DOOR(THENREI_HORIXYU_HENKOUFRM);
DOOR(THENREI_ZOUGEN_TOUROKU_FRM);  // unit changes
DOOR(THENREI_ZOUGEN_HENKOU_FRM);
DOOR(THENREI_HORIXYU_FUXTUKI_FRM);  // revived holds
DOOR(THENREI_HORIXYU_FUXTUKIHEN_FRM);
DOOR(TKAGO_TIXYOUSEI_TOUROKUFRM);  // re-review decisions
DOOR(TKAGO_TIXYOUSEI_HEN_FRM);
DOOR(TKAGO_TOUROKU_FRM);  // over/under decisions
DOOR(TKAGO_TIXYOUSEI_HEN_FRM1);
DOOR(TSEIKYU_NYUKIN_KAKUNINFRM);  // confirms the month as it opens; true when it did

DOOR(THEN_RIYU_TFRM);  // a reason of the ReasonKind in dmINSATU_KUBUN: dmMIKOMI_NAIYOU, dmBIKOU
DOOR(TJIYU_TFRM);      // a reason for an over/under application: dmJ_NO, dmMOUSITATE_JIKOU

// What was confirmed for the review month that begins on dmKIKAN2_DAY2
DOOR(TKOKUHO_SEIKYUKAKUNINHOKEN_FRM);  // by insurer, service month and kind of service
DOOR(TSINSA_KAKUNIN_HOKENSYA);         // the claims of dmHOKENNO, dmNEN, dmTUKI and dmYOBOU_F
DOOR(TSAISEI_SINSA_FRM);               // the decisions of the group (Expected) in dmKANSEN_F

// The same from the claim data and the decisions as they stand now
DOOR(TSEIKYU_NYUKIN_HOKENSYAFRM);      // by insurer and service month
DOOR(TSEIKYU_NYUKIN_KAKUNINHOKENFRM);  // the claims of dmHOKENNO, dmNEN, dmTUKI

// An open case: its decision line dmMNO_ID, the record dmDEN_NO
DOOR(THENREI_SATEI_HENFRM);  // a return, a hold or a unit change, with the next steps
DOOR(TKAGO_KAKUNIN_FRM);     // an over/under decision
// Letters to the care manager, with the cause dmFUBI_GEN_CODE; true when one was issued and noted on the line
DOOR(TTOIAWASE_FRM);  // asks about a return or a hold
DOOR(TTOIAWASE_ZOUGENFRM);
DOOR(TKAGO_IRAI_FRM);
DOOR(TSYUSEI_IRAIFRM);  // asks for a correction
DOOR(TSYUSEI_IRAI_ZOUGEN_FRM);
DOOR(TKAGO_KANRI_FRM);

DOOR(TKAGO_SINSEI_SAKUSEI);    // finds a user's paid month and opens the next; true when an application was
                               // saved
DOOR(TKAGO_MOUSITATE_FRM);     // an over/under application for the record dmDEN_NO
DOOR(TKAGO_MOUSITATE_HENFRM);  // changes and prints the application dmMNO_ID

DOOR(TSINSA_KAKU_SYOUSAI);  // leads on from a past decision: dmHON_CODE, dmHON_NAME, dmDEN_NO, dmNEN, dmTUKI,
                            // dmNENTUKI
DOOR(TSYUSEI_FRM);  // claim data for the black record of dmHON_CODE in dmNEN, dmTUKI, where there is none
DOOR(TKOKUHENFRM);  // the federation's result files that were read for the month
