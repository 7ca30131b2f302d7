#include "rentals_paper.h"

#include "app/code_names.h"
#include "vouchers/line_dialog.h"
#include "vouchers/voucher.h"

static QList<Fact> sums(const RowSet &lines, const QString &prefix) {
  static const ColumnMap captions{{"単位合計", "TANI2"}, {"売上合計", "M_KINGAKU"}, {"内税", "UTI_ZEI"},
      {"外税", "SOTO_ZEI"}, {"消費税", "M_ZEIGAKU"}, {"請求額", "M_SEIKYU"}, {"国保請求", "KOKUHO_SEIKYU"},
      {"公費請求", "KOUHI_SEIKYU"}, {"利用請求", "RIYOUSA_SEIKYU"}, {"仕入合計", "M_SIIREGAKU"},
      {"利益合計", "M_RIEKI"}};
  QList<Fact> all;
  for (const auto &[caption, column] : captions)
    all << Fact{caption, display(lines.total(prefix + column), Look::Amount), 1, true};
  return all << Fact{"利益率", QString("%1%").arg(profitRate(lines, prefix).rounded()), 1, true};
}

Pages rentalsPaper(const RunningRentals &r, RentalsPaper kind) {
  const bool view = kind == RentalsPaper::View;
  const Row c = r.card.row();
  const auto text = [&](const QString &column) { return display(c[column]); };
  const auto fact = [&](const QString &caption, const QString &column, int span = 1) {
    return Fact{caption, text(column), span};
  };
  const auto with = [&](const QString &column, const QString &unit) {
    return c.has(column) ? text(column) + unit : "";
  };
  const Type small{.size = 8};
  Document d(view ? "レンタル中内容確認" : "レンタル中内容変更", A4Across);
  d.subject = text("NAME");
  d.head("（社内用）", {{"日付", display(Clock::today())}, fact("担当", "SYAIN"), fact("利用者", "NAME")});
  d.section("基本情報",
      {fact("コード", "HON_CODE"), fact("利用者名", "NAME"), {"性別", sexes().text(c["SEIBETU_F"]).left(1)},
          fact("生年月日", "BIRTHDAY"), {"年齢", with("AGE", "歳")}, fact("電話", "TEL"), fact("〒", "YUBIN"),
          fact("住所", "ADDRESS", 2), fact("建物名", "TATEMONO"), fact("事業者名", "SISETU_NAME", 2),
          fact("ケアマネ", "KEA_NAME"), fact("介護保険", "cost class"), fact("介護認定", "care level"),
          {"認定期間", text("KAIGONINTEI_DAY1") + "～" + text("KAIGONINTEI_DAY2"), 2},
          {"計画単位", display(c[view ? "KEIKAKU_TANI" : "GENDO_TANI"], Look::Amount)},
          fact("保険者", "insurer"), fact("被保険者番号", "HIHOKENNNO"), {"負担率", with("HOKEN_RITU", "%")},
          fact("生活保護", "public assistance"), fact("受給者番号", "JIXYUKIXYUUSYA_NO"),
          fact("負担者番号", "FUTANSYA_NO"),
          view ? Fact{"限度単位", display(c["GENDO_TANI"], Look::Amount), 6}
               : Fact{"差額理由", r.difference.text("RIYUU"), 6}},
      6, small);
  d.section("支払先・利用者支払",
      {fact("コード", "SHON_CODE"), fact("氏名", "SNAME"), fact("〒", "SYUBIN"), fact("住所", "SADDRESS", 2),
          fact("建物名", "STATEMONO"), fact("支払方法", "payment"),
          {"集金・引落日", text("SYUKIN") == "月末" ? text("SYUKIN") : with("SYUKIN", "日")},
          fact("銀行名", "GINKOU_MEI", 2), fact("支店コード", "BANK_SITENCODE"),
          fact("支店名", "GINKOU_SYUTENMEI"), fact("口座種類", "GINKOU_YOKINSYURUI"),
          fact("口座番号", "GINKOU_KOUZANO"), fact("口座名", "KOZA_NAME", 4)},
      6, small);
  d.section("終了・休止",
      {fact("レンタル開始日", "RENTARU_KAISI_DAY"), fact("レンタル終了日", "RENTARU_END_DAY"),
          fact("終了理由", "SYURIYORIYU"), fact("レンタル休止日", "RENTARU_KIYUSI_DAY"),
          fact("レンタル再開日", "RENTARU_SAIKAI_DAY"), fact("休止理由", "KIXYUSI_RIYU")},
      6, small);
  addRentalLines(d, r.lines, RunningRentals::charged);
  return d;
}

void addRentalLines(Document &d, const RowSet &lines, const QString &prefix) {
  d.figures("合計", sums(lines, prefix));
  const auto amount = [&](const QString &caption, const QString &column, double width = 15) {
    return TableColumn{caption, width, {prefix + column}, Look::Amount};
  };
  d.table({
      .columns = {{"開始・終了", 25, {"DAY2"}},
          {"期間", 11, {prefix + "RENTARU_KIKAN_F"}, Look::Plain, {}, chargedPeriods},
          {"費用区分", 16, {"HIYOU"}}, {"生保", 20, {"SEIKATUHOGO_F"}, Look::Plain, {}, publicAssistance()},
          {"区分", 15, {"KEIZOKUKUBUN"}}, {"TAISUコード", 24, {"TAISU_CODE"}},
          {"サービス名", 30, {"SERVICE_NAME"}}, {"品名", 0, {"HINMEI"}}, amount("単位", "TANI2", 12),
          amount("売上合計", "M_KINGAKU"), amount("税額", "M_ZEIGAKU", 12), amount("請求額", "M_SEIKYU"),
          amount("仕入額", "M_SIIREGAKU"), amount("利益額", "M_RIEKI")},
      .rows = lines.all(),
      .type = {.size = 7.5},
      .zeros = true,
  });
}
