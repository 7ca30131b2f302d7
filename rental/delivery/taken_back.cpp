// What was completed, and has not taken place.
#include "activity/codes.h"
#include "activity/schedule.h"
#include "app/working_dates.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"
#include "rental/lines/rented_month.h"
#include "rental/lines/stays.h"
#include "rental/pickups/completion.h"
#include "vouchers/benefit.h"
#include "vouchers/booking.h"
#include "vouchers/later.h"
#include "vouchers/line_rules.h"
#include "vouchers/purchase.h"
#include "vouchers/trips.h"

static const Parameters codes{{"COMPLETED", Progress::Completed}, {"ENDED", LineEnd::Ended},
    {"OPEN", PickupState::Open}, {"PICKUP", Trip::Pickup}, {"DELIVERY", Trip::Delivery},
    {"DUE", DeliveryNote::Due}, {"PERFORMED", InspectionState::Performed}, {"DISCOUNT", LineKind::Discount},
    {"DEMO", Stage::DemoOrdered}, {"RENTAL", Business::Rental}, {"SALE", Business::Sale},
    {"WORKS", Business::Renovation}, {"FOR_SALE", Activity::SaleDelivery},
    {"FOR_WORKS", Activity::WorksStart}, {"FOR_DEMO", Activity::DemoDelivery},
    {"FOR_RENTAL", Activity::RentalDelivery}, {"DEMO_PICKUP", Activity::DemoPickup},
    {"RENTAL_PICKUP", Activity::RentalPickup}};

// Goods come, and works are finished.
namespace {
struct Words {
  QString completion, wasDone, isDue, isNotDoneThen, next;
};
}  // namespace
static const Words &wordsOf(const Row &voucher) {
  static const Words goods{"納品完了", "に届いたことになっています。\n届いていない場合だけ、",
      "配送予定日は、", "その日に届かない場合だけ、", "次に届ける時に、"},
      works{"工事完了", "に終わったことになっています。\n終わっていない場合だけ、", "工事の終了予定日は、",
          "その日に終わらない場合だけ、", "工事が終わる時に、"};
  return voucher.integer("KENMEI_F") == Business::Renovation ? works : goods;
}

// Whoever has paid, been claimed for, or given back something had it.
static void refuseUsed(Transaction &t, const Row &v, const Parameters &given) {
  const Cycle cycle = Cycle::locked(t);
  const QString notTakenBack = wordsOf(v).completion + "は、取り消せません。";
  const QDate begun =
      t.row("select min(HAJIME) BEGUN from RENTARU_TYU where DEN_NO = :NO", given).day("BEGUN");
  const auto any = [&](const QString &from) { return t.integer("select count(*) from " + from, given) > 0; };
  refuseAny({
      {begun.isValid() && Month(begun) <= cycle.lastConfirmed(),
          Month(begun).text() + "提供分は、確定済みです。" + notTakenBack + "\n届いていない商品は、「" +
              (hasOpenRecord(v["HON_CODE"], Month(begun)) ? "前月提供内容変更" : "レンタル内容変更") +
              "」で、請求無しで終了してください。\nこれから届ける商品は、新しい伝票を作成してください。"},
      {v.integer("DK_F") == DemoSwitch::Switched, "デモの時から、利用者宅にある商品です。" + notTakenBack},
      {any("DEN_SUB S where DEN_NO = :NO and (END_F = :ENDED"
           " or exists (select 1 from HIKIAGE_ZUMI where SUB_NO = S.NO_ID))"),
          "終了または引上済みの商品があります。" + notTakenBack},
      {any("RENTARU_TENKEN I join DEN_MAIN V on V.HON_CODE = I.HON_CODE and V.TENKEN_NO = I.TENKEN_NO"
           " where V.DEN_NO = :NO and I.KANRIXYOU_F = :PERFORMED"),
          "納品後の点検が、済んでいます。" + notTakenBack},
      {v.integer("NYUKIN_GOUKEI") != 0, "入金処理済みです。入金を取り消してから、もう一度変更してください。"},
      {v.integer("AKA_KURO_F") > Colour::Ordinary || any("DEN_KANRYOU where MOTO_DEN_NO = :NO"),
          "赤黒伝票があります。" + notTakenBack},
  });
  if (v.integer("KENMEI_F") != Business::Rental)
    cycle.refuseClosed(v.day("KANRIXYOU_DAY"), "完了月が閉められました。赤黒伝票で変更してください。");
}

// Works that were finished before they were to begin had begun on that day, too. They end as planned, and so
// does their completion.
static void planWorksAgain(Transaction &t, const Value &DEN_NO) {
  Record h("DEN_MAIN");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO", {{"NO", DEN_NO}});
  const bool hadNotBegun = h["KOUJI_DAY1"] == h["KANRIXYOU_DAY"];
  if (hadNotBegun) h.set("KOUJI_DAY1", h.day("KOUJI_DAY2").addDays(-h.integer("KOUJI_NISUU")));
  h.apply(t);
  planTrips(t, DEN_NO, hadNotBegun ? h.day("KOUJI_DAY1") : QDate());
}

// All that the completion has written for this voucher
static void reopen(Transaction &t, const Value &DEN_NO) {
  const Parameters given = codes + Parameters{{"NO", DEN_NO}};
  Record h("DEN_MAIN");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO", given);
  const bool rental = h.integer("KENMEI_F") == Business::Rental;
  if (!rental) {
    dropCollection(t, h.row());
    clearPayments(h);
    t.run("delete from RENTARU_URIAGE where DEN_NO = :NO and KENMEI_F = " + display(h["KENMEI_F"]), given);
  }
  put(h, 0, {{"KANRIXYOU_F", Progress::Open}, {"NOUHIN_F", DeliveryNote::Due}, {"DEMO_KANRIXYOU_DAY", {}}});
  h.apply(t);

  // What has come of it, or with it, is still inspected, and this may be inspected then, too.
  const Parameters inspection = codes + Parameters{{"NUMBER", h["TENKEN_NO"]}, {"USER", h["HON_CODE"]}};
  if (!t.integer("select count(*) from DEN_MAIN"
                 " where HON_CODE = :USER and TENKEN_NO = :NUMBER and KANRIXYOU_F = :COMPLETED",
          inspection))
    for (const QString forget : {"delete from RENTARU_TENKEN where HON_CODE",
             "delete from NIXTUPOU_YOTEI where CODE", "update DEN_MAIN set TENKEN_NO = null where HON_CODE"})
      t.run(forget + " = :USER and TENKEN_NO = :NUMBER", inspection);

  expectNoPurchases(t, DEN_NO, t.rows("select NO_ID SUB_NO from DEN_SUB where DEN_NO = :NO", given));
  t.run("delete from HIKIAGE_DATA where SUB_NO in (select NO_ID from DEN_SUB where DEN_NO = :NO)", given);
  t.run("delete from HAISOU_YOTEI where DEN_NO = :NO and C_F = :PICKUP", given);
  t.run("delete from DEN_SUB_KEIYAKU where DEN_NO = :NO", given);
  t.run("update HAXTUTIXYU_T set KANRIXYOU_F = null where DEN_NO = :NO", given);
  t.run("update DEN_SUB set KANRIXYOU_F = null, KANRIXYOU_DAY = null, NOUHIN_F = :DUE where DEN_NO = :NO",
      given);
  if (rental) showLife(t, h.integer("HON_CODE"));
  if (h.integer("KENMEI_F") == Business::Renovation) planWorksAgain(t, DEN_NO);
}

// The others have come. They stay completed and are billed alone; the missing ones get a voucher of their
// own, as those that come in a later month do.
using Visits = void(Transaction &, const Value &DEN_NO, const Value &other);
static Value leaveMissing(
    Transaction &t, const Row &header, const QList<qint64> &missing, Visits &divideVisits) {
  const Parameters given = codes + Parameters{{"NO", header["DEN_NO"]}};
  const bool sold = header.integer("KENMEI_F") != Business::Rental;
  Voucher v;
  if (sold) benefitByLimit(v);
  v.header.load(t, "select * from DEN_MAIN where DEN_NO = :NO", given);
  v.lines.load(t, "select * from DEN_SUB where DEN_NO = :NO order by SUBINDEX", given);
  v.lines.filter([&](const Row &line) { return !missing.contains(line.integer("NO_ID")); });
  const Value other = moveToOwnVoucher(t, v, missing);
  divideVisits(t, header["DEN_NO"], other);
  for (const QString &lines : numberLists(missing))
    t.run("update KAIGAKE_URIAGE_MASTER set DEN_NO = :OTHER where DEN_NO = :NO and SUB_NO in (" + lines + ")",
        given + Parameters{{"OTHER", other}});
  v.totals(v.header, v.lines);
  v.header.apply(t);
  if (sold) {
    writeSalesRow(t, v);
    moveCollection(t, header, v.header.row());
  } else {
    t.run("execute procedure DEN_SUBKEIYAKU(:NO)", given);
  }
  return other;
}

// Works are finished as a whole.
static void takeBack(
    Transaction &t, const Value &DEN_NO, const QList<qint64> &missing, Visits &divideVisits = shareVisits) {
  const Parameters given = codes + Parameters{{"NO", DEN_NO}};
  const Rows found = t.rows("select * from DEN_MAIN where DEN_NO = :NO and KANRIXYOU_F = :COMPLETED", given);
  if (found.isEmpty()) return;  // by a colleague meanwhile
  refuseUsed(t, found[0], given);
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  const bool isWhole = found[0].integer("KENMEI_F") == Business::Renovation ||
                       t.integer(
                           "select count(*) from DEN_SUB where DEN_NO = :NO"
                           " and NEBIKI_F is distinct from :DISCOUNT",
                           given) == missing.size();
  const Value open = isWhole ? DEN_NO : leaveMissing(t, found[0], missing, divideVisits);
  reopen(t, open);
  restatePurchases(t, found[0]["HON_CODE"]);
  const Words &w = wordsOf(found[0]);
  t.tell((isWhole ? "伝票番号 " + display(DEN_NO) + " の" + w.completion + "を、取り消しました。"
                  : "届いていない商品を、伝票番号 " + display(open) + " に移しました。") +
         "\n" + w.next + "もう一度" + w.completion + "にし、書類を印刷してください。");
}

static const QString completed = R"(
    select S.NO_ID, S.DEN_NO, S.KENMEI_F, S.HINMEI, Y.YOTEI_DAY
    from DEN_SUB S join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0
    where Y.C_F = :DELIVERY and S.KANRIXYOU_F = :COMPLETED and %1 order by S.DEN_NO, S.NO_ID)";

static QMap<qint64, QList<qint64>> byVoucher(const QList<Row> &lines) {
  QMap<qint64, QList<qint64>> all;
  for (const Row &line : lines) all[line.integer("DEN_NO")] << line.integer("NO_ID");
  return all;
}

bool canBeTakenBack(const Value &DEN_NO) {
  Transaction t;
  const Parameters given = codes + Parameters{{"NO", DEN_NO}};
  const Rows v = t.rows("select * from DEN_MAIN where DEN_NO = :NO and KANRIXYOU_F = :COMPLETED", given);
  try {
    if (!v.isEmpty()) refuseUsed(t, v[0], given);
    return !v.isEmpty();
  } catch (const Refused &) { return false; }
}

void takeDeliveryBack(Transaction &t, const Value &DEN_NO) {
  const Parameters given = codes + Parameters{{"NO", DEN_NO}};
  const Rows lines = t.rows(completed.arg("S.DEN_NO = :NO"), given);
  if (lines.isEmpty()) return;  // nothing was delivered for it
  const Row v = t.row("select KENMEI_F, KANRIXYOU_DAY from DEN_MAIN where DEN_NO = :NO", given);
  const Words &w = wordsOf(v);
  QDate last;
  for (const Row &line : lines) last = qMax(last, line.day("YOTEI_DAY"));
  const bool works = v.integer("KENMEI_F") == Business::Renovation;
  if (works) last = v.day("KANRIXYOU_DAY");  // they began then
  const bool isOver = works ? last <= Clock::today() : last < Clock::today();
  t.confirm(w.completion + "取消",
      "伝票番号 " + display(DEN_NO) + " は、" + w.completion + "済みです。\n" +
          (isOver ? display(last) + w.wasDone : w.isDue + display(last) + "です。\n" + w.isNotDoneThen) +
          w.completion + "を取り消してください。");
  for (const auto &[voucher, missing] : byVoucher(lines).asKeyValueRange()) takeBack(t, voucher, missing);
}

void takeItemsBack(Transaction &t, const QList<qint64> &lines) {
  Rows found;
  for (const QString &some : numberLists(lines))
    found += t.rows(completed.arg("S.NO_ID in (" + some + ")"), codes);
  QString goods, works;
  for (const Row &line : found)
    (line.integer("KENMEI_F") == Business::Renovation ? works : goods) +=
        "\n" + display(line["YOTEI_DAY"]) + "　" + line.text("HINMEI");
  if (!goods.isEmpty())
    t.confirm("納品完了取消", "次の商品は、納品完了済みです。" + goods +
                                  "\n\n配送日を変更すると、納品完了を取り消します。\n"
                                  "届いていない場合だけ、変更してください。");
  if (!works.isEmpty())
    t.confirm("工事完了取消", "次の工事は、完了済みです。" + works +
                                  "\n\n予定日を変更すると、伝票全体の工事完了を取り消します。\n"
                                  "終わっていない場合だけ、変更してください。");
  for (const auto &[voucher, missing] : byVoucher(found).asKeyValueRange()) takeBack(t, voucher, missing);
}

void takeVisitBack(Transaction &t, const Value &HON_CODE, qint64 action, QDate day) {
  const Parameters given = codes + Parameters{{"USER", HON_CODE}, {"ACTION", action}, {"DAY", day}};
  const Rows came = t.rows(completed.arg(R"(
        S.HON_CODE = :USER and Y.YOTEI_DAY = :DAY
        and :ACTION = case when S.KENMEI_F = :SALE then :FOR_SALE when S.KENMEI_F = :WORKS then :FOR_WORKS
          when S.MITUMORI_F = :DEMO then :FOR_DEMO else :FOR_RENTAL end)"),
      given);
  const Rows fetched = t.rows(R"(
      select SUB_NO, HINMEI from HIKIAGE_ZUMI
      where HON_CODE = :USER and JITU_HIKI_DAY = :DAY
        and :ACTION = iif(MITUMORI_F = :DEMO, :DEMO_PICKUP, :RENTAL_PICKUP) order by NO_ID)",
      given);
  const bool isOneVoucher = byVoucher(came).size() < 2;
  QStringList all;
  for (const Row &line : came)
    all << line.text("HINMEI") + (isOneVoucher ? "" : "（伝票番号 " + display(line["DEN_NO"]) + "）");
  for (const Row &pickup : fetched) all << pickup.text("HINMEI") + "（引上）";
  if (all.isEmpty()) return;
  const Row user = t.row("select NAME from HON_MASTER where HON_CODE = :USER", given);
  Question q{Question::Which,
      user.text("NAME") + "様の次の" +
          (action == Activity::WorksStart
                  ? "工事は、完了済みです。\nまだ終わっていないものを選択してください。"
                  : "商品は、" + display(day) +
                        "に完了済みです。\nまだ届いていない、または引き上げていないものを選択してください。"),
      all};
  for (int i = 0; i < all.size(); ++i) q.unasked << i;
  QList<Row> missing;
  QList<qint64> stillThere;
  for (const int i : day > Clock::today() ? q.unasked : t.answer(q))
    if (i < came.size())
      missing << came[i];
    else
      stillThere << fetched[i - came.size()].integer("SUB_NO");
  for (const auto &[voucher, lines] : byVoucher(missing).asKeyValueRange()) try {
      takeBack(t, voucher, lines, giveVisits);
    } catch (const Refused &why) { t.tell("伝票番号 " + display(voucher) + "：" + why.what()); }
  reopenPickups(t, stillThere);
}
