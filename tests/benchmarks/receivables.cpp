// Who owes what: one user's ledger, and the lists over all users.
#include <benchmark/benchmark.h>

#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "app/working_dates.h"
#include "painted.h"
#include "payments/receivables/doors.h"

template <class T>
static void opened(benchmark::State &state) {
  const Month claimed = Cycle::read().serviceMonth(), served = claimed - 1;
  const qint64 user =
      connection->integer("select first 1 HON_CODE from RENTARU_URIAGE group by 1 order by count(*) desc");
  for (auto _ : state) {
    dmdata.dmHON_CODE = user;
    focusMonth(claimed);
    dmdata.dmKIKAN_DAY1 = served.first();
    dmdata.dmKIKAN_DAY2 = served.last();
    asTexts(served.first(), served.last());
    Painted p;
    p.open([] { show<T>(nullptr); });
    state.SetIterationTime(p.seconds);
  }
}

#define OPENS(name, T) BENCHMARK(opened<T>)->Name(#name)->UseManualTime()->Unit(benchmark::kMillisecond)

OPENS(ledger_200ms, TDEIRI_ITIRANN_frm);
OPENS(storedReceivables_1s, TURIKAKE_SIN_FRM);
OPENS(unpaidBills_1s, TRIYOPU_MINYUKINFRM);
OPENS(everythingUnpaid_1s, TKIXYOUTUSYUKIN_YOTEIITIFRM);
OPENS(collectionSchedule_1s, TSYUKIN_ZENFRM);
OPENS(overdueList_1s, TSYUKIN_TIEN_FRM);
OPENS(claimsOfMonth_1s, TSEIKYU_DATA_FRM);
OPENS(claimsByInsurer_1s, ThokenSYA_SEIKYU_NYUKINFRm);
OPENS(paymentsOfMonth_1s, TNYUKIN_ITI_FRM);
