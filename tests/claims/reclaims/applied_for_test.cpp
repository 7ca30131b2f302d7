// Who waits for a certification: what the card says of each month, and how a held month is claimed once it
// has come.
#include "claims/monthly/records.h"
#include "claims/reclaims/correction_form.h"
#include "customers/certificate.h"
#include "customers/handover.h"
#include "customers/month_end.h"
#include "customers/user.h"
#include "rental/lines/running_rentals.h"
#include "tests/claims/firm.h"

namespace claimTests {
using namespace Correcting;

struct Typed {
  QDate day;
  Parameters card;
  QStringList pressed = {};
};

// A rents a bed for 10,000 yen, of which the insurance bears 90 %. May is claimed.
struct AppliedFor : Claim {
  void SetUp() override {
    Claim::SetUp();
    rentBedAndWheelchair();
    run("delete from DEN_SUB where STANI = 600");
    run("update HON_MASTER set HOKEN_RITU = 90 where HON_CODE = 11");
    run("update DEN_SUB set KOKUHO_SEIKYU = 9000, RIYOUSA_SEIKYU = 1000");
    confirm(may);
    build(may);
  }
  // The card before June, as it has always been
  static void had(const Parameters &values) {
    for (const auto &[column, value] : values)
      run("update HON_MASTER set " + column + " = :VALUE where HON_CODE = 11", {{"VALUE", value}});
    run("delete from HON_GETUMATU");
  }
  static void type(const Typed &what) {
    Clock::set(what.day);
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 11");
    put(card, 0, what.card);
    committed([&](Transaction &t) { saveCard(t, card); }, what.pressed);
  }
  static QString stateIn(Month m) {
    Transaction t;
    const Row then = cardOfMonth(t, userCard(A), m);
    return then.text("NINTEI_F") + (insuranceOf(then) == Insurance::Certified       ? " certified"
                                       : insuranceOf(then) == Insurance::AppliedFor ? " waits"
                                                                                    : " not insured");
  }
  static void hold(Month m) {
    RecordCorrection c(LastMonth, recordOf(A, m));
    put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 12}, {"FB_MESSAGE", "申請中"}});
    c.hold();
    store(c);
  }
  // Of the month that is claimed, and what it costs
  static QString record(Month m) {
    return rows(
        "select M_TUKI, NIN_SINSEI_F, NINTEI_F, HIHOKENNNO, GENDOTANI, KOKUHO_SEIKYU, RIYOU_SEIKYU"
        " from SERVICE_MASTER where HON_CODE = 11 and MUKOU_F = 1 and TUKI = " +
        QString::number(m.month))
        .trimmed();
  }
};

const Parameter waits{"NIN_SINSEI_F", Certification::Pending},
    granted{"NIN_SINSEI_F", Certification::Certified};
static Parameters certified(const QString &level, QDate from, QDate until, qint64 units) {
  return {granted, {"NINTEI_F", level}, {"KAIGONINTEI_DAY1", from}, {"KAIGONINTEI_DAY2", until},
      {"GENDO_TANI", units}};
}

// He has neither a number, nor a level, nor an office yet, and says so in one word or the other.
TEST_F(AppliedFor, aNewUsersMonthIsHeldAndClaimedByWhatHisCardHasByThen) {
  for (const CostClass::Code said : {CostClass::AppliedFor, CostClass::Insured}) {
    if (said == CostClass::Insured) {
      TearDown();
      SetUp();
    }
    had({waits, {"HIYOU_F", said}, {"HIHOKENNNO", {}}, {"HOKENNO", {}}, {"NINTEI_F", {}},
        {"KAIGONINTEI_DAY1", {}}, {"KAIGONINTEI_DAY2", {}}, {"GENDO_TANI", {}}, {"SYISETU_CODE", {}},
        {"KEA_KODE", {}}, {"KEAPLAN_SAKUSEI_F", {}}});
    run("update DEN_SUB set HIYOU_F = :SAID", {{"SAID", said}});
    RunningRentals rented(A);
    EXPECT_EQ(rented.deficiency(), "");
    EXPECT_FALSE(refusal(Clock::today(), [&](Transaction &) { rented.check(); }).contains("計画単位"));
    EXPECT_EQ(rows("select KIGEN, SINSEI from RENTARU_FUBI('2026-06-01', '2026-06-30', null)"), "0 1\n");
    confirm(june);
    RecordCorrection notHeld(LastMonth, recordOf(A, june));
    EXPECT_TRUE(
        refusal(Clock::today(), [&](Transaction &) { notHeld.check(); }).contains("「国保保留」を押して"));
    hold(june);
    build(june);
    type({{2026, 7, 20},
        certified("22", june.first(), {2027, 5, 31}, 16765) +
            Parameters{{"HOKEN_RITU", 80}, {"HOKENNO", "202029"}, {"HIHOKENNNO", "0000000011"},
                {"SYISETU_CODE", 101}, {"KEA_KODE", 201}, {"KEAPLAN_SAKUSEI_F", 1}}});
    EXPECT_EQ(rows("select HIYOU_F from HON_MASTER where HON_CODE = 11"), "1\n");
    EXPECT_EQ(rows("select HIYOU_F from DEN_SUB"), "1\n");
    RecordCorrection c(HeldMonth, recordOf(A, june));
    c.typed.set("chosen", Chosen::ClaimOfHeld);
    EXPECT_TRUE(c.questionAboutShare().contains("負担率80%"));
    store(c);
    EXPECT_EQ(record(june), "8 1 22 0000000011 16765 8000 2000");
  }
}

// 12,000 units were agreed for June. The first day was known before the level.
TEST_F(AppliedFor, whatTheOfficeHoldsIsOnlyClaimedByPressingSo) {
  had({waits, {"NINTEI_F", {}}, {"KAIGONINTEI_DAY1", june.first()}, {"KAIGONINTEI_DAY2", {}}});
  confirm(june);
  hold(june);
  {
    RecordCorrection c(LastMonth, recordOf(A, june));
    c.record.set("GENDOTANI", 12000);
    store(c);
  }
  type({{2026, 7, 5}, certified("23", june.first(), {2027, 5, 31}, 19705)});
  RecordCorrection looked(LastMonth, recordOf(A, june));
  store(looked);
  EXPECT_EQ(record(june), "0 2 - 1234567 12000 9000 1000");
  RecordCorrection c(FreshHold, recordOf(A, june));
  c.chooseClaim();
  store(c);
  EXPECT_EQ(record(june), "7 1 23 1234567 12000 9000 1000");
}

// A record that says 申請中 by hand goes on saying so.
TEST_F(AppliedFor, onlyWhatHasComeIsTakenFromTheCard) {
  confirm(june);
  RecordCorrection c(LastMonth, recordOf(A, june));
  c.record.set("NIN_SINSEI_F", Certification::Pending);
  put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 12}, {"FB_MESSAGE", "確認中"}});
  c.hold();
  store(c);
  RecordCorrection again(FreshHold, recordOf(A, june));
  again.chooseClaim();
  EXPECT_EQ(again.record.integer("NIN_SINSEI_F"), Certification::Pending);
}

TEST_F(AppliedFor, theTwoBoxesNeverContradictEachOther) {
  const auto refused = [](const Parameters &values) {
    try {
      type({{2026, 6, 10}, values});
      return QString();
    } catch (const Refused &r) { return QString(r.what()); }
  };
  EXPECT_TRUE(refused({{"HIYOU_F", CostClass::AppliedFor}}).contains("「区分」を申請中に"));
  had({{"NIN_SINSEI_F", {}}});
  EXPECT_EQ(refused({{"HIYOU_F", CostClass::AppliedFor}}), "");
  EXPECT_EQ(userCard(A).integer("NIN_SINSEI_F"), Certification::Pending);
  RunningRentals r(A);
  r.card.set("NIN_SINSEI_F", Certification::Certified);
  EXPECT_EQ(r.card.integer("HIYOU_F"), CostClass::Insured);
  r.card.set("KAIGONINTEI_DAY2", QDate(2026, 5, 31));
  EXPECT_TRUE(refusal(Clock::today(), [&](Transaction &) { r.check(); }).contains("認定区分を申請中に"));
}

TEST_F(AppliedFor, whoeverForgetsThePeriodOfACertificationIsAsked) {
  had({waits, {"KAIGONINTEI_DAY2", may.last()}});
  Clock::set({2026, 6, 10});
  for (const QDate until : {may.last(), june.last()}) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 11");
    put(card, 0, {granted, {"KAIGONINTEI_DAY2", until}});
    QStringList asked;
    Transaction t;
    t.answer = [&](const Question &q) {
      asked << q.text;
      return q.unasked;
    };
    saveCard(t, card);
    EXPECT_EQ(asked.join("").contains("認定期間が、入力されていません"), until == may.last());
  }
}

TEST_F(AppliedFor, eachMonthWaitsOrHasWhatHeldThen) {
  const Parameters until30{{"KAIGONINTEI_DAY2", QDate(2026, 6, 30)}},
      until2027{{"KAIGONINTEI_DAY2", QDate(2027, 3, 31)}},
      untilAugust{{"KAIGONINTEI_DAY2", QDate(2026, 8, 15)}};
  const struct {
    const char *what;
    Parameters before;
    QList<Typed> typed;
    QString june, july;
  } cases[]{
      {"a renewal before the end", until30, {{{2026, 6, 25}, {waits}, {"更新"}}}, "22 certified", "22 waits"},
      {"its end was wrong", until2027, {{{2026, 6, 25}, until30 + Parameters{waits}, {"更新"}}},
          "22 certified", "22 waits"},
      {"its first day is emptied", until30, {{{2026, 6, 25}, {waits, {"KAIGONINTEI_DAY1", {}}}, {"更新"}}},
          "22 certified", "22 waits"},
      {"its first day was emptied, and the next one has come", until30,
          {{{2026, 6, 25}, {waits, {"KAIGONINTEI_DAY1", {}}}, {"更新"}}, {{2026, 7, 2}, {granted}},
              {{2026, 7, 3}, certified("23", july.first(), {2028, 6, 30}, 19705)}},
          "22 certified", "23 certified"},
      {"a renewal after the end", until30, {{{2026, 7, 2}, {waits}}}, "22 certified", "22 waits"},
      {"a higher level", until2027, {{{2026, 6, 20}, {waits}}}, "22 waits", "22 waits"},
      {"a higher level, typed in the first days", until2027, {{{2026, 7, 2}, {waits}, {"2026年6月分から"}}},
          "22 waits", "22 waits"},
      {"the same, since July", until2027, {{{2026, 7, 2}, {waits}, {"2026年7月分から"}}}, "22 certified",
          "22 waits"},
      {"a change shortly before the end", untilAugust, {{{2026, 6, 20}, {waits}, {"区分変更"}}}, "22 waits",
          "22 waits"},
      {"what came of it", untilAugust,
          {{{2026, 6, 20}, {waits}, {"区分変更"}},
              {{2026, 7, 2}, certified("23", june.first(), {2027, 5, 31}, 19705)}},
          "23 certified", "23 certified"},
      {"a renewal that has come", until30,
          {{{2026, 6, 25}, {waits}, {"更新"}},
              {{2026, 7, 2}, certified("23", july.first(), {2028, 6, 30}, 19705)}},
          "22 certified", "23 certified"},
      {"it was refused", until2027, {{{2026, 6, 20}, {waits}}, {{2026, 7, 2}, {granted}}}, "22 certified",
          "22 certified"},
      {"two at once, where the old one had ended", {{"KAIGONINTEI_DAY2", may.last()}},
          {{{2026, 6, 10}, certified("22", june.first(), june.last(), 16765)},
              {{2026, 6, 12}, certified("22", july.first(), {2027, 6, 30}, 16765)}},
          "22 certified", "22 certified"},
  };
  const Row card = userCard(A);
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what);
    run("delete from HON_ZEN_NINTEI");
    Parameters as;
    for (const QString column : {"NIN_SINSEI_F", "NINTEI_F", "KAIGONINTEI_DAY1", "GENDO_TANI"})
      as << Parameter{column, card[column]};
    had(as + c.before);
    for (const Typed &each : c.typed) type(each);
    EXPECT_EQ(stateIn(june), c.june);
    EXPECT_EQ(stateIn(july), c.july);
  }
}
}  // namespace claimTests
