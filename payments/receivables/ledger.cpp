#include "ledger.h"

#include "app/codes.h"
#include "codes.h"
#include "payments/codes.h"

// A payment by card lowers no balance before the card company pays. A reduction lowers none at all: its black
// record has lowered the sale.
static const char *const ledger = R"(
    with SOLD as (
      select NO_ID, DEN_NO, FIRSTDAY, NEN, TUKI, KENMEI_F, AKA_KURO_F, SYAIN, M_SEIKYU, M_URIAGE, M_ZEIGOUKEI,
        KOKUHO_SEIKYU, KOUHI_SEIKYU,
        decode(KENMEI_F, :RENTAL, RIYOUSA_SEIKYU, :WRITE_OFF, SON_SEIKYU, M_SEIKYU) RIYOU
      from RENTARU_URIAGE
      where HON_CODE = :USER
        and iif(KENMEI_F in (:RENTAL, :WRITE_OFF), cast(:RENTALS as int), :SALES) = 1),
    PAID as (
      select NYUDEN_NO, DEN_NO, NYUKIN_DAY2, NEN, TUKI, KENMEI_F, AKAKURO_F, KOKUHO_F, SYAIN, M_NYUKINGOUKEI,
        coalesce(KOUHI_NYUKIN, 0) KOUHI,
        case
          when AKAKURO_F = :REDUCTION then 'NOBODY'
          when KOKUHO_F = :FEDERATION then 'FEDERATION'
          when CRE_F = :BY_CARD and KENMEI_F <> :RENTAL then 'CARD'
          else 'USER'
        end PAYER
      from "NYUKIN-MASTER"
      where HON_CODE = :USER
        and iif(KENMEI_F = :RENTAL, cast(:RENTALS as int), :SALES) = 1),
    OPENING as (
      select coalesce(RIYOU_ZAN, 0) * :RENTALS + coalesce(YOUHIN_JIXYUTAKU_ZAN, 0) * :SALES RIYOU,
        coalesce(KOKUHO_ZAN, 0) * :RENTALS KOKUHO, coalesce(KOUHI_ZAN, 0) * :RENTALS KOUHI
      from SYOKI_ZANDAKA where HON_CODE = :USER),
    ENTRIES (F, ID, DEN_NO, NYUDEN_NO, FIRSTDAY, NEN, TUKI, KENMEI_F, AKA_KURO_F, KOKUHO_F, SYAIN,
        M_SEIKYU, M_URIAGE, M_ZEIGOUKEI, RIYOUSA_SEIKYU, KOKUHO_SEIKYU, KOUHI_SEIKYU,
        NYUKIN_GOUKEI, CREJIT, RIYOUSYA_NYUKIN, KOKUHO_NYUKIN, KOUHI_NYUKIN, RIYOU, KOKUHO, KOUHI) as (
      select cast(:SALE as bigint), NO_ID, DEN_NO, null, FIRSTDAY, NEN, TUKI, KENMEI_F, AKA_KURO_F, null,
        SYAIN, M_SEIKYU, M_URIAGE, M_ZEIGOUKEI, RIYOU, KOKUHO_SEIKYU, KOUHI_SEIKYU,
        null, null, null, null, null, 0, 0, 0
      from SOLD
      union all
      select cast(:PAYMENT as bigint), NYUDEN_NO, DEN_NO, NYUDEN_NO, NYUKIN_DAY2, NEN, TUKI, KENMEI_F,
        AKAKURO_F, KOKUHO_F, SYAIN, null, null, null, null, null, null,
        iif(PAYER in ('FEDERATION', 'USER'), M_NYUKINGOUKEI, 0),
        iif(PAYER = 'CARD', M_NYUKINGOUKEI, null),
        decode(PAYER, 'USER', M_NYUKINGOUKEI, 'CARD', 0),
        iif(PAYER = 'FEDERATION', M_NYUKINGOUKEI - KOUHI, null),
        iif(PAYER = 'FEDERATION', KOUHI, null), 0, 0, 0
      from PAID
      union all
      select cast(:OPENS as bigint), 0, null, null, null, null, null, null, null, null, null,
        null, null, null, null, null, null,
        null, null, null, null, null, RIYOU, KOKUHO, KOUHI
      from OPENING where RIYOU <> 0 or KOKUHO <> 0 or KOUHI <> 0)
    select B.*, RIYOU_ZAN + KOKUHO_ZAN + KOUHI_ZAN ZAN from (
      select E.*, cast(:USER as bigint) HON_CODE,
        sum(RIYOU + coalesce(RIYOUSA_SEIKYU, 0) - coalesce(RIYOUSYA_NYUKIN, 0))
          over (order by FIRSTDAY, F, ID) RIYOU_ZAN,
        sum(KOKUHO + coalesce(KOKUHO_SEIKYU, 0) - coalesce(KOKUHO_NYUKIN, 0))
          over (order by FIRSTDAY, F, ID) KOKUHO_ZAN,
        sum(KOUHI + coalesce(KOUHI_SEIKYU, 0) - coalesce(KOUHI_NYUKIN, 0))
          over (order by FIRSTDAY, F, ID) KOUHI_ZAN
      from ENTRIES E) B
    order by FIRSTDAY, F, ID)";

Rows userLedger(qint64 user, LedgerOf of) {
  return connection->rows(
      ledger, {{"USER", user}, {"RENTALS", qint64(of != LedgerOf::Sales)},
                  {"SALES", qint64(of != LedgerOf::Rentals)}, {"RENTAL", Business::Rental},
                  {"WRITE_OFF", Business::WriteOff}, {"REDUCTION", PaymentKind::Reduction},
                  {"FEDERATION", Payer::Federation}, {"BY_CARD", Credit::ByCard}, {"SALE", LedgerEntry::Sale},
                  {"PAYMENT", LedgerEntry::Payment}, {"OPENS", LedgerEntry::Opening}});
}
