#include "renovation.h"

#include "app/dm_data.h"
#include "app/numbers.h"
#include "app/working_dates.h"
#include "checks.h"
#include "codes.h"
#include "customers/handover.h"
#include "platform/database/revision.h"
#include "profit.h"
#include "rental/exchange.h"
#include "vouchers/booking.h"
#include "vouchers/charge.h"
#include "vouchers/discounts.h"
#include "vouchers/purchase.h"
#include "vouchers/trips.h"

// Rules

static void completedWhenWorksEnd(Voucher &v) {
  whenMoved(v.header, "KOUJI_DAY2", [&h = v.header](QDate before) {
    if (h.has("KOUJI_DAY2") && (!h.has("KANRIXYOU_DAY") || h.day("KANRIXYOU_DAY") == before))
      h.set("KANRIXYOU_DAY", h["KOUJI_DAY2"]);
  });
}

// For how long after this start they were planned: an item that was put off has moved the end alone. None
// where another end was typed since.
static std::optional<qint64> plannedLength(const Record &h, QDate start) {
  const qint64 length = start.daysTo(h.day("KOUJI_DAY2"));
  const QList<Edited> read = h.edited();
  if (!read.isEmpty() && length == read[0].was.day("KOUJI_DAY1").daysTo(read[0].was.day("KOUJI_DAY2")))
    return h.has("KOUJI_NISUU") ? h.integer("KOUJI_NISUU") : length;
  if (length == 0 || (h.has("KOUJI_NISUU") && length == h.integer("KOUJI_NISUU"))) return length;
  return {};
}

void endMovesWithStart(Voucher &v) {
  whenMoved(v.header, "KOUJI_DAY1", [&h = v.header](QDate before) {
    if (!before.isValid() || !h.has("KOUJI_DAY1")) return;
    const QDate start = h.day("KOUJI_DAY1"), end = h.day("KOUJI_DAY2");
    const auto planned = plannedLength(h, before);
    const bool stands = !planned && end >= start;
    endWorks(h, stands ? end : start.addDays(qMax(0, planned.value_or(before.daysTo(end)))));
  });
}

static void worksEndComesFirst(Voucher &v) {
  v.header.rule("KANRIXYOU_DAY", [&v] {
    if (v.header.has("KANRIXYOU_DAY") && !v.header.has("KOUJI_DAY2")) v.tell("終了日を先に入力してください");
  });
}

static void userOwnsTheBuilding(Voucher &v) {
  v.afterUser << [&v] {
    if (v.foundBy != UserSearch::Office) v.header.set("TATE_SYOYU_NAME", v.header["NAME"]);
  };
}

static void profitAgainstPlan(Voucher &v) {
  v.totals = writeSettledTotals;
  v.afterLines << [&v] {
    for (int i = 0; i < v.lines.size(); ++i) reckonDifference(v.lines, i);
    writeSettledTotals(v.header, v.lines);
  };
}

static VoucherRules worksRules(const VoucherRules &own) {  // each stage says what follows the care level
  VoucherRules rules = sellingRules;
  rules.removeOne(&serviceByCareLevel);
  return rules + own;
}

const VoucherRules changedWorksRules =
    worksRules({completedWhenWorksEnd, endMovesWithStart, worksEndComesFirst});
const VoucherRules newWorksRules =
    changedWorksRules + VoucherRules{serviceByCareLevel, userOwnsTheBuilding, staffByReading};
const VoucherRules copiedWorksRules = changedWorksRules + VoucherRules{serviceWhoeverPays, preventionIsTold};
const VoucherRules finishingRules =
    worksRules({completedWhenWorksEnd, worksEndComesFirst, profitAgainstPlan, needsConfirming});
const VoucherRules correctionRules =
    worksRules({profitAgainstPlan, worksEndComesFirst, serviceWhoeverPays, certifiedForAYear});
const VoucherRules blackVoucherRules = worksRules({profitAgainstPlan, serviceWhoeverPays, preventionIsTold});

// Up to the order

void startWorks(Voucher &v) {
  startSelling(v, Business::Renovation);
  for (qint64 work = Work::Handrail; work <= Work::Incidental; ++work)
    v.header.set(Work::tick(work), work == Work::Incidental ? 1 : 0);
}

void copyWorks(Voucher &v) {
  const Row source = voucherHeader(dmdata.dmDEN_NO);
  startSelling(v, Business::Renovation);
  for (qint64 work = Work::Handrail; work <= Work::Incidental; ++work)
    v.header.set(Work::tick(work), source[Work::tick(work)]);
  copyLines(v, source.integer("DEN_NO"), {"J_SYURUI_F", "HEYA_NAME", "BUBIN", "KONKIXYO", "SU_NAME"});
  const Decimal limit = source.decimal("GM_SIKIXYU_GEND");
  v.header.set("GM_SIKIXYU_GEND", qMax(limit, 0 - limit));  // a red voucher's is negative
  v.header.set("HOKEN_F", source["HOKEN_F"]);
}

// At every save: discounts stand last, and all lines take these columns of the header beside their owner's.
static void stampLines(Voucher &v, const QStringList &more = {}) {
  static const QStringList owner{"DEN_NO", "HON_CODE", "KENMEI_F", "SYAIN", "SYAINCODE", "HAXTUTYU_SYAIN",
      "HAXTUTYU_SYAINCODE", "NYURIXYOKU_DAY"};
  v.lines.order("JIXYUN_NO");
  v.lines.order("NEBIKI_F");
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.set(i, "JIXYUN_NO", i + 1);
    for (const QString &column : owner + more) v.lines.set(i, column, v.header[column]);
    splitSales(v.lines, i);
  }
}

static void stamp(Voucher &v, Stage::Code stage) {
  if (stage != Stage::Ordered) return stampLines(v);
  v.header.set("NOUHIN_DAY", v.header["KANRIXYOU_DAY"]);
  stampLines(v, {"NOUHIN_DAY", "KANRIXYOU_DAY", "HIYOU_F", "SEIKATUHOGO_F"});
}

const Writing worksWriting{.arrival = "KOUJI_DAY1",
    .stamp = stamp,
    .toKeep = worksEstimateChecks,
    .toOrder = worksOrderChecks,
    .days = plannedDays};

void changeOrderedWorks(Transaction &t, Voucher &v) { changeOrdered(t, v, worksWriting); }

// The completion and its corrections

static void writeFinished(Transaction &t, Voucher &v) {
  v.header.set("NOUHIN_F", DeliveryNote::Issued);
  stampLines(v, {"MITUMORI_F", "NOUHIN_F", "KANRIXYOU_F", "KANRIXYOU_DAY"});
  writeHeaderAndLines(t, v);
}

// A line that was checked is ordered afresh, as it was used.
static void settleOrders(Transaction &t, const Voucher &v) {
  amendOrders(t, v, worksWriting);
  RowSet orders("HAXTUTIXYU_T");
  orders.load(t, "select * from HAXTUTIXYU_T where DEN_NO = :NO", {{"NO", v.header["DEN_NO"]}});
  for (const Row &line : v.lines.all()) {
    const int order = orders.find("SUB_NO", line["NO_ID"]);
    if (order < 0) continue;
    orders.set(order, "KANRIXYOU_F", Progress::Completed);
    if (line.integer("kakunin") != LineOk::Given) continue;
    orders.copy(order, line,
        {{"NYURIXYOKU_DAY", "HAXTUTIYU_DAY"}, {"HAXTUTYU_SYAIN", "SYAIN"},
            {"HAXTUTYU_SYAINCODE", "SYAIN_CODE"}});
  }
  orders.apply(t);
}

// Somebody found nobody and came again: then they began.
static void takeSecondVisit(Voucher &v) {
  const Row went = connection->row(
      QString("select %1 BEGAN, %2 ENDS from DEN_MAIN M where DEN_NO = :NO").arg(worksBegin, worksEnd),
      goingCodes + Parameters{{"NO", v.header["DEN_NO"]}});
  if (went.has("BEGAN") && went.day("BEGAN") <= Clock::today())
    v.header.unchecked([&] {
      put(v.header, 0, {{"KOUJI_DAY1", went["BEGAN"]}, {"KOUJI_DAY2", went["ENDS"]}});
    });
}

void openToFinish(Voucher &v) {
  openToComplete(v);
  takeSecondVisit(v);
  for (int i = 0; i < v.lines.size(); ++i) {
    keepAsOrdered(v.lines, i);
    v.lines.set(i, "KAKUNIN", {});
    v.lines.set(i, "kakunin", LineOk::Awaited);
  }
  v.totals(v.header, v.lines);
}

void finishWorks(Transaction &t, Voucher &v) {
  refuseAny(finishedWorksChecks(v));
  const QDate typed = typedDay(v.header, worksWriting.arrival);
  beginCompletion(t, v);
  for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "NOUHIN_DAY", v.header["KANRIXYOU_DAY"]);
  writeFinished(t, v);
  settleOrders(t, v);
  planTrips(t, v.header["DEN_NO"]);  // also of what was added on site
  bookCompletion(t, v, typed);
}

// A correction that leaves the bill as it was may still change who pays it, and when.
static void settleBlack(Transaction &t, const Value &DEN_NO) {
  const Row black = t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", DEN_NO}});
  if (black.integer("AKA_KURO_F") != Colour::Black || black.has("NYUKIN_F")) return;
  const Row source = correctedBy(t, black);
  if (black["GM_SEIKYUGAKU"] != source["GM_SEIKYUGAKU"]) return billApart(t, black["DEN_NO"]);
  collectAs(t, source, black);
}

void correctWorks(Transaction &t, Voucher &v) {
  refuseAny(correctionChecks(v));
  const Cycle cycle = Cycle::locked(t);
  v.header.lockAsRead(t);
  const Row stored = t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", v.header["DEN_NO"]}});
  cycle.refuseClosed(
      stored.day("KANRIXYOU_DAY"), "完了月が閉められました。開き直して、赤黒伝票で変更してください。");
  cycle.refuseClosed(v.header.day("KANRIXYOU_DAY"), correctedIntoClosedMonth, "KANRIXYOU_DAY");
  writeCard(t, v);
  if (v.header.has("NOUHIN_INF"))
    v.header.set("NOUHIN_INF", Invoice::Due);  // a black one may be settled otherwise
  const QDate typed = typedDay(v.header, worksWriting.arrival);
  writeFinished(t, v);
  settleOrders(t, v);
  planTrips(t, v.header["DEN_NO"], typed);
  writeSalesRow(t, v);
  settleBlack(t, v.header["DEN_NO"]);
  askAboutDiscounts(t, stored, v.header.row());
  moveCollection(t, stored, v.header.row());
  movePurchases(t, stored, v.header.row());
  for (int i = 0; i < v.lines.size(); ++i)
    if (v.lines.isNew(i)) expectPurchase(t, v.header.row(), v.lines[i]);
  restatePurchases(t, v.header["HON_CODE"]);
}

static void copyAllBut(const QStringList &own, const Row &from, RowSet &to, int row) {
  for (const Column &c : *from.columns)
    if (!own.contains(c.name)) to.set(row, c.name, from[c.name]);
}

void RedAndBlack::open(Voucher &black) {
  source = voucherHeader(dmdata.dmDEN_NO);
  refuseReversed(source);
  startSelling(black, Business::Renovation);
  red = drawn(newNumber);

  Record &h = black.header;
  h.unchecked([&] {  // the care level comes from the card, and a loss is explained anew
    copyAllBut({"DEN_NO", "REVISION", "NYURIXYOKU_DAY", "NINTEI_F", "SAGAKU_RIYU"}, source, h, 0);
    h.set("KANRIXYOU_DAY", Clock::today());
    h.set("SYUKIN_DAY", source["SYUKIN_DAY"]);  // as the customer was told, until the office says otherwise
  });
  clearPayments(h);
  h.set("AKA_KURO_F", Colour::Black);
  h.set("MOTO_DEN_NO", red);
  for (const Row &line :
      connection->rows("select * from DEN_SUB where DEN_NO = :NO order by " + black.lineOrder,
          {{"NO", source["DEN_NO"]}})) {
    const int copy = black.lines.add();
    copyAllBut({"NO_ID", "DEN_NO", "KAKUNIN"}, line, black.lines, copy);
    if (!line.has("MOTO_SUB_NO")) black.lines.set(copy, "MOTO_SUB_NO", line["NO_ID"]);
  }
  refreshSelling(black);
}

void RedAndBlack::write(Transaction &t, Voucher &black) const {
  refuseAny(blackVoucherChecks(black));
  Record &h = black.header;
  Cycle::locked(t).refuseClosed(h.day("KANRIXYOU_DAY"), correctedIntoClosedMonth, "KANRIXYOU_DAY");
  lockAsRead(t, "DEN_MAIN", source);
  // Since it was copied, the card may have put somebody else on it, too.
  const Row now = t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", source["DEN_NO"]}});
  for (const auto &[onCard, payer] : payersColumns)
    if (h[payer] == source[payer]) h.set(payer, now[payer]);
  writeRedVoucher(t, now, {red, h.integer("DEN_NO")});
  writeCard(t, black);
  writeFinished(t, black);
  writeSalesRow(t, black, Colour::Black);
  for (const Row &line : black.lines.all())
    if (!line.has("MOTO_SUB_NO")) expectPurchase(t, h.row(), line);
  restatePurchases(t, h["HON_CODE"]);
  settleBlack(t, h["DEN_NO"]);
  askAboutDiscounts(t, source, h.row());
  moveCollection(t, source, h.row());
}
