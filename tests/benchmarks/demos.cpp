#include <benchmark/benchmark.h>

#include "demo/demo.h"
#include "demo/switch.h"

// Of an ordered demo, or of a delivered one that is switched; nothing is committed, so it is the same one
// every time.
static void saved(benchmark::State &state, void (*write)(Transaction &, Voucher &)) {
  const QString demos = write == writeSwitch ? "DEN_KANRYOU" : "DEN_MIKANRYOU";
  Voucher v;
  v.open(connection->integer("select max(DEN_NO) from " + demos + " where MITUMORI_F = :ORDERED",
      {{"ORDERED", Stage::DemoOrdered}}));
  v.refreshUser();
  if (!v.header.has("DEMO_KANRIXYOU_DAY")) v.header.set("DEMO_KANRIXYOU_DAY", Clock::today());
  if (write == writeSwitch) {
    for (const auto &rule : switchRules) rule(v);
    beginSwitch(v);
    v.header.set("REN_SYOU_KAISI_DAY", Clock::today());
    for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "kakunin", LineOk::Given);
    fetchLine(v.lines, 0);
  }
  for (auto _ : state) {
    Transaction t;
    write(t, v);
  }
}
BENCHMARK_CAPTURE(saved, demoChanged_200ms, writeOrderedDemo)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(saved, demoCompleted_200ms, completeDemoDelivery)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(saved, demoSwitched_200ms, writeSwitch)->Unit(benchmark::kMillisecond);
