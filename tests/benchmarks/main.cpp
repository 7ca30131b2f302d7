// How long a person waits, in a firm of 5,000 users and five years of vouchers: build/benchmarks
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QTemporaryDir>

#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/open_database.h"
#include "app/start/doors.h"
#include "painted.h"
#include "platform/forms/theme.h"

// Does what the program does, up to its first screen. The benchmark of the start runs it as a process of its own.
static int startOnly(QApplication &app) {
  dress(app);
  const auto database = openDatabase(app.arguments()[2]);
  if (!database) return 1;
  Painted().open([] { show<TTANTOU_SENTAKU_FRM>(nullptr); });
  return 0;
}

int main(int argc, char **argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  benchmark::Initialize(&argc, argv);
  QApplication app(argc, argv);
  if (app.arguments().value(1) == "--start") return startOnly(app);
  QTemporaryDir locks;
  qputenv("FIREBIRD_LOCK", locks.path().toUtf8());
  dress(app);
  Connection firm({app.applicationDirPath() + "/large.fdb"}, Opening::Safe);
  connection = &firm;
  dmdata.signIn("百瀬 大輔", 3, {1, 1, 1, 1});
  benchmark::RunSpecifiedBenchmarks();
}
