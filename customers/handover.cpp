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

// What he has bought and not paid yet is billed to whom its voucher names.
static const QString unpaidSales =
    " where HON_CODE = :USER and KENMEI_F in (:SALE, :WORKS) and (NYUKIN_F = :UNPAID or KANRIXYOU_F = :OPEN)"
    " and SNAME = :PAYER";
static Parameters salesPaidBy(const Value &SNAME, const Row &card) {
  return {{"USER", card["HON_CODE"]}, {"PAYER", SNAME}, {"SALE", Business::Sale},
      {"WORKS", Business::Renovation}, {"UNPAID", Settlement::Unpaid}, {"OPEN", Progress::Open}};
}

// It goes to where that payer has moved: the card's, or he himself where he pays for it alone.
static void readdressInvoices(Transaction &t, const Row &before, const Row &now, const Value &exceptVoucher) {
  static const QStringList payers{"SYUBIN", "SADDRESS", "STATEMONO", "STEL", "S_KEITI"},
      own{"YUBIN", "ADDRESS", "TATEMONO", "TEL", "KEITAITEL"};
  for (const auto &[his, payer] : {std::pair(payers, now["SNAME"]), {own, before["NAME"]}}) {
    if (std::ranges::all_of(his, [&](const QString &column) { return before[column] == now[column]; }))
      continue;
    t.run(R"(
        update DEN_MAIN set SYUBIN = :YUBIN, SADDRESS = :ADDRESS, STATEMONO = :TATEMONO,
          STEL = iif(STEL is not distinct from :FORMER_TEL, :TEL, STEL),
          S_KEITAI = iif(S_KEITAI is not distinct from :FORMER_MOBILE, :MOBILE, S_KEITAI))" +
              unpaidSales + " and SADDRESS = :FORMER and DEN_NO is distinct from :NO",
        salesPaidBy(payer, now) +
            Parameters{{"YUBIN", now[his[0]]}, {"ADDRESS", now[his[1]]}, {"TATEMONO", now[his[2]]},
                {"TEL", now[his[3]]}, {"MOBILE", now[his[4]]}, {"FORMER", before[his[1]]},
                {"FORMER_TEL", before[his[3]]}, {"FORMER_MOBILE", before[his[4]]}, {"NO", exceptVoucher}});
  }
}

QString questionAboutSales(const Record &card) {
  for (const Edited &c : card.edited()) {
    const bool renamed = c.was["SNAME"] == c.was["NAME"] && c["SNAME"] == c["NAME"];  // he is the same
    if (renamed || !c.has("SNAME") || c["SNAME"] == c.was["SNAME"]) continue;
    const qint64 open =
        connection->integer("select count(*) from DEN_MAIN" + unpaidSales, salesPaidBy(c.was["SNAME"], c));
    if (open)
      return QString(
          "「%1」に請求する、未納品・未入金の販売・住宅改修の伝票が、%2件あります。\n"
          "「%3」の請求に変更しますか。キャンセルの場合は、「%1」のままです。")
          .arg(c.was.text("SNAME"))
          .arg(open)
          .arg(c.text("SNAME"));
  }
  return {};
}

void billSalesToo(Transaction &t, const Record &card) {
  for (const Edited &c : card.edited())
    t.run(
        "update DEN_MAIN set SHON_CODE = :CODE, SNAME = :NAME, SYUBIN = :YUBIN, SADDRESS = :ADDRESS,"
        " STATEMONO = :TATEMONO, STEL = :TEL, S_KEITAI = :MOBILE,"
        " NOUHIN_INF = iif(NOUHIN_INF is null, null, :DUE)" +  // the invoice that went out is void
            unpaidSales,
        salesPaidBy(c.was["SNAME"], c) + Parameters{{"CODE", c["SHON_CODE"]}, {"NAME", c["SNAME"]},
                                             {"YUBIN", c["SYUBIN"]}, {"ADDRESS", c["SADDRESS"]},
                                             {"TATEMONO", c["STATEMONO"]}, {"TEL", c["STEL"]},
                                             {"MOBILE", c["S_KEITI"]}, {"DUE", Invoice::Due}});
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
    readdressInvoices(t, c.was, card.row(), voucher);
  }
  card.apply(t);
  if (staff) handOver(t, card["HON_CODE"], card["SYAINCODE"]);
  if (service) followCard(t, card.integer("HON_CODE"));
  if (!changed.isEmpty()) readdressBill(t, card["HON_CODE"]);
  if (terms) renewBillTerms(t, card["HON_CODE"]);
}

void handOver(Transaction &t, const Value &HON_CODE, const Value &SYAINCODE) {
  const Parameters given{{"USER", HON_CODE}, {"STAFF", SYAINCODE}, {"RENTAL", Business::Rental},
      {"COMPLETED", Progress::Completed}, {"DEMO", Stage::DemoOrdered}, {"DELIVERY", Trip::Delivery},
      {"PICKUP", Trip::Pickup}, {"AWAITED", PurchaseCheck::Awaited}, {"OPEN", PickupState::Open},
      {"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce}, {"TARGET", Target::User},
      {"ORDINARY", Planned::Ordinary}, {"TIED", InspectionTie::Tied}};
  Batch batch;
  for (const QString update : {
           R"(update DEN_MAIN set SYAINCODE = :STAFF, SYAIN = %1
              where HON_CODE = :USER and KENMEI_F = :RENTAL
                and (KANRIXYOU_F is distinct from :COMPLETED or MITUMORI_F = :DEMO))",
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
