// A small firm that goes through its months, for the tests of the claims.
#pragma once
#include <gtest/gtest.h>

#include "app/numbers.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction_form.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/charge.h"

namespace claimTests {
const Month may(2026, 5), june(2026, 6), july(2026, 7);
enum User { A = 11, B, C, D, E };

inline void on(QDate day, const std::function<void(Transaction &)> &step) {
  Clock::set(day);
  committed(step);
}
inline void confirm(Month m) {
  on((m + 1).first(), [&](Transaction &t) { confirmMonth(t, m); });
}
inline void build(Month m) {
  on(m.last().addDays(8), [&](Transaction &t) { buildMonth(t, m); });
}

// A line of text for each row, "-" for nothing.
inline QString rows(const QString &sql) {
  QString all;
  for (const Row &r : connection->rows(sql)) {
    QStringList values;
    for (const Value &v : r.values) values << (v.index() ? display(v).remove("2026/") : "-");
    all += values.join(' ') + '\n';
  }
  return all;
}

inline QString refusal(QDate day, const std::function<void(Transaction &)> &step) try {
  on(day, step);
  return {};
} catch (const Refused &r) { return r.what(); }

// A firm that is first started on 10 May, with five users.
struct Claim : testing::Test {
  void SetUp() override {
    for (auto *table : {"DEN_SUB", "HON_RENTARU_DAY", "SERVICE_MASTER", "SERVICE_TEIKYOU", "SEIKYU_DATA",
             "RENTARU_URIAGE", "RIYOU_SEIKYUWORK", "\"NYUKIN-MASTER\"", "URIKAKE_MASTER", "URIKAKE_DATE",
             "KAIGAKE_URIAGE_MASTER", "SYOKI_ZANDAKA", "SINSA_ZOUGEN_MASTER", "RENTARU_TENKEN",
             "SINSA_ZOUGEN_NAIYOU", "SEIKYU_NYUKIN_HOKAN", "HORIXYU_RIST", "RENTARU_SAGAKU", "NIXTUPOU_YOTEI",
             "HON_MASTER where HON_CODE > 1"})
      run(QString("delete from ") + table);
    run("update SERVICEDAY set CHAN_F = null");
    on({2026, 5, 10}, [](Transaction &t) { setUpWorkingDates(t, Clock::today()); });
    run("insert into HON_MASTER"
        " (HON_CODE, NAME, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, SIHARA_F, SYUKIN, YOBOU_F)"
        " select 11, 'A', 1, 1, 90, 1, '20', 1 from rdb$database"
        " union all select 12, 'B', 1, 1, 80, 2, '月末', 2 from rdb$database"
        " union all select 13, 'C', 1, 2, 90, null, '', 1 from rdb$database"
        " union all select 14, 'D', 3, 1, 0, null, null, 3 from rdb$database"
        " union all select 15, 'E', 1, 1, 90, 2, '5', 1 from rdb$database");
    completeCards();
    const Parameters half{{"RENTARU_KIKAN_F", Period::Half}, {"HANTUKI_DAY", QDate(2026, 5, 20)}};
    const Parameters late = half + Parameters{{"RENTARU_KAISIDAY", QDate(2026, 5, 20)}};
    rent(A, 1200, 12000);
    rent(A, 50, 500);
    rent(B, 600, 6000, late);
    rent(B, 300, 3050, late + Parameters{{"ZEI_F", TaxClass::Added}, {"M_GENKA", 1025}});
    rent(C, 650, 6505, {{"SEIKATUHOGO_F", Assistance::BesideInsurance}});
    rent(D, 0, 3300, {{"HIYOU_F", CostClass::SelfPay}, {"ZEI_F", TaxClass::Included}, {"M_GENKA", 1035}});
    rent(E, 900, 9000,
        half + Parameters{{"STOP_F", Suspension::Suspended}, {"NYUIN_DAY", QDate(2026, 5, 12)}});
  }
  void TearDown() override { Clock::set(testDay); }

  // With all that the editors ask for.
  static void completeCards() {
    run(R"(update HON_MASTER set HOKENNO = (select min(HOKENNO) from HOKEN_T), HIHOKENNNO = '1234567',
        FUTANSYA_NO = iif(SEIKATUHOGO_F = 2, '12200001', null),
        JIXYUKIXYUUSYA_NO = iif(SEIKATUHOGO_F = 2, '1234567', null),
        NINTEI_F = '22', NIN_SINSEI_F = 1, KAIGONINTEI_DAY1 = date '2026-01-01',
        KAIGONINTEI_DAY2 = date '2026-12-31', GENDO_TANI = 2000, KEAPLAN_SAKUSEI_F = 1, SYISETU_CODE = 101,
        KEA_KODE = 1, SYAINCODE = 1, RANKU = '顧客', SEIBETU_F = 1, BIRTHDAY = date '1940-01-01',
        SNAME = NAME, YUBIN = '1', ADDRESS = '町', TEL = '1', RENTARU_KAISI_DAY = date '2026-04-01'
        where HON_CODE > 1)");
  }
  // Each pays 20 % of his rentals in cash.
  static void insureAll() {
    run(R"(update HON_MASTER set HOKEN_RITU = 80, HIYOU_F = 1, SEIKATUHOGO_F = 1, SIHARA_F = 1, SYUKIN = '20',
        SNAME = 'A', SYUBIN = '1', SADDRESS = '町' where HON_CODE > 1)");
  }
  static qint64 shareOf(qint64 user) {
    return connection->integer("select HOKEN_RITU from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  }
  static void rent(User user, int units, Yen price, const Parameters &more = {}) {
    Record line("DEN_SUB");
    line.start();
    const Parameters usual{{"HON_CODE", user}, {"KENMEI_F", Business::Rental},
        {"KANRIXYOU_F", Progress::Completed}, {"KANRIXYOU_DAY", QDate(2026, 4, 1)},
        {"RENTARU_KAISIDAY", QDate(2026, 4, 1)}, {"RENTARU_KIKAN_F", Period::Full},
        {"HIYOU_F", CostClass::Insured}, {"SEIKATUHOGO_F", Assistance::None}, {"ZEI_F", TaxClass::None},
        {"ZEIRITU", 0.1_dec}, {"M_SURIXYOU", 1}, {"STANI", units}, {"M_TANKA", price}, {"M_GENKA", 200}};
    for (const auto &[column, value] : usual + more) line.set(column, value);
    MEISAI_KEISAN(line, 0, shareOf(user));
    on(Clock::today(), [&](Transaction &t) { line.apply(t); });
  }
  // A rents a bed of 1,000 units and a wheelchair of 600 alone, and his card passes every check.
  static void rentBedAndWheelchair() {
    run("delete from DEN_SUB");
    insureAll();
    for (const auto &[name, units] : {std::pair{"ベッド", 1000}, {"車いす", 600}})
      rent(A, units, units * 10,
          {{"HINMEI", name}, {"SYOHIN_CODE", units}, {"SERVISE_CODE", "171001"}, {"RENTARU_NISUU", 31},
              {"RENTARU_KIKAN", "全月"}, {"MITUMORI_F", Stage::Ordered}});
  }
  static void pay(
      QDate day, User user, Yen amount, const QString &columns = "KENMEI_F", const QString &values = "1") {
    run("insert into \"NYUKIN-MASTER\" (NYUDEN_NO, HON_CODE, NYUKIN_DAY2, M_NYUKINGAKU, M_NYUKINGOUKEI, " +
            columns + ") values (:NO, :USER, :DAY, :YEN, :YEN, " + values + ")",
        {{"NO", drawn(newNumber)}, {"USER", user}, {"DAY", day}, {"YEN", amount}});
  }

  static qint64 recordOf(User user, Month served) {
    return connection->integer(
        "select NO_ID from SERVICE_MASTER where HON_CODE = :USER and TUKI = :TUKI and MUKOU_F = 1",
        {{"USER", user}, {"TUKI", served.month}});
  }
  // What its screen asks for beside what a test is about
  static void answer(RecordCorrection &c) {
    for (int i = c.awaitingOk(); i >= 0; i = c.awaitingOk()) c.takeLine(i, c.voucherLine(i));
    if ((c.form.replaced || c.isWaitingReclaim()) && !c.typed.has("chosen")) c.chooseReclaim();
    c.typed.set("RIYUU", "その他");
  }
  static qint64 store(RecordCorrection &c) {
    answer(c);
    qint64 valid = 0;
    on(Clock::today(), [&](Transaction &t) { valid = c.write(t); });
    return valid;
  }
  // Claimed again, with this period for the last line.
  static void reclaim(QDate day, User user, Month served, Period::Code period) {
    Clock::set(day);
    RecordCorrection c(Correcting::Returned, recordOf(user, served));
    c.setPeriod(c.lines.size() - 1, period);
    store(c);
  }
};

const QString claims =
    "select M_TUKI, NAME, TUKI, SAISEI, TANI2, KOKUHO_SEIKYU, KOUHI_SEIKYU, NYUKIN_F from SEIKYU_DATA ";
const QString bills =
    "select M_TUKI, NAME, ZEN_ZAN, SEIKYU_GOUKEI, NYUKIN_GOUKEI, ZAN_GAKU from RIYOU_SEIKYUWORK ";

}  // namespace claimTests
