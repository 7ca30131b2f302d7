#include "rental/delivery/documents.h"

#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "platform/print/preview.h"
#include "rental/delivery/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/codes.h"

static Pages previewOf(const std::function<void(QWidget *)> &print) {
  Pages seen;
  operate({check([&] { seen = *previewed; }), closeWindow()});
  print(nullptr);
  EXPECT_TRUE(allDone());
  return seen;
}

// An insured user's completed voucher with six lines of full months: he pays 2,760 of 27,600 yen.
static void sixLines() {
  dmdata.dmDEN_NO =
      connection->integer("select min(DEN_NO) from DEN_MAIN where HON_CODE = 1029 and KENMEI_F = 1");
}

TEST(RentalPapers, theEstimatePricesOtherRentalsByTheirOwnShareAndState) {
  sixLines();
  run("update DEN_SUB set RENTARU_KIKAN_F = :HALF, TANI2 = TANI2 / 2, M_SEIKYU = M_SEIKYU / 2,"
      " RIYOUSA_SEIKYU = RIYOUSA_SEIKYU / 2 where DEN_NO = :NO",
      {{"HALF", Period::Half}});
  dmdata.dmDEN_NO = 9001;
  run("insert into DEN_MAIN (DEN_NO, HON_CODE, NAME, HOKEN_RITU) values (:NO, 1029, '田中 春江', 0)");
  run("insert into DEN_SUB (DEN_NO, MITUMORI_F, RENTARU_KIKAN_F, RIYOUSA_SEIKYU)"
      " values (:NO, :MADE, :FULL, 5000)",
      {{"MADE", Stage::Made}, {"FULL", Period::Full}});
  const Pages estimate = previewOf(printEstimate);
  EXPECT_TRUE(estimate.says("当月金額（税込）\n6,380 円"));
  EXPECT_TRUE(estimate.says("翌月以降金額（税込）\n7,760 円"));
  EXPECT_EQ(estimate.fileName(), "利用料金の御見積_9001_田中春江");

  const auto since = [](Suspension::Code state, QDate day) {
    run("update DEN_SUB set STOP_F = :STATE, NYUIN_DAY = :DAY, TAIIN_DAY = :DAY where HON_CODE = 1029",
        {{"STATE", state}, {"DAY", day}});
    return previewOf(printEstimate);
  };
  EXPECT_TRUE(since(Suspension::Resumed, {2026, 6, 1}).says("当月再開"));
  EXPECT_FALSE(since(Suspension::Resumed, {2026, 5, 31}).says("当月再開"));
  EXPECT_TRUE(since(Suspension::Suspended, {2026, 6, 1}).says("当月金額（税込）\n6,380 円"));
  EXPECT_TRUE(since(Suspension::Suspended, {2026, 5, 31}).says("当月金額（税込）\n5,000 円"));
  run("update DEN_SUB set END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-05-31' where DEN_NO = :NO");
  EXPECT_TRUE(previewOf(printEstimate).says("当月金額（税込）\n0 円"));
}

TEST(RentalPapers, goByTheUsersTermsAsTheyAreNow) {
  sixLines();
  run("update HON_MASTER set HOKEN_RITU = 80 where HON_CODE = 1029");
  run("update DEN_SUB set RENTARU_KIKAN_F = :HALF where DEN_NO = :NO", {{"HALF", Period::Half}});
  EXPECT_TRUE(previewOf(printEstimate).says("翌月以降金額（税込）\n5,520 円"));
  EXPECT_TRUE(previewOf(show<Trentaru_keiyaku_infrm>).says("5,520"));
  run("update DEN_SUB set SEIKATUHOGO_F = 2 where DEN_NO = :NO");
  EXPECT_TRUE(previewOf(show<Trentaru_keiyaku_infrm>).says("5.生活保護\n国保・公費負担"));
}

TEST(RentalPapers, aContractIsOneOfTodayOrACopyOfThatOfTheDelivery) {
  sixLines();
  const auto ends = [](const QString &goods) {
    run("update DEN_SUB set END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-06-10'"
        " where DEN_NO = :NO and HINMEI like '" +
        goods + "%'");
  };
  ends("自走式車いす");
  run("update HON_MASTER set ADDRESS = '松本市新町1' where HON_CODE = 1029");
  const Pages today = previewOf(show<Trentaru_keiyaku_infrm>), copy = previewOf(show<TrentarukeiyakuINfrm2>);
  EXPECT_TRUE(today.says("松本市新町1") && today.says("21,600\n2,160") && !today.says("自走式車いす"));
  EXPECT_TRUE(copy.says("レンタル契約書（写し）") && copy.says("27,600\n2,760") && !copy.says("松本市新町1"));
  ends("");
  EXPECT_THROW(show<Trentaru_keiyaku_infrm>(nullptr), Refused);
}

TEST(RentalPapers, aDeliveryNoteSaysLaterWhatCameAndNotWhatIsChargedNow) {
  sixLines();
  run("update DEN_SUB set M_SEIKYU = 0 where DEN_NO = :NO");
  for (const auto &[came, total] : {std::pair("2026-06-01", 0), {"2026-05-31", 1}}) {
    run(QString("update DEN_MAIN set KANRIXYOU_DAY = '%1' where DEN_NO = :NO").arg(came));
    EXPECT_EQ(previewOf(show<Trennoufrm2>).says("27,600"), total) << came;
  }
}

TEST(RentalPapers, tellOfLinesByTheDayWhatTheyCostAMonth) {
  sixLines();
  run("update DEN_SUB set HIWARI_F = :BY_DAY, STANI = 100, M_TANKA = 1000, M_SEIKYU = 1000, RIYOUSA_SEIKYU = "
      "100"
      " where DEN_NO = :NO",
      {{"BY_DAY", Proration::ByDay}});
  EXPECT_TRUE(previewOf(printEstimate).says("翌月以降金額（税込）\n2,760 円"));
  EXPECT_TRUE(previewOf(show<Trentaru_keiyaku_infrm>).says("27,600\n2,760"));
  run("update DEN_MAIN set KANRIXYOU_DAY = '2026-06-10' where DEN_NO = :NO");
  EXPECT_TRUE(previewOf(show<TRENTARU_JIXYURIXYOU_INFRM>).says("日割")) << "it has the price of those days";
}

TEST(RentalPapers, theContractTellsWhetherItsLinesAreInsured) {
  sixLines();
  EXPECT_TRUE(previewOf(show<Trentaru_keiyaku_infrm>).says("4.介護保険利用\n有"));
  run("update DEN_SUB set HIYOU_F = :SELF where DEN_NO = :NO", {{"SELF", CostClass::SelfPay}});
  EXPECT_TRUE(previewOf(show<Trentaru_keiyaku_infrm>).says("4.介護保険利用\nなし（自己負担）"));
}

TEST(RentalPapers, theSignatureStandsOnAPageWithLinesAndTheirSum) {
  sixLines();
  for (int lines = 6; lines < 24; ++lines) {
    const Pages copies = previewOf(show<Trentaru_keiyaku_infrm>);
    if (lines <= 10) { EXPECT_EQ(copies.size(), 3) << lines; }
    const QString last = copies[copies.size() / 3 - 1].words();
    EXPECT_TRUE(last.contains("ご署名") && last.contains("合計") && last.contains("手すり") == (lines > 6))
        << lines;
    run("insert into DEN_SUB (DEN_NO, MITUMORI_F, SERVISE_CODE, HINMEI) values (:NO, :MADE, '99', '手すり')",
        {{"MADE", Stage::Made}});
  }
}

TEST(RentalPapers, theDeliveryNoteWaitsForTheCompletionAndMarksTheVoucher) {
  sixLines();
  const auto due = [] {
    return connection->integer("select count(*) from DEN_SUB where DEN_NO = :NO and NOUHIN_F = :DUE",
        {{"NO", dmdata.dmDEN_NO}, {"DUE", DeliveryNote::Due}});
  };
  const auto progress = [](Progress::Code to) {
    run("update DEN_MAIN set KANRIXYOU_F = :F where DEN_NO = :NO", {{"F", to}});
  };
  for (const QString table : {"DEN_MAIN", "DEN_SUB"})
    run("update " + table + " set NOUHIN_F = :DUE where DEN_NO = :NO", {{"DUE", DeliveryNote::Due}});
  progress(Progress::Open);
  operate({press("納品書（受領書含）"), reads("納品完了処理がされていません."), press("OK"), check([&] {
             EXPECT_EQ(due(), 6);
             progress(Progress::Completed);
           }),
      press("納品書（受領書含）"), reads("レンタル受領書"), closeWindow(), press("キャンセル"),
      check([&] { EXPECT_EQ(due(), 6); }), press("納品書（受領書含）"), closeWindow(),
      press("発行済みにする"), closeWindow()});
  show<Tinsaturenfrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(due(), 0);
}
