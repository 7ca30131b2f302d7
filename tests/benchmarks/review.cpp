// The confirmation of the review that is due, with all claims of the month; it is rolled back each time.
#include "claims/review/review.h"

#include <benchmark/benchmark.h>

#include "app/working_dates.h"

static void reviewConfirmed_3s(benchmark::State &state) {
  const Month due = Cycle::read().month("SINSA");
  for (auto _ : state) {
    Transaction t;
    ReviewSheet sheet(due);
    sheet.set("TOU_SYAIN_CODE", 1);
    sheet.write(t);
    confirmReview(t, due);
    state.counters["claims"] = double(
        t.integer("select count(*) from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :M_FIRST", reviewOf(due)));
  }
}
BENCHMARK(reviewConfirmed_3s)->UseRealTime()->Iterations(3)->Unit(benchmark::kMillisecond);
