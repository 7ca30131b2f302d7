// Who pays for a user's rentals, from his vouchers to the month's record.
#include "vouchers/terms.h"

#include <gtest/gtest.h>

#include "claims/monthly/records.h"
#include "claims/monthly/runs.h"
#include "rental.h"
#include "rental/delivery/completion.h"
#include "rental/lines/running_rentals.h"

namespace {
constexpr qint64 insured = CostClass::Insured, pending = CostClass::AppliedFor, selfPay = CostClass::SelfPay;
constexpr qint64 none = Assistance::None, beside = Assistance::BesideInsurance;

// Without a past, and with all that a claim needs. A bed has 1,000 units and costs 10,000 yen.
struct UsersTerms : testing::Test {
  static constexpr qint64 user = 1001;

  void SetUp() override {
    for (const QString table : {"DEN_SUB", "DEN_MAIN"})
      run("delete from " + table + " where HON_CODE = 1001");
    give("KAIGONINTEI_DAY1 = date '2026-01-01', KAIGONINTEI_DAY2 = date '2027-12-31', GENDO_TANI = 20000");
  }
  static void give(const QString &values) {
    run("update HON_MASTER set " + values + " where HON_CODE = 1001");
  }
  static QString card() {
    return told("select HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU from HON_MASTER where HON_CODE = 1001");
  }
  // Insurance, public funds and user pay so much for what runs.
  static QString shares() {
    return told(
        "select sum(KOKUHO_SEIKYU), coalesce(sum(KOUHI_SEIKYU), 0), sum(RIYOUSA_SEIKYU)"
        " from RENTARU_TYU where HON_CODE = 1001");
  }
  static QString claimed(Month month = Month::current()) {
    if (Month::current() == month) Clock::set((month + 1).first());
    committed([&](Transaction &t) { confirmMonth(t, month); });
    return joined(
        connection->rows(
            "select HOKEN_RITU, KOKUHO_SEIKYU, coalesce(KOUHI_SEIKYU, 0), RIYOU_SEIKYU from SERVICE_MASTER"
            " where HON_CODE = 1001 and NEN = :NEN and TUKI = :TUKI",
            {{"NEN", month.year}, {"TUKI", month.month}}),
        " ", " ");
  }

  static qint64 order(Rental &v) {
    v.complete();
    committed([&](Transaction &t) { writeRental(t, v, Stage::Ordered); });
    return v.header.integer("DEN_NO");
  }
  static qint64 order(qint64 units, Yen price, qint64 payer = 0) {
    Rental v(user);
    if (payer) v.header.set("HIYOU_F", payer);
    v.rent(units, price);
    return order(v);
  }
  static void deliver(qint64 DEN_NO) {
    Voucher v;
    v.open(DEN_NO);
    bringUpToDate(v);
    const QDate today = Clock::today();
    put(v.header, 0, {{"KANRIXYOU_DAY", today}, {"REN_SYOU_KAISI_DAY", today}, {"RENTARU_KAISIDAY", today}});
    for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "RENTARU_KAISIDAY", today);
    committed([&](Transaction &t) { completeRental(t, v); });
  }
  static QString refusalOf(Rental &v) {
    try {
      order(v);
      return {};
    } catch (const Refused &r) { return r.what(); }
  }
};
}  // namespace

TEST(Misfit, namesWhatIsWrongWithALine) {
  const Terms tenth{insured, none, 90}, fifth{insured, none, 80}, funded{insured, beside, 90},
      himself{selfPay, none, 0};
  const struct {
    const char *what;
    qint64 units;
    Yen price;
    Terms chargedBy, his;
    QString misfit;
    Parameters more = {};
  } cases[]{
      {"all is well", 1000, 10000, tenth, tenth, ""},
      {"an old share", 1000, 10000, tenth, fifth, "負担率"},
      {"he pays it himself", 0, 3000, himself, tenth, ""},
      {"he pays all himself", 1000, 10000, tenth, himself, "費用負担"},
      {"waits for a certification", 1000, 10000, {pending, none, 90}, tenth, ""},
      {"a yen too little", 1000, 9999, tenth, tenth, "単価"},
      {"half a month of odd units", 1335, 13350, tenth, tenth, "", {{"RENTARU_KIKAN_F", Period::Half}}},
      {"half a month, a unit too little", 1335, 13340, tenth, tenth, "単価",
          {{"RENTARU_KIKAN_F", Period::Half}}},
      {"some days, rounded", 333, 3325, tenth, tenth, "", {{"HIWARI_F", Proration::ByDay}}},
      {"a price above its units", 300, 3050, tenth, tenth, ""},
      {"the same from public funds", 300, 3050, funded, funded, "単価"},
      {"public funds, rounded", 300, 3005, funded, funded, ""},
      {"a discount", 0, -500, tenth, tenth, ""},
      {"the same beside public funds", 0, -500, funded, funded, "単価"},
      {"not charged", 1000, 1, tenth, fifth, "", {{"RENTARU_KIKAN_F", Period::NoCharge}}},
  };
  for (const auto &c : cases) {
    Record line("DEN_SUB");
    line.start();
    put(line, 0,
        Parameters{{"RENTARU_KIKAN_F", Period::Full}, {"HIYOU_F", c.chargedBy.HIYOU_F},
            {"SEIKATUHOGO_F", c.chargedBy.SEIKATUHOGO_F}, {"ZEI_F", TaxClass::None}, {"M_SURIXYOU", 1},
            {"STANI", c.units}, {"M_TANKA", c.price}} +
            c.more);
    MEISAI_KEISAN(line, 0, c.chargedBy.HOKEN_RITU);
    EXPECT_EQ(misfit(line.row(), c.his), c.misfit) << c.what;
  }
}

TEST_F(UsersTerms, aNewShareOnAVoucherReachesWhatRunsAndTheMonthsRecord) {
  deliver(order(1000, 10000));
  EXPECT_EQ(shares(), "9000 0 1000");
  Rental v(user);
  v.rent(600, 6000);
  v.header.set("HOKEN_RITU", 80);
  EXPECT_FALSE(v.awaitsOk()) << "a share is only reckoned";
  committed([&](Transaction &t) {
    t.answer = [](const Question &q) {
      EXPECT_TRUE(q.text.startsWith("負担率が90%から80%になります。"));
      return q.unasked;
    };
    EXPECT_FALSE(askAboutTerms(t, v));
  });
  order(v);
  EXPECT_EQ(card(), "1 1 80");
  EXPECT_EQ(shares(), "8000 0 2000");
  EXPECT_EQ(claimed(), "80 8000 0 2000");
}

TEST_F(UsersTerms, aSelfPayVoucherSpeaksForItselfAlone) {
  give("HOKEN_RITU = 80");
  const qint64 bed = order(1000, 10000), table = order(0, 3000, selfPay);
  EXPECT_EQ(card(), "1 1 80");
  deliver(bed);
  EXPECT_EQ(shares(), "8000 0 2000");
  deliver(table);
  EXPECT_EQ(shares(), "8000 0 5000");
  EXPECT_EQ(Rental(user).header.integer("HOKEN_RITU"), 80);
  EXPECT_EQ(claimed(), "80 8000 0 5000");
}

TEST_F(UsersTerms, whoRentsOnlyPrivatelyNeedsNoCertification) {
  give("KAIGONINTEI_DAY2 = date '2026-05-31'");
  deliver(order(0, 3000, selfPay));
  RunningRentals r(user);
  EXPECT_EQ(r.deficiency(), "");
  r.lines.set(0, "kakunin", LineOk::Given);
  r.check();
}

TEST_F(UsersTerms, whoPaysIsChangedOnlyWhereEachLineIsConfirmed) {
  deliver(order(1000, 10000));
  Rental v(user);
  const Parameters funds{{"SEIKATUHOGO_F", beside}, {"JIXYUKIXYUUSIA_NO", "1"}, {"FUTANSA_NO", "2"}};
  put(v.header, 0, funds);
  v.rent(600, 6000);
  EXPECT_TRUE(refusalOf(v).contains("「レンタル内容変更」"));

  RunningRentals r(user);
  put(r.card, 0, {{"SEIKATUHOGO_F", beside}, {"JIXYUKIXYUUSYA_NO", "1"}, {"FUTANSYA_NO", "2"}});
  EXPECT_EQ(r.awaitingOk(), 0);
  r.lines.set(0, "kakunin", LineOk::Given);
  r.check();
  committed([&](Transaction &t) { r.write(t); });
  EXPECT_EQ(shares(), "9000 1000 0");
}

TEST_F(UsersTerms, aNewMonthsShareNeedNotWaitForTheConfirmation) {
  deliver(order(1000, 10000));
  Clock::set((Month::current() + 1).first());
  Rental v(user);
  v.rent(600, 6000);
  put(v.header, 0, {{"SEIKATUHOGO_F", beside}, {"JIXYUKIXYUUSIA_NO", "1"}, {"FUTANSA_NO", "2"}});
  EXPECT_TRUE(refusalOf(v).contains("「レンタル内容変更」で"));
  v.header.set("SEIKATUHOGO_F", Assistance::None);
  v.header.set("HOKEN_RITU", 80);
  EXPECT_EQ(refusalOf(v), "");
}

TEST_F(UsersTerms, aNewMonthsShareLeavesTheLastMonthItsOwn) {
  deliver(order(1000, 10000));
  const Month last = Month::current();
  Clock::set((last + 1).first().addDays(1));
  Rental v(user);
  v.rent(600, 6000);
  v.header.set("HOKEN_RITU", 80);
  order(v);
  EXPECT_EQ(shares(), "8000 0 2000");
  QStringList marked;  // in the list before the confirmation
  for (const Row &r : runningMonth({}, last).made())
    if (r.text("FUBI").contains("カード変更"))
      marked << display(r["KOKUHO_SEIKYU"]) + " " + display(r["RIYOU_SEIKYU"]);
  EXPECT_EQ(marked, QStringList{"9000 1000"});
  EXPECT_EQ(claimed(last), "90 9000 0 1000");
  committed([&](Transaction &t) { buildMonth(t, last); });
  EXPECT_EQ(claimed(), "80 8000 0 2000");
}

TEST_F(UsersTerms, whoWasSelfPayIsAskedForEachLineThatWaits) {
  give("HIYOU_F = 3, HOKEN_RITU = 0");
  const qint64 waiting = order(0, 3000);
  Rental v(user);
  v.header.set("HIYOU_F", insured);
  v.rent(1000, 10000);
  order(v);
  EXPECT_EQ(card(), "1 1 90");
  Voucher opened;
  opened.open(waiting);
  bringUpToDate(opened);
  EXPECT_EQ(opened.header.integer("HIYOU_F"), insured);
  EXPECT_FALSE(opened.lines[0].has("HIYOU_F"));
  EXPECT_TRUE(opened.awaitsOk());
}

TEST_F(UsersTerms, whoIsInsuredMeanwhileIsSoOnTheVoucherInHand) {
  give("HIYOU_F = 3, HOKEN_RITU = 0");
  Rental v(user);
  v.rent(0, 3000);
  give("HIYOU_F = 1, HOKEN_RITU = 80");
  v.followCard();
  EXPECT_EQ(v.header.integer("HOKEN_RITU"), 80);
  EXPECT_FALSE(v.lines[0].has("HIYOU_F"));
  EXPECT_TRUE(v.awaitsOk());
}

TEST_F(UsersTerms, anUnusualShareIsAskedAboutOnlyWhereItIsTyped) {
  give("HOKEN_RITU = 60");
  Rental v(user);
  for (const qint64 payer : {selfPay, insured}) v.header.set("HIYOU_F", payer);
  v.rent(1000, 10000);
  order(v);
  EXPECT_EQ(card(), "1 1 60");
  EXPECT_THROW(v.header.set("HOKEN_RITU", 50), Refused);
  v.header.set("HOKEN_RITU", {});
  EXPECT_EQ(v.header.integer("HOKEN_RITU"), 60) << "what is emptied is the card's again";
}

// A private table beside the bed, and public assistance from the middle of the month
TEST_F(UsersTerms, whatHePaysHimselfStaysSoWhoeverPaysTheRest) {
  Rental v(user);
  v.rent(1000, 10000);
  v.rent(0, 3000, selfPay);
  deliver(order(v));
  EXPECT_EQ(shares(), "9000 0 4000");
  RunningRentals r(user);
  put(r.card, 0, {{"SEIKATUHOGO_F", beside}, {"JIXYUKIXYUUSYA_NO", "1"}, {"FUTANSYA_NO", "2"}});
  for (int i : {0, 1}) r.lines.set(i, "kakunin", LineOk::Given);
  r.check();
  committed([&](Transaction &t) { r.write(t); });
  EXPECT_EQ(claimed(), "90 9000 1000 3000");
}

// The certification is applied for, then granted
TEST_F(UsersTerms, whatWaitedForACertificationIsInsuredOnceItIsGranted) {
  give("HIYOU_F = 2, NIN_SINSEI_F = 2");
  deliver(order(1000, 10000));
  EXPECT_EQ(shares(), "9000 0 1000");
  RunningRentals r(user);
  put(r.card, 0, {{"NIN_SINSEI_F", Certification::Certified}, {"HIYOU_F", insured}, {"HOKEN_RITU", 70}});
  r.lines.set(0, "kakunin", LineOk::Given);
  r.check();
  committed([&](Transaction &t) { r.write(t); });
  EXPECT_EQ(claimed(), "70 7000 0 3000");
}

TEST_F(UsersTerms, aNewShareAloneIsRefusedByNothing) {
  deliver(order(1000, 10000));
  give("KAIGONINTEI_DAY2 = date '2026-06-15', GENDO_TANI = 500");
  RunningRentals r(user);
  r.card.set("HOKEN_RITU", 80);
  r.check();
  committed([&](Transaction &t) { r.write(t); });
  EXPECT_EQ(shares(), "8000 0 2000");
  r.card.set("TEL", "1");
  EXPECT_THROW(r.check(), Refused);
}
