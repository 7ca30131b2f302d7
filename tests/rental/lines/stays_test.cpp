// What months are charged for when stays, ends and returns become known in any order.
#include "rental/lines/stays.h"

#include "app/carried.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "claims/reclaims/doors.h"
#include "platform/print/preview.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/pickup_requests.h"
#include "rental/reports/doors.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "two_things.h"
#include "vouchers/line.h"
#include "vouchers/units.h"

using namespace oneUser;

namespace {
constexpr auto Away = Decision::Suspend, Back = Decision::Resume, End = Decision::End;
const int wheelchair = 0, table = 1;

QString heard;  // what the last save has told

void commit(const std::function<void(Transaction &)> &save) {
  heard.clear();
  Transaction t;
  t.tell = [](const QString &what) { heard += what; };
  save(t);
  t.commit();
}

void confirmJuneOn(int day) {
  Clock::set({2026, 7, day});
  commit([](Transaction &t) { confirmMonth(t, {2026, 6}); });
}

std::optional<bool> agrees;  // whoever is asked; without it nobody may be

// With the days that its dialog proposes
void decide(RentedMonth &r, Decision::What what, QDate day, Period::Code period, const QString &reason) {
  const std::optional<bool> expected = std::exchange(agrees, {});
  int asked = 0;
  r.asks = [&](auto &&...) { return ++asked && expected.value_or(false); };
  Decision d{.what = what,
      .day = day,
      .period = period,
      .reason = what == End ? "転居" : reason,
      .pickupDay = day.addDays(3),
      .pickupTime = "AM",
      .of = r.month()};
  d.days = period == Period::NoCharge ? 0 : std::get<qint64>(r.daysAfter(d));
  r.decide(d);
  EXPECT_EQ(asked > 0, expected.has_value());
}

void thisMonth(const std::function<void(RunningRentals &)> &change) {
  RunningRentals r(user);
  change(r);
  for (int i = 0; i < r.lines.size(); ++i) {
    r.lines.set(i, "kakunin", LineOk::Given);
    if (!MEISAI_KEISAN(r.lines, i, 90)) waiveCharge(r.lines, i);
  }
  r.difference.set("RIYUU", "その他");
  r.check();
  commit([&](Transaction &t) { r.write(t); });
}
void now(Decision::What what, QDate day, Period::Code period = Period::Full, const QString &reason = "入院") {
  thisMonth([=](RunningRentals &r) { decide(r, what, day, period, reason); });
}

qint64 junesRecord() {
  return connection->integer(
      "select NO_ID from SERVICE_MASTER where HON_CODE = :USER and NEN = 2026 and TUKI = 6 and MUKOU_F = 1",
      {{"USER", user}});
}

void inJunesRecord(const std::function<void(RecordCorrection &)> &change) {
  RecordCorrection c(Correcting::LastMonth, junesRecord());
  change(c);
  for (int i = 0; i < c.lines.size(); ++i)
    c.setPeriod(i, Period::Code(c.lines[i].integer("RENTARU_KIKAN_F")));
  c.typed.set("RIYUU", "その他");
  commit([&](Transaction &t) { c.write(t); });
}
void late(
    Decision::What what, QDate day, Period::Code period = Period::Full, const QString &reason = "入院") {
  inJunesRecord([=](RecordCorrection &c) { decide(c, what, day, period, reason); });
}

// As the dialog of one line leaves it
void setEnd(RentedMonth &r, int line, QDate day) {
  handLine(r, line);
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
  r.takeLine(line, dmdata.line);
}

void choosePeriod(RentedMonth &r, int line, Period::Code period) {  // by its button
  handLine(r, line);
  for (const char *column : {"RENTARU_KIKAN_F", "KOBETU_KIKAN_F"}) dmdata.line.set(column, period);
  r.takeLine(line, dmdata.line);
}

// By its record, or as it would be confirmed
QString month(int number) {
  const Month m(2026, number);
  return stored(QString(R"(
      select first 1 YEN, NISUU from (
        select URIAGE YEN, SERVICE_DAY NISUU from SERVICE_MASTER
        where HON_CODE = :USER and NEN = 2026 and TUKI = %4 and MUKOU_F = 1
        union all
        select coalesce((select sum(M_KINGAKU) from RENTARU_JISSEKI('%1', '%2') where HON_CODE = :USER), 0),
          coalesce((select NIXTUSUU from HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY = '%1'), %3)
        from RDB$DATABASE))")
                    .arg(m.first().toString(Qt::ISODate), m.last().toString(Qt::ISODate))
                    .arg(m.days())
                    .arg(number));
}
const QString shownOnCard =
    "select RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY, KIXYUSI_RIYU from HON_MASTER where HON_CODE = :USER";
const QString shownInJune =
    "select RENTARU_KIYUSI_DAY, RENTARU_SAIKAI_DAY from SERVICE_MASTER"
    " where HON_CODE = :USER and NEN = 2026 and TUKI = 6 and MUKOU_F = 1";

void awayFrom3To8June() {
  now(Away, {2026, 6, 3});
  now(Back, {2026, 6, 8});
}

void tableCame(const QString &day) {
  run(
      QString("update DEN_SUB set KANRIXYOU_DAY = '%1', RENTARU_KAISIDAY = '%1'"
              " where HON_CODE = :USER and HINMEI = '卓B'")
          .arg(day));
}
void tableCameWhileAway() {
  tableCame("2026-05-25");
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
  commit([](Transaction &t) { showLife(t, user); });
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
    {"typed days outlast a stay that was taken back, in June's record as in June",
        [] {
          now(Away, {2026, 6, 10});
          thisMonth([](RunningRentals &r) { r.days.set("NIXTUSUU", 15); });
          now(Back, {2026, 6, 10});
          EXPECT_EQ(month(6), "7500 30");
          confirmJuneOn(3);
          late(Away, {2026, 6, 10});
        },
        6, "7500 15"},
    {"one of two stays was for half a month, and the table ended before the other",
        [] {
          now(Away, {2026, 6, 3}, Period::Half);
          now(Back, {2026, 6, 8}, Period::Half);
          thisMonth([](RunningRentals &r) { setEnd(r, table, {2026, 6, 10}); });
          now(Away, {2026, 6, 12});
          now(Back, {2026, 6, 20});
        },
        6, "6750 15"},
    {"free days are counted once he is back",
        [] {
          now(Away, {2026, 6, 10}, Period::NoCharge);
          EXPECT_EQ(month(6), "0 0");
          now(Back, {2026, 6, 20}, Period::Half);
        },
        6, "3750 19"},
    {"July's stay began in June, as its record is told",
        [] {
          confirmJuneOn(2);
          now(Away, {2026, 7, 2});
          agrees = true;
          late(Away, {2026, 6, 29});
          EXPECT_EQ(month(6), "7500 28");
        },
        7, "0 0"},
    {"he was home in between",
        [] {
          confirmJuneOn(2);
          now(Away, {2026, 7, 2});
          agrees = false;
          late(Away, {2026, 6, 29});
        },
        7, "7500 1"},
    {"from hospital to a short stay",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(3);
          agrees = true;
          now(Away, {2026, 7, 3}, Period::Full, "短期入所");
          EXPECT_EQ(stored(shownOnCard), "2026/06/20  短期入所");
        },
        7, "0 0"},
    {"in hospital since June, entered again in July",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(3);
          agrees = true;
          now(Away, {2026, 7, 3});
        },
        7, "0 0"},
    {"moved to a short stay within a month",
        [] {
          now(Away, {2026, 6, 3});
          agrees = true;
          now(Away, {2026, 6, 20}, Period::Full, "短期入所");
        },
        6, "7500 2"},
    {"in a short stay now, and nobody had noted that he was home",
        [] {
          now(Away, {2026, 6, 3});
          agrees = false;
          now(Away, {2026, 6, 20}, Period::Full, "短期入所");
          now(Back, {2026, 6, 8});
        },
        6, "7500 13"},
    {"his first day and the reason were wrong",
        [] {
          awayFrom3To8June();
          agrees = false;
          now(Away, {2026, 6, 5}, Period::Full, "短期入所");
          EXPECT_EQ(stored(shownOnCard), "2026/06/05 2026/06/08 短期入所");
        },
        6, "7500 26"},
    {"home between hospital and a short stay",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(6);
          agrees = false;
          now(Away, {2026, 7, 5}, Period::Half, "短期入所");
          EXPECT_EQ(month(6), "7500 19");
        },
        7, "3750 4"},
    {"moved to a short stay, and back since",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(9);
          now(Back, {2026, 7, 9});
          agrees = true;
          now(Away, {2026, 7, 5}, Period::Full, "短期入所");
          EXPECT_EQ(stored(shownOnCard), "2026/06/20 2026/07/09 短期入所");
        },
        7, "7500 22"},
    {"he left two days later",
        [] {
          awayFrom3To8June();
          now(Away, {2026, 6, 5});
        },
        6, "7500 26"},
    {"the same in June's record",
        [] {
          awayFrom3To8June();
          confirmJuneOn(3);
          late(Away, {2026, 6, 5});
          EXPECT_EQ(month(7), "7500 31");
        },
        6, "7500 26"},
    {"for another reason",
        [] {
          awayFrom3To8June();
          now(Away, {2026, 6, 3}, Period::Full, "短期入所");
        },
        6, "7500 24"},
    {"he never came back",
        [] {
          awayFrom3To8June();
          agrees = true;
          now(Away, {2026, 6, 3});
          EXPECT_EQ(month(6), "7500 2");
        },
        7, "0 31"},
    {"he came back, as was known",
        [] {
          awayFrom3To8June();
          agrees = false;
          now(Away, {2026, 6, 3});
        },
        6, "7500 24"},
    {"an earlier stay, entered late",
        [] {
          now(Away, {2026, 6, 20});
          agrees = false;
          now(Away, {2026, 6, 3});
          now(Back, {2026, 6, 8});
          EXPECT_EQ(month(6), "7500 13");
          now(Back, {2026, 6, 9});  // a day later, while he is away again
          EXPECT_EQ(month(6), "7500 12");
        },
        7, "0 31"},
    {"the same in June's record, after he was back for half of July",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(6);
          now(Back, {2026, 7, 6}, Period::Half);
          inJunesRecord([](RecordCorrection &c) {
            agrees = false;
            decide(c, Away, {2026, 6, 3}, Period::Full, "入院");
            decide(c, Back, {2026, 6, 8}, Period::Full, {});
          });
          EXPECT_EQ(month(6), "7500 13");
        },
        7, "3750 25"},
    {"the only stay was earlier",
        [] {
          now(Away, {2026, 6, 20});
          confirmJuneOn(6);
          inJunesRecord([](RecordCorrection &c) {
            agrees = true;
            decide(c, Away, {2026, 6, 3}, Period::Full, "入院");
            decide(c, Back, {2026, 6, 8}, Period::Full, {});
          });
          EXPECT_EQ(stored(shownInJune), "2026/06/03 2026/06/08");
          EXPECT_EQ(month(7), "7500 31");
        },
        6, "7500 24"},
    {"back on the day on which he left",
        [] {
          now(Away, {2026, 6, 12});
          now(Back, {2026, 6, 12});
          EXPECT_EQ(stored(shownOnCard), "  ");
          EXPECT_EQ(
              stored("select distinct NYUIN_DAY, STOP_F from RENTARU_TYU where HON_CODE = :USER"), " 0");
          confirmJuneOn(3);
          EXPECT_EQ(stored(shownInJune), " ");
        },
        6, "7500 30"},
    {"the same in June's record",
        [] {
          now(Away, {2026, 6, 12});
          confirmJuneOn(3);
          late(Back, {2026, 6, 12});
          EXPECT_EQ(stored(shownOnCard) + stored(shownInJune), "   ");
        },
        6, "7500 30"},
    {"a return of May's stay, withdrawn",
        [] {
          run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU)"
              " values (:USER, '2026-05-20', '2026-06-08', '入院')");
          commit([](Transaction &t) { showLife(t, user); });
          agrees = true;
          now(Away, {2026, 5, 20});
          EXPECT_EQ(stored(shownOnCard), "2026/05/20  入院");
        },
        6, "0 0"},
    {"the same in June's record",
        [] {
          run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY, SAIKAI_DAY, KIXYUSI_RIYU)"
              " values (:USER, '2026-05-20', '2026-06-08', '入院')");
          commit([](Transaction &t) { showLife(t, user); });
          confirmJuneOn(3);
          agrees = true;
          late(Away, {2026, 5, 20});
        },
        6, "0 0"},
    {"gone again on the day of that return",
        [] {
          run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
          now(Back, {2026, 6, 8});
          now(Away, {2026, 6, 8});
          EXPECT_EQ(stored(shownOnCard), "2026/05/20  入院");
        },
        6, "0 0"},
    {"the wheelchair ends on 1 July, and the table's end was in June after all",
        [] {
          confirmJuneOn(5);
          thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 7, 1}); });
          thisMonth([](RunningRentals &r) { setEnd(r, table, {2026, 7, 4}); });
          inJunesRecord([](RecordCorrection &c) { setEnd(c, table, {2026, 6, 20}); });
        },
        7, "3000 1"},
    {"the table was agreed for half, and he leaves when the month is nearly over",
        [] {
          thisMonth([](RunningRentals &r) { choosePeriod(r, table, Period::Half); });
          now(Away, {2026, 6, 28});
        },
        6, "6750 27"},
    {"the same in June's record",
        [] {
          thisMonth([](RunningRentals &r) { choosePeriod(r, table, Period::Half); });
          confirmJuneOn(3);
          late(Away, {2026, 6, 28});
        },
        6, "6750 27"},
    {"the wheelchair is charged in full although he is away for half of June, whatever comes next",
        [] {
          now(Away, {2026, 6, 12}, Period::Half);
          thisMonth([](RunningRentals &r) { choosePeriod(r, wheelchair, Period::Full); });
          now(Back, {2026, 6, 20}, Period::Half);
          now(End, {2026, 6, 25}, Period::Half);
          confirmJuneOn(3);
          late(Back, {2026, 6, 21}, Period::Half);
        },
        6, "6750 14"},
    {"the same, but July is another month",
        [] {
          now(Away, {2026, 6, 12}, Period::Half);
          thisMonth([](RunningRentals &r) { choosePeriod(r, wheelchair, Period::Full); });
          now(Back, {2026, 6, 20}, Period::Half);
          confirmJuneOn(3);
          now(End, {2026, 7, 10}, Period::Half);
        },
        7, "3750 9"},
    {"the table came after he had left for half of June, and all ends by half: that is for his stay",
        [] {
          tableCame("2026-06-13");
          now(Away, {2026, 6, 12}, Period::Half);
          agrees = true;
          now(End, {2026, 6, 22}, Period::Half);
        },
        6, "4500 20"},
    {"that is for both",
        [] {
          tableCame("2026-06-13");
          now(Away, {2026, 6, 12}, Period::Half);
          agrees = false;
          now(End, {2026, 6, 22}, Period::Half);
        },
        6, "3750 20"},
    {"the table came for half of June, to be rented on: what ends in the same month is charged in full",
        [] {
          now(Away, {2026, 6, 3}, Period::Half);
          now(Back, {2026, 6, 8}, Period::Half);
          tableCame("2026-06-21");
          thisMonth([](RunningRentals &r) { choosePeriod(r, table, Period::Half); });
          agrees = true;
          now(End, {2026, 6, 30}, Period::Half);
        },
        6, "4500 23"},
    {"all has ended while he seemed to be away, and the table before, for nothing",
        [] {
          run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
          now(End, {2026, 6, 22}, Period::NoCharge);
          thisMonth([](RunningRentals &r) {
            setEnd(r, table, {2026, 6, 9});
            choosePeriod(r, table, Period::NoCharge);
          });
          now(Back, {2026, 6, 5});
        },
        6, "6000 16"},
    {"the same, but something has come during that stay",
        [] {
          tableCameWhileAway();
          now(Back, {2026, 6, 8});
          now(Away, {2026, 6, 8});
          EXPECT_EQ(month(7), "0 31");
        },
        6, "1500 7"},
    {"the same in June's record",
        [] {
          tableCameWhileAway();
          confirmJuneOn(3);
          late(Back, {2026, 6, 8});
          late(Away, {2026, 6, 8});
          EXPECT_EQ(month(7), "0 0");
        },
        6, "1500 7"},
    {"the table comes before a discharge that is put off, and all is suspended from then on for nothing",
        [] {
          now(Away, {2026, 6, 10});
          confirmJuneOn(9);
          tableCame("2026-07-08");
          commit([](Transaction &t) { showLife(t, user); });
          now(Back, {2026, 7, 12});
          now(Away, {2026, 7, 12}, Period::NoCharge);
          EXPECT_EQ(month(8), "0 31");
        },
        7, "0 0"},
    {"the table comes while he is away, and all is suspended twice since, as he was moved",
        [] {
          now(Away, {2026, 6, 10});
          tableCame("2026-06-12");
          for (const auto &[day, where] : {std::pair(20, "短期入所"), {25, "入院"}}) {
            agrees = true;
            now(Away, {2026, 6, day}, Period::Full, where);
          }
          EXPECT_EQ(notSuspended(RunningRentals(user).lines, staysOf(user)), "");
          EXPECT_EQ(month(6), "7500 17");
          confirmJuneOn(9);
          now(Back, {2026, 7, 9});
          EXPECT_EQ(stored(shownOnCard), "2026/06/10 2026/07/09 入院");
        },
        7, "7500 22"},
    {"the table is suspended with the rest in July, and in June he had been home for some days",
        [] {
          now(Away, {2026, 6, 10});
          confirmJuneOn(7);
          tableCame("2026-07-05");
          agrees = true;
          now(Away, {2026, 7, 7}, Period::Half);
          inJunesRecord([](RecordCorrection &c) {
            decide(c, Back, {2026, 6, 20}, Period::Full, {});
            decide(c, Away, {2026, 6, 25}, Period::Full, "入院");
          });
          EXPECT_EQ(month(7), "750 2");
        },
        8, "0 31"},
    {"the same, and in June only his return is known",
        [] {
          now(Away, {2026, 6, 10});
          confirmJuneOn(7);
          agrees = true;
          now(Away, {2026, 7, 7});
          late(Back, {2026, 6, 20});
          EXPECT_TRUE(heard.contains("2026/07/07からの休止は、取り消されました"));
        },
        7, "7500 31"},
    {"back and away again in July, and in June he had been home for some days",
        [] {
          now(Away, {2026, 6, 18});
          confirmJuneOn(3);
          now(Back, {2026, 7, 3});
          now(Away, {2026, 7, 6});
          agrees = true;
          now(Away, {2026, 7, 8}, Period::Full, "施設入所");
          inJunesRecord([](RecordCorrection &c) {
            agrees = true;
            decide(c, Back, {2026, 6, 22}, Period::Full, {});
            agrees = true;
            decide(c, Away, {2026, 6, 26}, Period::Full, "入院");
          });
          EXPECT_EQ(month(7), "0 0");
        },
        8, "0 31"},
    {"away since May, he leaves again on 1 July, and in June he had been home after all",
        [] {
          tableCameWhileAway();
          confirmJuneOn(3);
          now(Away, {2026, 7, 1});
          late(Back, {2026, 6, 8});
        },
        6, "7500 30"},
    {"the table had gone while he seemed to be away, and he leaves from home",
        [] {
          run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')");
          thisMonth([](RunningRentals &r) {
            setEnd(r, table, {2026, 6, 24});
            r.lines.set(table, "RENTARU_NISUU", 0);  // as its dialog counts them
          });
          agrees = false;
          now(Away, {2026, 6, 30});
        },
        6, "7500 29"},
    {"his card shows an older stay, which a temporary voucher alone knows",
        [] {
          run("update HON_MASTER set RENTARU_KIYUSI_DAY = '2026-04-20', KIXYUSI_RIYU = '入院'"
              " where HON_CODE = :USER");
          confirmJuneOn(3);
          late(Away, {2026, 6, 27});  // nobody is asked whether that one has lasted
          late(Back, {2026, 6, 29});
        },
        7, "7500 31"},
    {"the table had gone before he was back",
        [] {
          now(Away, {2026, 6, 15});
          confirmJuneOn(3);
          thisMonth([](RunningRentals &r) { setEnd(r, table, {2026, 7, 10}); });
          now(Back, {2026, 7, 20});
        },
        7, "6000 11"},
};
}  // namespace

TEST_P(ALife, isChargedAsItWas) {
  GetParam().happens();
  EXPECT_EQ(month(GetParam().month), GetParam().charged) << GetParam().what;
}
INSTANTIATE_TEST_SUITE_P(Known, ALife, testing::ValuesIn(lives));

// He left on June's last day, and was home before he left again in July. June's record says the first once
// more.
TEST(Stays, beginOnceOnADay) {
  const QDate left(2026, 6, 30);
  Stays stays{{left, left, "入院", 1, true}, {QDate(2026, 7, 2), {}, "入院", 1}};
  leave(stays, {left, {}, "短期入所", 3}, {2026, 6});
  ASSERT_EQ(stays.size(), 2);
  EXPECT_EQ(stays[0].reason + stays[1].reason, "短期入所入院");
}

// A slip before the day on which he left this month says nothing of last autumn.
TEST(Stays, thatWereOverBeforeTheMonthKeepTheirReturn) {
  const QDate left(2026, 6, 10), slip(2026, 6, 9);
  const auto isPossible = [=](const Stay &before, QDate day) {
    return canComeBack({before, {left, {}, "入院", 1}}, day, {2026, 6});
  };
  EXPECT_FALSE(isPossible({{2025, 10, 18}, {2025, 11, 6}}, slip));
  EXPECT_TRUE(isPossible({{2025, 10, 18}, {2025, 11, 6}}, left));
  EXPECT_TRUE(isPossible({{2026, 5, 20}, {2026, 6, 3}}, slip));
  EXPECT_TRUE(isPossible({{2026, 5, 20}, {2026, 5, 31}, "入院", 1, true}, slip));
}

TEST(Stays, areOneForAMonthsChargeWhereNobodyWasHomeBetween) {
  const QDate back(2026, 7, 6);
  const Rows rented = rowsOf(
      {{"RENTARU_KAISIDAY", Kind::Day}, {"RENTARU_SYURIXYOU_DAY", Kind::Day}}, {{QDate(2026, 6, 1), {}}});
  for (const int daysHome : {0, 1})
    EXPECT_EQ(
        isAwayAll(rented[0],
            {{{2026, 6, 18}, back, "入院", 1, true}, {back.addDays(daysHome), {}, "入院", 1}}, {2026, 7}),
        !daysHome);
}

TEST_F(TwoThings, nobodyLeavesAfterAllHasEnded) {
  now(End, {2026, 6, 5}, Period::Half);
  EXPECT_THROW(now(Away, {2026, 6, 10}), Refused);
  EXPECT_EQ(month(6), "3750 4");
}

TEST_F(TwoThings, aReturnThatNobodyNotedIsNotShown) {
  now(Away, {2026, 6, 10}, Period::Half);
  confirmJuneOn(3);
  agrees = false;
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
  tableCame("2026-06-12");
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

// Nobody was asked then whether July was for half a month.
TEST_F(TwoThings, whoIsChargedForAnEndedMonthAfterAllHasItsPeriodLookedAt) {
  now(Away, {2026, 6, 20});
  confirmJuneOn(9);
  now(End, {2026, 7, 9}, Period::NoCharge);
  EXPECT_EQ(month(7), "0 0");
  late(Back, {2026, 6, 27});
  EXPECT_TRUE(heard.contains("7月に終了した商品（車いすA、卓B）の請求期間")) << heard.toStdString();
  EXPECT_EQ(month(7), "7500 8");
}

TEST_F(TwoThings, whatCameAfterAllHadEndedEndsLaterAndLeavesThatEndAlone) {
  tableCame("2026-06-20");
  confirmJuneOn(3);
  inJunesRecord([](RecordCorrection &c) {
    decide(c, End, {2026, 6, 10}, Period::Half, "");
    decide(c, End, {2026, 6, 25}, Period::Full, "");
  });
  for (const char *where : {"SERVICE_TEIKYOU where TUKI = 6 and", "RENTARU_TYU where"})
    EXPECT_EQ(stored(QString("select RENTARU_SYURIXYOU_DAY from %1 HON_CODE = :USER order by 1").arg(where)),
        "2026/06/10 2026/06/25");
}

TEST_F(TwoThings, whoeverSuspendsAllIsToldWhatCameAfterwards) {
  tableCame("2026-06-12");
  const auto leavesOut = [](auto &&rentals) {
    QString all;
    rentals.tell = [&](const QString &what) { all += what; };
    decide(rentals, Away, {2026, 6, 10}, Period::Full, "入院");
    return all.contains("休止になりません（卓B）") && all.contains("2026/06/12以降");
  };
  EXPECT_TRUE(leavesOut(RunningRentals(user)));
  confirmJuneOn(3);
  EXPECT_TRUE(leavesOut(RecordCorrection(Correcting::LastMonth, junesRecord())));
}

TEST_F(TwoThings, whoeverSuspendsAllIsToldWhoWouldComeInVain) {
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-10' where CODE = :USER and YOTEI_COUDOU_CODE = 4");
  const auto namesVisit = [](auto &&rentals, int day) {
    QString all;
    rentals.tell = [&](const QString &what) { all += what; };
    decide(rentals, Away, {2026, 6, day}, Period::Full, "入院");
    return all.contains("2026/07/10　デモ引き上げ");
  };
  EXPECT_TRUE(namesVisit(RunningRentals(user), 12));
  awayFrom3To8June();
  EXPECT_FALSE(namesVisit(RunningRentals(user), 5)) << "he is back";
  confirmJuneOn(3);
  EXPECT_TRUE(namesVisit(RecordCorrection(Correcting::LastMonth, junesRecord()), 28));
}

TEST_F(TwoThings, whoeverEndsAllIsToldWhatIsStillToBeDelivered) {
  run("update DEN_MAIN set HON_CODE = :USER where HON_CODE = 1045 and KENMEI_F = 1 and KANRIXYOU_F = 1");
  const auto namesVoucher = [](auto &&rentals) {
    QString all;
    rentals.tell = [&](const QString &what) { all += what; };
    decide(rentals, End, {2026, 6, 28}, Period::Full, {});
    return all.contains("納品完了していないレンタル伝票");
  };
  EXPECT_TRUE(namesVoucher(RunningRentals(user)));
  confirmJuneOn(3);
  EXPECT_TRUE(namesVoucher(RecordCorrection(Correcting::LastMonth, junesRecord())));
}

TEST_F(TwoThings, whoeverEndsAllOfSomebodyWhoHasDiedLearnsThatHisBillsAreStillHis) {
  const auto learns = [](auto &&rentals) {
    QString all;
    rentals.tell = [&](const QString &what) { all += what; };
    rentals.decide({.what = End, .day = {2026, 6, 10}, .reason = "死亡", .reasonCode = EndReason::Died});
    return all.contains("亡くなったご本人");
  };
  EXPECT_TRUE(learns(RunningRentals(user)));
  confirmJuneOn(3);
  EXPECT_TRUE(learns(RecordCorrection(Correcting::LastMonth, junesRecord())));
  run("update HON_MASTER set SNAME = '長女' where HON_CODE = :USER");
  EXPECT_FALSE(learns(RecordCorrection(Correcting::LastMonth, junesRecord())));
  run("update HON_MASTER set SNAME = NAME, SEIKATUHOGO_F = 2 where HON_CODE = :USER");
  run("update SERVICE_TEIKYOU set RIYOUSA_SEIKYU = 0 where HON_CODE = :USER");
  EXPECT_FALSE(learns(RecordCorrection(Correcting::LastMonth, junesRecord()))) << "public funds pay all";
}

// On their screens

static void openJunesRecord(const QList<Step> &steps) {
  operate(steps);
  dmdata.dmDEN_NO = junesRecord();
  EXPECT_TRUE(show<TSAISEIKYUFRM>(nullptr));
  EXPECT_TRUE(allDone());
}
static const QList<Step> bothOk{choose("車いすA"), press("閉じる"), choose("卓B"), press("閉じる")};

TEST_F(TwoThings, whoeverEntersAnEarlierDayIsAskedWhatItMeans) {
  now(Away, {2026, 6, 20});
  const QList<Step> suspend{press("全休止"), type("休止開始日", "20260603"), openPicker("休止理由"),
      choose("入院"), press("休止確認"), press("全月分"), press("閉じる"),
      reads("6月20日からの休止が登録されています")};
  operate(suspend + QList<Step>{press("キャンセル"), reads("レンタル当月変更")} + suspend +
          QList<Step>{press("戻っていない"), press("OK")} + bothOk + QList<Step>{press("閉じる")});
  dmdata.dmHON_CODE = user;
  EXPECT_TRUE(show<Trentarugensyohinfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(month(6), "7500 2");
}

TEST_F(TwoThings, anEndThatIsCorrectedKeepsThePickupThatWasPutOff) {
  now(End, {2026, 6, 29});
  confirmJuneOn(5);
  commit([](Transaction &t) {
    t.run(
        "update DEN_SUB set HIKIAGE_DAY = '2026-07-15', HIKI_TAN_F = 1, HIKI_NAME = 'A', HIKI_TEL = '1',"
        " HIKI_ADRESS = '1' where HON_CODE = :USER and END_F = 1",
        {{"USER", user}});
    requestPickups(
        t, {t.integer("select min(NO_ID) from RENTARU_TYU where HON_CODE = 1020 and END_F = 1"),
               t.integer("select max(NO_ID) from RENTARU_TYU where HON_CODE = 1020 and END_F = 1")});
  });
  openJunesRecord({choose("車いすA"), reads("2026/07/15"), type("レンタル終了日", "20260627"),
      press("終了確認"), press("閉じる"), press("終了")});
  EXPECT_EQ(
      stored("select distinct RENTARU_SYURIXYOU_DAY from RENTARU_TYU where HON_CODE = :USER order by 1"),
      "2026/06/27 2026/06/29");
  EXPECT_EQ(stored("select distinct YOTEI_DAY from HAISOU_YOTEI Y join RENTARU_TYU R on R.NO_ID = Y.SUB_NO"
                   " where HON_CODE = :USER and C_F = 2"),
      "2026/07/15");
  EXPECT_EQ(stored("select HAISOU_DAY from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = 2"),
      "2026/07/15");
}

TEST_F(TwoThings, theCardTakesWhatAMonthsRecordHasCorrected) {
  run("update DEN_SUB set HIYOU_F = 1, ZEI_F = 3, M_TANKA = 1500, STANI = 150 where HON_CODE = :USER"
      " and HINMEI = '卓B'");
  thisMonth([](RunningRentals &) {});
  const QString shares =
      "select sum(KOKUHO_SEIKYU), sum(RIYOUSA_SEIKYU) from RENTARU_TYU where HON_CODE = :USER";
  EXPECT_EQ(stored(shares), "6750 750");
  confirmJuneOn(5);
  const QList<Step> correct{type("保険負担率", "80"), press("終了"), reads("負担率を訂正しました")};
  openJunesRecord(
      correct + QList<Step>{press("利用者カードも変更"), reads("レンタル当月変更"), press("閉じる")});
  EXPECT_EQ(stored(shares), "6000 1500");
}

TEST_F(TwoThings, whoHasEndedAllGetsTheCorrectionOnHisCardAlone) {
  now(End, {2026, 6, 20});
  confirmJuneOn(5);
  const auto isNumberOf = [](qint64 other) {  // and no more of the one before
    run(
        QString("update HON_MASTER set HIHOKENNNO = iif(HON_CODE = %1, '0000099999', null), HOKENNO ="
                " (select HOKENNO from HON_MASTER where HON_CODE = :USER) where HON_CODE in (1001, 1002)")
            .arg(other));
  };
  isNumberOf(1001);
  openJunesRecord({type("保険負担率", "80"), type("被保険番号", "99999"), press("終了"), press("OK"),
      press("利用者カードも変更"), reads("コード 1001"), check([=] { isNumberOf(1002); }), press("OK"),
      reads("コード 1002"), press("OK")});
  EXPECT_EQ(stored("select HOKEN_RITU, HIHOKENNNO from HON_MASTER where HON_CODE = :USER"), "80 0000099999");
}

TEST_F(TwoThings, aPriceThatWasWrongLastMonthIsPutRightForThisOne) {
  confirmJuneOn(5);
  const auto reprice = [](const QString &units, const QString &price) {
    return QList<Step>{choose("車いすA"), type("単位", units), type("単価", price), press("閉じる"),
        pickIn("差額発生理由", "レンタル単価変更のため")};
  };
  openJunesRecord(reprice("500", "5000") +
                  QList<Step>{press("終了"), reads("「車いすA」を訂正しました"), press("レンタルも変更")});
  EXPECT_EQ(stored("select M_TANKA from RENTARU_TYU where HON_CODE = :USER and HINMEI = '車いすA'"), "5000");
  openJunesRecord(reprice("600", "6000") + QList<Step>{press("終了"), press("この月だけ")});
  openJunesRecord(reprice("550", "5500") + QList<Step>{press("終了")});  // July has its own price
}

TEST_F(TwoThings, whoPaysForOneLineIsPutRightForThisMonthToo) {
  confirmJuneOn(5);
  const QList<Step> selfPaid{choose("車いすA"), pickIn("費用負担", "自己負担"), press("閉じる")};
  openJunesRecord(
      selfPaid + QList<Step>{press("終了"), reads("「車いすA」を訂正しました"), press("レンタルも変更")});
  EXPECT_EQ(
      stored("select KOKUHO_SEIKYU from RENTARU_TYU where HON_CODE = :USER and HINMEI = '車いすA'"), "0");
}

TEST_F(TwoThings, whatRunsAgainGoesByTodaysService) {
  thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 6, 12}); });
  confirmJuneOn(3);
  run("update HON_MASTER set NINTEI_F = '13', YOBOU_F = 2, KAIGONINTEI_DAY1 = '2026-07-01' where HON_CODE = "
      ":USER");
  inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {}); });
  const QString service =
      "select substring(SERVISE_CODE from 1 for 2) from %1 where HON_CODE = :USER and HINMEI = '車いすA'";
  EXPECT_EQ(
      stored(service.arg("RENTARU_TYU")) + stored(service.arg("SERVICE_TEIKYOU") + " and TUKI = 6"), "6717");
}

TEST_F(TwoThings, tellNoPriceOfAMonthThatHeIsAwayAllOf) {
  now(Away, {2026, 6, 10}, Period::Half);
  dmdata.dmHON_CODE = user;
  for (const auto paper : {show<Triyoufrm>, show<Triyoufrm2>}) {
    operate({check([] {
               EXPECT_TRUE(previewed->says("卓B"));
               EXPECT_FALSE(previewed->says("1,650") || previewed->says("600")) << "what July would cost";
             }),
        closeWindow()});
    paper(nullptr);
    EXPECT_TRUE(allDone());
  }
  confirmJuneOn(3);
  const RunningRentals july(user);
  EXPECT_EQ(july.lines.total(RunningRentals::charged + "M_KINGAKU"), 0);
  EXPECT_EQ(july.lines.total("M_KINGAKU"), 7500) << "once he is back";
}

TEST_F(TwoThings, aDiscountEndsWithTheLastGoodsAndGoesOnWithThem) {
  const int discount = table;
  const auto ends = [] {
    return stored("select RENTARU_SYURIXYOU_DAY from RENTARU_TYU where HON_CODE = :USER");
  };
  for (const bool inRecord : {false, true}) {
    freshFirm();
    Clock::set(testDay);
    SetUp();
    run("update DEN_SUB set HINMEI = '値引', NEBIKI_F = 2, STANI = 0, M_TANKA = -200, M_GENKA = 0, ZEI_F = 3"
        " where HON_CODE = :USER and HINMEI = '卓B'");
    thisMonth([](auto &) {});
    if (inRecord) confirmJuneOn(3);
    const auto end = [=](QDate day, int line = wheelchair) {
      const auto its = [=](RentedMonth &r) { setEnd(r, line, day); };
      inRecord ? inJunesRecord(its) : thisMonth(its);
    };
    end({2026, 6, 20});
    EXPECT_EQ(ends(), "2026/06/20 2026/06/20");
    EXPECT_EQ(month(6).section(' ', 0, 0), "5800");
    EXPECT_EQ(month(7).section(' ', 0, 0), "0");
    end({});
    EXPECT_EQ(ends(), " ");
    EXPECT_EQ(month(7).section(' ', 0, 0), "5800");
    inRecord ? late(End, {2026, 6, 20}) : now(End, {2026, 6, 20});
    end({});
    EXPECT_EQ(ends(), " ") << "also where all had ended at once";
    end({2026, 6, 18}, discount);
    end({2026, 6, 20});
    EXPECT_EQ(ends(), "2026/06/20 2026/06/18") << "it was given up before";
  }
  Clock::set(testDay);
}

TEST_F(TwoThings, whatGoesOnAfterAllCostsWhatItDidBeforeItsDaysWereTyped) {
  confirmJuneOn(3);
  run("update SYOHIN_T set M_TANKA = 6500, STANI = 650");
  thisMonth([](RunningRentals &r) {
    setEnd(r, wheelchair, {2026, 7, 20});
    put(r.lines, wheelchair, {{"HIWARI_F", Proration::ByDay}, {"STANI", 200}, {"M_TANKA", 2000}});
  });
  thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {}); });
  EXPECT_EQ(stored("select STANI, M_TANKA, M_KINGAKU, HIWARI_F from RENTARU_TYU"
                   " where HON_CODE = :USER and HINMEI = '車いすA'"),
      "600 6000 6000 1");
}

// In June, a pickup or a delivery is put off into July.
TEST_F(TwoThings, aMonthThatNothingWasTypedInHasItsDaysAllTheSame) {
  const std::pair<const char *, const char *> cases[]{
      {"END_F = 1, RENTARU_SYURIXYOU_DAY = '2026-07-03'", "2"},
      {"KANRIXYOU_DAY = '2026-07-10', RENTARU_KAISIDAY = '2026-07-10'", "22"}};
  for (const auto &[putOff, days] : cases) {
    freshFirm();
    Clock::set(testDay);
    SetUp();
    run(QString("update DEN_SUB set %1 where HON_CODE = :USER and MITUMORI_F = 12").arg(putOff));
    commit([](Transaction &t) { showLife(t, user); });
    confirmJuneOn(1);
    commit([](Transaction &t) { buildMonth(t, {2026, 6}); });
    Clock::set({2026, 8, 1});
    commit([](Transaction &t) { confirmMonth(t, {2026, 7}); });
    EXPECT_EQ(stored("select SERVICE_DAY from SERVICE_MASTER where HON_CODE = :USER and TUKI = 7"), days);
  }
}

TEST_F(TwoThings, whatIsChargedByTheMonthAgainCostsWhatItDidBefore) {
  const auto chargeByTheDay = [] {
    run("update DEN_SUB set HIWARI_F = 2, HIWARI_DAY = '2026-06-20', STANI = 220, M_TANKA = 2198,"
        " RENTARU_NISUU = 11 where HON_CODE = :USER and HINMEI = '車いすA'");
    run("update SYOHIN_T set STANI = 650, M_TANKA = 6500");
  };
  const auto chair = [](const QString &where) {
    return stored("select STANI, M_KINGAKU, HIWARI_F, HIWARI_DAY, " + where +
                  " where HON_CODE = :USER and HINMEI = '車いすA'");
  };
  const QString july = "RENTARU_NISUU from RENTARU_TYU", june = "RENTARU_DAY from SERVICE_TEIKYOU";
  const auto byTheMonth = [](const QString &price) {
    return QList{choose("車いすA"), press("通常"), reads(price), press("閉じる")};
  };
  confirmJuneOn(3);
  chargeByTheDay();
  operate(byTheMonth("6,000") + QList{press("閉じる")});
  dmdata.dmHON_CODE = user;
  EXPECT_TRUE(show<Trentarugensyohinfrm>(nullptr) && allDone());
  EXPECT_EQ(chair(july), "600 6000 1  31");

  freshFirm();
  Clock::set(testDay);
  SetUp();
  run("delete from SERVICE_TEIKYOU where HON_CODE = :USER");  // only its product tells a month's price
  chargeByTheDay();
  confirmJuneOn(3);
  openJunesRecord(byTheMonth("6,500") + QList{pickIn("差額発生理由", "レンタル単価変更のため"), press("終了"),
                                            press("レンタルも変更")});
  EXPECT_EQ(chair(june), "650 6500 1  30");
  EXPECT_EQ(chair(july), "650 6500 1  31");
}

// The wrong one had cost 6,000 yen.
TEST_F(TwoThings, aProductThatWasCorrectedCostsByTheMonthWhatItDoes) {
  confirmJuneOn(3);
  run("update SYOHIN_T set STANI = 800, M_TANKA = 8000 where SYOCODE = 121");
  run("update DEN_SUB set SYOHIN_CODE = 121, HIWARI_F = 2, STANI = 220, M_TANKA = 2198"
      " where HON_CODE = :USER and HINMEI = '車いすA'");
  EXPECT_EQ(RunningRentals(user).byTheMonth(wheelchair).integer("M_TANKA"), 8000);
}

// Its end was put off into July together with its pickup.
TEST_F(TwoThings, whatEndsInJulyTakesAStayInJunesRecord) {
  thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 6, 28}); });
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = '2026-07-03', HIKIAGE_DAY = '2026-07-03'"
      " where HON_CODE = :USER and END_F = 1");
  confirmJuneOn(4);
  late(Away, {2026, 6, 10}, Period::Half);
  EXPECT_TRUE(month(6).startsWith("3750 ")) << month(6).toStdString();
}

TEST_F(TwoThings, theProductThatWasWrongInJuneIsRentedNoLonger) {
  run("update SYOHIN_T set STANI = 600, M_TANKA = 6000, M_GENKA = 3500 where SYOCODE = 121");
  confirmJuneOn(3);
  openJunesRecord(
      {choose("車いすA"), type("商コード", "121"), press("閉じる"), press("終了"), press("レンタルも変更")});
  EXPECT_EQ(stored("select SYOHIN_CODE, HINMEI, SERVISE_CODE, M_KINGAKU from RENTARU_TYU"
                   " where HON_CODE = :USER and HINMEI <> '卓B'"),
      "121 電動ベッド 2モーター 171003 6000");
}

TEST_F(TwoThings, whatEndsInJulyAfterAllIsPaidByWhoeverPaysInJuly) {
  confirmJuneOn(3);
  thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 7, 7}); });
  inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {2026, 6, 26}); });
  thisMonth([](RunningRentals &r) { r.card.set("HIYOU_F", CostClass::SelfPay); });
  inJunesRecord([](RecordCorrection &c) { setEnd(c, wheelchair, {}); });
  EXPECT_EQ(stored("select RENTARU_SYURIXYOU_DAY, HIYOU_F, RIYOUSA_SEIKYU from RENTARU_TYU"
                   " where HON_CODE = :USER and HINMEI = '車いすA'"),
      "2026/07/07 3 3000");
}

TEST_F(TwoThings, aPlanThatWasTypedAheadLeavesThisMonthItsUnits) {
  run("update HON_MASTER set KAIGONINTEI_DAY1 = '2026-01-01', GENDO_TANI = 800 where HON_CODE = :USER");
  thisMonth([](RunningRentals &r) {
    put(r.card, 0, {{"KAIGONINTEI_DAY1", QDate(2026, 7, 1)}, {"GENDO_TANI", 700}});
  });
  run("update DEN_SUB set STANI = 750, M_TANKA = 7500 where HON_CODE = :USER and HINMEI = '車いすA'");
  EXPECT_NO_THROW(now(Away, {2026, 6, 10}));
  EXPECT_EQ(stored("select TANI, GENDO_TANI from RENTARU_FUBI('2026-06-01', '2026-06-30', null)"
                   " where HON_CODE = :USER"),
      "750 800");
  Voucher v;
  v.start(Business::Rental, "レンタル");
  v.takeUser(user);
  readUnits(v);
  EXPECT_EQ(v.units.integer("RIYOU_KANOUTANI"), 50);
}

TEST_F(TwoThings, leavesEachLineItsOwnDaysWhateverIsKnownFirst) {
  const QString days =
      "select list(RENTARU_NISUU) from (select RENTARU_NISUU from RENTARU_TYU"
      " where HON_CODE = :USER order by SUBINDEX)";
  thisMonth([](RunningRentals &r) { setEnd(r, wheelchair, {2026, 6, 12}); });
  awayFrom3To8June();
  EXPECT_EQ(stored(days), "5,24");
  RunningRentals r(user);
  handLine(r, wheelchair);
  EXPECT_EQ(dmdata.daysIf({2026, 6, 20}, {}), Value(qint64(13)));
  EXPECT_EQ(dmdata.daysIf({}, {}), Value(qint64(24)));
}

TEST_F(TwoThings, whoeverHasGivenBackTheLastByItselfHasEnded) {
  const QString card =
      "select REN_F, RENTARU_KAISI_DAY, RENTARU_END_DAY from HON_MASTER where HON_CODE = :USER";
  const QString before = stored(card);
  for (const auto &[line, day] : {std::pair(wheelchair, 20), {table, 10}})
    thisMonth([=](RunningRentals &r) { setEnd(r, line, {2026, 6, day}); });
  EXPECT_EQ(stored(card), "1 2026/04/09 2026/06/20");
  thisMonth([](RunningRentals &r) { setEnd(r, table, {}); });
  EXPECT_EQ(stored(card), before);
}
