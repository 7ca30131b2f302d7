// Invoices and payments in the large firm; what is booked is rolled back each time.
#include <benchmark/benchmark.h>

#include <QElapsedTimer>

#include "payments/federation/federation_payment.h"
#include "payments/invoices/invoice.h"
#include "payments/users/user_payment.h"

using namespace Payments;

static void allInvoicesSet_10s(benchmark::State &state) {
  for (auto _ : state) state.counters["pages"] = double(invoices(Cycle::read().serviceMonth()).size());
}

static void federationPaid_3s(benchmark::State &state) {
  const QDate today = Clock::today();
  const Month paid = Cycle::read().month("KOKU_NYUKIN");
  Clock::set(paid.last());
  for (auto _ : state) {
    Transaction t;
    if (Cycle::locked(t).month("SIHARAI_KEXTUTEI") == paid) registerBreakdown(t, paid - 1), confirmNotice(t, paid);
    QElapsedTimer watch;
    watch.start();
    bookFederationPayment(t, paid, paid.last());
    state.SetIterationTime(double(watch.elapsed()) / 1000);
  }
  Clock::set(today);
}

static void usersPaymentSaved_100ms(benchmark::State &state) {
  for (auto _ : state) {
    Payment p;
    takeUser(p, debtor(1001));
    setKind(p, PaidBy::Otherwise);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 1000}});
    finishUserPayment(p);
    Transaction t;
    bookUserPayments(t, {p.row()});
  }
}

BENCHMARK(allInvoicesSet_10s)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(federationPaid_3s)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(usersPaymentSaved_100ms)->UseRealTime()->Unit(benchmark::kMillisecond);
