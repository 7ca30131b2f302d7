#include "charge.h"

Yen taxIn(Yen price, Decimal ZEIRITU) { return (price - Decimal(price) / (1 + ZEIRITU)).rounded(); }

Yen taxOn(Yen price, Decimal ZEIRITU) { return (ZEIRITU * price).rounded(); }

static void splitTax(ChargedLine &l) {
  l.UTI_ZEI = l.ZEI_F == TaxClass::Included ? l.M_ZEIGAKU : 0;
  l.SOTO_ZEI = l.ZEI_F == TaxClass::Added ? l.M_ZEIGAKU : 0;
}

void splitSales(ChargedLine &l) {
  l.UTI_URIAGE = l.ZEI_F == TaxClass::Included ? l.M_KINGAKU : 0;
  l.SOTO_URIAGE = l.ZEI_F == TaxClass::Added ? l.M_KINGAKU : 0;
  l.HIKAZEI_URIAGE = l.ZEI_F == TaxClass::None ? l.M_KINGAKU : 0;
}

static void clearAmounts(ChargedLine &l) {
  l.TANI2 = l.M_KINGAKU = l.M_ZEIGAKU = l.M_SEIKYU = l.UTI_ZEI = l.SOTO_ZEI = 0;
  l.M_SIIREGAKU = l.M_RIEKI = l.RIEKI_RITU = 0;
  l.KOKUHO_SEIKYU = l.KOUHI_SEIKYU = l.RIYOUSA_SEIKYU = 0;
}

static void splitPayers(ChargedLine &l, qint64 HOKEN_RITU) {
  const Decimal insured = Decimal(HOKEN_RITU) / 100, rest = Decimal(100 - HOKEN_RITU) / 100;
  switch (l.SEIKATUHOGO_F) {
    case Assistance::None:  // the insurance pays for units: tax, and a price above theirs, stay with the user
      l.KOKUHO_SEIKYU = (insured * l.TANI2 * TANI_TANKA).rounded();
      l.KOUHI_SEIKYU = 0;
      l.RIYOUSA_SEIKYU = l.M_SEIKYU - l.KOKUHO_SEIKYU;
      break;
    case Assistance::BesideInsurance:
      l.KOKUHO_SEIKYU = (insured * l.M_SEIKYU).rounded();
      l.KOUHI_SEIKYU = (rest * l.M_SEIKYU).rounded();
      l.RIYOUSA_SEIKYU = 0;
      break;
    case Assistance::Alone:
      l.KOKUHO_SEIKYU = l.RIYOUSA_SEIKYU = 0;
      l.KOUHI_SEIKYU = l.M_SEIKYU;
      break;
  }
}

static void reckonProfit(ChargedLine &l, Yen purchase) {
  l.M_SIIREGAKU = purchase;
  l.M_RIEKI = l.M_KINGAKU - purchase;
  l.RIEKI_RITU = l.M_KINGAKU > 0 && l.M_RIEKI > 0 ? Decimal::divide(l.M_RIEKI * 100, l.M_KINGAKU) : 0;
}

// For a whole month the view RENTARU_ZENGETU says the same.
bool MEISAI_KEISAN(ChargedLine &l, qint64 HOKEN_RITU) {
  const bool halfMonth = l.RENTARU_KIKAN_F == Period::Half;
  const bool publicFunds =
      l.SEIKATUHOGO_F == Assistance::BesideInsurance || l.SEIKATUHOGO_F == Assistance::Alone;
  const bool privately =
      l.SEIKATUHOGO_F == Assistance::None && l.HIYOU_F <= CostClass::SelfPay && l.M_SURIXYOU > 0;
  if ((l.RENTARU_KIKAN_F != Period::Full && !halfMonth) || (!publicFunds && !privately)) {
    if (l.HENKOU_F != LineChange::TakenOff) return false;
    clearAmounts(l);
    l.M_TANKA = l.M_GENKA = 0;
    return false;
  }

  const auto charged = [&](qint64 month) {
    return Decimal::divide(__int128(month) * l.M_SURIXYOU, halfMonth ? 2 : 1);
  };
  const Yen price = charged(l.M_TANKA);
  l.TANI2 = privately && l.HIYOU_F == CostClass::SelfPay ? 0 : charged(l.STANI);  // self-pay uses up no units
  l.M_KINGAKU = price;
  if (privately) l.KOUHI_SEIKYU = 0;
  if (l.ZEI_F < TaxClass::Included || l.ZEI_F > TaxClass::None) return false;

  l.M_ZEIGAKU = l.ZEI_F == TaxClass::Included ? taxIn(price, l.ZEIRITU)
                : l.ZEI_F == TaxClass::Added  ? taxOn(price, l.ZEIRITU)
                                              : 0;
  splitTax(l);
  l.M_SEIKYU = price + l.SOTO_ZEI;
  l.M_KINGAKU = price - l.UTI_ZEI;
  reckonProfit(l, charged(l.M_GENKA));
  splitPayers(l, HOKEN_RITU);
  return true;
}

using L = ChargedLine;
constexpr std::pair<const char *, qint64 L::*> wholeColumns[] = {{"RENTARU_KIKAN_F", &L::RENTARU_KIKAN_F},
    {"HIYOU_F", &L::HIYOU_F}, {"SEIKATUHOGO_F", &L::SEIKATUHOGO_F}, {"HENKOU_F", &L::HENKOU_F},
    {"ZEI_F", &L::ZEI_F}, {"M_SURIXYOU", &L::M_SURIXYOU}, {"STANI", &L::STANI}, {"M_TANKA", &L::M_TANKA},
    {"M_GENKA", &L::M_GENKA}, {"TANI2", &L::TANI2}, {"M_KINGAKU", &L::M_KINGAKU},
    {"M_ZEIGAKU", &L::M_ZEIGAKU}, {"M_SEIKYU", &L::M_SEIKYU}, {"UTI_ZEI", &L::UTI_ZEI},
    {"SOTO_ZEI", &L::SOTO_ZEI}, {"M_SIIREGAKU", &L::M_SIIREGAKU}, {"M_RIEKI", &L::M_RIEKI},
    {"RIEKI_RITU", &L::RIEKI_RITU}, {"KOKUHO_SEIKYU", &L::KOKUHO_SEIKYU}, {"KOUHI_SEIKYU", &L::KOUHI_SEIKYU},
    {"RIYOUSA_SEIKYU", &L::RIYOUSA_SEIKYU}};

QStringList chargedColumns() {
  QStringList all{"ZEIRITU", "HIWARI_F", "UTI_URIAGE", "SOTO_URIAGE", "HIKAZEI_URIAGE"};
  for (const auto &[name, member] : wholeColumns) all << name;
  return all;
}

ChargedLine chargedLine(const Row &line) {
  ChargedLine l;
  for (const auto &[name, member] : wholeColumns) l.*member = line.integer(name);
  l.ZEIRITU = line.decimal("ZEIRITU");
  return l;
}

static void store(RowSet &lines, int row, const ChargedLine &before, const ChargedLine &now) {
  for (const auto &[name, member] : wholeColumns)
    if (now.*member != before.*member) lines.set(row, name, now.*member);
}

bool MEISAI_KEISAN(RowSet &lines, int row, qint64 HOKEN_RITU) {
  const ChargedLine before = chargedLine(lines[row]);
  ChargedLine l = before;
  const bool charged = MEISAI_KEISAN(l, HOKEN_RITU);
  store(lines, row, before, l);
  return charged;
}

void waiveCharge(RowSet &lines, int row) {
  const ChargedLine before = chargedLine(lines[row]);
  ChargedLine l = before;
  clearAmounts(l);
  store(lines, row, before, l);
  splitSales(lines, row);
}

void chargeMonth(RowSet &lines, int row, qint64 HOKEN_RITU) {
  MEISAI_KEISAN(lines, row, HOKEN_RITU);
  if (lines[row].integer("RENTARU_KIKAN_F") == Period::NoCharge) waiveCharge(lines, row);
}

void reckonProfit(RowSet &lines, int row) {
  const ChargedLine before = chargedLine(lines[row]);
  ChargedLine l = before;
  reckonProfit(l, Decimal::divide(__int128(l.M_GENKA) * l.M_SURIXYOU, 1));
  store(lines, row, before, l);
}

qint64 orderedQuantity(const Row &line) {
  const qint64 ordered = line.integer("M_SUURIXYOU2");
  return ordered ? ordered : line.integer("M_SURIXYOU");
}

Yen orderedCost(const Row &line) {
  const qint64 ordered = line.integer("M_SUURIXYOU2");
  return ordered ? line.integer("SYOKI_GENKA") / ordered : line.integer("M_GENKA");
}

bool wasOrdered(const Row &line) {
  return !line.has("SIYOU") || line.integer("M_SUURIXYOU2") || line.integer("M_KINGAKU");
}

void chargeSale(RowSet &lines, int row) {
  const ChargedLine before = chargedLine(lines[row]);
  ChargedLine l = before;
  l.RENTARU_KIKAN_F = Period::Full;  // the user pays all of it: the benefit is the voucher's
  l.HIYOU_F = CostClass::SelfPay;
  l.SEIKATUHOGO_F = Assistance::None;
  clearAmounts(l);
  l.M_SURIXYOU = orderedQuantity(lines[row]);
  const bool charged = MEISAI_KEISAN(l, 0);
  l.M_SURIXYOU = before.M_SURIXYOU;
  if (charged) reckonProfit(l, Decimal::divide(__int128(l.M_GENKA) * l.M_SURIXYOU, 1));
  store(lines, row, before, l);
  splitSales(lines, row);
  splitCover(lines, row);
}

void splitCover(RowSet &lines, int row) {
  const Yen billed = lines[row].integer("M_SEIKYU");
  const bool insured = lines[row].integer("HOKEN_TAI_F") == Cover::Insured;
  lines.set(row, "HOKEN_TAI", insured ? "対象" : "");
  lines.set(row, "M_TAISYOU", insured ? billed : 0);
  lines.set(row, "M_TAISYOUGAI", insured ? 0 : billed);
}

void splitSales(RowSet &lines, int row) {
  ChargedLine l;
  l.ZEI_F = lines[row].integer("ZEI_F");
  l.M_KINGAKU = lines[row].integer("M_KINGAKU");
  l.M_ZEIGAKU = lines[row].integer("M_ZEIGAKU");
  splitTax(l);
  splitSales(l);
  lines.set(row, "UTI_ZEI", l.UTI_ZEI);
  lines.set(row, "SOTO_ZEI", l.SOTO_ZEI);
  lines.set(row, "UTI_URIAGE", l.UTI_URIAGE);
  lines.set(row, "SOTO_URIAGE", l.SOTO_URIAGE);
  lines.set(row, "HIKAZEI_URIAGE", l.HIKAZEI_URIAGE);
}
