// Invoices and payments in the large firm; what is booked is rolled back each time.
#include <benchmark/benchmark.h>

#include <malloc.h>

#include <QElapsedTimer>
#include <QFileInfo>

#include "painted.h"
#include "payments/federation/federation_payment.h"
#include "payments/invoices/invoice.h"
#include "payments/users/user_payment.h"
#include "platform/print/preview.h"
#include "tests/operator/firm.h"

using namespace Payments;

static double megabytesHeld() { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

static void allInvoicesPreviewed_10s(benchmark::State &state) {
  for (auto _ : state) {
    const double before = megabytesHeld();
    const Pages all = invoices(Cycle::read().serviceMonth());
    Painted shown;
    shown.open([&] { preview(nullptr, all); });
    state.counters = {
        {"pages", double(all.size())}, {"MB", megabytesHeld() - before}, {"opened", shown.seconds * 1000}};
  }
}

static void allInvoicesSaved_60s(benchmark::State &state) {
  const Pages all = invoices(Cycle::read().serviceMonth());
  const QString file = scratch("invoices.pdf");
  for (auto _ : state) all.savePdf(file);
  state.counters["MB"] = double(QFileInfo(file).size()) / 1e6;
}

static void federationPaid_3s(benchmark::State &state) {
  const QDate today = Clock::today();
  const Month paid = Cycle::read().month("KOKU_NYUKIN");
  Clock::set(paid.last());
  for (auto _ : state) {
    Transaction t;
    if (Cycle::locked(t).month("SIHARAI_KEXTUTEI") == paid) {
      registerBreakdown(t, paid - 1);
      confirmNotice(t, paid);
    }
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
    Transaction t;
    bookUserPayments(t, {p.row()});
  }
}

BENCHMARK(allInvoicesPreviewed_10s)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(allInvoicesSaved_60s)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(federationPaid_3s)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(usersPaymentSaved_100ms)->UseRealTime()->Unit(benchmark::kMillisecond);
