#include "deficiencies.h"

#include "rental_lists.h"
#include "vouchers/codes.h"

Deficiencies deficiencies(Transaction &t, Month month, qint64 staff) {
  const Row n = t.row(QString(R"(
      select sum(SINSEI) APPLICATIONS, sum(KIGEN) EXPIRED, sum(YOBOU) PREVENTION,
        sum(iif(TANI > GENDO_TANI, 1, 0)) UNITS,
        (select count(*) from HON_MASTER where STOP_F = :SUSPENDED %1) SUSPENDED,
        (select count(*) from DEN_MAIN
          where KENMEI_F = :RENTAL and MITUMORI_F in (:MADE, :ORDERED) and KANRIXYOU_F = :OPEN %1) UNDELIVERED
      from RENTARU_FUBI(:FIRST, :LAST, :STAFF))")
                          .arg(staff ? "and SYAINCODE = :STAFF" : ""),
      {{"FIRST", month.first()}, {"LAST", month.last()}, {"STAFF", staff ? Value(staff) : Value()},
          {"SUSPENDED", Suspension::Suspended}, {"RENTAL", Business::Rental}, {"MADE", Stage::Made},
          {"ORDERED", Stage::Ordered}, {"OPEN", Progress::Open}});
  return {n.integer("APPLICATIONS"), n.integer("EXPIRED"), n.integer("PREVENTION"), n.integer("UNITS"),
      n.integer("SUSPENDED"), n.integer("UNDELIVERED")};
}

qint64 usersChargedByDay() { return countOf(rentalsByDay()); }
