// Each record has many doors, and more will come. These know no rule at all: what their own screens would
// refuse or ask, the save does by itself.
#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "claims/reclaims/correction_form.h"
#include "customers/handover.h"
#include "demo/demo.h"
#include "payments/federation/federation_payment.h"
#include "payments/receivables/write_off.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "renovation/renovation.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/rental.h"
#include "sales/sale.h"

namespace {
using Save = std::function<void(Transaction &)>;

// What it was refused for or asked; "stored" without a word. Nothing is committed.
QString outcome(const Save &save) try {
  Transaction t;
  t.answer = [](const Question &q) -> QList<int> { throw Refused(q.text); };
  save(t);
  return "stored";
} catch (const Refused &r) { return r.what(); }

Save card(const Parameters &typed) {
  return [=](Transaction &t) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 1001");
    put(card, 0, typed);
    saveCard(t, card);
  };
}

void newCard(Transaction &t) {
  Record card("HON_MASTER");
  card.start();
  put(card, 0, {{"HON_CODE", 9999}, {"NAME", "新田 光"}});
  saveCard(t, card);
}

Save rentals(const std::function<void(RunningRentals &)> &type) {
  return [=](Transaction &t) {
    RunningRentals r(1040);
    r.difference.set("RIYUU", "その他");
    type(r);
    r.write(t);
  };
}

Save rental(const Parameters &typed) {
  return rentals([=](RunningRentals &r) {
    Row line = r.voucherLine(0);
    for (const auto &[column, value] : typed) line.set(column, value);
    r.takeLine(0, line);
  });
}

Save rentalUntil(const Value &day) {
  return rental({{"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", day}});
}

// What the federation has returned is claimed again.
Save record(const std::function<void(RecordCorrection &)> &type) {
  return [=](Transaction &t) {
    const Row returned = connection->row(
        "select first 1 D_N, NO_ID from SINSA_ZOUGEN_NAIYOU where HENREI_F = :RETURNED and AKA_KURO_F = :NONE"
        " order by NO_ID desc",
        {{"RETURNED", Verdict::Returned}, {"NONE", VerdictAnswer::None}});
    RecordCorrection c(Correcting::Returned, returned.integer("D_N"), returned.integer("NO_ID"));
    type(c);
    c.write(t);
  };
}

void forgotten(Transaction &t) { RecordCorrection(Correcting::NewTemporary).write(t); }

Save payment(QList<Row> (*book)(Transaction &, const QList<Row> &)) {
  return [=](Transaction &t) { book(t, {Payments::Payment().row()}); };
}

void writeOff(Transaction &t) {
  Record application("SONKIN_MASTER");
  application.start();
  applyForWriteOffs(t, application);
}

// The last one that can still be ordered
Save order(Business::Code kind, const Writing &how, const Parameters &typed) {
  const qint64 DEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = :KIND and MITUMORI_F = :MADE",
      {{"KIND", kind}, {"MADE", how.made}});
  return [=, &how](Transaction &t) {
    Voucher v;
    v.open(DEN_NO);
    v.refreshUser();
    put(v.header, 0, typed);
    writeVoucher(t, v, how, how.ordered);
  };
}
}  // namespace

TEST(Saves, refuseAndAskByThemselvesWhatNoDoorHasToKnow) {
  const QDate longAgo(2020, 1, 1), tomorrow = Clock::today().addDays(1), later = Clock::today().addMonths(2);
  const Row another = connection->row("select HOKENNO, HIHOKENNNO from HON_MASTER where HON_CODE = 1002");
  const struct {
    const char *what;
    Save save;
    const char *told;
  } cases[]{
      {"a card", card({}), "stored"},
      {"a share of 900 %", card({{"HOKEN_RITU", 900}}), "負担率は、0から100"},
      {"a number that no insurer gives", card({{"HIHOKENNNO", "123456789012"}}), "10文字以内"},
      {"another user's number",
          card({{"HOKENNO", another["HOKENNO"]}, {"HIHOKENNNO", another["HIHOKENNNO"]}}),
          "同じ保険者の同じ被保険者番号"},
      {"born tomorrow", card({{"BIRTHDAY", tomorrow}}), "生年月日が、明日以降"},
      {"a lost name", card({{"NAME", {}}}), "氏名が、入力されていません"},
      {"a new card without a home", newCard, "ふり仮名が"},

      {"running rentals", rentals([](auto &) {}), "stored"},
      {"99 days in a month", rentals([](auto &r) { r.days.set("NIXTUSUU", 99); }), "当月サービス日数に誤り"},
      {"an end before the start", rentalUntil(longAgo), "レンタル開始日の前の日付"},
      {"an end in two months", rentalUntil(later), "当月レンタル期間内"},
      {"an end on no day", rentalUntil({}), "当月レンタル期間内"},
      {"an end that nobody has confirmed", rental({{"RENTARU_SYURIXYOU_DAY", tomorrow}}), "終了確認を"},
      {"a start in two months", rental({{"RENTARU_KAISIDAY", later}}), "レンタル開始日が、違います"},
      {"none of it", rental({{"M_SURIXYOU", 0}}), "数量を入力"},
      {"a rental for nothing", rental({{"RENTARU_KIKAN_F", Period::NoCharge}}), "請求をなしにできる"},
      {"insured without an office", rentals([](auto &r) { r.card.set("SYISETU_CODE", {}); }), "事業者名が"},

      {"a month claimed again", record([](auto &) {}), "stored"},
      {"above its plan", record([](auto &c) { c.record.set("GENDOTANI", 1); }), "計画単位を超えて"},
      {"without a care manager", record([](auto &c) { c.record.set("KEA_KODE", {}); }), "ケアマネ"},
      {"a line at another share", record([](auto &c) { c.lines.set(0, "KOKUHO_SEIKYU", 1); }), "負担率と違"},
      {"a forgotten month of nobody", forgotten, "利用者を選択"},

      {"a payment of nobody", payment(Payments::bookUserPayments), "利用者が、検索されていません"},
      {"for no sale", payment(Payments::bookSalePayments), "実入金日が"},
      {"of no card company", payment(Payments::bookSettlements), "実入金日が"},
      {"for no claim", payment(Payments::bookClaimPayments), "入金日が"},
      {"a write-off of no month", writeOff, "提供年を"},

      {"a rental", order(Business::Rental, rentalWriting, {}), "stored"},
      {"a rental for nobody", order(Business::Rental, rentalWriting, {{"NAME", {}}}), "氏名が"},
      {"a rental long ago", order(Business::Rental, rentalWriting, {{"NOUHIN_DAY", longAgo}}), "20日以前は"},
      {"a demo", order(Business::Rental, demoWriting, {}), "stored"},
      {"a demo that ends before it comes", order(Business::Rental, demoWriting, {{"HIKIAGE_DAY", longAgo}}),
          "引上日が、配送日の前"},
      {"a sale", order(Business::Sale, saleWriting, {}), "stored"},
      {"a sale above its limit", order(Business::Sale, saleWriting, {{"GM_SIKIXYU_GEND", 900000}}),
          "10万円以下"},
      {"a sale long ago", order(Business::Sale, saleWriting, {{"NOUHIN_DAY", longAgo}}), "5日前以前は"},
      {"works", order(Business::Renovation, worksWriting, {}), "stored"},
      {"works that end before they begin",
          order(Business::Renovation, worksWriting, {{"KOUJI_DAY2", longAgo}}),
          "施工終了日が、施工開始日より前"},
  };
  for (const auto &c : cases) {
    const QString told = outcome(c.save);
    EXPECT_TRUE(told.contains(c.told)) << c.what << ": " << told.toStdString();
  }
}
