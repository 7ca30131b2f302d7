#include <benchmark/benchmark.h>
#include <QApplication>
#include <QProcess>
#include <QTemporaryDir>

#include "activity/doors.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/start/doors.h"
#include "customers/doors.h"
#include "demo/doors.h"
#include "painted.h"
#include "platform/forms/families.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"

// Each says in its name what it may take.
#define WAITS(name) BENCHMARK(name)->UseManualTime()->Unit(benchmark::kMillisecond)

// The time is that of a screen opened again; "first" the milliseconds of the first time after signing in.
static void open(benchmark::State &state, double &first, const std::function<void()> &screen) {
  [[maybe_unused]] static const bool signedIn =
      (Painted().open([] { show<TTANTOU_SENTAKU_FRM>(nullptr); }), true);
  for (auto _ : state) {
    Painted p;
    p.open(screen);
    state.SetIterationTime(p.seconds);
    if (!first) first = p.seconds * 1000;
  }
  state.counters["first"] = first;
}

#define OPENS(name, ...)                      \
  static void name(benchmark::State &state) { \
    static double first = 0;                  \
    open(state, first, [] { __VA_ARGS__; });  \
  }                                           \
  WAITS(name)

static void signIn_1000ms(benchmark::State &state) {
  QTemporaryDir folder;
  const QString firm = folder.filePath("firm.fdb"), settings = folder.filePath("settings.ini");
  QFile::copy(QApplication::applicationDirPath() + "/large.fdb", firm);
  QFile f(settings);
  if (f.open(QIODevice::WriteOnly)) f.write("[ZEMU]\ndatabase = " + firm.toUtf8() + "\n");
  f.close();
  for (auto _ : state) {
    QElapsedTimer clock;
    clock.start();
    if (QProcess::execute(QApplication::applicationFilePath(), {"--start", settings}))
      state.SkipWithError("no start");
    state.SetIterationTime(double(clock.nsecsElapsed()) / 1e9);
  }
}
WAITS(signIn_1000ms);

static void twoMonths() {
  dmdata.dmKIKAN_DAY1 = Clock::today().addMonths(-1);
  dmdata.dmKIKAN_DAY2 = Clock::today().addMonths(1);
}
static void lastQuarter() {
  dmdata.dmKIKAN_DAY2 = Clock::today().addMonths(-3);
  dmdata.dmFIRSTDAY = Clock::today();
}

OPENS(schedule_300ms, twoMonths(); show<Thaisouyofrm2>(nullptr));
OPENS(scheduleWithCompleted_300ms, twoMonths(); show<Thaisouyo_KAKO_FRM>(nullptr));
OPENS(pickupsWaiting_300ms, show<THIKIAGE_KANRIXYOU>(nullptr));
OPENS(pickupHistory_300ms, lastQuarter(); show<THIKIAGE_RIREKIZEN_FRM>(nullptr));
OPENS(latePickups_300ms, lastQuarter(); show<TDEMO_RENTARU_TIXYOUKAFRM>(nullptr));
OPENS(demosOut_300ms, show<TDEMOTIXYU_ITIRAN_FRM>(nullptr));
OPENS(monitoringReports_300ms, lastQuarter(); show<TMONITARING_KEN_FRM>(nullptr));

OPENS(startMenu_500ms, show<TstartMENUFRM>(nullptr));
OPENS(userByReading_100ms, dmdata.dmFURIGANA = "ヤマ%"; show<THON_FURI_SEKIFRM>(nullptr));
OPENS(userCard_150ms, dmdata.dmHON_CODE = 1001; show<Thenkoufrm>(nullptr));
OPENS(newDemoVoucher_200ms, show<Tdemosinkifrm>(nullptr));
OPENS(newRentalVoucher_200ms, show<Trentarusinkiuketukefrm>(nullptr));
OPENS(newRenovationReady_200ms, show<TJYUTAKU_SINKIFRM>(nullptr));
OPENS(newSaleReady_200ms, show<Tyohin_sinki_frm>(nullptr));
OPENS(currentRentals_150ms, dmdata.dmHON_CODE = 1029; show<Trentarugensyohinfrm>(nullptr));
OPENS(rentalDeficiencies_300ms, show<TRENTARU_FUBI_KAKUNIN_ZEN_FRM>(nullptr));
OPENS(rentalsByDay_300ms, show<THIWARI_KAKUNIN_FRM>(nullptr));
OPENS(rentersOfProduct_300ms, dmdata.dmSYOHIN_CODE = 131; show<TGENZAIRENTARUSYOUHIN_FRM>(nullptr));
OPENS(suspendedUsers_300ms, show<THON_KIXYUSIFRM>(nullptr));
OPENS(undeliveredRentals_300ms, show<TRENTARU_MIKANRIXYOU_FRM>(nullptr));
OPENS(rentalsEntered_300ms, dmdata.dmDAY11 = display(Clock::today().addMonths(-3));
      dmdata.dmDAY22 = display(Clock::today()); show<Trentaruitiranfrm>(nullptr));

static void lastMonthOfStaff() {
  dmdata.dmSYAINCODE = dmdata.dmTANTOU_SYAINCODE = 1;
  dmdata.dmSENTAKU_DAY1 = Clock::today().addMonths(-1);
  dmdata.dmSENTAKU_DAY2 = Clock::today();
}
OPENS(calendar_200ms, lastMonthOfStaff(); show<TCARENDERFRM>(nullptr));
OPENS(receivedMail_200ms, lastMonthOfStaff(); show<TMAIK_JIXYUSINFRM>(nullptr));
OPENS(sentMail_200ms, lastMonthOfStaff(); show<TMAIK_SOUSINRIREKIITI>(nullptr));
