// Corrections of service records, and holds. Behind each door: what goes in, what comes out.
// An editor writes nothing before its save. It is true when
// there is a record to print: dmDEN_NO, of dmHON_CODE.
#pragma once
#include "app/doors.h"

// In place, until the build
// Corrects or holds last month's record; EditorResult 5 when a rental was ended
DOOR(TSAISEIKYUFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHON_CODE, dmSENTAKU_F));
DOOR(TRINJI_DENFRM, gives(dmDEN_NO, dmHON_CODE));                          // a new temporary voucher
DOOR(TSAISEIKYU_TEISEIFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHON_CODE));  // changes the temporary voucher

// These answer a decision line. The first two take the claimed record dmDEN_NO,
// the line's NO_ID in dmMNO_ID and its cause in dmFUBI_GEN_CODE; they read the
// kind of decision and the decided units from the stored line.
DOOR(TSAISEIKYUGENFRM);         // after a return, an assessment or a hold: claims again, reduces or holds
DOOR(TSAISEIKYUGENKAGO_FRM);    // after an over/under decision; also for such a re-claim that is held
DOOR(TSAISEIKYUGEN_TEISEIFRM);  // changes the re-claim or reduction dmDEN_NO, and finds its line; false for a
                                // reduction
DOOR(TTAISYO_FRM);              // what was corrected, and how: dmKOUDOU_NAIYOU, dmMIKOMI_NAIYOU

DOOR(TRINJI_TEISEIINFRM, takes(dmDEN_NO));  // prints the contents of a service record

// Holds. All but the list take the held record dmDEN_NO; a new deadline comes back in dmKIGEN_NEN and
// dmKIGEN_TUKI, its reason in dmKOUDOU_NAIYOU.
DOOR(Tsaiseikixyufrm);      // the open ones
DOOR(TSAISEIKYUFRM2);       // claims or keeps one of the month being claimed: a HoldResult in dmINSATU_KUBUN
DOOR(TSAISEIKYU_MENU_FRM);  // for an older one, with dmHON_CODE, dmHON_NAME, dmNEN, dmTUKI: in dmSENTAKU2_F
DOOR(THORIXYU_MENTE_FRM);   // its deadline and reason
DOOR(TSAISEIKYUHORIXYU_FUXTUKIFRM);  // claims it by a red and a black record
