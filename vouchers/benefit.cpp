#include "benefit.h"

#include "customers/terms.h"

Yen benefit(Yen insuredTotal, Decimal limit, qint64 HOKEN_RITU) {
  const Decimal share = Decimal(HOKEN_RITU ? HOKEN_RITU : usualShare) / 100;
  return qMax<Yen>(0, (share * qMin(Decimal(insuredTotal), limit)).rounded());  // a discount alone earns none
}

void writeBenefitTotals(Record &header, const RowSet &lines) {
  writeTotals(header, lines);
  const Yen insured = lines.total("M_TAISYOU").rounded(), uninsured = lines.total("M_TAISYOUGAI").rounded();
  const Yen paid = benefit(insured, header.decimal("GM_SIKIXYU_GEND"), termsOf(header.row()).HOKEN_RITU);
  header.set("HOKENTAISYOU_GAKU", insured);
  header.set("HOKENTAISYOU_GAIGAKU", uninsured);
  header.set("GM_HO_SIKIXYUGAKU", paid);
  header.set("RIYOU_GOUKEI", insured + uninsured - paid);
}

void benefitByLimit(Voucher &v) {
  const auto reckon = [&v] { writeBenefitTotals(v.header, v.lines); };
  v.totals = writeBenefitTotals;
  v.afterLines << reckon;
  for (const char *column : {"GM_SIKIXYU_GEND", "HOKEN_RITU"}) v.header.rule(column, reckon);
  v.header.rule("HOKEN_F", [&h = v.header] {
    if (h.integer("HOKEN_F") == Cover::Uninsured) h.set("GM_SIKIXYU_GEND", Decimal());
  });
}
