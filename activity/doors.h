// Daily reports, schedules, prospects, mail. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTAISYOU_TFRM);  // a target kind: dmTAISXYOU_CODE, its name in dmHON_NAME
DOOR(TTAISYOU_FRM);   // the same: dmHOUMON_CODE, dmHOUMON_BUNRUI
DOOR(TKOUDOU_T_FRM);  // an action for the target kind dmTAISXYOU_CODE: dmKOUDOU_CODE, dmKOUDOU, dmBUNRUI_F
DOOR(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM);  // whole action history of one customer
DOOR(Tmikomi_sinki_CARDfrm);            // new prospect for a fixed target
DOOR(Tmikomi_mente_RIYOU_FRM);          // add and clear the prospects of one customer
DOOR(TATENATANFRM);                     // address printing for one user or office
DOOR(TKEAATENAINTANFRM);                // address printing for one care manager
DOOR(Tatenainmainfrm);                  // batch address printing for users or offices
DOOR(TatenaKEAINMAINFRM);               // batch address printing for care managers
DOOR(TMAIL_SOUFRM2);                    // mail about a record: opened by the calls of mail.h
DOOR(TMAIL_SOUFRM);                     // free mail to named staff, a department or all
DOOR(TMAIL_HENSINFRM);                  // read a mail, reply, mark it read
DOOR(TMAIL_DENFRM);                     // show one mail with its links
DOOR(TMAIK_JIXYUSINFRM);                // received mails of a period
DOOR(TMAIK_SOUSINRIREKIITI);            // sent mails of a period
DOOR(TYOTEI_TOUROKUCARDfrm);            // new schedule item for a card's customer
DOOR(TNYIXTUPOU_DENWA_FRM);             // shows the daily report dmDEN_NO
