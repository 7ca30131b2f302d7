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
  const QString theirs = staff ? " and SYAINCODE = :STAFF" : "";
  const auto count = [&](const QString &what) { return t.integer("select count(" + what, given); };
  return {
      .applications = count("distinct HON_CODE) from SINSEI_FUBI"),
      .expired = count("distinct HON_CODE) from KIGEN_WORK"),
      .prevention = count("distinct HON_CODE) from YOBOU_FUBI"),
      .units = count("*) from TANI_WORK where TANI > KEIKAKU_TANI"),
      .suspended = count("*) from HON_MASTER where STOP_F = :SUSPENDED" + theirs),
      .undelivered =
          count("*) from DEN_MAIN where KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED and KANRIXYOU_F = :OPEN" + theirs),
  };
}

qint64 usersChargedByDay() { return countOf(rentalsByDay()); }
