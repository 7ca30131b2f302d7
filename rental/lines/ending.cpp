#include "ending.h"

#include "platform/forms/families.h"

QWidget *pickupTimeBox(Screen &s, Record &line, const QString &waiting) {
  const auto choose = [=, &s, &line] {
    pick(&s,
        {.title = "引上時間",
            .rows = R"(select trim('AM') JIKAN from RDB$DATABASE union all select trim('PM') from RDB$DATABASE
                            union all select cast(:WAITING as varchar(8)) from RDB$DATABASE
                            union all select trim('未定') from RDB$DATABASE)",
            .with = {{"WAITING", waiting}},
            .columns = {{"引上時間", "JIKAN"}},
            .chosen = [&line](const Row &time) { line.set("HIKIAGE_TIME", time["JIKAN"]); }});
  };
  return s.withPicker(s.box(line, "HIKIAGE_TIME", 11), choose);
}

Case endDayMissing(const Row &line) {
  return needs(line, "RENTARU_SYURIXYOU_DAY", "レンタル終了日が、入力されていません。");
}

QList<Case> pickupDayMissing(const Row &line) {
  return {needs(line, "HIKIAGE_DAY", "引き上げ日が、入力されていません。"),
      needs(line, "HIKIAGE_TIME", "引き上げ時間が、入力されていません。")};
}

void withdrawWithDays(Record &line, const QStringList &days, const QString &word, const QString &flag) {
  for (const QString &day : days)
    line.rule(day, [=, &line] {
      line.set(word, {});
      line.set(flag, 0);
    });
}
