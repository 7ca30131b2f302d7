#include <benchmark/benchmark.h>

#include "analytics/analysis.h"
#include "painted.h"

using namespace analytics;

static void opened(benchmark::State &state, bool (*screen)(QWidget *)) {
  const Month last = Month::current() - 1;
  for (auto _ : state) {
    for (const Via v : {Via::Kikan, Via::Sentaku, Via::Texts})
      Scope{(last - 11).first(), last.last()}.hand(v);
    focusStaff(3);
    dmdata.dmKENMEI_F = Business::Sale;
    Painted painted;
    painted.open([screen] { screen(nullptr); });
    state.SetIterationTime(painted.seconds);
  }
}

#define OPENED(name, T) \
  BENCHMARK_CAPTURE(opened, name, show<T>)->UseManualTime()->Unit(benchmark::kMillisecond)

OPENED(monitor_500ms, TTOUGETU_ZENSYA_SIN_FRM);
OPENED(dashboard_500ms, TTOUGETU_ZENSYA_SINTAN_FRM);
OPENED(yearAgainstTheOneBefore_1000ms, TURIAGE_SYUKEI_ZENNEN_FRM);
OPENED(yearByOffice_1000ms, Tsysetu_uri_frm);
OPENED(yearByCareManager_1000ms, Tkeamane_uri_frm);
OPENED(yearByUser_1000ms, TGETU_URIAGE_FRM);
OPENED(yearBySupplier_1000ms, TSIIRESAKI_SYUKEI_FRM);
OPENED(yearByRentedProduct_1000ms, TSYOUHIN_RENFRM);
OPENED(yearBySoldProduct_1000ms, TYOUHIN_SYOHINFRM);
