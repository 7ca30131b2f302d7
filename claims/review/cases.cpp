// The cases that stay open after a review, and the over/under applications that open one.
#include "app/codes.h"
#include "app/working_dates.h"
#include "claims/balance.h"
#include "claims/reclaims/correction.h"
#include "customers/codes.h"
#include "platform/database/batch.h"
#include "review.h"

static Parameters caseCodes() {
  return {{"CORRECTED", VerdictAnswer::Corrected}, {"FOLLOWED", WithdrawalCase::Followed},
      {"APPLIED", Verdict::AppliedFor}, {"TAKEN_BACK", Verdict::TakenBack}, {"MADE", Application::Made}};
}

Row leadingLine(qint64 NO_ID) {
  return connection->row(R"(
      select first 1 L.*,
        iif(L.AKA_KURO_F = :CORRECTED and M.M_NEN > 0
          and exists (select 1 from SERVICE_MIKEIJOU where NO_ID = L.D_N), 1, 0) UNSENT
      from SINSA_ZOUGEN_NAIYOU O
        left join SINSA_ZOUGEN_NAIYOU L on L.HON_CODE = O.HON_CODE
          and (L.NO_ID = O.NO_ID
            or O.HENREI_F in (:APPLIED, :TAKEN_BACK) and L.AKA_KURO_F = :CORRECTED
              and (L.NO_ID = O.MNO_ID or L.MNO_ID = O.NO_ID))
        left join SERVICE_MASTER M on M.NO_ID = L.D_N
      where O.NO_ID = :NO order by L.AKA_KURO_F desc)",
      caseCodes() + Parameters{{"NO", NO_ID}});
}

Row withdrawableClaim(Transaction &t, qint64 HON_CODE, Month served) {
  Cycle::locked(t);
  const Rows claim =
      t.rows("select * from SEIKYU_DATA where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI",
          {{"USER", HON_CODE}, {"NEN", served.year}, {"TUKI", served.month}});
  const ClaimState now = claim.isEmpty() ? ClaimState() : standingOf(t, claim[0]);
  const bool isClaimed = !claim.isEmpty() && (claim[0].integer("KOKUKOUHI_SEIKYU") || now.paid > 0);
  refuseAny({
      {!isClaimed, "該当する実績月の請求は、ありません。"},
      {now.applied, "すでに過誤登録済みのため、登録できません。"},
      {now.awaited && now.open <= 0,
          "該当する実績月の請求は、審査中のため過誤登録は、できません。\n" + now.wayOn()},
      {!now.mayBeAppliedFor(),
          "該当する実績月は、国保からの入金が完了されていない為に過誤登録は、できません。\n" + now.wayOn()},
  });
  return claim[0];
}

void startApplication(Record &line, qint64 claimRecord) {
  const Rows claim = connection->rows(R"(
      select D_N, HON_CODE, NAME, HIHOKENNNO, HOKENO HOKENNO, NEN, TUKI, M_NEN, M_TUKI, SERVICE_DAY,
        SYAIN, SYAIN_CODE
      from SEIKYU_DATA where D_N = :NO)",
      {{"NO", claimRecord}});
  if (claim.isEmpty()) throw Refused("該当する実績月の請求は、ありません。");
  line.start();
  for (const Column &c : *claim.columns) line.set(c.name, claim[0][c.name]);
  line.copy(lastClaimed(claimRecord),
      {{"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"TANI", "TANI"}, {"TANI", "KAKUTEI_TANI"},
          {"KOKUHO_SEIKYU", "KOKU_SEIKYU"}, {"KOUHI_SEIKYU", "KOU_SEIKYU"}});
  put(line, 0,
      {{"HENREI_F", Verdict::AppliedFor}, {"KAGO_F", Application::Made},
          {"KAGO_KANRIXYOU_F", WithdrawalCase::Followed}, {"AKA_KURO_F", VerdictAnswer::None},
          {"KAKUNIN_F", VerdictState::Open}, {"NYUKIN_F", ClaimPayment::Open}, {"FUBI_GEN_CODE", Cause::Firm},
          {"TOUROKU_DAY", Clock::today()}, {"NIXYURIXYOKU_DAY", Clock::today()},
          {"FUBI_TAIYOU", appliedForWithdrawal.done}, {"FUBI_SINTIXYOKU", appliedForWithdrawal.standing}});
}

// The federation's code is the number of the claim form, then the reason in two digits.
void giveReason(Record &application, qint64 KAGO_J_CODE) {
  constexpr qint64 careForm = 10, preventionForm = 11;
  const Row reason = connection->row(
      "select trim(JIYU) JIYU, (select YOBOU_F from SERVICE_MASTER where NO_ID = :NO) YOBOU_F"
      " from KAGO_JIYU_T where CODE = :CODE",
      {{"NO", application["D_N"]}, {"CODE", KAGO_J_CODE}});
  const qint64 form = reason.integer("YOBOU_F") == ServiceKind::Prevention ? preventionForm : careForm;
  put(application, 0,
      {{"KAGO_J_CODE", KAGO_J_CODE}, {"KAGO_JIXYU_CODE", form * 100 + KAGO_J_CODE},
          {"KAGO_MOU_JIYU", reason["JIYU"]}, {"MOUSITATE_JIKOU", reason["JIYU"]}});
}

void storeApplication(Transaction &t, Record &line) {
  refuseAny({needs(line, "KAGO_J_CODE", "過誤申し立て事由を選択してください").at("KAGO_MOU_JIYU")});
  if (line.isNew(0)) withdrawableClaim(t, line.integer("HON_CODE"), servedIn(line.row()));
  line.apply(t);
}

// An older case of the claim may be the last one again, and open.
void deleteApplication(Transaction &t, qint64 NO_ID) {
  Cycle::locked(t);
  const Parameters number{{"NO", NO_ID}};
  const Rows found = t.rows("select * from SINSA_ZOUGEN_NAIYOU where NO_ID = :NO", number);
  if (found.isEmpty()) throw Refused("この過誤登録は、他の端末で削除されています。");
  const Row &line = found[0];
  refuseAny({{line.integer("HENREI_F") != Verdict::AppliedFor, "過誤申請では、ないため削除できません"},
      {line.integer("KAGO_F") != Application::Made, "過誤決定されているため、削除できません"}});
  t.confirm("削除確認", "選択中の過誤登録を削除します");
  t.run("delete from SINSA_ZOUGEN_NAIYOU where NO_ID = :NO", number);
  restateClaim(t, line);
}
