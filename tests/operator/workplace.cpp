#include "workplace.h"

#include <QFile>

#include "app/dm_data.h"
#include "app/settings.h"
#include "firm.h"
#include "operator.h"

static QByteArray laptopScreen(const QString &file) {
  QFile f(file);
  if (f.open(QIODevice::WriteOnly))
    f.write(R"({"screens": [{"name": "laptop", "x": 0, "y": 0, "width": 1366, "height": 768,
                "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1}]})");
  return "offscreen:configfile=" + file.toUtf8();
}

// A screen that isn't there says at every window what it can't do.
static void withoutNoise(QtMsgType, const QMessageLogContext &, const QString &text) {
  if (!text.startsWith("This plugin does not support")) fprintf(stderr, "%s\n", qUtf8Printable(text));
}

void setUpWorkplace() {
  qInstallMessageHandler(withoutNoise);
  qputenv("QT_QPA_PLATFORM", laptopScreen(scratch("screen.json")));
  qputenv("XDG_RUNTIME_DIR", scratch({}).toUtf8());
  qputenv("FIREBIRD_LOCK", scratch("lock").toUtf8());
  settings.excelFolder = settings.csvFolder = scratch("EXCEL/");
}

void beginAnew() {
  freshFirm();
  Clock::set(testDay);
  std::destroy_at(&dmdata);
  new (&dmdata) Tdmdata;
}
