// What the office held back, what the federation returned, and a month that was forgotten.
#include "claims/monthly/records.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "firm.h"
#include "vouchers/line.h"

namespace sample {

// Insured users' records of a month, the last user first.
static Rows recordsOf(Month served) {
  return connection->rows(R"(
      select first 6 M.*, H.NAME from SERVICE_MASTER M left join HON_MASTER H on H.HON_CODE = M.HON_CODE
      where M.NEN = :NEN and M.TUKI = :TUKI and M.MUKOU_F = :VALID and M.AKA_KURO_F = :ORDINARY and M.KOKUHO_SEIKYU > 0
        and M.NIN_SINSEI_F = :CERTIFIED and M.KAIGONINTEI_DAY2 > :M_LAST
      order by M.HON_CODE desc)",
      monthsOf(served) + Parameters{{"VALID", Validity::Valid}, {"ORDINARY", RecordKind::Ordinary},
                             {"CERTIFIED", Certification::Certified}});
}

static void store(RecordCorrection &c) {
  Transaction t;
  c.write(t);
  t.commit();
}

void holdClaim(const Firm &firm, Month served) {
  if (served != firm.month() - 1) return;
  RecordCorrection c(Correcting::LastMonth, recordsOf(served).first().integer("NO_ID"));
  const Month deadline = served + 3;
  ::put(c.typed, 0, {{"KIGEN_NEN", deadline.year}, {"KIGEN_TUKI", deadline.month}, {"FB_MESSAGE", "区分変更の申請中"}});
  c.hold();
  store(c);
}

static qint64 addVerdict(const Row &record, Verdict::Code verdict, const QString &why) {
  Record line("SINSA_ZOUGEN_NAIYOU");
  line.start();
  for (const char *column : {"HON_CODE", "NAME", "HIHOKENNNO", "HOKENNO", "NEN", "TUKI", "M_NEN", "M_TUKI", "TANI",
           "SERVICE_DAY", "SEIKATUHOGO_F", "SYAIN", "SYAIN_CODE"})
    line.set(column, record[column]);
  line.copy(record, {{"NO_ID", "D_N"}, {"M_NEN", "SINSA_NEN"}, {"M_TUKI", "SINSA_TUKI"},
                        {"KOKUHO_SEIKYU", "KOKU_SEIKYU"}, {"KOUHI_SEIKYU", "KOU_SEIKYU"}});
  ::put(line, 0,
      {{"HENREI_F", verdict}, {verdict == Verdict::AppliedFor ? "MOUSITATE_JIKOU" : "NAIYOU", why},
          {"TOUROKU_DAY", Clock::today()}, {"KAKUNIN_F", VerdictState::Confirmed}, {"NYUKIN_F", ClaimPayment::Open},
          {"AKA_KURO_F", VerdictAnswer::None}});
  Transaction t;
  line.apply(t);
  t.commit();
  return line.integer("NO_ID");
}

// For a user who has no record in that month: one line like those of another user.
static void addTemporaryVoucher(const Row &like) {
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(connection->integer(R"(
      select max(HON_CODE) from HON_YUKOU H where NIN_SINSEI_F = :CERTIFIED and HIYOU_F = :INSURED
        and not exists (select 1 from SERVICE_MASTER M where M.HON_CODE = H.HON_CODE))",
      {{"CERTIFIED", Certification::Certified}, {"INSURED", CostClass::Insured}}));
  c.record.set("RENTARU_KAISI_DAY", c.month().first());
  Row line =
      connection->rows("select * from SERVICE_TEIKYOU where D_N = :NO order by NO_ID", {{"NO", like["NO_ID"]}})[0];
  line.values[line.columns->at("RENTARU_KAISIDAY")] = c.month().first();
  line.values[line.columns->at("SEIKATUHOGO_F")] = c.record["SEIKATUHOGO_F"];
  line.values[line.columns->at("DEN_NO")] = {};
  handRecordLine(line);
  c.addLine();
  c.setPeriod(0, Period::Full);
  store(c);
}

void correctClaims(const Firm &firm) {
  if (firm.pastMonths < 2) return;
  const Rows claimed = recordsOf(firm.month() - 2);
  const Row &returned = claimed[1];
  RecordCorrection c(Correcting::Returned, returned.integer("NO_ID"),
      addVerdict(returned, Verdict::Returned, "被保険者番号が、台帳と一致しません"));
  c.verdict.set("TEI_NAIYOU", "被保険者番号・保険者番号の誤り");
  store(c);
  addVerdict(claimed[2], Verdict::Returned, "給付管理票の単位数を超えています");
  addVerdict(claimed[3], Verdict::AppliedFor, "請求誤りによる実績取り下げ");
  addTemporaryVoucher(claimed[4]);
}

}  // namespace sample
