#include "balance.h"

#include "app/codes.h"
#include "app/working_dates.h"
#include "payments/codes.h"
#include "platform/database/filling.h"
#include "review/review.h"

// What the federation has paid. What it has decided to take back counts at once.
static const QString received = R"(
    select C.NO_ID, N.KOKUHO_NYUKIN INSURANCE, N.KOUHI_NYUKIN FUNDS
    from CLAIMS C left join "NYUKIN-MASTER" N
      on N.HON_CODE = C.HON_CODE and N.NEN = C.NEN and N.TUKI = C.TUKI
        and N.KOKUHO_F = :FEDERATION and N.NYUKINSYURUI_F is distinct from :REDUCTION
    union all
    select C.NO_ID, A.KOKUHO_SEIKYU, A.KOUHI_SEIKYU
    from CLAIMS C join SEIKYU_NYUKIN_HOKAN A on A.HON_CODE = C.HON_CODE and A.NEN = C.NEN and A.TUKI = C.TUKI
    where A.HENREI_F = :TAKEN_BACK and A.NYUKIN_SYORI_DAY is null)";

const Parameters paidCodes{{"FEDERATION", Payer::Federation}, {"REDUCTION", FederationPayment::Reduction}};

QString withPaid(const QString &claim) {
  return QString(R"( left join (
      select D.HON_CODE, D.NEN, D.TUKI, maxvalue(minvalue(N.INSURANCE, D.KOKU_NYUKIN), 0) KOKUHO,
        maxvalue(minvalue(N.FUNDS, D.KOUHI_NYUKIN), 0) KOUHI
      from (
        select HON_CODE, NEN, TUKI, sum(KOKUHO_NYUKIN) INSURANCE, sum(KOUHI_NYUKIN) FUNDS from "NYUKIN-MASTER"
        where M_NEN = :M_NEN and M_TUKI = :M_TUKI and KOKUHO_F = :FEDERATION
          and NYUKINSYURUI_F is distinct from :REDUCTION
        group by HON_CODE, NEN, TUKI
      ) N join SEIKYU_DATA D on D.HON_CODE = N.HON_CODE and D.NEN = N.NEN and D.TUKI = N.TUKI
    ) P on P.HON_CODE = %1.HON_CODE and P.NEN = %1.NEN and P.TUKI = %1.TUKI )")
      .arg(claim);
}

static void restateBalances(Transaction &t, const QString &claims, const Parameters &p) {
  const QString insurance = "coalesce(D.KOKUHO_SEIKYU, 0)", funds = "coalesce(D.KOUHI_SEIKYU, 0)",
                claimed = insurance + " + " + funds, paid = "P.INSURANCE + P.FUNDS";
  const Filling balances{{"KOKUKOUHI_SEIKYU", claimed}, {"KOKU_NYUKIN", "P.INSURANCE"},
      {"KOUHI_NYUKIN", "P.FUNDS"}, {"KOKUKOUNYUKIN_GOUKEI", paid},
      {"KOKUHO_ZAN", insurance + " - P.INSURANCE"}, {"KOUHI_ZAN", funds + " - P.FUNDS"},
      {"KOKUKOUHI_ZAN", claimed + " - (" + paid + ")"},
      {"NYUKIN_F", QString("case when %1 > %2 then :OPEN when %1 > 0 then :PAID else :NOTHING end")
                       .arg(claimed, paid)}};
  t.run(QString(R"(
      merge into SEIKYU_DATA D using (
        %1
        select NO_ID, coalesce(sum(INSURANCE), 0) INSURANCE, coalesce(sum(FUNDS), 0) FUNDS
        from (%2) group by NO_ID
      ) P on D.NO_ID = P.NO_ID
      when matched then update %3)")
            .arg(claims, received, setting(balances)),
      p);
}

// Below ten yen nothing is open but what was rounded. An application and the decision on it are one case: it
// ends once that is confirmed and nothing is owed, also when too much was paid. Of several cases of a claim
// only the last opens again, and it alone tells which units stand.
static void restateCases(Transaction &t, const QString &claims, const Parameters &p) {
  t.run(QString(R"(
      merge into SINSA_ZOUGEN_NAIYOU D using (
        %1
        select NO_ID, APPLIED, IS_LAST, case
            when APPLIED then OPEN_YEN < 10 and DECIDED
            else abs(OPEN_YEN) < 10 and (UNITS_STAND or not IS_LAST)
          end SETTLED
        from (
          select L.NO_ID, C.KOKUKOUHI_ZAN OPEN_YEN, L.HENREI_F in (:APPLIED, :TAKEN_BACK) APPLIED,
            L.HENREI_F <> :CHANGED or C.TANI2 = %2 UNITS_STAND, %3 DECIDED,
            not exists (
              select 1 from SINSA_ZOUGEN_NAIYOU X
              where X.HON_CODE = L.HON_CODE and X.NEN + 0 = L.NEN and X.TUKI + 0 = L.TUKI
                and (X.HENREI_F <= :CHANGED or X.HENREI_F = :APPLIED)
                and X.NO_ID > iif(L.HENREI_F = :TAKEN_BACK, L.MNO_ID, L.NO_ID)
            ) IS_LAST
          from CLAIMS C join SINSA_ZOUGEN_NAIYOU L
            on L.HON_CODE = C.HON_CODE and L.NEN + 0 = C.NEN and L.TUKI + 0 = C.TUKI
          where L.HENREI_F <= :CHANGED or L.HENREI_F in (:APPLIED, :TAKEN_BACK))
      ) S on D.NO_ID = S.NO_ID and (S.SETTLED or S.IS_LAST) when matched then update set
        NYUKIN_F = iif(S.SETTLED, :PAID, :OPEN),
        KAGO_KANRIXYOU_F = case when not S.APPLIED then D.KAGO_KANRIXYOU_F when S.SETTLED then :CLOSED
          else :FOLLOWED end)")
            .arg(claims, standingUnits(), isTakenBack()),
      p);
}

void restateClaims(Transaction &t, const QString &whose, const Parameters &given) {
  const QString claims = QString(R"(
      with CLAIMS as (
        select C.* from (select distinct HON_CODE, NEN, TUKI from (%1)) W
          join SEIKYU_DATA C on C.HON_CODE = W.HON_CODE and C.NEN = W.NEN and C.TUKI = W.TUKI))")
                             .arg(whose);
  const Parameters p = given + paidCodes + standingCodes +
                       Parameters{{"DONE", CycleStep::Done}, {"OPEN", ClaimPayment::Open},
                           {"PAID", ClaimPayment::Paid}, {"NOTHING", ClaimPayment::NothingClaimed},
                           {"CHANGED", Verdict::UnitsChanged}, {"APPLIED", Verdict::AppliedFor},
                           {"FOLLOWED", WithdrawalCase::Followed}, {"CLOSED", WithdrawalCase::Closed}};
  restateBalances(t, claims, p);
  restateCases(t, claims, p);
}

// Until its review is confirmed the federation may still decide on a claim, however late that is.
Offer overdueClaims() {
  const Cycle c = Cycle::read();
  const Month awaited = qMin(qMax(Month::current(), c.month("KOKU_NYUKIN")) - 1, c.month("SINSA"));
  return {R"(SEIKYU_DATA D where D.J_DAY < :AWAITED and D.NYUKIN_F = :OPEN and not exists (
               select 1 from SEIKYU_NYUKIN_HOKAN A
               where A.HON_CODE = D.HON_CODE and A.NEN = D.NEN and A.TUKI = D.TUKI and A.HOKENSYA_FUTANGAKU > 0
                 and A.NYUKIN_SYORI_DAY is null))",
      {{"AWAITED", awaited.first()}, {"OPEN", ClaimPayment::Open}}};
}

// Asked of the tables: a save that has failed is tried again with what it has left in memory. Of an
// application and its decision the line that was answered tells it.
QString whyAnswered(Transaction &t, qint64 decisionLine, const Value &NO_ID) {
  const Row now = t.row(QString(R"(
      select S.*, iif(AKA_KURO_F = :CORRECTED, M_NEN, 0) SENT,
        iif(HENREI_F in (:CHANGED, :HELD) and TANI = UNITS, 1, 0) STANDS,
        iif(HENREI_F = :HELD and TANI > UNITS and UNITS > 0, 1, 0) REVIVED_IN_PART
      from (
        select L.HENREI_F, L.NYUKIN_F, L.AKA_KURO_F, M.M_NEN, M.TANI, %1 UNITS,
          (select count(*) from SERVICE_MIKEIJOU U where U.NO_ID = M.NO_ID) UNSENT,
          (select D.KOKUKOUHI_ZAN from SEIKYU_DATA D
            where D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI) OPEN_YEN,
          (select count(*) from SINSA_ZOUGEN_NAIYOU R
            where R.HENREI_F = :REVIVED and R.HON_CODE = L.HON_CODE and R.NEN + 0 = L.NEN and R.TUKI = L.TUKI
              and R.FU_NEN * 12 + R.FU_TUKI > L.SINSA_NEN * 12 + L.SINSA_TUKI) REVIVED
        from SINSA_ZOUGEN_NAIYOU L join SERVICE_MASTER M on M.NO_ID = :NO where L.NO_ID = :LINE) S)")
                            .arg(standingUnits()),
      standingCodes + Parameters{{"LINE", leadingLine(decisionLine)["NO_ID"]}, {"NO", NO_ID},
                          {"CORRECTED", VerdictAnswer::Corrected}, {"CHANGED", Verdict::UnitsChanged},
                          {"HELD", Verdict::Held}});
  if (now.integer("REVIVED") > 0 && !now.integer("REVIVED_IN_PART"))
    return "保留の復活が登録されているため、修正できません。";
  if (now.integer("STANDS") > 0 && now.integer("OPEN_YEN") < 0)
    return "国保の入金が、決定された単位の金額より多くなっています。";
  if (now.integer("STANDS") > 0) return "実績は、決定された単位のとおりです。修正は、必要ありません。";
  if (now.integer("HENREI_F") != Verdict::UnitsChanged && now.integer("SENT") > 0)
    return now.integer("UNSENT") ? "この提供月は、次の「請求データ作成」で、もう一度請求されます。"
                                 : "内容は、すでに国保連に伝送されています。";
  if (now.integer("NYUKIN_F") == ClaimPayment::Paid) return "この請求は、解決済みです。";
  return {};
}

// An application only waits, and so does its decision until the review that has it is confirmed.
static const QString waits = "L.HENREI_F in (:APPLIED, :TAKEN_BACK) and not " + isTakenBack();

// An older case, whose record was replaced for a later one, is answered with that.
static bool isUnanswered(Transaction &t, const Row &claim, const QString &ofMonth, const Parameters &p) {
  return std::ranges::any_of(
      t.rows("select L.NO_ID from SINSA_MIKETU L where " + ofMonth + " and not (" + waits + ")", p),
      [&](const Row &line) {
        const qint64 its = line.integer("NO_ID");
        return leadingLine(its)["D_N"] == claim["D_N"] && whyAnswered(t, its, claim["D_N"]).isEmpty();
      });
}

ClaimState standingOf(Transaction &t, const Row &month) {
  const Cycle c = Cycle::read();
  const Offer overdue = overdueClaims();
  const QString ofMonth = "L.HON_CODE = :USER and L.NEN + 0 = :NEN and L.TUKI + 0 = :TUKI";
  const Parameters p =
      overdue.with + Parameters{{"USER", month["HON_CODE"]}, {"NEN", month["NEN"]}, {"TUKI", month["TUKI"]},
                         {"VALID", Validity::Valid}, {"APPLIED", Verdict::AppliedFor},
                         {"TAKEN_BACK", Verdict::TakenBack}, {"DONE", CycleStep::Done},
                         {"FOLLOWED", WithdrawalCase::Followed}, {"CORRECTED", VerdictAnswer::Corrected},
                         {"REDUCTION", Correction::Reduction}};
  const auto count = [&](const QString &rows) { return t.integer("select count(*) from " + rows, p); };
  ClaimState s;
  s.held = count("HORIXYU_RIST L where " + ofMonth);
  // A cut that was accepted sends nothing again.
  const bool isOpen = count(
      "SERVICE_MIKEIJOU L where L.MUKOU_F = :VALID and L.M_NEN > 0"
      " and (L.SAI_GEN_F is distinct from :REDUCTION"
      " or L.KOKUHO_SEIKYU + L.KOUHI_SEIKYU = 0) and " +
      ofMonth);
  s.unbuilt = isOpen && servedIn(month) == c.serviceMonth();
  s.unsent = isOpen && !s.unbuilt;
  const Rows claims = t.rows("select * from SEIKYU_DATA L where " + ofMonth, p);
  if (claims.isEmpty()) return s;
  const Row &claim = claims[0];
  s.paid = claim.integer("KOKUKOUNYUKIN_GOUKEI");
  s.open = claim.integer("KOKUKOUHI_ZAN");
  s.unanswered = isUnanswered(t, claim, ofMonth, p);
  const qint64 payment = claim.integer("NYUKIN_F");
  const bool inReview =  // perhaps paid already, by the result files
      payment != ClaimPayment::NothingClaimed && claim.day("J_DAY") >= c.month("SINSA").first();
  s.awaited = inReview || (payment == ClaimPayment::Open && claim.has("J_DAY") &&
                              !t.integer("select count(*) from " + overdue.rows + " and D.NO_ID = :CLAIM",
                                  overdue.with + Parameters{{"CLAIM", claim["NO_ID"]}}));
  s.applied = count("SINSA_ZOUGEN_NAIYOU L where " + ofMonth + " and " + waits +
                    " and L.KAGO_KANRIXYOU_F = :FOLLOWED and L.AKA_KURO_F <> :CORRECTED");
  s.decided = s.open > 0 && t.integer("select SAI_GEN_F from SERVICE_MASTER where NO_ID = :NO",
                                {{"NO", claim["D_N"]}}) == Correction::Reduction;
  return s;
}

// A cut has to be accepted first, unless more was paid than the month claims.
bool ClaimState::mayBeAppliedFor() const {
  return paid > 0 && !awaited && !applied && (!unanswered || open <= 0);
}

bool ClaimState::mayBeClaimedAnew() const {
  return !held && !unbuilt && !unsent && !unanswered && !awaited && !applied && paid <= 0 && !decided;
}

QString ClaimState::wayOn() const {
  if (held) return "「保留中 再請求」で請求してください。";
  if (unbuilt) return "「前月提供内容変更」で訂正してください。";
  if (unsent) return "「臨時・再請求伝票訂正」で訂正してください。";
  if (unanswered)
    return "「国保未決請求進捗」の「実績修正」で訂正してください。同じ月の行が2つあるときは、新しい方を開いて"
           "ください。";
  if (awaited)
    return "国保連の審査と入金を待ち、返戻されたら「国保未決請求進捗」の「実績修正」で訂正し、"
           "入金されたら過誤申請をしてください。\n"
           "利用者への請求額は、「利用者請求残高訂正」で先に訂正できます。";
  if (applied) return "過誤申請の決定を待ち、決定後に「国保未決請求進捗」の「実績修正」で訂正してください。";
  if (paid > 0) return "「国保未決請求進捗」の「過誤申請追加」で、過誤申請をしてください。";
  if (decided)
    return "国保連が支払いを決定しています。「国保入金訂正」の「過去請求分入金処理」で、"
           "入金を登録してください。";
  return "「臨時伝票作成」の「自己負担分の訂正」で、訂正して請求してください。";
}

void restateClaim(Transaction &t, const Row &claim) {
  restateClaims(t,
      "select HON_CODE, NEN, TUKI from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
      {{"USER", claim["HON_CODE"]}, {"NEN", claim["NEN"]}, {"TUKI", claim["TUKI"]}});
}
