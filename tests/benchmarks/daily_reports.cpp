#include <benchmark/benchmark.h>

#include "activity/doors.h"
#include "activity/reports/report.h"
#include "app/dm_data.h"
#include "painted.h"

static qint64 longestReport() {
  return connection->integer("select first 1 NO_ID from NIXTUPOU_HEADER order by KOUDOU_GOUKENSUU desc");
}

static void dailyReportOpened_200ms(benchmark::State &state) {
  dmdata.dmDEN_NO = longestReport();
  for (auto _ : state) {
    Painted p;
    p.open([] { show<TNYIXTUPOU_HENKOU_FRM>(nullptr); });
    state.SetIterationTime(p.seconds);
  }
}
BENCHMARK(dailyReportOpened_200ms)->UseManualTime()->Unit(benchmark::kMillisecond);

static void dailyReportSaved_200ms(benchmark::State &state) {
  DailyReport report(longestReport());
  for (int i = 0; i < report.lines.size(); ++i) report.lines.set(i, "KOUDOU_NAIYOU", "訂正");
  for (auto _ : state) {
    Transaction t;  // never committed
    report.write(t);
  }
}
BENCHMARK(dailyReportSaved_200ms)->Unit(benchmark::kMillisecond);

static void yearOfAllStaffAnalysed_1000ms(benchmark::State &state) {
  dmdata.dmSENTAKU_DAY2 =
      connection->row("select max(NYURIXYOKU_DAY) LATEST from NIXTUPOU_HEADER").day("LATEST");
  dmdata.dmSENTAKU_DAY1 = dmdata.dmSENTAKU_DAY2.addYears(-1);
  for (auto _ : state) {
    Painted p;
    p.open([] { show<TNIXTUPOU_BUNSEKI_ZEN>(nullptr); });
    state.SetIterationTime(p.seconds);
  }
}
BENCHMARK(yearOfAllStaffAnalysed_1000ms)->UseManualTime()->Unit(benchmark::kMillisecond);
