// What an insured user must have, at the doors that ask for it.
#include "claims/reclaims/correction_form.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/rental.h"
#include "tests/claims/firm.h"
#include "tests/vouchers/rental.h"

namespace claimTests {
using namespace Correcting;

// In July A rents on. June is confirmed, and the federation has returned his claim for May.
struct Certificates : Claim {
  void SetUp() override {
    Claim::SetUp();
    rentBedAndWheelchair();
    confirm(may);
    build(may);
    confirm(june);
    run("insert into SINSA_ZOUGEN_NAIYOU (D_N, HON_CODE, NEN, TUKI, HENREI_F) values (:NO, 11, 2026, 5, 1)",
        {{"NO", recordOf(A, may)}});
    decision = connection->integer("select NO_ID from SINSA_ZOUGEN_NAIYOU");
  }
  qint64 decision;
  static QStringList told(const QList<Case> &all) {
    QStringList messages;
    for (const Case &c : all)
      if (c.holds) messages << c.message;
    return messages;
  }
  static QStringList ofVoucher() {
    Rental v(A);
    v.rent(100, 1000);
    return told(orderChecks(v));
  }
  static QStringList of(const CorrectionForm &form, Month served, qint64 decision = 0) {
    const RecordCorrection c(form, recordOf(A, served), decision);
    return told(form.refusals(c));
  }
  static QStringList ofRunning() {
    return {refusal(Clock::today(), [](Transaction &) { RunningRentals(A).check(); })};
  }
  static bool isListedAsEnded() {
    return connection->integer("select KIGEN from RENTARU_FUBI(:FIRST, :LAST, null) where HON_CODE = 11",
        {{"FIRST", Month::current().first()}, {"LAST", Month::current().last()}});
  }
};

TEST_F(Certificates, everyDoorAsksForTheSameInItsOwnWords) {
  const struct {
    QString spoiled, voucher = {}, running = {}, lastMonth = {}, returned = {};
  } cases[]{
      {"NINTEI_F = '11'"},
      {"HOKENNO = null", "保険者を必ず入力", "保険者番号を入力", "保険者を必ず選択", "場合は保険者を選択"},
      {"HIHOKENNNO = null", "被保険番号を必ず", "被保険者番号を", "被保険番号を必ず", "被保険者番号を"},
      {"NINTEI_F = '01'", "介護認定が、", "介護認定が、", "介護認定が、", "介護認定が、"},
      {"NIN_SINSEI_F = 0", "認定区分を選択", "認定区分を選択", "認定区分を選択", "認定区分を選択"},
      {"KAIGONINTEI_DAY1 = null", "認定開始日を必ず", "認定開始日を必ず", "保険開始日が、", "認定開始日が、"},
      {"KAIGONINTEI_DAY2 = null", "認定終了日を必ず", "認定期限日を必ず", "期間からはずれ", "期間からはずれ"},
      {"KAIGONINTEI_DAY2 = '2026-07-30'"},  // July without its last day
      {"KAIGONINTEI_DAY2 = '2026-07-29'", "期間をすぎています", "期間を修正するか"},
      {"KAIGONINTEI_DAY2 = '2026-06-28'", "期間をすぎています", "期間を修正するか", "期間からはずれ"},
      {"KAIGONINTEI_DAY2 = '2026-05-29'", "期間をすぎています", "期間を修正するか", "期間からはずれ",
          "期間からはずれ"},
      {"KAIGONINTEI_DAY1 = '2027-01-01'", {}, "開始日の前", "開始日の前",
          "開始日の前"},  // so does a voucher's save
      {"GENDO_TANI = 0", {}, "計画単位を超えて", "計画単位を入力",
          "計画単位を入力"},  // a voucher takes the level's
      {"KEAPLAN_SAKUSEI_F = 0", "ケアプラン作成", "ケアプラン作成", "ケアプラン作成"},
      // He rents on, and a returned claim waits for his new certification.
      {"NIN_SINSEI_F = 2, KAIGONINTEI_DAY2 = '2026-04-30'", {}, {}, "申請中の場合"},
  };
  const auto certify = [](QString how) {
    run("update HON_MASTER set " + how + " where HON_CODE = 11");
    run("update SERVICE_MASTER set " + how.replace("GENDO_TANI", "GENDOTANI"));
  };
  const auto expect = [](const QStringList &told, const QString &message) {
    const QString first = told.value(0);
    EXPECT_TRUE(message.isEmpty() ? first.isEmpty() : first.contains(message))
        << qPrintable(first + " / " + message);
  };
  const QStringList incomplete = ofVoucher();  // in other things
  for (const auto &c : cases) {
    SCOPED_TRACE(qPrintable(c.spoiled));
    certify(
        "HOKENNO = (select min(HOKENNO) from HOKEN_T), HIHOKENNNO = '0001234567', NINTEI_F = '22',"
        " NIN_SINSEI_F = 1, KAIGONINTEI_DAY1 = '2026-01-01', KAIGONINTEI_DAY2 = '2026-12-31',"
        " GENDO_TANI = 2000, KEAPLAN_SAKUSEI_F = 1");
    certify(c.spoiled);
    QStringList voucher = ofVoucher();
    voucher.removeIf([&](const QString &message) { return incomplete.contains(message); });
    expect(voucher, c.voucher);
    expect(ofRunning(), c.running);
    EXPECT_EQ(isListedAsEnded(), RunningRentals(A).deficiency().contains("認定切"));
    expect(of(LastMonth, june), c.lastMonth);
    expect(of(Returned, may, decision), c.returned);
  }
}

TEST_F(Certificates, whoPaysHimselfIsAskedForNone) {
  const QString himself = " set HIYOU_F = 3, HOKEN_RITU = 0, NIN_SINSEI_F = 2 where HON_CODE = 11";
  for (const QString table : {"HON_MASTER", "SERVICE_MASTER"}) run("update " + table + himself);
  EXPECT_EQ(of(LastMonth, june), QStringList());
  EXPECT_EQ(of(Returned, may, decision), QStringList());
}
}  // namespace claimTests
