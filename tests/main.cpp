#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "platform/forms/theme.h"
#include "tests/operator/pictures.h"

int main(int argc, char **argv) {
  testing::InitGoogleTest(&argc, argv);
  if (testing::GTEST_FLAG(list_tests)) return RUN_ALL_TESTS();
  QTemporaryDir folder;
  qputenv("QT_QPA_PLATFORM", "offscreen");
  qputenv("FIREBIRD_LOCK", folder.filePath("lock").toUtf8());
  QApplication app(argc, argv);
  dress(app);
  Connection con(folder.filePath("test.fdb"), "sysdba", {}, true);
  connection = &con;
  const QStringList words = app.arguments();
  if (words.value(1) == "--pictures") return takePictures(words.value(2, "."), words.mid(3));
  return RUN_ALL_TESTS();
}
