// What a review leaves of the month's claims, and its confirmation.
// In its SQL, D is the claim data, M its record, L a decision line and I the insurer.
#include "app/codes.h"
#include "app/working_dates.h"
#include "claims/balance.h"
#include "customers/codes.h"
#include "platform/database/batch.h"
#include "platform/database/filling.h"
#include "review.h"

// A correction overwrites a line's M_NEN and M_TUKI, so the
// decision of this review is found by SINSA_NEN and SINSA_TUKI.
Offer evaluationOf(Month m) {
  return {R"(
      select E.*, E.KOKUHO_SEIKYU + E.KOUHI_SEIKYU HOKENSYA_FUTANGAKU, E.KAKUTEI_TANI ZOUGEN_TANI,
        E.NEN || '年' || E.TUKI || '月提供分' NENTUKI, I.HOKENSYA_NAME HOKENSYA, M.SYAIN, M.SYAIN_CODE,
        case
          when E.HENREI_F = :REVIVED or coalesce(M.NINTEI_F, '') not similar to '[0-9]+' then M.YOBOU_F
          else decode(sign(cast(M.NINTEI_F as integer) + 1 - :CARE1),
            1, :CARE, -1, :PREVENTION, M.YOBOU_F)
        end YOBOU_F
      from (
        select D.D_N, D.HON_CODE, D.NAME, D.HIHOKENNNO HIHOKENNO, trim(D.HOKENO) HOKENNO, D.NEN, D.TUKI,
          D.SEIKATUHOGO_F, coalesce(L.HENREI_F, 0) HENREI_F, cast(null as bigint) MNO_ID,
          trim(decode(L.HENREI_F, :RETURNED, '返戻', :HELD, '保留', :CHANGED, '増減')) BIKOU,
          iif(L.HENREI_F in (:RETURNED, :HELD), 0, D.TANI2) TANI,
          iif(L.HENREI_F in (:RETURNED, :HELD), 0, D.SERVICE_DAY) SERVICE_DAY,
          iif(L.HENREI_F = :CHANGED, coalesce(L.KAKUTEI_TANI, 0), null) KAKUTEI_TANI,
          iif(L.NO_ID is null, D.TANI2, coalesce(L.KAKUTEI_TANI, 0)) SINSA_TANI,
          coalesce(iif(L.NO_ID is null, D.KOKUHO_SEIKYU, L.KAKU_KOKUHO_SEIKYU), 0) KOKUHO_SEIKYU,
          coalesce(iif(L.NO_ID is null, D.KOUHI_SEIKYU, L.KAKU_KOUHI_SEIKYU), 0) KOUHI_SEIKYU,
          D.TANI2 CLAIMED_TANI, D.SERVICE_DAY CLAIMED_DAYS, D.KOKUKOUHI_SEIKYU CLAIMED_YEN
        from SEIKYU_DATA D
          left join SINSA_ZOUGEN_NAIYOU L on L.NO_ID = (
            select first 1 X.NO_ID from SINSA_ZOUGEN_NAIYOU X
            where X.D_N = D.D_N and X.SINSA_NEN = :M_NEN and X.SINSA_TUKI = :M_TUKI
              and X.HENREI_F in (:RETURNED, :HELD, :CHANGED)
              and X.AKA_KURO_F is distinct from :CORRECTED
            order by X.HENREI_F + 0)
        where D.M_NEN = :M_NEN and D.M_TUKI = :M_TUKI and D.NYUKIN_F <> :NOTHING
        union all
        select L.D_N, L.HON_CODE, L.NAME, L.HIHOKENNNO, trim(L.HOKENNO), L.NEN, L.TUKI, L.SEIKATUHOGO_F,
          L.HENREI_F, L.MNO_ID, '保留復帰', L.TANI, L.SERVICE_DAY, null, L.TANI,
          coalesce(L.KOKU_SEIKYU, 0), coalesce(L.KOU_SEIKYU, 0), 0, 0, 0
        from SINSA_ZOUGEN_NAIYOU L
        where L.HENREI_F = :REVIVED and L.FU_NEN = :FU_NEN and L.FU_TUKI = :FU_TUKI
      ) E
        left join SERVICE_MASTER M on M.NO_ID = E.D_N
        left join HOKEN_T I on I.HOKENNO = E.HOKENNO)",
      reviewOf(m) + Parameters{{"CORRECTED", VerdictAnswer::Corrected},
                        {"NOTHING", ClaimPayment::NothingClaimed}, {"CARE1", CareLevel::Care1},
                        {"CARE", ServiceKind::Care}, {"PREVENTION", ServiceKind::Prevention}}};
}

// What has come in for this claim month already, by hand or from the result files, is expected no more.
static QString stillOpen(const QString &part) {
  return "V." + part + "_SEIKYU - coalesce(P." + part + ", 0)";
}

static void archiveClaims(Transaction &t, Month m) {
  const Offer evaluated = evaluationOf(m);
  const Filling expected =
      alike(
          "V", R"(D_N HON_CODE NAME HIHOKENNO HOKENNO HOKENSYA NEN TUKI NENTUKI HENREI_F BIKOU TANI SINSA_TANI
          ZOUGEN_TANI KAKUTEI_TANI SERVICE_DAY SEIKATUHOGO_F MNO_ID SYAIN SYAIN_CODE YOBOU_F)") +
      Filling{{"KOKUHO_SEIKYU", stillOpen("KOKUHO")}, {"KOUHI_SEIKYU", stillOpen("KOUHI")},
          {"HOKENSYA_FUTANGAKU", stillOpen("KOKUHO") + " + " + stillOpen("KOUHI")}, {"SIN_KAGO_F", ":CLAIM"},
          {"M_NEN", ":M_NEN"}, {"M_TUKI", ":M_TUKI"}, {"FIRST_DAY", ":M_FIRST"},
          {"NYUKIN_YOTEI_DAY", ":FU_LAST"}};
  t.run(inserting("SEIKYU_NYUKIN_HOKAN", expected,
            QString("from (%1) V %2 where V.HOKENSYA_FUTANGAKU <> 0 and %3 + %4 <> 0")
                .arg(evaluated.rows, withPaid("V"), stillOpen("KOKUHO"), stillOpen("KOUHI"))),
      evaluated.with + paidCodes + Parameters{{"CLAIM", Expected::Claim}});
}

// Each payer has his part as the claim was paid, or is to be paid: it may be rounded, or by another share.
static Yen insurancePartOf(const Row &decision) {
  UnitValue parts{decision.integer("KOKU_NYUKIN"), decision.integer("KOUHI_NYUKIN")};
  if (parts.total() <= 0) parts = {decision.integer("KOKU_SEIKYU"), decision.integer("KOU_SEIKYU")};
  const Yen all = decision.integer("HOKENSYA_SIHARAI_GAKU");
  return parts.total() ? (Decimal(all) * parts.insurance / parts.total()).rounded() : all;
}

static void archiveDecisions(
    Transaction &t, Month m, Verdict::Code kind, Expected::Code group, const QString &text) {
  const Filling expected =
      alike("L", "D_N HON_CODE NAME HOKENNO NEN TUKI HENREI_F SEIKATUHOGO_F") +
      alike("M", "SYAIN SYAIN_CODE YOBOU_F") +
      Filling{{"SIN_KAGO_F", ":GROUP"}, {"BIKOU", ":TEXT"}, {"FIRST_DAY", ":M_FIRST"},
          {"NYU_FIRST_DAY", ":FU_FIRST"}, {"HIHOKENNO", "L.HIHOKENNNO"}, {"HOKENSYA", "I.HOKENSYA_NAME"},
          {"NENTUKI", "L.NEN || '年' || L.TUKI || '月実績分'"},
          {"MNO_ID", "iif(L.HENREI_F = :REVIEWED, L.MNO_ID, null)"},
          {"HOKENSYA_FUTANGAKU", "L.HOKENSYA_SIHARAI_GAKU"}, {"KOKUHO_SEIKYU", ":INSURANCE"},
          {"KOUHI_SEIKYU", "L.HOKENSYA_SIHARAI_GAKU - :INSURANCE"}};
  const Parameters p = reviewOf(m) + Parameters{{"KIND", kind}, {"GROUP", group}, {"TEXT", text}};
  Batch batch;
  for (const Row &line :
      t.rows("select L.*, D.KOKU_NYUKIN, D.KOUHI_NYUKIN from SINSA_ZOUGEN_NAIYOU L left join SEIKYU_DATA D"
             " on D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI"
             " where L.HENREI_F = :KIND and L.FU_NEN = :FU_NEN and L.FU_TUKI = :FU_TUKI order by L.NO_ID",
          p))
    batch.add(inserting("SEIKYU_NYUKIN_HOKAN", expected, R"(
              from SINSA_ZOUGEN_NAIYOU L left join SERVICE_MASTER M on M.NO_ID = L.D_N
                left join HOKEN_T I on I.HOKENNO = L.HOKENNO where L.NO_ID = :LINE)"),
        p + Parameters{{"LINE", line["NO_ID"]}, {"INSURANCE", insurancePartOf(line)}});
  batch.run(t);
}

static void markConfirmed(Transaction &t, Month m) {
  const Parameters p = reviewOf(m) + Parameters{{"REGISTERED", VerdictState::Open},
                                         {"CONFIRMED", VerdictState::Confirmed}, {"DONE", CycleStep::Done}};
  t.run(R"(
      update SINSA_ZOUGEN_NAIYOU L set KAKUNIN_F = :CONFIRMED
      where KAKUNIN_F = :REGISTERED
        and HENREI_F <> :REVIVED
        and (SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI or exists (
          select 1 from SEIKYU_DATA D
          where D.D_N = L.D_N and D.M_NEN + 0 = :M_NEN and D.M_TUKI = :M_TUKI)))",
      p);
  t.run("update SINSA_ZOUGEN_MASTER set S_KAKUNIN_F = :DONE where M_NEN = :M_NEN and M_TUKI = :M_TUKI", p);
}

static void moveOn(Transaction &t, Month m) {
  const Parameters p = reviewOf(m) + Parameters{{"DONE", CycleStep::Done}, {"OVER", PaymentRound::Over}};
  t.run("update SERVICEDAY set SINSA_NEN = :FU_NEN, SINSA_TUKI = :FU_TUKI, KOKUHO_SINSA_F = :DONE", p);
  if (t.integer("select count(*) from SINSA_ZOUGEN_MASTER where M_NEN = :M_NEN and M_TUKI = :M_TUKI",
          reviewOf(m - 1)))
    return;
  // The first review: no earlier payment round has ended, so this one stands in for it.
  t.run(
      "update SERVICEDAY set SIHARAI_KETU_F = :DONE, KOKU_NYUKIN_F = :DONE, CHAN_F = :OVER,"
      " K_MENYU_DAY = dateadd(1 month to K_MENYU_DAY)",
      p);
}

void confirmReview(Transaction &t, Month m, const Watcher &progress) {
  const Cycle c = Cycle::locked(t);
  ReviewSheet sheet(m);
  sheet.read(t);
  sheet.requireBalanced();
  refuseAny({
      {m != c.month("SINSA"), "次の審査結果は、" + c.month("SINSA").text() + "審査分です。"},
      {m > c.serviceMonth(), m.text() + "請求分の「請求データ作成」が、済んでいません。"},
  });
  progress(1, 4);
  archiveClaims(t, m);
  progress(2, 4);
  archiveDecisions(t, m, Verdict::Reviewed, Expected::Rereview, "再審査増減決定");
  archiveDecisions(t, m, Verdict::TakenBack, Expected::Withdrawal, "過誤調整");
  progress(3, 4);
  markConfirmed(t, m);
  moveOn(t, m);
  restateClaims(t,
      "select HON_CODE, NEN, TUKI from SINSA_ZOUGEN_NAIYOU where SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI",
      reviewOf(m));
  progress(4, 4);
}
