// Who rents what: from vouchers that are still being made
// to rentals that have ended and wait for their pickup.
#include "activity/codes.h"
#include "customers/codes.h"
#include "customers/user.h"
#include "rental/codes.h"
#include "rental/delivery/completion.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/rental.h"
#include "vouchers.h"
#include "vouchers/charge.h"

namespace sample {

enum Charge { FullMonth, HalfMonth, ByDay };

struct Rental {
  int user;
  int months, day;  // delivered so many months ago on this day; not yet delivered: in so many days
  QList<int> products;
  Stage stage = Delivered;
  Charge charge = FullMonth;
};

static const QList<Rental> rentals = {
    {1001, 14, 6, {122, 131, 133, 134}},
    {1001, 5, 18, {101, 111}},
    {1002, 11, 9, {123, 131, 141}},
    {1003, 9, 12, {121, 131, 133}},
    {1004, 7, 3, {181, 161}},
    {1005, 12, 20, {122, 131, 133, 102, 111}},
    {1006, 16, 8, {161, 163}},  // certified for prevention since
    {1007, 8, 14, {103, 111}},
    {1008, 13, 5, {123, 131, 141, 104}},
    {1009, 6, 22, {121, 131, 133}},
    {1009, 0, 3, {101}, Ordered},
    {1010, 0, 5, {181}, Made},
    {1011, 4, 11, {122, 131, 133}},
    {1012, 10, 7, {681, 661}},
    {1013, 9, 15, {123, 131, 142, 104}},
    {1014, 13, 2, {101}},
    {1015, 8, 19, {122, 131, 133, 171}},
    {1016, 3, 6, {123, 132, 141}},
    {1017, 12, 12, {123, 131, 141, 151, 211}},
    {1018, 5, 8, {181}},
    {1018, 0, 4, {161}, Ordering},
    {1019, 6, 26, {121, 131, 133, 103}},
    {1020, 2, 9, {102, 111}},
    {1021, 1, 21, {122, 131, 133}, Delivered, ByDay},
    {1022, 7, 17, {123, 131, 141}},
    {1023, 15, 4, {662, 682}},
    {1024, 4, 13, {121, 131}},  // privately
    {1025, 0, 6, {182}, Delivered, ByDay},
    {1026, 11, 24, {122, 131, 133, 101}},
    {1026, 0, 2, {134}, Ordered},
    {1027, 10, 10, {123, 131, 142}},
    {1028, 8, 5, {181, 161}},
    {1029, 13, 16, {122, 131, 133, 102, 111, 172}},
    {1030, 9, 9, {121, 131, 133}},
    {1031, 6, 7, {123, 131, 141}},
    {1032, 3, 20, {191}},
    {1033, 5, 12, {122, 131, 133, 201}},
    {1034, 12, 6, {123, 131, 141, 151}},
    {1035, 0, 17, {101, 111}, Delivered, HalfMonth},
    {1036, 7, 23, {161, 191}},  // certified for prevention since
    {1037, 4, 4, {663}},
    {1038, 2, 14, {121, 131, 133}},
    {1039, 11, 18, {102}},
    {1040, 1, 8, {123, 131, 142}},
    {1040, 0, -1, {104}, Ordered},
    {1041, 13, 9, {122, 131, 133, 101}},
    {1042, 8, 25, {123, 131, 141}},
    {1043, 6, 3, {181, 162}},
    {1043, 0, 6, {163, 163}, Made},
    {1044, 10, 16, {121, 131, 133}},
    {1045, 0, 4, {181, 161}, Ordered},
    {1046, 14, 11, {123, 131, 141, 211}},
    {1047, 9, 7, {122, 131, 133, 102, 111}},
    {1048, 3, 15, {101}},
    {1049, 5, 19, {671, 691}},
    {1050, 2, 22, {122, 131, 133}},
    {1051, 7, 10, {123, 131, 142}},
    {1052, 4, 8, {101, 111}},
    {1053, 6, 13, {121, 131, 133}},
    {1054, 1, 5, {181}},
    {1055, 11, 20, {123, 131, 141}},
    {1059, 26, 9, {123, 131, 141}},
    {1060, 30, 14, {122, 131, 133}},
};

struct Change {
  int user, daysAgo, reason;  // a code of SIXYURIXYOU_T
  int late = 0;               // days that the pickup came late
};

static const QList<Change> suspended = {{1007, 22, 1}, {1022, 45, 1}, {1034, 17, 3}, {1051, 67, 1}};

struct Absence {  // in hospital, and home again so many days ago
  Change left;
  int back;
};
static const QList<Absence> staysOfTheYear = {
    {{1005, 310, 1}, 268}, {{1002, 240, 1}, 221}, {{1027, 190, 3}, 150}, {{1042, 130, 1}, 104}};

// Their goods are picked up four days later. One pickup is overdue.
static const QList<Change> ended = {
    {1014, 20, 6, 3}, {1028, 12, 2}, {1039, 3, 2}, {1059, 280, 4}, {1060, 430, 4}};

// The care plan leaves fewer units for equipment than these users rent.
static const int overPlan[] = {1005, 1029, 1047};

// What people of a care level rent together.
static const struct Set {
  int from, to;
  QList<int> products;
} sets[] = {{12, 13, {681}}, {12, 13, {661, 691}}, {12, 13, {662, 663}}, {22, 23, {181, 161}},
    {22, 23, {182}}, {22, 24, {101, 111}}, {23, 25, {121, 131, 133}}, {24, 26, {122, 131, 133, 134}},
    {24, 26, {102, 111, 171}}, {25, 26, {123, 131, 141}}, {25, 26, {104, 151}}, {1, 1, {121, 131}}};

struct Story {
  QList<Rental> rentals;
  QList<Change> ends;
  QList<Absence> stays;
};

// The year's former users rented for some months, and have left one after the other. In the large firm as
// many leave in a month as begin, one in fifty. Those who stay have one to three vouchers, and one in six has
// been in hospital.
static void invent(const Firm &firm, int user, Story &story) {
  Dice dice(user);
  const int level = careLevelOf(user);
  const auto rent = [&](int months) {
    const Set *set = &dice.one(sets);
    while (level < set->from || level > set->to) set = &dice.one(sets);
    story.rentals << Rental{user, months, dice.roll(1, 28), set->products};
  };
  if (user > firm.lastStaying()) {
    const int daysAgo = firm.large ? dice.roll(1, 730) : 30 * (1 + user - Firm::lastNamedUser);
    rent(daysAgo / 30 + dice.roll(3, firm.large ? 35 : 9));
    story.ends << Change{user, daysAgo, dice.roll(1, 6)};
    return;
  }
  for (int months = dice.roll(1, 59), left = dice.roll(1, 3); left && months > 0;
       --left, months -= dice.roll(1, 20))
    rent(months);
  const int quietDays = qMin(730, (story.rentals.last().months - 1) * 30);  // since his last delivery
  if (!quietDays || dice.roll(1, 6) > 1) return;
  const int daysAgo = dice.roll(1, quietDays);
  story.stays << Absence{{user, daysAgo, 1}, daysAgo - dice.roll(14, 90)};
}

// So many months ago on this day; this month never after today.
static QDate past(const Firm &firm, int months, int day) {
  return qMin((firm.month() - months).first().addDays(day - 1), firm.today);
}

// Six months on; of a rental that is taken over, the first that a confirmation can still plan.
static QDate halfYearly(const Firm &firm, QDate start) {
  int months = 6;
  while (Month(start) + months <= firm.firstMonth()) months += 6;
  return start.addMonths(months);
}

static void setConditions(const Firm &firm, Record &header, const Rental &r, QDate start) {
  header.set("REN_SYOU_KAISI_DAY", start);
  if (!header.has("RENTARU_KAISIDAY")) header.set("RENTARU_KAISIDAY", start);
  header.set("RENTARU_NISUU", start.daysTo(Month(start).last()) + 1);
  header.set("HIWARI_F", r.charge == ByDay ? Proration::ByDay : Proration::None);
  header.set("HIWARI", r.charge == ByDay ? "日割" : "通常");
  header.set("RENTARU_KAISI_F", r.charge == HalfMonth ? Period::Half : Period::Full);
  header.set("RENTARU_KIKAN", r.charge == HalfMonth ? "半月" : "全月");
  header.set("NOUHIN_DAY", start);
  header.set("NOHIN_TIME", r.user % 3 ? "AM" : "PM");
  header.set("SYOKAI_TENKENBI", start.addDays(10));
  if (!header.has("TEIKI_TENKENBI")) header.set("TEIKI_TENKENBI", halfYearly(firm, start));
}

static void addLine(NewVoucher &v, qint64 product) {
  static const ColumnMap conditions = {
      {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}, {"HIWARI_F", "HIWARI_F"}};
  const int i = v.add(product);
  const Row header = v.header.row();
  v.lines.copy(i, header, conditions);
  if (header.integer("HIWARI_F") == Proration::ByDay)  // units, price and cost of the days
    for (const char *column : {"STANI", "M_TANKA", "M_GENKA"}) {
      const qint64 days = header.integer("RENTARU_NISUU"),
                   month = Month(header.day("REN_SYOU_KAISI_DAY")).days();
      v.lines.set(i, column, Decimal::divide(v.lines[i].integer(column) * days, month));
    }
  MEISAI_KEISAN(v.lines, i, header.integer("HOKEN_RITU"));
}

static void deliver(qint64 DEN_NO) {
  Voucher v;
  v.open(DEN_NO);
  v.refreshUser();
  commit([&](Transaction &t) {
    completeRental(t, v);
    noteDelivered(t, DEN_NO, Activity::RentalDelivery);
  });
}

static void noteRental(const Firm &firm, const Rental &r) {
  const QDate start = r.stage == Delivered ? past(firm, r.months, r.day) : firm.today.addDays(r.day);
  at(qMin(start.addDays(-4), firm.today), [=] {
    NewVoucher v(firm, r.user, Business::Rental);
    setConditions(firm, v.header, r, start);
    for (int product : r.products) addLine(v, product);
    v.save(rentalWriting, r.stage);
    if (r.stage == Delivered) at(start, [number = v.number()] { deliver(number); });
  });
}

// Where the firm has a past, a month in which at most fifteen days were rented is charged by half.
static Decision decided(const Firm &firm, Decision::What what, const Change &c) {
  static const Choices reasons = choices("select CODE, RIYU from SIXYURIXYOU_T");
  const QDate day = Clock::today();
  Decision d{.what = what, .day = day, .reason = reasons.text(c.reason), .reasonCode = c.reason};
  d.days = what == Decision::Resume ? daysLeftInMonth(day) : day.day();
  if (d.days <= 15 && (firm.large || firm.hasYear())) { d.period = Period::Half; }
  if (what != Decision::End) return d;
  const Row card = userCard(c.user);
  d.pickupDay = day.addDays(4);
  d.pickupTime = "PM";
  d.pickupAddress = {{"HIKI_TAN_F", 1}, {"HIKI_BUNRUI_F", 1},  // the first of each table
      {"HIKI_NAME", card["NAME"]}, {"HIKI_YUBIN", card["YUBIN"]}, {"HIKI_ADRESS", card["ADDRESS"]},
      {"HIKI_TATEMONO", card["TATEMONO"]}, {"HIKI_TEL", card["TEL"]}};
  return d;
}

static void decide(const Firm &firm, qint64 user, Decision d) {
  if (Month::current() < firm.firstMonth())
    return commit([&](Transaction &t) { recordDecisions(t, user, {d}); });
  RunningRentals running(user);
  if (const Value counted = running.daysAfter(d); counted.index()) d.days = std::get<qint64>(counted);
  running.decide(d);
  for (int i = 0; i < running.lines.size(); ++i)
    MEISAI_KEISAN(running.lines, i, running.card.integer("HOKEN_RITU"));
  running.difference.set("RIYUU", "その他");
  commit([&](Transaction &t) { running.write(t); });
}

static void noteChange(const Firm &firm, Decision::What what, const Change &c) {
  at(firm.today.addDays(-c.daysAgo), [=] {
    const Decision d = decided(firm, what, c);
    decide(firm, c.user, d);
    if (what == Decision::End && d.pickupDay.addDays(10) < firm.today)
      at(d.pickupDay.addDays(c.late), [=] { fetchGoods(c.user, ::Stage::Ordered); });
  });
}

static void cutPlan(qint64 user) {
  RunningRentals running(user);
  running.card.set("GENDO_TANI", running.lines.total("TANI2").rounded() - 300);
  commit([&](Transaction &t) { running.card.apply(t); });
}

void noteRentals(const Firm &firm) {
  Story story{rentals, ended, firm.hasYear() ? staysOfTheYear : QList<Absence>()};
  for (int user = Firm::lastNamedUser + 1; user <= firm.lastUser(); ++user) invent(firm, user, story);
  for (const Rental &r : story.rentals) noteRental(firm, r);
  for (const Change &c : suspended) noteChange(firm, Decision::Suspend, c);
  for (const Change &c : story.ends) noteChange(firm, Decision::End, c);
  for (const auto &[left, back] : story.stays) {
    noteChange(firm, Decision::Suspend, left);
    noteChange(firm, Decision::Resume, {left.user, back, left.reason});
  }
  for (int user : overPlan) at(firm.month().first(), [=] { cutPlan(user); });
}

}  // namespace sample
