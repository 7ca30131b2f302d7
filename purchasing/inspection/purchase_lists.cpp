#include "purchase_lists.h"

#include "app/business_names.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/staff.h"
#include "app/user_searches.h"
#include "inspection.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/menu.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "vouchers/purchase.h"

const Choices purchaseKinds = tradeNames();
const Choices purchasePeriods{{Period::Full, "全月"}, {Period::Half, "半月"}, {Period::NoCharge, "なし"}};

QList<Field> purchaseColumns(const QString &captions, const QString &supplier) {
  const QList<Field> all{
      oneOf({"確認", "KAKUNIN_F", 5}, {{PurchaseCheck::Done, "確認"}}),
      oneOf({"継続", "K_F", 5}, {{PurchaseCause::New, "新規"}, {PurchaseCause::Continued, "継続"}}),
      oneOf({"種類", "TAN_H_F", 6},
          {{PurchaseSource::Voucher, "伝票"}, {PurchaseSource::OrderAlone, "単発注"}}),
      oneOf({"件名", "KENMEI_F", 8}, purchaseKinds),
      oneOf({"期間", "KIKAN_F", 5}, purchasePeriods),
      {"備考", "RIEKI_HENKOU", 8},
      {"入庫NO", "NO_ID", 7},
      {"伝票番号", "DEN_NO", 8},
      {"仕入日", "FIRST_DAY", 10},
      {"仕入れ日", "FIRST_DAY", 10},
      {"検収日", "KENSYU_DAY", 10},
      {"提供年月", "NENTUKI", 10},
      {"仕入先", supplier, 18},
      {"コード", "HON_CODE", 6},
      {"氏名", "NAME", 12},
      {"商品\nコード", "SYOUHIN_CODE2", 6},
      {"品名", "HINMEI2", 26},
      {"型式", "KATASIKI2", 10},
      {"仕入単価", "M_GENKA2", 8, Look::Amount},
      {"数量", "M_SUURIXYOU2", 4, Look::Total},
      {"積算仕入額", "M_ZEINUKI_SIIRE", 10, Look::Total},
      {"仕入額", "M_ZEINUKI_SIIRE2", 9, Look::Total},
      {"消費税", "M_ZEIGAKU2", 7, Look::Total},
      {"税額", "M_ZEIGAKU2", 7, Look::Total},
      {"仕入額\n（税込）", "M_ZEIKOMI_SIIRE2", 9, Look::Total},
      {"仕入差額", "M_SIIRESAGAKU", 9, Look::Total},
      {"担当", "SYAIN", 10},
      {"検収者", "KENSYU_SYAIN", 10},
  };
  return fieldsCaptioned(all, captions);
}

void addPurchaseTexts(RowSet &rows) {
  rows.compute("RIEKI_HENKOU", Kind::Text, discrepancy);
  rows.compute("NENTUKI", Kind::Text, [](const Row &r) {
    return r.has("NEN") ? Month(r.integer("NEN"), r.integer("TUKI")).text() : QString();
  });
  rows.tone = [](const Row &r) { return r.text("RIEKI_HENKOU").isEmpty() ? Tone::Plain : Tone::Notice; };
}

QList<Search> purchaseSearches() {
  return {searchByInsuredNumber("HIHOKENNO"), searchByCode(codeNotChosen),
      {"伝票番号", "DEN_NO", "伝票番号が、選択されていません"}};
}

QList<Search> purchaseKindButtons() {
  return {searchButton("レンタル", having("KENMEI_F", Business::Rental)),
      searchButton("用品", having("KENMEI_F", Business::Sale)),
      searchButton("住改", having("KENMEI_F", Business::Renovation))};
}

static void view(Listing &list, const Row &purchase) {
  dmdata.dmNO_ID = purchase.integer("NO_ID");
  list.show<TSIIRE_DEN_FRM>(&list);
}

List purchaseList(
    const QString &title, const QString &condition, const Parameters &with, const QString &captions) {
  return {
      .title = title,
      .rows = R"(
          select NO_ID, DEN_NO, KENMEI_F, K_F, TAN_H_F, KIKAN_F, KAKUNIN_F, FIRST_DAY, NEN, TUKI,
            SIIRESAKI_CODE, SIIRESAKI_NAME, SIIRESAKI_NAME2, HON_CODE, NAME, HIHOKENNO, SYOUHIN_CODE,
            SYOUHIN_CODE2, HINMEI2, KATASIKI2, M_GENKA2, M_SUURIXYOU2, M_ZEINUKI_SIIRE, M_ZEINUKI_SIIRE2,
            M_ZEIGAKU2, M_ZEIKOMI_SIIRE2, M_SIIRESAGAKU, SYAIN, KENSYU_DAY, KENSYU_SYAIN
          from SIIRE_KENSYU_ZUMI where )" +
              condition,
      .with = with,
      .sortedBy = {"KENMEI_F", "DEN_NO", "FIRST_DAY", "NO_ID"},
      .prepare = addPurchaseTexts,
      .columns = purchaseColumns(captions),
      .sums = QList<Sum>{{"仕入れ合計", "M_ZEIKOMI_SIIRE2"}} +
              sumsPerKind("KENMEI_F", purchaseKinds, "M_ZEIKOMI_SIIRE2"),
      .open = view,
      .keeps = true,  // the view changes nothing
  };
}

// Between the user and the amounts each paper has a column of its own.
static QList<Field> onPaper(
    const QString &own, const QString &amounts = "仕入額 消費税 仕入額（税込） 担当") {
  return purchaseColumns(
      "確認 種類 備考 件名 期間 伝票番号 仕入れ日 " + own + " コード 氏名 品名 型式 数量 " + amounts);
}

static Parameters handedPeriod() { return {{"FIRST", dmdata.dmKIKAN_DAY2}, {"LAST", dmdata.dmFIRSTDAY}}; }
static QString handedDays() { return fromTo(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY); }

SCREEN(TNYUKO_KENSAK_DENWA) {
  List l = purchaseList("仕　入　一　覧", ofSupplierInPeriod,
      handedPeriod() + Parameters{{"SUPPLIER", dmdata.dmSIIRESAKI_CODE}},
      "仕入日 入庫NO 備考 件名 種類 期間 継続 伝票番号 コード 氏名 商品コード 品名 型式 仕入単価 数量 仕入額 "
      "消費税 "
      "仕入額（税込）");
  l.period = "期間　" + handedDays() + "　　仕入先　" + supplierName(dmdata.dmSIIRESAKI_CODE);
  l.searches = purchaseSearches() + purchaseKindButtons();
  l.buttons = {printing({"仕 入 一 覧", l.period, onPaper("提供年月")})};
  return list(owner, l);
}

SCREEN(TNYUKO_KENSAKU) {
  List l = purchaseList("入 庫 検 収 検 索", "KENSYU_DAY between :FIRST and :LAST", handedPeriod(), {});
  l.period = "検収期間　" + handedDays();
  l.columns =
      untotalled(purchaseColumns("検収日 入庫NO 備考 継続 種類 件名 期間 伝票番号 仕入先 コード 氏名 "
                                 "商品コード 品名 型式 数量 仕入額 消費税 "
                                 "仕入額（税込） 検収者",
          "SIIRESAKI_NAME"));
  l.sums = {};
  l.searches = purchaseSearches() << searchBySupplier("SIIRESAKI_CODE");
  l.buttons = {printing({"入　庫　検　収 検 索", l.period, untotalled(onPaper("仕入先"))})};
  return list(owner, l);
}

SCREEN(TNYUKO_KENSAK_zenDENWA) {
  List l = purchaseList("共通仕入一覧", "FIRST_DAY between :FIRST and :LAST", handedPeriod(),
      "仕入先 仕入日 備考 件名 種類 期間 継続 伝票番号 コード 氏名 商品コード 品名 型式 仕入単価 数量 仕入額 "
      "消費税 "
      "仕入額（税込）");
  l.period = "期間　" + handedDays();
  l.searches = purchaseSearches().mid(1) + purchaseKindButtons();
  l.buttons = {printing({"共 通 仕 入 一 覧", l.period, onPaper("仕入先")})};

  const PickedBox supplier("SUPPLIER", show<TSIIRE_TFRM>, dmdata.dmSIIRESAKI_CODE, dmdata.dmSIIRESAKI_NAME,
      "仕入先が、選択されていません", 24);
  Listing s(owner, l);
  const auto ofSupplier = [&, first = dmdata.dmKIKAN_DAY2, last = dmdata.dmFIRSTDAY] {
    supplier.give();
    dmdata.dmKIKAN_DAY2 = first;
    dmdata.dmFIRSTDAY = last;
    s.show<TNYUKO_KENSAK_DENWA>(&s);
  };
  QWidget *choice = s.row({nullptr, s.captioned("仕入先", supplier.make(s)), s.button("検", ofSupplier)});
  s.arrange(s.column({choice, s.body(s.closeButton())}));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

List costDifferences(QDate first, QDate last, qint64 staff) {
  List l = purchaseList("仕　入　差　額　集　計",
      costsOtherwise + " and FIRST_DAY between :FIRST and :LAST" + (staff ? " and SYAIN_CODE = :STAFF" : ""),
      {{"FOUND", PurchaseMark::Set}, {"FIRST", first}, {"LAST", last}, {"STAFF", staff}},
      QString("仕入先 仕入日 検収日 備考 件名 伝票番号 コード 氏名 商品コード 品名 型式 仕入単価 数量 "
              "積算仕入額 仕入額 "
              "仕入差額") +
          (staff ? "" : " 担当"));
  l.nothing = "仕入れ差額は、ありません";
  l.period = "期間(" + fromTo(first, last) + ")";
  if (staff) l.period += "　　担当　" + staffName(staff);
  const Choices kinds{{Business::Rental, "レンタル差額"}, {Business::Sale, "用品販売差額"},
      {Business::Renovation, "住宅改修差額"}};
  l.sums = QList<Sum>{{"件数"}, {"合計仕入差額", "M_SIIRESAGAKU"}} +
           sumsPerKind("KENMEI_F", kinds, "M_SIIRESAGAKU");
  l.searches = purchaseKindButtons();
  l.buttons = {printing({"仕 入 差 額 集 計", l.period,
      onPaper("仕入先", QString("積算仕入額 仕入額 仕入差額") + (staff ? "" : " 担当"))})};
  return l;
}

SCREEN(TSIIRE_SAGAKU_TANFRM) {
  if (!dmdata.dmSYAINCODE) throw Refused("担当が、選択されていません");
  return list(owner, costDifferences(dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2, dmdata.dmSYAINCODE));
}
