-- What a user is charged anew in a period. A month whose red and black lines leave less than was billed charges nothing.
create or alter procedure RIYOU_SINKI (V_KAISI_DAY date, V_END_DAY date, V_CODE bigint) returns (V_SEIKYU bigint) as
begin
  select coalesce(sum(maxvalue(CHARGE, 0)), 0) from (
    select sum(RIYOUSA_SEIKYU) CHARGE from SERVICE_TEIKYOU
      where HON_CODE = :V_CODE and RIYOU_SEIKYU_DAY between :V_KAISI_DAY and :V_END_DAY
      group by NEN, TUKI
      plan sort (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON))) into V_SEIKYU;
  suspend;
end
