// Rental lines and running rentals.
#pragma once
#include "vouchers/doors.h"

// Enter or change a rental line before the order
DOOR(Trensyoufrm, takes(line, lastLine, usersTerms(), dmYOBOU_KUBUN), gives(line));
// Show one voucher line with order, delivery and pickup details
DOOR(TrensyouDENfrm, takes(line));
// Confirm a line of an ordered voucher, above all its rental start
DOOR(Ttanhaxtutixyuufrm2, takes(line, usersTerms(), dmYOBOU_KUBUN), gives(line));
// Add a line to an ordered voucher
DOOR(Ttanhaxtutixyuufrmsin, takes(line, usersTerms(), dmYOBOU_KUBUN), gives(line));

// Changes the running rentals and the card of a user; true when they were saved. Until last month is
// confirmed it only corrects the starts of what has begun since, or refuses. Where the line is a card's, its
// columns are typed already.
DOOR(Trentarugensyohinfrm, takes(dmHON_CODE, line));
DOOR(Trentarugen_DENFRM, takes(dmHON_CODE));  // only shows them
// Changes or ends one of their lines
DOOR(Trentanhenkoufrm,
    takes(line, byTheMonth, userAndPayer(), usersTerms(), dmYOBOU_KUBUN, periodIfNotEnded, daysIf),
    gives(line));
// Corrects the start of one that has begun since the month that is handed over, which is over but still open
DOOR(Trentankaisifrm, takes(line, byTheMonth, usersTerms(), dmYOBOU_KUBUN, dmNEN, dmTUKI), gives(line));
DOOR(THON_KIXYUSIFRM);  // the users who are suspended, to be resumed

// The lines of a claim, with their days in RENTARU_NISUU
DOOR(Trentanhenkoudenfrm, takes(line));  // shows one
// A new one. It draws a number.
DOOR(Trentanhenkoufrm_T, takes(line, usersTerms(), dmYOBOU_KUBUN, dmNEN, dmTUKI), gives(line));
// Changes or ends one; dmHANTUKI_F is its RentalStart
DOOR(Trentanhenkoufrm_k,
    takes(line, byTheMonth, userAndPayer(), usersTerms(), dmHANTUKI_F, dmYOBOU_KUBUN, periodIfNotEnded,
        daysIf, dmNEN, dmTUKI),
    gives(line));

// Decisions for all rentals of a user, on a day of a period. Each is true when it was taken: decisionTaken()
// then reads it from the line. They write nothing. The line brings the user's earliest start and his last
// stay; daysIf counts the month's service days. An admission; with STOP_F 1 it starts from the one it takes
DOOR(Tnyuinfrm, takes(line, dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
// A discharge; with STOP_F 2 the same
DOOR(Ttaiinfrm, takes(line, dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
// The end, with its reason and its pickup
DOOR(Trensyurixyoufrm1, takes(line, userAndPayer(), dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
// The same three for a month that is over. They start from the decision that they take, if it is of that
// month.
DOOR(Tnyuinfrm2, takes(line, dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
DOOR(Ttaiinfrm2, takes(line, dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
DOOR(TRENSYURIXYOUFRM, takes(line, dmSENTAKU_DAY1, dmSENTAKU_DAY2, daysIf), gives(line));
DOOR(TEND_TFRM, gives(dmSYURIYOURIYU, dmSYURIYOU_CODE));  // a reason to suspend or end
