// The progress of inspections, by staff member and one by one.
#include "inspections.h"

#include "activity/schedule.h"
#include "customers/inspections.h"
#include "rental/lines/decision.h"

using namespace analytics;

namespace {
Scope halfYear(std::optional<qint64> staff) { return {inspectedSince(), Month::current().last(), staff}; }

Wanted counted(const Scope &scope) {
  return {QString(R"((
              select I.*, iif(NXYURIXYOKU_DAY between :FIRST and :LAST, 1, 0) DONE
              from RENTARU_TENKEN I
              where (MUKOU_F = :IN_FORCE and KANRIXYOU_F = :PLANNED and %1
                or NXYURIXYOKU_DAY between :FIRST and :LAST)%2
            ) T)")
              .arg(isStillInspected, scope.theirs("SYAIN_CODE")),
      scope.with({{"IN_FORCE", InspectionForce::InForce}, {"PLANNED", InspectionState::Planned}})};
}
const QString sums = "count(*) GOUKEI, sum(DONE) TENKEN, sum(1 - DONE) MITENKEN";

Inspections among(const RowSet &rows) {
  const qint64 done = rows.total("DONE").rounded();
  return {rows.size() - done, done};
}
}  // namespace

namespace analytics {

Figures Inspections::figures(const QString &planned) const {
  return {planned + " 点検数 未点検数 進捗率", {{{}, {open + done, done, open, rate(done, open + done)}}}};
}

Inspections inspections(Transaction &t, std::optional<qint64> staff) {
  const Wanted w = counted(halfYear(staff));
  const Row r = t.row(QString("select %1 from %2").arg(sums, w.rows), w.with);
  return {r.integer("MITENKEN"), r.integer("TENKEN")};
}

void openInspections(Screen &s, std::optional<qint64> staff) {
  halfYear(staff).open<TTANTOU_RENTEMSIN_FRM, TTENKEN_SIN_MEIFRM>(s, Via::Kikan2);
}

void retireOverdueInspections(Transaction &t) {
  t.run("update RENTARU_TENKEN set MUKOU_F = :RETIRED where MUKOU_F = :IN_FORCE and YOTEI_DAY + 0 < :FIRST",
      halfYear({}).with({{"IN_FORCE", InspectionForce::InForce}, {"RETIRED", InspectionForce::Retired}}));
}

}  // namespace analytics

SCREEN(TTANTOU_RENTEMSIN_FRM) {
  const Wanted w = counted(halfYear({}));
  return showAnalysis(owner,
      {
          .title = "担当者別レンタル進捗チェック",
          .rows = byStaff(
              QString("select coalesce(SYAIN_CODE, 0) STAFF, %1 from %2 group by 1").arg(sums, w.rows)),
          .with = w.with,
          .prepare = ratesOnlyOfGains,
          .columns = {{"担当", "SYAIN", 20}, sumOf("点検予定数", "GOUKEI"), sumOf("点検数", "TENKEN"),
              sumOf("未点検数", "MITENKEN"), rateOf({"点検率", "RATE", 10}, "TENKEN", "GOUKEI")},
          .open = [](Listing &s, const Row &r) { openInspections(s, r.integer("STAFF")); },
          .note = "※担当者の詳細内容を確認する場合は、担当者行をダブルクリックしてください",
          .above = withBars({"RATE"}),
      });
}

SCREEN(TTENKEN_SIN_MEIFRM) {
  const Scope scope = Scope::handed(Via::Kikan2).ofHandedStaff();
  const Wanted w = counted(scope);
  const Catalogue columns{{{"経過日", "KEIKA", 5, Look::Amount},
      oneOf({"備考", "DONE", 8}, {{0, "未点検"}, {1, "点検済み"}}),
      oneOf({"内容", "KOUDOU_CODE", 15}, inspectionKinds), {"予定日", "YOTEI_DAY", 10},
      {"点検日", "NXYURIXYOKU_DAY", 10}, {"コード", "HON_CODE", 6},
      {"被保険者番号|被保険番号", "HIHOKENNNO", 11}, {"氏名", "NAME", 14}, {"点検内容", "TENKEN_NAIYOU", 28},
      {"事業者名|事業者", "SISETU_NAME", 24}, {"ケアマネ名", "KEA_NAME", 12}}};
  const QString heading = scope.heading("点検日");
  const auto print = [=](Listing &s) {
    const Inspections n = among(s.rows);
    preview(s,
        {s.windowTitle(), heading,
            columns("経過日 内容 予定日 点検日 コード 被保険番号 氏名 点検内容 事業者 ケアマネ名 備考")},
        {QString("合計数 %1　未点検数 %2　点検数 %3　進捗率 %4")
                .arg(s.rows.size())
                .arg(n.open)
                .arg(n.done)
                .arg(rate(n.done, s.rows.size()).text())});
  };
  return showAnalysis(owner,
      {
          .title = "レンタル定期点検進捗",
          .period = heading,
          .rows = QString(R"(
              select T.DONE,
                iif(T.DONE = 0 and T.YOTEI_DAY < :TODAY, cast(:TODAY as date) - T.YOTEI_DAY, null) KEIKA,
                T.KOUDOU_CODE, T.YOTEI_DAY, T.NXYURIXYOKU_DAY, T.HON_CODE, T.HIHOKENNNO, T.NAME, T.TENKEN_NAIYOU,
                H.SISETU_NAME, H.KEA_NAME
              from %1 left join HON_MASTER H on H.HON_CODE = T.HON_CODE
              order by T.DONE, T.YOTEI_DAY)")
                      .arg(w.rows),
          .with = w.with,
          .columns =
              columns("経過日 備考 内容 予定日 点検日 コード 被保険者番号 氏名 点検内容 事業者名 ケアマネ名"),
          .tone = [](const Row &r) { return r.integer("DONE") ? Tone::Done : Tone::Plain; },
          .buttons = {{"印刷", print}},
          .searches = {searchButton("未点検", having("DONE", 0)),
              searchButton("点検済み", having("DONE", 1))},
          .above =
              [](Listing &s) {
                auto *board = new Board(&s);
                s.follow(s.rows, board, [board, &s] { board->show(among(s.rows).figures()); });
                return s.row({board, nullptr});
              },
          .closeCaption = "終了",
      });
}
