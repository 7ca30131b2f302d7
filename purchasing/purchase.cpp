#include "purchase.h"

#include "codes.h"
#include "vouchers/charge.h"

const ColumnMap expectedToReceived{
    {"SIIRESAKI_CODE", "SIIRESAKI_CODE2"},
    {"SIIRESAKI_NAME", "SIIRESAKI_NAME2"},
    {"SYOUHIN_CODE", "SYOUHIN_CODE2"},
    {"HINMEI", "HINMEI2"},
    {"KATASIKI", "KATASIKI2"},
    {"TAISU_CODE", "TAISU_CODE2"},
    {"M_SUURIXYOU", "M_SUURIXYOU2"},
    {"M_GENKA", "M_GENKA2"},
    {"M_ZEINUKI_SIIRE", "M_ZEINUKI_SIIRE2"},
    {"M_ZEIGAKU", "M_ZEIGAKU2"},
    {"M_ZEIKOMI_SIIREGAKU", "M_ZEIKOMI_SIIRE2"},
    {"ZEI_F", "ZEI_F2"},
    {"ZEIKUBUN", "ZEIKUBUN2"},
};

Yen purchaseTax(Yen purchase, qint64 ZEI_F, Decimal ZEIRITU) {
  return ZEI_F < TaxClass::None ? taxOn(purchase, ZEIRITU) : 0;
}

void expectPurchase(Transaction &t, const Row &voucher, const Row &line, QDate today) {
  static const ColumnMap fromVoucher{
      {"DEN_NO", "DEN_NO"},
      {"KENMEI_F", "KENMEI_F"},
      {"HON_CODE", "HON_CODE"},
      {"NAME", "NAME"},
      {"KAIGOHOKEN_NO", "HIHOKENNO"},
      {"SYAIN", "SYAIN"},
      {"SYAINCODE", "SYAIN_CODE"},
      {"KANRIXYOU_DAY", "FIRST_DAY"},
  };
  static const ColumnMap fromLine{
      {"NO_ID", "SUB_NO"},
      {"RENTARU_KIKAN_F", "KIKAN_F"},
      {"SIIRESAKI_CODE", "SIIRESAKI_CODE"},
      {"SIIRESAKI_NAME", "SIIRESAKI_NAME"},
      {"SYOHIN_CODE", "SYOUHIN_CODE"},
      {"HINMEI", "HINMEI"},
      {"KATASIKI", "KATASIKI"},
      {"TAISU_CODE", "TAISU_CODE"},
      {"M_SURIXYOU", "M_SUURIXYOU"},
      {"M_GENKA", "M_GENKA"},
      {"M_SIIREGAKU", "M_SIIREGAKU"},
      {"M_SIIREGAKU", "M_SYOKI_SIIRE"},
      {"M_SIIREGAKU", "M_ZEINUKI_SIIRE"},
      {"ZEI_F", "ZEI_F"},
      {"ZEIKUBUN", "ZEIKUBUN"},
      {"ZEIRITU", "ZEIRITU"},
  };
  const Yen cost = line.integer("M_SIIREGAKU");
  const Yen tax = purchaseTax(cost, line.integer("ZEI_F"), line.decimal("ZEIRITU"));

  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.start();
  purchase.copy(voucher, fromVoucher);
  purchase.copy(line, fromLine);
  purchase.set("M_ZEIGAKU", tax);
  purchase.set("M_ZEIKOMI_SIIREGAKU", cost + tax);
  purchase.copy(purchase.row(), expectedToReceived);
  purchase.set("NYURIXYOKU_DAY", today);
  purchase.set("NEN", today.year());
  purchase.set("TUKI", today.month());
  purchase.set("K_F", PurchaseCause::New);
  purchase.set("TAN_H_F", PurchaseSource::Voucher);
  purchase.set("KAKUNIN_F", PurchaseCheck::Awaited);
  purchase.apply(t);
}
