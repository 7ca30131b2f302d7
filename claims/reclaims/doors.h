// Corrections of service records, and holds. Behind each door: what goes in, what comes out.
// An editor writes nothing before its save. It is true when there is a record to print: dmSENTAKU_F is then 2
// (EditorResult), dmDEN_NO that record and dmHON_CODE its user. Left unsaved, dmSENTAKU_F is 0.
#pragma once
#include "platform/forms/doors.h"

// In place, until the build
DOOR(TSAISEIKYUFRM);  // corrects or holds last month's record dmDEN_NO; dmSENTAKU_F 5 when a rental was ended
DOOR(TRINJI_DENFRM);  // a new temporary voucher
DOOR(TSAISEIKYU_TEISEIFRM);  // changes the temporary voucher dmDEN_NO

// These answer a decision line. For the follow-up they leave dmSAISEIKYU_KUBUN 2, dmKAKUNIN_F (VerdictState),
// dmYOTEI_NAIYOU, dmBUBIN, dmNYUIN_DAY, dmAKA_KURO_F, dmHORIXYU_F and the claim month dmM_NEN, dmM_TUKI.
// The first two take the claimed record dmDEN_NO, the line's NO_ID in dmMNO_ID and its cause in
// dmFUBI_GEN_CODE; they read the kind of decision and the decided units from the stored line.
DOOR(TSAISEIKYUGENFRM);         // after a return, an assessment or a hold: claims again, reduces or holds
DOOR(TSAISEIKYUGENKAGO_FRM);    // after an over/under decision; also for such a re-claim that is held
DOOR(TSAISEIKYUGEN_TEISEIFRM);  // changes the re-claim or reduction dmDEN_NO, and finds its line; false for a
                                // reduction
DOOR(TTAISYO_FRM);              // what was corrected, and how: dmKOUDOU_NAIYOU, dmMIKOMI_NAIYOU

DOOR(TRINJI_TEISEIINFRM);  // prints the contents of the service record dmDEN_NO

// Holds. All but the list take the held record dmDEN_NO; a new deadline comes back in dmKIGEN_NEN,
// dmKIGEN_TUKI and dmKOUDOU_NAIYOU.
DOOR(Tsaiseikixyufrm);      // the open ones
DOOR(TSAISEIKYUFRM2);       // claims or keeps one of the month being claimed: a HoldResult in dmINSATU_KUBUN
DOOR(TSAISEIKYU_MENU_FRM);  // for an older one, with dmHON_CODE, dmHON_NAME, dmNEN, dmTUKI: in dmSENTAKU2_F
DOOR(THORIXYU_MENTE_FRM);   // its deadline and reason
DOOR(TSAISEIKYUHORIXYU_FUXTUKIFRM);  // claims it by a red and a black record
