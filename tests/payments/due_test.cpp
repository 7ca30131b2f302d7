// What is still due from a user for his rentals: whoever asks gets the same answer.
#include "activity/schedule.h"
#include "app/carried.h"
#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "customers/billing.h"
#include "customers/handover.h"
#include "payments/corrections/payment_correction.h"
#include "payments/doors.h"
#include "payments/invoices/debits.h"
#include "payments/invoices/invoice.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/doors.h"
#include "payments/receivables/ledger.h"
#include "payments/receivables/owed.h"
#include "payments/receivables/write_off.h"
#include "payments/users/user_payment.h"
#include "tests/claims/firm.h"

using namespace claimTests;
using namespace Payments;

namespace {
const QDate day(2026, 7, 15);

// A rents for 2,110 yen a month; May and June are billed and unpaid.
struct Due : Claim {
  void SetUp() override {
    start();
    goThrough(june);
    Clock::set(day);
  }
  static void goThrough(Month served) {
    confirm(served);
    build(served);
  }
  void start() {  // with May's bill
    Claim::SetUp();
    for (auto *table : {"DEN_SUB", "DEN_MAIN", "SONKIN_MASTER", "RIYOU_SEIKYU_TEISEI"})
      run(QString("delete from ") + table);
    dmdata.signIn("青柳 恵子", 5, {});
    run("update HON_MASTER set GENDO_TANI = 5000 where HON_CODE = 11");
    rent(A, 2110, 21100);
    goThrough(may);
    Clock::set({2026, 6, 15});
  }

  static Yen owedBy(const Rows &all) {
    for (const Row &r : all)
      if (r.integer("HON_CODE") == A && !r.has("DEN_NO")) return r.integer("SEIKYU_ZAN");
    return 0;
  }
  // The payment screen, the ledger, the collection list, what is unpaid, and the bill itself
  static QList<Yen> answers() {
    return {debtor(A).integer("OWED"), userLedger(A, LedgerOf::Rentals).last().integer("RIYOU_ZAN"),
        owedBy(expectedCollections(0)), owedBy(everythingUnpaid(july, 0)),
        connection->integer("select M_SEIKYUZAN from RIYOU_SEIKYUWORK where M_TUKI = 7")};
  }
  static QList<Yen> all(Yen due) { return {due, due, qMax(due, Yen(0)), qMax(due, Yen(0)), due}; }

  static Row payment(Yen amount, Yen discount = 0) {
    Payment p;
    takeUser(p, debtor(A));
    setKind(p, PaidBy::Otherwise);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", amount},
        {"M_SYUKINNEBIKI", discount}, {"NEBIKINAIYOU", "その他"}});
    finishUserPayment(p);
    return p.row();
  }
  static void pays(Yen amount, Yen discount = 0) {
    committed([&](Transaction &t) { bookUserPayments(t, {payment(amount, discount)}); });
  }
  static qint64 lastPayment() { return connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER")"); }
  struct Application : Record {
    Application(Month served, Yen amount) : Record("SONKIN_MASTER") {
      start();
      for (const auto &[column, value] : Parameters{{"HON_CODE", A}, {"NAME", "A"}, {"NEN", served.year},
               {"TUKI", served.month}, {"M_URIAGE", amount}, {"RIYUU", "端数"}})
        set(column, value);
      checkApplication(*this);
    }
  };
  static void writeOff(Month served, Yen amount) {
    Application a(served, amount);
    committed([&](Transaction &t) { applyForWriteOffs(t, a); });
    a.set("SYOUNIN_F", Approval::Approved);
    committed([&](Transaction &t) { decideWriteOff(t, a.row()); });
  }
  static void correctBill(Month served, Yen due) {
    Record bill("RIYOU_SEIKYU_TEISEI");
    bill.start();
    addBillRules(bill);
    takeBill(bill, 0, billToCorrect(A, served));
    bill.set("ZAN_GAKU", due);
    on(Clock::today(), [&](Transaction &t) { storeBillCorrections(t, bill, served); });
  }
  static void halve(Month served) { reclaim(Clock::today(), A, served, Period::Half); }
  static Yen asked(Month claimed) {
    Yen sum = 0;
    for (const Row &r : debits(claimed)) sum += r.integer("HIKIOTOSI");
    return sum;
  }
  // What the bank is asked for if he is debited; 0 leaves him out.
  static void draws(const QString &total) {
    run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
    focusMonth(july);
    operate({reads("金額合計 " + total), press("閉じる")});
    show<Tyubinitifrm>(nullptr);
    EXPECT_TRUE(allDone()) << total.toStdString();
    run("update RIYOU_SEIKYUWORK set SIHARAI_F = 1");
  }
  static qint64 visits() {
    on(day, [](Transaction &t) { completeInvoices(t, july, Visits::Planned); });
    return connection->integer("select count(*) from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8");
  }
};
}  // namespace

TEST_F(Due, everybodyWhoAsksGetsTheSameAnswer) {
  const struct {
    const char *what;
    std::function<void()> happens;
    Yen due;
    const char *drawn;
  } cases[]{
      {"two months are billed", [] {}, 4220, "2,110"},
      {"a part of May is written off", [] { writeOff(may, 300); }, 3920, "2,110"},
      {"he pays, and gets a discount", [] { pays(400, 100); }, 3420, "2,110"},
      {"the rest of May is written off", [] { writeOff(may, 1810); }, 1610, "1,610"},
      {"he pays in advance", [] { pays(2000); }, -390, "0"},
      {"that payment is corrected",
          [] {
            PaymentCorrection c(lastPayment());
            c.edited.set("M_NYUKINGAKU", 1000);
            on(day, [&](Transaction &t) { c.write(t); });
          },
          610, "610"},
      {"the bill is corrected by hand", [] { correctBill(june, 4120); }, 510, "510"},
  };
  for (const auto &c : cases) {
    c.happens();
    QList<Yen> expected = all(c.due);
    if (QString(c.what).contains("by hand")) expected[1] += 100;  // no ledger shows it
    EXPECT_EQ(answers(), expected) << c.what;
    EXPECT_EQ(rows("select count(*) from RENTARU_SEIKYU where GM_SEIKXYUZAN <>"
                   " RIYOUSYA_ZENZANGAKU + GOUKEI_TYOUSEI + RIYOUSA_SEIKYU - M_NYUKINGOUKEI"),
        "0\n")
        << c.what;
    draws(c.drawn);
  }
  EXPECT_EQ(visits(), 1);
  pays(510);
  run("delete from NIXTUPOU_YOTEI");
  EXPECT_EQ(visits(), 0) << "he owes nothing";

  const Pages corrected = reissuedInvoice(july, A);
  for (auto *said : {"2,110 円", "調整額", "-100 円", "4,120 円"}) EXPECT_TRUE(corrected.says(said)) << said;
  confirm(july);
  build(july);
  EXPECT_EQ(rows(bills + "where M_TUKI = 8"), "8 A 4120 0 2010 2110\n") << "two write-offs and a month";
  const Pages invoice = reissuedInvoice(Month(2026, 8), A);
  for (auto *said : {"1,910 円", "値引・相殺額", "100 円"}) EXPECT_TRUE(invoice.says(said)) << said;
}

// What is noted of May between its build and June's. He is debited on the 20th.
TEST_F(Due, aBillTellsNewChargesFromWhatItTakesBack) {
  const struct {
    const char *what;
    std::function<void()> happens;
    const char *bill;  // charged anew, taken back, due
    Yen asked;
  } cases[]{
      {"nothing", [] {}, "2110 0 4220", 2110},
      {"a part is written off", [] { writeOff(may, 300); }, "2110 -300 3920", 2110},
      {"all is written off", [] { writeOff(may, 2110); }, "2110 -2110 2110", 2110},
      {"it is halved", [] { halve(may); }, "2110 -1055 3165", 2110},
      {"it is halved after 10 yen were written off",
          [] {
            writeOff(may, 10);
            halve(may);
          },
          "2110 -1065 3155", 2110},
      {"it is paid, then halved",
          [] {
            pays(2110);
            halve(may);
          },
          "2110 -1055 1055", 1055},
  };
  for (const auto &c : cases) {
    start();
    run("update HON_MASTER set SIHARA_F = 2");
    c.happens();
    goThrough(june);
    EXPECT_EQ(rows("select TOU_SEIKYU, GOUKEI_TIXYOUSEI, ZAN_GAKU from RIYOU_SEIKYUWORK where M_TUKI = 7"),
        QString(c.bill) + '\n')
        << c.what;
    EXPECT_EQ(asked(july), c.asked) << c.what;
    EXPECT_EQ(owedBy(overdueCollections(0)) > 0, owedBy(expectedCollections(0)) > 2110) << c.what;
  }
  Clock::set(day);
  reclaim(day, A, may, Period::Full);
  EXPECT_EQ(owedBy(overdueCollections(0)), 0) << "what is charged anew is not late";
  goThrough(july);
  EXPECT_EQ(asked(Month(2026, 8)), 3165) << "the other half is charged after all";
}

// 500 yen for damage
TEST_F(Due, whatAPersonAddsToABillIsDrawnWithIt) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  pays(2110);
  correctBill(june, 4720);
  EXPECT_EQ(asked(july), 2610);
  EXPECT_EQ(owedBy(overdueCollections(0)), 0) << "he is not late with it";
}

TEST_F(Due, theRequestSaysForGoodWhatTheBankWasAskedFor) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  Clock::set({2026, 7, 9});
  pays(3110);
  const auto remember = [](Asking asking = Asking::Once) {
    committed([=](Transaction &t) { noteRequest(t, july, debits(july, asking)); });
  };
  const auto print = [](const QList<Step> &answers, const QString &asked) {
    focusMonth(july);
    operate(QList{press("印刷")} + answers + QList{reads("金額合計 " + asked), press("閉じる")});
    show<Tyubinitifrm>(nullptr);
    EXPECT_TRUE(allDone()) << asked.toStdString();
    return connection->integer("select count(HIKIOTOSI_GAKU) from RIYOU_SEIKYUWORK");
  };
  const auto unprinted = [](const QString &then) {
    return QList{closeWindow(), reads("印刷も保存も、されていません"), press(then)};
  };
  EXPECT_EQ(asked(july), 1110);
  Clock::set({2026, 7, 10});
  EXPECT_EQ(print(unprinted("キャンセル"), "1,110"), 0) << "the bank knows of nothing";
  EXPECT_GT(print(unprinted("発行済みにする"), "1,110"), 0);
  pays(100);
  const QString changed = "引落額が変わっています";
  print({reads(changed), press("前回の依頼のまま印刷"), closeWindow()}, "1,110");
  print(QList{reads(changed), press("新しい引落額で依頼")} + unprinted("キャンセル"), "1,110");
  remember(Asking::Anew);
  for (const QDate later : {QDate(2026, 7, 30), QDate(2026, 8, 15)}) {
    Clock::set(later);
    pays(100);
    writeOff(june, 10);
    remember(Asking::Anew);
    EXPECT_FALSE(haveDebitsChanged(july));
    EXPECT_EQ(asked(july), 1010);
  }
  dmdata.dmHON_CODE = A;
  operate({closeWindow()});
  show<TFURIKAEDAYHEN_FRM>(nullptr);
  EXPECT_TRUE(allDone()) << "what the bank could not draw is asked for again on another day";
  pays(debtor(A).integer("OWED"));
  EXPECT_THROW(show<TFURIKAEDAYHEN_FRM>(nullptr), Refused);
}

// Who builds July's bills before the bank's money is entered has it on them once more.
TEST_F(Due, theBuildTellsOfDebitsThatAreNotEnteredYet) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27'");
  committed([](Transaction &t) { noteRequest(t, july, debits(july)); });
  Clock::set({2026, 8, 3});
  confirm(july);
  const auto asks = [](const QString &said) {
    operate({press("請求データ作成"), reads(said), press("キャンセル"), press("閉じる")});
    show<Tkokuhofrm>(nullptr);
    EXPECT_TRUE(allDone()) << said.toStdString();
  };
  asks("入金が、1件入力されていません");
  Clock::set({2026, 7, 27});
  pays(2110);
  pays(-2110);  // the same day, what had come in before
  EXPECT_EQ(rows("select M_TUKI from RIYOU_SEIKYUWORK B where M_TUKI = 7 and " + debitUnentered), "");
  Clock::set({2026, 8, 3});
  operate({press("閉じる")});
  EXPECT_FALSE(show<Tkokuhofrm>(nullptr));
  build(july);
  operate({press("入金処理"), type("入金日", "20260727"), press("終了"), reads("2026/08/01の日付で"),
      press("OK"), closeWindow(), press("OK"), closeWindow()});
  show<TRENTARU_RIYOU_NYUKIN_FRM>(nullptr);
  EXPECT_TRUE(allDone());
}

// The request went out with the invoices. Whoever calls then is drawn too much, unless the bank is told.
TEST_F(Due, whoeverChangesWhatTheBankWasAskedForIsTold) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  const auto through = [](bool (*screen)(QWidget *), const QList<Step> &steps) {
    operate(steps);
    screen(nullptr);
    EXPECT_TRUE(allDone());
  };
  const auto pay = [&](const QString &amount, const QList<Step> &told) {
    through(show<TRENTARU_RIYOU_NYUKIN_FRM>,
        QList{press("入金処理"), type("コード", "11"), key(Qt::Key_Return), type("入金日", "20260715"),
            pickIn("入金種類", "その他"), type("入金額", amount), press("終了"), press("印刷・終了")} +
            told + QList{closeWindow()});
  };
  const auto ask = [](Asking asking) {
    committed([=](Transaction &t) { noteRequest(t, july, debits(july, asking)); });
  };
  const auto told = [](const QString &change) { return QList{reads(change), press("OK")}; };
  pay("2110", {});
  ask(Asking::Once);
  pay("1000", told("A　2,110 円\u00A0→\u00A01,110 円"));
  dmdata.dmNYUDEN_NO = lastPayment();
  through(show<TRENNYUFRMH>, {press("入金取消"), press("閉じる")});  // as it was asked for

  Application a(june, 110);
  committed([&](Transaction &t) { applyForWriteOffs(t, a); });
  through(show<TSONKIN_KENSAKU_FRM>,
      QList{choose("端数"), press("承認"), press("閉じる"), press("閉じる")} + told("→\u00A02,000 円"));
  ask(Asking::Anew);
  dmdata.dmMNO_ID = a.integer("NO_ID");
  through(show<TSONKIN_SYOUNIN_DEL_FRM>,
      QList{press("損金取消"), press("閉じる")} + told("2,000 円\u00A0→\u00A02,110 円"));

  Screen s(nullptr, "入金");
  operate(told("2,000 円\u00A0→\u00A02,010 円"));  // once, for all that one save has changed
  EXPECT_TRUE(s.write([](Transaction &t) {
    for (const Yen amount : {60, 40}) bookUserPayments(t, {payment(amount)});
    Row other = debtor(A);
    for (qint64 user = 1001; user <= 3000; ++user) {
      other.set("HON_CODE", user);
      tellOfDebits(t, {other});
    }
  }));
  EXPECT_TRUE(allDone());

  start();  // May's debit came back, and is asked for again with June's
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27', HIKIOTOSI_GAKU = 2110");
  goThrough(june);
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27', HIKIOTOSI_GAKU = 2110");
  Clock::set(day);
  pay("2110", told("6月請求分（過去引落依頼検索）　2,110 円\u00A0→\u00A00 円"));
}

// Both had the request on the screen. One of them sends it.
TEST_F(Due, aRequestThatAColleagueHasSentStands) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  focusMonth(july);
  operate(
      {press("印刷"), check([] { committed([](Transaction &t) { noteRequest(t, july, debits(july)); }); }),
          closeWindow(), reads("印刷も保存も、されていません"), press("キャンセル"), press("閉じる")});
  show<Tyubinitifrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(rows("select HIKIOTOSI_GAKU from RIYOU_SEIKYUWORK where M_TUKI = 7"), "2110\n");
}

TEST_F(Due, whoWillPayInCashSinceTheRequestWasReadIsNamed) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  const Rows request = debits(july);
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 1");
  QString told;
  Transaction t;
  t.tell = [&](const QString &what) { told += what; };
  noteRequest(t, july, request);
  t.commit();
  EXPECT_TRUE(told.contains("支払方法が集金に変わった方がいます")) << told.toStdString();
}

TEST_F(Due, whoTypesAnotherAccountOrDayIsToldWhatTheBankHas) {
  const auto told = [](const Parameters &changes) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 11");
    put(card, 0, changes);
    QString all;
    Transaction t;
    t.tell = [&](const QString &what) { all += what; };
    saveCard(t, card);
    t.commit();
    return all;
  };
  EXPECT_EQ(told({{"SIHARA_F", PaymentWay::Debit}, {"SYUKIN", "27"}, {"GINKOU_MEI", "八十二銀行"},
                {"GINKOU_YOKINSYURUI", "普通"}, {"GINKOU_KOUZANO", "1234567"}}),
      "");
  EXPECT_EQ(told({{"GINKOU_KOUZANO", "1234568"}}), "") << "nobody has asked the bank yet";
  committed([](Transaction &t) { noteRequest(t, july, debits(july)); });
  const QString asked = "2026/07/27　八十二銀行　普通　1234568";
  for (const Parameters &changes : {Parameters{{"GINKOU_KOUZANO", "7654321"}}, {{"SYUKIN", "20"}}}) {
    const QString all = told(changes);
    EXPECT_TRUE(all.contains("引落額 2,110円") && all.contains(asked)) << all.toStdString();
  }
  dmdata.dmHON_CODE = A;
  focusMonth(july);
  operate({type("引落日", "20260805"), press("閉じる"), reads(asked + "　2,110 円"), press("OK")});
  show<TFURIKAEDAYHEN_FRM>(nullptr);
  EXPECT_TRUE(allDone());
}

// Half of May was taken back before the bank was asked, and is charged after all.
TEST_F(Due, whatTheBankWasNotAskedForIsCollected) {
  for (const auto &[today, said] :
      {std::pair(22, "銀行への依頼より1,055円増えます"), {29, "1,055円は、このままでは引き落とされません"}}) {
    start();
    run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-06-27'");
    halve(may);
    committed([](Transaction &t) { noteRequest(t, june, debits(june)); });
    Clock::set({2026, 6, today});
    if (today > 27) pays(1055);
    RecordCorrection whole(Correcting::Returned, recordOf(A, may));
    whole.setPeriod(0, Period::Full);
    answer(whole);
    QString told;
    Transaction t;
    t.tell = [&](const QString &what) { told += what; };
    whole.write(t);
    t.commit();
    EXPECT_TRUE(told.contains(said)) << told.toStdString();
  }
}

// The bank was asked for nothing, as somebody else's money stood on his account.
TEST_F(Due, whatOnlySeemedToBePaidIsDrawnOnAnotherDay) {
  for (const auto &[today, request] :
      {std::pair{QDate(2026, 7, 29), "「当月引落依頼作成」"}, {QDate(2026, 8, 12), "「過去引落依頼検索」"}}) {
    SetUp();
    run("update HON_MASTER set SIHARA_F = 2, SYUKIN = '27' where HON_CODE = 11");
    run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27' where M_TUKI = 7");
    pays(2110);
    pays(2110);
    committed([](Transaction &t) { noteRequest(t, july, debits(july)); });
    if (today > july.last()) goThrough(july);
    Clock::set(today);
    QString told;
    Transaction t;
    t.tell = [&](const QString &what) { told += what; };
    PaymentCorrection wrong(lastPayment());
    wrong.cancel();
    wrong.write(t);
    t.commit();
    EXPECT_TRUE(told.contains("2,110円は、このままでは引き落とされません") &&
                told.contains(request + QString("で2026年7月請求分の引落日を変えて")))
        << told.toStdString();
    focusMonth(july);
    operate({mark("11"), press("閉じる")});
    show<Tyubinitifrm>(nullptr);
    EXPECT_TRUE(allDone()) << "he is on its list";
    dmdata.dmHON_CODE = A;
    focusMonth(july);
    operate({type("引落日", "20260728"), press("閉じる"), reads("過ぎた日には、引き落とされません"),
        press("OK"), type("引落日", "20260827"), press("閉じる")});
    show<TFURIKAEDAYHEN_FRM>(nullptr);
    EXPECT_TRUE(allDone());
    committed([](Transaction &t) { noteRequest(t, july, debits(july, Asking::Anew)); });
    EXPECT_EQ(asked(july), 2110);
  }
}

TEST_F(Due, anInvoiceTellsWhatHasComeInOrWasWrittenOffSinceItsMonthEnded) {
  const auto say = [](const QString &since) {
    for (const Pages &all : {invoices(july), reissuedInvoice(july, A)})
      for (const QString &said : QStringList{"4,220 円", "2026/07/01以降の" + since})
        EXPECT_TRUE(all.says(said)) << said.toStdString();
  };
  pays(-100);
  say("ご返金 100 円 を加えた本日のご請求残高は、4,320 円");
  run(R"(update "NYUKIN-MASTER" set AKAKURO_F = 2 where NYUDEN_NO = :NO)", {{"NO", lastPayment()}});
  say("ご入金の訂正 100 円 を加えた本日のご請求残高は、4,320 円");
  pays(100);
  writeOff(june, 10);
  say("減額 10 円 を差し引いた本日のご請求残高は、4,210 円");
  pays(2110);
  say("ご入金・減額 2,120 円");
  pays(2500);  // once more
  say("ご入金・減額 4,620 円 を差し引いた結果、400 円 は、次回のご請求から差し引くか");
  EXPECT_FALSE(reissuedInvoice(june, A).says("以降のご入金"));
}

// Each month the payment of the one before is corrected, and he pays anew.
TEST_F(Due, aReceiptIsForWhatHePaidWhateverIsTakenBackBesides) {
  pays(2110);
  goThrough(july);
  const struct {
    Yen corrected, paid;
    const char *receipt;
  } cases[]{{0, 2110, "2,110 円"}, {2000, 500, "500 円"}, {700, 500, "700 円"}};
  Month month = july;
  for (const auto &c : cases) {
    PaymentCorrection correction(lastPayment());
    if (c.corrected)
      correction.edited.set("M_NYUKINGAKU", c.corrected);
    else
      correction.cancel();
    committed([&](Transaction &t) { correction.write(t); });
    pays(c.paid);
    month = month + 1;
    goThrough(month);
    EXPECT_TRUE(reissuedInvoice(month + 1, A).says(QString("A　様\n") + c.receipt)) << c.receipt;
  }
}

// The son has paid May, and his sister pays from June on.
TEST_F(Due, aReceiptNamesWhoeverHasPaid) {
  start();
  for (const QString table : {"HON_MASTER", "RIYOU_SEIKYUWORK"})
    run("update " + table + " set SNAME = '長男' where HON_CODE = 11");
  pays(1000);
  run("update HON_MASTER set SNAME = '長女' where HON_CODE = 11");
  goThrough(june);
  EXPECT_TRUE(reissuedInvoice(july, A).says("長男　様\n1,000 円"));
  EXPECT_TRUE(reissuedInvoice(july, A).says("長女　様\nご利用者"));
}

TEST_F(Due, anInvoiceHasItsReceiptOnTheFirstPage) {
  start();
  pays(2110);
  goThrough(june);
  run("insert into SERVICE_TEIKYOU (HON_CODE, HINMEI, NEN, TUKI, M_SURIXYOU, RIYOUSA_SEIKYU, "
      "RIYOU_SEIKYU_DAY)"
      " select first 60 11, SYOHIN, 2026, 6, 1, 10, date '2026-06-30' from SYOHIN_T");
  const Pages invoice = reissuedInvoice(july, A);
  ASSERT_GT(invoice.size(), 1);
  EXPECT_TRUE(invoice[0].words().contains("領収いたしました"));
  EXPECT_FALSE(invoice[1].words().contains("領収いたしました"));
}

// Half of June was billed. The other half is charged on 12 July.
TEST_F(Due, whatIsRaisedAfterItsBillIsDueWithTheNext) {
  start();
  pays(2110);
  confirm(june);
  run("update HON_MASTER set SNAME = 'A', SYUBIN = '1', SADDRESS = '町' where HON_CODE = 11");
  RecordCorrection half(Correcting::LastMonth, recordOf(A, june));
  half.setPeriod(0, Period::Half);
  store(half);
  build(june);
  reclaim({2026, 7, 12}, A, june, Period::Full);
  const auto due = [] {
    return QList<Yen>{owedBy(expectedCollections(0)), owedBy(overdueCollections(0)),
        owedBy(everythingUnpaid(july, 0)),
        qint64(connection->rows(neededItems("YOTEI_COUDOU_CODE = 8"), neededCodes).size())};
  };
  EXPECT_EQ(visits(), 1);
  EXPECT_EQ(due(), QList<Yen>({1055, 0, 1055, 1}));
  pays(1055);
  EXPECT_EQ(due(), QList<Yen>({0, 0, 0, 0}));
  EXPECT_EQ(debtor(A).integer("OWED"), 1055) << "he may pay it early";
  goThrough(july);
  EXPECT_EQ(rows(bills + "where M_TUKI = 8"), "8 A 1055 3165 1055 3165\n");
}

TEST_F(Due, aRequestThatIsPrintedAgainLeavesOutWhoWasDrawn) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27', HIKIOTOSI_GAKU = 2110");
  run("insert into RIYOU_SEIKYUWORK (HON_CODE, FIRST_DAY, M_NEN, M_TUKI, SIHARAI_F, SYUKIN_DAY1, "
      "HIKIOTOSI_GAKU)"
      " values (12, '2026-06-01', 2026, 7, 2, '2026-07-10', 500)");
  focusMonth(july);
  for (const auto &[printed, asked] : {std::pair(day, "合計1件"), {QDate(2026, 8, 1), "合計2件"}}) {
    Clock::set(printed);
    operate({press("印刷"), reads(asked), closeWindow(), press("閉じる")});
    show<Tyubinitifrm>(nullptr);
    EXPECT_TRUE(allDone()) << asked;
  }
}

TEST_F(Due, anInvoiceOfWhatHeGetsBackAsksForNothing) {
  EXPECT_TRUE(reissuedInvoice(july, A).says("ご請求させて"));
  run("update RIYOU_SEIKYUWORK set ZAN_GAKU = -140 where M_TUKI = 7");
  EXPECT_TRUE(reissuedInvoice(july, A).says("140 円 は、次回のご請求から差し引く"));
  run("update RIYOU_SEIKYUWORK set ZAN_GAKU = 0 where M_TUKI = 7");  // written off, or paid back
  EXPECT_TRUE(reissuedInvoice(july, A).says("今回のご請求はありません"));
  start();
  pays(4400);
  goThrough(june);
  EXPECT_TRUE(reissuedInvoice(july, A).says("180 円 は、次回のご請求から差し引く")) << "with a receipt, too";
}

TEST_F(Due, nobodyIsSentToCollectOnADayThatIsOver) {
  run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = date '2026-07-05' where M_TUKI = 7");
  EXPECT_EQ(visits(), 1);
  EXPECT_EQ(rows("select YOTEI_DAY from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8"), "07/15\n");
}

// June's bill was built on his day in July, and so is July's in August.
TEST_F(Due, newInvoicesLeaveTodaysVisitsAlone) {
  run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = date '2026-08-08' where M_TUKI = 7");
  EXPECT_EQ(visits(), 1);
  goThrough(july);
  const auto issuedWith = [](const QString &dayOfNewBill) {
    run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = '" + dayOfNewBill + "' where M_TUKI = 8");
    Clock::set({2026, 8, 8});
    committed([](Transaction &t) { completeInvoices(t, july + 1, Visits::Planned); });
    return rows("select YOTEI_DAY, M_TUKI from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8 order by 1");
  };
  EXPECT_EQ(issuedWith("2026-09-08"), "08/08 7\n09/08 8\n");
  run("delete from NIXTUPOU_YOTEI where M_TUKI = 8");
  EXPECT_EQ(issuedWith("2026-08-08"), "08/08 8\n") << "one visit is for both";
}

TEST_F(Due, whoIsOnHisWayIsNotSentTwice) {
  run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = date '2026-07-15' where M_TUKI = 7");
  const auto planned = [] {
    return rows("select YOTEI_DAY from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8 order by 1");
  };
  const auto needed = [] {
    QString days;
    for (const Row &visit :
        connection->rows(neededItems("YOTEI_COUDOU_CODE = 8") + " order by YOTEI_DAY", neededCodes))
      days += display(visit["YOTEI_DAY"]) + ' ';
    return days;
  };
  EXPECT_EQ(visits(), 1);
  run("update RIYOU_SEIKYUWORK set SYUKIN_DAY1 = date '2026-07-25' where M_TUKI = 7");  // he goes ahead of it
  pays(4220);
  EXPECT_EQ(needed(), "");
  PaymentCorrection wrong(lastPayment());
  wrong.cancel();
  on(day, [&](Transaction &t) { wrong.write(t); });
  EXPECT_EQ(planned(), "07/15\n07/16\n");
  EXPECT_EQ(needed(), "2026/07/15 ") << "tomorrow's is shown from tomorrow on";
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-20' where YOTEI_DAY = '2026-07-15'");
  for (const auto &[today, days] :
      {std::pair(15, "2026/07/20 "), {16, "2026/07/20 "}, {21, "2026/07/16 2026/07/20 "}}) {
    Clock::set({2026, 7, today});
    EXPECT_EQ(needed(), days) << "put off, on the " << today;
  }
  Clock::set(day);
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-15' where YOTEI_DAY = '2026-07-20'");
  pays(4220);
  EXPECT_EQ(needed(), "");
  EXPECT_EQ(planned(), "07/15\n07/16\n");
}

TEST_F(Due, theLatestBillFollowsTheCard) {
  committed([](Transaction &t) { completeInvoices(t, july, Visits::Planned); });
  const auto agreed = [](const Parameters &changes) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 11");
    put(card, 0, changes);
    committed([&](Transaction &t) { saveCard(t, card); });
    return QString("%1 ").arg(asked(july)) +
           rows("select max(YOTEI_DAY) from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8");
  };
  const Parameters cash{{"SIHARA_F", PaymentWay::Collection}}, debit{{"SIHARA_F", PaymentWay::Debit}};
  EXPECT_EQ(agreed({{"SYUKIN", "25"}}), "0 07/25\n");
  run("insert into RIYOU_SEIKYUWORK (HON_CODE, FIRST_DAY, M_NEN, M_TUKI, SIHARAI_F, HIKIOTOSI_GAKU)"
      " values (12, '2026-06-01', 2026, 7, 2, 0)");
  EXPECT_EQ(agreed({{"SYUKIN", "20"}}), "0 07/20\n") << "the bank was asked for others";
  EXPECT_EQ(agreed(debit), "0 07/20\n") << "too late for the request";
  run("delete from RIYOU_SEIKYUWORK where HON_CODE = 12");
  agreed(cash);
  EXPECT_EQ(agreed(debit), "2110 -\n");
  EXPECT_EQ(agreed(cash + Parameters{{"SYUKIN", "10"}}), "0 08/10\n") << "July's is over";
  agreed(debit);
  committed([](Transaction &t) { noteRequest(t, july, debits(july)); });
  EXPECT_EQ(agreed(cash + Parameters{{"SADDRESS", "新町 1"}}), "2110 -\n") << "the bank was asked";
  EXPECT_TRUE(reissuedInvoice(july, A).says("新町 1"));
}

// Both have the card open: one types his new name, the other his new address.
TEST_F(Due, aBillFollowsWhatTwoPeopleChangeOnOneCard) {
  run("update HON_MASTER set SNAME = 'A', SADDRESS = ADDRESS where HON_CODE = 11");
  run("update RIYOU_SEIKYUWORK set SNAME = 'A', SADRESS = '町'");
  Record name("HON_MASTER"), address("HON_MASTER");
  for (Record *card : {&name, &address}) card->load("select * from HON_MASTER where HON_CODE = 11");
  put(name, 0, {{"NAME", "AA"}, {"SNAME", "AA"}});
  put(address, 0, {{"ADDRESS", "新町"}, {"SADDRESS", "新町"}});
  for (Record *card : {&name, &address}) committed([=](Transaction &t) { saveCard(t, *card); });
  EXPECT_EQ(rows("select SNAME, SADRESS from RIYOU_SEIKYUWORK where M_TUKI = 7"), "AA 新町\n");
}

// The son pays, then his sister, and the grandson.
TEST_F(Due, anOpenBillGoesToTheNextPayerIfAPersonSaysSo) {
  QString told;
  const auto payer = [&](const QString &name, const QString &pressed = {}, const Parameters &terms = {}) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 11");
    put(card, 0, terms + Parameters{{"SNAME", name}});
    Transaction t;
    t.tell = [&](const QString &what) { told = what; };
    t.answer = [&](const Question &q) {
      return q.answers.contains(pressed) ? QList{int(q.answers.indexOf(pressed))} : q.unasked;
    };
    saveCard(t, card);
    t.commit();
    Payment p;
    takeUser(p, debtor(A));
    return p.text("SNAME") + " " + rows("select SNAME from RIYOU_SEIKYUWORK where M_TUKI = 7").trimmed();
  };
  EXPECT_EQ(payer("長男"), "長男 長男");
  EXPECT_EQ(payer("長女", "「長女」に請求"), "長女 長女");
  EXPECT_EQ(payer("孫", "「長女」のまま"), "長女 長女");
  EXPECT_EQ(payer("孫", {}, {{"TEL", "0263-1"}}), "長女 長女") << "whatever else changes on the card";
  payer("長女", {}, {{"SIHARA_F", PaymentWay::Debit}});
  committed([](Transaction &t) { noteRequest(t, july, debits(july)); });
  EXPECT_EQ(payer("孫"), "長女 長女");
  EXPECT_TRUE(told.contains("「長女」の分として、銀行に引落を依頼済みです"));
  run("update RIYOU_SEIKYUWORK set HIKIOTOSI_GAKU = 700 where M_TUKI = 7");  // and June's rest apart
  payer("孫", {}, {{"SIHARA_F", PaymentWay::Collection}});
  EXPECT_TRUE(told.contains("（引落額 700円）は、銀行への依頼が済んでいるため"));
  run("update RIYOU_SEIKYUWORK set HIKIOTOSI_GAKU = 0 where M_TUKI = 7");
  payer("孫", {}, {{"SIHARA_F", PaymentWay::Debit}});
  payer("孫", {}, {{"SIHARA_F", PaymentWay::Collection}});
  EXPECT_TRUE(told.contains("銀行に引落を依頼していません"));
}

// He owes 1,000 yen of July's bill when half of May is charged after all, and July is built before his day.
TEST_F(Due, aRequestAsksForNothingOfALaterBill) {
  start();
  halve(may);
  goThrough(june);
  Clock::set(day);
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-08-12' where M_TUKI = 7");
  pays(2165);
  EXPECT_EQ(asked(july), 1000);
  reclaim(day, A, may, Period::Full);
  EXPECT_EQ(asked(july), 1000);
  goThrough(july);
  EXPECT_EQ(asked(july), 1000);
}

// June's build was late: both are drawn on the 27th.
TEST_F(Due, twoRequestsOfOneDayAskForNoMoreThanHeOwes) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-27'");
  EXPECT_EQ(asked(june) + asked(july), 4220);
  halve(june);
  EXPECT_EQ(asked(june) + asked(july), 3165);
  pays(1000);
  EXPECT_EQ(asked(june) + asked(july), 2165);
  run("update RIYOU_SEIKYUWORK set ZAN_GAKU = ZAN_GAKU - 2000 where M_TUKI = 7");  // corrected by hand
  EXPECT_EQ(asked(june) + asked(july), 165);
}

TEST_F(Due, whatIsOwedAgainAfterTheDebitIsCollected) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2");
  pays(2110);
  writeOff(june, 2110);
  EXPECT_EQ(asked(july), 0);
  Clock::set({2026, 7, 25});
  dmdata.dmMNO_ID = connection->integer("select max(NO_ID) from SONKIN_MASTER");
  operate(
      {press("損金取消"), press("閉じる"), reads("2,110円は、このままでは引き落とされません"), press("OK")});
  show<TSONKIN_SYOUNIN_DEL_FRM>(nullptr);
  EXPECT_TRUE(allDone());
  goThrough(july);
  EXPECT_EQ(owedBy(overdueCollections(0)), 4220);
}

// The money was the other's. What the bank was asked for it may have drawn: nobody collects that once more.
TEST_F(Due, whoeverTakesBackAPaymentAfterTheDebitHasToCollect) {
  run("update RIYOU_SEIKYUWORK set SIHARAI_F = 2, SYUKIN_DAY1 = date '2026-07-10'");
  for (const char *told :
      {"4,220円は、このままでは引き落とされません", "2,110円は、まだ入金が入力されていません"}) {
    pays(4220);
    dmdata.dmNYUDEN_NO = lastPayment();
    operate({press("入金取消"), press("閉じる"), reads(told), press("OK")});
    EXPECT_TRUE(show<TRENNYUFRMH>(nullptr));
    EXPECT_TRUE(allDone()) << told;
    run("update RIYOU_SEIKYUWORK set HIKIOTOSI_GAKU = 2110 where M_TUKI = 7");
  }
}

TEST_F(Due, aMonthThatWasWrittenOffIsLoweredOnlyBelowThat) {
  Application a(may, 2110);
  on(day, [&](Transaction &t) { applyForWriteOffs(t, a); });
  halve(may);
  operate({choose("端数"), reads("1,055"), press("承認"), press("閉じる"), press("閉じる"),
      reads("1,055円まで"), press("OK"), closeWindow(), press("OK")});
  show<TSONKIN_KENSAKU_FRM>(nullptr);
  EXPECT_TRUE(allDone()) << "the approver sees what the month is charged by now";
  on(day, [&](Transaction &t) { withdrawWriteOff(t, a.integer("NO_ID")); });
  writeOff(june, 2110);
  EXPECT_THROW(halve(june), Refused) << "he would get back what he never paid";
  EXPECT_EQ(debtor(A).integer("OWED"), 1055);
}

TEST_F(Due, halfAMonthClaimedAnewIsNoLongerDue) {
  pays(2110);
  reclaim(day, A, june, Period::Half);
  QList<Yen> expected = all(1055);
  expected[1] = 2110;  // the ledger has a month's sales once it is built
  EXPECT_EQ(answers(), expected);
  draws("1,055");
  confirm(july);
  build(july);
  EXPECT_EQ(answers().first(2), QList<Yen>(2, 3165));
}

TEST_F(Due, onlyTheDifferenceIsDueAfterTwoCorrections) {
  pays(2110);
  for (int i = 0; i < 2; ++i) reclaim(day, A, june, Period::Full);
  EXPECT_EQ(answers()[0], 2110);
  RecordCorrection c(Correcting::Reclaim, recordOf(A, june));
  c.setPeriod(0, Period::Half);
  store(c);
  EXPECT_EQ(answers()[0], 1055);
}

TEST_F(Due, aWriteOffTakesNoMoreThanIsDue) {
  writeOff(may, 300);
  pays(400, 100);
  EXPECT_THROW(Application(may, 1811), Refused);
  Application first(may, 1810), twin(may, 1810);
  on(day, [&](Transaction &t) { applyForWriteOffs(t, first); });
  EXPECT_TRUE(refusal(day, [&](Transaction &t) { applyForWriteOffs(t, twin); }).contains("が、申請中です"))
      << "a colleague was faster";
  pays(1700);
  first.set("SYOUNIN_F", Approval::Approved);
  EXPECT_NE(refusal(day, [&](Transaction &t) { decideWriteOff(t, first.row()); }), "") << "he has paid since";
}

TEST_F(Due, whoPaysWhatWasWrittenOffOrPaidBeforeIsNotBookedUnasked) {
  writeOff(may, 2110);
  for (const Yen amount : {2110, -100}) {
    pays(amount);
    EXPECT_TRUE(doubtAbout(payment(amount)).contains("すでに登録されています"));
  }
  EXPECT_TRUE(doubtAbout(payment(2000)).contains("先に「損金取り消し」をしてください"));
}

TEST_F(Due, aCorrectionObeysTheRulesOfTheEntry) {
  pays(400);
  const auto corrected = [](const Parameters &changes) {
    PaymentCorrection c(lastPayment());
    c.edited.put(changes);
    return refusal(day, [&](Transaction &t) { c.write(t); });
  };
  EXPECT_NE(corrected({{"M_SYUKINNEBIKI", 900000}, {"NEBIKINAIYOU", {}}}), "");
  EXPECT_NE(corrected({{"NYUKINSYURUI_F", {}}}), "");
  EXPECT_TRUE(corrected({{"HIHOKENNNO", "0000000012"}}).contains("「入金取消」で取り消し"));
  EXPECT_NE(corrected({{"M_NYUKINGAKU", 0}}), "");
  EXPECT_EQ(corrected({{"M_NYUKINGAKU", 500}}), "");
  EXPECT_EQ(rows(R"(select GM_ZENSEIKIXYUZAN, GM_SEIKXYUZAN from "NYUKIN-MASTER")"), "4220 3720\n");

  EXPECT_EQ(doubtAbout(payment(3720)), "");
  EXPECT_NE(doubtAbout(payment(3721)), "");
  EXPECT_NE(doubtAbout(payment(-100)), "");
  EXPECT_THROW(payment(100, -100), Refused);

  dmdata.dmNYUDEN_NO = lastPayment();
  operate({type("入金額", "999999"), press("閉じる"), reads("マイナスになります"), press("キャンセル"),
      press("入金取消"), reads("取消"), press("閉じる")});
  show<TRENNYUFRMH>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(debtor(A).integer("OWED"), 4220);
}
