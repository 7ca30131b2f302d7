// Inspections, closings and payments, by the program's own
// rules and under the clock. Last month is still under way.
#include "app/dm_data.h"
#include "app/working_dates.h"
#include "firm.h"
#include "purchasing/codes.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/order.h"
#include "purchasing/orders/stand_alone_order.h"
#include "purchasing/payables/ledger.h"
#include "purchasing/payables/payment.h"

namespace sample {

static const qint64 bankTransfer = 2, earlyClosers = 15;  // the last: a closing day
static const QString clerkName = "青柳 恵子";
static const Yen transferFee = 440;

static void orderStock(QDate day, qint64 quantity) {
  Clock::set(day);
  StandAloneOrder order;
  order.copy(
      connection->row(
          "select first 1 * from SYOHIN_T where YOU_F = :ON and M_GENKA2 > 0 order by M_GENKA2, SYOCODE",
          {{"ON", Mark::On}}),
      {{"SYOCODE", "SYOU_CODE"}, {"SYOHIN", "HINMEI"}, {"HINMEI", "KATASIKI"}, {"TAISU_CODE", "TAISU_CODE"},
          {"MEKER", "MEKER"}, {"MEKERCODE", "MEKER_CODE"}, {"ZEIKUBUN", "ZEIKUBUN"}, {"DEI_F", "ZEI_F"},
          {"ZEIRITU", "ZEIRITU"}, {"M_GENKA2", "M_GENKA"}, {"SIIRESAKICODE", "SIIRE_CODE"},
          {"SIIRE", "SIIRESAKI_NAME"}});
  sendToShop(order);
  for (const auto &[column, value] : Parameters{{"KENMEI_F", Business::Sale}, {"M_SUURIXYOU", quantity},
           {"SYAIN_CODE", clerk}, {"SYAIN", clerkName}, {"NYUKA_YO_DAY", day.addDays(4)},
           {"H_TOUSYA_KUBUN", "倉庫"}, {"BIKOU", "在庫補充"}})
    order.set(column, value);
  on(day, [&](Transaction &t) { order.place(t); });
}

// Each the day after it came. Every ninth costs more than was expected.
static void inspect(const Firm &firm, Month month) {
  QList<InspectedPurchase> all;
  for (const Row &purchase :
      connection->rows("select * from SIIRE_KENSYU_MATI where FIRST_DAY <= :LAST order by NO_ID",
          {{"LAST", month.last()}})) {
    Clock::set(qMin(firm.today, purchase.day("FIRST_DAY").addDays(1)));
    Inspection p(purchase);
    if (all.size() % 9 == 2 && p.integer("M_GENKA") > 0) p.set("M_GENKA2", p.integer("M_GENKA") + 200);
    p.confirm();
    all << InspectedPurchase{p.result()};
  }
  on(month.last(), [&](Transaction &t) { saveInspections(t, all); });
}

static void pay(const Firm &firm, const Row &closing, qint64 payday) {
  const Yen billed = closing.integer("M_SIIREGOUKEI");
  const QDate due = closingDay(payday, Month(closing.day("FIRST_DAY")) + 1);
  if (billed <= transferFee || due > firm.today) return;
  Clock::set(due);
  SupplierPayment payment;
  for (const auto &[column, value] :
      Parameters{{"SIIRE_CODE", closing["SIIRE_CODE"]}, {"M_SIHARAI", billed - transferFee},
          {"M_NEBIKI", transferFee}, {"NEBIKI", "振込手数料"}, {"SIHARAI_SYURUI", bankTransfer}})
    payment.set(column, value);
  on(due, [&](Transaction &t) { payment.save(t); });
}

static void close(const Firm &firm, Month month) {
  const QDate day = qMin(firm.today, month.last().addDays(9));
  const bool whole = month < firm.month() - 1;
  on(day, [&](Transaction &t) { openSupplierClosings(t, month); });
  for (const Row &supplier :
      connection->rows("select * from SIIRE_T where SIME_DAY > 0 order by SIIRESAKICODE")) {
    if (!whole && supplier.integer("SIME_DAY") > earlyClosers) continue;
    Row closing;
    on(day, [&](Transaction &t) {
      closeSupplier(t, closing = supplierClosing(t, month, supplier.integer("SIIRESAKICODE")));
    });
    pay(firm, closing, supplier.integer("SIHARAI_DAY"));
  }
  if (whole) on(day, [&](Transaction &t) { closePayables(t, month); });
}

// What came before the ledgers' first month is taken over as it stood, and so is what was still owed of it.
static void takeOver(Transaction &t, Month first) {
  const Month before = first - 1;
  const Parameters given{{"DONE", PurchaseCheck::Done}, {"CLERK", clerk}, {"NAME", clerkName},
      {"NEN", before.year}, {"TUKI", before.month}, {"FIRST", before.first()}, {"LAST", before.last()}};
  t.run(R"(
      update SIIRE_KENSYU_MATI set KAKUNIN_F = :DONE, KENSYU_DAY = FIRST_DAY + 1, KENSYU_SYAIN_CODE = :CLERK,
        KENSYU_SYAIN = :NAME
      where FIRST_DAY <= :LAST)",
      given);
  t.run(R"(
      insert into KAIGAKE_SIME_MASTER (NEN, TUKI, FIRST_DAY, SIIRE_CODE, SIIRE_NAME, ZEN_ZANGAKU, M_SIIRE,
        M_ZEIGAKU,
        M_SIIREGOUKEI, M_NYUKIN, ZAN_GAKU)
      select :NEN, :TUKI, :FIRST, S.SIIRESAKICODE, S.SIIRESAKI_NAME, 0, K.M_SIIRE, K.M_ZEIGAKU,
        K.M_SIIREGOUKEI, 0, K.ZAN_GAKU
      from SIIRE_T S left join KAIGAKE_KIKAN(S.SIIRESAKICODE, S.SAISIN_SIME_DAY + 1, :LAST, 0) K on true)",
      given);
}

void runPayables(const Firm &firm) {
  dmdata.signIn(clerkName, clerk, {});
  on(firm.today, [&](Transaction &t) { takeOver(t, firm.firstMonth()); });
  for (Month month = firm.firstMonth(); month < firm.month(); month = month + 1) {
    orderStock(month.first().addDays(21), 10);
    inspect(firm, month);
    close(firm, month);
  }
  orderStock(firm.today, 5);
}

}  // namespace sample
