#include "purchase.h"

#include "app/goods.h"
#include "platform/database/month.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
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
    {"ZEIRITU", "ZEIRITU2"},
};

QString supplierName(qint64 code) {
  return choices("select SIIRESAKICODE, SIIRESAKI_NAME from SIIRE_T").text(code);
}

Yen purchaseTax(Yen purchase, qint64 ZEI_F, Decimal ZEIRITU) {
  return ZEI_F < TaxClass::None ? taxOn(purchase, ZEIRITU) : 0;
}

static void reckon(Record &purchase) {
  const Yen cost = purchase.integer("M_SIIREGAKU");
  const Yen tax = purchaseTax(cost, purchase.integer("ZEI_F"), purchase.decimal("ZEIRITU"));
  purchase.set("M_SYOKI_SIIRE", cost);
  purchase.set("M_ZEINUKI_SIIRE", cost);
  purchase.set("M_ZEIGAKU", tax);
  purchase.set("M_ZEIKOMI_SIIREGAKU", cost + tax);
  purchase.copy(purchase.row(), expectedToReceived);
}

static void expect(Transaction &t, Record &purchase, PurchaseSource::Code source, QDate today) {
  reckon(purchase);
  purchase.set("NYURIXYOKU_DAY", today);
  purchase.set("K_F", PurchaseCause::New);
  purchase.set("TAN_H_F", source);
  purchase.set("KAKUNIN_F", PurchaseCheck::Awaited);
  purchase.apply(t);
}

static const ColumnMap fromLine{
    {"NO_ID", "SUB_NO"},
    {"SIIRESAKI_CODE", "SIIRESAKI_CODE"},
    {"SIIRESAKI_NAME", "SIIRESAKI_NAME"},
    {"SYOHIN_CODE", "SYOUHIN_CODE"},
    {"HINMEI", "HINMEI"},
    {"KATASIKI", "KATASIKI"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"M_SURIXYOU", "M_SUURIXYOU"},
    {"M_GENKA", "M_GENKA"},
    {"M_SIIREGAKU", "M_SIIREGAKU"},
    {"ZEI_F", "ZEI_F"},
    {"ZEIKUBUN", "ZEIKUBUN"},
    {"ZEIRITU", "ZEIRITU"},
};

static void follow(Record &purchase, const Row &line) {
  purchase.copy(line, fromLine);
  if (purchase.integer("KENMEI_F") == Business::Rental) purchase.set("KIKAN_F", line["RENTARU_KIKAN_F"]);
}

void expectPurchase(Transaction &t, const Row &voucher, const Row &line, QDate today) {
  if (line.integer("H_F") != Ordering::Ordered || isDiscount(line)) return;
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
  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.start();
  purchase.copy(voucher, fromVoucher);
  follow(purchase, line);
  purchase.set("NEN", today.year());
  purchase.set("TUKI", today.month());
  expect(t, purchase, PurchaseSource::Voucher, today);
}

void correctPurchase(Transaction &t, const Row &line) {
  const Month now = Month::current();
  const Parameters its{{"LINE", line["NO_ID"]}, {"NO", line["DEN_NO"]}, {"KIND", line["KENMEI_F"]},
      {"VOUCHER", PurchaseSource::Voucher}, {"NEW", PurchaseCause::New}, {"RENTAL", Business::Rental},
      {"NEN", now.year}, {"TUKI", now.month}};
  const QString untouched =
      "SUB_NO = :LINE and DEN_NO = :NO and KENMEI_F = :KIND and TAN_H_F = :VOUCHER and K_F = :NEW"
      " and KENSYU_DAY is null and (KENMEI_F <> :RENTAL or (NEN = :NEN and TUKI = :TUKI))";
  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.load(t, "select * from KAIGAKE_URIAGE_MASTER where " + untouched, its);
  if (!purchase.size()) return;
  follow(purchase, line);
  if (!purchase.changed()) return;
  revise(t, "KAIGAKE_URIAGE_MASTER", untouched, its);
  reckon(purchase);
  purchase.apply(t);
}

void expectOrderedAlone(Transaction &t, const Row &order) {
  ColumnMap fromOrder{{"DEN_NO", "SUB_NO"}, {"NYUKA_YO_DAY", "FIRST_DAY"}, {"SIIRE_CODE", "SIIRESAKI_CODE"},
      {"H_NAME", "NAME"}, {"SYOU_CODE", "SYOUHIN_CODE"}, {"M_SIIRE", "M_SIIREGAKU"}};
  for (const char *same : {"DEN_NO", "KENMEI_F", "SIIRESAKI_NAME", "HON_CODE", "HINMEI", "KATASIKI",
           "TAISU_CODE", "M_SUURIXYOU", "M_GENKA", "ZEI_F", "ZEIKUBUN", "ZEIRITU", "SYAIN", "SYAIN_CODE"})
    fromOrder.emplaceBack(same, same);
  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.start();
  purchase.copy(order, fromOrder);
  expect(t, purchase, PurchaseSource::OrderAlone, Clock::today());
}
