-- What users still owe for their rentals. Whoever asks about today asks RIYOU_MISYUU; about a bill, the bill.

-- M_NYUKINGAKU is the money in M_NYUKINGOUKEI; the rest was discounted or set off.
alter view RIYOU_NYUKIN as
  select HON_CODE, NYUKIN_DAY2, M_NYUKINGOUKEI, coalesce(M_NYUKINGAKU, 0) M_NYUKINGAKU
  from "NYUKIN-MASTER" where KENMEI_F = 1 and KOKUHO_F is distinct from 2;

set term ^ ;

-- What changes a balance between two builds: write-offs, and what was deleted after its claim.
create procedure RIYOU_TYOUSEI (V_STARTDAY date, V_CODE bigint) returns (V_TYOUSEI bigint) as
begin
  select coalesce(sum(iif(KENMEI_F = 10, SON_SEIKYU, RIYOUSA_SEIKYU)), 0) from RENTARU_URIAGE
    where HON_CODE = :V_CODE and FIRSTDAY >= :V_STARTDAY and (KENMEI_F = 10 or KENMEI_F = 1 and AKA_KURO_F = 10)
    plan (RENTARU_URIAGE index (RENTARU_URIAGE_HON)) into V_TYOUSEI;
  suspend;
end^

-- A user's next bill as it stands: what was carried in and changed since, what he has paid, what is due.
create procedure RIYOU_MISYUU (V_HON_CODE bigint) returns (V_SEIKYU bigint, V_NYUKIN bigint, V_ZAN bigint) as
  declare V_KAISI_DAY date;
  declare V_TYOUSEI bigint;
begin
  select dateadd(1 day to SIMEDAY) from SERVICEDAY into V_KAISI_DAY;
  execute procedure RIYOUSEIKYU_INSAKU(V_HON_CODE, V_KAISI_DAY, date '9999-12-31', null)
    returning_values V_TYOUSEI, V_NYUKIN, V_SEIKYU, V_ZAN;
  V_SEIKYU = V_SEIKYU + V_TYOUSEI;
  suspend;
end^

set term ; ^

-- Since a bill was built. The procedures read only the user's rows.
alter table RIYOU_SEIKYUWORK add M_TYOUSEI bigint computed by ((
  select V_TYOUSEI from RIYOU_TYOUSEI(dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY), RIYOU_SEIKYUWORK.HON_CODE)));
alter table RIYOU_SEIKYUWORK alter M_NYUKINGOUKEI computed by ((
  select V_NYUKIN from NYUKIN_RIYOUGOUKEI(
    dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY), date '9999-12-31', RIYOU_SEIKYUWORK.HON_CODE)));
alter table RIYOU_SEIKYUWORK alter M_SEIKYUZAN computed by (ZAN_GAKU + M_TYOUSEI - M_NYUKINGOUKEI);
