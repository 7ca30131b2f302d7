// Everything after the order: inspection, payment and the closings.
#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "ledger.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/inspection.h"

static MenuPage inspectionPage() {
  const PeriodBoxes days = monthUpToToday(into(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY));
  const NumberBox number(dmdata.dmDEN_NO, "検収番号を入力してください");
  const Command rentals = [](Screen &s) {
    handMonth(Payables::read().month);
    s.show<Trentaru_kakunin_frm>(&s);
  };
  return {.tab = "入庫検収",
      .columns = {
          {
              {"入庫検収",
                  {{"入庫検収", ifAny({}, {"SIIRE_KENSYU_MATI"}, "すべて検収済みです。",
                                    opens<TSIIRE_NOUHIN_KAKUNINFRM>)}},
                  "※レンタル新規分・用品販売・住宅改修・単独発注分の入庫検収"},
              {"レンタル継続中仕入確認", {{"レンタル仕入確認", rentals}}, "※レンタル継続分仕入れ確認"},
          },
          {
              {"入庫検収検索", {{"期間", days, {{"入庫検索", given({days}, opens<TNYUKO_KENSAKU>)}}}}},
              {"検収取消",
                  {{"検収NO", number,
                      {{"検収取消", ifAny({number}, {"SIIRE_KENSYU_ZUMI where NO_ID = :NUMBER"},
                                        noSuchInspection, opens<TSIIRE_HEN_FRM>)}}}},
                  "※検収内容取り消し"},
          },
      }};
}

static MenuPage paymentPage() {
  const PeriodBoxes days = monthUpToToday(into(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2));
  const NumberBox number(dmdata.dmDEN_NO, "支払NOを入力してください");
  const Command search = ifAny({days}, {"SIHARAI_MASTER where SIHARAI_DAY between :FIRST and :LAST"},
      "期間中の支払いは、ありません", opens<TSIHARAI_KEN_FRM>);
  const Command change = ifAny({number}, {"SIHARAI_MASTER where NO_ID = :NUMBER"},
      "該当する支払は、ありません", opens<TSIHARAI_HENKOU_FRM>);
  return {.tab = "支払処理",
      .columns = {
          {{"支払処理", {{"支払処理", opens<TSIHARAI_SIN_MASTER_FRM>}}}},
          {
              {"支払検索", {{"期間", days, {{"支払検索", search}}}}},
              {"支払内容変更・取消", {{"支払NO", number, {{"支払変更・削除", change}}}}},
          },
      }};
}

static void closeSuppliers(Screen &s) {
  const Month month = Payables::read().month;
  requireClaimsBuilt(month);
  handMonth(month);
  const bool begun = connection->integer(
      "select count(*) from KAIGAKE_SIIRE_MASTER where FIRST_DAY = :FIRST", daysOf(month));
  if (begun)
    s.show<TSIIRE_SIMEBI_HENFRM>(&s);
  else
    s.show<TSIIRE_SIMEBI_FRM>(&s);
}

static MenuLine pastMonth(const QString &button, const QString &table, const QString &none, Command open) {
  const MonthBoxes month(Payables::read().month - 1, handMonth);
  return {"年月", month,
      {{button, ifAny({month}, {table + " where FIRST_DAY = :FIRST"}, none, std::move(open))}}};
}

static MenuPage closingPage() {
  const auto state = std::make_shared<Record>(QList<Column>{{"FIRST", Kind::Day}, {"MONTH"}, {"LEFT"}});
  const auto refresh = [state] {
    const Month month = Payables::read().month;
    state->set("FIRST", month.first());
    state->set("MONTH", month.text());
    state->set("LEFT", QString("%1件").arg(suppliersToClose()));
  };
  refresh();
  const auto shown = [state](const QString &column) {
    return MenuBoxes{.make = [=](Screen &s) { return s.fixed(*state, column, 12); }, .typed = state};
  };
  const auto refreshing = [refresh](Command open) -> Command {
    return [=](Screen &s) {
      s.guarded([&] { open(s); });
      refresh();  // after a refusal too: a colleague may have been faster
    };
  };
  const Command closeMonth = [state](Screen &s) {  // the one that the person sees
    handMonth(Month(state->day("FIRST")));
    s.show<TKAIGAKE_HON_SIMEFRM>(&s);
  };
  return {.tab = "締め処理",
      .columns = {
          {
              {"仕入先別閉日処理",
                  {{"年月", shown("MONTH"), {{"仕入先別閉め日処理", refreshing(closeSuppliers)}}},
                      {"閉未処理件数", shown("LEFT")}}},
              {"当社買掛閉日処理",
                  {{"年月", shown("MONTH"), {{"全社買掛閉日処理", refreshing(closeMonth)}}}}},
          },
          {
              {"過去仕入先検索", {pastMonth("過去買掛呼出（仕入先別）", "KAIGAKE_SIIRE_MASTER",
                                     "期間中に変更は、ありません", opens<TSIIRE_SIMEBI_DENFRM>)}},
              {"過去買掛検索", {pastMonth("過去買掛呼出", "KAIGAKE_SIME_MASTER",
                                   "期間中の閉めデータがありません", opens<TKAIGAKE_HON_SIMEDENFRM>)}},
          },
      }};
}

SCREEN(TKAIGO_SIIREFRM) {
  return menu(owner, {.title = "買 掛 処 理",
                         .heading = menuHeading(),
                         .pages = {inspectionPage(), paymentPage(), closingPage()}});
}
