-- What stands on a day's morning of a bill's new charges: less what was taken back since, and with what a person has added
-- to the bill. What was raised since in a month is new on the next bill.
create or alter function SINKI_ZAN (V_HON_CODE bigint, V_FIRST_DAY date, V_DAY date) returns bigint as
begin
  return (
    select coalesce(sum(maxvalue(0, minvalue(BILLED, STANDS))), 0) from (
      select sum(iif(RIYOU_SEIKYU_DAY < dateadd(1 month to :V_FIRST_DAY), RIYOUSA_SEIKYU, 0)) BILLED,
        sum(RIYOUSA_SEIKYU) STANDS
      from SERVICE_TEIKYOU
      where HON_CODE = :V_HON_CODE and RIYOU_SEIKYU_DAY between :V_FIRST_DAY and :V_DAY - 1
      group by NEN, TUKI
      plan sort (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON))))
    + maxvalue(0, coalesce((
      select B.ZAN_GAKU - C.MOTO_ZAN_GAKU
      from RIYOU_SEIKYUWORK B join RIYOU_SEIKYU_TEISEI C
        on C.HON_CODE = B.HON_CODE and C.FIRST_DAY = B.FIRST_DAY and C.TEISEI_NO = 1
      where B.HON_CODE = :V_HON_CODE and B.FIRST_DAY = :V_FIRST_DAY), 0));
end
