// A claim and its case go through decisions, answers and payments: what is claimed, paid and charged in the
// end.
#include "claims/monthly/records.h"
#include "payments/corrections/payment_correction.h"
#include "payments/federation/result_files.h"
#include "payments/receivables/codes.h"
#include "payments/receivables/owed.h"
#include "tests/claims/as_read.h"
#include "tests/claims/reviewed.h"

namespace claimTests {
using namespace Correcting;

// A rents a bed and a wheelchair, and the insurance bears 80 %. May is claimed, and decided on from July.
struct Balance : Reviewed {
  void SetUp() override {
    Claim::SetUp();
    dmdata.signIn("手塚 誠一", 1, {});
    rentBedAndWheelchair();
    confirm(may);
    build(may);
    run("delete from DEN_SUB");
    confirm(june);
    Clock::set({2026, 7, 3});
  }

  // The federation decides, and its sheet adds up.
  static void decided(Month m, ReviewStep step, const Parameters &decision = {}) {
    sheet(m, {});
    decide(step, m, A, decision);
    ReviewSheet s(m);
    s.copy(s.row(),
        {{"JT_HENREIGAKU", "HENREI_GAKU"}, {"JT_HORIXYUGAKU", "HORIXYU_GAKU"},
            {"JT_ZOUGENGAKU", "ZOUGEN_GAKU"}, {"JT_FUXTUKATU_GAKU", "HORIXYU_FU_GAKU"},
            {"ZOUGEN_KEXTUTEI_GAKU2", "ZOUGEN_KEXTUTEI_GAKU"}, {"KAGO_SINSEI_GAKU2", "KAGO_SINSEI_GAKU"}});
    write(s);
    ASSERT_EQ(confirming(m), "");
  }
  static void cutTo(qint64 units) { decided(june, UnitChanges, {{"KAKUTEI_TANI", units}}); }
  static void juneIsPaid() {
    build(june);
    federationPays(june);
    Clock::set({2026, 8, 3});
  }
  static void reviewedAgain(Month m, qint64 units) { decided(m, Rereviews, {{"KEXTUTEI_TANI", units}}); }

  // "実績修正", with so many units for the wheelchair. Says why it is refused.
  static QString correct(Verdict::Code decision, qint64 wheelchair, qint64 share = 80) {
    return refusal(Clock::today(), [=](Transaction &t) {
      RecordCorrection c(Returned, recordOf(A, may), lineOf(A, decision));
      c.record.set("HOKEN_RITU", share);
      put(c.lines, 1, {{"STANI", wheelchair}, {"M_TANKA", 10 * wheelchair}});
      for (int i : {0, 1}) c.setPeriod(i, Period::Full);
      c.card.set("TEL", "0263");
      c.write(t);
    });
  }
  static QString paidBy(CostClass::Code payer, const CorrectionForm &form, qint64 line = 0) {
    return refusal(Clock::today(), [&](Transaction &t) {
      RecordCorrection c(form, recordOf(A, may), line);
      c.record.set("HIYOU_F", payer);
      for (int i : {0, 1}) {
        c.lines.set(i, "HIYOU_F", payer);
        c.setPeriod(i, Period::Full);
      }
      c.write(t);
    });
  }
  static QString withoutWheelchair(qint64 decision) {
    return refusal(Clock::today(), [=](Transaction &t) {
      RecordCorrection c(Returned, recordOf(A, may), decision);
      c.removeLine(1);
      c.write(t);
    });
  }
  static QString applying() {
    return refusal(Clock::today(), [](Transaction &t) { withdrawableClaim(t, A, may); });
  }
  static void isClaimedAgain() {
    confirm(july);
    build(july);
    sheet(july, {});
    EXPECT_EQ(confirming(july), "");
    federationPays(july);
    sheet(july + 1, {});
    EXPECT_EQ(confirming(july + 1), "");
    federationPays(july + 1);
  }
  // Applied for in September, and taken back in August's review. Gives the units that were asked back.
  static qint64 takenBack() {
    const qint64 units = applyForWithdrawal({2026, 9, 3}, A);
    confirm(july);
    build(july);
    decided(july + 1, Withdrawals);
    return units;
  }
  static void isPaidAgain() {
    federationPays(july + 1);
    confirm(july + 1);
    build(july + 1);
    sheet(july + 2, {});
    EXPECT_EQ(confirming(july + 2), "");
    federationPays(july + 2);
  }
  static void paymentWas(Yen insurance) {
    Payments::PaymentCorrection c(connection->integer("select max(NYUDEN_NO) from \"NYUKIN-MASTER\""));
    c.edited.set("KOKUHO_NYUKIN", insurance);
    write(c);
  }
  static void paymentNeverCame() {
    Payments::PaymentCorrection c(connection->integer("select max(NYUDEN_NO) from \"NYUKIN-MASTER\""));
    c.cancel();
    write(c);
  }
  // Claimed, paid, the user's share, and whether case and claim are open
  static QString standing() {
    const Row claim = connection->row("select * from SEIKYU_DATA");
    return QString("%1 %2 %3%4%5")
        .arg(claim.integer("KOKUKOUHI_SEIKYU"))
        .arg(claim.integer("KOKUKOUNYUKIN_GOUKEI"))
        .arg(claim.integer("RIYOUSA_SEIKYU"))
        .arg(claim.integer("KOKUKOUHI_ZAN") ? " open" : "", openCases().isEmpty() ? "" : " case");
  }
};

TEST_F(Balance, aCaseIsOpenUntilItsClaimIsSettledHoweverThatComesAbout) {
  const struct {
    const char *course;
    std::function<void()> happens;
    const char *expected;
  } cases[]{
      {"held, revived, and still corrected",
          [] {
            decided(june, Returns, {{"HENREI_F", Verdict::Held}});
            juneIsPaid();
            decided(july, Revivals);
            EXPECT_TRUE(correct(Verdict::Held, 600).startsWith("保留の復活"));
            federationPays(july);
            EXPECT_TRUE(correct(Verdict::Held, 600).startsWith("保留の復活"));
          },
          "12800 12800 3200"},
      {"held, claimed again, and then both revived and returned",
          [] {
            decided(june, Returns, {{"HENREI_F", Verdict::Held}});
            EXPECT_EQ(correct(Verdict::Held, 600), "");
            juneIsPaid();
            sheet(july, {});  // tells both
            decide(Returns, july, A, {{"HENREI_F", Verdict::Returned}});
            decided(july, Revivals);
            EXPECT_TRUE(correct(Verdict::Returned, 600).startsWith("保留の復活"));
            federationPays(july);
          },
          "12800 12800 3200"},
      {"held, paid by the user alone, and revived all the same",
          [] {
            decided(june, Returns, {{"HENREI_F", Verdict::Held}});
            EXPECT_EQ(paidBy(CostClass::SelfPay, Returned, lineOf(A, Verdict::Held)), "");
            juneIsPaid();
            decided(july, Revivals);
            federationPays(july);
            EXPECT_EQ(standing(), "0 12800 16000 open case");
            on({2026, 9, 3}, [](Transaction &t) { withdrawableClaim(t, A, may); });
            EXPECT_EQ(takenBack(), 1600) << "what was paid, and not what stands";
            EXPECT_EQ(paidBy(CostClass::Insured, PaidAlone), "");
            isPaidAgain();
          },
          "12800 12800 3200"},
      {"held, revived in part, and accepted like a cut",
          [] {
            decided(june, Returns, {{"HENREI_F", Verdict::Held}});
            juneIsPaid();
            decided(july, Revivals, {{"TANI", 1000}});
            federationPays(july);
            EXPECT_EQ(standing(), "12800 8000 3200 open case");
            EXPECT_TRUE(correct(Verdict::Held, 600).startsWith("増減の場合"));
            EXPECT_EQ(withoutWheelchair(lineOf(A, Verdict::Held)), "");
            EXPECT_EQ(applying(), "");
          },
          "8000 8000 2000"},
      {"paid, as the notice says, but it never arrived",
          [] {
            sheet(june, {});
            EXPECT_EQ(confirming(june), "");
            EXPECT_TRUE(paidBy(CostClass::Insured, PaidAlone).contains("審査と入金を待ち"));
            juneIsPaid();
            EXPECT_TRUE(paidBy(CostClass::Insured, PaidAlone).contains("過誤申請をしてください"));
            paymentNeverCame();
            EXPECT_TRUE(applying().contains("自己負担分の訂正"));
            EXPECT_EQ(paidBy(CostClass::Insured, PaidAlone), "");
            EXPECT_TRUE(applying().contains("臨時・再請求伝票訂正"));
            isClaimedAgain();
          },
          "12800 12800 3200"},
      {"cut, given back, and still corrected",
          [] {
            cutTo(1500);
            juneIsPaid();
            EXPECT_EQ(standing(), "12800 12000 3200 open case");
            reviewedAgain(july, 1600);
            EXPECT_TRUE(correct(Verdict::UnitsChanged, 500).startsWith("実績は、決定された単位"));
            federationPays(july);
            EXPECT_TRUE(offered(Rereviews, july + 1).isEmpty());
          },
          "12800 12800 3200"},
      {"cut, half given back, and corrected to what stands",
          [] {
            cutTo(1500);
            juneIsPaid();
            reviewedAgain(july, 1550);
            EXPECT_TRUE(correct(Verdict::UnitsChanged, 500).startsWith("増減の場合"));
            EXPECT_EQ(correct(Verdict::UnitsChanged, 550), "");
            federationPays(july);
          },
          "12400 12400 3100"},
      {"cut, and accepted, but not with another share",
          [] {
            cutTo(1500);
            EXPECT_TRUE(correct(Verdict::UnitsChanged, 500, 70).startsWith("決定された単位"));
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            juneIsPaid();
          },
          "12000 12000 3000"},
      {"returned, and claimed again with another share",
          [] {
            decided(june, Returns, {{"HENREI_F", Verdict::Returned}});
            EXPECT_EQ(correct(Verdict::Returned, 600, 70), "");
          },
          "11200 0 4800 open case"},
      {"cut to nothing, paid by the user alone, and given back",
          [] {
            cutTo(0);
            const qint64 cut = lineOf(A, Verdict::UnitsChanged);
            EXPECT_EQ(paidBy(CostClass::SelfPay, Returned, cut), "");
            juneIsPaid();
            EXPECT_TRUE(paidBy(CostClass::Insured, PaidAlone).startsWith("増減の場合"));
            reviewedAgain(july, 1600);
            EXPECT_EQ(paidBy(CostClass::Insured, Returned, cut), "");
            federationPays(july);
          },
          "12800 12800 3200"},
      {"cut, accepted after the build, and paid",
          [] {
            cutTo(1500);
            build(june);
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            EXPECT_TRUE(paidBy(CostClass::Insured, PaidAlone).contains("審査と入金を待ち"));
            federationPays(june);
            EXPECT_TRUE(paidBy(CostClass::Insured, PaidAlone).contains("過誤申請をしてください"));
            EXPECT_EQ(applying(), "");
          },
          "12000 12000 3000"},
      {"paid by the result files, while its review goes on",
          [] {
            build(june);
            on({2026, 7, 25}, [](Transaction &t) { Payments::bookFromResults(t); });
            EXPECT_TRUE(applying().contains("審査と入金を待ち"));
            sheet(june, {});
            EXPECT_EQ(confirming(june), "");
            EXPECT_EQ(applying(), "");
          },
          "12800 12800 3200"},
      {"cut, accepted and paid, then given back",
          [] {
            cutTo(1500);
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            EXPECT_EQ(rows("select TEL from HON_MASTER where HON_CODE = 11"), "0263\n");
            RecordCorrection changed(Reclaim, recordOf(A, may));  // to other units than were decided
            changed.removeLine(0);
            EXPECT_TRUE(
                refusal(Clock::today(), [&](Transaction &) { changed.check(); }).startsWith("増減の場合"));
            juneIsPaid();
            EXPECT_EQ(standing(), "12000 12000 3000");
            reviewedAgain(july, 1600);
            federationPays(july);
            EXPECT_EQ(standing(), "12000 12800 3000 open case");
            EXPECT_EQ(correct(Verdict::UnitsChanged, 600), "");
          },
          "12800 12800 3200"},
      {"cut, accepted and paid, then given back, and applied for",
          [] {
            cutTo(1500);
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            juneIsPaid();
            reviewedAgain(july, 1600);
            federationPays(july);
            takenBack();
            EXPECT_EQ(standing(), "12000 0 3000 open case") << "all that was paid is taken back";
            RecordCorrection again(TakenBack, recordOf(A, may), lineOf(A, Verdict::TakenBack));
            store(again);
            isPaidAgain();
          },
          "12000 12000 3000"},
      {"its payment is corrected",
          [] {
            cutTo(1500);
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            juneIsPaid();
            paymentWas(12800);
            EXPECT_TRUE(correct(Verdict::UnitsChanged, 500).endsWith("過誤申請をしてください。"));
            paymentWas(12000 - 90);
            EXPECT_TRUE(correct(Verdict::UnitsChanged, 500).contains("必要ありません。"));
          },
          "12000 11910 3000 open case"},
      {"its payment is corrected beside an application, which is withdrawn",
          [] {
            cutTo(1500);
            EXPECT_EQ(correct(Verdict::UnitsChanged, 500), "");
            juneIsPaid();
            applyForWithdrawal(Clock::today(), A);
            paymentWas(12000 - 90);
            on(Clock::today(), [](Transaction &t) { deleteApplication(t, lineOf(A, Verdict::AppliedFor)); });
          },
          "12000 11910 3000 open case"},
      {"taken back, and its payment corrected twice beside another decision, which is taken out",
          [] {
            sheet(june, {});
            EXPECT_EQ(confirming(june), "");
            juneIsPaid();
            applyForWithdrawal({2026, 8, 3}, A);
            decided(july, Withdrawals);
            RecordCorrection again(TakenBack, recordOf(A, may), lineOf(A, Verdict::TakenBack));
            store(again);
            federationPays(july);
            confirm(july);
            build(july);
            sheet(july + 1, {});
            decide(Returns, july + 1, A, {{"HENREI_F", Verdict::Returned}});
            paymentWas(-5);
            paymentWas(-12800);
            Registration returns(Returns, july + 1);
            returns.lines.remove(0);
            write(returns);
          },
          "12800 0 3200 open case"},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.course);
    if (&c != cases) SetUp();
    c.happens();
    EXPECT_EQ(standing(), c.expected);
    if (HasFatalFailure()) return;
  }
}

TEST_F(Balance, aMonthThatCameToNothingTakesItsGoodsAgain) {
  const Rows goods = connection->rows("select * from SERVICE_TEIKYOU where TUKI = 5 order by NO_ID");
  const auto answer = [](const std::function<void(RecordCorrection &)> &change) {
    return refusal(Clock::today(), [&](Transaction &t) {
      RecordCorrection c(Returned, recordOf(A, may), lineOf(A, Verdict::UnitsChanged));
      change(c);
      c.write(t);
    });
  };
  cutTo(0);
  EXPECT_EQ(answer([](RecordCorrection &c) {
    while (c.lines.size()) c.removeLine(0);
  }),
      "");
  juneIsPaid();
  reviewedAgain(july, 1600);
  EXPECT_EQ(answer([&](RecordCorrection &c) {
    for (const Row &line : goods) {
      c.addLine(asVoucherLine(line));
      c.setPeriod(c.lines.size() - 1, Period::Full);
    }
  }),
      "");
  federationPays(july);
  EXPECT_EQ(standing(), "12800 12800 3200");
}

TEST_F(Balance, whatTheUserPaysAloneSinceItsReturnNeedsNoCertification) {
  decided(june, Returns, {{"HENREI_F", Verdict::Returned}});
  EXPECT_EQ(paidBy(CostClass::SelfPay, Returned, lineOf(A, Verdict::Returned)), "");
  run("update HON_MASTER set NINTEI_F = null, KAIGONINTEI_DAY1 = null, KAIGONINTEI_DAY2 = null");
  RecordCorrection c(Reclaim, recordOf(A, may));
  c.setPeriod(0, Period::Half);
  c.typed.set("RIYUU", "その他");
  EXPECT_EQ(refusal(Clock::today(), [&](Transaction &) { c.check(); }), "");
}

// A temporary voucher, too: nothing of it was sent.
TEST_F(Balance, aHoldThatWaitsForItsCertificationIsDeletedButNotClaimed) {
  Claim::SetUp();
  rentBedAndWheelchair();
  confirm(may);
  RecordCorrection c(LastMonth, recordOf(A, may));
  put(c.record, 0, {{"NIN_SINSEI_F", Certification::Pending}, {"HIYOU_F", CostClass::AppliedFor}});
  put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 8}, {"FB_MESSAGE", "申請中"}});
  c.record.set("NINTEI_F", {});
  c.hold();
  store(c);
  RecordCorrection fresh(FreshHold, recordOf(A, may));
  put(fresh.typed, 0, {{"chosen", Chosen::Claim}, {"RIYUU", "その他"}});
  EXPECT_TRUE(refusal(Clock::today(), [&](Transaction &) { fresh.check(); }).contains("申請中の場合"));
  build(may);
  RecordCorrection held(HeldMonth, recordOf(A, may));
  held.typed.set("chosen", Chosen::ClaimOfHeld);
  EXPECT_TRUE(refusal(Clock::today(), [&](Transaction &) { held.check(); }).contains("申請中の場合"));
  run("update SERVICE_MASTER set SAI_GEN_F = 1");
  on(Clock::today(), [](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOf(A, may))); });
  EXPECT_EQ(rows("select count(*) from HORIXYU_RIST"), "0\n");
}

TEST_F(Balance, theOverdueListTellsWhatIsOpenOnTheClaimOfACase) {
  const auto overdue = [] {
    Yen all = 0;
    for (const Row &r : overdueCollections(0))
      if (r.integer("SOURCE") == OwedOn::Claim) all += r.integer("SEIKYU_ZAN");
    return all;
  };
  cutTo(1500);
  EXPECT_EQ(overdue(), 800);  // the rest comes with June's payment
  juneIsPaid();
  EXPECT_EQ(overdue(), 800);
  SetUp();
  decided(june, Returns, {{"HENREI_F", Verdict::Returned}});
  EXPECT_EQ(correct(Verdict::Returned, 200), "");
  EXPECT_EQ(overdue(), 9600);
}

TEST_F(Balance, eachPayerGetsBackWhatHeHasPaid) {
  Claim::SetUp();
  insureAll();  // with a share of 80
  run("delete from DEN_SUB");
  run("update HON_MASTER set SEIKATUHOGO_F = 2 where HON_CODE = 11");
  rent(A, 1000, 10000, {{"SEIKATUHOGO_F", Assistance::BesideInsurance}});
  confirm(may);
  build(may);
  confirm(june);
  sheet(june, {});
  EXPECT_EQ(confirming(june), "");
  juneIsPaid();
  const QString paid = "select KOKU_NYUKIN, KOUHI_NYUKIN from SEIKYU_DATA where TUKI = 5";
  EXPECT_EQ(rows(paid), "8000 2000\n");
  applyForWithdrawal(Clock::today(), A);
  decided(july, Withdrawals);
  EXPECT_EQ(rows(paid), "0 0\n");
}

// One of 2,000 yen for the user, which is returned and deleted on 4 July.
TEST_F(Balance, aDeletedVoucherIsOnTheNextBill) {
  run("update SERVICE_MASTER set AKA_KURO_F = 4, SAI_GEN_F = 1");
  decided(june, Returns, {{"HENREI_F", Verdict::Returned}});
  on({2026, 7, 4}, [](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOf(A, may))); });
  build(june);
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 A 3200 -3200 0 0\n");
  EXPECT_EQ(standing(), "0 0 0");
}
}  // namespace claimTests
