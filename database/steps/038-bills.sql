-- A bill says apart what it charges for the first time (TOU_SEIKYU) and what it changes on older months
-- (GOUKEI_TIXYOUSEI): corrections that lower them, and write-offs. SEIKYU_GOUKEI is both.

set term ^ ;

-- What a user is charged anew in a period. A month whose red and black lines leave less than was billed charges nothing.
create procedure RIYOU_SINKI (V_KAISI_DAY date, V_END_DAY date, V_CODE bigint) returns (V_SEIKYU bigint) as
begin
  select coalesce(sum(maxvalue(CHARGE, 0)), 0) from (
    select sum(RIYOUSA_SEIKYU) CHARGE from SERVICE_TEIKYOU
      where HON_CODE = :V_CODE and RIYOU_SEIKYU_DAY between :V_KAISI_DAY and :V_END_DAY
      group by NEN, TUKI
      plan sort (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON))) into V_SEIKYU;
  suspend;
end^

set term ; ^

alter table RIYOU_SEIKYUWORK drop TOU_SEIKYU, drop GOUKEI_TIXYOUSEI;
alter table RIYOU_SEIKYUWORK add TOU_SEIKYU bigint computed by ((
  select V_SEIKYU from RIYOU_SINKI(
    RIYOU_SEIKYUWORK.FIRST_DAY, dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY) - 1, RIYOU_SEIKYUWORK.HON_CODE)));
alter table RIYOU_SEIKYUWORK add GOUKEI_TIXYOUSEI bigint computed by (SEIKYU_GOUKEI - (
  select V_SEIKYU from RIYOU_SINKI(
    RIYOU_SEIKYUWORK.FIRST_DAY, dateadd(1 month to RIYOU_SEIKYUWORK.FIRST_DAY) - 1, RIYOU_SEIKYUWORK.HON_CODE)));

-- What the bank was asked for; empty until the request is printed.
alter table RIYOU_SEIKYUWORK add HIKIOTOSI_GAKU bigint;
