// A returned claim is opened in its editor, and saved; the save is rolled back each time.
#include <benchmark/benchmark.h>

#include "app/dm_data.h"
#include "claims/reclaims/correction.h"
#include "claims/reclaims/doors.h"
#include "painted.h"

static void pickReturnedClaim() {
  const Row line = connection->row(
      "select first 1 * from SINSA_ZOUGEN_NAIYOU where HENREI_F = :RETURNED and AKA_KURO_F = :OPEN",
      {{"RETURNED", Verdict::Returned}, {"OPEN", VerdictAnswer::None}});
  dmdata.dmDEN_NO = line.integer("D_N");
  dmdata.dmMNO_ID = line.integer("NO_ID");
}

static void correctionOpened_200ms(benchmark::State &state) {
  pickReturnedClaim();
  for (auto _ : state) {
    Painted editor;
    editor.open([] { show<TSAISEIKYUGENFRM>(nullptr); });
    state.SetIterationTime(editor.seconds);
  }
}
BENCHMARK(correctionOpened_200ms)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

static void correctionSaved_200ms(benchmark::State &state) {
  pickReturnedClaim();
  RecordCorrection c(Correcting::Returned, dmdata.dmDEN_NO, dmdata.dmMNO_ID);
  for (auto _ : state) {
    Transaction t;
    c.write(t);
  }
}
BENCHMARK(correctionSaved_200ms)->UseRealTime()->Iterations(5)->Unit(benchmark::kMillisecond);
