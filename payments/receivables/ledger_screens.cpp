// The three ledgers of a user, his opening balance, and the vouchers of a billing addressee.
#include "app/carried.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "balances.h"
#include "codes.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "doors.h"
#include "ledger.h"
#include "lists.h"
#include "payments/codes.h"
#include "platform/print/paper.h"
#include "sales/doors.h"
#include "vouchers/codes.h"

using namespace receivables;

namespace {

bool editOpeningBalance(QWidget *owner, const QString &title) {
  OpeningBalance b(dmdata.dmHON_CODE);
  Screen s(owner, title);
  const auto part = [&](const QString &column) { return s.box(b, column, 12, Look::Amount); };
  s.arrange(s.column({
      s.panel(
          "利用者", {{"コード", s.fixed(b, "HON_CODE", 8)}, {"被保険者番号", s.fixed(b, "HIHOKENNNO", 12)},
                        {"氏名", s.fixed(b, "NAME", 22)}, {"日付", s.fixed(b, "NIXYURIXYOKUDAY")}}),
      s.panel("初期残高",
          {{"用品・住改残", part("YOUHIN_JIXYUTAKU_ZAN")}, {"国保残", part("KOKUHO_ZAN")},
              {"公費残", part("KOUHI_ZAN")}, {"利用者残", part("RIYOU_ZAN")},
              {"合計残高", s.fixed(b, "GOUKEI_ZAN", 12, Look::Amount)}},
          1),
      s.row({nullptr, s.button("閉じる", [&] { s.save([&](Transaction &t) { b.save(t); }); })}),
  }));
  return s.exec() == QDialog::Accepted;
}

const QList<Field> &columns() {
  static const QList<Field> all{{"区分", "KUBUN", 6}, {"区分2", "KUBUN2", 6}, {"赤黒", "AKAKURO", 5},
      oneOf({"件名", "KENMEI_F", 8}, businessNames()), {"伝票番号", "NUMBER", 7}, {"伝番", "NUMBER"},
      {"入金番号", "NYUDEN_NO", 8}, {"完了日", "FIRSTDAY", 10}, {"完了・入金日", "FIRSTDAY"},
      {"提供月", "NENTUKI", 10}, amount("合計売上", "M_SEIKYU"), amount("合計請求", "M_SEIKYU", 7),
      amount("売上", "M_SEIKYU"), amount("売上合計", "M_URIAGE"), amount("税額", "M_ZEIGOUKEI"),
      amount("入金合計", "NYUKIN_GOUKEI"), amount("残高合計", "ZAN"), amount("合計残", "ZAN"),
      amount("残合計", "ZAN"), amount("残高", "ZAN"), amount("クレ売掛", "CREJIT", 7),
      amount("クレジット売掛", "CREJIT", 13), amount("利用者売上", "RIYOUSA_SEIKYU"),
      amount("利用者請求", "RIYOUSA_SEIKYU"), amount("利用請求", "RIYOUSA_SEIKYU"),
      amount("利用入金", "RIYOUSYA_NYUKIN", 7), amount("利用者入金", "RIYOUSYA_NYUKIN"),
      amount("利用残", "RIYOU_ZAN"), amount("利用者残", "RIYOU_ZAN"), amount("国保売上", "KOKUHO_SEIKYU", 7),
      amount("国保請求", "KOKUHO_SEIKYU"), amount("国保入金", "KOKUHO_NYUKIN", 7),
      amount("国保残", "KOKUHO_ZAN", 7), amount("公費売上", "KOUHI_SEIKYU", 7),
      amount("公費請求", "KOUHI_SEIKYU"), amount("公費入金", "KOUHI_NYUKIN", 7),
      amount("公費残", "KOUHI_ZAN", 6), {"担当", "SYAIN", 12}};
  return all;
}

void addWords(RowSet &rows, LedgerOf of, const QString &opening) {
  static const Choices colours{{Colour::Black, "黒伝"}, {Colour::Red, "赤伝"}, {Colour::Deletion, "削除赤"}},
      corrections{{PaymentKind::Red, "赤伝"}, {PaymentKind::Black, "黒伝"}, {PaymentKind::Cancelled, "国赤"},
          {PaymentKind::Replacing, "黒"}, {PaymentKind::Reduction, "減額"}};
  const Choices kinds{
      {LedgerEntry::Sale, "売上"}, {LedgerEntry::Payment, "入金"}, {LedgerEntry::Opening, opening}};
  const auto paid = having("F", LedgerEntry::Payment);
  rows.compute("KUBUN", Kind::Text, [=](const Row &r) { return kinds.text(r["F"]); });
  rows.compute("KUBUN2", Kind::Text, [=](const Row &r) {
    return QString(!paid(r) ? "" : r.integer("KOKUHO_F") == Payer::Federation ? "国保" : "利用者");
  });
  rows.compute("AKAKURO", Kind::Text,
      [=](const Row &r) { return (paid(r) ? corrections : colours).text(r["AKA_KURO_F"]); });
  rows.compute("NENTUKI", Kind::Text, [](const Row &r) { return monthIn(r, "", ""); });
  rows.compute("NUMBER", Kind::Integer,
      [=](const Row &r) { return r[paid(r) && of != LedgerOf::Sales ? "NYUDEN_NO" : "DEN_NO"]; });
}

void openEntry(Listing &s, const Row &r) {
  if (r.integer("F") == LedgerEntry::Payment) return openRecord(&s, paymentLink(r));
  refuseAny({
      {r.integer("AKA_KURO_F") == Colour::Deletion, "伝票は、削除されているため内容の確認できません"},
      {r.integer("F") == LedgerEntry::Opening, "初期残高です。"},
      {r.integer("KENMEI_F") == Business::WriteOff, "損金です。"},
  });
  openRecord(&s, salesLink(r));
}

// Of the user, whatever the screens opened meanwhile have
// left in the data module. His balances may change there.
Action ofUser(const Row &user, const QString &caption, Command open) {
  return {caption, [=](Listing &s) {
            hand(user, {{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME},
                           {"HIHOKENNNO", &dmdata.dmHIHOKENNNO}});
            open(s);
            s.reload();
          }};
}

void openOpeningBalance(Screen &s) {
  if (OpeningBalance(dmdata.dmHON_CODE).isNew(0))
    opens<TSYOKI_ZANTOUFRM>(s);
  else
    opens<TSYOKI_ZANHENKOUFRM>(s);
}

Facts factsOf(const Row &user, const QString &captions) {
  static const QList<Field> all{{"コード", "HON_CODE"}, {"氏名", "NAME"}, {"被保険者番号", "HIHOKENNNO"},
      {"電話", "TEL"}, {"住所", "ADDRESS"}, {"事業者名", "SISETU_NAME"}, {"ケアマネ", "KEA_NAME"}};
  Facts facts;
  for (const Field &f : fieldsCaptioned(all, captions)) facts.append({f.caption, display(user[f.name])});
  return facts;
}

const QString namedOnPaper = "コード 氏名 被保険者番号 事業者名 ケアマネ";

List ledger(
    const Row &user, LedgerOf of, const QString &title, const QString &opening, const QString &captions) {
  Search period = searchByPeriod("期間指定", "FIRSTDAY");
  period.first = (Month::current() - 1).first();
  period.last = (Month::current() - 1).last();
  return {
      .title = title,
      .made = [=] { return userLedger(user.integer("HON_CODE"), of); },
      .prepare = [=](RowSet &rows) { addWords(rows, of, opening); },
      .columns = fieldsCaptioned(columns(), captions),
      .open = openEntry,
      .searches = {period},
      .above =
          [=](Listing &s) {
            s.grid->selectRow(s.rows.size() - 1);  // it begins at the newest
            return factBoxes("利用者", factsOf(user, "コード 被保険者番号 氏名 事業者名"))(s);
          },
      .keeps = true,
      .allCaption = "全期間",
  };
}

// Below the balances stand the last ones, in date order, of the rows shown.
void printWithTotals(Listing &s, const Row &user) {
  Paper paper{.title = "出　入　元　帳（全期間）",
      .period = inALine(factsOf(user, namedOnPaper)),
      .rows = s.rows,
      .paper = A4Across,
      .columns = fieldsCaptioned(columns(),
          "件名 伝番 赤黒 区分 完了日 合計請求 国保請求 公費請求 利用請求 入金合計 国保入金 公費入金 "
          "利用入金 クレ売掛 "
          "国保残 公費残 利用者残 合計残")};
  const QList<Row> shown = s.rows.all();
  const auto place = [](const Row &r) {
    return std::tuple(r.day("FIRSTDAY"), r.integer("F"), r.integer("ID"));
  };
  const auto last =
      std::max_element(shown.begin(), shown.end(), [&](auto &a, auto &b) { return place(a) < place(b); });
  for (Field &f : paper.columns) {
    if (f.look == Look::Plain || shown.isEmpty()) continue;
    f.look = Look::Total;
    if (f.name.endsWith("ZAN")) paper.sums[f.name] = display((*last)[f.name], Look::Amount);
  }
  preview(&s, paper);
}

}  // namespace

SCREEN(TSYOKI_ZANTOUFRM) { return editOpeningBalance(owner, "初　期　残　高　登　録"); }
SCREEN(TSYOKI_ZANHENKOUFRM) { return editOpeningBalance(owner, "初　期　残　高　変　更"); }

SCREEN(TSYOKIZANDAKA_ITIRAN) {
  const QList<Field> all{{"コード", "HON_CODE", 8}, {"被保険者番号", "HIHOKENNNO"},
      {"被保険者番号", "HIHOKENNNO"}, {"氏名", "NAME", 20}, {"登録・変更日", "NIXYURIXYOKUDAY"},
      {"登録変更日", "NIXYURIXYOKUDAY"}, sumOf("レン国保残", "KOKUHO_ZAN", 11),
      sumOf("レン公費残", "KOUHI_ZAN", 11), sumOf("レン利用残", "RIYOU_ZAN", 11),
      sumOf("レン利用者残", "RIYOU_ZAN", 9), sumOf("用品・住宅改修残", "YOUHIN_JIXYUTAKU_ZAN", 16),
      sumOf("合計残高", "GOUKEI_ZAN", 11)};
  const QString
      shown =
          "コード 被保険者番号 氏名 登録・変更日 レン国保残 レン公費残 レン利用残 用品・住宅改修残 合計残高",
      printed =
          "コード 被保険者番号 氏名 登録変更日 レン国保残 レン公費残 レン利用者残 用品・住宅改修残 合計残高";
  return list(owner,
      {.title = "初 期 残 高　登　録 一 覧",
          .rows = "select * from SYOKI_ZANDAKA where GOUKEI_ZAN <> 0 order by HON_CODE",
          .columns = fieldsCaptioned(all, shown),
          .open = [](Listing &s, const Row &) { ofUserInRow({}, opens<TSYOKI_ZANHENKOUFRM>).run(s); },
          .buttons = {printing({"初期残高一覧", {}, fieldsCaptioned(all, printed), A4})},
          .searches = {searchByInsuredNumber("HIHOKENNNO", "被保険者番号"), searchByCode(codeNotChosen)}});
}

SCREEN(TDEIRI_ITIRANN_frm) {
  const Row user = userCard(dmdata.dmHON_CODE);
  List l = ledger(user, LedgerOf::Everything, "共 通 元 帳 画 面", "初残",
      "区分 赤黒 件名 伝票番号 完了日 提供月 合計売上 入金合計 残高合計 クレ売掛 利用者売上 利用入金 利用残 "
      "国保売上 "
      "国保入金 国保残 公費売上 公費入金 公費残");
  l.buttons = {ofUser(user, "レンタル", opens<TRENTARU_SEIRU_FRM>),
      ofUser(user, "用品・住改", opens<TYOHIN_DEIRI_FRM>), ofUser(user, "初期残高", openOpeningBalance),
      ofUser(user, "利用者", opens<Thenkoufrm>), {"印刷", [=](Listing &s) { printWithTotals(s, user); }}};
  return list(owner, l);
}

SCREEN(TRENTARU_SEIRU_FRM) {
  const Row user = userCard(dmdata.dmHON_CODE);
  List l = ledger(user, LedgerOf::Rentals, "レ　ン　タ　ル　出　入　元　帳", "初期残",
      "区分 区分2 伝票番号 赤黒 完了日 提供月 合計請求 入金合計 合計残 利用者請求 利用者入金 利用残 国保売上 "
      "国保入金 "
      "国保残 公費売上 公費入金 公費残");
  l.buttons = {ofUser(user, "初期残高", openOpeningBalance), ofUser(user, "利用者カード", opens<Thenkoufrm>),
      printing(
          {"レンタル出入元帳", inALine(factsOf(user, "コード 氏名 被保険者番号 電話 住所 ケアマネ 事業者名")),
              fieldsCaptioned(columns(),
                  "伝票番号 赤黒 区分 区分2 完了日 合計請求 国保請求 公費請求 利用請求 入金合計 国保入金 "
                  "公費入金 利用入金 "
                  "残合計 国保残 公費残 利用残")})};
  return list(owner, l);
}

SCREEN(TYOHIN_DEIRI_FRM) {
  const Row user = userCard(dmdata.dmHON_CODE);
  List l = ledger(user, LedgerOf::Sales, "用 品・住 宅 改 修 元 帳", "初期残高",
      "件名 区分 赤黒 完了日 伝票番号 入金番号 売上 入金合計 残高合計 クレジット売掛 売上合計 税額 担当");
  for (Field &f : l.columns) f.width = qMax(f.width, 9);
  l.buttons = {ofUser(user, "初期残高設定", openOpeningBalance),
      printing({"用品・住改出入元帳（全期間）", inALine(factsOf(user, namedOnPaper)),
          fieldsCaptioned(columns(),
              "件名 伝票番号 入金番号 赤黒 区分 完了・入金日 売上合計 税額 合計請求 入金合計 クレ売掛 残高"),
          A4})};
  return list(owner, l);
}

SCREEN(Tmototyoufrm) {
  const Rows rows =
      connection->rows("select * from MOTODEN_MAIN where SHON_CODE = :CODE", {{"CODE", dmdata.dmSHON_CODE}});
  const auto open = [](Listing &s, const Row &r) {
    if (r.integer("BF") != LedgerRow::Voucher)
      return openRecord(&s, {Link::SalePayment, r.integer("DEN_NO")});
    dmdata.dmDEN_NO = r.integer("DEN_NO");
    opens<Tyohindenfrm>(s);
  };
  return list(owner,
      {.title = "売掛金明細",
          .made = [=] { return rows; },
          .columns = {{"伝票番号", "DEN_NO", 8}, {"区分", "BUNRUI", 6}, {"完了日", "JIXYUTIXYU_DAY", 10},
              {"工事先", "NAME", 16}, amount("売上合計", "GM_URIAGEGOUKEI"), amount("消費税", "GM_SYOHIZEI"),
              amount("請求額", "GM_SEIKYUGAKU"), amount("入金額", "M_NYUKINGOUKEI"),
              amount("請求残", "M_SEIKYUZAN"), {"入金種類", "NYUKINSYURUI", 10}, {"件名", "KENMEI", 10},
              {"担当", "SYAIN"}},
          .open = open,
          .searches = {{"積算番号", "DEN_NO2", "積算伝票番号が、入力されていません"}},
          .above = factBoxes("", {{"請求コード", QString::number(dmdata.dmSHON_CODE)},
                                     {"請求先", rows.isEmpty() ? QString() : rows[0].text("SNAME")}})});
}
