#include <benchmark/benchmark.h>

#include "renovation/renovation.h"
#include "sales/sale.h"
#include "typed.h"

static void orderCopy(benchmark::State &state, Business::Code kind, qint64 user, const VoucherRules &rules,
    const Writing &how) {
  const qint64 source =
      connection->integer("select min(DEN_NO) from DEN_MAIN where KENMEI_F = :KIND and HON_CODE = :USER",
          {{"KIND", kind}, {"USER", user}});
  for (auto _ : state) {
    state.PauseTiming();
    Voucher v;
    for (const auto rule : rules) rule(v);
    startSelling(v, kind);
    v.takeUser(user);
    copyLines(v, source, {"J_SYURUI_F", "HEYA_NAME", "BUBIN", "SU_NAME"});
    typeLikeTheLatest(v, kind);
    state.ResumeTiming();
    Transaction t;
    writeVoucher(t, v, how, Stage::Ordered);
    t.commit();
  }
}

static void saleVoucherOrdered_200ms(benchmark::State &state) {
  orderCopy(state, Business::Sale, 1056, newSaleRules, saleWriting);
}
BENCHMARK(saleVoucherOrdered_200ms)->Unit(benchmark::kMillisecond);

static void renovationOrdered_200ms(benchmark::State &state) {
  orderCopy(state, Business::Renovation, 1010, newWorksRules, worksWriting);
}
BENCHMARK(renovationOrdered_200ms)->Unit(benchmark::kMillisecond);
