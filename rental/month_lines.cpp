#include "month_lines.h"

#include "lines/stays.h"
#include "platform/database/month.h"
#include "vouchers/codes.h"

Rows linesOfThisMonth(qint64 HON_CODE) {
  const Month now = Month::current();
  return connection->rows(R"(
      select R.*,
        KEIZOKU_DAY(KEIZOKUKUBUN, coalesce(R.RENTARU_KAISIDAY, HAJIME), R.NYUIN_DAY, R.TAIIN_DAY,
          R.RENTARU_SYURIXYOU_DAY) DAY2
      from (select T.*,
              KEIZOKU_KUBUN(coalesce(RENTARU_KAISIDAY, HAJIME), END_F, STOP_F, TAIIN_DAY, :FIRST) KEIZOKUKUBUN
            from RENTARU_TYU T where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST) R
      order by R.RENTARU_KAISIDAY, R.NO_ID)",
      {{"USER", HON_CODE}, {"FIRST", now.first()}, {"LAST", now.last()}});
}

void waiveSuspended(RowSet &lines) {
  for (int i = 0; i < lines.size(); ++i) {
    if (!isShownAway(lines[i], Month::current())) continue;
    lines.set(i, "RENTARU_KIKAN_F", Period::NoCharge);
    lines.set(i, "RENTARU_KIKAN", "請求無");
    lines.set(i, "RENTARU_NISUU", 0);
  }
}

bool isFreeWhileAway(const Row &line) {
  return line.integer("RENTARU_KIKAN_F") == Period::NoCharge &&
         line.integer("STOP_F") == Suspension::Suspended;
}
