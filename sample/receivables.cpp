// What some users owed when the program was first started,
// and what the office has corrected and written off lately.
#include "app/codes.h"
#include "app/dm_data.h"
#include "claims/monthly/runs.h"
#include "firm.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/write_off.h"
#include "sales/sale.h"

namespace sample {

static const struct {
  qint64 user;
  Yen rental, goods;
} openingBalances[] = {{1008, 2400, 0}, {1014, 1150, 0}, {1021, 0, 8800}};

static const struct WriteOff {
  int daysAgo;
  Yen amount;
  Approval::Code state;
  const char *reason;
} writeOffs[] = {
    {7, 300, Approval::Approved, "請求もれの端数。"},
    {6, 200, Approval::Rejected, "集金時に不足していた分。"},
    {6, 250, Approval::AppliedFor, "転居先不明のため。"},
    {1, 100, Approval::AppliedFor, "搬入が一日遅れたお詫び。"},
};

void addOpeningBalances(const Firm &firm) {
  for (const auto &o : openingBalances) {
    welcome(firm, o.user);
    OpeningBalance balance(o.user);
    balance.set("RIYOU_ZAN", o.rental);
    balance.set("YOUHIN_JIXYUTAKU_ZAN", o.goods);
    commit([&](Transaction &t) { balance.save(t); });
  }
}

// The same hundred yen, on the bill and in the accounts.
static void correctBalance(qint64 user, Month served) {
  const QString reason = "旧台帳からの繰越額の誤り";
  Record bill("RIYOU_SEIKYU_TEISEI"), account("URIKAKE_SYUSEI");
  bill.start();
  addBillRules(bill);
  takeBill(bill, 0, billToCorrect(user, served));
  bill.set("ZAN_GAKU", bill.integer("ZAN_GAKU") - 100);
  bill.set("TEISEI_RIYU", reason);
  bill.set("TEISEI_SYAIN", dmdata.dmKAKU_SYAIN);
  bill.set("TEISEI_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);

  const Row balance = balanceToCorrect(user, served);
  account.start();
  addBalanceRules(account);
  takeBalance(account, 0, balance);
  for (const BalancePart &p : balanceParts()) account.set(p.corrected, balance[p.stored]);
  account.set("REN_RIYOU_SYUSEI", balance.integer("RIYOU_ZAN") - 100);
  account.copy(bill.row(),
      {{"TEISEI_RIYU", "SYUSEIRIYU"}, {"TEISEI_SYAIN", "SYAIN"}, {"TEISEI_SYAIN_CODE", "SYAIN_CODE"}});
  commit([&](Transaction &t) {
    storeBillCorrections(t, bill, served);
    storeBalanceCorrections(t, account, served);
  });
}

static Rows claimsOwed(Month served) {
  return connection->rows(R"(
      select first 5 D.* from RIYOU_SEIKYUWORK B
        join SEIKYU_DATA D on D.HON_CODE = B.HON_CODE and D.NEN = :NEN and D.TUKI = :TUKI
        join RIYOU_MISYUU(B.HON_CODE) Z on Z.V_ZAN >= 300
      where B.FIRST_DAY = :F and D.RIYOUSA_SEIKYU >= 300 order by B.NYUKIN_F, B.HON_CODE)",
      monthsOf(served));
}

// Applied for today
static void writeOff(const WriteOff &w, const Row &claim, QDate decided) {
  Record a("SONKIN_MASTER");
  a.start();
  a.copy(claim, {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOMENNO"}, {"NEN", "NEN"},
                    {"TUKI", "TUKI"}});
  a.set("M_URIAGE", w.amount);
  a.set("RIYUU", w.reason);
  checkApplication(a);
  commit([&](Transaction &t) { applyForWriteOffs(t, a); });
  if (w.state == Approval::AppliedFor) return;
  a.set("SYOUNIN_F", w.state);
  a.set("SYOUNIN_SYAIN", "手塚 誠一");
  a.set("SYOUNIN_SYAIN_CODE", firstStaffMember);
  if (w.state == Approval::Rejected) a.set("MISYOUNIN_RIYU", "次回の集金で頂くこと。");
  on(decided, [&](Transaction &t) { decideWriteOff(t, a.row()); });
}

void writeOffRest(Month served) {
  const As signedIn(clerk);
  writeOff(writeOffs[0], claimsOwed(served).at(served.month / 4), Clock::today().addDays(3));
}

void correctReceivables(const Firm &firm) {
  const Month served = firm.month() - 1;
  const Rows owing = claimsOwed(served);
  const As signedIn(clerk);
  int next = 0;
  for (const WriteOff &w : writeOffs) {
    Clock::set(qMax(firm.month().first(), firm.today.addDays(-w.daysAgo)));
    writeOff(w, owing[next++], qMin(firm.today, Clock::today().addDays(3)));
  }
  Clock::set(firm.today);
  correctBalance(owing[next].integer("HON_CODE"), served);
  commit([](Transaction &t) {
    for (const Row &sale :
        t.rows("select first 3 DEN_NO from DEN_KANRYOU where KENMEI_F = :SALE order by DEN_NO",
            {{"SALE", Business::Sale}}))
      copyToLedger(t, sale["DEN_NO"]);
  });
}

}  // namespace sample
