// The sales of one day: new rentals, changes of rentals, and what was sold, built or written off.
#include "day_sales.h"

#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "claims/codes.h"

using namespace analytics;

namespace {
constexpr qint64 newOrChanged = 10;  // a Difference below it is new sales, one above it a change

QString sales(const Scope &day) {
  return QString(R"(
      select D.*, coalesce(NEW_SALES, SALES_CHANGE) URI, coalesce(NEW_PROFIT, PROFIT_CHANGE) RI
      from (
        select SYAINCODE, SYAIN, KENMEI_F, null DEN_SYURUI_F, DEN_NO, HON_CODE, KAIGOHOKEN_NO, NAME,
          GM_URIAGEGOUKEI NEW_SALES, GM_SOURIEKIGAKU NEW_PROFIT, null SALES_CHANGE, null PROFIT_CHANGE,
          null RIYUU
        from DEN_KANRYOU where KENMEI_F + 0 = :RENTAL and %1
        union all
        select SYAIN_CODE, SYAIN, cast(:RENTAL as bigint), coalesce(DEN_SYURUI_F, 0), DEN_NO, CODE,
          HIHOKENNNO, NAME, iif(CT_F < :BORDER, HENKOUGO_URIAGE, null),
          iif(CT_F < :BORDER, HENKOUGO_RIEKI, null), iif(CT_F > :BORDER, URIAGE_SAGAKU, null),
          iif(CT_F > :BORDER, RIEKI_SAGAKU, null), RIYUU
        from RENTARU_SAGAKU where %2
        union all
        select SYAIN_CODE, SYAIN, KENMEI_F, null, DEN_NO, HON_CODE, HIHOKENNNO, NAME, M_URIAGE, M_RIEKI, null,
          null, iif(KENMEI_F = :WRITE_OFF, 'レンタル利用者損金', null)
        from RENTARU_URIAGE where KENMEI_F <> :RENTAL and %3
      ) D)")
      .arg(day.in("KANRIXYOU_DAY"), day.in("NYURIXYOKU_DAY", "SYAIN_CODE"), day.in("FIRSTDAY", "SYAIN_CODE"));
}

Value subject(const Row &r) {
  using namespace DifferenceSource;
  static const Choices changes{{RunningRental, "現在レンタル中変更"}, {LastMonth, "前月レンタル変更"},
      {Temporary, "臨時伝票作成"}, {Red, "再請求減額(赤伝)"}, {Black, "再請求減額(黒伝)"},
      {TemporaryChanged, "臨時伝票変更"}, {ReclaimChanged, "再請求伝票変更"}};
  if (r.has("DEN_SYURUI_F")) return changes.text(r["DEN_SYURUI_F"]);
  return r.integer("KENMEI_F") == Business::Rental ? "レンタル新規" : businessNames().text(r["KENMEI_F"]);
}

void openSource(Listing &s, const Row &r) {
  if (r.integer("KENMEI_F") == Business::WriteOff) throw Refused("損金です");
  if (!r.has("DEN_SYURUI_F")) return openVoucher(s, r);
  const bool running = r.integer("DEN_SYURUI_F") == DifferenceSource::RunningRental;
  openRecord(
      &s, {running ? Link::RunningRentals : Link::ServiceRecord, r.integer("DEN_NO"), r.integer("HON_CODE")});
}

List ofDay(std::optional<qint64> staff) {
  const Scope day{dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY1, staff};
  const Catalogue columns{{{"担当", "SYAIN", 11}, {"件名|備考", "SUBJECT", 18}, {"伝票番号", "DEN_NO", 7},
      {"コード", "HON_CODE", 6}, {"被保険者番号", "KAIGOHOKEN_NO", 11}, {"氏名", "NAME", 16},
      sumOf("新規売上", "NEW_SALES", 9), sumOf("新規利益", "NEW_PROFIT", 9),
      sumOf("変更売上", "SALES_CHANGE", 9), sumOf("変更利益", "PROFIT_CHANGE", 9),
      {"変更理由", "RIYUU", 28}}};
  const QString middle = " 伝票番号 コード 被保険者番号 氏名 新規売上 新規利益 変更売上 変更利益 変更理由";
  const QString when = display(day.first) + "　　" + Scope{}.of(staff).heading();
  return {
      .title = QString("本  日 売 上 一 覧") + (staff ? "（担当）" : ""),
      .period = "日付　" + when,
      .rows = sales(day) + " order by SYAINCODE, KENMEI_F, DEN_SYURUI_F, DEN_NO",
      .with = day.with({{"BORDER", newOrChanged}}),
      .prepare = [](RowSet &rows) { rows.compute("SUBJECT", Kind::Text, subject); },
      .columns = columns("担当 件名" + middle),
      .sums = {{"合計売上", "URI"}, {"合計利益", "RI"}},
      .open = openSource,
      .buttons = {printing(
          {"本　日　売　上　一　覧", "選択日　" + when, columns("備考" + middle + " 担当")})},
      .searches = staff ? QList<Search>{} : QList{searchByStaff()},
      .note = "※変動売上・変動利益は、レンタルの終了もしくは、休止の場合の売上減少分",
  };
}
}  // namespace

Tally analytics::salesOfDay(Transaction &t, QDate when, std::optional<qint64> staff) {
  const Scope day{when, when, staff};
  return tally(t.row(QString("select count(*) KEN, sum(URI) URI, sum(RI) RI from (%1)").arg(sales(day)),
      day.with({{"BORDER", newOrChanged}})));
}

SCREEN(THONJITU_ITIRANFRM) { return showAnalysis(owner, ofDay({})); }
SCREEN(THONJITU_ITIRANSYAINFRM) { return showAnalysis(owner, ofDay(dmdata.dmSYAINCODE)); }
