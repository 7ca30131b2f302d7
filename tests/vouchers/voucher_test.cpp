#include "vouchers/voucher.h"
#include "tests/operator/operator.h"

#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "customers/user.h"
#include "demo/demo.h"
#include "renovation/renovation.h"
#include "rental.h"
#include "rental/vouchers/rental.h"
#include "sales/sale.h"
#include "tests/operator/stored.h"

static const QDate today = testDay;

static qint64 count(const QString &table, const Rental &v) {
  return connection->integer(
      "select count(*) from " + table + " where DEN_NO = :NUMBER", {{"NUMBER", v.header["DEN_NO"]}});
}

TEST(Voucher, aSecondUserLeavesNothingOfTheFirst) {
  Rental v(1002), fresh(1009);  // the first with an account
  for (Rental *r : {&v, &fresh}) r->header.set("NOUHIN_DAY", today);
  v.header.set("HAISOU_RENRAKU", "裏口から");
  const int lent = v.addLine();
  v.lines.set(lent, "HIKI_ADRESS", v.header["ADDRESS"]);  // where it is to be fetched
  v.takeUser(1009);
  EXPECT_EQ(v.lines[lent]["HIKI_ADRESS"], fresh.header["ADDRESS"]);
  for (const char *column : {"NAME", "SYSETU_CODE", "SYSSETU_NME", "KEAMANECODE", "KEAMANENAME", "BANK_CODE",
           "KOUZA_NAME", "KAIGONINTEI_DAY2", "RENTARU_KAISIDAY", "TEIKI_TENKENBI", "HOKEN_RITU",
           "HAISOU_ADRESS", "GENDO_TANI", "HAISOU_RENRAKU"})
    EXPECT_EQ(v.header[column], fresh.header[column]) << column;
}

TEST(Voucher, anOfficeChosenBeforeTheUserStaysAndReachesHisCardWithItsCareManager) {
  Rental v;
  v.header.set("SYSETU_CODE", 107);
  v.takeUser(1002);
  v.takeUser(1001);
  const Row before = v.card;
  EXPECT_EQ(v.header.integer("SYSETU_CODE"), 107);
  EXPECT_FALSE(v.header.has("KEAMANECODE"));  // the card's care manager is of another office
  EXPECT_THROW(committed([&](Transaction &t) { writeCard(t, v); }), Refused);
  v.header.set("SYSETU_CODE", {});  // a voucher without an office says nothing about his
  committed([&](Transaction &t) { writeCard(t, v); });
  EXPECT_EQ(userCard(1001)["KEA_KODE"], before["KEA_KODE"]);
  EXPECT_EQ(userCard(1001)["SYISETU_CODE"], before["SYISETU_CODE"]);
}

TEST(Voucher, keepsTheCareManagerWhoMovesToAnotherOfficeWithTheUser) {
  Rental v(1001);
  bindTo(v.header, "SYSETU_CODE", {"KEAMANECODE", "KEAMANENAME"});
  const Value careManager = v.header["KEAMANECODE"];
  change("update HON_MASTER set SYISETU_CODE = 107 where HON_CODE = 1001");
  v.followCard();
  EXPECT_EQ(v.header.integer("SYSETU_CODE"), 107);
  EXPECT_EQ(v.header["KEAMANECODE"], careManager);
}

TEST(Voucher, ofARentalGoesAlongWhenItsUserIsHandedOverMeanwhile) {
  Rental v(1001);
  v.header.copy(v.card, {{"SYAINCODE", "SYAINCODE"}});
  change("update HON_MASTER set SYAINCODE = 3 where HON_CODE = 1001");
  committed([&](Transaction &t) { writeCard(t, v); });
  EXPECT_EQ(v.header.integer("SYAINCODE"), 3);
}

TEST(Voucher, goesToTheHomeToWhichItsUserHasMovedMeanwhile) {
  Rental v(1001);
  change("update HON_MASTER set ADDRESS = '塩尻市1' where HON_CODE = 1001");
  committed([&](Transaction &t) { writeCard(t, v); });
  EXPECT_EQ(v.header.text("HAISOU_ADRESS"), "塩尻市1");
  EXPECT_EQ(userCard(1001).text("ADDRESS"), "塩尻市1");
}

TEST(Voucher, sharesFollowTheCostClass) {
  Rental v(1009);  // 80 %
  v.addLine();
  const struct {
    const char *column;
    qint64 value, insurance, publicFunds, cost;
  } steps[]{
      {"HIYOU_F", 3, 0, 0, 3},
      {"HIYOU_F", 1, 80, 0, 0},  // he may go on paying it himself: its dialog asks
      {"SEIKATUHOGO_F", 2, 90, 100, 1},
      {"SEIKATUHOGO_F", 1, 80, 0, 1},
  };
  for (const auto &s : steps) {
    v.lines.set(0, "kakunin", LineOk::Given);
    v.header.set(s.column, s.value);
    EXPECT_EQ(v.header.integer("HOKEN_RITU"), s.insurance);
    EXPECT_EQ(v.header.integer("KOUHI_RITU"), s.publicFunds);
    EXPECT_EQ(v.lines[0].integer("HIYOU_F"), s.cost);
    EXPECT_TRUE(v.awaitsOk());
  }
  v.header.set("SEIKATUHOGO_F", 3);
  EXPECT_THROW(v.header.set("HIYOU_F", 3), Refused);
}

TEST(Voucher, aPartMonthHoldsOnlyForTheMonthThatItWasChosenFor) {
  const QDate june(2026, 6, 20), july(2026, 7, 1);
  const struct {
    const char *what;
    qint64 period, proration;
    QDate movedTo;
    qint64 periodThen, prorationThen;
    Yen price;
  } cases[]{
      {"half of June, moved within it", Period::Half, Proration::None, june, Period::Half, Proration::None,
          1500},
      {"moved to July", Period::Half, Proration::None, july, 0, Proration::None, 3000},
      {"some days of June", Period::Full, Proration::ByDay, july, 0, Proration::None, 6500},
      {"the whole of it", Period::Full, Proration::None, july, Period::Full, Proration::None, 3000},
  };
  change("update SYOHIN_T set M_TANKA = 6500, STANI = 650 where SYOCODE = 102");
  for (const auto &c : cases) {
    Rental v(1001);
    put(v.header, 0,
        {{"REN_SYOU_KAISI_DAY", today}, {"RENTARU_KAISI_F", c.period}, {"HIWARI_F", c.proration}});
    v.rent(300, 3000);
    put(v.lines, 0, {{"SYOHIN_CODE", 102}, {"HIWARI_F", c.proration}});
    v.told.clear();
    v.header.set("REN_SYOU_KAISI_DAY", c.movedTo);
    EXPECT_EQ(v.header.integer("RENTARU_KAISI_F"), c.periodThen) << c.what;
    EXPECT_EQ(v.header.integer("HIWARI_F"), c.prorationThen) << c.what;
    EXPECT_EQ(v.lines[0].integer("M_KINGAKU"), c.price) << c.what;
    EXPECT_EQ(v.told.isEmpty(), c.periodThen != 0) << c.what;
  }
}

TEST(Voucher, daysAreTakenWithinTheirWindow) {
  Rental v;
  const QDate latest = today.addMonths(1).addDays(-10), first = Month(today).first();
  const char *later =
      "20日先以降は、入力できません。\n"
      "それより先の日は、発注の後に、納品・引上予定表で入力してください。";
  const struct {
    const char *column;
    QDate day;
    const char *refusal;
  } cases[]{
      {"NOUHIN_DAY", latest, ""},
      {"NOUHIN_DAY", latest.addDays(1), later},
      {"NOUHIN_DAY", today.addMonths(-1).addDays(10), ""},
      {"NOUHIN_DAY", today.addMonths(-1).addDays(9), "20日以前は、入力できません。"},
      {"REN_SYOU_KAISI_DAY", first.addDays(-1), "前月以前の日付けは、入力できません"},
      {"REN_SYOU_KAISI_DAY", latest.addDays(1), later},
      {"REN_SYOU_KAISI_DAY", first, ""},
  };
  for (const auto &c : cases) {
    QString refusal;
    try {
      v.header.set(c.column, c.day);
    } catch (const Refused &e) { refusal = e.what(); }
    EXPECT_EQ(refusal, c.refusal) << c.column << " " << c.day.toString().toStdString();
  }
  EXPECT_EQ(v.header.integer("RENTARU_NISUU"), first.daysInMonth());
  for (const int days : {first.daysInMonth() + 1, -1})
    EXPECT_THROW(v.header.set("RENTARU_NISUU", days), Refused);
  EXPECT_EQ(v.header.day("SYOKAI_TENKENBI"), v.header.day("NOUHIN_DAY").addDays(10))
      << "the delivery day plans the inspections";
  v.header.set("NOUHIN_DAY", latest.addDays(-1));
  v.header.set("SYOKAI_TENKENBI", latest.addDays(9));
  v.header.set("NOUHIN_DAY", latest);
  EXPECT_EQ(v.header.day("SYOKAI_TENKENBI"), latest.addDays(10));
}

TEST(Voucher, hasTheUnitsOfItsCareLevelUnlessOthersWereTyped) {
  const QString care5 = "26", support1 = "12", notCertified = "01";
  for (const VoucherRules &rules : {rentalRules, demoRules, newSaleRules, newWorksRules}) {
    Voucher v;
    for (const auto rule : rules) rule(v);
    v.start(Business::Rental, "レンタル");
    const auto units = [&](const QString &level) {
      v.header.set("NINTEI_F", level);
      return v.header.integer("GENDO_TANI");
    };
    v.header.set("SYAINCODE", userCard(1001)["SYAINCODE"]);
    v.takeUser(1001);
    EXPECT_EQ(units(care5), 36217);
    EXPECT_EQ(units(support1), 5032);
    units(notCertified);
    EXPECT_EQ(units(care5), 36217);
    v.header.set("GENDO_TANI", 20000);
    EXPECT_EQ(units(support1), 20000);
  }
}

TEST(Voucher, ofADiscountAloneWaitsForNoOrder) {
  Rental v(1001);
  v.lines.set(v.addLine(0), "NEBIKI_F", LineKind::Discount);
  v.complete();
  committed([&](Transaction &t) { writeRental(t, v, Stage::Ordered); });
  EXPECT_EQ(stored("MITUMORI_F", "DEN_MAIN", v.header.integer("DEN_NO")), "12");
}

TEST(Voucher, warnsWhenThePlanHasTooFewUnits) {
  Rental v(1001);
  v.addLine(v.units.integer("RIYOU_KANOUTANI"));
  EXPECT_FALSE(exceedsPlan(v));
  v.header.set("GENDO_TANI", v.header.integer("GENDO_TANI") - 1);
  EXPECT_TRUE(v.told.last().startsWith("計画単位で利用可能な単位を超過しています"));
  v.header.set("HIYOU_F", 3);
  EXPECT_FALSE(exceedsPlan(v)) << "who pays himself needs no plan";
  put(v.header, 0,
      {{"NIN_SINSEI_F", Certification::Pending}, {"HIYOU_F", CostClass::AppliedFor}, {"GENDO_TANI", {}}});
  EXPECT_FALSE(exceedsPlan(v)) << "nobody knows it before the first certification";
}

TEST(Voucher, isWrittenWholeBySecondTryAfterAFailure) {
  for (const qint64 user : {0, 1001}) {
    Rental v(user);
    v.header.set("NAME", "田中 次郎");
    v.addLine();
    v.addLine();
    v.complete();
    {
      Transaction failed;
      writeRental(failed, v, Stage::Ordered);
    }
    EXPECT_EQ(count("DEN_MAIN", v), 0);
    committed([&](Transaction &t) { writeRental(t, v, Stage::Ordered); });
    EXPECT_EQ(count("DEN_MAIN", v), 1);
    EXPECT_EQ(count("DEN_SUB", v), 2);
    EXPECT_EQ(
        connection->integer(
            "select count(*) from HAXTUTIXYU_T O join DEN_SUB S on S.NO_ID = O.SUB_NO"
            " where O.DEN_NO = :NUMBER and O.HINMEI = S.HINMEI and O.H_NAME is not distinct from S.H_NAME",
            {{"NUMBER", v.header["DEN_NO"]}}),
        2);
    EXPECT_EQ(
        connection->integer("select count(*) from HON_MASTER where HON_CODE = :USER and NAME = '田中 次郎'",
            {{"USER", v.header["HON_CODE"]}}),
        1);
  }
}

TEST(Voucher, theCardKeepsWhatTheVoucherDidNotChange) {
  Rental v(1008);  // public funds pay: the voucher was given no account
  v.header.set("TEL", "0263-99-9999");
  v.addLine();
  run("update HON_MASTER set BANK_CODE = '0143', ADDRESS = '松本市新町1' where HON_CODE = 1008");
  Transaction save;
  writeRental(save, v, Stage::Made);
  save.commit();
  const Row card = connection->row("select * from HON_MASTER where HON_CODE = 1008");
  EXPECT_EQ(card.text("TEL"), "0263-99-9999");
  EXPECT_EQ(card.text("ADDRESS"), "松本市新町1");
  EXPECT_EQ(card.text("BANK_CODE"), "0143");
}

TEST(Voucher, whoLeavesPublicAssistanceKeepsHisAccount) {
  run("update HON_MASTER set SIHARA_F = 2, BANK_CODE = '0143', GINKOU_YOKINSYURUI = '当座'"
      " where HON_CODE = 1008");
  run("delete from DEN_SUB where HON_CODE = 1008");  // who rents changes it elsewhere
  Rental v(1008);
  v.header.set("SEIKATUHOGO_F", Assistance::None);
  v.addLine();
  Transaction save;
  writeRental(save, v, Stage::Made);
  EXPECT_EQ(save.integer(
                "select count(*) from HON_MASTER where HON_CODE = 1008 and SEIKATUHOGO_F = 1 and SIHARA_F = 2"
                " and BANK_CODE = '0143' and GINKOU_YOKINSYURUI = '当座'"),
      1);
}

TEST(Voucher, aTypedFirstRentalDayStaysWhereTheCardHasNone) {
  run("update HON_MASTER set RENTARU_KAISI_DAY = null where HON_CODE = 1009");
  Rental typed, second(1002);
  typed.header.set("RENTARU_KAISIDAY", today);
  for (Rental *v : {&typed, &second}) v->takeUser(1009);
  EXPECT_EQ(typed.header.day("RENTARU_KAISIDAY"), today);
  EXPECT_FALSE(second.header.has("RENTARU_KAISIDAY")) << "that was the first user's";
}

TEST(Voucher, isSavedWithAShareThatCanBeClaimed) {
  Rental v(1001);
  for (const char *share : {"HOKEN_RITU", "KOUHI_RITU", "KOUHI_RITU2"})
    EXPECT_THROW(v.header.set(share, 900), Refused);
  EXPECT_THROW(v.header.set("FUTANSA_NO", "123456789"), Refused);
  v.rent(100, 1000);
  v.header.set("HOKEN_RITU", 70);
  v.header.set("HOKEN_RITU", 0);
  Transaction t;
  writeRental(t, v, Stage::Made);
  EXPECT_EQ(v.header.integer("HOKEN_RITU"), 90);
  EXPECT_EQ(v.header.integer("KOKUHO_GOUKEI"), 900);
}

TEST(Voucher, twoWorkstationsSaveAtOnce) {
  Connection other({connection->row("select MON$DATABASE_NAME from MON$DATABASE").text("MON$DATABASE_NAME")});
  Rental here(1001), there(1002);
  EXPECT_NE(here.header["DEN_NO"], there.header["DEN_NO"]);
  for (Rental *v : {&here, &there}) {
    for (int i = 0; i < 3; ++i) v->addLine();
    v->complete();
  }
  Transaction a, b(other);
  writeRental(a, here, Stage::Ordered);
  writeRental(b, there, Stage::Ordered);
  b.commit();
  a.commit();
  for (const Rental *v : {&here, &there})
    for (const char *table : {"DEN_SUB", "HAXTUTIXYU_T"}) EXPECT_EQ(count(table, *v), 3);
}
