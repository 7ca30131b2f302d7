#include "cancellation.h"

#include "activity/schedule.h"
#include "app/working_dates.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "vouchers/booking.h"
#include "vouchers/purchase.h"
#include "vouchers/selling.h"
#include "vouchers/trips.h"

void refusePaid(const Row &header) {
  if (header.integer("NYUKIN_GOUKEI"))
    throw Refused(
        "取り消し予定の伝票は、入金処理済みです。入金を取り消した後売上取り消し処理をおこなってください。");
}

void refuseFollowed(const Row &header) {
  const qint64 next = connection->integer(
      "select DEN_NO from DEN_KANRYOU where MOTO_DEN_NO = :NO", {{"NO", header["DEN_NO"]}});
  if (next)
    throw Refused(QString("この伝票に続く赤黒伝票（伝票番号 %1）を、先に削除してください。").arg(next));
}

static bool completedBy(const Row &header, const Cycle &cycle) {
  return header.integer("KANRIXYOU_F") == Progress::Completed && cycle.isClosed(header.day("KANRIXYOU_DAY"));
}

bool inClosedMonth(const Row &header) { return completedBy(header, Cycle::read()); }

// Nobody owes anything for it any more, and nothing is ordered or delivered.
static void markCancelled(Transaction &t, const Row &header) {
  const Parameters given{{"NO", header["DEN_NO"]}, {"CANCELLED", Stage::Cancelled}};
  const Row now = t.row("select MITUMORI_F, NYUKIN_GOUKEI from DEN_MAIN where DEN_NO = :NO", given);
  refusePaid(now);
  if (now.integer("MITUMORI_F") == Stage::Cancelled) throw Refused("伝票は、すでに取り消しされています。");
  billApart(t, header["DEN_NO"]);
  t.run(
      "update DEN_MAIN set MITUMORI_F = :CANCELLED, TXYUSI_DAY = :TODAY, NYURIXYOKU_DAY = :TODAY,"
      " NYUKIN_F = null where DEN_NO = :NO",
      given);
  dropCollection(t, header);
  for (const QString table : {"HAISOU_YOTEI", "HAXTUTIXYU_T"})
    t.run("delete from " + table + " where DEN_NO = :NO", given);
}

// Its sale counts again, so it must be possible to pay and collect it, or to cancel it once more. Its
// customer may have got another bill since: he is invoiced anew.
static void restoreSource(Transaction &t, const Row &red) {
  const Parameters given{{"NO", red["MOTO_DEN_NO"]}, {"RED", red["DEN_NO"]}, {"CANCELLED", Stage::Cancelled},
      {"ORDERED", Stage::Ordered}, {"UNPAID", Settlement::Unpaid}, {"DUE", Invoice::Due}};
  revise(t, "DEN_MAIN", "DEN_NO = :NO", given);
  t.run("update DEN_MAIN set NOUHIN_INF = :DUE where DEN_NO = :NO and NOUHIN_INF is not null", given);
  if (t.run("update DEN_MAIN set MITUMORI_F = :ORDERED, TXYUSI_DAY = null, NYUKIN_F = :UNPAID"
            " where DEN_NO = :NO and MITUMORI_F = :CANCELLED",
          given)) {
    t.run("update HAXTUTIXYU_T set DEN_NO = :NO where DEN_NO = :RED", given);
    planTrips(t, red["MOTO_DEN_NO"]);
  }
  planCollection(t, red["MOTO_DEN_NO"]);
}

void deleteSold(Transaction &t, const Row &header) {
  if (completedBy(header, Cycle::locked(t))) throw Refused("完了日が閉め日以前の伝票は、削除できません。");
  lockAsRead(t, "DEN_MAIN", header);
  refuseFollowed(header);
  if (header.integer("AKA_KURO_F") == Colour::Red) restoreSource(t, header);
  const Rows due =
      t.rows("select SUB_NO from HAISOU_YOTEI where DEN_NO = :NO and C_F = :DELIVERY and YOTEI_DAY > :TODAY",
          {{"NO", header["DEN_NO"]}, {"DELIVERY", Trip::Delivery}});
  markCancelled(t, header);
  // Without a bill of its own it has told who pays its source. The red one has kept who was to pay before.
  if (header.integer("AKA_KURO_F") == Colour::Black && !header.has("NYUKIN_F"))
    collectAs(t, correctedBy(t, header),
        t.row("select * from DEN_MAIN where DEN_NO = :RED", {{"RED", header["MOTO_DEN_NO"]}}));
  const Parameters given{
      {"NO", header["DEN_NO"]}, {"KIND", header["KENMEI_F"]}, {"DELETED", Progress::Deleted}};
  for (const QString table : {"DEN_MAIN", "DEN_SUB"})
    t.run("update " + table + " set KANRIXYOU_F = :DELETED where DEN_NO = :NO", given);
  t.run("delete from RENTARU_URIAGE where DEN_NO = :NO and KENMEI_F = :KIND",
      given);  // a rental's may have its number
  t.run("delete from HAISOU_MASTER where DEN_NO = :NO", given);
  const bool over =
      header.integer("KANRIXYOU_F") == Progress::Completed && header.day("KANRIXYOU_DAY") <= Clock::today();
  if (!over)  // nobody is to drive there
    planVisits(t, header["DEN_NO"]);
  const QString awaited = stillAwaited(t, header["DEN_NO"], due);
  if (!awaited.isEmpty() &&
      t.asks("仕入先への発注は、取り消しましたか。" + awaited +
                 "\n\n伝票を作り直す場合は、新しい伝票で「発注なし」にし、原価はそのままにしてください。",
          "取り消した", "取り消していない"))
    expectNoPurchases(t, header["DEN_NO"], due);
  t.tell(inspectedAlready(t, header["DEN_NO"], due));
  restatePurchases(t, header["HON_CODE"]);  // what its correction had changed
}

void cancelByRed(Transaction &t, const Row &header, qint64 redNumber) {
  writeRedVoucher(t, header, {redNumber});
  t.run(
      "update HAXTUTIXYU_T set DEN_NO = :RED where DEN_NO = :NO",  // which gives them back when it is deleted
      {{"RED", redNumber}, {"NO", header["DEN_NO"]}});
  markCancelled(t, header);
}
