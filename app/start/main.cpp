// The program: tsue [SETTINGS]
#include <QApplication>

#include "app/open_database.h"
#include "app/settings.h"
#include "doors.h"
#include "platform/forms/theme.h"

int main(int argc, char **argv) {
  QApplication app(argc, argv);
  dress(app);
  const auto database = openDatabase(app.arguments().value(1, settingsFile()));
  if (!database) return 1;
  show<TTANTOU_SENTAKU_FRM>(nullptr);
}
