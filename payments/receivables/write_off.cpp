#include "write_off.h"

#include "app/dm_data.h"
#include "app/working_dates.h"
#include "claims/monthly/by_hand.h"
#include "claims/review/review.h"
#include "customers/billing.h"
#include "payments/invoices/debits.h"
#include "platform/database/filling.h"
#include "vouchers/codes.h"

// What he owed before the first month belongs to none. It is paid once he has paid all that a bill carried
// in.
static QString owedFromBefore(const Value &HON_CODE) {
  return connection->integer(R"(
             select count(*) from SYOKI_ZANDAKA where HON_CODE = :USER and RIYOU_ZAN > 0 and not exists (
               select 1 from RIYOU_SEIKYUWORK where HON_CODE = :USER and NYUKIN_GOUKEI >= ZEN_ZAN))",
             {{"USER", HON_CODE}})
             ? "。\n初期残高の未収金は、損金にできません。「利用者入金」で、値引として入力してください。"
             : "";
}

QString takeBilling(Record &a) {
  const ColumnMap billing{
      {"D_N", "D_N"}, {"SYAIN", "SYAIN"}, {"SYAIN_CODE", "SYAIN_CODE"}, {"RIYOUSA_SEIKYU", "RIYOU_SEIKYU"}};
  const Rows claims =
      connection->rows("select * from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
          {{"USER", a["HON_CODE"]}, {"NEN", a["NEN"]}, {"TUKI", a["TUKI"]}});
  for (const auto &[from, to] : billing) a.set(to, claims.isEmpty() ? Value() : claims[0][from]);
  if (claims.isEmpty()) return "該当年月にレンタル実績は、ありません" + owedFromBefore(a["HON_CODE"]);
  return a.integer("RIYOU_SEIKYU") ? "" : "利用者請求額は、ありません";
}

QString writeOffsOf(Transaction &t, const Value &HON_CODE, Approval::Code decision, const Value &except) {
  QStringList all;
  for (const Row &w : t.rows("select NO_ID, M_URIAGE from SONKIN_MASTER where HON_CODE = :USER"
                             " and SYOUNIN_F = :DECISION and SAKU_F = :IN_FORCE"
                             " and NO_ID is distinct from :EXCEPT order by NO_ID",
           {{"USER", HON_CODE}, {"DECISION", decision}, {"IN_FORCE", WriteOff::InForce}, {"EXCEPT", except}}))
    all << QString("損金番号 %1（%2円）").arg(display(w["NO_ID"]), display(w["M_URIAGE"], Look::Amount));
  return all.join("、");
}

static QString pendingOf(Transaction &t, const Row &a) {
  const QString others = writeOffsOf(t, a["HON_CODE"], Approval::AppliedFor, a["NO_ID"]);
  return others.isEmpty() ? others : '\n' + others + "が、申請中です。";
}

static const QString takeBackFirst =
    "損金にする場合は、先に「利用者請求残高訂正」で、請求額を元に戻してください。";

// Where the bill was lowered by hand for the same reason, it would be lowered twice.
static void refuseLoweredByHand(Transaction &t, const Row &a) {
  for (const QString &lowered : loweredByHand(t, a))
    if (t.asks(a.text("NAME") + "　" + servedIn(a).text() + "提供分\n" + lowered +
                   "\n\n今回の損金は、これと同じ内容ですか。",
            "同じ内容", "別の内容"))
      throw Refused(a.text("NAME") + "：" + takeBackFirst);
}

static QString loweredOnBill(Transaction &t, const Row &a) {
  const QStringList lowered = loweredByHand(t, a);
  return lowered.isEmpty() ? QString() : '\n' + lowered.join('\n') + '\n' + takeBackFirst;
}

// Beside those of his that count too, it may take no more than the month's charge, nor than he owes at all.
static void requireOwed(Transaction &t, const Row &a, const QList<Approval::Code> &counted) {
  const Yen owed = t.integer(R"(
      select minvalue((select RIYOUSA_SEIKYU from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI)
          - coalesce(sum(iif(NEN = :NEN and TUKI = :TUKI, M_URIAGE, 0)), 0),
        (select V_ZAN from RIYOU_MISYUU(:USER)) - coalesce(sum(iif(SYOUNIN_F = :APPLIED, M_URIAGE, 0)), 0))
      from SONKIN_MASTER where HON_CODE = :USER and SAKU_F = :IN_FORCE and SYOUNIN_F in (:FIRST, :LAST)
        and NO_ID is distinct from :ITSELF)",
      {{"NEN", a["NEN"]}, {"TUKI", a["TUKI"]}, {"USER", a["HON_CODE"]}, {"APPLIED", Approval::AppliedFor},
          {"IN_FORCE", WriteOff::InForce}, {"FIRST", counted.first()}, {"LAST", counted.last()},
          {"ITSELF", a["NO_ID"]}});
  if (a.integer("M_URIAGE") > owed)
    throw Refused(QString("%1の損金額が、請求残より大きくなっています。損金にできるのは、%2円までです。")
                          .arg(a.text("NAME"), display(qMax(owed, Yen(0)), Look::Amount)) +
                      (counted.contains(Approval::AppliedFor) ? pendingOf(t, a) : QString()) +
                      (owed > 0 ? QString() : loweredOnBill(t, a)),
        "M_URIAGE");
}
static const QList<Approval::Code> decidedAndPending{Approval::AppliedFor, Approval::Approved},
    decidedOnly{Approval::Approved};

static QList<Case> ofNobody(const Row &a) {
  return {
      needs(a, "NEN", "提供年を入力してください。"),
      needs(a, "TUKI", "提供月を入力してください。"),
      needs(a, "HON_CODE", "利用者を選択してください"),
  };
}
static QList<Case> incomplete(const Row &a) {
  const Yen amount = a.integer("M_URIAGE");
  return {
      {!amount, "損金を入力してください", "M_URIAGE"},
      {amount < 0, "損金額に、マイナスは入力できません", "M_URIAGE"},
      {amount > a.integer("RIYOU_SEIKYU"),
          "損金額が利用者請求額より大きくなっています" + owedFromBefore(a["HON_CODE"]), "M_URIAGE"},
      needs(a, "RIYUU", "損金理由を入力してください"),
  };
}

void checkApplication(Record &a) {
  refuseAny(ofNobody(a.row()));
  const QString nothing = takeBilling(a);
  refuseAny({{!nothing.isEmpty(), nothing, "TUKI"}});
  refuseAny(incomplete(a.row()));
  Transaction t;
  requireOwed(t, a.row(), decidedAndPending);
}

// A colleague may have entered the same one.
static void askAboutTwin(Transaction &t, const Row &a) {
  QString others;
  for (const Row &w : t.rows(R"(
      select NO_ID, M_URIAGE, RIYUU from SONKIN_MASTER
      where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI and NO_ID < :ITSELF and SAKU_F = :IN_FORCE
        and SYOUNIN_F in (:APPLIED, :APPROVED) order by NO_ID)",
           {{"USER", a["HON_CODE"]}, {"NEN", a["NEN"]}, {"TUKI", a["TUKI"]}, {"ITSELF", a["NO_ID"]},
               {"IN_FORCE", WriteOff::InForce}, {"APPLIED", Approval::AppliedFor},
               {"APPROVED", Approval::Approved}}))
    others += QString("\n損金番号 %1　%2円　%3")
                  .arg(display(w["NO_ID"]), display(w["M_URIAGE"], Look::Amount), w.text("RIYUU"));
  if (!others.isEmpty())
    t.confirm("損金確認", a.text("NAME") + "　" + servedIn(a).text() + "提供分は、すでに申請されています。" +
                              others + "\n\n今回の" + display(a["M_URIAGE"], Look::Amount) +
                              "円は、これとは別の損金ですか。");
}

void applyForWriteOffs(Transaction &t, RowSet &applications) {
  Cycle::locked(t);
  for (int i = 0; i < applications.size(); ++i) {
    refuseAny(ofNobody(applications[i]) + incomplete(applications[i]));
    put(applications, i,
        {{"NYURIXYOKU_DAY", Clock::today()}, {"TOU_SYAIN", dmdata.dmKAKU_SYAIN},
            {"TOU_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE}, {"SYOUNIN_F", Approval::AppliedFor},
            {"SAKU_F", WriteOff::InForce}});
  }
  applications.apply(t);
  for (int i = applications.size(); i--;)  // the last one typed is told what the others leave
    requireOwed(t, applications[i], decidedAndPending);
  for (const Row &a : applications.all()) {
    askAboutTwin(t, a);
    refuseLoweredByHand(t, a);
  }
}

static void moveOn(
    Transaction &t, qint64 NO_ID, Approval::Code from, const QString &set, const Parameters &given) {
  if (!t.run("update SONKIN_MASTER set " + set +
                 " where NO_ID = :NO and SYOUNIN_F = :FROM and SAKU_F = :IN_FORCE",
          given + Parameters{{"NO", NO_ID}, {"FROM", from}, {"IN_FORCE", WriteOff::InForce}}))
    throw Refused(QString("損金番号 %1 は、他の端末で処理されています。開き直してください。").arg(NO_ID));
}

static void book(
    Transaction &t, qint64 NO_ID, const Filling &whose, const QString &amount, const QString &from) {
  Cycle::locked(t).refuseClosed(Clock::today(), "本日は、すでに締められています。");
  const Filling sale = whose + Filling{{"KENMEI_F", ":KIND"}, {"AKA_KURO_F", ":COLOUR"}, {"DEN_NO", ":NO"},
                                   {"FIRSTDAY", ":TODAY"}, {"M_URIAGE", amount}, {"M_RIEKI", amount},
                                   {"M_SEIKYU", amount}, {"SON_SEIKYU", amount}};
  t.run(inserting("RENTARU_URIAGE", sale, from),
      {{"NO", NO_ID}, {"KIND", Business::WriteOff}, {"COLOUR", Colour::Ordinary}});
  Payments::tellOfDebits(t, t.rows("select HON_CODE from SONKIN_MASTER where NO_ID = :NO", {{"NO", NO_ID}}));
}

static void bookWriteOff(Transaction &t, qint64 NO_ID) {
  book(t, NO_ID,
      alike("W", "HON_CODE NAME NEN TUKI SYAIN SYAIN_CODE") + alike("H", "KEA_NAME SISETU_NAME HOKENNO") +
          Filling{
              {"HIHOKENNNO", "W.HIHOMENNO"}, {"KEA_CODE", "H.KEA_KODE"}, {"SISETU_CODE", "H.SYISETU_CODE"}},
      "-W.M_URIAGE",
      "from SONKIN_MASTER W left join HON_MASTER H on H.HON_CODE = W.HON_CODE where W.NO_ID = :NO");
}

// To whom it was booked, though his card names another office by now.
static void bookBack(Transaction &t, qint64 NO_ID) {
  book(t, NO_ID,
      alike("U",
          "HON_CODE NAME NEN TUKI SYAIN SYAIN_CODE KEA_NAME SISETU_NAME HOKENNO HIHOKENNNO KEA_CODE"
          " SISETU_CODE"),
      "-U.M_URIAGE", "from RENTARU_URIAGE U where U.DEN_NO = :NO and U.KENMEI_F = :KIND");
}

void withdrawWriteOff(Transaction &t, qint64 NO_ID) {
  moveOn(t, NO_ID, Approval::AppliedFor, "SAKU_F = :WITHDRAWN", {{"WITHDRAWN", WriteOff::Withdrawn}});
}

void decideWriteOff(Transaction &t, const Row &r) {
  Cycle::locked(t);
  const bool approved = r.integer("SYOUNIN_F") == Approval::Approved;
  if (approved) requireOwed(t, r, decidedOnly);  // he may have paid since
  moveOn(t, r.integer("NO_ID"), Approval::AppliedFor,
      "SYOUNIN_F = :DECISION, SYOUNIN_DAY = :TODAY, MISYOUNIN_RIYU = :WHY, SYOUNIN_SYAIN = :WHO,"
      " SYOUNIN_SYAIN_CODE = :CODE",
      {{"DECISION", r["SYOUNIN_F"]}, {"WHY", r["MISYOUNIN_RIYU"]}, {"WHO", r["SYOUNIN_SYAIN"]},
          {"CODE", r["SYOUNIN_SYAIN_CODE"]}});
  if (approved) bookWriteOff(t, r.integer("NO_ID"));
}

void cancelWriteOff(Transaction &t, qint64 NO_ID) {
  Cycle::locked(t);
  moveOn(t, NO_ID, Approval::Approved, "SYOUNIN_F = :CANCELLED", {{"CANCELLED", Approval::Cancelled}});
  bookBack(t, NO_ID);
  collectRentalsAgain(
      t, t.row("select HON_CODE from SONKIN_MASTER where NO_ID = :NO", {{"NO", NO_ID}})["HON_CODE"]);
}
