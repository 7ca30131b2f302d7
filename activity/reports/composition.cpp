#include "composition.h"

#include "platform/forms/chart.h"
#include "report.h"

static Chart handed;

void showComposition(QWidget *owner, bool (*chart)(QWidget *), const QString &title,
    const std::function<qint64(const QString &)> &minutes) {
  handed = {.title = title, .unit = "分"};
  for (const TimeSpent &with : timesSpent()) handed.parts.append({with.name, minutes(with.column)});
  handed.parts.append({"日報入力時間外", minutes("GOUKEI_FUN") - minutes("GOUKEI_KADOU_FUN")});
  chart(owner);
}

static bool pie(QWidget *owner, bool shares = false) {
  handed.shares = shares;
  showChart(owner, "時間構成", handed);
  return false;
}

SCREEN(TNIXTUPOUCHARTSINFRM) { return pie(owner); }
SCREEN(TNIXTUPOUCHARTHENFRM) { return pie(owner); }
SCREEN(TNIXTUPOUDENCHARTFRM) { return pie(owner); }
SCREEN(TNIXTUPOUJIXYOUCHFRM) { return pie(owner, true); }
SCREEN(TNIXTUPOUCHART2frm) { return pie(owner); }
SCREEN(TNIXTUPOU_CHARTZENFRM) { return pie(owner, true); }
