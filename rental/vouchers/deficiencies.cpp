#include "deficiencies.h"

#include "rental_lists.h"
#include "vouchers/codes.h"

Deficiencies deficiencies(Transaction &t, Month month, qint64 staff) {
  const Parameters given{{"FIRST", month.first()}, {"LAST", month.last()}, {"STAFF", staff},
      {"SUSPENDED", Suspension::Suspended}, {"RENTAL", Business::Rental}, {"ORDERED", Stage::Ordered},
      {"OPEN", Progress::Open}};
  t.run(staff ? "execute procedure FUBI_TANTOU(:LAST, :FIRST, :STAFF)"
              : "execute procedure FUBI_TANTOU_ZEN(:LAST, :FIRST)",
      given);
  const Row n = t.row(QString(R"(
      select (select count(distinct HON_CODE) from SINSEI_FUBI) APPLICATIONS,
        (select count(distinct HON_CODE) from KIGEN_WORK) EXPIRED,
        (select count(distinct HON_CODE) from YOBOU_FUBI) PREVENTION,
        (select count(*) from TANI_WORK where TANI > KEIKAKU_TANI) UNITS,
        (select count(*) from HON_MASTER where STOP_F = :SUSPENDED %1) SUSPENDED,
        (select count(*) from DEN_MAIN
          where KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and KANRIXYOU_F = :OPEN %1) UNDELIVERED
      from RDB$DATABASE)")
                          .arg(staff ? "and SYAINCODE = :STAFF" : ""),
      given);
  return {n.integer("APPLICATIONS"), n.integer("EXPIRED"), n.integer("PREVENTION"), n.integer("UNITS"),
      n.integer("SUSPENDED"), n.integer("UNDELIVERED")};
}

qint64 usersChargedByDay() { return countOf(rentalsByDay()); }
