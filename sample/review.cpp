// The federation's reviews: each returns, holds and cuts a
// few claims, and answers what the one before left open.
#include "claims/review/review.h"

#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "firm.h"

namespace sample {
using enum ReviewStep;

// Ordinary claims of users whose certification lasts, so that they can be claimed again; the last user first,
// and in earlier months others.
static Rows claimsOf(const Firm &firm, Month claimed) {
  const Offer all = offeredFor(Returns, claimed);
  Rows claims = connection->rows(QString(R"(
      select first 30 C.* from (%1) C left join SERVICE_MASTER M on M.NO_ID = C.D_N
      where M.AKA_KURO_F = :ORDINARY and M.NIN_SINSEI_F = :CERTIFIED and M.KAIGONINTEI_DAY2 > :NOW
        and C.KOKU_SEIKYU + C.KOU_SEIKYU > 0 and C.TANI > 100
        and not exists (select 1 from SINSA_ZOUGEN_NAIYOU L
          where L.HON_CODE = C.HON_CODE and L.NEN = C.NEN and L.TUKI = C.TUKI)
      order by C.HON_CODE desc)")
                                     .arg(all.rows),
      all.with + Parameters{{"ORDINARY", RecordKind::Ordinary}, {"CERTIFIED", Certification::Certified},
                     {"NOW", qMin(firm.today, (claimed + 2).last())}});
  if (claimed < firm.month() - 3)
    std::rotate(claims.begin(), claims.begin() + 5 * claimed.month % claims.size(), claims.end());
  return claims;
}

static void decide(Registration &r, const Row &offered, const Parameters &decision) {
  DecisionLine line(r.step);
  line.concern(offered);
  ::put(line, 0, decision);
  r.put(line);
}

static void registerStep(const Firm &firm, ReviewStep step, Month m, const Rows &claims) {
  Registration r(step, m);
  if (step == Returns) {
    decide(r, claims[1],
        {{"HENREI_F", Verdict::Returned}, {"NAIYOU", "受給者台帳に該当する被保険者がいません"},
            {"BIKOU", "台帳なし"}});
    if (m == firm.month() - 1)
      decide(r, claims[2],
          {{"HENREI_F", Verdict::Returned}, {"NAIYOU", "要介護状態区分が受給者台帳と一致しません"},
              {"BIKOU", "介護度相違"}});
    decide(r, claims[5],
        {{"HENREI_F", Verdict::Held}, {"NAIYOU", "居宅サービス計画（給付管理票）が提出されていません"},
            {"BIKOU", "給付管理票なし"}});
  } else if (step == UnitChanges) {
    decide(r, claims[6],
        {{"KAKUTEI_TANI", claims[6].integer("TANI") - 100},
            {"NAIYOU", "給付管理票の計画単位数を超えています"}, {"BIKOU", "計画単位超過"}});
  } else {
    const Offer open = offeredFor(step, m);
    const Parameters reason{
        {"KAGO_J_CODE", WithdrawalReason::WrongClaim}, {"MOUSITATE_JIKOU", "請求誤りによる実績取り下げ"}};
    for (const Row &earlier : connection->rows(QString(R"(
        select C.* from (%1) C
        where not exists (select 1 from SINSA_ZOUGEN_NAIYOU A where A.MNO_ID = C.MNO_ID))")
                                                   .arg(open.rows),
             open.with))
      decide(r, earlier, step == Withdrawals ? reason : Parameters{});
  }
  commit([&](Transaction &t) { r.write(t); });
}

// The sheet that the federation would have sent with these decisions.
static void copySheet(Month m) {
  ReviewSheet sheet(m);
  const auto count = [&](const char *column, const char *kind) {
    sheet.set(column,
        connection->integer(QString("select count(*) from SINSA_ZOUGEN_NAIYOU where HENREI_F = ") + kind +
                                " and (SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI or FU_NEN = :FU_NEN"
                                " and FU_TUKI = :FU_TUKI)",
            reviewOf(m)));
  };
  count("HENREI_KEN", ":RETURNED");
  count("HORIXYU_KEN", ":HELD");
  count("ZOUGEN_KEN", ":CHANGED");
  count("HORIXYU_FU_KEN", ":REVIVED");
  count("ZOUGEN_KEXTUTEI_KEN2", ":REVIEWED");
  count("KAGOSINSEI_KEN", ":TAKEN_BACK");
  sheet.copy(sheet.row(),
      {{"JT_HENREIGAKU", "HENREI_GAKU"}, {"JT_HORIXYUGAKU", "HORIXYU_GAKU"}, {"JT_ZOUGENGAKU", "ZOUGEN_GAKU"},
          {"JT_FUXTUKATU_GAKU", "HORIXYU_FU_GAKU"}, {"ZOUGEN_KEXTUTEI_GAKU2", "ZOUGEN_KEXTUTEI_GAKU"},
          {"KAGO_SINSEI_GAKU2", "KAGO_SINSEI_GAKU"}});
  commit([&](Transaction &t) { sheet.write(t); });
}

// What the last two reviews returned or took back still waits for the office.
static void claimAgain(const Firm &firm, Month m) {
  if (m >= firm.month() - 2) return;
  for (const Row &line : connection->rows(
           "select NO_ID, D_N, HENREI_F from SINSA_ZOUGEN_NAIYOU"
           " where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI and HENREI_F in (:RETURNED, :TAKEN_BACK)",
           reviewOf(m))) {
    RecordCorrection c(
        line.integer("HENREI_F") == Verdict::Returned ? Correcting::Returned : Correcting::TakenBack,
        line.integer("D_N"), line.integer("NO_ID"));
    c.verdict.set("FUBI_GEN_CODE", Cause::Firm);
    c.chooseReclaim();
    commit([&](Transaction &t) { c.write(t); });
  }
}

void reviewClaims(const Firm &firm, Month claimed) {
  if (claimed <= firm.firstMonth()) return;
  commit([](Transaction &t) { reopenSteps(t); });
  ReviewSheet sheet(claimed);
  ::put(sheet, 0, {{"TOUROKU_DAY", Clock::today()}, {"TOU_SYAIN_CODE", 5}, {"TOU_SAYIN", "青柳 恵子"}});
  commit([&](Transaction &t) { sheet.write(t); });
  const Rows claims = claimsOf(firm, claimed);
  for (const ReviewStep step : {Revivals, Rereviews, Withdrawals, Returns, UnitChanges})
    if (step >= Revivals || claims.size() > 6) registerStep(firm, step, claimed, claims);
  copySheet(claimed);
  commit([&](Transaction &t) {
    confirmReview(t, claimed);
    reopenSteps(t);
  });
  importResults(claimed);
  claimAgain(firm, claimed);
}

void applyForWithdrawal(const Firm &firm, Month claimed) {
  const Month paidFor = qMin(claimed, firm.month() - 2);
  if (paidFor <= firm.firstMonth()) return;
  Record line("SINSA_ZOUGEN_NAIYOU");
  startApplication(line, claimsOf(firm, paidFor).at(2).integer("D_N"));
  giveReason(line, WithdrawalReason::WrongClaim);
  line.set("KAGO_MOU_NAIYOU", "入院中の半月分を請求していたため");
  commit([&](Transaction &t) { storeApplication(t, line); });
}

}  // namespace sample
