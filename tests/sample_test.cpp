// The firm that ./run opens: its year is lived in, its books agree, and its month can be carried on.
#include <gtest/gtest.h>

#include <QProcess>

#include "claims/monthly/runs.h"
#include "payments/federation/federation_payment.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/whole_year.h"
#include "vouchers/codes.h"

static const Month june(testDay);

TEST(SampleFirm, hasSomeOfEverythingInEachQuarterOfItsYear) {
  const WholeYear year;
  static const char *const things[] = {
      "RENTARU_KAISIDAY from DEN_SUB_KEIYAKU",
      "RENTARU_SYURIXYOU_DAY from DEN_SUB",
      "JITU_HIKI_DAY from HIKIAGE_ZUMI where MITUMORI_F = 2",
      "KANRIXYOU_DAY from DEN_KANRYOU where KENMEI_F = 2",
      "KANRIXYOU_DAY from DEN_KANRYOU where KENMEI_F = 3",
      "FIRST_DAY from SERVICE_MASTER where AKA_KURO_F = 3",
      "NYUKIN_DAY2 from \"NYUKIN-MASTER\"",
      "FIRST_DAY from KAIGAKE_SIME_MASTER",
      "SIHARAI_DAY from SIHARAI_MASTER",
      "JIXTUSI_DAY from MONITARING_MASTER",
      "HOUKOKU_DAY from NINTEI_HOUKOKU",
  };
  for (const QString thing : things)
    for (Month first = june - 12; first < june; first = first + 3)
      EXPECT_GT(
          connection->integer(
              QString("select count(*) from (select %1) T (DATED) where DATED between :F and :L").arg(thing),
              {{"F", first.first()}, {"L", (first + 2).last()}}),
          0)
          << thing.toStdString() << " from " << first.text().toStdString();
  EXPECT_EQ(connection->integer("select count(distinct NEN * 12 + TUKI) from SERVICE_MASTER"), 12);
  EXPECT_EQ(connection->integer(R"(select count(*) from SERVICE_TEIKYOU
      where extract(month from RENTARU_KAISIDAY) <> TUKI
        and RENTARU_DAY < 28
        and HIWARI_F is distinct from :BY_DAY
        and KEIZOKUKUBUN = '継続')",
                {{"BY_DAY", Proration::ByDay}}),
      0)
      << "a running line kept the days of its first month";
}

TEST(SampleFirm, itsMonthCanBeCarriedOn) {
  const WholeYear year;
  const auto on = [](QDate day, const std::function<void(Transaction &)> &step) {
    Clock::set(day);
    Transaction t;
    step(t);
    t.commit();
  };
  on({2026, 6, 20}, [](Transaction &t) {
    Payments::registerBreakdown(t, june - 1);
    Payments::confirmNotice(t, june);
  });
  on({2026, 6, 27}, [](Transaction &t) { Payments::bookFederationPayment(t, june, Clock::today()); });
  on({2026, 7, 1}, [](Transaction &t) {
    confirmMonth(t, june);
    noteTablesPrinted(t, june);
  });
  on({2026, 7, 8}, [](Transaction &t) { buildMonth(t, june); });
  Clock::set(testDay);

  // What was sold in a month is in its balances: nothing was written into a month that was built already.
  for (Month m = june - 12; m <= june; m = m + 1)
    EXPECT_EQ(
        connection->integer("select sum(YOU_URIAGE) from URIKAKE_MASTER where FIRST_DAY = :F", monthsOf(m)),
        connection->integer("select sum(M_SEIKYU) from RENTARU_URIAGE"
                            " where KENMEI_F in (2, 3) and FIRSTDAY between :F and :L",
            monthsOf(m)))
        << m.text().toStdString();
}

TEST(SampleFirm, canBeMadeWhenMostBillsArePaid) {
  EXPECT_EQ(QProcess::execute("./sample", {scratch("end.fdb"), "--months", "1", "--today", "2026-06-30"}), 0);
}
