// The federation's review. The review month is dmM_NEN, dmM_TUKI.
#pragma once
#include "app/doors.h"

// The steps of the review menu: each registers, or changes what was registered
DOOR(TZOUGENKEXTUTEI_TOUROKU_FRM, takes(dmM_NEN, dmM_TUKI));  // the summary sheet
DOOR(TZOUGENKEXTUTEI_HENKOU_FRM, takes(dmM_NEN, dmM_TUKI));
DOOR(THENREI_HORIXYU_FRM, takes(dmM_NEN, dmM_TUKI));  // returns and holds
DOOR(THENREI_HORIXYU_HENKOUFRM, takes(dmM_NEN, dmM_TUKI));
DOOR(THENREI_ZOUGEN_TOUROKU_FRM, takes(dmM_NEN, dmM_TUKI));  // unit changes
DOOR(THENREI_ZOUGEN_HENKOU_FRM, takes(dmM_NEN, dmM_TUKI));
DOOR(THENREI_HORIXYU_FUXTUKI_FRM, takes(dmM_NEN, dmM_TUKI));  // revived holds
DOOR(THENREI_HORIXYU_FUXTUKIHEN_FRM, takes(dmM_NEN, dmM_TUKI));
DOOR(TKAGO_TIXYOUSEI_TOUROKUFRM, takes(dmM_NEN, dmM_TUKI));  // re-review decisions
DOOR(TKAGO_TIXYOUSEI_HEN_FRM, takes(dmM_NEN, dmM_TUKI));
DOOR(TKAGO_TOUROKU_FRM, takes(dmM_NEN, dmM_TUKI));  // over/under decisions
DOOR(TKAGO_TIXYOUSEI_HEN_FRM1, takes(dmM_NEN, dmM_TUKI));
// Confirms the month as it opens; true when it did
DOOR(TSEIKYU_NYUKIN_KAKUNINFRM, takes(dmM_NEN, dmM_TUKI));

DOOR(THEN_RIYU_TFRM, takes(dmINSATU_KUBUN), gives(dmMIKOMI_NAIYOU, dmBIKOU));  // a reason of a ReasonKind
DOOR(TJIYU_TFRM, gives(dmMOUSITATE_JIKOU, dmJ_NO));  // a reason for an over/under application

// What was confirmed for a review month
DOOR(TKOKUHO_SEIKYUKAKUNINHOKEN_FRM, takes(dmKIKAN2_DAY2));  // by insurer, service month and kind of service
// The claims of an insurer
DOOR(TSINSA_KAKUNIN_HOKENSYA, takes(dmHOKENNO, dmYOBOU_F, dmKIKAN2_DAY2, dmNEN, dmTUKI));
DOOR(TSAISEI_SINSA_FRM, takes(dmSIN_KAGO_F, dmKIKAN2_DAY2));  // the decisions of a group (Expected)

// The same from the claim data and the decisions as they stand now
DOOR(TSEIKYU_NYUKIN_HOKENSYAFRM, takes(dmM_NEN, dmM_TUKI));  // by insurer and service month
// The claims of an insurer
DOOR(TSEIKYU_NYUKIN_KAKUNINHOKENFRM, takes(dmHOKENNO, dmM_NEN, dmM_TUKI, dmNEN, dmTUKI));

// An open case: its decision line, the record
// A return, a hold or a unit change, with the next steps
DOOR(THENREI_SATEI_HENFRM, takes(dmDEN_NO, dmMNO_ID));
DOOR(TKAGO_KAKUNIN_FRM, takes(dmDEN_NO, dmMNO_ID));  // an over/under decision
// Letters to the care manager, with the cause; true when one was issued and noted on the line
DOOR(TTOIAWASE_FRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));  // asks about a return or a hold
DOOR(TTOIAWASE_ZOUGENFRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));
DOOR(TKAGO_IRAI_FRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));
DOOR(TSYUSEI_IRAIFRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));  // asks for a correction
DOOR(TSYUSEI_IRAI_ZOUGEN_FRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));
DOOR(TKAGO_KANRI_FRM, takes(dmFUBI_GEN_CODE, dmMNO_ID));

// Finds a user's paid month and opens the next; true when an application was saved
DOOR(TKAGO_SINSEI_SAKUSEI);
DOOR(TKAGO_MOUSITATE_FRM, takes(dmDEN_NO));     // an over/under application for a record
DOOR(TKAGO_MOUSITATE_HENFRM, takes(dmMNO_ID));  // changes and prints it

// Leads on from a past decision
DOOR(TSINSA_KAKU_SYOUSAI, takes(dmHON_CODE, dmHON_NAME, dmDEN_NO, dmNEN, dmTUKI, dmNENTUKI));
// Claim data for the black record of a user's month, where there is none
DOOR(TSYUSEI_FRM, takes(dmHON_CODE, dmM_NEN, dmM_TUKI, dmNEN, dmTUKI));
DOOR(TKOKUHENFRM, takes(dmM_NEN, dmM_TUKI));  // the federation's result files that were read for the month
