#include "sold_line.h"

#include "app/carried.h"
#include "app/goods.h"
#include "app/masters/doors.h"
#include "app/tax_rates.h"
#include "benefit.h"

QList<Field> soldProduct() {
  return {
      {"項目", "KOUMOKU", 40},
      {"商コード", "SYOHIN_CODE", 10},
      {"品名", "HINMEI", 40},
      {"品番", "KATASIKI", 40},
      {"仕入先名", "SIIRESAKI_NAME", 40},
      {"メーカー", "MEKER", 40},
      {"TAISUコード", "TAISU_CODE", 20},
  };
}

QList<LinePanel> soldFigures() {
  return {
      {"価格",
          {
              {"数量", "M_SURIXYOU", 10, Look::Amount},
              {"単価", "M_TANKA", 10, Look::Amount},
              {"原価", "M_GENKA", 10, Look::Amount},
              {"税区分", "ZEIKUBUN", 10},
              oneOf({"税率", "ZEIRITU", 10}, taxRates),
          }},
      {"売上",
          {
              {"売上", "M_KINGAKU", 10, Look::Amount},
              {"消費税", "M_ZEIGAKU", 10, Look::Amount},
              {"税込売上", "M_SEIKYU", 10, Look::Amount},
              {"保険対象金額", "M_TAISYOU", 10, Look::Amount},
              {"お客様負担額", "M_TAISYOUGAI", 10, Look::Amount},
          }},
      {"利益",
          {
              {"仕入額", "M_SIIREGAKU", 10, Look::Amount},
              {"利益", "M_RIEKI", 10, Look::Amount},
              {"利益率 %", "RIEKI_RITU", 10},
          }},
  };
}

const QStringList soldTyped{"M_SURIXYOU", "M_TANKA", "M_GENKA", "HINMEI", "KATASIKI", "TAISU_CODE"};

QList<LinePick> soldPicks() {
  return {{"KOUMOKU", pickItem}, {"SYOHIN_CODE", pickSoldProduct}, {"ZEIKUBUN", pickAnyTaxClass},
      {"SIIRESAKI_NAME", pickSupplier}, {"MEKER", pickMaker}};
}

QWidget *coverTicks(LineDialog &d, const QString &title, const QString &uninsured) {
  QWidget *ticks = d.row({d.tick(d.line, "HOKEN_TAI_F", "保険対象", Cover::Insured, Cover::Uninsured),
      d.tick(d.line, "HOKEN_TAI_F", uninsured, Cover::Uninsured, Cover::Insured), nullptr});
  return d.Screen::panel(title, {{"", ticks}}, 1);
}

QString undecidedCover() { return dmdata.line.integer("HOKEN_TAI_F") ? QString() : "HOKEN_TAI_F"; }

void takeTaxClass(RowSet &lines, int row, const Row &from) {
  for (const char *column : {"ZEI_F", "ZEIKUBUN", "ZEIRITU"}) lines.set(row, column, from[column]);
}

void proposeTaxClass(const RowSet &lines) {
  QList<Row> goods = lines.all();
  goods.removeIf(isDiscount);
  if (goods.isEmpty()) return;
  const auto isTaxedAlike = [&](const Row &l) {
    return l["ZEI_F"] == goods[0]["ZEI_F"] && l["ZEIRITU"] == goods[0]["ZEIRITU"];
  };
  const bool alike = std::ranges::all_of(goods, isTaxedAlike);
  dmdata.line.set("ZEI_F", alike ? goods[0]["ZEI_F"] : Value(0));  // the dialog asks
  for (const char *column : {"ZEIKUBUN", "ZEIRITU"})
    dmdata.line.set(column, alike ? goods[0][column] : Value());
}

void takeSoldProduct(RowSet &lines, int row) {
  static const QList<Carried> fromPicker{
      {"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE},
      {"HINMEI", &dmdata.dmHINMEI},
      {"KATASIKI", &dmdata.dmKATASIKI},
      {"TAISU_CODE", &dmdata.dmTAISU_CODE},
      {"M_TANKA", &dmdata.dmM_TANKA2},
      {"M_GENKA", &dmdata.dmM_GENKA2},
      {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE},
      {"KOUMOKU", &dmdata.dmKOUMOKU},
      {"ZEIKUBUN", &dmdata.dmZEIKUBUN},
      {"ZEIRITU", &dmdata.dmZEIRITU},
      {"ZEI_F", &dmdata.dmZEI_F},
      {"SIIRESAKI_CODE", &dmdata.dmSIIRESAKI_CODE},
      {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
      {"MEKER", &dmdata.dmMEKER},
      {"MAKERCODE", &dmdata.dmMAKERCODE},
      {"SERVISE_CODE", &dmdata.dmSERVISE_CODE},
      {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
      {"NEBIKI_F", &dmdata.dmNEBIKI_F},
      {"STANI", &dmdata.dmTANI2},
  };
  const Row before = lines[row];
  take(lines, row, fromPicker);
  lines.set(row, "SIKIXYU_TAI_F",
      connection->integer("select SIKIXYU_TAI_F from KOUMOKU_T where KOUMOKU_CODE = :ITEM",
          {{"ITEM", dmdata.dmKOUMOKU_CODE}}));
  lines.set(row, "M_SURIXYOU", 1);
  if (lines[row].integer("M_SUURIXYOU2")) {  // on a finished line, as if it had been ordered
    lines.set(row, "M_SUURIXYOU2", 1);
    lines.set(row, "SYOKI_GENKA", lines[row]["M_GENKA"]);
  }
  if (!isDiscount(lines[row])) return;
  lines.set(row, "HOKEN_TAI_F", {});  // it may lower the insured total or the other
  if (before["ZEI_F"].index()) takeTaxClass(lines, row, before);  // and lowers goods of this class
}

void pickSoldProduct(LineDialog &d) {
  Record &l = d.line;
  refuseAny({needs(l, "HOKEN_TAI_F", "保険対象か、対象外のチェックをしてください")});
  hand(l.row(), {{"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE}, {"KOUMOKU", &dmdata.dmKOUMOKU}});
  const bool ofItem = l.integer("KOUMOKU_CODE") && !l.integer("SYOHIN_CODE");
  if (!(ofItem ? d.show<TyousixyohinTfrm>(&d) : d.show<TKOUMOKU_TFRM2>(&d))) return;
  d.fill([&] { takeSoldProduct(l, 0); });
  d.focus("M_SURIXYOU");
}

void pickItem(LineDialog &d) {
  if (!d.show<Tkoumokufrm>(&d)) return;
  take(d.line, 0,
      {{"KOUMOKU", &dmdata.dmKOUMOKU}, {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE},
          {"SIKIXYU_TAI_F", &dmdata.dmSIKIXYU_TAI_F}});
  const bool discount = dmdata.dmKOUMOKU_CODE == ProductItem::Discount;
  d.line.set("NEBIKI_F", discount ? LineKind::Discount : LineKind::Goods);
  if (discount) d.line.set("HOKEN_TAI_F", {});
}

Case coverMissing(const Row &line) { return needs(line, "HOKEN_TAI_F", "保険対象を選択してください。"); }

Case taxClassMissing(const Row &line) {
  return needs(line, "ZEI_F", "税区分を入力してください。").at("ZEIKUBUN");
}

Case discountAboveZero(const Row &line) {
  return {isDiscount(line) && line.integer("M_TANKA") > 0,
      "値引の場合は、数量を1にして、単価をマイナスに入力してください", "M_TANKA"};
}

Case insuresNothing(const Voucher &v) {
  const Record &h = v.header;
  return {!soldKinds.text(h["KENMEI_F"]).isEmpty() && h.integer("HOKEN_F") == Cover::Insured &&
              v.lines.size() && v.lines.find("HOKEN_TAI_F", Cover::Insured) < 0,
      "保険適用が「有」ですが、保険対象の商品がありません。保険支給額は、0円になります。\n"
      "保険を使う場合は、「キャンセル」を押し、商品を開いて「保険対象」にチェックしてください。",
      "HOKEN_F"};
}
