// The two runs of the month that is due, each on a firm of its own and never kept. What is built was
// confirmed before, as in an office, and a tenth of the cards have changed since the month ended. The same
// month is run in a firm that was started a month ago: the 25th may take 1.5 times as long as that 2nd.
#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QScopedValueRollback>

#include "claims/monthly/runs.h"
#include "tests/operator/firm.h"
#include "tests/operator/stored.h"

static void measure(benchmark::State &state, const QString &file, bool building) {
  const QDate today = Clock::today();
  for (auto _ : state) {
    Connection firm({firmServer + copyOfFirm("month.fdb", file)}, Opening::Safe);
    const QScopedValueRollback there(connection, &firm);
    const Month served = Cycle::read().serviceMonth();
    Clock::set((served + 1).first());
    run("update HON_MASTER set KEA_KODE = 203 where mod(HON_CODE, 10) = 3");
    if (building) {
      Transaction t;
      confirmMonth(t, served);
      t.commit();
    }
    Transaction t;
    QElapsedTimer watch;
    watch.start();
    building ? buildMonth(t, served) : confirmMonth(t, served);
    state.SetIterationTime(double(watch.elapsed()) / 1000);
    state.counters["lines"] = double(t.integer(
        "select count(*) from SERVICE_TEIKYOU where NEN = :NEN and TUKI = :TUKI", monthsOf(served)));
  }
  Clock::set(today);
}

static void monthConfirmed_3s(benchmark::State &state, const char *file) { measure(state, file, false); }
static void monthBuilt_3s(benchmark::State &state, const char *file) { measure(state, file, true); }

static void thrice(benchmark::internal::Benchmark *b) {
  b->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(monthConfirmed_3s, 2nd, "young.fdb")->Apply(thrice);
BENCHMARK_CAPTURE(monthConfirmed_3s, 25th, "large.fdb")->Apply(thrice);
BENCHMARK_CAPTURE(monthBuilt_3s, 2nd, "young.fdb")->Apply(thrice);
BENCHMARK_CAPTURE(monthBuilt_3s, 25th, "large.fdb")->Apply(thrice);
