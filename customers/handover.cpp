#include "handover.h"

#include "activity/codes.h"
#include "app/working_dates.h"
#include "billing.h"
#include "codes.h"
#include "platform/database/batch.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "service.h"

static const QStringList home{"YUBIN", "ADDRESS", "TATEMONO"};

bool hasMoved(const Row &before, const Row &now) {
  return std::ranges::any_of(home, [&](const QString &part) { return before[part] != now[part]; });
}

// Who pays himself is billed where he lives, and called on his own telephones.
static void billAtHome(Record &card, const Row &before) {
  if (before["SNAME"] != before["NAME"] || before["SADDRESS"] != before["ADDRESS"] ||
      card["SADDRESS"] != before["SADDRESS"])
    return;
  if (hasMoved(before, card.row()))
    card.copy(card.row(), {{"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}, {"TATEMONO", "STATEMONO"}});
  for (const auto &[own, payers] : ColumnMap{{"TEL", "STEL"}, {"KEITAITEL", "S_KEITI"}})
    if (before[payers] == before[own] && card[payers] == before[payers]) card.set(payers, card[own]);
}

// Works are done where the building stands, and what is at his home is fetched from there. A demo that is yet
// to come is fetched from where it goes.
static void deliverToNewHome(Transaction &t, const Row &before, const Row &now, const Value &exceptVoucher) {
  static const struct {
    QString table, postal, address, building;
  } places[]{{"DEN_MAIN", "HAISOU_YUBIN", "HAISOU_ADRESS", "HAISOU_TATEMONO"},
      {"DEN_SUB", "H_YUBIN", "H_ADDRESS", "H_TATEMONO"},
      {"DEN_SUB", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO"},
      {"HAXTUTIXYU_T", "H_YUBIN", "H_ADRESS", "H_TATEMONO"}};
  for (const auto &[table, postal, address, building] : places)
    t.run(QString(R"(
        merge into %1 D using (
          select DEN_NO from DEN_MAIN
          where HON_CODE = :USER and KANRIXYOU_F = :OPEN and KENMEI_F <> :WORKS
            and DEN_NO is distinct from :NO) V
        on D.DEN_NO = V.DEN_NO and D.KANRIXYOU_F is distinct from :COMPLETED and D.%2 = :FORMER
        when matched then update set %3 = :YUBIN, %2 = :ADDRESS, %4 = :TATEMONO)")
              .arg(table, address, postal, building),
        {{"USER", now["HON_CODE"]}, {"FORMER", before["ADDRESS"]}, {"YUBIN", now["YUBIN"]},
            {"ADDRESS", now["ADDRESS"]}, {"TATEMONO", now["TATEMONO"]}, {"OPEN", Progress::Open},
            {"COMPLETED", Progress::Completed}, {"WORKS", Business::Renovation}, {"NO", exceptVoucher}});
}

// The invoice of what he has bought and not paid yet goes to where its payer has moved.
static void readdressInvoices(Transaction &t, const Row &before, const Row &now) {
  if (std::ranges::all_of(home, [&](const QString &part) { return before["S" + part] == now["S" + part]; }))
    return;
  t.run(R"(
      update DEN_MAIN set SYUBIN = :YUBIN, SADDRESS = :ADDRESS, STATEMONO = :TATEMONO
      where HON_CODE = :USER and KENMEI_F in (:SALE, :WORKS) and NYUKIN_F = :UNPAID
        and SNAME = :PAYER and SADDRESS = :FORMER)",
      {{"USER", now["HON_CODE"]}, {"PAYER", now["SNAME"]}, {"FORMER", before["SADDRESS"]},
          {"YUBIN", now["SYUBIN"]}, {"ADDRESS", now["SADDRESS"]}, {"TATEMONO", now["STATEMONO"]},
          {"SALE", Business::Sale}, {"WORKS", Business::Renovation}, {"UNPAID", Settlement::Unpaid}});
}

static bool hasOther(const Record &card, const QString &column) {
  return std::ranges::any_of(card.edited(), [&](const Edited &c) { return c[column] != c.was[column]; });
}
static bool paysOtherwise(const Record &card) {
  return hasOther(card, "SIHARA_F") || hasOther(card, "SYUKIN");
}

void holdMonthFor(Transaction &t, const Record &card) {
  if (hasOther(card, "YOBOU_F") || paysOtherwise(card)) Cycle::locked(t);
}

void saveCard(Transaction &t, Record &card, const Value &voucher) {
  const QList<Edited> changed = card.edited();
  const bool service = hasOther(card, "YOBOU_F"), terms = paysOtherwise(card),
             staff = hasOther(card, "SYAINCODE");
  holdMonthFor(t, card);
  for (const Edited &c : changed) {
    billAtHome(card, c.was);
    if (hasMoved(c.was, c)) deliverToNewHome(t, c.was, c, voucher);
    readdressInvoices(t, c.was, card.row());
  }
  card.apply(t);
  if (staff) handOver(t, card["HON_CODE"], card["SYAINCODE"]);
  if (service) followCard(t, card.integer("HON_CODE"));
  if (!changed.isEmpty()) readdressBill(t, card["HON_CODE"]);
  if (terms) renewBillTerms(t, card["HON_CODE"]);
}

void handOver(Transaction &t, const Value &HON_CODE, const Value &SYAINCODE) {
  const Parameters given{{"USER", HON_CODE}, {"STAFF", SYAINCODE}, {"RENTAL", Business::Rental},
      {"COMPLETED", Progress::Completed}, {"DELIVERY", Trip::Delivery}, {"PICKUP", Trip::Pickup},
      {"AWAITED", PurchaseCheck::Awaited}, {"OPEN", PickupState::Open}, {"PLANNED", InspectionState::Planned},
      {"IN_FORCE", InspectionForce::InForce}, {"TARGET", Target::User}, {"ORDINARY", Planned::Ordinary},
      {"TIED", InspectionTie::Tied}};
  Batch batch;
  for (const QString update : {
           R"(update DEN_MAIN set SYAINCODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and KENMEI_F = :RENTAL)",
           R"(update DEN_SUB set SYAINCODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and KENMEI_F = :RENTAL)",
           R"(update HIKIAGE_DATA set SYAIN_CODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and HIKI_F = :OPEN)",
           R"(merge into HAISOU_YOTEI Y
              using (select * from DEN_SUB where HON_CODE = :USER and KENMEI_F = :RENTAL) S
              on Y.SUB_NO = S.NO_ID + 0 and (Y.C_F = :PICKUP
                or Y.C_F = :DELIVERY and S.KANRIXYOU_F is distinct from :COMPLETED)
              when matched then update set SYAIN_CODE = :STAFF, SYAIN = %1)",
           R"(update KAIGAKE_URIAGE_MASTER set SYAIN_CODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and KENMEI_F = :RENTAL and KAKUNIN_F = :AWAITED)",
           R"(update RENTARU_TENKEN set SYAIN_CODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and KANRIXYOU_F = :PLANNED and MUKOU_F = :IN_FORCE)",
           R"(update NIXTUPOU_YOTEI set SYAIN_CODE = :STAFF, SYAIN = %1
              where TAISXYOU_CODE = :TARGET and CODE = :USER and J_F = :ORDINARY
                and (KENMEI_F = :RENTAL and RENDAN_F is not null or TENKEN_F = :TIED))",
       })
    batch.add(update.arg("(select SYAIN from SYAIN where SYAINCODE = :STAFF)"), given);
  batch.run(t);
}

void bringUsersAlong(Transaction &t, const Value &KEAMANECODE) {
  t.run(
      "update HON_MASTER set SYISETU_CODE = (select SYSETU_CODE from KEAMANETABLE where KEAMANECODE = :HER)"
      " where KEA_KODE = :HER",
      {{"HER", KEAMANECODE}});
}
