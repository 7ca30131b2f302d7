#include "lent_days.h"

#include "app/codes.h"
#include "customers/codes.h"

void agreedEnd(Voucher &v) {
  v.header.rule("HIKIAGE_DAY", [&h = v.header] { h.set("HIKIAGE_YAKUSOKU_DAY", h["HIKIAGE_DAY"]); });
}

void lendAWeek(Record &header, QDate last) {
  const Value agreed = header["HIKIAGE_YAKUSOKU_DAY"];
  const bool isLater = agreed.index() && std::get<QDate>(agreed) >= last;
  header.set("HIKIAGE_DAY", isLater ? agreed : Value(last.addDays(7)));
  header.set("HIKIAGE_YAKUSOKU_DAY", agreed);
}

static bool isInspectedWithOthers(const Row &header) {
  return connection->integer(R"(
      select count(*) from HON_MASTER H where HON_CODE = :USER and (REN_F = :RUNNING or exists (
        select 1 from DEN_MAIN
        where HON_CODE = H.HON_CODE and DEN_NO is distinct from :NO and KENMEI_F = :RENTAL
          and TEIKI_TENKENBI = :DAY)))",
      {{"USER", header["HON_CODE"]}, {"NO", header["DEN_NO"]}, {"DAY", header["TEIKI_TENKENBI"]},
          {"RUNNING", Renting::Running}, {"RENTAL", Business::Rental}});
}

void inspectHalfYearly(Record &header, QDate before, QDate now) {
  const QDate planned = header.day("TEIKI_TENKENBI");
  const bool goesAlong = before.isValid() && planned == before.addMonths(6);
  if (!planned.isValid() || (goesAlong && !isInspectedWithOthers(header.row())))
    header.set("TEIKI_TENKENBI", now.addMonths(6));
}
