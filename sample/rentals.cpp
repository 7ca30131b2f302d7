// Who rents what: from vouchers that are still being made to rentals that have ended and wait for their pickup.
#include "activity/codes.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "rental/codes.h"
#include "rental/delivery/completion.h"
#include "rental/lines/decision.h"
#include "rental/vouchers/rental.h"
#include "vouchers.h"
#include "vouchers/charge.h"
#include "vouchers/print_menu.h"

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

// In the course of the year, and home again so many days ago
static const struct {
  Change left;
  int back;
} hospitalStays[] = {{{1005, 310, 1}, 268}, {{1002, 240, 1}, 221}, {{1027, 190, 3}, 150}, {{1042, 130, 1}, 104}};

// Their goods are picked up four days later. One pickup is overdue.
static QList<Change> ended = {{1014, 20, 6, 3}, {1028, 12, 2}, {1039, 3, 2}, {1059, 280, 4}, {1060, 430, 4}};

// The care plan leaves fewer units for equipment than these users rent.
static const int overPlan[] = {1005, 1029, 1047};

// What people of a care level rent together.
static const struct Set {
  int from, to;
  QList<int> products;
} sets[] = {{12, 13, {681}}, {12, 13, {661, 691}}, {12, 13, {662, 663}}, {22, 23, {181, 161}}, {22, 23, {182}},
    {22, 24, {101, 111}}, {23, 25, {121, 131, 133}}, {24, 26, {122, 131, 133, 134}}, {24, 26, {102, 111, 171}},
    {25, 26, {123, 131, 141}}, {25, 26, {104, 151}}, {1, 1, {121, 131}}};

// The year's former users rented for some months, and have left one after the other. The large firm has five years of
// one to three vouchers for everybody; one in thirty has ended.
static void inventMore(const Firm &firm, QList<Rental> &all, QList<Change> &over) {
  for (const Row &user : connection->rows(
           "select HON_CODE, cast(NINTEI_F as bigint) LEVEL from HON_MASTER where HON_CODE > :LAST order by HON_CODE",
           {{"LAST", Firm::lastNamedUser}})) {
    const int code = int(user.integer("HON_CODE")), level = int(user.integer("LEVEL"));
    Dice dice(code);
    const auto rent = [&](int months) {
      const Set *set = &dice.one(sets);
      while (level < set->from || level > set->to) set = &dice.one(sets);
      all << Rental{code, months, dice.roll(1, 28), set->products};
    };
    if (!firm.large) {
      const int last = 1 + code - Firm::lastNamedUser;
      rent(last + dice.roll(3, 9));
      over << Change{code, last * 30, dice.roll(1, 6)};
      continue;
    }
    int months = dice.roll(1, 59);
    const int last = dice.roll(1, 30) > 1 ? 0 : dice.roll(0, months);
    for (int vouchers = dice.roll(1, 3); vouchers && months > last; --vouchers, months -= dice.roll(1, 20))
      rent(months);
    if (last) over << Change{code, last * 30, dice.roll(1, 10)};
  }
}

// So many months ago on this day; this month never after today.
static QDate past(const Firm &firm, int months, int day) {
  return qMin((firm.month() - months).first().addDays(day - 1), firm.today);
}

static void setConditions(Record &header, const Rental &r, QDate start, QDate firstStart) {
  header.set("REN_SYOU_KAISI_DAY", start);
  header.set("RENTARU_KAISIDAY", firstStart);
  header.set("RENTARU_NISUU", start.daysTo(Month(start).last()) + 1);
  header.set("HIWARI_F", r.charge == ByDay ? Proration::ByDay : Proration::None);
  header.set("HIWARI", r.charge == ByDay ? "日割" : "通常");
  header.set("RENTARU_KAISI_F", r.charge == HalfMonth ? Period::Half : Period::Full);
  header.set("RENTARU_KIKAN", r.charge == HalfMonth ? "半月" : "全月");
  header.set("NOUHIN_DAY", start);
  header.set("NOHIN_TIME", r.user % 3 ? "AM" : "PM");
  header.set("SYOKAI_TENKENBI", start.addDays(10));
  header.set("TEIKI_TENKENBI", start.addMonths(6));
}

static void addLine(NewVoucher &v, qint64 product) {
  static const ColumnMap conditions = {
      {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}, {"HIWARI_F", "HIWARI_F"}};
  const int i = v.add(product);
  const Row header = v.header.row();
  v.lines.copy(i, header, conditions);
  if (header.integer("HIWARI_F") == Proration::ByDay)  // units, price and cost of the days
    for (const char *column : {"STANI", "M_TANKA", "M_GENKA"}) {
      const qint64 days = header.integer("RENTARU_NISUU"), month = Month(header.day("REN_SYOU_KAISI_DAY")).days();
      v.lines.set(i, column, Decimal::divide(v.lines[i].integer(column) * days, month));
    }
  MEISAI_KEISAN(v.lines, i, header.integer("HOKEN_RITU"));
}

// The half-yearly ones up to this month; the confirmations plan those that follow.
static void planInspection(Transaction &t, const Row &h, QDate day) {
  const QString what = "6ヶ月点検後点検";
  const qint64 number = newInspection(t);
  add(t, "RENTARU_TENKEN",
      {{"HON_CODE", h["HON_CODE"]}, {"NAME", h["NAME"]}, {"HIHOKENNNO", h["KAIGOHOKEN_NO"]}, {"YOTEI_DAY", day},
          {"BIKOU", what}, {"KOUDOU_CODE", Activity::HalfYearInspection}, {"TAISXYOU_CODE", Target::User},
          {"SYAIN", h["SYAIN"]}, {"SYAIN_CODE", h["SYAINCODE"]}, {"TENKEN_NO", number},
          {"KANRIXYOU_F", InspectionState::Planned}, {"MUKOU_F", InspectionForce::InForce}});
  schedule(t, h,
      {.day = day,
          .BUNRUI_F = ScheduleKind::Inspection,
          .YOTEI_COUDOU_CODE = Activity::HalfYearInspection,
          .YOTEI = what,
          .TENKEN_NO = number});
}

static QDate lastDayOf(const Firm &firm, int user) {
  for (const Change &c : ended)
    if (firm.hasYear() && c.user == user) return firm.today.addDays(-c.daysAgo);
  return firm.month().last();
}

static void addRental(const Firm &firm, const Rental &r) {
  static QHash<int, QDate> firstStart;
  const bool delivered = r.stage == Delivered;
  const QDate start = delivered ? past(firm, r.months, r.day) : firm.today.addDays(r.day);
  const bool first = !firstStart.contains(r.user);
  if (first) firstStart[r.user] = start;

  NewVoucher ordered(r.user, qMin(start.addDays(-4), firm.today), Business::Rental);
  setConditions(ordered.header, r, start, firstStart[r.user]);
  for (int product : r.products) addLine(ordered, product);
  ordered.save(rentalWriting, r.stage, {{start, ScheduleKind::Delivery, Activity::RentalDelivery, "レンタル配送"}});
  if (!delivered) return;

  Voucher v;
  v.open(ordered.number());
  v.refreshUser();
  on(start, [&](Transaction &t) {
    completeRental(t, v);
    markDelivered(t, ordered.number());
    for (QDate day = start.addMonths(6); first && day <= lastDayOf(firm, r.user); day = day.addMonths(6))
      planInspection(t, v.header.row(), day);
  });
}

static Decision decided(Decision::What what, const Firm &firm, const Change &c) {
  static const Choices reasons = choices("select CODE, RIYU from SIXYURIXYOU_T");
  return {
      .what = what, .day = firm.today.addDays(-c.daysAgo), .reason = reasons.text(c.reason), .reasonCode = c.reason};
}

static void end(Transaction &t, const Firm &firm, const Change &c) {
  Decision d = decided(Decision::End, firm, c);
  d.pickupDay = d.day.addDays(4);
  d.pickupTime = "PM";
  d.pickupAddress = {{"HIKI_TAN_F", 1}, {"HIKI_BUNRUI_F", 1}};  // the first of each table
  recordDecision(t, c.user, d);
  if (d.pickupDay.addDays(10) < firm.today) fetchGoods(t, c.user, ::Stage::Ordered, d.pickupDay.addDays(c.late));
}

QList<Draft> rentalVouchers(const Firm &firm) {
  QList<Rental> all = rentals;
  inventMore(firm, all, ended);
  QList<Draft> drafts;
  for (const Rental &r : all) {
    const int age = r.stage == Delivered ? r.months * 30 + 34 - r.day : 4 - r.day;
    drafts << Draft{age, [=] { addRental(firm, r); }};
  }
  return drafts;
}

void markRenters(const Firm &firm) {
  Transaction t;
  // The next inspection is due six months after the last, after this month.
  t.run(R"(merge into HON_MASTER h using (
             select HON_CODE, min(RENTARU_KAISIDAY) FIRST_DAY, min(NYURIXYOKU_DAY) ENTERED, sum(TANI2) UNITS,
                    6 * (datediff(month from min(RENTARU_KAISIDAY) to cast(:TODAY as date)) / 6 + 1) MONTHS
             from DEN_SUB where KENMEI_F = 1 and KANRIXYOU_F = 2 group by HON_CODE
           ) r on r.HON_CODE = h.HON_CODE when matched then update set
             REN_F = 2, RENTARU_KAISI_DAY = r.FIRST_DAY, KEIKAKU_TANI = r.UNITS,
             TOUROKU_DAY = iif(datediff(day, r.ENTERED, cast(:TODAY as date)) < 90, r.ENTERED, minvalue(TOUROKU_DAY, r.ENTERED)),
             TENKEN_YOTEIDAY = dateadd(r.MONTHS month to r.FIRST_DAY))",
      {{"TODAY", firm.today}});
  for (int user : overPlan)
    t.run(
        "update HON_MASTER set GENDO_TANI = KEIKAKU_TANI - 300, KEIKAKU_TANI = KEIKAKU_TANI - 300 where HON_CODE = "
        ":CODE",
        {{"CODE", user}});
  // Inspections that were due leave the schedule, and a daily report will close them; the large firm's reports go back
  // one year.
  t.run("delete from NIXTUPOU_YOTEI where TENKEN_NO > 0 and YOTEI_DAY < :DAY", {{"DAY", firm.today.addDays(-3)}});
  if (firm.large)
    t.run("update RENTARU_TENKEN set KANRIXYOU_F = :DONE where YOTEI_DAY < :DAY",
        {{"DONE", InspectionState::Performed}, {"DAY", firm.today.addYears(-1)}});
  t.run(R"(merge into HON_MASTER H using (select HON_CODE, min(NYURIXYOKU_DAY) ENTERED from DEN_MAIN group by 1) V
      on V.HON_CODE = H.HON_CODE when matched and V.ENTERED < H.TOUROKU_DAY then update set TOUROKU_DAY = V.ENTERED)");
  t.commit();
}

void changeRentals(const Firm &firm, Month month) {
  const auto change = [&](Decision::What what, const Change &c) {
    const Decision d = decided(what, firm, c);
    if (qMax(Month(d.day), firm.firstMonth()) != month) return;
    on(d.day, [&](Transaction &t) { what == Decision::End ? end(t, firm, c) : recordDecision(t, c.user, d); });
  };
  for (const Change &c : suspended) change(Decision::Suspend, c);
  for (const Change &c : ended) change(Decision::End, c);
  if (!firm.hasYear()) return;
  for (const auto &[left, back] : hospitalStays) {
    change(Decision::Suspend, left);
    change(Decision::Resume, {left.user, back, left.reason});
  }
}

}  // namespace sample
