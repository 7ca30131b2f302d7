// Cards that are changed in the first days of a month, while the last one is not confirmed yet.
#include "claims/monthly/records.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "rental/lines/running_rentals.h"
#include "tests/claims/firm.h"

namespace claimTests {
struct MonthEnd : Claim {
  static void give(qint64 user, const Parameters &values, const QStringList &buttons = {}) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
    put(card, 0, values);
    committed([&](Transaction &t) { saveCard(t, card); }, buttons);
  }
  static void insured(qint64 user) {
    run("insert into HON_MASTER (HON_CODE, NAME, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, YOBOU_F, KEA_KODE, "
        "HOKENNO,"
        " HIHOKENNNO, NINTEI_F, NIN_SINSEI_F, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, GENDO_TANI) values"
        " (:USER, 'X', 1, 1, 90, 1, 201, '202029', '0000000001', '23', 1, '2025-07-01', '2027-06-30', 19705)",
        {{"USER", user}});
  }
  static QString ofMonth(qint64 user, Month m, const QString &columns) {
    return joined(connection->rows("select " + columns +
                                       " from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID"
                                       " where M.HON_CODE = :USER and M.TUKI = :TUKI",
                      {{"USER", user}, {"TUKI", m.month}}),
        " ", " ");
  }
};

TEST_F(MonthEnd, eachMonthHasWhatHeldForIt) {
  const QString office = "T.SYISETU_CODE, T.KEA_KODE", level = "M.NINTEI_F, M.GENDOTANI, T.KAIGONINTEI",
                number = "M.HOKENNO, T.HIHOKENNNO",
                funds = "M.SEIKATUHOGO_F, M.FUTANSYA_NO, M.JIXYUKIXYUUSYA_NO";
  const struct {
    const char *what;
    Parameters before, since;
    QString columns, june, july, told = {};
    QDate typed = {2026, 7, 2};
    Parameters typedFirst = {};
  } cases[]{
      {"another care manager and her office", {}, {{"KEA_KODE", 203}}, office, "101 201", "102 203",
          "カード変更（事業者）"},
      {"the first office", {{"SYISETU_CODE", {}}, {"KEA_KODE", {}}}, {{"KEA_KODE", 203}}, office, "102 203",
          "102 203"},
      {"a higher level from 1 July", {},
          {{"NINTEI_F", "24"}, {"KAIGONINTEI_DAY1", QDate(2026, 7, 1)}, {"GENDO_TANI", 27048}}, level,
          "23 19705 23", "24 27048 24"},
      {"the same, typed ahead", {},
          {{"NINTEI_F", "24"}, {"KAIGONINTEI_DAY1", QDate(2026, 7, 1)}, {"GENDO_TANI", 27048}}, level,
          "23 19705 23", "24 27048 24", "", {2026, 6, 20}},
      {"a higher level from 1 June", {},
          {{"NINTEI_F", "24"}, {"KAIGONINTEI_DAY1", QDate(2026, 6, 1)}, {"GENDO_TANI", 27048}}, level,
          "24 27048 24", "24 27048 24"},
      {"prevention from 1 June", {},
          {{"NINTEI_F", "13"}, {"YOBOU_F", 2}, {"KAIGONINTEI_DAY1", QDate(2026, 6, 1)}},
          "M.YOBOU_F, T.SERVISE_CODE", "2 671003", "2 671003"},
      {"prevention from 1 July", {},
          {{"NINTEI_F", "13"}, {"YOBOU_F", 2}, {"KAIGONINTEI_DAY1", QDate(2026, 7, 1)}},
          "M.YOBOU_F, T.SERVISE_CODE", "1 171003", "2 671003"},
      {"what was applied for is granted from 1 June",
          {{"NIN_SINSEI_F", 2}, {"HIHOKENNNO", {}}, {"KAIGONINTEI_DAY1", {}}, {"KAIGONINTEI_DAY2", {}}},
          {{"NIN_SINSEI_F", 1}, {"HIHOKENNNO", "0000000007"}, {"KAIGONINTEI_DAY1", QDate(2026, 6, 1)}},
          "M.NIN_SINSEI_F, M.HIHOKENNNO, T.KAIGONINTEI_DAY1", "1 0000000007 2026/06/01",
          "1 0000000007 2026/06/01"},
      {"a renewal from 1 June, and another share since",
          {{"NIN_SINSEI_F", 2}, {"KAIGONINTEI_DAY2", QDate(2026, 5, 31)}}, {{"HOKEN_RITU", 80}},
          "M.HOKEN_RITU", "90", "80", "カード変更（費用負担）", {2026, 7, 2},
          {{"NIN_SINSEI_F", 1}, {"KAIGONINTEI_DAY1", QDate(2026, 6, 1)},
              {"KAIGONINTEI_DAY2", QDate(2028, 5, 31)}}},
      {"a wrong level", {}, {{"NINTEI_F", "22"}, {"GENDO_TANI", 16765}}, level, "22 16765 22", "22 16765 22"},
      {"another limit alone", {}, {{"GENDO_TANI", 15000}}, level, "23 19705 23", "23 15000 23",
          "カード変更（計画単位）"},
      {"a wrong number", {}, {{"HIHOKENNNO", "0000000008"}}, number, "202029 0000000008", "202029 0000000008",
          "番号変更"},
      {"he moves to another town", {}, {{"HOKENNO", "202151"}, {"HIHOKENNNO", "0000000009"}}, number,
          "202029 0000000001", "202151 0000000009", "カード変更（保険者）"},
      {"the same, when a wrong number has been corrected", {},
          {{"HOKENNO", "202151"}, {"HIHOKENNNO", "0000000009"}}, number, "202029 0000000008",
          "202151 0000000009", "番号変更 カード変更（保険者）", {2026, 7, 2}, {{"HIHOKENNNO", "0000000008"}}},
      {"public funds from July", {},
          {{"SEIKATUHOGO_F", 2}, {"FUTANSYA_NO", "12200001"}, {"JIXYUKIXYUUSYA_NO", "1"}}, funds, "1  ",
          "2 12200001 1", "カード変更（費用負担）"},
      {"a wrong number of public funds",
          {{"SEIKATUHOGO_F", 2}, {"FUTANSYA_NO", "12200001"}, {"JIXYUKIXYUUSYA_NO", "1"}},
          {{"JIXYUKIXYUUSYA_NO", "2"}}, funds, "2 12200001 2", "2 12200001 2"},
  };
  run("delete from DEN_SUB");
  qint64 user = 100;
  for (const auto &c : cases) {
    insured(++user);
    if (!c.before.isEmpty()) give(user, c.before);
    rent(User(user), 100, 1000,
        {{"SEIKATUHOGO_F", userCard(user)["SEIKATUHOGO_F"]}, {"SERVISE_CODE", "171003"},
            {"YOBOU_F", ServiceKind::Care}});
  }
  confirm(may);
  build(may);
  const auto type = [&](QDate day) {
    Clock::set(day);
    qint64 user = 100;
    for (const auto &c : cases) {
      if (++user; c.typed != day) continue;
      if (!c.typedFirst.isEmpty()) give(user, c.typedFirst);
      give(user, c.since);
    }
  };
  type({2026, 6, 20});
  type({2026, 7, 2});
  run("update HON_MASTER set KAIGONINTEI_DAY2 = date '2028-05-31' where KAIGONINTEI_DAY2 is null");
  QHash<qint64, QString> told;
  for (const Row &r : runningMonth({}, june).made()) told[r.integer("HON_CODE")] = r.text("FUBI");
  on({2026, 7, 3}, [](Transaction &t) { confirmMonth(t, june); });
  for (const Row &r : recordList({}, "M.NEN = :NEN and M.TUKI = :TUKI", monthsOf(june)).made())
    EXPECT_EQ(r.text("FUBI"), told[r.integer("HON_CODE")].section("カード変更", 0, 0).trimmed());
  build(june);
  confirm(july);
  user = 100;
  for (const auto &c : cases) {
    ++user;
    EXPECT_EQ(ofMonth(user, june, c.columns), c.june) << c.what;
    EXPECT_EQ(ofMonth(user, july, c.columns), c.july) << c.what;
    EXPECT_EQ(told[user], c.told) << c.what;
  }
  EXPECT_EQ(
      rows("select distinct SISETU_CODE, KEA_CODE from RENTARU_URIAGE where HON_CODE = 101 and TUKI = 6"),
      "101 201\n");
  EXPECT_EQ(
      rows("select SYISETU_CODE, KEA_CODE from SEIKYU_DATA where HON_CODE = 101 and TUKI = 6"), "101 201\n");
}

TEST_F(MonthEnd, aCertificationThatIsTypedAheadLeavesTheLastOneAsItWasCorrected) {
  give(A, {{"NINTEI_F", "23"}, {"GENDO_TANI", 19705}, {"KAIGONINTEI_DAY1", QDate(2025, 8, 1)}});
  confirm(may);
  build(may);
  Clock::set({2026, 6, 10});
  give(A, {{"NINTEI_F", "22"}, {"GENDO_TANI", 16765}});
  Clock::set({2026, 6, 20});
  give(A, {{"NINTEI_F", "24"}, {"GENDO_TANI", 27048}, {"KAIGONINTEI_DAY1", QDate(2026, 8, 1)}});
  const Month august = july + 1;
  for (const Month m : {june, july, august}) {
    confirm(m);
    build(m);
    EXPECT_EQ(ofMonth(A, m, "distinct M.NINTEI_F, M.GENDOTANI"), m == august ? "24 27048" : "22 16765");
  }
}

TEST_F(MonthEnd, aCertificationThatIsTypedInTwoGoesLeavesTheMonthsBeforeIt) {
  const QDate d12(2026, 6, 12), d15(2026, 6, 15), later(2026, 7, 2), corrected(2026, 7, 5);
  const Parameters higher{{"NINTEI_F", "25"}, {"GENDO_TANI", 30938}},
      end{{"KAIGONINTEI_DAY2", QDate(2028, 7, 31)}};
  const auto from = [](int month) { return Parameters{{"KAIGONINTEI_DAY1", QDate(2026, month, 1)}}; };
  const struct {
    const char *what;
    std::map<QDate, Parameters> typed;
    QStringList levels;  // of June, July and August
    QStringList pressed = {};
  } cases[]{
      {"its level first", {{d12, higher}, {d15, from(8) + end}}, {"23", "23", "25"}},
      {"he had that level already", {{d12, higher}, {d15, from(8) + end}}, {"25", "25", "25"}, {"要介護4"}},
      {"its first day last", {{d12, higher + end}, {later, from(8)}}, {"23", "23", "25"}},
      {"its first day was a slip", {{d12, higher + end + from(6)}, {d15, from(8)}}, {"23", "23", "25"}},
      {"found once June was confirmed", {{d12, higher + end + from(7)}, {corrected, from(8)}},
          {"23", "23", "25"}},
      {"it began earlier", {{d12, higher + end + from(8)}, {d15, from(7)}}, {"23", "25", "25"}},
      {"it was another user's",
          {{d12, higher + end + from(7)},
              {d15, {{"NINTEI_F", "23"}, {"KAIGONINTEI_DAY1", QDate(2025, 7, 1)}}}},
          {"23", "23", "23"}},
  };
  run("delete from DEN_SUB");
  qint64 user = 100;
  for ([[maybe_unused]] const auto &c : cases) {
    insured(++user);
    rent(User(user), 100, 1000);
  }
  confirm(may);
  build(may);
  const auto type = [&](QDate day) {
    Clock::set(day);
    qint64 user = 100;
    for (const auto &c : cases)
      if (++user; c.typed.contains(day)) give(user, c.typed.at(day), c.pressed);
  };
  type(d12);
  type(d15);
  type(later);
  on({2026, 7, 3}, [](Transaction &t) { confirmMonth(t, june); });
  type(corrected);
  build(june);
  confirm(july);
  build(july);
  confirm(july + 1);
  user = 100;
  for (const auto &c : cases) {
    ++user;
    QStringList levels;
    for (const Month m : {june, july, july + 1}) levels << ofMonth(user, m, "M.NINTEI_F");
    EXPECT_EQ(levels, c.levels) << c.what;
  }
}

TEST_F(MonthEnd, aTemporaryVoucherHasTheCardOfItsMonth) {
  insureAll();
  const auto shareFrom = [](Month m, qint64 share) {
    Clock::set(m.first().addDays(9));
    give(A, {{"HOKEN_RITU", share}});
  };
  confirm(may);
  build(may);
  shareFrom(june, 70);
  confirm(june);
  build(june);
  shareFrom(july, 90);
  confirm(july);
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(A);
  EXPECT_EQ(c.record.integer("HOKEN_RITU"), 90);
  c.record.set("GENDOTANI", 1500);
  for (const auto &[month, share] : {std::pair{5, 80}, {6, 70}, {7, 90}}) {
    c.record.set("TUKI", month);
    EXPECT_EQ(c.record.integer("HOKEN_RITU"), share) << month;
    EXPECT_EQ(c.chargedBy().HOKEN_RITU, share) << month;
  }
  EXPECT_EQ(c.record.integer("GENDOTANI"), 1500) << "it was typed";
}

TEST_F(MonthEnd, whoIsInsuredAgainHasHisOwnShare) {
  rentBedAndWheelchair();
  confirm(may);
  build(may);
  const auto say = [](QDate day, const Parameters &values) {
    Clock::set(day);
    RunningRentals r(A);
    put(r.card, 0, values);
    for (int i = 0; i < r.lines.size(); ++i) {
      Row line = r.voucherLine(i);
      line.set("HIYOU_F", r.card["HIYOU_F"]);
      r.takeLine(i, line);
    }
    committed([&](Transaction &t) { r.write(t); });
  };
  say({2026, 6, 10}, {{"HIYOU_F", CostClass::SelfPay}});
  confirm(june);
  build(june);
  say({2026, 7, 10}, {{"HIYOU_F", CostClass::Insured}});
  EXPECT_EQ(shareOf(A), 80);
  RecordCorrection c(Correcting::PaidAlone, recordOf(A, june));
  c.record.set("HIYOU_F", CostClass::Insured);
  EXPECT_EQ(c.record.integer("HOKEN_RITU"), 80);
}

TEST_F(MonthEnd, whatACorrectionFindsWrongHoldsForTheMonthThatIsStillOpen) {
  rentBedAndWheelchair();
  run("delete from HON_GETUMATU");  // his card has always been so
  confirm(may);
  build(may);
  on({2026, 7, 2}, [](Transaction &t) {
    correctAtOnce(t, A, {{"HOKEN_RITU", 70}, {"HOKENNO", "202151"}}, may);
  });
  on({2026, 7, 3}, [](Transaction &t) { confirmMonth(t, june); });
  EXPECT_EQ(ofMonth(A, june, "distinct M.HOKEN_RITU, M.HOKENNO, M.RIYOU_SEIKYU"), "70 202151 4800");
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(A);
  c.record.set("TUKI", 4);
  EXPECT_EQ(c.record.integer("HOKEN_RITU"), 80) << "it was found wrong since May";
}

TEST_F(MonthEnd, aReclaimGivenToAColleagueIsHisWithItsLines) {
  confirm(may);
  build(may);
  confirm(june);
  run("update SERVICEDAY set SINSA_TUKI = 7, KOKUHO_SINSA_F = 2");
  Clock::set({2026, 7, 4});
  RecordCorrection c(Correcting::Returned, recordOf(A, may));
  c.setPeriod(c.lines.size() - 1, Period::Half);
  c.record.set("SYAIN_CODE", 3);
  store(c);
  build(june);
  const QString his = " where SYAIN_CODE = 3";
  EXPECT_EQ(rows("select M_URIAGE from RENTARU_URIAGE" + his), "12250\n");
  EXPECT_EQ(rows("select sum(M_KINGAKU) from SERVICE_TEIKYOU where SYAINCODE = 3"), "12250\n");
}
}  // namespace claimTests
