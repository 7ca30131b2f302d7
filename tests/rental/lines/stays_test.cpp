// What months are charged for when stays, ends and returns become known in any order.
#include "rental/lines/stays.h"

#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "rental/lines/doors.h"
#include "tests/operator/firm.h"
#include "two_things.h"
#include "vouchers/line.h"

using namespace oneUser;

namespace {
constexpr auto Away = Decision::Suspend, Back = Decision::Resume, End = Decision::End;
const int wheelchair = 0, table = 1;

void commit(const std::function<void(Transaction &)> &save) {
  Transaction t;
  save(t);
  t.commit();
}

void confirmJuneOn(int day) {
  Clock::set({2026, 7, day});
  commit([](Transaction &t) { confirmMonth(t, {2026, 6}); });
}

// With the days that its dialog proposes
template <class Rentals>
void decide(Rentals &r, Decision::What what, QDate day, Period::Code period) {
  Decision d{.what = what, .day = day, .period = period, .reason = "転居", .pickupDay = day.addDays(3)};
  d.days = period == Period::NoCharge ? 0 : std::get<qint64>(r.daysAfter(d));
  r.decide(d);
}

void thisMonth(const std::function<void(RunningRentals &)> &change) {
  RunningRentals r(user);
  change(r);
  for (int i = 0; i < r.lines.size(); ++i) {
    r.lines.set(i, "kakunin", "OK");
    if (!MEISAI_KEISAN(r.lines, i, 90)) waiveCharge(r.lines, i);
  }
  r.difference.set("RIYUU", "その他");
  r.check();
  commit([&](Transaction &t) { r.write(t); });
}
void now(Decision::What what, QDate day, Period::Code period = Period::Full) {
  thisMonth([=](RunningRentals &r) { decide(r, what, day, period); });
}

void inJunesRecord(const std::function<void(RecordCorrection &)> &change) {
  RecordCorrection c(Correcting::LastMonth,
      connection->integer(
          "select NO_ID from SERVICE_MASTER where HON_CODE = :USER and NEN = 2026 and TUKI = 6"
          " and MUKOU_F = 1",
          {{"USER", user}}));
  change(c);
  for (int i = 0; i < c.lines.size(); ++i)
    c.setPeriod(i, Period::Code(c.lines[i].integer("RENTARU_KIKAN_F")));
  c.typed.set("RIYUU", "その他");
  c.check();
  commit([&](Transaction &t) { c.write(t); });
}
void late(Decision::What what, QDate day, Period::Code period = Period::Full) {
  inJunesRecord([=](RecordCorrection &c) { decide(c, what, day, period); });
}

// As the dialog of one line leaves it
template <class Rentals>
void setEnd(Rentals &r, int line, QDate day) {
  r.handLine(line);
  Record l("DEN_SUB");
  l.take({{dmdata.line}, dmdata.line.columns});
  if (day.isValid())
    markEnd(l, 0, {.what = End, .day = day, .pickupDay = day.addDays(3)});
  else
    put(l, 0,
        {{"END", {}}, {"END_F", LineEnd::Running}, {"RENTARU_SYURIXYOU_DAY", {}}, {"HIKIAGE_DAY", {}},
            {"RENTARU_KIKAN_F", dmdata.periodIfNotEnded},
            {"RENTARU_KIKAN", chargedPeriods.text(dmdata.periodIfNotEnded)}});
  dmdata.line = l.row();
  r.takeLine(line);
}

QString month(int number) {
  const Month m(2026, number);
  return stored(
      QString("select coalesce((select sum(M_KINGAKU) from RENTARU_JISSEKI('%1', '%2')"
              " where HON_CODE = :USER), 0), coalesce((select NIXTUSUU from HON_RENTARU_DAY"
              " where HON_CODE = :USER and FIRST_DAY = '%1'), %3) from RDB$DATABASE")
          .arg(m.first().toString(Qt::ISODate), m.last().toString(Qt::ISODate))
          .arg(m.days()));
}

struct Life {
  const char *what;
  std::function<void()> happens;
  int month;
  const char *charged;  // yen and days
};
void PrintTo(const Life &life, std::ostream *to) { *to << life.what; }
struct ALife : TwoThings, testing::WithParamInterface<Life> {};

const Life lives[]{
    {"a stay of June, after all has ended by half in July",
        [] {
          confirmJuneOn(5);
          now(End, {2026, 7, 5}, Period::Half);
          late(Away, {2026, 6, 20});
          late(Back, {2026, 6, 27});
        },
        7, "3750 4"},
    {"the same, but July was free",
        [] {
          confirmJuneOn(5);
          now(End, {2026, 7, 5}, Period::NoCharge);
          late(Away, {2026, 6, 20});
          late(Back, {2026, 6, 27});
        },
        7, "0 0"},
    {"away for nothing, and back before the month was over",
        [] {
          now(Away, {2026, 6, 10}, Period::NoCharge);
          confirmJuneOn(3);
          late(Back, {2026, 6, 27});
        },
        7, "7500 31"},
    {"the same, but an older program had left no amounts, or old ones",
        [] {
          now(Away, {2026, 6, 10}, Period::NoCharge);
          confirmJuneOn(3);
          run("update DEN_SUB set M_KINGAKU = 0 where HON_CODE = :USER and HINMEI = '車いすA'");
          late(Back, {2026, 6, 27});
        },
        7, "7500 31"},
    {"an end of June is taken back after a half month's stay has begun in July",
        [] {
          thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 6, 12}); });
          confirmJuneOn(4);
          now(Away, {2026, 7, 4}, Period::Half);
          inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {}); });
        },
        7, "3750 3"},
    {"the same in August",
        [] {
          lives[4].happens();
          Clock::set({2026, 8, 1});
        },
        8, "0 31"},
    {"all has ended by half, and both ends are taken back",
        [] {
          now(End, {2026, 6, 12}, Period::Half);
          for (const int line : {wheelchair, table})
            thisMonth([=](RunningRentals &r) { setEnd(r, line, {}); });
        },
        6, "7500 30"},
    {"both end on one day, and all ends on it",
        [] {
          for (const int line : {wheelchair, table})
            thisMonth([=](RunningRentals &r) { setEnd(r, line, {2026, 6, 20}); });
          now(End, {2026, 6, 20});
        },
        6, "7500 19"},
    {"an end of June that had moved July's is taken back",
        [] {
          confirmJuneOn(5);
          now(End, {2026, 7, 5}, Period::Half);
          inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {2026, 6, 20}); });
          EXPECT_EQ(month(7), "750 4");
          inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {}); });
        },
        7, "3750 4"},
    {"typed days outlast a correction of June",
        [] {
          confirmJuneOn(5);
          thisMonth([](RunningRentals &r) { r.days.set("NIXTUSUU", 25); });
          late(Away, {2026, 6, 20});
          late(Back, {2026, 6, 27});
        },
        7, "7500 25"},
    {"free days are counted once he is back",
        [] {
          now(Away, {2026, 6, 10}, Period::NoCharge);
          EXPECT_EQ(month(6), "0 0");
          now(Back, {2026, 6, 20}, Period::Half);
        },
        6, "3750 19"},
};
}  // namespace

TEST_P(ALife, isChargedAsItWas) {
  GetParam().happens();
  EXPECT_EQ(month(GetParam().month), GetParam().charged) << GetParam().what;
}
INSTANTIATE_TEST_SUITE_P(Known, ALife, testing::ValuesIn(lives));

TEST_F(TwoThings, aReturnThatNobodyNotedIsNotShown) {
  now(Away, {2026, 6, 10}, Period::Half);
  confirmJuneOn(3);
  now(Away, {2026, 7, 20});
  EXPECT_EQ(stored("select RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY from HON_MASTER where HON_CODE = :USER"),
      "2026/07/20 ");
  EXPECT_EQ(month(7), "7500 19");
}

// All ended in June, and he rents again in July, before June is confirmed.
TEST_F(TwoThings, aMonthsRecordTellsOfItsOwnRentals) {
  const QString june =
                    "select RENTARU_KAISI_DAY, RENTARU_END_DAY, SYURIYORIYU from SERVICE_MASTER"
                    " where HON_CODE = :USER and NEN = 2026 and TUKI = 6 and MUKOU_F = 1",
                ends =
                    "select RENTARU_KAISIDAY, RENTARU_SYURIXYOU_DAY from RENTARU_TYU where HON_CODE = :USER"
                    " order by NO_ID";
  now(End, {2026, 6, 20});
  Clock::set({2026, 7, 2});
  run("insert into DEN_SUB select S.* from DEN_SUB S join RENTARU_TYU R on R.NO_ID = S.NO_ID"
      " where R.HON_CODE = :USER and R.HINMEI = '車いすA'");
  run("update DEN_SUB set KANRIXYOU_DAY = '2026-07-02', RENTARU_KAISIDAY = '2026-07-02', END_F = 0,"
      " RENTARU_SYURIXYOU_DAY = null where NO_ID = (select max(NO_ID) from DEN_SUB)");
  commit([](Transaction &t) { showLife(t, user); });
  EXPECT_EQ(stored("select REN_F, RENTARU_KAISI_DAY from HON_MASTER where HON_CODE = :USER"), "2 2026/07/02");
  confirmJuneOn(5);
  EXPECT_EQ(stored(june), "2026/04/09 2026/06/20 転居");
  late(End, {2026, 6, 22});
  EXPECT_EQ(stored(june), "2026/04/09 2026/06/22 転居");
  EXPECT_EQ(stored(ends), "2026/04/09 2026/06/22 2026/04/09 2026/06/22 2026/07/02 ");
  inJunesRecord([](RecordCorrection &c) {
    setEnd(c, wheelchair, {});
    EXPECT_FALSE(c.record.has("RENTARU_END_DAY")) << "on screen, before it is saved";
  });
}

// What came while he was away is his only line in June's record.
TEST_F(TwoThings, whatWasAwayAllMonthIsAddedToItsRecordOnceHeWasHome) {
  Clock::set({2026, 6, 15});
  run("update DEN_SUB set KANRIXYOU_DAY = '2026-06-12', RENTARU_KAISIDAY = '2026-06-12'"
      " where HON_CODE = :USER and HINMEI = '卓B'");
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
  commit([](Transaction &t) { showLife(t, user); });
  EXPECT_EQ(month(6), "1500 19");
  confirmJuneOn(3);
  for (const char *appliedFor : {"update HON_MASTER", "update DEN_SUB"})  // from July on
    run(QString(appliedFor) + " set HIYOU_F = 2 where HON_CODE = :USER");
  late(Back, {2026, 6, 20});
  EXPECT_EQ(
      stored("select distinct HIYOU_F from SERVICE_TEIKYOU where HON_CODE = :USER and TUKI = 6"), "1 3");
  EXPECT_EQ(stored("select URIAGE, SERVICE_DAY from SERVICE_MASTER where HON_CODE = :USER and TUKI = 6"),
      "7500 19");
  EXPECT_EQ(month(7), "7500 31");
}
