#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "app/settings.h"
#include "platform/forms/theme.h"
#include "tests/operator/pictures.h"

// The screen that the office works on, so that pictures show what its staff see.
static QByteArray officeScreen(const QString &file) {
  QFile f(file);
  if (f.open(QIODevice::WriteOnly))
    f.write(R"({"screens": [{"name": "office", "x": 0, "y": 0, "width": 1920, "height": 1080,
                "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1}]})");
  return "offscreen:configfile=" + file.toUtf8();
}

int main(int argc, char **argv) {
  testing::InitGoogleTest(&argc, argv);
  if (testing::GTEST_FLAG(list_tests)) return RUN_ALL_TESTS();
  QTemporaryDir folder;
  qputenv("QT_QPA_PLATFORM", officeScreen(folder.filePath("screen.json")));
  qputenv("FIREBIRD_LOCK", folder.filePath("lock").toUtf8());
  QApplication app(argc, argv);
  dress(app);
  const QStringList words = app.arguments();
  const QString prepared = app.applicationDirPath() + "/sample.fdb", fresh = folder.filePath("test.fdb");
  if (!QFile::copy(prepared, fresh)) qFatal("%s is missing: build everything first", qPrintable(prepared));
  Clock::set(testDay);
  Connection con({fresh}, Opening::Hasty);
  connection = &con;
  settings.excelFolder = settings.csvFolder = folder.filePath("EXCEL/");
  if (words.value(1) == "--pictures") return takePictures(words.value(2, "."), words.mid(3));
  return RUN_ALL_TESTS();
}
