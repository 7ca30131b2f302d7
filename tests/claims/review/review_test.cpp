// Four claims for May go through the reviews of June and July.
#include "claims/monthly/doors.h"
#include "claims/review/screens.h"
#include "payments/corrections/payment_correction.h"
#include "tests/claims/reviewed.h"

namespace claimTests {
struct Review : Reviewed {
  void SetUp() override {
    Claim::SetUp();
    dmdata.signIn("手塚 誠一", 1, {});
    run("delete from DEN_SUB");
    insureAll();
    run("update HON_MASTER set HOKEN_RITU = iif(HON_CODE = 12, 80, 90), SEIKATUHOGO_F = iif(HON_CODE = 14, 2,"
        " 1), FUTANSYA_NO = '12200001', JIXYUKIXYUUSYA_NO = '1234567', NAME = '利用者' || NAME, NINTEI_F = "
        "iif(HON_CODE = 12, '12', '22') where HON_CODE > 1");
    rent(A, 1200, 12000);
    rent(B, 1000, 10000);
    rent(C, 600, 6000,
        {{"HINMEI", "車いす"}, {"SYOHIN_CODE", 600}, {"SERVISE_CODE", "171001"}, {"RENTARU_NISUU", 31},
            {"RENTARU_KIKAN", "全月"}, {"MITUMORI_F", Stage::Ordered}});
    rent(D, 500, 5000, {{"SEIKATUHOGO_F", Assistance::BesideInsurance}});
    confirm(may);
    build(may);
    run("delete from DEN_SUB");  // June brings no claims of its own
    confirm(june);
    Clock::set({2026, 7, 3});
  }

  static void reviewJune() {
    sheet(june, {{"HENREI_GAKU", 600}, {"ZOUGEN_GAKU", -100}, {"HORIXYU_GAKU", 500}});
    decide(Returns, june, C, {{"HENREI_F", Verdict::Returned}});
    decide(Returns, june, D, {{"HENREI_F", Verdict::Held}});
    decide(UnitChanges, june, B, {{"KAKUTEI_TANI", 900}});
    ASSERT_EQ(confirming(june), "");
  }
  static void claimAgain(const CorrectionForm &how, User user, Verdict::Code kind) {
    RecordCorrection c(how, recordOf(user, may), lineOf(user, kind));
    store(c);
  }
  static void augustIsPaidAsClaimed() {
    confirm(july);
    build(july);
    sheet(july + 1, {});
    EXPECT_EQ(confirming(july + 1), "");
    federationPays(july + 1);
  }
  static QString archive(Month m) {
    return rows(
        "select right(NAME, 1), BIKOU, SINSA_TANI, KOKUHO_SEIKYU, KOUHI_SEIKYU, HOKENSYA_FUTANGAKU,"
        " NYUKIN_YOTEI_DAY from SEIKYU_NYUKIN_HOKAN where extract(month from FIRST_DAY) = " +
        QString::number(m.month) + " order by 1");
  }
};

TEST(UnitValue, FollowsTheShareUnlessPublicFundsPay) {
  const struct {
    qint64 assistance, share, insurance, funds;
  } cases[]{{1, 90, 2250, 0}, {1, 80, 2000, 0}, {1, 70, 1750, 0}, {2, 90, 2250, 250}, {3, 0, 0, 2500}};
  for (const auto &c : cases) {
    const UnitValue v = unitValue(250, c.assistance, c.share);
    EXPECT_EQ(std::pair(v.insurance, v.funds), std::pair(c.insurance, c.funds));
  }
}

TEST_F(Review, AMonthIsRegisteredAndConfirmedThroughTheScreens) {
  const auto line = [](const QString &user) {
    return QList<Step>{press("追加"), openPicker("氏名"), choose(user)};
  };
  const auto total = [](const QString &group, const QString &units) {
    return QList<Step>{within(group, type("件数", "1")), within(group, type("単位", units))};
  };
  const auto refused = [](const QString &button, const QString &why) {
    return QList<Step>{press(button), reads(why), press("OK")};
  };
  const QString last = "⑦国保審査結果確定";
  EXPECT_THROW(sheet(june, {{"HENREI_GAKU", -600}}), Refused);
  operate(
      refused("②返戻保留登録", "先におこなってください") + refused(last, "審査決定が、登録されていません") +
      QList<Step>{press("①介護保険審査決定増減単位登録")} + total("返戻", "600") + total("査定増減", "-100") +
      total("保留分", "500") + QList<Step>{press("閉じる")} + refused(last, "①の合計　600") +
      QList<Step>{press("②返戻保留登録")} + refused("閉じる", "登録がされていません") + line("利用者C") +
      refused("閉じる", "返戻もしくは、保留を選択してください") +
      QList<Step>{press("返戻"), openPicker("内容"), choose("台帳なし"), press("閉じる")} + line("利用者C") +
      QList<Step>{press("保留"), type("内容", "二重")} +
      refused("閉じる", "利用者と実績月が、重複しています") + line("利用者D") +
      QList<Step>{press("保留"), type("内容", "給付管理票なし"), press("閉じる"), reads("返 戻 保 留"),
          press("閉じる")} +
      refused(last, "審査増減内容が") + QList<Step>{press("③増減単位決定通知登録")} + line("利用者B") +
      QList<Step>{type("確定単位数", "900"), type("内容", "計画超過"), press("閉じる"),
          reads("審査増減登録画面"), press("閉じる"), press(last), press("OK"), reads("保険者負担額 18,000"),
          press("保険者別"), reads("合計 18,000"), press("閉じる"), reads("国保審査結果確定確認"),
          press("閉じる")});
  EXPECT_TRUE(show<TKOKUHO_SINSA_MENYUFRM>(nullptr));
  ASSERT_TRUE(allDone());
  EXPECT_EQ(archive(june), "A - 1200 10800 0 10800 07/31\nB 増減 900 7200 0 7200 07/31\n");
  EXPECT_EQ(rows("select YOBOU_F from SEIKYU_NYUKIN_HOKAN order by NAME"), "1\n2\n");
  EXPECT_EQ(rows("select SEIKYU_SA_KEN, SEIKYU_SA_GAKU from SINSA_ZOUGEN_MASTER"), "3 1000\n");
  EXPECT_EQ(rows("select SINSA_TUKI, KOKUHO_SINSA_F, CHAN_F, K_MENYU_DAY from SERVICEDAY"), "7 2 1 07/01\n");
  EXPECT_EQ(openCases(), "B 3\nC 1\nD 2\n");
  EXPECT_EQ(confirming(june), "審査結果は、すでに確定済みです");

  // A, which is paid, is applied for; the care manager whom C had in May is asked.
  build(june);
  federationPays(june);
  run("update HON_MASTER set SYISETU_CODE = 104 where HON_CODE = 13");
  run("update SISETU_T set SYSSETU_NME = 'ケアプラン ルリ' where SYSETU_CODE = 101");  // by its name of today
  operate({press("過誤申請追加"), type("コード", "12"), pickIn("実績月", "2026"), key(Qt::Key_Tab), keys("5"),
      press("呼出"), reads("国保からの入金が完了されていない"), press("OK"), type("コード", "11"),
      press("呼出"), press("印刷"), reads("過誤申し立て事由を選択してください"), press("OK"),
      openPicker("過誤申立事由"), choose("請求誤りによる実績取り下げ"), press("印刷"), reads("10,800 円"),
      closeWindow(), press("印刷しない"), choose("利用者C"), pickIn("原因", "未確定"), press("実績修正"),
      reads("当社誤りではない"), press("OK"), press("お問い合わせ依頼"), reads("ケアプラン ルリ"),
      press("印刷"), reads("2026年8月3日までに"), closeWindow(), press("発行済みにする"), reads("問合わせ中"),
      press("閉じる")});
  show<TKOKUHO_MIKETU_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(openCases(), "A 8\nB 3\nC 1\nD 2\n");

  Clock::set({2026, 8, 3});
  sheet(july, {{"HORIXYU_FU_KEN", 1}, {"HORIXYU_FU_GAKU", 500}, {"ZOUGEN_KEXTUTEI_KEN2", 1},
                  {"ZOUGEN_KEXTUTEI_GAKU", 800}, {"KAGOSINSEI_KEN", 1}, {"KAGO_SINSEI_GAKU", -10800}});
  operate(QList<Step>{press("④保留復活登録"), press("追加"), key(Qt::Key_Return), choose("利用者D")} +
          QList<Step>{press("閉じる"), press("追加"), openPicker("氏名"), reads("保留中の登録は、ありません"),
              press("OK"), closeWindow(), reads("保留復帰登録画面"), press("閉じる"),
              press("⑤介護給付費再審査決定通知")} +
          QList<Step>{press("追加"), key(Qt::Key_Return), choose("利用者B"), reads("当初審査単位"),
              keys("1000"), press("閉じる"), reads("介護給付再調査決定通知書"), press("閉じる")} +
          refused(last, "過誤決定登録が") + QList<Step>{press("⑥過誤給付費過誤決定通知書")} +
          line("利用者A") +
          QList<Step>{openPicker("過誤申立事由"), choose("請求誤りによる実績取り下げ"), press("閉じる"),
              reads("介護給付費過誤決定通知書"), press("閉じる"), press(last), press("OK"), reads("過誤調整"),
              press("閉じる")});
  show<TKOKUHO_SINSA_MENYUFRM>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(archive(july),
      "A 過誤調整 - -10800 0 -10800 -\nB 再審査増減決定 - 800 0 800 -\nD 保留復帰 500 4500 500 5000 08/31\n");
  EXPECT_EQ(openCases(), "A 4\nA 8\nB 3\nC 1\nD 2\n");
  dmdata.dmM_NEN = 2026;
  dmdata.dmM_TUKI = 7;
  operate({reads("再審査"), reads("100"), press("閉じる")});  // what the re-review has added
  show<TSINSA_KEXTUTEI_KENFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_TRUE(offered(Rereviews, july + 1).isEmpty());

  // The application and its decision lead to the same re-claim, and close together when that is paid.
  const auto applicationOpens = [](const QString &editor) {
    operate(
        {choose("過誤申立"), reads(editor), closeWindow(), reads("国保未決請求処理進捗"), press("閉じる")});
    show<TKOKUHO_MIKETU_FRM>(nullptr);
    EXPECT_TRUE(allDone());
  };
  applicationOpens("過 誤 再 請 求");
  run("update SERVICE_MASTER set NIN_SINSEI_F = 2 where HON_CODE = 11");  // a pending certification holds it
  claimAgain(Correcting::TakenBack, A, Verdict::TakenBack);
  applicationOpens("過 誤 再 請 求");
  run("update SERVICE_MASTER set NIN_SINSEI_F = 1 where HON_CODE = 11");
  claimAgain(Correcting::TakenBack, A, Verdict::TakenBack);
  applicationOpens("過誤再請求変更");
  EXPECT_THROW(claimAgain(Correcting::TakenBack, A, Verdict::AppliedFor), Refused);  // answered already
  federationPays(july);
  EXPECT_EQ(openCases(), "A 4\nA 8\nC 1\n");
  augustIsPaidAsClaimed();
  EXPECT_EQ(openCases(), "C 1\n");
}

TEST_F(Review, AReturnedClaimIsCorrectedClaimedAgainInTheNextMonthAndPaid) {
  const QString claim =
      "select M_TUKI, KOKUHO_SEIKYU, KOKU_NYUKIN, KOKUKOUHI_ZAN, NYUKIN_F from SEIKYU_DATA"
      " where HON_CODE = 13";
  reviewJune();
  operate({choose("利用者C"), pickIn("原因", "当社"), press("閉じる"), choose("利用者C"), press("実績修正"),
      reads("2026年5月実績分"), choose("車いす"), press("半月"), press("閉じる"), reads("2026年5月実績分"),
      press("閉じる"), reads("レンタル訂正印刷"), closeWindow(), reads("修正済み"), press("閉じる")});
  show<TKOKUHO_MIKETU_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  build(june);
  federationPays(june);
  EXPECT_EQ(openCases(), "B 3\nC 1\nD 2\n");

  confirm(july);
  sheet(july, {});
  EXPECT_EQ(confirming(july), "");
  EXPECT_EQ(archive(july), "C - 300 2700 0 2700 08/31\n");
  build(july);
  federationPays(july);
  EXPECT_EQ(rows(claim), "7 2700 2700 0 2\n");
  dmdata.dmM_NEN = 2026;
  dmdata.dmM_TUKI = 6;
  operate({reads("2026年7月再請求"), press("閉じる")});
  show<TSINSA_KEXTUTEI_KENFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(openCases(), "B 3\nD 2\n");
  confirm(july + 1);
  build(july + 1);  // the federation still owes B's cut and D's hold
  EXPECT_EQ(
      rows("select ZAN from URIKAKE_MASTER where HON_CODE = 1 and FIRST_DAY = date '2026-08-01'"), "5800\n");
}

TEST_F(Review, AReturnThatWasTheCareManagersFaultIsClaimedAgainAsItWas) {
  const QString again = "そのまま再請求";
  reviewJune();
  operate({mark("利用者D"), press(again), reads("国保連が保留を復活させます"), press("OK"), choose("利用者C"),
      pickIn("原因", "ケアマネ"), press("実績修正"), reads(again), press("OK"), closeWindow(),
      mark("利用者C"), press(again), reads("利用者C様の2026年5月提供分"), press("OK"),
      reads("再請求登録済み"), press(again), reads("次の「請求データ作成」で、もう一度請求されます"),
      press("OK"), choose("利用者C"), press("実績修正"), reads("過誤再請求変更"), closeWindow(),
      press("閉じる")});
  show<TKOKUHO_MIKETU_FRM>(nullptr);
  ASSERT_TRUE(allDone());
  build(june);
  federationPays(june);
  confirm(july);
  sheet(july, {});
  EXPECT_EQ(confirming(july), "");
  EXPECT_EQ(archive(july), "C - 600 5400 0 5400 08/31\n");
}

TEST_F(Review, ARaisedClaimStaysOpenUntilTheUserOwesHisShareOfIt) {
  sheet(june, {{"ZOUGEN_GAKU", 100}});
  decide(UnitChanges, june, B, {{"KAKUTEI_TANI", 1100}});
  ASSERT_EQ(confirming(june), "");
  build(june);
  federationPays(june);
  const QString claim =
      "select SAISEI, KOKUHO_SEIKYU, RIYOUSA_SEIKYU, KOKUKOUHI_ZAN from SEIKYU_DATA where HON_CODE = 12";
  EXPECT_EQ(rows(claim), "- 8000 2000 -800\n");
  EXPECT_EQ(openCases(), "B 3\n");
  applyForWithdrawal({2026, 8, 3}, B);
  RecordCorrection c(Correcting::Returned, recordOf(B, may), lineOf(B, Verdict::UnitsChanged));
  put(c.lines, 0, {{"STANI", 1100}, {"M_TANKA", 11000}});
  c.setPeriod(0, Period::Full);
  store(c);
  EXPECT_EQ(rows(claim), "増額 8800 2200 0\n");
  EXPECT_EQ(openCases(), "B 8\n");

  sheet(july, {{"KAGOSINSEI_KEN", 1}, {"KAGO_SINSEI_GAKU", -8800}});
  decide(Withdrawals, july, B);  // of the claim as it was raised
  ASSERT_EQ(confirming(july), "");
  federationPays(july);
  EXPECT_EQ(rows(claim), "増額 8800 2200 8800\n");
}

TEST_F(Review, AWithdrawnMonthIsNotClaimedAgainWhileItsDecisionCanBeRemoved) {
  reviewJune();
  build(june);
  federationPays(june);
  applyForWithdrawal({2026, 8, 3}, A);
  sheet(july, {});
  const QString standing =
      "select FUBI_TAIYOU, FUBI_SINTIXYOKU, NIXYURIXYOKU_DAY from SINSA_ZOUGEN_NAIYOU"
      " where HENREI_F = 8";
  const QString asApplied = rows(standing);
  decide(Withdrawals, july, A);
  operate({choose("過誤申立"), reads("審査結果を確定してから"), press("OK"), press("閉じる")});
  show<TKOKUHO_MIKETU_FRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_NE(rows(standing), asApplied);
  Registration r(Withdrawals, july);
  r.lines.remove(0);
  write(r);
  EXPECT_EQ(rows(standing), asApplied);
}

// The re-claim has allowed for the take-back, so its payment
// lowered nothing: a correction still moves the claim.
TEST_F(Review, AMonthClaimedAnewFollowsTheCorrectionsOfItsTakeBack) {
  reviewJune();
  build(june);
  federationPays(june);
  applyForWithdrawal({2026, 8, 3}, A);
  sheet(july, {{"KAGOSINSEI_KEN", 1}, {"KAGO_SINSEI_GAKU", -10800}});
  decide(Withdrawals, july, A);
  ASSERT_EQ(confirming(july), "");
  claimAgain(Correcting::TakenBack, A, Verdict::TakenBack);
  federationPays(july);

  const auto paidAndOpen = [] {
    return rows(R"(
        select (select sum(M_NYUKINGOUKEI) from "NYUKIN-MASTER" where HON_CODE = 11), KOKUKOUNYUKIN_GOUKEI,
          KOKUKOUHI_ZAN, NYUKIN_F
        from SEIKYU_DATA where HON_CODE = 11)");
  };
  const auto correctLast = [&](Yen amount) {
    Payments::PaymentCorrection c(
        connection->integer(R"(select max(NYUDEN_NO) from "NYUKIN-MASTER" where HON_CODE = 11)"));
    if (amount)
      c.edited.set("KOKUHO_NYUKIN", amount);
    else
      c.cancel();
    write(c);
  };
  EXPECT_EQ(paidAndOpen(), "0 0 10800 1\n");
  correctLast(-10000);
  EXPECT_EQ(paidAndOpen(), "800 800 10000 1\n");
  confirm(july);
  build(july);
  confirm(july + 1);
  build(july + 1);  // from now on by red and black
  correctLast(-10500);
  EXPECT_EQ(paidAndOpen(), "300 300 10500 1\n");
  correctLast(0);
  EXPECT_EQ(paidAndOpen(), "10800 10800 0 2\n");
}

TEST_F(Review, AReclaimThatIsReturnedAgainIsNotExpected) {
  reviewJune();
  claimAgain(Correcting::Returned, C, Verdict::Returned);
  build(june);
  federationPays(june);
  Clock::set({2026, 8, 3});
  sheet(july, {{"HENREI_GAKU", 600}, {"HORIXYU_FU_GAKU", 500}});
  EXPECT_EQ(offered(Returns, july).size(), 2);  // the black record, not the red one, and D's hold
  decide(Returns, july, C, {{"HENREI_F", Verdict::Returned}});
  decide(Revivals, july, D);
  EXPECT_EQ(confirming(july), "");
  EXPECT_EQ(archive(july), "D 保留復帰 500 4500 500 5000 08/31\n");
  EXPECT_TRUE(offered(Revivals, july + 1).isEmpty());
  EXPECT_EQ(openCases(), "B 3\nC 1\nC 1\nD 2\n");
  claimAgain(Correcting::Returned, C, Verdict::Returned);
  federationPays(july);
  augustIsPaidAsClaimed();
  EXPECT_EQ(openCases(), "B 3\n");
}

TEST_F(Review, WhatWasHeldComesBackInALaterReview) {
  reviewJune();
  build(june);
  federationPays(june);
  confirm(july);
  sheet(july, {{"HENREI_GAKU", 500}});
  decide(Returns, july, D, {{"HENREI_F", Verdict::Returned}});
  EXPECT_EQ(confirming(july), "");
  EXPECT_EQ(openCases(), "B 3\nC 1\nD 1\nD 2\n");
  EXPECT_TRUE(offered(Returns, july + 1).isEmpty());
  claimAgain(Correcting::Returned, D, Verdict::Returned);
  build(july);
  federationPays(july);
  sheet(july + 1, {});
  EXPECT_EQ(confirming(july + 1), "");
  federationPays(july + 1);
  EXPECT_EQ(openCases(), "B 3\nC 1\n");
}

TEST_F(Review, ARemovedDecisionGoesAtTheSaveAndAColleaguesSaveIsNotOverwritten) {
  reviewJune();
  sheet(july, {});
  Registration colleague(Revivals, july);
  add(colleague, D);
  decide(Revivals, july, D);
  EXPECT_THROW(write(colleague), Refused);

  const QString hold =
      "select FUBI_SINTIXYOKU, NYUKIN_YO_DAY from SINSA_ZOUGEN_NAIYOU where HENREI_F in (2, 6)"
      " order by NO_ID";
  Registration r(Revivals, july);
  r.lines.remove(0);
  EXPECT_EQ(rows(hold), "入金決定 08/31\n- -\n");
  write(r);
  EXPECT_EQ(rows(hold), "- -\n");
  EXPECT_EQ(ReviewSheet(july)["JT_FUXTUKATU_GAKU"], Value(qint64(0)));
  EXPECT_EQ(confirming(july), "2026年7月請求分の「請求データ作成」が、済んでいません。");
}

}  // namespace claimTests
