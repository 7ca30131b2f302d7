#include <benchmark/benchmark.h>

#include "app/dm_data.h"
#include "rental/vouchers/rental.h"
#include "typed.h"
#include "vouchers/charge.h"
#include "vouchers/save.h"

// A new rental as its screen keeps it, for one of the users whom its staff member looks after.
namespace {
struct Rental : Voucher {
  Rental() {
    for (const auto rule : rentalRules) rule(*this);
    start(1, "レンタル");
  }
  void takeNextUser() {
    static const Rows users =
        connection->rows("select HON_CODE from HON_MASTER where SYAINCODE = :STAFF and STOP_F is null",
            {{"STAFF", dmdata.dmKAKU_SYAIN_CODE}});
    static int next = 0;
    takeUser(users[next++ % users.size()].integer("HON_CODE"));
  }
};
}  // namespace

static void userTakenOverAndUnitsChecked_100ms(benchmark::State &state) {
  Rental v;
  for (auto _ : state) v.takeNextUser();
}
BENCHMARK(userTakenOverAndUnitsChecked_100ms)->Unit(benchmark::kMillisecond);

static void rentalVoucherOrdered_200ms(benchmark::State &state) {
  const Rows lines = connection->rows("select first 5 * from DEN_SUB where KENMEI_F = 1");
  for (auto _ : state) {
    state.PauseTiming();
    Rental v;
    v.takeNextUser();
    for (const Row &given : lines) {
      const int line = v.lines.add();
      for (const Column &c : *given.columns)
        if (c.name != "SUB_NO") v.lines.set(line, c.name, given[c.name]);
      v.lines.set(line, "DEN_NO", v.header["DEN_NO"]);
    }
    typeLikeTheLatest(v, Business::Rental);
    for (int line = 0; line < v.lines.size(); ++line) {
      for (auto *column : {"HIYOU_F", "SEIKATUHOGO_F", "YOBOU_F"})
        v.lines.set(line, column, v.header[column]);
      MEISAI_KEISAN(v.lines, line, v.header.integer("HOKEN_RITU"));
      v.lines.set(line, "kakunin", LineOk::Given);
    }
    state.ResumeTiming();
    Transaction t;
    writeRental(t, v, Stage::Ordered);
    t.commit();
  }
}
BENCHMARK(rentalVoucherOrdered_200ms)->Unit(benchmark::kMillisecond);
