// What was completed, and has not taken place.
#include "activity/codes.h"
#include "activity/schedule.h"
#include "app/working_dates.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"
#include "rental/lines/stays.h"
#include "rental/pickups/completion.h"
#include "vouchers/booking.h"
#include "vouchers/line_rules.h"

static const Parameters codes{{"COMPLETED", Progress::Completed}, {"ENDED", LineEnd::Ended},
    {"OPEN", PickupState::Open}, {"PICKUP", Trip::Pickup}, {"DELIVERY", Trip::Delivery},
    {"DUE", DeliveryNote::Due}, {"NEW", PurchaseCause::New}, {"VOUCHER", PurchaseSource::Voucher},
    {"AWAITED", PurchaseCheck::Awaited}, {"PLANNED", InspectionState::Planned},
    {"FIRST", Activity::FirstInspection}, {"DEMO", Stage::DemoOrdered}, {"SALE", Business::Sale},
    {"WORKS", Business::Renovation}, {"FOR_SALE", Activity::SaleDelivery},
    {"FOR_WORKS", Activity::WorksStart}, {"FOR_DEMO", Activity::DemoDelivery},
    {"FOR_RENTAL", Activity::RentalDelivery}, {"DEMO_PICKUP", Activity::DemoPickup},
    {"RENTAL_PICKUP", Activity::RentalPickup}};

static const QString notTakenBack = "納品完了は、取り消せません。";

// Whoever has paid, been claimed for, or given back something had it.
static void refuseUsed(Transaction &t, const Row &v, const Parameters &given) {
  const Cycle cycle = Cycle::locked(t);
  const QDate begun =
      t.row("select min(HAJIME) BEGUN from RENTARU_TYU where DEN_NO = :NO", given).day("BEGUN");
  const bool isOver = t.integer(R"(
      select count(*) from DEN_SUB S where DEN_NO = :NO
        and (END_F = :ENDED or exists (select 1 from HIKIAGE_ZUMI where SUB_NO = S.NO_ID)))",
      given);
  refuseAny({
      {begun.isValid() && Month(begun) <= cycle.lastConfirmed(),
          Month(begun).text() + "提供分は、確定済みです。" + notTakenBack + claimedApart},
      {v.integer("DK_F") == DemoSwitch::Switched, "デモの時から、利用者宅にある商品です。" + notTakenBack},
      {isOver, "終了または引上済みの商品があります。" + notTakenBack},
      {v.integer("NYUKIN_GOUKEI") != 0, "入金処理済みです。入金を取り消してから、もう一度変更してください。"},
      {v.integer("AKA_KURO_F") > Colour::Ordinary ||
              t.integer("select count(*) from DEN_KANRYOU where MOTO_DEN_NO = :NO", given),
          "赤黒伝票があります。" + notTakenBack},
  });
  if (v.integer("KENMEI_F") != Business::Rental)
    cycle.refuseClosed(v.day("KANRIXYOU_DAY"), "完了月が閉められました。赤黒伝票で変更してください。");
}

static void takeBack(Transaction &t, const Value &DEN_NO) {
  const Parameters given = codes + Parameters{{"NO", DEN_NO}};
  Record h("DEN_MAIN");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO and KANRIXYOU_F = :COMPLETED", given);
  if (!h.size()) return;
  refuseUsed(t, h.row(), given);
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  const bool rental = h.integer("KENMEI_F") == Business::Rental;
  if (!rental) {
    dropCollection(t, h.row());
    clearPayments(h);
    t.run("delete from RENTARU_URIAGE where DEN_NO = :NO and KENMEI_F = " + display(h["KENMEI_F"]), given);
  }
  const Parameters inspection{{"NUMBER", h["TENKEN_NO"]}, {"USER", h["HON_CODE"]}};
  put(h, 0,
      {{"KANRIXYOU_F", Progress::Open}, {"NOUHIN_F", DeliveryNote::Due}, {"DEMO_KANRIXYOU_DAY", {}},
          {"TENKEN_NO", {}}});
  h.apply(t);

  // The inspection of several vouchers that came together is that of the others, too.
  for (const auto &[table, user] : {std::pair("RENTARU_TENKEN", "HON_CODE"), {"NIXTUPOU_YOTEI", "CODE"}})
    t.run(QString("delete from %1 where %2 = :USER and TENKEN_NO = :NUMBER and not exists ("
                  "select 1 from DEN_MAIN where HON_CODE = :USER and TENKEN_NO = :NUMBER)")
              .arg(table, user),
        inspection);
  t.run(R"(
      delete from KAIGAKE_URIAGE_MASTER P
      where SUB_NO in (select NO_ID from DEN_SUB where DEN_NO = :NO) and DEN_NO = :NO and K_F = :NEW
        and TAN_H_F = :VOUCHER and KAKUNIN_F = :AWAITED and KENSYU_DAY is null
        and M_ZEINUKI_SIIRE2 = M_ZEINUKI_SIIRE)",
      given);
  t.run("delete from HIKIAGE_DATA where SUB_NO in (select NO_ID from DEN_SUB where DEN_NO = :NO)", given);
  t.run("delete from HAISOU_YOTEI where DEN_NO = :NO and C_F = :PICKUP", given);
  t.run("delete from DEN_SUB_KEIYAKU where DEN_NO = :NO", given);
  t.run("update HAXTUTIXYU_T set KANRIXYOU_F = null where DEN_NO = :NO", given);
  t.run("update DEN_SUB set KANRIXYOU_F = null, KANRIXYOU_DAY = null, NOUHIN_F = :DUE where DEN_NO = :NO",
      given);
  if (rental) showLife(t, h.integer("HON_CODE"));
  t.tell("伝票番号 " + display(DEN_NO) +
         " の納品完了を、取り消しました。\n届いた時に、もう一度納品完了にし、書類を印刷してください。");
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
  t.confirm("納品完了取消",
      "伝票番号 " + display(DEN_NO) +
          " は、納品完了済みです。\n商品が届いていない場合だけ、納品完了を取り消してください。");
  takeBack(t, DEN_NO);
}

void takeVisitBack(Transaction &t, const Value &HON_CODE, qint64 action, QDate day) {
  const Parameters given = codes + Parameters{{"USER", HON_CODE}, {"ACTION", action}, {"DAY", day}};
  const Rows came = t.rows(R"(
      select Y.DEN_NO, min(S.HINMEI) HINMEI from DEN_SUB S join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0
      where S.HON_CODE = :USER and Y.C_F = :DELIVERY and Y.YOTEI_DAY = :DAY and S.KANRIXYOU_F = :COMPLETED
        and :ACTION = case when S.KENMEI_F = :SALE then :FOR_SALE when S.KENMEI_F = :WORKS then :FOR_WORKS
          when S.MITUMORI_F = :DEMO then :FOR_DEMO else :FOR_RENTAL end
      group by 1)",
      given);
  const Rows fetched = t.rows(R"(
      select SUB_NO, HINMEI from HIKIAGE_ZUMI
      where HON_CODE = :USER and JITU_HIKI_DAY = :DAY
        and :ACTION = iif(MITUMORI_F = :DEMO, :DEMO_PICKUP, :RENTAL_PICKUP))",
      given);
  QStringList all;
  for (const Row &v : came) all << "伝票番号 " + display(v["DEN_NO"]) + "　" + v.text("HINMEI");
  for (const Row &p : fetched) all << p.text("HINMEI") + "（引上）";
  if (all.isEmpty()) return;
  Question q{Question::Which,
      display(day) + "に完了済みです。まだ届いていない、または引き上げていないものを選択してください。", all};
  for (int i = 0; i < all.size(); ++i) q.unasked << i;
  QList<qint64> lines;
  for (const int i : t.answer(q))
    if (i >= came.size()) {
      lines << fetched[i - came.size()].integer("SUB_NO");
    } else
      try {
        takeBack(t, came[i]["DEN_NO"]);
      } catch (const Refused &why) { t.tell("伝票番号 " + display(came[i]["DEN_NO"]) + "：" + why.what()); }
  reopenPickups(t, lines);
}
