#include "ledger.h"

#include "app/working_dates.h"
#include "platform/database/batch.h"
#include "purchasing/codes.h"

Payables::Payables(Transaction &t) {
  const Row control = t.row("select HON_SIME_NEN, HON_SIME_TUKI from KAIGAKE_DAY");
  month = Month(control.integer("HON_SIME_NEN"), control.integer("HON_SIME_TUKI"));
  for (const Row &supplier : t.rows("select SIIRESAKICODE, SAISIN_SIME_DAY from SIIRE_T"))
    closedUntil[supplier.integer("SIIRESAKICODE")] = supplier.day("SAISIN_SIME_DAY");
}

Payables Payables::read() {
  Transaction t;
  return Payables(t);
}

Payables Payables::locked(Transaction &t) {
  t.run("update KAIGAKE_DAY set NEN = NEN");
  return Payables(t);
}

bool Payables::isClosed(qint64 supplier, QDate day) const {
  return day.isValid() && (day <= closedUntil.value(supplier) || day < month.first());
}

QDate ClosingPeriod::first() const { return after.isValid() ? after.addDays(1) : QDate(1900, 1, 1); }

ClosingPeriod periodOf(const Row &closing) {
  return {closing.day("ZENKAI_SIME_DAY"), closing.day("KONKAI_SIME_DAY")};
}

static void requireDue(const Payables &payables, Month month) {
  if (month < payables.month) throw Refused("閉め日処理は、完了ずみです");
  if (month > payables.month)
    throw Refused(payables.month.text() + "の全社買掛閉日処理を先に行なってください");
}

void requireClaimsBuilt(Month month) {
  if (Cycle::read().serviceMonth() > month) return;
  throw Refused(month == Month::current() - 1 ? "前月提供内容が、確定されていません"
                                              : "提供内容が、確定されていません");
}

static qint64 closingsOf(Transaction &t, Month month, SupplierClosing::Code state) {
  return t.integer("select count(*) from KAIGAKE_SIIRE_MASTER where FIRST_DAY = :MONTH and SIME_F = :STATE",
      {{"MONTH", month.first()}, {"STATE", state}});
}

static bool hasClosings(Transaction &t, Month month) {
  return closingsOf(t, month, SupplierClosing::Open) || closingsOf(t, month, SupplierClosing::Closed);
}

void openSupplierClosings(Transaction &t, Month month) {
  requireDue(Payables::locked(t), month);
  requireClaimsBuilt(month);
  if (hasClosings(t, month)) return;
  Batch batch;
  for (const Row &supplier :
      t.rows("select * from SIIRE_T where SIME_DAY > 0 order by SIME_DAY, SIIRESAKICODE")) {
    const ClosingPeriod period{
        supplier.day("SAISIN_SIME_DAY"), closingDay(supplier.integer("SIME_DAY"), month)};
    batch.add(R"(
        insert into KAIGAKE_SIIRE_MASTER (FIRST_DAY, SIIRE_CODE, SIIRE_MAME, SIME_DAY, SIHARAI_DAY,
          ZENKAI_SIME_DAY, KONKAI_SIME_DAY, KIGEN_DAY, KIKAN, KENMATI, KENSUU, SAKUSEI_DAY, SIME_F,
          ZEN_ZANGAKU)
        select :MONTH, S.SIIRESAKICODE, S.SIIRESAKI_NAME, S.SIME_DAY, S.SIHARAI_DAY, S.SAISIN_SIME_DAY,
          :LAST, :DEADLINE, :PERIOD, K.KENMATI, K.KENSUU, :TODAY, :OPEN,
          (select first 1 ZAN_GAKU from KAIGAKE_SIIRE_MASTER
            where SIIRE_CODE = S.SIIRESAKICODE order by FIRST_DAY desc)
        from SIIRE_T S left join KAIGAKE_KIKAN(S.SIIRESAKICODE, :FIRST, :LAST, 0) K on true
        where S.SIIRESAKICODE = :SUPPLIER)",
        {{"MONTH", month.first()}, {"SUPPLIER", supplier["SIIRESAKICODE"]}, {"FIRST", period.first()},
            {"LAST", period.last},
            {"DEADLINE", qMax(period.last, Clock::today()).addDays(supplier.integer("KIGEN"))},
            {"PERIOD", period.text()}, {"OPEN", SupplierClosing::Open}});
  }
  batch.run(t);
}

Row supplierClosing(Transaction &t, Month month, qint64 supplier) {
  const Rows found = t.rows(R"(
      select C.NO_ID, C.FIRST_DAY, C.SIIRE_CODE, C.SIIRE_MAME, C.ZENKAI_SIME_DAY, C.KONKAI_SIME_DAY, C.SIME_F,
        K.*
      from KAIGAKE_SIIRE_MASTER C
      left join KAIGAKE_KIKAN(C.SIIRE_CODE, C.ZENKAI_SIME_DAY + 1, C.KONKAI_SIME_DAY, C.ZEN_ZANGAKU) K on true
      where C.FIRST_DAY = :MONTH and C.SIIRE_CODE = :SUPPLIER)",
      {{"MONTH", month.first()}, {"SUPPLIER", supplier}});
  if (found.isEmpty()) throw Refused("仕入先別閉日処理を行なってください");
  const Row &closing = found[0];
  const bool closed = closing.integer("SIME_F") == SupplierClosing::Closed;
  refuseAny({
      {closed, "閉め処理済みです"},
      {closing.integer("KENMATI") > 0,
          "入庫検収待ち商品が、あります。すべての商品を検収してから閉め日処理を行なってください"},
      {Clock::today() < closing.day("KONKAI_SIME_DAY"), "閉め日期間に達していません"},
  });
  return closing;
}

void closeSupplier(Transaction &t, const Row &closing) {
  Payables::locked(t);
  if (supplierClosing(t, Month(closing.day("FIRST_DAY")), closing.integer("SIIRE_CODE")).values !=
      closing.values)
    throw Refused("他の端末で仕入または支払が変更されました。画面を開き直して、金額を確認してください。");
  const ClosingPeriod period = periodOf(closing);
  const Parameters given{{"ID", closing["NO_ID"]}, {"SUPPLIER", closing["SIIRE_CODE"]},
      {"FIRST", period.first()}, {"LAST", period.last}, {"CLOSED", SupplierClosing::Closed},
      {"CARRIED", closing["ZEN_ZANGAKU"]}, {"NET", closing["M_SIIRE"]}, {"BOUGHT", closing["M_SIIREGOUKEI"]},
      {"PAID", closing["M_NYUKIN"]}, {"OWED", closing["ZAN_GAKU"]}};
  t.run(R"(
      update KAIGAKE_SIIRE_MASTER set SIME_F = :CLOSED, SIME_SYORI_DAY = :TODAY, ZEN_ZANGAKU = :CARRIED,
        SIIRE_GAKU = :NET, SIIRE_GOUKEI = :BOUGHT, SIHARAI_GOUKEI = :PAID, ZAN_GAKU = :OWED
      where NO_ID = :ID)",
      given);
  t.run(R"(
      update SIIRE_KENSYU_ZUMI set S_SIME_F = :CLOSED
      where SIIRESAKI_CODE2 = :SUPPLIER and FIRST_DAY between :FIRST and :LAST)",
      given);
  // A supplier who is newer than the month has a later day already.
  t.run(R"(
      update SIIRE_T set SAISIN_SIME_DAY = :LAST
      where SIIRESAKICODE = :SUPPLIER and (SAISIN_SIME_DAY is null or SAISIN_SIME_DAY < :LAST))",
      given);
}

void requireSuppliersClosed(Transaction &t, Month month) {
  requireDue(Payables::locked(t), month);
  refuseAny({
      {!hasClosings(t, month), "仕入先別閉日処理を行なってください"},
      {closingsOf(t, month, SupplierClosing::Open) > 0, "仕入先別閉日処理をすべて行なってください"},
  });
}

void closePayables(Transaction &t, Month month) {
  requireSuppliersClosed(t, month);
  t.run(R"(
      insert into KAIGAKE_SIME_MASTER (NEN, TUKI, FIRST_DAY, SIIRE_CODE, SIIRE_NAME, ZEN_ZANGAKU, M_SIIRE,
        M_ZEIGAKU,
        M_SIIREGOUKEI, M_NYUKIN, ZAN_GAKU)
      select :NEN, :TUKI, :FIRST, S.SIIRESAKICODE, S.SIIRESAKI_NAME, K.ZEN_ZANGAKU, K.M_SIIRE, K.M_ZEIGAKU,
        K.M_SIIREGOUKEI, K.M_NYUKIN, K.ZAN_GAKU
      from SIIRE_T S
      left join KAIGAKE_SIME_MASTER B on B.FIRST_DAY = :BEFORE and B.SIIRE_CODE = S.SIIRESAKICODE
      left join KAIGAKE_KIKAN(S.SIIRESAKICODE, :FIRST, :LAST, B.ZAN_GAKU) K on true)",
      {{"NEN", month.year}, {"TUKI", month.month}, {"FIRST", month.first()}, {"LAST", month.last()},
          {"BEFORE", (month - 1).first()}});
  const Month next = month + 1;
  t.run(R"(
      update KAIGAKE_DAY set HON_SIME_DAY = :CLOSED, HON_SIME_NEN = :NEN, HON_SIME_TUKI = :TUKI,
        KAKU_NEN = :NEN,
        KAKU_TUKI = :TUKI, KAKU_SIME_FIRSTDAY = :FIRST)",
      {{"CLOSED", month.first()}, {"NEN", next.year}, {"TUKI", next.month}, {"FIRST", next.first()}});
}

Yen owedToSupplier(qint64 supplier) {
  return connection->integer(R"(
      select K.ZAN_GAKU from SIIRE_T S
      left join KAIGAKE_SIME_MASTER B on B.SIIRE_CODE = S.SIIRESAKICODE
        and B.FIRST_DAY = (select max(FIRST_DAY) from KAIGAKE_SIME_MASTER where SIIRE_CODE = :SUPPLIER)
      left join KAIGAKE_KIKAN(S.SIIRESAKICODE, dateadd(1 month to B.FIRST_DAY), :TODAY, B.ZAN_GAKU) K on true
      where S.SIIRESAKICODE = :SUPPLIER)",
      {{"SUPPLIER", supplier}});
}

qint64 suppliersToClose() {
  const Month month = Payables::read().month;
  Transaction t;
  return hasClosings(t, month) ? closingsOf(t, month, SupplierClosing::Open)
                               : t.integer("select count(*) from SIIRE_T where SIME_DAY > 0");
}
