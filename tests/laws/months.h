// The sample firm without its vouchers, for the machines of those who buy and sell, and what the calendar
// asks for there.
#pragma once
#include "claims/monthly/runs.h"
#include "purchasing/codes.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/payables/ledger.h"
#include "purchasing/payables/payment.h"
#include "tests/operator/stored.h"

namespace laws {

// Goods are inspected before, as their supplier bills them. What is booked for a closed day gets today's.
inline void closeSuppliers(Month month, const std::function<void(Inspection &)> &bill = {}) {
  const Payables payables = Payables::read();
  for (const Row &waiting : connection->rows("select * from KAIGAKE_URIAGE_MASTER"
                                             " where KAKUNIN_F <> :INSPECTED and FIRST_DAY <= :LAST",
           {{"INSPECTED", PurchaseCheck::Done}, {"LAST", month.last()}})) {
    Inspection p(waiting);
    if (bill) bill(p);
    if (payables.isClosed(p.integer("SIIRESAKI_CODE2"), p.day("FIRST_DAY")))
      p.set("FIRST_DAY", Clock::today());
    p.confirm();
    committed([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
  }
  committed([&](Transaction &t) { openSupplierClosings(t, month); });
  for (const Row &closing :
      connection->rows("select * from KAIGAKE_SIIRE_MASTER"
                       " where FIRST_DAY = :MONTH and SIME_F = :OPEN order by SIIRE_CODE",
          {{"MONTH", month.first()}, {"OPEN", SupplierClosing::Open}}))
    committed(
        [&](Transaction &t) { closeSupplier(t, supplierClosing(t, month, closing.integer("SIIRE_CODE"))); });
  committed([&](Transaction &t) { closePayables(t, month); });
}

inline void runMonth(QDate today, const std::function<void(Inspection &)> &bill = {}) {
  const Month before = Month(today) - 1;
  if (today.day() == 2) committed([&](Transaction &t) { confirmMonth(t, before); });
  if (today.day() == 8) committed([&](Transaction &t) { buildMonth(t, before); });
  if (today.day() == 12) closeSuppliers(before, bill);
}

inline void startEmpty() {
  dmdata.signIn("手塚 誠一", 1, {});
  for (const char *table :
      {"DEN_MAIN", "DEN_SUB", "SERVICE_MASTER", "SERVICE_TEIKYOU", "KAIGAKE_URIAGE_MASTER",
          "RIYOU_SEIKYUWORK", "HAISOU_YOTEI", "NIXTUPOU_YOTEI", "HON_MASTER where HON_CODE not in (1, 1010)"})
    run(QString("delete from ") + table);
  closeSuppliers({2026, 5});
}

// Each is what this one was, under a code of his own.
inline void copyFor(const QList<qint64> &all, const QString &table, const QString &sql,
    const std::function<Parameters(qint64)> &own) {
  const Row his = connection->row(sql);
  RowSet rows(table);
  rows.load("select * from " + table + " where false");
  for (const qint64 one : all) {
    const int i = rows.add();
    for (const Column &c : *his.columns)
      if (c.name != "REVISION" && c.name != "NO_ID") rows.set(i, c.name, his[c.name]);
    put(rows, i, own(one));
  }
  committed([&](Transaction &t) { rows.apply(t); });
}

}  // namespace laws
