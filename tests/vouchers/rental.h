// A new rental with the rules of its screen, but without windows.
#pragma once
#include "app/dm_data.h"
#include "customers/user.h"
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
    put(lines, i,
        {{"DEN_NO", header["DEN_NO"]}, {"SUBINDEX", i + 1}, {"SYOHIN_CODE", 9001 + i},
            {"SERVISE_CODE", "171003"}, {"HINMEI", QString("ベッド%1").arg(i + 1)}, {"M_SURIXYOU", 1},
            {"TANI2", units}});
    return i;
  }
  // What its order asks for, beside what a test has said
  void complete() {
    const QDate today = Clock::today();
    for (const auto &[column, value] : Parameters{{"FURIGANA", "タナカ"}, {"ADDRESS", "松本市1"},
             {"RANKU", "顧客"}, {"SEIBETU_F", 1}, {"HIYOU_F", CostClass::SelfPay},
             {"SEIKATUHOGO_F", Assistance::None}, {"NIN_SINSEI_F", Certification::Certified}, {"KANSEN_F", 1},
             {"SNAME", "田中"}, {"SYUBIN", "1"}, {"SADDRESS", "松本市1"}, {"HAISOU_NAME", "田中"},
             {"HAISOU_ADRESS", "松本市1"}, {"NOUHIN_DAY", today}, {"NOHIN_TIME", "AM"},
             {"RENTARU_KAISIDAY", today}, {"REN_SYOU_KAISI_DAY", today}, {"RENTARU_KIKAN", "全月"},
             {"RENTARU_NISUU", 1}, {"SYOKAI_TENKENBI", today}, {"TEIKI_TENKENBI", today}})
      if (isEmpty(header[column])) header.set(column, value);
    if (!isFunded(header.row()) && !header.has("SIHARAI_F"))
      put(header, 0, {{"SIHARAI_F", PaymentWay::Collection}, {"SYUKIN", "20"}});
    for (int i = 0; i < lines.size(); ++i)
      if (lines[i].has("kakunin")) lines.set(i, "kakunin", LineOk::Given);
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
