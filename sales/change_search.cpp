// Finds a sale or a renovation that is still in preparation, to change it in the short form.
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/masters/menu_tools.h"
#include "doors.h"
#include "menu_parts.h"
#include "vouchers/benefit.h"
#include "vouchers/menu_calls.h"

static void changeAndPrint(Screen &s) {
  if (show<Tyohinhenkoufrm1>(&s)) showPrintMenu(&s);
}

SCREEN(Tdenken_eihenfrm) {
  const NumberBox number = voucherNumber();
  const PeriodBoxes days = lastDays(0, asTexts);
  const PickedBox staff = staffChoice("担当者を入力してください。");
  const Command change = ifAny({number}, {"DEN_MAIN where DEN_NO = :NUMBER"},
      "入力された伝票番号に該当するものは、ありません。", changeAndPrint);
  const MenuGroup search{
      "伝票検索", {
                      {"伝票番号", number, {{"番号検索", change}}},
                      {"期間", days},
                      {"担当", staff, {{"期間+担当", given({staff, days}, opens<Tdensakufrm>)}}},
                  }};
  return menu(owner, {.title = "営業用伝票変更検索MENU", .pages = {{"", {search}}}});
}

static void changeRow(Listing &l, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  changeAndPrint(l);
  l.accept();
}

static std::optional<std::pair<Value, QString>> pickSubject(Screen &s) {
  if (!s.show<Tkenmeifrm>(&s)) return {};
  return {{dmdata.dmKENMEI_F, dmdata.dmKENMEI}};
}

SCREEN(Tdensakufrm) {
  Search byOffice = searchByOffice();
  byOffice.caption = "施設絞込み";
  const List inPreparation{
      .title = "作成中伝票一覧",
      .period = "担当　" + dmdata.dmSYAIN + "　" + dmdata.dmDAY11 + "～" + dmdata.dmDAY22,
      .rows = R"(
          select DEN_NO, DEN_DANKAI, KENMEI_F, KENMEI, NAME, GM_URIAGEGOUKEI, GM_SOURIEKIGAKU, SYSETU_CODE,
            SYSSETU_NME, NYURIXYOKU_DAY
          from DEN_MIKANRYOU
          where DENDANF = :ENTERED and MITUMORI_F = :MADE and KENMEI_F > :RENTAL and SYAINCODE = :STAFF
            and NYURIXYOKU_DAY between :FIRST and :LAST
          order by DEN_NO)",
      .with = {{"ENTERED", Booking::Entered}, {"MADE", Stage::Made}, {"RENTAL", Business::Rental},
          {"STAFF", dmdata.dmSYAINCODE}, {"FIRST", parse(dmdata.dmDAY11, Kind::Day)},
          {"LAST", parse(dmdata.dmDAY22, Kind::Day)}},
      .columns = {{"伝票番号", "DEN_NO", 11}, {"積算段階", "DEN_DANKAI", 8}, {"件名", "KENMEI", 8},
          {"利用者名", "NAME", 16}, {"売上合計", "GM_URIAGEGOUKEI", 10, Look::Amount},
          {"総利益額", "GM_SOURIEKIGAKU", 10, Look::Amount},
          rateOf({"利益率", "RATE", 6}, "GM_SOURIEKIGAKU", "GM_URIAGEGOUKEI"), {"施設名", "SYSSETU_NME", 28},
          {"入力日", "NYURIXYOKU_DAY", 10}},
      .open = changeRow,
      .cellButtons = {{"DEN_NO", changeRow}},
      .buttons = {{"選択", [](Listing &l) { changeRow(l, l.current()); }}},
      .searches = {byOffice, {"件名絞込", "KENMEI_F", "件名が、選択されていません", pickSubject},
          {.caption = "件名+施設", .column = {}, .missing = {}, .together = {"SYSETU_CODE", "KENMEI_F"}}},
      .nothing = "該当する条件に当てはまる条件は、ありません。",
  };
  return list(owner, inPreparation);
}
