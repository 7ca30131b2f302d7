// The accounting menu: a month's lists of sales, payments
// and purchases, opening balances and their corrections.
#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "app/working_dates.h"
#include "chosen_month.h"
#include "customers/menu_boxes.h"
#include "payments/codes.h"
#include "payments/receivables/doors.h"
#include "purchasing/doors.h"

using namespace analytics;

namespace {
MenuPage monthsLists() {
  const ChosenMonth chosen(ChosenMonth::Any);
  const auto days = [chosen](HandPeriod hand) { return chosen.month(hand, "期間が、選択されてません"); };
  const auto paid = [=](const QString &condition, Command open) {
    return ifAny({days(asTexts)},
        {R"("NYUKIN-MASTER" where NYUKIN_DAY2 between :FIRST and :LAST)" + condition,
            {{"TRANSFER", PaidBy::Transfer}}},
        "期間中の入金は、ありません。", open);
  };
  const Command sales = ifAny({days(asTexts)}, {"RENTARU_URIAGE where FIRSTDAY between :FIRST and :LAST"},
      "該当する期間で売上実績は、ありません.", opens<TGETU_URIAGE_FRM>);
  const Command receivables =
      given({chosen.month(via(Via::Kikan), "期間が、選択されていません")}, opens<TURIKAKE_SIN_FRM>);
  const Command purchases = ifAny({days(into(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY))},
      {"SIIRE_KENSYU_ZUMI where FIRST_DAY between :FIRST and :LAST"}, "期間中の仕入れは、ありません",
      opens<TNYUKO_KENSAK_zenDENWA>);
  const Command payments =
      ifAny({days(via(Via::Kikan2))}, {"SIHARAI_MASTER where SIHARAI_DAY between :FIRST and :LAST"},
          "期間中の支払いは、ありません", opens<TSIHARAI_KEN_FRM>);
  const Command payables = given({days([](QDate first, QDate) { handMonth(Month(first)); })}, [](Screen &s) {
    needRows({"KAIGAKE_SIME_MASTER where NEN = :NEN and TUKI = :TUKI",
                 {{"NEN", dmdata.dmNEN}, {"TUKI", dmdata.dmTUKI}}},
        "期間中の閉めデータがありません");
    s.show<TKAIGAKE_HON_SIMEDENFRM>(&s);
  });
  return {.tab = "会計処理データ一覧",
      .columns = {
          {{"期間設定", {chosen.choice("年月指定"), chosen.monthShown("期間")}}},
          {{"売上一覧", {{"共通売上一覧", sales}}},
              {"入金一覧",
                  {{"月次入金一覧", paid({}, opens<TNYUKIN_RIYOU_BETUFRM>)},
                      {"日別入金一覧", paid({}, opens<Tnyukinhibetuzenfrm>)},
                      {"振込先別入金一覧表",
                          paid(" and NYUKINSYURUI_F = :TRANSFER", opens<Tfurikomi_itifrm>)}},
                  "※金融機関振込口座別入金内訳"},
              {"売掛一覧", {{"売掛一覧", receivables}}}},
          {{"仕入・支払・買掛",
              {{"共通仕入一覧", purchases}, {"共通支払一覧", payments}, {"共通買掛一覧", payables}}}},
      }};
}

MenuPage openingBalances() {
  const UserFinder user;
  const Command edit = given({user.chosen("利用者が選択されていません")}, [](Screen &s) {
    const Row card = connection->row(R"(
        select NAME, HIHOKENNNO, (select count(*) from SYOKI_ZANDAKA Z where Z.HON_CODE = H.HON_CODE) STORED
        from HON_MASTER H where HON_CODE = :USER)",
        {{"USER", dmdata.dmHON_CODE}});
    hand(card, {{"NAME", &dmdata.dmHON_NAME}, {"HIHOKENNNO", &dmdata.dmHIHOKENNNO}});
    if (card.integer("STORED"))
      s.show<TSYOKI_ZANHENKOUFRM>(&s);
    else
      s.show<TSYOKI_ZANTOUFRM>(&s);
  });
  return {"初期残高設定・変更",
      {{"利用者", {user.byCode(), user.byInsuredNumber(), user.byReading("振り仮名"), user.name(),
                      user.shown("TEL", "TEL", 14), {"初期残高追加・変更", edit}}},
          {"初期残高変更一覧", {{"初期残高一覧", opens<TSYOKIZANDAKA_ITIRAN>}}}}};
}

MenuPage corrections() {
  const Month closed(Cycle::read().closedUntil());
  const MonthBoxes corrected(closed, handMonth), sought(closed, handMonth);
  const auto ifCorrected = [](const MonthBoxes &month, Command open) {
    return ifAny({month}, {"URIKAKE_SYUSEI where FIRSTDAY = :FIRST"}, "修正内容は、ありません", open);
  };
  return {.tab = "売掛残高変更",
      .columns = {{
          {"売掛残高訂正新規登録",
              {{"月末残高", corrected, {{"残高登録", given({corrected}, opens<TZANSYUSEI_FRM>)}}}},
              "※売掛残高変更は、レンタル利用者請求残高とリンクしておりません。"
              "レンタル利用者請求残高を変更する場合は、"
              "レンタル経理の中のスケジュールどうり行う処理の中で、変更してください。"},
          {"残高訂正登録変更",
              {{"月末残高", corrected, {{"登録残高変更", ifCorrected(corrected, opens<TZANSYUSEI_HENFRM>)}}}},
              "※変更できるのは、当月分のみです。"},
          {"残高訂正登録検索",
              {{"年月", sought,
                  {{"訂正登録一覧", ifCorrected(sought, opens<TURI_ZANDAKASYUSEI_ITIRANNFRM>)}}}}},
      }}};
}
}  // namespace

SCREEN(TKEIRI_KIXYOUTU_FRM) {
  return menu(owner, {"会 計 処 理 M E N U", menuHeading(), {{"メール送信", writeMail}},
                         {monthsLists(), openingBalances(), corrections()}});
}
