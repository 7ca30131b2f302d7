#include "ending.h"

#include "app/dm_data.h"
#include "rental/codes.h"
#include "rental/times.h"

QWidget *pickupTimeBox(Screen &s, Record &line, const QString &waiting) {
  limitTime(line, "HIKIAGE_TIME");
  const auto choose = [=, &s, &line] {
    chooseTime(s, "引上時間", texts({"AM", "PM", waiting, "未定"}),
        [&line](const Value &time) { line.set("HIKIAGE_TIME", time); });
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

bool mayRunAgain(Screen &s, const Row &line, const Value &NO_ID) {
  const auto hasEnded = [](const Row &l) { return l.integer("END_F") == LineEnd::Ended; };
  if (!hasEnded(line) || hasEnded(dmdata.line)) return true;
  const Rows fetched =
      connection->rows("select JITU_HIKI_DAY from HIKIAGE_ZUMI where SUB_NO = :LINE and MITUMORI_F = :RENTED",
          {{"LINE", NO_ID}, {"RENTED", Stage::Ordered}});
  return fetched.isEmpty() ||
         s.confirm("終了取消",
             QString(
                 "「%1」は、%2に引上済みです。\n終了を取り消すと、引上の記録もなくなり、レンタルが続きます。"
                 "利用者宅に商品がある場合だけ、取り消してください。")
                 .arg(line.text("HINMEI"), display(fetched[0]["JITU_HIKI_DAY"])));
}
