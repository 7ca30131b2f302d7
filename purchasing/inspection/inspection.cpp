#include "inspection.h"

#include "activity/mail.h"
#include "app/days.h"
#include "app/dm_data.h"
#include "app/prices.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "purchasing/payables/ledger.h"
#include "vouchers/charge.h"
#include "vouchers/purchase.h"

const ColumnMap inspected = [] {
  ColumnMap all;
  for (const char *column :
      {"SIIRESAKI_CODE2", "SIIRESAKI_NAME2", "SYOUHIN_CODE2", "HINMEI2", "KATASIKI2", "TAISU_CODE2",
          "M_GENKA2", "M_ZEINUKI_SIIRE2", "M_ZEIGAKU2", "M_ZEIKOMI_SIIRE2", "ZEI_F2", "ZEIKUBUN2", "ZEIRITU2",
          "FIRST_DAY", "KIKAN_F", "KAKUNIN_F", "KENSYU_DAY", "KENSYU_SYAIN", "KENSYU_SYAIN_CODE"})
    all.emplaceBack(column, column);
  return all;
}();

static void KINGAKU_KEISAN(Record &p) {
  const qint64 period = p.integer("KIKAN_F");
  const Yen full = period == Period::NoCharge ? 0 : p.integer("M_GENKA2") * p.integer("M_SUURIXYOU2");
  p.set("M_ZEINUKI_SIIRE2", Decimal::divide(full, period == Period::Half ? 2 : 1));
}

static void followTax(Record &p) {
  const Yen cost = p.integer("M_ZEINUKI_SIIRE2"),
            tax = purchaseTax(cost, p.integer("ZEI_F2"), p.decimal("ZEIRITU2"));
  p.set("M_ZEIGAKU2", tax);
  p.set("M_ZEIKOMI_SIIRE2", cost + tax);
}

// Its supplier bills it on that day, whatever becomes of the rental that it was bought for.
static void isTyped(Record &p) {
  put(p, 0, {{"KENSYU_SYAIN", dmdata.dmKAKU_SYAIN}, {"KENSYU_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE}});
}

Inspection::Inspection(const Row &purchase) : Record("KAIGAKE_URIAGE_MASTER"), stored(purchase) {
  take({{purchase}, purchase.columns});
  limitPrices(*this);
  // Only a real change: the amount of a rental that is charged by the day doesn't follow from its cost.
  const auto whenChanged = [&](const char *column, void (*reckon)(Record &)) {
    rule(column, [=, this, before = std::make_shared<Value>(purchase[column])] {
      if (std::exchange(*before, (*this)[column]) != (*this)[column]) reckon(*this);
    });
  };
  for (const char *column : {"M_GENKA2", "SYOUHIN_CODE2", "KIKAN_F"}) whenChanged(column, KINGAKU_KEISAN);
  for (const char *column : {"M_ZEINUKI_SIIRE2", "ZEI_F2", "ZEIRITU2"}) whenChanged(column, followTax);
  whenChanged("FIRST_DAY", isTyped);
}

void Inspection::confirm() {
  // What was ordered alone stands under the day for which it was promised, and may come earlier.
  if (integer("TAN_H_F") == PurchaseSource::OrderAlone && (*this)["FIRST_DAY"] == stored["FIRST_DAY"] &&
      day("FIRST_DAY") > Clock::today())
    set("FIRST_DAY", Clock::today());
  set("KAKUNIN_F", PurchaseCheck::Done);
  set("KENSYU_DAY", Clock::today());
  set("KENSYU_SYAIN", dmdata.dmKAKU_SYAIN);
  set("KENSYU_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
}

void Inspection::cancel() { set("KAKUNIN_F", PurchaseCheck::Awaited); }

Row purchaseRow(qint64 NO_ID) {
  const Rows found =
      connection->rows("select * from KAIGAKE_URIAGE_MASTER where NO_ID = :ID", {{"ID", NO_ID}});
  if (found.isEmpty()) throw Refused(noSuchInspection);
  return found[0];
}

static Yen difference(const Row &p) { return p.integer("M_ZEINUKI_SIIRE") - p.integer("M_ZEINUKI_SIIRE2"); }
static bool wrongProduct(const Row &p) { return p.integer("SYOUHIN_CODE") != p.integer("SYOUHIN_CODE2"); }
static bool isInspected(const Row &p) { return p.integer("KAKUNIN_F") == PurchaseCheck::Done; }

QString discrepancy(const Row &p) { return wrongProduct(p) ? "商品間違" : difference(p) ? "単価間違" : ""; }

static Value markIf(bool holds) { return holds ? Value(PurchaseMark::Set) : Value(); }

static Parameters marksOf(const Row &p) {
  const bool any = difference(p) || wrongProduct(p);
  return {{"SIIRE_HENKOU_F", markIf(difference(p))}, {"MATIGAI_F", markIf(wrongProduct(p))},
      {"FUBI_F", markIf(any)}, {"M_SIIRESAGAKU", any ? Value(difference(p)) : Value()}};
}

static bool isClosed(const Payables &payables, const Row &p) {
  return payables.isClosed(p.integer("SIIRESAKI_CODE2"), p.day("FIRST_DAY"));
}

void requireOpenPurchase(const Payables &payables, const Row &stored) {
  if (isInspected(stored) && isClosed(payables, stored))
    throw LostPurchase(closedAlready, stored.integer("NO_ID"));
}

QString purchaseText(const Row &p) {
  return QString("伝票番号 %1「%2」").arg(p.integer("DEN_NO")).arg(p.text("HINMEI2").trimmed());
}

// A cancelled one too: a continuing rental that waits on
// a closed day would stand in no list and never be owed.
void checkInspection(const Payables &payables, const Row &p) {
  const QString moveIt = "\n" + purchaseText(p) + "の仕入日を、閉め日より後の日付にしてください。";
  const DayWindow days =
      isInspected(p) ? actualDay("FIRST_DAY", p.integer("KENMEI_F")) : plannedDay("FIRST_DAY", {});
  refuseAny(days.refusals(p["FIRST_DAY"]));
  refuseAny({
      {!p.has("FIRST_DAY") || isClosed(payables, p), closedAlready + moveIt, "FIRST_DAY"},
      needs(p, "SIIRESAKI_CODE2", "仕入先が、選択されていません",
          isInspected(p) && p.integer("M_ZEIKOMI_SIIRE2"))
          .at("SIIRESAKI_NAME2"),
  });
}

static void tellStaff(Transaction &t, const Row &p) {
  const QString product =
      QString("(商コード%1)品名").arg(p.integer("SYOUHIN_CODE")) + p.text("HINMEI").trimmed();
  const QString prices =
      QString("仕入額%1円から%2円に変更").arg(p.integer("M_SYOKI_SIIRE")).arg(p.integer("M_ZEINUKI_SIIRE2"));
  const bool rented = p.integer("KENMEI_F") == Business::Rental;
  const auto source =
      p.integer("K_F") == PurchaseCause::Continued ? MailSource::ServiceRecord : MailSource::Voucher;
  if (wrongProduct(p))
    sendNotice(t, p, MailSubject::WrongProduct, "商品間違い" + product, source);
  else  // whether a rental costs as much from now on, is decided on its running line
    sendNotice(t, p, MailSubject::PriceChanged, "仕入れ値変更" + product + prices,
        rented ? MailSource::RunningRental : source);
}

static bool tells(const InspectedPurchase &p) {
  return p.notify && isInspected(p) && !discrepancy(p).isEmpty();
}

static void save(Batch &batch, const Payables &payables, const InspectedPurchase &p) {
  Parameters changes;
  for (const auto &[column, same] : inspected)
    if (p[column] != p.was[column]) changes << Parameter{column, p[column]};
  if (!changes.isEmpty()) {  // marks alone change nothing that is owed
    requireOpenPurchase(payables, p.was);
    checkInspection(payables, p);
  }
  for (const Parameter &mark : marksOf(p))
    if (mark.value != p.was[mark.name]) changes << mark;
  if (tells(p)) changes << Parameter{"M_F", PurchaseMark::Set};
  if (changes.isEmpty()) return;

  QStringList columns{"REVISION = REVISION + 1"};
  for (const Parameter &change : changes) columns << change.name + " = :" + change.name;
  batch.add("update KAIGAKE_URIAGE_MASTER set " + columns.join(", ") +
                " where NO_ID = :NO_ID and REVISION = :REVISION",
      changes + Parameters{{"NO_ID", p["NO_ID"]}, {"REVISION", p.was.integer("REVISION")}},
      [&p](qint64 found) {
        if (!found) throw LostPurchase(savedMeanwhile, p.integer("NO_ID"));
      });
}

// Whoever delivers a rental is owed for it every month, at his price. So its line takes both, and so does
// what was confirmed of it but is not booked yet.
static void keepSupplier(Transaction &t, const InspectedPurchase &p) {
  const bool rented =
      p.integer("KENMEI_F") == Business::Rental && p.integer("TAN_H_F") == PurchaseSource::Voucher;
  if (!rented || p["SIIRESAKI_CODE2"] == p.was["SIIRESAKI_CODE2"]) return;
  const QString itself = p.integer("K_F") == PurchaseCause::Continued
                             ? "(select SUBNO_ID from SERVICE_TEIKYOU where NO_ID = :SOURCE)"
                             : ":SOURCE";
  const Parameters given{
      {"SOURCE", p["SUB_NO"]}, {"USER", p["HON_CODE"]}, {"FORMER", p.was["SIIRESAKI_CODE2"]}};
  revise(t, "DEN_MAIN", QString("DEN_NO = (select DEN_NO from DEN_SUB where NO_ID = %1)").arg(itself), given);
  const auto takeHim = [&](const QString &table, const QString &which) {
    RowSet lines(table);
    lines.load(t,
        "select * from " + table + " where SIIRESAKI_CODE is not distinct from :FORMER and " +
            QString(which).arg(itself),
        given);
    for (int i = 0; i < lines.size(); ++i) {
      lines.copy(i, p, {{"SIIRESAKI_CODE2", "SIIRESAKI_CODE"}, {"SIIRESAKI_NAME2", "SIIRESAKI_NAME"}});
      ChargedLine l = chargedLine(lines[i]);
      l.M_GENKA = p.integer("M_GENKA2");
      MEISAI_KEISAN(l, 0);  // only for what it costs: who pays which share stays
      put(lines, i,
          {{"M_GENKA", l.M_GENKA}, {"M_SIIREGAKU", l.M_SIIREGAKU}, {"M_RIEKI", l.M_RIEKI},
              {"RIEKI_RITU", l.RIEKI_RITU}});
    }
    lines.apply(t);
  };
  takeHim("DEN_SUB", "NO_ID = %1");
  takeHim("SERVICE_TEIKYOU",
      "HON_CODE = :USER and SUBNO_ID = %1 and D_N in (select NO_ID from SERVICE_MIKEIJOU)");
}

void saveInspections(Transaction &t, const QList<InspectedPurchase> &all) {
  for (const InspectedPurchase &p : all) keepSupplier(t, p);
  const Payables payables = Payables::locked(t);
  Batch batch;
  for (const InspectedPurchase &p : all) save(batch, payables, p);
  batch.run(t);
  for (const InspectedPurchase &p : all)
    if (tells(p)) tellStaff(t, p);
}
