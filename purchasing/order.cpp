#include "order.h"

#include "app/carried.h"
#include "app/letterhead.h"
#include "customers/handover.h"
#include "vouchers/purchase.h"

void takeOrderLine(RowSet &lines, int row) {
  static const QStringList columns{"DEN_NO", "KENMEI_F", "SYOU_CODE", "HINMEI", "KATASIKI", "TAISU_CODE",
      "MEKER", "MEKER_CODE", "SIIRE_CODE", "SIIRESAKI_NAME", "HAXTUTISYUSAKI_TANTOU", "M_SUURIXYOU",
      "M_GENKA", "M_SIIRE", "SYAIN", "SYAIN_CODE", "HAXTUTIYU_DAY", "NYUKA_YO_DAY", "H_F", "HAISOU_F",
      "H_TOUSYA_KUBUN", "H_NAME", "H_YUBIN", "H_ADRESS", "H_TATEMONO"};
  take(lines, row, dmdata.line, columns);
}

bool arrivesLate(const Row &line, QDate neededOn) {
  return line.has("NYUKA_YO_DAY") && neededOn.isValid() && line.day("NYUKA_YO_DAY") > neededOn;
}

QString lateArrival(const Row &line) {
  return line.integer("KENMEI_F") == Business::Renovation ? "入荷予定日が、施工開始日の日付け後になっています"
                                                          : "入荷予定日が、納品日の後の日付けになっています";
}

bool missesDelivery(const Row &line, QDate neededOn) {
  const QDate lentOn = line.day("DEMO_KANRIXYOU_DAY");  // since then it has been there
  const bool isThere = lentOn.isValid() && line.day("NYUKA_YO_DAY") <= lentOn;
  if (isThere || line.integer("H_F") != Ordering::Ordered) return false;
  const bool himself = line.integer("HAISOU_F") == Shipping::FromSupplier;
  return arrivesLate(line, neededOn) ||
         (himself && line.has("NYUKA_YO_DAY") && line.day("NYUKA_YO_DAY") < neededOn);
}

QString supplierToTell(Row line, QDate before, QDate now) {
  if (before >= Clock::today() && missesDelivery(line, before))
    line.set("NYUKA_YO_DAY", before);  // he has been asked for that day since
  const QDate arrival = line.day("NYUKA_YO_DAY"), today = Clock::today();
  const bool hasCome = now < today || (now == today && arrival <= today),  // that day is when it came
      comesAlong =
          line.integer("H_F") == Ordering::Ordered && arrival == before && before < now && arrival >= today;
  if (before == now || hasCome || !(comesAlong || missesDelivery(line, now))) return {};
  return line.text("SIIRESAKI_NAME") + "　" + line.text("HINMEI") + "　" + display(arrival) +
         "\u00A0→\u00A0" + display(now);
}

static QString toCall(const Row &order) {
  return "\n" + order.text("SIIRESAKI_NAME") + "　" + order.text("HINMEI");
}

Rows standingOrders(Transaction &t, const Value &DEN_NO) {
  return t.rows(R"(
      select SUB_NO, SIIRE_CODE, SYOU_CODE, SIIRESAKI_NAME, HINMEI from HAXTUTIXYU_ZUMI
      where DEN_NO = :NO and KANRIXYOU_F is null order by SIIRE_CODE, NO_ID)",
      {{"NO", DEN_NO}});
}

QString ordersToCancel(const Rows &orders) {
  QString all;
  for (const Row &order : orders) all += toCall(order);
  return all.isEmpty() ? all : "次の商品は、発注済みです。\n仕入先に、取り消しを連絡してください。" + all;
}

static QString toCancel(Transaction &t, const Value &DEN_NO, const Rows &orders) {
  QStringList all{ordersToCancel(orders), inspectedAlready(t, DEN_NO, orders)};
  all.removeAll(QString());
  return all.join("\n\n");
}

QString suppliersToCancel(Transaction &t, const Value &DEN_NO, const Rows &before) {
  Rows now = t.rows(
      "select SUB_NO, SIIRE_CODE, SYOU_CODE, HINMEI from HAXTUTIXYU_T where DEN_NO = :NO and H_F <> "
      ":NOT_ORDERED",
      {{"NO", DEN_NO}, {"NOT_ORDERED", Ordering::NotOrdered}});
  const auto isNew = [&](const Row &order) {
    return std::ranges::none_of(before, [&](const Row &r) { return r["SUB_NO"] == order["SUB_NO"]; });
  };
  Rows gone = before;
  gone.removeIf([&](const Row &order) {
    const auto stands = std::ranges::find_if(now, [&](const Row &r) {
      return r["SIIRE_CODE"] == order["SIIRE_CODE"] && r["SYOU_CODE"] == order["SYOU_CODE"] &&
             (r["SUB_NO"] == order["SUB_NO"] || (r["HINMEI"] == order["HINMEI"] && isNew(r)));
    });
    if (stands == now.end()) return false;
    now.erase(stands);  // in place of one, however many are alike
    return true;
  });
  return toCancel(t, DEN_NO, gone);
}

QString suppliersToTellTime(const Rows &orders, const Value &time) {
  QString all;
  for (const Row &order : orders)
    if (order.integer("H_F") == Ordering::Ordered && order.integer("HAISOU_F") == Shipping::FromSupplier &&
        order.day("YOTEI_DAY") >= Clock::today())
      all += toCall(order) + "　" + display(order["YOTEI_DAY"]) + "　" + display(time);
  return all.isEmpty() ? all : "配送時間が変わりました。次の仕入先に連絡してください。" + all;
}

// "+ 0": by the voucher's orders to their trips, and not through all trips that ever were.
static Rows ordersAndTrips(Transaction &t, const Value &DEN_NO) {
  return t.rows(R"(
      select O.NO_ID, O.H_F, O.HAISOU_F, O.NYUKA_YO_DAY, O.SIIRESAKI_NAME, O.HINMEI, Y.YOTEI_DAY,
        O.H_YUBIN YUBIN, O.H_ADRESS ADDRESS, O.H_TATEMONO TATEMONO, V.DEMO_KANRIXYOU_DAY
      from HAXTUTIXYU_T O join HAISOU_YOTEI Y on Y.SUB_NO = O.SUB_NO + 0 and Y.C_F = :DELIVERY
        join DEN_MAIN V on V.DEN_NO = O.DEN_NO + 0
      where O.DEN_NO = :NO order by O.SIIRE_CODE, O.NO_ID)",
      {{"NO", DEN_NO}, {"DELIVERY", Trip::Delivery}});
}

// What is fetched from the user on a day on which the voucher's goods were to come
static QString fetchedInstead(Transaction &t, const Voucher &v) {
  const Rows orders = ordersAndTrips(t, v.header["DEN_NO"]);
  QString all;
  for (const Row &pickup : t.rows(R"(
           select HIKIAGE_YODAY, HINMEI from HIKIAGE_MATI
           where HON_CODE = :USER and HIKIAGE_YODAY >= :TODAY order by HIKIAGE_YODAY, NO_ID)",
           {{"USER", v.header["HON_CODE"]}}))
    if (std::ranges::any_of(
            orders, [&](const Row &order) { return order["YOTEI_DAY"] == pickup["HIKIAGE_YODAY"]; }))
      all += "\n" + display(pickup["HIKIAGE_YODAY"]) + "　" + pickup.text("HINMEI");
  return all.isEmpty() ? all : fetchedThatDay + all;
}

// On the day for which he was asked last
static bool isStillToCome(const Row &order) {
  const QDate trip = order.day("YOTEI_DAY");
  return order.integer("H_F") == Ordering::Ordered &&
         (missesDelivery(order, trip) ? trip : order.day("NYUKA_YO_DAY")) >= Clock::today();
}

static void tell(const Voucher &v, QStringList all) {
  all.removeAll(QString());
  if (!all.isEmpty()) v.tell(all.join("\n\n"));
}

void writeAndTellSuppliers(Transaction &t, Voucher &v, const Writing &how) {
  const Rows before = ordersAndTrips(t, v.header["DEN_NO"]), ordered = standingOrders(t, v.header["DEN_NO"]);
  const QString time = v.header.integer("KENMEI_F") == Business::Renovation ? "KOUKI_TIME1" : "NOHIN_TIME";
  const QList<Edited> changed = v.header.edited();
  const bool newTime = !changed.isEmpty() && changed[0][time] != changed[0].was[time];
  // Whoever gives the user another home is told of all that was ordered to the former one.
  const Value leftHome = v.hasCard() && hasMoved(v.card, v.header.row()) ? v.card["ADDRESS"] : Value();
  writeAfterOrder(t, v, how);
  const Rows now = ordersAndTrips(t, v.header["DEN_NO"]);
  QString later, elsewhere;
  for (const Row &order : before) {
    const auto moved = std::ranges::find_if(now, [&](const Row &r) { return r["NO_ID"] == order["NO_ID"]; });
    if (moved == now.end()) continue;
    const QString one = supplierToTell(order, order.day("YOTEI_DAY"), moved->day("YOTEI_DAY"));
    if (!one.isEmpty()) later += "\n" + one;
    if (isStillToCome(order) && hasMoved(order, *moved) && order["ADDRESS"] != leftHome)
      elsewhere += toCall(order);
  }
  if (!later.isEmpty()) later.prepend("配送日が変わりました。次の仕入先に連絡してください。");
  if (!elsewhere.isEmpty())
    elsewhere.prepend("配送先が変わりました。\n次の仕入先に、新しい住所を連絡してください。");
  tell(v, {suppliersToCancel(t, v.header["DEN_NO"], ordered), later,
              newTime ? suppliersToTellTime(now, v.header[time]) : QString(), elsewhere});
}

void tellWhatIsCalledOff(Transaction &t, Voucher &v) {
  Rows ordered = standingOrders(t, v.header["DEN_NO"]);
  ordered.removeIf([&](const Row &order) { return v.came.contains(order.integer("SUB_NO")); });
  tell(v, {toCancel(t, v.header["DEN_NO"], ordered), fetchedInstead(t, v)});
}

void confirmVoucherLine(Transaction &t, const Row &line) {
  t.run(
      "update DEN_SUB set H_F = :H_F, H_NAME = :NAME, H_YUBIN = :POSTAL, H_ADDRESS = :ADDRESS,"
      " H_TATEMONO = :BUILDING, HAISOU_TOUKUBUN = :KIND, \"HAISOU_TOUSIXAY KUBUN\" = :KIND,"
      " NYUKAYOTEO_DAY = :ARRIVAL, SIIRESAKITANTOU = :CONTACT where NO_ID = :LINE",
      {{"H_F", line["H_F"]}, {"NAME", line["H_NAME"]}, {"POSTAL", line["H_YUBIN"]},
          {"ADDRESS", line["H_ADRESS"]}, {"BUILDING", line["H_TATEMONO"]}, {"KIND", line["H_TOUSYA_KUBUN"]},
          {"ARRIVAL", line["NYUKA_YO_DAY"]}, {"CONTACT", line["HAXTUTISYUSAKI_TANTOU"]},
          {"LINE", line["SUB_NO"]}});
}

void sendToShop(Record &line) {
  const Row firm = ownFirm();
  const ColumnMap address{{"CAMPANY_NAME", "H_NAME"}, {"CAMPANY_YUBIN", "H_YUBIN"},
      {"CAMPANY_ADDRESS", "H_ADRESS"}, {"CAMPAMY_TATEMONO", "H_TATEMONO"}};
  line.copy(firm, address);
}

void markOrdered(Transaction &t, qint64 DEN_NO, Stage::Code stage) {
  if (!t.run("update DEN_MAIN set MITUMORI_F = :STAGE where DEN_NO = :NO and KANRIXYOU_F = :OPEN",
          {{"OPEN", Progress::Open}, {"STAGE", stage}, {"NO", DEN_NO}}))
    throw Refused("該当する伝票は、納品完了済みです。");  // by a colleague meanwhile
}
