#include "units.h"

#include "customers/certificate.h"
#include "customers/month_end.h"

static void countUnits(Voucher &v) {
  v.units.set("RIYOU_KANOUTANI", planUnits(v.header.row(), Month::current()) - v.units.integer("GENTAN"));
}

void readUnits(Voucher &v) {
  const Month now = Month::current();
  const Row inUse = connection->row(R"(
      select sum(TANI2) as GENTAN, sum(M_KINGAKU) as KINGAKU
      from RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST)",
      {{"FIRST", now.first()}, {"LAST", now.last()}, {"USER", v.header["HON_CODE"]}});
  v.units.copy(inUse, {{"GENTAN", "GENTAN"}, {"KINGAKU", "KINGAKU"}});
  countUnits(v);
}

bool exceedsPlan(const Voucher &v) {
  const qint64 inUse = v.units.integer("GENTAN"), free = v.units.integer("RIYOU_KANOUTANI");
  return v.lines.size() && v.header.integer("HIYOU_F") != CostClass::SelfPay &&
         exceedsPlan(v.header.row(), v.lines.total("TANI2").rounded() + inUse, free + inUse);
}

void unitsInUse(Voucher &v) {
  for (const char *column : {"GENDO_TANI", "KAIGONINTEI_DAY1"})
    v.header.rule(column, [&v] { countUnits(v); });
  v.afterCard << [&v] { readUnits(v); };
}

void unitsByPlan(Voucher &v) {
  const auto watch = [&v] {
    if (!v.isLoading() && exceedsPlan(v))
      v.tell(
          "計画単位で利用可能な単位を超過しています。単位の調整を行なうか、ケアマネに単位を確認してください");
  };
  unitsInUse(v);
  v.header.rule("GENDO_TANI", watch);
  v.afterUser << watch;
  v.afterLines << watch;
}
