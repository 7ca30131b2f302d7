// Deliveries are moved, and orders looked at, while they are on their way; whoever drove reports it.
#include "rental/schedule/trips.h"
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/reports/report.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/numbers.h"
#include "customers/user.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/orders/voucher_order.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"
#include "windows.h"
#include "year.h"

namespace year {

// What is at the user's home for a trial needs no drive to be rented.
static const QString open = R"( from DEN_MAIN V join DEN_SUB S on S.DEN_NO = V.DEN_NO
    left join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID and Y.DEN_NO = V.DEN_NO and Y.C_F = 1
    where V.KANRIXYOU_F = :OPEN and V.DEMO_KANRIXYOU_DAY is null and V.MITUMORI_F in (:DEMO, :ORDERED) and S.MITUMORI_F = V.MITUMORI_F
      and S.NEBIKI_F is distinct from :DISCOUNT )";

void checkTrips() {
  const auto none = [](const QString &what, const QString &sql) {
    const Rows wrong = read("select V.DEN_NO" + sql);
    if (!wrong.isEmpty())
      throw std::runtime_error(
          QString("voucher %1: %2").arg(wrong[0].integer("DEN_NO")).arg(what).toStdString());
  };
  none("a line has not just one trip", open + "group by 1, S.NO_ID having count(Y.CODE) <> 1");
  none("a line has not the day of its trip",
      open + "and V.KENMEI_F <> :WORKS and S.NOUHIN_DAY is distinct from Y.YOTEI_DAY");
  // One that found nobody, or that a person has moved, is still for the day of its trips. When to come again
  // is up to whoever reports it.
  const auto visits = [](const QString &from) {
    return "(select count(*) from " + from +
           " DEN_NO = V.DEN_NO and HAISOU_DAY = Y.YOTEI_DAY and YOTEI_COUDOU_CODE in (1, 3, 35, 37))";
  };
  const QString perDay = open + "group by 1, Y.YOTEI_DAY having ";
  none("a day has two visits",
      perDay + visits("NIXTUPOU_YOTEI where coalesce(NIXTUPOU_NO, 0) = 0 and") + " > 1");
  none("a day has no visit",
      perDay + visits("NIXTUPOU_YOTEI where") + " + " + visits("NIXTUPOU_YOTEI_ZUMI where") + " = 0");
  none("somebody drives there for nothing", open + R"(and exists (select 1 from NIXTUPOU_YOTEI N
      where N.DEN_NO = V.DEN_NO and N.YOTEI_COUDOU_CODE in (1, 3, 35, 37)
        and not exists (select 1 from HAISOU_YOTEI where DEN_NO = N.DEN_NO and YOTEI_DAY = N.HAISOU_DAY)))");
  none("what it has lent is fetched by nobody", R"( from DEN_MAIN V join DEN_SUB S on S.DEN_NO = V.DEN_NO
      where V.KANRIXYOU_F = :COMPLETED and V.MITUMORI_F = :DEMO and S.MITUMORI_F = :DEMO
        and not exists (select 1 from HIKIAGE_DATA where SUB_NO = S.NO_ID))");
  const Rows wrong = read(R"(
      select TENKEN_NO, HON_CODE from RENTARU_TENKEN I
      where (select count(*) from NIXTUPOU_YOTEI where CODE = I.HON_CODE and TENKEN_NO = I.TENKEN_NO)
        <> iif(KANRIXYOU_F = :PLANNED and MUKOU_F = :IN_FORCE, 1, 0))",
      {{"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce}});
  if (!wrong.isEmpty())
    throw std::runtime_error(QString("inspection %1 of %2 is not visited once")
                                 .arg(wrong[0].integer("TENKEN_NO"))
                                 .arg(wrong[0].integer("HON_CODE"))
                                 .toStdString());
}

void notePromises(Year &y, qint64 DEN_NO) {
  y.forgetCalls();
  for (const Row &r :
      read("select SUB_NO, NYUKA_YO_DAY from HAXTUTIXYU_T where DEN_NO = :NO and H_F = :DECIDED",
          {{"NO", DEN_NO}, {"DECIDED", Ordering::Ordered}}))
    y.noted.promised[r.integer("SUB_NO")] = r.day("NYUKA_YO_DAY");
}

// Whoever is told that a delivery has moved calls the suppliers that are named. One who brings the goods
// himself comes on its day, the others not after it, or while the works last.
void checkSuppliers(Year &y, const QStringList &told) {
  const QStringList calls = told.join('\n').split('\n');
  const QDate today = Clock::today();
  for (const Row &r :
      read("select V.DEN_NO, O.SUB_NO, O.HINMEI, O.HAISOU_F, Y.YOTEI_DAY,"
           " iif(V.KENMEI_F = :WORKS, maxvalue(V.NOUHIN_DAY, Y.YOTEI_DAY), Y.YOTEI_DAY) LAST_DAY" +
               QString(open).replace("where", "join HAXTUTIXYU_T O on O.SUB_NO = S.NO_ID where") +
               "and O.H_F = :DECIDED",
          {{"DECIDED", Ordering::Ordered}})) {
    const QDate due = r.day("YOTEI_DAY"), last = r.day("LAST_DAY");
    QDate &promised = y.noted.promised[r.integer("SUB_NO")];
    const auto names = [&](const QString &call) {
      return call.contains(r.text("HINMEI")) && call.endsWith("→\u00A0" + display(due));
    };
    if (std::ranges::any_of(calls, names) || due < today) promised = due;  // or it came then
    const bool himself = r.integer("HAISOU_F") == Shipping::FromSupplier,
               isLate = promised > last && due >= today,  // else it has come, whenever that was
        isEarly = himself && promised < due && promised > today;
    if (!promised.isValid() || isLate || isEarly)
      throw std::runtime_error(QString("voucher %1: %2 comes on %3, and its supplier on %4")
                                   .arg(r.integer("DEN_NO"))
                                   .arg(r.text("HINMEI"), display(due), display(promised))
                                   .toStdString());
  }
}

// Whatever completion this takes back, if only of one of several goods, comes after all, and is completed
// again.
static void comesAfterAll(Year &y, const std::function<void()> &act) {
  const auto completed = [] {
    QSet<qint64> lines;
    for (const Row &l : read("select S.NO_ID from DEN_KANRYOU V join DEN_SUB S on S.DEN_NO = V.DEN_NO"
                             " where V.KENMEI_F <> :RENTAL or V.MITUMORI_F = :ORDERED"))
      lines << l.integer("NO_ID");
    return lines;
  };
  const QSet<qint64> before = completed();
  act();
  std::set<std::pair<qint64, qint64>> again;  // kinds and vouchers
  for (const qint64 line : before - completed())
    for (const Row &v :
        read("select V.KENMEI_F, V.DEN_NO from DEN_SUB S join DEN_MAIN V on V.DEN_NO = S.DEN_NO"
             " where S.NO_ID = :LINE and V.KANRIXYOU_F = :OPEN",
            {{"LINE", line}}))
      again.emplace(v.integer("KENMEI_F"), v.integer("DEN_NO"));
  for (const auto &[kind, DEN_NO] : again) (kind == Business::Rental ? deliverAgain : sellAgain)(y, DEN_NO);
}

// Or a pickup
static void moveOnSchedule(Year &y) {
  dmdata.dmKIKAN_DAY1 = Clock::today().addDays(-60);
  dmdata.dmKIKAN_DAY2 = Clock::today().addDays(60);
  const Row trip = chosenFrom<Thaisouyofrm2>(y);
  const qint64 voucher = trip.integer("DEN_NO");
  const QDate day = y.anotherDay(voucher, trip.day("YOTEI_DAY"));
  y.say("voucher", voucher, "to", day);
  comesAfterAll(y, [&] {
    y.hear(visit([] { show<Thaisouyofrm2>(nullptr); },
        {cell(QString::number(voucher), "予定日", day.toString("yyyyMMdd")), press("終了")})
               .join('\n'));
  });
}

static void lookAtOrder(Year &y) {
  handLastMonths();
  VoucherOrder order(chosenFrom<THAXTUTIXYUU_ITIRANfrm>(y).integer("DEN_NO"));
  y.say("voucher", order.voucher["DEN_NO"]);
  const bool printed = y.oneIn(2);
  y.leaveIf(order.openLine(printed) >= 0);
  y.save([&](Transaction &t) { order.write(t, printed); });
}

// Whoever inspects finds something that is rented, and whoever fetches something that has ended.
static void checkHome(const Year &y, const Row &visit) {
  const qint64 what = visit.integer("YOTEI_COUDOU_CODE"), user = visit.integer("CODE");
  const QDate day = visit.day("YOTEI_DAY");
  const bool inspects = what == Activity::FirstInspection || what == Activity::HalfYearInspection;
  const bool fetches = what == Activity::RentalPickup && day > Clock::today();  // else it may be done
  if (!inspects && !fetches) return;
  const bool isThere = std::ranges::any_of(y.noted.rented, [&](const Rented &l) {
    const bool isLater = l.start > day && !(l.came.isValid() && l.came <= day);
    if (l.user != user || !l.start.isValid() || isLater) return false;
    return inspects ? l.isOut() || l.ended >= day : !l.isOut();
  });
  if (!isThere)
    throw std::runtime_error(QString("%1 is visited on %2, and there is nothing at his home: %3")
                                 .arg(user)
                                 .arg(display(day), visit.text("YOTEI"))
                                 .toStdString());
}

static QList<Row> scheduledFor(Year &y, QDate first, QDate last) {
  dmdata.dmTANTOU_SYAINCODE = userCard(y.oneOf(y.users)).integer("SYAINCODE");
  dmdata.dmKIKAN_DAY2 = first;
  dmdata.dmFIRSTDAY = last;
  const QList<Row> visits = listed<TNIXTUPOU_NYUHONJITUFRM>();
  for (const Row &visit : visits) checkHome(y, visit);
  return visits;
}

// Some find nobody, and say when they come again.
static void reportVisit(Year &y) {
  const QDate day = Clock::today().addDays(-y.roll(0, 3));
  const Row item = y.oneOf(scheduledFor(y, day.addDays(-20), day.addDays(5)));
  const bool absent = y.oneIn(4);
  y.say(item["NAME"], item["YOTEI"], absent ? "found nobody" : "", "on", day);
  DailyReport report(drawn(newNumber), dmdata.dmTANTOU_SYAINCODE, day);
  const qint64 reading = qMax<qint64>(100, report.header.integer("KAISI_KIXYORI"));
  set(report.header, 0,
      {{"KAISI_KIXYORI", reading}, {"SYURIXYOU_KIXYORI", reading + 10}, {"KAISI_TIME", QTime(9, 0)},
          {"END_TIME", QTime(18, 0)}});
  const int line = report.addLine();
  report.lines.copy(line, item,
      {{"TAISXYOU_CODE", "TAISXYOU_CODE"}, {"CODE", "CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOKENNO"},
          {"YOTEI_COUDOU_CODE", "KOUDOU_CODE"}, {"YOTEI", "KOUDOU"}, {"NO_ID", "YOTEI_NOID"},
          {"DEN_NO", "DEN_NO"}, {"KENMEI_F", "KENMEI_F"}, {"RENDAN_F", "RENDAN_F"}});
  set(report.lines, line,
      {{"KAISI_TIME", QTime(10, 0)}, {"SYURIXYOU_TAIMU", QTime(11, 0)}, {"KOUDOU_NAIYOU", "異常なし"},
          {"KEXTUKA_T", absent ? qint64(ActionResult::Absent) : 1}});
  if (absent) {
    report.lines.copy(line, item,
        {{"YOTEI_COUDOU_CODE", "YOTEI_COUDOU_CODE"}, {"YOTEI", "YOTEI"}, {"BUNRUI_F", "YOTEI_BUNRUI_F"}});
    report.lines.set(line, "YOTEI_DAY", Clock::today().addDays(y.roll(1, 14)));
  }
  comesAfterAll(y, [&] { y.save([&](Transaction &t) { report.write(t); }); });
}

static void putVisitOff(Year &y) {
  const Row item = y.oneOf(scheduledFor(y, Clock::today(), Clock::today().addMonths(1)));
  const QString kind = scheduleKinds().text(item["BUNRUI_F"]),
                day = Clock::today().addDays(y.roll(1, 20)).toString("yyyyMMdd");
  y.say("the next", kind, "to", day);
  comesAfterAll(y, [&] {
    visit([] { show<TSUKE_MENTEFRM>(nullptr); },
        {choose(kind), type("予定日", day), press("閉じる"), press("終了")});
  });
}

const QList<Event> tripEvents{
    {"a delivery or a pickup is moved", 30, moveOnSchedule, "Thaisouyofrm2 Thaisouyofrm3"},
    {"an order is opened and left", 10, lookAtOrder},
    {"a visit is reported", 40, reportVisit, "TNYIXTUPOU_SINKI_FRM"},
    {"a visit is put off", 10, putVisitOff, "TSUKE_MENTEFRM"},
};

}  // namespace year
