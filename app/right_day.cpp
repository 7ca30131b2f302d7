#include "right_day.h"

#include "platform/database/server_clock.h"
#include "settings.h"

QString otherDayOfServer() {
  const QDateTime server =
      connection->row(QString("select %1 NOW from RDB$DATABASE").arg(serverNow)).moment("NOW");
  if (!settings.database.onServer() || !isAnotherDay(server)) return {};
  const auto written = [](QDate day) { return day.toString("yyyy年M月d日"); };
  return "この端末の日付は" + written(Clock::today()) + "ですが、サーバーの日付は" + written(server.date()) +
         "です。";
}

void confirmToday(Transaction &t) {
  const QString other = otherDayOfServer();
  if (!other.isEmpty())
    t.answer({Question::Doubt, other + "\n\n違っている方の時計を合わせてから、もう一度実行してください。",
        {"このまま続ける", "中止"}});
}
