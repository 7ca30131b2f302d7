// A new rental with the rules of its screen, but without windows.
#pragma once
#include "app/dm_data.h"
#include "rental/vouchers/rental.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/charge.h"
#include "vouchers/save.h"

struct Rental : Voucher {
  QStringList told;
  explicit Rental(qint64 user = 0) {
    if (!dmdata.dmKAKU_SYAIN_CODE) dmdata.signIn("手塚 誠一", 1, {});
    tell = [this](const QString &what) { told << what; };
    for (const auto rule : rentalRules + VoucherRules{assistanceOrSelfPay, inspectionsByDelivery})
      rule(*this);
    for (const DayWindow &w : rentalDays()) limitDay(header, w);
    start(1, "レンタル");
    if (user) takeUser(user);
  }
  int addLine(qint64 units = 100) {
    const int i = lines.add();
    lines.set(i, "DEN_NO", header["DEN_NO"]);
    lines.set(i, "SUBINDEX", i + 1);
    lines.set(i, "HINMEI", QString("ベッド%1").arg(i + 1));
    lines.set(i, "TANI2", units);
    return i;
  }
  // For a full month, as its dialog charges it; without a payer the header's.
  void rent(qint64 units, Yen price, qint64 HIYOU_F = 0) {
    if (!header.integer("RENTARU_KAISI_F")) header.set("RENTARU_KAISI_F", Period::Full);
    const qint64 payer = HIYOU_F ? HIYOU_F : header.integer("HIYOU_F");
    const int i = addLine();
    put(lines, i,
        {{"RENTARU_KIKAN_F", Period::Full}, {"HIYOU_F", payer},
            {"SEIKATUHOGO_F", lineAssistance(payer, terms)}, {"ZEI_F", TaxClass::None}, {"M_SURIXYOU", 1},
            {"H_F", Ordering::NotOrdered}, {"STANI", units}, {"M_TANKA", price}});
    MEISAI_KEISAN(lines, i, terms.HOKEN_RITU);
  }
};
