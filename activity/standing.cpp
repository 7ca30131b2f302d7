// The provisional month and term: a few grouped queries, whatever the number of staff.
#include "standing.h"

#include "platform/database/row_set.h"

QDate termStart(Month m) { return QDate(m.month >= 4 ? m.year : m.year - 1, 4, 1); }

Value achievement(Yen part, Yen whole) {
  return part > 0 && whole > 0 ? Value(Decimal::divide(__int128(part) * 100, whole)) : Value();
}

static Figure ByBusiness::*placeOf(qint64 KENMEI_F) {
  switch (KENMEI_F) {
    case Business::Rental: return &ByBusiness::rental;
    case Business::Sale: return &ByBusiness::sale;
    case Business::Renovation: return &ByBusiness::renovation;
    case Business::WriteOff: return &ByBusiness::writeOff;
    default: return nullptr;
  }
}

Figure ByBusiness::of(qint64 KENMEI_F) const { return placeOf(KENMEI_F) ? this->*placeOf(KENMEI_F) : total; }

void ByBusiness::add(qint64 KENMEI_F, Figure f) {
  if (placeOf(KENMEI_F)) this->*placeOf(KENMEI_F) += f;
  total += f;
}

ByBusiness &ByBusiness::operator+=(const ByBusiness &o) {
  return *this = {rental + o.rental, sale + o.sale, renovation + o.renovation, writeOff + o.writeOff,
             total + o.total};
}

ByBusiness targetsIn(const Row &r) {
  const auto pair = [&](const QString &kind) {
    return Figure{r.integer(kind + "_URIAGE"), r.integer(kind + "_RIEKI")};
  };
  return {pair("RENTARU"), pair("YOUHIN"), pair("KOUJI"), {},
      {r.integer("GOUKEI_URIAGE"), r.integer("GOUKEI _RIEKI")}};
}

const QString openOrders = R"((
    select * from JIXYUTIXYUZAN
    union all
    select * from DEN_KANRYOU where KENMEI_F + 0 <> :RENTAL and KANRIXYOU_DAY > :DAY))";

QString ordersDue(const QString &columns) {
  return QString(R"((
      select %1, M.GM_URIAGEGOUKEI - L.LATER_SALES GM_URIAGEGOUKEI,
        M.GM_SOURIEKIGAKU - L.LATER_PROFIT GM_SOURIEKIGAKU
      from (
        select ORDERED, sum(LATER * M_KINGAKU) LATER_SALES, sum(LATER * M_RIEKI) LATER_PROFIT
        from (
          select O.DEN_NO ORDERED, coalesce(S.M_KINGAKU, 0) M_KINGAKU, coalesce(S.M_RIEKI, 0) M_RIEKI,
            iif(O.KENMEI_F <> :WORKS and S.NOUHIN_DAY > :LAST
              or O.KENMEI_F = :RENTAL and S.RENTARU_KAISIDAY > :LAST, 1, 0) LATER
          from %2 O left join DEN_SUB S on S.DEN_NO = O.DEN_NO
          where O.KANRIXYOU_DAY + 0 <= :LAST)
        group by 1 having min(LATER) = 0
      ) L join DEN_MAIN M on M.DEN_NO = L.ORDERED))")
      .arg(columns, openOrders);
}

namespace {
class Reckoning {
public:
  Reckoning(Transaction &t, QDate day, std::optional<qint64> staff)
      : t(t), day(day), month(day), staff(staff) {
    for (const Row &r :
        read("select SYAINCODE STAFF, SYAIN from SYAIN where %1 order by SYAINCODE2, SYAINCODE"))
      all << Standing{r.integer("STAFF"), r.text("SYAIN")};
    if (!staff.value_or(0)) all << Standing{0, noStaff};
    const Row cycle = t.row("select M_DAY, ZEN_KAKU_F, SIME_F from SERVICEDAY");
    const Month unbuilt(cycle.day("M_DAY"));
    confirmed = cycle.integer("ZEN_KAKU_F") == CycleStep::Done && cycle.integer("SIME_F") != CycleStep::Done
                    ? unbuilt
                    : unbuilt - 1;
    estimatedFrom = qMax(unbuilt.first(), termStart(month));
    addSalesRows();
    if (estimatedFrom <= day) addRentals();
    addOrders();
    addTargets();
  }
  QList<Standing> all;

private:
  Transaction &t;
  const QDate day;
  const Month month;
  const std::optional<qint64> staff;
  QDate estimatedFrom;  // rentals before it are booked
  Month confirmed;      // the last month whose records are made

  Rows read(const QString &sql, const QString &staffColumn = "SYAINCODE") {
    return t.rows(sql.arg(!staff   ? "1 = 1"
                          : *staff ? staffColumn + " = :STAFF"
                                   : "coalesce(" + staffColumn + ", 0) = 0"),
        {{"STAFF", staff.value_or(0)}, {"TERM", termStart(month)}, {"F", month.first()},
            {"LAST", month.last()}, {"DAY", day}, {"ESTIMATED", estimatedFrom}, {"RENTAL", Business::Rental},
            {"WORKS", Business::Renovation}});
  }
  void each(const Rows &rows, const std::function<void(Standing &, const Row &)> &add) {
    for (const Row &r : rows)
      for (Standing &s : all)
        if (s.staff == r.integer("STAFF")) add(s, r);
  }
  static Figure figure(const Row &r) { return {r.integer("SALES"), r.integer("PROFIT")}; }

  void addSalesRows() {
    each(read(R"(
        select SYAIN_CODE STAFF, KENMEI_F, iif(FIRSTDAY >= :F, 1, 0) IN_MONTH, sum(M_URIAGE) SALES,
          sum(M_RIEKI) PROFIT
        from RENTARU_URIAGE
        where FIRSTDAY between :TERM and :DAY and (KENMEI_F <> :RENTAL or FIRSTDAY < :ESTIMATED) and %1
        group by 1, 2, 3)",
             "SYAIN_CODE"),
        [](Standing &s, const Row &r) {
          s.term.add(r.integer("KENMEI_F"), figure(r));
          if (r.integer("IN_MONTH")) s.month.add(r.integer("KENMEI_F"), figure(r));
        });
  }

  // Until a month is confirmed, the lines that the confirmation will take; from then on its records.
  void addRentals() {
    const auto add = [](Standing &s, const Row &r) {
      s.term.add(Business::Rental, figure(r));
      if (r.integer("IN_MONTH")) s.month.add(Business::Rental, figure(r));
    };
    each(t.rows(R"(
        select SYAINCODE STAFF, iif(FIRST_DAY = :THIS, 1, 0) IN_MONTH, sum(M_KINGAKU) SALES, sum(M_RIEKI) PROFIT
        from RENTARU_JISSEKI(:F, :L, :ONLY) group by 1, 2)",
             {{"F", qMax(confirmed + 1, Month(estimatedFrom)).first()}, {"L", month.last()},
                 {"THIS", month.first()}, {"ONLY", staff ? Value(*staff) : Value()}}),
        add);
    each(read(R"(
        select SYAIN_CODE STAFF, iif(FIRSTDAY >= :F, 1, 0) IN_MONTH, sum(URIAGE) SALES, sum(RIEKI) PROFIT
        from RENTARU_TEISEI where FIRSTDAY between :ESTIMATED and :DAY and %1 group by 1, 2)",
             "SYAIN_CODE"),
        add);
  }

  void addOrders() {
    const QString sums =
        "select SYAINCODE STAFF, KENMEI_F, sum(GM_URIAGEGOUKEI) SALES, sum(GM_SOURIEKIGAKU) PROFIT from ";
    each(read(sums + openOrders + " where %1 group by 1, 2"),
        [](Standing &s, const Row &r) { s.backlog += figure(r); });
    each(read(sums + ordersDue("M.SYAINCODE, M.KENMEI_F") + " where %1 group by 1, 2"),
        [](Standing &s, const Row &r) { s.due.add(r.integer("KENMEI_F"), figure(r)); });
  }

  void addTargets() {
    each(
        read(
            "select M.*, SYAIN_CODE STAFF from MOKUHIXYOU_SYAIN M where FIRSTDAY between :TERM and :F and %1",
            "SYAIN_CODE"),
        [this](Standing &s, const Row &r) {
          const ByBusiness target = targetsIn(r);
          s.termTarget += target;
          if (r.day("FIRSTDAY") == month.first()) s.target = target;
        });
  }
};
}  // namespace

QList<Standing> standings(Transaction &t, QDate day) { return Reckoning(t, day, {}).all; }

Standing standingOf(Transaction &t, qint64 staff, QDate day) { return Reckoning(t, day, staff).all.value(0); }

Standing totalOf(const QList<Standing> &all) {
  Standing sum;
  for (const Standing &s : all) {
    for (auto part :
        {&Standing::month, &Standing::target, &Standing::term, &Standing::termTarget, &Standing::due})
      sum.*part += s.*part;
    sum.backlog += s.backlog;
  }
  return sum;
}

QList<Standing> standings(QDate day) {
  Transaction t;
  return standings(t, day);
}

Standing standingOf(qint64 staff) {
  Transaction t;
  return standingOf(t, staff, Clock::today());
}
