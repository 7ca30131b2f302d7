// The menus of confirmed sales and of confirmed profit, for the firm and for one staff member.
#include "confirmed_menus.h"

#include "analytics/codes.h"
#include "analytics/lists/vouchers.h"
#include "app/masters/menu_tools.h"
#include "purchasing/doors.h"

namespace analytics {

Command rentalsByProduct(std::optional<qint64> staff, const QString &none) {
  return [=](Screen &s) {
    const Scope scope = Scope::handed(Via::Sentaku).of(staff);
    needRows({"SERVICE_TEIKYOU where " + scope.in("FIRST_DAY"), scope.with()}, none);
    scope.open<TSYOUHIN_RENFRM, TSYOUHIN_REN_TAN_FRM>(s, Via::Sentaku);
  };
}

Command soldByProduct(std::optional<qint64> staff, Business::Code kind) {
  return [=](Screen &s) {
    const Scope scope = Scope::handed(Via::Sentaku).of(staff);
    needRows({"DEN_SUB where KANRIXYOU_F = :COMPLETED and KENMEI_F = :KIND and " + scope.in("KANRIXYOU_DAY"),
                 scope.with({{"KIND", kind}})},
        "期間中の商品はありません");
    dmdata.dmKENMEI_F = kind;
    scope.open<TYOUHIN_SYOHINFRM, TYOUHIN_SYOHIN_SYAINFRM>(s, Via::Sentaku);
  };
}

Command profitDifferences(std::optional<qint64> staff) {
  return [=](Screen &s) {
    const Scope scope = Scope::handed(Via::Sentaku).of(staff);
    needRows(profitShortfalls(scope), "期間中に利益差額が、発生した伝票は、ありません");
    scope.open<TRIEKI_SAGAKU_FRM, TRIEKI_SAGAKU_TAN_FRM>(s, Via::Sentaku);
  };
}

}  // namespace analytics

using namespace analytics;

namespace {
template <class Firm, class Twin>
Command of(std::optional<qint64> staff, const MenuBoxes &days) {
  return given(
      {days}, [=](Screen &s) { Scope::handed(Via::Kikan).of(staff).open<Firm, Twin>(s, Via::Kikan); });
}

QString headingFor(std::optional<qint64> staff) {
  return staff ? Scope{}.of(staff).heading() + "　　" + display(Clock::today()) : QString();
}

MenuGroup periodGroup(const ChosenMonth &chosen, Typing typing) {
  return {"期間設定",
      {chosen.choice("期間設定"), chosen.monthShown("月間", typing), chosen.termShown("当期期間", typing)}};
}

MenuGroup insured() {
  const PeriodBoxes days(Month::current().first(), Clock::today(), via(Via::Kikan));
  const auto ofKind = [days](Business::Code kind) {
    return given({days}, [kind](Screen &s) {
      needRows(insuredVouchers(Scope::handed(Via::Kikan), kind), "期間中に保険適用は、ありません");
      dmdata.dmKENMEI_F = kind;
      s.show<TyouJIXYUURHOKENTEKI>(&s);
    });
  };
  return {
      "介護保険適用集計", {{"期間指定", days}, {{}, {},
                                                   {{"用品保険適用", ofKind(Business::Sale)},
                                                       {"住改保険適用集計", ofKind(Business::Renovation)}}}}};
}

bool salesMenu(QWidget *owner, std::optional<qint64> staff) {
  const ChosenMonth chosen(ChosenMonth::Confirmed);
  const HandPeriod hand = via(Via::Kikan);
  const QString noEnd = "集計を終了する期間を選択してください";
  const auto offices = [=](const MenuBoxes &days) {
    return of<Tsysetu_uri_frm, Tsysetu_uri_SYAIN_frm>(staff, days);
  };
  const auto managers = [=](const MenuBoxes &days) {
    return of<Tkeamane_uri_frm, Tkeamane_uri_SYAIN_frm>(staff, days);
  };
  QList<MenuGroup> periods{periodGroup(chosen, Typing::No)};
  if (!staff) periods << insured();
  const QList<MenuGroup> analyses{
      {"担当者別", {{"担当者目標対比", given({chosen.month(hand)}, opens<TURIAGE_SYUKEI_TANTOU_FRM>)},
                       {"対前年度売上比較", given({chosen.month(hand)}, opens<TURIAGE_SYUKEI_ZENNEN_FRM>)}}},
      {"事業者別", {{"事業者別売上（当月）", offices(chosen.month(hand, noEnd))},
                       {"事業者別売上（当期）", offices(chosen.term(hand, noEnd))}}},
      {"ケアマネ別", {{"ケアマネ別売上（当月）", managers(chosen.month(hand))},
                         {"ケアマネ別売上（当期）", managers(chosen.term(hand))}}},
  };
  return menu(owner, {.title = "確　定　売　上　分　析",
                         .heading = headingFor(staff),
                         .pages = {{.tab = {}, .columns = {periods, analyses}}}});
}

bool profitMenu(QWidget *owner, const QString &title, std::optional<qint64> staff, bool withDifferences) {
  const ChosenMonth chosen(ChosenMonth::Confirmed);
  const MenuBoxes month = chosen.month(via(Via::Kikan)), term = chosen.term(via(Via::Kikan));
  const auto ofMonth = [days = chosen.month(via(Via::Sentaku))](Command open) { return given({days}, open); };
  const auto suppliers = [=](const MenuBoxes &days) {
    return of<TSIIRESAKI_SYUKEI_FRM, TSIIRESAKI_SYUKEI_TAN_FRM>(staff, days);
  };
  const auto costs = [=](const MenuBoxes &days) {
    return of<TSIIRE_SAGAKU_FRM, TSIIRE_SAGAKU_TANFRM>(staff, days);
  };
  const QList<MenuGroup> earnings{
      {"仕入先別集計", {{"仕入先別集計", suppliers(month)}, {"仕入先別集計（年度）", suppliers(term)}}},
      {"商品別集計（月）",
          {{"レンタル", ofMonth(rentalsByProduct(staff, "期間中のレンタル商品は、ありません"))},
              {"用品販売", ofMonth(soldByProduct(staff, Business::Sale))},
              {"住宅改修", ofMonth(soldByProduct(staff, Business::Renovation))}}},
  };
  QList<MenuGroup> differences{
      {"仕入差額集計", {{"仕入差額集計", costs(month)}, {"仕入差額集計（年度）", costs(term)}}}};
  if (withDifferences)
    differences << MenuGroup{"住宅改修差額集計", {{"住宅改修差額集計", ofMonth(profitDifferences(staff))}}};
  return menu(owner,
      {.title = title,
          .heading = headingFor(staff),
          .pages = {{.tab = {}, .columns = {{periodGroup(chosen, Typing::Yes)}, earnings, differences}}}});
}
}  // namespace

SCREEN(Turiage_BUNSEKIMAINFRM) { return salesMenu(owner, {}); }
SCREEN(Turiage_BUNSEKI_TANMAIN) { return salesMenu(owner, dmdata.dmSYAINCODE); }

SCREEN(TRIEKI_BUNSEKIMAINFRM) {
  const bool check = dmdata.dmSENTAKU_F == ProfitMode::PurchaseCheck;
  return profitMenu(owner, check ? "仕入れ販売チェック" : "確 定 利 益 分 析", {}, !check);
}
SCREEN(TRIEKI_BUNSEKI_TANMAINFRM) {
  return profitMenu(owner, "確　定　利　益　分　析", dmdata.dmSYAINCODE, true);
}
