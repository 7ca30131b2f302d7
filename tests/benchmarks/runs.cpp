// Jobs whose rows grow with the firm, rolled back each time. Over a server every request is a trip.
#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QFile>
#include <QScopedValueRollback>

#include "activity/plans/plan.h"
#include "activity/reports/report.h"
#include "customers/codes.h"
#include "payments/federation/federation_payment.h"
#include "payments/federation/result_files.h"
#include "payments/invoices/invoice.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "platform/database/requests.h"
#include "purchasing/codes.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/payables/ledger.h"
#include "rental/codes.h"
#include "sales/invoices.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"

using namespace Payments;

static void measure(benchmark::State &state, qsizetype rows, const std::function<void(Transaction &)> &job,
    const std::function<void(Transaction &)> &before = {}) {
  for (auto _ : state) {
    Transaction t;
    if (before) before(t);
    int requests = 0;
    const QScopedValueRollback counting(Request::answered, {[&](const QString &, double) { ++requests; }});
    QElapsedTimer watch;
    watch.start();
    job(t);
    state.SetIterationTime(double(watch.elapsed()) / 1000);
    state.counters["requests"] = requests;
    state.counters["rows"] = double(rows);
  }
}

#define RUN(name) BENCHMARK(name)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond)

static Rows lastMonthsClaims() {
  return connection->rows(
      "select * from SEIKYU_DATA where J_DAY = :FIRST and KOKUKOUHI_ZAN > 0 order by NO_ID",
      {{"FIRST", (Month::current() - 1).first()}});
}

// Every tenth claim is cut, and every other one of these reviewed again.
static QStringList resultFiles(const Rows &claims) {
  QFile changes(scratch("1234567731.csv")), reviews(scratch("1234567762.csv"));
  if (!changes.open(QIODevice::WriteOnly) || !reviews.open(QIODevice::WriteOnly)) return {};
  for (int i = 0; i < claims.size(); i += 10) {
    const Row &c = claims[i];
    const QString whose =
        QString("%1,x,%2").arg(c.text("HIHOKENNNO")).arg(c.integer("NEN") * 100 + c.integer("TUKI"));
    changes.write(("2,3,,,," + whose + ",,,-50,A,x,x\n").toUtf8());
    if (i % 20) reviews.write((",,,D1,1,x," + whose + ",,,,x,,,,,,1,15\n").toUtf8());
  }
  return {changes.fileName(), reviews.fileName()};
}

static void resultFilesImported_1s(benchmark::State &state) {
  const Rows claims = lastMonthsClaims();
  ResultFiles files(resultFiles(claims));
  measure(state, claims.size() * 3 / 20, [&](Transaction &t) { files.store(t); });
}
RUN(resultFilesImported_1s);

static void resultFilesBooked_3s(benchmark::State &state) {
  const Rows claims = lastMonthsClaims();
  ResultFiles files(resultFiles(claims));
  Clock::set(Month::current().first().addDays(23));  // the federation has paid
  measure(
      state, claims.size(), [](Transaction &t) { bookFromResults(t); },
      [&](Transaction &t) { files.store(t); });
  Clock::set(testDay);
}
RUN(resultFilesBooked_3s);

// Each debt is paid twice, 100 yen a time.
static QList<Row> runOf(const QList<Row> &debts, const std::function<void(Payment &, const Row &)> &take) {
  QList<Row> run;
  for (const Row &debt : debts.mid(0, 150)) {
    Payment p;
    take(p, debt);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"M_NYUKINGAKU", 100}, {"NYUKIN_SYAIN", "青柳 恵子"}});
    run << p.row();
    p.put({{"GM_ZENSEIKIXYUZAN", p["GM_SEIKXYUZAN"]}, {"TEKIYOU", "二回目"}});
    if (p.integer("GM_SEIKXYUZAN") >= 0) run << p.row();
  }
  return run;
}

static void usersRunBooked_1s(benchmark::State &state) {
  QList<Row> run = runOf(debtors("B.ZAN_GAKU > 0"), [](Payment &p, const Row &user) {
    takeUser(p, user);
    setKind(p, PaidBy::Otherwise);
  });
  run.removeIf([](const Row &p) { return p.has("TEKIYOU"); });  // a user stands in a run once
  measure(state, run.size(), [&](Transaction &t) { bookUserPayments(t, run); });
}
RUN(usersRunBooked_1s);

static QList<Row> paymentsByCard() {
  constexpr qint64 visa = 3;
  return runOf(unpaidVouchers(), [](Payment &p, const Row &voucher) {
    takeVoucher(p, voucher);
    setSaleKind(p, visa);
  });
}

static void salesRunBooked_1s(benchmark::State &state) {
  const QList<Row> run = paymentsByCard();
  measure(state, run.size(), [&](Transaction &t) { bookSalePayments(t, run); });
}
RUN(salesRunBooked_1s);

static void cardsRunBooked_1s(benchmark::State &state) {
  QList<Row> run;
  const auto opened = [&](Transaction &t) {
    bookSalePayments(t, paymentsByCard());
    run = runOf(t.rows(R"(select * from "CREJIT-MASTER" where GM_SEIKXYUZAN > 0 order by NYUDEN_NO)"),
        [](Payment &p, const Row &owed) {
          takeReceivable(p, owed);
          p.setAccount({1, "口座"});
        });
  };
  measure(
      state, 150, [&](Transaction &t) { bookSettlements(t, run); }, opened);
}
RUN(cardsRunBooked_1s);

static void lateClaimsBooked_1s(benchmark::State &state) {
  const QList<Row> run = runOf(lastMonthsClaims(), [](Payment &p, const Row &claim) {
    takeClaim(p, claim, {});
    p.set("KOKUHO_NYUKIN", 100);
  });
  measure(state, run.size(), [&](Transaction &t) { bookClaimPayments(t, run); });
}
RUN(lateClaimsBooked_1s);

static void collectionsPlanned_1s(benchmark::State &state) {
  const Month claimed = Cycle::read().serviceMonth();
  const qint64 visits =
      connection->integer("select count(*) from RIYOU_SEIKYUWORK where FIRST_DAY = :F and SIHARAI_F = :CASH",
          {{"F", (claimed - 1).first()}, {"CASH", PaymentWay::Collection}});
  measure(
      state, visits, [&](Transaction &t) { completeInvoices(t, claimed, Visits::Planned); },
      [&](Transaction &t) { t.run("delete from NIXTUPOU_YOTEI where M_NEN > 0"); });
}
RUN(collectionsPlanned_1s);

static void salesInvoicesIssued_3s(benchmark::State &state) {
  QList<qint64> numbers;
  for (const Row &v : connection->rows("select DEN_NO from SEIKYU_MATI order by 1"))
    numbers << v.integer("DEN_NO");
  measure(state, numbers.size(), [&](Transaction &t) {
    firstInvoices(numbers);
    markInvoiced(t, numbers);
  });
}
RUN(salesInvoicesIssued_3s);

static void inspectionsPlanned_400ms(benchmark::State &state) {
  const Row busiest = connection->row(
      "select first 1 SYAIN_CODE, count(*) DUE from RENTARU_TENKEN"
      " where MUKOU_F = :IN_FORCE and KANRIXYOU_F = :PLANNED group by 1 order by 2 desc",
      {{"IN_FORCE", InspectionForce::InForce}, {"PLANNED", InspectionState::Planned}});
  Plan plan(busiest.integer("SYAIN_CODE"), Month::current() + 1);
  measure(state, busiest.integer("DUE"), [&](Transaction &t) {
    plan.addInspections();
    plan.writeLines(t);
  });
}
RUN(inspectionsPlanned_400ms);

static void everyLineOfAReportSaved_400ms(benchmark::State &state) {
  DailyReport report(
      connection->integer("select first 1 NO_ID from NIXTUPOU_HEADER order by KOUDOU_GOUKENSUU desc"));
  for (int i = 0; i < report.lines.size(); ++i) report.lines.set(i, "KOUDOU_NAIYOU", "訂正");
  measure(state, report.lines.size(), [&](Transaction &t) { report.write(t); });
}
RUN(everyLineOfAReportSaved_400ms);

static void purchasesInspected_1s(benchmark::State &state) {
  QList<InspectedPurchase> all;
  for (const Row &waiting :
      connection->rows("select first 300 * from KAIGAKE_URIAGE_MASTER order by NO_ID desc")) {
    Inspection i(waiting);
    if (Payables::read().isClosed(i.integer("SIIRESAKI_CODE2"), i.day("FIRST_DAY"))) continue;
    i.set("FIRST_DAY", Clock::today());
    i.confirm();
    all << InspectedPurchase{i.result()};
  }
  measure(state, all.size(), [&](Transaction &t) { saveInspections(t, all); });
}
RUN(purchasesInspected_1s);

static void suppliersClosingsOpened_1s(benchmark::State &state) {
  const Month month = Payables::read().month;
  measure(
      state, connection->integer("select count(*) from SIIRE_T where SIME_DAY > 0"),
      [&](Transaction &t) { openSupplierClosings(t, month); },
      [&](Transaction &t) {
        t.run("delete from KAIGAKE_SIIRE_MASTER where FIRST_DAY = :F", {{"F", month.first()}});
      });
}
RUN(suppliersClosingsOpened_1s);
