// What the work of every area puts into its staff member's
// schedule: deliveries, pickups, inspections, collections.
#pragma once
#include "codes.h"
#include "platform/database/batch.h"
#include "platform/database/month.h"
#include "target.h"

struct Appointment {
  QDate day;
  qint64 BUNRUI_F;           // ScheduleKind
  qint64 YOTEI_COUDOU_CODE;  // Activity
  QString YOTEI;             // its text
  qint64 TENKEN_NO = 0;      // the inspection it plans
  QString YOTEI_NAIYOU = {};

  // What it belongs to
  qint64 RENDAN_F = 0;  // ScheduleSource
  qint64 KENMEI_F = 0, DEN_NO = 0;
  Month claimMonth = {};
  qint64 J_NO = 0;         // the line of an action plan
  qint64 NIXTUPOU_NO = 0;  // the daily report that plans it
};
qint64 schedule(Transaction &, const Concerned &, const Appointment &);  // gives the item's number
void schedule(Batch &, const Concerned &, const Appointment &, Batch::Answered number = {});

void schedule(Transaction &, const Row &voucher, Appointment);            // of a voucher as in DEN_MAIN
void unschedule(Transaction &, qint64 DEN_NO, qint64 YOTEI_COUDOU_CODE);  // the voucher's earlier ones
// After the voucher's trips or pickups have changed: a visit on each day on which something is delivered,
// built or fetched as a demo. Only a changed day changes one, so what a person has moved or deleted in the
// schedule stays so. Without the voucher there is none.
void planVisits(Transaction &, const Value &DEN_NO);
// Some of the voucher's lines have gone to the other one, with their trips. Their visits go along; on a day
// that both vouchers have, the other needs its own.
void shareVisits(Transaction &, const Value &DEN_NO, const Value &other);
// What the voucher has kept has come: whoever is still to drive there does so for the other one.
void giveVisits(Transaction &, const Value &DEN_NO, const Value &other);
void scheduleCollection(Transaction &, Row voucher, QDate);  // of a sale or a renovation

// SQL: what is open on the sale or the renovation that this row names, with all that it has corrected. The
// customer may have paid that already, or pays it by its former invoice.
inline QString openWithCorrected(const QString &row) {
  return QString(R"((
      with recursive CORRECTED as (
        select M.NYU_ZAN, M.NYUKIN_F, M.MOTO_DEN_NO from DEN_MAIN M
        where M.DEN_NO = %1.DEN_NO and M.KENMEI_F = %1.KENMEI_F
        union all
        select M.NYU_ZAN, M.NYUKIN_F, M.MOTO_DEN_NO from CORRECTED C join DEN_MAIN M on M.DEN_NO = C.MOTO_DEN_NO)
      select sum(NYU_ZAN) from CORRECTED where NYUKIN_F is not null))")
      .arg(row);
}

// Of the schedule's items Y, with neededCodes: nobody drives to a customer who paid before that day what was
// due on it, for goods that were delivered or fetched before it, or for an inspection that was done before
// it, is no longer due or has gone to a colleague. Whoever's card is deleted is only visited for his money.
// Who was there on the day reports it. It reads much for each item: name it after all other conditions.
extern const QString isStillNeeded;
extern const Parameters neededCodes;
// "select …" of all that are, among those that a condition asks for. OWED is what a visit collects where the
// voucher bills another amount, since a payment came before its correction. PAYER is who pays there, if not
// the user.
QString neededItems(const QString &condition);

// SQL: whether the collection was only planned on the visit's day for the day after it, as the customer owes
// again: somebody may have been on his way. It shows once the visit's day is over, to which somebody may have
// put it off since, and goes when the visit is reported.
QString isInReserve(const QString &collection, const QString &visit);

// SQL: whether that inspection, or its visit, is for the rented goods R. The first one is for what came
// together, by the vouchers that name it; a half-yearly one is for all that he rents by that day.
QString isInspected(const QString &by, const QString &day);

// SQL: whether somebody still has to make the open inspection I, however long it is overdue: something is
// rented that it is for, and that was there on its day.
extern const QString isStillInspected;

// SQL: whether the visit V was planned for the trip Y of the line S, and whether it is still to make it: then
// the trip goes on its day. It may have been moved, or found nobody. Whoever fetches rentals fetches all.
inline const QString isForTrip = R"(
    V.CODE = S.HON_CODE and V.HAISOU_DAY = Y.YOTEI_DAY and V.RENDAN_F > 0 and V.BUNRUI_F < :INSPECTION
    and (V.DEN_NO = Y.DEN_NO or Y.C_F <> :DELIVERY and V.YOTEI_COUDOU_CODE = :RENTAL_PICKUP))";

inline const QString makesTrip =
    isForTrip + " and iif(Y.C_F = :DELIVERY, S.KANRIXYOU_F is distinct from :COMPLETED, Y.C_F = :PICKUP)";

// The user's own share of a claim month
void scheduleRentalCollection(Batch &, const Concerned &user, QDate, Month);
void unscheduleRentalCollections(Transaction &, Month, const QString &whose, const Parameters &);
// Of the months before, once this one's are planned: its bills ask for the rest, too. Who is to be visited
// today or was promised a later day still is.
void unscheduleOldRentalCollections(Transaction &, Month claimed);
