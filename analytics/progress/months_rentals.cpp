// The rentals behind a staff member's provisional month. They are read as the confirmation will take them;
// nothing is stored.
#include "analytics/analysis.h"
#include "app/open_record.h"
#include "vouchers/codes.h"

using namespace analytics;

namespace {
bool isRunning(const Row &r) { return !r.has("NO_ID"); }

QString stateOf(const Row &user) {
  const Month month(Scope::thisMonth().last);
  const QDate paused = user.day("RENTARU_KIYUSI_DAY"), resumed = user.day("RENTARU_SAIKAI_DAY");
  const auto now = [&](QDate day) { return day.isValid() && Month(day) == month; };
  if (now(paused) && now(resumed) && paused != resumed) return paused < resumed ? "休止・再開" : "再開・休止";
  if (now(resumed) && paused < month.first()) return "再開";
  if (now(paused) && !now(resumed)) return "休止";
  if (now(user.day("RENTARU_END_DAY"))) return "終了";
  return now(user.day("RENTARU_KAISI_DAY")) ? "開始" : "継続";
}

// Sales and profit are those of the standing, so that the list adds up to it.
QString rentals(const Scope &scope) {
  return QString(R"(
    select G.*, H.HIHOKENNNO, H.NAME, H.FURIGANA, O.FRIGANA FURI, H.RENTARU_KAISI_DAY, H.RENTARU_END_DAY,
      H.RENTARU_KIYUSI_DAY, H.RENTARU_SAIKAI_DAY
    from (
      select null NO_ID, null RIYUU, null SAKU_F, J.HON_CODE, sum(J.TANI2) TANI,
        sum(J.M_KINGAKU) URIAGE, sum(J.KOKUHO_SEIKYU) KOKUHO_SEIKYU, sum(J.KOUHI_SEIKYU) KOUHI_SEIKYU,
        sum(J.RIYOUSA_SEIKYU) RIYOU_SEIKYU, sum(J.M_ZEIGAKU) ZEI, sum(J.M_SEIKYU) SEIKYU, sum(J.M_RIEKI) RIEKI
      from RENTARU_JISSEKI(:FIRST, :LAST, :STAFF) J group by J.HON_CODE
      union all
      select DEN_NO, RIYUU, SAKU_F, HON_CODE, TANI, URIAGE, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOU_SEIKYU, ZEI,
        SEIKYU, RIEKI
      from RENTARU_TEISEI where FIRSTDAY between :FIRST and :LAST %1
    ) G
      left join HON_MASTER H on H.HON_CODE = G.HON_CODE
      left join SISETU_T O on O.SYSETU_CODE = H.SYISETU_CODE
    order by G.SAKU_F nulls first, G.NO_ID nulls first, G.HON_CODE)")
      .arg(scope.theirs("SYAIN_CODE"));
}

Scope wholeMonth(qint64 staff) {
  const Month month(Scope::thisMonth().last);
  return {month.first(), month.last(), staff};
}
}  // namespace

SCREEN(Tservice_SYAmainFRM) {
  const Scope scope = wholeMonth(dmdata.dmSYAINCODE);
  const Catalogue columns{{{"伝番|伝票番号", "NO_ID", 6}, {"区分|備考", "STATE", 22},
      {"事業者振仮名", "FURI", 16}, {"コード", "HON_CODE", 6}, {"被保険番号", "HIHOKENNNO", 11},
      {"氏名", "NAME", 14}, {"振仮名|振り仮名", "FURIGANA", 14}, sumOf("単位数", "TANI", 6),
      sumOf("売上", "URIAGE", 7), sumOf("国保請求", "KOKUHO_SEIKYU", 7), sumOf("公費請求", "KOUHI_SEIKYU", 7),
      sumOf("利用者請求", "RIYOU_SEIKYU", 7), sumOf("消費税|税", "ZEI", 5), sumOf("請求額", "SEIKYU", 7),
      sumOf("利益", "RIEKI", 7)}};
  List l{
      .title = "当月担当者レンタル売上一覧（暫定）",
      .period = scope.heading(),
      .rows = rentals(scope),
      .with = scope.with(),
      .prepare =
          [](RowSet &rows) {
            rows.compute("STATE", Kind::Text,
                [](const Row &r) { return isRunning(r) ? stateOf(r) : r.text("RIYUU"); });
          },
      .columns = columns("伝番 区分 事業者振仮名 コード 被保険番号 氏名 振仮名 単位数 売上 国保請求 公費請求 "
                         "利用者請求 消費税 請求額 利益"),
      .open =
          [](Listing &s, const Row &r) {
            if (r.has("SAKU_F")) throw Refused("削除伝票です");
            openRecord(&s, {isRunning(r) ? Link::RunningRentals : Link::ServiceRecord, r.integer("NO_ID"),
                               r.integer("HON_CODE")});
          },
  };
  l.nothing = "レンタル売上は、ありません";
  printAs(l, "当月担当者売上一覧（仮確定）",
      columns("コード 被保険番号 氏名 振り仮名 単位数 国保請求 公費請求 売上 税 請求額 利益 利用者請求 "
              "伝票番号 備考"));
  return showAnalysis(owner, l);
}

// For whoever looks into a difference: the rows as they are stored, under their own names.
SCREEN(TrensyouSYUfrm) {
  const Scope scope = wholeMonth(dmdata.dmTANTOU_SYAINCODE);
  const auto plain = [](const QString &name) { return Field{name, name, 11}; };
  const auto summed = [](const QString &name) { return sumOf(name, name, 11); };
  Screen s(owner, "レンタル売上確認");
  const List running{.title = {},
      .rows =
          "select HON_CODE, M_KINGAKU, M_RIEKI, SYAIN from RENTARU_TYU"
          " where HAJIME <= :LAST and ZEN_OWARI >= :FIRST" +
          scope.theirs(),
      .with = scope.with(),
      .columns = {plain("HON_CODE"), summed("M_KINGAKU"), summed("M_RIEKI"), plain("SYAIN")}};
  const List stored{.title = {},
      .rows =
          "select W.* from SERVICEWORK W join HON_MASTER H on H.HON_CODE = W.HON_CODE"
          " where H.SYAINCODE = :STAFF",
      .with = scope.with(),
      .columns = {plain("HON_CODE"), summed("URIAGE"), {"RIEKI", "RIEKI", 11, Look::Amount}, plain("NEN"),
          plain("TUKI")}};
  s.arrange(s.column({s.note(scope.heading()), s.row({embed(s, running), embed(s, stored)}),
      s.row({nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}
