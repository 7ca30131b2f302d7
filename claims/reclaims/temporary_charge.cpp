// What a line of a temporary voucher costs once the voucher is corrected.
#include "correction.h"
#include "vouchers/charge.h"

static Parameters shares(const Row &l, Yen billed, qint64 HOKEN_RITU) {
  const Decimal insured = Decimal(HOKEN_RITU) / 100;
  Yen insurance = 0, funds = 0, user = 0;
  if (l.integer("SEIKATUHOGO_F") == Assistance::Alone) {
    funds = billed;
  } else if (l.integer("SEIKATUHOGO_F") == Assistance::BesideInsurance) {
    insurance = (insured * billed).rounded();  // each by itself: together they can be a yen off
    funds = ((1 - insured) * billed).rounded();
  } else {
    insurance = (insured * l.integer("TANI2") * TANI_TANKA).rounded();  // units are free of tax
    user = billed - insurance;
  }
  return {{"KOKUHO_SEIKYU", insurance}, {"KOUHI_SEIKYU", funds}, {"RIYOUSA_SEIKYU", user}};
}

void chargeTemporaryLine(RowSet &lines, int row, qint64 HOKEN_RITU) {
  const Row l = lines[row];
  const qint64 period = l.integer("RENTARU_KIKAN_F"), funds = l.integer("SEIKATUHOGO_F"),
               taxClass = l.integer("ZEI_F");
  const bool funded = funds > Assistance::None, half = period == Period::Half;
  const bool charged = (half || period == Period::Full) && (funded || (funds && l.integer("M_SURIXYOU") > 0));
  if (!charged) {
    if (l.integer("HENKOU_F") != LineChange::TakenOff) return;
    waiveCharge(lines, row);
    return put(lines, row, {{"M_TANKA", 0}, {"M_GENKA", 0}});
  }
  if (!funded && l.integer("HIYOU_F") == CostClass::SelfPay) lines.set(row, "STANI", 0);
  if (funds == (half ? Assistance::Alone : Assistance::BesideInsurance))
    lines.set(row, "M_TANKA", (TANI_TANKA * l.integer("STANI")).rounded());
  const auto ofPeriod = [&](const QString &ofOnePiece) {
    return (Decimal(lines[row].integer(ofOnePiece)) * l.integer("M_SURIXYOU") / (half ? 2 : 1)).rounded();
  };
  const Yen amount = ofPeriod("M_TANKA"), purchase = ofPeriod("M_GENKA");
  put(lines, row, {{"M_KINGAKU", amount}, {"TANI2", ofPeriod("STANI")}});
  if (taxClass < TaxClass::Included || taxClass > TaxClass::None) return;
  const Yen within = taxClass == TaxClass::Included ? taxIn(amount, l.decimal("ZEIRITU")) : 0;
  const Yen onTop = taxClass == TaxClass::Added ? taxOn(amount, l.decimal("ZEIRITU")) : 0;
  put(lines, row,
      {{"M_SIIREGAKU", purchase}, {"M_ZEIGAKU", within + onTop}, {"M_SEIKYU", amount + onTop},
          {"M_RIEKI", amount - purchase - within}});
  put(lines, row, shares(lines[row], amount + onTop, HOKEN_RITU));
  splitSales(lines, row);
}
