#include "handover.h"

#include "activity/codes.h"
#include "app/digits.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "billing.h"
#include "certificate.h"
#include "codes.h"
#include "inspections.h"
#include "month_end.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "service.h"
#include "user.h"

static const QStringList home{"YUBIN", "ADDRESS", "TATEMONO"};

bool hasMoved(const Row &before, const Row &now) {
  return std::ranges::any_of(home, [&](const QString &part) { return before[part] != now[part]; });
}

static bool hasOtherTelephone(const Row &before, const Row &now) {
  return before.has("TEL") && now.has("TEL") && before["TEL"] != now["TEL"];
}

static bool paysHimself(const Row &card) { return card["SNAME"] == card["NAME"]; }

bool isBilledAtHome(const Row &card) { return paysHimself(card) && card["SADDRESS"] == card["ADDRESS"]; }

// Who pays himself is billed where he lives, and called on his own telephones. Since the card was read, a
// colleague may have moved him or changed who pays.
static void billAtHome(Record &card, const Row &before, const Row &stored) {
  static const ColumnMap home{{"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}, {"TATEMONO", "STATEMONO"}};
  if (hasMoved(before, stored) && isBilledAtHome(card.row())) return card.copy(stored, home);
  if (!isBilledAtHome(stored) || card["SADDRESS"] != before["SADDRESS"]) return;
  if (hasMoved(before, card.row())) card.copy(card.row(), home);
  for (const auto &[own, payers] : ColumnMap{{"TEL", "STEL"}, {"KEITAITEL", "S_KEITI"}})
    if (before[payers] == before[own] && card[payers] == before[payers]) card.set(payers, card[own]);
}

// Vouchers whose goods are still to be brought. Some are completed before, for their papers.
static const QString stillToCome = R"(
    (M.KANRIXYOU_F = :OPEN
      or M.KANRIXYOU_F = :COMPLETED and coalesce(M.DEMO_KANRIXYOU_DAY, M.KANRIXYOU_DAY) >= :COMES)
    and M.KENMEI_F <> :WORKS)";

// On which day they may still come: on the day itself only a person knows.
static QDate nextToCome(Transaction &t, const Row &before, const Value &exceptVoucher) {
  const QDate today = Clock::today();
  QString goods;
  for (const Row &line : t.rows(R"(
           select S.HINMEI from DEN_MAIN M join DEN_SUB S on S.DEN_NO = M.DEN_NO
           where M.HON_CODE = :USER and M.KANRIXYOU_F = :COMPLETED and M.KENMEI_F <> :WORKS
             and coalesce(M.DEMO_KANRIXYOU_DAY, M.KANRIXYOU_DAY) = :TODAY and M.HAISOU_ADRESS = :FORMER
             and S.NOUHIN_DAY = :TODAY and M.DEN_NO is distinct from :NO
           order by S.NO_ID)",
           {{"USER", before["HON_CODE"]}, {"COMPLETED", Progress::Completed}, {"WORKS", Business::Renovation},
               {"FORMER", before["ADDRESS"]}, {"NO", exceptVoucher}}))
    goods += "\n" + line.text("HINMEI");
  const bool isAtFormer =
      !goods.isEmpty() && !t.asks("次の商品は、今日の配送です。" + goods + "\n\nどちらの住所に届けますか。",
                              "新しい住所", "前の住所（配送済み）");
  return goods.isEmpty() || isAtFormer ? today.addDays(1) : today;
}

// Works are done where the building stands, and what is at his home is fetched from there. A demo that is yet
// to come is fetched from where it goes.
static void deliverToNewHome(
    Transaction &t, const Row &before, const Row &now, QDate comes, const Value &exceptVoucher) {
  static const struct {
    QString table, postal, address, building;
  } places[]{{"DEN_MAIN", "HAISOU_YUBIN", "HAISOU_ADRESS", "HAISOU_TATEMONO"},
      {"DEN_SUB", "H_YUBIN", "H_ADDRESS", "H_TATEMONO"},
      {"DEN_SUB", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO"},
      {"HAXTUTIXYU_T", "H_YUBIN", "H_ADRESS", "H_TATEMONO"}};
  for (const auto &[table, postal, address, building] : places)
    t.run(QString(R"(
        merge into %1 D using (
          select DEN_NO, KANRIXYOU_F from DEN_MAIN M
          where HON_CODE = :USER and DEN_NO is distinct from :NO and %5) V
        on D.DEN_NO = V.DEN_NO + 0 and coalesce(D.KANRIXYOU_F, :OPEN) = V.KANRIXYOU_F and D.%2 = :FORMER
        when matched then update set %3 = :YUBIN, %2 = :ADDRESS, %4 = :TATEMONO)")
              .arg(table, address, postal, building, stillToCome),
        {{"USER", now["HON_CODE"]}, {"FORMER", before["ADDRESS"]}, {"YUBIN", now["YUBIN"]},
            {"ADDRESS", now["ADDRESS"]}, {"TATEMONO", now["TATEMONO"]}, {"OPEN", Progress::Open},
            {"COMPLETED", Progress::Completed}, {"WORKS", Business::Renovation}, {"NO", exceptVoucher},
            {"COMES", comes}});
}

// Those who would drive to the former home, or call him on his former telephone
static void tellSuppliers(Transaction &t, const Row &before, const Row &now, QDate comes) {
  const bool moves = hasMoved(before, now), isCalledAnew = hasOtherTelephone(before, now);
  if (!moves && !isCalledAnew) return;
  Parameters given{{"USER", now["HON_CODE"]}, {"OPEN", Progress::Open}, {"COMPLETED", Progress::Completed},
      {"WORKS", Business::Renovation}, {"FORMER", before["ADDRESS"]}, {"HIMSELF", Shipping::FromSupplier},
      {"DELIVERY", Trip::Delivery}, {"COMES", comes}};
  if (!moves) given << Parameter{"TEL", before["TEL"]};
  QString orders;
  for (const Row &order : t.rows(R"(
           select O.SIIRESAKI_NAME, O.HINMEI, iif(O.HAISOU_F = :HIMSELF, Y.YOTEI_DAY, O.NYUKA_YO_DAY) COMES
           from HAXTUTIXYU_ZUMI O join DEN_MAIN M on M.DEN_NO = O.DEN_NO
             join HAISOU_YOTEI Y on Y.SUB_NO = O.SUB_NO + 0 and Y.C_F = :DELIVERY
           where M.HON_CODE = :USER and O.H_ADRESS = :FORMER and )" +
                                     stillToCome + (moves ? "" : " and M.HAISOU_TEL = :TEL") + R"(
             and iif(O.HAISOU_F = :HIMSELF, Y.YOTEI_DAY, O.NYUKA_YO_DAY) >= :TODAY
           order by O.SIIRE_CODE, O.NO_ID)",
           given))
    orders +=
        "\n" + order.text("SIIRESAKI_NAME") + "　" + order.text("HINMEI") + "　" + display(order["COMES"]);
  const QString what = !moves ? "電話番号" : isCalledAnew ? "住所と電話番号" : "住所";
  if (!orders.isEmpty())
    t.tell(QString("利用者の%1が変わります。次の商品は、前の%1で発注済みです。\n"
                   "仕入先に、新しい%1を連絡してください。")
               .arg(what) +
           orders);
}

// Whoever drives to him calls his new number.
static void callOnNewTelephone(
    Transaction &t, const Row &before, const Row &now, const Value &exceptVoucher) {
  if (!hasOtherTelephone(before, now)) return;
  const Parameters given{{"USER", now["HON_CODE"]}, {"FORMER", before["TEL"]}, {"NOW", now["TEL"]},
      {"NO", exceptVoucher}, {"OPEN", Progress::Open}};
  t.run(
      "update DEN_MAIN set HAISOU_TEL = :NOW where HON_CODE = :USER and HAISOU_TEL = :FORMER"
      " and DEN_NO is distinct from :NO and (KANRIXYOU_F = :OPEN or KANRIXYOU_DAY >= :TODAY)",
      given);
  t.run(
      "update DEN_SUB S set HIKI_TEL = :NOW where HON_CODE = :USER and HIKI_TEL = :FORMER"
      " and DEN_NO is distinct from :NO and not exists (select 1 from HIKIAGE_ZUMI where SUB_NO = S.NO_ID)",
      given);
}

// They are done where the building stands, and only a person knows whether that is still wanted.
static void tellOfWorks(Transaction &t, const Row &before, const Value &exceptVoucher) {
  QString works;
  for (const Row &v : t.rows(R"(
           select DEN_NO, KOUJI_DAY1 from DEN_MAIN
           where HON_CODE = :USER and KENMEI_F = :WORKS and HAISOU_ADRESS = :FORMER
             and (KANRIXYOU_F = :OPEN or KANRIXYOU_F = :COMPLETED and KANRIXYOU_DAY >= :TODAY)
             and DEN_NO is distinct from :NO
           order by DEN_NO)",
           {{"USER", before["HON_CODE"]}, {"WORKS", Business::Renovation}, {"OPEN", Progress::Open},
               {"COMPLETED", Progress::Completed}, {"FORMER", before["ADDRESS"]}, {"NO", exceptVoucher}}))
    works += "\n" + display(v["KOUJI_DAY1"]) + "　伝票番号 " + display(v["DEN_NO"]);
  if (!works.isEmpty())
    t.tell(
        "次の工事は、前の住所で行う予定のままです。変わる場合は、伝票で工事先を変更してください。" + works);
}

bool hasOtherPayer(const Row &before, const Row &now) {
  const bool renamed = paysHimself(before) && paysHimself(now);
  return before.has("SNAME") && now.has("SNAME") && before["SNAME"] != now["SNAME"] && !renamed;
}

// What he has bought, and what of it he has not paid yet, or not got. What is to be paid back stays with
// whoever has paid it. Whoever pays himself is called on it as he was then.
static const QString bought = " where HON_CODE = :USER and KENMEI_F in (:SALE, :WORKS)",
                     owedFor = bought +
                               " and (NYUKIN_F = :UNPAID or KANRIXYOU_F = :OPEN)"
                               " and coalesce(NYU_ZAN, 0) >= 0",
                     byHimself = " and SNAME in (NAME, :HIMSELF)", byOther = " and SNAME = :PAYER";
// With the red and black vouchers that one of them settles: they say who pays it once they are corrected or
// deleted.
static QString withCorrections(const QString &owed) {
  return bought + R"( and DEN_NO in (
    with recursive OWED as (
      select DEN_NO from DEN_MAIN)" +
         owed + R"(
      union all
      select M.DEN_NO from OWED O join DEN_MAIN M on M.MOTO_DEN_NO = O.DEN_NO where M.NYUKIN_F is null)
    select DEN_NO from OWED))";
}
static QString byPayerOf(const Row &card) { return paysHimself(card) ? byHimself : byOther; }
static Parameters owing(const Row &card) {
  return {{"USER", card["HON_CODE"]}, {"PAYER", card["SNAME"]}, {"HIMSELF", card["NAME"]},
      {"SALE", Business::Sale}, {"WORKS", Business::Renovation}, {"UNPAID", Settlement::Unpaid},
      {"OPEN", Progress::Open}};
}

// "A = :B, …" for these columns of the card, with its values
static QString taking(const ColumnMap &columns, const Row &card, Parameters &given) {
  QStringList set;
  for (const auto &[mine, its] : columns) {
    set << its + " = :" + mine;
    given << Parameter{mine, card[mine]};
  }
  return set.join(", ");
}

// A payer has moved, or is called on another telephone. His invoices follow where they say the same as the
// card did: those of whom it names, and those that the user himself pays beside another payer. What is paid
// goes along, as the payment may be taken back.
static void readdressInvoices(Transaction &t, const Row &before, const Row &now, const Value &exceptVoucher) {
  static const QList<ColumnMap> payers{
      {{"SADDRESS", "SADDRESS"}, {"SYUBIN", "SYUBIN"}, {"STATEMONO", "STATEMONO"}}, {{"STEL", "STEL"}},
      {{"S_KEITI", "S_KEITAI"}}},
      own{{{"ADDRESS", "SADDRESS"}, {"YUBIN", "SYUBIN"}, {"TATEMONO", "STATEMONO"}}, {{"TEL", "STEL"}},
          {{"KEITAITEL", "S_KEITAI"}}};
  const auto follow = [&](const ColumnMap &columns, const QString &whose) {
    if (std::ranges::all_of(columns, [&](const auto &c) { return before[c.first] == now[c.first]; })) return;
    const auto &[told, itsOwn] = columns[0];
    Parameters given = owing(before) + Parameters{{"FORMER", before[told]}, {"NO", exceptVoucher}};
    t.run("update DEN_MAIN set " + taking(columns, now, given) + bought + whose + " and " + itsOwn +
              " = :FORMER and DEN_NO is distinct from :NO",
        given);
  };
  if (!hasOtherPayer(before, now))
    for (const ColumnMap &columns : payers) follow(columns, byPayerOf(before));
  for (const ColumnMap &columns : own) follow(columns, byHimself);
}

// The card's payer, for some of its user's vouchers
static void namePayer(Transaction &t, const Row &card, const QString &which, Parameters given) {
  t.run("update DEN_MAIN set " + taking(payersColumns, card, given) + which, given);
}

static void billRentals(Transaction &t, const Row &before, const Row &now, const Value &exceptVoucher) {
  if (std::ranges::any_of(payersColumns, [&](const auto &c) { return before[c.first] != now[c.first]; }))
    namePayer(t, now, " where HON_CODE = :USER and KENMEI_F = :RENTAL and DEN_NO is distinct from :NO",
        {{"USER", now["HON_CODE"]}, {"RENTAL", Business::Rental}, {"NO", exceptVoucher}});
}

static void billSalesToo(
    Transaction &t, const Edited &card, const QString &owed, const Parameters &given = {}) {
  const QString these = withCorrections(owed) + byPayerOf(card.was);
  const Parameters former = owing(card.was) + given;
  t.run("update DEN_MAIN set NOUHIN_INF = :DUE" + these + " and NOUHIN_INF = :ISSUED",
      former + Parameters{{"DUE", Invoice::Due}, {"ISSUED", Invoice::Issued}});
  namePayer(t, card, these, former);
}

void askWhoPaysAgain(Transaction &t, const Value &DEN_NO) {
  const Parameters number{{"NO", DEN_NO}};
  const QString reopened = owedFor + " and DEN_NO = :NO";
  for (const Row &now :
      t.rows("select * from HON_MASTER where HON_CODE = (select HON_CODE from DEN_MAIN where DEN_NO = :NO)",
          number)) {
    Edited card{now, now};
    card.was.set("SNAME", t.row("select SNAME from DEN_MAIN where DEN_NO = :NO", number)["SNAME"]);
    const QString former = card.was.text("SNAME"), payer = card.text("SNAME");
    if (hasOtherPayer(card.was, card) &&
        t.integer("select count(*) from DEN_MAIN" + reopened, owing(now) + number) &&
        t.asks(QString("「%1」に請求した伝票が、未入金に戻ります。いまの請求先は、「%2」です。\n"
                       "これからは、「%2」に請求しますか。")
                   .arg(former, payer),
            "「" + payer + "」に請求", "「" + former + "」のまま"))
      billSalesToo(t, card, reopened, number);
  }
}

// The account may be the former payer's. What he has paid too much would lower a bill that is another's from
// now on.
static void askAboutPayer(Transaction &t, const Edited &card) {
  const QString former = card.was.text("SNAME"), now = card.text("SNAME");
  const auto drawn = [](const Row &r) { return r.integer("SIHARA_F") == PaymentWay::Debit; };
  if (drawn(card.was) && drawn(card) && card["GINKOU_KOUZANO"] == card.was["GINKOU_KOUZANO"])
    t.answer({Question::Doubt,
        QString("請求先が「%1」に変わりますが、引落口座は「%2」名義のままです。\n"
                "これからも、この口座から引き落としますか。")
            .arg(now, card.text("KOZA_NAME")),
        {"この口座から引き落とす", "口座を入れ直す"}, {}, "GINKOU_KOUZANO"});
  const Yen owed = t.integer("select V_ZAN from RIYOU_MISYUU(:USER)", {{"USER", card["HON_CODE"]}});
  if (owed < 0)
    t.tell(
        QString("「%1」から、レンタルの入金が%2円多く入っています。\n"
                "そのままでは、「%3」への請求から差し引かれます。「%1」に返す場合は、利用者入金処理で返金"
                "を入力してください。")
            .arg(former, display(-owed, Look::Amount), now));
  const qint64 open =
      t.integer("select count(*) from DEN_MAIN" + owedFor + byPayerOf(card.was), owing(card.was));
  if (open && t.asks(QString("「%1」に請求する、未納品・未入金の販売・住宅改修の伝票が、%2件あります。\n"
                             "これからは、「%3」に請求しますか。")
                         .arg(former)
                         .arg(open)
                         .arg(now),
                  "「" + now + "」に請求", "「" + former + "」のまま"))
    billSalesToo(t, card, owedFor);
}

// What a colleague has changed since the card was read is no change of this save: all that follows from it
// would look for what the card said before him.
static void takeColleaguesChanges(Transaction &t, Record &card) {
  for (const Edited &read : card.edited()) {
    Row stored = t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", read["HON_CODE"]}});
    billAtHome(card, read.was, stored);
    const Row typed = card.row();
    for (const Column &c : *stored.columns)
      if (typed[c.name] != read.was[c.name]) stored.set(c.name, read.was[c.name]);
    card.catchUp(stored);
  }
}

static bool hasOther(const Record &card, const QString &column) {
  return std::ranges::any_of(card.edited(), [&](const Edited &c) { return c[column] != c.was[column]; });
}
static bool paysOtherwise(const Record &card) {
  return hasOther(card, "SIHARA_F") || hasOther(card, "SYUKIN");
}
static bool hasOtherAccount(const Record &card) {
  static const QStringList account{"BANK_CODE", "BANK_SITENCODE", "GINKOU_YOKINSYURUI", "GINKOU_KOUZANO"};
  return std::ranges::any_of(account, [&](const QString &part) { return hasOther(card, part); });
}

void holdMonthFor(Transaction &t, const Record &card) {
  const auto isChanged = [&](const char *column) { return hasOther(card, column); };
  if (std::ranges::any_of(std::array{"NINTEI_F", "YOBOU_F", "TENKEN_YOTEIDAY"}, isChanged) ||
      paysOtherwise(card))
    Cycle::locked(t);
}

void completeNumber(Transaction &t, Record &r, const QString &column) {
  const QString typed = r.text(column).trimmed(), whole = insuredNumber(typed), name = "被保険者番号";
  if (whole != typed)
    t.confirm(
        name + "確認", name + "は、10桁です。\n先頭に0を付けて、「" + whole + "」で登録しますか。", column);
  r.unchecked([&] { r.set(column, whole); });
  confirmDigits(t, name, 10, r[column], {}, column);
}

void confirmNumber(Transaction &t, const Row &card, const QString &column) {
  const QString sameNumber =
      "HIHOKENNNO = :NUMBER and HIHOKENNNO > '' and HOKENNO is not distinct from :INSURER";
  const Rows others = t.rows(QString(R"(
      select first 1 HON_CODE, NAME from HON_YUKOU
      where %1 and HON_CODE <> :USER
        and not exists (select 1 from HON_MASTER where %1 and HON_CODE = :USER))")
                                 .arg(sameNumber),
      {{"NUMBER", card["HIHOKENNNO"]}, {"INSURER", card["HOKENNO"]}, {"USER", card.integer("HON_CODE")}});
  if (!others.isEmpty())
    t.confirm("被保険者番号確認",
        QString("同じ保険者の同じ被保険者番号が、すでに登録されています。\nコード %1　%2\n\n"
                "このまま登録しますか。")
            .arg(others[0].integer("HON_CODE"))
            .arg(others[0].text("NAME")),
        column);
}

// Whoever types that somebody is certified may forget until when.
static void confirmPeriod(Transaction &t, const Record &card) {
  const Row r = card.row();
  if ((card.isNew(0) || hasOther(card, "NIN_SINSEI_F")) && insuranceOf(r) == Insurance::Certified &&
      endsBefore(r, Month::current()))
    t.confirm("認定期間確認", "今月の認定期間が、入力されていません。\nこのまま、認定済で登録しますか。",
        "KAIGONINTEI_DAY1");
}

// What he rents costs the same, and is called 介護保険 from now on.
static void nameInsured(Transaction &t, const Value &HON_CODE) {
  const Parameters given{{"USER", HON_CODE}, {"INSURED", CostClass::Insured},
      {"APPLIED", CostClass::AppliedFor}, {"COMPLETED", Progress::Completed}};
  const QString rented = "HON_CODE = :USER and HIYOU_F = :APPLIED and KANRIXYOU_F = :COMPLETED";
  revise(t, "DEN_MAIN", "DEN_NO in (select DEN_NO from DEN_SUB where " + rented + ")", given);
  t.run("update DEN_SUB set HIYOU_F = :INSURED where " + rented, given);
}

void saveCard(Transaction &t, Record &card, const Value &voucher) {
  if (card.isNew(0)) checkUser(card, true);
  refuseAny(emptied(card));
  refuseTyped(card);
  if (hasOther(card, "KAIGONINTEI_DAY1") || hasOther(card, "KAIGONINTEI_DAY2"))
    refuseAny({certificationReversed(card.row())});
  const bool isGranted = fitCertification(card);
  if (hasOther(card, "NINTEI_F")) fitRentalKind(card);  // some vouchers know the level alone
  const bool service = hasOther(card, "YOBOU_F"), terms = paysOtherwise(card),
             account = hasOtherAccount(card), staff = hasOther(card, "SYAINCODE");
  holdMonthFor(t, card);
  confirmPeriod(t, card);
  if (card.isNew(0) || hasOther(card, "HIHOKENNNO")) completeNumber(t, card, "HIHOKENNNO");
  confirmNumber(t, card.row());
  takeColleaguesChanges(t, card);
  const QList<Edited> changed = card.edited();
  for (const Edited &c : changed) {
    const bool moves = hasMoved(c.was, c);
    const QDate comes = moves ? nextToCome(t, c.was, voucher) : Clock::today();
    tellSuppliers(t, c.was, c, comes);
    if (moves) {
      deliverToNewHome(t, c.was, c, comes, voucher);
      tellOfWorks(t, c.was, voucher);
    }
    callOnNewTelephone(t, c.was, c, voucher);
    readdressInvoices(t, c.was, c, voucher);
    billRentals(t, c.was, c, voucher);
  }
  if (isGranted) nameInsured(t, card["HON_CODE"]);
  card.apply(t);
  for (const Edited &c : card.edited()) {
    keepCertification(t, c.was, c);
    if (hasOtherPayer(c.was, c)) askAboutPayer(t, c);
  }
  if (staff) handOver(t, card["HON_CODE"], card["SYAINCODE"]);
  if (service) followServicesOf(t, card.integer("HON_CODE"));
  for (const Edited &c : changed) {
    readdressBill(t, c.was, c);
    if (c["TENKEN_YOTEIDAY"] != c.was["TENKEN_YOTEIDAY"]) moveInspection(t, c.was, c);
  }
  if (terms)
    renewBillTerms(t, card["HON_CODE"]);
  else if (account)
    tellOfFormerAccount(t, card["HON_CODE"]);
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
           R"(update NIXTUPOU_YOTEI Y set SYAIN_CODE = :STAFF, SYAIN = %1
              where TAISXYOU_CODE = :TARGET and CODE = :USER and J_F = :ORDINARY
                and (KENMEI_F = :RENTAL and RENDAN_F is not null or TENKEN_F = :TIED
                  or KENMEI_F <> :RENTAL and RENDAN_F is not null and not exists (
                    select 1 from DEN_MAIN V join SYAIN_ZAISYOKU S on S.SYAINCODE = V.SYAINCODE
                    where V.DEN_NO = Y.DEN_NO)))",
       })
    batch.add(update.arg("(select SYAIN from SYAIN where SYAINCODE = :STAFF)"), given);
  batch.run(t);
}

bool rentsNow(const Value &HON_CODE) {
  const Month now = Month::current();  // what was delivered counts, even when its rental begins next month
  return connection->integer(
      "select first 1 1 from RENTARU_TYU where HON_CODE = :USER and KANRIXYOU_DAY + 0 <= :LAST"
      " and OWARI >= :FIRST and RENTARU_KAISIDAY is not null",
      {{"USER", HON_CODE}, {"FIRST", now.first()}, {"LAST", now.last()}});
}

// Whoever orders something for him waits for the card, and is refused afterwards.
void deleteUser(Transaction &t, Record &card) {
  const Parameters user{{"USER", card["HON_CODE"]}, {"DELETED", Card::Deleted}};
  holdMonthFor(t, card);
  t.rows("select HON_CODE from HON_MASTER where HON_CODE = :USER with lock", user);
  const Goods goods = Goods::ofUser(card["HON_CODE"]);
  refuseAny({{rentsNow(card["HON_CODE"]),
                 "利用者は、現在レンタル中です。レンタルを終了してから再度削除を実施してください。"},
      {goods.areOnOrder(),
          "発注済みで納品完了されていない伝票があります。伝票を取り消してから再度削除を実施してください。"},
      {goods.areOut(),
          "利用者宅に、引上の済んでいない商品があります。引上完了後に再度削除を実施してください。"}});
  refuseAny(emptied(card));
  t.confirm("削除確認", "利用者情報カードを削除します。");
  saveCard(t, card);
  t.run("update HON_MASTER set SAKUJIXYO_F = :DELETED, SAKUJIXYO_DAY = :TODAY where HON_CODE = :USER", user);
}

void saveCareManager(Transaction &t, Record &manager) {
  const Parameters her{{"HER", manager["KEAMANECODE"]}};
  const QList<Edited> changed = manager.edited();
  manager.apply(t);
  const qint64 users = t.integer("select count(*) from HON_MASTER where KEA_KODE = :HER", her);
  if (users && manager.integer("TAISYA_F") == Employment::Retired)
    throw Refused("先に担当してる利用者の担当を利用者画面で、変更してから、退社処理を実施してください");
  if (users && !changed.isEmpty() && changed[0]["SYSETU_CODE"] != changed[0].was["SYSETU_CODE"]) {
    t.confirm(
        "事業者変更", QString("担当している利用者%1名の事業者も、「%2」に変更します。\n"
                              "他の事業者に残る利用者は、先に利用者カードでケアマネを変更してください。")
                          .arg(users)
                          .arg(manager.text("SYSETUNAME")));
    t.run("update HON_MASTER set SYISETU_CODE = :OFFICE where KEA_KODE = :HER",
        her + Parameters{{"OFFICE", manager["SYSETU_CODE"]}});
  }
  t.run(
      "update KEAMANETABLE set HONSU = :USERS where KEAMANECODE = :HER", her + Parameters{{"USERS", users}});
}

void saveOffice(Transaction &t, Record &office) {
  const Parameters its{{"CODE", office["SYSETU_CODE"]}, {"TEL", office["TEL"]}};
  t.run(
      "update KEAMANETABLE set SHISETUTEL = :TEL where SYSETU_CODE = :CODE"
      " and SHISETUTEL = (select TEL from SISETU_T where SYSETU_CODE = :CODE)",
      its);
  confirmDigits(t, "事業者番号", 10, office, "JIGYOSHANO");
  office.apply(t);
  t.run(
      "update SISETU_T O set KEANINZU ="
      " (select count(*) from KEAMANETABLE K where K.SYSETU_CODE = O.SYSETU_CODE), HONNINZU ="
      " (select count(*) from HON_YUKOU H where H.SYISETU_CODE = O.SYSETU_CODE) where SYSETU_CODE = :CODE",
      its);
}

void deleteOffice(Transaction &t, Record &office) {
  const Parameters its{{"CODE", office["SYSETU_CODE"]}, {"DELETED", Card::Deleted}};
  if (t.integer("select count(*) from HON_YUKOU where SYISETU_CODE = :CODE", its))
    throw Refused("利用者が、登録されていますのでカード削除は、できません");
  t.confirm("削除確認", "事業者カードを削除します。");
  saveOffice(t, office);
  t.run("update SISETU_T set SAKUJIXYO_F = :DELETED, SAKUJIXYO_DAY = :TODAY where SYSETU_CODE = :CODE", its);
}
