// Corrections of service records, and holds.
// An editor writes nothing before its save. It is true when there is a record to print.
#pragma once
#include "app/doors.h"
#include "platform/database/month.h"

// In place, until the build
// Corrects or holds last month's record; dmSENTAKU_F is Answer::Print when a rental was ended
DOOR(TSAISEIKYUFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHON_CODE, dmSENTAKU_F));
DOOR(TRINJI_DENFRM, gives(dmDEN_NO, dmHON_CODE));                          // a new temporary voucher
DOOR(TSAISEIKYU_TEISEIFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHON_CODE));  // changes the temporary voucher

// These answer a decision line. The first two take the claimed record, the line's NO_ID and its cause; they
// read the kind of decision and the decided units from the stored line.
// After a return, an assessment or a hold: claims again, reduces or holds. Without a line it corrects a month
// that the user has paid alone.
DOOR(TSAISEIKYUGENFRM, takes(dmDEN_NO, dmFUBI_GEN_CODE, dmMNO_ID), gives(dmDEN_NO, dmHON_CODE));
// After an over/under decision; also for such a re-claim that is held
DOOR(TSAISEIKYUGENKAGO_FRM, takes(dmDEN_NO, dmFUBI_GEN_CODE, dmMNO_ID), gives(dmDEN_NO, dmHON_CODE));
// Changes a re-claim or reduction, and finds its line; false for a reduction
DOOR(TSAISEIKYUGEN_TEISEIFRM, takes(dmDEN_NO), gives(dmDEN_NO, dmHON_CODE));
DOOR(TTAISYO_FRM, gives(dmKOUDOU_NAIYOU, dmMIKOMI_NAIYOU));  // what was corrected, and how

DOOR(TRINJI_TEISEIINFRM, takes(dmDEN_NO));  // prints the contents of a service record

// Holds
DOOR(Tsaiseikixyufrm);  // the open ones
// Claims or keeps one of the month being claimed: a HoldResult
DOOR(TSAISEIKYUFRM2, takes(dmDEN_NO),
    gives(dmKIGEN_NEN, dmKIGEN_TUKI, dmINSATU_KUBUN, dmKAKUNIN, dmKOUDOU_NAIYOU));
// The same for an older one
DOOR(TSAISEIKYU_MENU_FRM, takes(dmHON_CODE, dmHON_NAME, dmDEN_NO, dmNEN, dmTUKI),
    gives(dmKIGEN_NEN, dmKIGEN_TUKI, dmSENTAKU2_F, dmKOUDOU_NAIYOU));
// Its deadline and reason
DOOR(THORIXYU_MENTE_FRM, takes(dmDEN_NO), gives(dmKIGEN_NEN, dmKIGEN_TUKI, dmKOUDOU_NAIYOU));
DOOR(TSAISEIKYUHORIXYU_FUXTUKIFRM, takes(dmDEN_NO),
    gives(dmDEN_NO, dmHON_CODE));  // claims it by a red and a black record

struct Edited;
class Transaction;
// The voucher lines that his record of that month charges; 0 stands for what was typed by hand
QSet<qint64> chargedIn(Transaction &, const Value &HON_CODE, Month);
// This day of his rentals belongs to a month that is claimed already. Asks whether it is meant, and names the
// doors by which the months since then are corrected, up to the one in which it was typed.
void confirmClaimedDay(Transaction &, const Value &HON_CODE, QDate, Month typedIn);
// Last month can still be corrected, and says what was changed now as it was before: tells so.
void tellOfLastMonth(Transaction &, const Edited &card, const QList<Edited> &lines);
