#include "billing.h"

#include "activity/schedule.h"
#include "app/working_dates.h"
#include "codes.h"

// Each follows the last day of the month before.
static QString dayAfter(const QString &before, const QString &last) {
  return QString(R"(
      case
        when H.SYUKIN = '月末' then %2
        when trim(H.SYUKIN) similar to '0?[1-9]|[1-3][0-9]'
          then minvalue(%1 + cast(H.SYUKIN as integer), %2)
      end)")
      .arg(before, last);
}
const QString collectionDay = [] {
  const QString served = "cast(:L as date)", claimed = "cast(:M_LAST as date)",
                next = "(dateadd(1 month to " + claimed + " + 1) - 1)";
  const QString usual = dayAfter(served, claimed);
  return "iif(" + usual + " <= :TODAY, " + dayAfter(claimed, next) + ", " + usual + ")";
}();

static const QString way = "iif(H.SIHARA_F = :DEBIT, :DEBIT, :CASH)";

const Filling billAddress =
    alike("H", "NAME SNAME HIHOKENNNO SYAIN SYUBIN STATEMONO") +
    Filling{{"SYAIN_CODE", "H.SYAINCODE"}, {"ADRESS", "H.ADDRESS"}, {"SADRESS", "H.SADDRESS"}};
// Whoever has chosen no way to pay is collected from: a bill must stand on one of the two lists.
const Filling billTerms{{"SIHARAI_F", way},
    {"SIHARAI", QString("(select W.SIHARAI from SIHARAI_T W where W.SIHARAI_F = %1)").arg(way)},
    {"SYUKIN_DAY1", collectionDay}};
const Parameters billCodes{{"CASH", PaymentWay::Collection}, {"DEBIT", PaymentWay::Debit}};

static const QString latestBill = R"(merge into RIYOU_SEIKYUWORK B
    using (select * from HON_MASTER where HON_CODE = :USER) H on B.HON_CODE = H.HON_CODE and B.FIRST_DAY = :F)";

void readdressBill(Transaction &t, const Value &HON_CODE) {
  t.run(latestBill + " when matched then update" + setting(billAddress),
      {{"USER", HON_CODE}, {"F", Month(Cycle::read().closedUntil()).first()}});
}

void renewBillTerms(Transaction &t, const Value &HON_CODE) {
  const Cycle c = Cycle::locked(t);
  const Month billed(c.closedUntil()), claimed = billed + 1;
  const Parameters user{{"USER", HON_CODE}};
  const bool renewed = t.run(QString(R"(%1
      and coalesce(B.SYUKIN_DAY1, :M_LAST) > :TODAY
      and B.HIKIOTOSI_GAKU is null
      and (H.SIHARA_F is distinct from :DEBIT or not exists (
        select 1 from RIYOU_SEIKYUWORK where FIRST_DAY = :F and HIKIOTOSI_GAKU is not null))
      when matched then update %2)")
                                 .arg(latestBill, setting(billTerms)),
      user + billCodes + Parameters{{"F", billed.first()}, {"L", billed.last()}, {"M_LAST", claimed.last()}});
  if (!renewed || !c.done("RIYOU_SEIKYU_IN_F")) return;
  unscheduleRentalCollections(t, claimed, "CODE = :USER", user);
  planRentalCollections(t, claimed, "HON_CODE = :USER", user);
}

static void tellOfOpenDebit(Transaction &t, const Value &HON_CODE, Month billed) {
  for (const Row &bill : t.rows("select NAME, M_SEIKYUZAN from RIYOU_SEIKYUWORK B"
                                " where HON_CODE = :USER and FIRST_DAY = :F and SIHARAI_F = :DEBIT and " +
                                    debitDay + " <= :TODAY and M_SEIKYUZAN > 0",
           {{"USER", HON_CODE}, {"F", billed.first()}, {"DEBIT", PaymentWay::Debit}}))
    t.tell(
        QString("%1様の引落日を過ぎているため、請求残 %2円は、このままでは引き落とされません。\n"
                "集金するか、引落日を変えて、銀行に依頼し直してください。")
            .arg(bill.text("NAME").trimmed(), display(bill["M_SEIKYUZAN"], Look::Amount)));
}

void collectRentalsAgain(Transaction &t, const Value &HON_CODE) {
  const Cycle c = Cycle::locked(t);
  tellOfOpenDebit(t, HON_CODE, Month(c.closedUntil()));
  if (!c.done("RIYOU_SEIKYU_IN_F")) return;
  const Month claimed = Month(c.closedUntil()) + 1;
  const Parameters user{{"USER", HON_CODE}};
  if (t.integer("select count(*) from NIXTUPOU_YOTEI"
                " where CODE = :USER and YOTEI_COUDOU_CODE = :ACTION and YOTEI_DAY > :TODAY",
          user + Parameters{{"ACTION", Activity::RentalCollection}}))
    return;
  // On an earlier day nobody went, as he had paid. Today somebody may be on his way.
  unscheduleRentalCollections(t, claimed, "CODE = :USER and (YOTEI_DAY = :TODAY) is not true", user);
  planRentalCollections(t, claimed, "HON_CODE = :USER", user, Clock::today().addDays(1));
}

void planRentalCollections(
    Transaction &t, Month claimed, const QString &whose, const Parameters &given, QDate from) {
  const Parameters p =
      given + billCodes +
      Parameters{{"M_NEN", claimed.year}, {"M_TUKI", claimed.month}, {"ACTION", Activity::RentalCollection}};
  QSet<qint64> planned, onHisWay;
  for (const Row &visit : t.rows("select CODE, YOTEI_DAY from NIXTUPOU_YOTEI"
                                 " where YOTEI_COUDOU_CODE = :ACTION and M_NEN = :M_NEN and M_TUKI = :M_TUKI",
           p))
    (from == Clock::today() || visit.day("YOTEI_DAY") >= from ? planned : onHisWay) << visit.integer("CODE");
  Batch batch;
  for (const Row &bill : t.rows("select HON_CODE, NAME, HIHOKENNNO, SYAIN, SYAIN_CODE, SYUKIN_DAY1"
                                " from RIYOU_SEIKYUWORK where M_NEN = :M_NEN and M_TUKI = :M_TUKI"
                                " and SIHARAI_F = :CASH and M_SEIKYUZAN > 0 and " +
                                    whose + " order by HON_CODE + 0",
           p))
    if (const qint64 user = bill.integer("HON_CODE"); !planned.contains(user)) {
      const QDate agreed = bill.day("SYUKIN_DAY1");  // may be over before the bills are ready
      const QDate day = onHisWay.contains(user) ? from : agreed.isValid() ? qMax(agreed, from) : agreed;
      scheduleRentalCollection(batch, concerned(bill), day, claimed);
    }
  batch.run(t);
}
