// The months since the first start, as the office went through them: by the program's own runs, under the clock.
#include "app/codes.h"
#include "claims/monthly/runs.h"
#include "customers/codes.h"
#include "firm.h"
#include "payments/codes.h"

namespace sample {

// Users pay their bill on its day. One in thirteen lets every second bill wait for the next.
static void payBills(Transaction &t, Month served) {
  t.run(R"(
      insert into "NYUKIN-MASTER" (NYUDEN_NO, KENMEI_F, KOKUHO_F, AKAKURO_F, CRE_F, HON_CODE, SHON_CODE, NAME, SNAME,
        ADDRESS, SADDRESS, HIHOKENNNO, SYAIN, SYAINCODE, NYUKIN_DAY2, NYURIXYOKU_DAY, M_NYUKINGAKU, M_SYUKINNEBIKI,
        M_SYUKINNSOUSAI, M_NYUKINGOUKEI, RIYOU_NYUKIN, GM_ZENSEIKIXYUZAN, GM_SEIKXYUZAN, NYUKINSYURUI_F, NYUKINSYURUI,
        NYUKIN_SYAIN, NYUKIN_SYAINCODE, SYUKIN_SYAIN, SYUKIN_SYAIN_CODE, FURIKOMI_CODE)
      select next value for DENWORK_NO, :RENTAL, :USER, :ORDINARY, :NO_CREDIT, HON_CODE, HON_CODE, NAME, NAME,
        ADRESS, SADRESS, HIHOKENNNO, SYAIN, SYAIN_CODE, PAID, PAID, ZAN_GAKU, 0,
        0, ZAN_GAKU, ZAN_GAKU, ZAN_GAKU, 0, SIHARAI_F, (select SYURUI from NYUKIN_SYURUI_T2 where CODE = SIHARAI_F),
        '青柳 恵子', 5, iif(SIHARAI_F = :CASH, SYAIN, null), iif(SIHARAI_F = :CASH, SYAIN_CODE, 0),
        iif(SIHARAI_F = :CASH, 0, (select min(CODE) from FURIKOMI_KINYU_T))
      from (select B.*, maxvalue(coalesce(SYUKIN_DAY1, :M_LAST), :M_FIRST + 9) PAID from RIYOU_SEIKYUWORK B)
      where FIRST_DAY = :F and ZAN_GAKU > 0 and PAID <= :TODAY and (mod(HON_CODE, 13) > 0 or mod(M_TUKI, 2) = 0))",
      monthsOf(served) + Parameters{{"RENTAL", Business::Rental}, {"USER", Payer::User},
                             {"ORDINARY", PaymentKind::Ordinary}, {"NO_CREDIT", Credit::None},
                             {"CASH", PaymentWay::Collection}});
}

void runMonths(const Firm &firm) {
  for (Month served = firm.firstMonth(); served < firm.month(); served = served + 1) {
    // A step on this day of the claim month, or today if that has not come yet.
    const auto on = [&](int day, const std::function<void(Transaction &)> &step) {
      Clock::set(qMin(firm.today, served.last().addDays(qMin(day, (served + 1).days()))));
      Transaction t;
      step(t);
      t.commit();
    };
    changeRentals(firm, served);
    on(1, [&](Transaction &t) { confirmMonth(t, served); });
    on(2, [&](Transaction &t) { noteTablesPrinted(t, served); });
    holdClaim(firm, served);
    reviewClaims(firm, served);
    on(8, [&](Transaction &t) { buildMonth(t, served); });
    applyForWithdrawal(firm, served);
    on(31, [&](Transaction &t) { payBills(t, served); });
  }
  Clock::set(firm.today);
  changeRentals(firm, firm.month());
  correctClaims(firm);
}

}  // namespace sample
