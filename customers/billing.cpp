#include "billing.h"

#include "activity/schedule.h"
#include "app/turns.h"
#include "app/working_dates.h"
#include "codes.h"
#include "handover.h"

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

const Filling billedUser =
    alike("H", "NAME HIHOKENNNO SYAIN") + Filling{{"SYAIN_CODE", "H.SYAINCODE"}, {"ADRESS", "H.ADDRESS"}};
const Filling billAddress = alike("H", "SNAME SYUBIN STATEMONO") + Filling{{"SADRESS", "H.SADDRESS"}};
// Whoever has chosen no way to pay is collected from: a bill must stand on one of the two lists.
const Filling billTerms{{"SIHARAI_F", way},
    {"SIHARAI", QString("(select W.SIHARAI from SIHARAI_T W where W.SIHARAI_F = %1)").arg(way)},
    {"SYUKIN_DAY1", collectionDay}};
const Parameters billCodes{{"CASH", PaymentWay::Collection}, {"DEBIT", PaymentWay::Debit}};

const QString debitTerms = [] {
  QString account;
  for (const char *part : {"GINKOU_MEI", "GINKOU_SYUTENMEI", "GINKOU_YOKINSYURUI", "GINKOU_KOUZANO"})
    account += QString(" || coalesce('　' || nullif(trim(%1), ''), '')").arg(part);
  return "(select replace(" + debitDay + ", '-', '/')" + account +
         " from HON_MASTER where HON_CODE = B.HON_CODE)";
}();

static const QString latestBill = R"(merge into RIYOU_SEIKYUWORK B
    using (select * from HON_MASTER where HON_CODE = :USER) H on B.HON_CODE = H.HON_CODE and B.FIRST_DAY = :F)";

static Rows openBill(Transaction &t, const Value &HON_CODE) {
  return t.rows(QString(R"(
      select B.M_NEN, B.M_TUKI, B.SNAME, B.SIHARAI_F, B.HIKIOTOSI_GAKU, B.M_SEIKYUZAN, %1 DUE_ON, %2 ASKED,
        H.SIHARA_F
      from RIYOU_SEIKYUWORK B join HON_MASTER H on H.HON_CODE = B.HON_CODE
      where B.HON_CODE = :USER and B.FIRST_DAY = :F and B.M_SEIKYUZAN > 0)")
                    .arg(debitDay, askedTerms),
      {{"USER", HON_CODE}, {"F", Month(Cycle::read().closedUntil()).first()}});
}
// The bank may be drawing an older part by a request of its own.
static QString named(const Row &bill) {
  const bool isDrawn = bill.integer("HIKIOTOSI_GAKU");
  return Month(int(bill.integer("M_NEN")), int(bill.integer("M_TUKI"))).text() + "請求分のレンタル料（" +
         (isDrawn ? "引落額 " : "残り ") +
         display(bill[isDrawn ? "HIKIOTOSI_GAKU" : "M_SEIKYUZAN"], Look::Amount) + "円）";
}

static bool takesOverBill(Transaction &t, const Row &before, const Row &now) {
  const QString former = before.text("SNAME"), payer = now.text("SNAME");
  for (const Row &bill : openBill(t, now["HON_CODE"])) {
    if (bill["SNAME"] != before["SNAME"]) return false;
    if (bill.integer("HIKIOTOSI_GAKU")) {
      t.tell(named(bill) + "は、「" + former + "」の分として、銀行に引落を依頼済みです（" +
             display(bill["DUE_ON"]) + "）。\n「" + payer + "」への請求は、次の請求分からです。");
      return false;
    }
    return t.asks("「" + former + "」に請求した" + named(bill) + "があります。\nこれも「" + payer +
                      "」に請求しますか。",
        "「" + payer + "」に請求", "「" + former + "」のまま", true);
  }
  return true;
}

void readdressBill(Transaction &t, const Row &before, const Row &now) {
  const Parameters latest{{"USER", now["HON_CODE"]}, {"F", Month(Cycle::read().closedUntil()).first()},
      {"FORMER", before["SNAME"]}};
  t.run(latestBill + " when matched then update" + setting(billedUser), latest);
  if (!hasOtherPayer(before, now) || takesOverBill(t, before, now))
    t.run(latestBill + " and B.SNAME is not distinct from :FORMER when matched then update" +
              setting(billAddress),
        latest);
}

// A bill that the bank was asked for, or too late for its request, is paid as it was agreed. It may have been
// asked for nothing of this one.
static void tellWhatStands(Transaction &t, const Value &HON_CODE, bool onlyAccount = false) {
  for (const Row &bill : openBill(t, HON_CODE)) {
    const bool isDrawn = bill.integer("SIHARAI_F") == PaymentWay::Debit,
               asked = bill.integer("HIKIOTOSI_GAKU"),
               asNow = isDrawn == (bill.integer("SIHARA_F") == PaymentWay::Debit);
    if (bill.day("DUE_ON") <= Clock::today() || (asNow ? !asked : onlyAccount)) continue;
    t.tell(named(bill) +
           (!isDrawn ? "は、銀行への依頼が済んでいるため、" + display(bill["DUE_ON"]) + "に集金します。"
               : !asked ? "は、この請求分としては、銀行に引落を依頼していません。"
                        : "は、銀行への依頼が済んでいるため、次のとおり引き落とされます。\n" +
                              bill.text("ASKED")) +
           "\n新しい" + (asNow ? "口座・引落日" : "支払方法") + "は、次の請求分からです。");
  }
}

void tellOfFormerAccount(Transaction &t, const Value &HON_CODE) { tellWhatStands(t, HON_CODE, true); }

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
  if (!renewed) return tellWhatStands(t, HON_CODE);
  if (!c.done("RIYOU_SEIKYU_IN_F")) return;
  unscheduleRentalCollections(t, claimed, "CODE = :USER", user);
  planRentalCollections(t, claimed, "HON_CODE = :USER", user);
}

// Each month's request asks only for its own bills.
static QString drawAgain(Transaction &t, const Value &HON_CODE, Month billed) {
  QStringList all;
  for (const Row &bill :
      t.rows("select FIRST_DAY from RIYOU_SEIKYUWORK B where HON_CODE = :USER and SIHARAI_F = :DEBIT and " +
                 debitDay + " <= :TODAY and " + drawableOn(tomorrow) + " > 0 order by FIRST_DAY",
          {{"USER", HON_CODE}, {"DEBIT", PaymentWay::Debit}})) {
    const Month month(bill.day("FIRST_DAY"));
    all << (month < billed ? "「過去引落依頼検索」で" : "「当月引落依頼作成」で") + (month + 1).text() +
               "請求分の";
  }
  return all.isEmpty() ? "集金してください。"
                       : "集金するか、" + all.join("、") + "引落日を変えて、銀行に依頼し直してください。";
}

// What is open, but for what the bank draws on a day that is still to come
static void tellOfOpenDebit(Transaction &t, const Value &HON_CODE, Month billed) {
  for (const Row &bill : t.rows(QString(R"(
      select first 1 NAME, SIHARAI_F, iif(%1 <= :TODAY and %2, HIKIOTOSI_GAKU, 0) UNENTERED,
        M_SEIKYUZAN - iif(%1 > :TODAY, %3, 0) REST
      from RIYOU_SEIKYUWORK B where HON_CODE = :USER order by FIRST_DAY desc)")
                                    .arg(debitDay, debitUnentered, drawableOn(debitDay)),
           {{"USER", HON_CODE}})) {
    if (bill.integer("SIHARAI_F") != PaymentWay::Debit || bill.integer("REST") <= 0) continue;
    const QString name = bill.text("NAME").trimmed(), open = display(bill["REST"], Look::Amount);
    t.tell(
        (bill.integer("UNENTERED")
                ? QString("%1様の請求残は、%2円です。銀行に依頼した%3円は、まだ入金が入力されていません。\n"
                          "引き落とされている場合は、入金を入力してください。引き落とされていない分は、")
                      .arg(name, open, display(bill["UNENTERED"], Look::Amount))
                : QString("%1様の請求残 %2円は、このままでは引き落とされません。\n").arg(name, open)) +
        drawAgain(t, HON_CODE, billed));
  }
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

void collectWhatIsRaised(Transaction &t, qint64 HON_CODE) {
  const auto open = [=, &t] {
    const Rows bill = openBill(t, HON_CODE);
    return bill.isEmpty() ? 0 : bill[0].integer("M_SEIKYUZAN");
  };
  t.lastly(Turn::Debits, HON_CODE, [=, &t, before = open()] {
    const Yen more = open() - before;
    if (more <= 0) return;
    for (const Row &bill : openBill(t, HON_CODE))
      if (bill.integer("SIHARAI_F") == PaymentWay::Debit && bill.has("HIKIOTOSI_GAKU") &&
          bill.day("DUE_ON") > Clock::today())
        t.tell(named(bill) + "は、銀行への依頼より" + display(more, Look::Amount) + "円増えます。\n" +
               askBankAnew + collectWhatLacks);
    collectRentalsAgain(t, HON_CODE);
  });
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
