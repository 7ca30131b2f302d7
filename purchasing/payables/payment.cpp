#include "payment.h"

#include "app/days.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "ledger.h"
#include "vouchers/purchase.h"

static const QString tooEarly = "入金日が、閉め日以前です。";

SupplierPayment::SupplierPayment() : Record("SIHARAI_MASTER") {
  start();
  set("NO_ID", drawn(newNumber));
  set("REVISION", 0);
  set("NYURIXYOKU_DAY", Clock::today());
  set("SIHARAI_DAY", Clock::today());
  set("SYAIN", dmdata.dmKAKU_SYAIN);
  set("SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
  set("M_SIHARAI_GOUKEI", 0);
  addRules();
}

SupplierPayment::SupplierPayment(qint64 number) : Record("SIHARAI_MASTER") {
  load("select * from SIHARAI_MASTER where NO_ID = :NO", {{"NO", number}});
  if (!size()) throw Refused("該当する支払は、ありません");
  stored = row();
  addRules();
  takeBalance();
}

void SupplierPayment::addRules() {
  check("SIIRE_CODE", [](const Row &, const Value &code) {
    if (code.index() && supplierName(std::get<qint64>(code)).isEmpty())
      throw Refused("仕入先が、選択されていません", "SIIRE_CODE");
  });
  rule("SIIRE_CODE", [this] {
    if (has("SIIRE_CODE")) set("SIIRE_NAME", supplierName(integer("SIIRE_CODE")));
    takeBalance();
  });
  rule("SIIRE_NAME", [this] {  // typed over: nobody has been chosen
    if (has("SIIRE_CODE") && text("SIIRE_NAME") != supplierName(integer("SIIRE_CODE"))) set("SIIRE_CODE", {});
  });
  limitDay(*this, actualDay("SIHARAI_DAY"));
  check("SIHARAI_DAY", [](const Row &payment, const Value &typed) {
    const QDate day = typed.index() ? std::get<QDate>(typed) : QDate();
    if (Payables::read().isClosed(payment.integer("SIIRE_CODE"), day)) throw Refused(tooEarly, "SIHARAI_DAY");
  });
  for (const char *part : {"M_SIHARAI", "M_NEBIKI", "M_SOUSAI"})
    rule(part, [this] {
      set("M_SIHARAI_GOUKEI", integer("M_SIHARAI") + integer("M_NEBIKI") + integer("M_SOUSAI"));
    });
}

static void refuseClosed(const Payables &payables, const Rows &stored) {
  for (const Row &payment : stored)
    if (payables.isClosed(payment.integer("SIIRE_CODE"), payment.day("SIHARAI_DAY")))
      throw Refused(closedAlready);
}

static const QString storedPayment = "select SIIRE_CODE, SIHARAI_DAY from SIHARAI_MASTER where NO_ID = :NO";

void SupplierPayment::requireOpen() const {
  refuseClosed(Payables::read(), connection->rows(storedPayment, {{"NO", (*this)["NO_ID"]}}));
}

void SupplierPayment::requireComplete(const Payables &payables) const {
  refuseAny({
      needs(*this, "SIIRE_CODE", "仕入先が、選択されていません").at("SIIRE_NAME"),
      {!has("SIHARAI_DAY") || payables.isClosed(integer("SIIRE_CODE"), day("SIHARAI_DAY")), tooEarly,
          "SIHARAI_DAY"},
      needs(*this, "M_SIHARAI_GOUKEI", "支払額が、入力されていません。").at("M_SIHARAI"),
  });
}

void SupplierPayment::takeBalance() {
  const bool his = stored.columns && stored["SIIRE_CODE"] == (*this)["SIIRE_CODE"];
  const Yen itself = his ? stored.integer("M_SIHARAI_GOUKEI") : 0;
  balance.set("OWED", has("SIIRE_CODE") ? Value(owedToSupplier(integer("SIIRE_CODE")) + itself) : Value());
}

bool SupplierPayment::isThereAlready() const {
  return connection->integer(R"(
      select count(*) from SIHARAI_MASTER where SIIRE_CODE = :SUPPLIER and SIHARAI_DAY = :DAY
        and M_SIHARAI_GOUKEI = :YEN and NO_ID <> :NO)",
      {{"SUPPLIER", (*this)["SIIRE_CODE"]}, {"DAY", (*this)["SIHARAI_DAY"]},
          {"YEN", (*this)["M_SIHARAI_GOUKEI"]}, {"NO", (*this)["NO_ID"]}});
}

QString SupplierPayment::doubt() const {
  requireComplete(Payables::read());
  const Yen amount = integer("M_SIHARAI_GOUKEI"), due = balance.integer("OWED");
  const QString why = amount < 0     ? "支払合計が、マイナスです。"
                      : amount > due ? "支払合計が、買掛残より大きくなっています。"
                      : isThereAlready() ? "同じ日に、同じ額の支払が、すでに登録されています。"
                                         : "";
  if (why.isEmpty()) return {};
  return QString("買掛残　%1円\n支払合計　%2円\n\n%3このまま登録しますか。")
      .arg(display(due, Look::Amount), display(amount, Look::Amount), why);
}

void SupplierPayment::save(Transaction &t) {
  const Payables payables = Payables::locked(t);
  refuseClosed(payables, t.rows(storedPayment, {{"NO", (*this)["NO_ID"]}}));
  requireComplete(payables);
  lockAsRead(t);
  takeBalance();
  t.confirm("支払確認", doubt());
  apply(t);
}

void SupplierPayment::erase(Transaction &t) {
  const Payables payables = Payables::locked(t);
  const Parameters number{{"NO", (*this)["NO_ID"]}};
  refuseClosed(payables, t.rows(storedPayment, number));
  lockAsRead(t);
  t.run("delete from SIHARAI_MASTER where NO_ID = :NO", number);
}
