// A bill that was corrected by hand, and a record that says the same later: the user is charged once.
#include "claims/monthly/by_hand.h"

#include "app/dm_data.h"
#include "claims/monthly/records.h"
#include "claims/reclaims/doors.h"
#include "payments/corrections/payment_correction.h"
#include "payments/invoices/invoice.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/codes.h"
#include "payments/receivables/doors.h"
#include "payments/receivables/write_off.h"
#include "payments/users/user_payment.h"
#include "tests/claims/as_read.h"
#include "tests/claims/firm.h"

namespace claimTests {
using namespace Correcting;

enum class Matter { Same, Another };

// A rents a wheelchair for 6,000 yen and pays 1,200 of them. May and June are billed and unpaid.
struct ByHand : Claim {
  void SetUp() override { start(); }
  void start(bool juneIsForgotten = false) {
    Claim::SetUp();
    run("delete from RIYOU_SEIKYU_TEISEI");
    run("delete from DEN_SUB");
    insureAll();
    rent(A, 600, 6000,
        {{"HINMEI", "車いす"}, {"SYOHIN_CODE", 600}, {"SERVISE_CODE", "171001"}, {"RENTARU_NISUU", 30},
            {"RENTARU_KIKAN", "全月"}, {"MITUMORI_F", Stage::Ordered}});
    for (const Month m : {may, june}) {
      if (m == june && juneIsForgotten) run("delete from DEN_SUB");
      confirm(m);
      build(m);
    }
    Clock::set({2026, 7, 10});
  }

  static void correctBill(Month served, Yen due, const QString &reason, const QStringList &buttons = {}) {
    Record bill("RIYOU_SEIKYU_TEISEI");
    bill.start();
    addBillRules(bill);
    takeBill(bill, 0, billToCorrect(A, served));
    put(bill, 0, {{"ZAN_GAKU", due}, {"TEISEI_RIYU", reason}});
    committed([&](Transaction &t) { storeBillCorrections(t, bill, served); }, buttons);
  }
  static void letOff(Yen discount) {  // he pays the rest of both months
    Payments::Payment p;
    Payments::takeUser(p, Payments::debtor(A));
    Payments::setKind(p, PaidBy::Otherwise);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 2400 - discount},
        {"M_SYUKINNEBIKI", discount}, {"NEBIKINAIYOU", "その他"}});
    on(Clock::today(), [&](Transaction &t) { Payments::bookUserPayments(t, {p.row()}); });
  }
  // On its screen. Where nothing tells whether that is the former correction, its question is answered.
  static void correctJuneAgain(Yen due, const QString &reason, const QString &answer = {}) {
    QList<Step> steps{choose(reasonNow()), type("②請求額", QString::number(due)), type("③訂正理由", reason),
        press("閉じる")};
    if (!answer.isEmpty()) steps << press(answer);
    operate(steps + QList<Step>{press("閉じる")});
    dmdata.dmTOUGETU_FIRSTDAY = june.first();
    show<TRIYOU_SEIKYU_TEISEI_HENKOU_FRM>(nullptr);
    EXPECT_TRUE(allDone()) << reason.toStdString();
  }
  static QString reasonNow() {
    return connection->row("select first 1 TEISEI_RIYU from RIYOU_SEIKYU_TEISEI order by TEISEI_NO desc")
        .text("TEISEI_RIYU");
  }
  static QStringList asked;
  static qint64 storeAs(Matter matter, RecordCorrection &c) {
    answer(c);
    qint64 valid = 0;
    on(Clock::today(), [&](Transaction &t) {
      t.answer = [=](const Question &q) {
        if (q.kind == Question::EitherWay) asked << q.text;
        return matter == Matter::Same ? QList<int>{0} : QList<int>();
      };
      valid = c.write(t);
    });
    return valid;
  }
  static qint64 claimAgain(
      Month served, Period::Code period, Matter matter = Matter::Same, qint64 share = 80) {
    const qint64 record = recordOf(A, served);
    const bool unsent =
        connection->integer("select count(*) from SERVICE_MIKEIJOU where NO_ID = :NO", {{"NO", record}});
    RecordCorrection c(unsent ? Reclaim : Returned, record);
    c.record.set("HOKEN_RITU", share);
    c.setPeriod(0, period);
    return storeAs(matter, c);
  }
  static qint64 forgottenJune() {
    const Row line = connection->row("select first 1 * from SERVICE_TEIKYOU where TUKI = 5");
    RecordCorrection c(NewTemporary);
    c.chooseUser(A);
    c.record.set("TUKI", 6);
    c.addLine(asVoucherLine(line));
    c.setPeriod(0, Period::Full);
    return storeAs(Matter::Same, c);
  }
  static Yen billOf(Month served) {
    confirm(served);
    build(served);
    return connection->integer(
        "select ZAN_GAKU from RIYOU_SEIKYUWORK where HON_CODE = 11 and FIRST_DAY = :FIRST",
        {{"FIRST", served.first()}});
  }
};
QStringList ByHand::asked;

TEST_F(ByHand, whatARecordSaysAgainIsChargedOnce) {
  const QString june600 = "6月は半月のため";
  const struct {
    const char *course;
    std::function<void()> happens;
    Yen due;  // by the next bill
    int questions;
  } cases[]{
      {"it is half a month, as on the bill",
          [&] {
            correctBill(june, 1800, june600);
            claimAgain(june, Period::Half);
          },
          3000, 1},
      {"the bill was lowered by less",
          [&] {
            correctBill(june, 1900, june600);
            claimAgain(june, Period::Half);
          },
          3000, 1},
      {"the bill was lowered by more: the rest had another reason",
          [&] {
            correctBill(june, 1500, june600);
            claimAgain(june, Period::Half);
          },
          2700, 1},
      {"it is another matter, and stays so when the record is saved again",
          [&] {
            correctBill(june, 1800, "破損");
            claimAgain(june, Period::Half, Matter::Another);
            claimAgain(june, Period::Half, Matter::Another);
          },
          2400, 1},
      {"half a month is a full one after all",
          [&] {
            correctBill(june, 1800, june600);
            claimAgain(june, Period::Half);
            claimAgain(june, Period::Full);
          },
          3600, 1},
      {"June is at 30 %, and so is May: one correction for both",
          [&] {
            correctBill(june, 3600, "5月と6月は3割");
            claimAgain(may, Period::Full, Matter::Same, 70);
            claimAgain(june, Period::Full, Matter::Same, 70);
          },
          4800, 2},
      {"June was forgotten, put on the bill by hand, and claimed by a temporary voucher",
          [&] {
            start(true);
            correctBill(june, 2400, "6月分");
            forgottenJune();
          },
          2400, 1},
      {"that voucher is deleted again",
          [&] {
            start(true);
            correctBill(june, 2400, "6月分");
            const qint64 voucher = forgottenJune();
            on(Clock::today(), [=](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(voucher)); });
          },
          2400, 1},
      {"half of June was claimed, and the bill raised by hand",
          [&] {
            claimAgain(june, Period::Half);
            EXPECT_EQ(billOf(july), 3000);
            correctBill(july, 3600, "6月は全月");
            claimAgain(june, Period::Full);
          },
          4800, 1},
      {"the correction is changed after the re-claim",
          [&] {
            correctBill(june, 1800, june600);
            claimAgain(june, Period::Half);
            Record bill("RIYOU_SEIKYU_TEISEI");
            addBillRules(bill);
            bill.load("select * from RIYOU_SEIKYU_TEISEI");
            bill.set("ZAN_GAKU", 2100);
            on(Clock::today(), [&](Transaction &t) { storeBillCorrections(t, bill, june); });
          },
          3000, 1},
      {"the bill is charged 500 for damage later: these stay",
          [&] {
            correctBill(june, 1800, june600);
            correctJuneAgain(2300, "破損", "別の訂正を追加");
            EXPECT_TRUE(Payments::reissuedInvoice(july, A).says("-100 円"));
            claimAgain(june, Period::Half);
          },
          3500, 1},
      {"the damage is found after the re-claim",
          [&] {
            correctBill(june, 1800, june600);
            claimAgain(june, Period::Half);
            correctJuneAgain(2300, "破損", "別の訂正を追加");
          },
          3500, 1},
      {"the damage is taken back",
          [&] {
            correctBill(june, 1800, june600);
            correctJuneAgain(2300, "破損", "別の訂正を追加");
            Clock::set({2026, 7, 12});
            correctJuneAgain(1800, "破損");
            claimAgain(june, Period::Half);
          },
          3000, 1},
      {"damage costs as much as half of June",
          [&] {
            correctBill(june, 1800, june600);
            correctJuneAgain(2400, "破損", "別の訂正を追加");
            claimAgain(june, Period::Half);
          },
          3600, 1},
      {"a slip of the hand is put right, at once and later",
          [&] {
            correctBill(june, 1900, june600);
            correctJuneAgain(1700, june600);
            Clock::set({2026, 7, 12});
            correctJuneAgain(1800, "6月は半月", "前の訂正を直す");
            claimAgain(june, Period::Half);
          },
          3000, 1},
      {"he was let off half of June when he paid",
          [&] {
            letOff(600);
            claimAgain(june, Period::Half);
          },
          1200, 1},
      {"that discount was for something else, and half a month a slip",
          [&] {
            letOff(600);
            claimAgain(june, Period::Half, Matter::Another);
            claimAgain(june, Period::Full, Matter::Another);
          },
          1200, 1},
      {"the correction came after the next bill, and has changed nothing",
          [&] {
            EXPECT_EQ(billOf(july), 3600);
            correctBill(june, 1800, june600);
            claimAgain(june, Period::Half);
          },
          4200, 0},
      {"nor does it take back what he was let off",
          [&] {
            letOff(600);
            EXPECT_EQ(billOf(july), 1200);
            correctBill(june, 1800, june600, {"同じ内容"});
          },
          2400, 0},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.course);
    if (&c != cases) SetUp();
    asked.clear();
    c.happens();
    EXPECT_EQ(billOf(Cycle::read().serviceMonth()), c.due);
    EXPECT_EQ(asked.size(), c.questions);
  }
}

// It was another matter after all. The red row that says so is no discount itself.
TEST_F(ByHand, aDiscountThatHoldsAgainIsAskedAboutOnce) {
  letOff(600);
  claimAgain(june, Period::Half);
  billOf(july);
  Clock::set({2026, 8, 10});
  Payments::PaymentCorrection takenBack(
      connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER" where HON_CODE = 11)"));
  takenBack.cancel();
  on(Clock::today(), [&](Transaction &t) { takenBack.write(t); });
  asked.clear();
  claimAgain(may, Period::Half, Matter::Another);
  EXPECT_EQ(asked.size(), 1);
}

// The payment was 100 yen less, and the bill that was lowered by the same another user's.
TEST_F(ByHand, aDiscountHoldsAgainWithItsBillAndItsPaymentCanBeCorrected) {
  const auto owed = [] { return Payments::debtor(A).integer("OWED"); };
  const QString reason = "6月は半月のため";
  letOff(600);
  const qint64 paid =
      connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER" where HON_CODE = 11)");
  correctBill(june, 1800, reason, {"同じ内容"});
  EXPECT_EQ(owed(), 0);
  const auto correct = [&](const QString &column, Yen amount) {
    Payments::PaymentCorrection c(paid);
    c.edited.set(column, amount);
    return refusal(Clock::today(), [&](Transaction &t) { c.write(t); });
  };
  EXPECT_EQ(correct("M_NYUKINGAKU", 1700), "");
  EXPECT_NE(correct("M_SYUKINNEBIKI", 500), "") << "600 of it are taken back";
  EXPECT_EQ(owed(), 100);
  correctJuneAgain(2100, reason);
  EXPECT_EQ(owed(), 100);
  correctJuneAgain(2400, "別の方の分でした", "前の訂正を直す");
  EXPECT_EQ(owed(), 100);
}

// Half of June is 600 yen. He is charged 100 of them for damage, on the same bill.
TEST_F(ByHand, theQuestionSaysWhatTheNextBillStillCorrects) {
  correctBill(june, 1900, "6月は半月、破損100円");
  claimAgain(june, Period::Half);
  EXPECT_TRUE(asked.last().endsWith("次の請求で残りの100円だけ減らします。"));
}

// Both had the list open. Whatever is typed over 1,800 yen would be lost.
TEST_F(ByHand, aCorrectionThatAColleagueHasFollowedUpIsNotChanged) {
  correctBill(june, 1800, "6月は半月のため");
  Record mine("RIYOU_SEIKYU_TEISEI"), next("RIYOU_SEIKYU_TEISEI");
  mine.load("select * from RIYOU_SEIKYU_TEISEI");
  next.start();
  takeBill(next, 0, mine);
  startNext(next, mine);
  correctJuneAgain(2300, "破損", "別の訂正を追加");
  for (Record *late : {&mine, &next}) {
    late->set("ZAN_GAKU", 1700);
    EXPECT_NE(refusal(Clock::today(), [&](Transaction &t) { storeBillCorrections(t, *late, june); }), "");
  }
  EXPECT_EQ(billOf(july), 3500);
}

// A bill lowered by hand and a write-off would both lower what is asked for.
TEST_F(ByHand, whatABillNoLongerAsksForIsNotWrittenOffToo) {
  Record a("SONKIN_MASTER");
  const auto mayWriteOff = [&](Matter matter) {
    run("delete from SONKIN_MASTER");
    a.start();
    put(a, 0,
        {{"HON_CODE", A}, {"NAME", "A"}, {"NEN", 2026}, {"TUKI", 6}, {"M_URIAGE", 600}, {"RIYUU", "死亡"}});
    return refusal(Clock::today(), [&](Transaction &t) {
      t.answer = [=](const Question &) { return matter == Matter::Same ? QList<int>{0} : QList<int>(); };
      checkApplication(a);
      applyForWriteOffs(t, a);
    });
  };
  correctBill(june, 1800, "死亡");
  EXPECT_TRUE(mayWriteOff(Matter::Same).contains("請求額を元に戻して"));
  EXPECT_EQ(mayWriteOff(Matter::Another), "");
  correctJuneAgain(0, "死亡");
  EXPECT_TRUE(mayWriteOff(Matter::Another).contains("2,400円減らしています。\n理由：死亡"));
  correctJuneAgain(2400, "死亡");
  EXPECT_EQ(mayWriteOff(Matter::Same), "");

  a.set("SYOUNIN_F", Approval::Approved);
  on(Clock::today(), [&](Transaction &t) { decideWriteOff(t, a.row()); });
  EXPECT_EQ(correctedOnNextBill(A), -600) << "so that nobody lowers the bill as well";
  dmdata.dmDEN_NO = recordOf(A, june);
  RecordCorrection half(Returned, recordOf(A, june));
  half.setPeriod(0, Period::Half);
  EXPECT_THROW(storeAs(Matter::Same, half), Refused);
}

TEST_F(ByHand, whoeverLeavesTheQuestionHasDecidedNothing) {
  correctBill(june, 1800, "6月は半月のため");
  dmdata.dmDEN_NO = recordOf(A, june);
  run("insert into SINSA_ZOUGEN_NAIYOU (D_N, HON_CODE, NEN, TUKI, HENREI_F) values (:NO, 11, 2026, 6, 1)");
  dmdata.dmMNO_ID = connection->integer("select NO_ID from SINSA_ZOUGEN_NAIYOU");
  operate({choose("車いす"), press("半月"), press("閉じる"), press("閉じる"), reads("理由：6月は半月のため"),
      key(Qt::Key_Escape), press("閉じる"), press("同じ内容")});
  EXPECT_TRUE(show<TSAISEIKYUGENFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(billOf(july), 3000);
}
}  // namespace claimTests
