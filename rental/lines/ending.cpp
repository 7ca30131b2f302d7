#include "ending.h"

#include "app/goods.h"
#include "rental/times.h"
#include "rented_month.h"

QWidget *pickupTimeBox(Screen &s, Record &line, const QString &waiting) {
  limitTime(line, "HIKIAGE_TIME");
  line.rule("HIKIAGE_TIME", [&line] {
    if (staysThere(line.row())) askNobody(line, 0);
    if (staysThere(line.row()) || !line.has("HIKIAGE_DAY"))
      line.set("HIKIAGE_DAY", {});  // to be confirmed again
  });
  line.rule("HIKIAGE_DAY", [&line] {
    if (staysThere(line.row()) && line.has("HIKIAGE_DAY")) line.set("HIKIAGE_TIME", {});
  });
  const auto choose = [=, &s, &line] {
    chooseTime(s, "引上時間", texts({"AM", "PM", waiting, "未定", notFetched}),
        [&line](const Value &time) { line.set("HIKIAGE_TIME", time); });
  };
  return s.withPicker(s.box(line, "HIKIAGE_TIME", 11), choose);
}

Case endDayMissing(const Row &line) {
  return needs(line, "RENTARU_SYURIXYOU_DAY", "レンタル終了日が、入力されていません。");
}

QList<Case> pickupMissing(const Row &line) {
  return {pickupDayMissing(line),
      needs(line, "HIKIAGE_TIME", "引き上げ時間が、入力されていません。", !isDiscount(line))};
}

void withdrawWithDays(Record &line, const QStringList &days, const QString &word, const QString &flag) {
  for (const QString &day : days)
    line.rule(day, [=, &line] {
      line.set(word, {});
      line.set(flag, 0);
    });
}
