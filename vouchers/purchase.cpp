#include "purchase.h"

#include "app/goods.h"
#include "app/turns.h"
#include "app/working_dates.h"
#include "booking.h"
#include "charge.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"

const ColumnMap expectedToReceived{
    {"SIIRESAKI_CODE", "SIIRESAKI_CODE2"},
    {"SIIRESAKI_NAME", "SIIRESAKI_NAME2"},
    {"SYOUHIN_CODE", "SYOUHIN_CODE2"},
    {"HINMEI", "HINMEI2"},
    {"KATASIKI", "KATASIKI2"},
    {"TAISU_CODE", "TAISU_CODE2"},
    {"M_SUURIXYOU", "M_SUURIXYOU2"},
    {"M_GENKA", "M_GENKA2"},
    {"M_ZEINUKI_SIIRE", "M_ZEINUKI_SIIRE2"},
    {"M_ZEIGAKU", "M_ZEIGAKU2"},
    {"M_ZEIKOMI_SIIREGAKU", "M_ZEIKOMI_SIIRE2"},
    {"ZEI_F", "ZEI_F2"},
    {"ZEIKUBUN", "ZEIKUBUN2"},
    {"ZEIRITU", "ZEIRITU2"},
};

QString supplierName(qint64 code) {
  return choices("select SIIRESAKICODE, SIIRESAKI_NAME from SIIRE_T").text(code);
}

Yen purchaseTax(Yen purchase, qint64 ZEI_F, Decimal ZEIRITU) {
  return ZEI_F < TaxClass::None ? taxOn(purchase, ZEIRITU) : 0;
}

static void reckon(Record &purchase) {
  const Yen cost = purchase.integer("M_SIIREGAKU");
  const Yen tax = purchaseTax(cost, purchase.integer("ZEI_F"), purchase.decimal("ZEIRITU"));
  purchase.set("M_SYOKI_SIIRE", cost);
  purchase.set("M_ZEINUKI_SIIRE", cost);
  purchase.set("M_ZEIGAKU", tax);
  purchase.set("M_ZEIKOMI_SIIREGAKU", cost + tax);
  purchase.copy(purchase.row(), expectedToReceived);
}

static void expect(Transaction &t, Record &purchase, PurchaseSource::Code source) {
  reckon(purchase);
  purchase.set("NYURIXYOKU_DAY", Clock::today());
  purchase.set("K_F", PurchaseCause::New);
  purchase.set("TAN_H_F", source);
  purchase.set("KAKUNIN_F", PurchaseCheck::Awaited);
  purchase.apply(t);
}

// Of a voucher (DEN_SUB) or of a month's record (SERVICE_TEIKYOU)
static const ColumnMap fromLine{
    {"SIIRESAKI_CODE", "SIIRESAKI_CODE"},
    {"SYOHIN_CODE", "SYOUHIN_CODE"},
    {"HINMEI", "HINMEI"},
    {"KATASIKI", "KATASIKI"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"M_SURIXYOU", "M_SUURIXYOU"},
    {"M_GENKA", "M_GENKA"},
    {"M_SIIREGAKU", "M_SIIREGAKU"},
    {"ZEI_F", "ZEI_F"},
    {"ZEIKUBUN", "ZEIKUBUN"},
    {"ZEIRITU", "ZEIRITU"},
};

static void follow(Record &purchase, const Row &line) {
  const bool another = purchase.isNew(0) || purchase["SIIRESAKI_CODE"] != line["SIIRESAKI_CODE"];
  if (another) purchase.set("SIIRESAKI_NAME", line["SIIRESAKI_NAME"]);  // else it has his latest name
  purchase.copy(line, fromLine);
  if (purchase.integer("KENMEI_F") == Business::Rental) purchase.set("KIKAN_F", line["RENTARU_KIKAN_F"]);
}

static void belongTo(Record &purchase, QDate day) {
  put(purchase, 0, {{"NEN", qint64(day.year())}, {"TUKI", qint64(day.month())}});
}

// However late that is entered. What was lent before is paid for as soon as it is rented.
static Value boughtOn(const Row &voucher, const Row &line) {
  return line[voucher.integer("DK_F") == DemoSwitch::Switched ? "RENTARU_KAISIDAY" : "NOUHIN_DAY"];
}

void expectPurchase(Transaction &t, const Row &voucher, const Row &line) {
  if (line.integer("H_F") != Ordering::Ordered || isDiscount(line)) return;
  static const ColumnMap fromVoucher{
      {"DEN_NO", "DEN_NO"},
      {"KENMEI_F", "KENMEI_F"},
      {"HON_CODE", "HON_CODE"},
      {"NAME", "NAME"},
      {"KAIGOHOKEN_NO", "HIHOKENNO"},
      {"SYAIN", "SYAIN"},
      {"SYAINCODE", "SYAIN_CODE"},
      {"KANRIXYOU_DAY", "FIRST_DAY"},
  };
  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.start();
  purchase.copy(voucher, fromVoucher);
  if (const Value came = boughtOn(voucher, line); came.index()) purchase.set("FIRST_DAY", came);
  purchase.set("SUB_NO", line["NO_ID"]);
  follow(purchase, line);
  belongTo(purchase, qMax(purchase.day("FIRST_DAY"), line.day("RENTARU_KAISIDAY")));
  expect(t, purchase, PurchaseSource::Voucher);
}

void expectPurchases(Transaction &t, const Row &voucher) {
  for (const Row &line : t.rows(R"(
          select * from DEN_SUB S where DEN_NO = :NO and MITUMORI_F = :STAGE
            and not exists (select 1 from KAIGAKE_URIAGE_MASTER
              where DEN_NO = S.DEN_NO and SUB_NO = S.NO_ID and K_F = :NEW and TAN_H_F = :VOUCHER)
          order by NO_ID)",
           {{"NO", voucher["DEN_NO"]}, {"STAGE", voucher["MITUMORI_F"]}, {"NEW", PurchaseCause::New},
               {"VOUCHER", PurchaseSource::Voucher}}))
    expectPurchase(t, voucher, line);
}

// Of a voucher's lines; what was inspected or priced is no longer
static const QString awaited = R"( from KAIGAKE_URIAGE_MASTER
    where DEN_NO = :NO and K_F = :NEW and TAN_H_F = :VOUCHER and KAKUNIN_F + 0 = :AWAITED
      and KENSYU_DAY + 0 is null and M_ZEINUKI_SIIRE2 = M_ZEINUKI_SIIRE and SUB_NO in (%1))";
static const Parameters awaitedCodes{
    {"NEW", PurchaseCause::New}, {"VOUCHER", PurchaseSource::Voucher}, {"AWAITED", PurchaseCheck::Awaited}};

QString stillAwaited(Transaction &t, const Value &DEN_NO, const Rows &lines) {
  QString all;
  for (const QString &some : numberLists(lines, "SUB_NO"))
    for (const Row &p : t.rows("select HINMEI2" + awaited.arg(some) + " order by NO_ID",
             awaitedCodes + Parameters{{"NO", DEN_NO}}))
      all += "\n" + p.text("HINMEI2");
  return all;
}

void expectNoPurchases(Transaction &t, const Value &DEN_NO, const Rows &lines) {
  for (const QString &some : numberLists(lines, "SUB_NO"))
    t.run("delete" + awaited.arg(some), awaitedCodes + Parameters{{"NO", DEN_NO}});
}

QString inspectedAlready(Transaction &t, const Value &DEN_NO, const Rows &lines) {
  QString all;
  for (const QString &some : numberLists(lines, "SUB_NO"))
    for (const Row &p : t.rows("select NO_ID, HINMEI2 from KAIGAKE_URIAGE_MASTER"
                               " where DEN_NO = :NO and TAN_H_F = :VOUCHER and KAKUNIN_F + 0 = :DONE"
                               " and M_ZEIKOMI_SIIRE2 <> 0 and SUB_NO in (" +
                                   some + ") order by NO_ID",
             {{"NO", DEN_NO}, {"VOUCHER", PurchaseSource::Voucher}, {"DONE", PurchaseCheck::Done}}))
      all += "\n検収NO " + display(p["NO_ID"]) + "　" + p.text("HINMEI2");
  return all.isEmpty()
             ? all
             : "次の商品は、入庫検収済みです。\n仕入先から請求されない場合は、「検収取消」で開いて、"
               "仕入単価を0円にしてください。" +
                   all;
}

static void followArrival(Record &purchase, const Value &came) {
  if (came.index() && !purchase.has("KENSYU_SYAIN_CODE"))  // else somebody has typed its day
    purchase.set("FIRST_DAY", came);
}

// A voucher was deleted and entered anew, as to correct its price. What has come for it is on the line that
// takes its place, and that nobody has ordered once more.
static void goWithNewVoucher(Transaction &t, Record &purchase) {
  const Rows anew = t.rows(R"(
      select first 1 S.DEN_NO, S.NO_ID SUB_NO, coalesce(S.NOUHIN_DAY, V.KANRIXYOU_DAY) FIRST_DAY
      from DEN_KANRYOU V join DEN_SUB S on S.DEN_NO = V.DEN_NO
      where V.HON_CODE = :USER and V.KENMEI_F = :KIND and V.AKA_KURO_F = :ORDINARY and V.DEN_NO > :NO
        and S.SYOHIN_CODE = :PRODUCT and S.H_F = :NOT_ORDERED
        and exists (select 1 from DEN_MAIN where DEN_NO = :NO and KANRIXYOU_F = :DELETED)
        and not exists (select 1 from KAIGAKE_URIAGE_MASTER where DEN_NO = S.DEN_NO and SUB_NO = S.NO_ID)
      order by S.NO_ID)",
      {{"USER", purchase["HON_CODE"]}, {"KIND", purchase["KENMEI_F"]}, {"ORDINARY", Colour::Ordinary},
          {"PRODUCT", purchase["SYOUHIN_CODE"]}, {"NOT_ORDERED", Ordering::NotOrdered},
          {"NO", purchase["DEN_NO"]}, {"DELETED", Progress::Deleted}});
  for (const Row &line : anew) {
    for (const char *column : {"DEN_NO", "SUB_NO"}) purchase.set(column, line[column]);
    followArrival(purchase, line["FIRST_DAY"]);
  }
}

// A red voucher has no such line: what it takes back has come all the same.
static void followSold(Transaction &t, Record &purchase) {
  goWithNewVoucher(t, purchase);
  const Rows line = t.rows("select * from DEN_SUB where DEN_NO = :NO and :LINE in (NO_ID, MOTO_SUB_NO)",
      {{"NO", lastCorrection(t, purchase["DEN_NO"])["DEN_NO"]}, {"LINE", purchase["SUB_NO"]}});
  if (!line.isEmpty()) follow(purchase, line[0]);
  belongTo(purchase, purchase.day("FIRST_DAY"));  // that of its completion may have been corrected
}

static void costNothing(Record &purchase) {
  put(purchase, 0, {{"KIKAN_F", Period::NoCharge}, {"M_SIIREGAKU", 0}});
}

// Goods that came long ago may be charged from a month on in which he was away throughout.
static bool isCharged(Transaction &t, const Row &line, Month m) {
  return t.integer("select count(*) from RENTARU_JISSEKI(:FIRST, :LAST, null, :USER) where SUBNO_ID = :LINE",
             {{"FIRST", m.first()}, {"LAST", m.last()}, {"USER", line["HON_CODE"]},
                 {"LINE", line["NO_ID"]}}) > 0;
}

// From the confirmation on, the voucher's line tells of later months.
static void followFirstMonth(Transaction &t, Record &purchase) {
  const Month first(int(purchase.integer("NEN")), int(purchase.integer("TUKI"))),
      lastConfirmed = Cycle::read().lastConfirmed();
  const bool confirmed = first <= lastConfirmed;
  const Rows line = t.rows(
      confirmed ? "select * from TEIKYOU_YUKOU"
                  " where HON_CODE = :USER and SUBNO_ID = :LINE and NEN + 0 = :NEN and TUKI + 0 = :TUKI"
                : "select S.*, V.DK_F, (select HAJIME from RENTARU_TYU where NO_ID = S.NO_ID) BEGUN"
                  " from DEN_SUB S join DEN_MAIN V on V.DEN_NO = S.DEN_NO where S.NO_ID = :LINE",
      {{"USER", purchase["HON_CODE"]}, {"LINE", purchase["SUB_NO"]}, {"NEN", first.year},
          {"TUKI", first.month}});
  if (line.isEmpty()) {
    if (confirmed) costNothing(purchase);
    return;
  }
  follow(purchase, line[0]);
  if (confirmed) return;
  const Month begun(line[0].day("BEGUN"));  // its start may have been corrected
  if (begun > lastConfirmed) {
    belongTo(purchase, begun.first());
    if (!isCharged(t, line[0], begun)) costNothing(purchase);
  }
  followArrival(purchase, boughtOn(line[0], line[0]));
}

static void restate(Transaction &t, qint64 HON_CODE) {
  for (const Row &waiting : t.rows(R"(
           select P.* from DEN_MAIN V join KAIGAKE_URIAGE_MASTER P on P.DEN_NO = V.DEN_NO + 0
           where V.HON_CODE = :USER and P.KAKUNIN_F + 0 = :AWAITED and P.K_F = :NEW and P.TAN_H_F = :VOUCHER
             and P.KENSYU_DAY + 0 is null and P.M_ZEINUKI_SIIRE2 = P.M_ZEINUKI_SIIRE
           order by P.NO_ID)",
           {{"AWAITED", PurchaseCheck::Awaited}, {"NEW", PurchaseCause::New}, {"USER", HON_CODE},
               {"VOUCHER", PurchaseSource::Voucher}})) {
    Record purchase("KAIGAKE_URIAGE_MASTER");
    purchase.take({{waiting}, waiting.columns});
    (purchase.integer("KENMEI_F") == Business::Rental ? followFirstMonth : followSold)(t, purchase);
    if (!purchase.changed()) continue;
    revise(t, purchase.table, "NO_ID = :ID", {{"ID", waiting["NO_ID"]}});
    reckon(purchase);
    purchase.apply(t);
  }
}

void restatePurchases(Transaction &t, const Value &HON_CODE) {
  const qint64 user = std::get<qint64>(HON_CODE);
  t.lastly(Turn::Purchases, user, [&t, user] { restate(t, user); });
}

void movePurchases(Transaction &t, const Row &before, const Row &now) {
  if (before["KANRIXYOU_DAY"] == now["KANRIXYOU_DAY"]) return;
  t.run(R"(
      update KAIGAKE_URIAGE_MASTER set FIRST_DAY = :DAY, REVISION = REVISION + 1
      where DEN_NO = :NO and KENMEI_F = :KIND and K_F = :NEW and FIRST_DAY = :BEFORE and KENSYU_DAY + 0 is null)",
      {{"NO", now["DEN_NO"]}, {"KIND", now["KENMEI_F"]}, {"NEW", PurchaseCause::New},
          {"BEFORE", before["KANRIXYOU_DAY"]}, {"DAY", now["KANRIXYOU_DAY"]}});
}

void expectOrderedAlone(Transaction &t, const Row &order) {
  ColumnMap fromOrder{{"DEN_NO", "SUB_NO"}, {"NYUKA_YO_DAY", "FIRST_DAY"}, {"SIIRE_CODE", "SIIRESAKI_CODE"},
      {"H_NAME", "NAME"}, {"SYOU_CODE", "SYOUHIN_CODE"}, {"M_SIIRE", "M_SIIREGAKU"}};
  for (const char *same : {"DEN_NO", "KENMEI_F", "SIIRESAKI_NAME", "HON_CODE", "HINMEI", "KATASIKI",
           "TAISU_CODE", "M_SUURIXYOU", "M_GENKA", "ZEI_F", "ZEIKUBUN", "ZEIRITU", "SYAIN", "SYAIN_CODE"})
    fromOrder.emplaceBack(same, same);
  Record purchase("KAIGAKE_URIAGE_MASTER");
  purchase.start();
  purchase.copy(order, fromOrder);
  expect(t, purchase, PurchaseSource::OrderAlone);
}
