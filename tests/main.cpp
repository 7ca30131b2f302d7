// Every test is a process of its own: on a copy of the sample firm, on the test day, on the smallest screen in use.
#include <gtest/gtest.h>

#include <QFile>

#include "app/settings.h"
#include "platform/forms/theme.h"
#include "tests/operator/firm.h"
#include "tests/operator/pictures.h"
#include "tests/workstations/deeds.h"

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

int main(int argc, char **argv) {
  testing::InitGoogleTest(&argc, argv);
  if (testing::GTEST_FLAG(list_tests)) return RUN_ALL_TESTS();
  qInstallMessageHandler(withoutNoise);
  qputenv("QT_QPA_PLATFORM", laptopScreen(scratch("screen.json")));
  qputenv("XDG_RUNTIME_DIR", scratch({}).toUtf8());
  qputenv("FIREBIRD_LOCK", scratch("lock").toUtf8());
  QApplication app(argc, argv);
  dress(app);
  Clock::set(testDay);
  const QStringList words = app.arguments();
  if (words.value(1) == "--station") return workAtStation(words.value(2), words.value(3), words.value(4));
  freshFirm();
  const auto left = qScopeGuard(leaveFirm);
  settings.excelFolder = settings.csvFolder = scratch("EXCEL/");
  if (words.value(1) == "--pictures") return takePictures(words.value(2, "."), words.mid(3));
  return RUN_ALL_TESTS();
}
