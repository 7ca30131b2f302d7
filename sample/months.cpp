// The months since the first start, as the office went
// through them: by the program's own runs, under the clock.
#include "claims/monthly/runs.h"
#include "firm.h"
#include "payments/invoices/invoice.h"

namespace sample {

// What came before is taken over.
static void startProgram(const Firm &firm) {
  commit([&](Transaction &t) {
    t.run("update SERVICEDAY set CHAN_F = null");
    setUpWorkingDates(t, Clock::today());
    // No confirmation has moved these lines on from the days of their first month.
    t.run("update DEN_SUB set RENTARU_NISUU = :DAYS where RENTARU_NISUU > 0 and KANRIXYOU_DAY < :TODAY",
        {{"DAYS", Month::current().days()}});
  });
  addOpeningBalances(firm);
}

// However early in the running month, the office has come as far as the invoices. The federation's notice and
// its payment are left to whoever carries on.
static void noteMonth(const Firm &firm, Month served) {
  const Month claimed = served + 1;
  const auto the = [&](int day, std::function<void()> step) {
    at(qMin(firm.today, claimed.first().addDays(day - 1)), std::move(step));
  };
  const auto run = [&](int day, std::function<void(Transaction &)> step) { the(day, [=] { commit(step); }); };
  run(1, [=](Transaction &t) { confirmMonth(t, served); });
  run(2, [=](Transaction &t) { noteTablesPrinted(t, served); });
  the(2, [=] { holdClaim(firm, served); });
  the(3, [=] { reviewClaims(firm, served); });
  run(8, [=](Transaction &t) { buildMonth(t, served); });
  run(9, [=](Transaction &t) { Payments::completeInvoices(t, claimed, Payments::Visits::Planned); });
  const bool over = claimed < firm.month();
  if (over && firm.hasYear() && claimed.month % 4 == 0)
    the(9, [=] {
      correctPayment();
      writeOffRest(served);
    });
  the(9, [=] { awaitBills(firm, claimed); });
  if (over) the(9, [=] { awaitFederation(claimed); });
  the(28, [=] { applyForWithdrawal(firm, served); });
}

void noteMonths(const Firm &firm) {
  at(firm.firstMonth().first(), [=] { startProgram(firm); });
  for (Month served = firm.firstMonth(); served < firm.month(); served = served + 1) noteMonth(firm, served);
}

}  // namespace sample
