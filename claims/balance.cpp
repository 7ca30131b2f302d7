#include "balance.h"

#include "app/codes.h"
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
  const Parameters p =
      given + paidCodes +
      Parameters{{"DONE", CycleStep::Done}, {"OPEN", ClaimPayment::Open}, {"PAID", ClaimPayment::Paid},
          {"NOTHING", ClaimPayment::NothingClaimed}, {"CHANGED", Verdict::UnitsChanged},
          {"TAKEN_BACK", Verdict::TakenBack}, {"REVIEWED", Verdict::Reviewed},
          {"APPLIED", Verdict::AppliedFor}, {"CONFIRMED", VerdictState::Confirmed},
          {"FOLLOWED", WithdrawalCase::Followed}, {"CLOSED", WithdrawalCase::Closed}};
  restateBalances(t, claims, p);
  restateCases(t, claims, p);
}

void restateClaim(Transaction &t, const Row &claim) {
  restateClaims(t,
      "select HON_CODE, NEN, TUKI from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
      {{"USER", claim["HON_CODE"]}, {"NEN", claim["NEN"]}, {"TUKI", claim["TUKI"]}});
}
