// Goods are sold and homes renovated, corrected and taken back; suppliers deliver, are closed and paid.
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/numbers.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/order.h"
#include "purchasing/orders/stand_alone_order.h"
#include "purchasing/payables/ledger.h"
#include "purchasing/payables/payment.h"
#include "renovation/checks.h"
#include "renovation/codes.h"
#include "renovation/doors.h"
#include "renovation/profit.h"
#include "renovation/renovation.h"
#include "sales/cancellation.h"
#include "sales/doors.h"
#include "sales/sale.h"
#include "vouchers/charge.h"
#include "vouchers/later.h"
#include "vouchers/save.h"
#include "windows.h"
#include "year.h"

namespace year {

static void bind(Voucher &v, const VoucherRules &rules) {
  for (const auto rule : rules) rule(v);
}

static void complete(Year &y, const Row &ordered) {
  const bool works = ordered.integer("KENMEI_F") == Business::Renovation;
  Voucher v;
  bind(v, works ? finishingRules : completionRules);
  dmdata.dmDEN_NO = ordered.integer("DEN_NO");
  if (works)
    openToFinish(v);
  else
    openToComplete(v);
  v.header.set("KANRIXYOU_DAY", y.lately());
  v.header.set("confirmed", "完了");
  for (int i = 0; works && i < v.lines.size(); ++i) {
    set(v.lines, i, {{"SIYOU", y.oneIn(8) ? Use::Unused : Use::Used}, {"kakunin", LineOk::Given}});
    settleLine(v.lines, i);
  }
  y.say(v.header["GM_SEIKYUGAKU"], "on", v.header["KANRIXYOU_DAY"]);
  refuseAny((works ? finishedWorksChecks : saleCompletionChecks)(v));
  y.save([&](Transaction &t) { (works ? finishWorks : completeSale)(t, v); });
  const qint64 user = ordered.integer("HON_CODE");
  y.noted.sold.add(user, "GOODS", v.lines.total("M_SEIKYU").rounded());
  y.noted.bought.add(user, "COST", v.lines.total("M_SIIREGAKU").rounded());
}

// What was sold has not come yet, or the works have not begun: that is taken back, and said once more.
void sellAgain(Year &y, qint64 DEN_NO) {
  const Parameters given{{"NO", DEN_NO}};
  const Row voucher = read("select * from DEN_MAIN where DEN_NO = :NO", given)[0],
            was = read("select sum(M_SEIKYU) GOODS, sum(M_SIIREGAKU) COST from DEN_SUB where DEN_NO = :NO",
                given)[0];
  const qint64 user = voucher.integer("HON_CODE");
  y.noted.sold.add(user, "GOODS", -was.integer("GOODS"));
  y.noted.bought.add(user, "COST", -was.integer("COST"));
  complete(y, voucher);
}

static QString offered(bool works) {
  return QString("select * from SYOHIN_T where %1 = :ON and ").arg(works ? "JIXYU_F" : "YOU_F");
}

static void addSold(Year &y, Voucher &v, bool works) {
  const Row product = y.any(offered(works) + "M_TANKA2 > 0 order by SYOCODE");
  const int i = addProduct(v, product);
  set(v.lines, i,
      {{"M_TANKA", product["M_TANKA2"]}, {"M_GENKA", product["M_GENKA2"]}, {"M_SURIXYOU", y.roll(1, 3)}});
  chargeSale(v.lines, i);
}

static QList<Row> enteredLately(Business::Code kind) {
  handLastMonths();
  dmdata.dmKENMEI_F = kind;
  return listed<TYOUHINJIXYUKAIITIRANFRM>();
}

enum class Origin { New, Copy, Estimate };

static void sell(Year &y, Business::Code kind, Origin how = Origin::New) {
  const bool works = kind == Business::Renovation, copies = how == Origin::Copy;
  const qint64 user = y.oneOf(y.users);
  Voucher v;
  if (copies) {
    dmdata.dmDEN_NO = y.oneOf(enteredLately(kind)).integer("DEN_NO");
    y.say("like", dmdata.dmDEN_NO);
    bind(v, works ? copiedWorksRules : copiedSaleRules);
    (works ? copyWorks : copySale)(v);
  } else {
    bind(v, works ? newWorksRules : newSaleRules);
    if (works)
      startWorks(v);
    else
      startSelling(v, kind);
  }
  startVoucher(v, user);
  const bool waits = y.oneIn(5);
  const QDate day = Clock::today().addDays(waits ? y.roll(0, 10) : 0);
  set(v.header, 0,
      {{"NYUKIN", "現金"}, {"SYUKIN_F", 1}, {"SEIKYU_F", 1}, {"HAISOU_F", 1}, {"NOUHIN_DAY", day},
          {"SYUKIN_DAY", day.addDays(7)}, {"SIHARAI_JIXYOUKYOU", "未入金"}});
  if (works)
    set(v.header, 0,
        {{"KOUJI_DAY1", day}, {"KOUJI_DAY2", day}, {"KOUJI_HOUHOU", "外注施工"}, {"HONNIN_KANKEI", "本人"},
            {"TATE_SYOYU_NAME", v.header["NAME"]}, {Work::tick(Work::Handrail), Mark::On}});
  for (int n = y.roll(copies ? 0 : 1, 2); n; --n) addSold(y, v, works);
  if (!copies && y.oneIn(4)) {
    const int i = addProduct(v, y.any(offered(works) + "NEBIKI_F = :DISCOUNT order by SYOCODE"));
    set(v.lines, i, {{"M_TANKA", -500}, {"M_GENKA", 0}, {"H_F", Ordering::NotOrdered}});
    chargeSale(v.lines, i);
  }
  if (y.oneIn(4))  // for himself, though somebody else gets the bills of his rentals
    v.header.copy(v.header.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  else if (y.oneIn(4))
    set(v.header, 0, {{"SNAME", "隣人 " + QString::number(y.roll(100, 999))}, {"SADDRESS", "松本市大手"}});
  y.say(user, "voucher", v.header["DEN_NO"], "paid by", v.header["SNAME"]);
  y.noted.soldTo[v.header.integer("DEN_NO")] = v.header.text("SNAME");
  if (how == Origin::Estimate)
    return keep(y, v, works ? worksWriting : saleWriting, works ? worksEstimateChecks : estimateChecks);
  order(y, v, works ? worksWriting : saleWriting,
      works    ? worksOrderChecks
      : copies ? copiedOrderChecks
               : saleOrderChecks);
  if (!waits) complete(y, v.header.row());
}

static Business::Code soldKind(Year &y) { return y.oneIn(2) ? Business::Renovation : Business::Sale; }

static void orderEstimate(Year &y) {
  const Business::Code kind = soldKind(y);
  const bool works = kind == Business::Renovation;
  QList<Row> vouchers = enteredLately(kind);
  vouchers.removeIf([](const Row &v) { return v.integer("MITUMORI_F") != Stage::Made; });
  dmdata.dmDEN_NO = y.oneOf(vouchers).integer("DEN_NO");
  Voucher v;
  bind(v, works ? changedWorksRules : unorderedSaleRules);
  reopenSelling(v);
  y.say(v.header["HON_CODE"], "voucher", v.header["DEN_NO"]);
  order(y, v, works ? worksWriting : saleWriting, works ? worksOrderChecks : saleOrderChecks);
}

static Row anyOrdered(Year &y) {
  const Row v =
      y.oneIn(2) ? chosenFrom<Tyouhin_MIKANRIXYOU_FRM>(y) : chosenFrom<TJIXYUTAKU_MIKANRIXYOU_FRM>(y);
  y.say(v["HON_CODE"], "voucher", v["DEN_NO"]);
  return voucherHeader(v.integer("DEN_NO"));
}

// Some were forgotten for months.
static void completeLate(Year &y) { complete(y, anyOrdered(y)); }

// A line goes, or another product comes and is decided.
static void changeOrdered(Year &y) {
  const Row h = anyOrdered(y);
  const bool works = h.integer("KENMEI_F") == Business::Renovation;
  Voucher v;
  bind(v, works ? changedWorksRules : VoucherRules{askWhatHasCome} + orderedSaleRules);
  answer(y, v);
  dmdata.dmDEN_NO = h.integer("DEN_NO");
  reopenSelling(v);
  if (y.oneIn(2)) {
    const QString day = works ? "KOUJI_DAY1" : "NOUHIN_DAY";
    v.header.set(day, y.anotherDay(dmdata.dmDEN_NO, v.header.day(day)));
    if (works) v.header.set("KOUJI_DAY2", qMax(v.header.day(day), v.header.day("KOUJI_DAY2")));
    y.say("to", v.header[day]);
  } else if (v.lines.size() > 1 && y.oneIn(2)) {
    v.remove(0);
    y.say("one less");
  } else {
    addSold(y, v, works);
    y.say("one more");
  }
  refuseAny((works ? worksOrderChecks : saleOrderChecks)(v));
  y.save([&](Transaction &t) {
    if (works)
      changeOrderedWorks(t, v);
    else
      writeAndTellSuppliers(t, v, saleWriting);
  });
  if (y.oneIn(2)) decideOrder(y, h.integer("DEN_NO"));
}

// Its supplier has told another day. Who brings it himself comes on that of the delivery.
static void changeArrival(Year &y) {
  const Row h = anyOrdered(y);
  dmdata.dmDEN_NO = h.integer("DEN_NO");
  const QString goods =
      y.any(
           "select HINMEI from HAXTUTIXYU_T where DEN_NO = :NO and H_F = :DECIDED"
           " group by HINMEI having max(iif(HAISOU_F = :FROM_SUPPLIER, 1, 0)) = 0 order by min(NO_ID)",
           {{"NO", h["DEN_NO"]}, {"DECIDED", Ordering::Ordered}, {"FROM_SUPPLIER", Shipping::FromSupplier}})
          .text("HINMEI");
  const QDate day = Clock::today().addDays(y.roll(0, 3));
  const QString typed = day.toString("yyyyMMdd");
  y.say(goods, "on", typed);
  visit([] { show<Tyou_HAXTUTIXYUFRM>(nullptr); }, {cell(goods, "入荷予定日", typed), press("印刷終了")});
  for (const Row &r :
      read("select SUB_NO from HAXTUTIXYU_T where DEN_NO = :NO and HINMEI = :GOODS and NYUKA_YO_DAY = :DAY",
          {{"NO", h["DEN_NO"]}, {"GOODS", goods}, {"DAY", day}}))
    y.noted.promised[r.integer("SUB_NO")] = day;
}

static void callOff(Year &y) {
  const Row h = anyOrdered(y);
  y.save([&](Transaction &t) { deleteSold(t, h); });
}

static Row anySold(Year &y, const QList<Row> &entered) {
  QList<Row> sold = entered;
  sold.removeIf([](const Row &v) {
    return v.integer("KANRIXYOU_F") != Progress::Completed || v.integer("MITUMORI_F") != Stage::Ordered;
  });
  const Row h = voucherHeader(y.oneOf(sold).integer("DEN_NO"));
  y.say(h["HON_CODE"], "voucher", h["DEN_NO"], "colour", h["AKA_KURO_F"]);
  dmdata.dmDEN_NO = h.integer("DEN_NO");
  return h;
}

// What the line was bought by waits for its inspection.
static bool isAwaited(const Value &SUB_NO) {
  return !read(
      "select NO_ID from KAIGAKE_URIAGE_MASTER where SUB_NO = :LINE and KENMEI_F = :WORKS"
      " and K_F = :NEW and TAN_H_F = :BY_VOUCHER and KENSYU_DAY is null",
      {{"LINE", SUB_NO}, {"NEW", PurchaseCause::New}, {"BY_VOUCHER", PurchaseSource::Voucher}})
              .isEmpty();
}

static void takeBack(Year &y) {
  const Row h = anySold(y, enteredLately(Business::Sale) + enteredLately(Business::Renovation));
  const qint64 red = inClosedMonth(h) ? drawn(newNumber) : 0;
  y.say(red ? "by a red one" : "deleted");
  y.save([&](Transaction &t) {
    if (red)
      cancelByRed(t, h, red);
    else
      deleteSold(t, h);
  });
  y.noted.sold.add(h.integer("HON_CODE"), "GOODS", -h.integer("GM_SEIKYUGAKU"));
  if (red) return;
  for (const auto &[line, more] : y.noted.dearer.take(h.integer("DEN_NO")))  // what it reversed counts again
    if (isAwaited(line)) y.noted.bought.add(h.integer("HON_CODE"), "COST", -more);
}

static void correctRenovation(Year &y) {
  const Row h = anySold(y, enteredLately(Business::Renovation));
  Voucher v;
  if (!inClosedMonth(h)) {
    bind(v, correctionRules);
    reopenSelling(v);
    v.lines.set(0, "M_GENKA", v.lines[0].integer("M_GENKA") + 500);
    settleLine(v.lines, 0);
    y.say("in place");
    refuseAny(correctionChecks(v));
    const Row line = v.lines[0];
    const Value bought = line[line.has("MOTO_SUB_NO") ? "MOTO_SUB_NO" : "NO_ID"];
    const bool awaited = isAwaited(bought);
    y.save([&](Transaction &t) { correctWorks(t, v); });
    if (!awaited) return;
    const Yen more = 500 * line.integer("M_SURIXYOU");
    y.noted.bought.add(h.integer("HON_CODE"), "COST", more);
    if (line.has("MOTO_SUB_NO")) {
      y.noted.dearer[h.integer("MOTO_DEN_NO")] << std::pair(bought, more);
      Year::happened.add("(a black voucher's cost is corrected)", 1);
    }
    return;
  }
  RedAndBlack pair;
  bind(v, blackVoucherRules);
  pair.open(v);
  v.lines.set(0, "M_TANKA", v.lines[0].integer("M_TANKA") + y.oneOf<Yen>({0, -300, 1000}));
  chargeSale(v.lines, 0);
  const Yen more = v.lines.total("M_SEIKYU").rounded() - h.integer("GM_SEIKYUGAKU");
  y.say("red", pair.red, "black", v.header["DEN_NO"], more);
  refuseAny(blackVoucherChecks(v));
  y.save([&](Transaction &t) { pair.write(t, v); });
  y.noted.sold.add(h.integer("HON_CODE"), "GOODS", more);
}

// For the stock: it is no user's.
static void orderAlone(Year &y) {
  StandAloneOrder o;
  o.copy(y.any("select * from SYOHIN_T where M_GENKA2 > 0 order by SYOCODE"),
      {{"SYOCODE", "SYOU_CODE"}, {"SYOHIN", "HINMEI"}, {"M_GENKA2", "M_GENKA"}, {"DEI_F", "ZEI_F"},
          {"ZEIRITU", "ZEIRITU"}, {"SIIRESAKICODE", "SIIRE_CODE"}, {"SIIRE", "SIIRESAKI_NAME"}});
  const qint64 pieces = y.roll(1, 5);
  set(o, 0,
      {{"M_SUURIXYOU", pieces}, {"SYAIN", dmdata.dmKAKU_SYAIN}, {"H_NAME", "当社"},
          {"KENMEI_F", Business::Sale}, {"NYUKA_YO_DAY", Clock::today().addDays(3)}});
  y.say("order", o["DEN_NO"], o["M_SIIRE"]);
  y.save([&](Transaction &t) { o.place(t); });
  y.noted.bought.add(0, "COST", pieces * o.integer("M_GENKA"));
}

static void cancelOrder(Year &y, qint64 number) {
  const StandAloneOrder o(number);
  y.say("order", o["DEN_NO"]);
  const Row purchase = y.any("select * from KAIGAKE_URIAGE_MASTER where DEN_NO = :NO and TAN_H_F = :BY_ORDER",
      {{"NO", number}, {"BY_ORDER", PurchaseSource::OrderAlone}});
  y.save([&](Transaction &t) { o.cancel(t); });
  y.noted.bought.add(0, "COST", -purchase.integer("M_ZEINUKI_SIIRE2"));  // an inspection may have changed it
}

static void cancelOrder(Year &y) {
  handLastMonths();
  QList<Row> orders = listed<THAXTUTIYU_KIKANFRM>();
  orders.removeIf([](const Row &o) { return o.integer("T_F") != OrderSource::Alone; });
  cancelOrder(y, y.oneOf(orders).integer("DEN_NO"));
}

static void changeClosingDay(Year &y) {
  const Row supplier = chosenFrom<TSIIRE_TFRM>(y);
  const QString day = QString::number(y.roll(1, 31));
  y.say(supplier["SIIRESAKI_NAME"], "on", day);
  visit([] { show<TSIIRE_MASTER_FRM>(nullptr); },
      {choose(supplier.text("SIIRESAKI_NAME")), pickIn("閉め日", day), press("閉じる"), press("閉じる")});
}

// What is rented, ordered or offered already keeps its price, its cost and its supplier.
static void changeProduct(Year &y) {
  const Row product = chosenFrom<Tsyohin_masterfrm>(y);
  dmdata.dmSYOHIN_CODE = product.integer("SYOCODE");
  const int percent = y.oneOf<int>({90, 110, 120});
  const qint64 units = product.integer("STANI") * percent / 100;
  y.say(product["SYOCODE"], "at", percent, "percent");
  QList<Step> steps;
  const auto typeIn = [&](const char *caption, qint64 amount) {
    if (amount) steps << type(caption, QString::number(amount));
  };
  typeIn("単位", units);
  typeIn("単価（レンタル）", units * 10);
  typeIn("原価（レンタル）", product.integer("M_GENKA") * (200 - percent) / 100);
  typeIn("単価（売単価）", product.integer("M_TANKA2") * percent / 100);
  typeIn("原価（売原価）", product.integer("M_GENKA2") * (200 - percent) / 100);
  if (y.oneIn(3))
    steps << openPicker("仕入先名") << choose(chosenFrom<TSIIRE_TFRM>(y).text("SIIRESAKI_NAME"));
  visit([] { show<Tsyohin_subfrm>(nullptr); }, steps << press("閉じる"));
}

// One that comes after its closing is moved to today.
static void inspect(Year &y, const Row &purchase) {
  Inspection p(purchase);
  if (y.oneIn(5)) p.set("M_GENKA2", p.integer("M_GENKA2") + 200);
  if (Payables::read().isClosed(p.integer("SIIRESAKI_CODE2"), p.day("FIRST_DAY")))
    p.set("FIRST_DAY", Clock::today());
  p.confirm();
  y.save([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
  y.noted.bought.add(
      p.integer("HON_CODE"), "COST", p.integer("M_ZEINUKI_SIIRE2") - purchase.integer("M_ZEINUKI_SIIRE2"));
}

static Row anyInspected(Year &y) {
  dmdata.dmKIKAN_DAY2 = Clock::today().addDays(-20);
  dmdata.dmFIRSTDAY = Clock::today();
  return purchaseRow(chosenFrom<TNYUKO_KENSAKU>(y).integer("NO_ID"));
}

static void inspectOne(Year &y) {
  const Row purchase = y.oneIn(4) ? anyInspected(y) : chosenFrom<TSIIRE_NOUHIN_KAKUNINFRM>(y);
  y.say(purchase["HON_CODE"], "purchase", purchase["NO_ID"]);
  inspect(y, purchase);
}

// They had come, and go back: the inspection is cancelled. So is an order for the stock.
static void returnGoods(Year &y) {
  const Row purchase = anyInspected(y);
  dmdata.dmDEN_NO = purchase.integer("NO_ID");
  y.say(purchase["HON_CODE"], "purchase", purchase["NO_ID"]);
  visit([] { show<TSIIRE_HEN_FRM>(nullptr); }, {press("検収取り消し"), press("閉じる")});
  if (purchase.integer("TAN_H_F") == PurchaseSource::OrderAlone) cancelOrder(y, purchase.integer("DEN_NO"));
}

static void paySupplier(Year &y) {
  SupplierPayment p;
  set(p, 0,
      {{"SIIRE_CODE", chosenFrom<TSIIRE_TFRM>(y)["SIIRESAKICODE"]}, {"SIHARAI_DAY", y.lately()},
          {"M_SIHARAI", y.roll(1000, 30000)}, {"M_NEBIKI", 440}});
  y.say(p["SIIRE_CODE"], p["M_SIHARAI_GOUKEI"], "on", p["SIHARAI_DAY"]);
  y.save([&](Transaction &t) { p.save(t); });
  y.noted.paidOut.add(p.integer("SIIRE_CODE"), "PAID", p.integer("M_SIHARAI") + 440);
}

static void eraseSupplierPayment(Year &y) {
  handLastMonths();
  SupplierPayment p(chosenFrom<TSIHARAI_KEN_FRM>(y).integer("NO_ID"));
  y.say(p["SIIRE_CODE"], p["M_SIHARAI_GOUKEI"], "of", p["SIHARAI_DAY"]);
  y.save([&](Transaction &t) { p.erase(t); });
  y.noted.paidOut.add(p.integer("SIIRE_CODE"), "PAID", -p.integer("M_SIHARAI_GOUKEI"));
}

// What waits in a supplier's period keeps him from being closed; what waits from before it does not.
void closeSuppliers(Year &y, Month month) {
  y.save([&](Transaction &t) { openSupplierClosings(t, month); });
  for (const Row &closing :
      read("select * from KAIGAKE_SIIRE_MASTER where FIRST_DAY = :MONTH order by SIIRE_CODE",
          {{"MONTH", month.first()}})) {
    for (const Row &waiting : read(R"(select * from KAIGAKE_URIAGE_MASTER where KAKUNIN_F <> :INSPECTED
                 and SIIRESAKI_CODE2 = :SUPPLIER and FIRST_DAY between :FIRST and :LAST order by NO_ID)",
             {{"SUPPLIER", closing["SIIRE_CODE"]}, {"FIRST", periodOf(closing).first()},
                 {"LAST", periodOf(closing).last}}))
      inspect(y, waiting);
    y.save(
        [&](Transaction &t) { closeSupplier(t, supplierClosing(t, month, closing.integer("SIIRE_CODE"))); });
  }
  y.saveOnce([&](Transaction &t) { closePayables(t, month); });
}

const QList<Event> tradeEvents{
    {"a sale", 9, [](Year &y) { sell(y, Business::Sale); }, "Tyohin_sinki_frm Tyohin_KANRIXYOU_FRM"},
    {"a renovation", 7, [](Year &y) { sell(y, Business::Renovation); },
        "TJYUTAKU_SINKIFRM TJIXYUKAI_KANRIXYOU_frm"},
    {"a voucher is copied", 6, [](Year &y) { sell(y, soldKind(y), Origin::Copy); },
        "Tyohin_COPY_FRM TJIXYUTAKU_COPYFRM"},
    {"a sale or renovation is estimated", 6, [](Year &y) { sell(y, soldKind(y), Origin::Estimate); }},
    {"an estimated sale or renovation is ordered", 10, orderEstimate,
        "Tyohin_henkou_frm TJIXYUKAI_henkou_frm"},
    {"an ordered sale or renovation is completed", 6, completeLate},
    {"an ordered sale or renovation is changed", 6, changeOrdered,
        "Tyohin_henkouZUM_frm TJIXYUKAI_henkouZUM_frm"},
    {"goods for a sale or renovation come on another day", 15, changeArrival, "Tyou_HAXTUTIXYUFRM"},
    {"an ordered sale or renovation is called off", 3, callOff},
    {"a voucher is taken back", 9, takeBack, "Tyohin_sakujiyu_frm Tyohin_SAKUJIXYO_AKAFRM"},
    {"a renovation is corrected", 10, correctRenovation,
        "TJIXYUTAKU_KANHEN_FRM TJIXYUKAI_henkou_AKAKURO_FRM"},
    {"a stand-alone order", 8, orderAlone, "THAXTUTIYU_TANDOKUFRM"},
    {"a stand-alone order is cancelled", 5, [](Year &y) { cancelOrder(y); }, "THAXTUTIYU_TANDOKUHENFRM"},
    {"an inspection", 25, inspectOne, "TSIIRE_NOUHIN_KAKUNINFRM TRENTARU_NYUKO_KAKUNINFRM TSIIRE_HEN_FRM"},
    {"goods go back to their supplier", 12, returnGoods},
    {"a product's prices change", 12, changeProduct, "Tsyohin_subfrm"},
    {"a supplier's closing day changes", 6, changeClosingDay, "TSIIRE_MASTER_FRM"},
    {"a supplier is paid", 20, paySupplier, "TSIHARAI_SIN_MASTER_FRM"},
    {"a supplier's payment is deleted", 4, eraseSupplierPayment, "TSIHARAI_HENKOU_FRM"},
};

}  // namespace year
