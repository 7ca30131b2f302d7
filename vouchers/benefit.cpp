#include "benefit.h"

Yen benefit(Yen insuredTotal, Decimal limit) {
  return qMax<Yen>(
      0, (0.9_dec * qMin(Decimal(insuredTotal), limit)).rounded());  // a discount alone earns none
}

void writeBenefitTotals(Record &header, const RowSet &lines) {
  writeTotals(header, lines);
  const Yen insured = lines.total("M_TAISYOU").rounded(), uninsured = lines.total("M_TAISYOUGAI").rounded();
  const Yen paid = benefit(insured, header.decimal("GM_SIKIXYU_GEND"));
  header.set("HOKENTAISYOU_GAKU", insured);
  header.set("HOKENTAISYOU_GAIGAKU", uninsured);
  header.set("GM_HO_SIKIXYUGAKU", paid);
  header.set("RIYOU_GOUKEI", insured + uninsured - paid);
}

void benefitByLimit(Voucher &v) {
  const auto reckon = [&v] { writeBenefitTotals(v.header, v.lines); };
  v.totals = writeBenefitTotals;
  v.afterLines << reckon;
  v.header.rule("GM_SIKIXYU_GEND", reckon);
  v.header.rule("HOKEN_F", [&h = v.header] {
    if (h.integer("HOKEN_F") == Cover::Uninsured) h.set("GM_SIKIXYU_GEND", Decimal());
  });
}
