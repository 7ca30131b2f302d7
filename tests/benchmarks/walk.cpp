// The tests' walk, timed: each wait lasts from a move until the next window stands painted, or the move is
// over. It ends with the waits that are over their limit, of time or of requests. OPERATOR_LOG=1 tells every
// wait as it ends, with the statement that took the most of it.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QRegularExpression>
#include <cstdio>
#include <ctime>

#include "occasional.h"
#include "platform/database/database.h"
#include "platform/database/requests.h"
#include "tests/operator/firm.h"
#include "tests/walk/routes.h"

namespace {
struct Wait {
  QString way;
  double milliseconds = 0, processor = 0, database = 0;
  int requests = 0;
  QString repeated;  // a statement that seems to be asked for each row
  bool progress = false;
};

// The way ends with "title (door)", then the move if it opened nothing.
QString doorOf(const Wait &w) {
  static const QRegularExpression door(R"(.*\((\w*)\))");
  return door.match(w.way.section(" > ", -1)).captured(1);
}

// How long it may take; 0 for as long as it likes. Without
// a door it is a paper that a picture makes by itself.
int limitOf(const Wait &w) {
  if (doorOf(w).isEmpty()) return 0;
  if (!isOccasional(doorOf(w))) return firmServer.isEmpty() ? 200 : 400;
  return w.progress ? 0 : 1000;
}

void tell(const Wait &w, int stops) {
  std::printf("%7.0f %7.0f %8.0f %8d  %s%s\n", w.milliseconds, w.processor, w.database, w.requests,
      qUtf8Printable(w.way.section(" > ", -stops)), w.progress ? ", with progress" : "");
  if (!w.repeated.isEmpty()) std::printf("%33s  for each row: %s\n", "", qUtf8Printable(w.repeated));
}

class Stopwatch : QObject {
public:
  QList<Wait> waits;

  Stopwatch() {
    qApp->installEventFilter(this);
    Request::answered = [this](const QString &sql, double milliseconds) {
      ++now.requests;
      now.database += milliseconds;
      statements[sql] += milliseconds;
      // A batch sends its hundreds of statements as one block.
      if (++times[sql] == 30 && !sql.startsWith("execute block")) now.repeated = sql.simplified().left(120);
    };
  }
  ~Stopwatch() override { Request::answered = {}; }

  void start() {
    now = {};
    statements.clear();
    times.clear();
    ticks = std::clock();
    clock.start();
  }

  void stop(const QString &way, QWidget *opened) {
    if (opened) opened->repaint();
    now.way = way;
    now.milliseconds = double(clock.nsecsElapsed()) / 1e6;
    now.processor = double(std::clock() - ticks) * 1000 / CLOCKS_PER_SEC;
    if (opened || now.requests || now.milliseconds > 50) note();
    start();
  }

private:
  Wait now;
  QHash<QString, double> statements;
  QHash<QString, int> times;
  QElapsedTimer clock;
  std::clock_t ticks = 0;

  void note() {
    waits << now;
    if (!qEnvironmentVariableIsSet("OPERATOR_LOG")) return;
    tell(now, 99);
    if (const auto most = std::max_element(statements.begin(), statements.end()); most != statements.end())
      std::printf("%24.0f  in %s\n", *most, qUtf8Printable(most.key().simplified()));
    std::fflush(stdout);
  }

  bool eventFilter(QObject *o, QEvent *e) override {
    if (e->type() == QEvent::Show && o->inherits("QProgressBar")) now.progress = true;
    return false;
  }
};

// Of the waits that end at one screen, the worst.
void tellWorst(const char *title, QList<Wait> waits, int count, auto measure) {
  std::printf("\n%s\n     ms     cpu database requests\n", title);
  std::ranges::sort(waits, std::greater(), measure);
  QSet<QString> told;
  for (const Wait &w : waits) {
    const QString screen = w.way.section(" > ", -1);
    if (told.size() == count || told.contains(screen)) continue;
    told << screen;
    tell(w, 2);
  }
}
}  // namespace

static void walk(benchmark::State &state) {
  Connection *const usual = connection;
  Stopwatch watch;
  for (auto _ : state) {
    Walker walker;
    walker.asked = [&] { watch.start(); };
    walker.answered = [&](const QString &way, QWidget *opened) { watch.stop(way, opened); };
    walkFromTheSignIn(walker);
    walkFromThePictures(walker);
  }
  leaveFirm();
  connection = usual;

  QList<Wait> everyday, bare, shown, over;
  for (const Wait &w : watch.waits) {
    if (!doorOf(w).isEmpty()) (!isOccasional(doorOf(w)) ? everyday : w.progress ? shown : bare) << w;
    if ((limitOf(w) && w.milliseconds > limitOf(w)) || !w.repeated.isEmpty()) over << w;
  }
  tellWorst("The longest everyday waits (200 ms, over a server 400)", everyday, 20, &Wait::milliseconds);
  tellWorst("The longest other waits without progress (1 s)", bare, 20, &Wait::milliseconds);
  tellWorst("The longest other waits with progress", shown, 15, &Wait::milliseconds);
  tellWorst("The most requests", watch.waits, 15, &Wait::requests);
  std::printf("\nNot reached: %s\n", qPrintable(screensNotReached().join(' ')));
  if (!over.isEmpty()) tellWorst("OVER THEIR LIMIT", over, int(over.size()), &Wait::milliseconds);
  std::printf("\n%d of %d waits are over their limit\n\n", int(over.size()), int(watch.waits.size()));
  state.counters["waits"] = double(watch.waits.size());
  state.counters["over"] = double(over.size());
}
BENCHMARK(walk)->Iterations(1)->Unit(benchmark::kSecond);
