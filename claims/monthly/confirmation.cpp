// The confirmation: a month's running lines become its service records, and move on into the next month.
#include "activity/codes.h"
#include "customers/terms.h"
#include "platform/database/filling.h"
#include "rental/codes.h"
#include "runs.h"
#include "vouchers/charge.h"

// The voucher lines that were taken and run on. Those charged
// by the day stay as they are, for the office to correct.
static const QString movingOn = R"(
    from SERVICE_TEIKYOU T where T.NEN = :NEN and T.TUKI = :TUKI and T.HIWARI_F is distinct from :BY_DAY
      and (T.RENTARU_SYURIXYOU_DAY is null or T.RENTARU_SYURIXYOU_DAY > :L))";

// Half a month holds for one month only, and so does a resumption without charge.
static void chargeInFull(Transaction &t, const Parameters &given) {
  const Parameters p = given + Parameters{{"HALF", Period::Half}, {"FREE", Period::NoCharge},
                                   {"RESUMED", Suspension::Resumed}, {"TAKEN_OFF", LineChange::TakenOff}};
  const QString reduced = movingOn + R"( and (T.RENTARU_KIKAN_F = :HALF
      or T.RENTARU_KIKAN_F = :FREE and T.STOP_F = :RESUMED and T.HENKOU_F is distinct from :TAKEN_OFF))";
  t.run("merge into DEN_MAIN V using (select distinct T.DEN_NO " + reduced + R"() R on V.DEN_NO = R.DEN_NO
      when matched then update set REVISION = REVISION + 1)",
      p);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from (select T.SUBNO_ID " + reduced + ") R left join DEN_SUB S on S.NO_ID = R.SUBNO_ID", p);
  const QHash<qint64, Terms> cards = termsOfAll(t);
  for (int i = 0; i < lines.size(); ++i) {
    lines.set(i, "RENTARU_KIKAN_F", Period::Full);
    lines.set(i, "RENTARU_KIKAN", "全月");
    lines.set(i, "HANTUKI_DAY", {});
    lines.set(i, "KIXYUSI_DAY", {});
    MEISAI_KEISAN(lines, i, cards[lines[i].integer("HON_CODE")].HOKEN_RITU);
    splitSales(lines, i);
  }
  lines.apply(t);
}

static void moveLinesOn(Transaction &t, Month served) {
  const Parameters p =
      monthsOf(served) + Parameters{{"BY_DAY", Proration::ByDay}, {"DAYS", (served + 1).days()}};
  chargeInFull(t, p);
  t.run("merge into DEN_SUB S using (select T.SUBNO_ID " + movingOn + R"() R on S.NO_ID = R.SUBNO_ID
      when matched and S.RENTARU_NISUU is distinct from :DAYS then update set RENTARU_NISUU = :DAYS)",
      p);
}

// For those who go on renting and are due by the end of the claim month; their next is six months later.
static void planInspections(Transaction &t, Month served) {
  const QString due = R"(H.TENKEN_YOTEIDAY <= :M_LAST
      and exists (select 1 from RENTARU_TYU R where R.HON_CODE = H.HON_CODE and R.OWARI > :L))";
  const Parameters p =
      monthsOf(served) + Parameters{{"NUMBER", t.integer("update TENKEN_NO set CODE = CODE returning CODE")},
                             {"ACTION", Activity::HalfYearInspection}, {"TEXT", "6ヶ月点検後点検"},
                             {"USER", Target::User}, {"PLANNED", InspectionState::Planned},
                             {"IN_FORCE", InspectionForce::InForce}, {"KIND", ScheduleKind::Inspection},
                             {"RENTAL", Business::Rental}, {"TIED", InspectionTie::Tied},
                             {"ORDINARY", Planned::Ordinary}, {"STANDING", ScheduleItem::Standing}};
  const Filling inspection = alike("H", "HON_CODE HIHOKENNNO NAME SYAIN SISETU_NAME KEA_NAME") +
                             Filling{{"SYAIN_CODE", "H.SYAINCODE"}, {"SISETU_CODE", "H.SYISETU_CODE"},
                                 {"KEA_CODE", "H.KEA_KODE"}, {"YOTEI_DAY", "H.TENKEN_YOTEIDAY"},
                                 {"TENKEN_NO", ":NUMBER - 1 + row_number() over (order by H.HON_CODE)"},
                                 {"KOUDOU_CODE", ":ACTION"}, {"BIKOU", ":TEXT"}, {"TAISXYOU_CODE", ":USER"},
                                 {"KANRIXYOU_F", ":PLANNED"}, {"MUKOU_F", ":IN_FORCE"}};
  const Filling appointment =
      alike("I", "NAME HIHOKENNNO SYAIN SYAIN_CODE TAISXYOU_CODE YOTEI_DAY TENKEN_NO") +
      Filling{{"CODE", "I.HON_CODE"}, {"YOTEI_COUDOU_CODE", ":ACTION"}, {"YOTEI", ":TEXT"},
          {"BUNRUI_F", ":KIND"}, {"KENMEI_F", ":RENTAL"}, {"TENKEN_F", ":TIED"}, {"J_F", ":ORDINARY"},
          {"N_F", ":STANDING"}, {"NYURIXYOKU_DAY", ":TODAY"}};
  const qint64 planned = t.run(inserting("RENTARU_TENKEN", inspection, "from HON_MASTER H where " + due), p);
  t.run(inserting("NIXTUPOU_YOTEI", appointment, "from RENTARU_TENKEN I where I.TENKEN_NO >= :NUMBER"), p);
  t.run("update HON_MASTER H set TENKEN_YOTEIDAY = dateadd(6 month to TENKEN_YOTEIDAY) where " + due, p);
  t.run("update TENKEN_NO set CODE = CODE + :USED", {{"USED", planned}});
}

void confirmMonth(Transaction &t, Month served, const Watcher &progress) {
  requireConfirmable(Cycle::locked(t), served);
  const Parameters p =
      monthsOf(served) + Parameters{{"DONE", CycleStep::Done}, {"PENDING", CycleStep::Pending}};
  progress(0, 3);
  t.run("execute procedure SERVICEMAINST(:F, :L, :NEN, :TUKI, :M_NEN, :M_TUKI)", p);
  progress(1, 3);
  moveLinesOn(t, served);
  progress(2, 3);
  planInspections(t, served);
  t.run(R"(update SERVICEDAY set ZEN_KAKU_F = :DONE, SIME_F = :PENDING, TEIKIXYOU_IN_F = :PENDING,
             "DAY" = minvalue(:TODAY, :M_LAST))",
      p);
  progress(3, 3);
}
