-- One user's bill for a service month: charged, paid, carried in, due. Superseded lines count: they were billed, and
-- their red lines take them back. Carried in is the latest bill, however long ago, so V_ZEN_DAY is not looked at.
create or alter procedure RIYOUSEIKYU_INSAKU (V_HON_CODE bigint, V_KAISI_DAY date, V_END_DAY date, V_ZEN_DAY date)
  returns (V_RIYOUSA_SEIKYU bigint, V_M_NYUKINGOUKEI bigint, V_SEIKYU_ZAN bigint, V_SEIKYU_GOUKEI bigint) as
begin
  V_SEIKYU_ZAN = coalesce(
    (select first 1 ZAN_GAKU from RIYOU_SEIKYUWORK where HON_CODE = :V_HON_CODE and FIRST_DAY < :V_KAISI_DAY
      order by HON_CODE desc, FIRST_DAY desc),
    (select RIYOU_ZAN from SYOKI_ZANDAKA where HON_CODE = :V_HON_CODE), 0);
  V_RIYOUSA_SEIKYU =
    (select coalesce(sum(RIYOUSA_SEIKYU), 0) from SERVICE_TEIKYOU
      where HON_CODE = :V_HON_CODE and RIYOU_SEIKYU_DAY between :V_KAISI_DAY and :V_END_DAY
      plan (SERVICE_TEIKYOU index (SERVICE_TEIKYOU_HON)))
    + (select coalesce(sum(SON_SEIKYU), 0) from RENTARU_URIAGE
      where HON_CODE = :V_HON_CODE and FIRSTDAY between :V_KAISI_DAY and :V_END_DAY and KENMEI_F = 10
      plan (RENTARU_URIAGE index (RENTARU_URIAGE_HON)));
  execute procedure NYUKIN_RIYOUGOUKEI(V_KAISI_DAY, V_END_DAY, V_HON_CODE) returning_values V_M_NYUKINGOUKEI;
  V_SEIKYU_GOUKEI = V_SEIKYU_ZAN + V_RIYOUSA_SEIKYU - V_M_NYUKINGOUKEI;
  suspend;
end
