// In this SQL, A is an expected payment from the review's archive, and D its claim.
#include "federation_payment.h"

#include "app/codes.h"
#include "app/days.h"
#include "claims/balance.h"
#include "claims/codes.h"
#include "claims/monthly/runs.h"
#include "claims/review/codes.h"
#include "claims/review/review.h"
#include "platform/database/filling.h"

namespace Payments {

static const QString ofClaimMonth = " where M_NEN = :M_NEN and M_TUKI = :M_TUKI";

static Parameters monthsOfPayment(Month paid) {
  const Month claimed = paid - 1, next = paid + 1;
  return {{"M_NEN", claimed.year}, {"M_TUKI", claimed.month}, {"CLAIMED", claimed.first()},
      {"KN_NEN", paid.year}, {"KN_TUKI", paid.month}, {"PAID_IN", paid.first()}, {"NEXT_NEN", next.year},
      {"NEXT_TUKI", next.month}, {"DONE", CycleStep::Done}};
}

Rows sheetOf(Month claimed) {
  return connection->rows("select * from SINSA_ZOUGEN_MASTER" + ofClaimMonth, monthsOfPayment(claimed + 1));
}

static bool isDone(const Rows &review, const char *step) {
  return !review.isEmpty() && review[0].integer(step) == CycleStep::Done;
}

static Rows sheetOf(Transaction &t, Month claimed) {
  return t.rows("select * from SINSA_ZOUGEN_MASTER" + ofClaimMonth, monthsOfPayment(claimed + 1));
}

// All that the payment will book, so that the two can't differ.
static const QString decided =
    "(select coalesce(sum(HOKENSYA_FUTANGAKU), 0) from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :CLAIMED)";

Yen decidedPayment(Month claimed) {
  return connection->integer("select " + decided + " from rdb$database", monthsOfPayment(claimed + 1));
}

static void requireOpen(const Rows &review) {
  refuseAny({{isDone(review, "SIHARAI_KAKUNIN_F"), "支払い決定登録は、確定済みです"},
      {!isDone(review, "S_KAKUNIN_F"), "国保審査決定処理が、されていません"}});
}

static void requireConfirmable(const Rows &review) {
  refuseAny({{isDone(review, "SIHARAI_KAKUNIN_F"), "支払い決定登録は、確定済みです"},
      {!isDone(review, "SINSA_KAKUNIN_F"), "支払決定内訳が、登録されていません"},
      {isDone(review, "NYUKIN_F"), "当月分は、入金処理済です"}});
}

void requireNoticeOpen(Month claimed) { requireOpen(sheetOf(claimed)); }
void requireNoticeConfirmable(Month claimed) { requireConfirmable(sheetOf(claimed)); }

void registerBreakdown(Transaction &t, Month claimed) {
  Cycle::locked(t);
  requireOpen(sheetOf(t, claimed));
  t.run(QString(R"(
      update SINSA_ZOUGEN_MASTER set SINSA_KAKUNIN_F = :DONE, SINSA_KEXTUEIGAKU = %1, SIHARAI_KEXTUTEI_GAKU = %1
      where M_NEN = :M_NEN and M_TUKI = :M_TUKI)")
            .arg(decided),
      monthsOfPayment(claimed + 1));
}

void confirmNotice(Transaction &t, Month paid) {
  const Month due = Cycle::locked(t).month("SIHARAI_KEXTUTEI");
  requireConfirmable(sheetOf(t, paid - 1));
  if (due != paid) throw Refused("次の支払決定通知は、" + due.text() + "入金分です。");
  const Parameters p = monthsOfPayment(paid);
  t.run("update SINSA_ZOUGEN_MASTER set SIHARAI_KAKUNIN_F = :DONE" + ofClaimMonth, p);
  t.run(
      "update SEIKYU_NYUKIN_HOKAN set NYU_FIRST_DAY = :PAID_IN"
      " where FIRST_DAY = :CLAIMED and HOKENSYA_FUTANGAKU <> 0",
      p);
  t.run(R"(update SERVICEDAY set SIHARAI_KEXTUTEI_NEN = :NEXT_NEN, SIHARAI_KEXTUTEI_TUKI = :NEXT_TUKI,
             SIHARAI_KETU_F = :DONE)",
      p);
}

static void requirePayday(const Cycle &c, Month paid, QDate day) {
  DayWindow received = paymentDay(c);
  received.column = "KOKU_NYUKIN_DAY";
  refuseAny(QList<Case>{{!day.isValid() || day < paid.first(),
                "入金日に誤りがあるもしくは入金日が、入力されていません", received.column}} +
            received.refusals(day));
}

void requireReceipt(Month paid, Yen received, QDate day) {
  const Rows review = sheetOf(paid - 1);
  if (review.isEmpty() || review[0].integer("SIHARAI_KEXTUTEI_GAKU") != received)
    throw Refused(
        "入金額が、支払決定額と違います。確認してください\n\n"
        "国保連に届いていない請求があった場合は、支払決定額で登録し、入金がなかった利用者の入金を"
        "「国保入金訂正」で取り消してください。その提供月は、「臨時伝票作成」の「自己負担分の訂正」で、"
        "もう一度請求できます。",
        "JITU_NYUKINGAKU");
  requirePayday(Cycle::read(), paid, day);
}

// A correction moves the claim to its black record, so it is found by its user and month.
static const QString itsClaim = "D.HON_CODE = A.HON_CODE and D.NEN = A.NEN and D.TUKI = A.TUKI";
static const QString expected =
    "A.FIRST_DAY = :CLAIMED and A.NYU_FIRST_DAY = :PAID_IN and A.HOKENSYA_FUTANGAKU <> 0";

// What the result files have paid already this month is not paid again, unless it was cancelled: then neither
// the payment nor a black row after it stands.
static const QString unpaid = expected + R"( and not exists (
    with recursive PAID as (
      select N.NYUDEN_NO, N.HON_CODE, N.AKA_HENKOUZUMI_F from "NYUKIN-MASTER" N
      where N.HON_CODE = A.HON_CODE and N.NEN + 0 = A.NEN and N.TUKI = A.TUKI
        and N.NYUKIN_DAY2 >= :PAID_IN
        and N.KN_NEN is null
        and N.J_F = decode(A.SIN_KAGO_F, :CLAIM, :AUTOMATIC, :REREVIEW, :AGAIN)
      union all
      select N.NYUDEN_NO, N.HON_CODE, N.AKA_HENKOUZUMI_F from PAID P join "NYUKIN-MASTER" N
        on N.HON_CODE = P.HON_CODE and N.AKA_KURO_MTNYUDEN_NO = P.NYUDEN_NO and N.AKAKURO_F = :BLACK)
    select 1 from PAID where AKA_HENKOUZUMI_F is distinct from :REPLACED))";
static const Parameters paidFromFiles{{"CLAIM", Expected::Claim}, {"AUTOMATIC", Automatic::Claim},
    {"REREVIEW", Expected::Rereview}, {"AGAIN", Automatic::Reviewed}, {"BLACK", PaymentKind::Black},
    {"REPLACED", PaymentMark::TakenBack}};

// What was open on the claim before this payment of its run. The claim has counted a take-back since that
// was decided.
static QString met(const QString &part) {
  return QString(R"((
      coalesce(D.%1_ZAN + sum(iif(A.HENREI_F = :TAKEN_BACK, %2, 0)) over (%3),
        sum(%2) over (%3))
      + %2 - sum(%2) over (%3 order by A.NO_ID)))")
      .arg(part, "coalesce(A." + part + "_SEIKYU, 0)", "partition by A.HON_CODE, A.NEN, A.TUKI");
}

static void writePayments(Transaction &t, const Parameters &p) {
  const QString insurance = "coalesce(A.KOKUHO_SEIKYU, 0)", funds = "coalesce(A.KOUHI_SEIKYU, 0)",
                total = insurance + " + " + funds, insuranceMet = met("KOKUHO"), fundsMet = met("KOUHI");
  const Filling payment =
      alike("A", "HON_CODE NAME NEN TUKI") +
      Filling{{"NYUDEN_NO", "next value for DENWORK_NO"}, {"DEN_NO", "A.D_N"},
          {"SYAIN", "coalesce(D.SYAIN, A.SYAIN)"}, {"SYAINCODE", "coalesce(D.SYAIN_CODE, A.SYAIN_CODE)"},
          {"KOKUHO_SEIKYU", insuranceMet}, {"KOKUHO_NYUKIN", insurance},
          {"KOKUHO_ZAN", insuranceMet + " - " + insurance}, {"KOUHI_SEIKYU", fundsMet},
          {"KOUHI_NYUKIN", funds}, {"KOUHI_ZAN", fundsMet + " - " + funds},
          {"GM_ZENSEIKIXYUZAN", insuranceMet + " + " + fundsMet}, {"M_NYUKINGAKU", total},
          {"M_NYUKINGOUKEI", total}, {"M_SYUKINNEBIKI", "0"}, {"M_SYUKINNSOUSAI", "0"},
          {"GM_SEIKXYUZAN", insuranceMet + " + " + fundsMet + " - (" + total + ")"},
          {"M_NEN", "coalesce(nullif(M.M_NEN, 0), :M_NEN)"},
          {"M_TUKI", "coalesce(nullif(M.M_TUKI, 0), :M_TUKI)"}, {"KN_NEN", ":KN_NEN"},
          {"KN_TUKI", ":KN_TUKI"}, {"NYURIXYOKU_DAY", ":TODAY"}, {"NYUKIN_DAY2", ":DAY"},
          {"HIHOKENNNO", "trim(A.HIHOKENNO)"}, {"HOKENNO", "trim(A.HOKENNO)"}, {"TEKIYOU", "trim(A.BIKOU)"},
          {"KENMEI_F", ":RENTAL"}, {"KOKUHO_F", ":PAYER"}, {"NYUKINSYURUI", "'振込'"},
          {"NYUKINSYURUI_F", ":TRANSFER"}, {"SHON_CODE", ":DEBTOR"},
          {"SNAME", "left('国保連(' || trim(coalesce(A.NAME, '')) || '分)', :ROOM)"},
          {"FURIKOMI_CODE", ":ACCOUNT"}, {"FURIKOMISAKI", "nullif(cast(:ACCOUNT_TEXT as varchar(100)), '')"},
          {"J_F", ":AUTOMATIC"}, {"CRE_F", ":NO_CARD"}};
  const Account account = receivingAccount(Payer::Federation);
  t.run(inserting(R"("NYUKIN-MASTER")", payment,
            QString(R"(
                from SEIKYU_NYUKIN_HOKAN A left join SEIKYU_DATA D on %1
                  left join SERVICE_MASTER M on M.NO_ID = A.D_N
                where %2)")
                .arg(itsClaim, unpaid)),
      p + Parameters{{"RENTAL", Business::Rental}, {"PAYER", Payer::Federation},
              {"TRANSFER", PaidBy::Transfer}, {"DEBTOR", Debtor::Federation},
              {"ROOM", Payment().column("SNAME").length}, {"ACCOUNT", account.code},
              {"ACCOUNT_TEXT", account.text}, {"NO_CARD", Credit::None}, {"TAKEN_BACK", Verdict::TakenBack}});
}

static void markPaid(Transaction &t, const Parameters &p) {
  t.run("update SEIKYU_NYUKIN_HOKAN A set NYUKIN_SYORI_DAY = :TODAY where " + expected, p);
  restateClaims(t, "select A.HON_CODE, A.NEN, A.TUKI from SEIKYU_NYUKIN_HOKAN A where " + expected, p);
  t.run(QString(R"(
      update SINSA_ZOUGEN_MASTER set NYUKIN_F = :DONE, KOKU_NYUKIN_DAY = :DAY, JITU_NYUKINGAKU = (
        select coalesce(sum(coalesce(KOKUHO_SEIKYU, 0) + coalesce(KOUHI_SEIKYU, 0)), 0)
        from SEIKYU_NYUKIN_HOKAN A where %1)
      where M_NEN = :M_NEN and M_TUKI = :M_TUKI)")
            .arg(expected),
      p);
}

static void closeRound(Transaction &t, const Parameters &p) {
  t.run(R"(update SERVICEDAY set KOKU_NYUKIN_NEN = :NEXT_NEN, KOKU_NYUKIN_TUKI = :NEXT_TUKI, CHAN_F = :OVER,
             KOKU_NYUKIN_F = :DONE, K_MENYU_DAY = dateadd(1 month to K_MENYU_DAY))",
      p + Parameters{{"OVER", PaymentRound::Over}});
  reopenSteps(t);
}

void bookFederationPayment(Transaction &t, Month paid, QDate day, const Watcher &progress) {
  const Cycle c = Cycle::locked(t);
  const Rows review = sheetOf(t, paid - 1);
  refuseAny({{c.month("KOKU_NYUKIN") > paid || isDone(review, "NYUKIN_F"), "国保入金処理は、完了済みです"},
      {c.month("KOKU_NYUKIN") < paid, "次の国保入金は、" + c.month("KOKU_NYUKIN").text() + "入金分です。"},
      {!isDone(review, "SIHARAI_KAKUNIN_F"),
          (paid - 1).text() + "請求分の「支払決定通知」を先に登録してください。"}});
  requirePayday(c, paid, day);
  const Parameters p = monthsOfPayment(paid) + Parameters{{"OPEN", ClaimPayment::Open}} + paidFromFiles +
                       Parameters{{"DAY", day}};
  const QList<void (*)(Transaction &, const Parameters &)> steps{writePayments, markPaid, closeRound};
  for (int i = 0; i < steps.size(); ++i) {
    progress(i, int(steps.size()));
    steps[i](t, p);
  }
  progress(int(steps.size()), int(steps.size()));
}

void requireOpen(const Row &claim) {
  if (claim.integer("KOKUKOUHI_ZAN") < 1) throw Refused("入金済みです。");
}

UnitValue openOn(const Row &claim) {
  return {claim.integer("KOKUHO_SEIKYU") - claim.integer("KOKU_NYUKIN"),
      claim.integer("KOUHI_SEIKYU") - claim.integer("KOUHI_NYUKIN")};
}

static void takeBalances(Payment &p, UnitValue open) {
  p.put({{"KOKUHO_SEIKYU", open.insurance}, {"KOUHI_SEIKYU", open.funds}, {"GM_ZENSEIKIXYUZAN", open.total()},
      {"KOKUHO_NYUKIN", p.integer("KOKUHO_NYUKIN")}, {"KOUHI_NYUKIN", p.integer("KOUHI_NYUKIN")}});
}

void takeClaim(Payment &p, const Row &claim, const Account &account) {
  p.take(claim, "HON_CODE NAME HIHOKENNNO ADDRESS TEL TATEMONO SYAIN NEN TUKI M_NEN M_TUKI");
  p.copy(claim, {{"D_N", "DEN_NO"}, {"SYAIN_CODE", "SYAINCODE"}, {"HOKENO", "HOKENNO"}});
  p.put({{"SNAME", ("国保連(" + claim.text("NAME").trimmed() + "分)").left(p.column("SNAME").length)},
      {"SHON_CODE", Debtor::Federation}, {"KENMEI_F", Business::Rental}, {"KOKUHO_F", Payer::Federation},
      {"NYUKINSYURUI", "振込"}, {"NYUKINSYURUI_F", PaidBy::Transfer}});
  p.setAccount(account);
  takeBalances(p, openOn(claim));
}

void finishClaimPayment(Payment &p) {
  const Row r = p.row();
  const auto atInsurance = [](Case c) { return Case{c.holds, c.message, "KOKUHO_NYUKIN"}; };
  refuseAny({needs(r, "NYUKIN_DAY2", "入金日が入力されていません。"), lacksStaff(r),
      atInsurance(exceedsBalance(r)), atInsurance(lacksAmount(r))});
}

using OpenClaims = std::map<std::pair<Month, qint64>, UnitValue>;  // by service month and user

// Each payment takes its claim's balances as they stand by then.
static void lower(OpenClaims &open, Payment &p) {
  const auto its = open.find({servedIn(p.row()), p.integer("HON_CODE")});
  if (its == open.end()) return;
  const Yen insurance = p.integer("KOKUHO_NYUKIN"), funds = p.integer("KOUHI_NYUKIN");
  takeBalances(p, its->second);
  its->second = {its->second.insurance - insurance, its->second.funds - funds};
}

static OpenClaims openClaims(Transaction &t, const QList<Row> &payments) {
  QMap<Month, QList<qint64>> users;
  for (const Row &p : payments) users[servedIn(p)] << p.integer("HON_CODE");
  OpenClaims open;
  for (const auto &[served, all] : users.asKeyValueRange())
    for (const QString &some : numberLists(all))
      for (const Row &claim : t.rows(QString(R"(
          select HON_CODE, KOKUHO_SEIKYU, KOUHI_SEIKYU, KOKU_NYUKIN, KOUHI_NYUKIN from SEIKYU_DATA
          where NEN = :NEN and TUKI = :TUKI and HON_CODE in (%1))")
                                         .arg(some),
               {{"NEN", served.year}, {"TUKI", served.month}}))
        open[{served, claim.integer("HON_CODE")}] = openOn(claim);
  return open;
}

QList<Row> bookClaimPayments(Transaction &t, const QList<Row> &entered) {
  const QList<Row> payments = beginBooking(t, entered, finishClaimPayment);
  OpenClaims open = openClaims(t, payments);
  const QList<Row> booked = bookRun(t, payments, [&](Batch &, Payment &p) {
    lower(open, p);
    return p.integer("GM_ZENSEIKIXYUZAN");
  });
  for (const QString &some : numberLists(booked, "NYUDEN_NO"))
    restateClaims(
        t, QString(R"(select HON_CODE, NEN, TUKI from "NYUKIN-MASTER" where NYUDEN_NO in (%1))").arg(some));
  return booked;
}

// They hold their claims' balances as read under the lock, and get numbers that follow each other.
QList<Row> bookUnderLock(Transaction &t, const QList<Row> &payments, const Watcher &progress) {
  if (payments.isEmpty()) return {};
  OpenClaims open;
  for (const Row &p : payments)
    open.try_emplace({servedIn(p), p.integer("HON_CODE")},
        UnitValue{p.integer("KOKUHO_SEIKYU"), p.integer("KOUHI_SEIKYU")});
  const auto asRead = [&](Batch &, Payment &p) {
    const Yen read = p.integer("GM_ZENSEIKIXYUZAN");
    lower(open, p);
    return read;
  };
  const QList<Row> booked = bookRun(t, payments, asRead, progress);
  restateClaims(t,
      R"(select HON_CODE, NEN, TUKI from "NYUKIN-MASTER" where NYUDEN_NO between :FIRST and :LAST)",
      {{"FIRST", booked.first()["NYUDEN_NO"]}, {"LAST", booked.last()["NYUDEN_NO"]}});
  return booked;
}

}  // namespace Payments
