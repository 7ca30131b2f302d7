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
#include "purchasing/codes.h"
#include "renovation/renovation.h"
#include "rental/exchange.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/rental.h"
#include "sales/sale.h"
#include "vouchers/trips.h"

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

Parameters chosen(Period::Code period) { return {{"RENTARU_KIKAN_F", period}, {"KOBETU_KIKAN_F", period}}; }
Save rentalUntil(const Value &day) {
  return rental({{"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", day}, {"HIKIAGE_DAY", day}});
}

Save decision(Decision::What what, QDate day) {
  return rentals([=](RunningRentals &r) { r.decide({what, day}); });
}

Save startOfLastMonth(QDate day) {  // which nobody has confirmed yet
  return [=](Transaction &t) {
    RunningRentals r(1040, Month::current() - 1);
    r.lines.set(0, "RENTARU_KAISIDAY", day);
    r.write(t);
  };
}

// The last one that can still be ordered
Save order(Business::Code kind, const Writing &how, const Parameters &typed, const Parameters &onLine = {}) {
  const qint64 DEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = :KIND and MITUMORI_F = :MADE",
      {{"KIND", kind}, {"MADE", how.made}});
  return [=, &how](Transaction &t) {
    Voucher v;
    v.open(DEN_NO);
    v.refreshUser();
    put(v.header, 0, typed);
    put(v.lines, 0, onLine);
    writeVoucher(t, v, how, how.ordered);
  };
}

// Rows that were read without an index so far, by their table
QMap<QString, qint64> readInARow() {
  QMap<QString, qint64> all;
  for (const Row &table : Transaction().rows(R"(
           select trim(T.MON$TABLE_NAME) NAME, R.MON$RECORD_SEQ_READS TIMES
           from MON$TABLE_STATS T join MON$RECORD_STATS R on R.MON$STAT_ID = T.MON$RECORD_STAT_ID
           where T.MON$STAT_GROUP = 0 and T.MON$TABLE_NAME similar to '[A-Z]+[^$]*')"))
    all[table.text("NAME")] = table.integer("TIMES");
  return all;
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
      {"public funds for who pays all himself",
          card({{"HIYOU_F", CostClass::SelfPay}, {"SEIKATUHOGO_F", Assistance::BesideInsurance}}),
          "介護保険を選択"},
      {"a lost name", card({{"NAME", {}}}), "氏名が、入力されていません"},
      {"a new card without a home", newCard, "ふり仮名が"},

      {"running rentals", rentals([](auto &) {}), "stored"},
      {"99 days in a month", rentals([](auto &r) { r.days.set("NIXTUSUU", 99); }), "当月サービス日数に誤り"},
      {"an end before the start", rentalUntil(longAgo), "」　レンタル終了日が、レンタル開始日の前"},
      {"an end in two months", rentalUntil(later), "レンタル期間の間で"},
      {"an end on no day", rentalUntil({}), "レンタル期間の間で"},
      {"an end that nobody has confirmed", rental({{"RENTARU_SYURIXYOU_DAY", tomorrow}}), "終了確認を"},
      {"an end after which nobody fetches it",
          rental({{"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", Clock::today()}}), "引き上げ日が"},
      {"a start in two months", rental({{"RENTARU_KAISIDAY", later}}), "レンタル開始日が、違います"},
      {"none of it", rental({{"M_SURIXYOU", 0}}), "数量を入力"},
      {"a price with some digits too many", rental({{"M_TANKA", 100000000}}), "桁を確認"},
      {"half of some days", rental(chosen(Period::Half) + Parameters{{"HIWARI_F", Proration::ByDay}}),
          "日割区分を通常に"},
      {"away in two months", decision(Decision::Suspend, later), "休止日は、期間中"},
      {"back without having left", decision(Decision::Resume, Clock::today()), "休止日の後の日付"},
      {"a start in a month that is claimed", startOfLastMonth(longAgo), "前月以前は"},
      {"a rental for nothing", rental(chosen(Period::NoCharge)), "請求をなしにできる"},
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
      {"a rental of nothing", order(Business::Rental, rentalWriting, {}, {{"M_SURIXYOU", 0}}), "数量を"},
      {"a rental of a product that nobody chose",
          order(Business::Rental, rentalWriting, {}, {{"SYOHIN_CODE", {}}}), "商品をテーブルから"},
      {"a rental at a price that was never charged",
          order(Business::Rental, rentalWriting, {}, {{"M_TANKA", 100}}), "商品の請求額が"},
      {"a cost below nothing", order(Business::Rental, rentalWriting, {}, {{"M_GENKA", -1}}),
          "原価が、0円以下"},
      {"a demo", order(Business::Rental, demoWriting, {}), "stored"},
      {"a demo that ends before it comes", order(Business::Rental, demoWriting, {{"HIKIAGE_DAY", longAgo}}),
          "引上日が、配送日の前"},
      {"a demo that is fetched nowhere", order(Business::Rental, demoWriting, {}, {{"HIKI_ADRESS", {}}}),
          "引上先住所が"},
      {"a sale", order(Business::Sale, saleWriting, {}), "stored"},
      {"a sale above its limit", order(Business::Sale, saleWriting, {{"GM_SIKIXYU_GEND", 900000}}),
          "10万円以下"},
      {"a sale long ago", order(Business::Sale, saleWriting, {{"NOUHIN_DAY", longAgo}}), "5日前以前は"},
      {"a sale of less than nothing", order(Business::Sale, saleWriting, {}, {{"M_SURIXYOU", -1}}), "数量を"},
      {"a sale without a tax class", order(Business::Sale, saleWriting, {}, {{"ZEI_F", {}}}), "税区分を"},
      {"works", order(Business::Renovation, worksWriting, {}), "stored"},
      {"works that end before they begin",
          order(Business::Renovation, worksWriting, {{"KOUJI_DAY2", longAgo}}),
          "施工終了日が、施工開始日より前"},
      {"works of nothing", order(Business::Renovation, worksWriting, {}, {{"M_SURIXYOU", 0}}), "数量を"},
      {"works in no room", order(Business::Renovation, worksWriting, {}, {{"HEYA_NAME", {}}}), "部屋名が"},
  };
  for (const auto &c : cases) {
    const QString told = outcome(c.save);
    EXPECT_TRUE(told.contains(c.told)) << c.what << ": " << told.toStdString();
  }
}

// What belongs to one user is found by an index: after twenty years, a table that is read through takes
// seconds.
TEST(Saves, readNoTableThrough) {
  const QDate later = Clock::today().addDays(2);
  const Row trip = connection->row(R"(
      select first 1 Y.DEN_NO, Y.SUB_NO, M.HON_CODE from HAISOU_YOTEI Y join DEN_MIKANRYOU M on M.DEN_NO = Y.DEN_NO
      where Y.C_F = :DELIVERY and M.MITUMORI_F = :ORDERED)",
      {{"DELIVERY", Trip::Delivery}, {"ORDERED", Stage::Ordered}});
  const auto putOff = [&](Transaction &t) {
    const auto move = [&] { moveTrips(t, trip["DEN_NO"], {trip.integer("SUB_NO")}, later); };
    moveExchanges(t, {trip.integer("HON_CODE")}, move);
  };
  const std::pair<const char *, Save> saves[]{
      {"a card", card({{"ADDRESS", "さいたま市浦和区"}, {"SYAINCODE", 3}})},
      {"running rentals", rentalUntil(Clock::today())},
      {"a rental", order(Business::Rental, rentalWriting, {{"NOUHIN_DAY", later}})},
      {"a demo", order(Business::Rental, demoWriting, {{"NOUHIN_DAY", later}})},
      {"a sale", order(Business::Sale, saleWriting, {{"NOUHIN_DAY", later}})},
      {"a delivery that is put off", putOff},
  };
  for (const auto &[what, save] : saves) {
    const auto before = readInARow();
    EXPECT_EQ(outcome([&](Transaction &t) {
      save(t);
      t.commit();
    }),
        "stored")
        << what;
    const auto after = readInARow();
    for (const auto &[table, times] : after.asKeyValueRange())
      EXPECT_LE(times - before[table], 10) << what << " reads " << table.toStdString();
  }
}
