// The deliveries and pickups that are planned for a period: the drivers' rounds.
#include "app/carried.h"
#include "app/days.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "app/working_dates.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/soon.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/order.h"
#include "rental/delivery/doors.h"
#include "rental/pickup_requests.h"
#include "rental/times.h"
#include "trips.h"
#include "vouchers/line_rules.h"
#include "vouchers/trips.h"

namespace {
// What was planned for the period, or goes again in it (%2, goesOn). What arrives at the shop is driven on
// from there: to where its voucher goes, or to the user.
const QString trips = R"(
    select Y.C_F, Y.DEN_NO, Y.SUB_NO, Y.SUB_INDEX, %2 YOTEI_DAY, %2 PLANNED, S.HON_CODE, S.HINMEI, S.SIIRESAKI_NAME, S.SYOHIN_CODE, S.NOUHIN_F,
      S.HIKIAGE_F, S.HIKI_TAN_F, S.SYAINCODE, S.SYAIN, S.MITUMORI_F, S.KENMEI_F, S.H_F, S.KANRIXYOU_F,
      coalesce(U.NAME, V.HAISOU_NAME, iif(Y.C_F = :DELIVERY, S.H_NAME, S.HIKI_NAME)) H_NAME,
      coalesce(U.ADDRESS, V.HAISOU_ADRESS, iif(Y.C_F = :DELIVERY, S.H_ADDRESS, S.HIKI_ADRESS)) H_ADDRESS,
      case when S.KENMEI_F = :WORKS then (select KOUKI_TIME1 from DEN_MAIN where DEN_NO = Y.DEN_NO)
        when Y.C_F = :DELIVERY then S.NOHIN_TIME else S.HIKIAGE_TIME end TIME2,
      (select first 1 NYUKA_YO_DAY from HAXTUTIXYU_T O
        where Y.C_F = :DELIVERY and O.DEN_NO = Y.DEN_NO
          and (O.SUB_NO = Y.SUB_NO or O.SYOU_CODE = S.SYOHIN_CODE)
        order by iif(O.SUB_NO = Y.SUB_NO, 0, 1), O.NO_ID desc) NYUKA_YO_DAY,
      (select first 1 HAISOU_F from HAXTUTIXYU_T where SUB_NO = Y.SUB_NO) HAISOU_F,
      (select DEMO_KANRIXYOU_DAY from DEN_MAIN where DEN_NO = Y.DEN_NO) DEMO_KANRIXYOU_DAY,
      (select trim(BUNRUI) from HIKI_TAN_BUNT where Y.C_F <> :DELIVERY and TAN_F = S.HIKI_TAN_F) HIKITANTOU2,
      (select trim(BUNRUI) from HIKI_BUNRUI_T
        where Y.C_F <> :DELIVERY and BUN_F = S.HIKI_BUNRUI_F) HIKINAIYOU2,
      (select HIHOKENNNO from HON_MASTER where HON_CODE = S.HON_CODE) HIHOKENNNO
    from (
        select CODE TRIP from HAISOU_YOTEI where YOTEI_DAY between :FIRST and :LAST
        union
        select Y.CODE from NIXTUPOU_YOTEI V join HAISOU_YOTEI Y on Y.YOTEI_DAY = V.HAISOU_DAY
        where V.YOTEI_DAY between :FIRST and :LAST and V.YOTEI_DAY <> V.HAISOU_DAY)
      join HAISOU_YOTEI Y on Y.CODE = TRIP left join DEN_SUB S on S.NO_ID = Y.SUB_NO
      left join DEN_MAIN V on V.DEN_NO = S.DEN_NO and Y.C_F = :DELIVERY
        and exists (select 1 from HAXTUTIXYU_T where SUB_NO = Y.SUB_NO and HAISOU_F >= :TO_SHOP)
      left join HON_MASTER U on U.HON_CODE = V.HON_CODE and V.HAISOU_F >= :TO_SHOP
    where %2 between :FIRST and :LAST and Y.H_F = :OUTSTANDING and S.NO_ID + 0 is not null
      and S.NEBIKI_F is distinct from :DISCOUNT and %1)";

// A day that is over keeps only what was left undone.
const QString stillOpen = R"(Y.C_F <> :FETCHED and (%2 >= :TODAY
    or iif(Y.C_F = :DELIVERY,
      S.KANRIXYOU_F is distinct from :COMPLETED, S.HIKIAGE_F is distinct from :ISSUED)))";

bool isDelivery(const Row &r) { return r.integer("C_F") == Trip::Delivery; }

QString purpose(const Row &r) {
  if (r.integer("KENMEI_F") == Business::Sale) return "用品販売配送";
  if (r.integer("KENMEI_F") == Business::Renovation) return "住宅改修";
  const QString lent = r.integer("MITUMORI_F") < Stage::Made ? "デモ" : "レンタル";
  return lent + (isDelivery(r) ? "配送" : isDone(r) ? "引上済" : "引上");
}

QString ordering(const Row &r) {
  if (!isDelivery(r)) return {};
  if (r.integer("H_F") == Ordering::Ordered) return "発注";
  return r.integer("H_F") == Ordering::NotOrdered ? "発注なし" : "";
}

QString arrival(const Row &r) {
  if (r.has("CONFIRMED")) return r.text("CONFIRMED");
  if (r.integer("H_F") == Ordering::NotOrdered) return "済";
  if (!isDelivery(r) || r.integer("H_F") != Ordering::Ordered) return {};
  return r.has("NYUKA_YO_DAY") && !missesDelivery(r, r.day("YOTEI_DAY")) ? "済" : "入荷確認";
}

QString papers(const Row &r) {
  if (isDelivery(r)) return r.integer("NOUHIN_F") == DeliveryNote::Due ? "納品書確認" : "済";
  return r.integer("HIKIAGE_F") == PickupNote::Due ? "引上書確認" : "済";
}

void describe(RowSet &rows) {
  rows.keep("CONFIRMED", Kind::Text);
  rows.compute("NAIYOU2", Kind::Text, purpose);
  rows.compute("HAXTUTIXYU", Kind::Text, ordering);
  rows.compute("BIKOU", Kind::Text, arrival);
  rows.compute("bikou2", Kind::Text, papers);
  rows.compute("KANRIXYOU", Kind::Text, [](const Row &r) { return QString(isDone(r) ? "完了済" : ""); });
  limitDay(rows, plannedDay("YOTEI_DAY").needed("予定日が、入力されていません"));
  rows.check("YOTEI_DAY", [](const Row &r, const Value &day) {
    const bool starts = isDelivery(r) && r.integer("KENMEI_F") == Business::Rental && r["YOTEI_DAY"] != day;
    if (starts && std::get<QDate>(day) < Cycle::read().openMonth().first())
      throw Refused("配送日が、確定済みの月の日付けになっています。" + claimedApart, "YOTEI_DAY");
  });
  limitTime(rows, "TIME2");
  rows.check("TIME2", [](const Row &r, const Value &time) {
    const bool works = r.integer("KENMEI_F") == Business::Renovation;  // their starting time has less room
    refuseAny({{!works && isEmpty(time), "時間が、入力されていません", "TIME2"}});
    if (works && display(time).size() > 8) throw Unfit("8文字以内で入力してください", "TIME2");
  });
}

// The times that the row's voucher or pickup offers, too
void changeTime(Listing &l, const Row &r) {
  const bool works = r.integer("KENMEI_F") == Business::Renovation;
  chooseTime(l, "時間",
      works           ? texts({"AM", "PM"})
      : isDelivery(r) ? timesOfDay()
                      : texts({"AM", "PM", "連絡待ち", "未定"}),
      [&l](const Value &time) { l.set("TIME2", time); });
}

void changeOrder(Listing &l, const Row &r) {
  if (!isDelivery(r)) return;
  hand(r, {{"DEN_NO", &dmdata.dmDEN_NO}, {"SUB_NO", &dmdata.dmSUB_NO}, {"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE},
              {"YOTEI_DAY", &dmdata.dmSENTAKU_DAY1}});
  if (!l.show<THAXTUTIYU_TANDOKUHENYOTEI>(&l)) return;
  l.set("H_F", dmdata.dmH_F == Ordering::Ordered ? Ordering::Ordered : Ordering::NotOrdered);
  if (dmdata.dmNYUKAYOTEO_DAY.isNull()) return;
  l.set("NYUKA_YO_DAY", dmdata.dmNYUKAYOTEO_DAY);
  l.set("CONFIRMED", "OK");
}

const Field done{"完了", "KANRIXYOU", 7}, day{"予定日", "YOTEI_DAY", 11}, voucher{"伝票番号", "DEN_NO", 10},
    hour{"時間", "TIME2", 9}, staff{"担当", "SYAIN", 11}, user{"コード", "HON_CODE", 7},
    what{"内容", "NAIYOU2", 14}, arrives{"入荷予定日", "NYUKA_YO_DAY", 11};

QList<Field> onPaper(const QString &time, const QString &place) {
  return {day, {time, "TIME2", 8}, voucher, what, {"引上依頼", "HIKITANTOU2", 15}, {place, "H_NAME", 14},
      {"配送先住所", "H_ADDRESS", 32}, {"商コード", "SYOHIN_CODE", 8}, {"商品名", "HINMEI", 24}, arrives,
      {"入荷確認", "BIKOU", 8}, {"納品発行", "bikou2", 10}};
}

List schedule(
    const QString &title, const QString &condition, const QList<Field> &first, const QString &whose = {}) {
  const QString days = fromTo(dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2);
  return {
      .title = title,
      .period = "選択期間　" + days + whose,
      .rows = trips.arg(condition).arg(goesOn),
      .with = goingCodes + Parameters{{"FIRST", dmdata.dmKIKAN_DAY1}, {"LAST", dmdata.dmKIKAN_DAY2},
                               {"STAFF", dmdata.dmSYAINCODE}, {"FETCHED", Trip::PickedUp},
                               {"OUTSTANDING", TripState::Outstanding}, {"WORKS", Business::Renovation},
                               {"DISCOUNT", LineKind::Discount}, {"COMPLETED", Progress::Completed},
                               {"ISSUED", PickupNote::Issued}, {"TO_SHOP", Shipping::ToShop}},
      .sortedBy = {"YOTEI_DAY", "DEN_NO", "TIME2", "SYAINCODE", "SUB_INDEX"},
      .prepare = describe,
      .columns = first + QList<Field>{what, {"引上依頼", "HIKITANTOU2", 12}, {"引上先", "HIKINAIYOU2", 9},
                             user, {"配送・引上先", "H_NAME", 14}, {"配送・引上住所", "H_ADDRESS", 26},
                             {"品名", "HINMEI", 20}, {"区分", "HAXTUTIXYU", 9}, arrives},
      .tone = [](const Row &r) { return isDone(r) ? Tone::Done : Tone::Plain; },
      .open = [](Listing &l,
                  const Row &r) { openRecord(&l, voucherLink(r.integer("KENMEI_F"), r.integer("DEN_NO"))); },
      .cellButtons = {{"DEN_NO", changeOrder}},
      .keeps = true,
  };
}

void drop(RowSet &trips, const Row &gone) {
  for (int i = trips.size() - 1; i >= 0; --i)
    if (trips[i]["SUB_NO"] == gone["SUB_NO"] && trips[i]["C_F"] == gone["C_F"]) trips.remove(i);
}

// Whoever moves a delivery away from its goods, or a pickup that their supplier makes, is told and calls him.
// A trip that is no more isn't printed either.
bool editTrips(QWidget *owner, List l) {
  RowSet *shown = nullptr;
  l.write = [&shown](Transaction &t, const Edited &trip) {
    takeMovedBack(t, shown->edited());
    if (!moveTrip(t, trip)) drop(*shown, trip);
  };
  l.cellButtons << CellButton{"TIME2", changeTime};
  Listing s(owner, l);
  shown = &s.rows;
  s.rows.rule("YOTEI_DAY", [&s](int row) {
    Row moved = s.rows[row];
    if (moved.integer("MITUMORI_F") == Stage::DemoOrdered)
      moved.set("DEMO_KANRIXYOU_DAY", {});  // it hasn't come, whatever its completion says
    const QDate before = moved.day("PLANNED"), day = moved.day("YOTEI_DAY");
    const QString supplier = isDelivery(moved) ? supplierToTell(moved, before, day)
                                               : fetcherToTell(moved, before, day),
                  why = !isDelivery(moved)            ? "引上日が変わります"
                        : !missesDelivery(moved, day) ? "入荷予定日も、配送日と一緒に変わります"
                        : arrivesLate(moved, day) ? lateArrival(moved)
                                                  : "入荷予定日が、納品日と違う日付けになっています";
    QStringList told;
    if (!supplier.isEmpty()) told << why + "。\n仕入先に連絡してください。\n" + supplier;
    if (!told.isEmpty()) soon(&s, [&s, all = told.join("\n\n")] { s.message(all); });
  });
  s.arrange(s.body(s.button(l.closeCaption, [&s] {
    if (s.store()) s.accept();
  })));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

// What was moved is written first, and stands on its new day.
Action printAndClose(
    const QString &caption, const QString &title, const QString &period, const QList<Field> &columns) {
  return {caption, [=](Listing &l) {
            if (!l.store()) return;
            l.rows.order("YOTEI_DAY");
            const QHeaderView *titles = l.grid->horizontalHeader();
            l.rows.sort(titles->sortIndicatorSection(), titles->sortIndicatorOrder());
            preview(l, {title, period, columns});
            l.accept();
          }};
}
}  // namespace

SCREEN(Thaisouyofrm3) {
  List l = schedule("納品・引上予定表", stillOpen + " and Y.SYAIN_CODE = :STAFF",
      {done, editable(day), voucher, editable(hour)}, "　　担当　" + dmdata.dmSYAIN);
  l.buttons = {printAndClose("印刷終了", l.title, l.period, onPaper("予定時間", "配送先"))};
  return editTrips(owner, l);
}

SCREEN(Thaisouyofrm2) {
  List l =
      schedule("納品・引上予定表（全社）", stillOpen, {done, editable(day), voucher, editable(hour), staff});
  l.buttons = {
      printAndClose("印刷終了", "納品・引上予定表", l.period, onPaper("予定時間", "配送先名") << staff)};
  l.searches = {searchByStaff()};
  l.closeCaption = "終了";
  return editTrips(owner, l);
}

SCREEN(Thaisouyo_KAKO_FRM) {
  List l = schedule("納品・引上全検索（完了済含）", "true", {done, day, hour, staff, voucher});
  l.buttons = {printAndClose("印刷", "納品・引上全検索", l.period,
      onPaper("予時間", "配送先名") << user << Field{"被保険者番号", "HIHOKENNNO"} << staff)};
  l.searches = {searchByStaff(), searchByInsuredNumber("HIHOKENNNO", "被保険番号"),
      searchByCode("コード番号が、入力されていません"),
      {"伝票番号", "DEN_NO", "伝票番号が、入力されていません"}};
  l.note = "※納品済含全検索";
  return list(owner, l);
}
