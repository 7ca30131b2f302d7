#include <QApplication>
#include <QLabel>

#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/records.h"
#include "claims/reclaims/correction_form.h"
#include "claims/reclaims/deadline.h"
#include "claims/reclaims/doors.h"
#include "rental/vouchers/doors.h"
#include "tests/claims/as_read.h"
#include "tests/claims/firm.h"

namespace claimTests {
using namespace Correcting;

// A has a share of 80, a bed and a wheelchair. May is confirmed.
struct Reclaims : Claim {
  void SetUp() override {
    Claim::SetUp();
    rentBedAndWheelchair();
    confirm(may);
  }
  // May is claimed, and on 4 July the federation has decided.
  static qint64 decided(Verdict::Code verdict, qint64 units = 0) {
    build(may);
    confirm(june);
    Clock::set({2026, 7, 4});
    run("insert into SINSA_ZOUGEN_NAIYOU (D_N, HON_CODE, NEN, TUKI, HENREI_F, KAKUTEI_TANI)"
        " values (:NO, 11, 2026, 5, :KIND, :UNITS)",
        {{"NO", dmdata.dmDEN_NO = recordOf(A, may)}, {"KIND", verdict}, {"UNITS", units}});
    run("insert into SEIKYU_NYUKIN_HOKAN (D_N, HON_CODE) values (:NO, 11)", {{"NO", dmdata.dmDEN_NO}});
    return dmdata.dmMNO_ID = connection->integer("select NO_ID from SINSA_ZOUGEN_NAIYOU");
  }
  static void holdMay() {
    RecordCorrection c(LastMonth, recordOf(A, may));
    c.record.set("NIN_SINSEI_F", Certification::Pending);
    EXPECT_THROW(c.check(), Refused);
    put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 8}, {"FB_MESSAGE", "申請中"}});
    c.hold();
    store(c);
  }
  static QString records() {
    return rows(
        "select AKA_KURO_F, SAI_GEN_F, MUKOU_F, M_TUKI, FIRST_DAY, TANI, KOKUHO_SEIKYU, RIYOU_SEIKYU"
        " from SERVICE_MASTER where TUKI = 5 order by NO_ID");
  }
  static QString claimData() {
    return rows(
        "select M_TUKI, SAISEI, TANI2, KOKUKOUHI_ZAN, SYUKIN_DAY, NYUKIN_F from SEIKYU_DATA where TUKI = 5");
  }
  static QString expectedFor() {
    return rows(
        "select AKA_KURO_F from SEIKYU_NYUKIN_HOKAN H join SERVICE_MASTER M on M.NO_ID = D_N"
        " where H.HON_CODE = 11");
  }
};

TEST_F(Reclaims, aReturnedClaimIsCorrectedChangedAndClaimedAgain) {
  decided(Verdict::Returned);
  const QString untouched = records();
  operate({mark("車いす"), press("商品削除"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<TSAISEIKYUGENFRM>(nullptr));
  EXPECT_EQ(records(), untouched);

  operate({mark("車いす"), press("商品削除"), press("閉じる"), reads("2026年6月提供分の実績も、訂正前"),
      press("このまま請求")});
  EXPECT_TRUE(show<TSAISEIKYUGENFRM>(nullptr));
  EXPECT_EQ(records(),
      "1 - 2 6 05/01 1600 12800 3200\n2 - 2 7 06/30 -1600 -12800 -3200\n3 2 1 7 06/30 1000 8000 2000\n");
  EXPECT_EQ(claimData(), "7 再請求 1000 8000 08/25 1\n");
  EXPECT_EQ(expectedFor(), "3\n");
  EXPECT_EQ(rows("select FUBI_SINTIXYOKU, KAKUNIN_F, NYUKIN_YO_DAY from SINSA_ZOUGEN_NAIYOU"),
      "修正済み 2 08/31\n");

  Clock::set({2026, 7, 5});
  run("update HON_MASTER set HOKEN_RITU = 70");  // the record's own share counts
  operate({choose("ベッド"), press("半月"), press("閉じる"), reads("再請求変更"), press("閉じる"),
      reads("差額発生理由を選択"), press("OK"), pickIn("差額発生理由", "レンタル期間変更のため"),
      press("閉じる")});
  EXPECT_TRUE(show<TSAISEIKYUGEN_TEISEIFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_TRUE(records().endsWith("\n3 2 1 7 06/30 500 4000 1000\n"));
  build(june);
  EXPECT_EQ(rows("select FIRSTDAY, M_URIAGE from RENTARU_URIAGE where TUKI = 5 order by DEN_NO"),
      "05/01 16000\n06/30 -16000\n06/30 5000\n");
  EXPECT_EQ(
      rows("select CT_F, URIAGE_SAGAKU from RENTARU_SAGAKU order by NO_ID"), "2 -16000\n3 10000\n14 -5000\n");
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 A 3200 1000 0 4200\n");
  EXPECT_EQ(claimData(), "7 再請求 500 4000 08/25 1\n");
  EXPECT_THROW(RecordCorrection(Reclaim, recordOf(A, may)), Refused);  // booked
}

// The wheelchair had come on 10 May in place of the bed, as the care manager tells in June.
TEST_F(Reclaims, anExchangeThatIsHeardOfLaterIsChargedOnceIfSomebodySaysSo) {
  run("update SERVICE_TEIKYOU set RENTARU_KAISIDAY = '2026-05-10' where HINMEI = '車いす'");
  RecordCorrection c(LastMonth, recordOf(A, may));
  const int bed = c.lines.find("HINMEI", "ベッド");
  Row line = c.voucherLine(bed);
  line.set("END_F", qint64(LineEnd::Ended));
  line.set("RENTARU_SYURIXYOU_DAY", QDate(2026, 5, 12));
  line.set("HIKIAGE_DAY", QDate(2026, 6, 3));
  c.takeLine(bed, line);
  committed([&](Transaction &t) { c.write(t); }, {"新しい商品だけ請求"});
  EXPECT_EQ(rows("select TANI, RIYOU_SEIKYU from SERVICE_MASTER where HON_CODE = 11"), "600 1200\n");
}

// The wheelchair costs 5,500 yen. June is confirmed, and would be claimed at 6,000 again.
TEST_F(Reclaims, whatWasWrongIsPutRightInTheMonthThatIsSentNext) {
  decided(Verdict::Returned);
  const qint64 returned = dmdata.dmDEN_NO;
  const QList<Step> reprice{choose("車いす"), type("単位", "550"), type("単価", "5500"), press("閉じる")};
  operate(reprice + QList<Step>{press("閉じる"), press("続けて訂正"), reads("2026年6月提供分")} + reprice +
          QList<Step>{pickIn("差額発生理由", "レンタル単価変更のため"), press("終了"),
              reads("2026年7月分からのレンタルも"), press("この月だけ")});
  EXPECT_TRUE(show<TSAISEIKYUGENFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmDEN_NO, recordOf(A, may)) << "its contents are printed";
  EXPECT_NE(dmdata.dmDEN_NO, returned);
  EXPECT_EQ(rows("select TUKI, URIAGE from SERVICE_MASTER where MUKOU_F = 1 and HON_CODE = 11 order by 1"),
      "5 15500\n6 15500\n");
}

TEST_F(Reclaims, whoCorrectsAnOlderMonthLearnsWhatItLeavesAsItIs) {
  decided(Verdict::Returned);
  operate({choose("車いす"), type("レンタル終了日", "20260510"), type("引上日", "20260706"),
      type("引上時間", "AM"), pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("終了確認"),
      press("半月"), press("閉じる"), type("被保険番号", "0001234576"), pickIn("介護認定", "要介護3"),
      press("閉じる"), reads("被保険者番号・介護認定を訂正しました"), key(Qt::Key_Escape),
      reads("2026年6月提供分の実績も、訂正前"), press("このまま請求")});
  EXPECT_TRUE(show<TSAISEIKYUGENFRM>(nullptr));
  EXPECT_TRUE(allDone());
}

// 要介護1 turns out to be 要介護2.
TEST_F(Reclaims, theUsualPlanUnitsFollowTheCareLevel) {
  for (const auto &[planned, then] : {std::pair(16765, 19705), {2000, 2000}}) {
    RecordCorrection c(LastMonth, recordOf(A, may));
    c.record.set("GENDOTANI", planned);
    c.record.set("NINTEI_F", "23");
    EXPECT_EQ(c.record.integer("GENDOTANI"), then);
  }
}

// The certificate of May comes in June, when May is confirmed. The card still has that of January, or already
// the one of June.
TEST_F(Reclaims, aCertificationThatIsTypedForLastMonthIsOfferedToACardWithAnOlderOne) {
  const Parameter begins{"KAIGONINTEI_DAY1", may.first()}, ends{"KAIGONINTEI_DAY2", may.last()},
      level{"NINTEI_F", "13"};
  const struct {
    QDate onCard;
    Parameters typed;
    QStringList offered;
  } cases[]{{{2026, 1, 1}, {begins, level}, {"認定開始日", "介護認定"}},
      {{2026, 1, 1}, {begins}, {"認定開始日"}}, {{2026, 1, 1}, {ends}, {"認定期限"}},
      {june.first(), {begins, ends, level}, {}}};
  for (const auto &[onCard, typed, offered] : cases) {
    run("update HON_MASTER set KAIGONINTEI_DAY1 = :FROM", {{"FROM", onCard}});
    RecordCorrection c(LastMonth, recordOf(A, may));
    put(c.record, 0, typed);
    QStringList words;
    for (const auto &left : c.leftOnCard()) words << left.word;
    EXPECT_EQ(words, offered) << onCard.toString().toStdString();
  }
}

// There were two wheelchairs in May, and perhaps there still are.
TEST_F(Reclaims, whatWasFoundWrongIsOfferedToTheRentalsThatGoOn) {
  const qint64 line = decided(Verdict::Returned);
  const auto offered = [=] {
    RecordCorrection c(Returned, recordOf(A, may), line);
    c.lines.set(1, "M_SURIXYOU", 2);
    QStringList left;
    for (const WrongRental &each : c.leftOnRentals()) left << each.goods;
    return left.join(' ') + (c.leftOnNextRecord() ? ", June" : "");
  };
  EXPECT_EQ(offered(), "車いす, June");
  run("update DEN_SUB set M_TANKA = 6500");  // each figure by itself
  run("update SERVICE_TEIKYOU set M_TANKA = 6500 where TUKI = 6");
  EXPECT_EQ(offered(), "車いす, June");
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = :END", {{"END", june.last()}});
  EXPECT_EQ(offered(), ", June");
  run("update SINSA_ZOUGEN_NAIYOU set HENREI_F = :CUT, KAKUTEI_TANI = 2200",
      {{"CUT", Verdict::UnitsChanged}});
  EXPECT_EQ(offered(), "") << "a decision on the units is for its month";
}

// July isn't confirmed yet, so nobody can open the running rentals. The wheelchair was never rented. June was
// claimed as wrongly.
TEST_F(Reclaims, aWrongPriceIsPutRightForTheMonthThatIsOpen) {
  decided(Verdict::Returned);
  build(june);
  Clock::set({2026, 8, 2});
  operate({mark("車いす"), press("商品削除"), choose("ベッド"), type("単位", "1700"), type("単価", "17000"),
      press("閉じる"), press("閉じる"), reads("2026年6月提供分の実績も、訂正前と同じ内容です"), press("OK"),
      reads("「ベッド」を訂正しました。2026年7月分からのレンタルも"), press("レンタルも変更"),
      reads("「車いす」のレンタルは、続いています"), press("OK")});
  EXPECT_TRUE(show<TSAISEIKYUGENFRM>(nullptr) && allDone());
  EXPECT_EQ(rows("select M_TANKA, RIYOUSA_SEIKYU from DEN_SUB order by NO_ID"), "17000 3400\n6000 1200\n");
}

// May waited for a certification, which came with another share.
TEST_F(Reclaims, theCardsShareIsProposedUnlessOneWasTyped) {
  const QDate today = Clock::today();
  Clock::set(may.last());
  for (const QString record : {"SERVICE_MASTER", "HON_MASTER"})
    run("update " + record + " set NIN_SINSEI_F = :PENDING, KAIGONINTEI_DAY1 = null",
        {{"PENDING", Certification::Pending}});
  Clock::set(today);
  run("update HON_MASTER set HOKEN_RITU = 70, NIN_SINSEI_F = :CERTIFIED, KAIGONINTEI_DAY1 = :FIRST",
      {{"CERTIFIED", Certification::Certified}, {"FIRST", may.first()}});
  RecordCorrection c(LastMonth, recordOf(A, may));
  for (const int share : {70, 90}) {
    EXPECT_EQ(c.record.integer("HOKEN_RITU"), share);
    EXPECT_TRUE(c.questionAboutShare().contains("これまでは、80%"));
    c.record.set("HOKEN_RITU", 90);
    c.record.set("NIN_SINSEI_F", Certification::Certified);
  }
}

TEST_F(Reclaims, whatAUserOwesFollowsAReclaimThereAndBack) {
  const qint64 line = decided(Verdict::Returned);
  const QString owed = "select V_ZAN from RIYOU_MISYUU(11)";
  const Yen before = connection->integer(owed);
  RecordCorrection asItWas(Returned, recordOf(A, may), line);
  const qint64 black = store(asItWas);
  EXPECT_EQ(connection->integer(owed), before);
  for (const auto &[period, less] : {std::pair{Period::Half, 1000}, {Period::Full, 0}}) {
    RecordCorrection c(Reclaim, black);
    c.setPeriod(0, period);
    store(c);
    EXPECT_EQ(connection->integer(owed), before - less);
  }
}

TEST_F(Reclaims, ofTwoWhoCorrectARecordOneIsRefusedAndAFailedSaveCanBeRepeated) {
  const auto refused = [](RecordCorrection &c) {
    return refusal(Clock::today(), [&](Transaction &t) { c.write(t); }) != "";
  };
  RecordCorrection mine(LastMonth, recordOf(A, may)), theirs(LastMonth, recordOf(A, may));
  store(mine);
  EXPECT_TRUE(refused(theirs));
  const qint64 line = decided(Verdict::Returned);
  EXPECT_TRUE(refused(mine));
  RecordCorrection first(Returned, recordOf(A, may), line), second(Returned, recordOf(A, may), line);
  {
    Transaction lost;
    first.write(lost);
  }
  store(first);
  EXPECT_TRUE(refused(second));
  EXPECT_EQ(
      rows("select count(*), sum(TANI2), sum(M_SURIXYOU) from SERVICE_TEIKYOU where TUKI = 5"), "6 1600 6\n");
}

TEST_F(Reclaims, aReductionStaysInItsMonthAndItsChangeIsNotedAsAPayment) {
  const qint64 line = decided(Verdict::UnitsChanged, 1000);
  RecordCorrection c(Returned, recordOf(A, may), line);
  EXPECT_THROW(c.check(), Refused);
  c.removeLine(1);
  const qint64 black = store(c);
  EXPECT_EQ(claimData(), "6 減額 1000 8000 07/25 1\n");
  EXPECT_EQ(rows("select NYUKIN_YO_DAY from SINSA_ZOUGEN_NAIYOU"), "07/31\n");
  run("update SINSA_ZOUGEN_NAIYOU set KAKUTEI_TANI = 0");
  RecordCorrection again(Reclaim, black);
  again.removeLine(0);
  RecordCorrection unchanged(Reclaim, store(again));
  store(unchanged);
  EXPECT_EQ(
      records(), "1 - 2 6 05/01 1600 12800 3200\n2 - 2 6 06/30 -1600 -12800 -3200\n3 3 1 6 06/30 0 0 0\n");
  EXPECT_EQ(
      rows("select NYUKINSYURUI, M_NYUKINGOUKEI, GM_SEIKXYUZAN from \"NYUKIN-MASTER\""), "国保値引 8000 0\n");
  EXPECT_EQ(claimData(), "6 減額 0 0 07/25 5\n");
}

TEST_F(Reclaims, aPaymentTakenBackStaysWithItsRecordAndAPendingReclaimExpectsNoMoney) {
  const qint64 line = decided(Verdict::TakenBack);
  EXPECT_THROW(RecordCorrection(TakenBack, recordOf(A, may), line), Refused) << "the decision can be removed";
  run("update SINSA_ZOUGEN_NAIYOU set SINSA_NEN = 2026, SINSA_TUKI = 6");
  run("insert into SINSA_ZOUGEN_MASTER (M_NEN, M_TUKI, S_KAKUNIN_F) values (2026, 6, 2)");
  pay({2026, 6, 20}, A, 12800, "KOKUHO_F, NEN, TUKI, KOKUHO_NYUKIN", "2, 2026, 5, 12800");
  run("update SEIKYU_NYUKIN_HOKAN set HENREI_F = 4, KOKUHO_SEIKYU = -12800, NEN = 2026, TUKI = 5");
  RecordCorrection c(TakenBack, recordOf(A, may), line);
  EXPECT_THROW(c.check(), Refused);
  for (const qint64 payer : {CostClass::SelfPay, CostClass::Insured}) c.record.set("HIYOU_F", payer);
  EXPECT_EQ(c.record.integer("HOKEN_RITU"), 80);
  c.record.set("NIN_SINSEI_F", Certification::Pending);
  EXPECT_THROW(c.check(), Refused);  // the lines ask for their OK
  for (int i : {0, 1}) c.setPeriod(i, Period::Full);
  EXPECT_EQ(c.lines[1].text("SEIKATUHOGO"), "なし");
  EXPECT_THROW(c.check(), Refused);  // and who pays each
  for (int i : {0, 1}) c.lines.set(i, "HIYOU_F", CostClass::Insured);
  store(c);
  build(june);
  EXPECT_EQ(claimData(), "0 再請求 1600 12800 - 1\n");
  EXPECT_EQ(rows("select NYUKIN_YO_DAY from SINSA_ZOUGEN_NAIYOU"), "-\n");
  EXPECT_EQ(rows("select distinct M_TUKI, HIHOKENNNO from TEIKYOU_YUKOU where TUKI = 5"), "0 1234567\n");
  EXPECT_EQ(expectedFor(), "1\n");
}

TEST_F(Reclaims, aHoldIsKeptOrClaimedFromItsList) {
  holdMay();
  EXPECT_EQ(records(), "5 - 1 0 05/01 1600 12800 3200\n");
  operate({tab("期間中の変更（休止・引上）"), within("利用者のレンタル内容", type("コード", "11")),
      key(Qt::Key_Return), press("前月"), press("前月2026年5月提供分　レンタル内容変更"), reads("保留中です"),
      press("終了"), closeWindow()});
  show<Trentarumainfrm>(nullptr);
  EXPECT_EQ(records(), "5 - 1 0 05/01 1600 12800 3200\n");  // it was only looked at
  operate({choose("申請中"), press("閉じる"), choose("申請中"), press("請求"), press("閉じる"),
      reads("申請中の場合"), press("OK"), pickIn("区分", "認定済"), press("閉じる"), reads("負担率80%"),
      press("OK"), reads("当月請求"), choose("当月請求"), reads("再請求済みです"), press("OK"),
      press("印刷終了"), reads("合計 0件"), press("閉じる")});
  show<Tsaiseikixyufrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(
      rows("select AKA_KURO_F, HORIXYU_F, M_TUKI, (select count(*) from HORIXYU_RIST) from SERVICE_MASTER"),
      "6 1 6 0\n");

  holdMay();
  Record hold("HORIXYU_RIST");
  hold.load("select * from HORIXYU_RIST");
  const auto refused = [&] {
    return refusal(Clock::today(), [&](Transaction &t) { changeDeadline(t, hold); });
  };
  hold.set("KIGEN_TUKI", 4);
  EXPECT_EQ(refused(), "保留期限が、過ぎています。") << "May is being claimed";
  hold.set("KIGEN_TUKI", 5);
  hold.set("FB_MESSAGE", {});
  EXPECT_NE(refused(), "");
  build(may);
  RecordCorrection c(HeldMonth, recordOf(A, may));
  c.typed.set("chosen", Chosen::ClaimOfHeld);
  EXPECT_THROW(c.check(), Refused);
  c.record.set("NIN_SINSEI_F", Certification::Certified);
  const qint64 claimed = store(c);
  EXPECT_EQ(claimData(), "7 再請求 1600 12800 08/25 1\n") << "a write-off goes by what is charged now";
  RecordCorrection again(Reclaim, claimed);  // until it is sent
  again.removeLine(1);
  again.typed.set("RIYUU", "レンタル商品変更のため");
  store(again);
  confirm(june);
  build(june);
  EXPECT_EQ(records(),
      "5 - 2 0 05/01 1600 12800 3200\n2 6 2 7 06/08 -1600 -12800 -3200\n3 5 1 7 06/08 1000 8000 2000\n");
  EXPECT_EQ(claimData() + rows("select count(*) from HORIXYU_RIST"), "7 再請求 1000 8000 08/25 1\n0\n");
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 A 3200 2000 0 5200\n");
}

TEST_F(Reclaims, aHoldThatWasClaimedByMistakeIsPutBackUntilTheBuild) {
  holdMay();
  build(may);
  const auto claim = [] {
    RecordCorrection c(HeldMonth, recordOf(A, may));
    c.record.set("NIN_SINSEI_F", Certification::Certified);
    c.typed.set("chosen", Chosen::ClaimOfHeld);
    dmdata.dmDEN_NO = store(c);
  };
  claim();
  operate({press("国保保留"), reads("保留期限"), press("OK"), pickIn("保留期限", "2026"), key(Qt::Key_Tab),
      keys("9"), type("保留理由", "確認中"), press("国保保留"), reads("すでに請求"), press("OK"),
      press("閉じる")});
  EXPECT_TRUE(show<TSAISEIKYUGEN_TEISEIFRM>(nullptr));
  EXPECT_TRUE(allDone());
  const QString hold =
      "select M.AKA_KURO_F, M.M_TUKI, KIGEN_TUKI from HORIXYU_RIST R"
      " join SERVICE_MASTER M on M.NO_ID = R.D_N and M.MUKOU_F = 1";
  EXPECT_EQ(rows(hold), "3 0 9\n");
  confirm(june);
  build(june);
  EXPECT_EQ(rows(hold), "3 0 9\n");
  EXPECT_EQ(claimData(), "0 再請求 1600 12800 - 1\n");
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 A 3200 3200 0 6400\n");
  claim();
  EXPECT_EQ(claimData() + rows(hold), "8 再請求 1600 12800 09/25 1\n");
}

// He rents nothing by now. A colleague finds out meanwhile that the number is C's, not B's.
TEST_F(Reclaims, aNumberReachesTheCardOnlyIfWhoeverElseHasItIsKnown) {
  run("delete from DEN_SUB");
  for (const QString table : {"HON_MASTER", "SERVICE_MASTER"})
    run("update " + table + " set HIHOKENNNO = '00000000' || HON_CODE where HON_CODE > 1");
  const auto isCs = [] {
    run("update HON_MASTER set HIHOKENNNO = iif(HON_CODE = 13, '0000000012', '0000000099')"
        " where HON_CODE in (12, 13)");
  };
  dmdata.dmDEN_NO = recordOf(A, may);
  operate({type("被保険番号", "0000000012"), pickIn("差額発生理由", "レンタル期間変更のため"), press("終了"),
      press("利用者カードも変更"), reads("コード 12"), check(isCs), press("OK"), reads("コード 13"),
      press("キャンセル")});
  EXPECT_TRUE(show<TSAISEIKYUFRM>(nullptr) && allDone());
  EXPECT_EQ(rows("select HIHOKENNNO from HON_MASTER where HON_CODE = 11"), "0000000011\n");
}

TEST_F(Reclaims, aHoldWhoseDeadlineHasComeIsNamedBeforeTheBuild) {
  holdMay();  // until August
  build(may);
  const auto isNamed = [] {
    const auto labels = QApplication::activeModalWidget()->findChildren<QLabel *>();
    return std::ranges::any_of(labels, [](auto *l) { return l->text().contains("（A 2026年5月分）"); });
  };
  for (const Month m : {june, july, july + 1}) {
    confirm(m);
    operate({check([&] { EXPECT_EQ(isNamed(), m > july) << m.month; }), closeWindow()});
    show<Tkokuhofrm>(nullptr);
    EXPECT_TRUE(allDone());
    build(m);
  }
}

TEST_F(Reclaims, lastMonthsEndOfOneLineReachesTheRental) {
  RecordCorrection c(LastMonth, recordOf(A, may));
  dmdata.line = asVoucherLine(c.lines[1]);
  dmdata.line.set("END_F", LineEnd::Ended);
  dmdata.line.set("RENTARU_SYURIXYOU_DAY", QDate(2026, 5, 10));
  dmdata.line.set("HIKIAGE_DAY", QDate(2026, 6, 9));
  c.takeLine(1, dmdata.line);
  c.setPeriod(1, Period::Half);
  c.decide({.what = Decision::Suspend, .day = {2026, 5, 25}, .days = 25});
  c.setPeriod(1, Period::Half);
  store(c);
  EXPECT_TRUE(c.endedRental);
  EXPECT_EQ(
      rows("select STOP_F, RENTARU_SYURIXYOU_DAY from DEN_SUB order by NO_ID").section('\n', 0, 0), "1 -");
  EXPECT_EQ(rows("select END_F, RENTARU_SYURIXYOU_DAY from DEN_SUB where STANI = 600"), "1 05/10\n");
  EXPECT_EQ(rows("select CT_F, DEN_SYURUI_F, URIAGE_SAGAKU, URIAGE_F from RENTARU_SAGAKU"), "11 2 -3000 -\n");
  build(may);
  confirm(june);
  EXPECT_EQ(recordOf(A, june), 0);
}

TEST_F(Reclaims, whoHadDiedBeforeTheMonthNeedsNoCertificationForIt) {
  RecordCorrection c(LastMonth, recordOf(A, may));
  c.record.set("KAIGONINTEI_DAY2", QDate(2026, 4, 30));
  c.typed.set("RIYUU", "その他");
  const auto refused = [&] { return refusal(Clock::today(), [&](Transaction &) { c.check(); }); };
  EXPECT_TRUE(refused().startsWith("介護保険期間が"));
  c.decide({.what = Decision::End, .day = {2026, 5, 1}, .reason = "死亡", .pickupDay = {2026, 6, 2}});
  for (int i : {0, 1}) c.setPeriod(i, Period::NoCharge);
  EXPECT_EQ(refused(), "");
  c.record.set("NIN_SINSEI_F", Certification::Pending);
  EXPECT_EQ(refused(), "");
}

TEST_F(Reclaims, whoLeftAgainAfterHisReturnIsAskedWhenHeCameBackThen) {
  RecordCorrection c(LastMonth, recordOf(A, may));
  for (const auto &[what, day] :
      {std::pair{Decision::Suspend, 5}, {Decision::Resume, 10}, {Decision::Suspend, 20}})
    c.decide({.what = what, .day = {2026, 5, day}, .days = day, .reason = "入院"});
  operate({type("再開日", "20260525"), press("再開確認"), press("全月分"), press("閉じる")});
  EXPECT_TRUE(changeState(nullptr, c, Decision::Resume));
  EXPECT_TRUE(allDone());
}

TEST_F(Reclaims, whatIsReclaimedAsNothingIsChangedAgainWithoutACertification) {
  const qint64 line = decided(Verdict::Returned);
  for (const QString table : {"HON_MASTER", "SERVICE_MASTER"})
    run("update " + table + " set KAIGONINTEI_DAY2 = date '2026-04-30' where HON_CODE = 11");
  RecordCorrection nothing(Returned, recordOf(A, may), line);
  nothing.lines.set(0, "STOP_F", Suspension::Suspended);
  nothing.lines.set(1, "STOP_F", Suspension::Suspended);
  for (int i : {0, 1}) nothing.setPeriod(i, Period::NoCharge);
  RecordCorrection again(Reclaim, store(nothing));
  const auto refused = [&] { return refusal(Clock::today(), [&](Transaction &) { again.check(); }); };
  EXPECT_EQ(refused(), "");
  for (int i : {0, 1}) again.setPeriod(i, Period::Full);
  EXPECT_TRUE(refused().startsWith("介護認定期限が"));
}

TEST_F(Reclaims, anEndOfAllLeavesALineThatHadEndedBefore) {
  for (const QString table : {"DEN_SUB", "SERVICE_TEIKYOU"})
    run("update " + table +
        " set END_F = 1, RENTARU_SYURIXYOU_DAY = date '2026-05-10', RENTARU_KIKAN_F = 2,"
        " HIKIAGE_DAY = date '2026-05-11' where STANI = 600");
  run("update DEN_SUB set HIKIAGE_DAY = date '2026-05-12' where STANI = 600");  // moved since
  RecordCorrection c(LastMonth, recordOf(A, may));
  for (int day : {20, 25})  // the first was mistyped
    c.decide({.what = Decision::End,
        .day = {2026, 5, day},
        .days = day,
        .reason = "転居",
        .pickupDay = {2026, 6, 2}});
  c.setPeriod(c.lines.find("STANI", 600), Period::Half);
  store(c);
  const QString ends = "select RENTARU_SYURIXYOU_DAY, RENTARU_KIKAN_F, HIKIAGE_DAY from ";
  EXPECT_EQ(rows(ends + "SERVICE_TEIKYOU order by STANI"), "05/10 2 05/12\n05/25 1 06/02\n");
  EXPECT_EQ(rows(ends + "DEN_SUB order by STANI"), "05/10 2 05/12\n05/25 1 06/02\n");
}

TEST_F(Reclaims, anEndThatIsTakenBackLeavesNothingBehind) {
  run("insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU, TE_NISUU) values (11, '2026-06-01', 25, "
      "-5)");
  RecordCorrection ended(LastMonth, recordOf(A, may));
  ended.decide({.what = Decision::End, .day = {2026, 5, 20}, .days = 20, .pickupDay = {2026, 6, 2}});
  store(ended);
  RecordCorrection c(LastMonth, recordOf(A, may));
  put(c.lines, 0, {{"END_F", LineEnd::Running}, {"RENTARU_SYURIXYOU_DAY", {}}, {"HIKIAGE_DAY", {}}});
  store(c);
  EXPECT_EQ(rows("select RENTARU_END_DAY, NIXTUSUU from SERVICE_MASTER, HON_RENTARU_DAY"), "- 25\n");
}

TEST_F(Reclaims, aTemporaryVoucherIsForAMonthWithoutARecord) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  const auto make = [&](User user, Month served) {
    return refusal(Clock::today(), [&](Transaction &t) {
      RecordCorrection c(NewTemporary);
      c.chooseUser(user);
      c.record.set("TUKI", served.month);
      c.addLine(asVoucherLine(bed));
      c.write(t);
    });
  };
  EXPECT_NE(make(A, may), "");
  operate({press("利用者一覧"), choose("11"), press("商品追加"), reads("実績がすでにあります"), press("OK"),
      closeWindow(), press("OK")});  // before a line is typed
  EXPECT_FALSE(show<TRINJI_DENFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_NE(make(B, june), "");
  EXPECT_EQ(make(B, may), "");
  EXPECT_NE(make(B, may), "");
  // The correction would price this line otherwise, but nobody has touched it.
  run("update SERVICE_TEIKYOU set ZEI_F = 2, M_ZEIGAKU = 1000, M_SEIKYU = 11000, RIYOUSA_SEIKYU = 3000 where "
      "HON_CODE = 12");
  const QString shares = "select KOKUHO_SEIKYU, RIYOU_SEIKYU from SERVICE_MASTER where HON_CODE = 12";
  RecordCorrection opened(Temporary, recordOf(B, may));
  store(opened);
  EXPECT_EQ(rows(shares), "8000 3000\n");
  run("update SERVICE_TEIKYOU set ZEI_F = 3 where HON_CODE = 12");
  RecordCorrection c(Temporary, recordOf(B, may));
  c.setPeriod(0, Period::Half);
  store(c);
  build(may);
  EXPECT_EQ(rows(claims + "where NAME = 'B'"), "6 B 5 - 500 4000 0 1\n");
  EXPECT_EQ(rows("select CT_F, URIAGE_SAGAKU from RENTARU_SAGAKU order by NO_ID"), "1 10000\n12 -5000\n");
}

TEST_F(Reclaims, whatIsAddedIsClaimedByItsUsersServiceFromItsStartOn) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  for (const auto &[user, service] : {std::pair(A, "171001"), {B, "671001"}}) {  // B is in prevention
    RecordCorrection c(NewTemporary);
    c.chooseUser(user);
    dmdata.line = asVoucherLine(bed);
    dmdata.line.set("RENTARU_KAISIDAY", QDate(2026, 5, 22));
    c.addLine(dmdata.line);
    EXPECT_EQ(c.lines[0].text("SERVISE_CODE").trimmed(), service);
    EXPECT_EQ(c.record.integer("SERVICE_DAY"), 10);
    c.removeLine(0);
    c.addLine(asVoucherLine(bed));
    EXPECT_EQ(c.record.integer("SERVICE_DAY"), 31);
  }
}

TEST_F(Reclaims, aForgottenMonthLeavesOutTheStayOfThatMonth) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (11, '2026-05-05')");
  {
    RecordCorrection c(NewTemporary);
    c.chooseUser(A);
    EXPECT_EQ(c.record.day("RENTARU_KIYUSI_DAY"), QDate(2026, 5, 5));
    EXPECT_EQ(c.daysIf(Decision::Resume)({2026, 5, 16}, {}), Value(qint64(19))) << "before a line is typed";
  }
  run("update HON_KYUSI set SAIKAI_DAY = '2026-05-16'");
  for (const int typedFirst : {5, 4}) {
    RecordCorrection c(NewTemporary);
    c.record.set("TUKI", typedFirst);
    c.chooseUser(A);
    c.record.set("TUKI", 5);
    c.addLine(asVoucherLine(bed));
    EXPECT_EQ(c.record.integer("SERVICE_DAY"), 19);
  }
}

TEST_F(Reclaims, theGoodsOfAForgottenMonthAreBoughtWithTheNextBuildAndGoWithTheirVoucher) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  build(may);
  confirm(june);
  for (const User user : {B, C}) {
    RecordCorrection c(NewTemporary);
    c.chooseUser(user);
    c.record.set("TUKI", 5);
    c.addLine(asVoucherLine(bed));
    store(c);
  }
  build(june);
  const auto bought = [] {
    return rows(
        "select NAME, TUKI, M_SIIREGAKU from KAIGAKE_URIAGE_MASTER where HINMEI = 'ベッド' order by 1, 2");
  };
  EXPECT_EQ(bought(), "A 5 200\nA 6 200\nB 5 200\nC 5 200\n");
  run("update SEIKYU_DATA set KOKUKOUHI_SEIKYU = 0, NYUKIN_F = 5");  // not sent
  for (const auto &[user, closed] : {std::pair{B, may}, {C, june}}) {
    run("update KAIGAKE_DAY set HON_SIME_NEN = 2026, HON_SIME_TUKI = :NEXT", {{"NEXT", closed.month + 1}});
    on(Clock::today(), [&](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOf(user, may))); });
  }
  EXPECT_EQ(bought(), "A 5 200\nA 6 200\nC 5 200\n") << "C's supplier has billed it by then";
}

// A forgotten month tells when he left. He has been back since, as the card knows.
TEST_F(Reclaims, whatATemporaryVoucherSaysOfHimIsTrueWithoutIt) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  Clock::set({2026, 6, 15});
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY) values (12, '2026-06-05', '2026-06-10')");
  RecordCorrection c(NewTemporary);
  c.chooseUser(B);
  c.addLine(asVoucherLine(bed));
  c.decide({.what = Decision::Suspend, .day = {2026, 5, 25}, .days = 25});
  c.setPeriod(0, Period::Full);
  const qint64 voucher = store(c);
  const QString stays = "select KYUSI_DAY, SAIKAI_DAY from HON_KYUSI where HON_CODE = 12 order by 1";
  EXPECT_EQ(rows(stays), "05/25 05/31\n06/05 06/10\n");
  on(Clock::today(), [&](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(voucher)); });
  EXPECT_EQ(rows(stays), "05/25 05/31\n06/05 06/10\n");
}

TEST_F(Reclaims, aMonthCorrectedToNothingIsClaimedAnew) {
  const Row bed = connection->row("select * from SERVICE_TEIKYOU where STANI = 1000");
  const qint64 line = decided(Verdict::Returned);
  RecordCorrection nothing(Returned, recordOf(A, may), line);
  while (nothing.lines.size()) nothing.removeLine(0);
  store(nothing);
  const auto claimAnew = [&] {
    RecordCorrection c(NewTemporary);
    c.chooseUser(A);
    c.record.set("TUKI", 5);
    c.addLine(asVoucherLine(bed));
    c.decide({.what = Decision::Suspend, .day = {2026, 5, 30}, .days = 29});
    c.setPeriod(0, Period::Full);
    return store(c);
  };
  const QString before = records();
  const qint64 voucher = claimAnew();
  on(Clock::today(), [=](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(voucher)); });
  EXPECT_EQ(records(), before);
  claimAnew();
  build(june);
  EXPECT_EQ(claimData(), "7 再請求 1000 8000 08/25 1\n");
  EXPECT_EQ(rows(bills + "where M_TUKI = 7"), "7 A 3200 2000 0 5200\n");  // June's 3,200 less May's 1,200
  EXPECT_EQ(rows("select sum(M_SIIREGAKU) from KAIGAKE_URIAGE_MASTER where TUKI = 5"), "400\n");  // as before
  EXPECT_THROW(RecordCorrection(Returned, recordOf(A, may) - 1), Refused);
}

// His certification comes after his death, when his card is deleted.
TEST_F(Reclaims, aMonthThatHisUserHasPaidAloneIsClaimedOnceHeIsInsured) {
  RecordCorrection alone(LastMonth, recordOf(A, may));
  alone.record.set("HIYOU_F", CostClass::SelfPay);
  for (int i : {0, 1}) alone.setPeriod(i, Period::Full);
  store(alone);
  const QList<Step> choosing{press("利用者一覧"), choose("11"), press("自己負担分の訂正")};
  operate(
      choosing + QList<Step>{reads("「前月提供内容変更」で訂正"), press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<TRINJI_DENFRM>(nullptr));
  build(may);
  RecordCorrection applied(PaidAlone, recordOf(A, may));
  put(applied.record, 0, {{"HIYOU_F", CostClass::Insured}, {"NIN_SINSEI_F", Certification::Pending}});
  EXPECT_TRUE(refusal(Clock::today(), [&](Transaction &) { applied.check(); }).contains("申請中"));
  run("update HON_MASTER set SAKUJIXYO_F = 2 where HON_CODE = 11");
  const auto insured = [](const QString &line) {
    return QList<Step>{choose(line), pickIn("費用負担", "介護保険"), press("閉じる")};
  };
  operate(choosing + QList<Step>{pickIn("費用負担", "介護保険"), press("OK")} + insured("ベッド") +
          insured("車いす") + QList<Step>{press("閉じる"), reads("負担率80%"), press("OK")});
  EXPECT_TRUE(show<TRINJI_DENFRM>(nullptr));
  EXPECT_TRUE(allDone());
  run("delete from DEN_SUB");
  confirm(june);
  build(june);
  EXPECT_EQ(claimData(), "7 再請求 1600 12800 08/25 1\n");
  EXPECT_EQ(rows(bills + "where HON_CODE = 11"), "6 A 0 16000 0 16000\n7 A 16000 -12800 0 3200\n");
  EXPECT_THROW(RecordCorrection(PaidAlone, recordOf(A, may)), Refused);  // it is claimed
}

TEST(TemporaryLine, isPricedByItsOwnEightCases) {
  struct Example {
    qint64 period, cost, funds, tax, price, units;
    QString expected;  // amount, units, tax, insurance, public funds, user
  };
  for (const Example &e : QList<Example>{{1, 1, 1, 3, 1000, 100, "1000 100 0 900 0 100"},
           {1, 1, 1, 2, 1000, 100, "1000 100 50 900 0 150"}, {1, 1, 1, 1, 1000, 100, "1000 100 48 900 0 100"},
           {2, 1, 1, 2, 1500, 150, "750 75 38 675 0 113"}, {1, 1, 2, 3, 1200, 100, "1000 100 0 900 100 0"},
           {1, 3, 3, 3, 1200, 100, "1200 100 0 0 1200 0"}, {2, 3, 3, 3, 1200, 100, "500 50 0 0 500 0"},
           {2, 3, 1, 3, 1001, 100, "500 0 0 0 0 500"}, {3, 1, 2, 3, 1000, 100, "0 0 0 0 0 0"}}) {
    Record l("SERVICE_TEIKYOU");
    l.start();
    put(l, 0,
        {{"RENTARU_KIKAN_F", e.period}, {"HIYOU_F", e.cost}, {"SEIKATUHOGO_F", e.funds}, {"ZEI_F", e.tax},
            {"M_TANKA", e.price}, {"STANI", e.units}, {"M_SURIXYOU", 1}, {"ZEIRITU", 0.05_dec},
            {"KOUHI_SEIKYU", 7}, {"HENKOU_F", LineChange::TakenOff}});
    chargeTemporaryLine(l, 0, 90);
    QStringList got;
    for (auto *column :
        {"M_KINGAKU", "TANI2", "M_ZEIGAKU", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU"})
      got << QString::number(l.integer(column));
    EXPECT_EQ(got.join(' '), e.expected);
  }
}
}  // namespace claimTests
