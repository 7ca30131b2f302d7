#include "handover.h"

#include "activity/codes.h"
#include "app/working_dates.h"
#include "billing.h"
#include "codes.h"
#include "platform/database/batch.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "service.h"

void saveCard(Transaction &t, Record &card) {
  const QList<Edited> changed = card.edited();
  const auto hasOther = [&](const QString &column) {
    return std::ranges::any_of(changed, [&](const Edited &c) { return c[column] != c.was[column]; });
  };
  const bool service = hasOther("YOBOU_F"), terms = hasOther("SIHARA_F") || hasOther("SYUKIN");
  if (service || terms) Cycle::locked(t);  // before the card, as the month's confirmation does
  card.apply(t);
  if (hasOther("SYAINCODE")) handOver(t, card["HON_CODE"], card["SYAINCODE"]);
  if (service) followCard(t, card.integer("HON_CODE"));
  if (!changed.isEmpty()) readdressBill(t, card["HON_CODE"]);
  if (terms) renewBillTerms(t, card["HON_CODE"]);
}

void handOver(Transaction &t, const Value &HON_CODE, const Value &SYAINCODE) {
  const Parameters given{{"USER", HON_CODE}, {"STAFF", SYAINCODE}, {"RENTAL", Business::Rental},
      {"COMPLETED", Progress::Completed}, {"DELIVERY", Trip::Delivery}, {"PICKUP", Trip::Pickup},
      {"OPEN", PickupState::Open}, {"PLANNED", InspectionState::Planned},
      {"IN_FORCE", InspectionForce::InForce}, {"TARGET", Target::User}, {"ORDINARY", Planned::Ordinary},
      {"TIED", InspectionTie::Tied}};
  const QString his = " = :STAFF, SYAIN = (select SYAIN from SYAIN where SYAINCODE = :STAFF)",
                rentals = his + " where HON_CODE = :USER and KENMEI_F = :RENTAL";
  Batch batch;
  for (const QString &update : {
           "update DEN_MAIN set SYAINCODE" + rentals,
           "update DEN_SUB set SYAINCODE" + rentals,
           "update HIKIAGE_DATA set SYAIN_CODE" + his + " where HON_CODE = :USER and HIKI_F = :OPEN",
           "merge into HAISOU_YOTEI Y using (select * from DEN_SUB where HON_CODE = :USER and KENMEI_F = "
           ":RENTAL) S"
           " on Y.SUB_NO = S.NO_ID + 0 and (Y.C_F = :PICKUP"
           " or Y.C_F = :DELIVERY and S.KANRIXYOU_F is distinct from :COMPLETED)"
           " when matched then update set SYAIN_CODE" +
               his,
           "update RENTARU_TENKEN set SYAIN_CODE" + his +
               " where HON_CODE = :USER and KANRIXYOU_F = :PLANNED and MUKOU_F = :IN_FORCE",
           "update NIXTUPOU_YOTEI set SYAIN_CODE" + his +
               " where TAISXYOU_CODE = :TARGET and CODE = :USER and KENMEI_F = :RENTAL and J_F = :ORDINARY"
               " and (RENDAN_F is not null or TENKEN_F = :TIED)",
       })
    batch.add(update, given);
  batch.run(t);
}

void bringUsersAlong(Transaction &t, const Value &KEAMANECODE) {
  t.run(
      "update HON_MASTER set SYISETU_CODE = (select SYSETU_CODE from KEAMANETABLE where KEAMANECODE = :HER)"
      " where KEA_KODE = :HER",
      {{"HER", KEAMANECODE}});
}
