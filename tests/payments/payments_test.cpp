// Money comes in, in full, in part and wrongly; each balance is what the payments say.
#include <QFileDialog>
#include <QLineEdit>
#include <QTemporaryDir>

#include "activity/schedule.h"
#include "analytics/doors.h"
#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "claims/review/review.h"
#include "customers/customer.h"
#include "customers/handover.h"
#include "payments/corrections/payment_correction.h"
#include "payments/doors.h"
#include "payments/federation/federation_payment.h"
#include "payments/federation/result_files.h"
#include "payments/invoices/invoice.h"
#include "payments/payment_form.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/doors.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "platform/comma_text.h"
#include "sales/doors.h"
#include "tests/claims/firm.h"
#include "vouchers/voucher.h"

using namespace claimTests;
using namespace Payments;

namespace {
const Month august(2026, 8);
const QString payments = R"( from "NYUKIN-MASTER" )";

qint64 lastPayment() { return connection->integer("select max(NYUDEN_NO)" + payments); }

template <class T>
bool through(const QList<Step> &steps) {
  operate(steps);
  show<T>(nullptr);
  return allDone();
}

// The five users of the claims, but A rents for 12,000 yen; May is built.
struct Money : Claim {
  void SetUp() override {
    Claim::SetUp();
    for (auto *gone : {"DEN_SUB where STANI = 50", "SEIKYU_NYUKIN_HOKAN"})
      run(QString("delete from ") + gone);
    dmdata.signIn("青柳 恵子", 5, {});
    goThrough(may);
  }
  static void goThrough(Month served) {
    confirm(served);
    on(Clock::today(), [&](Transaction &t) { noteTablesPrinted(t, served); });
    if (served > may) review(served);
    build(served);
  }
  static void review(Month claimed) {
    ReviewSheet sheet(claimed);
    sheet.set("TOUROKU_DAY", Clock::today());
    sheet.set("TOU_SYAIN_CODE", 5);
    on(claimed.last().addDays(3), [&](Transaction &t) { sheet.write(t); });
    on(Clock::today(), [&](Transaction &t) {
      confirmReview(t, claimed);
      reopenSteps(t);
    });
  }
  static void announce(Month paid) {
    on(paid.first().addDays(19), [&](Transaction &t) {
      registerBreakdown(t, paid - 1);
      confirmNotice(t, paid);
    });
  }
  static qint64 pays(QDate day, User user, Yen amount) {
    Clock::set(day);
    Payment p;
    takeUser(p, debtor(user));
    setKind(p, PaidBy::Otherwise);
    p.put({{"NYUKIN_DAY2", day}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", amount}});
    on(day, [&](Transaction &t) { bookUserPayments(t, {p.row()}); });
    return lastPayment();
  }
  static void correct(qint64 number, const Parameters &changes) {
    PaymentCorrection c(number);
    if (changes.isEmpty())
      c.cancel();
    else
      c.edited.put(changes);
    on(Clock::today(), [&](Transaction &t) { c.write(t); });
  }
  static QString claimOf(User user) {
    return rows(
        QString("select KOKU_NYUKIN, KOUHI_NYUKIN, KOKUKOUHI_ZAN, NYUKIN_F from SEIKYU_DATA"
                " where TUKI = 5 and HON_CODE = %1")
            .arg(user));
  }
};
}  // namespace

TEST_F(Money, whatAFormerPayerHasPaidTooMuchIsHis) {
  for (const QString table : {"HON_MASTER", "RIYOU_SEIKYUWORK"})
    run("update " + table + " set SNAME = '長男' where HON_CODE = 11");
  pays({2026, 6, 20}, A, 2100);
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = 11");
  card.set("SNAME", "妻");
  Screen s(nullptr, "利用者");
  operate({reads("「長男」から、レンタルの入金が900円多く"), press("OK")});
  EXPECT_TRUE(s.write([&](Transaction &t) { saveCard(t, card); }));
  EXPECT_TRUE(allDone());
  Payment back;
  takeUser(back, debtor(A));
  EXPECT_EQ(back.text("SNAME"), "長男");
}

TEST_F(Money, whoeverPaysFromNowOnIsAskedForHisAccount) {
  run("update HON_MASTER set SNAME = '長男', SIHARA_F = 2, GINKOU_KOUZANO = '1234567', KOZA_NAME = "
      "'チョウナン'"
      " where HON_CODE = 11");
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = 11");
  card.set("SNAME", "長女");
  Screen s(nullptr, "利用者");
  operate({reads("引落口座は「チョウナン」名義のまま"), press("口座を入れ直す")});
  const auto store = [&](Transaction &t) { saveCard(t, card); };
  EXPECT_THROW(s.write(store), Refused);
  EXPECT_TRUE(allDone());
  card.set("GINKOU_KOUZANO", "7654321");
  EXPECT_TRUE(s.write(store));
}

TEST_F(Money, aWrongPaymentIsCorrectedAndTheFederationPaysFromTheMenu) {
  Clock::set({2026, 6, 20});
  const QList<Step> finding{press("入金処理"), type("コード", "11"), press("検索")};
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>(
      QList{press("印刷・終了"), reads("1件もされていません"), press("OK"), press("入金処理"), press("終了"),
          reads("検索されていません"), press("OK"), closeWindow()} +
      finding +
      QList{reads("1,200"), type("入金日", "20260620"), pickIn("入金種類", "その他"), type("入金額", "2100"),
          press("終了"), reads("マイナスになります"), press("OK")} +
      finding +
      QList{pickIn("入金種類", "その他"), type("入金額", "100"), press("終了"),
          reads("「印刷・終了」で保存してから"), press("OK"), press("印刷・終了"), reads("2,100"),
          closeWindow()}));
  const qint64 wrong = lastPayment();
  goThrough(june);
  EXPECT_EQ(rows(bills + "where HON_CODE = 11 order by 1"), "6 A 0 1200 0 1200\n7 A 1200 1200 2100 300\n");
  EXPECT_TRUE(reissuedInvoice(july, A).says("上記正に領収いたしました。"));

  Clock::set({2026, 7, 15});
  ASSERT_TRUE(through<TNYUKIN_HENKOUFRM>(
      {type("入金番号", QString::number(wrong)), press("①入金伝票呼出"), press("②入金訂正"),
          type("入金日", "20260630"), press("閉じる"), reads("閉め日以前は、入力できません。"), press("OK"),
          type("入金日", "20260715"), type("入金額", "1200"), press("閉じる")}));
  EXPECT_EQ(
      rows("select AKAKURO_F, AKA_HENKOUZUMI_F, NYUKIN_DAY2, RIYOU_NYUKIN" + payments + "order by NYUDEN_NO"),
      "1 2 06/20 2100\n2 - 07/15 -2100\n3 - 07/15 1200\n");
  EXPECT_EQ(debtor(A).integer("OWED"), 1200);

  Clock::set({2026, 7, 27});  // 10,800 + 3,600 + 6,504 + 4,050
  ASSERT_TRUE(through<Trentaru_kmainfrm>({press("請求・領収書発行"), press("請求書発行"),
      press("請求書・前月入金分領収書一括印刷"), reads("ご利用料金"), closeWindow(), press("発行済みにする"),
      press("支払決定通知"), press("支払決定通知確定"), reads("登録されていません"), press("OK"),
      press("支払決定額内訳書登録"), reads("24,954"), press("閉じる"), press("支払決定通知確定"),
      reads("24,954"), press("閉じる"), press("支払決定通知確定"), press("支払決定通知確定"), press("OK"),
      press("国保・公費入金処理"), type("入金日", "20260727"), type("入金額", "24953"), press("確認"),
      reads("支払決定額と違います"), press("OK"), type("入金額", "24954"), press("確認"), reads("10,800"),
      press("閉じる"), press("国保・公費入金処理"), reads("完了済み"), press("OK"), closeWindow()}));
  EXPECT_EQ(rows("select TUKI, M_TUKI, KN_TUKI, M_NYUKINGOUKEI, SNAME" + payments +
                 "where KOKUHO_F = 2 and HON_CODE = 11"),
      "5 6 7 10800 国保連(A分)\n");
  EXPECT_EQ(claimOf(A) + claimOf(C), "10800 0 0 2\n5854 650 0 2\n");
  EXPECT_EQ(rows("select TUKI, sum(NYUKIN_YOTEI_GAKU) from KOKU_SYUKINYOTEI where KOKUHO_F = 1 group by 1"),
      "6 24504\n");

  goThrough(july);
  EXPECT_EQ(rows(bills + "where HON_CODE = 11 and M_TUKI = 8"), "8 A 300 1200 -900 2400\n");
  const Pages invoice = reissuedInvoice(august, A);
  for (auto *said : {"300 円", "調整額\n900 円", "1,200 円", "2,400 円", "-2,100", "2026/07/15"})
    EXPECT_TRUE(invoice.says(said)) << said;
  EXPECT_FALSE(invoice.says("領収書"));
  EXPECT_EQ(rows("select ZAN from URIKAKE_MASTER where HON_CODE in (1, 11) and FIRST_DAY = '2026-07-01'"
                 " order by HON_CODE"),
      "49008\n2400\n");
}

TEST_F(Money, aRunIsTypedWithEnterWhichPassesWhatTheKindDoesNotAsk) {
  Clock::set({2026, 6, 20});
  const Step enter = key(Qt::Key_Return);
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>({enter, keys("11"), enter, keys("20260620"),
      pickIn("入金種類", "その他"), enterTo("入金額"), keys("1200"), press("終了"), enter, keys("14"), enter,
      pickIn("入金種類", "その他"), enterTo("入金額"), keys("300"), press("終了"), press("印刷・終了"),
      reads("1,500"), closeWindow()}));
}

// A owes two months and pays one of them. A colleague enters the same slip on the next morning.
TEST_F(Money, aPaymentThatIsEnteredTwiceIsAskedAbout) {
  goThrough(june);
  const auto entering = [](const QString &amount) {
    return QList{press("入金処理"), type("コード", "11"), press("検索"), type("入金日", "20260720"),
        pickIn("入金種類", "その他"), type("入金額", amount), press("終了")};
  };
  const qint64 first = pays({2026, 7, 20}, A, 1200);
  Clock::set({2026, 7, 21});
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>(
      entering("1200") + QList{reads("すでに登録されています"), press("キャンセル"), type("入金額", "1000"),
                             press("終了"), press("印刷・終了"), reads("1,000"), closeWindow()}));
  EXPECT_EQ(debtor(A).integer("OWED"), 200);
  correct(first, {});
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>(
      entering("1200") + QList{press("印刷・終了"), reads("1,200"), closeWindow()}));
}

TEST_F(Money, aFamilyPaysForWhoseCardIsDeleted) {
  run("update HON_MASTER set SAKUJIXYO_F = 2 where HON_CODE = 11");
  Clock::set({2026, 6, 20});
  EXPECT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>({press("入金処理"), press("振り仮名検索"),
      press("利用者一覧"), choose("11"), type("入金日", "20260620"), pickIn("入金種類", "その他"),
      type("入金額", "1200"), press("終了"), press("印刷・終了"), reads("1,200"), closeWindow()}));
  EXPECT_EQ(debtor(A).integer("OWED"), 0);
}

TEST_F(Money, anInsuredNumberFindsTheActiveCardOfWhoCameBack) {
  run("update HON_MASTER set HIHOKENNNO = '0000000007', SAKUJIXYO_F = iif(HON_CODE = 11, 2, 1)"
      " where HON_CODE in (11, 12)");
  EXPECT_EQ(debtors("H.HIHOKENNNO = '0000000007'")[0].integer("HON_CODE"), B);
}

TEST_F(Money, aNumberOfTwoInsurersFindsBoth) {
  run("update HON_MASTER set HIHOKENNNO = '0000000007', HOKENNO = iif(HON_CODE = 11, '202010', '202028')"
      " where HON_CODE in (11, 12)");
  EXPECT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>({press("入金処理"), type("被保険者番号", "0000000007"),
      key(Qt::Key_Return), reads("ほかの保険者にもいます"), choose("12"),
      check([] { EXPECT_EQ(entering->integer("HON_CODE"), B); }), closeWindow(), press("OK"),
      closeWindow()}));
}

// The daughter brings it, and the bill is her brother's.
TEST_F(Money, aReceiptIsForWhomTheEntryNames) {
  run("update HON_MASTER set SNAME = '長男', SADDRESS = '松本市' where HON_CODE = 11");
  Clock::set({2026, 6, 20});
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>({press("入金処理"), type("コード", "11"), press("検索"),
      within("請求先", type("氏名", " ")), type("入金日", "20260620"), pickIn("入金種類", "その他"),
      type("入金額", "1200"), press("終了"), reads("請求先の氏名が、入力されていません"), press("OK"),
      within("請求先", type("氏名", "長女")), press("終了"), press("印刷・終了"), closeWindow()}));
  EXPECT_EQ(rows("select SNAME, SADDRESS" + payments), "長女 -\n");
  goThrough(june);
  EXPECT_TRUE(reissuedInvoice(july, A).says("長女　様\n1,200 円"));
}

TEST_F(Money, aRedRowStandsForGood) {
  const qint64 first = pays({2026, 6, 20}, A, 1200);
  PaymentCorrection tooLate(first);
  goThrough(june);
  EXPECT_NE(refusal(Clock::today(), [&](Transaction &t) { tooLate.write(t); }), "");
  PaymentCorrection colleague(first);
  correct(first, {{"M_NYUKINGAKU", 1000}});
  EXPECT_NE(refusal(Clock::today(), [&](Transaction &t) { colleague.write(t); }), "");
  correct(lastPayment(), {});
  EXPECT_THROW(correctable(first), Refused);
  EXPECT_EQ(debtor(A).integer("OWED"), 2400);
  EXPECT_THROW(correctable(lastPayment()), Refused);
}

TEST_F(Money, theFederationsPaymentKeepsItsClaimInStep) {
  goThrough(june);
  announce(july);
  for (const QDate day : {QDate(2026, 6, 30), QDate(2026, 7, 31)})
    EXPECT_NE(refusal({2026, 7, 20}, [&](Transaction &t) { bookFederationPayment(t, july, day); }), "");
  const auto book = [](Transaction &t) { bookFederationPayment(t, july, {2026, 7, 20}); };
  on({2026, 7, 20}, book);
  EXPECT_EQ(refusal({2026, 7, 20}, book), "国保入金処理は、完了済みです");
  const qint64 paid = connection->integer("select NYUDEN_NO" + payments + "where HON_CODE = 13");
  dmdata.dmNYUDEN_NO = paid;
  EXPECT_TRUE(through<TRENNYUKOKUHO2>({type("国保入金", "999999"), press("終了"), reads("請求残より大きく"),
      press("キャンセル"), closeWindow(), press("OK")}));
  correct(paid, {{"KOKUHO_NYUKIN", 5000}});
  EXPECT_EQ(claimOf(C), "5000 650 854 1\n");
  EXPECT_TRUE(through<TNYUKIN_HENKOUFRM2>(
      {press("過去請求分入金処理"), reads("2026年5月提供"), closeWindow(), press("閉じる")}))
      << "what was taken off can be entered again at once";

  goThrough(july);
  correct(paid, {{"KOUHI_NYUKIN", 600}});
  EXPECT_EQ(rows("select sum(KOKUHO_NYUKIN), sum(KOUHI_NYUKIN), sum(M_NYUKINGOUKEI), count(*)" + payments +
                 "where HON_CODE = 13"),
      "5000 600 5600 3\n");
  const auto late = [](const QString &column, const QString &amount) {
    return QList{choose("2026年5月提供"), type("入金日", "20260808"), openPicker("入金者"),
        choose("青柳 恵子"), type(column, amount), press("閉じる")};
  };
  ASSERT_TRUE(through<TKOKUHo_NYUKIN3>(late("国保入金", "854") + late("公費入金", "50") +
                                       QList{choose("2026年5月提供"), reads("入金済みです。"), press("OK"),
                                           press("印刷終了"), reads("854"), closeWindow()}));
  EXPECT_EQ(claimOf(C), "5854 650 0 2\n");
}

// The review cut A's claim by 300 yen, and pays the rest in two parts.
TEST_F(Money, eachPaymentOfARunTellsWhatItMetAndWhatIsStillOwed) {
  goThrough(june);
  announce(july);
  const QString parts = "KOKUHO_SEIKYU = :PART, HOKENSYA_FUTANGAKU = :PART where HON_CODE = 11";
  run("update SEIKYU_NYUKIN_HOKAN set " + parts, {{"PART", 500}});
  run("insert into SEIKYU_NYUKIN_HOKAN (SIN_KAGO_F, D_N, HON_CODE, NAME, NEN, TUKI, FIRST_DAY, NYU_FIRST_DAY)"
      " select SIN_KAGO_F, D_N, HON_CODE, NAME, NEN, TUKI, FIRST_DAY, NYU_FIRST_DAY from SEIKYU_NYUKIN_HOKAN"
      " where HON_CODE = 11");
  run("update SEIKYU_NYUKIN_HOKAN set " + parts + " and KOKUHO_SEIKYU is null", {{"PART", 10000}});
  on({2026, 7, 27}, [](Transaction &t) { bookFederationPayment(t, july, Clock::today()); });
  EXPECT_EQ(rows("select GM_ZENSEIKIXYUZAN, KOKUHO_NYUKIN, KOKUHO_ZAN, KOUHI_ZAN, GM_SEIKXYUZAN" + payments +
                 "where HON_CODE = 11 order by NYUDEN_NO"),
      "10800 500 10300 0 10300\n10300 10000 300 0 300\n");
  EXPECT_EQ(claimOf(A), "10500 0 300 1\n");
}

// June is built while both are on the screen.
TEST_F(Money, aPaymentWhoseMonthWasClosedIsTakenOutOfItsRun) {
  Clock::set({2026, 7, 2});
  const auto entered = [](const QString &user, const QString &day, const QString &amount) {
    return QList{press("入金処理"), type("コード", user), press("検索"), type("入金日", day),
        pickIn("入金種類", "その他"), type("入金額", amount), press("終了")};
  };
  ASSERT_TRUE(through<TRENTARU_RIYOU_NYUKIN_FRM>(
      entered("11", "20260630", "100") + entered("14", "20260702", "300") +
      QList{check([] { goThrough(june); }), press("印刷・終了"), reads("閉め日以前"), press("OK")} +
      entered("11", "20260702", "100") + QList{press("印刷・終了"), reads("400"), closeWindow()}));
  EXPECT_EQ(
      rows("select HON_CODE, NYUKIN_DAY2, M_NYUKINGAKU" + payments + "where KOKUHO_F = 1 order by NYUDEN_NO"),
      "14 07/02 300\n11 07/02 100\n");
}

TEST_F(Money, invoicesShowWriteOffsAndPlanEachVisitOnce) {
  run("insert into RENTARU_URIAGE (HON_CODE, KENMEI_F, FIRSTDAY, NEN, TUKI, SON_SEIKYU)"
      " values (11, 10, '2026-06-15', 2026, 5, -345)");
  const auto issue = [](Month m, Visits v) {
    on(Clock::today(), [=](Transaction &t) { completeInvoices(t, m, v); });
  };
  const QString visits =
      "select M_TUKI, NAME, YOTEI_DAY from NIXTUPOU_YOTEI where YOTEI_COUDOU_CODE = 8 order by 2";
  issue(june, Visits::Planned);
  issue(june, Visits::Planned);
  EXPECT_EQ(rows(visits), "6 A 06/20\n6 D -\n");
  goThrough(june);
  run("update SERVICE_TEIKYOU set M_SURIXYOU = 0 where HON_CODE = 14");
  const Pages all = invoices(july);
  ASSERT_EQ(all.size(), 4);
  for (auto *said : {"当社サービス", "-345", "2,055 円", "2026年6月分", "2026年7月請求分"})
    EXPECT_TRUE(all[0].words().contains(said)) << said;
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-10' where CODE = 11 and YOTEI_COUDOU_CODE = 8");
  issue(july, Visits::None);
  EXPECT_EQ(rows(visits), "6 A 07/10\n") << "he was promised that day";
}

TEST_F(Money, whoseBillIsRaisedByHandAfterHePaidIsVisited) {
  pays({2026, 6, 9}, A, 1200);
  on(Clock::today(), [](Transaction &t) { completeInvoices(t, june, Visits::Planned); });
  const auto visits = [] { return Plans(Customer::User, A).schedules.size(); };
  EXPECT_EQ(visits(), 0);
  Record bill("RIYOU_SEIKYU_TEISEI");
  bill.start();
  addBillRules(bill);
  takeBill(bill, 0, billToCorrect(A, may));
  bill.set("ZAN_GAKU", bill.integer("ZAN_GAKU") + 500);
  on(Clock::today(), [&](Transaction &t) { storeBillCorrections(t, bill, may); });
  EXPECT_EQ(visits(), 1);
}

TEST_F(Money, whoseBillWasLoweredByMistakeIsVisitedOnceItIsPutBack) {
  const auto bill = [](const std::function<void(Record &)> &type) {
    Record correction("RIYOU_SEIKYU_TEISEI");
    addBillRules(correction);
    type(correction);
    on(Clock::today(), [&](Transaction &t) { storeBillCorrections(t, correction, may); });
  };
  bill([](Record &r) {
    r.start();
    takeBill(r, 0, billToCorrect(A, may));
    r.set("ZAN_GAKU", 0);
  });
  on(Clock::today(), [](Transaction &t) { completeInvoices(t, june, Visits::Planned); });
  const auto visits = [] { return Plans(Customer::User, A).schedules.size(); };
  EXPECT_EQ(visits(), 0);
  bill([](Record &r) {
    r.load("select * from RIYOU_SEIKYU_TEISEI where HON_CODE = 11");
    r.set("ZAN_GAKU", r.integer("MOTO_ZAN_GAKU"));
  });
  EXPECT_EQ(visits(), 1);
}

TEST_F(Money, nobodyDrivesToCollectWhatHasComeInBefore) {
  const qint64 before = pays({2026, 6, 9}, A, 1200);
  on(Clock::today(), [](Transaction &t) { completeInvoices(t, june, Visits::Planned); });
  const auto visits = [] { return Plans(Customer::User, A).schedules.size(); };
  EXPECT_EQ(visits(), 0);
  correct(before, {});
  EXPECT_EQ(visits(), 1);
  const qint64 part = pays({2026, 6, 10}, A, 200);
  EXPECT_EQ(visits(), 1);
  pays({2026, 6, 11}, A, 1000);
  EXPECT_EQ(visits(), 0);
  Clock::set({2026, 6, 20});
  EXPECT_EQ(visits(), 0) << "on its day";
  correct(part, {});
  EXPECT_EQ(visits(), 1) << "that money was somebody else's";
  pays({2026, 6, 20}, A, 200);
  EXPECT_EQ(visits(), 0) << "it came in without him";
  const auto broughtTo = [&](qint64 staff) {
    run(R"(update "NYUKIN-MASTER" set NYUKINSYURUI_F = 1, SYUKIN_SYAIN_CODE = :STAFF where NYUDEN_NO = :NO)",
        {{"STAFF", staff}, {"NO", lastPayment()}});
    return visits();
  };
  const qint64 his = debtor(A).integer("SYAINCODE");
  EXPECT_EQ(broughtTo(his + 1), 0);
  EXPECT_EQ(broughtTo(his), 1) << "who has collected it reports his visit";
}

// He paid May twice, and the second time has paid June's bill.
TEST_F(Money, whoGetsBackWhatHasPaidHisBillIsVisited) {
  pays({2026, 6, 20}, A, 2400);
  goThrough(june);
  on(Clock::today(), [](Transaction &t) { completeInvoices(t, july, Visits::Planned); });
  const auto visits = [] { return Plans(Customer::User, A).schedules.size(); };
  EXPECT_EQ(visits(), 0);
  pays({2026, 7, 10}, A, -1200);
  EXPECT_EQ(visits(), 1);
}

TEST_F(Money, whoeverOwesAgainAfterHisCollectionDayIsVisitedTomorrow) {
  on(Clock::today(), [](Transaction &t) { completeInvoices(t, june, Visits::Planned); });
  const auto visits = [] {
    return rows("select YOTEI_DAY from NIXTUPOU_YOTEI where CODE = 11 and YOTEI_COUDOU_CODE = 8");
  };
  EXPECT_EQ(visits(), "06/20\n");
  const qint64 paid = pays({2026, 6, 11}, A, 1200);
  Clock::set({2026, 6, 25});
  correct(paid, {{"M_NYUKINGAKU", 120}});
  EXPECT_EQ(visits(), "06/26\n");
  correct(paid, {});
  EXPECT_EQ(visits(), "06/26\n");
}

TEST_F(Money, resultFilesAreReadWholeOrNotAtAllAndPaidOnce) {
  for (auto *table : {"HON_MASTER", "SEIKYU_DATA"})
    run(QString("update %1 set HIHOKENNNO = '00000000' || HON_CODE").arg(table));
  goThrough(june);
  QTemporaryDir folder;
  const auto file = [&](const QString &name, const QByteArray &text) {
    QFile f(folder.filePath(name));
    EXPECT_TRUE(f.open(QIODevice::WriteOnly));
    f.write(text);
    return f.fileName();
  };
  const QByteArray cut =
      "2,3,,,,0000000012,\"\x8e\x52\x93\x63 B\",202605,,,-50,A,\"over, \"\"plan\"\"\",x\r\n";
  const QStringList good{file("1234567731.csv", "1,1\r\n" + cut), file("notes.txt", "x"),
      file("1234567762.csv", ",,,D1,202029,x,0000000013,C,202605,,,,x,,,,,,1,15\n"),
      file("1234567752.csv", ",,,T1,4,9,9,,99\n,,,T4\n")};
  const Step openThem{
      "choose the files", [&](QWidget *top) -> std::function<void()> {
        if (!qobject_cast<QFileDialog *>(top)) return {};
        return [&, top] {
          static_cast<QFileDialog *>(top)->setDirectory(folder.path());
          top->findChild<QLineEdit *>("fileNameEdit")->setText('"' + good.join("\" \"") + '"');
          static_cast<QDialog *>(top)->accept();
        };
      }};
  ASSERT_TRUE(
      through<Tkokuho_nyukin_inyufrm>({press("①国保データ読込"), openThem, reads("notes.txt"), press("OK"),
          reads("申請分"), press("閉じる"), press("①国保データ読込"), closeWindow(), press("閉じる")}));
  EXPECT_EQ(rows("select NAME, RIYUU from KOKUHO_ZOUGENTANI where M_TUKI = 6"), "山田 B over, \"plan\"\n");
  for (const QByteArray &bad : {QByteArray(cut).replace("202605", "202613"),
           QByteArray(cut).replace("-50", "5x"), QByteArray(cut).replace("\x63 B", " B"), cut.left(20),
           QByteArray(cut).replace(",A,", "," + QByteArray(21, 'A') + ",")}) {
    const QString why = refusal(
        Clock::today(), [&](Transaction &t) { ResultFiles({file("1234567731.txt", cut + bad)}).store(t); });
    EXPECT_TRUE(why.startsWith("「1234567731.txt」の2行目")) << bad.constData();
  }
  EXPECT_THROW(ResultFiles({good[1]}), Refused);
  EXPECT_THROW(ResultFiles({folder.filePath("1234567741.csv")}), Refused);

  const auto book = [](Transaction &t) { bookFromResults(t); };
  EXPECT_EQ(refusal(Clock::today(), book), "2026/07/24の入金前です。入金を確認してから、処理してください。");
  on({2026, 7, 24}, book);
  const QString paid =
      "10800 0 0 2\n3200 0 400 1\n5868 651 -15 2\n";  // B loses 50 units at 8 yen; 15 yen are 14 + 1
  EXPECT_EQ(claimOf(A) + claimOf(B) + claimOf(C), paid);
  EXPECT_EQ(refusal(Clock::today(), book), "入金処理は、完了済みです");
  announce(july);
  on({2026, 7, 27}, [](Transaction &t) { bookFederationPayment(t, july, Clock::today()); });
  EXPECT_EQ(claimOf(A) + claimOf(B) + claimOf(C), paid);
}

// July is built before its payment is booked.
TEST_F(Money, theMonthsPaymentBooksAgainWhatWasCancelledOfTheFiles) {
  goThrough(june);
  on({2026, 7, 24}, [](Transaction &t) { bookFromResults(t); });
  goThrough(july);
  const auto correctOf = [](User user, const Parameters &changes) {
    correct(
        connection->integer(
            "select max(NYUDEN_NO)" + payments + "where KOKUHO_F = 2 and HON_CODE = :USER", {{"USER", user}}),
        changes);
  };
  correctOf(A, {});
  correctOf(B, {{"KOKUHO_NYUKIN", 3000}});
  correctOf(C, {{"KOKUHO_NYUKIN", 3000}});
  correctOf(C, {});
  on(Clock::today(), [](Transaction &t) {
    registerBreakdown(t, june);
    confirmNotice(t, july);
    bookFederationPayment(t, july, Clock::today());
  });
  EXPECT_EQ(claimOf(A) + claimOf(B) + claimOf(C), "10800 0 0 2\n3000 0 600 1\n5854 650 0 2\n");
}

// A and B have the same number from two insurers. B's claim came back; C's units were raised by 50.
TEST_F(Money, resultsFindTheirClaimByInsurerAndPayWhatWasRaised) {
  goThrough(june);
  for (const auto &[user, insurer] : {std::pair(A, 131011), {B, 132012}, {C, 131011}})
    run("update SEIKYU_DATA set HIHOKENNNO = :NUMBER, HOKENO = :INSURER where HON_CODE = :USER",
        {{"NUMBER", user == C ? "0000000013" : "0000000011"}, {"INSURER", QString::number(insurer)},
            {"USER", user}});
  run("update HON_MASTER H set HIHOKENNNO = (select first 1 HIHOKENNNO from SEIKYU_DATA D where D.HON_CODE = "
      "H.HON_CODE)");
  QTemporaryDir folder;
  const auto file = [&](const QString &kind, const QByteArray &line) {
    QFile f(folder.filePath("1234567" + kind + ".csv"));
    EXPECT_TRUE(f.open(QIODevice::WriteOnly));
    f.write(line);
    return f.fileName();
  };
  ResultFiles files({file("741", "2,3,,,132012,x,0000000011,B,,202605,,450,A,x,x\n"),
      file("731", "2,3,,,,0000000013,C,202605,,,50,A,x,x\n")});
  on(Clock::today(), [&](Transaction &t) { files.store(t); });
  on({2026, 7, 24}, [](Transaction &t) { bookFromResults(t); });
  EXPECT_EQ(claimOf(A) + claimOf(B) + claimOf(C), "10800 0 0 2\n0 0 3600 1\n6304 700 -500 2\n");
}

TEST(CommaText, blanksEndAFieldOnlyOutsideQuotes) {
  EXPECT_EQ(commaFields(" a b,\"c d\" ,,\"\",").join('|'), "a|b|c d|||");
}

namespace {
struct SaleMoney : testing::Test {
  const Row voucher = unpaidVouchers("KENMEI_F = 2").last();
  const Yen bill = voucher.integer("BILLED");
  const QString number = display(voucher["DEN_NO"]);

  static Row finished(
      const Row &voucher, qint64 kind, Yen amount, Yen discount = 0, const QString &reason = "その他") {
    Payment p;
    takeVoucher(p, voucher);
    setSaleKind(p, kind);
    p.put({{"NYUKIN_DAY2", testDay}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", amount},
        {"M_SYUKINNEBIKI", discount}, {"NEBIKINAIYOU", reason}});
    finishSalePayment(p);
    return p.row();
  }
  QString state() const {
    return rows(
        "select NYUKIN_GOUKEI, GM_NYUKINGAKU, GM_SEIKYUGAKU - NYU_ZAN, NYUKIN_F from DEN_MAIN"
        " where DEN_NO = " +
        number);
  }
};
}  // namespace

TEST_F(SaleMoney, aRunAddsToWhatAColleagueHasBookedAndIsKeptWhenItFails) {
  const auto colleague = [&] {
    on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, 100)}); });
  };
  ASSERT_TRUE(through<Tnyukinitiranfrm>({choose(number), type("入金日", "20260615"), openPicker("入金者"),
      choose("青柳 恵子"), openPicker("入金種類"), choose("手形"), type("入金額", QString::number(bill + 1)),
      press("閉じる"), reads("値増入金"), press("OK"), type("入金額", "200"), press("閉じる"),
      check(colleague), check([] { run("update SERVICEDAY set SIMEDAY = :TODAY"); }), press("印刷終了"),
      reads("閉め日以前"), press("キャンセル"),
      check([] { run("update SERVICEDAY set SIMEDAY = '2026-05-31'"); }), press("印刷終了"), reads("手形"),
      closeWindow()}));
  EXPECT_EQ(state(), "300 300 300 1\n");

  run("update SERVICEDAY set SIMEDAY = :TODAY");
  Clock::set(testDay.addDays(1));
  const Row closed = stored(dmdata.dmNYUDEN_NO = lastPayment());
  EXPECT_NE(refusal(Clock::today(), [&](Transaction &t) { cancelSalePayment(t, closed); }), "");
  ASSERT_TRUE(through<TnyukindensakUAKAFRM>(
      {press("閉じる"), reads("取消確認ボタン"), press("OK"), press("取消確認"), press("閉じる")}));
  EXPECT_EQ(state(), "200 200 200 1\n");
  EXPECT_EQ(stored(lastPayment()).integer("YOU_NYUKIN"), -100);
  for (const qint64 either : {closed.integer("NYUDEN_NO"), lastPayment()})
    EXPECT_THROW(requireCancellable(stored(either)), Refused);
  Clock::set(testDay);
}

TEST(FederationPayments, leadToTheRecordOfTheirUserAndMonth) {
  const Row claim = connection->row("select first 1 * from SEIKYU_DATA order by NO_ID desc");
  dmdata.dmDEN_NO = 1;  // what the menu has shown last
  dmdata.dmHON_CODE = claim.integer("HON_CODE");
  dmdata.dmNEN = claim.integer("NEN");
  dmdata.dmTUKI = claim.integer("TUKI");
  EXPECT_TRUE(through<TKOKUHONYUKINSYOUSAI>({press("実績確認"), check([&] {
                                               const Row record = connection->row(
                                                   "select * from SERVICE_MASTER where NO_ID = :NO",
                                                   {{"NO", dmdata.dmDEN_NO}});
                                               for (const char *same : {"HON_CODE", "NEN", "TUKI"})
                                                 EXPECT_EQ(record[same], claim[same]);
                                             }),
      press("閉じる"), press("終了")}));
}

TEST_F(SaleMoney, whatAColleagueHasBookedTooIsDroppedFromTheRun) {
  const auto colleague = [&] {
    on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, 200)}); });
  };
  const auto entering = [&](const QString &amount) {
    return QList<Step>{choose(number), type("入金日", "20260615"), openPicker("入金者"), choose("青柳 恵子"),
        openPicker("入金種類"), choose("手形"), type("入金額", amount), press("閉じる")};
  };
  ASSERT_TRUE(
      through<Tnyukinitiranfrm>(entering("30") + entering("200") +
                                QList<Step>{check(colleague), press("印刷終了"), reads("二重入金のおそれ"),
                                    press("OK"), press("印刷終了"), reads("手形"), closeWindow()}));
  EXPECT_EQ(state(), "230 230 230 1\n");
}

TEST_F(SaleMoney, isNotCollectedOnceItHasComeIn) {
  const auto visits = [&] { return Plans(Customer::User, voucher.integer("HON_CODE")).schedules.size(); };
  on(testDay, [&](Transaction &t) {
    scheduleCollection(t, voucherHeader(voucher.integer("DEN_NO")), testDay.addDays(5));
  });
  const int due = visits();
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, bill)}); });
  EXPECT_EQ(visits(), due - 1);
  on(testDay, [](Transaction &t) { cancelSalePayment(t, stored(lastPayment())); });
  EXPECT_EQ(visits(), due);
}

TEST_F(SaleMoney, isCollectedAgainOnceItGoesBack) {
  run("update DEN_MAIN set SYUKIN_F = 1, SYUKIN_DAY = '2026-06-10' where DEN_NO = :NO",
      {{"NO", voucher["DEN_NO"]}});
  const auto visits = [&] { return Plans(Customer::User, voucher.integer("HON_CODE")).schedules.size(); };
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, bill)}); });
  const auto paid = visits();
  on(testDay,
      [&](Transaction &t) { bookSalePayments(t, {finished(paidVoucher(voucher["DEN_NO"])[0], 7, -bill)}); });
  EXPECT_EQ(visits(), paid + 1);
}

TEST_F(SaleMoney, aPartThatIsEnteredTwiceIsAskedAbout) {
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, 200)}); });
  ASSERT_TRUE(through<Tnyukinitiranfrm>({choose(number), type("入金日", "20260615"), openPicker("入金者"),
      choose("青柳 恵子"), openPicker("入金種類"), choose("手形"), type("入金額", "200"), press("閉じる"),
      reads("すでに登録されています"), press("キャンセル"), closeWindow(), press("OK"), closeWindow()}));
  EXPECT_EQ(state(), "200 200 200 1\n");
}

TEST_F(SaleMoney, aCardsReceivableIsSettledAndTakenBackInItsOrder) {
  run(R"(delete from "CREJIT-MASTER")");
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 3, bill)}); });
  const Row byCard = stored(lastPayment());
  EXPECT_TRUE(unpaidVouchers("DEN_NO = " + number).isEmpty());
  ASSERT_TRUE(through<Tklnyukinitiranfrm>({choose("VISA"), type("入金日", "20260615"), openPicker("入金者"),
      choose("青柳 恵子"), openPicker("振込口座"), choose("当座預金"),
      type("入金額", QString::number(bill - 60)), type("値引額", "60"), press("閉じる"), reads("値引理由"),
      press("OK"), pickIn("値引内容", "クレジット手数料"), press("閉じる"), press("印刷終了"),
      reads("（クレ）"), closeWindow()}));
  EXPECT_TRUE(openReceivables().isEmpty());
  const auto cancel = [](const Row &p) {
    return refusal(testDay, [&](Transaction &t) { cancelSalePayment(t, p); });
  };
  EXPECT_TRUE(cancel(byCard).contains("先にクレジット入金"));
  EXPECT_EQ(cancel(stored(lastPayment())), "");
  EXPECT_EQ(rows(R"(select GM_SEIKXYUZAN, NYUKIN_F from "CREJIT-MASTER")"), QString("%1 0\n").arg(bill));
  EXPECT_EQ(cancel(byCard), "");
  EXPECT_TRUE(openReceivables().isEmpty());
  EXPECT_EQ(state(), "0 0 0 1\n");
}

// 1,000 yen are discounted, the rest is charged to a card. A rental user brings 500 yen in his own way.
TEST_F(SaleMoney, theCardCompanyOwesWhatWasChargedAndTheDayCountsWhatCame) {
  run(R"(delete from "CREJIT-MASTER")");
  run(R"(delete from "NYUKIN-MASTER")");
  QList<Row> printed;
  on(testDay,
      [&](Transaction &t) { printed = bookSalePayments(t, {finished(voucher, 3, bill - 1000, 1000)}); });
  EXPECT_EQ(printed.size(), 1) << "the sums of the run's paper count its voucher once";
  EXPECT_TRUE(unpaidVouchers("DEN_NO = " + number).isEmpty());
  EXPECT_EQ(rows(R"(select GM_SEIKXYUZAN from "CREJIT-MASTER")"), QString("%1\n").arg(bill - 1000));
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  const QString charged = display(bill - 1000, Look::Amount);
  EXPECT_TRUE(
      through<TFUKUSI_YOUGU_RIXYOUSYU_IN>({reads("金　" + charged + "　円正に領収"), press("閉じる")}));
  EXPECT_TRUE(
      through<Tyouhin_seikyu_saiinfrm>({reads(charged + " 円"), reads("値引・相殺額"), press("閉じる")}));
  for (const QString table : {"HON_MASTER", "RIYOU_SEIKYUWORK"})
    run("update " + table + " set SNAME = '長男' where HON_CODE = :USER", {{"USER", voucher["HON_CODE"]}});
  Payment other;
  takeUser(other, debtor(voucher.integer("HON_CODE")));
  setKind(other, PaidBy::Otherwise);
  other.put({{"NYUKIN_DAY2", testDay}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 500}});
  EXPECT_EQ(other.text("SNAME"), "長男");
  on(testDay, [&](Transaction &t) { bookUserPayments(t, {other.row()}); });

  dmdata.dmDAY11 = dmdata.dmDAY22 = display(testDay);
  EXPECT_TRUE(through<Tnyukinhibetuzenfrm>({reads("合計件数 1"), reads("合計金額 500"), press("閉じる")}));
  EXPECT_TRUE(through<TNYUKIN_RIYOU_BETUFRM>(
      {reads("入金額 500"), reads("値引 1,000"), reads("入金合計 1,500"), press("閉じる")}));
}

TEST_F(SaleMoney, eachPaymentHasItsReceipt) {
  run("update DEN_MAIN set SYUKIN_F = 1, SYUKIN_DAY2 = null, SYUKIN_DAY3 = null where DEN_NO = " + number);
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  const auto pay = [&](Yen sum) {
    const Row owing = unpaidVouchers("DEN_NO = " + number)[0];
    on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(owing, 7, sum)}); });
  };
  const auto yen = [](Yen sum) { return display(sum, Look::Amount); };
  const auto receipt = [&](Yen sum) { return reads("金　" + yen(sum) + "　円正に領収"); };
  pay(2000);
  EXPECT_TRUE(through<TFUKUSI_YOUGU_RIXYOUSYU_IN>(
      {press("2026/06/15に入金された2,000円"), receipt(2000), press("閉じる")}));
  EXPECT_TRUE(through<TFUKUSI_YOUGU_RIXYOUSYU_IN>(
      {press("これから集金する" + yen(bill - 2000) + "円"), receipt(bill - 2000), press("閉じる")}));
  pay(bill - 2000);
  for (const Yen sum : {bill - 2000, Yen(2000)})
    EXPECT_TRUE(through<TFUKUSI_YOUGU_RIXYOUSYU_IN>(
        {press("2026/06/15に入金された" + yen(sum) + "円"), receipt(sum), press("閉じる")}));
}

TEST_F(SaleMoney, aRefusedCardTakesItsDiscountAlong) {
  for (const bool closed : {false, true}) {
    on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 3, bill - 800, 800)}); });
    EXPECT_TRUE(unpaidVouchers("DEN_NO = " + number).isEmpty());
    const Row byCard =
        connection->row(R"(select first 1 * from "NYUKIN-MASTER" where CRE_F = 1 order by NYUDEN_NO desc)");
    if (closed) run("update SERVICEDAY set SIMEDAY = :TODAY");
    on(testDay.addDays(1), [&](Transaction &t) { cancelSalePayment(t, byCard); });
    EXPECT_EQ(state(), "0 0 0 1\n");
    EXPECT_EQ(rows("select sum(M_NYUKINGOUKEI), count(*)" + payments + "where DEN_NO = " + number),
        closed ? "0 2\n" : "- 0\n");
  }
}

TEST_F(SaleMoney, whatIsPaidAboveTheBillIsOfferedToBePaidBack) {
  const auto open = [&] { return unpaidVouchers("DEN_NO = " + number); };
  const auto pay = [&](const Row &p) { on(testDay, [&](Transaction &t) { bookSalePayments(t, {p}); }); };
  pay(finished(voucher, 7, bill + 100, 0, "値増入金"));
  ASSERT_EQ(open().size(), 1);
  pay(finished(open()[0], 7, -100));
  EXPECT_TRUE(open().isEmpty());
}

// The son has paid 2,000 yen before the voucher went to her, and she 100 too much.
TEST_F(SaleMoney, whatIsOwedBackGoesToWhoeverHasPaid) {
  const auto open = [&] { return unpaidVouchers("DEN_NO = " + number).value(0); };
  const auto billedTo = [&](const char *payer) {
    run("update DEN_MAIN set SNAME = :PAYER where DEN_NO = " + number, {{"PAYER", payer}});
  };
  const auto pay = [&](Yen amount) {
    on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(open(), 7, amount, 0, "値増入金")}); });
  };
  billedTo("長男");
  pay(2000);
  billedTo("妻");
  pay(bill - 1900);
  billedTo("次女");
  Payment p;
  takeVoucher(p, open());
  EXPECT_EQ(p.text("SNAME"), "妻");
  ASSERT_TRUE(through<Tnyukinitiranfrm>({choose(number), reads("返金・相殺する相手"), choose("長男"),
      reads("長男"), closeWindow(), closeWindow()}));
}

TEST_F(SaleMoney, aPaidVoucherIsFoundForMoneyThatCameAgain) {
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {finished(voucher, 7, bill)}); });
  ASSERT_TRUE(through<Tnyukinitiranfrm>({type("伝票番号", number), press("検索"), choose(number),
      reads("全額入金処理済"), press("OK"), type("入金日", "20260615"), openPicker("入金者"),
      choose("青柳 恵子"), openPicker("入金種類"), choose("手形"), type("入金額", "300"), press("閉じる"),
      reads("-300"), press("印刷終了"), reads("手形"), closeWindow()}));
  ASSERT_EQ(unpaidVouchers("DEN_NO = " + number).size(), 1);
  EXPECT_EQ(unpaidVouchers("DEN_NO = " + number)[0].integer("OWED"), -300);
}

TEST_F(SaleMoney, thatCameForAVoucherWithoutABillIsToldWhy) {
  for (const auto &[state, why] :
      {std::pair("KANRIXYOU_F = 1", "完了処理がされていません"), {"MITUMORI_F = 5", "すでに取り消し"}}) {
    run(QString("update DEN_MAIN set %1 where DEN_NO = ").arg(state) + number);
    EXPECT_TRUE(through<Tnyukinitiranfrm>(
        {type("伝票番号", number), press("検索"), reads(why), press("OK"), closeWindow()}));
  }
}

TEST_F(SaleMoney, aRedVoucherIsSetOffAndPaidBackInParts) {
  run("update RENTARU_URIAGE set M_SEIKYU = -5000 where KENMEI_F = 2 and DEN_NO = " + number);
  const auto owed = [&] { return unpaidVouchers("DEN_NO = " + number); };
  ASSERT_TRUE(through<Tnyukinitiranfrm>({choose("-5,000"), type("入金日", "20260615"), openPicker("入金者"),
      choose("青柳 恵子"), openPicker("入金種類"), choose("相殺"), pickIn("値引内容", "その他"),
      type("相殺", "4000"), press("閉じる"), reads("マイナスで入力"), press("OK"), type("相殺", "-4000"),
      press("閉じる"), press("印刷終了"), reads("-1,000"), closeWindow()}));
  ASSERT_EQ(owed().size(), 1);
  EXPECT_THROW(finished(owed()[0], 7, -1001), Refused);
  const Row rest = finished(owed()[0], 7, -1000);
  on(testDay, [&](Transaction &t) { bookSalePayments(t, {rest}); });
  EXPECT_TRUE(owed().isEmpty());
  const Row paidBack = stored(lastPayment());
  on(testDay, [&](Transaction &t) { cancelSalePayment(t, paidBack); });
  ASSERT_EQ(owed().size(), 1);
  EXPECT_EQ(owed()[0].integer("OWED"), -1000);
}
