#include "sale.h"

#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/working_dates.h"
#include "customers/user.h"
#include "payments/codes.h"
#include "vouchers/booking.h"
#include "vouchers/charge.h"
#include "vouchers/checks.h"
#include "vouchers/line_rules.h"
#include "vouchers/sold_line.h"

// It is planned for the day of its delivery, or later where that was typed.
static void deliveredWhenDispatched(Voucher &v) {
  whenMoved(v.header, "NOUHIN_DAY", [&h = v.header](QDate before) {
    const QDate dispatched = h.day("NOUHIN_DAY"), delivered = h.day("KANRIXYOU_DAY");
    if ((delivered < dispatched || delivered == before) && !Cycle::read().isClosed(dispatched))
      h.set("KANRIXYOU_DAY", dispatched);
  });
}

static void certifiedByCardsMonth(Voucher &v) {  // where the card has only the month in which it began
  v.afterUser << [&h = v.header] {
    for (const auto &[column, day] : certifiedYear(h.row()))
      if (!h.has(column)) h.set(column, day);
  };
}

static void deliveryKeepsAddress(Voucher &v) {
  v.header.rule(
      "HAISOU_F", [&h = v.header] { h.set("HAISOU_TOUSIXAY KUBUN", deliveryKinds().text(h["HAISOU_F"])); });
}

const VoucherRules newSaleRules =
    sellingRules + VoucherRules{deliveredWhenDispatched, addressByDelivery, deliveryNeedsAddress};
const VoucherRules copiedSaleRules =
    newSaleRules + VoucherRules{serviceWhoeverPays, preventionIsTold, certifiedByCardsMonth, staffByReading};
const VoucherRules unorderedSaleRules =
    sellingRules + VoucherRules{deliveredWhenDispatched, serviceWhoeverPays, deliveryKeepsAddress};
const VoucherRules orderedSaleRules =
    sellingRules + VoucherRules{deliveredWhenDispatched, serviceWhoeverPays, addressByDelivery};
const VoucherRules completionRules =
    sellingRules + VoucherRules{serviceWhoeverPays, addressByDelivery, needsConfirming};

void copySale(Voucher &v) {
  startSelling(v, Business::Sale);
  copyLines(v, dmdata.dmDEN_NO);
  if (v.lines.total("M_TAISYOU") != 0) v.header.set("HOKEN_F", {});  // the lines ask for a benefit
}

DayWindow dispatchDay() {
  return {"NOUHIN_DAY", Clock::today().addDays(-5), Clock::today().addMonths(2),
      "5日前以前は、入力できません。", "60日後以降は、入力できません。"};
}

QList<DayWindow> saleDays() {
  const DayWindow dispatch = dispatchDay();
  return collectionDays() +
         QList<DayWindow>{
             {"KANRIXYOU_DAY", qMax(dispatch.from, Cycle::read().firstOpenDay()), dispatch.to,
                 "納品日が閉め日以前である、または本日より5日前以前になっています.",
                 "納品日が本日より60日以降になっています."},
             dispatch,
         };
}

QList<Case> saleLineRefusals(const Voucher &v) {
  return QList<Case>{needs(v.header, "HAISOU_F", "配送先を先に選択してください")} + coverRefusals(v);
}

QList<Case> saleLineChecks(const Row &line) {
  return {
      productMissing(line),
      quantityMissing(line),
      needs(line, "KOUMOKU", "項目が、選択されていません。"),
      coverMissing(line),
      {line.integer("HOKEN_TAI_F") == Cover::Insured && line.integer("SIKIXYU_TAI_F") != Mark::On,
          "選択した項目が、支給対象ではありません。項目を選択しなおすか、保険対象外にチェックしてください。",
          "HOKEN_TAI_F"},
      discountAboveZero(line),
      taxClassMissing(line),
  };
}

namespace {
constexpr Yen highestLimit = 100000;

struct SaleChecks : Checks {
  using Checks::Checks;
  Case deliveryDay() const { return ::needs(h, "KANRIXYOU_DAY", "納品日が、入力されていません"); }
};

QList<Case> limit(const Voucher &v) {
  return limitChecks(v, highestLimit, "支給限度基準額は、10万円以下で入力してください。");
}

// A copy is asked for more than a new voucher.
QList<Case> orderChecksOf(const Voucher &v, bool copy) {
  const SaleChecks c(v);
  return QList{c.lines(), c.oks()} + c.eachLine(saleLineChecks) +
         QList{needs(c.h, "NOHIN_TIME", "納品時間が、入力されていません", copy), c.needs("NAME"),
             c.needs("HAXTUTYU_SYAIN"), c.needs("MADO_SYAINCODE"), c.needs("FURIGANA"), c.needs("ADDRESS"),
             c.needs("SYAIN"), c.needs("RANKU"), c.needs("SEIBETU_F", copy), c.needs("TEL", copy)} +
         c.billedTo() + termsChecks(v) + limit(v) +
         QList{c.needs("NOUHIN_DAY"), c.deliveryDay(),
             needs(c.h, "HAISOU_F", "配送区分が、選択されていません"),
             needs(c.h, "HAISOU_NAME", "配送・工事先が、入力されていません"),
             needs(c.h, "HAISOU_ADRESS",
                 copy ? "配送・工事住所が、入力されていません" : "配送・住所が、入力されていません"),
             c.needs("SYUKIN_DAY")};
}
}  // namespace

QList<Case> estimateChecks(const Voucher &v) {
  const Checks c(v);
  return QList{c.lines()} + c.eachLine(saleLineChecks) +
         QList{c.needs("NAME"), c.needs("FURIGANA"), c.needs("ADDRESS"), c.needs("SYAIN"), c.needs("RANKU"),
             c.needs("MADO_SYAINCODE")} +
         c.addressee() + limit(v);
}

QList<Case> copiedEstimateChecks(const Voucher &v) {
  const SaleChecks c(v);
  return QList{c.lines()} + c.eachLine(saleLineChecks) +
         QList{c.needs("NAME"), c.needs("FURIGANA"), c.needs("ADDRESS"), c.needs("SYAIN"),
             c.needs("MADO_SYAINCODE"), c.needs("RANKU"), c.needs("TEL")} +
         c.addressee() + limit(v) + QList{c.needs("NOUHIN_DAY"), c.needs("NOHIN_TIME"), c.deliveryDay()};
}

QList<Case> saleOrderChecks(const Voucher &v) { return orderChecksOf(v, false); }

QList<Case> copiedOrderChecks(const Voucher &v) { return orderChecksOf(v, true); }

QList<Case> saleCompletionChecks(const Voucher &v) {
  const SaleChecks c(v);
  return QList{c.lines(), needs(c.h, "SIHARAI_JIXYOUKYOU", "入金状況が、入力されていません"), c.needs("NAME"),
             c.needs("HAXTUTYU_SYAIN"), c.needs("FURIGANA"), c.needs("ADDRESS"), c.needs("SYAIN"),
             c.needs("RANKU"), c.needs("SEIBETU_F")} +
         c.eachLine(saleLineChecks) + c.billedTo() +
         QList{c.needs("NYUKIN"), c.needs("NOUHIN_DAY"), c.needs("HAISOU_NAME"),
             needs(c.h, "HAISOU_ADRESS", "配送・住所が、入力されていません"), c.needs("SYUKIN_DAY")} +
         limitChecks(v, highestLimit, "支給限度額は、10万円以下で入力してください。");
}

static void stamp(Voucher &v, Stage::Code stage) {
  Record &h = v.header;
  QStringList fromHeader{"NYURIXYOKU_DAY", "HAXTUTYU_SYAIN", "HAXTUTYU_SYAINCODE"};
  if (stage == Stage::Ordered)
    fromHeader << "KANRIXYOU_DAY"
               << "HIYOU_F"
               << "SEIKATUHOGO_F";
  for (int i = 0; i < v.lines.size(); ++i) {
    for (const QString &column : fromHeader) v.lines.set(i, column, h[column]);
    splitSales(v.lines, i);
  }
  if (stage != Stage::Ordered || h.integer("MITUMORI_F") == Stage::Ordered) return;
  h.set("DENDANF", Booking::Entered);
  h.set("DEN_DANKAI", "作成");
}

const Writing saleWriting{
    .stamp = stamp, .toKeep = estimateChecks, .toOrder = saleOrderChecks, .days = saleDays};
const Writing copiedSaleWriting{
    .stamp = stamp, .toKeep = copiedEstimateChecks, .toOrder = copiedOrderChecks, .days = saleDays};

void completeSale(Transaction &t, Voucher &v) {
  refuseAny(saleCompletionChecks(v));
  beginCompletion(t, v);
  writeHeaderAndLines(t, v);
  bookCompletion(t, v);
}

void copyToLedger(Transaction &t, const Value &DEN_NO) {
  const QString same =
      "DEN_NO, SYSETU_CODE, KEAMANECODE, KEAMANENAME, KEITAITEL, SYAIN, SYAINCODE, HON_CODE, NAME, YUBIN,"
      " ADDRESS, TATEMONO, TEL, SHON_CODE, SNAME, SYUBIN, SADDRESS, STATEMONO, STEL, SYSSETU_NME, KEAMANE,"
      " NYURIXYOKU_DAY, JIXYUTIXYU_DAY, GM_URIAGEGOUKEI, GM_SEIKYUGAKU, GM_SYOHIZEI, SYHARAIHOUHOU, KENMEI_F,"
      " TUDO_TEIKI, SIME_DAY, KAISYU_DAY, KENMEI, TUDOTEIKI_F, NOUHIN_F";
  t.run(QString(R"(
      insert into MOTODEN_MAIN (%1, BUNRUI, DEN_NO2, BF)
      select %1, TUDO_TEIKI, DEN_NO, :VOUCHER from DEN_MAIN where DEN_NO = :NO)")
            .arg(same),
      {{"NO", DEN_NO}, {"VOUCHER", LedgerRow::Voucher}});
}
