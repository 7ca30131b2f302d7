// Which vouchers the analyses take: what follows "from", for a list, its sums and the check before it opens.
#pragma once
#include "analytics/analysis.h"

namespace analytics {

Wanted insuredVouchers(const Scope &, qint64 KENMEI_F);
Wanted profitShortfalls(const Scope &);  // renovations that earned less than planned
Wanted newRentals(const Scope &);
Wanted vouchersBeingMade(std::optional<qint64> staff);  // sales and renovations, due this month or later
Wanted backlog(std::optional<qint64> staff, QDate dueBy = {});
Command ifBacklog(std::optional<qint64> staff, QDate dueBy, Command open);  // hands both over

Tally tally(Transaction &, const Wanted &, const QString &condition = {});

}  // namespace analytics
