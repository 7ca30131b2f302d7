// The office's checks, and the search for payments.
#include "analytics/codes.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/open_record.h"
#include "customers/menu_boxes.h"
#include "doors.h"
#include "rental/vouchers/pickup_menu.h"

namespace {

MenuLine paymentsBy(const QString &caption, const QString &day, const QString &condition, const QString &none,
    const MenuButton &button) {
  const PeriodBoxes days = monthUpToToday(asTexts);
  const Wanted payments{QString(R"("NYUKIN-MASTER" where %1 between :FIRST and :LAST%2)").arg(day, condition),
      {{"RENTAL", Business::Rental}}};
  return {caption, days, {{button.caption, ifAny({days}, payments, none, button.open)}}};
}

Wanted soldOrPaid(const QString &sales = {}) {
  return {QString(R"(
      rdb$database where exists (select 1 from RENTARU_URIAGE where HON_CODE = :USER%1)
        or exists (select 1 from "NYUKIN-MASTER" where HON_CODE = :USER))")
              .arg(sales),
      {{"RENTAL", Business::Rental}}};
}

MenuGroup explained(const QString &title, const MenuButton &button, const QStringList &notes) {
  const auto nothing = [](Screen &s) { return s.note({}); };
  return {title, {{{}, MenuBoxes{nothing}, {button}}}, notes.join('\n')};
}

MenuPage checksPage() {
  const Command purchases = [](Screen &s) {
    dmdata.dmSENTAKU_F = ProfitMode::PurchaseCheck;
    opens<TRIEKI_BUNSEKIMAINFRM>(s);
  };
  const PeriodBoxes days = monthUpToToday(asDays);
  const Command late = ifAny({days}, {"HIKIAGE_TYOUKA where HIKIAGE_YODAY between :FIRST and :LAST"},
      "期間中の超過は、ありません。", opens<TDEMO_RENTARU_TIXYOUKAFRM>);
  return {.tab = "業務チェック",
      .columns = {{
          explained("集金遅延チェック", {"集金遅延チェック", opens<TSYUKIN_TIEN_FRM>},
              {"①レンタル国保＝現在「返戻」「査定増減」「保留」「過誤」等で通常より入金が"
               "遅れている利用者一覧を表示。",
                  "②レンタル利用者＝集金予定日より1ヶ月以上集金が遅れている利用者一覧",
                  "③用品・住宅改修の夫々の集金予定日よりおくれている利用者一覧　"}),
          explained("集金予定表", {"集金予定表", opens<TSYUKIN_ZENFRM>},
              {"①レンタル国保の集金予定＝前々月提供した売上を中心に前月審査決定し当月末振込予定の額を"
               "表示している。",
                  "②レンタル利用者の集金予定＝前月提供した売上に基づく当月の集金及び振込予定額を表示",
                  "③用品・住宅改修の今後の集金予定額全てを表示"}),
          explained("仕入商品・売上チェック", {"仕入商品・売上チェック", purchases},
              {"仕入先の請求が営業マンの起票した原価とあっていて正しく利益計算がされているかチェックする。",
                  "又、仕入れの請求が契約どおりか又対応する売上が上がっていて"
                  "\n無駄な在庫が発生していないかのチェックに使用する。"}),
          {"レンタル･デモ引上日超過確認", {{"期間", days, {{"引上日超過検索", late}}}},
              "※デモ･レンタルで、引き上げ予定日を超過して引き上げた商品"},
      }}};
}

MenuPage ledgerPage() {
  const UserFinder user;
  const QString none = "期間中の入金は、ありません。";
  const Command ledger = ifAny({user.chosen("利用者が、選択されていません")}, soldOrPaid(),
      "入金売上データは、ありません", opens<TDEIRI_ITIRANN_frm>);
  return {.tab = "入金・電子元帳",
      .columns = {{
          {"電子元帳確認", {user.byCode(), user.byInsuredNumber(), user.byReading("振り仮名検索"),
                               user.name(), {"電子元帳", ledger}}},
          {"入金検索....（レンタル・用品・住改）",
              {paymentsBy("入金日", "NYUKIN_DAY2", {}, none, {"入金日検索", opens<TNYUKIN_ITI_FRM>}),
                  paymentsBy(
                      "処理日", "NYURIXYOKU_DAY", {}, none, {"処理日検索", opens<TNYUKIN_ITI_SYORIBIFRM>})}},
      }}};
}

MenuPage federationPage() {
  const MonthBoxes served(Month::current() - 3, [](Month m) {
    dmdata.dmNEN = m.year;
    dmdata.dmTUKI = m.month;
  });
  const MonthBoxes claimed(Month::current() - 2, focusMonth);
  const QString paid = "SEIKYU_DATA where KOKUKOUNYUKIN_GOUKEI > 0 and ";
  const auto ofClaimMonth = [&](Command open) {
    return ifAny(
        {claimed}, {paid + "M_NEN = :NEN and M_TUKI = :TUKI"}, "該当請求年の入金は、ありません。", open);
  };
  const Command ofServiceMonth = ifAny({served}, {paid + "NEN = :NEN and TUKI = :TUKI"},
      "該当提供月の入金は、ありません。", opens<TKOKUHo_NYUKINTEI_FRM>);
  return {.tab = "国保公費分入金検索",
      .columns = {{
          {"国保実績月検索", {{"実績月", served, {{"レンタル実績月検索", ofServiceMonth}}}}},
          {"国保請求月検索", {{"請求月", claimed,
                                 {{"請求年月検索", ofClaimMonth(opens<TKOKUHo_NYUKIN2>)},
                                     {"保険者別検索", ofClaimMonth(opens<ThokenSYA_NYUKINITIFRM>)}}}}},
      }}};
}

MenuPage daysPage() {
  const QString rentals = " and KENMEI_F = :RENTAL", none = "期間中の入金は、ありません";
  const NumberBox number(dmdata.dmNYUDEN_NO, "入金番号を入力してください。");
  const Command byNumber = [=](Screen &s) {
    const Rows found =
        connection->rows("select * from \"NYUKIN-MASTER\" where NYUDEN_NO = :NUMBER", number.give());
    if (!found.isEmpty()) return openRecord(&s, paymentLink(found[0]));
    number.typed->set("NUMBER", {});
    throw Refused("該当する入金番号はありません。", "NUMBER");
  };
  return {"共通入金検索①（日付）",
      {{"国保・利用者入金日検索",
          {paymentsBy("入金日", "NYUKIN_DAY2", rentals, none, {"入金日検索", opens<TRENNYUDENFRM2>}),
              paymentsBy(
                  "処理日", "NYURIXYOKU_DAY", rentals, none, {"入金処理日検索", opens<TRENNYUDENFRM1>}),
              {"入金番号", number, {{"入金番号検索", byNumber}}}}}}};
}

MenuPage userPage() {
  const UserFinder user;
  const MenuBoxes chosen = user.chosen("利用者が、選択されていません。");
  const Command payments = ifAny({chosen}, {"\"NYUKIN-MASTER\" where HON_CODE = :USER"},
      "該当する入金は、ありません.", opens<TRENNYUDENFRM12>);
  const Command ledger = ifAny({chosen}, soldOrPaid(" and KENMEI_F = :RENTAL"),
      "該当する売上、入金は、ありません.", opens<TRENTARU_SEIRU_FRM>);
  return {"共通入金検索②（利用者）",
      {{"利用者検索（国保・利用者入金）",
           {user.byOffice(), user.byReading("振り仮名"),
               user.lookup("被保険番号", "HIHOKENNNO", "被保険番号を入力してください。"),
               user.lookup("電話", "TEL", "電話番号を入力してください。"), user.name(),
               user.shown("コード", "HON_CODE", 8), user.shown("住所", "ADDRESS", 44),
               user.shown("建物名", "TATEMONO", 44)}},
          {"検索", {{"利用者入金検索", payments}, {"レンタル出入帳", ledger}}}}};
}

}  // namespace

SCREEN(TJIMU_TIEXTUKUFUM) {
  return menu(owner, {.title = "業務チェック",
                         .heading = menuHeading(),
                         .corner = {{"新規メール", writeMail}},
                         .pages = {checksPage(), ledgerPage()}});
}

SCREEN(TNYUKINKEN_MAINFRM) {
  return menu(owner, {.title = "レンタル入金検索",
                         .heading = menuHeading(),
                         .corner = {{"メール", writeMail}},
                         .pages = {federationPage(), daysPage(), userPage()}});
}
