#include <benchmark/benchmark.h>

#include "app/dm_data.h"
#include "painted.h"
#include "purchasing/doors.h"
#include "purchasing/payables/ledger.h"

static void purchasesOfAMonthListed_1000ms(benchmark::State &state) {
  const Month month = Payables::read().month;
  dmdata.dmKIKAN_DAY2 = month.first();
  dmdata.dmFIRSTDAY = month.last();
  for (auto _ : state) {
    Painted p;
    p.open([] { show<TNYUKO_KENSAK_zenDENWA>(nullptr); });
    state.SetIterationTime(p.seconds);
  }
  state.counters["rows"] =
      connection->integer("select count(*) from SIIRE_KENSYU_ZUMI where FIRST_DAY between :F and :L",
          {{"F", month.first()}, {"L", month.last()}});
}
BENCHMARK(purchasesOfAMonthListed_1000ms)->UseManualTime()->Unit(benchmark::kMillisecond);

static void suppliersAndMonthClosed_2000ms(benchmark::State &state) {
  const Month month = Payables::read().month;
  for (auto _ : state) {
    Transaction t;  // never committed
    for (const Row &open : t.rows("select SIIRE_CODE from KAIGAKE_SIIRE_MASTER where SIME_F = 1"))
      closeSupplier(t, supplierClosing(t, month, open.integer("SIIRE_CODE")));
    closePayables(t, month);
  }
}
BENCHMARK(suppliersAndMonthClosed_2000ms)->Unit(benchmark::kMillisecond);
