// What the office held back, what the federation returned, and a month that was forgotten.
#include "claims/monthly/records.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "claims/review/review.h"
#include "firm.h"
#include "vouchers/line.h"

namespace sample {

// Insured users' records of a month, the last user first.
static Rows recordsOf(Month served) {
  return connection->rows(R"(
      select first 6 M.*, H.NAME from SERVICE_MASTER M left join HON_MASTER H on H.HON_CODE = M.HON_CODE
      where M.NEN = :NEN and M.TUKI = :TUKI
        and M.MUKOU_F = :VALID
        and M.AKA_KURO_F = :ORDINARY
        and M.KOKUHO_SEIKYU > 0
        and M.NIN_SINSEI_F = :CERTIFIED and M.KAIGONINTEI_DAY2 > :M_LAST
      order by M.HON_CODE desc)",
      monthsOf(served) + Parameters{{"VALID", Validity::Valid}, {"ORDINARY", RecordKind::Ordinary},
                             {"CERTIFIED", Certification::Certified}});
}

static void store(RecordCorrection &c) {
  commit([&](Transaction &t) { c.write(t); });
}

void holdClaim(const Firm &firm, Month served) {
  if (served != firm.month() - 1) return;
  RecordCorrection c(Correcting::LastMonth, recordsOf(served).first().integer("NO_ID"));
  const Month deadline = served + 3;
  ::put(c.typed, 0,
      {{"KIGEN_NEN", deadline.year}, {"KIGEN_TUKI", deadline.month}, {"FB_MESSAGE", "区分変更の申請中"}});
  c.hold();
  store(c);
}

// For a user who has no record in that month: one line like those of another user.
static void addTemporaryVoucher(const Row &like) {
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(connection->integer(R"(
      select max(HON_CODE) from HON_YUKOU H where NIN_SINSEI_F = :CERTIFIED and HIYOU_F = :INSURED
        and KAIGONINTEI_DAY2 >= :LAST
        and not exists (select 1 from SERVICE_MASTER M where M.HON_CODE = H.HON_CODE))",
      {{"CERTIFIED", Certification::Certified}, {"INSURED", CostClass::Insured},
          {"LAST", c.month().last()}}));
  c.record.set("RENTARU_KAISI_DAY", c.month().first());
  Row line = connection->rows(
      "select * from SERVICE_TEIKYOU where D_N = :NO order by NO_ID", {{"NO", like["NO_ID"]}})[0];
  line.values[line.columns->at("RENTARU_KAISIDAY")] = c.month().first();
  line.values[line.columns->at("RENTARU_DAY")] = qint64(c.month().days());
  line.values[line.columns->at("SEIKATUHOGO_F")] = c.record["SEIKATUHOGO_F"];
  line.values[line.columns->at("DEN_NO")] = {};
  c.addLine(asVoucherLine(line));
  c.setPeriod(0, Period::Full);
  store(c);
}

void correctClaims(const Firm &firm) {
  if (firm.pastMonths < 2) return;
  const Row returned = connection->row(R"(
      select first 1 NO_ID, D_N from SINSA_ZOUGEN_NAIYOU
      where HENREI_F = :RETURNED and SINSA_NEN = :M_NEN and SINSA_TUKI = :M_TUKI order by NO_ID)",
      reviewOf(firm.month() - 1));
  RecordCorrection c(Correcting::Returned, returned.integer("D_N"), returned.integer("NO_ID"));
  c.verdict.set("FUBI_GEN_CODE", Cause::Firm);
  c.verdict.set("TEI_NAIYOU", "被保険者番号・保険者番号の誤り");
  store(c);
  addTemporaryVoucher(recordsOf(firm.month() - 2)[4]);
}

}  // namespace sample
