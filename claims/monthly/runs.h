// The two runs that write a month, and the steps around them: docs/monthly-claim.md
// A run is one transaction. It takes the control row first, so that of two who start it one is refused.
#pragma once
#include "app/working_dates.h"
#include "platform/progress.h"

// Each refuses, naming the step that is due, unless it is this service month's turn.
void requireConfirmable(const Cycle &, Month served);
void requireBuildable(const Cycle &, Month served);

// Running lines become service records
void confirmMonth(Transaction &, Month served, const Watcher & = unwatched);
// Records become claims, sales and bills, unless one of them bills less than nothing
void refuseWrongClaims(Transaction &);
void buildMonth(Transaction &, Month served, const Watcher & = unwatched);

// The build's last step. Run again, it rewrites the month's
// rows under their numbers, but for the corrected ones.
void storeReceivables(Transaction &, Month);

// Of a temporary voucher: booked and billed today, not by a build
void bookDeletion(Transaction &, qint64 redRecord);

// All provision tables; it counts for the month last confirmed
bool awaitsTables(const Cycle &, Month served);
void noteTablesPrinted(Transaction &, Month served);

// Opens review, notice and the federation's payment for their next month, as far as they are due.
void reopenSteps(Transaction &);

// For a run's SQL: the service month as :NEN, :TUKI, :F, :L,
// its claim month as :M_NEN, :M_TUKI, :M_FIRST, :M_LAST.
Parameters monthsOf(Month served);

// For a run's SQL too: whom the claim month bills, with the card as H and the bill's sums as B
inline const char *const billedUsers = R"(
    from HON_MASTER H left join RIYOUSEIKYU_INSAKU(H.HON_CODE, :F, :L, null) B on true
    where B.V_SEIKYU_ZAN <> 0 or B.V_RIYOUSA_SEIKYU <> 0 or B.V_M_NYUKINGOUKEI <> 0)";
