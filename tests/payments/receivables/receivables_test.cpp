// One user's balance through ledger, receivables, bill and overdue list; and what corrects it.
#include <QFile>

#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "app/settings.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/doors.h"
#include "payments/receivables/ledger.h"
#include "payments/receivables/owed.h"
#include "payments/receivables/write_off.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "tests/claims/firm.h"

namespace claimTests {
namespace {

QString lastBalances(LedgerOf of, QDate until = Clock::today()) {
  QString last;
  for (const Row &r : userLedger(A, of))
    if (r.day("FIRSTDAY") <= until)
      last = display(r["RIYOU_ZAN"]) + " " + display(r["KOKUHO_ZAN"]) + " " + display(r["ZAN"]);
  return last;
}

QString owedBy(const Rows &all, bool labelled = false) {
  QStringList lines;
  for (const Row &r : all)
    if (r.integer("HON_CODE") == A)
      lines << display(r["SEIKYU_ZAN"]) + (labelled ? " " + overdueLabel(r) : "");
  return lines.join(", ");
}

void opening(qint64 user, const QString &part, Yen amount, Transaction &t) {
  OpeningBalance b(user);
  b.set(part, amount);
  b.save(t);
}

// A alone, who came with 3,000 yen and rents for 10,000.
struct Receivables : Claim {
  qint64 account = 0;

  void SetUp() override {
    Claim::SetUp();
    for (auto *table : {"DEN_SUB", "DEN_MAIN", "\"CREJIT-MASTER\"", "SONKIN_MASTER", "URIKAKE_SYUSEI",
             "RIYOU_SEIKYU_TEISEI"})
      run(QString("delete from ") + table);
    run("update HON_MASTER set SAKUJIXYO_F = 1, NAME = '浅井 ハル', HOKENNO ="
        " (select min(HOKENNO) from HOKEN_T) where HON_CODE = 11");
    account = connection->integer("select min(CODE) from FURIKOMI_KINYU_T");
    dmdata.signIn("手塚 誠一", 1, {});
    rent(A, 1000, 10000);
    on(Clock::today(), [](Transaction &t) { opening(A, "RIYOU_ZAN", 3000, t); });
  }

  static void receive(Payments::Payment &p, QDate day, Yen amount) {
    Clock::set(day);
    p.put({{"NYUKIN_DAY2", day}, {"NYURIXYOKU_DAY", day}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", "青柳"},
        {"NYUKIN_SYAINCODE", 5}, {"SYUKIN_SYAIN", "青柳"}, {"SYUKIN_SYAIN_CODE", 5}});
  }
  static void buyByCard() {
    run("insert into DEN_MAIN (DEN_NO, HON_CODE, NAME, SNAME, KENMEI_F, KANRIXYOU_F, NYUKIN_F, GM_SEIKYUGAKU,"
        " SYUKIN_DAY) values (9, 11, '浅井 ハル', '浅井 ハル', 2, 2, 1, 22000, :TODAY)");
    run("insert into RENTARU_URIAGE (DEN_NO, HON_CODE, KENMEI_F, FIRSTDAY, M_SEIKYU)"
        " values (9, 11, 2, :TODAY, 22000)");
    Payments::Payment p;
    Payments::takeVoucher(p, Payments::unpaidVouchers()[0]);
    receive(p, Clock::today(), 22000);
    Payments::setSaleKind(p, 3);
    on(Clock::today(), [&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
  }
  void cardCompanyPays(QDate day) const {
    Payments::Payment p;
    Payments::takeReceivable(p, Payments::openReceivables()[0]);
    receive(p, day, 21340);
    p.put({{"M_SYUKINNEBIKI", 660}, {"NEBIKINAIYOU", "手数料"}});
    p.setAccount({account, "口座"});
    on(day, [&](Transaction &t) { Payments::bookSettlements(t, {p.row()}); });
  }
  static void close(Month m) {
    confirm(m);
    build(m);
  }
};

const QString balances =
    "select HON_CODE, ZEN_ZAN, URIAGE_GOUKEI, CRE_URIKAKE, NYUKIN_GOUKEI, ZAN, RIYOU_ZAN"
    " from URIKAKE_MASTER ";

QList<Step> applying(const QString &amount) {
  return {press("登録"), pickIn("提供年月", "2026"), key(Qt::Key_Tab), keys("5"), openPicker("氏名"),
      choose("浅井 ハル"), type("損金額", amount), type("損金理由", "端数"), press("閉じる")};
}

TEST_F(Receivables, everyScreenShowsOneBalance) {
  buyByCard();
  pay({2026, 5, 20}, A, 2000);
  close(may);
  EXPECT_EQ(lastBalances(LedgerOf::Everything), "24000 9000 33000");
  EXPECT_EQ(lastBalances(LedgerOf::Rentals), "2000 9000 11000");
  EXPECT_EQ(lastBalances(LedgerOf::Sales), "22000 0 22000");
  EXPECT_EQ(rows(balances + "order by 1"), "1 0 9000 0 0 9000 0\n11 3000 23000 22000 24000 24000 2000\n");
  EXPECT_EQ(rows(bills), "6 浅井 ハル 3000 1000 2000 2000\n");
  EXPECT_EQ(owedBy(overdueCollections(0), true), "2000 2ヶ月以上経過");
  EXPECT_EQ(owedBy(everythingUnpaid(june, 0)), "22000, 2000, 9000");

  dmdata.dmKIKAN_DAY1 = may.first();
  dmdata.dmKIKAN_DAY2 = may.last();
  for (int twice : {1, 2}) {
    operate(
        {reads("請求残額 33,000"), choose("浅井 ハル"), reads("33,000"), press("閉じる"), press("閉じる")});
    show<TURIKAKE_FRM>(nullptr);
    ASSERT_TRUE(allDone()) << twice;
  }
  EXPECT_EQ(rows("select HON_CODE, ZAN from URIKAKE_DATE order by 1"), "1 9000\n11 24000\n");

  cardCompanyPays({2026, 6, 15});
  run("update HON_MASTER set SAKUJIXYO_F = 2 where HON_CODE = 11");  // who has died is written off, too
  operate(applying("-500") + QList<Step>{reads("マイナス"), press("OK"), type("損金額", "1001"),
                                 press("閉じる"), reads("損金額が利用者請求額より大きくなっています"),
                                 press("OK"), type("損金額", "500"), press("閉じる"), press("閉じる"),
                                 reads("損金承認申請書"), closeWindow()});
  show<TSONKIN_TOUROKU_SINKI_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  operate({choose("端数"), press("閉じる"), reads("承認または、却下を選択してください"), press("OK"),
      press("承認"), press("閉じる"), press("閉じる")});
  show<TSONKIN_KENSAKU_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(lastBalances(LedgerOf::Sales), "0 0 0");
  EXPECT_EQ(lastBalances(LedgerOf::Everything), "1500 9000 10500");
  EXPECT_EQ(lastBalances(LedgerOf::Rentals), "1500 9000 10500");

  asTexts(may.first(), june.last());
  operate(
      {reads("クレ件 1"), reads("用件 0"), reads("合計件 1"), reads("合計入金額 21,340"), press("閉じる")});
  show<Tfurikomi_itifrm>(nullptr);
  ASSERT_TRUE(allDone());
  operate({reads("入金合計 24,000"), reads("クレジット売掛 22,000"), press("現金"),
      reads("現金入金は、ありません"), press("OK"), press("エクセル"), reads("出力完了"), press("OK"),
      press("閉じる")});
  show<TNYUKIN_ITI_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  QFile workbook(settings.excelFolder + "入金一覧.xlsx");
  ASSERT_TRUE(workbook.exists());

  close(june);
  EXPECT_EQ(lastBalances(LedgerOf::Everything), "2500 18000 20500");
  EXPECT_EQ(rows(balances + "where HON_CODE = 11 and FIRST_DAY = '2026-06-01'"),
      "11 24000 500 0 22000 2500 2500\n");
  EXPECT_EQ(owedBy(overdueCollections(0)), "2500");
}

TEST_F(Receivables, aWriteOffIsBookedOnceAndTakenBackOnce) {
  close(may);
  Record a("SONKIN_MASTER");
  a.start();
  for (const auto &[column, value] :
      Parameters{{"HON_CODE", A}, {"NEN", 2026}, {"TUKI", 4}, {"M_URIAGE", 1000}, {"RIYUU", "端数"}})
    a.set(column, value);
  EXPECT_TRUE(refusal(Clock::today(), [&](auto &) { checkApplication(a); }).contains("値引として入力"))
      << "he came with 3,000 yen";
  a.set("TUKI", 5);
  checkApplication(a);
  on(Clock::today(), [&](Transaction &t) { applyForWriteOffs(t, a); });
  handMonth(Month::current());
  operate(
      {choose("端数"), reads("1,000"), key(Qt::Key_Return), press("閉じる"), reads("登録者"), closeWindow()});
  show<TSONKIN_KENSAKU_FRM1>(nullptr);
  ASSERT_TRUE(allDone()) << "Enter only closes the view";
  a.set("SYOUNIN_F", Approval::Approved);
  const auto approve = [&](Transaction &t) { decideWriteOff(t, a.row()); };
  const auto cancel = [&](Transaction &t) { cancelWriteOff(t, a.integer("NO_ID")); };
  const auto withdraw = [&](Transaction &t) { withdrawWriteOff(t, a.integer("NO_ID")); };
  const QDate day(2026, 6, 15);
  EXPECT_NE(refusal(day, cancel), "");
  EXPECT_EQ(refusal(day, approve), "");
  EXPECT_NE(refusal(day, approve), "");
  EXPECT_NE(refusal(day, withdraw), "");
  on(day, [](Transaction &t) { t.run("update HON_MASTER set SYISETU_CODE = SYISETU_CODE + 1"); });
  EXPECT_EQ(refusal(day.addDays(1), cancel), "");
  EXPECT_NE(refusal(day.addDays(1), cancel), "");
  EXPECT_EQ(rows("select FIRSTDAY, M_URIAGE, SON_SEIKYU from RENTARU_URIAGE where KENMEI_F = 10 order by 1"),
      "06/15 -1000 -1000\n06/16 1000 1000\n");
  EXPECT_EQ(rows("select distinct SISETU_CODE from RENTARU_URIAGE where KENMEI_F = 10").count('\n'), 1)
      << "it is booked back to the office of its day";
  pay({2026, 6, 20}, A, connection->integer("select ZAN_GAKU from RIYOU_SEIKYUWORK where HON_CODE = 11"));
  close(june);
  a.set("M_URIAGE", 20000);
  EXPECT_FALSE(refusal(day, [&](auto &) { checkApplication(a); }).contains("初期残高")) << "it is paid";
}

TEST_F(Receivables, anOpeningAmountIsFixedOnceItsDebtorIsCarriedForward) {
  const auto entering = [](qint64 user, const char *part, Yen amount) {
    return refusal(Clock::today(), [=](Transaction &t) { opening(user, part, amount, t); });
  };
  EXPECT_EQ(entering(B, "RIYOU_ZAN", 0), "残額が入力されていません");
  EXPECT_EQ(entering(A, "KOKUHO_ZAN", -3000), "");
  EXPECT_EQ(lastBalances(LedgerOf::Rentals), "3000 -3000 0");
  close(may);
  EXPECT_TRUE(entering(A, "RIYOU_ZAN", 1).contains("繰り越され"));
  EXPECT_TRUE(entering(B, "KOUHI_ZAN", 1).contains("繰り越され"));
  EXPECT_EQ(entering(B, "RIYOU_ZAN", 700), "");
  close(june);
  EXPECT_EQ(rows(balances + "where HON_CODE = 12"), "12 700 0 0 0 700 700\n");
}

TEST_F(Receivables, aCorrectedBalanceSurvivesARebuildAndIsCarriedOn) {
  close(may);
  const QString numbers = rows("select NO_ID from URIKAKE_MASTER order by 1");
  const QList<Step> entry{press("新規登録"), press("①利用者検索"), press("利用者一覧"), choose("浅井 ハル"),
      type("レンタル利用者", "3500"), type("③修正理由", "繰越の誤り"), press("閉じる")};
  handMonth(may);
  operate(entry + entry + QList<Step>{reads(balanceCorrectedAlready), press("OK"), press("閉じる")});
  show<TZANSYUSEI_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  on(Clock::today(), [](Transaction &t) { storeReceivables(t, may); });
  EXPECT_EQ(rows("select NO_ID from URIKAKE_MASTER order by 1"), numbers);
  EXPECT_EQ(rows(balances + "where SYUSEI_F = 2"), "11 2500 1000 0 0 3500 3500\n");

  // A second look at a change that is not stored yet keeps it.
  operate({choose("浅井 ハル"), type("レンタル利用者", "3600"), press("閉じる"), choose("浅井 ハル"),
      press("閉じる"), press("閉じる")});
  handMonth(may);
  show<TZANSYUSEI_HENFRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(rows(balances + "where SYUSEI_F = 2"), "11 2600 1000 0 0 3600 3600\n");

  CarriedBalance again(A, may, 3600);
  again.set("SYUSEI_ZAN", 3400);
  on(Clock::today(), [&](Transaction &t) { again.save(t); });
  EXPECT_EQ(rows(balances + "where SYUSEI_F = 2"), "11 2400 1000 0 0 3400 3400\n");
  close(june);
  EXPECT_EQ(
      rows(balances + "where HON_CODE = 11 and FIRST_DAY = '2026-06-01'"), "11 3400 1000 0 0 4400 4400\n");
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 浅井 ハル 4000 1000 0 5000\n");
}

TEST_F(Receivables, aCorrectedBillChangesOnlyItsOwnMonthsSchedule) {
  close(may);
  const QString expected = "select NYUKIN_YOTEI_GAKU from KOKU_SYUKINYOTEI where KOKUHO_F = 2";
  run("update HON_MASTER set SAKUJIXYO_F = 2 where HON_CODE = 11");  // his family calls about the bill
  dmdata.dmTOUGETU_FIRSTDAY = may.first();
  operate({press("新規登録"), press("①利用者検索"), press("利用者一覧"), choose("浅井 ハル"),
      type("②請求額", "1500"), press("閉じる"), reads("修正理由を入力してください"), press("OK"),
      type("③訂正理由", "誤り"), type("②請求額", ""), key(Qt::Key_Delete), press("閉じる"),
      reads("請求額を入力してください"), press("OK"), type("②請求額", "1500"), press("閉じる"),
      press("閉じる")});
  show<TRIYOU_SEIKYU_TEISEI_SINKI_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(rows(bills), "6 浅井 ハル 500 1000 0 1500\n");
  EXPECT_EQ(rows(expected), "1500\n");
  EXPECT_THROW(billToCorrect(A, may), Refused);

  close(june);
  operate({choose("浅井 ハル"), type("②請求額", "1200"), press("閉じる"), choose("浅井 ハル"),
      press("閉じる"), type("コード", "12"), press("検索"), press("閉じる")});
  show<TRIYOU_SEIKYU_TEISEI_HENKOU_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(rows(bills + "where M_TUKI = 6"), "6 浅井 ハル 200 1000 0 1200\n");
  EXPECT_EQ(rows("select MOTO_ZAN_GAKU from RIYOU_SEIKYU_TEISEI"), "4000\n");
  EXPECT_EQ(rows(expected), "2500\n");
}

// June's bill has carried on what May's asked for. The correction would be lost.
TEST_F(Receivables, aBillIsNotCorrectedOnceTheNextOneIsBuilt) {
  close(may);
  dmdata.dmTOUGETU_FIRSTDAY = may.first();
  operate(
      {press("新規登録"), press("新規登録"), press("①利用者検索"), press("利用者一覧"), choose("浅井 ハル"),
          type("②請求額", "1500"), type("③訂正理由", "誤り"), press("閉じる"), check([] { close(june); }),
          press("閉じる"), reads("請求データが作成されたため"), press("OK"), closeWindow(), press("OK"),
          press("新規登録"), reads("請求データが作成されたため"), press("OK"), closeWindow()});
  show<TRIYOU_SEIKYU_ZANTEI_MENU>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(rows("select ZAN_GAKU from RIYOU_SEIKYU_TEISEI"), "");
}

TEST_F(Receivables, whatIsOverdueAndSinceWhen) {
  close(may);
  Clock::set({2026, 6, 15});
  const struct {
    Yen expected, monthly;
    const char *shown;
  } bills[] = {{30000, 10000, "30000 3ヶ月以上経過"}, {25000, 10000, "25000 2ヶ月以上経過"},
      {11000, 10000, "11000 "}, {10000, 10000, ""}, {5000, 0, "5000 終了・休止"}, {0, -500, ""}};
  for (const auto &b : bills) {
    run("update RIYOU_SEIKYUWORK set ZAN_GAKU = :DUE", {{"DUE", b.expected}});
    run("update SERVICE_TEIKYOU set RIYOUSA_SEIKYU = :NEW", {{"NEW", b.monthly}});
    EXPECT_EQ(owedBy(overdueCollections(0), true), b.shown);
  }
  for (const auto &[days, stage] : {std::pair(45, 12), {1, 12}, {0, 12}, {90, 5}})
    run("insert into DEN_MAIN (DEN_NO, HON_CODE, KENMEI_F, KANRIXYOU_F, NYUKIN_F, MITUMORI_F, GM_SEIKYUGAKU,"
        " SYUKIN_DAY, SYAINCODE) values (:N, 11, 2, 2, 1, :STAGE, :N, :DAY, 7)",
        {{"N", 100 + days}, {"STAGE", stage}, {"DAY", Clock::today().addDays(-days)}});
  run("update SEIKYU_DATA set KOKUKOUHI_ZAN = 800");
  const QString expected = "800 2026年5月提供分, 145 1ヶ月以上経過, 101 ";
  for (const int reviewedTwice : {1, 3}) {
    run("insert into SINSA_ZOUGEN_NAIYOU (HON_CODE, NEN, TUKI, HENREI_F, NYUKIN_F, H_F, KAKUNIN_F)"
        " values (11, 2026, 5, :KIND, 1, 1, 2)",
        {{"KIND", reviewedTwice}});
    EXPECT_EQ(owedBy(overdueCollections(0), true), expected);
  }
  run("update HON_MASTER set SYAINCODE = 3 where HON_CODE = 11");
  EXPECT_EQ(owedBy(overdueCollections(7)), "145, 101");
  run("update SYAIN set TAISYA_F = 2 where SYAINCODE = 3");
  EXPECT_EQ(owedBy(overdueCollections(7)), "800, 145, 101") << "whoever looked after a deleted user has left";
  run("update SYAIN set TAISYA_F = 1 where SYAINCODE = 3");
  run("update HON_MASTER set SYAINCODE = 7 where HON_CODE = 11");
  EXPECT_EQ(owedBy(overdueCollections(7)), "800, 145, 101") << "a returned claim goes with its user";
  run("update SINSA_ZOUGEN_NAIYOU set NYUKIN_F = 2");
  EXPECT_EQ(owedBy(overdueCollections(0)), "145, 101");

  run("update DEN_MAIN set SYUKIN_DAY2 = dateadd(40 day to SYUKIN_DAY), SYUKIN_DAY3 = :TODAY where DEN_NO = "
      "145");
  const struct {
    Yen billed, paid;
    const char *late, *expected;
  } instalments[] = {{145, 0, "48 1ヶ月以上経過, 48 , 101 ", "48, 48, 49"}, {145, 50, "46 , 101 ", "46, 49"},
      {145, 96, "101 ", "49"}, {145, 150, "-5 1ヶ月以上経過, 101 ", "-5"},
      {-145, 0, "-48 1ヶ月以上経過, -48 , 101 ", "-48, -48, -49"}};
  for (const auto &i : instalments) {
    run("update DEN_MAIN set GM_SEIKYUGAKU = :BILLED, NYUKIN_GOUKEI = :PAID where DEN_NO = 145",
        {{"BILLED", i.billed}, {"PAID", i.paid}});
    EXPECT_EQ(owedBy(overdueCollections(0), true), i.late);
    Rows of145 = expectedCollections(0);
    of145.removeIf([](const Row &r) { return r.integer("DEN_NO") != 145; });
    EXPECT_EQ(owedBy(of145), i.expected);
  }
}

TEST_F(Receivables, aCorrectedPaymentCountsOnceAndAReductionNever) {
  close(may);
  const struct {
    Yen amount;
    int kind, mark;
  } paid[] = {{9000, 1, 2}, {-9000, 2, 1}, {8000, 3, 1}, {500, 9, 1}};
  for (const auto &p : paid)
    pay({2026, 7, 27}, A, p.amount,
        "KENMEI_F, KOKUHO_F, M_NEN, M_TUKI, HOKENNO, KOKUHO_NYUKIN, AKAKURO_F, AKA_HENKOUZUMI_F",
        QString("1, 2, 2026, 6, (select min(HOKENNO) from HOKEN_T), :YEN, %1, %2").arg(p.kind).arg(p.mark));
  dmdata.dmM_NEN = 2026;
  dmdata.dmM_TUKI = 6;
  operate({reads("国入金件 1"), reads("国保入金額 8,000"), reads("合計請求残 1,000"), press("閉じる")});
  show<ThokenSYA_SEIKYU_NYUKINFRm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(lastBalances(LedgerOf::Everything, july.last()), "4000 1000 5000");
}

}  // namespace
}  // namespace claimTests
