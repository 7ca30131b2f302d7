// The months since the first start, as the office went through them: by the program's own runs, under the clock.
#include "claims/monthly/runs.h"
#include "firm.h"
#include "payments/invoices/invoice.h"

namespace sample {

void startProgram(const Firm &firm) {
  const Month first = firm.firstMonth();
  paySales(firm, first - 1);
  on(first.first(), [&](Transaction &t) {
    t.run("update SERVICEDAY set CHAN_F = null");
    setUpWorkingDates(t, first.first());
    // No confirmation has moved these lines on from the days of their first month.
    t.run("update DEN_SUB set RENTARU_NISUU = :DAYS where RENTARU_NISUU > 0 and KANRIXYOU_DAY < :TODAY",
        {{"DAYS", first.days()}});
  });
  addOpeningBalances();
}

void runMonths(const Firm &firm) {
  paySales(firm, firm.firstMonth());
  for (Month served = firm.firstMonth(); served < firm.month(); served = served + 1) {
    const Month claimed = served + 1;
    const auto the = [&](int day) { return qMin(firm.today, claimed.first().addDays(day - 1)); };
    changeRentals(firm, served);
    on(the(1), [&](Transaction &t) { confirmMonth(t, served); });
    on(the(2), [&](Transaction &t) { noteTablesPrinted(t, served); });
    holdClaim(firm, served);
    reviewClaims(firm, served);
    on(the(8), [&](Transaction &t) { buildMonth(t, served); });
    payClaims(firm, claimed);
    applyForWithdrawal(firm, served);
    on(the(9), [&](Transaction &t) { Payments::completeInvoices(t, claimed, Payments::Visits::Planned); });
    if (firm.hasYear() && claimed < firm.month() && claimed.month % 4 == 0) correctPayment(), writeOffRest(served);
    payBills(firm, claimed);
    paySales(firm, claimed);
  }
  changeRentals(firm, firm.month());
  Clock::set(firm.today);
  correctPayment();
  correctClaims(firm);
}

}  // namespace sample
