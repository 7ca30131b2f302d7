// How long a person waits, in a firm of 5,000 users and five years of vouchers: build/benchmarks
// With --server HOST[/PORT] the firm is reached through a server on this machine; its password is
// ISC_PASSWORD. OPERATOR_LOG=1 tells the statements that take long.
//
// What staff use all day opens within 200 ms, any list within a second, and whatever takes longer shows its
// progress: each benchmark's name ends with what it may take. cmake --build build --target benchmarks
// large_firms builds them and, in some minutes, the firm.
// - --benchmark_filter=walk takes the walk over that firm, prints the longest waits and those with the most
//   requests to the database, and ends with those that are over their limit, or send one statement 30 times.
//   Every screen counts as used all day, but for those in occasional.cpp.
// - Through a server every request is a trip: no screen asks one for each row. The walk types nothing, so
//   the saves of many rows have benchmarks of their own, which count their requests (runs.cpp).
// - When one is over its time, look at the plan of its statement (set plan; in isql-fb): an index is
//   missing, or one that finds most of the table is read for every row, or all of one to sort the few rows
//   that another has found (ORDER … INDEX). "+ 0" prevents both. So does "on T.D_N = M.NO_ID + 0" a join
//   that begins with the wrong table: the server can then only go from M to T. What is still open must be
//   found by an index, or it takes longer every year. What a subselect reckons is reckoned again wherever its
//   column is named: name it once. Conditions are asked as they stand: what reads other tables comes last. A
//   union reckons all its columns for every row: what only some ask for stands outside it.
#include <benchmark/benchmark.h>

#include <QApplication>

#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/open_database.h"
#include "app/start/doors.h"
#include "painted.h"
#include "platform/database/requests.h"
#include "platform/forms/theme.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/workplace.h"

// Does what the program does, up to its first screen. The
// benchmark of the start runs it as a process of its own.
static int startOnly(QApplication &app) {
  dress(app);
  Clock::set(testDay);
  const auto database = openDatabase(app.arguments()[2]);
  if (!database) return 1;
  Painted().open([] { show<TTANTOU_SENTAKU_FRM>(nullptr); });
  return 0;
}

static void tellSlow(const QString &sql, double milliseconds) {
  if (milliseconds > 50) qDebug().noquote() << qRound(milliseconds) << "ms in" << sql.simplified();
}

int main(int argc, char **argv) {
  benchmark::Initialize(&argc, argv);
  setUpWorkplace();
  QApplication app(argc, argv);
  const QString option = app.arguments().value(1);
  if (option == "--start") return startOnly(app);
  if (option == "--server") firmServer = app.arguments().value(2) + ':';
  if (qEnvironmentVariableIsSet("OPERATOR_LOG")) Request::answered = tellSlow;
  dress(app);
  Clock::set(testDay);
  madeFirm = "large.fdb";
  Connection firm({firmServer + copyOfFirm("measured.fdb")}, Opening::Safe);
  connection = &firm;
  fillMemory();
  dmdata.signIn("百瀬 大輔", 3, {1, 1, 1, 1});
  benchmark::RunSpecifiedBenchmarks();
}
