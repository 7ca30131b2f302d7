#include "balance.h"

#include "payments/codes.h"
#include "platform/database/filling.h"
#include "review/codes.h"

// A take-back that is decided counts as soon as its month is claimed anew.
static QString paid(const QString &part) {
  return QString(R"(
      coalesce((select sum(N.%1_NYUKIN) from "NYUKIN-MASTER" N
                where N.HON_CODE = C.HON_CODE and N.NEN + 0 = C.NEN and N.TUKI + 0 = C.TUKI
                  and N.KOKUHO_F = :FEDERATION and N.AKAKURO_F is distinct from :REDUCTION), 0)
      + coalesce((select sum(A.%1_SEIKYU) from SERVICE_MASTER M join SEIKYU_NYUKIN_HOKAN A on A.D_N = M.NO_ID
                  where M.HON_CODE = C.HON_CODE and M.NEN + 0 = C.NEN and M.TUKI + 0 = C.TUKI
                    and M.MUKOU_F <> :VALID and A.HENREI_F = :TAKEN_BACK and A.NYUKIN_SYORI_DAY is null), 0))")
      .arg(part);
}

void restateClaims(Transaction &t, const QString &whose, const Parameters &given) {
  const Parameters p =
      given + Parameters{{"FEDERATION", Payer::Federation}, {"REDUCTION", PaymentKind::Reduction},
                  {"VALID", Validity::Valid}, {"TAKEN_BACK", Verdict::TakenBack},
                  {"APPLIED", Verdict::AppliedFor}, {"CHANGED", Verdict::UnitsChanged},
                  {"CORRECTED", VerdictAnswer::Corrected}, {"OPEN", ClaimPayment::Open},
                  {"PAID", ClaimPayment::Paid}, {"NOTHING", ClaimPayment::NothingClaimed},
                  {"FOLLOWED", WithdrawalCase::Followed}, {"CLOSED", WithdrawalCase::Closed}};
  const QString claims =
      "from (select distinct HON_CODE, NEN, TUKI from (" + whose +
      ")) W join SEIKYU_DATA C on C.HON_CODE = W.HON_CODE and C.NEN = W.NEN and C.TUKI = W.TUKI ";
  const Filling columns{{"KOKUKOUHI_SEIKYU", "B.CLAIMED"}, {"KOKU_NYUKIN", "B.INSURANCE"},
      {"KOUHI_NYUKIN", "B.FUNDS"}, {"KOKUKOUNYUKIN_GOUKEI", "B.INSURANCE + B.FUNDS"},
      {"KOKUHO_ZAN", "coalesce(D.KOKUHO_SEIKYU, 0) - B.INSURANCE"},
      {"KOUHI_ZAN", "coalesce(D.KOUHI_SEIKYU, 0) - B.FUNDS"},
      {"KOKUKOUHI_ZAN", "B.CLAIMED - B.INSURANCE - B.FUNDS"},
      {"NYUKIN_F",
          "case when B.CLAIMED > B.INSURANCE + B.FUNDS then :OPEN when B.CLAIMED > 0 then :PAID"
          " else :NOTHING end"}};
  t.run(
      "merge into SEIKYU_DATA D using (select C.NO_ID, coalesce(C.KOKUHO_SEIKYU, 0) + "
      "coalesce(C.KOUHI_SEIKYU, 0)"
      " CLAIMED, " +
          paid("KOKUHO") + " INSURANCE, " + paid("KOUHI") + " FUNDS " + claims +
          ") B on D.NO_ID = B.NO_ID when matched then update" + setting(columns),
      p);
  // In whole units, of ten yen: public funds lose or gain less by rounding. An application and the decision
  // on it are one case, which is over once its re-claim is paid. Only a claim's last case opens again.
  t.run(R"(
      merge into SINSA_ZOUGEN_NAIYOU L using (
        select V.NO_ID, V.HENREI_F,
          case
            when V.HENREI_F <= :CHANGED then iif(abs(C.KOKUKOUHI_ZAN) < 10, 1, 0)
            when C.KOKUKOUHI_ZAN < 10 and exists (
              select 1 from SINSA_ZOUGEN_NAIYOU X where X.AKA_KURO_F = :CORRECTED
                and (X.NO_ID = V.NO_ID or X.NO_ID = V.MNO_ID or X.MNO_ID = V.NO_ID)) then 1
            else 0
          end DONE,
          (select count(*) from SINSA_ZOUGEN_NAIYOU Z
           where Z.HON_CODE = V.HON_CODE and Z.NEN + 0 = V.NEN and Z.TUKI + 0 = V.TUKI
             and (Z.HENREI_F <= :CHANGED or Z.HENREI_F = :APPLIED)
             and Z.NO_ID > iif(V.HENREI_F = :TAKEN_BACK, V.MNO_ID, V.NO_ID)) LATER )" +
            claims + R"(
          join SINSA_ZOUGEN_NAIYOU V on V.HON_CODE = C.HON_CODE and V.NEN + 0 = C.NEN and V.TUKI + 0 = C.TUKI
        where V.HENREI_F <= :CHANGED or V.HENREI_F in (:APPLIED, :TAKEN_BACK)
      ) S on L.NO_ID = S.NO_ID and (S.DONE = 1 or S.LATER = 0) when matched then update set
        NYUKIN_F = iif(S.DONE = 1, :PAID, :OPEN),
        KAGO_KANRIXYOU_F =
          iif(S.HENREI_F <= :CHANGED, L.KAGO_KANRIXYOU_F, iif(S.DONE = 1, :CLOSED, :FOLLOWED)))",
      p);
}

void restateClaim(Transaction &t, const Row &claim) {
  restateClaims(t,
      "select HON_CODE, NEN, TUKI from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
      {{"USER", claim["HON_CODE"]}, {"NEN", claim["NEN"]}, {"TUKI", claim["TUKI"]}});
}
