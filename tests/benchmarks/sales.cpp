#include <benchmark/benchmark.h>

#include "sales/sale.h"

static void saleVoucherOrdered_200ms(benchmark::State &state) {
  const qint64 source = connection->integer("select min(DEN_NO) from DEN_MAIN where KENMEI_F = 2 and HON_CODE = 1056");
  for (auto _ : state) {
    state.PauseTiming();
    Voucher v;
    for (const auto rule : newSaleRules) rule(v);
    startSelling(v, Business::Sale);
    v.takeUser(1056);
    copyLines(v, source);
    state.ResumeTiming();
    Transaction t;
    writeVoucher(t, v, saleWriting, Stage::Ordered);
    t.commit();
  }
}
BENCHMARK(saleVoucherOrdered_200ms)->Unit(benchmark::kMillisecond);
