// The months since the first start, as the office went through them: by the program's own runs, under the clock.
#include "claims/monthly/runs.h"
#include "firm.h"
#include "payments/invoices/invoice.h"

namespace sample {

void runMonths(const Firm &firm) {
  payEarlierSales(firm);
  paySales(firm, firm.firstMonth());
  for (Month served = firm.firstMonth(); served < firm.month(); served = served + 1) {
    // A step on this day of the claim month, or today if that has not come yet.
    const auto on = [&](int day, const std::function<void(Transaction &)> &step) {
      Clock::set(qMin(firm.today, served.last().addDays(qMin(day, (served + 1).days()))));
      Transaction t;
      step(t);
      t.commit();
    };
    changeRentals(firm, served);
    on(1, [&](Transaction &t) { confirmMonth(t, served); });
    on(2, [&](Transaction &t) { noteTablesPrinted(t, served); });
    holdClaim(firm, served);
    reviewClaims(firm, served);
    on(8, [&](Transaction &t) { buildMonth(t, served); });
    payClaims(firm, served + 1);
    applyForWithdrawal(firm, served);
    on(9, [&](Transaction &t) { Payments::completeInvoices(t, served + 1, Payments::Visits::Planned); });
    payBills(firm, served + 1);
    paySales(firm, served + 1);
  }
  Clock::set(firm.today);
  changeRentals(firm, firm.month());
  correctPayments(firm);
  correctClaims(firm);
}

}  // namespace sample
