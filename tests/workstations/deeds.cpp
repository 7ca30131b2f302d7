#include "deeds.h"

#include <firebird/Interface.h>

#include <iostream>

#include "app/codes.h"
#include "app/dm_data.h"
#include "app/new_password.h"
#include "app/numbers.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "claims/review/review.h"
#include "payments/corrections/payment_correction.h"
#include "payments/federation/federation_payment.h"
#include "payments/federation/result_files.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/write_off.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "purchasing/codes.h"
#include "purchasing/payables/ledger.h"
#include "purchasing/payables/payment.h"
#include "sales/cancellation.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/voucher.h"

namespace {
using namespace Payments;

const Month month(testDay), before = month - 1;
const QDate nextMonth = month.last().addDays(5);
constexpr qint64 clerk = 5;

Row firstOf(const Rows &rows) {
  if (rows.isEmpty()) throw std::logic_error("the sample firm has nothing for this deed");
  return rows[0];
}
Row firstOf(const QString &sql, const Parameters &given = {}) {
  return firstOf(connection->rows(sql, given));
}

// The month

Save confirmation() {
  return [](Transaction &t) { confirmMonth(t, month); };
}
Save build() {
  return [](Transaction &t) { buildMonth(t, month); };
}
Save reviewSheet() {
  const auto sheet = std::make_shared<ReviewSheet>(month);
  put(*sheet, 0, {{"TOUROKU_DAY", Clock::today()}, {"TOU_SYAIN_CODE", clerk}});
  return [=](Transaction &t) { sheet->write(t); };
}
Save review() {
  return [](Transaction &t) { confirmReview(t, month); };
}
Save notice() {
  return [](Transaction &t) {
    registerBreakdown(t, before);
    confirmNotice(t, month);
  };
}
Save federationPayment() {
  return [](Transaction &t) { bookFederationPayment(t, month, Clock::today()); };
}
Save resultPayment() {
  return [](Transaction &t) { bookFromResults(t); };
}

// Suppliers

Rows unclosed() {
  return connection->rows("select * from KAIGAKE_SIIRE_MASTER where SIME_F = :OPEN order by SIIRE_CODE",
      {{"OPEN", SupplierClosing::Open}});
}
Save closing(const Row &supplier) {
  Transaction reading;
  const Row shown = supplierClosing(reading, before, supplier.integer("SIIRE_CODE"));
  return [=](Transaction &t) { closeSupplier(t, shown); };
}
Save oneClosing() { return closing(firstOf(unclosed())); }
Save allClosings() {
  QList<Save> all;
  for (const Row &supplier : unclosed()) all << closing(supplier);
  return [=](Transaction &t) {
    for (const Save &save : all) save(t);
  };
}
Save monthClosing() {
  return [](Transaction &t) { closePayables(t, before); };
}
Save supplierPayment() {
  const Row due = firstOf(unclosed());
  const auto p = std::make_shared<SupplierPayment>();
  put(*p, 0,
      {{"SIIRE_CODE", due["SIIRE_CODE"]}, {"SIHARAI_DAY", due["KONKAI_SIME_DAY"]}, {"M_SIHARAI", 1000}});
  return [=](Transaction &t) { p->save(t); };
}

// Payments

Row received(Payment &p, QDate day = Clock::today()) {
  p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", p["GM_ZENSEIKIXYUZAN"]}, {"NYUKIN_SYAIN", "経理"},
      {"NYUKIN_SYAINCODE", clerk}});
  p.setAccount(receivingAccount(Payer::User));
  return p.row();
}
Rows unpaidSales(bool closed) {
  return unpaidVouchers(QString("NYUKIN_GOUKEI is null and MOTO_DEN_NO is null and KANRIXYOU_DAY ") +
                            (closed ? "<" : ">=") + " :FIRST",
      {{"FIRST", month.first()}});
}
Row unpaidSale(bool closed) { return firstOf(unpaidSales(closed)); }

// Several in one run, which reaches the database as one request.
Save paymentRun(const Rows &debts, Row (*enter)(Payment &, const Row &debt),
    QList<Row> (*book)(Transaction &, const QList<Row> &)) {
  QList<Row> entered;
  for (const Row &debt : debts.mid(0, 4)) {
    Payment p;
    entered << enter(p, debt);
  }
  return [=](Transaction &t) { book(t, entered); };
}
Save userPayment() {
  const auto enter = [](Payment &p, const Row &user) {
    takeUser(p, user);
    setKind(p, PaidBy::Transfer);
    return received(p, testDay);
  };
  return paymentRun(debtors("Z.V_ZAN > 0"), enter, bookUserPayments);
}
Save salePayment() {
  const auto enter = [](Payment &p, const Row &voucher) {
    takeVoucher(p, voucher);
    setSaleKind(p, PaidBy::Transfer);
    return received(p);
  };
  return paymentRun(unpaidSales(true), enter, bookSalePayments);
}
Save cardSettlement() {
  const auto enter = [](Payment &p, const Row &owed) {
    takeReceivable(p, owed);
    return received(p);
  };
  return paymentRun(openReceivables(), enter, bookSettlements);
}
Save latePayment() {
  const auto enter = [](Payment &p, const Row &claim) {
    takeClaim(p, claim, {});
    p.put({{"KOKUHO_NYUKIN", p["KOKUHO_SEIKYU"]}, {"KOUHI_NYUKIN", p["KOUHI_SEIKYU"]}});
    return received(p);
  };
  return paymentRun(connection->rows("select first 4 * from SEIKYU_DATA where KOKUHO_ZAN > 0 order by NO_ID"),
      enter, bookClaimPayments);
}

// Corrections

Row closedPayment(const QString &condition, const Parameters &given) {
  return firstOf(R"(select first 1 * from "NYUKIN-MASTER" where NYUKIN_DAY2 < :FIRST and M_NYUKINGAKU > 100
      and CRE_F = :NO_CARD and AKA_HENKOUZUMI_F is null and AKA_KURO_MTNYUDEN_NO is null and )" +
                     condition + " order by NYUDEN_NO desc",
      given + Parameters{{"FIRST", month.first()}, {"NO_CARD", Credit::None}});
}
Save paymentCorrection() {
  const auto c = std::make_shared<PaymentCorrection>(
      closedPayment("KOKUHO_F = :PAYER", {{"PAYER", Payer::Federation}}).integer("NYUDEN_NO"));
  c->edited.set("KOKUHO_NYUKIN", 100);
  return [=](Transaction &t) { c->write(t); };
}
Save paymentCancellation() {
  const Row paid = closedPayment("KENMEI_F > :RENTAL", {{"RENTAL", Business::Rental}});
  return [=, red = drawn(newNumber)](Transaction &t) { cancelSalePayment(t, paid, red); };
}
Save saleDeletion() {
  return [sold = voucherHeader(unpaidSale(false).integer("DEN_NO"))](Transaction &t) { deleteSold(t, sold); };
}
Save redVoucher() {
  const Row sold = voucherHeader(unpaidSale(true).integer("DEN_NO"));
  return [=, red = drawn(newNumber)](Transaction &t) { cancelByRed(t, sold, red); };
}
Save reclaim() {
  const Row line =
      firstOf(R"(select * from SINSA_ZOUGEN_NAIYOU where HENREI_F = :RETURNED and AKA_KURO_F = :NONE
      order by NO_ID desc)",
          {{"RETURNED", Verdict::Returned}, {"NONE", VerdictAnswer::None}});
  const auto c =
      std::make_shared<RecordCorrection>(Correcting::Returned, line.integer("D_N"), line.integer("NO_ID"));
  return [=](Transaction &t) { c->write(t); };
}
Save recordChange() {
  const Row record =
      firstOf("select * from SERVICE_MASTER where NEN = :NEN and TUKI = :TUKI order by HON_CODE",
          {{"NEN", month.year}, {"TUKI", month.month}});
  const auto c = std::make_shared<RecordCorrection>(Correcting::LastMonth, record.integer("NO_ID"));
  c->setPeriod(0, Period::Half);
  c->typed.set("RIYUU", "入院");
  return [=](Transaction &t) { c->write(t); };
}

// Receivables

Save receivables() {
  return [](Transaction &t) {
    Cycle::locked(t);
    storeReceivables(t, month);
  };
}
Row writeOff(Approval::Code state) {
  return firstOf("select * from SONKIN_MASTER where SYOUNIN_F = :STATE and SAKU_F = :IN_FORCE order by NO_ID",
      {{"STATE", state}, {"IN_FORCE", WriteOff::InForce}});
}
Save approval() {
  Row decided = writeOff(Approval::AppliedFor);
  decided.values[decided.columns->at("SYOUNIN_F")] = Approval::Approved;
  return [=](Transaction &t) { decideWriteOff(t, decided); };
}
Save withdrawal() {
  return [asked = writeOff(Approval::AppliedFor)](
             Transaction &t) { withdrawWriteOff(t, asked.integer("NO_ID")); };
}
Save writeOffCancellation() {
  return [done = writeOff(Approval::Approved)](Transaction &t) { cancelWriteOff(t, done.integer("NO_ID")); };
}
Save balanceCorrection() {
  const Row uncorrected = firstOf(
      "select * from URIKAKE_MASTER where FIRST_DAY = :FIRST and SYUSEI_F is null order by HON_CODE desc",
      {{"FIRST", before.first()}});
  const auto corrections = std::make_shared<RowSet>("URIKAKE_SYUSEI");
  corrections->load("select first 0 * from URIKAKE_SYUSEI");
  addBalanceRules(*corrections);
  takeBalance(*corrections, corrections->add(), balanceToCorrect(uncorrected.integer("HON_CODE"), before));
  corrections->set(0, "REN_RIYOU_SYUSEI", 77);
  return [=](Transaction &t) { storeBalanceCorrections(t, *corrections, before); };
}

// The staff

constexpr qint64 maintainer = 1, otherMaintainer = 2;
Save maintainers() {
  return [](Transaction &t) {
    t.run("update SYAIN set MENTE_KENGEN = iif(SYAINCODE in (:A, :B), :GRANTED, :DENIED)",
        {{"A", maintainer}, {"B", otherMaintainer}, {"GRANTED", Access::Granted},
            {"DENIED", Access::Denied}});
  };
}
template <qint64 code>
Save rightTakenFrom() {
  return [](Transaction &t) {
    t.run("update SYAIN set MENTE_KENGEN = :DENIED where SYAINCODE = :CODE",
        {{"DENIED", Access::Denied}, {"CODE", code}});
    keepAMaintainer(t);
  };
}

struct Deed {
  QString name;
  Save (*open)();
  QStringList after = {};  // the deeds that make it due
  QDate day = testDay;
};

const QList<Deed> deeds{
    {"confirmation", confirmation, {}, nextMonth},
    {"build", build, {"confirmation"}, nextMonth},
    {"reviewSheet", reviewSheet, {}, nextMonth},
    {"review", review, {"reviewSheet"}, nextMonth},
    {"notice", notice},
    {"federationPayment", federationPayment, {"notice"}},
    {"resultPayment", resultPayment, {}, month.first().addDays(23)},
    {"oneClosing", oneClosing},
    {"allClosings", allClosings},
    {"monthClosing", monthClosing, {"allClosings"}},
    {"supplierPayment", supplierPayment},
    {"userPayment", userPayment},
    {"salePayment", salePayment},
    {"cardSettlement", cardSettlement},
    {"latePayment", latePayment},
    {"paymentCorrection", paymentCorrection},
    {"paymentCancellation", paymentCancellation},
    {"saleDeletion", saleDeletion},
    {"redVoucher", redVoucher},
    {"reclaim", reclaim},
    {"recordChange", recordChange, {"confirmation"}, nextMonth},
    {"receivables", receivables},
    {"approval", approval},
    {"withdrawal", withdrawal},
    {"writeOffCancellation", writeOffCancellation},
    {"balanceCorrection", balanceCorrection},
    {"maintainers", maintainers},
    {"right", rightTakenFrom<maintainer>, {"maintainers"}},
    {"otherRight", rightTakenFrom<otherMaintainer>, {"maintainers"}},
};

const Deed &deedNamed(const QString &name) {
  for (const Deed &d : deeds)
    if (d.name == name) return d;
  throw std::logic_error("no deed " + name.toStdString());
}

void sayAndWait(const char *word) {
  std::cout << word << std::endl;
  if (std::string line; !std::getline(std::cin, line)) throw std::runtime_error("left alone");
}
}  // namespace

Save opened(const QString &name) {
  const Deed &deed = deedNamed(name);
  Clock::set(deed.day);
  dmdata.signIn("経理", clerk, {});
  return deed.open();
}

void makeDue(const QString &name) {
  for (const QString &earlier : deedNamed(name).after) committed(opened(earlier));
}

int workAtStation(const QString &deed, const QString &database, const QString &locks) try {
  qputenv("FIREBIRD_LOCK", locks.toUtf8());
  Connection own({database});
  connection = &own;
  const Save save = opened(deed);
  sayAndWait("open");
  while (true) try {
      Transaction t;
      save(t);
      sayAndWait("written");
      t.commit();
      std::cout << "committed" << std::endl;
      return 0;
    } catch (const DatabaseError &e) {
      if (e.code != isc_lock_timeout) throw;  // the other one may be paused: the person presses once more
    }
} catch (const Refused &) {
  std::cout << "refused" << std::endl;
  return 0;
} catch (const std::exception &e) {
  std::cout << QString(e.what()).simplified().toStdString() << std::endl;
  return 1;
}
