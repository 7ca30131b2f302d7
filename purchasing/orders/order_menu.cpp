// The way into ordering: a voucher's order once more, stand-alone orders, and the lists of what was ordered.
#include "app/masters/menu_tools.h"
#include "demo/doors.h"
#include "purchasing/doors.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "sales/doors.h"
#include "stand_alone_order.h"
#include "vouchers/menu_calls.h"
#include "vouchers/voucher.h"

static bool openPrintMenu(Screen &s, const Row &voucher) {
  switch (voucher.integer("KENMEI_F")) {
    case Business::Sale: return s.show<Tinsatufrm>(&s);
    case Business::Renovation: return s.show<TJYUTAKU_INFRM>(&s);
    default: return isDemo(voucher) ? s.show<Tinsatufrm2>(&s) : s.show<Tinsaturenfrm>(&s);
  }
}

static void reopenOrder(Screen &s) {
  const qint64 number = dmdata.dmDEN_NO;
  const Rows found = connection->rows(
      "select KENMEI_F, MITUMORI_F, KANRIXYOU_F from DEN_MAIN"
      " where DEN_NO = :NO and MITUMORI_F in (:ORDERED, :DEMO)",
      {{"NO", number}, {"ORDERED", Stage::Ordered}, {"DEMO", Stage::DemoOrdered}});
  if (found.isEmpty()) throw Refused("該当する伝票がないもしくは、発注になっていません");
  if (found[0].integer("KANRIXYOU_F") == Progress::Completed)
    throw Refused("該当する伝票は、納品完了済みです。");
  const bool rental = found[0].integer("KENMEI_F") == Business::Rental;
  if (!(rental ? s.show<Thaxtutixyufrm2>(&s) : s.show<Tyou_HAXTUTIXYUFRM>(&s))) return;
  dmdata.dmDEN_NO = number;
  openPrintMenu(s, found[0]);
}

static void cancelOrder(Screen &s) {
  if (s.write([](Transaction &t) { requireCancellable(t, dmdata.dmDEN_NO); }))
    s.show<THAXTUTIYU_TANDOKUHENFRM>(&s);
}

static MenuPage voucherPage() {
  const PeriodBoxes days = monthUpToToday(asTexts);
  const NumberBox number = voucherNumber();
  return {"伝票発注変更",
      {{"伝票発注変更",
          {{"期間", days, {{"納品完了前発注伝票一覧", given({days}, opens<THAXTUTIXYUU_ITIRANfrm>)}}},
              {"伝票番号", number, {{"発注伝票呼出", given({number}, reopenOrder)}}}},
          "納品完了済みの発注伝票は、変更できません。"
          "売上完了済みの場合仕入れ単価や、商品を変更する場合以下の方法で修正を行なってください\n"
          "1.レンタルの場合レンタル中の変更で、変更してください--営業部MENU\n"
          "2.用品販売の場合経理部MENUで、伝票を削除して新しい伝票を作成してください。\n"
          "3.住宅改修の場合は、経理部MENUで、伝票を変更してください。\n"
          "※尚、1、2、3の変更は、発注書とリンクされていない為仕入先と確認を行なってください。"}}};
}

static MenuPage standAlonePage() {
  const NumberBox number(dmdata.dmDEN_NO, "注文NOを入力してください。");
  return {
      "単独発注", {{"単独発注", {{"新規単独発注", opens<THAXTUTIYU_TANDOKUFRM>}},
                       "※在庫などを新規で発注する場合（伝票発行以外）"},
                      {"単独発注取消", {{"注文NO", number, {{"発注取消", given({number}, cancelOrder)}}}}}}};
}

static MenuPage listPage() {
  const PeriodBoxes days = monthUpToToday(into(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2));
  const PickedBox supplier = supplierChoice("仕入先が、選択されていません。");
  const PickedBox staff = signedInStaffChoice("担当名が、選択されていません。");
  const QString ofPeriod = "HAXTUTIXYU_ZUMI where HAXTUTIYU_DAY between :FIRST and :LAST",
                ofSupplier = ofPeriod + " and SIIRE_CODE = :SUPPLIER",
                ofStaff = ofSupplier + " and SYAIN_CODE = :STAFF";
  const Command all = ifAny({days}, {ofPeriod}, "期間中の発注は、ありません", opens<THAXTUTIYU_KIKANFRM>);
  const Command bySupplier =
      ifAny({days, supplier}, {ofSupplier}, "期間中の仕入先発注は、ありません", opens<THAXTUTIYU_SIIREFRM>);
  const Command byStaff = ifAny(
      {days, supplier, staff}, {ofStaff}, "期間中の担当者発注は、ありません", opens<THAXTUTIYU_TANTOUFRM>);
  return {"発注伝票検索・集計",
      {{"発注伝票検索・集計",
          {{"期間", days, {{"発注期間指定", all}}}, {"仕入先指定", supplier, {{"期間+仕入先", bySupplier}}},
              {"担当", staff, {{"期間+仕入先+担当", byStaff}}}}}}};
}

SCREEN(Thaxtutixyu_main_frm) {
  return menu(owner, {.title = "発　注　M　E　N　U",
                         .heading = menuHeading(),
                         .corner = {{"メール送信", writeMail}},
                         .pages = {voucherPage(), standAlonePage(), listPage()}});
}
