// A start that is found to be wrong after its month has ended. Until that month is confirmed, its lines hold
// its charge: nothing of the new month can be changed yet, but whatever the month before shall claim.
#include "app/working_dates.h"
#include "changing.h"
#include "doors.h"
#include "month_dialogs.h"

static void correctStart(Listing &s, const Row &found) {
  RunningRentals r(found.integer("HON_CODE"), Cycle::read().openMonth());
  const int line = r.lines.find("NO_ID", found["NO_ID"]);
  if (line < 0) return;
  handLine(r, line);
  if (!s.show<Trentankaisifrm>(&s)) return;
  r.takeLine(line, dmdata.line);
  r.difference.set("RIYUU", "レンタル期間変更のため");
  s.write([&](Transaction &t) { r.write(t); });
}

List startsToCorrect(qint64 HON_CODE) {
  const Month open = Cycle::read().openMonth();
  return {
      .title = "レンタル開始日訂正",
      .period = open.text() + "分は、まだ確定されていません",
      .rows = R"(
          select HON_CODE, NO_ID, RENTARU_KAISIDAY, RENTARU_SYURIXYOU_DAY, HINMEI, KATASIKI, RENTARU_KIKAN,
            M_KINGAKU, M_SEIKYU
          from RENTARU_TYU where HON_CODE = :USER and RENTARU_KAISIDAY >= :SINCE order by RENTARU_KAISIDAY, NO_ID)",
      .with = {{"USER", HON_CODE}, {"SINCE", open.first()}},
      .columns = {{"レンタル開始日", "RENTARU_KAISIDAY", 13}, {"品名", "HINMEI", 26},
          {"型式", "KATASIKI", 18}, {"期間", "RENTARU_KIKAN", 7}, {"売上", "M_KINGAKU", 8, Look::Amount},
          {"請求額", "M_SEIKYU", 8, Look::Amount}, {"終了日", "RENTARU_SYURIXYOU_DAY", 11}},
      .open = correctStart,
      .note =
          "レンタル開始日がちがう商品を、ダブルクリックしてください。\n"
          "そのほかの変更は、" +
          open.text() + "分が確定された後にできます。",
  };
}
